// A row of marks, one for each page, with another one over that of the page that is shown.
#pragma once

#include <vector>

#include "platform/Optional.h"
#include "platform/Screen.h"
#include "zblibrary/style/Image.h"

class PageMarkerGroup : public AnchoredGroup {
public:
    struct Params {
        ImageParams defaultImage;
        ImageParams overImage;
        int pageNumber = 0;
        Optional<Point> position;  // left out: the middle of the screen's lower edge
        Point step{10, 0};         // from one mark to the next
    };
    explicit PageMarkerGroup(const Params& params) : pages_(params.pageNumber), step_(params.step) {
        const Rect& screen = Screen::geometry().visible;
        moveTo(params.position.value_or(Point{screen.center().x, screen.bottom()}));
        for (int page = 0; page < pages_; ++page) add<Image>(params.defaultImage).moveTo(step_ * page);
        box_ = Group::box();
        current_ = &add<Image>(params.overImage);
    }

    // From 0. Nothing happens where there is no page.
    void setIndex(int page) {
        if (page >= 0 && page < pages_) current_->moveTo(step_ * page);
    }

    Rect box() const override { return box_; }  // of the marks at rest

private:
    int pages_;
    Point step_;
    Rect box_;
    Image* current_;
};
