#include "zblibrary/social/ZBGooglePlus.h"

#include <fmt/format.h>

#include <utility>

#include "platform/Journal.h"
#include "platform/Shape.h"
#include "platform/Stage.h"
#include "zblibrary/core/DebugBuild.h"
#include "zblibrary/core/Service.h"
#include "zblibrary/device/NativePlugin.h"
#include "zblibrary/device/ZBNativeInfo.h"

namespace ZBGooglePlus {

namespace {

struct State {
    ZBStore store;
    std::string packageIdentifier;
    bool isInitialised = false;
    PlusOnePlugin* plugin = nullptr;
    bool hasPlaceholder = false;
    WeakRef<Node> placeholder{};
};
Service<State> state{"ZBGooglePlus"};

// Finds the native plug-in. Called only when a game uses the button, because other games don't need a warning
// about a missing plug-in.
void initialise() {
    if (std::exchange(state->isInitialised, true)) return;
    if (state->store != ZBStore::kGoogle && !isDebugBuild) return;
    state->plugin = NativePlugin<PlusOnePlugin>::find("ZBNGooglePlus");
    state->hasPlaceholder = isDebugBuild || !state->plugin;
    if (state->plugin) {
        Journal::note(
            fmt::format("ZBGooglePlus: using NativeModule with bundle '{}'", state->packageIdentifier));
        state->plugin->init(state->packageIdentifier);
    }
    if (state->hasPlaceholder) Journal::note("ZBGooglePlus: using DummyModule");
}

// Returns the size in pixels at 160 dpi.
Size sizeOf(const Button& button) {
    static constexpr Size kSizes[3][4] = {{{24, 15}, {32, 20}, {50, 20}, {38, 24}},
                                          {{70, 15}, {90, 20}, {50, 60}, {106, 24}},
                                          {{450, 15}, {450, 20}, {450, 20}, {450, 24}}};
    return kSizes[static_cast<size_t>(button.annotation)][static_cast<size_t>(button.size)];
}

void drawPlaceholder(const Button& button) {
    const Size size = sizeOf(button);
    const Size scale = ZBNativeInfo::contentToNativeScale();
    const Size drawnSize{size.width * scale.width, size.height * scale.height};
    auto& rectangle = Stage::top().add<Rectangle>({.size = drawnSize, .fill = Color{1, 0, 0}});
    rectangle.moveTo({button.position.x + (0.5 - button.anchor.x) * drawnSize.width,
                      button.position.y + (0.5 - button.anchor.y) * drawnSize.height});
    state->placeholder = rectangle;
}

}  // namespace

void start(ZBStore store, const std::string& packageIdentifier) {
    state.emplace(State{.store = store, .packageIdentifier = packageIdentifier});
}

void stop() {
    if (state) removePlusOneButton();
    state.reset();
}

void newPlusOneButton(const Button& button) {
    initialise();
    removePlusOneButton();
    if (state->plugin) {
        const Size size = sizeOf(button);
        const double density = ZBNativeInfo::density() / 160;
        const Point nativePosition = ZBNativeInfo::convertPointToNative(button.position);
        state->plugin->createPlusOneButton({nativePosition.x - button.anchor.x * size.width * density,
                                            nativePosition.y - button.anchor.y * size.height * density},
                                           button.size, button.annotation);
    }
    if (state->hasPlaceholder) drawPlaceholder(button);
}

void removePlusOneButton() {
    if (state->plugin) state->plugin->removePlusOneButton();
    if (state->placeholder) state->placeholder->remove();
}

bool isVisible() {
    initialise();
    return state->plugin || state->hasPlaceholder;
}

}  // namespace ZBGooglePlus
