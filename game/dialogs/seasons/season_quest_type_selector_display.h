#pragma once

#include "engine/display/node/drawable.h"
#include "engine/ui/forward.h"
#include "engine/ui/gamepad/i_gamepad_element_owner.h"
#include "game/dialogs/seasons/season_quest_type_button.h"
#include "game/names.h"
#include "game/user/forward.h"
#include "game/widgets/hover_tip.h"

namespace engine
{
class UniformScaledGraphic;
}

namespace game
{

class SeasonHeading;

// The kinds of quests that a season has, one of them chosen.
class SeasonQuestTypeSelectorDisplay : public engine::Drawable
{
public:
    SeasonQuestTypeSelectorDisplay();
    void Init(std::int32_t seasonID); // chooses the first kind, without a call
    void Layout(float width, float height);
    const SeasonQuestTypeKey& Selected() const { return selected; }
    void Select(const SeasonQuestTypeKey& kind); // does nothing if it isn't there
    Callback<void()> OnSelected;
    float ScrollPercent() const;
    void SetScrollPercent(float to);

    engine::GamepadElements GetAllGamepadElements() const;
    SeasonQuestTypeButton* SelectedButton() const;

private:
    void Add(const SeasonQuestTypeKey& kind, const SeasonQuestTypeButton::Look& look);
    void AddBonusQuests(const ChallengeSet& set);
    void ButtonClicked(SeasonQuestTypeButton& button);
    void ShowSelected();

    Ref<engine::ScrollWindow<std::int32_t, engine::Drawable>> scrollWindow; // of one entry: the contents
    Ref<engine::Drawable> contents;
    Ref<SeasonHeading> coreHeader;
    Ref<SeasonHeading> bonusHeader;
    Ref<engine::UniformScaledGraphic> infoIcon;
    HoverTip infoTip;
    std::vector<Ref<SeasonQuestTypeButton>> buttons;
    SeasonQuestTypeKey selected;
    std::int32_t seasonID = 0;
};

}
