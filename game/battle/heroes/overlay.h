#pragma once

#include "engine/display/node/display_tree.h"
#include "game/defs/battle/overlay_def.h"
#include "game/effects/forward.h"
#include "game/names.h"

namespace game
{

// Pooled; its slot or monster makes and returns it. Get one by GetOverlay or AddOverlay there.
class Overlay : public engine::Drawable
{
public:
    OverlayDef Def;
    std::int64_t Count = 0;
    engine::Drawable& Graphic() const; // the manual one when set
    Callbacks<void(Overlay&)> RemoveCallback; // played once to its end
    void SetManualGraphic(engine::Drawable&);
    void RemoveManualGraphic(); // your node in place of its own
    void SetEffectStacks(EffectStacks&); // count and maximum follow them; once only
    void SetSequenceAndFrame(std::int32_t sequence = -1, std::int32_t frame = -1); // −1: as defined
    virtual void UpdateGraphic(); // after a change of Def or Count
    virtual void Clear();
};

}
