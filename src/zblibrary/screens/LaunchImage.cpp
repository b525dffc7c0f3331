#include "zblibrary/screens/LaunchImage.h"

#include <string>
#include <vector>

#include "platform/Files.h"
#include "platform/Picture.h"
#include "platform/Screen.h"
#include "zblibrary/device/ZBDevices.h"

namespace {

struct Candidate {
    std::vector<std::string> files;  // the first existing file is used
    Size size;
    bool isPortrait = true;  // portrait images are rotated by 90° on a landscape screen
};

std::vector<Candidate> candidates() {
    const Platform platform = ZBDevices::platform();
    const Screen::Geometry& screen = Screen::geometry();
    const bool isLandscape = screen.visible.width > screen.visible.height;
    const double longSide = isLandscape ? screen.visible.width : screen.visible.height;
    const bool isHighDensity = screen.scale >= 2;

    const Candidate tall{{"Default-568h@2x.png"}, {320, 568}};
    if (platform.android || platform.winphone) {
        const Candidate normal{{"Default.png", "Default~iphone.png"}, {320, 480}};
        return longSide > 480 ? std::vector{tall, normal} : std::vector{normal};
    }
    if (platform.ios && !platform.iPad) {
        if (longSide == 568) return {tall, {{"Default@2x~iphone.png"}, {320, 480}}};
        return {{{isHighDensity ? "Default@2x~iphone.png" : "Default~iphone.png"}, {320, 480}}};
    }
    if (isLandscape)
        return {{{isHighDensity ? "Default-Landscape@2x~ipad.png" : "Default-Landscape~ipad.png"},
                 {480, 360},
                 false}};
    if (isHighDensity)
        return {
            {{"Default-Portrait@2x~ipad.png", "Default@2x~ipad.png", "Default@2x~iphone.png"}, {360, 480}}};
    return {{{"Default-Portrait~ipad.png", "Default~ipad.png", "Default~iphone.png"}, {360, 480}}};
}

}  // namespace

void addLaunchImage(Group& group) {
    const Rect visible = Screen::geometry().visible;
    for (const Candidate& candidate : candidates()) {
        for (const std::string& file : candidate.files) {
            if (!Files::exists(file, Files::Folder::kResources)) continue;
            auto& image = group.add<Picture>({.image = file, .size = candidate.size});
            image.moveTo(visible.center());
            if (candidate.isPortrait && visible.width > visible.height) image.rotation = -90;
            return;
        }
    }
}
