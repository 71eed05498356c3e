/*
 * Switches the display mode in the frame in which F5 goes down. The window has a fixed size of
 * 1280 by 720, while the whole screen begins at the display's own size.
 */
#include "shell/full_screen_option.h"

#include "core/ioo.h"
#include "engine/input/input.h"
#include "engine/input/screen.h"
#include "features/player_setting_manager.h"
#include "world/main_player_info.h"

void FullScreenOption::Update() {
    if (!engine::Single<engine::Input>().WentDown(engine::Key::F5)) return;
    auto& screen = engine::Single<engine::Screen>();
    if (screen.FullScreen) {
        screen.SetSize(1280, 720, false);
        screen.FitDisplay();
    } else {
        // The test below reads FullScreen again and counts on this call having set it. Without a
        // user the display's size stays.
        screen.SetSize(screen.DisplayWidth, screen.DisplayHeight, true);
    }
    // The quality may want a coarser picture.
    if (screen.FullScreen && Ioo::User()) Ioo::User()->PlayerSettingManager->SetScreenResolution();
}
