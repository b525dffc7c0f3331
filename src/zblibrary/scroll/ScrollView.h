// A window on something larger, which a finger drags and flings in the directions in which there is more.
// What lies in it can be touched as anywhere else; a touch that becomes a drag is taken from it.
//
//     ScrollView& letter = add<ScrollView>({.frame = {40, 60, 400, 200}});
//     letter.content().add<StyledText>({.label = longText, .anchor = {0, 0}, .width = 400});
#pragma once

#include "platform/Listeners.h"
#include "platform/Node.h"
#include "platform/Optional.h"
#include "platform/Screen.h"
#include "zblibrary/scroll/Drag.h"

class ScrollView : public Group {
public:
    struct Params {
        Optional<Rect> frame;    // what shows; left out: the visible screen
        double scrollWidth = 0;  // of all that can be seen; 0: as far as there is something
        double scrollHeight = 0;
    };
    explicit ScrollView(Params params);

    // Its origin lies in the top left corner at first, and what lies left of it or above is never seen. It
    // may change at any time: where it ends sooner, the view goes back to its new end.
    Group& content() { return content_; }

private:
    Size overflow() const;  // how much of the content the frame has no room for
    Point scrollBy(Point step);

    const Rect frame_;
    const Size scrollSize_;
    Group& content_;
    DragAndFling drag_;
    Subscription frames_;
};
