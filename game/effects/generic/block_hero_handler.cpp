/*
 * Blocks the hero who is the target of each key and remembers him under that key, so that he can
 * be freed when the key or the whole effect goes.
 */
#include "game/effects/generic/block_hero_handler.h"

#include "game/battle/heroes/hero.h"
#include "game/effects/keys/effect_key.h"
#include "game/rules/byarea/hero_changes_by_area.h"

namespace game
{

void BlockHeroHandler::Init(EffectKey& key)
{
    BaseActiveEffectKeyHandler::Init(key);
    Hero* const target = OstvarsObjects::GetThisAs<Hero>(key.Target());
    if (!target)
        return;
    blocked[&key] = target;
    SetBlocked(target, true);
}

void BlockHeroHandler::KeyRemoved(EffectKey& key)
{
    // The entry is still needed to find the hero, so it is removed afterwards.
    SetBlocked(blocked.Get(&key), false);
    blocked.Remove(&key);
}

void BlockHeroHandler::RemoveEffect()
{
    for (const auto& [key, target] : std::exchange(blocked, {}))
        SetBlocked(target, false);
}

void BlockHeroHandler::SetBlocked(Hero* target, bool to) const
{
    BlockedSlotInfo look;
    look.GreyscaleBlocked = true;
    // The hero is held weakly and may be gone by the time he is to be freed.
    if (target)
        target->UpdateBlocked(gameInstance, "blockHeroHandler"_sym, to, &look, false);
}

}
