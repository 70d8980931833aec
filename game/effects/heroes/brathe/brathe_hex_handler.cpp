/*
 * The hero's attacks put hexes on monsters, one stack at a time, up to a limit that other keys can
 * raise. BeforeHit and the specters both go through ApplyHex, which also records the highest total
 * of stacks over all monsters. That record lasts until the area changes or the effect is removed,
 * when RemoveAllHexes clears it together with the hexes.
 */
#include "game/effects/heroes/brathe/brathe_hex_handler.h"

#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/keys/effect_key.h"

namespace game
{

void BratheHexHandler::AddEffect()
{
    BratheCurseHandler::AddEffect();
    listen(campaignEvents->PreAttemptingMonsterHit, Bind<&BratheHexHandler::BeforeHit>(this));
    listen(campaignEvents->AreaChanged, Bind<&BratheHexHandler::RemoveAllHexes>(this));
}

void BratheHexHandler::RemoveEffect()
{
    RemoveAllHexes();
}

void BratheHexHandler::BeforeHit(ActiveCampaignData&, Hero& attacker, Monster& monster)
{
    if (&attacker == hero && CountHexKeys(monster) < GetMaxHexStacks())
        ApplyHex(monster, GetHexDebuffAmount());
}

std::int32_t BratheHexHandler::CountHexKeys(Monster& monster)
{
    // Counts keys on the monster, not the stacks of this ability's curse.
    return static_cast<std::int32_t>(
        monster.EffectKeys().GetEffectsByKey("brathe_hex"_sym, ParentMode::DontIncludeParents).Count());
}

std::int32_t BratheHexHandler::GetMaxHexStacks() const
{
    // Each amount loses its fraction before it is added: 2 and 1.5 make 1 + 2 + 1 = 4.
    std::int32_t most = 1;
    if (hero)
        for (const EffectKey* const more :
            hero->EffectKeys().GetEffectsByKey("increase_max_hex_stacks"_sym, ParentMode::DontIncludeParents))
            most += static_cast<std::int32_t>(more->GetDefaultComputedAmount());
    return most;
}

Quad BratheHexHandler::GetHexDebuffAmount() const
{
    const EffectKey* const key = FirstKey();
    return key ? key->GetBaseAmount() : 0;
}

void BratheHexHandler::ApplyHex(Monster& monster, Quad amount)
{
    // Remembered now, since Curse changes the answer.
    const bool isFirst = !IsCursed(monster);
    if (isFirst)
        Curse(monster);
    else if (Stacks(monster) >= GetMaxHexStacks())
        return;
    SetAmount(monster, amount);
    // A new curse has no stacks, so this brings it to 1.
    SetStacks(monster, Stacks(monster) + 1);
    if (isFirst)
        campaignEvents->FireBratheHexedUniqueMonster();
    // Only ever rises within an area: hexes lost with a dead monster do not lower it.
    mostHexes = std::max(mostHexes, AllStacks());
}

void BratheHexHandler::RemoveAllHexes()
{
    for (const Ref<Monster>& monster : controller->GetArea().ActiveMonsters()) {
        const auto keys = [&monster](Symbol name) {
            // Copied to a list, because the loops below remove keys from the collection.
            return monster->EffectKeys().GetEffectsByKey(name, ParentMode::DontIncludeParents).ToList();
        };
        for (EffectKey* const key : keys("brathe_hex"_sym))
            activeCampaign->RemoveEffectKey(*key);
        // Only keys marked as a hex go; other increases of the monster's damage stay.
        for (EffectKey* const key : keys("increase_monster_damage"_sym))
            if (SafeRead::Bool(key->Data(), "is_brathe_hex"_sym))
                activeCampaign->RemoveEffectKey(*key);
    }
    // The monsters' keys go first, whatever their source; this then ends the curses that this
    // ability still holds.
    ReleaseAll();
    mostHexes = 0;
}

}
