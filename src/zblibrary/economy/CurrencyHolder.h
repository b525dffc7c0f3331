// What the player has of a currency, on a plate, and the button that leads to more of it.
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
        std::string credit;  // in the wallet
        ImageParams plate;
        TextStyle style;              // of the amount, which stands in the middle of the plate
        double maxWidth = 0;          // for it, as in StyledText
        ButtonWidget::Params button;  // placed from the middle of the plate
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
