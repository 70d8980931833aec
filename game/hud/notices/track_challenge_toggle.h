#pragma once

#include "engine/display/node/drawable.h"
#include "engine/ui/gamepad/i_gamepad_element.h"
#include "game/defs/forward.h"
#include "game/names.h"
#include "game/widgets/forward.h"
#include "game/widgets/tool_tip_look.h"

namespace game
{

// The star beside a goal: a click puts the goal into the quest log or takes it out.
class TrackChallengeToggle : public engine::Drawable, public engine::IGamepadElement
{
public:
    enum class State { Untracked, Tracked };

    TrackChallengeToggle();
    void Init(TrackedGoal*); // hides itself without a goal and for a complete one
    void ToggleTracked();
    State TrackedState() const { return state; }
    bool ShowToolTipOnHover = true;
    ToolTipPosition TooltipPosition = ToolTipPosition::Above;
    std::int32_t TooltipPadding = 25;
    static void HideToolTip(); // dialogs call it when they hide
    static void RepositionTooltip(); // lists while they scroll

    float Width() const override { return star->Width() * ScaleX(); }
    float Height() const override { return star->Height() * ScaleY(); }
    bool OnGamepadSelectionChanged(bool selected) override;
    bool OnGamepadButton(engine::GamepadButton, engine::GamepadButtonMode) override;

private:
    struct Shared;

    void Clicked();
    void MouseEntered();
    void MouseLeft();
    void ShowToolTip();
    void ShowState(State);
    void PlaceGlow();

    Ref<engine::Drawable> glow; // while the pointer is on it
    Ref<engine::Drawable> star;
    Ref<TrackedGoal> goal;
    State state = State::Untracked;
};

}
