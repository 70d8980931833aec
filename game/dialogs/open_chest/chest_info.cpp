/*
 * Fills a sidebar row with chests and turns input on it into requests: a click or the gamepad
 * hands the row's details to OpenClicked, the small button asks for an amount, and hovering or
 * pressing shows a tooltip. SetChestType sets the content and ends in Layout, which places the
 * parts by hand from the box size, the text sizes and the visibility of the button. Layout runs
 * again when icon or glow loads. A transparent box, highlight, takes the pointer events for the
 * row. Until the first SetChestType details is empty, so what opens or describes a chest checks it
 * first.
 */
#include "game/dialogs/open_chest/chest_info.h"

#include "base/text.h"
#include "engine/display/drawable_event_dispatcher.h"
#include "engine/display/drop_shadow_text.h"
#include "engine/display/mouse_updater.h"
#include "engine/display/sprite/simple_sprite.h"
#include "engine/foundation/utils_number.h"
#include "engine/ui/gamepad/gamepad_button.h"
#include "engine/ui/kit.h"
#include "game/app/game_settings.h"
#include "game/defs/items/chest_type_def.h"
#include "game/dialogs/chests/open_chest_dialog.h"
#include "game/dialogs/game_dialogs.h"
#include "game/dialogs/inventory/inventory_item.h"
#include "game/dialogs/open_chest/chest_pity_timer_display.h"
#include "game/dialogs/open_chest/chest_scroll.h"
#include "game/game_text.h"
#include "game/user/features/user_chest_handler.h"
#include "game/widgets/tool_tip_look.h"
#include "game/widgets/ui_constants.h"

namespace game
{

namespace
{

constexpr float typeIcon = 80, packIcon = 60;
constexpr float plain = 0.06f, lit = 0.16f; // alpha of the ground
constexpr Vector2 buttonSize{38, 32};
const Color branch = Color::FromHex(0xcdbfdc);

}

ChestInfo::ChestInfo()
    : background(engine::AddPanel(*this, "ShopFilterBG")),
      glow(engine::AddGraphic(*this, "DivineFavorGainBackground")),
      icon(engine::AddIcon(*this, "", {typeIcon, typeIcon})),
      countText(New<engine::DropShadowText>()),
      highlight(New<Drawable>()),
      pityTimerDisplay(New<ChestPityTimerDisplay>()),
      packText(engine::AddLabel(*this, game::Text("PACK_TEXT"_sym, "Pack"), "Verdana12", {.outlined = true})),
      packVertBorder(New<Drawable>()),
      packHorzBorder(New<Drawable>())
{
    for (Drawable* const part : {static_cast<Drawable*>(countText.Get()), highlight.Get(),
             static_cast<Drawable*>(pityTimerDisplay.Get()), packVertBorder.Get(), packHorzBorder.Get()})
        addChild(part);
    // Added after highlight, so it lies above that box and gets its own clicks.
    multipleButton = engine::AddButton(*this, "Button_SimpleBlue", "", buttonSize);
    multipleButton->SetIcon("Icon_Chests", 5);
    multipleButton->SetMinimumClickRegionSize(40);
    multipleButton->OnClick = Bind<&ChestInfo::ChooseMultiple>(this);
    // highlight is to get the pointer: a part that caught it instead could set off MouseExit and
    // hide the tooltip.
    for (Drawable* const part : {background.Get(), glow.Get(), static_cast<Drawable*>(icon.Get()),
             static_cast<Drawable*>(countText.Get()), packVertBorder.Get(), packHorzBorder.Get()}) {
        part->SetMouseEnabled(false);
        part->SetMouseChildren(false);
    }
    glow->SetAlpha(0.35f);
    engine::DrawableEventDispatcher& events = highlight->Events();
    events.MouseEnter.Add(Bind<&ChestInfo::Highlight>(this));
    events.MouseExit.Add(Bind<&ChestInfo::UnHighlight>(this));
    events.MouseClick.Add(Bind<&ChestInfo::ChestClicked>(this));
    // Press and hover both show the tooltip, so it also works where a pointer can't hover.
    events.MouseDown.Add(Bind<&ChestInfo::ShowToolTipAndWaitForMouseUp>(this));
    events.MouseEnter.Add(Bind<&ChestInfo::ShowToolTipAndWaitForMouseUp>(this));
    events.MouseExit.Add(Bind<&ChestInfo::HideToolTipAndStopMouseUp>(this));
    icon->Contents().OnGraphicLoaded.Add(Bind<&ChestInfo::IconLoaded>(this));
    glow->OnGraphicLoaded.Add(Bind<&ChestInfo::IconLoaded>(this));
    // Comes before Layout, which reads the size of the count's text and whether the button is
    // visible.
    SetChestCount(0);
    Layout(boxWidth, boxHeight);
}

void ChestInfo::SetChestType(const ChestItemDetails& shown, std::int32_t owned, OstvarsGameController* of)
{
    controller = of;
    toolTip.SetController(controller);
    details = shown;
    // The row may have been lit for the chests it showed before.
    UnHighlight();
    // Five items make a gold chest here; any other number gets the silver tint.
    const bool isGold = details->Def->LootCount == 5;
    glow->SetTint(isGold ? UIConstants::GlowTints::GoldChest : UIConstants::GlowTints::SilverChest);
    // Needs the new details, because packs never show the button for several chests.
    SetChestCount(owned);
    const float side = details->IsPack() ? packIcon : typeIcon;
    icon->SetSize(side, side, 2);
    // The chest's own picture would load its whole opening animation, 9 MB.
    icon->SetGraphicByID(details->Def->StoreGraphicID);
    icon->SetAlpha(count > 0 ? 1 : 0.4f);
    packText->SetVisible(details->IsPack());
    pityTimerDisplay->Init(*details->Def);
    Layout(boxWidth, boxHeight);
}

// Doesn't call Layout, although text width and button visibility feed into it; the constructor and
// SetChestType do so afterwards.
void ChestInfo::SetChestCount(std::int32_t to)
{
    count = to;
    multipleButton->SetVisible(count > 1 && GameSettings::Instance().QOLUpdate && details && !details->IsPack());
    if (count < 1)
        return void(countText->SetText("", "Verdana12"));
    constexpr std::int32_t digits = GameSettings::MaxChestDigitsBeforeScientific;
    countText->SetText(base::Concat("x", engine::Utils::FormatBigNumber(count, false, digits)), "Zhavarr20");
}

void ChestInfo::IconLoaded()
{
    Layout(boxWidth, boxHeight);
}

void ChestInfo::Layout(std::int32_t toWidth, std::int32_t toHeight)
{
    boxWidth = toWidth;
    boxHeight = toHeight;
    const float width = float(boxWidth), height = float(boxHeight);
    constexpr float edge = 8;
    LayoutPackBars();
    background->SetPosition({edge, 0});
    background->SetWidth(width - 2 * edge);
    background->SetHeight(height);
    highlight->Sprite().SetAsBox(boxWidth, boxHeight, Color::Clear);
    // The height is 0 while the graphic hasn't loaded, and dividing by it must be avoided.
    // IconLoaded brings the layout back here once it is known.
    if (const float original = glow->OriginalHeight())
        glow->SetScale(height / original);
    // Aligned to the right edge, so the scale has to be set first.
    glow->SetPosition({width - glow->GetScaledBounds().width, 0});

    const float side = icon->MaxWidth();
    // Icons of both sizes end at the same x. In a row 96 high, a type's icon of 80 lies at 8, 8
    // and a pack's icon of 60 at 28, 18, so both end at 88.
    icon->SetPosition({typeIcon - side + 8, std::floor((height - side) / 2)});
    packText->SetPosition({icon->X() + side - packText->TextWidth(), icon->Y() + side - packText->TextHeight()});
    const float textHeight = countText->TextHeight();
    // With the button shown, the count moves up to y 3 to make room below it; otherwise it is
    // centred in height. Both are centred on three quarters of the width, which is 108 of 144.
    const bool several = multipleButton->Visible();
    countText->SetPosition(
        {std::floor(0.75f * width - countText->TextWidth() / 2), several ? 3 : std::floor((height - textHeight) / 2)});
    multipleButton->SetPosition(
        {std::floor(0.75f * width - buttonSize.x / 2), countText->Y() + std::floor(textHeight) + 2});
    constexpr float barHeight = 10;
    // In a box of 144 by 96 the bar is 42 wide and starts at x 87. With the button shown it lies
    // at y 82, near the bottom edge; otherwise it follows right below the count.
    pityTimerDisplay->Layout(0.5f * width - 30, barHeight);
    pityTimerDisplay->SetPosition(
        {0.5f * width + 15, several ? height - barHeight - 4 : countText->Y() + std::floor(textHeight) + 2});
}

void ChestInfo::LayoutPackBars()
{
    const bool isPack = details && details->IsPack();
    packVertBorder->SetVisible(isPack);
    packHorzBorder->SetVisible(isPack);
    if (!isPack)
        return;
    constexpr std::int32_t row = ChestScroll::WindowItemScrollSpacing;
    // Starting 10 above the row, a full bar ends 10 above the next row, where that row's bar goes
    // on. The last pack's bar ends at row / 2, level with the lower edge of the branch.
    packVertBorder->Sprite().SetAsBox(2, details->IsLastPack ? row / 2 + 10 : row, branch);
    packVertBorder->SetPosition({12, -10});
    packHorzBorder->Sprite().SetAsBox(7, 2, branch);
    packHorzBorder->SetPosition({14, row / 2 - 2});
    packVertBorder->SetAlpha(0.7f);
    packHorzBorder->SetAlpha(0.7f);
}

// --- Pointer and gamepad

void ChestInfo::Highlight()
{
    // A row without chests can't be clicked open and so doesn't light up either.
    if (count > 0)
        background->SetAlpha(lit);
}

void ChestInfo::UnHighlight()
{
    background->SetAlpha(plain);
}

void ChestInfo::ChestClicked()
{
    if (count > 0 && details)
        OpenClicked(ChestItemDetails(*details)); // the list may take the row back
}

bool ChestInfo::OnGamepadButton(engine::GamepadButton button, engine::GamepadButtonMode mode)
{
    if (button != engine::GamepadButton::A || mode != engine::GamepadButtonMode::Down || !details)
        return false;
    // A copy, as in ChestClicked, since the listener may fill this row with other chests during
    // the call.
    OpenClicked(ChestItemDetails(*details));
    return true;
}

void ChestInfo::ShowToolTipAndWaitForMouseUp()
{
    // A press usually follows a hover, so what the hover started has to end first; otherwise the
    // MouseUp listener would be added a second time.
    HideToolTipAndStopMouseUp();
    // The press restarts this timer, so the second counts from the press and not from the start of
    // the hover.
    noClickTimer.Start(1, Bind<&ChestInfo::PreventClick>(this), engine::Repeat::Once, engine::FrameTime::Real);
    engine::MouseUpdater::Instance().MouseUp.Add(Bind<&ChestInfo::HideToolTipAndStopMouseUp>(this));
    ShowToolTip();
}

void ChestInfo::HideToolTipAndStopMouseUp()
{
    // Reached on leaving the row and on any release of the mouse, even one elsewhere, so a block
    // on clicks doesn't outlast the press.
    canClick = true;
    noClickTimer.Stop();
    engine::MouseUpdater::Instance().MouseUp.Remove(Bind<&ChestInfo::HideToolTipAndStopMouseUp>(this));
    HideToolTip();
}

void ChestInfo::ShowToolTip()
{
    const OpenChestDialog* const dialog = OpenChestDialog::FindOpen();
    if (!details || (dialog && !dialog->IsIdle())) // the tip would cover the cards
        return;
    // Only a timer above 0 gets a line about the guarantee; otherwise the text stays empty.
    const std::int32_t pityTimer = details->Def->GetPityTimer();
    // The data is kept from one showing to the next, so the old content has to go before it is
    // built again.
    toolTip.Clear();
    toolTip.GuaranteeTint = UIConstants::RarityColors::EpicText;
    toolTip.BuildFrom(*details->Def, pityTimer > 0 ? details->Def->GetPityString(pityTimer) : "");
    GameDialogs::Instance().InitShowColoredToolTip(toolTip, highlight->ScreenBounds(), ToolTipPosition::Right);
}

void ChestInfo::HideToolTip()
{
    GameDialogs::Instance().HideColoredToolTip(toolTip);
}

void ChestInfo::ChooseMultiple()
{
    OpenChestDialog* const dialog = OpenChestDialog::FindOpen();
    if (!canClick || !details || (dialog && !dialog->IsIdle()))
        return;
    InventoryItemData item(InventoryItemType::Chest, details->Def, count);
    item.GraphicID = details->Def->StoreGraphicID;
    const Rect button = multipleButton->ScreenBounds();
    constexpr std::int32_t mostBuffs = 10, first = 1;
    GameDialogs::Instance().ShowInventoryItemSelectDialog(controller, std::move(item),
        std::int32_t(button.x + button.width / 2), std::int32_t(button.y + button.height / 2),
        Bind(this,
            [chosen = details->Def](std::int32_t amount) { // the row may show other chests by now
                // The dialog is looked up again, because it may have closed or begun another
                // opening while the amount was being chosen.
                if (OpenChestDialog* const open = OpenChestDialog::FindOpen(); open && open->IsIdle())
                    open->OpenLoot(*chosen, nullptr, {}, amount);
            }),
        {}, mostBuffs, first);
}

}
