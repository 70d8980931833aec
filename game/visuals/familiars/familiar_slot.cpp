/*
 * Holds at most one familiar per slot, lets it act on a timer, and lets the player click it or
 * drag it away. Familiars come and go through Init, which keeps subscription, parent, assignment,
 * click region and timer in step; Swap, AssignmentChanged and EndDrag all rely on it. The
 * familiar's def announces changes of its assignment, and a slot that finds its familiar assigned
 * elsewhere empties itself. Update counts the timer down and hands over to Act, which chooses by
 * the slot's type. A press leads through BeginDrag and the mouse handlers to EndDrag, where the
 * display decides whether another slot takes the familiar. Moves are noted in one bounded log that
 * the slots share.
 */
#include "game/visuals/familiars/familiar_slot.h"

#include "base/clock.h"
#include "base/text.h"
#include "engine/display/drawable_event_dispatcher.h"
#include "engine/display/mouse_updater.h"
#include "engine/display/sprite/simple_sprite.h"
#include "engine/ui/dialogs/dialog_manager.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area.h"
#include "game/battle/area_types.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/defs/items/familiar_def.h"
#include "game/hud/bottombar/bottom_bar.h"
#include "game/hud/bottombar/hero_panel.h"
#include "game/hud/ui_controller.h"
#include "game/server/server_requests.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/user/party/user_instance_hero_handler.h"
#include "game/visuals/background/distraction_controller.h"
#include "game/visuals/drops/goober_manager.h"
#include "game/visuals/familiars/familiar.h"
#include "game/visuals/familiars/familiar_display.h"

#include <deque>

namespace game
{

namespace
{

constexpr float FamiliarX = 30;
constexpr float BuffScale = 0.6f; // of a familiar at a single potion
constexpr float BuffX = 7;
constexpr std::int32_t ClickersForDrops = 3;
constexpr std::int32_t ClickersForSacks = 5;
constexpr std::int32_t ClickersForDistractions = 6;
constexpr std::size_t MostLogLines = 2000;

// The text that ReportFamiliarsDebug sends.
class MoveLog : public base::Object, public base::Singleton<MoveLog>
{
public:
    std::deque<std::string> Lines;
};

// A familiar with ID 12, assignment 3, slot 4 in party 1 and slot 0 in party 2 reads
// "12(3,1:4,2:0)"; none at all reads "-1".
std::string Described(const Familiar* familiar)
{
    if (!familiar)
        return "-1";
    const FamiliarDef& def = familiar->Def();
    std::string slots;
    for (const auto& [party, slot] : def.AssignmentSlots)
        slots += base::Concat(slots.empty() ? "" : ",", party, ":", slot);
    return base::Concat(def.ID, "(", std::int32_t(def.Assignment), ",", slots, ")");
}

}

FamiliarSlot::FamiliarSlot(FamiliarDisplay& display)
    : DropTarget(FamiliarPlacementTarget::MainUI),
      display(display),
      clickRegion(New<engine::Drawable>()),
      cutoutBox(New<engine::Drawable>("BottomBar_Background")),
      border(New<engine::Drawable>())
{
    clickRegion->SetName("Familiar Click Region");
    // Unseen, but it is what takes the pointer for the familiar. Init switches its mouse on only
    // while the slot is filled.
    clickRegion->SetAlpha(0);
    clickRegion->SetMouseEnabled(false);
    addChild(clickRegion);
    SetClickRegionSize(Size, Size + 32);
    clickRegion->SetPosition({0, -40});
    border->SetName("Familiar Slot Border Mesh");
    border->SetMouseEnabled(false);
    clickRegion->Events().MouseDown.Add(Bind<&FamiliarSlot::MouseDown>(this));
    // Both boxes lead to the same handler, which tells the cases apart by whether the cutout box
    // has a parent. Tips come from the cutout box alone, so they appear only while familiars are
    // moved.
    cutoutBox->Events().MouseDown.Add(Bind<&FamiliarSlot::MouseDown>(this));
    cutoutBox->Events().MouseEnter.Add(Bind<&FamiliarSlot::MouseOver>(this));
    cutoutBox->Events().MouseExit.Add(Bind<&FamiliarSlot::MouseOff>(this));
}

void FamiliarSlot::SetAssignment(AssignmentType newType, std::int32_t slot, Callback<bool()> newClickFunction)
{
    // Everything is set before the display looks for a familiar that belongs here, because the
    // Init of such a familiar reads type, number and scale.
    type = newType;
    number = slot;
    familiarScale = type == AssignmentType::BuffSpecific ? BuffScale : 1;
    clickFunction = std::move(newClickFunction);
    display.MatchFamiliarToSlot(*this);
    ResetClickTimer();
}

Hero* FamiliarSlot::GetAssignedHero() const
{
    // The number means a seat only for this type; the others have no hero.
    return type == AssignmentType::Seat ? display.Party().HeroHandler().GetHeroInSeat(number) : nullptr;
}

// --- Its familiar

void FamiliarSlot::Init(Familiar* to, bool fireChangedEvent)
{
    Familiar* const before = familiar;
    if (before) {
        // Unsubscribed before SetAssignment can fire below, so this slot doesn't react to its own
        // change. Init with the same familiar subscribes it again further down.
        before->Def().AssignmentChanged.Remove(Bind<&FamiliarSlot::AssignmentChanged>(this));
        DecrementUnbakeableComponents();
        // The familiar may already hang elsewhere. In Swap, the receiving slot has made it its
        // child before the source lets go, and removing it then would take it off its new slot.
        if (before->Parent() == this)
            before->RemoveFromParent();
    }
    // Reads the old familiar from the member, so it must run before the assignment below.
    LogMove(to);
    familiar = to;
    if (familiar) {
        familiar->SetScale(familiarScale);
        // The click region takes the pointer for it.
        familiar->SetMouseEnabled(false);
        familiar->SetMouseChildren(false);
        addChild(familiar);
        UpdateFamiliarPosition({});
        familiar->SetCurrentSlot(this);
        IncrementUnbakeableComponents();
        FamiliarDef& def = familiar->Def();
        if (!def.SetAssignment(type, number, display.Party().GameInstanceId(), fireChangedEvent)) {
            // Runs this method a second time, nested, which clears the member and the
            // subscription. The reference to the def is still used afterwards, to announce that
            // nothing came of the move.
            Init(nullptr, true); // the familiar belongs to another party
            def.CallAssignmentChanged();
        }
        display.GetUserData().EventDispatcher().FireFamiliarAssignmentChanged(def);
        // The nested Init above may have emptied the slot, and then there is nothing to listen to.
        if (familiar)
            def.AssignmentChanged.Add(Bind<&FamiliarSlot::AssignmentChanged>(this));
    }
    // An empty slot can't be pressed here; while familiars are moved, its cutout box takes the
    // press instead.
    clickRegion->SetMouseEnabled(familiar);
    if (familiar != before)
        OnFamiliarChanged(familiar);
    PlaceClickRegion();
    ResetClickTimer();
    // Keeps familiars that are placed together from acting in step. No random number: parties with an interface place
    // them more often, and must draw the same numbers in battle.
    constexpr float goldenRatio = 0.618034f;
    // Only the first wait is shortened, since Update restarts with the full time. Seat 1 first
    // acts after 0.618 and seat 2 after 0.236, while slot 0, or a negative number, acts at the
    // next update. An infinite timer is left alone: times zero it would be NaN, which fails the
    // test for being above 0, and the familiar would act.
    if (std::isfinite(clickTimer))
        clickTimer *= std::fmod(goldenRatio * static_cast<float>(std::max(0, number)), 1.f);
}

void FamiliarSlot::Swap(FamiliarSlot& source)
{
    // Both are remembered first, because each Init overwrites one of the members.
    Familiar* const comes = source.familiar;
    Familiar* const goes = familiar;
    // Neither Init announces anything. The events follow when both slots hold their new familiars,
    // so listeners don't see one familiar in two slots.
    Init(comes, false);
    source.Init(goes, false);
    if (comes)
        comes->Def().CallAssignmentChanged();
    // The same familiar on both sides is announced once.
    if (goes && goes != comes)
        goes->Def().CallAssignmentChanged();
    if (comes)
        display.Party().Events().FireFamiliarsChanged(goes);
}

// A familiar that was moved elsewhere by any means leaves.
void FamiliarSlot::AssignmentChanged(FamiliarDef& def)
{
    if (!familiar || &familiar->Def() != &def)
        return;
    // The change left it in this very slot, so nothing is to be done.
    if (def.Assignment == type && def.GetInstanceAssignmentSlot(display.Party().GameInstanceId()) == number)
        return;
    Init(nullptr, true);
    // Init has taken this slot's handler off, so the call doesn't come back here.
    def.CallAssignmentChanged();
}

void FamiliarSlot::UpdateFamiliarPosition(Vector2 base)
{
    if (!familiar)
        return;
    const float height = cutoutBox->Height();
    // Follows the height of the cutout box: at height 60 a seat's familiar stands at 30, 30, one
    // at a potion type at 30, 51, and one at a single potion at 7, 51. The base is zero while it
    // hangs on the slot and the slot's screen position while it is lifted.
    Vector2 offset{FamiliarX, 0.5f * height};
    if (type == AssignmentType::UltimateSpecific)
        offset.x = 20;
    else if (type == AssignmentType::BuffType)
        offset = {0.5f * height, 0.85f * height};
    else if (type == AssignmentType::BuffSpecific)
        offset = {BuffX, 0.85f * height};
    else if (type == AssignmentType::AutoProgress)
        offset.x = 0;
    familiar->SetXYUnrounded(base + offset);
}

// --- What it does

float FamiliarSlot::DefaultFamiliarClickTime(AssignmentType of)
{
    switch (of) {
    case AssignmentType::Clicks:
        return 0.2f;
    case AssignmentType::Ultimates:
        return 30;
    case AssignmentType::UltimateSpecific:
    case AssignmentType::Seat:
    case AssignmentType::AutoProgress:
        return 1;
    case AssignmentType::BuffType:
    case AssignmentType::BuffSpecific:
        return 5;
    case AssignmentType::None:
        break;
    }
    // Reached for None, whose timer Update doesn't count down.
    return 999999;
}

void FamiliarSlot::ResetClickTimer()
{
    clickTimer = DefaultFamiliarClickTime(type);
    // A multiplier of 0.5 makes a wait of 1 last 2, and one of 2 makes it last 0.5.
    if (!display.Party().IsActiveInstance())
        clickTimer /= display.GetBGFamiliarRateMultiplier(type); // by 0: never
}

bool FamiliarSlot::CallClickFunction() const
{
    // Having no function counts as success, so the familiar of a potion slot without one still
    // makes its click.
    return !clickFunction || clickFunction();
}

void FamiliarSlot::Update(float elapsed)
{
    if (!familiar || type == AssignmentType::None)
        return;
    familiar->Update(elapsed);
    clickTimer -= elapsed;
    // At most one action per call, and the excess is dropped: a timer at 0.1 with 0.5 elapsed acts
    // once and starts again at the full time.
    if (clickTimer > 0)
        return;
    // Restarted before the action, which may move the familiar and thereby set the timer through
    // Init; a reset afterwards would overwrite that.
    ResetClickTimer();
    ++actionsInArea;
    Act();
}

void FamiliarSlot::Act()
{
    const Ref<Familiar> actor = familiar; // what it does may move it
    switch (type) {
    case AssignmentType::None:
        break;
    // The group's function does all the work here; the familiar itself makes no click.
    case AssignmentType::Ultimates:
        CallClickFunction();
        break;
    case AssignmentType::Clicks:
        ClickFrontMonster(*actor);
        break;
    case AssignmentType::Seat:
    case AssignmentType::UltimateSpecific:
    case AssignmentType::AutoProgress:
        actor->Click();
        CallClickFunction();
        break;
    case AssignmentType::BuffType:
    case AssignmentType::BuffSpecific:
        // The function runs whether or not the dialog is open. The familiar clicks only if the
        // function succeeded and the dialog is there to show it.
        if (CallClickFunction() && engine::DialogManager::Instance().GetActiveDialog("PotionManagerDialog"_sym))
            actor->Click();
        break;
    }
}

void FamiliarSlot::ClickFrontMonster(Familiar& actor)
{
    OstvarsGameController& controller = display.GameController();
    Area& area = controller.GetArea();
    // Only the attack depends on the state of the area. The familiar's own click and the pickups
    // below go on regardless.
    if (!controller.Transitioning() && area.Active() && !area.InCinematic()) {
        Monster* const monster = area.GetFrontMonster({.DestructibleOnly = true,
            .IncludePushBackMonsters = true,
            .IncludeAttacklessMonsters = true,
            .IncludeStaticMonsters = true,
            .ForDamage = true,
            .ClickableOnly = true,
            .ExcludeZeroDamageMod = true,
            .IgnoreClickImmune = true});
        if (monster)
            area.MonsterClicked(*monster, true);
    }
    actor.Click();
    // The thresholds add up: with 5 clickers, drops and sacks are picked up but distractions are
    // left; with 6, all three are done. Each familiar of this type does so on its own timer, so
    // more of them also do it more often.
    const std::int32_t clickers = display.NumClickers();
    if (clickers >= ClickersForDrops)
        controller.GetGooberManager().PickupFamiliarGoobers();
    if (clickers >= ClickersForSacks)
        controller.GetGooberManager().PickupBossSacks();
    if (clickers >= ClickersForDistractions)
        area.GetDistractionController().ClickRandomDistraction();
}

// --- Where it can be clicked

void FamiliarSlot::SaveTrueBounds(std::int32_t width, std::int32_t height)
{
    // Kept apart from the cutout box, which ShowSlot narrows at the edges of the hero panel.
    trueSize = {float(width), float(height)};
    PlaceClickRegion();
    // A lifted familiar is placed in screen coordinates, and a base of zero would throw it to the
    // corner of the layer.
    if (familiar && familiar->Parent() == this)
        UpdateFamiliarPosition({});
}

void FamiliarSlot::SetClickRegionSize(float width, float height)
{
    clickRegion->Sprite().SetAsBox(std::int32_t(width), std::int32_t(height));
}

void FamiliarSlot::EnlargeClickRegion()
{
    if (type == AssignmentType::Seat)
        SetClickRegionSize(trueSize.x / ScaleX(), Size + 64); // as wide as the frame, which isn't scaled
}

void FamiliarSlot::CropClickRegion()
{
    // Outside the mode a seat's region covers half the width, in whole numbers: 121 gives 60.
    // TakeDown calls this to undo EnlargeClickRegion.
    if (type == AssignmentType::Seat)
        SetClickRegionSize(float(std::int32_t(trueSize.x) / 2), Size + 64);
}

void FamiliarSlot::PlaceClickRegion()
{
    // Sizes come before positions, as the vertical place is worked out from the region's height.
    CropClickRegion();
    const float below = type == AssignmentType::Seat ? 32.0f : 0.0f;
    if (type == AssignmentType::Clicks) // the slots stand close together
        SetClickRegionSize(cutoutBox->Width(), cutoutBox->Height());
    if (type == AssignmentType::BuffSpecific) { // the potion can still be used
        constexpr float size = BuffScale * Size;
        SetClickRegionSize(size, size);
        // Centres the region on the x at which UpdateFamiliarPosition puts this familiar.
        clickRegion->SetX(BuffX - size / 2);
    }
    // Lines the region up with the bottom of the cutout box, or 32 below it for a seat. With a box
    // 80 high and a region 120 high, y is -40, and -8 for a seat.
    clickRegion->SetY(cutoutBox->Height() - clickRegion->Height() + below);
    if (type == AssignmentType::UltimateSpecific) {
        // Replaces the placing above: the region starts 20 over the box and is 20 higher, so both
        // end at the same bottom.
        SetClickRegionSize(cutoutBox->Width(), cutoutBox->Height() + 20);
        clickRegion->SetY(-20);
    }
    if (isHideSlot)
        clickRegion->SetX(-20);
}

// While familiars are moved, the frame counts, too: a row of potions has a far wider one.
bool FamiliarSlot::OverClickRegion(Vector2 place) const
{
    return clickRegion->ScreenBounds().Contains(place)
        || (cutoutBox->HasParent() && cutoutBox->ScreenBounds().Contains(place));
}

// --- The pointer

void FamiliarSlot::MouseDown()
{
    display.HideFamiliarTip();
    if (cutoutBox->HasParent()) { // familiars are being moved
        // A press on the hide slot takes all familiars off. On a filled slot it sends the familiar
        // to an empty one, and on an empty slot it fetches the next familiar.
        if (isHideSlot)
            display.RemoveAllFamiliars(true);
        else if (familiar)
            display.PlaceInEmptySlot(*familiar);
        else {
            display.AssignFamiliarToSlot(this, display.GetNextFamiliar());
            // Init puts a familiar that arrives onto the slot, beneath the darkness, so it has to
            // be lifted to be seen like the others.
            display.LiftFamiliar(*this);
        }
        return;
    }
    if (!familiar)
        return;
    // Reached by slots without a hole, such as one that takes no drops. As long as the mode is
    // held or kept, a press sends the familiar away instead of starting a drag.
    if (display.HotKeyShowing() || display.KeepShowing()) {
        display.PlaceInEmptySlot(*familiar);
        return;
    }
    familiar->Clicked();
    // Each press that gets here starts a drag. A plain click is one that ends over its own slot:
    // Drop returns false and EndDrag puts the familiar back.
    BeginDrag();
}

void FamiliarSlot::MouseOver()
{
    // The hide slot in the potion dialog has no type, and its own text already says what it does.
    const bool explains
        = type != AssignmentType::None || display.PlacementTarget() != FamiliarPlacementTarget::PotionDialog;
    if (IsEmpty() && explains)
        display.ShowFamiliarTip(*this, -1);
}

void FamiliarSlot::MouseOff()
{
    display.HideFamiliarTip();
}

void FamiliarSlot::BeginDrag()
{
    // The second test also sets the flag, but only if there is a familiar, so an empty slot never
    // counts as dragging.
    if (!familiar || std::exchange(dragging, true))
        return;
    // Set before the locations are shown: if that takes down a layer built for another target,
    // TakeDown must leave this familiar alone.
    display.SetDragSlot(this);
    display.ShowDragLocations(FamiliarPlacementType::Drag);
    // Added after the layer is built, so the dragged familiar lies above the others.
    display.DragLayer().addChild(familiar);
    engine::MouseUpdater& mouse = engine::MouseUpdater::Instance();
    // Puts it at the pointer at once, without waiting for the first movement.
    DragMove(mouse.MousePos);
    mouse.MouseMove.Add(Bind<&FamiliarSlot::DragMove>(this));
    mouse.MouseUp.Add(Bind<&FamiliarSlot::EndDrag>(this));
    // The same press may have begun to drag the hero panel, which would then move along with the
    // familiar.
    if (UIController* interface = display.GameController().GameScreen().GetUIController())
        interface->GetBottomBar().GetHeroPanel().StopDragging();
}

void FamiliarSlot::DragMove(Vector2 place)
{
    // The familiar can leave the slot in the middle of a drag, through AssignmentChanged.
    if (familiar)
        familiar->SetPosition({place.x + 10, place.y + 20});
}

void FamiliarSlot::EndDrag(Vector2 place)
{
    dragging = false;
    engine::MouseUpdater& mouse = engine::MouseUpdater::Instance();
    mouse.MouseMove.Remove(Bind<&FamiliarSlot::DragMove>(this));
    mouse.MouseUp.Remove(Bind<&FamiliarSlot::EndDrag>(this));
    // Takes the familiar off the drag layer and back to its slot. If the slot was emptied
    // meanwhile, this runs with null and leaves it empty.
    if (!display.Drop(*this, place))
        Init(familiar, true);
    // Must come before the hiding, since Hide does nothing while a drag slot is set.
    display.SetDragSlot(nullptr);
    display.HideDragLocations(FamiliarPlacementType::Drag);
}

// --- Walks

void FamiliarSlot::SlideTo(Vector2 place, float speed, Callback<void()> done)
{
    slideStart = Position();
    slideWay = place - slideStart;
    // Mirrored when the way leads left or straight up or down. ResetFacingDirection turns it back.
    if (familiar)
        familiar->SetScaleX(slideWay.x > 0 ? familiarScale : -familiarScale);
    // The tween runs over the part of the way, from 0 to 1, and lasts distance by speed: a way of
    // 30, 40 at speed 100 takes 0.5. The speed must not be zero.
    slideTween.Init(Bind<&FamiliarSlot::Slide>(this), engine::SimpleTween::EaseLinear, 0, 1,
        std::hypot(slideWay.x, slideWay.y) / speed);
    slideTween.OnFinish = std::move(done);
}

void FamiliarSlot::Slide(float part)
{
    // Worked out from the start each time, so rounding errors don't add up along the way.
    SetXYUnrounded(slideStart + slideWay * part);
}

void FamiliarSlot::ResetFacingDirection()
{
    if (familiar)
        familiar->SetScaleX(familiarScale);
}

// --- The log of moves

void FamiliarSlot::LogMove(const Familiar* to) const
{
    const std::int32_t logged = display.GetUserData().DebugFamiliarsLevel;
    // Level 0 logs nothing. Level 1 leaves out arrivals in an empty slot without a type, but still
    // logs departures from one; from level 2 on those arrivals are logged too.
    if ((!familiar && !to) || logged <= 0 || (!familiar && type == AssignmentType::None && logged <= 1))
        return;
    const QuellaneGameInstance& party = display.Party();
    // Written before Init changes the assignment, so the newcomer is described with the slots it
    // had until now.
    AddFamiliarMoveLog(base::Concat("GI:", party.GameInstanceId(), ",", std::int32_t(party.State()),
        " OF:", std::int32_t(party.InstanceMode()), " Slot:", std::int32_t(type), ",", number,
        " Fam:", Described(familiar), " -> ", Described(to), " ", display.ShouldBeRemovingReason));
}

void FamiliarSlot::AddFamiliarMoveLog(std::string_view text)
{
    std::deque<std::string>& lines = MoveLog::Instance().Lines;
    lines.push_back(base::Concat(base::Clock::Now(), ": ", text));
    // One line is added per call, so dropping one is enough to hold the limit; the oldest goes
    // first.
    if (lines.size() > MostLogLines)
        lines.pop_front();
}

void FamiliarSlot::ReportFamiliarsDebug()
{
    std::string text;
    // The exchange empties the log, so a line is sent once and the next report starts with the
    // moves that follow. An empty log sends no request.
    for (const std::string& line : std::exchange(MoveLog::Instance().Lines, {}))
        text += base::Concat(text.empty() ? "" : "\n", line);
    if (!text.empty())
        ServerRequests::Instance().ReportFamiliarDebug(text, {});
}

}
