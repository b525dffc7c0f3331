#include "zblibrary/widgets/ZBPopUp.h"

#include "platform/Screen.h"
#include "platform/Shape.h"
#include "platform/Stage.h"

namespace ZBPopUp {

namespace {

// Where the popup lies: when it goes by itself, so does all around it.
class Place : public Group {
    void onChildRemoved(Node&) override { closePopUp(); }
};

class Whole : public Group {
public:
    explicit Whole(Subscription backKey) : backKey_(std::move(backKey)) {}

private:
    const Subscription backKey_;
};

WeakRef<Group> shown;
Callback<void()> cleanShown;

}  // namespace

Group& open(Subscription backKey) {
    closePopUp();
    Touches::cancelAll();  // a finger that is down beneath must not go on there
    Group& group = Stage::top().add<Whole>(std::move(backKey));
    shown = group;
    const Rect screen = Screen::geometry().visible;
    auto& sheet = group.add<Rectangle>({.size = {screen.width, screen.height}, .fill = Color{1, 1, 1, 0.5f}});
    sheet.moveTo(screen.center());
    sheet.blockTouches();
    return group.add<Place>();
}

void setClean(Callback<void()> clean) { cleanShown = std::move(clean); }

void closePopUp(Callback<void()> then) {
    const auto clean = std::exchange(cleanShown, {});
    if (shown && clean) clean();
    if (shown) shown->remove();
    then();
}

}  // namespace ZBPopUp
