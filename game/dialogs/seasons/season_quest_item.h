#pragma once

#include "engine/display/forward.h"
#include "engine/display/node/drawable.h"
#include "engine/ui/forward.h"
#include "engine/ui/gamepad/i_gamepad_element.h"
#include "game/defs/forward.h"
#include "game/hud/forward.h"
#include "game/names.h"
#include "game/widgets/countdown_text.h"

namespace engine
{
class UniformScaledGraphic;
}

namespace game
{

class SimpleSquare;

// A row for one quest of a season: how far it is and what it pays. Its star tracks it. A quest of the day can be
// exchanged for another one, once a day for each place.
class SeasonQuestItem : public engine::Drawable, public engine::IGamepadElement
{
public:
    enum class Rewards : bool { Hidden, Shown };

    SeasonQuestItem();
    base::Object& AsObject() override { return *this; }
    void Init(ChallengeDef& shown, Rewards rewards);
    void Init(const SeasonChallengeHistoryDef& completed, ChallengeDef& shown);
    void Clear();
    void Layout(float width, float height);
    const ChallengeDef* Quest() const { return quest; } // none for those of the past
    void Refresh(); // updates the progress
    void UpdateTimeLeft();

    // The stick goes to the right, from the star to the exchange; A presses the one that has the ring.
    bool OnGamepadSelectionChanged(bool selected) override;
    bool OnGamepadButton(engine::GamepadButton button, engine::GamepadButtonMode mode) override;
    bool OnGamepadAxis(engine::GamepadAxis axis, engine::GamepadAxisMode mode, Vector2 stick) override;
    const engine::Drawable* RingedPart() const override;

private:
    void ShowTier();
    void TickTier(bool isDone); // only a tick is left of a completed milestone's tier
    void ShowRewards();
    void ShowTimeLeft();
    void ShowProgress();
    static bool CanReplace(const ChallengeDef& daily);
    void SelectReplaceButton(bool selected);
    void AskToReplace();
    void Complete(); // for developers

    Ref<SimpleSquare> background;
    Ref<engine::Drawable> tierPlate; // of seasonal quests and milestones
    Ref<engine::Drawable> tierLabel;
    Ref<engine::Drawable> tier;
    Ref<engine::UniformScaledGraphic> tierTick;
    Ref<TrackChallengeToggle> star;
    Ref<engine::UniformScaledGraphic> checkmark;
    Ref<engine::Drawable> description;
    Ref<engine::ProgressBar> progressBar;
    Ref<engine::Drawable> completedOn; // in place of the bar
    Ref<engine::UniformScaledGraphic> xpIcon;
    Ref<engine::Drawable> xp;
    Ref<engine::UniformScaledGraphic> favorIcon;
    Ref<engine::Drawable> favor;
    Ref<engine::Drawable> timeLeft;
    CountdownText countdown;
    Ref<engine::DrawableButton> replaceButton;
    Ref<engine::DrawableButton> completeButton; // only for developers

    Ref<ChallengeDef> quest;
    bool isAtReplaceButton = false; // the gamepad
};

}
