#pragma once

#include "engine/objects/component.h"
#include "scripting/lua_script_mgr.h"

namespace engine {
class Slider;
}

// The game shell: one component for the whole run, on the object that carries all long-lived managers.
// Unfinished.
class GameManager final : public engine::Component {
 public:
    // The bar that shows how far the loading has come.
    engine::Ref<engine::Slider> UISliderLoadProgress;

    // Back to the login.
    void ChangeAccount() {}
    // The login scene is being left.
    void LoginSceneShut() {}
    LuaScriptMgr& luaMgr() { return LuaScriptMgr::Instance(); }

    // How far the login is: 1 with a zone-list server, 2 with the zone list, 3 with the login server.
    int connectionState = 0;
};
