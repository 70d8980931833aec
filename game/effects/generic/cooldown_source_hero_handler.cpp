/*
 * Holds a key back by a timer: ShouldActivate refuses while the cooldown runs, and otherwise
 * restarts it and agrees. Init and AddEffect start it as well, so the first activation has to
 * wait, too.
 */
#include "game/effects/generic/cooldown_source_hero_handler.h"

#include "engine/foundation/safe_read.h"
#include "game/defs/heroes/upgrade_def.h"
#include "game/effects/collection/effect_key_collection.h"

namespace game
{

void CooldownSourceHeroHandler::Init(EffectKey& key)
{
    BaseActiveEffectKeyHandler::Init(key);
    StartCooldown();
}

bool CooldownSourceHeroHandler::ShouldActivate()
{
    UpgradeDef* const upgrade = OstvarsObjects::GetThisAs<UpgradeDef>(EffectSource());
    // An `upgrade_remove_cooldown` key on the source upgrade itself lifts the wait; keys of its
    // parents don't count.
    const bool hasNone
        = upgrade && upgrade->EffectKeys().HasEffect("upgrade_remove_cooldown"_sym, ParentMode::DontIncludeParents);
    if (cooldown.Active() && !hasNone)
        return false;
    StartCooldown();
    return true;
}

void CooldownSourceHeroHandler::StartCooldown()
{
    StartTimer(cooldown, SafeRead::Float(Data(), "source_hero_cooldown"_sym), {});
}

}
