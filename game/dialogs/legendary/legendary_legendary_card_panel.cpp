/*
 * Fills the inherited card for an item that is already legendary. An upgrade costs points and,
 * where the item has a deity, that deity's favor as well. The main action goes straight to the
 * legendary handler, while the second button opens the reforge dialog. Both hand on OnChanged as
 * it is at the time of the click, so the owner can set it after construction.
 */
#include "game/dialogs/legendary/legendary_legendary_card_panel.h"

#include "engine/core/gamepad_button.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/kit.h"
#include "game/defs/items/legendary_loot_def.h"
#include "game/defs/items/loot_def.h"
#include "game/defs/progress/reset_currency_def.h"
#include "game/dialogs/game_dialogs.h"
#include "game/dialogs/legendary/legendary_action_box.h"
#include "game/dialogs/legendary/legendary_number_display.h"
#include "game/dialogs/legendary/legendary_reforge_dialog.h"
#include "game/dialogs/legendary/legendary_secondary_number_display.h"
#include "game/game_text.h"
#include "game/user/account/user_data.h"
#include "game/user/features/user_legendary_handler.h"

namespace game
{

namespace
{

constexpr std::int32_t upgradeGraphic = 11085;

}

LegendaryLegendaryCardPanel::LegendaryLegendaryCardPanel()
    : LegendaryCardPanel(
          {.Title = game::Text("legendary_upgrade"_sym, "Upgrade Legendary"),
              .Action = game::Text("upgrade"_sym, "Upgrade"),
              .AboutCost = game::Text("legendary_upgrade_cost_description"_sym, "Upgrade cost increases with each use"),
              .AboutBonuses = game::Text("legendary_reforge_favor_change_description"_sym,
                  "Reforge to change the random bonus and the required favor/deity")},
          upgradeGraphic)
{
    bonusButton->SetButtonText(game::Text("reforge"_sym, "Reforge"));
    bonusButton->SetVisible(true);
    bonusButton->OnClick = Bind<&LegendaryLegendaryCardPanel::Reforge>(this);
    if (engine::IsConsole())
        bonusButton->SetConsoleButton(engine::GamepadButton::X);
}

// Expects an item whose Legendary is set. The price list starts with the points and may grow by
// the favor before it goes to the action box.
void LegendaryLegendaryCardPanel::ShowCosts(LootDef& item)
{
    const UserLegendaryHandler& forge = UserData::Instance().LegendaryHandler();
    const LegendaryLootDef& state = *item.Legendary;
    // The last two numbers are what the upgrade takes and what the player must have. They are
    // equal for points, but come from separate values for favor.
    std::vector<LegendaryActionBox::Price> prices{{UserLegendaryHandler::PointsGraphicID,
        UserLegendaryHandler::PointsName(), forge.Points(), state.UpgradeCost, state.UpgradeCost}};
    costs[0]->Init(UserLegendaryHandler::PointsGraphicID,
        game::Text("legendary_current_cost"_sym, "Current Cost") + ":", LegendaryAmount(state.UpgradeCost));

    const ResetCurrencyDef* const deity = state.GetResetCurrencyDef();
    // Without a deity both favor displays are hidden and points remain the sole price.
    favor->SetVisible(deity);
    costs[1]->SetVisible(deity);
    if (deity) {
        favor->Init(deity->GraphicID, deity->Name, LegendaryAmount(Quad(deity->CurrentAmount)));
        costs[1]->Init(deity->GraphicID, game::Text("legendary_current_deity"_sym, "Current Deity") + ":", deity->Name);
        prices.push_back({deity->GraphicID, deity->Name, Quad(deity->CurrentAmount), state.UpgradeFavorCost,
            state.UpgradeFavorRequired});
    }
    // An empty text means that nothing but the prices stands in the way; at the maximum level the
    // text gives the reason.
    action->Init(std::move(prices),
        state.CanUpgradeLevelCap()
            ? ""
            : game::Text("legendary_maximum_level_reached"_sym, "Legendary is at the maximum level"));
    engine::ChangeText(
        *bonuses, game::Text("legendary_possible_bonuses"_sym, "Possible Bonuses") + ":\n" + PossibleBonuses());
}

void LegendaryLegendaryCardPanel::Act()
{
    // Without an item on the card a click does nothing.
    if (LootDef* const item = Item())
        UserData::Instance().LegendaryHandler().UpgradeLegendaryEquipment(*item, OnChanged);
}

void LegendaryLegendaryCardPanel::Reforge()
{
    // The callback is set on the dialog that comes back, after it was opened:
    // LegendaryReforgeDialog::Show clears OnReforged, so one set earlier would be lost.
    if (LootDef* const item = Item())
        GameDialogs::Instance().ShowLegendaryReforgeDialog(*item).OnReforged = OnChanged;
}

}
