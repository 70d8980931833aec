/*
 * Shows a patron's currency, the influence earned with him and the time until his shop resets,
 * next to a control for hiding unavailable items. Init fills the amounts and, if a reset is
 * coming, starts a looping timer. Each tick rewrites the remaining time, and the first one after
 * the countdown has ended stops the timer and calls OnReset. Layout arranges everything and also
 * writes the time, since that text is fitted to the width set there.
 */
#include "game/dialogs/shop_currency_summary_display.h"

#include "base/text.h"
#include "engine/core/gamepad_button.h"
#include "engine/core/util/utils_time.h"
#include "engine/foundation/engine_settings.h"
#include "engine/foundation/utils_number.h"
#include "engine/ui/gamepad/console_button.h"
#include "engine/ui/kit.h"
#include "engine/ui/ui_colors.h"
#include "game/defs/progress/patron_def.h"
#include "game/dialogs/settings/titled_checkbox.h"
#include "game/game_text.h"

namespace game
{

namespace
{

// The small gap is inside an amount and the right-hand column, the large one between the two
// amounts.
constexpr float gap = 4, amountGap = 40;
// The end of the countdown is noticed on a tick, so OnReset can come up to this much later.
constexpr float secondsBetween = 30;
constexpr float resetTextShare = 0.3f; // of the width

}

ShopCurrencySummaryDisplay::ShopCurrencySummaryDisplay()
    : currency(AddAmount()),
      influence(AddAmount()),
      resetText(engine::AddLabel(*this, "", "Verdana14", {.align = "right", .color = engine::UIConstants::LightYellow}))
{
    // Either the prompt or the checkbox is created. Init and Layout tell from the empty reference
    // which of them to use.
    if (engine::IsConsole()) {
        hidePrompt = New<engine::ConsoleButton>();
        addChild(hidePrompt);
        return;
    }
    hideBox = New<TitledCheckbox>();
    hideBox->Init(game::Text("PATRONSHOPPANEL_HIDE_UNAVAILABLE_TEXT"_sym, "Hide unavailable items"), "Verdana12");
    hideBox->OnClick = Bind<&ShopCurrencySummaryDisplay::Toggled>(this);
    addChild(hideBox);
}

// Runs while the members are being initialised. The texts stay empty until Show fills them.
ShopCurrencySummaryDisplay::Amount ShopCurrencySummaryDisplay::AddAmount()
{
    return {.icon = engine::AddIcon(*this, "", {}),
        .name = engine::AddLabel(*this, "", "Zhavarr18"),
        .count = engine::AddLabel(*this, "", "Zhavarr26", {.color = engine::UIConstants::LightYellow})};
}

void ShopCurrencySummaryDisplay::Init(PatronDef& shown, bool hideItems)
{
    // Kept as a pointer and read again by the timer and by Layout, so the patron has to live as
    // long as he is shown.
    patron = &shown;
    Show(currency, patron->CurrencyGraphicID, patron->CurrencyName, patron->CurrencyCurrentAmount);
    // All that was ever earned: the shop asks for that, and the list beside it shows what is left.
    const std::string earned = game::Text("influence_earned"_sym, game::Text("INFLUENCE_TEXT"_sym, "Influence"));
    Show(influence, patron->InfluenceGraphicID, earned, patron->InfluenceTotalEarned);
    // A timer from an earlier patron would otherwise go on for a new one who has no reset coming.
    refresh.Stop();
    const bool isResetComing = patron->NextShopReset.Active() && patron->NextShopReset.TimeSecondsLeft() > 0;
    resetText->SetVisible(isResetComing);
    if (isResetComing)
        refresh.Start(secondsBetween, Bind<&ShopCurrencySummaryDisplay::TimeHasPassed>(this), engine::Repeat::Loop);
    // The checkbox shows the present state, but the prompt names what pressing it would do: while
    // items are hidden it offers to show them.
    if (hideBox)
        hideBox->SetSelected(hideItems);
    else
        hidePrompt->Init(engine::ConsoleButtonData(engine::GamepadButton::Y,
            "$ "
                + (hideItems ? game::Text("show_unavailable_items"_sym, "Show unavailable items")
                             : game::Text("PATRONSHOPPANEL_HIDE_UNAVAILABLE_TEXT"_sym, "Hide unavailable items")),
            "Zhavarr16"));
    // The size is 0 until the first Layout, which the owner has to call. Later calls of Init
    // arrange the new texts at once.
    if (size.x > 0)
        Layout(std::int32_t(size.x), std::int32_t(size.y));
}

void ShopCurrencySummaryDisplay::Show(const Amount& amount, std::int32_t graphic, std::string_view name, double count)
{
    amount.icon->SetGraphicByID(graphic);
    engine::ChangeText(*amount.name, name);
    engine::ChangeText(*amount.count, "x" + engine::Utils::FormatBigNumber(count));
}

void ShopCurrencySummaryDisplay::ShowTimeLeft()
{
    // A countdown that isn't active counts as 0, so both cases end in the text for a finished
    // reset.
    const std::int32_t seconds = patron->NextShopReset.Active() ? patron->NextShopReset.TimeSecondsLeft() : 0;
    engine::ChangeText(*resetText,
        seconds > 0 ? base::Concat(game::Text("PATRONSHOPPANEL_NEXT_SHOP_TEXT"_sym, "Next shop reset in:"), "\n",
                          engine::Utils::FormatTime(seconds, false))
                    : game::Text("PATRONSHOPPANEL_SHOP_RESET_TEXT"_sym, "Shop reset!"));
    resetText->FitTextOnLines(2, {"Verdana14", "Verdana12"});
}

void ShopCurrencySummaryDisplay::TimeHasPassed()
{
    // The text changes first, so the finished reset can be seen before anyone is told.
    ShowTimeLeft();
    if (patron->NextShopReset.Active())
        return;
    // Stopped before the callback: if the owner calls Init from OnReset, the timer started there
    // must not be stopped afterwards.
    refresh.Stop();
    OnReset();
}

void ShopCurrencySummaryDisplay::Layout(std::int32_t width, std::int32_t height)
{
    size = {float(width), float(height)};
    // The width has to be known before ShowTimeLeft fits the text into two lines. A display 1000
    // wide gives it 300.
    resetText->SetTextAreaWidth(std::floor(resetTextShare * size.x));
    if (resetText->Visible())
        ShowTimeLeft();
    std::vector<engine::Arrangement> amounts;
    for (const Amount& amount : {currency, influence}) {
        amount.icon->SetSize(size.y, size.y);
        amounts.push_back(engine::Row(gap, {amount.icon, engine::Column(0, {amount.name, amount.count})}));
    }
    engine::Row(amountGap, amounts).PlaceAt({});
    engine::Drawable& hide = hideBox ? static_cast<engine::Drawable&>(*hideBox) : *hidePrompt;
    // Laid out before the column below measures it.
    if (hidePrompt)
        hidePrompt->Layout();
    const engine::Arrangement right = engine::Column(gap, {resetText, hide}, engine::Across::End);
    // Keeps the column 8 from the right edge and at the bottom. At height 50 a column of 40 starts
    // at 10, while one of 60 starts at 0 and not above the display.
    right.PlaceAt({size.x - right.Size().x - 2 * gap, std::max(0.f, size.y - right.Size().y)});
}

}
