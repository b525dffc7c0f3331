#include "zblibrary/scroll/GroupManager.h"

#include <stdexcept>
#include <utility>

#include "platform/Errors.h"
#include "platform/Screen.h"
#include "zblibrary/core/ZBMath.h"

namespace {

constexpr double kMargin = 100;  // content units; elements farther away from the screen are removed

}  // namespace

GroupManager::GroupManager(std::vector<Element> elements) {
    for (Element& element : elements) {
        if (!element.create) throw std::invalid_argument("GroupManager: an element's create is missing");
        box_ = unite(box_, element.rect);
        entries_.push_back({.element = std::move(element)});
    }
    update();
}

bool GroupManager::isOutOfScreen(const Element& element) const {
    const Rect& screen = Screen::geometry().visible;
    const Rect nearScreen{screen.x - kMargin, screen.y - kMargin, screen.width + 2 * kMargin,
                          screen.height + 2 * kMargin};
    return !rectIntersectsRect(toContent().boundsOf(element.rect), nearScreen);
}

void GroupManager::update() {
    for (auto& [element, isCreated, node] : entries_) {
        const bool isNear = !isOutOfScreen(element);
        if (std::exchange(isCreated, isNear) == isNear) continue;
        if (!isNear) {
            if (node) node->remove();
            continue;
        }
        // If `create` throws, the next update tries again.
        isCreated =
            Errors::protect([&] { node = insert(element.create(), element.isForeground ? kOnTop : 0); });
        if (!isCreated) continue;
        const Rect rect = node->toParent().boundsOf(node->box());
        node->moveTo(node->position() + Point{element.rect.x - rect.x, element.rect.y - rect.y});
    }
}
