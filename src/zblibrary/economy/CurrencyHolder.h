// Shows the player's balance of a currency on a plate, with a button to get more.
//
//     add<CurrencyHolder>({.credit = "coins",
//                          .plate = {.image = "assets/Hud-sheet.png", .frame = "coins"},
//                          .button = {.style = plus, .position = {25, 0}, .onRelease = openShop}})
//         .start();
#pragma once

#include "zblibrary/screens/ZBGameObject.h"
#include "zblibrary/style/Image.h"
#include "zblibrary/widgets/ButtonWidget.h"
#include "zblibrary/widgets/UpdatableText.h"

class CurrencyHolder : public Group, public ZBGameObject {
public:
    struct Params {
        std::string credit;  // name of the currency in the wallet (ZBCredits.h), such as "coins"
        ImageParams plate;
        TextStyle style;              // style of the amount, which is centred on the plate
        double maxWidth = 0;          // a wider amount is scaled down; 0: no limit
        ButtonWidget::Params button;  // its `position` is relative to the plate's centre
        Point position;
    };
    explicit CurrencyHolder(const Params& params);

    ButtonWidget& iapButton() { return iapButton_; }

    std::string_view kind() const override { return "currency"; }

private:
    void onStart() override;

    const std::string credit_;
    ButtonWidget& iapButton_;
    UpdatableText& amount_;
};
