// Full-screen images for older games. Use `newBackground` in new code; see Background.h.
#pragma once

#include <algorithm>
#include <string>

#include "platform/Screen.h"
#include "zblibrary/device/ZBDevices.h"
#include "zblibrary/style/Image.h"

// Adds an image at the centre of the screen. Some devices load another file and ignore `size`: instead of
// bg.png, Android devices load bg_960x540.png, and iPads load bg_1024x768.png.
inline Image& newImageAllRect(Group& group, std::string file, Size size) {
    const Platform platform = ZBDevices::platform();
    double scale = 1;
    if (platform.android || platform.iPad) {
        file.insert(std::min(file.rfind('.'), file.size()), platform.android ? "_960x540" : "_1024x768");
        scale = platform.android ? 320.0 / 540 : 480.0 / 1024;
        size = {};
    }
    Image& image =
        group.add<Image>({.image = file, .size = size, .position = Screen::geometry().visible.center()});
    image.scaleTo(scale);
    return image;
}
