/*
 * Draws one familiar as a tile and turns pointer events on it into a drag, a purchase offer, a
 * recall or an unassignment. What happens depends on the same few questions throughout: is it
 * owned, is it assigned, and is that in another party. Show answers them for the pictures and runs
 * again whenever the assignment changes; the tooltip, Pressed and Clicked ask afresh each time.
 * Press and click share the work: an unassigned familiar is dragged from the press on, while an
 * assigned one waits to see whether the pointer moves. The popup supplies the current party and
 * carries out the drag.
 */
#include "game/hud/notices/familiar_popup_familiar_item2.h"

#include "base/text.h"
#include "engine/display/drawable_event_dispatcher.h"
#include "engine/display/mouse_updater.h"
#include "engine/ui/dialogs/dialog_manager.h"
#include "engine/ui/kit.h"
#include "game/app/game_settings.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/items/familiar_def.h"
#include "game/defs/items/familiar_skin_def.h"
#include "game/dialogs/game_dialogs.h"
#include "game/game_text.h"
#include "game/hud/notices/familiar_popup2.h"
#include "game/user/account/user_data.h"
#include "game/user/features/user_familiar_handler.h"
#include "game/user/party/user_instance_data.h"
#include "game/visuals/familiars/familiar_display.h"
#include "game/visuals/familiars/familiar_task.h"
#include "game/widgets/colored_game_tool_tip.h"
#include "game/widgets/tool_tip_data.h"
#include "game/widgets/ui_constants.h"

namespace game
{

namespace
{

constexpr float inset = 6, markPart = 0.35f, swapTime = 0.1f, swapScale = 0.8f;
constexpr Color yellow{1, 0.92156863f, 0.015686275f, 1}, red = UIConstants::RedText;
constexpr std::int32_t toolTipDistance = 25;

bool WorksElsewhere(const FamiliarDef& familiar, const QuellaneGameInstance& party)
{
    // A negative slot means that this party doesn't have the familiar. Without the first test an
    // idle one would count as being elsewhere.
    return familiar.IsAssigned() && familiar.GetInstanceAssignmentSlot(party.GameInstanceId()) < 0;
}

// The other party goes back to where it last was for certain: it may have come further with the familiar's help.
void Recall(FamiliarDef& familiar)
{
    // The party has to be looked up while the familiar is still assigned to it, so before the
    // reset. Without data for that party, the familiar is reset all the same.
    if (UserInstanceData* const other = UserData::Instance().GetInstanceData(familiar.GetAssignedInstance()))
        other->StopAndRedoProgress(true);
    familiar.FastReset();
}

}

FamiliarPopupFamiliarItem2::FamiliarPopupFamiliarItem2(FamiliarPopup2& popup, FamiliarDef& def, float size)
    : popup(popup),
      def(&def),
      background(engine::AddPanel(*this, "UI_Inventory_ItemBox", {0, 0, size, size})),
      familiar(engine::AddIcon(*this, "", {size, size}))
{
    // For a tile of 86 the marks are 30.1 wide and start at 86 - 30.1 - 6 = 49.9, which leaves the
    // inset of 6 at the edge.
    const float mark = size * markPart, low = size - mark - inset;
    task = engine::AddIcon(*this, "UI_FamiliarTypeIcon", {mark, mark}, {inset, low});
    otherParty = engine::AddIcon(*this, "Icon_Circle_MultiParty", {mark, mark}, {low, low});
    lock = engine::AddGraphic(*this, "Icon_UI_Lock");
    lock->SetPosition({size - inset - lock->Width(), size - inset - lock->Height()});
    // Added after the pictures so that it covers them and takes their pointer events. The swap
    // icon comes later still, lies on top of it and has its own listeners.
    clickRegion = engine::AddBox(*this, {0, 0, size, size}, Color::Clear);
    clickRegion->Events().MouseDown.Add(Bind<&FamiliarPopupFamiliarItem2::Pressed>(this));
    clickRegion->Events().MouseUp.Add(Bind<&FamiliarPopupFamiliarItem2::Released>(this));
    clickRegion->Events().MouseClick.Add(Bind<&FamiliarPopupFamiliarItem2::Clicked>(this));
    clickRegion->Events().MouseEnter.Add(Bind<&FamiliarPopupFamiliarItem2::ShowToolTip>(this));
    clickRegion->Events().MouseExit.Add(Bind<&FamiliarPopupFamiliarItem2::HideToolTip>(this));
    swapIcon = engine::AddGraphic(*this, "BottomBar_SwapIcon");
    swapIcon->SetScale(swapScale);
    swapIcon->SetPosition(Vector2{inset, inset} + swapIcon->Size() / 2); // its own place is its middle
    swapIcon->Events().MouseEnter.Add(Bind<&FamiliarPopupFamiliarItem2::SwapEntered>(this));
    swapIcon->Events().MouseExit.Add(Bind<&FamiliarPopupFamiliarItem2::SwapLeft>(this));
    swapIcon->Events().MouseClick.Add(Bind<&FamiliarPopupFamiliarItem2::ShowSkinPanel>(this));
    def.AssignmentChanged.Add(Bind<&FamiliarPopupFamiliarItem2::Show>(this));
    // Comes last because Show touches the children made above, down to the swap icon.
    Show();
}

bool FamiliarPopupFamiliarItem2::IsElsewhere() const
{
    return WorksElsewhere(*def, popup.Party());
}

void FamiliarPopupFamiliarItem2::Show()
{
    ShowSkin();
    const bool isOwned = def->IsOwned();
    task->SetVisible(def->IsAssigned());
    task->SetGraphicByName("UI_FamiliarTypeIcon", FamiliarDef::GetIconFrame(def->Assignment));
    lock->SetVisible(!isOwned);
    // The lock sits in the same corner but needs an unowned familiar and this mark an owned one,
    // so they never show together.
    otherParty->SetVisible(isOwned && IsElsewhere());
    familiar->SetGreyscale(!isOwned || IsElsewhere());
    swapIcon->SetVisible(isOwned && !UserData::Instance().FamiliarHandler().GetAvailableSkins(def->ID).empty());
}

void FamiliarPopupFamiliarItem2::ShowSkin()
{
    // Kept apart from Show because the skin dialog gets it as its callback, and a new skin changes
    // nothing else on the tile.
    familiar->SetGraphicByID(def->LooksID());
}

// --- Tooltip

void FamiliarPopupFamiliarItem2::ShowToolTip()
{
    std::string extra;
    const bool isElsewhere = def->IsOwned() && IsElsewhere();
    // The order of the cases matters. Being elsewhere is tested before being assigned, so the slot
    // passed to FamiliarTask is 0 or more. An owned familiar without a task gets no extra line,
    // nor does an unowned one that neither gems nor a pack can buy.
    if (isElsewhere) {
        extra = game::Text("assigned_to_another_party"_sym, "Assigned to another party");
        if (GameSettings::Instance().UseFamiliarFastRecall)
            extra += base::Concat('\n', game::Text("click_to_recall_familiar"_sym, "Click to Recall to this party"));
    } else if (!def->IsOwned()) {
        if (def->IsGemPurchase())
            extra = game::Text("click_to_purchase"_sym, "Click to Purchase");
        else if (def->IsPremiumPurchase())
            extra = game::Text("click_to_see_pack"_sym, "Click to see Premium Pack");
    } else if (def->IsAssigned())
        extra = base::Concat(game::Text("current_assignment"_sym, "Current assignment"), ": ",
            FamiliarTask(
                def->Assignment, def->GetInstanceAssignmentSlot(popup.Party().GameInstanceId()), popup.Party()),
            '\n', game::Text("click_to_unassign"_sym, "Click to Unassign"));
    ToolTipData data(popup.Party().Controller());
    data.BuildFrom(*def, extra, isElsewhere ? red : yellow);
    if (!toolTip)
        toolTip = New<ColoredGameToolTip>();
    toolTip->Init(data, {.textAlignment = "center"});
    toolTip->SetBackground("BGThin");
    toolTip->SetArrow(true, "ToolTip_AboveArrow");
    toolTip->SetGarnishes(true, true);
    toolTip->Show(*engine::DialogManager::Instance().TooltipLayer(), clickRegion->ScreenBounds(),
        ToolTipPosition::Above, toolTipDistance);
}

void FamiliarPopupFamiliarItem2::HideToolTip()
{
    // A tile that the pointer never entered has no tooltip, yet the carousel calls this for it too
    // when it takes the tile back.
    if (toolTip)
        toolTip->Hide();
}

// --- Dragging. One that works goes along with the first move only, since a click sends it home.

void FamiliarPopupFamiliarItem2::Pressed()
{
    // Neither kind can be dragged; Clicked offers a purchase or a recall for them.
    if (!def->IsOwned() || IsElsewhere())
        return;
    if (!def->IsAssigned())
        return popup.BeginDrag(*def);
    // The exchange adds the listener only when the tile wasn't pressed yet, so repeated presses
    // don't register it twice.
    if (!std::exchange(pressed, true))
        engine::MouseUpdater::Instance().MouseMove.Add(Bind<&FamiliarPopupFamiliarItem2::PointerMoved>(this));
}

void FamiliarPopupFamiliarItem2::Released()
{
    // Does nothing unless a move is still awaited, so the real release after a drag has begun is
    // harmless.
    if (std::exchange(pressed, false))
        engine::MouseUpdater::Instance().MouseMove.Remove(Bind<&FamiliarPopupFamiliarItem2::PointerMoved>(this));
}

void FamiliarPopupFamiliarItem2::PointerMoved()
{
    if (!pressed)
        return;
    // Ends the waiting first, so that one press starts at most one drag and later moves are left
    // to the popup.
    Released();
    popup.BeginDrag(*def);
}

// --- Clicks

void FamiliarPopupFamiliarItem2::Clicked()
{
    // An owned familiar without a task falls through all the cases: its press has already begun a
    // drag.
    if (!def->IsOwned())
        GameDialogs::Instance().OfferFamiliar(*def, *popup.Party().Controller(), familiar->ScreenBounds().Center());
    else if (IsElsewhere())
        AskToRecall();
    else if (def->IsAssigned())
        TakeFromItsPlace();
}

void FamiliarPopupFamiliarItem2::TakeFromItsPlace()
{
    popup.Party().Controller()->GetFamiliarDisplay().PlaceInEmptySlot(*def, false);
    // The pointer is still on the tile, so the text is built again; the old one would go on naming
    // the task.
    ShowToolTip();
}

void FamiliarPopupFamiliarItem2::AskToRecall()
{
    // The same setting decides whether the tooltip mentions recalling, so a click does nothing
    // when the text promises nothing.
    if (!GameSettings::Instance().UseFamiliarFastRecall)
        return;
    GameDialogs::Instance().Ask(
        game::Text("do_you_want_to_recall"_sym,
            "$heroName is in a different Adventuring Party! Do you want to find them and recall them to this Party?",
            {{"$heroName", def->Name}}),
        // Not this tile: they are made anew when a familiar is unlocked.
        Bind(&popup, [&owner = popup, wanted = def] {
            // Asked again because the answer comes later: by then the familiar may be idle or
            // already in this party, and the reset would take it from its new place.
            if (WorksElsewhere(*wanted, owner.Party()))
                Recall(*wanted);
        }));
}

// --- Skins

void FamiliarPopupFamiliarItem2::ShowSkinPanel()
{
    GameDialogs::Instance().ShowFamiliarSkinSelectorDialog(UserData::Instance().FamiliarHandler(), *def,
        popup.Party().Controller(), Bind<&FamiliarPopupFamiliarItem2::ShowSkin>(this));
}

void FamiliarPopupFamiliarItem2::ScaleSwapIcon(float to)
{
    // Starts from the present scale, so a pointer that leaves halfway through the growth makes the
    // icon shrink from there without a jump. ScaleX can stand for both axes because SetScale sets
    // them alike.
    swapTween.Init(Bind<&engine::Drawable::SetScale>(swapIcon.Get()), engine::SimpleTween::EaseLinear,
        swapIcon->ScaleX(), to, swapTime);
}

}
