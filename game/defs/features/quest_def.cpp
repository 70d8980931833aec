/*
 * Reads the task of an area and, for quests that collect from monsters, prepares the monsters
 * involved. ReadData takes the plain fields first, then the properties, then the type, and calls
 * ReadMonsters last, because that works from Properties alone. Monster definitions are looked up
 * at that point, so they have to be loaded before the quests.
 */
#include "game/defs/features/quest_def.h"

#include "base/log.h"
#include "base/number.h"
#include "base/text.h"
#include "engine/core/util/utils_text.h"
#include "game/defs/battle/monster_def.h"
#include "game/defs/field_reader.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/game_text.h"

namespace game
{

namespace
{

// Gives the fallback for text that isn't a number, so a badly written entry doesn't stop the
// reading.
std::int32_t NumberIn(std::string_view text, std::int32_t fallback)
{
    return static_cast<std::int32_t>(base::ParseInteger(text).value_or(fallback));
}

}

void QuestDef::ReadData(const Json& record)
{
    const FieldReader read(record);
    read("id"_sym, ID);
    read("description"_sym, Description);
    read("goal_amount"_sym, GoalAmount);
    read("goal_graphic_id"_sym, GoalGraphicID);
    read("goal_description"_sym, QuestItemName);
    read("npc_graphic_id"_sym, NPCGraphicID);
    read("npc_text"_sym, NPCText);
    if (record.Has("properties"_sym)) {
        read("properties"_sym, Properties);
        MonsterIDs = SafeRead::IntSet(Properties, "monster_ids"_sym);
        // The sentence falls back to a general game text, but just for records with properties;
        // without them ProgressSentence is left alone.
        ProgressSentence = Properties.Has("progress_sentence"_sym)
            ? SafeRead::GetString(Properties, "progress_sentence"_sym)
            : Text("monsters_defeated"_sym, "Enemies Defeated");
    }
    // Has to follow the reading of both GoalGraphicID, which is the fallback, and Properties.
    QuestItemGraphic = SafeRead::Int(Properties, "item_graphic"_sym, GoalGraphicID);

    using enum QuestTypes;
    // The record counts from 1 and knows no Tutorial, so the numbers can't be cast: 5 means
    // KillStaticMonsters, whereas 5 - 1 as an enum value would be Tutorial.
    constexpr QuestTypes types[] = {Collect, Kill, Boss, CollectFromMonster, KillStaticMonsters};
    // A number outside the table leaves QuestType as it was.
    if (const std::int32_t type = SafeRead::Int(record, "type"_sym); type >= 1 && type <= std::ssize(types))
        QuestType = types[type - 1];
    if (QuestType == CollectFromMonster)
        ReadMonsters();
}

void QuestDef::ReadMonsters()
{
    const OstvarsGameDataSet& definitions = OstvarsGameDataSet::Instance();
    // Both lists are emptied, so that reading again doesn't leave monsters from the earlier
    // record.
    GivenMonsters.clear();
    MonstersToCollect.clear();
    UseMonsterAsQuestGoober = SafeRead::Bool(Properties, "use_monster_as_quest_goober"_sym);
    // Given monsters take precedence: if the key is there, even with an empty list, the spawn
    // range and the choices are not read.
    if (Properties.Has("given_monsters"_sym)) {
        for (const std::string& entry : SafeRead::ListString(Properties, "given_monsters"_sym)) {
            const auto parts = base::Split(entry, ",");
            MonsterDef* const monster = definitions.GetMonsterDefByID(NumberIn(parts[0], 0));
            // An entry needs a known monster and exactly two parts: "12,30" is monster 12 after 30
            // others, while "12" alone is logged and skipped.
            if (monster && parts.size() == 2)
                GivenMonsters.emplace_back(monster, NumberIn(parts[1], 1));
            else
                base::Log::Warning(base::Concat("Given monster ", entry, " not read"));
        }
        return;
    }
    const std::string range = SafeRead::GetString(Properties, "spawn_range"_sym);
    const auto ends = base::Split(range, ",");
    // Each end has its own default: "50" gives 50 to 200, and "50,80" gives 50 to 80.
    MonsterToCollectSpawnRange = {NumberIn(ends[0], 20), ends.size() > 1 ? NumberIn(ends[1], 200) : 200};
    for (const Json* choice : SafeRead::ListDictStrObj(Properties, "monster_choices"_sym)) {
        const std::int32_t id = SafeRead::Int(choice, "monster_id"_sym);
        const MonsterDef* const monster = definitions.GetMonsterDefByID(id);
        if (!monster) {
            base::Log::Warning(base::Concat("Monster ", id, " to collect from doesn't exist"));
            continue;
        }
        // A copy, since the record is const; the id is taken out because it selects the monster
        // and isn't one of the properties to change.
        Json::Dictionary changes = *choice->AsDictionary();
        changes.Remove("monster_id"_sym);
        // The changes go into a copy of the monster, so other users of the shared definition don't
        // see them.
        MonstersToCollect.push_back(monster->Copy());
        MonstersToCollect.back()->AddProperties(Json(std::move(changes)));
    }
}

std::string QuestDef::DefaultQuestDesc() const
{
    // Puts the goal into the text: with a goal of 25, "Collect AMOUNT gems" becomes "Collect 25
    // gems".
    return engine::Utils::Replace(Description, "AMOUNT", GoalAmount);
}

Ref<QuestDef> QuestDef::Copy() const
{
    // Fields other than the id keep their class defaults, so the result can't stand in for the
    // full definition.
    const auto copy = New<QuestDef>();
    copy->ID = ID;
    return copy;
}

}
