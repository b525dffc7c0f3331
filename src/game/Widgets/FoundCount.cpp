#include "game/Widgets/FoundCount.h"

#include <fmt/format.h>

#include <utility>

#include "game/Configs/Sheets.h"
#include "zblibrary/style/Image.h"

FoundCount::FoundCount(const Params& params)
    : gap_(params.gap),
      tickScale_(params.tickScale),
      count_(add<StyledText>({.style = params.style, .position = params.countPosition, .anchor = {0, 0.5}})) {
    add<Image>({.image = Sheets::hudImageSheet, .frame = params.icon}).toBack();
}

void FoundCount::show(int found, int total) {
    count_.setText(fmt::format("{}/{}", found, total));
    if (tick_) std::exchange(tick_, nullptr)->remove();
    if (found != total) return;
    tick_ = &add<Image>({.image = Sheets::hudImageSheet, .frame = "icon_complete"});
    tick_->x = count_.x + count_.width() + gap_;
    tick_->scaleTo(tickScale_);
}
