// A scrolling table with rows of equal height. Only the rows near the visible area exist. A row that leaves
// at one end is used again at the other end, with new content.
//
//     add<TableView>({.count = 1000,
//                     .callback = [](int index) { return lineFor(index); },
//                     .onRelease = [this](int index) { open(index); }});
//
// The table always covers the whole screen except for `top` and `bottom`. For a smaller area, for example in
// a popup, use a ScrollView. For items of different sizes, sections or snapping, use a ScrollList. Rows are
// numbered from 0.
#pragma once

#include <cstdint>
#include <deque>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "platform/Callback.h"
#include "platform/Listeners.h"
#include "platform/Node.h"
#include "platform/Timer.h"
#include "platform/Tween.h"
#include "zblibrary/scroll/Drag.h"
#include "zblibrary/style/Image.h"

class TableView : public Group {
public:
    struct Params {
        int count = 0;
        // Creates the content of a row. The content's position is relative to the top left corner of the row.
        Callback<std::unique_ptr<Node>(int index)> callback;
        std::vector<std::string> data;        // instead of `count` and `callback`: a text for each row
        Callback<void(int index)> onRelease;  // called when a row is tapped

        double rowSize = 60;  // height; rows are as wide as the screen
        double top = 20;      // distance from the top edge of the screen
        double bottom = 48;   // distance from the bottom edge of the screen

        ImageParams background;  // image behind the content of each row
        ImageParams over;        // replaces `background` while the row is pressed or selected
        double offsetX = 0;      // x of `background` and `over`
        std::optional<Color> backgroundColor;
    };
    explicit TableView(Params params);

    Rect box() const override;  // the visible area

    void enableSelected() { isSelecting_ = true; }  // the row that was tapped last stays highlighted

    // Scrolls until the visible area starts `offset` units below the start of the first row, or as near as
    // the table allows. `time` is in ms.
    void scrollTo(double offset = 0, double time = 400);

private:
    struct Row {
        int index;
        Group* group;
        Node* background;  // null without `Params::background`
        Node* over;        // image of the pressed or selected row; null without `Params::over`
        WeakRef<Node> content;
    };
    struct PositionSample {
        double time;      // ms
        double position;  // y of `list_`
    };

    void addRow();
    void fill(Row& row, int index);
    void recycle();
    void highlight();

    double endPosition() const;  // y of `list_` when the table is scrolled to its end
    int rowAt(Point inContent) const;

    bool touchRow(const Touch& touch);  // called if the content of the row hasn't handled the touch
    void press(const Touch& touch);
    void release(const Touch& touch);

    Point scrollBy(Point step);
    void recordPosition();
    void endDrag(const Touch& touch);
    void animateTo(double position, double time);
    void bounceBack();  // scrolls back if the table has moved beyond its start or end

    const Params params_;
    const double viewSize_;
    Group* list_;
    Node* touchArea_;
    std::vector<Row> rows_;  // reused while scrolling: row N of the table is rows_[N % rows_.size()]
    int firstRow_ = 0;       // first row of the table that is in `rows_` now

    std::int64_t touchId_ = 0;  // touch that presses a row; 0: none
    bool isTap_ = false;
    int pressedRow_ = -1;  // highlighted while it is pressed; -1: none
    int selectedRow_ = -1;
    bool isSelecting_ = false;
    Timer highlightTimer_;

    std::optional<DragAndFling> drag_;
    std::deque<PositionSample> samples_;  // positions in the last frames, for the speed at the release
    Subscription frameSubscription_;
    Tween scrollTween_;
};
