// A page indicator: a row of marks, one per page. Another image covers the mark of the current page.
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
        int pageNumber = 0;        // number of pages
        Optional<Point> position;  // default: the centre of the screen's bottom edge
        Point step{10, 0};         // distance from one mark to the next
    };
    explicit PageMarkerGroup(const Params& params) : pages_(params.pageNumber), step_(params.step) {
        const Rect& screen = Screen::geometry().visible;
        moveTo(params.position.value_or(Point{screen.center().x, screen.bottom()}));
        for (int page = 0; page < pages_; ++page) add<Image>(params.defaultImage).moveTo(step_ * page);
        box_ = Group::box();
        current_ = &add<Image>(params.overImage);
    }

    void setIndex(int page) {
        if (page >= 0 && page < pages_) current_->moveTo(step_ * page);
    }

    // Excludes `overImage`, so that the group doesn't move when the page changes.
    Rect box() const override { return box_; }

private:
    int pages_;
    Point step_;
    Rect box_;
    Image* current_;
};
