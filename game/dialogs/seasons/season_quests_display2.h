#pragma once

#include "engine/display/node/drawable.h"
#include "engine/ui/forward.h"
#include "engine/ui/gamepad/i_gamepad_element_owner.h"
#include "game/defs/forward.h"
#include "game/dialogs/seasons/season_quests.h"
#include "game/names.h"
#include "game/widgets/countdown_text.h"

namespace game
{

class SeasonQuestItem;
class SeasonQuestsHeader;

// The quests of one kind: those of now, or those that the player completed.
class SeasonQuestsDisplay2 : public engine::Drawable
{
public:
    SeasonQuestsDisplay2();
    void Init(std::int32_t seasonID, const SeasonQuestTypeKey& kind);
    void Layout(float width, float height);
    void QuestChanged(const ChallengeDef& quest);
    void UpdateTimes();
    SeasonQuestsHeader& Header() const { return *header; }
    float ScrollPercent() const;
    void SetScrollPercent(float to, bool instant);

    engine::GamepadElements GetAllGamepadElements() const; // its rows
    engine::IGamepadElement* GetDefaultGamepadElement() const; // the first that isn't complete
    bool ScrollByGamepad(Vector2 stick);

private:
    struct Row {
        Ref<ChallengeDef> quest;
        Ref<SeasonChallengeHistoryDef> completed; // none for those of now
        bool operator==(const Row&) const = default;
    };

    void LayoutHeader();
    void Fill();
    void FillRow(SeasonQuestItem& item, const Row& row);
    void ShowReasonForNone();
    bool HasColumns() const; // rows in pairs, whose rewards the header tells

    Ref<SeasonQuestsHeader> header;
    Ref<engine::ScrollWindow<Row, SeasonQuestItem>> list;
    const Ref<engine::Drawable> noQuests;
    CountdownText untilNextQuests;
    std::int32_t seasonID = 0;
    SeasonQuestTypeKey kind;
    bool showsCompleted = false;
    Vector2 size;
    Vector2 rowSize;
};

}
