/*
 * Counts the kills of one kind of monster and, once there are enough, adds NextMonster to the
 * area's standard waves as a spawner of the special one. The death of the special monster removes
 * the spawner and starts the count again. Init reads the ids and the number of kills; without a
 * usable number AddEffect doesn't listen and nothing is counted.
 */
#include "game/effects/generic/monsters/spawn_special_monster_handler.h"

#include "base/log.h"
#include "base/number.h"
#include "base/text.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area.h"
#include "game/battle/area_level.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/monsters/standard_monster_generator.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/battle/monster_def.h"
#include "game/effects/keys/effect_key.h"

namespace game
{

void SpawnSpecialMonsterHandler::Init(EffectKey& key)
{
    specialID = SafeRead::Int(key.Data(), "id"_sym);
    const std::string condition = SafeRead::GetString(key.Data(), "condition"_sym);
    const std::vector<std::string_view> words = base::Split(condition, ",");
    // The condition monsters_killed,12,50 asks for 50 kills of the monster with id 12. A number
    // that is missing or can't be read becomes 0.
    const auto number = [&words](std::size_t place) {
        return place < words.size() ? std::int32_t(base::ParseInteger(words[place]).value_or(0)) : 0;
    };
    const bool isKnown = words.front() == "monsters_killed";
    countedID = number(1);
    killsNeeded = killsLeft = isKnown ? number(2) : 0;
    if (isKnown && killsNeeded <= 0)
        base::Log::Error(base::Concat("spawn_special_monster: the condition ", condition, " isn't complete"));
}

void SpawnSpecialMonsterHandler::AddEffect()
{
    if (killsNeeded > 0)
        listen(campaignEvents->MonsterKilled, Bind<&SpawnSpecialMonsterHandler::MonsterKilled>(this));
}

void SpawnSpecialMonsterHandler::RemoveEffect()
{
    StopSpawner();
}

void SpawnSpecialMonsterHandler::MonsterKilled(ActiveCampaignData&, Monster& monster)
{
    const std::int32_t id = monster.Def().ID;
    // With 3 kills needed killsLeft goes to 2, 1 and 0, and only the step to 0 adds the spawner.
    // Further kills change nothing until the special monster dies.
    if (id == specialID) {
        killsLeft = killsNeeded;
        StopSpawner();
    } else if (id == countedID && killsLeft > 0 && --killsLeft == 0)
        controller->GetArea().StandardMonsterWaves().AddMonsterSpawner(
            Bind<&SpawnSpecialMonsterHandler::NextMonster>(this));
}

void SpawnSpecialMonsterHandler::StopSpawner()
{
    // The callback isn't stored but bound again: the same method and object make it equal to the
    // one that was added.
    controller->GetArea().StandardMonsterWaves().RemoveMonsterSpawner(
        Bind<&SpawnSpecialMonsterHandler::NextMonster>(this));
}

Ref<MonsterDef> SpawnSpecialMonsterHandler::NextMonster(AreaLevel& level) const
{
    // The spawner stays after the monster has come, so one that went away without being killed can
    // come again.
    return controller->GetArea().IsMonsterWithIDActive(specialID) ? nullptr : level.CreateMonsterDef(specialID);
}

}
