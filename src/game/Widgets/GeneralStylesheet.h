// Styles that several screens share: colours, texts, buttons, borders and boxes. In all style files, names of
// styles start with a capital letter, names of image sheets and colours with a small letter.
#pragma once

#include <string>

#include "game/Configs/Sheets.h"
#include "game/Configs/ZBAudioConfig.h"
#include "zblibrary/screens/Popup.h"
#include "zblibrary/style/Colors.h"
#include "zblibrary/widgets/MeterBar.h"

namespace GeneralStylesheet {

using namespace Sheets;

// Loads General-sheet and Tiles-sheet, the images of most popups, and keeps them in memory, so that popups
// open without a delay.
void preloadSheets();

inline constexpr auto kFont = "berlinsansfbreg";
inline constexpr auto kDamageFont = "toosimple";

namespace colors {

inline constexpr Color white = colorFromBytes(255, 255, 255);
inline constexpr Color black = colorFromBytes(0, 0, 0);
inline constexpr Color beige = colorFromBytes(164, 146, 116);
inline constexpr Color lightBeige = colorFromBytes(226, 215, 187);
inline constexpr Color brown = colorFromBytes(104, 66, 25);
inline constexpr Color umber = colorFromBytes(60, 30, 44);  // almost the colour of the outlines in the images
inline constexpr Color red = colorFromBytes(255, 60, 60);
inline constexpr Color yellow = colorFromBytes(255, 242, 101);
inline constexpr Color blood = colorFromBytes(255, 0, 0);
inline constexpr Color healing = colorFromBytes(120, 235, 90);

}  // namespace colors

namespace background {

inline const BackgroundStyle Beige{colors::beige};

}  // namespace background

namespace text {

// clang-format off
inline const std::vector<TextStyle::Shadow> kShadowLeft{{.offset = {-1, 1}}};
inline const std::vector<TextStyle::Shadow> kShadowRight{{.offset = {1, 1}}};
inline const std::vector<TextStyle::Shadow> kOutline{
    {{-0.8, 0}, colors::umber}, {{0.8, 0}, colors::umber}, {{0, -0.8}, colors::umber}, {{0, 1.2}, colors::umber}};

inline const TextStyle WhiteText            {kFont, 20, colors::white, kShadowLeft};
inline const TextStyle RedText              {kFont, 20, colors::red, kShadowRight};
inline const TextStyle YellowText           {kFont, 20, colors::yellow, kShadowRight};
inline const TextStyle DialogueBoxText      {kFont, 17, colors::black, {}};
inline const TextStyle DialogueBoxCharName  {kFont, 17, colors::white, {}};
inline const TextStyle HudEnergyBarText     {kFont, 12, colors::white, kOutline};
inline const TextStyle HudLifeBarText       {kFont, 12, colors::white, kOutline};
inline const TextStyle HudExperienceBarText {kFont, 12, colors::white, kOutline};
inline const TextStyle CoinsHolderLabel     {kFont, 14, colors::black, {}};
inline const TextStyle DiamondsHolderLabel  {kFont, 14, colors::black, {}};
inline const TextStyle StatusHolderTitle    {kFont, 10, colors::black, {}};
inline const TextStyle StatusHolderPower    {kFont, 14, colors::white, {}};
inline const TextStyle LevelItemInfo        {kFont, 12, colors::white, {}};
inline const TextStyle LevelName            {kFont, 12, colors::black, {}};
inline const TextStyle ItemsFound           {kFont, 16, colors::black, {}};
inline const TextStyle LevelNameInfo        {kFont, 14, colors::white, {}};
inline const TextStyle HudDamageText        {kDamageFont, 20, colors::blood, kShadowLeft};
inline const TextStyle HudHealingText       {kDamageFont, 20, colors::healing, kShadowLeft};
inline const TextStyle RelicName            {kFont, 16, colors::white, kOutline};
inline const TextStyle DamageCriticalText   {kDamageFont, 16, colors::blood, kShadowLeft};
inline const TextStyle PopupDescription     {kFont, 14, colors::white, kShadowLeft};
inline const TextStyle EnergyOfferCredits   {kFont, 13, colors::lightBeige, kShadowLeft};
inline const TextStyle BlueprintTypeText    {kFont, 16, colors::black, {}};
inline const TextStyle BlueprintItemNameText{kFont, 12, colors::black, {}};
// clang-format on

}  // namespace text

namespace button {

inline ButtonStyle labelled(ButtonStyle::Frames frames, double fontSize) {
    return {.look = std::move(frames),
            .label = {.font = kFont, .size = fontSize, .color = {colors::black}, .offset = {1, 0}}};
}

// clang-format off
inline const ButtonStyle PopupClose    {ButtonStyle::Frames{generalImageSheet, "bt_close_notpressed", "bt_close_pressed"}};
inline const ButtonStyle Green         = labelled({generalImageSheet, "bt_yes_notpressed", "bt_yes_pressed"}, 16);
inline const ButtonStyle Red           = labelled({generalImageSheet, "bt_no_notpressed", "bt_no_pressed"}, 18);
inline const ButtonStyle Blue          = labelled({generalImageSheet, "bt_free_notpressed", "bt_free_pressed"}, 15);
inline const ButtonStyle WatchDisable  = labelled({generalImageSheet, "bt_free_off", "bt_free_off"}, 15);
inline const ButtonStyle BuyMore       {ButtonStyle::Frames{hudImageSheet, "bt_buymore_notpressed", "bt_buymore_pressed"}};
inline const ButtonStyle WorldButton   {ButtonStyle::Frames{hudImageSheet, "bt_exitcont_notpressed", "bt_exitcont_pressed"}};
inline const ButtonStyle WorkshopButton{ButtonStyle::Frames{hudImageSheet, "bt_workshop_notpressed", "bt_workshop_pressed"}};
inline const ButtonStyle SettingsButton{ButtonStyle::Frames{hudImageSheet, "bt_settings_notpressed", "bt_settings_pressed"}};
// clang-format on

}  // namespace button

namespace border {

using Fit = BorderPieceStyle::Fit;

// Returns a border made of the eight frames of Tiles-sheet whose names start with `prefix`.
BorderStyle framed(const std::string& prefix, double inset, Fit edges);

inline const BorderStyle Box = framed("box", 30, Fit::kTiled);
inline const BorderStyle BrownBorder = framed("box2", 32, Fit::kTiled);
inline const BorderStyle DialogueBorder = framed("dialoguebox", 30, Fit::kScaled);
inline const BorderStyle InnerBorder = framed("boxinner", 30, Fit::kScaled);
inline const BorderStyle RelicsTabInnerBorder = framed("boxinner2", 30, Fit::kScaled);

}  // namespace border

namespace box {

// clang-format off
inline const BoxStyle BrownBox         {{colors::brown}, Insets::all(32), border::BrownBorder};
inline const BoxStyle SquareEdgedBox   {{colors::brown}, Insets::all(30), border::Box};
inline const BoxStyle Dialogue         {{colors::lightBeige}, Insets::all(30), border::DialogueBorder};
inline const BoxStyle InnerBox         {{Color{0, 0, 0, 0.2f}}, Insets::all(30), border::InnerBorder};
inline const BoxStyle RelicsTabInnerBox{{Color{1, 1, 1, 0.2f}}, Insets::all(30), border::RelicsTabInnerBorder};
// clang-format on

}  // namespace box

// Returns the style of a bar in the HUD. `name` is the first part of its frame names, such as "xpmeter".
inline MeterBarParams meter(const char* name, double length, Point position = {}) {
    return {name, hudImageSheet, scaledBarImageSheet, "assets/ScreenGame/", length, position};
}

namespace popup {

inline const PopupStyle Square{.box = box::SquareEdgedBox,
                               .button = button::Green,
                               .closeButton = button::PopupClose,
                               .openSound = &kSFXPopupPop,
                               .closeSound = &kSFXButtonOut,
                               .buttonSound = &kSFXButtonGeneric};

}  // namespace popup

}  // namespace GeneralStylesheet
