/*
 * Runs the page where a player finds a trials campaign and asks to join it. The handler supplies
 * the campaigns; FillList filters and sorts them into rows, a click on a row goes to Select, and
 * ShowSelected fills the right side from the selected pointer. Joining only passes a code to
 * OnJoin, either that of the selected campaign or the typed one. Layout sets the row size that
 * FillList needs, so the list is first filled there, and later by Show, the filters, the sorting
 * and Refreshed. A timer that runs between Show and Hide keeps the age of the data current.
 */
#include "game/dialogs/trials/trials_join_panel.h"

#include "base/text.h"
#include "engine/core/gamepad_button.h"
#include "engine/core/util/utils_time.h"
#include "engine/display/drawable_button.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/gamepad/gamepad_button.h"
#include "engine/ui/gamepad/gamepad_manager.h"
#include "engine/ui/gamepad/gamepad_utils.h"
#include "engine/ui/kit.h"
#include "engine/ui/widgets/text_field.h"
#include "game/app/game_settings.h"
#include "game/defs/campaigns/trials_campaign_def.h"
#include "game/defs/campaigns/trials_difficulty_def.h"
#include "game/defs/campaigns/trials_player_def.h"
#include "game/dialogs/trials/trials_campaign_filters_panel.h"
#include "game/dialogs/trials/trials_campaign_player_item.h"
#include "game/dialogs/trials/trials_details.h"
#include "game/dialogs/trials/trials_look.h"
#include "game/game_text.h"
#include "game/user/features/user_trials_handler.h"

namespace game
{

namespace
{

constexpr float margin = 24, top = 90, padding = 12, gap = 14;
constexpr float listWidth = 560, rowHeight = 40, headHeight = 32, footHeight = 46, codeWidth = 300;
constexpr std::int32_t longestCode = 4;
// The join button gets its width in Layout, so only its height counts here.
constexpr Vector2 smallButton{64, 32}, joinSize{0, 46};
// Indexes into the lines of the details, so the order must match DetailTitles.
enum Line : std::size_t { Leader, Difficulty, Price, Code };

// "3 hours ago"
std::string AgeOf(std::int64_t seconds)
{
    struct Unit {
        std::int64_t length;
        Symbol one;
        std::string_view oneEnglish;
        Symbol many;
        std::string_view manyEnglish;
    };
    // From the longest to the shortest, because the first unit that fits at least once is used.
    // 7500 seconds make "2 hours ago" and 90 make "1 minute ago"; the rest is dropped.
    const Unit units[]{{engine::Utils::OneDayInSeconds, "day_ago"_sym, "1 day ago", "days_ago"_sym, "$value days ago"},
        {engine::Utils::OneHourInSeconds, "hour_ago"_sym, "1 hour ago", "hours_ago"_sym, "$value hours ago"},
        {engine::Utils::OneMinuteInSeconds, "minute_ago"_sym, "1 minute ago", "minutes"_sym, "$value minutes ago"},
        {1, "second_ago"_sym, "1 second ago", "seconds_ago"_sym, "$value seconds ago"}};
    for (const Unit& unit : units)
        if (const std::int64_t count = seconds / unit.length; count > 0 || unit.length == 1)
            return count == 1 ? game::Text(unit.one, unit.oneEnglish)
                              : game::Text(unit.many, unit.manyEnglish, {{"$value", count}});
    return {};
}

std::vector<std::string> DetailTitles()
{
    return {game::Text("trials_join_campaign_party_leader"_sym, "Party Leader"),
        game::Text("trials_join_campaign_difficulty"_sym, "Difficulty"),
        game::Text("trials_join_campaign_fee"_sym, "Fee"),
        game::Text("trials_join_campaign_join_code"_sym, "Campaign Join Code")};
}

}

TrialsJoinPanel::TrialsJoinPanel()
{
    engine::AddPanel(*this, "Trials_Page", {0, 0, TrialsLook::PageSize.x, TrialsLook::PageSize.y});
    backButton = engine::AddButton(*this, "Button_SimpleRed", game::Text("back"_sym, "Back"), {96, 34}, {14, 14});
    listHeading = TrialsLook::AddHeading(
        *this, game::Text("trials_join_campaign_available_campaigns"_sym, "Available Campaigns"));
    listFrame = engine::AddPanel(*this, "Trials_Frame");
    // One title for each entry of columnTitles, in the order of the row's columns; the loop below
    // relies on equal lengths.
    const std::string titles[]{game::Text("trials_join_campaign_cr_sort"_sym, "CR"),
        game::Text("trials_join_campaign_selected_campaign_party_leader"_sym, "Party Leader"),
        game::Text("trials_join_campaign_selected_campaign_trials"_sym, "Trials"),
        game::Text("trials_join_campaign_selected_campaign_players"_sym, "Players")};
    for (std::size_t i = 0; i < columnTitles.size(); ++i)
        columnTitles[i] = engine::AddLabel(*this, titles[i], "Zhavarr12", {.color = TrialsLook::Pale});
    const Vector2 headButton{engine::IsConsole() ? 56.f : 26.f, 26}; // with room for the prompt
    sortButton = engine::AddButton(*this, "Button_SimpleBlue", "", headButton);
    filterButton = engine::AddButton(*this, "Button_SimpleBlue", "", headButton);
    filterButton->SetIcon("Icon_TrialsofMountZhavarr_Filter");
    list = New<engine::ScrollWindow<TrialsCampaignDef*, TrialsCampaignScrollItem>>();
    list->LendFromPool(Bind<&TrialsJoinPanel::FillRow>(this));
    addChild(list);
    emptyText = engine::AddLabel(*this, game::Text("trials_join_campaign_no_campaigns"_sym, "No campaigns available"),
        "Verdana14", {.color = TrialsLook::Pale});

    codeFrame = engine::AddPanel(*this, "Trials_Box");
    codeLabel
        = engine::AddLabel(*this, game::Text("trials_join_campaign_code_entry"_sym, "Enter Private Game Code") + ":",
            "Verdana10", {.width = 110, .color = TrialsLook::Pale});
    code = New<engine::TextField>(longestCode, "", 4);
    addChild(code);
    codeButton = engine::AddButton(*this, "Button_SimpleGreen", game::Text("join"_sym, "Join"), smallButton);
    ageFrame = engine::AddPanel(*this, "Trials_Box");
    age = engine::AddLabel(*this, "", "Verdana10", {.color = TrialsLook::Pale});
    const GameLanguage language = GameSettings::Instance().Language();
    const bool isNamed // by a short word; on consoles the prompt needs the room
        = !engine::IsConsole() && (language == GameLanguage::English || language == GameLanguage::Chinese);
    const float refreshWidth = isNamed ? 106 : engine::IsConsole() ? 72 : 40;
    refreshButton = engine::AddButton(
        *this, "Button_SimpleBlue", isNamed ? game::Text("refresh"_sym, "Refresh") : "", {refreshWidth, smallButton.y});
    refreshButton->SetIcon("Icon_Refresh", isNamed ? 6 : 3);
    // The icon moves left and the text right, so that they stand side by side instead of both in
    // the middle.
    if (isNamed) {
        refreshButton->SetIconOffset(-37, 0);
        refreshButton->TextOffsetX = 12;
    }
    refreshButton->SetName("refresh the campaigns");

    selectedHeading
        = TrialsLook::AddHeading(*this, game::Text("trials_join_campaign_selected_campaign"_sym, "Selected Campaign"));
    selectedFrame = engine::AddPanel(*this, "Trials_Frame");
    selectHint = engine::AddLabel(*this, game::Text("trials_join_campaign_select_a_campaign"_sym, "Select a Campaign"),
        "Zhavarr16", {.color = TrialsLook::Pale});
    details = New<TrialsDetails>(DetailTitles());
    addChild(details);
    seatsHeading = engine::AddLabel(
        *this, game::Text("trials_join_campaign_slots"_sym, "Slots") + ":", "Verdana12", {.color = TrialsLook::Pale});
    // There is a seat for every possible player from the start. Selecting another campaign only
    // fills them anew.
    for (std::int32_t i = 0; i < TrialsCampaignDef::MaxPlayers; ++i) {
        seats.push_back(New<TrialsCampaignPlayerItem>());
        addChild(seats.back());
    }
    joinButton = engine::AddButton(*this, "Button_SimpleGreen", game::Text("join"_sym, "Join"), joinSize);
    joinButton->SetName("join the selected campaign");
    // Its text switches between "Join" and "Not Enough Vials", while its width is set by Layout.
    joinButton->MatchTextSize = false;
    // Added after the rest, as it opens over the list.
    filters = New<TrialsCampaignFiltersPanel>();
    addChild(filters);

    backButton->OnClick = Bind<&TrialsJoinPanel::GoBack>(this);
    sortButton->OnClick = Bind<&TrialsJoinPanel::FlipSort>(this);
    filterButton->OnClick = Bind<&TrialsJoinPanel::ToggleFilters>(this);
    filters->OnFiltersChanged = Bind<&TrialsJoinPanel::FillList>(this);
    code->OnEnterPressed = Bind<&TrialsJoinPanel::JoinByCode>(this);
    codeButton->OnClick = Bind<&TrialsJoinPanel::JoinByCode>(this);
    refreshButton->OnClick = Bind<&TrialsJoinPanel::Refresh>(this);
    joinButton->OnClick = Bind<&TrialsJoinPanel::JoinSelected>(this);
    if (engine::IsConsole())
        ShowPrompts();
}

std::string TrialsJoinPanel::Title() const
{
    return game::Text("trials_join_campaign_title"_sym, "Join Campaign");
}

void TrialsJoinPanel::Show()
{
    // Before FillList, which asks the filters about each campaign.
    filters->Init(*handler);
    // A new showing starts without a selection. Refresh comes through here too, so a successful
    // one also drops it, whereas Refreshed tries to keep it.
    selected = nullptr;
    everySecond.Start(1, Bind<&TrialsJoinPanel::ShowAge>(this), engine::Repeat::Loop, engine::FrameTime::Real);
    // Called once by hand, so that the age and the refresh button are right before the timer first
    // fires.
    ShowAge();
    ShowSelected();
    // Before the first Layout the rows have no size. Layout fills the list itself at its end, so
    // nothing is missed.
    if (rowSize.x > 0)
        FillList();
}

void TrialsJoinPanel::Hide()
{
    // This also tells a refresh that is still under way that the panel is no longer shown.
    everySecond.Stop();
    code->Clear();
    filters->SetOpen(false);
}

void TrialsJoinPanel::Layout(std::int32_t width, std::int32_t height)
{
    const auto place = [](engine::Drawable& frame, const Rect& area) {
        frame.SetPosition(area.Position());
        frame.SetWidth(area.width);
        frame.SetHeight(area.height);
    };
    // Measured upwards from the bottom edge. For a height of 700, bottom is 676, the foot starts
    // at 630 and the list frame is 630 - 14 - 90 = 526 high.
    const float bottom = float(height) - margin, footTop = bottom - footHeight;
    const float listHeight = footTop - gap - top;
    listHeading->SetPosition({margin, top - 4 - std::ceil(listHeading->TextHeight())});
    place(*listFrame, {margin, top, listWidth, listHeight});
    const float listTop = top + padding + headHeight;
    list->SetPosition({margin + padding, listTop});
    list->Layout(std::int32_t(listWidth - 2 * padding), std::int32_t(listHeight - 2 * padding - headHeight), 1, {0, 4});
    // The scroll bar takes its width from the rows. With a bar of 16, a row is 560 - 24 - 16 = 520
    // wide.
    rowSize = {listWidth - 2 * padding - float(list->ScrollBarWidth()), rowHeight};
    // Parallel to columnTitles: the sort button stands beside the first title and the filter
    // button beside the third.
    engine::DrawableButton* const buttons[]{sortButton, nullptr, filterButton, nullptr};
    for (std::size_t i = 0; i < columnTitles.size(); ++i) {
        constexpr auto& columns = TrialsCampaignScrollItem::Columns;
        const engine::Arrangement heading = engine::Row(4, {columnTitles[i], buttons[i]});
        // Columns holds the column edges as fractions of the row, so it needs one entry more than
        // there are titles. A heading wider than its column gets an area of its own width: one of
        // 80 in a column of 60 starts at the column's left edge and runs over to the right,
        // instead of sticking out on both sides.
        heading.PlaceInMiddleOf({margin + padding + rowSize.x * columns[i], top + padding - 2,
            std::max(rowSize.x * (columns[i + 1] - columns[i]), heading.Size().x), headHeight - 4});
    }
    engine::Arrangement(emptyText).PlaceInMiddleOf({margin, top, listWidth, listHeight});
    // Just below the filter button, so this has to follow the loop that places it.
    filters->SetPosition({filterButton->X(), filterButton->Y() + 32});

    place(*codeFrame, {margin, footTop, codeWidth, footHeight});
    code->Layout(74, 28);
    codeLabel->SetPosition({margin + padding, footTop + std::floor((footHeight - codeLabel->TextHeight()) / 2)});
    code->SetPosition({margin + 130, footTop + 9});
    codeButton->SetPosition({margin + codeWidth - smallButton.x - 8, footTop + 7});
    const float ageLeft = margin + codeWidth + gap, ageWidth = listWidth - codeWidth - gap;
    place(*ageFrame, {ageLeft, footTop, ageWidth, footHeight});
    age->SetPosition({ageLeft + padding, footTop + std::floor((footHeight - age->TextHeight()) / 2)});
    refreshButton->SetPosition({ageLeft + ageWidth - refreshButton->Width() - 8, footTop + 7});

    // The right side takes what the list leaves. It starts at 24 + 560 + 14 = 598, so a panel 1000
    // wide gives it 378.
    const float left = margin + listWidth + gap, wide = float(width) - margin - left;
    selectedHeading->SetPosition({left, listHeading->Y()});
    place(*selectedFrame, {left, top, wide, bottom - top});
    engine::Arrangement(selectHint).PlaceInMiddleOf({left, top, wide, bottom - top});
    details->SetPosition({left + padding, top + padding});
    details->Layout();
    const float joinTop = bottom - padding - joinSize.y;
    joinButton->SetDimensions(std::int32_t(wide - 2 * padding), std::int32_t(joinSize.y));
    joinButton->SetPosition({left + padding, joinTop});
    // The seats share the height between their heading and the join button evenly. If seatsTop is
    // 214 and joinTop 618, 398 is left; five seats would get a step of 79 and be 75 high, with 4
    // between them.
    const float headingTop = top + padding + 92, seatsTop = headingTop + std::ceil(seatsHeading->TextHeight()) + 4,
                step = std::floor((joinTop - 6 - seatsTop) / float(seats.size()));
    seatsHeading->SetPosition({left + padding, headingTop});
    for (std::size_t i = 0; i < seats.size(); ++i) {
        seats[i]->Layout(std::int32_t(wide - 2 * padding), std::int32_t(step - 4));
        seats[i]->SetPosition({left + padding, seatsTop + step * float(i)});
    }
    // Last, since the rows are made with the rowSize computed above.
    FillList();
}

// --- The list

void TrialsJoinPanel::FillList()
{
    sortButton->SetIcon(easiestFirst ? "Icon_ScrollUp" : "Icon_ScrollDown");
    // A copy of its own, so filtering and sorting leave the handler's list as it was.
    std::vector<TrialsCampaignDef*> campaigns = handler->ShowCampaigns();
    std::erase_if(campaigns, [this](const TrialsCampaignDef* campaign) { return !filters->Check(*campaign); });
    // The hardest first, and of equal ones the oldest.
    std::ranges::sort(campaigns, std::less(),
        [](const TrialsCampaignDef* campaign) { return std::pair(-campaign->DifficultyID, campaign->ID); });
    // Reversing turns the ties around as well. Difficulties 3, 3, 1 with IDs 10, 12, 11 are listed
    // as 10, 12, 11, and easiest first as 11, 12, 10, with the newer of two equal ones ahead.
    if (easiestFirst)
        std::ranges::reverse(campaigns);
    list->SetItems(campaigns, std::int32_t(rowSize.x), std::int32_t(rowSize.y));
    emptyText->SetVisible(campaigns.empty());
    if (engine::IsConsole())
        list->SetScrollPercent(0, true);
    // The rows have changed, so the gamepad has to look for its elements again.
    engine::GamepadManager::Instance().RefreshOwner();
}

// Sets everything on the row that depends on the campaign, the mark of the selection included,
// because a lent row may have shown another one before.
void TrialsJoinPanel::FillRow(TrialsCampaignScrollItem& row, TrialsCampaignDef* const& campaign)
{
    row.Init(*campaign);
    row.Layout(std::int32_t(rowSize.x), std::int32_t(rowSize.y));
    row.OnSelect = Bind<&TrialsJoinPanel::Select>(this);
    row.SetSelected(campaign == selected);
}

void TrialsJoinPanel::FlipSort()
{
    easiestFirst = !easiestFirst;
    FillList();
}

void TrialsJoinPanel::ToggleFilters()
{
    code->Clear(); // else B ends the typing before it closes them
    filters->SetOpen(!filters->IsOpen());
}

// --- The selected campaign

void TrialsJoinPanel::Select(TrialsCampaignDef& campaign)
{
    selected = &campaign;
    ShowSelected();
    // Marking the rows in view is enough. The others get their mark from FillRow when they are
    // lent.
    for (TrialsCampaignScrollItem* const row : list->ShownRows())
        row->SetSelected(row->Campaign() == selected);
}

// Brings the right side in line with the selected pointer, which may be null: then only the hint
// and a disabled join button remain.
void TrialsJoinPanel::ShowSelected()
{
    selectHint->SetVisible(!selected);
    details->SetVisible(selected);
    seatsHeading->SetVisible(selected);
    for (const Ref<TrialsCampaignPlayerItem>& seat : seats)
        seat->SetVisible(selected);
    // CanPay reads the selected campaign, so it must not be called without one. Counting that case
    // as payable keeps "Join" on the disabled button instead of a complaint about vials.
    const bool canPay = !selected || CanPay();
    joinButton->SetEnabled(selected && canPay);
    joinButton->SetButtonText(
        canPay ? game::Text("join"_sym, "Join") : game::Text("not_enough_vials"_sym, "Not Enough Vials"));
    if (!selected)
        return;
    details->SetPlayer(Leader, selected->HostPlayer ? selected->HostPlayer->Name() : std::string());
    details->Set(Code, selected->JoinCode);
    const TrialsDifficultyDef* const difficulty = selected->DifficultyDef();
    // Without a difficulty both lines are hidden. With one, ShowFee decides about the price again.
    details->SetShown(Difficulty, difficulty);
    details->SetShown(Price, difficulty);
    if (difficulty) {
        details->Set(Difficulty, difficulty->Name, difficulty->GraphicID);
        ShowFee(*difficulty);
    }
    // After the lines are filled and shown or hidden, since that changes what has to be placed.
    details->Layout();
    const std::vector<TrialsPlayerDef*> players = selected->FilledPlayers();
    // Seats beyond the players who have joined get null. With 2 players, the third seat and those
    // after it are empty.
    for (std::size_t i = 0; i < seats.size(); ++i)
        seats[i]->Init(i < players.size() ? players[i] : nullptr);
}

// The player pays one of the listed amounts. Vials that fit any difficulty aren't listed.
void TrialsJoinPanel::ShowFee(const TrialsDifficultyDef& difficulty)
{
    std::string amounts;
    std::int32_t graphic = 0;
    // Amounts of 5 and 10 are joined with " / " between them, next to the icon of the last one
    // listed. If "any" is the only option, no amount is left and the whole line is hidden.
    for (const Cost& cost : difficulty.CostOptions)
        if (cost.DefKey != "any"_sym) {
            amounts += base::Concat(amounts.empty() ? "" : " / ", TrialsLook::Amount(cost.Amount));
            graphic = cost.GraphicID();
        }
    const bool costs = !amounts.empty() && GameSettings::Instance().TrialsRevampEnabled;
    details->SetShown(Price, costs);
    if (costs)
        details->Set(Price, amounts, graphic);
}

bool TrialsJoinPanel::CanPay() const
{
    const TrialsDifficultyDef* const difficulty = selected->DifficultyDef();
    // Joining is free while the revamp is off, without a difficulty or without any cost options.
    // Otherwise one option that is met is enough, and here the vials for any difficulty count too,
    // although ShowFee doesn't list them.
    return !GameSettings::Instance().TrialsRevampEnabled || !difficulty || difficulty->CostOptions.empty()
        || std::ranges::any_of(difficulty->CostOptions, [](const Cost& cost) { return cost.Met(); });
}

void TrialsJoinPanel::JoinSelected()
{
    if (selected)
        OnJoin(selected->JoinCode);
}

void TrialsJoinPanel::JoinByCode()
{
    // An empty field is ignored, so neither Enter, the button nor the gamepad can ask to join
    // without a code.
    if (!code->Text().empty())
        OnJoin(code->Text());
}

// --- How old all this is

void TrialsJoinPanel::Refresh()
{
    handler->RefreshData(Bind(this,
                             [this](bool success) {
                                 // The answer can come after Hide. Calling Show then would start
                                 // the timer again for a panel that is out of sight.
                                 if (success && everySecond.Active()) // still shown
                                     Show();
                             }),
        false);
}

// After a refused join the campaign may be full, or gone.
void TrialsJoinPanel::Refreshed()
{
    const std::vector<TrialsCampaignDef*> offered = handler->ShowCampaigns();
    // Compares pointers only and reads nothing through the old one, which may no longer be valid.
    // It must therefore come before ShowSelected, which does read it. With no selection, it stays
    // null.
    if (std::ranges::find(offered, selected) == offered.end())
        selected = nullptr;
    ShowSelected();
    FillList();
}

void TrialsJoinPanel::ShowAge()
{
    // Asked again every second, so the button becomes usable by itself once a refresh is allowed.
    refreshButton->SetEnabled(handler->CanRefresh());
    // Signed, because the clock may be behind ReadTime. A difference of -3 is raised to 0 below
    // and reads "0 seconds ago".
    const std::int64_t seconds = std::int64_t(engine::Utils::NowTime()) - std::int64_t(handler->ReadTime);
    engine::ChangeText(*age,
        game::Text("trials_join_campaign_last_updated"_sym, "Last Updated") + "\n"
            + AgeOf(std::max<std::int64_t>(0, seconds)));
}

// --- Gamepad

void TrialsJoinPanel::ShowPrompts() const
{
    using enum engine::GamepadButton;
    constexpr float besideIcon = 20;
    // These must agree with the cases in OnGamepadOwnerButton, which does the work; here the
    // buttons only get their signs.
    backButton->SetConsoleButton(X);
    sortButton->SetConsoleButton(LeftTrigger, besideIcon);
    filterButton->SetConsoleButton(RightTrigger, besideIcon);
    codeButton->SetConsoleButton(LeftBump);
    refreshButton->SetConsoleButton(RightBump, besideIcon);
    joinButton->SetConsoleButton(A);
}

// All else has a button of its own.
engine::GamepadElements TrialsJoinPanel::GetAllGamepadElements() const
{
    // Open filters take the gamepad over completely, so the rows behind them can't be reached.
    engine::Drawable& shown = filters->IsOpen() ? static_cast<engine::Drawable&>(*filters) : *list;
    return engine::GamepadManager::Instance().GetAllChildrenElements(shown);
}

bool TrialsJoinPanel::OnGamepadOwnerButton(engine::GamepadButton button, engine::GamepadButtonMode mode)
{
    using enum engine::GamepadButton;
    if (mode != engine::GamepadButtonMode::Down)
        return false;
    // While the filters are open, B or the right trigger closes them. Every other press is
    // swallowed here, or it would join, sort or go back behind them.
    if (filters->IsOpen()) {
        if (button == B || button == RightTrigger)
            ToggleFilters();
        return true;
    }
    switch (button) {
    case X:
        GoBack();
        return true;
    case A:
        joinButton->Clicked();
        return true;
    case LeftTrigger:
        FlipSort();
        return true;
    case RightTrigger:
        ToggleFilters();
        return true;
    // Differs from a click on the same button, which joins at once: the first press has to open
    // the typing.
    case LeftBump:
        TypeCode();
        return true;
    case RightBump:
        refreshButton->Clicked();
        return true;
    default:
        return false;
    }
}

// Among the filters from box to box: by direction, the stick would skip short ones.
bool TrialsJoinPanel::OnGamepadOwnerAxis(engine::GamepadAxis axis, engine::GamepadAxisMode mode, Vector2 stick)
{
    if (!filters->IsOpen())
        return false;
    const engine::AxisDirection direction = engine::GamepadUtils::GetDirectionFromVector(stick);
    // A push of the left stick up goes one element back and down one forward. Other movements do
    // nothing but still count as handled while the filters are open.
    if (axis == engine::GamepadAxis::LeftStick && mode == engine::GamepadAxisMode::Impulse
        && (direction == engine::AxisDirection::Up || direction == engine::AxisDirection::Down))
        engine::GamepadManager::Instance().ShiftElement(direction == engine::AxisDirection::Up ? -1 : 1, false);
    return true;
}

// On a keyboard: first the code, then whether to join with it.
void TrialsJoinPanel::TypeCode()
{
    // The focus tells the two presses apart. A second press with nothing typed has no effect, as
    // JoinByCode ignores an empty code.
    if (code->InFocus())
        JoinByCode();
    else
        code->Activate();
}

}
