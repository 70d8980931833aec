#pragma once

#include "engine/display/node/drawable.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

// The badge of a reward, or of a reason for which it can't be had.
class SeasonRewardStateIcon : public engine::Drawable
{
public:
    enum class State { Locked, Purchased, Repeatable, LockedPass, Warning }; // in the order of the graphic's frames
    static constexpr Vector2 size{28, 24};

    SeasonRewardStateIcon();
    void Init(State state) { gotoAndStop(std::int32_t(state)); }

    // The state for the reward's own badge; nothing for a reward that can simply be bought.
    static std::optional<State> StateOf(const SeasonRewardDef& reward);
};

}
