/*
 * Follows each spawned monster through the states unprimed, primed and electrified, judging by the
 * effect keys added to it. MonsterSpawned starts to watch a monster's keys, KeyAdded turns the two
 * keys of interest into states, and MonsterGone stops watching. SetState keeps the weighted number
 * of electrified monsters and the statistics up to date. The best area so far serves as the
 * measure for areas completed offline.
 */
#include "game/effects/heroes/ysvel/ysvel_prime_tracker_handler.h"

#include "engine/core/util/utils_collections.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/monsters/monster.h"
#include "game/defs/battle/monster_def.h"
#include "game/defs/heroes/hero_def.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/user/party/user_instance_stat_handler.h"

namespace game
{

void YsvelPrimeTrackerHandler::Init(EffectKey& key)
{
    BaseActiveEffectKeyHandler::Init(key);
    // The ID can be set only after the base class has looked up the hero, and stays as it was if
    // there is none.
    if (hero)
        HeroID = hero->Def().ID;
}

YsvelPrimeTrackerHandler* YsvelPrimeTrackerHandler::Of(Hero* hero)
{
    // Looks only at keys on the hero itself. Without a hero or such a key the answer is null.
    const EffectKey* const key = hero
        ? hero->EffectKeys().GetEffectsByKey("ysvel_prime_tracker"_sym, ParentMode::DontIncludeParents).FirstOrDefault()
        : nullptr;
    return key ? key->GetActiveEffectKeyHandler<YsvelPrimeTrackerHandler>() : nullptr;
}

void YsvelPrimeTrackerHandler::AddEffect()
{
    using H = YsvelPrimeTrackerHandler;
    primeKey = SafeRead::GetSymbol(Data(), "prime_key"_sym);
    electrifiedKey = SafeRead::GetSymbol(Data(), "electrified_key"_sym);
    listen(campaignEvents->MonsterSpawned, Bind<&H::MonsterSpawned>(this));
    listen(campaignEvents->MonsterKilled, Bind<&H::MonsterGone>(this));
    listen(campaignEvents->MonsterDeactivated, Bind<&H::MonsterGone>(this));
    listen(campaignEvents->AreaChanged, Bind<&H::AreaChanged>(this));
    listen(campaignEvents->OfflineAreasCompleted, Bind<&H::AreasCompleted>(this));
}

void YsvelPrimeTrackerHandler::RemoveEffect()
{
    // These callbacks were added to each monster by hand, so they must be removed by hand too.
    // Monsters that no longer exist are skipped. With the states emptied first, the recount below
    // gives 0.
    for (const auto& [monster, state] : std::exchange(states, {}))
        if (monster)
            monster->EffectKeys().EffectKeyAdded.Remove(Bind<&YsvelPrimeTrackerHandler::KeyAdded>(this));
    CountElectrified();
}

void YsvelPrimeTrackerHandler::MonsterSpawned(ActiveCampaignData&, Monster& monster)
{
    // Add fails for a monster that is already tracked, which keeps the callback from being
    // registered twice.
    if (states.Add(&monster, PrimeState::Unprimed))
        monster.EffectKeys().EffectKeyAdded.Add(Bind<&YsvelPrimeTrackerHandler::KeyAdded>(this));
}

void YsvelPrimeTrackerHandler::MonsterGone(ActiveCampaignData&, Monster& monster)
{
    // A monster can be reported both as killed and as deactivated. The second report finds no
    // state and does nothing.
    if (!states.Contains(&monster))
        return;
    // Must be read before the state is removed. Monsters that merely leave alive don't count as
    // kills.
    if (!monster.IsAlive() && GetMonsterState(monster) != PrimeState::Unprimed)
        UserEvents().FireSimpleEvent(*gameInstance, "PrimedElectrifiedMonstersKilled"_sym);
    monster.EffectKeys().EffectKeyAdded.Remove(Bind<&YsvelPrimeTrackerHandler::KeyAdded>(this));
    states.Remove(&monster);
    CountElectrified();
}

void YsvelPrimeTrackerHandler::KeyAdded(EffectKeyCollection& holder, EffectKey& key)
{
    if (key.Key() != primeKey && key.Key() != electrifiedKey)
        return; // hits add others all the time
    Monster* const monster = OstvarsObjects::GetThisAs<Monster>(holder.Owner());
    if (monster && states.Contains(monster))
        SetState(*monster, key.Key() == primeKey ? PrimeState::Primed : PrimeState::Electrified);
}

void YsvelPrimeTrackerHandler::SetState(Monster& monster, PrimeState to)
{
    // The former state is needed below, to tell whether there are primes to use up.
    const PrimeState before = std::exchange(states[&monster], to);
    if (before != to)
        CountElectrified();
    if (to == PrimeState::Primed) {
        UserEvents().FireSimpleEvent(*gameInstance, "MonstersPrimedByYsvel"_sym);
        return;
    }
    ++electrifiedThisArea;
    StatHandlerInstanced().CountForAccount("YsvelElectrifiedEnemies"_sym);
    // Electrifying uses up the prime. The loop runs over a copy of the list, because destroying
    // the parent effects takes keys out of the collection.
    if (before == PrimeState::Primed)
        for (EffectKey* const prime :
            engine::Utils::ToList(monster.EffectKeys().GetEffectsByKey(primeKey, ParentMode::DontIncludeParents)))
            prime->ParentEffect().UnApplyDestroy();
}

void YsvelPrimeTrackerHandler::CountElectrified()
{
    // Bosses weigh more or less than 1 as the data says, and the fraction is dropped only at the
    // end. With a weight of 2.5, two ordinary monsters and a boss make 4.5, so 4.
    float count = 0;
    for (Monster* const monster : GetStateMonsters(PrimeState::Electrified))
        count += monster->Def().Boss ? SafeRead::Float(Data(), "boss_count_mult"_sym) : 1;
    electrified = static_cast<std::int32_t>(count);
}

PrimeState YsvelPrimeTrackerHandler::GetMonsterState(Monster& monster) const
{
    return states.Get(&monster);
}

std::vector<Monster*> YsvelPrimeTrackerHandler::GetStateMonsters(PrimeState wanted) const
{
    // The result is a separate list, so a caller may change states while going through it.
    std::vector<Monster*> found;
    for (const auto& [monster, state] : states)
        if (monster && state == wanted)
            found.push_back(monster);
    return found;
}

void YsvelPrimeTrackerHandler::AreaChanged()
{
    // Keeps the best area and starts the next at 0: after areas with 12 and 7 the value is still
    // 12.
    electrifiedPerArea = std::max(electrifiedPerArea, std::exchange(electrifiedThisArea, 0));
}

void YsvelPrimeTrackerHandler::AreasCompleted(ActiveCampaignData&, std::int32_t, std::int32_t, std::int32_t count)
{
    // Each offline area counts like the best one played: 3 areas at 12 add 36. Until an area with
    // electrified monsters has been left, nothing is added.
    if (electrifiedPerArea > 0)
        StatHandlerInstanced().CountForAccount("YsvelElectrifiedEnemies"_sym, Quad(count) * electrifiedPerArea);
}

}
