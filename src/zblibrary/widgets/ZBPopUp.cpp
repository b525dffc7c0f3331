#include "zblibrary/widgets/ZBPopUp.h"

#include "platform/Screen.h"
#include "platform/Shape.h"
#include "platform/Stage.h"

namespace ZBPopUp {

namespace {

// Contains the popup. If other code removes the popup, this group also removes the background.
class PopUpHolder : public Group {
    void onChildRemoved(Node&) override { closePopUp(); }
};

class PopUpLayer : public Group {
public:
    explicit PopUpLayer(Subscription backKey) : backKey_(std::move(backKey)) {}

private:
    const Subscription backKey_;
};

WeakRef<Group> openLayer;
Callback<void()> cleanCallback;

}  // namespace

Group& open(Subscription backKey) {
    closePopUp();
    Touches::cancelAll();  // a finger may still be holding a button below the popup
    closePopUp();          // a cancelled touch may have opened another popup
    Group& group = Stage::top().add<PopUpLayer>(std::move(backKey));
    openLayer = group;
    const Rect screen = Screen::geometry().visible;
    auto& backdrop =
        group.add<Rectangle>({.size = {screen.width, screen.height}, .fill = Color{1, 1, 1, 0.5f}});
    backdrop.moveTo(screen.center());
    backdrop.blockTouches();
    return group.add<PopUpHolder>();
}

void setClean(Callback<void()> clean) { cleanCallback = std::move(clean); }

void closePopUp(Callback<void()> then) {
    const auto clean = std::exchange(cleanCallback, {});
    if (openLayer && clean) clean();
    if (openLayer) openLayer->remove();
    then();
}

}  // namespace ZBPopUp
