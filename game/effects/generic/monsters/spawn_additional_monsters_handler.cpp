/*
 * Adds extra monsters to a wave if a random draw allows it, and can tag them. WaveSpawned checks
 * the kind of area and the chance, then asks the Area for the monsters. TagMonster is called back
 * as they arrive and notes them in tagged, from which MonsterDeactivated and RemoveEffect take
 * them to remove the tag again.
 */
#include "game/effects/generic/monsters/spawn_additional_monsters_handler.h"

#include "base/log.h"
#include "base/text.h"
#include "engine/core/util/utils_random.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area.h"
#include "game/battle/area_level.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/battle/monster_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/effects/keys/effect_key.h"

namespace game
{

void SpawnAdditionalMonstersHandler::AddEffect()
{
    listen(campaignEvents->WaveSpawned, Bind<&SpawnAdditionalMonstersHandler::WaveSpawned>(this));
    listen(campaignEvents->MonsterDeactivated, Bind<&SpawnAdditionalMonstersHandler::MonsterDeactivated>(this));
}

void SpawnAdditionalMonstersHandler::RemoveEffect()
{
    // Monsters that no longer exist have left an empty Weak and are passed over.
    for (const Weak<Monster>& monster : std::exchange(tagged, {}))
        if (monster)
            monster->RemoveDynamicTag(Tag(), *this);
}

Symbol SpawnAdditionalMonstersHandler::Tag() const
{
    return SafeRead::GetSymbol(Data(), "monster_tag"_sym);
}

void SpawnAdditionalMonstersHandler::WaveSpawned(ActiveCampaignData&, bool isBossArea)
{
    Area& area = controller->GetArea();
    AreaLevel* const level = area.GetAreaLevel();
    const std::vector<std::int32_t> ids = SafeRead::ListInt(Data(), "monster_ids"_sym);
    // Both kinds of area are allowed unless the data says otherwise. One draw decides for the
    // whole wave: an amount of 25 lets it pass when the number drawn is at most 0.25.
    if (!level || ids.empty() || !SafeRead::Bool(Data(), isBossArea ? "boss_areas"_sym : "non_boss_areas"_sym, true)
        || static_cast<double>(effectKey->GetDefaultComputedAmount() / 100) < engine::Utils::RandomDouble())
        return;
    // Each monster is picked separately, so one id may come several times. An unknown id ends the
    // loop, but those already asked for still come.
    for (std::int32_t left = SafeRead::Int(Data(), "spawn_count"_sym); left > 0; --left) {
        const std::int32_t id = engine::Utils::GetRandomElement(ids);
        if (!OstvarsGameDataSet::Instance().GetMonsterDefByID(id))
            return base::Log::Error(base::Concat(
                "[SpawnAdditionalMonstersHandler] Can't find the define for monster ID ", id, "! Is it a global def?"));
        // Without a tag the callback stays empty, and the monsters aren't tracked at all.
        Callback<void(Monster&)> onSpawned;
        if (!Tag().IsEmpty())
            onSpawned = Bind<&SpawnAdditionalMonstersHandler::TagMonster>(this);
        area.SpawnMonster(level->CreateMonsterDef(id), std::move(onSpawned));
    }
}

void SpawnAdditionalMonstersHandler::TagMonster(Monster& monster)
{
    if (!Active())
        return; // the effect ended before the monster arrived
    monster.AddDynamicTag(Tag(), *this);
    tagged.Add(&monster);
}

void SpawnAdditionalMonstersHandler::MonsterDeactivated(ActiveCampaignData&, Monster& monster)
{
    // Remove tells whether the monster was one of those tagged here; others are left alone.
    if (tagged.Remove(Weak<Monster>(&monster)))
        monster.RemoveDynamicTag(Tag(), *this);
}

}
