/*
 * Lays out one line with a currency's icon, its name and owned amount, the spent amount and a
 * reset button. Init fills in the values and the callback, and Layout places everything according
 * to the new texts. The reset itself is left to the callback, whether it comes from a click or
 * from the gamepad's X, which OnGamepadButton passes on to the same button.
 */
#include "game/dialogs/patrons/influence_summary_display.h"

#include "base/text.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/gamepad/gamepad_button.h"
#include "engine/ui/kit.h"
#include "game/dialogs/patrons/currency_display.h"
#include "game/game_text.h"
#include "game/widgets/ui_constants.h"

namespace game
{

namespace
{

// Taken off the icon's height as a whole, but off the row's width at both ends.
constexpr float border = 8;

}

InfluenceSummaryDisplay::InfluenceSummaryDisplay()
    : icon(engine::AddIcon(*this, "", {BaseHeight, BaseHeight})),
      name(engine::AddLabel(*this, "", "Zhavarr20", {.outlined = true})),
      amount(engine::AddLabel(*this, "", "Zhavarr20", {.color = UIConstants::LightYellow})),
      spentHeader(engine::AddLabel(*this, game::Text("SPENT_TEXT"_sym, "Spent"), "Zhavarr16")),
      spent(engine::AddLabel(*this, "", "Zhavarr16", {.color = UIConstants::LightYellow})),
      resetButton(engine::AddButton(*this, "Button_SimpleBlue", " ", {170, 40}))
{
    if (engine::IsConsole())
        resetButton->SetConsoleButton(engine::GamepadButton::X);
}

void InfluenceSummaryDisplay::Init(std::string_view currencyTypeName, std::int32_t currencyGraphicID,
    std::string_view currencyName, double owned, double spentSoFar, Callback<void()> resetClicked)
{
    icon->SetGraphicByID(currencyGraphicID);
    engine::ChangeText(*name, currencyName);
    engine::ChangeText(*amount, CurrencyDisplay::AmountText(owned));
    engine::ChangeText(*spent, CurrencyDisplay::AmountText(spentSoFar));
    // The constructor gave the button a blank text, since the currency type is known only here.
    resetButton->SetButtonText(
        base::Concat(game::Text("PATRONPERKSPANEL_RESET_TEXT"_sym, "Reset"), " ", currencyTypeName), "Zhavarr16");
    // With nothing spent there is nothing to give back.
    resetButton->SetEnabled(spentSoFar > 0);
    resetButton->OnClick = std::move(resetClicked);
}

void InfluenceSummaryDisplay::Layout(std::int32_t width, std::int32_t height)
{
    // At a height of 64 the icon becomes 56 by 56.
    icon->SetSize(float(height) - border, float(height) - border);
    // The spring takes up the spare width and so pushes the button to the right end.
    engine::Row(12,
        {icon, engine::Column(0, {name, amount}), engine::Space({12, 0}), engine::Column(0, {spentHeader, spent}),
            engine::Spring(), resetButton})
        .PlaceIn({border, 0, float(width) - 2 * border, float(height)});
}

void InfluenceSummaryDisplay::OnConsolePanelSelected(bool selected)
{
    resetButton->SetVisible(selected);
}

bool InfluenceSummaryDisplay::OnGamepadButton(engine::GamepadButton button, engine::GamepadButtonMode mode)
{
    // False leaves other buttons to the caller.
    if (button != engine::GamepadButton::X)
        return false;
    // X counts as handled in every mode, but only the press clicks, so one push does not reset
    // twice.
    if (mode == engine::GamepadButtonMode::Down)
        resetButton->Clicked();
    return true;
}

}
