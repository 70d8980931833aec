/*
 * Picks a target for each strike of the ultimate from the number of strikes each monster has had
 * so far. The ultimate asks through RefreshTargetsInTargetSource and reports through HitTarget;
 * the next choice depends on that report. The tally starts over with each ultimate of this hero.
 * Separately, deaths of favored foes are counted for the account.
 */
#include "game/effects/heroes/tressal/tressal_attack_controller_handler.h"

#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/heroes/monster_target.h"
#include "game/battle/heroes/monster_target_source.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/battle/monster_def.h"
#include "game/user/party/user_instance_stat_handler.h"

namespace game
{

void TressalAttackControllerHandler::AddEffect()
{
    strikes.Clear();
    listen(campaignEvents->HeroAttackStarted, Bind<&TressalAttackControllerHandler::AttackStarted>(this));
    listen(campaignEvents->MonsterKilled, Bind<&TressalAttackControllerHandler::MonsterKilled>(this));
}

void TressalAttackControllerHandler::AttackStarted(ActiveCampaignData&, Hero& attacker, HeroAttackInstance& attack)
{
    // Base attacks and the ultimates of other heroes leave the tally alone.
    if (&attacker == hero && attack.IsUltimate())
        strikes.Clear();
}

void TressalAttackControllerHandler::MonsterKilled(ActiveCampaignData&, Monster& monster)
{
    // Counts whoever made the kill, but only while the hero stands in the formation.
    if (!hero || !hero->Slot() || !monster.IsFavoredFoe())
        return;
    StatHandlerInstanced().CountForAccount("TressalFavoredExFoes"_sym);
}

void TressalAttackControllerHandler::RefreshTargetsInTargetSource(Hero& of, MonsterTargetSource& targets)
{
    if (const auto* const ability = GetHandler<TressalAttackControllerHandler>(&of))
        ability->ChooseTarget(targets);
}

void TressalAttackControllerHandler::HitTarget(Hero& of, Monster& monster)
{
    // The tally is kept by target reference, the same key that ChooseTarget looks up.
    if (auto* const ability = GetHandler<TressalAttackControllerHandler>(&of))
        ++ability->strikes[&monster.TargetReference()];
}

// Monsters whose health counts hits come first, then those struck least.
void TressalAttackControllerHandler::ChooseTarget(MonsterTargetSource& targets) const
{
    // Earlier targets go first, so if no monster is valid the source stays empty.
    targets.Reset();
    const MonsterList valid = controller->GetArea().GetActiveMonstersWhere(Bind(
        this, [](Monster& monster) { return !monster.Transitioning() && monster.IsAlive() && monster.HasHealth(); }));
    // Pairs compare by their first part, and false comes before true. A monster with hits-based
    // health struck 3 times, (false, 3), thus goes before an unstruck ordinary one, (true, 0).
    // Among equals the first in the list wins.
    const auto rank = [this](Monster* monster) {
        return std::pair(monster->CurrentHealthRange().HealthType != MonsterHealthType::HitsBased,
            strikes.Get(Ref<MonsterTarget>(&monster->TargetReference())));
    };
    if (const auto first = std::ranges::min_element(valid, {}, rank); first != valid.end())
        targets.AddManualBaseTarget(**first, 1);
}

}
