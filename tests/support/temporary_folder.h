#pragma once

#include "engine/files/temporary_folder.h"

using engine::TemporaryFolder;
