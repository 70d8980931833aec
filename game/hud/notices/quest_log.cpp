/*
 * Lists the goals the player tracks or has just reached, in rows that scroll once they outgrow the
 * height allowed. Init subscribes to the account's events, and most of these only set a flag; the
 * next Update then collects and sorts the goals again and repeats the last Layout. Progress on a
 * single goal skips this and renews just its row, as long as the order holds. Popping out moves
 * the contents node alone, while the log itself stays where its parent put it.
 */
#include "game/hud/notices/quest_log.h"

#include "engine/core/enter_frame_manager.h"
#include "engine/core/util/utils_font.h"
#include "engine/display/drawable_event_dispatcher.h"
#include "engine/display/mouse_updater.h"
#include "engine/display/sprite/simple_sprite.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/kit.h"
#include "engine/ui/lists/dropdown_box.h"
#include "engine/ui/scroll/scroll_window.h"
#include "game/app/game.h"
#include "game/app/game_settings.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/defs/progress/achievement_def.h"
#include "game/defs/progress/challenge_def.h"
#include "game/defs/progress/tracked_goal.h"
#include "game/game_text.h"
#include "game/hud/notices/quest_log_item.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/user/account/user_seasons_handler.h"
#include "game/user/completion/guidequest/guide_quest_handler.h"
#include "game/user/features/user_patron_handler.h"
#include "game/user/stats/user_stat_handler.h"
#include "game/user/stats/user_tracked_challenge_handler.h"

namespace game
{

using engine::Drawable;

namespace
{

constexpr float margin = 7, rowGap = 12, sortHeight = 24;
constexpr std::uint32_t reachedShownFor = 60; // seconds
constexpr Vector2 poppedOutAt{-10, -10};
constexpr float screenEdge = 0.07f; // part of the width in which some of it stays visible

std::string SortName(ChallengeSortType order)
{
    return order == ChallengeSortType::PercentComplete ? game::Text("percent_complete"_sym, "Percent Complete")
                                                       : game::Text("recently_updated"_sym, "Recently Updated");
}

std::string_view TitleFont()
{
    // A screen 720 high or less gets the small font, one above 900 the large one; 800, for
    // example, gets Zhavarr16.
    const std::int32_t height = engine::EngineSettings::Instance().ScreenHeight;
    return height <= 720 ? "Zhavarr14" : height > 900 ? "Zhavarr18" : "Zhavarr16";
}

}

QuestLog::QuestLog(bool showTitle, Callback<void()> closed, std::int32_t scrollMaskLayer, bool allowPopout)
    : contents(New<Drawable>()),
      onClose(std::move(closed))
{
    // All parts hang below this one node, so moving it carries the whole log along when the player
    // drags it.
    addChild(contents);
    background = engine::AddPanel(*contents, "circle_14");
    background->SetTint(Color::Black);
    background->SetAlpha(0.5f);
    background->SetMouseEnabled(false);
    nothingText = engine::AddLabel(*contents,
        game::Text("no_challenges_in_tracker"_sym,
            "Toggle the star icon next to a challenge or quest to add it to the tracker"),
        "Zhavarr13", {.align = "center", .color = Color::White});
    if (showTitle)
        title = engine::AddLabel(*contents, game::Text("quest_challenge_tracker"_sym, "Quest/Challenge Tracker"),
            "Zhavarr16", {.align = "center", .color = Color::White});
    if (allowPopout) {
        dragIcon = engine::AddGraphic(*contents, "Icon_ChatMove", {margin, margin});
        dragIcon->SetMouseEnabled(false);
        dragIcon->SetVisible(false);
        // Added before the buttons, so that they lie above it and still get their clicks.
        dragRegion = engine::AddBox(*contents, {}, Color::Clear);
        dragRegion->Events().MouseDown.Add(Bind<&QuestLog::BeginDrag>(this));
    }
    // No callback means no close button, which is why CloseClicked can call onClose without a
    // check.
    if (onClose) {
        closeButton = New<engine::DrawableButton>("NotificationCloseBox");
        closeButton->OnClick = Bind<&QuestLog::CloseClicked>(this);
        contents->addChild(closeButton);
    }
    if (allowPopout) {
        popButton = engine::AddButton(*contents, "Button_TinyBlue", "", {21, 21});
        popButton->OnClick = Bind<&QuestLog::PopClicked>(this);
        popIcon = engine::AddGraphic(*popButton, "Icon_DockChat", {11.5f, 9.5f});
        popIcon->SetRotation(180);
        popIcon->SetMouseEnabled(false);
    }
    rows = New<Window>(engine::ScrollWindowLook{.maskLayer = scrollMaskLayer, .consoleShowWhenStill = true});
    // The window asks for a row when it needs one and hands it back through ReturnRow. In between
    // the row is in lent, where GoalChanged finds it.
    rows->DisplayItemSource = Bind<&QuestLog::MakeRow>(this);
    rows->DisplayItemReturn = Bind<&QuestLog::ReturnRow>(this);
    contents->addChild(rows);
    // On consoles sort and sortTitle stay empty; Fill and Layout test sort before they use either.
    if (engine::IsConsole())
        return;
    sortTitle = engine::AddLabel(
        *contents, game::Text("shop_sort_title"_sym, "Sort By:"), "Zhavarr12", {.color = {0.75f, 0.75f, 0.75f, 1}});
    sort = New<engine::DropdownBox<ChallengeSortType>>();
    sort->MakeMenu();
    sort->Init({{ChallengeSortType::PercentComplete, ChallengeSortType::RecentlyChanged}, &SortName}, 100,
        std::int32_t(sortHeight));
    contents->addChild(sort);
    sort->OnItemSelected.Add(Bind<&QuestLog::SortChosen>(this));
}

bool QuestLog::ShouldShowQuestLog()
{
    const GameSettings& settings = GameSettings::Instance();
    const UserData& user = UserData::Instance();
    // The player must have reset at least once and have tracking enabled. Beyond that, a patron or
    // an active season is enough.
    return user.StatHandler().Resets != 0 && settings.ChallengeTrackingEnabled
        && (user.PatronHandler().HasPatron() || (settings.SeasonsEnabled && user.SeasonsHandler().IsSeasonActive()));
}

// --- Which goals

void QuestLog::Init()
{
    // Lets Init be called again without subscribing twice.
    Clear();
    UserEventDispatcher& events = UserData::Instance().EventDispatcher();
    listen(events.ChallengeChanged, Bind<&QuestLog::ChallengeChanged>(this));
    listen(events.AchievementUpdated, Bind<&QuestLog::AchievementUpdated>(this));
    listen(events.TrackedGoalAdded, Bind<&QuestLog::Refresh>(this));
    listen(events.TrackedGoalRemoved, Bind<&QuestLog::Refresh>(this));
    listen(events.TrackedGoalsBatchAdded, Bind<&QuestLog::Refresh>(this));
    listen(events.TrackedGoalsBatchRemoved, Bind<&QuestLog::Refresh>(this));
    listen(events.ChallengeSetsReloaded, Bind<&QuestLog::Refresh>(this));
    // Asks only for a handler that exists already; without one the log doesn't follow QuestsRead.
    if (GuideQuestHandler* const quests = GuideQuestHandler::Existing())
        listen(quests->QuestsRead, Bind<&QuestLog::Refresh>(this));
    engine::EnterFrameManager::Instance().Add(this, Bind<&QuestLog::Update>(this));
    // This only collects the goals. Their rows come with the next Layout, which the caller has to
    // make.
    Fill();
}

void QuestLog::Clear()
{
    // Update no longer runs after this, so a queued refresh is dropped too. The dismissed goals
    // stay, as they are shared by all logs.
    refreshQueued = false;
    listen.Clear();
    engine::EnterFrameManager::Instance().Remove(this);
    rows->Clear();
    goals.clear();
}

void QuestLog::Fill()
{
    UserTrackedChallengeHandler& tracked = UserData::Instance().TrackedChallengeHandler();
    std::vector<TrackedGoal*> found;
    tracked.GetTrackedGoals(found);
    // Adds to the same list the goals reached within the last 60 seconds, apart from those the
    // player has dismissed.
    tracked.GetRecentlyCompletedGoals(found, reachedShownFor, &dismissed);
    // Stable, so goals that compare as equal keep the order in which the handler gave them.
    std::ranges::stable_sort(
        found, [&tracked](const TrackedGoal* a, const TrackedGoal* b) { return tracked.CompareGoals(*a, *b) < 0; });
    goals.assign(found.begin(), found.end());
    if (sort) // the order may have been chosen in another log
        sort->SetSelectedItem(GameSettings::Instance().TrackedChallengeSortType);
}

void QuestLog::Refresh()
{
    // The work waits for Update. A batch of events then costs one rebuild, and a row isn't taken
    // away in the middle of its own button's click.
    refreshQueued = true;
}

void QuestLog::Update()
{
    // The flag is cleared before the work, so a Refresh that arrives during it counts for the next
    // frame.
    if (!std::exchange(refreshQueued, false))
        return;
    // Layout empties the window and fills it again, so the scroll position is saved before and put
    // back after it.
    const float scrolled = rows->GetScrollPercent();
    Fill();
    Layout(width, maxHeight, padded);
    rows->SetScrollPercent(scrolled, true);
}

void QuestLog::ChallengeChanged(ChallengeDef& challenge)
{
    GoalChanged(challenge);
}

void QuestLog::AchievementUpdated(AchievementDef& achievement)
{
    GoalChanged(achievement);
}

// Goals may change with each monster: a row follows its goal alone as long as the order stays.
void QuestLog::GoalChanged(TrackedGoal& changed)
{
    // Goals change often, so the cheap reasons to stop come first. Nothing is queued here: the row
    // keeps its old numbers until a later change or refresh.
    const QuellaneGameInstance* const party = Game::Instance().ActiveValdrunsInstance();
    if (!party || party->InOfflineMode() || !UserData::Instance().TrackedChallengeHandler().IsGoalTracked(&changed))
        return;
    // Matches by key and then goes on with the log's own entry, the one its row was made from.
    const auto place
        = std::ranges::find_if(goals, [&changed](const TrackedGoal* goal) { return goal->Key() == changed.Key(); });
    // A goal that isn't listed, has just been reached or has passed a neighbour needs the whole
    // list collected and sorted anew.
    if (place == goals.end() || changed.IsComplete() || !StaysBetween(place))
        return Refresh();
    // Only rows in use are here. A goal scrolled out of sight needs nothing, since MakeRow reads
    // its values when it comes back.
    for (QuestLogItem* const row : lent)
        if (row->Data() == *place) {
            row->Init(**place);
            row->Layout(rowWidth);
        }
}

bool QuestLog::StaysBetween(std::vector<Ref<TrackedGoal>>::const_iterator goal) const
{
    // Fill left the list sorted, so the neighbours are enough: for B in A, B, C only A with B and
    // B with C are compared. Equal goals count as in order. The iterator must not be the end,
    // which GoalChanged checks first.
    const UserTrackedChallengeHandler& tracked = UserData::Instance().TrackedChallengeHandler();
    return (goal == goals.begin() || tracked.CompareGoals(**std::prev(goal), **goal) <= 0)
        && (std::next(goal) == goals.end() || tracked.CompareGoals(**goal, **std::next(goal)) <= 0);
}

void QuestLog::Untrack(TrackedGoal& goal)
{
    // A reached goal is listed for being recent, not for being tracked, so its key is remembered
    // for Fill to leave it out.
    if (goal.IsComplete()) {
        dismissed.Add(goal.Key());
        return Refresh();
    }
    UserData::Instance().TrackedChallengeHandler().UntrackGoal(&goal, true);
}

void QuestLog::SortChosen(const ChallengeSortType& order)
{
    GameSettings& settings = GameSettings::Instance();
    // Fill selects the saved order in the box itself. Should that arrive here as a choice, this
    // return keeps it from saving and refreshing again and again.
    if (settings.TrackedChallengeSortType == order)
        return;
    settings.TrackedChallengeSortType = order;
    settings.SaveLocalSettings();
    Refresh();
}

// --- Rows

Ref<QuestLogItem> QuestLog::MakeRow(const Ref<TrackedGoal>& goal)
{
    const auto row = New<QuestLogItem>();
    row->OnUntrack = Bind<&QuestLog::Untrack>(this);
    row->Init(*goal);
    // Uses the width of the last MeasureRows, so the row comes out as high as the window was told.
    row->Layout(rowWidth);
    lent.push_back(row);
    return row;
}

void QuestLog::ReturnRow(QuestLogItem* row)
{
    std::erase_if(lent, [row](const Ref<QuestLogItem>& one) { return one == row; });
}

// Their height with the gaps between them.
float QuestLog::MeasureRows(float forWidth)
{
    // Kept for the rows that MakeRow and GoalChanged lay out later.
    rowWidth = forWidth;
    // Layout may measure twice, and without this the second pass would add each goal again.
    rows->Clear();
    // One spare row measures all goals in turn; the window gets the heights in advance and real
    // rows can be made on demand.
    const auto measured = New<QuestLogItem>();
    float all = 0;
    for (const Ref<TrackedGoal>& goal : goals) {
        measured->Init(*goal);
        measured->Layout(rowWidth);
        rows->AddItem(goal, std::int32_t(rowWidth), std::int32_t(std::ceil(measured->Height())));
        // Rounded up like the height given to the window, with no gap before the first: 50.2 and
        // 40 make 51 + 12 + 40 = 103.
        all += std::ceil(measured->Height()) + (all > 0 ? rowGap : 0);
    }
    return all;
}

// --- Layout

void QuestLog::Layout(std::int32_t toWidth, std::int32_t toMaxHeight, bool addPaddingAboveScrollWindow)
{
    // Remembered so that Update, PopOut and PopIn can repeat the same layout.
    width = toWidth;
    maxHeight = toMaxHeight;
    padded = addPaddingAboveScrollWindow;
    float top = padded || title ? margin : 0;
    PlaceHeader(top);
    // With a width of 300 the rows get 286. Below them 24 + 14 = 38 is kept for the sort box, or
    // only the margin of 7 without one.
    const float inner = float(width) - 2 * margin, below = sort ? sortHeight + 2 * margin : margin;
    const float room = float(maxHeight) - top - below;

    // Measuring starts at the full width without a bar, so a list that has become shorter loses it
    // again.
    rows->RemoveScrollBar();
    float height = MeasureRows(inner);
    if (height > room) {
        rows->AddScrollBar();
        // The bar makes the rows narrower, so their texts may need more lines and have to be
        // measured again. The sum no longer matters, as the window gets all the room there is.
        MeasureRows(inner - float(rows->ScrollBarWidth()) - margin);
        height = room;
    }
    rows->SetVisible(!goals.empty());
    rows->SetPosition({margin, top});
    rows->Layout(std::int32_t(inner), std::int32_t(height), 1, {0, rowGap});
    nothingText->SetVisible(goals.empty());
    // Without goals the hint stands in for the rows, and its height decides the background's.
    if (goals.empty()) {
        nothingText->SetTextAreaWidth(inner - 2 * margin);
        nothingText->SetPosition({2 * margin, std::max(top, margin)});
        height = nothingText->TextHeight() + margin;
    }

    // Width and Height read the background, so they hold the log's size only once this is done.
    background->SetWidth(float(width));
    background->SetHeight(top + height + below);
    if (sort) {
        const float y = background->Height() - sortHeight - margin, left = margin + sortTitle->TextWidth() + 3;
        sortTitle->SetPosition({margin, y + (sortHeight - sortTitle->TextHeight()) / 2});
        sort->SetPosition({left, y});
        sort->Layout(float(width) - left - margin, sortHeight);
    }
    // Comes last, so that listeners find the new size.
    OnLayedOut();
}

void QuestLog::PlaceHeader(float& top)
{
    // Works from the right edge inwards: at a width of 300 a close button 20 wide goes to 293 - 20
    // = 273, and the next part must end at 266.
    float right = float(width) - margin;
    for (engine::DrawableButton* const button : {closeButton.Get(), popButton.Get()})
        if (button) {
            right -= button->Width();
            button->SetPosition({right, margin});
            right -= margin;
        }
    if (title) {
        // The drag icon takes room only while the log is off its place, which is one reason why
        // PopOut and PopIn lay it out again.
        const float left = margin + (poppedOut ? dragIcon->Width() + margin : 0);
        title->SetTextAreaWidth(right - left);
        title->FitTextOnLines(1, engine::Utils::GetFontList(TitleFont()));
        title->SetPosition({left, margin});
        top = title->Y() + title->TextHeight() + margin;
    } else if (closeButton)
        top = std::max(top, closeButton->Height() + 2 * margin);
    // The clear box covers the header down to the first row, and this is where the player can grab
    // the log.
    if (dragRegion)
        dragRegion->Sprite().SetAsBox(width, std::int32_t(top), Color::Clear);
}

float QuestLog::Width() const
{
    return background->Width();
}

float QuestLog::Height() const
{
    return background->Height();
}

bool QuestLog::ScrollByGamepad(Vector2 stick)
{
    return rows->ScrollByGamepad(stick);
}

void QuestLog::SetHideBackground(bool hide)
{
    background->SetVisible(!hide);
}

// --- Off its place

void QuestLog::CloseClicked()
{
    // Goes back to its place first, while the log still exists for certain, as the owner may
    // remove it in onClose.
    PopIn();
    onClose();
}

void QuestLog::PopClicked()
{
    if (poppedOut)
        PopIn();
    else
        PopOut();
}

void QuestLog::PopOut()
{
    // Without the button the icons used below don't exist either. The flag is set in the same
    // step, so a second call does nothing and Layout sees the new state.
    if (!popButton || std::exchange(poppedOut, true))
        return;
    popIcon->SetRotation(0);
    dragIcon->SetVisible(true);
    // A small shift up and to the left shows the player that the log has come loose.
    contents->SetPosition(poppedOutAt);
    // Listens to the mouse as a whole, not to the header, because a quick pointer leaves the
    // header during a drag.
    engine::MouseUpdater::Instance().MouseMove.Add(Bind<&QuestLog::Drag>(this));
    engine::MouseUpdater::Instance().MouseUp.Add(Bind<&QuestLog::EndDrag>(this));
    Layout(width, maxHeight, padded);
    OnPoppedOut();
}

void QuestLog::PopIn()
{
    if (!std::exchange(poppedOut, false))
        return;
    dragging = false;
    popIcon->SetRotation(180);
    dragIcon->SetVisible(false);
    contents->SetPosition({});
    engine::MouseUpdater::Instance().MouseMove.Remove(Bind<&QuestLog::Drag>(this));
    engine::MouseUpdater::Instance().MouseUp.Remove(Bind<&QuestLog::EndDrag>(this));
    Layout(width, maxHeight, padded);
    OnPoppedIn();
}

void QuestLog::BeginDrag()
{
    // In its place the log can't be dragged, though the header gets the press all the same.
    dragging = poppedOut;
    // The pointer's distance from the log's corner: pressed at (500, 300) with the corner at (420,
    // 280) it is (80, 20). A move to (510, 300) then puts the corner at (430, 280), without a
    // jump.
    grabbedAt = engine::MouseUpdater::Instance().MousePos - LocalToGlobal(contents->Position());
}

void QuestLog::Drag(Vector2 pointer)
{
    if (dragging)
        MoveTo(pointer - grabbedAt);
}

void QuestLog::KeepOnScreen()
{
    // Asks for the present position, so only MoveTo's limits can change it.
    if (poppedOut)
        MoveTo(LocalToGlobal(contents->Position()));
}

// As far as its title can still be grabbed.
void QuestLog::MoveTo(Vector2 wanted)
{
    const Vector2 screen = engine::EngineSettings::Instance().ScreenSize();
    // On a screen 1000 wide a log 300 wide may go from 70 - 300 = -230 to 930, so 70 of it stay in
    // view. Vertically the whole header stays on the screen; the inner max keeps the upper limit
    // from falling below 0, as clamp needs its limits in order.
    contents->SetPosition(
        GlobalToLocal({std::clamp(wanted.x, screen.x * screenEdge - Width(), screen.x * (1 - screenEdge)),
            std::clamp(wanted.y, 0.f, std::max(0.f, screen.y - dragRegion->Height()))}));
}

}
