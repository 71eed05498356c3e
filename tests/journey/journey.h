// The whole client on the sample world's servers, with the eyes and hands of a player.
#pragma once

#include <gtest/gtest.h>

#include <functional>
#include <set>
#include <string>

#include "engine/objects/app.h"
#include "sample/server/servers.h"

class Journey : public testing::Test {
 protected:
    using Object = engine::Ref<engine::SceneObject>;

    // The folder of the sample package.
    static std::string Package();

    explicit Journey(const sample::Servers::Options& options = {});

    // Runs frames until it is so, and prints the stage. Throws when it does not come about.
    void Await(const std::string& what, const std::function<bool()>& isSo);
    // Until the server has got so many of these messages, counted from its start.
    void AwaitMessage(const std::string& what, sample::ServerKind server, int id, int count = 1);
    void AwaitText(const std::string& path, const std::string& text);

    // Something on the screen that can be seen; null when it can't. Panels are named after their templates.
    static Object Shown(const std::string& path);
    // With the mouse.
    void Click(const std::string& path);

    // The names of all scene objects and assets.
    using Names = std::multiset<std::string>;
    Names AllThatLives() const;
    // What has come and what has gone, a line for each.
    static std::string Changes(const Names& before, const Names& after);

    sample::Servers World;
    engine::App App;
};
