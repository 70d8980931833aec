#pragma once

#include "engine/display/node/display_tree.h"
#include "engine/ui/gamepad/i_gamepad_element.h"
#include "game/defs/forward.h"
#include "game/names.h"
#include "game/widgets/forward.h"

namespace game
{

class TrackChallengeToggle : public engine::Drawable, public engine::IGamepadElement
{
public:
    enum class State { Untracked, Tracked };
    explicit TrackChallengeToggle(bool useLiveEffectOutline = false);
    void Init(TrackedGoal*); // hides itself without a goal and for a complete one
    void ToggleTracked();
    State TrackedState() const;
    bool ShowToolTipOnHover = false;
    ToolTipPosition TooltipPosition{};
    std::int32_t TooltipPadding = 0;
    static void HideToolTip(); // dialogs call it when they hide
    static void RepositionTooltip(); // lists while they scroll
};

}
