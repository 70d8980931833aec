#pragma once

#include "engine/display/node/drawable.h"
#include "game/defs/campaigns/play_history_def.h"
#include "game/names.h"

namespace game
{

// An icon with an amount: either the gain, or the amounts before and after.
class AmountIcon : public engine::Drawable
{
public:
    explicit AmountIcon(const PlayHistoryIconInfo& info);
    float Width() const override { return size.x; }
    float Height() const override { return size.y; }

private:
    void ShowToolTip();
    void HideToolTip();

    Vector2 size;
    Ref<ToolTipData> toolTip; // or none
};

}
