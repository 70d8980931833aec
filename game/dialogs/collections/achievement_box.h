#pragma once

#include "engine/display/text/uniform_scaled_graphic.h"
#include "engine/ui/forward.h"
#include "game/defs/forward.h"
#include "game/dialogs/collections/achievement_row.h"
#include "game/hud/forward.h"

namespace game
{

class Checkmark;
class LabelledProgressBar;
class SimpleSquare;

// An achievement: what it wants, how far it has come, and what it gives. Its star puts it into the quest log.
class AchievementBox : public AchievementRow
{
public:
    AchievementBox();
    void Init(AchievementDef& achievement);
    void Layout(float width, float height);
    void HideEffect(); // after Layout, until the next Init
    void ShowLocked(); // grey, until the next Init
    void UpdateProgress(); // the progress grows while it is shown

    bool OnGamepadSelectionChanged(bool selected) override;
    bool OnGamepadButton(engine::GamepadButton button, engine::GamepadButtonMode mode) override;

private:
    void ShowTrackPrompt();

    AchievementDef* achievement = nullptr;
    Ref<SimpleSquare> background;
    Ref<engine::Drawable> iconFrame;
    Ref<engine::UniformScaledGraphic> icon;
    Ref<engine::Drawable> title;
    Ref<engine::Drawable> description;
    Ref<engine::Drawable> effect;
    Ref<LabelledProgressBar> progressBar;
    Ref<Checkmark> checkmark;
    Ref<TrackChallengeToggle> trackToggle;
    Ref<engine::Drawable> promptGround;
    Ref<engine::ConsoleButton> trackPrompt; // while a gamepad selects it
    bool isSelected = false;
};

}
