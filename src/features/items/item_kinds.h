#pragma once

#include "world/object_kinds.h"

// What the id of an item tells about it.

NAMED_ENUM(ItemType, IT_None, IT_Equip, IT_Prop, IT_Pet, IT_Count);

// The tabs of the bag.
NAMED_ENUM(TagType, TT_None, TT_Equip, TT_Consume = 3, TT_Item = 2, TT_Count = 3);

NAMED_ENUM(ItemCategory, IC_None, IC_Money, IC_Diamond, IC_CoinObligate, IC_EquipStrSysItem, IC_SkillSysItem_MagicBook,
           IC_SkillSysItem_Stone, IC_SkillSysItem_ResetWater, IC_DragonSysItem, IC_WingSysItem, IC_StarUpSysItem,
           IC_EnchantSysItem, IC_SpriteStoneItem, IC_OtherItem, IC_MountsItem, IC_FashionID, IC_ExpItem, IC_ThewItem,
           IC_MedBackItem, IC_PlayerMedBackItem, IC_StoreMedBackItem, IC_PetItem, IC_LifeSkill, IC_PeckGift,
           IC_OtherSysBack, IC_StoneItem, IC_ScriptUseItem, IC_TaskUseItem, IC_DropPreview, IC_ItemObligate, IC_Pet,
           IC_Weapon, IC_Necklace, IC_Ring, IC_Dress, IC_Helmet, IC_Cuirass, IC_Leg, IC_Shoes, IC_Pants, IC_Earing,
           IC_Wing, IC_EquipObligate, IC_Artifact, IC_ActivityItem, IC_Count);

// Type and category are None for an id that belongs nowhere; every id has a tab.
ItemType ItemTypeOf(int excelID);
TagType TagTypeOf(int excelID);
ItemCategory ItemCategoryOf(int excelID);
EquipType EquipTypeOf(int excelID);
