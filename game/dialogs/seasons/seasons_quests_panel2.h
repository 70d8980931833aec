#pragma once

#include "base/subscriptions.h"
#include "engine/core/simple_timer.h"
#include "game/defs/forward.h"
#include "game/dialogs/seasons/seasons_dialog_panel.h"
#include "game/names.h"

namespace game
{

class SeasonQuestTypeSelectorDisplay;
class SeasonQuestsDisplay2;

// The quests of the season: their kinds on the left, and those of the chosen kind.
class SeasonsQuestsPanel2 : public SeasonsDialogPanel
{
public:
    explicit SeasonsQuestsPanel2(SeasonsDialog& dialog);
    void Show() override;
    void Layout(std::int32_t width, std::int32_t height) override;
    void Hide() override;
    engine::GamepadElements GetAllGamepadElements() const override;
    engine::IGamepadElement* GetDefaultGamepadElement() const override;
    bool OnGamepadOwnerButton(engine::GamepadButton button, engine::GamepadButtonMode mode) override;
    bool OnGamepadOwnerAxis(engine::GamepadAxis axis, engine::GamepadAxisMode mode, Vector2 stick) override;

private:
    void ShowKind();
    void Reload(); // what the player sees stays
    void QuestCompleted(ChallengeDef& quest);
    void GoalsTracked(TrackedGoalKind kind);
    void QuestChanged(ChallengeDef& quest);
    void UpdateTimes();
    void MoveGamepad(bool toQuests);
    void ShowPrompt();

    Ref<engine::Drawable> selectorGround;
    Ref<engine::Drawable> questsGround;
    Ref<SeasonQuestTypeSelectorDisplay> selector;
    Ref<SeasonQuestsDisplay2> quests;
    bool isAmongQuests = false; // the gamepad; else among their kinds
    engine::SimpleTimer timesTimer;
    base::Subscriptions account; // while it is shown
};

}
