// A button with which a player recommends the game, drawn by the phone above the screen. Only builds for
// Google's store have it; a developer sees a red rectangle in its place.
#pragma once

#include <string>

#include "platform/Geometry.h"
#include "zblibrary/device/ZBStore.h"

enum class PlusOneSize { ButtonSizeSmall, ButtonSizeMedium, ButtonSizeTall, ButtonSizeStandard };
enum class PlusOneAnnotation { AnnotationTypeNone, AnnotationTypeBubble, AnnotationTypeInline };

// Provided by a phone as "ZBNGooglePlus"; see NativePlugin.h.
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
    Point position;  // content units
    PlusOneSize size = PlusOneSize::ButtonSizeStandard;
    PlusOneAnnotation annotation = PlusOneAnnotation::AnnotationTypeNone;
    Point anchor{};  // the part of the button that lies left of and above the place
};
void newPlusOneButton(const Button& button);
void removePlusOneButton();
bool isVisible();  // whether this build shows one at all

}  // namespace ZBGooglePlus
