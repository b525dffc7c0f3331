// The hero's health in the HUD. Changes appear as texts that float down from the heart.
#pragma once

#include "game/Player/LifeManager.h"
#include "zblibrary/screens/ZBGameObject.h"
#include "zblibrary/widgets/LoadingBar.h"
#include "zblibrary/widgets/UpdatableText.h"

class LifeMeter : public Group, public ZBGameObject {
public:
    struct Params {
        Point position;
    };
    explicit LifeMeter(const Params& params);

    const Node& icon() const { return icon_; }

    std::string_view kind() const override { return "life meter"; }

private:
    void onStart() override;
    void show(const LifeNotificationInfo& life);
    void build(int life, int maximum);

    LoadingBar& bar_;
    Image& icon_;
    UpdatableText* label_ = nullptr;
    int maximum_ = 0;
    WeakRef<Node> gainText_;  // text of the last gain, while it is visible
    int shownGain_ = 0;
};
