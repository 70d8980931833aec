/*
 * Counts the effects on an owner that share a definition's base key and come from a given source.
 * Sources are compared by the IDs of the hero, attack or upgrade behind them, not by address.
 * Matching keys are gathered under their parent effect, so the size of that map is the answer.
 */
#include "game/effects/keys/i_effect_owner_helpers.h"

#include "game/battle/heroes/hero.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/heroes/attack_def.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/heroes/upgrade_def.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/effect_key_params.h"

namespace game
{

namespace
{

// The object that a source stands for; 0 for nothing.
struct Origin {
    explicit Origin(IEffectSource* source)
    {
        if (const Hero* const one = OstvarsObjects::GetThisAs<Hero>(source))
            hero = one->Def().ID;
        if (const AttackDef* const one = OstvarsObjects::GetThisAs<AttackDef>(source))
            attack = one->ID;
        if (const UpgradeDef* const one = OstvarsObjects::GetThisAs<UpgradeDef>(source))
            upgrade = one->ID;
    }
    bool Covers(const Origin& other) const
    {
        // A 0 on this side sets no condition, so an origin with all three at 0 covers every other.
        // {7, 0, 0} covers {7, 0, 0} but not {0, 3, 0}.
        return (!hero || hero == other.hero) && (!attack || attack == other.attack)
            && (!upgrade || upgrade == other.upgrade);
    }
    std::int32_t hero = 0;
    std::int32_t attack = 0;
    std::int32_t upgrade = 0;
};

}

std::int32_t IEffectOwnerHelpers::CountMatchingSourceEffectsFrom(
    IEffectOwner& owner, IEffectSource* source, const EffectDef& def, Dictionary<Effect*, Set<EffectKey*>>* found)
{
    const Origin wanted(source);
    Dictionary<Effect*, Set<EffectKey*>> own;
    // The caller's map is filled without being cleared, so it must come in empty if the count is
    // to be of this call alone.
    Dictionary<Effect*, Set<EffectKey*>>& keys = found ? *found : own;
    for (EffectKey* const key :
        owner.EffectKeys().GetEffectsByKey(def.BaseEffectKeyParams->OriginalEffectKey, ParentMode::IncludeParents))
        if (wanted.Covers(Origin(key->Source())))
            keys[&key->ParentEffect()].Add(key);
    return static_cast<std::int32_t>(keys.Count());
}

}
