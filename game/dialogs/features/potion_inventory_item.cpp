/*
 * Shows one potion as an inventory icon with its count and, while the party has it active, a bar
 * and a clock for the time left. Init ties the item to a party and a potion: clicks read the
 * potion, while brightness, bar and clock read the party's running copy. Init may be called again
 * for another potion, since it starts by letting go of the familiar slot it borrowed before. The
 * bar gets its size in Layout, so UpdateTime, which derives the fill from the bar's width, is run
 * again there.
 */
#include "game/dialogs/features/potion_inventory_item.h"

#include "base/text.h"
#include "engine/core/util/utils_input.h"
#include "engine/core/util/utils_time.h"
#include "engine/display/sprite/simple_sprite.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/kit.h"
#include "game/app/game_settings.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/items/buff_def.h"
#include "game/defs/items/familiar_def.h"
#include "game/dialogs/game_dialogs.h"
#include "game/dialogs/inventory/inventory_item.h"
#include "game/user/party/user_instance_buff_handler.h"
#include "game/visuals/familiars/familiar_display.h"
#include "game/visuals/familiars/familiar_slot.h"
#include "game/widgets/tool_tip_look.h"

namespace game
{

using engine::Utils::TimeResolution;

namespace
{

constexpr float idleAlpha = 0.6f;
constexpr float barHeight = 12, barInset = 4, barFromBottom = 18;
constexpr std::int32_t familiarSize = 70;
constexpr std::int32_t mostAtOnce = 12;

const Color little{1, 0, 0, 1}, some{1, 0.5f, 0, 1}, much{0, 0.7f, 0, 1};

// Rounding up keeps the clock from reading 0:00 while time is left: 0.4 seconds give 0:01, and
// 64.2 give 65 and so 1:05. From an hour on, FormatTime2 writes it, in minutes below a day and in
// hours above.
std::string TimeLeftText(const BuffDef& buff)
{
    const auto seconds = std::int32_t(std::ceil(buff.RemainingTime));
    if (buff.LastsUntilReset())
        return {};
    if (seconds < engine::Utils::OneHourInSeconds)
        return base::Concat(seconds / 60, seconds % 60 < 10 ? ":0" : ":", seconds % 60);
    return engine::Utils::FormatTime2(
        seconds, seconds < engine::Utils::OneDayInSeconds ? TimeResolution::Minutes : TimeResolution::Hours, true);
}

}

PotionInventoryItem::PotionInventoryItem()
    : item(New<InventoryItem>("Zhavarr12", InventoryItem::Anchor::UpperRight)),
      timeText(New<engine::DropShadowText>())
{
    IsGamepadTraversible = true;
    item->ConsolePromptInside = true;
    item->ConsoleInsidePromptAnchor = InventoryItem::Anchor::UpperLeft;
    item->OverrideClickAction(Bind<&PotionInventoryItem::Use>(this));
    // Without these handlers isPointedAt stays false on consoles, so brightness there depends on
    // whether the potion runs.
    if (!engine::IsConsole()) {
        item->AdditionalOnMouseEnter = Bind(this, [this] { SetPointedAt(true); });
        item->AdditionalOnMouseExit = Bind(this, [this] { SetPointedAt(false); });
    }
    addChild(item);
    bar = engine::AddBox(*this, {}, Color::Black);
    barFill = engine::AddBox(*bar, {}, Color::White);
    addChild(timeText);
    // Both lie over the item and would otherwise take the clicks and hovering meant for it. The
    // cast gives the list a single element type.
    for (engine::Drawable* const part : {bar.Get(), static_cast<engine::Drawable*>(timeText.Get())}) {
        part->SetMouseEnabled(false);
        part->SetMouseChildren(false);
    }
}

void PotionInventoryItem::Init(QuellaneGameInstance& party, BuffDef& of)
{
    Clear();
    potion = &of;
    SetName(of.Name);
    running = party.BuffHandler().GetActiveBuff(of.ID);
    item->Init(party.Controller(), {InventoryItemType::Buff, &of, double(of.InventoryAmount())});
    item->ShowTooltipOverride = Bind<&PotionInventoryItem::ShowToolTip>(this);
    // The slot is borrowed from the party's familiar display and becomes a child here until Clear
    // detaches it.
    familiarSlot
        = party.Controller()->GetFamiliarDisplay().GetFamiliarSlotByAssignment(AssignmentType::BuffSpecific, of.ID);
    if (familiarSlot)
        addChild(familiarSlot);
    // Called with its own value because running has changed, and the alpha depends on that too.
    SetPointedAt(isPointedAt);
    UpdateTime();
}

void PotionInventoryItem::ShowToolTip(ToolTipData& data)
{
    const Rect own = item->ScreenBounds(); // a familiar may reach beyond it
    const float left = TipBeside ? TipBeside->ScreenBounds().x : own.x;
    GameDialogs::Instance().InitShowColoredToolTip(data, {left, own.y, own.width, own.height}, ToolTipPosition::Left);
}

void PotionInventoryItem::Clear()
{
    // The slot may have been added to another parent since; then it is left there and just
    // forgotten here.
    if (familiarSlot && familiarSlot->Parent() == this)
        familiarSlot->RemoveFromParent();
    familiarSlot = nullptr;
    running = nullptr;
}

void PotionInventoryItem::Layout(float size)
{
    item->Layout(std::int32_t(size), std::int32_t(size));
    bar->SetPosition({barInset, size - barFromBottom});
    // With a size of 90 the bar starts at 4, 72 and is 81 wide, which leaves it above the lower
    // edge of the item.
    bar->Sprite().SetAsBox(std::int32_t(size - 2 * barInset) - 1, std::int32_t(barHeight), Color{0, 0, 0, 0.7f});
    UpdateTime();
}

void PotionInventoryItem::PositionFamiliar()
{
    if (!familiarSlot)
        return;
    engine::Drawable& hole = familiarSlot->CutoutBox();
    hole.SetNineRect(DefaultNineRect);
    hole.SetWidth(familiarSize);
    hole.SetHeight(familiarSize);
    familiarSlot->SaveTrueBounds(familiarSize, familiarSize);
}

void PotionInventoryItem::UpdateTime()
{
    const bool runs = running && running->RemainingTime > 0;
    bar->SetVisible(runs);
    timeText->SetVisible(runs);
    if (!runs)
        return;
    // A potion that lasts until the reset has a full bar and no clock text. The same branch avoids
    // dividing by a zero duration, and the clamp keeps the fill inside the bar if more time is
    // left than the total.
    const float part = running->LastsUntilReset() || running->TotalDuration <= 0
        ? 1
        : std::clamp(running->RemainingTime / float(running->TotalDuration), 0.0f, 1.0f);
    barFill->SetPosition({1, 1});
    // The fill leaves a border of one pixel. In a bar 81 wide, 100 of 300 seconds fill a third of
    // 79, so 26 pixels, in the middle colour, as 0.333 is just not below 0.33.
    barFill->Sprite().SetAsBox(std::int32_t(part * (bar->Width() - 2)), std::int32_t(barHeight) - 2,
        part < 0.33f       ? little
            : part < 0.66f ? some
                           : much);
    timeText->SetText(TimeLeftText(*running),
        GameSettings::Instance().Language() == GameLanguage::Chinese ? "Verdana10" : "Verdana11", "left");
    // Centred after SetText, since the width is that of the new text.
    timeText->SetPosition(bar->Position()
        + Vector2{(bar->Width() - timeText->TextWidth()) / 2, (barHeight - timeText->TextHeight()) / 2 - 1});
}

// Active potions are always bright.
void PotionInventoryItem::SetPointedAt(bool to)
{
    isPointedAt = to;
    item->SetContentsAlpha(isPointedAt || (running && running->RemainingTime > 0) ? 1 : idleAlpha);
}

// With Ctrl as many as last an hour are proposed.
void PotionInventoryItem::Use()
{
    // Just two durations qualify: 300 seconds give 12 potions and 900 give 4. Others propose one,
    // with or without Ctrl.
    const bool isHour = engine::Utils::ControlKeyPressed() && (potion->Duration == 300 || potion->Duration == 900);
    item->OnClick(mostAtOnce, isHour ? engine::Utils::OneHourInSeconds / potion->Duration : 1);
}

}
