#include "game/dialogs/open_chest/chest_pity_timer_display.h"

#include "engine/display/drawable_event_dispatcher.h"
#include "engine/display/sprite/simple_sprite.h"
#include "engine/ui/kit.h"
#include "game/defs/items/chest_type_def.h"
#include "game/dialogs/game_dialogs.h"
#include "game/widgets/tool_tip_look.h"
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
      fill(engine::AddBox(*this, {}, fillLow))
{
    fill->SetMouseEnabled(false);
    EnableTooltip(false);
    track->Events().MouseEnter.Add(Bind<&ChestPityTimerDisplay::ShowTooltip>(this));
    track->Events().MouseExit.Add(Bind<&ChestPityTimerDisplay::HideTooltip>(this));
}

void ChestPityTimerDisplay::Init(const ChestTypeDef& chest)
{
    chestsLeft = chest.GetPityTimer();
    tooltip.Clear();
    tooltip.GuaranteeTint = UIConstants::RarityColors::Epic;
    tooltip.BuildFrom(const_cast<ChestTypeDef&>(chest), chest.GetPityString());
    for (const Ref<Drawable>& part : {track, fill})
        part->SetVisible(chestsLeft >= 0);
}

void ChestPityTimerDisplay::Layout(float width, float height)
{
    constexpr std::int32_t longest = 10; // the bar begins to fill below it, and is full for the last chest
    track->Sprite().SetAsBox(std::int32_t(width), std::int32_t(height), trackColor);
    const float part = float(std::clamp(longest - chestsLeft, 0, longest - 1)) / float(longest - 1);
    fill->Sprite().SetAsBox(std::int32_t((width - 2) * part), std::int32_t(height) - 2, fillLow, fillHigh);
    fill->SetPosition({1, 1});
}

void ChestPityTimerDisplay::EnableTooltip(bool to)
{
    track->SetMouseEnabled(to);
}

void ChestPityTimerDisplay::ShowTooltip()
{
    GameDialogs::Instance().InitShowColoredToolTip(tooltip, ScreenBounds(), ToolTipPosition::Above);
}

void ChestPityTimerDisplay::HideTooltip()
{
    GameDialogs::Instance().HideColoredToolTip(tooltip);
}

}
