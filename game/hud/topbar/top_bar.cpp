/*
 * Builds the strip at the top of the battle screen and keeps its boxes, the active buffs and the
 * arrow to the next area in place. Layout stores the size and scale, then places boxes, words,
 * arrow and buff bar in that order, because the later steps read positions that the earlier ones
 * set. SetMinimized slides the boxes by changing yOffset, which PlaceBoxes applies. The arrow goes
 * through sliding in, bobbing and sliding out on one shared tween, with arrowShown telling whether
 * it is wanted.
 */
#include "game/hud/topbar/top_bar.h"

#include "engine/display/drawable_button.h"
#include "engine/foundation/engine_settings.h"
#include "game/app/game_settings.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/area.h"
#include "game/battle/area_level.h"
#include "game/battle/area_types.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/defs/battle/area_def.h"
#include "game/hud/bottombar/bottom_bar.h"
#include "game/hud/notices/top_notification_stack_display.h"
#include "game/hud/topbar/active_buffs_bar2.h"
#include "game/hud/topbar/area_complete.h"
#include "game/hud/topbar/area_level_bar.h"
#include "game/hud/topbar/console_campaign_progress_box.h"
#include "game/hud/topbar/console_dps_menu_box.h"
#include "game/hud/topbar/console_objective_progress_box.h"
#include "game/hud/topbar/dps_box_menu.h"
#include "game/hud/topbar/dps_display.h"
#include "game/hud/topbar/quest_objective_display.h"
#include "game/hud/ui_controller.h"
#include "game/hud/ui_settings.h"
#include "game/rules/game_rules.h"
#include "game/tutorial/tutorial_controller.h"
#include "game/tutorial/tutorial_events.h"
#include "game/user/account/user_options.h"

#include <numbers>

namespace game
{

namespace
{

// On a screen 1080 high
constexpr float dpsWidth = 480, dpsHeight = 168;
constexpr float objectiveWidth = 520;

constexpr std::int32_t margin = 20; // of the screen, beside the bar
constexpr std::int32_t bannerHeight = 80, consoleBannerHeight = 94;
constexpr std::int32_t minimizedOffset = -200;
// Given to the area bar as the highest area while the campaign has no current area.
constexpr std::int32_t highestAreaUnknown = 5;
constexpr std::string_view arrowClip = "next_area_arrow"; // for the tutorial

std::int32_t Whole(float size)
{
    // Cuts the fraction off towards zero: 94.6 becomes 94, and an offset of -0.5 becomes 0.
    return static_cast<std::int32_t>(size);
}

}

TopBar::TopBar(OstvarsGameController& controller)
    : controller(controller),
      notificationDisplay(New<TopNotificationStackDisplay>(controller)),
      activeBuffBar(New<ActiveBuffsBar2>(controller)),
      areaComplete(New<AreaComplete>()),
      nextAreaArrow(New<engine::DrawableButton>(engine::IsConsole() ? "ConsoleRightArrow" : "AreaCompleteArrow"))
{
    SetName("top bar");
    IsGamepadTraversible = true;
    nextAreaArrow->SetName("next area");
    nextAreaArrow->OnClick = Bind<&TopBar::TransitionToNextArea>(this);
    arrowTween.UseRealTime = true; // however fast the party plays
    // The buff bar can change its width between two layouts, and its place depends on that width.
    activeBuffBar->OnBuffBoxesUpdated.Add(Bind<&TopBar::LayoutBuffBar>(this));
    if (engine::IsConsole()) {
        dpsMenuBox = New<ConsoleDPSMenuBox>(controller);
        objectiveProgressBox = New<ConsoleObjectiveProgressBox>(controller);
        consoleCampaignProgressBox = New<ConsoleCampaignProgressBox>(controller);
        // The updates loop over this list, so they reach the second console box without asking for
        // the platform.
        objectiveBoxes = {objectiveProgressBox, consoleCampaignProgressBox};
        // Stays null off consoles; the later tests for the stick rely on that.
        nextAreaArrowStick = New<engine::Drawable>("Button_XBOX_RSRight");
        addChild(dpsMenuBox);
        addChild(objectiveProgressBox);
        addChild(consoleCampaignProgressBox);
    } else {
        dpsMenuBox = New<DPSMenuBox>(controller);
        objectiveProgressBox = New<ObjectiveProgressBox>(controller);
        objectiveBoxes = {objectiveProgressBox};
        addChild(objectiveProgressBox);
        addChild(dpsMenuBox);
        addChild(notificationDisplay);
    }
}

ConsoleCampaignProgressBox* TopBar::GetConsoleCampaignProgressBox() const
{
    return consoleCampaignProgressBox;
}

// --- Runs and passes

void TopBar::Init(ActiveCampaignData& campaign)
{
    activeBuffBar->Init();
    // Index 0 puts it before the boxes that the constructor added.
    addChildAt(activeBuffBar, 0);
    dpsMenuBox->Init(campaign);
}

void TopBar::Clear()
{
    notificationDisplay->ClearItems(true);
    dpsMenuBox->GetDPSBoxMenu().Clear();
}

void TopBar::Update(float elapsed)
{
    for (ObjectiveProgressBox* const box : objectiveBoxes)
        box->Update(elapsed);
}

void TopBar::GameScreenShown()
{
    dpsMenuBox->GetDPSBoxMenu().GameScreenShown();
    objectiveProgressBox->AllowBaking();
    dpsMenuBox->AllowBaking();
}

// --- Display

void TopBar::UpdateDisplay()
{
    ActiveCampaignData& campaign = controller.ActiveCampaign();
    dpsMenuBox->UpdateDisplay(&campaign);
    for (ObjectiveProgressBox* const box : objectiveBoxes) {
        box->QuestDisplay().Init(campaign.CurrentArea());
        box->Init(campaign.CurrentObjective());
    }
    UpdateMap();
    UpdateObjective();
    // Uses the size stored by the last Layout. This also decides again whether the arrow is shown,
    // since the current area may be another one now.
    Layout(width, height, scale);
}

void TopBar::UpdateMap()
{
    const ActiveCampaignData& campaign = controller.ActiveCampaign();
    AreaLevel* const area = campaign.CurrentArea();
    // Without a current area the bar still gets a null area and a fixed highest level, so old
    // areas do not stay on display.
    for (ObjectiveProgressBox* const box : objectiveBoxes)
        box->GetAreaLevelBar().Init(area, area ? campaign.HighestAvailableAreaLevel() : highestAreaUnknown);
}

void TopBar::UpdateObjective()
{
    AdventureDef* const objective = controller.ActiveCampaign().CurrentObjective();
    dpsMenuBox->UpdateObjective(objective);
    for (ObjectiveProgressBox* const box : objectiveBoxes)
        box->UpdateObjective(objective);
}

Vector2 TopBar::GoldIconPosition() const
{
    return dpsMenuBox->DPSDisplay().GoldIconPosition();
}

Vector2 TopBar::ChestButtonPosition() const
{
    return dpsMenuBox->GetDPSBoxMenu().ChestButtonPosition();
}

Vector2 TopBar::QuestDisplayPosition() const
{
    return objectiveProgressBox->QuestDisplay().QuestIconPosition();
}

// --- Places

void TopBar::Layout(std::int32_t toWidth, std::int32_t toHeight, float toScale)
{
    width = toWidth;
    height = toHeight;
    scale = toScale;
    // On a screen 1280 wide the scale is at most 1280 / 1920 = 0.67, even where the height would
    // allow 1.
    if (engine::IsConsole()) // its boxes are measured for 1920, whatever the height
        scale = std::min(scale, float(engine::EngineSettings::Instance().ScreenWidth) / 1920);
    const float right = static_cast<float>(width);
    if (engine::IsConsole())
        LayoutConsoleBoxes();
    else {
        dpsMenuBox->Layout(Whole(dpsWidth * scale), Whole(dpsHeight * scale));
        objectiveProgressBox->Layout(Whole(objectiveWidth * scale), Whole(ObjectiveProgressBox::FixedHeight * scale));
        objectiveProgressBox->SetX(right - objectiveWidth * scale);
        // The notices get the gap between the two boxes: at scale 1 and a width of 1600 the
        // objective starts at 1080, which leaves 1080 - 480 = 600.
        notificationDisplay->Layout(Whole(objectiveProgressBox->X() - dpsWidth * scale));
        notificationDisplay->SetX(objectiveProgressBox->X() - 10);
    }
    PlaceBoxes();
    // The bar lies a margin inside the screen on both sides, so the banner needs 40 more than its
    // width, and a negative x, to reach from edge to edge.
    areaComplete->Layout(width + 2 * margin, engine::IsConsole() ? consoleBannerHeight : bannerHeight);
    areaComplete->SetX(-margin);
    // The arrow needs the boxes in place, and the buff bar gives way to the arrow. The update
    // comes last because a newly shown arrow slides between the ends that PlaceArrow has just
    // worked out.
    PlaceArrow();
    LayoutBuffBar();
    UpdateNextAreaArrow();
}

void TopBar::LayoutConsoleBoxes()
{
    const auto screenWidth = static_cast<float>(engine::EngineSettings::Instance().ScreenWidth);
    const std::int32_t boxWidth = Whole(ConsoleDPSMenuBox::BaseWidth * scale);
    const std::int32_t boxHeight = Whole(ConsoleDPSMenuBox::BaseHeight * scale);
    dpsMenuBox->Layout(boxWidth, boxHeight);
    dpsMenuBox->SetX(-margin);
    objectiveProgressBox->Layout(boxWidth, boxHeight);
    // Positions count from the bar, which begins a margin inside the screen. Taking the margin off
    // again puts the right edge of the box exactly on the edge of the screen.
    objectiveProgressBox->SetX(screenWidth - margin - ConsoleDPSMenuBox::BaseWidth * scale);
    consoleCampaignProgressBox->SetShownY(0);
    consoleCampaignProgressBox->Layout(Whole(562 * scale), Whole(124 * scale));
    // Centred on the screen, not on the bar: at scale 1 and 1920 wide, (1920 - 562) / 2 - 20 =
    // 659.
    consoleCampaignProgressBox->SetX((screenWidth - 562 * scale) / 2 - margin);
}

void TopBar::PlaceBoxes()
{
    const auto y = static_cast<float>(yOffset);
    for (engine::Drawable* const box :
        std::initializer_list<engine::Drawable*>{dpsMenuBox, objectiveProgressBox, notificationDisplay})
        box->SetY(y);
    // The offset reaches -200 only at the end of the slide, so the box stays visible on the way.
    dpsMenuBox->SetVisible(yOffset > minimizedOffset); // a notice below it would reach into the screen
    activeBuffBar->SetY(y + BarHeight() + (engine::IsConsole() ? 10 * scale : 4));
}

void TopBar::LayoutBuffBar()
{
    PlaceBuffBar();
    const float top = activeBuffBar->Y(), arrowTop = nextAreaArrow->Y();
    // Only an overlap in height matters: a buff bar from 100 to 140 leaves an arrow that starts at
    // 150 alone and keeps its usual place.
    if (!arrowShown || top + activeBuffBar->Height() < arrowTop || top > arrowTop + nextAreaArrow->Height())
        return;
    constexpr float gap = 10;
    // Measured from where the arrow comes to rest, not from its current x, so the buff bar does
    // not move along with the slide or the bobbing.
    const float arrowLeft = arrowEnd - (nextAreaArrowStick ? nextAreaArrowStick->Width() + gap : 0);
    // The minimum lets the bar move only to the left; one that already ends before the arrow stays
    // put.
    activeBuffBar->SetX(std::min(activeBuffBar->X(), arrowLeft - gap - activeBuffBar->Width()));
}

void TopBar::PlaceBuffBar()
{
    // Comes first, because the width read next depends on it.
    activeBuffBar->Layout();
    const float barWidth = activeBuffBar->Width();
    if (!engine::IsConsole()) {
        const float left = objectiveProgressBox->X(), boxWidth = objectiveWidth * scale;
        // A bar wider than the objective box is aligned to the right instead. With the box at 1080
        // and 520 wide, a bar of 600 starts at 1080 + 520 - 6 - 600 = 994 and does not run off the
        // screen.
        activeBuffBar->SetX(barWidth > boxWidth ? left + boxWidth - 6 - barWidth : left);
        return;
    }
    const UIController* const ui = controller.GameScreen().GetUIController();
    // An open quest log pushes the buffs further left by the width of its tab.
    const float besideQuestLog = ui && ui->QuestLogVisible() ? ui->QuestLogTab()->Width() + 6 : 0;
    activeBuffBar->SetX(static_cast<float>(engine::EngineSettings::Instance().ScreenWidth
                            - GameSettings::Instance().UnsafeSpaceSide() - margin)
        - barWidth - besideQuestLog);
}

float TopBar::BarHeight() const
{
    return (engine::IsConsole() ? ConsoleObjectiveProgressBox::BaseHeight : ObjectiveProgressBox::FixedHeight) * scale;
}

float TopBar::FreeTop(const Rect& place) const
{
    constexpr float gap = 8;
    bool isFree = true;
    float end = place.y;
    for (const engine::Drawable* const box : std::initializer_list<const engine::Drawable*>{
             dpsMenuBox, notificationDisplay, objectiveProgressBox, consoleCampaignProgressBox}) {
        // There is no campaign box off consoles; an empty rectangle stands in for it.
        const Rect bounds = box ? box->ScreenBounds() : Rect();
        isFree = isFree && !bounds.Overlaps(place);
        // Compares only the horizontal extent, so a place that has to move down clears every box
        // in its column, not just the one it touched. With boxes ending at 90 and 168, it moves to
        // 176.
        if (bounds.x < place.Right() && place.x < bounds.Right())
            end = std::max(end, bounds.Bottom() + gap);
    }
    // The end counts only if some box really overlaps the place; otherwise the place keeps its own
    // top.
    return isFree ? place.y : end;
}

float TopBar::GetScreenHeightUsed() const
{
    // The minimum is not scaled, so a small bar still reserves 140 or 155.
    return std::max(UISettings::CondensedMapDisplay ? 140.f : 155.f, BarHeight());
}

void TopBar::SetMinimized(bool to, bool fast, float hideTime)
{
    if (minimized == to)
        return;
    minimized = to;
    const std::int32_t target = minimized ? minimizedOffset : 0;
    const auto move = [this](float offset) {
        yOffset = Whole(offset);
        PlaceBoxes();
    };
    if (fast) {
        // A slide that is still running would overwrite the offset at its next step.
        minimizeTween.Stop();
        return move(static_cast<float>(target));
    }
    // Turning round halfway keeps the speed: from -50 back to 0 is 50 / 200 = 0.25 of the way, so
    // it takes a quarter of hideTime.
    const float part = static_cast<float>(std::abs(target - yOffset)) / -minimizedOffset;
    minimizeTween.Init(Bind(this, move), engine::SimpleTween::EaseLinear, static_cast<float>(yOffset),
        static_cast<float>(target), part * hideTime);
}

// --- The words and the arrow of a completed area

void TopBar::ShowAreaCompleteText()
{
    // The words come at once and the arrow half a second later, through a timer that
    // HideNextAreaArrow stops if the party leaves before then.
    const AreaLevel* const area = controller.ActiveCampaign().CurrentArea();
    if (!area || TutorialBlocksNextArea())
        return;
    if (area->GetAreaDef().ShowAreaClearedBanner)
        areaComplete->Show(*this);
    // A chest that waits is opened first.
    if (controller.GetArea().BossChestState() == BossChestStates::None)
        arrowTimer.Start(0.5f, Bind<&TopBar::ShowNextAreaArrow>(this));
}

void TopBar::UpdateNextAreaArrow()
{
    // Layout calls this each time, which works because showing a shown arrow or hiding a hidden
    // one changes nothing on screen.
    const AreaLevel* const area = controller.ActiveCampaign().CurrentArea();
    if (area && area->IsComplete())
        ShowNextAreaArrow();
    else
        HideNextAreaArrow();
}

bool TopBar::TutorialBlocksNextArea() const
{
    // The option is asked for only while a tutorial is active.
    return controller.TutorialActive() && controller.GetTutorialController()->Option("block_next_area"_sym);
}

void TopBar::ShowNextAreaArrow()
{
    const ActiveCampaignData& campaign = controller.ActiveCampaign();
    const GameRules* const rules = controller.CurrentRules();
    // The last allowed area shows no arrow: with a limit of 50, area 49 still has one and area 50
    // does not.
    if (!campaign.CurrentArea() || TutorialBlocksNextArea()
        || (rules && campaign.CurrentAreaID() >= rules->MaxAreaAllowed))
        return;
    // Every layout asks for it, also one that follows a changed hit chance: it must stay in reach of the pointer.
    if (std::exchange(arrowShown, true))
        return;
    addChild(nextAreaArrow);
    if (nextAreaArrowStick) {
        addChild(nextAreaArrowStick);
        nextAreaArrowStick->play();
    }
    PlaceArrow();
    // arrowShown is already true here, so the buff bar makes room before the arrow arrives.
    LayoutBuffBar();
    // The arrow takes no clicks until its slide has ended.
    SetArrowEnabled(false);
    MoveArrow(engine::SimpleTween::QuadEaseOut, arrowStart, arrowEnd, 0.7f);
    // Slide, bob and exit share one tween, so each start must replace OnFinish as well. If the
    // arrow was still on its way out, this also drops the step that would have removed it.
    arrowTween.OnFinish = Bind(this, [this] {
        SetArrowEnabled(true);
        BobArrow();
    });
    if (controller.TutorialActive())
        controller.GetTutorialEvents().FireTutorialClipAvailable(arrowClip);
}

void TopBar::HideNextAreaArrow()
{
    // Stopped even when no arrow is shown, because a delayed one may still be waiting.
    arrowTimer.Stop();
    if (!std::exchange(arrowShown, false))
        return;
    // Starts from wherever the bobbing left the arrow, so it does not jump, and ends two of its
    // widths beyond its resting place.
    MoveArrow(engine::SimpleTween::EaseLinear, nextAreaArrow->X(), arrowEnd + 2 * nextAreaArrow->Width(), 0.2f);
    arrowTween.OnFinish = Bind(this, [this] {
        nextAreaArrow->RemoveFromParent();
        if (nextAreaArrowStick)
            nextAreaArrowStick->RemoveFromParent();
        // arrowShown is false by now, so the buff bar returns to its usual place.
        LayoutBuffBar();
    });
}

// The arrow nudges to the right until it is clicked.
void TopBar::BobArrow()
{
    // Asked before each nudge, so switching on auto-progress sends the arrow away once the current
    // nudge of 1.2 seconds ends.
    if (UserOptions::Instance().ShouldAutoProgress(&controller.GameInstance()))
        return HideNextAreaArrow();
    // The angle runs from 0 to pi, so its sine goes 0, 1, 0: the arrow moves 15 to the right and
    // back to arrowEnd, and the next round joins without a jump.
    arrowTween.Init(Bind(this, [this](float angle) { SetArrowX(arrowEnd + 15 * std::sin(angle)); }),
        engine::SimpleTween::QuadEaseInOut, 0, std::numbers::pi_v<float>, 1.2f);
    arrowTween.OnFinish = Bind<&TopBar::BobArrow>(this);
}

void TopBar::MoveArrow(engine::SimpleTween::TweenFunction curve, float from, float to, float seconds)
{
    arrowTween.Init(Bind<&TopBar::SetArrowX>(this), curve, from, to, seconds);
    // Applies a position right away, so the arrow is not left at its old x until the tween's first
    // step.
    arrowTween.ForceUpdateCall();
}

void TopBar::SetArrowEnabled(bool enabled)
{
    nextAreaArrow->SetMouseEnabled(enabled);
    nextAreaArrow->SetMouseChildren(enabled);
}

void TopBar::PlaceArrow()
{
    if (!minimizeTween.Active()) {
        // The slide starts where the centred words end: in a bar 1600 wide with words of 400, at
        // (1600 + 400) / 2 = 1000.
        arrowStart = (static_cast<float>(width) + areaComplete->WordsWidth()) / 2;
        arrowEnd = static_cast<float>(width) - nextAreaArrow->Width() - (engine::IsConsole() ? 150 * scale : 10);
    }
    const float arrowHeight = nextAreaArrow->Height();
    // While the bar is minimized its boxes end above the screen, and the 10 keeps the arrow on it.
    const float highest = std::max(10.f, objectiveProgressBox->Y() + BarHeight());
    float y = highest;
    // New players find it in the middle of the battle.
    if (const UIController* const ui = controller.GameScreen().GetUIController(); ui && controller.HasNoResets()) {
        // Halfway between the box at the top left and the bottom bar: with these at 168 and 900,
        // an arrow 100 high gets y = (168 + 900 - 100) / 2 = 484.
        const float top = dpsMenuBox->Y() + (engine::IsConsole() ? ConsoleDPSMenuBox::BaseHeight : dpsHeight) * scale;
        y = (top + ui->GetBottomBar().Y() - arrowHeight) / 2;
    }
    // The words follow the y from before the dodge, so they stay where they are when only the
    // arrow has to move.
    areaComplete->SetY(y + (arrowHeight - bannerHeight) / 2);
    nextAreaArrow->SetY(UncoveredArrowY(y, highest));
    if (nextAreaArrowStick)
        nextAreaArrowStick->SetY(nextAreaArrow->Y() + (arrowHeight - nextAreaArrowStick->Height()) / 2);
}

void TopBar::KeepArrowClearOf(const Rect& onScreen)
{
    // Kept, so that later layouts avoid the same place until another one, or an empty one, is
    // given.
    coversArrow = onScreen;
    PlaceArrow();
    // At its new height the arrow may now meet the buff bar, or no longer do so.
    LayoutBuffBar();
}

// Above or below what would cover it, whichever is closer, but never above `highest`: the boxes of the bar are there.
float TopBar::UncoveredArrowY(float y, float highest) const
{
    constexpr float gap = 8;
    // Both corners are converted, not just the position, so that the size is in the bar's own
    // units too.
    const Vector2 start = GlobalToLocal({coversArrow.x, coversArrow.y});
    const Vector2 size = GlobalToLocal({coversArrow.Right(), coversArrow.Bottom()}) - start;
    // Tests the resting place of arrow and stick together, so the height does not change while
    // they slide or bob.
    const float left = arrowEnd - (nextAreaArrowStick ? nextAreaArrowStick->Width() : 0);
    const Rect arrow{left, y, arrowEnd + nextAreaArrow->Width() - left, nextAreaArrow->Height()};
    if (!arrow.Overlaps({start.x, start.y, size.x, size.y}))
        return y;
    const float above = start.y - gap - arrow.height;
    // For an arrow 100 high at y = 250 and a cover from 300 to 400, above is 300 - 8 - 100 = 192.
    // That is taken if `highest` is no more than 192; otherwise the arrow goes below, to 408. A
    // cover that starts at or above y always sends it below.
    return start.y > y && above >= highest ? above : start.y + size.y + gap;
}

void TopBar::SetArrowX(float x)
{
    nextAreaArrow->SetX(x);
    if (nextAreaArrowStick)
        nextAreaArrowStick->SetX(x - 10 - nextAreaArrowStick->Width());
    // Fired for each step of the slide and the bobbing, not only when the arrow comes to rest.
    if (controller.TutorialActive())
        controller.GetTutorialEvents().FireTutorialClipChanged(arrowClip);
}

void TopBar::TransitionToNextArea()
{
    // Sent before the area changes, and also when the change is then refused.
    controller.GetTutorialEvents().FireNextAreaArrowClicked();
    // If the controller refuses the next area, the arrow stays and can be clicked again.
    if (controller.SetActiveAreaByID(controller.ActiveCampaign().CurrentAreaID() + 1, true))
        HideNextAreaArrow();
}

}
