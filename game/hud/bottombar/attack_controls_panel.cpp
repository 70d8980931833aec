/*
 * Builds the console button hints of an attacking player and keeps them in step with the gamepad
 * and the gold. Init works out the hint that buys levels, and whether the player can pay for it.
 * ShowHints then combines that with the gamepad's state. It runs after Init and after each change
 * that the gamepad reports.
 */
#include "game/hud/bottombar/attack_controls_panel.h"

#include "engine/core/gamepad_button.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/game_text.h"

namespace game
{

using engine::GamepadButton;

namespace
{

// The place of the level hint in the constructor's list; the two must change together.
constexpr std::size_t levelHint = 2;

}

AttackControlsPanel::AttackControlsPanel(OstvarsGameController* controller)
    : controller(controller),
      gamepad(controller),
      hints{Make(GamepadButton::A, "attack_enemy"_sym, "Attack Enemy"),
          Make(GamepadButton::Y, "pickup_items"_sym, "Pickup Items"),
          Make(GamepadButton::X, "lvl_spell_dmg_gold"_sym, "Lvl Spell Dmg +1 Gold 1"),
          Make(GamepadButton::DPadUp, "change_level_up_amount"_sym, "Change Level Up Amount")}
{
    gamepad.OnChanged = Bind<&AttackControlsPanel::ShowHints>(this);
}

void AttackControlsPanel::Init(std::int32_t levels)
{
    const ActiveCampaignData& campaign = controller->ActiveCampaign();
    const Quad cost = campaign.FutureClickLevelCost(levels);
    // As of this call; gold that equals the cost is enough.
    affordable = campaign.Gold() >= cost;
    hints[levelHint] = MakeCost(GamepadButton::X,
        "$" + game::Text("level_amount_for_cost"_sym, "Level +$numLevels for $cost"), levels, cost, affordable);
    ShowHints();
}

void AttackControlsPanel::ShowHints()
{
    Show(hints, gamepad.Active());
    Hint(levelHint).SetEnabled(gamepad.Active() && affordable);
    if (Hint(levelHint).Enabled())
        Hint(levelHint).StartPulseEmbed(1);
}

}
