/*
 * Runs the seasons window from loading to closing. Show asks for the season's details;
 * DetailsLoaded then takes the current season, subscribes to the account's events, fills in values
 * and tabs and shows the dialog. The pages are panels of which a PanelHolder shows one at a time,
 * and the list of pages keeps the order of the tabs, so that a panel can be turned into a tab's
 * index. The season's number, set in DetailsLoaded, steers nearly everything else. Update drives
 * the panels and watches for a previewed season to begin, which loads the details once more.
 */
#include "game/dialogs/seasons/seasons_dialog.h"

#include "base/text.h"
#include "engine/core/gamepad_button.h"
#include "engine/core/util/utils_random.h"
#include "engine/display/text/uniform_scaled_graphic.h"
#include "engine/foundation/engine_settings.h"
#include "engine/foundation/utils_number.h"
#include "engine/ui/dialogs/dialog_transitioner_slide.h"
#include "engine/ui/gamepad/console_button.h"
#include "engine/ui/gamepad/gamepad_manager.h"
#include "engine/ui/kit.h"
#include "engine/ui/widgets/progress_bar.h"
#include "engine/ui/widgets/tab_bar.h"
#include "game/app/game_settings.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/defs/progress/challenge_def.h"
#include "game/defs/progress/reset_currency_def.h"
#include "game/defs/progress/season_def.h"
#include "game/defs/progress/season_reward_def.h"
#include "game/dialogs/game_dialogs.h"
#include "game/dialogs/generic_dialog_background.h"
#include "game/dialogs/panel_holder.h"
#include "game/dialogs/seasons/season_bonus_rewards_panel.h"
#include "game/dialogs/seasons/season_buffs_panel.h"
#include "game/dialogs/seasons/season_colors.h"
#include "game/dialogs/seasons/seasons_quests_panel2.h"
#include "game/dialogs/seasons/seasons_rewards_panel2.h"
#include "game/dialogs/seasons/seasons_summary_panel.h"
#include "game/game_text.h"
#include "game/hud/notices/track_challenge_toggle.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/user/account/user_season_data.h"
#include "game/user/account/user_seasons_handler.h"
#include "game/user/stats/challenge_set.h"
#include "game/user/stats/user_tracked_challenge_handler.h"
#include "game/widgets/console_tab_bar.h"

namespace game
{

namespace
{

constexpr float width = 1270;
constexpr float tabsLeft = 26, tabWidth = 132, russianTabWidth = 150;
constexpr std::int32_t tabHeight = 33, tabGap = 8;
constexpr Vector2 faqSize{60, 30}, trackSize{200, 30};
constexpr float promptSize = 22, promptRoom = 40; // of the buttons' symbols on consoles
constexpr float titleIconSize = 40;
constexpr std::int32_t lastSeasonWithBonusTracks = 4, lowScreen = 740;

// The frame of consoles has its title inside.
Vector2 FullSize()
{
    return {width, engine::IsConsole() ? 700.f : 686.f};
}

// In the dialog's coordinates. The tabs, the console's tab bar and the player's values are all
// placed from its top edge, so they move with it. On consoles it starts at 80 instead of 67, below
// the title.
Rect PageArea()
{
    return engine::IsConsole() ? Rect{18, 80, 1234, 602} : Rect{18, 67, 1234, 601};
}

UserSeasonsHandler& Seasons()
{
    return UserData::Instance().SeasonsHandler();
}

}

// These four panels are made once and get their season in ShowTabs. The bonus page isn't among
// them, as its type depends on the season.
SeasonsDialog::SeasonsDialog(engine::Drawable* parentClip)
    : FramedDialog(parentClip, "", FullSize()),
      seasonIcon(engine::AddIcon(*this, "", {titleIconSize, titleIconSize})),
      titleFavorIcon(engine::AddIcon(*this, "", {titleIconSize, titleIconSize})),
      pageFrame(engine::AddPanel(*this, "Seasons_Page", PageArea())),
      panels(New<PanelHolder>()),
      tabs(New<engine::TabBar>()),
      trackAllButton(engine::AddButton(*this, "Button_SimpleGreen", "", trackSize)),
      faqButton(engine::AddButton(*this, "Button_SimpleBlue", game::Text("faq"_sym, "FAQ"), faqSize)),
      level(engine::AddLabel(*this, "", "Zhavarr18", {.outlined = true})),
      levelProgress(New<engine::ProgressBar>("QuestBar_QuestProgressBorder", "QuestBar_QuestProgressBar")),
      favorIcon(engine::AddIcon(*this, "", {26, 26})),
      favor(engine::AddLabel(*this, "", "Zhavarr18", {.outlined = true, .color = SeasonColors::Honey})),
      summary(New<SeasonsSummaryPanel>(*this)),
      quests(New<SeasonsQuestsPanel2>(*this)),
      rewards(New<SeasonsRewardsPanel2>(*this, false)),
      buffs(New<SeasonBuffsPanel>(*this))
{
    seasonIcon->SetVisible(!engine::IsConsole()); // on the console both icons stand on the title's plate
    titleFavorIcon->SetVisible(!engine::IsConsole());
    if (!engine::IsConsole()
        && engine::EngineSettings::Instance().ScreenHeight <= lowScreen) // the title has to stay on it
        if (auto* const slide = dynamic_cast<engine::DialogTransitionerSlide*>(Transitioner.Get()))
            slide->TargetOffsetY = 12;
    // Room for an icon on each side of the title: 2 * 40 + 20 = 100.
    Frame().AddExtraTitlebarWidth(std::int32_t(2 * titleIconSize + 20));
    const Rect pageArea = PageArea();
    panels->SetPosition(pageArea.Position());
    panels->Layout(std::int32_t(pageArea.width), std::int32_t(pageArea.height));
    tabs->SetPosition({tabsLeft, pageArea.y - float(tabHeight)});
    levelProgress->Layout(72, 16);
    for (engine::Drawable* const part : std::initializer_list<engine::Drawable*>{panels, tabs, levelProgress})
        addChild(part);
    // Has to come before the buttons are placed: it widens them, and their places are counted
    // leftwards from their widths.
    if (engine::IsConsole())
        BecomeConsoleDialog();
    // On consoles the right end is 1270 - 18 = 1252, so an FAQ button 100 wide starts at 1152 and
    // the tracking button ends 6 before it, at 1146.
    const float right = engine::IsConsole() ? width - 18 : Frame().CloseButtonLeft() - 8;
    const float top = engine::IsConsole() ? 18 : 8;
    faqButton->SetPosition({right - faqButton->Width(), top});
    trackAllButton->SetPosition({faqButton->X() - 6 - trackAllButton->Width(), top});
    faqButton->OnClick = Bind<&SeasonsDialog::ShowFAQ>(this);
    trackAllButton->OnClick = Bind<&SeasonsDialog::TrackAll>(this);
    // The gamepad runs the same handlers as a click, but without needing the button to be visible;
    // TrackAll checks that for itself.
    SetButtonAction(engine::GamepadButton::Y, Bind<&SeasonsDialog::ShowFAQ>(this));
    SetButtonAction(engine::GamepadButton::L3, Bind<&SeasonsDialog::TrackAll>(this));
    // Added once, unlike the account's events, which come with DetailsLoaded and go with Hide. So
    // it can also arrive while the dialog is closed.
    Seasons().OnActiveSeasonEnded.Add(Bind<&SeasonsDialog::SeasonEnded>(this));
}

void SeasonsDialog::BecomeConsoleDialog()
{
    tabs->RemoveFromParent(); // each showing makes a ConsoleTabBar
    // The symbol gets its own 40, so the text keeps its room: 60 becomes 100 here, and 200 becomes
    // 240 below.
    faqButton->SetDimensions(std::int32_t(faqSize.x + promptRoom), std::int32_t(faqSize.y));
    trackAllButton->SetDimensions(std::int32_t(trackSize.x + promptRoom), std::int32_t(trackSize.y));
    faqButton->SetConsoleButton(engine::GamepadButton::Y, promptSize);
    trackAllButton->SetConsoleButton(engine::GamepadButton::L3, promptSize);
    ShowWayOut(false);
}

// --- Opening and closing

void SeasonsDialog::Show(bool onCampaignMap)
{
    // Only kept here; ShowTabs hands it to each page. Nothing appears until the details are
    // loaded.
    isOpenOnCampaignMap = onCampaignMap;
    Seasons().LoadSeasonDetails(Bind<&SeasonsDialog::DetailsLoaded>(this));
}

// Runs after each load: on opening, and again in an open dialog when its previewed season begins.
// Each step therefore has to replace what an earlier run left, not add to it.
void SeasonsDialog::DetailsLoaded()
{
    UserSeasonsHandler& seasons = Seasons();
    seasonID = seasons.GetCurrentSeasonID();
    if (seasonID < 1) // the last one has ended while the game ran
        return;
    // Either definition may be missing. The title then becomes text such as "Season 7", and the
    // icon gets graphic 0.
    const SeasonDef* const season = OstvarsGameDataSet::Instance().GetSeasonDefByID(seasonID);
    const ResetCurrencyDef* const currency = seasons.GetSeasonResetCurrencyDef(seasonID);
    Frame().SetTitle(season ? season->Name : base::Concat("Season ", seasonID));
    if (engine::IsConsole())
        FitOnConsole(FullSize());
    else
        Resize(FullSize());
    const engine::Drawable& plate = Frame().TitleBox();
    // Centres the icons in the plate's height and sets them in twice as far from its ends. A plate
    // 60 high gives an inset of 10, so the first icon starts 20 from the left and the second ends
    // 20 from the right.
    const float inset = (Frame().TitleBoxHeight() - titleIconSize) / 2;
    seasonIcon->SetGraphicByID(season ? season->IconGraphicID : 0);
    seasonIcon->SetPosition(plate.Position() + Vector2{2 * inset, inset});
    titleFavorIcon->SetGraphicByID(currency ? currency->GraphicID : 0);
    titleFavorIcon->SetPosition(plate.Position() + Vector2{plate.Width() - titleIconSize - 2 * inset, inset});

    // Without this, a second load in an open dialog would subscribe each handler twice.
    account.Clear();
    UserEventDispatcher& events = UserData::Instance().EventDispatcher();
    account(events.SeasonFavorChanged, Bind<&SeasonsDialog::ValueChanged>(this));
    account(events.SeasonLevelXPChanged, Bind<&SeasonsDialog::ValueChanged>(this));
    account(events.SeasonLevelChanged, Bind<&SeasonsDialog::ValueChanged>(this));
    account(events.SeasonLevelProgressChanged, Bind<&SeasonsDialog::ValueChanged>(this));
    // The button's text depends both on which quests exist and on which are tracked, so changes to
    // either lead to ShowTracked.
    account(events.TrackedGoalAdded, Bind<&SeasonsDialog::ShowTracked>(this));
    account(events.TrackedGoalRemoved, Bind<&SeasonsDialog::ShowTracked>(this));
    account(events.TrackedGoalsBatchAdded, Bind<&SeasonsDialog::ShowTracked>(this));
    account(events.TrackedGoalsBatchRemoved, Bind<&SeasonsDialog::ShowTracked>(this));
    account(events.AvailableSeasonChallengesUpdated, Bind<&SeasonsDialog::ShowTracked>(this));
    account(events.ChallengeSetsReloaded, Bind<&SeasonsDialog::ShowTracked>(this));
    account(events.ChallengeCompleted, Bind<&SeasonsDialog::ShowTracked>(this));

    ShowValues();
    ShowTracked();
    // Fills the pages and selects one before the dialog is shown.
    ShowTabs();
    ShowDialog();
    seasons.SeasonOpened();
}

void SeasonsDialog::Hide(bool instant)
{
    // The account's events stop at once, while the panels stay open until FinishHide, so the page
    // is still there as the dialog leaves.
    account.Clear();
    TrackChallengeToggle::HideToolTip();
    FramedDialog::Hide(instant);
}

void SeasonsDialog::FinishHide()
{
    FramedDialog::FinishHide();
    panels->Close();
}

void SeasonsDialog::SeasonEnded()
{
    if (Active())
        Hide();
}

// Called on every frame, and acts once for each season: the dialog must be open on the preview
// season, and that season's time to start must have run out. The exchange stands last, so that the
// season is marked only when the other tests have passed. It returns the old value: for season 7
// the first such frame gets an earlier number and starts the timer, the next one gets 7 and
// returns.
void SeasonsDialog::LoadWhenSeasonBegins()
{
    const UserSeasonData* const season = Seasons().GetUserSeasonData(seasonID);
    if (!Active() || !season || seasonID != Seasons().PreviewSeasonID || season->TimeToStart.Active()
        || std::exchange(begunSeasonID, seasonID) == seasonID)
        return;
    // The timer and the server's answer both take time, and the dialog may be closed meanwhile.
    // DetailsLoaded would show it again, so Active is asked once more at the end.
    const auto load = [this] {
        const auto loaded = [this] {
            if (Active())
                DetailsLoaded();
        };
        Seasons().LoadSeasonDetails(Bind(this, loaded), false);
    };
    // Not all players ask the server at once.
    beginTimer.Start(
        engine::Utils::RandomFloatInRange(2, 8), Bind(this, load), engine::Repeat::Once, engine::FrameTime::Real);
}

// --- Pages

void SeasonsDialog::EnsureBonusPage()
{
    // The panel is kept while the season stays the same and replaced for another. Season 4 gets a
    // second reward track, season 5 a SeasonBonusRewardsPanel.
    if (bonusRewards && bonusRewardsSeason == seasonID)
        return;
    bonusRewardsSeason = seasonID;
    if (seasonID > lastSeasonWithBonusTracks)
        bonusRewards = New<SeasonBonusRewardsPanel>(*this);
    else
        bonusRewards = New<SeasonsRewardsPanel2>(*this, true);
}

// Builds the tabs anew each time, since a season that has ended has fewer of them, and gives every
// page the current season on the way.
void SeasonsDialog::ShowTabs()
{
    EnsureBonusPage();
    tabs->ClearTabs();
    // The old bar has to leave the display before its reference is overwritten below.
    if (consoleTabs)
        consoleTabs->RemoveFromParent();
    if (engine::IsConsole())
        consoleTabs = New<ConsoleTabBar>(std::int32_t(promptSize), "Zhavarr16", "Zhavarr18");
    pages.clear();
    // A page and its tab are added together, as SelectTab uses the place in pages as the tab's
    // index.
    const auto add = [this](SeasonsDialogPanel& panel, Symbol key, std::string_view english) {
        panel.Init(seasonID, isOpenOnCampaignMap);
        pages.push_back(&panel);
        // Kept by the tab and run later. The reference is to the panel itself, not to the
        // parameter, so it outlives this call. Showing a page also remembers it for the next
        // opening and sets the prompt for B back to Close, in case the page before had it on Back;
        // the gamepad's owner is refreshed because its elements now come from another panel.
        const auto show = [this, &panel] {
            lastPage = &panel;
            panels->Show(panel);
            ShowWayOut(false);
            engine::GamepadManager::Instance().RefreshOwner();
        };
        if (consoleTabs)
            consoleTabs->AddTab(game::Text(key, english), Bind(this, show));
        else
            tabs->AddTab(game::Text(key, english), Bind(this, show)).SetName(base::Concat("page ", english));
    };
    // After the end there is nothing left to play for, so the quests and buffs go and three pages
    // remain.
    const bool hasEnded = seasonID == Seasons().PostviewSeasonID;
    add(*summary, "SUMMARY_TEXT"_sym, "Summary");
    if (!hasEnded)
        add(*quests, "quests"_sym, "Quests");
    add(*rewards, "rewards"_sym, "Rewards");
    add(*bonusRewards, "bonus_rewards"_sym, "Bonus Rewards");
    if (!hasEnded)
        add(*buffs, "buffs"_sym, "Buffs");
    if (consoleTabs) {
        addChild(consoleTabs);
        consoleTabs->Layout();
        consoleTabs->SetPosition({PageArea().x + 3, PageArea().y - 1 - promptSize});
    }
    tabs->Layout(
        GameSettings::Instance().Language() == GameLanguage::Russian ? russianTabWidth : tabWidth, tabHeight, tabGap);
    // Returns to the page shown last, also when the tabs are rebuilt in an open dialog.
    SelectTab(lastPage);
}

// The panel is only compared, never used. Null, or one that has no tab now, such as the quests of
// an ended season, gives index 0: the summary, which ShowTabs adds first.
void SeasonsDialog::SelectTab(const SeasonsDialogPanel* panel)
{
    const auto found = std::ranges::find(pages, panel);
    const std::int32_t index = found == pages.end() ? 0 : std::int32_t(found - pages.begin());
    if (consoleTabs)
        consoleTabs->SelectTab(index);
    else
        tabs->SetSelectedTab(index);
}

void SeasonsDialog::RefreshPage()
{
    panels->Refresh();
}

void SeasonsDialog::ShowWayOut(bool leadsBack)
{
    // Only consoles have this prompt, so callers needn't ask for the platform.
    if (!engine::IsConsole())
        return;
    const std::string text = leadsBack ? game::Text("back"_sym, "Back") : game::Text("close"_sym, "Close");
    SetBottomContextMenu(std::array{engine::ConsoleButtonData(engine::GamepadButton::B, "$" + text)}, false);
    FitOnConsole(FullSize());
}

void SeasonsDialog::SelectRewardsTab()
{
    SelectTab(rewards);
}

void SeasonsDialog::SelectBonusRewardsTab()
{
    SelectTab(bonusRewards);
}

void SeasonsDialog::GoToRewardInRewardShop(std::int32_t rewardID)
{
    const SeasonRewardDef* const reward = OstvarsGameDataSet::Instance().GetSeasonRewardDefByID(rewardID);
    if (!reward)
        return;
    // Every tier but the normal one belongs to the bonus page. The cast gives null where that page
    // isn't a track, as after season 4, and then not even the tab changes.
    auto* const track = reward->TierID == SeasonRewardTierDef::NormalRewardTrackTierID
        ? rewards.Get()
        : dynamic_cast<SeasonsRewardsPanel2*>(bonusRewards.Get());
    if (!track)
        return;
    // The tab is changed first, so that the reward is selected on the page being shown.
    SelectTab(track);
    track->SelectReward(rewardID);
}

// --- The player's values

void SeasonsDialog::ValueChanged(std::int32_t season)
{
    // The events carry their season's number; those of another season don't touch what is shown.
    if (season == seasonID)
        ShowValues();
}

void SeasonsDialog::ShowValues()
{
    const UserSeasonsHandler& seasons = Seasons();
    // A previewed season has no values of the player yet, so the whole group is hidden. It returns
    // when DetailsLoaded runs after the start.
    const bool hasBegun = seasonID != seasons.PreviewSeasonID;
    for (engine::Drawable* const part :
        std::initializer_list<engine::Drawable*>{level, levelProgress, favorIcon, favor})
        part->SetVisible(hasBegun);
    if (!hasBegun)
        return;
    const ResetCurrencyDef* const currency = seasons.GetSeasonResetCurrencyDef(seasonID);
    favorIcon->SetGraphicByID(currency ? currency->GraphicID : 1);
    // An amount below zero is shown as 0.
    engine::ChangeText(*favor, engine::Utils::FormatBigNumber(std::max(seasons.GetSeasonFavor(seasonID), 0.0), true));
    engine::ChangeText(*level,
        base::Replace(game::Text("hero_list_item_level"_sym, "Lvl $(amount)"), "$(amount)",
            base::Concat(seasons.GetSeasonLevel(seasonID))));
    levelProgress->UpdateBar(seasons.GetSeasonLevelProgress(seasonID), false);
    levelProgress->OverrideText("", "Zhavarr10");
    const Rect pageArea = PageArea();
    const float line = pageArea.y - 14, right = pageArea.x + pageArea.width;
    // Sets a part so that it ends at the given x, centred on the line, and returns its left edge,
    // from which the next part is placed.
    const auto place = [line](engine::Drawable& part, float end, float partWidth, float partHeight) {
        part.SetPosition({end - partWidth, std::floor(line - partHeight / 2)});
        return end - partWidth;
    };
    // From right to left, because the widths of the texts vary. With the right end at 1252 and a
    // favor text 50 wide, the text starts at 1202, the icon at 1172 and the bar at 1078, and the
    // level ends at 1070. The texts have to be set before this, as their widths are measured here.
    const float beforeFavor = place(*favor, right, favor->TextWidth(), favor->TextHeight());
    const float beforeIcon = place(*favorIcon, beforeFavor - 4, 26, 26);
    const float beforeBar = place(*levelProgress, beforeIcon - 22, 72, 16);
    place(*level, beforeBar - 8, level->TextWidth(), level->TextHeight());
}

void SeasonsDialog::ShowFAQ()
{
    GameDialogs::Instance().ShowFAQDialog(
        game::Text("seasons_faq_title"_sym, "Seasons FAQ"), game::Text("seasons_faq"_sym));
}

// --- All quests at once

std::vector<ChallengeDef*> SeasonsDialog::FindQuestsToTrack() const
{
    std::vector<ChallengeDef*> found;
    // Without a set the list stays empty. A quest needs just one of the four marks, and completed
    // ones are included.
    if (const ChallengeSet* const set = Seasons().GetChallengeSetForSeason(seasonID))
        for (const auto& [id, quest] : set->ChallengesByID)
            if (quest->IsActiveSeasonDailyChallenge || quest->IsActiveSeasonalChallenge
                || quest->IsActiveMilestoneChallenge || quest->IsActiveBonusChallenge)
                found.push_back(quest);
    return found;
}

bool SeasonsDialog::AreAllTracked() const
{
    const UserTrackedChallengeHandler& tracked = UserData::Instance().TrackedChallengeHandler();
    // A completed quest counts as done whether it is tracked or not; otherwise one such quest
    // would keep the button from ever offering to untrack. An empty list counts as all tracked.
    return std::ranges::all_of(FindQuestsToTrack(),
        [&tracked](const ChallengeDef* quest) { return quest->Complete || tracked.IsGoalTracked(quest); });
}

void SeasonsDialog::TrackAll()
{
    // L3 comes here even when the button is hidden, which means that tracking is switched off or
    // the season isn't the active one.
    if (!trackAllButton->Visible())
        return;
    UserTrackedChallengeHandler& tracked = UserData::Instance().TrackedChallengeHandler();
    // If just one open quest is untracked, the button tracks the whole list; it untracks only when
    // none is left. The text isn't changed here but by ShowTracked, on the events of the tracked
    // goals.
    if (AreAllTracked())
        tracked.UntrackGoals(FindQuestsToTrack());
    else
        tracked.TrackGoals(FindQuestsToTrack());
}

void SeasonsDialog::ShowTracked()
{
    trackAllButton->SetVisible(
        GameSettings::Instance().ChallengeTrackingEnabled && seasonID == Seasons().ActiveSeasonID);
    const bool areTracked = AreAllTracked();
    // English alone has the longer text with the word "Season"; the other languages use the keys
    // without it.
    const std::string text = GameSettings::Instance().Language() == GameLanguage::English ? areTracked
            ? game::Text("untrack_all_season_quests"_sym, "Untrack All Season Quests")
            : game::Text("track_all_season_quests"_sym, "Track All Season Quests")
        : areTracked ? game::Text("untrack_all_quests"_sym, "Untrack All Quests")
                     : game::Text("track_all_quests"_sym, "Track All Quests");
    trackAllButton->SetButtonText(text, "Zhavarr13");
}

// --- Gamepad

void SeasonsDialog::Update(float elapsed)
{
    // The season's start is checked last, after the base class and the shown page have had their
    // frame.
    FramedDialog::Update(elapsed);
    panels->Update(elapsed);
    LoadWhenSeasonBegins();
}

engine::GamepadElements SeasonsDialog::GetAllGamepadElements() const
{
    return panels->GetAllGamepadElements();
}

engine::IGamepadElement* SeasonsDialog::GetDefaultGamepadElement() const
{
    return panels->GetDefaultGamepadElement();
}

bool SeasonsDialog::OnGamepadOwnerButton(engine::GamepadButton button, engine::GamepadButtonMode mode)
{
    // The first to take the button keeps it: the tab bar, then the page, then the frame. So a page
    // can use B to go back before the frame gets to see it. The tab bar exists on consoles only.
    return (consoleTabs && consoleTabs->OnGamepadButton(button, mode)) || panels->OnGamepadOwnerButton(button, mode)
        || FramedDialog::OnGamepadOwnerButton(button, mode);
}

bool SeasonsDialog::OnGamepadOwnerAxis(engine::GamepadAxis axis, engine::GamepadAxisMode mode, Vector2 stick)
{
    return panels->OnGamepadOwnerAxis(axis, mode, stick);
}

}
