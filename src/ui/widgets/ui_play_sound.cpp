#include "ui/widgets/ui_play_sound.h"

#include "audio/music_manage.h"
#include "core/ioo.h"
#include "core/logger.h"

void UIPlaySound::OnClick() {
    if (Trigger(trigger) == Trigger::Click) Play();
}

void UIPlaySound::OnPress(bool isPressed) {
    if (Trigger(trigger) == Trigger::Press && isPressed) Play();
}

void UIPlaySound::Play() const {
    if (auto music = Ioo::MusicManager(); music && soundID >= 1) return music->OnLoadMusic(soundID);
    auto parent = Placement().Parent();
    Logger::Log("声音ID 没有配置 对象名字=== " + (parent ? parent->Name() : ""));
}
