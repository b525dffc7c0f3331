// A native button to recommend the game, drawn on top of the game. It exists in builds for Google's store and
// in debug builds. In debug builds, and if the plug-in is missing, a red rectangle shows its position.
#pragma once

#include <string>

#include "platform/Geometry.h"
#include "zblibrary/device/ZBStore.h"

enum class PlusOneSize { ButtonSizeSmall, ButtonSizeMedium, ButtonSizeTall, ButtonSizeStandard };
enum class PlusOneAnnotation { AnnotationTypeNone, AnnotationTypeBubble, AnnotationTypeInline };

// Native plug-in "ZBNGooglePlus"; see NativePlugin.h.
class PlusOnePlugin {
public:
    virtual ~PlusOnePlugin() = default;
    virtual void init(const std::string& packageIdentifier) = 0;
    virtual void createPlusOneButton(Point position, PlusOneSize size, PlusOneAnnotation annotation) = 0;
    virtual void removePlusOneButton() = 0;
};

namespace ZBGooglePlus {

void start(ZBStore store, const std::string& packageIdentifier);
void stop();

struct Button {
    Point position;  // content units, see Screen.h
    PlusOneSize size = PlusOneSize::ButtonSizeStandard;
    PlusOneAnnotation annotation = PlusOneAnnotation::AnnotationTypeNone;
    Point anchor{};  // the point of the button at `position`; (0, 0) is the top left, (1, 1) the bottom right
};
void newPlusOneButton(const Button& button);
void removePlusOneButton();
bool isVisible();  // true if this build has the button, even while it is hidden

}  // namespace ZBGooglePlus
