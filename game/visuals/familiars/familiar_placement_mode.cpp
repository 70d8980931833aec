/*
 * Puts up and takes down the darkened layer on which familiars are moved, and settles where a
 * dragged one lands. Show records a reason and builds the layer once; Hide drops a reason and
 * takes the layer down when no reason, drag or kept mode holds it. Build borrows nodes that belong
 * to the slots (cutout boxes, borders, the familiars themselves) and TakeDown gives them back, so
 * the two must run in pairs and with the same target. While the layer is up, a slot's cutout box
 * has a parent, and the slots read that as the sign that familiars are being moved. When a drag
 * ends, Drop looks for a receiver by the slots' click regions.
 */
#include "game/visuals/familiars/familiar_placement_mode.h"

#include "base/log.h"
#include "base/scoped.h"
#include "base/text.h"
#include "engine/display/drawable_button.h"
#include "engine/display/drawable_event_dispatcher.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/dialogs/dialog.h"
#include "engine/ui/dialogs/dialog_blocker.h"
#include "engine/ui/dialogs/dialog_manager.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/defs/items/familiar_def.h"
#include "game/dialogs/features/potion_manager_dialog.h"
#include "game/game_text.h"
#include "game/hud/bottombar/bottom_bar.h"
#include "game/hud/bottombar/hero_panel.h"
#include "game/hud/bottombar/inventory_button.h"
#include "game/hud/ui_controller.h"
#include "game/visuals/familiars/familiar.h"
#include "game/visuals/familiars/familiar_slot.h"
#include "game/visuals/familiars/familiar_tip.h"
#include "game/visuals/familiars/slot_frame.h"
#include "game/visuals/familiars/ultimate_bar_familiar_slots.h"

namespace game
{

namespace
{

constexpr std::int32_t HoleLayer = 40;
constexpr float Darkness = 0.4f;
constexpr float LeastHole = 38; // a narrower rest of a seat isn't shown
constexpr Color Red{1, 0, 0, 1};
constexpr const char* Font = "Zhavarr22";

PotionManagerDialog* OpenPotionDialog()
{
    return engine::DialogManager::Instance().GetActiveDialog<PotionManagerDialog>();
}

// Moves the corner by two and keeps the size: {100, 50, 64, 64} becomes {98, 48, 64, 64}.
Rect Around(const Rect& rect)
{
    return {rect.x - 2, rect.y - 2, rect.width, rect.height};
}

// The text gets the middle 80% of the width: in a rect at x 100 that is 260 wide, it starts at 126
// and is 208 wide. TextHeight depends on the width and the text, so both are set before the
// position.
void CenterText(engine::Drawable& node, std::string_view text, const Rect& in)
{
    node.SetTextAreaWidth(0.8f * in.width);
    node.SetText(text, Font, "center");
    node.SetPosition({in.x + 0.1f * in.width, in.y + (in.height - node.TextHeight()) / 2});
}

}

FamiliarPlacementMode::FamiliarPlacementMode(FamiliarDisplay& display)
    : display(display),
      dragLayer(New<engine::Drawable>()),
      darkness(New<engine::DialogBlocker>()),
      leaveButton(New<engine::DrawableButton>("BottomBar_Background")),
      leaveFrame(New<engine::Drawable>()),
      leaveText(New<engine::Drawable>()),
      hideGround(New<engine::Drawable>("BottomBar_Background")),
      hideText(New<engine::Drawable>())
{
    dragLayer->SetName("Familiar Display Drag Layer");
    // The holes lie beneath the darkness and take the clicks, so it must let the pointer through.
    // The frame and the text over the leave button do so for the same reason.
    darkness->SetMouseEnabled(false);
    leaveButton->OnClick = Bind<&FamiliarPlacementMode::Close>(this);
    leaveFrame->SetMouseEnabled(false);
    leaveText->SetMouseEnabled(false);
    hideGround->SetMouseEnabled(false);
    hideText->SetMouseEnabled(false);
    hideText->SetTint(Red);
}

// Asked by Show alone. Hide looks only at the party, so a mode that is up can still come down
// after the last familiar is gone.
bool FamiliarPlacementMode::IsAllowed() const
{
    return display.Party().IsActiveInstance() && !display.GetAllFamiliars().empty() && !engine::IsConsole();
}

// --- Reasons to show it

void FamiliarPlacementMode::Show(FamiliarPlacementType reason, bool keep)
{
    if (!IsAllowed())
        return;
    // Show runs for each new reason, but the flag lets the handler be added once.
    if (!std::exchange(listens, true))
        engine::DialogManager::Instance().DialogOpenOrClosed.Add(
            Bind<&FamiliarPlacementMode::DialogOpenOrClosed>(this));
    const PotionManagerDialog* const potions = OpenPotionDialog();
    // GetPlaces lays things out from the dialog's position, so nothing is built while the dialog
    // is in transition. The reason that was passed in isn't recorded then.
    if (potions && potions->IsTransitioning())
        return TakeDownAtOnce();
    const FamiliarPlacementTarget now
        = potions ? FamiliarPlacementTarget::PotionDialog : FamiliarPlacementTarget::MainUI;
    if (now != target || (keep && !keepShowing)) { // a kept one has a button that leaves it
        // TakeDown goes by target when it detaches the hide slot and tells the dialog, so it must
        // run before target changes. A mode shown for a key that now becomes a kept one passes
        // here too, and is built anew with its leave button.
        if (std::exchange(showing, false))
            TakeDown();
        target = now;
    }
    // A later Show without keep doesn't end a kept mode; that takes Close or TakeDownAtOnce.
    keepShowing |= keep;
    reasons.Add(reason);
    // A second reason only joins the set. With Hotkey and then Drag, the layer is built once and
    // stays until both are hidden.
    if (!std::exchange(showing, true))
        Build();
}

void FamiliarPlacementMode::Hide(FamiliarPlacementType reason)
{
    if (!display.Party().IsActiveInstance())
        return;
    // Leaving the mode outweighs the other reasons, so a key that is still held doesn't keep it
    // up.
    if (reason == FamiliarPlacementType::PlacementMode)
        reasons.Clear();
    else
        reasons.Remove(reason);
    // TakeDown empties the layer that holds the dragged familiar, so a drag keeps the mode up. A
    // Hide in the middle of a drag only drops its reason; the one that ends the drag then finds
    // the set empty and takes the layer down.
    if (keepShowing || dragSlot || !showing || !reasons.IsEmpty())
        return;
    showing = false;
    TakeDown();
}

void FamiliarPlacementMode::Close()
{
    // Must come before Hide, which returns early as long as this is set.
    keepShowing = false;
    Hide(FamiliarPlacementType::PlacementMode);
    display.Party().Events().AvailableHeroesChanged.Remove(Bind<&FamiliarPlacementMode::HeroesChanged>(this));
}

// Familiars that are dragged go back. A kept mode ends: else Escape and clicks would go on serving it unseen.
void FamiliarPlacementMode::TakeDownAtOnce()
{
    // Comes first, so that no slot counts as dragged when TakeDown hands the familiars back to
    // their slots.
    ForceDrop();
    keepShowing = false;
    // Other reasons stay: with the key still held, HotKeyShowing goes on answering true although
    // nothing is shown.
    reasons.Remove(FamiliarPlacementType::PlacementMode);
    // Ending the drag may already have hidden the mode, if Drag was the last reason. showing is
    // false then, and TakeDown doesn't run twice.
    if (std::exchange(showing, false))
        TakeDown();
}

void FamiliarPlacementMode::DialogOpenOrClosed(engine::Dialog& dialog)
{
    // Opening and closing this dialog both change the target that Show would choose, so a layer
    // built for the other one can't stay.
    if (dialog.DialogName() == "PotionManagerDialog"_sym)
        TakeDownAtOnce();
}

void FamiliarPlacementMode::HeroesChanged()
{
    // TakeDownAtOnce leaves this handler subscribed, so the event can arrive when nothing is
    // shown.
    if (keepShowing && showing)
        Rebuild();
}

// showing stays true throughout, so callers see no gap. New positions, sizes and panel edges are
// read in Build.
void FamiliarPlacementMode::Rebuild()
{
    TakeDown();
    Build();
}

// --- Building it

FamiliarPlacementMode::Places FamiliarPlacementMode::GetPlaces() const
{
    if (target == FamiliarPlacementTarget::PotionDialog) {
        const PotionManagerDialog* const potions = OpenPotionDialog();
        // Without a dialog the places are empty; the null hide slot makes ShowHideSlot do nothing.
        if (!potions)
            return {};
        const Vector2 at = potions->Position();
        const float height = PotionManagerDialog::FixedHeight() - 8;
        const float leaveX = std::trunc(at.x) + 860;
        const float width = float(engine::EngineSettings::Instance().ScreenWidth);
        // The two areas fill the room beside the dialog. With the dialog at x 400.5 on a screen
        // 1920 wide, the leave area runs from 1260 to 1890, and the hide area from 30 to 370.5,
        // which is 30 short of the dialog.
        return {.leave = {leaveX, at.y, width - leaveX - 30, height},
            .hideSlot = &potions->HideSlot(),
            .hide = {30, at.y, at.x - 60, height}};
    }
    const float scale = display.GameController().GameScreen().PlayAreaScale();
    // The corner follows the scale of the play area, but the size doesn't: at scale 1.5 the button
    // stands at 202.5, 510 and is still 260 wide.
    Places places{.leave = {135 * scale, 340 * scale, 260, 200.2f}};
    if (UIController* interface = display.GameController().GameScreen().GetUIController())
        places.hideSlot = interface->GetInventoryButton().HideFamiliarSlot();
    if (places.hideSlot)
        places.hide = {float(places.hideSlot->ScreenX()) - 2, float(places.hideSlot->ScreenY()) - 2, 34, 34};
    return places;
}

std::optional<std::pair<float, float>> FamiliarPlacementMode::PanelSpan() const
{
    // Without an interface there is no hero panel and so no span.
    UIController* const interface = display.GameController().GameScreen().GetUIController();
    if (!interface)
        return {};
    const Rect bounds = interface->GetBottomBar().GetHeroPanel().PanelMask().ScreenBounds();
    return std::pair(bounds.x, bounds.x + bounds.width);
}

void FamiliarPlacementMode::Build()
{
    PotionManagerDialog* const potions = target == FamiliarPlacementTarget::PotionDialog ? OpenPotionDialog() : nullptr;
    if (potions) {
        engine::DialogManager::Instance().DialogOverLayer()->addChild(dragLayer);
        potions->ShowFamiliarHideSlot();
    } else
        display.addChildAt(dragLayer, 0);
    darkness->DrawFullScreen();
    darkness->SetAlpha(Darkness);
    // The darkness goes in before the rest: holes are inserted beneath it at index 0, while
    // frames, familiars and texts are appended above it. ShowHideSlot also looks up its index.
    dragLayer->addChild(darkness);

    // Without a panel both edges are 0. What is left of a seat is then at most 0 wide, less than
    // LeastHole, so seats get no hole.
    const auto [left, right] = PanelSpan().value_or(std::pair(0.0f, 0.0f));
    // The holes are placed once, at the seats' present screen positions; a scrolled panel would
    // slide away from under them. TakeDown turns scrolling on again.
    if (UIController* interface = display.GameController().GameScreen().GetUIController())
        interface->GetBottomBar().GetHeroPanel().DisableScrollPane();
    const Places places = GetPlaces();
    if (keepShowing)
        ShowLeaveButton(places.leave);
    for (FamiliarSlot* slot : display.AllSlots())
        if (IsInReach(*slot))
            ShowSlot(*slot, left, right);
    ShowHideSlot(places);
    ShowUltimates();
}

// Rows of potions scroll: those out of view aren't on the screen.
bool FamiliarPlacementMode::IsInReach(const FamiliarSlot& slot) const
{
    // Drop uses the same test as Build, so a slot of the other target, or one without a type,
    // neither gets a hole nor receives a familiar.
    return slot.DropTarget == target && slot.GetAssignmentType() != AssignmentType::None
        && (target != FamiliarPlacementTarget::PotionDialog || slot.AttachedToRoot());
}

void FamiliarPlacementMode::CutOut(engine::Drawable& hole)
{
    // The slot listens on this box for presses and for the pointer entering and leaving. TakeDown
    // switches the mouse off again.
    hole.SetMouseEnabled(true);
    dragLayer->addChildAt(&hole, 0); // before the darkness: a mask only acts on what is drawn after it
    hole.SetMask(HoleLayer);
    darkness->SetMaskedBy(&hole, engine::MaskType::Cutout);
}

void FamiliarPlacementMode::Frame(FamiliarSlot& slot, Vector2 at)
{
    // Takes the size from the hole, so the hole must have its final size by now.
    const engine::Drawable& hole = slot.CutoutBox();
    DrawSlotFrame(slot.Border(), Around({at.x, at.y, hole.Width(), hole.Height()}));
    dragLayer->addChild(&slot.Border());
}

// A seat is cut off at the edges of the hero panel.
void FamiliarPlacementMode::ShowSlot(FamiliarSlot& slot, float left, float right)
{
    Vector2 at{float(slot.ScreenX()), float(slot.ScreenY())};
    const bool seat = slot.GetAssignmentType() == AssignmentType::Seat;
    // A slot that takes no drops gets no hole or frame, but its familiar is still lifted above the
    // darkness.
    if (slot.Dropable) {
        engine::Drawable& hole = slot.CutoutBox();
        bool shows = true;
        if (seat) {
            const Vector2 size = slot.TrueSize();
            // A seat at x 100 that is 80 wide, in a panel that starts at 130, keeps 130 to 180: 50
            // is at least LeastHole, so it shows, with its hole at 130. If the panel started at
            // 150, only 30 would be left and it wouldn't show.
            const float from = std::max(at.x, left);
            const float to = std::min(at.x + size.x, right);
            shows = to - from >= LeastHole;
            // For a seat wholly outside the panel, to lies left of from; the lower bound keeps the
            // width positive.
            hole.SetWidth(std::max(1.0f, to - from - SlotFrameThickness));
            hole.SetHeight(size.y);
            at.x = from;
        }
        if (shows) {
            CutOut(hole);
            hole.SetPosition(at);
            Frame(slot, at);
        }
        slot.EnlargeClickRegion();
    }
    // Comes after the hole is sized, because the familiar's offset is worked out from the cutout
    // box's height.
    LiftFamiliar(slot);
    // On the drag layer the panel's mask no longer clips the familiar, so one beyond the panel's
    // edges is taken off. Init puts it back on its slot in TakeDown.
    if (Familiar* familiar = slot.GetFamiliar(); familiar && seat && (familiar->X() < left || familiar->X() > right))
        familiar->RemoveFromParent();
}

void FamiliarPlacementMode::LiftFamiliar(FamiliarSlot& slot)
{
    if (!slot.GetFamiliar())
        return;
    // The familiar leaves its slot for the layer and no longer moves with it. Its base is
    // therefore the slot's screen position, where Init uses zero, and Update has to repeat this.
    dragLayer->addChild(slot.GetFamiliar());
    slot.UpdateFamiliarPosition({float(slot.ScreenX()), float(slot.ScreenY())});
}

void FamiliarPlacementMode::ShowHideSlot(const Places& places)
{
    // Kept for Drop, which tests it as a receiver, and for TakeDown, which detaches its parts.
    hideSlot = places.hideSlot;
    if (!hideSlot)
        return;
    engine::Drawable& hole = hideSlot->CutoutBox();
    hole.SetNineRect(engine::Drawable::DefaultNineRect);
    hole.SetWidth(places.hide.width);
    hole.SetHeight(places.hide.height);
    CutOut(hole);
    hole.SetPosition({places.hide.x, places.hide.y});
    Frame(*hideSlot, {places.hide.x, places.hide.y});
    hideSlot->Border().SetTint(Red);
    hideSlot->ClickRegion().SetX(-20);
    // On the main screen the slot stays where it is and only its hole and border are borrowed. For
    // the dialog, the slot itself goes onto the layer as well, and TakeDown removes it for that
    // target.
    if (target != FamiliarPlacementTarget::PotionDialog)
        return;
    hideGround->SetNineRect(engine::Drawable::DefaultNineRect);
    hideGround->SetWidth(places.hide.width);
    hideGround->SetHeight(places.hide.height);
    hideGround->SetPosition({places.hide.x, places.hide.y});
    // Directly above the darkness, which keeps the ground beneath the frame and the familiars that
    // were added before it.
    dragLayer->addChildAt(hideGround, dragLayer->getChildIndex(darkness) + 1);
    // In a kept mode or with the key held, a press on the hide slot takes all familiars off. In a
    // mere drag the pointer is busy, so the text speaks of dragging.
    CenterText(*hideText,
        keepShowing || HotKeyShowing() ? Text("hide_familiar_slot_text"_sym, "Tap Here Remove To All")
                                       : Text("hide_familiar_slot_drag_text"_sym, "Drag Here To Remove"),
        places.hide);
    dragLayer->addChild(hideText);
    hideSlot->SetPosition({places.hide.x, places.hide.y});
    hideSlot->SetClickRegionSize(places.hide.width, places.hide.height);
    dragLayer->addChild(hideSlot);
}

void FamiliarPlacementMode::ShowLeaveButton(const Rect& at)
{
    leaveButton->SetWidth(at.width);
    leaveButton->SetHeight(at.height);
    leaveButton->SetPosition({at.x, at.y});
    dragLayer->addChild(leaveButton);
    DrawSlotFrame(*leaveFrame, at);
    dragLayer->addChild(leaveFrame);
    CenterText(*leaveText, Text("leave_place_familiar_mode"_sym, "Tap Here to Leave Place Familiar Mode"), at);
    dragLayer->addChild(leaveText);
    if (target != FamiliarPlacementTarget::MainUI)
        return;
    ActiveCampaignEventDispatcher& events = display.Party().Events();
    // Each Build of a kept mode on the main screen comes through here; removing first leaves one
    // subscription however often it is rebuilt.
    events.AvailableHeroesChanged.Remove(Bind<&FamiliarPlacementMode::HeroesChanged>(this));
    events.AvailableHeroesChanged.Add(Bind<&FamiliarPlacementMode::HeroesChanged>(this));
}

void FamiliarPlacementMode::ShowUltimates()
{
    UltimateBarFamiliarSlots* const group = display.UltimateSlots();
    // The ultimates share one hole for the whole group, on the main screen only. A border of 10 or
    // less in width isn't framed.
    if (!group || !group->Enabled || target != FamiliarPlacementTarget::MainUI || group->Border().Width() <= 10)
        return;
    const Vector2 at{float(group->ScreenX()), float(group->ScreenY())};
    CutOut(group->CutoutBox());
    // The hole sits inside the border by the thickness of the frame, while the border takes the
    // group's own corner.
    group->CutoutBox().SetPosition({at.x + SlotFrameThickness, at.y + SlotFrameThickness});
    group->Border().SetPosition(at);
    dragLayer->addChild(&group->Border());
    group->UpdateText();
}

void FamiliarPlacementMode::DrawUltimateSlots()
{
    if (!showing)
        return;
    for (FamiliarSlot* slot : display.GetAllFamiliarSlotsByType(AssignmentType::UltimateSpecific)) {
        // Detached first, so that a slot which no longer takes a drop loses its hole and frame
        // instead of keeping the old ones.
        slot->Border().RemoveFromParent();
        slot->CutoutBox().RemoveFromParent();
        // The panel's edges matter for seats alone, so zeros do for these slots.
        if (slot->Dropable && slot->DropTarget == target)
            ShowSlot(*slot, 0, 0);
    }
    ShowUltimates();
}

void FamiliarPlacementMode::TakeDown()
{
    if (UIController* interface = display.GameController().GameScreen().GetUIController())
        interface->GetBottomBar().GetHeroPanel().EnableScrollPane();
    HideTip();
    // Detaching the box also tells the slot that moving is over: from then on, a press on it may
    // start a drag.
    const auto remove = [](FamiliarSlot& slot) {
        slot.CutoutBox().SetMouseEnabled(false);
        slot.CutoutBox().RemoveFromParent();
        slot.Border().RemoveFromParent();
    };
    for (FamiliarSlot* slot : display.AllSlots()) {
        slot->CropClickRegion();
        remove(*slot);
        // Init would pull a dragged familiar out of the player's hand and back to its slot. For
        // the others, Init with the familiar they already hold returns it to the slot at its usual
        // place, and restarts its click timer.
        if (Familiar* familiar = slot->GetFamiliar(); familiar && slot != dragSlot) {
            familiar->SetAlpha(1);
            slot->Init(familiar, true);
        }
    }
    if (hideSlot) {
        remove(*hideSlot);
        if (target == FamiliarPlacementTarget::PotionDialog)
            hideSlot->RemoveFromParent();
    }
    hideSlot = nullptr;
    darkness->ClearMasked();
    dragLayer->RemoveAllChildren();
    dragLayer->RemoveFromParent();
    // Looked up again rather than remembered, since the dialog may have closed since Build.
    if (target == FamiliarPlacementTarget::PotionDialog)
        if (PotionManagerDialog* potions = OpenPotionDialog())
            potions->CancelFamiliarHideSlot();
}

void FamiliarPlacementMode::Update()
{
    // The flag is used up even when nothing is shown, as the next Build reads fresh positions
    // anyway.
    const bool rebuilds = std::exchange(isMisplaced, false);
    if (!showing)
        return;
    if (rebuilds)
        Rebuild();
    // Slots can move while their familiars lie on the layer. One that is dragged follows the
    // pointer instead, and one without the layer as parent is placed by its slot.
    for (FamiliarSlot* slot : display.AllSlots())
        if (slot->GetFamiliar() && !slot->IsDragging() && slot->DropTarget == target
            && slot->GetFamiliar()->Parent() == dragLayer)
            slot->UpdateFamiliarPosition({float(slot->ScreenX()), float(slot->ScreenY())});
}

// --- Dragging

void FamiliarPlacementMode::BeginDrag(FamiliarDef& def)
{
    if (!display.Party().IsActiveInstance() || engine::IsConsole())
        return;
    Familiar* const familiar = display.GetFamiliarByID(def.ID);
    if (!familiar)
        return base::Log::Warning(base::Concat("Attempting to drag familiar with id: ", def.ID, ", key not found!"));
    // A drag starts from a slot, so a familiar that has none stays where it is. Init first brings
    // it back to the slot from wherever it is drawn.
    if (FamiliarSlot* slot = display.GetSlot(*familiar)) {
        slot->Init(familiar, true);
        slot->BeginDrag();
    }
}

bool FamiliarPlacementMode::Drop(FamiliarSlot& from, Vector2 place)
{
    // Cleared before anything moves, so that a TakeDown from here on treats this slot like the
    // others.
    dragSlot = nullptr;
    if (forceDrop || !from.GetFamiliar())
        return false;
    // The slot's own region is tested before the others, so where regions overlap, a plain click
    // doesn't become a swap with a neighbour.
    if (from.AttachedToRoot() && from.OverClickRegion(place)) // a click, or it was put back
        return false;
    // The first match in the order of AllSlots wins. Swap sends a familiar that was there to the
    // slot the drag came from.
    for (FamiliarSlot* slot : display.AllSlots())
        if (slot != &from && slot->Dropable && IsInReach(*slot) && slot->OverClickRegion(place)) {
            slot->Swap(from);
            return true;
        }
    if (hideSlot && hideSlot->OverClickRegion(place))
        display.PlaceInEmptySlot(*from.GetFamiliar());
    else if (UltimateBarFamiliarSlots* group = display.UltimateSlots();
        group && group->Enabled && group->OverClickRegion(place))
        group->Swap(from);
    // Also reached after the hide slot or the ultimates took the familiar. EndDrag then runs Init
    // with whatever the slot holds by that time, not with the familiar the drag began with.
    return false;
}

void FamiliarPlacementMode::ForceDrop()
{
    if (!dragSlot)
        return;
    // Holds for this call only. Drop sees it and returns before it looks at the place, so the
    // empty place passed below is never used.
    const base::Scoped cancelled(forceDrop, true);
    dragSlot->EndDrag({});
}

// --- The tip

void FamiliarPlacementMode::ShowTip(FamiliarSlot& slot, std::int32_t count)
{
    if (!showing)
        return;
    if (!tip)
        tip = New<FamiliarTip>();
    // The caller's count is replaced here; MouseOver, for one, passes -1.
    if (slot.GetAssignmentType() == AssignmentType::Clicks)
        count = display.NumClickers();
    tip->UpdateText(slot, count);
    tip->Layout();
    dragLayer->addChild(tip);
    // Slots of this type have their hole in the group's box, so the tip points there.
    const UltimateBarFamiliarSlots* const group
        = slot.GetAssignmentType() == AssignmentType::Ultimates ? display.UltimateSlots() : nullptr;
    tip->PointAt((group ? group->CutoutBox() : slot.CutoutBox()).ScreenBounds());
}

void FamiliarPlacementMode::HideTip()
{
    // Only detached: the object is kept and used again by the next ShowTip.
    if (tip)
        tip->RemoveFromParent();
}

void FamiliarPlacementMode::UpdateTip(FamiliarSlot& slot, std::int32_t count)
{
    if (tip)
        tip->UpdateText(slot, count);
}

}
