/*
 * Swaps the hero's base attack while monsters press the formation and counts the monsters that a
 * certain attack of his has hit. SingleHit starts a countdown for the monster, and Update, run
 * every frame, lowers the countdowns, drops those that ran out and writes the number left into the
 * stacks of the effect's base key. The same Update decides through SwitchAttack which attack he
 * has, and RemoveEffect clears both the countdowns and the attack.
 */
#include "game/effects/generic/torvika_explosive_arrow_handler.h"

#include "base/text.h"
#include "engine/core/enter_frame_manager.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/formation/formation.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/heroes/monster_target.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/heroes/attack_def.h"
#include "game/effects/core/effect.h"
#include "game/effects/descriptions/description_keywords.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/effects/keys/effect_stacks.h"

namespace game
{

void TorvikaExplosiveArrowHandler::AddEffect()
{
    listen(engine::EnterFrameManager::Instance(), Bind<&TorvikaExplosiveArrowHandler::Update>(this));
    listen(campaignEvents->HeroAttackSingleHit, Bind<&TorvikaExplosiveArrowHandler::SingleHit>(this));
}

void TorvikaExplosiveArrowHandler::RemoveEffect()
{
    secondsLeft.Clear();
    SwitchAttack(false);
}

void TorvikaExplosiveArrowHandler::SingleHit(ActiveCampaignData&, HeroAttackInstance& attack, MonsterTarget& target)
{
    const AttackDef* const def = attack.GetAttackDef();
    // Another hit sets the countdown back to the full duration instead of adding to it, so a
    // monster is never more than one stack.
    if (attack.GetHero() == hero && def && def->ID == SafeRead::Int(Data(), "attack_id"_sym) && target.GetMonster())
        secondsLeft[target.GetMonster()] = SafeRead::Double(Data(), "duration"_sym);
}

void TorvikaExplosiveArrowHandler::Update(float elapsed)
{
    // The switch waits until the hero isn't attacking. It stands before the timer check, so it
    // also happens while the game's timers are halted.
    if (hero && !hero->Attacking())
        SwitchAttack(formation->AttackingMonstersReached() || formation->NumRangedAttackingMonsters() > 0);
    if (!controller->ShouldGameTimersRun())
        return;
    // Taken before the loop, so the description is also refreshed in the frame that loses the last
    // stack.
    const bool hadAny = !secondsLeft.IsEmpty();
    for (auto& [monster, left] : secondsLeft)
        if ((left -= elapsed) < 0)
            secondsLeft.Remove(Weak<Monster>(monster));
    if (EffectStacks* const stacks = effect->BaseEffectKey().Stacks())
        stacks->SetStackCount(static_cast<double>(secondsLeft.Count())); // also none: some may be left from before
    if (hadAny)
        effect->FireDescriptionUpdated();
}

void TorvikaExplosiveArrowHandler::SwitchAttack(bool explosive)
{
    // otherAttack doubles as the state: Update asks every frame, and only a real change gets past
    // here.
    if (explosive == static_cast<bool>(otherAttack))
        return;
    if (!explosive)
        return std::exchange(otherAttack, nullptr)->UnApplyDestroy();
    const Ref<EffectDef> def = EffectDef::GetEffectDefFromString(
        base::Concat("change_base_attack,", SafeRead::Int(Data(), "attack_id"_sym)));
    otherAttack = New<Effect>(controller, hero, def, hero);
    otherAttack->CheckRequirementsAndApply();
}

std::string TorvikaExplosiveArrowHandler::GetCooldownDesc() const
{
    if (secondsLeft.IsEmpty())
        return "";
    double least = std::numeric_limits<double>::max();
    for (const auto& [monster, left] : secondsLeft)
        least = std::min(least, left);
    // The cast cuts off fractions: 3.7 seconds left reads as 3, and less than one second as 0.
    return DescriptionKeywords::Count(static_cast<std::int32_t>(least),
        {"next_cooldown_1_second"_sym, "Next cooldown: 1 second", "next_cooldown"_sym,
            "Next cooldown: $timeRemaining seconds", "$timeRemaining"});
}

}
