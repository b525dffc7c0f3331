// A column of equal rows under a finger. However many there are, only those in view exist: a row that leaves
// at one end comes back at the other with new content.
//
//     add<TableView>({.count = 1000,
//                     .callback = [](int index) { return lineFor(index); },
//                     .onRelease = [this](int index) { open(index); }});
//
// It lies over the whole screen, less what `top` and `bottom` leave free; in a popup, say, a ScrollView is
// right. Rows are counted from 0. Items of different sizes, sections and a row that snaps to the middle are
// for a ScrollList.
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
        Callback<std::unique_ptr<Node>(int index)> callback;  // the content of a row, from its top left
        std::vector<std::string> data;                        // in place of these two: a text for each row
        Callback<void(int index)> onRelease;                  // after a tap

        double rowSize = 60;  // height
        double top = 20;      // left free above the list, and below it
        double bottom = 48;

        ImageParams background;  // of each row
        ImageParams over;        // in its place while a finger rests on the row
        double offsetX = 0;      // of these two
        std::optional<Color> backgroundColor;
    };
    explicit TableView(Params params);

    Rect box() const override;  // of the view

    void enableSelected() { isSelecting_ = true; }  // the row that was tapped last stays highlighted

    // Puts what lies so far below the first row's top edge at the top of the view.
    void scrollTo(double offset = 0, double time = 400);

private:
    struct Row {
        int index;
        Group* group;
        Node* background;  // null when there is none
        Node* over;
        WeakRef<Node> content;
    };
    struct PositionSample {
        double time;      // ms
        double position;  // of the rows
    };

    void addRow();
    void fill(Row& row, int index);
    void recycle();
    void highlight();

    double endPosition() const;  // where the rows stand when the last one is in view
    int rowAt(Point inContent) const;

    bool touchRow(const Touch& touch);  // that no item in it has taken
    void press(const Touch& touch);
    void release(const Touch& touch);

    Point scrollBy(Point step);
    void recordPosition();
    void endDrag(const Touch& touch);
    void animateTo(double position, double time);
    void bounceBack();  // from beyond an end

    const Params params_;
    const double viewSize_;
    Group* list_;
    Node* touchArea_;
    std::vector<Row> rows_;  // row N shows in the one at N modulo their number
    int firstRow_ = 0;       // that there is now

    std::int64_t touchId_ = 0;  // on a row; 0: none
    bool isTap_ = false;
    int pressedRow_ = -1;  // the row that shows it
    int selectedRow_ = -1;
    bool isSelecting_ = false;
    Timer highlightTimer_;

    std::optional<DragAndFling> drag_;
    std::deque<PositionSample> samples_;  // of the last frames
    Subscription frames_;
    Tween scrollTween_;
};
