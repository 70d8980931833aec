/*
 * Shows, as a bar that fills, how near the player is to a chest type's guaranteed item. Init takes
 * the type and its count, Layout turns that count into the length of the fill, and a tooltip on
 * the track describes the type when asked. Init has to come first, since Layout reads the count
 * and Describe reads the type it stores.
 */
#include "game/dialogs/open_chest/chest_pity_timer_display.h"

#include "engine/display/sprite/simple_sprite.h"
#include "engine/ui/kit.h"
#include "game/defs/items/chest_type_def.h"
#include "game/widgets/tool_tip_data.h"
#include "game/widgets/ui_constants.h"

namespace game
{

namespace
{

const Color trackColor = Color::FromHex(0x1d1330), fillLow = Color::FromHex(0x9a4fd8),
            fillHigh = Color::FromHex(0xd59af5);

}

ChestPityTimerDisplay::ChestPityTimerDisplay()
    : track(engine::AddBox(*this, {}, trackColor)),
      fill(engine::AddBox(*this, {}, fillLow)),
      tip(*track)
{
    fill->SetMouseEnabled(false);
    EnableTooltip(false);
    tip.OnShow = Bind<&ChestPityTimerDisplay::Describe>(this);
}

// A negative count means that the type has no such promise, and it hides both track and fill.
void ChestPityTimerDisplay::Init(const ChestTypeDef& shown)
{
    chest = &shown;
    chestsLeft = chest->GetPityTimer();
    for (const Ref<Drawable>& part : {track, fill})
        part->SetVisible(chestsLeft >= 0);
}

void ChestPityTimerDisplay::Layout(float width, float height)
{
    constexpr std::int32_t longest = 10; // the bar begins to fill below it, and is full for the last chest
    track->Sprite().SetAsBox(std::int32_t(width), std::int32_t(height), trackColor);
    // With 10 or more chests left the part is 0, with 4 it is 6 / 9, and with 1 it is 9 / 9. The
    // clamp keeps a count of 0 at full too, not beyond the track.
    const float part = float(std::clamp(longest - chestsLeft, 0, longest - 1)) / float(longest - 1);
    fill->Sprite().SetAsBox(std::int32_t((width - 2) * part), std::int32_t(height) - 2, fillLow, fillHigh);
    fill->SetPosition({1, 1});
}

void ChestPityTimerDisplay::EnableTooltip(bool to)
{
    track->SetMouseEnabled(to);
}

void ChestPityTimerDisplay::Describe(ToolTipData& toolTip)
{
    toolTip.GuaranteeTint = UIConstants::RarityColors::EpicText;
    toolTip.BuildFrom(const_cast<ChestTypeDef&>(*chest), chest->GetPityString());
}

}
