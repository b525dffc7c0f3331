// Shows a part of larger content. The player can drag and fling the content along each axis in which it is
// larger than the frame. Buttons in the content work as usual until a touch becomes a drag.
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
        Optional<Rect> frame;    // visible area; default: the visible screen
        double scrollWidth = 0;  // width of the content; 0: measured automatically
        double scrollHeight = 0;
    };
    explicit ScrollView(Params params);

    // Add the content to this group. (0, 0) is the top left corner of the content: nodes to the left of it or
    // above it can't be scrolled into view. The content may change at any time. If it gets shorter, the view
    // scrolls back to the new end.
    Group& content() { return content_; }

private:
    Size overflow() const;  // how much larger the content is than the frame
    Point scrollBy(Point step);

    const Rect frame_;
    const Size scrollSize_;
    Group& content_;
    DragAndFling drag_;
    Subscription frameSubscription_;
};
