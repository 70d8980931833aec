/*
 * Fills an area definition from its record and answers questions about it. The quest and boss wave
 * answers come from the fields ReadData sets; the tag, background, cinematic and spawn position
 * answers are constants, the same for each area.
 */
#include "game/defs/battle/area_def.h"

#include "engine/foundation/safe_read.h"
#include "game/defs/features/quest_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "tests/support/unbuilt/unbuilt.h"

namespace game
{

UNBUILT void AreaDef::ReadData(const Json& record)
{
    ID = SafeRead::Int(record, "id"_sym);
    AreaSetID = SafeRead::Int(record, "area_set_id"_sym);
    Name = SafeRead::GetString(record, "name"_sym);
    QuestID = SafeRead::Int(record, "quest_id"_sym);
    Monsters = SafeRead::ListInt(record, "monsters"_sym);
    // The record calls these "waves". Each inner list is one wave, so [[5], [6, 7]] makes
    // NumBossWaves 2, not 3.
    Bosses = SafeRead::ListListInt(record, "waves"_sym);
    BaseSpawnTime = SafeRead::Double(record["properties"_sym], "spawn_time"_sym, 2);
    // Fixed here whatever the record says, down to the three flags below.
    MinSpawns = MaxSpawns = 1;
    MonsterDamageMultiplier = 1;
    FlagLastBossWaveAsBosses = SpawnBossesOnRepeat = RetreatWhenPartyWipes = true;
}

UNBUILT Ref<AreaDef> AreaDef::ForLevel(std::int32_t)
{
    // A copy, so a caller can change what it gets without touching the shared definition.
    return New<AreaDef>(*this);
}
UNBUILT bool AreaDef::HasBossWaves() const
{
    return !Bosses.empty();
}
UNBUILT std::int32_t AreaDef::NumBossWaves() const
{
    return std::int32_t(Bosses.size());
}
UNBUILT const Set<Symbol>& AreaDef::Tags() const
{
    static const Set<Symbol> none;
    return none;
}
UNBUILT bool AreaDef::HasTag(Symbol) const
{
    return false;
}
UNBUILT BackgroundDef* AreaDef::GetBackgroundDef() const
{
    return nullptr;
}
UNBUILT BackgroundDef* AreaDef::BackgroundOverlayDef() const
{
    return nullptr;
}
UNBUILT CinematicDef* AreaDef::GetCinematicDef() const
{
    return nullptr;
}
UNBUILT QuestDef* AreaDef::GetQuestDef() const
{
    return OstvarsGameDataSet::Instance().GetQuestDefByID(QuestID);
}
UNBUILT float AreaDef::SpawnAreaStart() const
{
    // Equal to SpawnAreaEnd, which makes the spawn range a single point halfway along.
    return 0.5f;
}
UNBUILT float AreaDef::SpawnAreaEnd() const
{
    return 0.5f;
}
UNBUILT bool AreaDef::IsFixed() const
{
    return false;
}

}
