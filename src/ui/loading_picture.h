#pragma once

#include <memory>
#include <string>

#include "engine/base/ref.h"

namespace engine {
class Object;
class Texture;
}  // namespace engine

// The picture behind the bar of a loading screen. Two screens may show the same one, as when the player turns back to
// the login while a scene loads: it is loaded once, and given back with the last who holds it.
class LoadingPicture {
 public:
    using Held = std::shared_ptr<LoadingPicture>;

    // The picture that the application brings along, or one of the resources.
    static Held BuiltIn();
    static Held Of(const std::string& path);

    explicit LoadingPicture(const std::string& path) : m_Path(path) {}
    LoadingPicture(const LoadingPicture&) = delete;
    LoadingPicture& operator=(const LoadingPicture&) = delete;
    ~LoadingPicture();

    // The picture is null until it is loaded, and stays so when it can't be had. Nobody is told, so a screen waits only
    // so many seconds.
    static constexpr float LongestWait = 3;
    engine::Ref<engine::Texture> Texture;

 private:
    static Held Share(const std::string& path, void (*load)(const std::string&));
    static void Answer(const std::string& path, const engine::Ref<engine::Object>& answer);

    std::string m_Path;
    // How many loads of the picture have been taken, each to be given back.
    int m_Uses = 0;
};
