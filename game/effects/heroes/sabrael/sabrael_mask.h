#pragma once

#include "game/battle/heroes/forward.h"
#include "game/effects/forward.h"
#include "game/names.h"

namespace game
{

// Hovers over Sabrael: the lower layer fills with the stacks of an ability, the upper one tells which of his hatred's
// boosts run.
class SabraelMask
{
public:
    struct Look {
        float Filled = 0;
        bool Embodiment = false;
        bool Demand = false;
    };
    // The graphics for an ability whose data name none.
    struct Graphics {
        std::int32_t Lower;
        std::int32_t Upper;
    };
    void Show(BaseActiveEffectKeyHandler& ability, const Look&, const Graphics& usual = {});
    void Hide(BaseActiveEffectKeyHandler& ability); // the ability must also call it when it ends

private:
    Weak<OverlayGraphic> lower;
    Weak<OverlayGraphic> upper;
};

}
