/*
 * Rolls a chance for each spawned wave outside boss areas and, on success, adds tagged monsters
 * from a list of ids in the effect's data. Nothing happens while the hero has no slot.
 */
#include "game/effects/heroes/zhessil/zhessil_aberration_hunter_spawn_handler.h"

#include "engine/core/util/utils_random.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area.h"
#include "game/battle/area_level.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/battle/monster_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/effects/keys/effect_key.h"

namespace game
{

void ZhessilAberrationHunterSpawnHandler::AddEffect()
{
    listen(campaignEvents->WaveSpawned, Bind<&ZhessilAberrationHunterSpawnHandler::WaveSpawned>(this));
}

void ZhessilAberrationHunterSpawnHandler::WaveSpawned(ActiveCampaignData&, bool isBossArea)
{
    // The amount is a percentage: 30 passes when the roll is below 0.3, and 0 does not pass.
    if (!hero || !hero->Slot() || isBossArea
        || static_cast<double>(effectKey->GetDefaultComputedAmount()) <= 100 * engine::Utils::RandomDouble())
        return;
    const std::vector<std::int32_t> kinds = SafeRead::ListInt(Data(), "spawn_ids"_sym);
    Area& area = controller->GetArea();
    // An empty list gives a count of 0, which also keeps the modulo below from dividing by zero.
    const std::int32_t count = kinds.empty() ? 0 : SafeRead::Count(Data(), "num_spawns"_sym);
    for (std::int32_t i = 0; i < count; ++i) {
        // The ids are used in turn: two ids and three spawns give the first, the second and the
        // first again.
        const MonsterDef* const def
            = OstvarsGameDataSet::Instance().GetMonsterDefByID(kinds[static_cast<std::size_t>(i) % kinds.size()]);
        if (!def)
            continue;
        const Ref<MonsterDef> hunted = def->Copy();
        hunted->DefaultTags.Add("zhessil_aberration_hunter_spawn"_sym);
        area.SpawnMonster(area.GetAreaLevel()->CreateMonsterDef(*hunted));
    }
}

}
