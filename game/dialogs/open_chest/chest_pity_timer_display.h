#pragma once

#include "engine/display/node/drawable.h"
#include "game/defs/forward.h"
#include "game/names.h"
#include "game/widgets/hover_tip.h"

namespace game
{

// The number of chests until the next sure epic item of a type. Empty for types that promise none.
class ChestPityTimerDisplay : public engine::Drawable
{
public:
    ChestPityTimerDisplay();
    void Init(const ChestTypeDef&); // before Layout
    void Layout(float width, float height);
    void EnableTooltip(bool to);

private:
    void Describe(ToolTipData& toolTip);

    Ref<engine::Drawable> track;
    Ref<engine::Drawable> fill;
    HoverTip tip;
    Ref<const ChestTypeDef> chest;
    std::int32_t chestsLeft = -1;
};

}
