#pragma once

#include "engine/base/enum_names.h"

// The kinds of world objects that the servers know.
NAMED_ENUM(BrObjType, CtNone = 0, CtMonster = 1, CtNumen = 2, Ct_CAMION = 3, CtPlayer = 10, CtNpc = 11, Ct_ITEMBOX = 12,
           Ct_MonsterDoor = 41, CtItem = 50, CtBuild = 80, CtOtherM = 100, CtWing = 126, CtRide = 127);

// What is special about a monster, a box or a door.
NAMED_ENUM(MonsterSecondType, NPC_SECOND_TYPE_COMMON, NPC_SECOND_TYPE_TREASURE_BOX, NPC_SECOND_TYPE_FRAZZLE_BOX,
           NPC_SECOND_TYPE_CAN_ATTACK_WALL, NPC_SECOND_TYPE_CAN_OPEN_DOOR, NPC_SECOND_TYPE_SUMMON,
           NPC_SECOND_TYPE_ATTACK_STONE, NPC_SECOND_TYPE_ARROWTOWER, NPC_SECOND_TYPE_FUBEN_COLLECTION,
           NPC_SECOND_TYPE_SPECIAL_COLLECTION, NPC_SECOND_TYPE_MIJINGXUNBAO_COLLECTION, NPC_SECOND_TYPE_CAPTURE_PET);

// The slots of a player's equipment. Slot 10 has no name.
NAMED_ENUM(EquipType, ET_None = -1, ET_Arm = 0, ET_Necklace = 1, ET_Ring = 2, ET_Dress = 3, ET_Helmet = 4,
           ET_Cuirass = 5, ET_Leg_Guard = 6, ET_Shoes = 7, ET_Pants = 8, ET_Earing = 9, ET_Wing = 11, ET_Count = 12);
