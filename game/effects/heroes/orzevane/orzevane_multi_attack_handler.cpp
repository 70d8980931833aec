/*
 * Follows one attack of the hero at a time. After each finished animation sequence it compares the
 * kill count with the one before; if it rose, targets and checked effects are reset and the damage
 * is lowered for the next part. The first part without a kill ends the listening, and the end of
 * the attack clears the rest.
 */
#include "game/effects/heroes/orzevane/orzevane_multi_attack_handler.h"

#include "engine/foundation/safe_read.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/heroes/monster_target_source.h"
#include "game/defs/heroes/attack_def.h"
#include "game/effects/keys/effect_key.h"
#include "game/visuals/characters/formation_character.h"
#include "game/visuals/characters/formation_character_animation_attack.h"

namespace game
{

void OrzevaneMultiAttackHandler::AddEffect()
{
    hero = OstvarsObjects::GetThisAs<Hero>(effectKey->Target());
    listen(hero->OnAttackStarted, Bind<&OrzevaneMultiAttackHandler::AttackStarted>(this));
    listen(hero->OnAttackEnded, Bind<&OrzevaneMultiAttackHandler::AttackEnded>(this));
}

void OrzevaneMultiAttackHandler::RemoveEffect()
{
    Forget();
}

void OrzevaneMultiAttackHandler::AttackStarted(HeroAttackInstance& attack)
{
    // Without the list every attack qualifies. With it, the id of the original attack counts.
    const bool isListed = !Data().Has("optional_attack_ids"_sym)
        || SafeRead::Lists(Data(), "optional_attack_ids"_sym, attack.OriginalAttackDef()->ID);
    // A start reported again for the attack already followed must not set its kills back to 0, or
    // old kills would count as new.
    if (!isListed || extended == &attack)
        return;
    Forget();
    extended = &attack;
    untilItEnds(attack.OnAnimationSequenceFinished, Bind<&OrzevaneMultiAttackHandler::PartFinished>(this));
}

// The animation chooses new targets when it finds none.
void OrzevaneMultiAttackHandler::PartFinished(HeroAttackInstance& attack)
{
    // The count covers the whole attack. Going from 2 to 3 means this part killed and the attack
    // goes on; 3 and again 3 means it didn't. The attack stays in extended, so it isn't taken up
    // anew.
    if (attack.KilledMonsterCount() <= std::exchange(kills, attack.KilledMonsterCount()))
        return untilItEnds.Clear();
    if (attack.TargetSource())
        attack.TargetSource()->Reset();
    attack.ResetCheckedEffects();
    auto* const animation = attack.Character()
        ? dynamic_cast<FormationCharacterAnimationAttack*>(attack.Character()->ActiveAnimation())
        : nullptr;
    // The percentage applies to the current damage and so compounds: at 50, 100 becomes 50 and
    // then 25.
    if (animation)
        animation->SetDamage(animation->Damage() * SafeRead::Double(Data(), "next_percent"_sym) / 100);
}

void OrzevaneMultiAttackHandler::AttackEnded(HeroAttackInstance& attack)
{
    // The end of another attack must not drop the one being followed.
    if (extended == &attack)
        Forget();
}

void OrzevaneMultiAttackHandler::Forget()
{
    untilItEnds.Clear();
    extended = nullptr;
    kills = 0;
}

}
