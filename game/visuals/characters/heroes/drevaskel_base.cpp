/*
 * Decides for each attack sequence asked for whether it is a sneak attack, and sets the damage to
 * match. Start keeps the damage of the run, and GetAttackFrameSequence works out dmg from it while
 * choosing between sequence 0 and sequence 1. Asking for a sequence therefore has side effects: it
 * writes dmg and may shorten the hero's attack delay.
 */
#include "game/visuals/characters/heroes/drevaskel_base.h"

#include "engine/foundation/safe_read.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/heroes/monster_target.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/heroes/attack_animation_info.h"
#include "game/defs/heroes/attack_def.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/keys/effect_key.h"
#include "game/visuals/characters/attack_run.h"
#include "game/visuals/characters/formation_character.h"

namespace game
{

namespace
{

// On the hero this key allows sneak attacks and holds their damage factor; on a monster, its keys
// are counted as hits already taken.
const Symbol& sneakAttack = "sneak_attack_hit"_sym;

}

void FormationCharacterAnimationDrevaskelBase::Start(const AttackRun& run)
{
    baseDamage = run.Damage;
    hurried = false;
    FormationCharacterAnimationMultiTargetJumpAttack::Start(run);
}

AttackFrameSequence& FormationCharacterAnimationDrevaskelBase::GetAttackFrameSequence(std::int32_t, bool)
{
    const AttackAnimationInfo& info = *attackDef->AnimationInfo();
    const EffectKeyQueryParams& query = character->GameController().ControllerQueryParams();
    Monster* const monster = currentTarget && currentTarget->Target ? currentTarget->Target->GetMonster() : nullptr;
    Hero* const hero = attackInstance ? attackInstance->GetHero() : nullptr;
    // Starts from the run's damage each time, so factors don't pile up over several targets: 100
    // with a factor of 3 gives 300 for each, not 900 for the second.
    dmg = baseDamage;
    if (!monster || !hero || !hero->CheckHasEffect(sneakAttack, true))
        return info.GetAttackFrameSequence(0, false);

    EffectKeyCollection& keys = hero->EffectKeys();
    std::int32_t firstHits = 0, hits = 0;
    for (const EffectKey* const key :
        keys.GetEffectsForOutput("sneak_attack_hits_mod"_sym, ParentMode::DontIncludeParents))
        firstHits += SafeRead::Int(key->Data(), "num_first_hits"_sym);
    for ([[maybe_unused]] const EffectKey* const mark :
        monster->EffectKeys().GetEffectsByKey(sneakAttack, ParentMode::DontIncludeParents))
        ++hits;
    const Quad always
        = keys.GetEffectKeyValue("always_sneak_attack"_sym, "amount"_sym, 0, EffectKeyCombineMode::Additive, query);
    // With firstHits at 2, a monster with 0 or 1 marks can be sneak-attacked, and one with 2
    // can't, unless always is set.
    if (always == 0 && firstHits <= hits)
        return info.GetAttackFrameSequence(0, false);

    // The exchange lets this happen once in a run, however many targets qualify.
    if (firstHits > 1 && !std::exchange(hurried, true)) {
        hero->AddAdditionalBaseAttackDelay(New<AdditionalAttackDelay>(-0.5f, true));
        hero->UpdateAttackCooldown();
    }
    dmg *= keys.GetEffectKeyValue(sneakAttack, "amount"_sym, 1, EffectKeyCombineMode::Multiplicative, query);
    return info.GetAttackFrameSequence(1, false);
}

}
