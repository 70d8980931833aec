/*
 * Chooses the gamepad hints for three situations: a hero being dragged, no hero selected, and a
 * hero selected. In the last one LevelHint decides what the X button offers, either an upgrade
 * whose level is reached or more levels at a price. Count and price follow the amount chosen in
 * the bottom bar.
 */
#include "game/hud/bottombar/hero_controls_panel.h"

#include "engine/core/gamepad_button.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/heroes/upgrade_def.h"
#include "game/game_text.h"
#include "game/hud/bottombar/bottom_bar.h"
#include "game/rules/game_rules.h"

namespace game
{

using engine::GamepadButton;

HeroControlsPanel::HeroControlsPanel(OstvarsGameController* controller) : controller(controller) { }

void HeroControlsPanel::Init(Hero* hero, bool dragging)
{
    const auto move = Make(GamepadButton::A, "move_valdrun"_sym, "Move Valdrun"),
               pickUp = Make(GamepadButton::Y, "pickup_items"_sym, "Pickup Items");
    // Dragging is tested first, so the hero may be null then.
    if (dragging)
        Show(std::array{move, Make(GamepadButton::B, "CANCEL_TEXT"_sym, "Cancel")});
    else if (!hero)
        Show(std::array{Make(GamepadButton::LeftTrigger, "select_valdrun"_sym, "Select Valdrun"), pickUp});
    else {
        Show(std::array{move, pickUp, LevelHint(*hero),
            Make(GamepadButton::DPadUp, "change_level_up_amount"_sym, "Change Level Up Amount")});
        // Index 2 is the LevelHint entry in the array above, so the two must change together.
        Hint(2).StartPulseEmbed(0);
    }
}

engine::ConsoleButtonData HeroControlsPanel::LevelHint(const Hero& hero) const
{
    const std::vector<UpgradeDef*> next = hero.GetNextUpgrades(controller->GameInstance());
    const std::int32_t toUpgrade = next.empty() ? 0 : next.front()->RequiredLevel - hero.Level();
    // The distance is also 0 when no upgrade is left, hence the test for an empty list.
    if (!next.empty() && toUpgrade <= 0)
        return Make(GamepadButton::X, "choose_specialization"_sym, "Choose Specialization");
    std::int32_t levels = BottomBar::ChosenLevelUpAmount(*controller);
    const bool aimsAtUpgrade = levels == BottomBar::LEVEL_TO_UPGRADE;
    // The same rule as in HeroBox::AimAtNextUpgrade: one level from 0, else the distance, such as
    // 8 from 42 to 50.
    if (aimsAtUpgrade)
        levels = hero.Level() == 0 ? 1 : toUpgrade;
    const GameRules* const rules = controller->CurrentRules();
    // Without rules there is no price, and the last argument below marks the levels as not
    // affordable.
    const Quad cost = rules ? hero.FutureLevelCost(levels, *rules) : 0;
    return MakeCost(GamepadButton::X,
        aimsAtUpgrade ? game::Text("level_to_upg_for_cost"_sym, "Level to Upg for $cost")
                      : game::Text("level_amount_for_cost"_sym, "Level +$numLevels for $cost"),
        levels, cost, rules && controller->ActiveCampaign().Gold() >= cost);
}

}
