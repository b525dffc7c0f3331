// A window on something larger, which a finger drags and flings in both directions. What lies in it can be
// touched as anywhere else; a touch that becomes a drag is taken from it.
//
//     ScrollView& letter = add<ScrollView>({.frame = {40, 60, 400, 200}});
//     letter.content().add<StyledText>({.label = longText, .anchor = {0, 0}, .width = 400});
#pragma once

#include <cstdint>

#include "platform/Listeners.h"
#include "platform/Node.h"
#include "platform/Screen.h"

class ScrollView : public Group {
public:
    struct Params {
        Rect frame = Screen::geometry().visible;  // what shows
        double scrollWidth = 0;                   // of all that can be seen; 0: as far as there is something
        double scrollHeight = 0;
    };
    explicit ScrollView(Params params);

    // Its origin lies in the top left corner at first, and what lies left of it or above is never seen.
    Group& content() { return content_; }

private:
    bool handle(const Touch& touch);
    void scrollTo(Point place);
    void glide();

    Params params_;
    Group& content_;
    Node& touchArea_;

    std::int64_t touch_ = 0;  // the latest; it may be over, since a list inside this one can keep its end
    double touchTime_ = 0;
    Point grip_;  // of the finger on the content
    bool hasMoved_ = false;
    Point speed_;  // units a frame
    Subscription gliding_;
};
