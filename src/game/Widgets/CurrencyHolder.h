// What the player has of a currency, and the way to more of it.
#pragma once

#include "zblibrary/life/ZBGameObject.h"
#include "zblibrary/widgets/ButtonWidget.h"
#include "zblibrary/widgets/UpdatableText.h"

class CurrencyHolder : public Group, public ZBGameObject {
public:
    struct Params {
        Point position;
    };

    ButtonWidget& iapButton() { return iapButton_; }

protected:
    struct Currency {
        std::string_view credit;
        const char* plate;
        Point buttonPosition;
        double labelWidth;  // the room for it
        const TextStyle& labelStyle;
    };
    CurrencyHolder(const Currency& currency, const Params& params);

private:
    void onStart() override;
    void updateAmount();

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
