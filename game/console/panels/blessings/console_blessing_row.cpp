/*
 * Draws one blessing as a row of fixed height and turns presses and holding of A into calls of the
 * buy callback. The constructor builds the parts, Refresh fills in whatever depends on the
 * player's progress and favor, and Place arranges the result. Nothing is positioned until Layout
 * has given the row a width, so Refresh and the selection may come earlier. Buying changes nothing
 * here by itself: the row shows a new level once its owner calls Refresh.
 */
#include "game/console/panels/blessings/console_blessing_row.h"

#include "base/text.h"
#include "engine/core/gamepad_button.h"
#include "engine/core/util/utils_font.h"
#include "engine/display/text/uniform_scaled_graphic.h"
#include "engine/foundation/utils_number.h"
#include "engine/ui/gamepad/console_button.h"
#include "engine/ui/gamepad/gamepad_manager.h"
#include "engine/ui/kit.h"
#include "engine/ui/widgets/console_progress_bar.h"
#include "game/app/game.h"
#include "game/console/menu/console_look.h"
#include "game/defs/progress/reset_currency_def.h"
#include "game/defs/progress/reset_upgrade_def.h"
#include "game/dialogs/blessings/favor_text.h"
#include "game/game_text.h"
#include "game/user/account/user_data.h"
#include "game/user/features/user_reset_currency_handler.h"
#include "game/user/features/user_reset_upgrade_handler.h"

namespace game
{

namespace
{

// With RowHeight 124 the picture is 124 - 2 * 12 = 100 high and wide, and the texts start at 12 +
// 100 + 16 = 128.
constexpr float margin = 12, pictureSize = ConsoleBlessingRow::RowHeight - 2 * margin, gap = 16;
constexpr float textLeft = margin + pictureSize + gap, priceWidth = 250, iconSize = 40, mostEffects = 44;
constexpr std::int32_t barHeight = 24;
constexpr Color complete{0, 1, 0, 1};

}

ConsoleBlessingRow::ConsoleBlessingRow(ResetUpgradeDef& blessing, Callback<void(ResetUpgradeDef&)> onBuy)
    : blessing(blessing),
      onBuy(std::move(onBuy)),
      box(engine::AddPanel(*this, "ConsoleBorderThin")),
      name(engine::AddLabel(*this, blessing.Name, "Zhavarr26", {.outlined = true})),
      bonus(engine::AddLabel(*this, "", "Zhavarr20")),
      effects(engine::AddLabel(*this, "", "Verdana18", {.color = ConsoleLook::Value})),
      levels(New<engine::ConsoleProgressBar>(
          "MainScreen_AreaBG", "MainScreen_ProgressBar_Yellow", "MainScreen_AreaBorder")),
      buyPrompt(New<engine::ConsoleButton>()),
      favorIcon(engine::AddIcon(*this, "", {iconSize, iconSize})),
      price(engine::AddLabel(*this, "", "Zhavarr26", {.outlined = true}))
{
    SetName(blessing.Name);
    ConsoleLook::AddPicture(*this, {margin, margin, pictureSize, pictureSize})->SetGraphicByID(blessing.GraphicId);
    levels->Init(0.2f, 0.6f, 0.5f, false);
    levels->UpdateBar(blessing.Progress, blessing.Levels, false);
    addChild(levels);
    addChild(buyPrompt);
    // Called for its side effect, which gives the prompt its first words. Its Place returns at
    // once, since width is still 0.
    OnGamepadSelectionChanged(false);
}

void ConsoleBlessingRow::Layout(float newWidth)
{
    width = newWidth;
    box->SetWidth(width);
    box->SetHeight(RowHeight);
    // The bar gets what the picture and the price column leave: a row 900 wide has 900 - 128 - 250
    // = 522 for it.
    levels->Layout(std::int32_t(width - textLeft - priceWidth), barHeight);
    Place();
}

void ConsoleBlessingRow::Refresh(bool tierOpen)
{
    isTierOpen = tierOpen;
    const UserData& user = UserData::Instance();
    // May be null. The icon then keeps its graphic and the prompt is disabled.
    const ResetCurrencyDef* const favor = user.ResetCurrencyHandler().GetResetCurrencyByID(blessing.ResetCurrencyID);
    // Progress counts the levels already bought, so it also selects the price of the next one. For
    // a complete blessing the cost is not displayed.
    const double cost = blessing.GetCost().GetLevelCost(blessing.Progress);
    const bool isComplete = blessing.Progress >= blessing.Levels;
    // The braces mark what is highlighted, so the bonus gets the value colour and the round
    // brackets keep the label's own.
    bonus->SetTextWithHighlightFormating(
        blessing.Effects.empty() ? "" : base::Concat("({", blessing.Bonus(), "})"), ConsoleLook::Value, "Zhavarr20");
    // The description is worked out for a particular party. Without an active one the previous
    // text stays.
    if (QuellaneGameInstance* const party = Game::Instance().ActiveValdrunsInstance())
        engine::ChangeText(*effects, user.ResetUpgradeHandler().GetResetUpgradeDescription(blessing, *party));
    levels->UpdateBar(blessing.Progress, blessing.Levels, true);
    if (favor)
        favorIcon->SetGraphicByID(FavorIcon(*favor));
    for (engine::Drawable* const part :
        {static_cast<engine::Drawable*>(buyPrompt), static_cast<engine::Drawable*>(favorIcon)})
        part->SetVisible(!isComplete);
    price->SetTint(isComplete ? complete : ConsoleLook::Value);
    engine::ChangeText(*price,
        isComplete ? base::ToUpper(game::Text("COMPLETE_TEXT"_sym, "COMPLETE"))
                   : base::Concat("x", engine::Utils::FormatBigNumber(cost)));
    // Affects the prompt alone. OnGamepadButton checks only the tier and leaves the question of
    // the price to onBuy.
    buyPrompt->SetEnabled(isTierOpen && favor && favor->CurrentAmount >= cost);
    Place();
}

void ConsoleBlessingRow::Place()
{
    // Before the first Layout the width left for the texts would be negative.
    if (width == 0)
        return;
    // The label gets its own text back to fit it to the current width, hence the copy: the
    // argument must not refer to the string that is being replaced.
    effects->SetText(std::string(effects->Text()), width - textLeft - priceWidth, mostEffects,
        engine::Utils::GetFontList("Verdana18", "Verdana8"));
    const engine::Arrangement texts = engine::Column(4, {engine::Row(10, {name, bonus}), effects, levels});
    // Rounded down to keep the texts on whole pixels: a column 101 high starts at 11, not 11.5.
    texts.PlaceAt({textLeft, std::floor((RowHeight - texts.Size().y) / 2)});
    engine::Column(6, {buyPrompt, engine::Row(8, {favorIcon, price})}, engine::Across::Middle)
        .PlaceInMiddleOf({width - priceWidth, 0, priceWidth, RowHeight});
}

void ConsoleBlessingRow::Animate(float elapsed)
{
    levels->Update(elapsed);
}

// --- Gamepad

bool ConsoleBlessingRow::OnGamepadSelectionChanged(bool selected)
{
    // If A is still down from the row before, its repeats must not buy this blessing. Only a fresh
    // press sets this again.
    isHeld = false;
    const std::string words = game::Text("CONSOLEBLESSINGTIERUPGRADE_BUY_FOR_TEXT"_sym, "Buy for");
    buyPrompt->Init(
        engine::ConsoleButtonData(engine::GamepadButton::A, selected ? "$ " + words : words, "Zhavarr20", 34));
    // The prompt's words differ with the selection, so its width does too.
    Place();
    return true;
}

bool ConsoleBlessingRow::OnGamepadButton(engine::GamepadButton button, engine::GamepadButtonMode mode)
{
    if (button != engine::GamepadButton::A || mode != engine::GamepadButtonMode::Down)
        return false;
    engine::GamepadManager& gamepads = engine::GamepadManager::Instance();
    gamepads.RepeatWhileHeld();
    // The first Down of a press is no repeat and sets isHeld, after which the repeats count as
    // well. If the selection moves here while A is down, only repeats arrive, isHeld stays false
    // and nothing is bought until A is released and pressed again.
    isHeld = isHeld || !gamepads.IsRepeatedButtonHold();
    if (isHeld && isTierOpen)
        onBuy(blessing);
    // A counts as handled even if the tier is closed or the hold began elsewhere.
    return true;
}

}
