// The panels that most tests play with.
#pragma once

#include "ui/panel_id.h"

constexpr int Main = ENUM_PANEL_MAIN, Bag = ENUM_PANEL_BAGPANEL, Pet = ENUM_PANEL_PETPANEL;
