/*
 * Holds back one rule until the campaign has reached its area. ApplyEffects tests the progress
 * made so far and then listens for completed areas; both ways lead to CheckIfPastArea, which reads
 * the rule in once and not again until RemoveEffects resets the flag.
 */
#include "game/rules/active/add_game_rules_at_area.h"

#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area_level.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/rules/game_rules.h"

namespace game
{

AddGameRulesAtArea::AddGameRulesAtArea(const Json& rule) : rule(rule), area(SafeRead::Int(rule, "area"_sym)) { }

void AddGameRulesAtArea::ApplyEffects(OstvarsGameController& to)
{
    controller = &to;
    CheckIfPastArea(to.ActiveCampaign().HighestAvailableAreaLevel());
    listen(to.ActiveCampaign().EventDispatcher().AreaCompleted, Bind<&AddGameRulesAtArea::AreaCompleted>(this));
}

void AddGameRulesAtArea::RemoveEffects()
{
    listen.Clear();
    pastArea = false;
    if (GameRules* const rules = controller ? controller->CurrentRules() : nullptr)
        rules->FormationRemoval->Clear();
}

void AddGameRulesAtArea::AreaCompleted(ActiveCampaignData&, AreaLevel& completed)
{
    // Completing area 49 gives level 50, so a rule with area 50 starts then.
    CheckIfPastArea(completed.Level() + 1);
}

void AddGameRulesAtArea::CheckIfPastArea(std::int32_t level)
{
    GameRules* const rules = controller->CurrentRules();
    // Without current rules the flag stays false, and the next completed area tries again.
    if (pastArea || level < area || !rules)
        return;
    pastArea = true;
    rules->ReadGameChanges({&rule, 1}, "add_game_rules_at_area");
    if (SafeRead::GetSymbol(rule, "type"_sym) == "max_hero_level"_sym)
        controller->ActiveCampaign().EventDispatcher().FireMaxHeroLevelChanged();
}

}
