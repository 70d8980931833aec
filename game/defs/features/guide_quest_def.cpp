/*
 * Reads a collection quest from its record and presents it to the quest log as a goal to track.
 * Progress and completion are not kept here: they are asked of GuideQuestHandler by ID on each
 * call, and the set is looked up by QuestSetID in the same way. Reward is made in the constructor
 * and filled in place by ReadData, so the graphic can be taken from it without a check.
 */
#include "game/defs/features/guide_quest_def.h"

#include "base/text.h"
#include "engine/display/graphic_factory.h"
#include "game/defs/field_reader.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/game_text.h"
#include "game/user/completion/guidequest/guide_quest_handler.h"
#include "game/user/features/chest_loot_details.h"

namespace game
{

GuideQuestDef::GuideQuestDef() : Reward(New<ChestLootDetails>(Json(), true)) { }

void GuideQuestDef::ReadData(const Json& record)
{
    const FieldReader read(record);
    read("collection_quest_id"_sym, ID);
    read("quest_set_id"_sym, QuestSetID);
    read("required_collection_quest_ids"_sym, RequiredQuests);
    read("code"_sym, Code);
    read("name"_sym, Name);
    read("hint"_sym, Hint);
    read("requirements"_sym, Requirements);
    // Just the first entry counts; with none, the details made by the constructor stay as they
    // are.
    if (const auto rewards = SafeRead::ListDictStrObj(record, "rewards"_sym); !rewards.empty())
        Reward->ReadData(*rewards.front());
    read("difficulty"_sym, Difficulty);
    // Clamped so that the cast always yields a named QuestRarity: 7 becomes Gold and -1 becomes
    // Normal.
    if (record.Has("type"_sym))
        Gild = static_cast<QuestRarity>(std::clamp(SafeRead::Int(record, "type"_sym), 0, 2));
    read("trigger"_sym, Trigger);
    read("required_amount"_sym, RequiredAmount);
}

GuideQuestSetDef* GuideQuestDef::Set() const
{
    return OstvarsGameDataSet::Instance().GetGuideQuestSetDefByID(QuestSetID);
}

std::string GuideQuestDef::Key() const
{
    // A quest without a code gets its key from the id, so 42 gives GuideQuestDef_42.
    return Code.IsEmpty() ? base::Concat("GuideQuestDef_", ID) : std::string(Code.Text());
}

Quad GuideQuestDef::Value() const
{
    return GuideQuestHandler::GetQuestRawProgress(ID);
}

bool GuideQuestDef::IsComplete() const
{
    return GuideQuestHandler::GetHasUserCompletedQuest(ID);
}

engine::GraphicDef* GuideQuestDef::GetQuestLogGraphic() const
{
    return engine::GraphicFactory::Instance().GetGraphicDefByID(Reward->CardGraphic);
}

std::string GuideQuestDef::QuestLogTrackText() const
{
    return Text("track_this_guide_quest"_sym, "Track this collection quest");
}

std::string GuideQuestDef::QuestLogUntrackText() const
{
    return Text("untrack_this_guide_quest"_sym, "Untrack this collection quest");
}

}
