#pragma once

#include "engine/base/enum_names.h"

// The slot of a character's look that a model fills.
NAMED_ENUM(EChangeType, TypeNone, TypeHead, TypeClothes, TypeWeapon, TypeWing, TypeRide, TypeFace, TypeHair,
           TypeHelmet);
