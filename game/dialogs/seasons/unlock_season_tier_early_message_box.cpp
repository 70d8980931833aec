/*
 * Shows what a season's boost would give, as two rows of an amount before and after, with a button
 * that leads to the shop. The constructor makes the labels and icons once and leaves most of them
 * blank. Show then fills them from the player's season, its currency and the boost's item,
 * arranges them and opens the box. If one of these three can't be found, the box doesn't open.
 * OpenShop closes the box and hands the same item to the shop dialog.
 */
#include "game/dialogs/seasons/unlock_season_tier_early_message_box.h"

#include "base/text.h"
#include "engine/core/gamepad_button.h"
#include "engine/display/text/uniform_scaled_graphic.h"
#include "engine/foundation/engine_settings.h"
#include "engine/foundation/utils_number.h"
#include "engine/ui/kit.h"
#include "game/app/game.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/console/menu/console_modal_menu_dialog.h"
#include "game/defs/items/premium_item_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/defs/progress/reset_currency_def.h"
#include "game/dialogs/game_dialogs.h"
#include "game/dialogs/seasons/season_colors.h"
#include "game/game_text.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_season_data.h"
#include "game/user/account/user_seasons_handler.h"

namespace game
{

namespace
{

constexpr float width = 540, iconSize = 42;
constexpr Vector2 buttonSize{130, 38};

// The ID is read from the seasons handler at each call, so Show and OpenShop both use the one that
// holds at that moment. Show counts on null when there is no such item.
PremiumItemDef* FindBoost()
{
    return OstvarsGameDataSet::Instance().GetPremiumItemDefByID(
        UserData::Instance().SeasonsHandler().SeasonRewardsTierPremiumItemID);
}

}

UnlockSeasonTierEarlyMessageBox::UnlockSeasonTierEarlyMessageBox(engine::Drawable* parentClip)
    : MessageDialog(parentClip, {.least = {width, 310}, .align = "center"}),
      title(engine::AddLabel(*this, "", "Zhavarr22", {.outlined = true})),
      xp(AddGain(Color::White)),
      favor(AddGain(SeasonColors::Honey)),
      shopButton(engine::AddButton(*this, "Button_SimpleGreen", game::Text("open_shop"_sym, "Open Shop"), buttonSize)),
      cancelButton(engine::AddButton(*this, "Button_SimpleRed", game::Text("CANCEL_TEXT"_sym, "Cancel"), buttonSize))
{
    SetClickBackgroundToClose(true);
    shopButton->OnClick = Bind<&UnlockSeasonTierEarlyMessageBox::OpenShop>(this);
    cancelButton->OnClick = Bind(this, [this] { Hide(); });
    if (engine::IsConsole())
        cancelButton->SetConsoleButton(engine::GamepadButton::B);
}

// The braces fill Gain by position: icon, gained, before, arrow, after. A change to the order of
// its fields must be made here too.
UnlockSeasonTierEarlyMessageBox::Gain UnlockSeasonTierEarlyMessageBox::AddGain(const Color& color)
{
    return {engine::AddIcon(*this, "", {iconSize, iconSize}),
        engine::AddLabel(*this, "", "Verdana16", {.color = color}),
        engine::AddLabel(*this, "", "Verdana13", {.color = SeasonColors::Pale}),
        engine::AddIcon(*this, "BlessingsDialog_Convert_Arrow", {18, 14}),
        engine::AddLabel(*this, "", "Verdana13", {.color = SeasonColors::Pale})};
}

// Changes just the three texts. The icon is set by Show, and the arrow keeps its graphic from
// AddGain.
void UnlockSeasonTierEarlyMessageBox::Write(
    const Gain& gain, std::string_view gained, std::string_view before, std::string_view after) const
{
    engine::ChangeText(*gain.gained, gained);
    engine::ChangeText(*gain.before, before);
    engine::ChangeText(*gain.after, after);
}

void UnlockSeasonTierEarlyMessageBox::Show(std::int32_t seasonID)
{
    const UserSeasonsHandler& seasons = UserData::Instance().SeasonsHandler();
    const UserSeasonData* const season = seasons.GetUserSeasonData(seasonID);
    const ResetCurrencyDef* const currency = seasons.GetSeasonResetCurrencyDef(seasonID);
    const PremiumItemDef* const boost = FindBoost();
    // Leaves before anything is written, so missing data can't give a half-filled box.
    if (!season || !currency || !boost)
        return;
    engine::ChangeText(*title, boost->Name);
    SetMessage(boost->Description);

    const std::string word = game::Text("TIKKORGRIDSQUARE_LEVEL_TEXT"_sym, "Level");
    // Counts whole levels only: an increase of 2500 with a goal of 1000 gives 2, so level 7 is
    // shown as becoming 9. A goal of zero or less gives 0 levels instead of a division by zero.
    const std::int32_t levels = season->LevelUpGoal > 0 ? seasons.BoostXPIncrease / season->LevelUpGoal : 0;
    xp.icon->SetGraphicByID(seasons.SeasonXPGraphicID);
    Write(xp, base::Concat("+", engine::Utils::FormatBigNumber(seasons.BoostXPIncrease, false, 6), " XP"),
        base::Concat(word, " ", season->Level), base::Concat(word, " ", season->Level + levels));
    // Both are doubles, so percent / 100 below keeps its fraction: 25 percent turns an amount of
    // 400 into 500.
    const double amount = currency->CurrentAmount, percent = seasons.BoostFavorPercentIncrease;
    favor.icon->SetGraphicByID(currency->GraphicID);
    Write(favor, base::Concat("+", engine::Utils::FormatBigNumber(percent, false, 6), "% ", currency->Name),
        engine::Utils::FormatBigNumber(amount, true),
        engine::Utils::FormatBigNumber(amount * (1 + percent / 100), true));

    // Asked at each Show, since one box may be shown many times and the answer may differ.
    shopButton->SetVisible(ConsoleModalMenuDialog::CanOpenShop());
    // Puts the icon on the left, and beside it the gain above its "before, arrow, after" line.
    const auto row = [](const Gain& gain) {
        return engine::Row(12,
            {gain.icon,
                engine::Column(
                    4, {gain.gained, engine::Row(8, {gain.before, gain.arrow, gain.after})}, engine::Across::Middle)});
    };
    Layout(engine::Spread({title}),
        engine::Column(
            20, {engine::Spread({row(xp)}), engine::Spread({row(favor)}), engine::Spread({shopButton, cancelButton})}));
    ShowDialog();
}

void UnlockSeasonTierEarlyMessageBox::OpenShop()
{
    // There may be no party in play. The shop dialog then gets a null controller.
    const QuellaneGameInstance* const party = Game::Instance().ActiveValdrunsInstance();
    Hide();
    GameDialogs::Instance().ShowPackInShopDialog("season_boost", party ? party->Controller() : nullptr, FindBoost());
}

}
