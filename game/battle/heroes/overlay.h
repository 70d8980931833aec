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
    Overlay();
    OverlayDef Def;
    std::int64_t Count = 0;
    engine::Drawable& Graphic() const; // the manual one when set
    Callbacks<void(Overlay&)> RemoveCallback; // played once to its end
    void SetManualGraphic(engine::Drawable&); // your node in place of its own
    void RemoveManualGraphic();
    void SetEffectStacks(EffectStacks&); // count and maximum follow them; once only
    void SetSequenceAndFrame(std::int32_t sequence = -1, std::int32_t frame = -1); // −1: as defined
    void ShowAmount(double part); // by its frame, the last one for 1; until Clear
    virtual void UpdateGraphic(); // after a change of Def or Count
    virtual void Clear();

private:
    void GraphicReady();
    void StacksUpdated();
    void Played(engine::Drawable&);
    std::optional<std::int32_t> ChooseSequence(std::int32_t count) const;
    std::optional<std::int32_t> ChooseFrame(std::int32_t count) const;

    const Ref<engine::Drawable> own;
    Ref<engine::Drawable> manual;
    Weak<EffectStacks> stacks;
    std::optional<double> amount; // of 1
};

}
