#pragma once

#include "engine/display/node/drawable.h"
#include "game/defs/forward.h"
#include "game/hud/forward.h"
#include "game/names.h"

namespace game
{

// Plays the spoken lines of an area's start or end over the battle.
class CinematicPopup : public engine::Drawable
{
public:
    explicit CinematicPopup(UIController&);
    // Shows itself in the parent. Always calls back.
    void Show(engine::Drawable& parent, CinematicDef&, Callback<void()> onFinish, CinematicSequenceType);
    void Layout(std::int32_t width, std::int32_t height);
    bool CinematicShowing() const;
};

}
