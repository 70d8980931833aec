/*
 * Places the parts of a hero's box and handles the pointer on its portrait. Layout derives the
 * sizes from the width and height it is given and stacks portrait, progress bar and buttons
 * downwards; the portrait, equipment and familiar helpers reuse the sizes it stored, so they
 * depend on it having run. Resting on the portrait starts a timer that opens the summary and
 * singles out the hero's formation slot, and leaving undoes both. Pressing on a benched hero puts
 * two listeners on the shared mouse updater, which stay until the pointer has risen far enough to
 * begin a drag or the button is released.
 */
#include "engine/display/drawable_event_dispatcher.h"
#include "engine/display/graphic_def.h"
#include "engine/display/mouse_updater.h"
#include "engine/display/sprite/simple_sprite.h"
#include "engine/display/text/uniform_scaled_graphic.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/widgets/cropped_console_portrait.h"
#include "engine/ui/widgets/progress_bar.h"
#include "game/app/game_settings.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/defs/heroes/hero_def.h"
#include "game/dialogs/game_dialogs.h"
#include "game/dialogs/portrait_handler.h"
#include "game/hud/bottombar/hero_box.h"
#include "game/hud/bottombar/hero_box_effects.h"
#include "game/hud/bottombar/hero_box_level_up_button.h"
#include "game/hud/bottombar/hero_box_upgrade_button.h"
#include "game/hud/bottombar/magnification_banner.h"
#include "game/hud/bottombar/multi_party_banner.h"
#include "game/hud/bottombar/swap_hero_icon.h"
#include "game/hud/bottombar/unbaked.h"
#include "game/hud/notices/hero_equipment_compact_display.h"
#include "game/hud/ui_controller.h"
#include "game/user/account/user_options.h"
#include "game/visuals/familiars/familiar_slot.h"

// The layout of a hero's box, and the pointer's actions on the portrait.
namespace game
{

namespace
{

// The box size at which scale is 1; the pixel sizes in Layout are meant for this height.
constexpr float designWidth = 169, designHeight = 244;
constexpr std::int32_t inset = 4; // of the portrait in its frame
// The pointer must rise by more than this, so a click with a slightly unsteady hand does not
// become a drag.
constexpr float dragDistance = 25; // upwards
constexpr float summaryDelay = 0.3f;

void Resize(engine::Drawable& node, float width, float height)
{
    node.SetWidth(width);
    node.SetHeight(height);
}

}

// --- Places

float HeroBox::LayoutScale() const
{
    // Only the height counts: a box 122 high has scale 0.5, however wide it is. Before the first
    // Layout the result is 0.
    return float(layoutHeight) / designHeight;
}

void HeroBox::Layout(std::int32_t width, std::int32_t height)
{
    const Unbaked changing(*this);
    // Compared before the new size is stored, or no change would ever be seen.
    const bool sizeChanged = std::pair(layoutWidth, layoutHeight) != std::pair(width, height);
    layoutWidth = width;
    layoutHeight = height;
    const float scale = LayoutScale();
    portraitWidth = std::int32_t(float(width) / designWidth * designWidth);
    portraitHeight = std::int32_t(scale * 160);
    // The inset is lost on both sides: a portrait 160 high leaves 152 for the picture.
    const std::int32_t innerWidth = portraitWidth - 2 * inset, innerHeight = portraitHeight - 2 * inset;
    heroPortrait->SetPosition({inset, inset});
    heroPortrait->SetSize(float(innerWidth), float(innerHeight), 10);
    if (consoleHeroPortrait)
        consoleHeroPortrait->Layout(innerWidth, innerHeight, scale);
    if (hero)
        ShowLevel(); // its font depends on the screen's width
    // With the same size the other parts stay where they are, but the height of the items and the
    // text of the name can differ, so these are placed again.
    if (!sizeChanged) {
        LayoutEquipment();
        return;
    }

    const std::int32_t buttonHeight = std::int32_t(scale * 50), barHeight = std::int32_t(scale * 28);
    Resize(*background, float(portraitWidth), float(portraitHeight - 1));
    // At scale 1 the portrait is 160 high, the bar starts at 159, overlapping it by one pixel, and
    // the buttons start at 187.
    const auto barY = float(portraitHeight - 1), buttonY = barY + float(barHeight);
    progressBarMouseArea->Sprite().SetAsBox(portraitWidth, barHeight, Color::Clear);
    // The transparent box covers the same area as the bar, to take the pointer for it.
    progressBarMouseArea->SetY(barY);
    progressBar->SetY(barY);
    progressBar->Layout(portraitWidth, barHeight);
    heroPortraitDouble->SetPosition(heroPortrait->Position());
    heroPortraitDouble->SetSize(float(innerWidth), float(innerHeight), 10);
    boxEffects->Layout(innerWidth, innerHeight);
    boxEffects->SetPosition(heroPortrait->Position());

    // The banners are placed from the right edge inwards. The second one is measured from the
    // first, so this order matters.
    magBanner->SetPosition({float(width) - magBanner->GetBounds().width - 6, -3});
    multiPartyBanner->SetPosition({magBanner->X() - multiPartyBanner->GetBounds().width - 6, -3});
    swapIcon->Layout(scale);
    swapIcon->SetPosition({3, 3});

    // The level button gets 130 of 169 parts of the width. The upgrade button takes what remains
    // rather than a share of its own, so rounding down leaves no gap between them.
    const std::int32_t levelUpWidth = std::int32_t(130 / designWidth * float(portraitWidth));
    levelUpButton->Layout(levelUpWidth, buttonHeight, scale);
    levelUpButton->SetY(buttonY);
    upgradeButton->Layout(portraitWidth - levelUpWidth, buttonHeight);
    upgradeButton->SetPosition({float(levelUpWidth), buttonY});

    familiarSlot->CutoutBox().SetNineRect(DefaultNineRect);
    Resize(familiarSlot->CutoutBox(), float(portraitWidth), float(buttonHeight));
    familiarSlot->SaveTrueBounds(portraitWidth, buttonHeight);
    familiarSlot->SetPosition({0, buttonY - 2});
    LayoutFamiliarSlot();
    LayoutEquipment();
    portraitHandler->Layout();
}

void HeroBox::LayoutFamiliarSlot()
{
    // Without the option a familiar keeps its natural size, whatever the size of the box.
    familiarSlot->SetScale(UserOptions::Instance().ScaleActiveFamiliars ? LayoutScale() : 1);
}

// The items stand on the portrait's lower edge, the name above them.
void HeroBox::LayoutEquipment()
{
    const float scale = LayoutScale();
    // The items are laid out before their bounds are read, because everything above them is built
    // on that height. At scale 1 the bottom is at 155, so items 32 high would start at 123.
    equipmentDisplay->Layout(float(portraitWidth - 12), scale * 32, std::trunc(scale * 4));
    const float itemsHeight = equipmentDisplay->GetBounds().height, bottom = float(portraitHeight - 1 - inset);
    equipmentDisplay->SetPosition({6, bottom - itemsHeight});
    nameText->SetTextAreaWidth(float(portraitWidth - 6));
    // The text has to be set, and its width limited, before its height is used to place it above
    // the items.
    ShowNameOrItemLevel();
    nameText->SetPosition({3, equipmentDisplay->Y() - nameText->TextHeight() - 2});

    // The shadow starts at whichever is higher, name or items, and reaches down to the portrait's
    // inner edge.
    const float shadowY = std::min(equipmentDisplay->Y(), nameText->Y());
    equipmentDisplayShadow->Sprite().SetAsBox(
        portraitWidth - 2 * inset, std::int32_t(bottom - shadowY), Color(0, 0, 0, 0.7f), Color::Clear);
    equipmentDisplayShadow->SetPosition({inset, shadowY});
}

// --- Portrait

void HeroBox::SetHeroGraphic(Hero& of, engine::GraphicDef* other)
{
    const Unbaked changing(*this);
    if (!GameSettings::Instance().UseConsolePortraits) {
        // The console portrait is a child of the normal one and would otherwise stay on top of the
        // new graphic.
        if (consoleHeroPortrait)
            consoleHeroPortrait->RemoveFromParent();
        heroPortrait->SetGraphicByID(other ? other->ID : of.Def().PortraitGraphic);
        return;
    }
    // Made once and kept for later heroes. It ignores the pointer, so that the portrait beneath
    // receives it.
    if (!consoleHeroPortrait) {
        consoleHeroPortrait = New<engine::CroppedConsolePortrait>();
        consoleHeroPortrait->SetMouseEnabled(false);
        consoleHeroPortrait->SetMouseChildren(false);
    }
    heroPortrait->Clear();
    heroPortrait->addChild(consoleHeroPortrait);
    consoleHeroPortrait->SetGraphicByID(of.Def().ConsolePortraitGraphic);
    // Before the first Layout there is no size to use; Layout then fits the console portrait
    // itself, since it exists by that time.
    if (layoutWidth > 0)
        consoleHeroPortrait->Layout(portraitWidth - 2 * inset, portraitHeight - 2 * inset, LayoutScale());
}

void HeroBox::PortraitLoaded()
{
    const Unbaked changing(*this);
    // The brighter double needs a loaded graphic, so a hero who was already in the formation gets
    // it only now.
    if (IsInFormation())
        ShowPortraitDouble();
}

void HeroBox::ShowPortraitDouble()
{
    const engine::Drawable& shown = heroPortrait->Contents();
    // Nothing is shown yet if the picture is still loading; PortraitLoaded tries again.
    if (!shown.Loaded() || shown.GraphicID() <= 0)
        return;
    heroPortraitDouble->SetGraphicByID(shown.GraphicID());
    // Directly above the portrait, so it brightens the picture without covering what lies higher,
    // such as banners.
    addChildAt(heroPortraitDouble, getChildIndex(heroPortrait) + 1);
}

void HeroBox::PositionOverlay(engine::Drawable& overlay)
{
    // A graphic that has no size yet counts as 1 by 1, which keeps the division below defined.
    const float width = std::max(overlay.BaseWidth(), 1.f), height = std::max(overlay.BaseHeight(), 1.f);
    float scale = float(layoutWidth - 8) / width;
    if (scale > 1 || scale * height > float(layoutHeight - 8))
        scale = 1;
    overlay.SetScale(scale);
    overlay.SetPosition(heroPortrait->Position() + Vector2{heroPortrait->MaxWidth(), heroPortrait->MaxHeight()} / 2);
}

void HeroBox::PositionFeatUnblockIcon(engine::Drawable& icon)
{
    const float scale = GameSettings::Instance().ScreenHeightScale() * 0.9f;
    icon.SetScale(std::clamp(scale, 0.f, 1.f));
    icon.SetPosition({heroPortrait->X() + heroPortrait->MaxWidth() / 2 - 30 * scale,
        heroPortrait->Y() + heroPortrait->MaxHeight() / 2 + 18 * scale});
}

// Each call with true needs a later one with false, or the count never returns to where it was.
void HeroBox::ProgressAnimates(bool animates)
{
    if (animates)
        IncrementUnbakeableComponents();
    else
        DecrementUnbakeableComponents();
}

void HeroBox::Update(float elapsed)
{
    progressBar->Update(elapsed);
    boxEffects->Update(elapsed);
}

// --- Pointer

void HeroBox::HeroPortraitEnter()
{
    // The delay keeps summaries from flashing up while the pointer merely crosses the row of
    // boxes.
    portraitEnterTimer.Start(summaryDelay, Bind<&HeroBox::ShowSummary>(this));
}

// Highlights the box's hero in the formation.
void HeroBox::ShowSummary()
{
    UIController* const ui = controller->GameScreen().GetUIController();
    // The flag is exchanged last, so it is set only when the summary really opens. A second call
    // while it is open does nothing.
    if (!hero || !ui || std::exchange(summaryShowing, true))
        return;
    ui->ShowHeroSummaryPopUp(*hero, true);
    const bool circlesHidden = UserOptions::Instance().HideFormationCircles && !engine::IsConsole();
    for (FormationSlot* const slot : controller->GetFormation().Slots()) {
        // Slots are matched by the hero's definition, compared by address; the other slots are
        // hidden so that one stands out.
        if (slot->GetHeroDef() != &hero->Def()) {
            slot->HideUI(true);
            continue;
        }
        slot->MouseEnter();
        // The player has turned the circles off, so this one is shown just for the time of the
        // summary.
        if (circlesHidden)
            slot->ShowUI(true);
    }
}

void HeroBox::HeroPortraitExit()
{
    // Stopped first, and in every case, or a summary could still open after the pointer has left.
    portraitEnterTimer.Stop();
    UIController* const ui = controller->GameScreen().GetUIController();
    // If the timer never fired, no slot was touched and there is nothing to undo.
    if (!ui || !std::exchange(summaryShowing, false))
        return;
    ui->HideHeroSummaryPopUp();
    const bool circlesHidden = UserOptions::Instance().HideFormationCircles;
    for (FormationSlot* const slot : controller->GetFormation().Slots()) {
        if (slot->GetHeroDef() == &hero->Def()) {
            slot->MouseExit();
            if (circlesHidden)
                slot->HideUI(true);
        } else if (!circlesHidden && !engine::IsConsole())
            slot->ShowUI(true);
    }
}

void HeroBox::HeroPortraitClicked()
{
    if (!hero)
        return;
    // The dialog is given the middle of the whole box on the screen, not the place of the click.
    const Vector2 middle = ScreenBounds().Center();
    GameDialogs::Instance().ShowHeroInfoPanelDialog(hero, controller, middle.x, middle.y);
}

void HeroBox::HeroPortraitMouseDown()
{
    // Only a hero on the bench who has at least one level and is not blocked can be dragged.
    if (!hero || !hero->Benched() || hero->Level() <= 0 || hero->IsBlocked(&controller->GameInstance()))
        return;
    engine::MouseUpdater& mouse = engine::MouseUpdater::Instance();
    dragStartY = mouse.MousePos.y;
    // Listening to the shared mouse updater instead of the portrait lets the drag go on after the
    // pointer has left the portrait.
    mouse.MouseMove.Add(Bind<&HeroBox::DragMoved>(this));
    mouse.MouseUp.Add(Bind<&HeroBox::EndDragWait>(this));
}

void HeroBox::DragMoved(Vector2 pointer)
{
    // Screen y grows downwards: a press at 600 begins a drag at 574, but not yet at 575. Moving
    // sideways or down never does.
    if (dragStartY - pointer.y <= dragDistance)
        return;
    // The listeners go before the callback, so further movement cannot report the same drag twice.
    EndDragWait();
    OnBeginDragHero(*hero);
}

void HeroBox::EndDragWait()
{
    engine::MouseUpdater& mouse = engine::MouseUpdater::Instance();
    mouse.MouseMove.Remove(Bind<&HeroBox::DragMoved>(this));
    mouse.MouseUp.Remove(Bind<&HeroBox::EndDragWait>(this));
}

}
