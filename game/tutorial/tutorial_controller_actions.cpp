/*
 * Carries out the named actions of tutorial steps. RunAction looks a name up in two tables: one
 * holds functions that need the interface, the other functions that get only the battle's
 * controller. A name in neither table that begins with "clear_" goes to a condition handler
 * instead, which forgets what it has noted. An action with an unknown name does nothing. The
 * functions keep no state of their own; they act on the interface, the formation, the settings or
 * the open dialogs, and take their parameters by position from the action.
 */
#include "engine/foundation/engine_settings.h"
#include "engine/ui/dialogs/dialog_manager.h"
#include "game/app/game.h"
#include "game/app/game_settings.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/monsters/standard_monster_generator.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/console/console_card_panel.h"
#include "game/console/menu/console_menu_display.h"
#include "game/defs/items/chest_type_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/dialogs/game_dialogs.h"
#include "game/dialogs/hero/hero_info_box.h"
#include "game/dialogs/hero/hero_info_dialog_panel.h"
#include "game/hud/bottombar/bottom_bar.h"
#include "game/hud/bottombar/hero_panel.h"
#include "game/hud/bottombar/inventory_button.h"
#include "game/hud/topbar/top_bar.h"
#include "game/hud/ui_controller.h"
#include "game/tutorial/conditions/tutorial_condition_handler.h"
#include "game/tutorial/tutorial_controller.h"
#include "game/user/party/user_instance_hero_handler.h"

namespace game
{

namespace
{

bool IsConsole()
{
    return engine::EngineSettings::Instance().IsConsole;
}

// --- Steps that need the interface

void ScrollTo(UIController& hud, std::int32_t seat)
{
    // Console and mouse interfaces have different hero bars, so the same seat number goes either
    // to the card panel or to the hero panel.
    if (IsConsole())
        hud.GetBottomBar().CardPanel()->Init(seat);
    else
        hud.GetBottomBar().GetHeroPanel().ScrollToItemIndex(seat, true);
}

void ScrollToSwappableSeat(UIController& hud, const NameAndParams&)
{
    // Without a swappable seat the optional is empty and the bar stays where it is. Testing the
    // optional and not the number matters, because seat 0 would count as false.
    if (const auto seat = hud.GameController()->GameInstance().HeroHandler().GetFirstSwappableSeat())
        ScrollTo(hud, *seat);
}

void ShowNextArea(UIController& hud, const NameAndParams&)
{
    hud.GetTopBar().ShowNextAreaArrow();
    hud.GetTopBar().ShowAreaCompleteText();
}

void ShowFamiliarButton(UIController& hud, const NameAndParams&)
{
    // The same choice as in ScrollTo: on a console the button belongs to the menu in the bottom
    // bar, otherwise to the inventory button.
    if (IsConsole())
        hud.GetBottomBar().ConsoleMenu()->ShowFamiliarButton();
    else
        hud.GetInventoryButton().ShowFamiliarButton();
}

// --- Steps that also work without it

void HighlightSlot(OstvarsGameController& controller, const NameAndParams& action)
{
    const std::vector<FormationSlot*>& slots = controller.GetFormation().Slots();
    // The cast turns a negative number into a huge one, so a single comparison rejects both ends.
    // With 10 slots, 9 is the last index accepted, while 10 and -1 are ignored.
    if (const auto slot = std::size_t(action.Int(0)); slot < slots.size())
        slots[slot]->ShowFormationCircle(true, nullptr, true);
}

// For the party on the screen, also when another one's tutorial asks for it.
void ShowSilverChests(OstvarsGameController&, const NameAndParams&)
{
    // The controller comes from the active instance and not from the caller, which is why the
    // parameter has no name.
    GameDialogs::Instance().ShowChestInShopDialog("tutorial_show_chest",
        Game::Instance().ActiveValdrunsInstance()->Controller(),
        OstvarsGameDataSet::Instance().GetChestTypeDefByID(ChestTypeDef::SILVER_CHEST_ID));
}

HeroInfoDialogPanel* HeroSheet()
{
    // Null while no such dialog is active, so callers have to test the result.
    return engine::DialogManager::Instance().GetActiveDialog<HeroInfoDialogPanel>();
}

using HudAction = void (*)(UIController& hud, const NameAndParams& action);
using BattleAction = void (*)(OstvarsGameController& controller, const NameAndParams& action);

const Dictionary<Symbol, HudAction>& HudActions()
{
    // Built at the first call and kept from then on, so the pointers that Find returns into it
    // stay valid while RunAction uses them. Only lambdas without captures fit here, since the
    // values are plain function pointers.
    static const Dictionary<Symbol, HudAction> actions{
        {"show_next_area"_sym, ShowNextArea},
        {"scroll_hero_bar_index"_sym,
            [](UIController& hud, const NameAndParams& action) { ScrollTo(hud, action.Int(0)); }},
        {"scroll_hero_bar_first_swappable_seat"_sym, ScrollToSwappableSeat},
        {"show_familiar_button"_sym, ShowFamiliarButton},
    };
    return actions;
}

const Dictionary<Symbol, BattleAction>& BattleActions()
{
    // A name that is also in HudActions would never be reached here, because RunAction asks that
    // table first.
    static const Dictionary<Symbol, BattleAction> actions{
        {"force_display_update"_sym,
            [](OstvarsGameController& controller, const NameAndParams&) {
                controller.ActiveCampaign().ForceDisplayValuesUpdate();
            }},
        {"highlight_slot"_sym, HighlightSlot},
        {"do_finger_animation"_sym,
            [](OstvarsGameController& controller, const NameAndParams& action) {
                // Takes two integers: parameter 0 and parameter 1, in the order in which the
                // animation gets them.
                controller.GetFormation().DoFingerDragAnimation(action.Int(0), action.Int(1));
            }},
        {"spawn_treasure_monster"_sym,
            [](OstvarsGameController& controller, const NameAndParams& action) {
                controller.GetArea().StandardMonsterWaves().SetNextWaveToSpawnTreasureMonsters(
                    {action.Number(0)}, action.Int(1));
            }},
        {"set_level_buy_multiplier"_sym,
            [](OstvarsGameController& controller, const NameAndParams&) {
                // The setting holds an index, while the two calls below take the amount itself:
                // index 0 goes with amount 1. All three have to change together, or the setting,
                // the bar and the listeners would disagree.
                GameSettings::Instance().LevelupAmountIndex = 0;
                if (UIController* const hud = controller.GameScreen().GetUIController())
                    hud->GetBottomBar().SetLevelUpAmount(1);
                // Fired outside the test for the interface, so listeners in the battle hear of the
                // amount even when there is no bottom bar to update.
                controller.ActiveCampaign().EventDispatcher().FireHeroLevelAmount(1);
            }},
        {"shop2_show_silver_chests"_sym, ShowSilverChests},
        {"shop_3_show_silver_chests"_sym, ShowSilverChests},
        {"close_all_dialogs"_sym,
            [](OstvarsGameController&, const NameAndParams&) {
                engine::DialogManager::Instance().HideAllActiveDialogs();
            }},
        {"close_hero_info_dialog"_sym,
            [](OstvarsGameController&, const NameAndParams&) {
                // The player may have closed the dialog already; then there is nothing left to do.
                if (HeroInfoDialogPanel* const sheet = HeroSheet())
                    sheet->CloseClicked();
            }},
        {"close_hero_swap"_sym,
            [](OstvarsGameController&, const NameAndParams&) {
                if (HeroInfoDialogPanel* const sheet = HeroSheet())
                    sheet->CurrentInfoBox().CloseHeroSwap();
            }},
    };
    return actions;
}

}

void TutorialController::RunAction(const NameAndParams& action)
{
    constexpr std::string_view clear = "clear_"; // "clear_potion_gained" clears the condition "potion_gained"
    UIController* const hud = Hud();
    if (const HudAction* const run = HudActions().Find(action.Name)) {
        // The test for the interface stands inside the branch on purpose: a known interface action
        // without an interface ends here and doesn't fall through to the other table or to the
        // "clear_" names.
        if (hud)
            (*run)(*hud, action);
    } else if (const BattleAction* const run = BattleActions().Find(action.Name)) {
        (*run)(controller, action);
    } else if (action.Name.Text().starts_with(clear)) {
        // Cuts off the 6 characters of the prefix and looks up the rest. A condition without a
        // handler, such as "wait", has nothing to forget here.
        if (const auto* const handler = handlers.Find(Symbol(action.Name.Text().substr(clear.size()))))
            (*handler)->Forget(action.Int(0));
    }
}

}
