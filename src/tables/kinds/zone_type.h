#pragma once

#include "engine/base/enum_names.h"

// The shape of an aim zone.
NAMED_ENUM(EZoneType, TypeNone, TypeRectangle, TypeSector, TypeCirle);
