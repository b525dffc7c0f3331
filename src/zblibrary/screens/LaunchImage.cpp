#include "zblibrary/screens/LaunchImage.h"

#include <string>
#include <vector>

#include "platform/Files.h"
#include "platform/Picture.h"
#include "platform/Screen.h"
#include "zblibrary/device/ZBDevices.h"

namespace {

struct Choice {
    std::vector<std::string> files;  // the first that exists
    Size size;
    bool isUpright = true;  // turned by a quarter on a screen that lies
};

std::vector<Choice> choices() {
    const Platform platform = ZBDevices::platform();
    const Screen::Geometry& screen = Screen::geometry();
    const bool lies = screen.visible.width > screen.visible.height;
    const double longSide = lies ? screen.visible.width : screen.visible.height;
    const bool isDense = screen.scale >= 2;

    const Choice tall{{"Default-568h@2x.png"}, {320, 568}};
    if (platform.android || platform.winphone) {
        const Choice normal{{"Default.png", "Default~iphone.png"}, {320, 480}};
        return longSide > 480 ? std::vector{tall, normal} : std::vector{normal};
    }
    if (platform.ios && !platform.iPad) {
        if (longSide == 568) return {tall, {{"Default@2x~iphone.png"}, {320, 480}}};
        return {{{isDense ? "Default@2x~iphone.png" : "Default~iphone.png"}, {320, 480}}};
    }
    if (lies)
        return {
            {{isDense ? "Default-Landscape@2x~ipad.png" : "Default-Landscape~ipad.png"}, {480, 360}, false}};
    if (isDense)
        return {
            {{"Default-Portrait@2x~ipad.png", "Default@2x~ipad.png", "Default@2x~iphone.png"}, {360, 480}}};
    return {{{"Default-Portrait~ipad.png", "Default~ipad.png", "Default~iphone.png"}, {360, 480}}};
}

}  // namespace

void addLaunchImage(Group& group) {
    const Rect visible = Screen::geometry().visible;
    for (const Choice& choice : choices()) {
        for (const std::string& file : choice.files) {
            if (!Files::exists(file, Files::Folder::kResources)) continue;
            auto& image = group.add<Picture>({.image = file, .size = choice.size});
            image.moveTo(visible.center());
            if (choice.isUpright && visible.width > visible.height) image.rotation = -90;
            return;
        }
    }
}
