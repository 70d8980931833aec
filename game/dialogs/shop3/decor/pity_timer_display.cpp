/*
 * Shows a chest's pity text on one line with a bar centred below it. Init fills both from the
 * chest, and Layout puts the bar under the measured text.
 */
#include "game/dialogs/shop3/decor/pity_timer_display.h"

#include "engine/display/scaling_text.h"
#include "game/defs/items/chest_type_def.h"
#include "game/dialogs/open_chest/chest_pity_timer_display.h"

namespace game
{

PityTimerDisplay::PityTimerDisplay() : text(New<engine::ScalingText>()), bar(New<ChestPityTimerDisplay>())
{
    addChild(text);
    addChild(bar);
}

void PityTimerDisplay::Init(const ChestTypeDef& chest)
{
    text->SetText(chest.GetPityString(), "Verdana16", "center");
    bar->Init(chest);
}

void PityTimerDisplay::Layout(float width, float scale)
{
    const float barWidth = 0.6f * width, barHeight = 16 * scale;
    text->LayoutLine(width, scale, 1, "center");
    bar->Layout(barWidth, barHeight);
    // At width 200 and scale 1, with a text 20 high, the bar is 120 wide and starts at x 40, y 24,
    // and the whole is 40 high.
    bar->SetPosition({(width - barWidth) / 2, text->TextHeight() + 4 * scale});
    size = {width, bar->Y() + barHeight};
}

void PityTimerDisplay::Clear()
{
    text->Clear();
}

}
