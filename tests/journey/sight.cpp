#include "tests/journey/sight.h"

#include <regex>

#include "actors/agent_player.h"
#include "engine/rendering/mesh.h"
#include "engine/rendering/renderer.h"
#include "engine/widgets/label.h"
#include "engine/widgets/sprite.h"
#include "models/animation/animator_manage.h"
#include "models/player_wing.h"
#include "models/ride_mount_manager.h"
#include "ui/hud/ui_hud.h"
#include "world/base_attribute.h"

using nlohmann::json;

static json Shade(const engine::Color& colour) {
    return {colour.r, colour.g, colour.b};
}

// The figure's parts. Those that were merged into one have a name of their own.
static std::set<std::string> LooksOf(const Agent& actor) {
    std::set<std::string> looks;
    for (const auto& part : actor.Host().GetAllInChildren<engine::SkinnedRenderer>(false)) {
        if (part->Mesh && part->Mesh->Name.find("::") == std::string::npos) looks.insert(part->Mesh->Name);
    }
    return looks;
}

json SightOf(const Agent& actor) {
    auto attribute = actor.BaseAttribute();
    engine::Vector3 place = actor.Position();
    std::vector<size_t> buffs;
    for (size_t buff = 0; buff < attribute->Bit1024StateHeader->size(); ++buff) {
        if ((*attribute->Bit1024StateHeader)[buff]) buffs.push_back(buff);
    }
    auto mount = actor.RideMountManager ? actor.RideMountManager->MountObj : nullptr;
    auto motions = actor.AnimManager ? actor.AnimManager->MotionManager : nullptr;
    auto wings = actor.PlayerWingOpen;
    json sight = {{"place", {place.x, place.z}},
                  {"height", place.y},
                  {"facing", actor.Rotation().EulerAngles().y},
                  {"clip", motions ? motions->GetCurrentClipName() : ""},
                  {"rides", bool(mount)},
                  {"has wings", wings && (wings->Placement().Position() - place).Length() < 3},
                  {"shape", std::max(attribute->ChangeID, 0)},
                  {"looks", LooksOf(actor)},
                  {"health", int(attribute->Health)},
                  {"buffs", buffs}};
    auto display = actor.HUD ? actor.HUD->UIHUDFix : nullptr;
    if (!display) return sight;
    // Over his own head the player reads none, since it stands in the corner of his screen.
    static const std::regex marks("\\[[^\\]]*\\]");
    sight["name"] = actor.SelfMainPlayer ? attribute->Name : std::regex_replace(display->_labelName->Text(), marks, "");
    sight["colour of the name"] = Shade(display->_labelName->Color());
    sight["colour of the bar"] = Shade(display->_progressBarForeground->GradientTop());
    return sight;
}

static bool IsSame(const std::string& part, const json& seen, const json& expected) {
    if (seen.is_null()) return false;
    if (part == "place")
        return std::hypot(float(seen[0]) - float(expected[0]), float(seen[1]) - float(expected[1])) < 0.7f;
    if (part == "height") return std::abs(float(seen) - float(expected)) < 0.5f;
    if (part == "facing") return std::cos((float(seen) - float(expected)) * engine::Pi / 180) > 0.8f;
    return seen == expected;
}

std::vector<std::pair<std::string, std::string>> Differences(const json& seen, const json& expected) {
    std::vector<std::pair<std::string, std::string>> differences;
    for (const auto& [part, value] : expected.items()) {
        json other = seen.value(part, json());
        if (!IsSame(part, other, value)) differences.emplace_back(part, other.dump() + " instead of " + value.dump());
    }
    return differences;
}
