/*
 * Shows two pages of rows, story and loot, in one scrolling list. The story is rebuilt from the
 * running campaign, while loot entries come from the server through RequestOlder, Answered and
 * AddEntries. ShowTab and ShowRows put the current page into the list, which borrows rows that the
 * pages own. Init has to come first, as it supplies the controller and starts over. The flags
 * isLoading, hasOlder and isFilling decide whether scrolling may ask for another page, and the
 * opening counter drops answers that came too late.
 */
#include "game/dialogs/journal/play_history_panel.h"

#include "base/scoped.h"
#include "engine/core/gamepad_button.h"
#include "engine/display/mouse_updater.h"
#include "engine/foundation/engine_settings.h"
#include "engine/foundation/safe_read.h"
#include "engine/ui/dialogs/dialog_manager.h"
#include "engine/ui/gamepad/console_button.h"
#include "engine/ui/gamepad/gamepad_button.h"
#include "engine/ui/gamepad/gamepad_manager.h"
#include "engine/ui/gamepad/gamepad_utils.h"
#include "engine/ui/kit.h"
#include "engine/ui/widgets/tab_bar.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/area_level.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/battle/area_def.h"
#include "game/defs/campaigns/adventure_def.h"
#include "game/defs/campaigns/cinematic_def.h"
#include "game/defs/campaigns/play_history_def.h"
#include "game/defs/features/quest_def.h"
#include "game/dialogs/settings/titled_checkbox.h"
#include "game/game_text.h"
#include "game/server/server_requests.h"
#include "platform/input/input.h"

namespace game
{

using engine::EngineSettings;
using engine::GamepadButton;
using engine::GamepadManager;
using platform::Input;
using platform::KeyCode;

namespace
{

// The one kind that depends on the gems setting: RequestOlder leaves it out when includeGems is
// off.
constexpr std::int32_t bossLoot = 18;
// The kinds of entries that the server is asked for, by its numbers. It may send other kinds, too.
constexpr std::array<std::int32_t, 17> shownKinds{0, 1, 2, 3, 6, 11, 12, 13, bossLoot, 19, 20, 21, 28, 30, 37, 45, 50};

constexpr float side = 24, bottom = 20, listInset = 10;
constexpr float closeButtonWidth = 50; // of the dialog, beside the checkbox
constexpr std::int32_t tabWidth = 130, tabHeight = 38, tabGap = 6;
// The strip below the list that Layout keeps free for the prompts on consoles.
constexpr float promptHeight = 34;

// The last sequence of the type counts. If that one has no dialogue the result is null, even when
// an earlier one has some. Null scenes give null, too.
CinematicSequence* DialogueOf(const CinematicDef* scenes, CinematicSequenceType type)
{
    CinematicSequence* last = nullptr;
    if (scenes)
        for (const Ref<CinematicSequence>& sequence : scenes->Sequences)
            if (sequence->Type == type)
                last = sequence;
    return last && last->HasDialogue() ? last : nullptr;
}

}

PlayHistoryPanel::PlayHistoryPanel()
    : listFrame(engine::AddPanel(*this, "ContainerBox2")),
      list(New<List>()),
      loadingFrame(engine::AddPanel(*this, "BGStandard")),
      loadingText(engine::AddLabel(*this, game::Text("LOADING_TEXT"_sym, "Loading..."), "Zhavarr26")),
      emptyText(engine::AddLabel(*this,
          game::Text(
              "journal_empty"_sym, "Each adventure has its own journal. This one begins when you complete an area."),
          "Zhavarr16"))
{
    list->DisplayItemSource = Bind<&PlayHistoryPanel::Lend>(this);
    list->DisplayItemReturn = Bind<&PlayHistoryPanel::TakeBack>(this);
    list->ScrollPane().OnScroll.Add(Bind<&PlayHistoryPanel::Scrolled>(this));
    // Directly above its frame, so that the loading and empty texts, added earlier, stay on top of
    // the list.
    addChildAt(list, getChildIndex(listFrame) + 1);
    // On consoles tabs and gemsBox stay null, and elsewhere the prompts do. Other methods test
    // these pointers to tell which controls there are.
    if (engine::IsConsole()) {
        MakePrompts();
        return;
    }

    tabs = New<engine::TabBar>();
    // The order of the tabs has to follow the Tab enum, since StartOver selects one by its number.
    tabs->AddTab(game::Text("JOURNAL_TEXT"_sym, "Journal"), Bind(this, [this] { ShowTab(Tab::Story); }));
    tabs->AddTab(game::Text("LOOT_TEXT"_sym, "Loot"), Bind(this, [this] { ShowTab(Tab::Loot); }));
    addChild(tabs);
    gemsBox = New<TitledCheckbox>();
    gemsBox->Init(game::Text("include_gems"_sym, "Include Gems"), "Zhavarr14");
    gemsBox->SetSelected(includeGems);
    gemsBox->OnClick = Bind<&PlayHistoryPanel::ToggleGems>(this);
    addChild(gemsBox);
}

void PlayHistoryPanel::Init(OstvarsGameController* newController)
{
    // Set before StartOver, which reads the campaign through it and hands it to new rows.
    controller = newController;
    StartOver(Tab::Story);
}

void PlayHistoryPanel::StartOver(Tab first)
{
    // An answer still on its way carries the old number and will be ignored. That is why isLoading
    // can be reset below and a new request sent at once.
    ++opening;
    // Set before ShowTab runs, which would otherwise take this for a change of tabs and save the
    // scroll position of a list that was just cleared.
    tab = first;
    pagesRead = 0;
    hasOlder = true;
    isLoading = false;
    // The list works with plain pointers to the rows, so it lets go of them before the pages drop
    // them.
    list->Clear();
    pages[std::size_t(Tab::Loot)] = {};
    // 1 is the bottom, where the newest rows are. The selection is left alone here, as FillStory
    // carries it over.
    pages[std::size_t(Tab::Story)].scroll = 1;
    FillStory();
    RequestOlder(Waiting::Unseen);
    if (tabs)
        tabs->SetSelectedTab(std::int32_t(first));
    else
        ShowTab(first);
}

// --- Pages

void PlayHistoryPanel::ShowTab(Tab to)
{
    // The position is saved for the page being left, so this has to happen before tab changes. The
    // story can be rebuilt here because the list still holds the rows of the other page.
    if (to != tab) {
        ShownPage().scroll = std::clamp(list->GetScrollPercent(), 0.f, 1.f);
        if (to == Tab::Story)
            FillStory(); // the party goes on meanwhile
    }
    tab = to;
    // The cards belonged to a row of the page that was shown before.
    isAmongCards = false;
    if (gemsBox)
        gemsBox->SetVisible(tab == Tab::Loot);
    ShowRows(ShownPage().scroll);
    ReadOnIfShort();
    if (tabPrompt)
        ShowPrompts();
}

void PlayHistoryPanel::ShowRows(float scroll)
{
    // Room for the scroll bar is taken off whether or not the rows turn out to need one.
    const std::int32_t rowWidth = list->GetScrollWidth() - list->ScrollBarWidth();
    // Clearing and refilling moves the list. Without the flag, Scrolled could take that for
    // somebody scrolling at the top and ask for another page.
    const base::Scoped filling(isFilling, true);
    list->Clear();
    for (const Ref<Row>& row : ShownPage().rows) {
        // FullHeight is only right after Layout for this width.
        row->Layout(rowWidth);
        list->AddItem(row, rowWidth, row->FullHeight());
    }
    list->Refresh();
    list->SetScrollPercent(scroll, true);
    lastScroll = scroll;
    // An empty history doesn't wait forever: AddEntries adds a closing row when nothing is left,
    // which hides the loading text.
    const bool waits = tab == Tab::Loot && ShownPage().rows.empty(); // also after a failure
    loadingFrame->SetVisible(waits);
    loadingText->SetVisible(waits);
    emptyText->SetVisible(tab == Tab::Story && ShownPage().rows.empty());
    const Rect area{listFrame->X(), listFrame->Y(), listFrame->Width(), listFrame->Height()};
    engine::Framed(loadingFrame, 20, loadingText).PlaceInMiddleOf(area); // only works while they are shown
    engine::Row(0, {emptyText}).PlaceInMiddleOf(area);
}

Ref<PlayHistoryListItem> PlayHistoryPanel::Lend(Row* row)
{
    // The row is its own display item, so the list gets the page's object and TakeBack has nothing
    // to do. Portraits are made at this point, for rows that are really needed.
    row->CameIntoView();
    return row;
}

Ref<PlayHistoryListItem> PlayHistoryPanel::MakeRow(const PlayHistoryDef& entry)
{
    const auto row = New<Row>(entry, controller);
    row->OnSelected = Bind<&PlayHistoryPanel::RowSelected>(this);
    return row;
}

// --- Story texts

void PlayHistoryPanel::FillStory()
{
    Page& story = pages[std::size_t(Tab::Story)];
    // Read before the rows are cleared. The new rows are other objects, so the selection is found
    // again by its id; 0 matches none, as ids start at 1.
    const std::int32_t selectedID = story.selected ? story.selected->PlayHistoryId() : 0;
    story.rows.clear();
    ActiveCampaignData& campaign = controller->ActiveCampaign();
    const AdventureDef* const adventure = campaign.CurrentObjective();
    if (!adventure)
        return;
    const std::int32_t current = campaign.HighestAvailableAreaLevel();
    // The highest available area is left out, as it isn't completed yet. With 4 as the highest,
    // the story covers levels 1 to 3, and it ends at the adventure's number of areas in any case.
    for (std::int32_t level = 1; level < current && level <= adventure->BaseNumAreas(); ++level) {
        const Ref<AreaLevel> area = adventure->GetAreaByLevel(campaign, level);
        if (!area)
            continue;
        const AreaDef& def = area->GetAreaDef();
        const CinematicDef* const scenes = def.GetCinematicDef();
        const QuestDef* const quest = def.GetQuestDef();
        // New for each level, so nothing of the previous area remains in them. The rows follow in
        // the order of play: header, opening dialogue, task, closing dialogue.
        PlayHistoryDef header, task;
        header.IsAreaDef = true;
        header.AreaID = level;
        AddToStory(header);
        AddDialogue(DialogueOf(scenes, CinematicSequenceType::Start));
        task.QuestInfo = quest ? quest->DefaultQuestDesc() : std::string();
        if (!task.QuestInfo.empty())
            AddToStory(task);
        AddDialogue(DialogueOf(scenes, CinematicSequenceType::End));
    }
    const auto selected = std::ranges::find(story.rows, selectedID, &Row::PlayHistoryId);
    story.selected = selected == story.rows.end() ? nullptr : selected->Get();
}

void PlayHistoryPanel::AddDialogue(CinematicSequence* spoken)
{
    // Lets FillStory pass on what DialogueOf returns without a check.
    if (!spoken)
        return;
    PlayHistoryDef entry;
    entry.Cinematic = spoken;
    AddToStory(entry);
}

void PlayHistoryPanel::AddToStory(PlayHistoryDef& entry)
{
    std::vector<Ref<Row>>& rows = pages[std::size_t(Tab::Story)].rows;
    // The id is the position counted from 1. A story that grows at its end keeps the ids of
    // earlier rows, which FillStory relies on to find the selection.
    entry.PlayHistoryId = std::int32_t(rows.size()) + 1;
    rows.push_back(MakeRow(entry));
}

// --- History pages of the server

void PlayHistoryPanel::RequestOlder(Waiting waiting)
{
    // One request at a time, and none after an empty page has shown that the history ends.
    if (!hasOlder || isLoading)
        return;
    isLoading = true;
    const bool blocks = waiting == Waiting::Seen;
    const bool locksGamepad = blocks && engine::IsConsole();
    if (locksGamepad)
        GamepadManager::Instance().AddControlsLock();
    // Copied, because the choice of gems changes the list for this request.
    std::vector<std::int32_t> kinds(shownKinds.begin(), shownKinds.end());
    if (!includeGems)
        std::erase(kinds, bossLoot);
    // Pages count from 1. pagesRead grows only after a success, so a failed page is asked for
    // again under the same number.
    ServerRequests::Instance().GetPlayHistory(pagesRead + 1,
        Bind(this,
            [this, locksGamepad, asked = opening](const Json& answer) {
                // Comes before the check of the opening: the lock was taken for this request and
                // has to be released even if its answer no longer counts.
                if (locksGamepad)
                    GamepadManager::Instance().RemoveControlsLock();
                // If the gems are toggled during a request, opening goes from 1 to 2, and the
                // answer that was asked for under 1 is dropped.
                if (asked == opening)
                    Answered(answer);
            }),
        kinds, blocks);
}

void PlayHistoryPanel::Answered(const Json& answer)
{
    // Cleared first, or ReadOnIfShort below couldn't send the next request.
    isLoading = false;
    sinceAnswer = 0;
    const Json& entries = answer["entries"_sym];
    const bool hasWorked = entries.AsList(); // after a failure the next scroll asks for the same page
    if (hasWorked) {
        ++pagesRead;
        if (answer.Has("date"_sym))
            PlayHistoryDef::SetServerOffset(SafeRead::GetString(answer, "date"_sym));
        AddEntries(entries);
    }
    // The new rows are kept in their page and appear when ShowTab goes there.
    if (tab != Tab::Loot)
        return;
    // The rows that were in view stay there; older ones are above them.
    const auto height = [this] { return float(list->ScrollPane().GetScrollHeight()); };
    // The distance to the bottom is measured before the rows change, since older rows come in
    // above. With a range of 1000 and the view at the top, it is 1000; if the range grows to 1500,
    // the new position is 1 - 1000 / 1500, about 0.33, which leaves the 500 new units above.
    const float below = height() - list->ScrollPane().CurrentScrollAmount();
    ShowRows(1);
    // At the very bottom ShowRows(1) has already done the work. The second test also prevents a
    // division by zero when everything fits.
    if (below > 0 && height() > 0)
        list->SetScrollPercent(std::max(0.f, 1 - below / height()), true);
    // After a failure Update asks again, with a pause, instead of a request following at once.
    if (hasWorked)
        ReadOnIfShort();
}

// Nobody can ask for more by scrolling a list that fits.
void PlayHistoryPanel::ReadOnIfShort()
{
    // Answered calls this again after each page, so pages are read until the list can scroll or
    // the history ends.
    if (tab == Tab::Loot && list->ScrollPane().GetScrollHeight() == 0)
        RequestOlder(Waiting::Unseen);
}

void PlayHistoryPanel::AddEntries(const Json& entries)
{
    std::vector<Ref<Row>>& rows = pages[std::size_t(Tab::Loot)].rows;
    PlayHistoryDef entry;
    const std::span<const Json> all = entries.Items();
    // An empty page is how the end is recognised. The row added for it has the id -1.
    if (all.empty()) {
        hasOlder = false;
        entry.NoDataLeft = true;
        entry.PlayHistoryId = -1;
        rows.insert(rows.begin(), MakeRow(entry));
    }
    for (const Json& data : all) { // the newest first
        entry.ReadData(data);
        // An id that is already there is passed over, so a page that overlaps an earlier one adds
        // no row twice.
        if (!entry.Skip() && std::ranges::find(rows, entry.PlayHistoryId, &Row::PlayHistoryId) == rows.end())
            rows.insert(rows.begin(), MakeRow(entry));
    }
    // Inserting at the front turns 9, 8, 7 into 7, 8, 9. The sort by date is stable, so entries of
    // the same date keep that order.
    std::ranges::stable_sort(rows, {}, &Row::Date);
}

// Older entries are fetched when somebody who is at the top scrolls on.
void PlayHistoryPanel::Scrolled()
{
    if (isFilling)
        return;
    const float scroll = list->GetScrollPercent();
    // Reaching the top isn't enough: going from 0.1 to 0 only records the 0, and the next scroll
    // that stays at 0 sends the request.
    if (tab == Tab::Loot && scroll <= lastScroll && lastScroll <= 0)
        RequestOlder(Waiting::Seen);
    lastScroll = scroll;
}

void PlayHistoryPanel::ToggleGems()
{
    includeGems = !includeGems;
    // The kinds asked for are different now, so the pages read so far no longer fit and reading
    // starts at the first one.
    StartOver(Tab::Loot);
}

// --- Keys. The list itself takes them while the pointer is on its entries.

void PlayHistoryPanel::Update(float elapsed)
{
    constexpr float beforeAskingAgain = 5; // meanwhile it goes on saying that it loads
    // The time runs only while no request is under way. This is the way out for a list too short
    // to scroll, where a failed page couldn't be asked for otherwise.
    if (!isLoading && (sinceAnswer += elapsed) > beforeAskingAgain)
        ReadOnIfShort();
    // Keys count while the dialog around the panel is the top one and the pointer is off the list.
    if (engine::DialogManager::Instance().GetTopDialog() != Parent()
        || list->Mask().ScreenBounds().Contains(engine::MouseUpdater::Instance().MousePos))
        return;
    constexpr float beforeRepeating = 0.5f;
    constexpr std::int32_t page = 5;
    if (Input::GetKeyDown(KeyCode::Home) || Input::GetKeyDown(KeyCode::End))
        list->SetScrollPercent(Input::GetKeyDown(KeyCode::Home) ? 0 : 1, false);
    constexpr std::pair<KeyCode, std::int32_t> keys[]{
        {KeyCode::Up, -1}, {KeyCode::Down, 1}, {KeyCode::PageUp, -page}, {KeyCode::PageDown, page}};
    for (const auto& [key, rows] : keys) {
        if (!Input::GetKey(key))
            continue;
        if (Input::GetKeyDown(key))
            keyHeld = 0;
        // A key scrolls once when pressed, rests for half a second, then scrolls at each update.
        // The first held key in the table wins, as the loop ends with it.
        if (keyHeld == 0 || keyHeld > beforeRepeating)
            ScrollRows(rows);
        keyHeld += elapsed;
        return;
    }
}

void PlayHistoryPanel::ScrollRows(std::int32_t by)
{
    for (; by < 0; ++by)
        list->ScrollPane().ScrollUpOneItem();
    for (; by > 0; --by)
        list->ScrollPane().ScrollDownOneItem();
}

// --- Gamepad

void PlayHistoryPanel::MakePrompts()
{
    // Pointers to the members, so that the loop fills the members themselves.
    for (Ref<engine::ConsoleButton>* const prompt : {&tabPrompt, &gemsPrompt, &cardsPrompt}) {
        *prompt = New<engine::ConsoleButton>();
        addChild(*prompt);
    }
    cardsPrompt->Init(engine::ConsoleButtonData({GamepadButton::DPadLeft, GamepadButton::DPadRight},
        "$ " + game::Text("left"_sym, "Left") + " / $ "
            + game::Text("right_to_view_loot_cards"_sym, "Right to view loot cards")));
}

void PlayHistoryPanel::ShowPrompts()
{
    const bool isLoot = tab == Tab::Loot;
    const auto label = [](Symbol key, std::string_view english) { return "$ " + game::Text(key, english); };
    // The labels of Y and X name what pressing them will bring, not what is shown now, so they are
    // set again whenever the tab changes.
    tabPrompt->Init(engine::ConsoleButtonData(GamepadButton::Y,
        isLoot ? label("show_journal_entries"_sym, "Show Journal Entries")
               : label("show_loot_entries"_sym, "Show Loot Entries")));
    gemsPrompt->Init(engine::ConsoleButtonData(GamepadButton::X,
        includeGems ? label("hide_gems"_sym, "Hide Gems") : label("include_gems"_sym, "Include Gems")));
    gemsPrompt->SetVisible(isLoot);
    cardsPrompt->SetVisible(isLoot);
    float x = float(width);
    // Placed from the right edge leftwards, each after its own Layout, which its width depends on.
    // At a width of 800, a prompt 200 wide starts at 590 and the next one ends at 560. The tab
    // prompt comes first, so hiding the others doesn't move it.
    for (const Ref<engine::ConsoleButton>& prompt : {tabPrompt, cardsPrompt, gemsPrompt}) {
        prompt->Layout();
        x -= prompt->Width() + listInset;
        prompt->SetPosition({x, float(height) - prompt->Height()});
        x -= 2 * listInset;
    }
}

engine::GamepadElements PlayHistoryPanel::GetAllGamepadElements() const
{
    if (isAmongCards && ShownPage().selected)
        return ShownPage().selected->LootCards();
    engine::GamepadElements inView;
    for (const Ref<Row>& row : ShownPage().rows)
        if (row->AttachedToRoot())
            inView.push_back(row);
    return inView;
}

engine::IGamepadElement* PlayHistoryPanel::GetDefaultGamepadElement() const
{
    const engine::GamepadElements all = GetAllGamepadElements();
    if (all.empty())
        return nullptr;
    if (isAmongCards)
        return all.front();
    Row* const selected = ShownPage().selected;
    // A selected row that was scrolled away can't be taken, so the lowest one in view stands in
    // for it.
    return selected && selected->AttachedToRoot() ? selected : all.back();
}

bool PlayHistoryPanel::OnGamepadOwnerButton(GamepadButton button, engine::GamepadButtonMode mode)
{
    if (mode != engine::GamepadButtonMode::Down)
        return false;
    if (button == GamepadButton::Y)
        ShowTab(tab == Tab::Loot ? Tab::Story : Tab::Loot);
    else if (button == GamepadButton::X)
        ToggleGems();
    else
        return false;
    // Otherwise the gamepad would stay with an element of the page that was left.
    GamepadManager::Instance().RefreshOwner(); // each tab has a selected entry of its own
    return true;
}

bool PlayHistoryPanel::OnGamepadOwnerAxis(engine::GamepadAxis axis, engine::GamepadAxisMode mode, Vector2 stick)
{
    using engine::AxisDirection;
    const AxisDirection direction = engine::GamepadUtils::GetDirectionFromVector(stick);
    if (direction == AxisDirection::None)
        return false;
    if (axis == engine::GamepadAxis::RightStick)
        return mode == engine::GamepadAxisMode::Sustain && list->ScrollByGamepad(stick);
    // The other modes are taken without effect, so that one push makes one step.
    if (mode != engine::GamepadAxisMode::Impulse)
        return true;
    const bool isSideways = direction == AxisDirection::Left || direction == AxisDirection::Right;
    // Sideways leads into the cards, up or down leads out of them. Leaving goes on below, so the
    // same push also moves to the next row; entering stops here, even if EnterCards found no
    // cards.
    if (isSideways != isAmongCards) {
        EnterCards(isSideways);
        if (isSideways)
            return true; // it is on the first card
    }
    // Scrolling starts only where there is no neighbour to move to: at the edge of the cards the
    // loot shifts by one, at the edge of the rows the list moves by one.
    if (GamepadManager::Instance().Moved(engine::GamepadUtils::SnapVector(stick), false))
        return true;
    if (isSideways) {
        if (Row* const row = ShownPage().selected)
            row->ScrollLoot(direction == AxisDirection::Left ? -1 : 1);
    } else {
        ScrollRows(direction == AxisDirection::Up ? -1 : 1);
        // A list that is already at its top may have no movement to report, so the push is passed
        // on here to ask for older entries.
        Scrolled();
    }
    return true;
}

void PlayHistoryPanel::EnterCards(bool enter)
{
    // A row without loot has no cards, and the gamepad would have nothing to stand on.
    if (enter && (!ShownPage().selected || ShownPage().selected->LootCards().empty()))
        return;
    isAmongCards = enter;
    GamepadManager::Instance().RefreshOwner();
}

// --- Layout

void PlayHistoryPanel::Layout(std::int32_t newWidth, std::int32_t newHeight)
{
    width = newWidth;
    height = newHeight;
    const bool onConsole = !tabs;
    // Beside the tabs the frame starts at 36, 2 above their lower edge. At a height of 600 it is
    // 542 high and ends at 578.
    const Rect frame = onConsole
        ? Rect{0, 0, float(width), float(height) - promptHeight}
        : Rect{side, tabHeight - 2, float(width) - 2 * side, float(height) - tabHeight - bottom};
    listFrame->SetPosition(frame.Position());
    listFrame->SetWidth(frame.width);
    listFrame->SetHeight(frame.height);
    list->SetPosition(frame.Position() + Vector2{listInset, listInset});
    list->Layout(std::int32_t(frame.width - 2 * listInset), std::int32_t(frame.height - 2 * listInset));
    if (!onConsole) {
        tabs->Layout(tabWidth, tabHeight, tabGap);
        tabs->SetPosition({side + 8, 0});
        gemsBox->SetPosition({float(width) - closeButtonWidth - side - gemsBox->Width(), 4});
    }
    // The rows have to be laid out for the new width. Before Init there is no controller and
    // nothing to show.
    if (controller)
        ShowTab(tab);
}

}
