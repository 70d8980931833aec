/*
 * Builds cinematics from their records and runs the actions of their items. ReadData makes the
 * sequences and leaves each item to ReadItem; DoActions later starts an item's actions for one
 * phase and calls back when they are done. Copies share their sequences through Refs and differ in
 * the played flags, so nothing that belongs to one party may be stored in a sequence, item or
 * action.
 */
#include "game/defs/campaigns/cinematic_def.h"

#include "engine/core/count_waiter.h"
#include "game/defs/field_reader.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/ostvars_game_data_set.h"

namespace game
{

namespace
{

// Any other name, even an empty one, gives an NPC.
CinematicSequenceItemType TypeFromName(std::string_view name)
{
    using enum CinematicSequenceItemType;
    return name == "hero" ? Hero : name == "show_quest" ? ShowQuest : name == "action" ? Action : NPC;
}

Ref<CinematicSequenceItem> ReadItem(const Json& record)
{
    const auto item = New<CinematicSequenceItem>();
    const FieldReader read(record);
    item->Type = TypeFromName(SafeRead::GetString(record, "type"_sym));
    read("graphic_id"_sym, item->GraphicID);
    read("text"_sym, item->Text);
    read("hero_id"_sym, item->HeroID);
    read("name"_sym, item->Name);
    read("clear_display"_sym, item->ClearDisplay);
    read("pause_for_custom_dialog"_sym, item->PauseForCustomDialog);
    // Has to follow the reads above, because a known hero replaces the name and graphic of the
    // record. If the hero isn't found, those of the record stay.
    if (const HeroDef* const hero = OstvarsGameDataSet::Instance().GetHeroDefByID(item->HeroID)) {
        item->Name = hero->Name();
        item->GraphicID = hero->PortraitGraphic;
    }
    for (const Json* action : SafeRead::ListDictStrObj(record, "actions"_sym))
        item->Actions.push_back(New<CinematicAction>(*action));
    return item;
}

}

void CinematicDef::ReadData(const Json& record)
{
    ID = SafeRead::Int(record, "id"_sym, ID);
    // A record without details leaves the sequences as they are.
    if (!record.Has("details"_sym))
        return;
    Sequences.clear();
    for (const Json* data : SafeRead::ListDictStrObj(record, "details"_sym)) {
        const auto sequence = New<CinematicSequence>();
        // Any other type leaves the sequence at Start, the enum's zero value.
        if (SafeRead::GetString(data, "type"_sym) == "end")
            sequence->Type = CinematicSequenceType::End;
        for (const Json* itemData : SafeRead::ListDictStrObj(data, "sequence"_sym)) {
            const auto item = ReadItem(*itemData);
            // The item is dropped here, so a sequence may end up with fewer items than its record,
            // or none.
            if (allowQuests || item->Type != CinematicSequenceItemType::ShowQuest)
                sequence->SequenceItems.push_back(item);
        }
        Sequences.push_back(sequence);
    }
}

Ref<CinematicDef> CinematicDef::Copy() const
{
    // Copies the Refs, not the sequences behind them.
    const auto copy = New<CinematicDef>(*this);
    copy->played = {};
    return copy;
}

bool CinematicSequence::HasDialogue() const
{
    return std::ranges::any_of(SequenceItems,
        [](const CinematicSequenceItem* item) { return item->Type != CinematicSequenceItemType::Action; });
}

void CinematicSequenceItem::DoActions(
    OstvarsGameController& controller, CinematicWhen when, Callback<void()> onComplete)
{
    const auto waiter = New<engine::CountWaiter>();
    // An action may finish inside Run. Waiting for Go keeps the first one from completing the
    // waiter before the others are counted.
    waiter->Init(std::move(onComplete), engine::CountWaiterMode::WaitForGo);
    for (CinematicAction* action : Actions)
        if (action->PerformWhen == when) {
            // Must precede Run, so that the action is counted before it can report that it is
            // done.
            waiter->Wait();
            action->Run(controller, waiter->WaitDoneCallback());
        }
    waiter->Go();
}

}
