#pragma once

#include "engine/display/forward.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

// Lent by a pool.
class Distraction : public base::Object
{
public:
    DistractionDef& Def() const;
    engine::Drawable& Graphic() const;
    bool Active() const;
    Callbacks<void()> OnClickedEvent;
    bool SimulateClick() const; // false: can't be clicked now
};

}
