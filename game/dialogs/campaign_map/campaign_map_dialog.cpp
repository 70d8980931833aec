/*
 * Runs the full-screen map from its opening to the start of an adventure. Show resets the state
 * and asks for the campaigns; once they have come and the slide has ended, DoReveals picks a
 * campaign and passes it to ShowCampaignMap, which later changes of map go through too. While
 * waiting is set, closing, choosing a place and changing campaign are refused; RevealsDone clears
 * it after the first map, NewObjectiveStarted sets it again and GameStarted ends it by hiding the
 * dialog. The setup methods read currentCampaign, so it is set before they run.
 */
#include "game/dialogs/campaign_map/campaign_map_dialog.h"

#include "engine/core/util/utils_time.h"
#include "engine/display/drawable_button.h"
#include "engine/display/pan_zoom_container.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/dialogs/dialog_manager.h"
#include "engine/ui/dialogs/dialog_transitioner.h"
#include "engine/ui/kit.h"
#include "game/app/account_reload.h"
#include "game/app/game_settings.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/campaigns/adventure_def.h"
#include "game/defs/campaigns/campaign_def.h"
#include "game/defs/campaigns/location_def.h"
#include "game/defs/campaigns/map_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/defs/progress/season_def.h"
#include "game/dialogs/campaign_map/alternate_map_display.h"
#include "game/dialogs/campaign_map/campaign_map_display.h"
#include "game/dialogs/campaign_map/campaign_selector.h"
#include "game/dialogs/campaign_map/divine_currency_display.h"
#include "game/dialogs/campaign_map/location_adventures_dialog.h"
#include "game/dialogs/campaign_map/map_tutorial.h"
#include "game/dialogs/campaign_map/quest_log_drop_down.h"
#include "game/dialogs/game_dialogs.h"
#include "game/dialogs/patrons/patron_select_display.h"
#include "game/dialogs/timegate/time_gate_dialog2.h"
#include "game/game_text.h"
#include "game/hud/notices/quest_log.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/user/account/user_seasons_handler.h"
#include "game/user/features/special_event_handler.h"
#include "game/user/features/user_patron_handler.h"
#include "game/user/features/user_reset_currency_handler.h"
#include "game/user/features/user_special_events.h"
#include "game/user/features/user_trials_handler.h"
#include "game/user/party/user_instance_objective_handler.h"
#include "game/user/party/user_instance_patron_handler.h"
#include "game/user/party/user_instance_stat_handler.h"
#include "game/user/stats/campaign_stats.h"
#include "game/user/stats/user_stat_handler.h"

namespace game
{

namespace
{

constexpr float fadeTime = 0.1f;

}

CampaignMapDialog::CampaignMapDialog(engine::Drawable* parentClip)
    : Dialog(parentClip),
      background(engine::AddPanel(*this, "BGThick")),
      title(engine::AddLabel(*this, game::Text("CAMPAIGNMAPDIALOG_CAMPAIGN_MAP_TEXT"_sym, "Campaign Map"), "Zhavarr30",
          {.outlined = true})),
      mapDisplay(New<CampaignMapDisplay>(this)),
      selector(New<CampaignSelector>()),
      currency(New<DivineCurrencyDisplay>())
{
    for (Ref<engine::Drawable>& lamp : titleLamps)
        lamp = engine::AddIcon(*this, "CampaignMap_Lamp", {44, 44});
    addChild(mapDisplay);
    mapDisplay->OnLocationsLoaded = Bind<&CampaignMapDialog::LocationsLoaded>(this);
    mapDisplay->OnLocationClicked = Bind<&CampaignMapDialog::ShowAdventuresAtLocation>(this);
    // Children added later lie above earlier ones, so the cover hides the map but neither the
    // frame nor the controls added below. Both cover and frame ignore the mouse, otherwise they
    // would keep clicks from the map beneath.
    cover = engine::AddBox(*this, {}, Color::Black);
    cover->SetMouseEnabled(false);
    mapFrame = engine::AddPanel(*this, "AchievementIcon_Container");
    mapFrame->SetMouseEnabled(false);
    addChild(selector);
    selector->OnSelected = Bind<&CampaignMapDialog::CampaignSelected>(this);
    selector->OnTimeGate = Bind<&CampaignMapDialog::ShowTimeGate>(this);
    selector->OnTrials = Bind<&CampaignMapDialog::ShowTrials>(this);
    mapDisplay->MapContainer().MouseBlockers.emplace_back(selector);
    addChild(currency);
    patrons = New<PatronSelectDisplay>();
    patrons->CanSelect = Bind<&CampaignMapDialog::IsIdle>(this); // selecting a patron reloads the places
    patrons->OnSelected = Bind<&CampaignMapDialog::PatronSelected>(this);
    mapDisplay->MapContainer().MouseBlockers.emplace_back(patrons);
    addChild(patrons);
    for (Ref<AlternateMapDisplay>& other : alternateMaps) {
        other = New<AlternateMapDisplay>();
        other->CanGo = Bind<&CampaignMapDialog::IsIdle>(this);
        other->GotoNewMap = Bind<&CampaignMapDialog::ShowCampaignMap>(this);
        addChild(other);
    }
    parties = AddSideButton("parties", "Icon_BottomBar_MultiParty");
    parties->OnClick = Bind<&CampaignMapDialog::ShowParties>(this);
    seasons = AddSideButton("seasons", "");
    seasons->OnClick = Bind<&CampaignMapDialog::ShowSeasons>(this);
    collections = AddSideButton("collections", "Icon_Collection");
    collections->OnClick = Bind<&CampaignMapDialog::ShowCollections>(this);
    close = engine::AddButton(*this, "CornerCloseButton", "", {42, 42});
    close->SetName("close the map");
    close->OnClick = Bind<&CampaignMapDialog::CloseClicked>(this);
    if (engine::IsConsole())
        BecomeConsoleMap();
    DismissOnReload = false;
    BlockerInfo = engine::DialogBlockerInfo(Color::Black);
}

void CampaignMapDialog::Show(OstvarsGameController* by, UserInstanceObjectiveHandler& of, Callback<void()> closed,
    bool allowClose, bool showTimeGate)
{
    controller = by;
    party = &by->GameInstance();
    objectives = &of;
    onClose = std::move(closed);
    AllowClose = allowClose;
    showTimeGateOnLoad = showTimeGate;
    leavesWithTimeGate = showTimeGate && allowClose;
    // The same dialog can be shown again, so the marks of the former opening must go: a
    // campaignsLoaded or finishedSlide left over would let the reveals begin before the new answer
    // or the end of the new slide.
    showTrialsOnLoad = campaignsLoaded = finishedSlide = waiting = false;
    mapDisplay->Init(*party);
    close->SetVisible(allowClose);
    if (console)
        ShowConsoleHints();
    ShowParts(false);
    cover->SetAlpha(1);
    const engine::EngineSettings& screen = engine::EngineSettings::Instance();
    Layout(screen.ScreenWidth, screen.ScreenHeight);
    auto& switching = UserData::Instance().EventDispatcher().SwitchingToParty;
    // Removed before it is added, so that a second Show without a Hide between them doesn't leave
    // the handler in the list twice. GameStarted below is treated the same way.
    switching.Remove(Bind<&CampaignMapDialog::SwitchingToParty>(this));
    switching.Add(Bind<&CampaignMapDialog::SwitchingToParty>(this));
    auto& started = party->Events().GameStarted; // wherever the adventure was chosen
    started.Remove(Bind<&CampaignMapDialog::GameStarted>(this));
    started.Add(Bind<&CampaignMapDialog::GameStarted>(this));
    ShowDialog();
    // Asked only once the dialog is shown, because CampaignDetailsLoaded drops an answer that
    // finds it inactive.
    AskForCampaigns();
}

void CampaignMapDialog::AskForCampaigns()
{
    objectives->GetCampaignDetails(Bind<&CampaignMapDialog::CampaignDetailsLoaded>(this));
}

void CampaignMapDialog::CampaignDetailsLoaded(const Campaigns& loaded, ResetDetailsData* reset)
{
    if (!Active() || IsHiding())
        return;
    // An empty list ends here, before campaigns is replaced. ChooseMap can therefore take
    // campaigns.front() without a check.
    if (loaded.empty()) {
        const std::string message = game::Text("campaigns_not_loaded"_sym, "The map couldn't be loaded."),
                          again = game::Text("retry"_sym, "Try Again");
        if (AllowClose)
            GameDialogs::Instance().ShowPrettyMessageBox(message, again, game::Text("CLOSE_TEXT"_sym, "Close"),
                Bind(this, [this](bool tryAgain) { tryAgain ? TryAgain() : CloseClicked(); }));
        else { // without them the player can't go on, however he closes the box
            engine::Dialog& box = GameDialogs::Instance().ShowPrettyMessageBox(message, again);
            box.OnHideFinish.Add(Bind(this, [this, &box] {
                if (!box.Transitioner->Dismisses)
                    TryAgain();
            }));
        }
        return;
    }
    campaigns = loaded;
    resetDetails = reset ? std::optional(*reset) : std::nullopt;
    if (const std::int32_t id = reset ? reset->CampaignID() : 0; id > 0) {
        const CampaignDef* const campaign = OstvarsGameDataSet::Instance().GetCampaignDefByID(id);
        // Added to what Show asked for, not put in its place: a last reset in a time gate campaign
        // opens the gates by itself. Trials open likewise after a reset in their campaign or on
        // the adventure that unlocks them, unless the player is on a trials adventure already.
        showTimeGateOnLoad |= campaign && campaign->IsTimeGate();
        showTrialsOnLoad
            |= (id == UserTrialsHandler::CampaignID || reset->AdventureID == UserTrialsHandler::UnlockAdventureID)
            && !UserData::Instance().TrialsHandler().IsOnTrialsAdventure();
    }
    campaignsLoaded = true;
    CheckReadyForReveals();
    CountCompletedAdventures();
}

// Campaigns that have no definition may have got one by now.
void CampaignMapDialog::TryAgain()
{
    if (std::ranges::any_of(OstvarsGameDataSet::Instance().CampaignDefines(), &CampaignDef::HasCampaignMap))
        return AskForCampaigns();
    if (AllowClose)
        CloseClicked();
    AccountReload::SaveAndReload(engine::Utils::NowTime()); // opens the map again if the party has no adventure
}

void CampaignMapDialog::FinishSlide()
{
    Dialog::FinishSlide();
    finishedSlide = true;
    CheckReadyForReveals();
}

void CampaignMapDialog::CheckReadyForReveals()
{
    // Reached from both CampaignDetailsLoaded and FinishSlide, in whichever order they come; the
    // first finds one mark missing and does nothing, the second starts the reveals.
    if (campaignsLoaded && finishedSlide)
        DoReveals();
}

void CampaignMapDialog::DoReveals()
{
    // Set before ShowCampaignMap, which sees waiting and leaves out the boxes of other maps and
    // the tutorial; RevealsDone makes up for them. revealsUnlocks lasts until the first
    // LocationsLoaded, so later maps come without reveals.
    waiting = revealsUnlocks = true;
    selector->Init(campaigns);
    selector->SetEnabled(false);
    if (console)
        InitConsoleParts();
    // Must precede ShowCampaignMap: ShowParts hides the patrons and the quest log whatever it is
    // told, and the setup methods called there show them where they belong.
    ShowParts(true);
    fadeTween.Init(
        Bind<&Drawable::SetAlpha>(cover.Get()), engine::SimpleTween::EaseLinear, cover->Alpha(), 0, fadeTime);
    const auto [campaign, map] = ChooseMap();
    ShowCampaignMap(*campaign, map);
}

void CampaignMapDialog::ShowParts(bool show)
{
    const GameSettings& settings = GameSettings::Instance();
    const UserSeasonsHandler& handler = UserData::Instance().SeasonsHandler();
    const SeasonDef* const season = settings.SeasonsEnabled && handler.IsSeasonsDialogAccessible()
        ? OstvarsGameDataSet::Instance().GetSeasonDefByID(handler.GetCurrentSeasonID())
        : nullptr;
    selector->SetVisible(show);
    currency->SetVisible(show);
    parties->SetVisible(show && settings.MultiInstance);
    seasons->SetVisible(show && season);
    if (season)
        seasons->SetIcon(season->IconGraphicID, 7);
    collections->SetVisible(show && settings.CollectionsEnabled);
    for (const Ref<AlternateMapDisplay>& other : alternateMaps)
        other->SetVisible(false);
    patrons->SetVisible(false);
    if (questLog)
        questLog->SetVisible(false);
}

CampaignDef* CampaignMapDialog::FindCampaign(std::int32_t id) const
{
    const auto found = std::ranges::find(campaigns, id, [](const Ref<CampaignDef>& campaign) { return campaign->ID; });
    return found == campaigns.end() ? nullptr : found->Get();
}

// Only these know whether they are locked.
AdventureDef* CampaignMapDialog::FindAdventure(std::int32_t id) const
{
    for (const Ref<CampaignDef>& campaign : campaigns)
        for (const Ref<AdventureDef>& adventure : campaign->Adventures())
            if (adventure->ID == id)
                return adventure;
    return nullptr;
}

// The campaign and map on which the party plays or has played last.
std::pair<CampaignDef*, const MapDef*> CampaignMapDialog::ChooseMap() const
{
    const OstvarsGameDataSet& definitions = OstvarsGameDataSet::Instance();
    CampaignDef* campaign = nullptr;
    const MapDef* map = nullptr;
    // Three sources follow, and a later one overrules an earlier: the last reset, the adventure
    // chosen last, the one running now. If the reset was in campaign 3 and the party has since
    // chosen an adventure in campaign 5, campaign 5 opens, provided it is among those loaded.
    if (resetDetails) {
        campaign = FindCampaign(resetDetails->CampaignID());
        map = campaign ? resetDetails->Map() : nullptr;
    }
    if (const AdventureDef* const last = definitions.GetAdventureDefByID(party->StatHandler().LastChosenAdventureID)) {
        campaign = FindCampaign(last->CampaignID);
        if (const LocationDef* const location = definitions.GetLocationDefByID(last->LocationID))
            map = location->GetMapDef();
    }
    // Taken only if its campaign is among those loaded. The map is left null, and ShowCampaignMap
    // then has FindMap look it up, which starts with the current adventure's own.
    if (const AdventureDef* const current = objectives->CurrentAdventure())
        if (CampaignDef* const own = FindCampaign(current->CampaignID)) {
            campaign = own;
            map = nullptr;
        }
    // Time gates and trials have dialogs of their own, so they fall back to the first campaign, as
    // does one that is missing or has no map.
    if (!campaign || !campaign->HasCampaignMap() || campaign->IsTimeGate() || campaign->IsTrials())
        return {campaigns.front(), nullptr};
    return {campaign, map};
}

void CampaignMapDialog::LocationsLoaded()
{
    if (std::exchange(revealsUnlocks, false))
        mapDisplay->RevealUnlocks(resetDetails ? &*resetDetails : nullptr);
}

void CampaignMapDialog::RevealsDone()
{
    waiting = false;
    selector->SetEnabled(true);
    SetupAlternateMapBox();
    ExplainMap();
}

void CampaignMapDialog::CountCompletedAdventures() const
{
    // The statistic is set, not added to, so loading the campaigns again doesn't count an
    // adventure twice. A campaign whose stat symbol is empty is passed over.
    for (const Ref<CampaignDef>& campaign : campaigns)
        if (const Symbol stat = AdventuresCompletedStat(campaign->ID); !stat.IsEmpty())
            UserData::Instance().StatHandler().SetStatValue(
                stat, std::int32_t(campaign->GetCompletedAdventureIDs(0, 1).size()));
}

// --- Maps

void CampaignMapDialog::ShowCampaignMap(CampaignDef& campaign, const MapDef* map)
{
    LeavePatron(campaign);
    if (!map)
        map = FindMap(campaign);
    if (!map)
        return;
    // Worked out before currentCampaign changes, otherwise it would compare the campaign with
    // itself. Another map of the same campaign explains nothing anew, and during the reveals the
    // explaining is left to RevealsDone.
    const bool explains = !waiting && (!currentCampaign || currentCampaign->ID != campaign.ID);
    currentCampaign = &campaign;
    currentMap = map;
    selector->SetSelectedItem(campaign);
    const SpecialEventHandler* const event = UserData::Instance().SpecialEvents().GetActiveEvent();
    currency->Init(
        campaign.GetResetCurrency(), event && event->Campaign && event->Campaign->ID == campaign.ID ? event : nullptr);
    SetupPatrons();
    SetupQuestLog();
    if (!waiting)
        SetupAlternateMapBox();
    mapDisplay->ShowMap(campaign, *map);
    if (explains)
        ExplainCampaign();
    // The marks are cleared before the dialogs open, so only the first map after an opening brings
    // them up. With both false the call still checks for forced resets, on each change of map.
    ShowExtraDialogs(std::exchange(showTimeGateOnLoad, false), std::exchange(showTrialsOnLoad, false));
}

const MapDef* CampaignMapDialog::FindMap(const CampaignDef& campaign) const
{
    const OstvarsGameDataSet& definitions = OstvarsGameDataSet::Instance();
    const auto mapOf = [&](const AdventureDef* adventure) -> const MapDef* {
        const LocationDef* const location = adventure ? definitions.GetLocationDefByID(adventure->LocationID) : nullptr;
        return location ? location->GetMapDef() : nullptr;
    };
    // The current adventure's map comes first, then that of the open adventure with the lowest ID,
    // then the first map defined; null comes back if no map is defined. With 12, 7 and 30 open,
    // adventure 7 decides, and if it has no map, the other two aren't tried.
    const AdventureDef* const current = objectives->CurrentAdventure();
    if (current && current->CampaignID == campaign.ID)
        if (const MapDef* const map = mapOf(current))
            return map;
    const std::vector<std::int32_t>& open = campaign.GetAvailableAdventureIDs(0, 1);
    if (!open.empty())
        if (const MapDef* const map = mapOf(definitions.GetAdventureDefByID(std::ranges::min(open))))
            return map;
    return definitions.MapDefines().empty() ? nullptr : definitions.MapDefines().front().Get();
}

void CampaignMapDialog::CampaignSelected(CampaignDef& campaign)
{
    if (!waiting && MayShow(campaign))
        ShowCampaignMap(campaign);
}

// Patrons come to campaigns in which the player has done something without them.
void CampaignMapDialog::LeavePatron(const CampaignDef& campaign)
{
    // During an adventure the patron stays. Without one, a campaign with no completed adventures
    // turns the active patron off, whether the campaign or the patron was just chosen.
    if (!objectives->CurrentAdventure() && party->PatronHandler().HasPatronActive()
        && campaign.GetCompletedAdventureIDs(0, 1).empty())
        party->PatronHandler().SetActivePatron(nullptr);
}

void CampaignMapDialog::SetupAlternateMapBox()
{
    for (std::size_t i = 0; i < alternateMaps.size(); ++i) {
        // Box i offers the map i + 1 places after the shown one, so it needs more than i + 1 maps.
        // With two maps the first box appears (2 > 1) and the second doesn't (2 > 2); with three
        // both do. A box that a tutorial step keeps hidden is still filled.
        const bool isNeeded = currentCampaign && currentCampaign->AvailableMaps.size() > i + 1;
        alternateMaps[i]->SetVisible(isNeeded && held.IsEmpty());
        if (isNeeded)
            alternateMaps[i]->Init(*currentCampaign, *party, currentMap, i + 1); // may add the shown map
    }
    Layout(DialogWidth, DialogHeight);
}

void CampaignMapDialog::SetupQuestLog()
{
    const bool isShown = QuestLog::ShouldShowQuestLog();
    // Made at its first use and then kept, so it enters the child list and the mouse blockers
    // once. Its place right after the currency puts it below the patrons, the other maps and the
    // buttons.
    if (isShown && !questLog) {
        questLog = New<QuestLogDropDown>();
        addChildAt(questLog, getChildIndex(currency) + 1);
        mapDisplay->MapContainer().MouseBlockers.emplace_back(questLog);
    }
    if (!questLog)
        return;
    questLog->SetVisible(isShown);
    if (isShown)
        questLog->Init();
    Layout(DialogWidth, DialogHeight);
}

void CampaignMapDialog::SetupPatrons()
{
    const bool isShown = GameSettings::Instance().PatronSystemEnabled
        && UserData::Instance().PatronHandler().HasPatron() && !currentCampaign->IsEvent()
        && !currentCampaign->IsTrials();
    patrons->SetVisible(isShown);
    if (isShown)
        patrons->Init(controller, currentCampaign);
    Layout(DialogWidth, DialogHeight);
}

// Each patron has adventures of his own still to be done.
void CampaignMapDialog::PatronSelected()
{
    // Comes first, because it may take the chosen patron away again; the marks on the other maps
    // and the places are then built for what remains.
    LeavePatron(*currentCampaign);
    SetupAlternateMapBox();
    mapDisplay->RefreshMapLocations();
}

void CampaignMapDialog::ShowAdventuresAtLocation(LocationDef& location)
{
    if (waiting || !MayChoosePlace())
        return;
    LocationAdventuresDialog& adventures = GameDialogs::Instance().ShowLocationAdventuresDialog(
        *party, &location, currentCampaign->GetAdventuresAtLocation(location.ID, *party), true);
    adventures.CanStartAdventure = Bind<&CampaignMapDialog::IsIdle>(this);
    adventures.CanClose = Bind<&CampaignMapDialog::MayLeaveAdventures>(this);
    adventures.CanSelectItem = Bind<&CampaignMapDialog::MaySelectAdventure>(this);
    adventures.MustStart = Bind<&CampaignMapDialog::MustStart>(this);
    adventures.CloseSpeech = Bind<&CampaignMapDialog::CloseSpeech>(this);
    adventures.OnClose = Bind<&CampaignMapDialog::AdventuresClosed>(this);
    adventures.OnNewObjectiveStarted = Bind<&CampaignMapDialog::NewObjectiveStarted>(this);
    ExplainAdventures(adventures);
}

// --- Other dialogs

void CampaignMapDialog::ShowTimeGate()
{
    TimeGateDialog2& gates = GameDialogs::Instance().ShowTimeGateDialog(UserData::Instance(), controller);
    gates.OnAdventureStarted = Bind<&CampaignMapDialog::NewObjectiveStarted>(this);
    // Cleared first, so that a callback from an earlier opening of the gates can't close the map.
    gates.OnHide = nullptr;
    // Used up by the first showing: gates opened later from the selector leave the map open. If an
    // adventure was started in the gates, waiting makes CloseClicked do nothing, and GameStarted
    // hides the map.
    if (std::exchange(leavesWithTimeGate, false))
        gates.OnHide = Bind<&CampaignMapDialog::CloseClicked>(this);
}

void CampaignMapDialog::ShowTrials()
{
    if (GameSettings::Instance().TrialsSystemUnlocked) {
        GameDialogs::Instance().ShowTrialsDialog();
        return;
    }
    // While trials are locked, their unlocking adventure is offered alone, without a place. It
    // must come from the loaded campaigns; if none holds it, nothing opens.
    if (AdventureDef* const unlocks = FindAdventure(UserTrialsHandler::UnlockAdventureID))
        GameDialogs::Instance().ShowLocationAdventuresDialog(*party, nullptr, {unlocks}, false).OnNewObjectiveStarted
            = Bind<&CampaignMapDialog::NewObjectiveStarted>(this);
}

void CampaignMapDialog::ShowParties()
{
    GameDialogs::Instance().ShowInstancesPreviewDialog();
}

void CampaignMapDialog::ShowSeasons()
{
    GameDialogs::Instance().ShowSeasonsDialog(true);
}

void CampaignMapDialog::ShowCollections()
{
    GameDialogs::Instance().ShowCollectionDialog(controller);
}

void CampaignMapDialog::ShowExtraDialogs(bool showTimeGates, bool showTrials)
{
    const UserData& user = UserData::Instance();
    const bool opensTrials = showTrials && !showTimeGates;
    if (showTimeGates)
        ShowTimeGate();
    if (opensTrials)
        ShowTrials();
    // The check stands before tutorial in the condition, so the resets run whether or not a
    // tutorial has been made.
    if (user.ResetCurrencyHandler().CheckForForceResets(*party) && tutorial) // last, so that its dialog lies on top
        tutorial->Drop(); // the next map offers the step again
    const UserTrialsHandler& trials = user.TrialsHandler();
    // ShowTrials may have offered the unlocking adventure instead, so the trials dialog must
    // really be open. The completion follows if an unclaimed campaign was won or if all its
    // players have checked in.
    if (opensTrials && engine::DialogManager::Instance().GetActiveDialog("TrialsDialog"_sym)
        && trials.PendingUnclaimedCampaign()
        && (trials.PendingUnclaimedCampaignIsWinner() || trials.PendingUnclaimedCampaignAllPlayersCheckedIn()))
        GameDialogs::Instance().ShowTrialsCompleteDialog(*trials.PendingUnclaimedCampaign(), false);
}

// --- Ending

void CampaignMapDialog::NewObjectiveStarted()
{
    waiting = true;
}

void CampaignMapDialog::GameStarted()
{
    waiting = false;
    MapTutorial::Remember("choose_adventure_b_1"_sym); // also for the first adventure, which can be played again
    // Hides directly, so onClose isn't called; CloseClicked is the path that calls it. A switch to
    // another party hides the map in the same way.
    Hide();
}

void CampaignMapDialog::CloseClicked()
{
    if (waiting)
        return;
    onClose();
    Hide();
}

void CampaignMapDialog::Hide(bool instant)
{
    UserData::Instance().EventDispatcher().SwitchingToParty.Remove(Bind<&CampaignMapDialog::SwitchingToParty>(this));
    // party is null until the first Show, and the check allows for a Hide before that. Removing
    // the handlers keeps a hidden dialog from reacting to games that start later.
    if (party)
        party->Events().GameStarted.Remove(Bind<&CampaignMapDialog::GameStarted>(this));
    GameDialogs::Instance().HideColoredToolTip();
    if (tutorial)
        tutorial->Drop();
    ShowHold();
    Dialog::Hide(instant);
}

void CampaignMapDialog::FinishHide()
{
    Dialog::FinishHide();
    Blur(false);
    // Cleared only here, at the end of hiding, so the log doesn't empty before the player's eyes
    // while the dialog goes.
    if (questLog)
        questLog->Clear();
}

}
