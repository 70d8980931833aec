/*
 * Runs the battle of one party: it owns the area, formation, goobers and familiars, hands them
 * each pass and ties them to the party's campaign and the user's data. Init() makes the area and
 * formation, Init(UserData&) sets them up, Start() begins the battle, Update() drives it and
 * Clear() takes it down. The flag `inited` spans the time from the second Init() to Clear(), and
 * outside it Update() and Clear() do nothing. Pauses, held up heroes and the tutorial keep their
 * state here between passes.
 */
#include "game/battle/ostvars_game_controller.h"

#include "base/log.h"
#include "base/scoped.h"
#include "base/text.h"
#include "engine/core/enter_frame_manager.h"
#include "engine/core/simple_timer.h"
#include "engine/display/node/drawable.h"
#include "engine/foundation/engine_settings.h"
#include "engine/foundation/i_clearable.h"
#include "engine/foundation/safe_read.h"
#include "engine/ui/dialogs/dialog_manager.h"
#include "engine/ui/gamepad/gamepad_manager.h"
#include "game/app/game.h"
#include "game/app/game_settings.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area.h"
#include "game/battle/area_level.h"
#include "game/battle/area_skip_handler.h"
#include "game/battle/area_transitioner.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/game_play_area_rect.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/instrumentation/instrumentation_handler.h"
#include "game/battle/offline/offline_progress_handler_v2.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/battle/sim_context.h"
#include "game/defs/battle/formation_save_v2_def.h"
#include "game/defs/campaigns/cinematic_def.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/game_rule_def.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/items/premium_item_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/dialogs/game_dialogs.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key.h"
#include "game/game_text.h"
#include "game/hud/notices/debug_dps_display.h"
#include "game/hud/notification_manager.h"
#include "game/hud/ui_controller.h"
#include "game/server/server_requests.h"
#include "game/tutorial/tutorial_blocker.h"
#include "game/tutorial/tutorial_controller_pro_tip_style.h"
#include "game/tutorial/tutorial_events.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/user/account/user_instance_formation_save_handler.h"
#include "game/user/features/chest_loot_details.h"
#include "game/user/features/special_event_handler.h"
#include "game/user/features/tikkor_core_data.h"
#include "game/user/features/user_chest_handler.h"
#include "game/user/features/user_loot_handler.h"
#include "game/user/features/user_special_events.h"
#include "game/user/features/user_tikkor_handler.h"
#include "game/user/features/user_time_gate_handler.h"
#include "game/user/features/user_trials_handler.h"
#include "game/user/party/user_instance_buff_handler.h"
#include "game/user/party/user_instance_hero_handler.h"
#include "game/user/party/user_instance_objective_handler.h"
#include "game/user/stats/user_stat_handler.h"
#include "game/visuals/background/paralax_background.h"
#include "game/visuals/drops/goober_manager.h"
#include "game/visuals/effects/full_screen_effect.h"
#include "game/visuals/familiars/familiar_display.h"

namespace game
{

namespace
{

constexpr float longestPause = 300; // seconds

}

// The parts get a reference to a controller that is still being built. Area, formation and debug
// display don't exist until Init(), so the constructors of these parts can't use them.
OstvarsGameController::OstvarsGameController(QuellaneGameInstance& gameInstance)
    : gameInstance(gameInstance),
      campaign(gameInstance.GetActiveCampaignData()),
      simContext(New<SimContext>()),
      query{.Controller = this},
      queryWithDead{.Controller = this, .IncludeFromDeadHeroes = true},
      queryWithBenched{.Controller = this, .IncludeBenchedHeroes = true},
      queryWithBenchedAndDead{.Controller = this, .IncludeFromDeadHeroes = true, .IncludeBenchedHeroes = true},
      queryOfUserActions{.Controller = this, .UserActionDependentOnly = true},
      queryOfBonusShim{.Controller = this, .FilterFunc = Bind<&OstvarsGameController::PassesBonusShim>(this)},
      playAreaRect(New<GamePlayAreaRect>()),
      transitioner(New<AreaTransitioner>(*this)),
      gooberManager(New<GooberManager>(*this)),
      familiarDisplay(New<FamiliarDisplay>(*this)),
      areaSkipHandler(New<AreaSkipHandler>(*this)),
      tutorialEvents(New<TutorialEvents>(*this))
{
    tutorialEvents->OnTutorialFinished.Add(Bind<&OstvarsGameController::TutorialFinished>(this));
}

// Has to precede Init(UserData&), which uses area and formation without a check.
void OstvarsGameController::Init()
{
    debugDPS = New<DebugDPSDisplay>(this);
    area = New<Area>(*this);
    formation = New<Formation>(*this);
    areaSkipHandler->ClearSkipStacks();
}

void OstvarsGameController::Init(UserData&)
{
    // From here on Update() and Clear() take effect.
    inited = true;
    areaSkipHandler->ClearSkipStacks();
    ActiveCampaign().SetGameController(*this);
    area->Setup();
    formation->Init(ActiveCampaign().GetFormationDef());
}

void OstvarsGameController::Start()
{
    // Lets CheckTutorialShouldStart() look once more after each start.
    checkedForTutorial = false;
    // Clear() leaves the blocker alone, so a restart goes on with the same one.
    if (!tutorialBlocker)
        tutorialBlocker = New<TutorialBlocker>(*this);
    if (!GameSettings::Instance().UseNewOfflineBuffRunoff)
        RunOffBuffs();
    familiarDisplay->LoadFamiliarData();
    ActiveCampaignData& campaign = ActiveCampaign();
    UIController* const ui = GameScreen().GetUIController();
    // The UI belongs to the active party. One that runs in the background mustn't take it over.
    if (ui && gameInstance.IsActiveInstance())
        ui->Init(campaign);
    familiarDisplay->Init(true);
    campaign.EventDispatcher().FireGoldChanged(0);
    // Clear() removes this handler and the next with the same bindings, so a change here needs one
    // there.
    GetUserData().EventDispatcher().HeroPurchased.Add(Bind<&OstvarsGameController::NewHeroPurchased>(this));
    campaign.EventDispatcher().AvailableHeroesChanged.Add(Bind<&OstvarsGameController::NewAvailableHeroes>(this));
    if (const Ref<AreaLevel> level = GetFirstLevel())
        SetNewArea(*level, false);
    playAreaRect->Set1080Preset(GameScreen().PlayAreaScale(), engine::EngineSettings::Instance().ScreenWidth);
    // A catch-up plays no opening cinematic and activates the area at once. Otherwise activation
    // waits for the callback.
    if (gameInstance.InOfflineMode())
        area->Activate();
    else
        area->CheckCinematic(CinematicSequenceType::Start, Bind(this, [this] {
            if (!Transitioning()) // the player may have left meanwhile
                area->Activate();
        }));

    bool uncached = false;
    // Tutorial notifications are cached while the loot is verified, until the method ends. Without
    // a UI the local flag takes the place of the real one, as there must be something to set.
    const base::Scoped cached(ui ? ui->GetNotificationManager().CacheTutorialNotifications : uncached, true);
    GetUserData().StatHandler().RunLootStatVerification();
}

// Buffs ended while the party was away: the shortest first, since others may depend on it.
void OstvarsGameController::RunOffBuffs()
{
    UserInstanceBuffHandler& buffs = gameInstance.BuffHandler();
    // Away for 100 seconds with buffs of 30 and 50 seconds, the steps are 30, 20 and 50. Once no
    // buff has time left, the rest goes in a single step, which also ends the loop.
    for (double left = gameInstance.InstanceLoadTimeSinceLastSave; left > 0;) {
        const double next = buffs.GetMinRemainingOfflineBuffSeconds();
        const double step = next > 0 ? std::min(left, next) : left;
        buffs.RunOffOfflineBuffSeconds(step);
        left -= step;
    }
}

void OstvarsGameController::Clear()
{
    // A second call, or one before Init(UserData&), changes nothing.
    if (!inited)
        return;
    // Cleared before the teardown, so that an Update() from within it returns at once.
    checkedForTutorial = inited = false;
    heldUpHeroes.clear();
    ActiveCampaignData& campaign = ActiveCampaign();
    familiarDisplay->Clear(true);
    if (gameInstance.IsActiveInstance())
        if (UIController* ui = GameScreen().GetUIController())
            ui->Clear();
    if (TutorialActive())
        tutorialController->CancelTutorial();
    if (GameSettings::Instance().BetterOfflineGold)
        campaign.GetInstrumentationHandler().Deactivate();
    // Listeners hear of the end while area, formation and campaign still hold their data. The
    // resets follow below.
    campaign.EventDispatcher().FireGameControllerPreDeactivate();
    gameInstance.ResetActive();
    gameInstance.ResetData(true);
    gooberManager->Clear();
    area->Clear(true);
    area->GetParalaxBackground().Clear();
    area->Deactivate();
    area->Teardown();
    formation->Clear();
    transitioner->Clear();
    campaign.Clear();
    GetUserData().EventDispatcher().HeroPurchased.Remove(Bind<&OstvarsGameController::NewHeroPurchased>(this));
    // The dispatcher is still used after campaign.Clear(), which therefore has to leave it alive.
    campaign.EventDispatcher().AvailableHeroesChanged.Remove(Bind<&OstvarsGameController::NewAvailableHeroes>(this));
    if (gameInstance.IsActiveInstance())
        GameDialogs::Instance().DismissReloadDialogs();
    StopCollectBossLootTimer(gameInstance.GameInstanceId());
    // A static counter, shared by the drawables of all parties.
    ++engine::Drawable::CurrentResetNumber;
}

// The list holds weak pointers, so registering doesn't keep an object alive.
void OstvarsGameController::RegisterClearable(engine::IClearable& clearable)
{
    clearables.Add(&clearable);
}

void OstvarsGameController::ClearClearables()
{
    // The list is emptied first. What gets registered during a Clear() lands in the new list and
    // doesn't disturb this loop.
    for (const Weak<engine::IClearable>& clearable : std::exchange(clearables, {}))
        if (clearable)
            clearable->Clear();
}

void OstvarsGameController::ShowEngagementScreen()
{
    ActiveCampaign().ResetActive();
    Clear();
    // Clear() cancels a tutorial only if it is active and the controller was inited. This stops it
    // in the other cases too.
    if (tutorialController)
        tutorialController->HardStopTutorial();
    // Without a controller, CheckTutorialShouldStart() makes a new one with fresh states.
    tutorialController = nullptr;
    engine::GamepadManager::Instance().DetectInput = false; // until the game starts again
    ActiveCampaign().EventDispatcher().Active = false;
    GetUserData().CompletedProtipTutorialStates.Clear();
    GetGame().ShowEngagementScreen();
}

// --- A pass

void OstvarsGameController::Update(float elapsed)
{
    if (!inited)
        return;
    area->Update(elapsed);
    // After the area's update, so the check for attacking monsters sees where they stand in this
    // pass.
    LetInHeldUpHeroes();
    formation->CheckUpdateTintCutouts();
    gooberManager->Update(elapsed);
    ActiveCampaign().Update(elapsed);
    OfflineProgressHandlerV2* const offline = gameInstance.OfflineHandler();
    // Follows area and campaign, so the catch-up judges what this pass has brought.
    if (offline && offline->InOfflineProgress())
        offline->Update(elapsed);
    // The countdown is reached only while paused. If the pause ends here, the familiars already
    // move in this pass.
    if (!paused || LetPauseRunOut(elapsed))
        familiarDisplay->Update(elapsed);
    area->PostUpdate();
}

// True if the pause has ended by itself.
bool OstvarsGameController::LetPauseRunOut(float elapsed)
{
    // With the timer off, the remaining time stands still and goes on from there when it is
    // enabled again.
    if (!pauseTimerEnabled || pauseTimeRemaining <= 0)
        return false;
    pauseTimeRemaining -= elapsed;
    // A forced pause counts down too but doesn't end. Once its time is used up, the check above
    // returns early, and it takes Resume(true) to go on.
    if (pauseTimeRemaining > 0 || pauseForced)
        return false;
    paused = false;
    OnResume();
    // OnResume() may have paused again, and then the caller has to treat the party as paused.
    return !paused;
}

// Before Init() there is no area, and then the first three conditions decide. The comparison
// relies on the order of BossChestStates: from WaitingForLoot on, timers stand still.
bool OstvarsGameController::ShouldGameTimersRun() const
{
    return gameInstance.RunsThisFrame && !paused && !Transitioning()
        && (!area || (!area->InCinematic() && area->BossChestState() < BossChestStates::WaitingForLoot));
}

bool OstvarsGameController::GameInstanceRunning() const
{
    return gameInstance.RunsThisFrame;
}

bool OstvarsGameController::Transitioning() const
{
    return transitioner->IsTransitioning();
}

void OstvarsGameController::Pause(bool force)
{
    // Force sticks: a plain Pause() after a forced one doesn't weaken it.
    pauseForced = pauseForced || force;
    // Each call grants the full time again, even if the party is already paused.
    pauseTimeRemaining = longestPause;
    // OnPause() runs at the change alone, not for repeated calls.
    if (!std::exchange(paused, true))
        OnPause();
}

void OstvarsGameController::Resume(bool force)
{
    // Someone who paused without force can't end a pause that another has forced.
    if (pauseForced && !force)
        return;
    pauseForced = paused = false;
    OnResume();
}

void OstvarsGameController::EnablePauseTimer(bool enable)
{
    pauseTimerEnabled = enable;
}

void OstvarsGameController::Resize(std::int32_t width, std::int32_t height)
{
    // Comes first, so that area, effects and familiars adjust to the new play area.
    playAreaRect->Set1080Preset(GameScreen().PlayAreaScale(), width);
    // The window may change its size before Init() has made the area.
    if (area)
        area->PlayAreaSizeChanged();
    OnResize(width, height);
    for (const auto& [type, effect] : fullScreenEffects)
        if (effect->HasParent())
            ResizeFullScreenEffect(*effect);
    familiarDisplay->ResolutionChanged(width, height);
}

void OstvarsGameController::ScaleChanged()
{
    const engine::EngineSettings& settings = engine::EngineSettings::Instance();
    // The screen size is unchanged. The familiars are told it again so that they lay themselves
    // out anew.
    familiarDisplay->ResolutionChanged(settings.ScreenWidth, settings.ScreenHeight);
}

// --- Heroes that come

void OstvarsGameController::NewHeroPurchased(Hero& hero)
{
    // May leave the hero without a slot, which the rest of the method deals with.
    PlaceNewHero(hero);
    const auto wouldTake = [&](const FormationSlot* slot) {
        return slot->Open() && gameInstance.HeroHandler().SlotCanPutHero(*slot, &hero);
    };
    // He waits only if an open slot would take him. With no such slot, waiting for the monsters to
    // go wouldn't help him.
    if (hero.Controller() == this && !hero.Slot() && std::ranges::any_of(formation->Slots(), wouldTake))
        heldUpHeroes.emplace_back(&hero);
}

void OstvarsGameController::LetInHeldUpHeroes()
{
    // The player may meanwhile have placed a hero, or sent him to another party.
    std::erase_if(
        heldUpHeroes, [this](const Weak<Hero>& hero) { return !hero || hero->Slot() || hero->Controller() != this; });
    // Heroes come in when no attacker has reached the formation and the area isn't changing. Until
    // then they stay in the list for the next pass.
    if (heldUpHeroes.empty() || formation->AttackingMonstersReached() || Transitioning())
        return;
    // NewHeroPurchased() may hold a hero up again. As the list was moved out, he is added to the
    // new one and gets his next chance in a later pass.
    for (const Weak<Hero>& hero : std::exchange(heldUpHeroes, {}))
        NewHeroPurchased(*hero);
}

// The place comes from the most recent formation, or from the core's save if there is none, and
// else from whatever slot is available.
void OstvarsGameController::PlaceNewHero(Hero& hero)
{
    if (hero.Controller() != this || !gameInstance.HeroHandler().HeroCanPutInSlot(&hero))
        return;
    const FormationSaveV2Def* saved = gameInstance.FormationSaveHandler().MostRecentFormation();
    if (!saved)
        saved = GetUserData().TikkorHandler().GetFormationSaveFromCoreSave(
            gameInstance.FormationSaveHandler().FormationCampaignID(), gameInstance);
    if (saved)
        if (const auto place = std::ranges::find(saved->Formation, hero.Def().ID); place != saved->Formation.end())
            return formation->PlaceInSlotByIndex(hero, std::int32_t(place - saved->Formation.begin()));
    formation->PlaceInAvailableSlot(hero);
}

void OstvarsGameController::NewAvailableHeroes()
{
    const UserTikkorHandler& cores = GetUserData().TikkorHandler();
    UserInstanceFormationSaveHandler& saves = gameInstance.FormationSaveHandler();
    const TikkorCoreData* const core = cores.GetTikkorCoreDataByInstance(gameInstance.GameInstanceId());
    const FormationSaveV2Def* const saved
        = cores.GetFormationSaveFromCoreSave(saves.FormationCampaignID(), gameInstance);
    // Needs a core on this party that may load formations, and a formation saved for this
    // campaign.
    if (!core || !core->CanLoadFormation() || !saved)
        return;
    // Just the familiars. Heroes find their places one by one in PlaceNewHero().
    saves.LoadFamiliars(saved->GetFamiliarsInOrder());
    if (gameInstance.InOfflineMode())
        gameInstance.OfflineHandler()->Log(
            base::Concat("Loaded ", saved->GetFamiliarCount(), " familiars of the formation \"", saved->Name, "\""));
}

// --- Dialogs after loading

void OstvarsGameController::CheckForOnLoadDialogs()
{
    if (ActiveCampaign().GetAdventureDef())
        engine::EnterFrameManager::Instance().Guarded([this] { ShowOnLoadDialogs(); });
    // Runs without an adventure too, when no dialogs are shown.
    GetUserData().ReadOnLoadActions(); // also grants gifts
}

void OstvarsGameController::ShowOnLoadDialogs()
{
    UserData& user = GetUserData();
    ShowWaitingRewards();
    user.TimeGateHandler().AllowForceResetDialog();
    user.TrialsHandler().AllowForceResetDialog();
    SpecialEventHandler* const event = user.SpecialEvents().GetActiveEvent();
    if (!engine::IsConsole() && event && event->ShouldShowSpotlightDialog())
        GameDialogs::Instance().ShowHeroSpotlightDialog(this, *event);
    // Taking the data out shows the dialog once. Up to the first reset it is kept for a later
    // call.
    if (!user.ShopSpotlightData.IsNothing() && user.StatHandler().Resets > 1)
        GameDialogs::Instance().ShowShopSpotlightDialog(this, std::exchange(user.ShopSpotlightData, {}));
}

// Shows at most one reward per call, in the order coupons, DLC, stream rewards. The others wait
// for a later call.
void OstvarsGameController::ShowWaitingRewards()
{
    UserData& user = GetUserData();
    GameDialogs& dialogs = GameDialogs::Instance();
    const bool tutorialTalks = TutorialActive() && tutorialController->HasDialogOpen();
    // Coupons give way to an open dialog or a talking tutorial. The branches below don't ask for
    // that, so DLC may be told in the same call.
    if (user.NumAutoCreditCouponsAvailable > 0 && engine::DialogManager::Instance().ActiveDialogCount() == 0
        && !tutorialTalks) {
        dialogs.ShowAutoCreditCoupon(this, user.NumAutoCreditCouponsAvailable);
    } else if (!user.DLCCreditedOnLoad.empty()) {
        // Emptied as it is read, so that the next call doesn't announce the same packages again.
        const std::vector<std::int32_t> credited = std::exchange(user.DLCCreditedOnLoad, {});
        const bool one = credited.size() == 1;
        std::string message = Text(one ? "found_dlc_package"_sym : "found_dlc_packages"_sym,
            one ? "We found and credited the following DLC Package!"
                : "We found and credited the following DLC Packages!");
        ChestLootList loot;
        bool first = true;
        for (const std::int32_t id : credited)
            if (const PremiumItemDef* item = OstvarsGameDataSet::Instance().GetPremiumItemDefByID(id)) {
                // The first name follows a line break, later ones a comma and a break: two items
                // give "\nA,\nB".
                message += base::Concat(std::exchange(first, false) ? "\n" : ",\n", item->Name);
                loot.insert(loot.end(), item->Loot.begin(), item->Loot.end());
                ServerRequests::Instance().SetCreditedDLCSeen(id, {});
            }
        PrettyBoxOptions options{.overLayer = true};
        if (credited.size() >= 16)
            options.scroll = ScrollingParams{400, 600};
        dialogs.ShowPrettyMessageBox(message, {}, "Ok", {}, options);
        bool uncached = false;
        UIController* const ui = GameScreen().GetUIController();
        // As in Start(), tutorial notifications are cached while the loot is counted.
        const base::Scoped cached(ui ? ui->GetNotificationManager().CacheTutorialNotifications : uncached, true);
        user.StatHandler().UpdateLootAcquiredOffline(loot);
    } else if (!user.TwitchDetails.IsNothing() && !user.TwitchRewards.empty() && GameSettings::Instance().ShowTwitchUI)
        dialogs.ShowPrettyMessageBox("You have unclaimed rewards from watching a Twitch Drops Stream! Click the button "
                                     "below to open a chest containing your rewards.",
            "Redeem", {}, Bind<&OstvarsGameController::ClaimStreamRewards>(this));
}

void OstvarsGameController::ClaimStreamRewards(bool ok)
{
    // Declining leaves the rewards in place, so they are offered again at the next check.
    if (ok)
        ServerRequests::Instance().ClaimTwitchBenefits(
            Bind<&OstvarsGameController::ProcessTwitchBenefitCallback>(this));
}

void OstvarsGameController::ProcessTwitchBenefitCallback(const Json& answer)
{
    // Returns before the rewards are cleared, so after a failed claim the player can try again.
    if (!answer.Has("loot_details"_sym)) {
        base::Log::Error("Twitch Reward claim failed, data did not contain any loot!");
        return;
    }
    GetUserData().TwitchRewards.clear();
    ChestLootList loot;
    for (const Json* details : SafeRead::ListDictStrObj(answer, "loot_details"_sym))
        loot.push_back(New<ChestLootDetails>(*details, true, LootSourceType::Promotion));
    GetUserData().LootHandler().AddChests(loot); // the dialog credits all but chests
    ShowChestOpenDialog(loot);
}

void OstvarsGameController::ShowChestOpenDialog(const ChestLootList& loot)
{
    GameDialogs::Instance().ShowOpenChestDialog(this, loot);
}

// --- Tutorial

bool OstvarsGameController::TutorialActive() const
{
    // The controller outlives its tutorial, so its existence alone says nothing.
    return tutorialController && tutorialController->Active();
}

bool OstvarsGameController::TutorialDone() const
{
    return GetUserData().StatHandler().ForcedTutorialDone;
}

void OstvarsGameController::CheckTutorialShouldStart()
{
    // A headless party returns before the flag is set, so it can still check once it is shown.
    if (checkedForTutorial || gameInstance.IsHeadless())
        return;
    checkedForTutorial = true;
    if (TutorialDone() || TutorialActive())
        return;
    // A controller left from an earlier start is used again with its states.
    if (!tutorialController) {
        tutorialController = New<TutorialControllerProTipStyle>(*this);
        std::vector<TutorialStateDef*> states;
        for (TutorialStateDef* state : OstvarsGameDataSet::Instance().TutorialStateDefines())
            states.push_back(state);
        tutorialController->Init(states);
    }
    UIController* const ui = gameInstance.IsActiveInstance() ? GameScreen().GetUIController() : nullptr;
    // While the player is being welcomed back, the tutorial waits until that is over. A party in
    // the background has no UI to wait for and goes on at once.
    if (ui && ui->GetNotificationManager().WelcomesBack())
        ui->GetNotificationManager().WelcomedBack.Add(Bind<&OstvarsGameController::AllowRealTutorialStart>(this));
    else
        AllowRealTutorialStart();
}

void OstvarsGameController::AllowRealTutorialStart()
{
    if (!tutorialController || TutorialActive())
        return; // dropped or begun while notifications were read
    tutorialController->Start();
    tutorialEvents->FireTutorialActivated();
}

void OstvarsGameController::RunOnTutorialDone(Callback<void()> action)
{
    // An action runs at once or is kept for TutorialFinished(). If a tutorial is active it waits,
    // even if the forced part is done.
    if (!TutorialActive() && TutorialDone())
        action();
    else
        onTutorialDone.Add(std::move(action));
}

void OstvarsGameController::CancelOnTutorialDone(const Callback<void()>& action)
{
    // Takes back an action that still waits. One that has run is no longer in the list.
    onTutorialDone.Remove(action);
}

void OstvarsGameController::TutorialFinished()
{
    // The list is emptied before its actions run, so each runs once, and one that registers
    // another adds it for the next time.
    std::exchange(onTutorialDone, {})();
}

bool OstvarsGameController::HasNoResets() const
{
    return GetUserData().StatHandler().Resets == 0;
}

bool OstvarsGameController::HasOpenedAChest() const
{
    const AreaLevel* const level = ActiveCampaign().CurrentArea(); // known before the play area begins
    // One sign is enough: area 7 or beyond, an earlier reset, or the completed tutorial state. The
    // last is lost when ShowEngagementScreen() clears the states.
    return (level && level->Level() > 6) || !HasNoResets()
        || GetUserData().CompletedProtipTutorialStates.Contains("open_chests"_sym);
}

bool OstvarsGameController::HasHadAChest() const
{
    constexpr std::int32_t areaOfFirstChest = 5;
    const UserStatHandler& stats = GetUserData().StatHandler();
    // Chests that are held count as well as opened ones, so having spent or kept them makes no
    // difference.
    return stats.HighestAreaCompletedEver() >= areaOfFirstChest || stats.TreasureChestsOpened > 0
        || !GetUserData().ChestHandler().ChestCounts().IsEmpty();
}

// --- Queries

// Whether the key may strengthen an ability that one hero observes of another or takes from him.
bool OstvarsGameController::PassesBonusShim(EffectKey& key)
{
    // The set is read at the first query and then kept. As long as the rule is absent, every key
    // passes and the rule is looked up again the next time.
    if (!effectsWithSharedBonus) {
        const GameRuleDef* const rule
            = OstvarsGameDataSet::Instance().GetGameRuleDefByRuleName("usurp_observe_effect_bonus_blacklist"_sym);
        if (!rule)
            return true;
        effectsWithSharedBonus = SafeRead::IntSet(rule->Rule, "ignored_effect_ids"_sym);
    }
    return effectsWithSharedBonus->Contains(key.ParentEffect().Def().ID);
}

// This and the three below hand out members built once in the constructor, so the references stay
// valid as long as the controller lives.
const EffectKeyQueryParams& OstvarsGameController::ControllerIncludeBenchedQueryParams() const
{
    return queryWithBenched;
}

const EffectKeyQueryParams& OstvarsGameController::ControllerIncludeBenchedAndDeadHeroesQueryParams() const
{
    return queryWithBenchedAndDead;
}

const EffectKeyQueryParams& OstvarsGameController::ControllerUserActionQueryParams() const
{
    return queryOfUserActions;
}

const EffectKeyQueryParams& OstvarsGameController::ControllerQueryParamsUseUsurpObserveEffectBonusShim() const
{
    return queryOfBonusShim;
}

// --- Accessors

OstvarsGameScreen& OstvarsGameController::GameScreen() const
{
    // Needs a party with a screen, since the pointer isn't checked.
    return *gameInstance.Screen();
}

Game& OstvarsGameController::GetGame() const
{
    return Game::Instance();
}

UserData& OstvarsGameController::GetUserData() const
{
    // One instance for all parties, so changes made through it aren't limited to this one.
    return UserData::Instance();
}

GooberManager& OstvarsGameController::GetGooberManager() const
{
    return *gooberManager;
}

FamiliarDisplay& OstvarsGameController::GetFamiliarDisplay() const
{
    return *familiarDisplay;
}

AreaSkipHandler& OstvarsGameController::GetAreaSkipHandler() const
{
    return *areaSkipHandler;
}

DebugDPSDisplay& OstvarsGameController::DebugDPS() const
{
    // Valid from Init() on.
    return *debugDPS;
}

GameRules* OstvarsGameController::CurrentRules() const
{
    return ActiveCampaign().CurrentRules();
}

HotKeyManager* OstvarsGameController::GetHotKeyManager() const
{
    // Null for a party in the background, so callers have to check.
    return gameInstance.IsActiveInstance() ? &GetGame().GetHotKeyManager() : nullptr;
}

TutorialController* OstvarsGameController::GetTutorialController() const
{
    // Null until CheckTutorialShouldStart() has made one, and again after ShowEngagementScreen().
    return tutorialController;
}

TutorialBlocker* OstvarsGameController::GetTutorialBlocker() const
{
    // Null before the first Start().
    return tutorialBlocker;
}

Set<Ref<base::Object>>& OstvarsGameController::Lingering()
{
    // The set holds strong references, so an object in it stays alive until it is taken out.
    return lingering;
}

}
