#pragma once

#include "engine/display/forward.h"
#include "engine/display/node/drawable.h"
#include "game/dialogs/forward.h"
#include "game/dialogs/seasons/season_quests.h"
#include "game/names.h"
#include "game/widgets/countdown_text.h"

namespace engine
{
class ConsoleButton;
class UniformScaledGraphic;
}

namespace game
{

class SeasonHeading;

// Over the quests of a kind: how many are done, what each pays if all pay the same, and when the next ones come.
class SeasonQuestsHeader : public engine::Drawable
{
public:
    SeasonQuestsHeader();
    void Init(std::int32_t seasonID, const SeasonQuestTypeKey& kind);
    void Layout(float width);
    float Height() const override;
    bool ShowsCompleted() const; // the player wants to see the quests of the past
    void SetShowsCompleted(bool to); // OnShowCompleted isn't called
    void ToggleShowCompleted();
    void EnablePrompt(bool to); // of the gamepad's X
    Callback<void()> OnShowCompleted;

private:
    void ShowProgress(std::int32_t seasonID, const SeasonQuestTypeKey& kind);
    void ShowRewards(std::int32_t seasonID, const SeasonQuestTypeKey& kind);
    void ShowTimeLeft(std::int32_t seasonID, const SeasonQuestTypeKey& kind);

    Ref<SeasonHeading> title;
    Ref<engine::Drawable> progress;
    Ref<engine::UniformScaledGraphic> xpIcon;
    Ref<engine::Drawable> xp;
    Ref<engine::UniformScaledGraphic> favorIcon;
    Ref<engine::Drawable> favor;
    Ref<TitledCheckbox> showCompleted;
    Ref<engine::ConsoleButton> completedPrompt;
    Ref<engine::UniformScaledGraphic> hourglass;
    Ref<engine::Drawable> timeLeft;
    CountdownText countdown;
};

}
