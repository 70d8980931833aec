/*
 * Reads a set of collection quests and finds its members by scanning the quest definitions for the
 * set's ID, since membership is stored with the quests.
 */
#include "game/defs/features/guide_quest_set_def.h"

#include "game/defs/features/guide_quest_def.h"
#include "game/defs/field_reader.h"
#include "game/defs/ostvars_game_data_set.h"

namespace game
{

void GuideQuestSetDef::ReadData(const Json& record)
{
    const FieldReader read(record);
    read("collection_quest_id"_sym, ID); // the set's own
    read("name"_sym, Name);
}

std::vector<GuideQuestDef*> GuideQuestSetDef::GetQuestDefs() const
{
    // The pointers are borrowed from the data set's Refs and come in its order.
    std::vector<GuideQuestDef*> quests;
    for (const Ref<GuideQuestDef>& quest : OstvarsGameDataSet::Instance().GuideQuestDefines())
        if (quest->QuestSetID == ID)
            quests.push_back(quest);
    return quests;
}

}
