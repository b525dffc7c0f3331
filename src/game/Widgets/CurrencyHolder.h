// What the player has of a currency, and the way to more of it.
#pragma once

#include "zblibrary/life/ZBGameObject.h"
#include "zblibrary/widgets/ButtonWidget.h"
#include "zblibrary/widgets/UpdatableText.h"

// For whoever changes a balance otherwise than by a purchase.
inline const Notification<> kUpdateCoinsAmount{"kUpdateCoinsAmount"};
inline const Notification<> kUpdateDiamondsAmount{"kUpdateDiamondsAmount"};

class CurrencyHolder : public Group, public ZBGameObject {
public:
    struct Params {
        Point position;
    };

    ButtonWidget& iapButton() { return iapButton_; }
    void updateAmount();

protected:
    struct Currency {
        std::string_view credit;
        const char* plate;
        Point buttonPosition;
        double labelWidth;  // the room for it
        const TextStyle& labelStyle;
        const Notification<>& update;
    };
    CurrencyHolder(const Currency& currency, const Params& params);

private:
    void onStart() override;

    const Currency currency_;
    ButtonWidget& iapButton_;
    UpdatableText& text_;
};

class CoinsHolder : public CurrencyHolder {
public:
    explicit CoinsHolder(const Params& params);
    std::string_view kind() const override { return "coins"; }
};

class DiamondsHolder : public CurrencyHolder {
public:
    explicit DiamondsHolder(const Params& params);
    std::string_view kind() const override { return "diamonds"; }
};
