/*
 * Takes a party from loaded to running, with the sound, speed, drawing and saving that its mode
 * calls for. SetupInstance is the main path: it picks the mode, enters or leaves headless play,
 * initializes controller, handlers and campaign, and then starts play, saving and events. A party
 * without an adventure turns off to GoToWorldMap instead. The steps share mode, headless and
 * inited, and mode must be chosen first because later steps branch on it.
 */
#include "base/log.h"
#include "base/text.h"
#include "engine/display/drawable_settings.h"
#include "engine/foundation/engine_settings.h"
#include "engine/foundation/safe_read.h"
#include "engine/ui/gamepad/gamepad_manager.h"
#include "game/app/game.h"
#include "game/app/game_manager.h"
#include "game/app/game_settings.h"
#include "game/app/hot_key_manager.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area_level.h"
#include "game/battle/formation/formation.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/instrumentation/instrumentation_handler.h"
#include "game/battle/offline/offline_progress_handler_v2.h"
#include "game/battle/offline/offline_types.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/chatplay/twitch_plays_handler.h"
#include "game/defs/battle/formation_save_v2_def.h"
#include "game/defs/features/news_def.h"
#include "game/defs/game_rule_def.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/dialogs/game_dialogs.h"
#include "game/effects/generic/ds1.h"
#include "game/effects/heroes/drusemara/drusemara_inner_circle_handler.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/user/account/user_instance_formation_save_handler.h"
#include "game/user/account/user_options.h"
#include "game/user/account/user_save_handler.h"
#include "game/user/features/tikkor_core_data.h"
#include "game/user/features/user_hero_handler.h"
#include "game/user/features/user_tikkor_handler.h"
#include "game/user/party/user_instance_buff_handler.h"
#include "game/user/party/user_instance_data.h"
#include "game/user/party/user_instance_hero_handler.h"
#include "game/user/party/user_instance_objective_handler.h"
#include "game/user/party/user_instance_stat_handler.h"
#include "game/user/stats/user_stat_handler.h"

// How a party begins to play: on the screen, or without it to catch up what it has missed.
namespace game
{

namespace
{

constexpr float firstSaveAfter = 5; // seconds
// At the usual speed a real frame plays 195 passes of 0.2 seconds, which is 39 seconds of game
// time; at top speed it is 80.
constexpr std::int32_t usualSpeed = 195, topSpeed = 400; // passes in a frame of a catch-up
constexpr float catchUpStep = 0.2f; // seconds of game time in each
constexpr float timeToDrawBlocker = 0.3f;

GameInstanceMode ModeFor(OfflineProgressMode mode)
{
    switch (mode) {
    case OfflineProgressMode::OfflineProgress:
        return GameInstanceMode::OfflineProgress;
    case OfflineProgressMode::BGProgress:
        return GameInstanceMode::BackgroundProgress;
    case OfflineProgressMode::None:
        break;
    }
    return GameInstanceMode::Foreground;
}

// What follows may be the battle, or the map if the adventure has ended meanwhile.
void LeaveCatchUp(OfflineProgressHandlerV2& offline)
{
    // BeginOfflineMode muted the sound for the active party; both ways out, to the battle and to
    // the map, have to lift that again.
    UserOptions::Instance().SetMuteSoundForStartUp(false);
    offline.HideOfflineProgressUI();
}

}

void QuellaneGameInstance::SetupInstance(bool fireGameStarted)
{
    if (!instanceUserData)
        return;
    // InitActive sets this at its end, so a second call changes nothing. A party sent to the map
    // doesn't get that far and can still be set up later.
    if (inited) {
        base::Log::Warning(base::Concat("party ", GameInstanceId(), " is set up already"));
        return;
    }
    ++InstanceStartCount;
    if (!campaign->GetAdventureDef())
        return GoToWorldMap(fireGameStarted);
    UserData& user = UserData::Instance();
    const bool active = IsActiveInstance();

    ChooseMode();
    LastSaveSeconds = 0;
    SkippedSaves = 0;
    if (InOfflineMode())
        BeginOfflineMode();
    else {
        if (active)
            LeaveCatchUp(*offlineHandler);
        ClearHeadlessGameMode(false);
    }
    instanceUserData->Start();
    SetState(InstanceState::Running);

    controller->Init(user);
    if (controller->Paused())
        controller->Resume(true);
    // Chat is given a controller only while it has none, so later set-ups leave it alone and don't
    // repeat the cleanup.
    if (TwitchPlaysHandler* const chat = active ? parentGame->GetTwitchPlaysHandler() : nullptr;
        chat && !chat->GameController()) {
        chat->SetGameController(controller);
        chat->RunFirstTimeStartCleanup();
    }
    InitActive();
    campaign->InitActive();
    // Measuring begins before the controller starts, but PrimeStats waits until the automation
    // core has had its chance to bring a formation and buffs.
    const bool prime = StartMeasuring();
    campaign->ForceDisplayValuesUpdate();
    if (InOfflineMode())
        offlineHandler->Start();
    controller->Start();
    ApplyAutomationCore();
    if (prime)
        campaign->GetInstrumentationHandler().PrimeStats();
    // BeginOfflineMode went headless without fast rendering; it is turned on only here, after the
    // party has been set up.
    if (IsHeadless())
        SetFastRender();

    StartSaving();
    Events().FireActiveDataLoaded();
    SendLoginNotifications();
    if (IsForgroundInstance())
        ShowNews();

    // The two should agree. If they don't, the game's own state decides, and a party set up before
    // the initial calls fires nothing here.
    if (parentGame->MadeInitialGameStartedCalls() != fireGameStarted)
        base::Log::Warning("a party was set up for another state of the game");
    if (parentGame->MadeInitialGameStartedCalls()) {
        Events().FireGameStarted();
        GameStarted();
    }
    if (active)
        parentGame->GetHotKeyManager().Init(*controller);
    if (IsForgroundInstance()) {
        user.HideSwitchingDialog();
        if (active)
            parentGame->ForegroundPartyFinishedInitialOfflineProgress(fireGameStarted);
    }
    for (Hero* const hero : user.HeroHandler().Heroes())
        hero->TryPickRandomSkin();
}

// Ends the set-up of a party without an adventure. StartSaving isn't reached this way, so saving
// is released here instead. A background party is only marked for a reload; the active one leaves
// its catch-up and gets the map.
void QuellaneGameInstance::GoToWorldMap(bool fireGameStarted)
{
    if (!GameSettings::Instance().UseNewSaveHandler)
        PreventSave = false;
    SetState(InstanceState::WorldMap);
    if (!IsActiveInstance()) {
        instanceUserData->BlockBGProgress = true; // its adventure may be one that this game doesn't know
        ClearAndReloadOnNextUpdate = true; // another party can play in the background
        return;
    }
    mode = GameInstanceMode::Foreground; // the account isn't saved while its party catches up
    LeaveCatchUp(*offlineHandler);
    ClearHeadlessGameMode(false);
    UserData::Instance().SaveHandler().ResumeAutoSaves(*this);
    // The map can't be closed: there is no battle to go back to.
    GameDialogs::Instance().ShowCampaignMapDialog(controller, objectiveHandler, {}, false);
    UserData::Instance().HideSwitchingDialog();
    ShowLanguages();
    parentGame->ForegroundPartyFinishedInitialOfflineProgress(fireGameStarted);
}

// With the old selection a running catch-up comes first, then the active party plays in the
// foreground. What is left plays in the background for the length of its window, or 0 without one.
void QuellaneGameInstance::ChooseMode()
{
    if (GameSettings::Instance().UseNewOfflineModeSelection)
        mode = ModeFor(offlineHandler->OfflineMode());
    else if (offlineHandler->InOfflineProgress())
        mode = GameInstanceMode::OfflineProgress;
    else if (IsActiveInstance())
        mode = GameInstanceMode::Foreground;
    else {
        mode = GameInstanceMode::BackgroundProgress;
        const BackgroundProgressWindow* const window = instanceUserData->CurrentBGWindow();
        offlineHandler->OLD_SetupBGProgress(window ? std::int32_t(window->Length()) : 0);
    }
    if (mode != GameInstanceMode::BackgroundProgress)
        instanceUserData->SetCurrentBGWindow({});
}

void QuellaneGameInstance::InitActive()
{
    // Formation events are held back until the handlers, the hero lists and the special set-ups
    // are done, so that nothing reacts to a half-built party.
    Formation& formation = controller->GetFormation();
    formation.SetTempBlockFormationEvents(true);
    for (UserInstanceDataHandler* const handler : DataHandlers())
        handler->InitActive();
    UpdateInitiallyUnavailableHeroes();
    DS1::InitSpecialGuestValdrunsForGameInstance(*this);
    DrusemaraInnerCircleHandler::InitInnerCircleValdrunsForGameInstance(*this);
    UserData::Instance().InstanceActivated(*this);
    formation.SetTempBlockFormationEvents(false);
    inited = true;
}

// Both sets are rebuilt from empty, and the second is a part of the first: a hero that can't be
// purchased enters the first, and the second too if the account owns it.
void QuellaneGameInstance::UpdateInitiallyUnavailableHeroes()
{
    initiallyUnavailableHeroes.Clear();
    initiallyUnavailableOwnedHeroes.Clear();
    for (const HeroDef* const def : OstvarsGameDataSet::Instance().HeroDefines()) {
        if (heroHandler->CanPurchaseHero(def->ID, false))
            continue;
        initiallyUnavailableHeroes.Add(def->ID);
        const Hero* const hero = UserData::Instance().HeroHandler().GetHeroByID(def->ID);
        if (hero && hero->Owned)
            initiallyUnavailableOwnedHeroes.Add(def->ID);
    }
}

void QuellaneGameInstance::GameStarted()
{
    if (InOfflineMode())
        offlineHandler->PostStart();
    UserData::Instance().EventDispatcher().FireInstanceStarted(GameInstanceId());
}

// --- Headless mode

void QuellaneGameInstance::BeginOfflineMode()
{
    GameManager* const root = GameManager::Running();
    if (IsActiveInstance()) {
        UserOptions::Instance().SetMuteSoundForStartUp(true);
        if (root)
            root->OnFrameException.Add(Bind<&QuellaneGameInstance::ExceptionCancelCatchUpMode>(this));
    }
    SetHeadlessGameMode(false);
    const GameRuleDef* const rules = offlineHandler->OfflineRules();
    // Without a rule or a value this gives 195. A rule of 0 becomes 1, so that the game still
    // advances, and 1000 becomes 400.
    const std::int32_t passes
        = std::clamp(rules ? SafeRead::Int(rules->Rule, "frame_multiplier"_sym, usualSpeed) : usualSpeed, 1, topSpeed);
    // The wait leaves time to draw the blocker before frames get heavy. The check lets only the
    // active party's catch-up change the speed, which is the whole game's, and stops the change if
    // that catch-up has ended meanwhile.
    headlessPauseTimer.Start(timeToDrawBlocker, Bind(this, [this, passes] {
        if (headless != HeadlessMode::Global)
            return;
        UserOptions::Instance().SetVolumes();
        if (GameManager* const manager = GameManager::Running()) {
            manager->NextGameFramesPerRealFrame = passes;
            manager->ForceFrameTime = catchUpStep;
        }
    }));
}

void QuellaneGameInstance::SetHeadlessGameMode(bool fastRender)
{
    // The early return keeps the controls locks in pairs: one added on entry, one removed by
    // ClearHeadlessGameMode.
    if (IsHeadless())
        return;
    const bool active = IsActiveInstance();
    // ClearHeadlessGameMode goes by this value and doesn't ask again which party is active, so it
    // undoes what was set up here.
    headless = active ? HeadlessMode::Global : HeadlessMode::InstanceOnly;
    if (active && engine::IsConsole())
        engine::GamepadManager::Instance().AddControlsLock();
    if (fastRender)
        SetFastRender();
    screen->SetHeadlessGameMode();
}

void QuellaneGameInstance::SetFastRender()
{
    if (headless == HeadlessMode::Global)
        engine::Drawable::GlobalSettings().FastRenderMode = true;
    else {
        // A background party gets drawable settings of its own; the global flag would change how
        // the rest of the game is drawn too.
        screen->CreateDrawableSettingsRoot();
        screen->Settings().FastRenderMode = true;
    }
}

void QuellaneGameInstance::ClearHeadlessGameMode(bool ignoreBlocker)
{
    // The screen is told even if the party isn't headless; the rest must be skipped then, or it
    // would remove a controls lock that wasn't added.
    screen->ClearHeadlessGameMode(ignoreBlocker);
    if (!IsHeadless())
        return;
    const bool global = headless == HeadlessMode::Global;
    if (global)
        engine::Drawable::GlobalSettings().FastRenderMode = false;
    else
        screen->UseDefaultSettings();
    screen->AllowAnimations = true;
    if (global && engine::IsConsole())
        engine::GamepadManager::Instance().RemoveControlsLock();
    headless = HeadlessMode::NotHeadless;
}

// --- Start of play

// Returns whether what was measured before counts from the start.
bool QuellaneGameInstance::StartMeasuring()
{
    bool prime = true;
    // Without a rule the earlier measurements count. A rule may clear the stats first, and it
    // keeps priming unless it says otherwise. With BetterOfflineGold off the handler isn't
    // activated, and the answer is false whatever the rule says.
    const GameRuleDef* const rule = InOfflineMode() ? parentGame->OfflineGoldRule() : nullptr;
    if (rule) {
        if (SafeRead::Bool(rule->Rule, "clear_instrumented_stats"_sym))
            statHandler->ClearInstrumentedStats();
        prime = SafeRead::Bool(rule->Rule, "prime_instrumentation_handler"_sym, true);
    }
    if (!GameSettings::Instance().BetterOfflineGold)
        return false;
    campaign->GetInstrumentationHandler().Activate();
    return prime;
}

// On a new run the automation core brings its own formation and buffs.
void QuellaneGameInstance::ApplyAutomationCore()
{
    UserTikkorHandler& cores = UserData::Instance().TikkorHandler();
    TikkorCoreData* const core = cores.GetTikkorCoreDataByInstance(GameInstanceId());
    if (!core)
        return;
    cores.SimulateFlow(core, true);
    const AreaLevel* const area = campaign->CurrentArea();
    // Only area 1 counts as a new run: a party loaded at area 40 keeps the formation and buffs it
    // has, though SimulateFlow has run for its core.
    if (!area || area->Level() != 1)
        return;
    if (core->CanLoadFormation())
        if (const FormationSaveV2Def* const save
            = cores.GetFormationSaveFromCoreSave(formationSaveHandler->FormationCampaignID(), *this)) {
            if (InOfflineMode())
                offlineHandler->Log(base::Concat("SetupInstance(): area 1, loads the formation ", save->SaveID));
            formationSaveHandler->LoadFormationSave(save->SaveID, false, InOfflineMode());
        }
    if (core->CanAutoBuff() && core->Buffs.Count() > 0) {
        const std::vector<std::int32_t> buffs = cores.GetAutoBuffsForAreaRange(GameInstanceId(), 1, -1);
        // Background play consumes no buffs unless UseMovedBGProgress is on; the other modes do in
        // either case.
        const bool consume
            = GameSettings::Instance().UseMovedBGProgress || mode != GameInstanceMode::BackgroundProgress;
        // The check covers the same range as the use, so buffs that are already active aren't
        // spent again.
        if (!buffHandler->CheckIfActive(buffs, true))
            controller->TryUseAutoBuffRange(1, -1, consume);
    }
}

void QuellaneGameInstance::StartSaving()
{
    UserData& user = UserData::Instance();
    const bool active = IsActiveInstance();
    if (!GameSettings::Instance().UseNewSaveHandler) {
        // During a catch-up this still fires after 5 seconds, but PreventSave makes MakeSaveCall
        // answer with an empty success, and Save has set the next try for 120 seconds later.
        saveTimer.Start(firstSaveAfter, Bind<&QuellaneGameInstance::AutoSave>(this));
        PreventSave = InOfflineMode();
        if (active && InOfflineMode())
            user.PreventSave = true;
        return;
    }
    if (IsForgroundInstance())
        initialSaveTimer.Start(firstSaveAfter, Bind<&QuellaneGameInstance::DoInitialSave>(this));
    if (!active)
        return;
    // The account's automatic saves follow the active party alone: paused while it catches up,
    // resumed otherwise.
    if (InOfflineMode())
        user.SaveHandler().PauseAutoSaves(*this, PauseMode::ResetTime);
    else
        user.SaveHandler().ResumeAutoSaves(*this);
}

void QuellaneGameInstance::ShowNews()
{
    UserData& user = UserData::Instance();
    std::int32_t newest = 0;
    for (const NewsDef* const news : OstvarsGameDataSet::Instance().NewsDefines())
        newest = std::max(newest, news->Timestamp);
    // If the newest item has timestamp 200, the dialog comes for an account that last saw 150 but
    // not for one that saw 200. Without news newest stays 0.
    if (!user.FirstDay() && newest > user.StatHandler().LastNewsSeenTimestamp
        && !GameSettings::Instance().IsTwitchPlays)
        GameDialogs::Instance().ShowNewsDialog(user);
    if (IsActiveInstance())
        ShowLanguages();
}

// Tells once that there are other languages, if the device speaks one.
void QuellaneGameInstance::ShowLanguages()
{
    // This only reads whether the dialog was seen; showing it doesn't set the flag here.
    const UserOptions& options = UserOptions::Instance();
    if (GameSettings::Instance().LocalizationEnabled && !options.SeenLocalizationLaunchDialog
        && GameSettings::Instance().Language() == GameLanguage::English && options.SystemLanguageID() != 1)
        GameDialogs::Instance().ShowLocalizationAlertDialog();
}

}
