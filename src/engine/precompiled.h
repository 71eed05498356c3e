// What nearly every file uses, compiled once.
#pragma once

#include <algorithm>
#include <array>
#include <atomic>
#include <chrono>
#include <cmath>
#include <cstdint>
#include <deque>
#include <filesystem>
#include <functional>
#include <map>
#include <memory>
#include <mutex>
#include <optional>
#include <set>
#include <span>
#include <stdexcept>
#include <string>
#include <string_view>
#include <thread>
#include <tuple>
#include <type_traits>
#include <unordered_map>
#include <unordered_set>
#include <utility>
#include <variant>
#include <vector>

#include <fmt/format.h>
#include <glm/glm.hpp>
#include <glm/gtc/quaternion.hpp>

#include "engine/base/callback.h"
#include "engine/base/enum_names.h"
#include "engine/base/format.h"
#include "engine/base/ordered_map.h"
#include "engine/base/value.h"
#include "engine/maths/vectors.h"
#include "engine/members/describe.h"
#include "engine/objects/app.h"
#include "engine/objects/component.h"
#include "engine/objects/scene_object.h"
