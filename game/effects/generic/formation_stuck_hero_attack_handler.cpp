/*
 * Keeps a clock for each running hero attack and ends by force those that reach the limit. The
 * start and end events add and drop entries in secondsByAttack, Update advances them, and Finish
 * does for a stuck attack what its animation should have brought about. The keys are weak, so the
 * clock doesn't keep an attack alive.
 */
#include "game/effects/generic/formation_stuck_hero_attack_handler.h"

#include "base/log.h"
#include "base/text.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/defs/heroes/attack_def.h"
#include "game/visuals/characters/formation_character.h"
#include "game/visuals/characters/formation_character_animation_attack.h"

namespace game
{

FormationStuckHeroAttackHandler::FormationStuckHeroAttackHandler(ActiveCampaignData& campaign)
{
    campaign.EventDispatcher().HeroAttackStarted.Add(Bind<&FormationStuckHeroAttackHandler::HeroAttackStarted>(this));
    campaign.EventDispatcher().HeroAttackEnded.Add(Bind<&FormationStuckHeroAttackHandler::HeroAttackEnded>(this));
}

void FormationStuckHeroAttackHandler::HeroAttackStarted(ActiveCampaignData&, Hero&, HeroAttackInstance& attack)
{
    secondsByAttack[&attack] = 0;
}

void FormationStuckHeroAttackHandler::HeroAttackEnded(ActiveCampaignData&, Hero&, HeroAttackInstance& attack)
{
    secondsByAttack.Remove(&attack);
}

void FormationStuckHeroAttackHandler::Update(float elapsed)
{
    // An attack needs several passes, and in the catch-up of a fast party one pass may be ten seconds of game time.
    constexpr float longest = 60, longestPass = 1;
    for (auto& [attack, seconds] : secondsByAttack) {
        // A pass of ten seconds counts as one, so an attack gets at least sixty passes before it
        // is ended.
        seconds += std::min(elapsed, longestPass);
        if (attack && seconds < longest)
            continue;
        // The strong reference keeps the attack alive through Finish, after its entry is gone.
        const Ref<HeroAttackInstance> stuck = attack.Get(); // none if it has ended without telling
        secondsByAttack.Remove(Weak<HeroAttackInstance>(attack));
        if (stuck && stuck->HasRefs())
            Finish(*stuck);
    }
}

void FormationStuckHeroAttackHandler::Finish(HeroAttackInstance& attack)
{
    base::Log::Error(base::Concat("Attack ", attack.GetAttackDef() ? attack.GetAttackDef()->ID : 0, " is stuck"));
    Hero* const hero = attack.GetHero();
    FormationSlot* const slot = hero ? hero->Slot() : nullptr;
    const auto* const animation
        = slot ? dynamic_cast<FormationCharacterAnimationAttack*>(slot->HeroGraphic().ActiveAnimation()) : nullptr;
    // Must be read before AttackDone: once the attack has ended, the animation could no longer be
    // matched to it.
    const bool isShown = animation && animation->AttackInstance() == &attack; // the animation forgets an ended attack
    if (hero)
        hero->AttackDone(&attack);
    attack.FinishedUse(true);
    // If ending this attack has made the hero begin the next, the figure is left to that one.
    if (isShown && !animation->AttackInstance()) // nor another by now
        slot->HeroGraphic().Idle();
}

}
