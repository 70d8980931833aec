/*
 * Drives each pass of play, gives access to the running parties, and saves before the program
 * ends. Update takes keys and shared services first, then the account, then a requested reload,
 * and the parties last. The parties stand in gameInstances with the foreground one at the front,
 * and before play that list is empty. Closing holds the quit back, starts a save and lets
 * quitTimer run beside it; whichever finishes first ends the program through QuitSaveComplete. If
 * a last save before a reload is already on its way, Closing only waits for that one.
 */
#include "game/app/game.h"

#include "base/log.h"
#include "base/text.h"
#include "engine/app/game_user.h"
#include "engine/core/enter_frame_manager.h"
#include "engine/core/sound_player.h"
#include "engine/core/util/utils_text.h"
#include "engine/foundation/engine_settings.h"
#include "engine/foundation/instrumentation_handler.h"
#include "engine/network/request_records.h"
#include "engine/ui/gamepad/gamepad_manager.h"
#include "game/app/account_reload.h"
#include "game/app/game_settings.h"
#include "game/app/hot_key_manager.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/app/loading_screen.h"
#include "game/app/platform/razer_manager.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/area_level.h"
#include "game/battle/formation/formation.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/chatplay/twitch_plays_handler.h"
#include "game/defs/campaigns/adventure_def.h"
#include "game/dialogs/chests/open_chest_dialog.h"
#include "game/dialogs/game_dialogs.h"
#include "game/game_text.h"
#include "game/resetscreen/soft_reset_screen.h"
#include "game/rules/byarea/presentation_changes_by_area.h"
#include "game/rules/game_rules.h"
#include "game/user/account/server_message.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_options.h"
#include "game/user/account/user_save_handler.h"
#include "platform/app/application.h"
#include "platform/app/system.h"
#include "platform/input/input.h"

namespace game
{

using engine::EngineSettings;
using platform::Application;

namespace
{

// How long the closing game waits for a save before it ends without an answer.
constexpr float longestClosing = 60; // seconds
constexpr std::int32_t minimizedFramerate = 5;

// VSync ties the pace to the display, so it is on only for 60 frames; for other rates the target
// alone decides.
void SetFramerate(std::int32_t frames)
{
    Application::SetTargetFrameRate(frames);
    Application::SetVSync(frames == 60);
}

}

Game::Game() : hotKeyManager(New<HotKeyManager>()) { }

// --- Parties

QuellaneGameInstance* Game::ActiveValdrunsInstance() const
{
    return gameInstances.empty() ? nullptr : gameInstances.front();
}

// Null if no running party has this number, so callers must check.
QuellaneGameInstance* Game::GameInstanceById(std::int32_t partyID)
{
    const auto found = std::ranges::find(gameInstances, partyID, &QuellaneGameInstance::GameInstanceId);
    return found == gameInstances.end() ? nullptr : *found;
}

void Game::ForegroundPartyFinishedInitialOfflineProgress(bool fireGameStarted)
{
    // Loops over a copy, because a call may change gameInstances, which would invalidate the
    // iterators. The foreground party is left out, as its own progress is what has just finished.
    for (QuellaneGameInstance* const party : std::vector(gameInstances))
        if (!party->IsActiveInstance())
            party->ReadyToStartAllBackgroundProgress(fireGameStarted);
}

// Describes the parties for an error report, so it must not throw itself. Parties may be half set
// up when it is called: a missing adventure or area is written as an empty value.
Json Game::GetGameInstanceDetailsForException() const
{
    Json details;
    try {
        details.Set("plat"_sym, GameSettings::GetPlatformName(GameSettings::Instance().Platform));
        details.Set("cui"_sym, engine::IsConsole());
        Json parties = Json::List();
        for (QuellaneGameInstance* const party : gameInstances) {
            const ActiveCampaignData& campaign = party->GetActiveCampaignData();
            const AdventureDef* const adventure = campaign.GetAdventureDef();
            const AreaLevel* const area = campaign.CurrentArea();
            Json entry;
            entry.Set("gid"_sym, party->GameInstanceId());
            entry.Set("aid"_sym, adventure ? Json(adventure->ID) : Json());
            entry.Set("area"_sym, area ? Json(area->Level()) : Json());
            Json formation;
            // Before the controller is initialized the formation stays an empty value, which
            // differs from the empty list of a party without heroes.
            if (party->Controller() && party->Controller()->Inited()) {
                formation = Json::List();
                for (const std::int32_t hero : party->Controller()->GetFormation().GetFormationHeroesForDebug())
                    formation.Append(hero);
            }
            entry.Set("fmt"_sym, std::move(formation));
            entry.Set("act"_sym, party->IsActiveInstance());
            parties.Append(std::move(entry));
        }
        details.Set("gis"_sym, std::move(parties));
    } catch (const std::exception& failure) {
        // What was gathered so far is dropped, so the report holds either all details or just this
        // failure.
        details = {};
        details.Set("GetGameInstanceDetailsForException"_sym, engine::Utils::ExceptionFormatter(failure));
    }
    return details;
}

// --- Accessors

engine::GameUser& Game::GetGameUser() const
{
    return *gameUser;
}

LoadingScreen& Game::GetLoadingScreen() const
{
    return *loadingScreen;
}

// --- Pages in the browser

void Game::OpenURL(std::string_view address)
{
    platform::System::OpenUrl(address);
}

void Game::OpenSupportURL()
{
    if (gameUser->SupportLinkURL.empty())
        ShowServerMessage("no_support_page", "This server has no support page.");
    else
        OpenURL(gameUser->GetSupportUrl());
}

void Game::OpenSurveyURL()
{
    OpenURL(gameUser->GetSurveyUrl());
}

void Game::OpenTwitchURL()
{
    OpenURL(GameSettings::Instance().TwitchLinkURL);
}

// The screen is made at the first call and used again afterwards. Both casts, here and in
// HideResetScreen, rely on resetScreen holding nothing but a SoftResetScreen, though its type is
// the general Drawable.
void Game::ShowResetScreen(QuellaneGameInstance& party, ResetInfo& info, Callback<void()> closed)
{
    if (!resetScreen)
        resetScreen = New<SoftResetScreen>(*this, GetScreenController());
    auto& screen = static_cast<SoftResetScreen&>(*resetScreen);
    screen.Show();
    screen.Start(party, info, std::move(closed));
}

// Does nothing if the screen was never made or isn't showing, so it can be called at any time.
void Game::HideResetScreen()
{
    auto* const screen = static_cast<SoftResetScreen*>(resetScreen.Get());
    if (screen && screen->Active())
        screen->Hide();
}

// --- A pass

void Game::Update(float elapsed)
{
    CheckForClockJump();
    hotKeyManager->Update(elapsed);
    // Once the game has started, keys belong to play and no longer skip anything here.
    if (!gameStarted && loadingScreen->ShowingSplashScreen() && platform::Input::AnyKeyDown())
        loadingScreen->SkipSplashScreen();
    if (GameSettings::Instance().IsTwitchPlays && twitchPlaysHandler)
        twitchPlaysHandler->Update(elapsed);
    // An error in one of these must not hold up the others.
    engine::EnterFrameManager& callbacks = engine::EnterFrameManager::Instance();
    callbacks.Guarded([&] { GameBase::Update(elapsed); });
    // The lights follow the foreground party, so there must be one, and it must not be headless.
    if (RazerManager* const lighting = RazerManager::Existing();
        lighting && ActiveValdrunsInstance() && !ActiveValdrunsInstance()->IsHeadless())
        lighting->Update(elapsed);
    callbacks.Guarded([&] { UpdateGamepad(elapsed); });
    if (gameStarted)
        callbacks.Guarded([&] { UserData::Instance().Update(elapsed, paused); });
    if (gameStarted)
        callbacks.Guarded([&] { AccountReload::Instance().Update(); });
    // Stands before the parties' turn, so that a reload requested earlier in this pass is dealt
    // with before they play on.
    ReloadIfRequested();
    // A party's update may add or remove parties, hence the copy. It is made after the reload, so
    // it holds those that are running now.
    for (QuellaneGameInstance* const party : std::vector(gameInstances))
        callbacks.Guarded([&] { party->Update(elapsed); });
}

// Gamepads count only in the consoles' interface. A headless foreground party turns them off too,
// unless RunGamepadInHeadlessMode asks for them.
void Game::UpdateGamepad(float elapsed)
{
    const engine::TimingBlock block("GamepadManager"_sym);
    engine::GamepadManager& gamepads = engine::GamepadManager::Instance();
    const QuellaneGameInstance* const party = ActiveValdrunsInstance();
    if (!engine::IsConsole() || (party && party->IsHeadless() && !gamepads.RunGamepadInHeadlessMode))
        return;
    // Boxes of the loading screen are answered before there is a party.
    const ActiveCampaignData* const campaign = party ? &party->GetActiveCampaignData() : nullptr;
    // Without a party or rules nothing is blocked. Otherwise the current area decides which axes
    // and buttons are held back, while the rest still work.
    const GameRules* const rules = campaign ? campaign->CurrentRules() : nullptr;
    const BlockGamepadInputInfo* const here
        = rules ? rules->BlockGamepadInput->GetChangeAtArea(campaign->CurrentAreaID()) : nullptr;
    if (here && here->Blocked)
        gamepads.Update(elapsed, here->BlockedGamepadAxes, here->BlockedGamepadButtons);
    else
        gamepads.Update(elapsed);
}

// --- The window and the end

void Game::ApplicationFocus(bool gained)
{
    const GameSettings& settings = GameSettings::Instance();
    UserOptions& options = UserOptions::Instance();
    if (options.MuteWhenNotActive) {
        engine::MusicChannel::SetMute("window_focus", !gained);
        // Losing focus sets only the player's volumes to 0 and leaves the options alone, so
        // SetVolumes can bring the chosen values back.
        if (gained)
            options.SetVolumes();
        else {
            engine::SoundPlayer::Instance().SetSoundVolume(0);
            engine::SoundPlayer::Instance().SetMusicVolume(0);
        }
    }
    // A minimized window already has its own, lower rate, and a change of focus must not raise it.
    if (settings.ReduceFramerateWhenNotInFocus && !minimized) {
        if (gained)
            SetFramerate(settings.TargetFramerate);
        else {
            // Half the target, rounded down: 60 becomes 30 and 75 becomes 37. VSync goes off,
            // since it would hold the pace to the display's rate.
            Application::SetTargetFrameRate(settings.TargetFramerate / 2);
            Application::SetVSync(false);
        }
    }
}

void Game::ApplicationMinimized(bool to)
{
    // Stored before the rate is set, because ApplicationFocus reads it to leave a minimized window
    // alone.
    minimized = to;
    SetFramerate(minimized ? minimizedFramerate : GameSettings::Instance().TargetFramerate);
}

// A last save that is still on its way counts even when the game hasn't started. PreventSave
// matters only without the new save handler.
bool Game::HasToSave() const
{
    const UserData* const user = UserData::Existing();
    if (user && user->SaveHandler().SendsLast())
        return true;
    return gameStarted && (GameSettings::Instance().UseNewSaveHandler || !user->PreventSave);
}

void Game::Closing()
{
    // QuitSaveComplete asks to quit again, and that request may lead back here. It has to pass
    // without CancelQuit, or the program would never end. For the same reason a second quit by the
    // player isn't held back while the save runs.
    if (closeAlreadyCalled)
        return;
    closeAlreadyCalled = true;
    UserData& user = UserData::Instance();
    // That save already contains all that was played, so no second one is started.
    if (user.SaveHandler().SendsLast())
        return EndAfterLastSave();
    // Returning without CancelQuit lets the quit take its course.
    if (!HasToSave())
        return;
    if (twitchPlaysHandler)
        twitchPlaysHandler->Stop();
    // The save needs further passes to finish, so this quit is called off and QuitSaveComplete
    // asks for a new one later.
    Application::CancelQuit();
    GameDialogs::Instance().DismissReloadDialogs(); // some dialogs save the player's changes when they close
    // Loot that the player hasn't seen yet must be credited before the save is put together, or it
    // would be missing from it.
    OpenChestDialog::CreditUnseenLoot();
    // A catch-up saves nothing before its end: the next start begins it anew. While the account is read anew, all that
    // was played has been saved.
    const bool savesNothing
        = !GameSettings::Instance().AllowSave || !user.Loaded() || ActiveValdrunsInstance()->InOfflineMode();
    // Both the timer and the save call this. It takes savesNothing by value, as it runs long after
    // this method has returned; where nothing was to be saved, a failure isn't logged as a loss.
    const auto end = [savesNothing](bool saved) {
        if (!saved && !savesNothing)
            base::Log::Error("The game couldn't be saved. What was played since the last save is lost.");
        QuitSaveComplete();
    };
    // Set before the save starts, so that the flag already holds for the requests the save makes.
    engine::RequestRecords::Instance().SessionEnds = true;
    // By the player's clock: a party that catches up plays a minute in a moment.
    quitTimer.Start(longestClosing, Bind(this, [end] { end(false); }), engine::Repeat::Loop, engine::FrameTime::Real);
    user.SaveAccountAndParties({.ShowBlocker = true, .Done = Bind(this, end), .Source = "corvel_closing"});
    ActiveValdrunsInstance()->Controller()->Pause(true); // what the party wins from now on isn't saved
}

// The account is about to be read anew, as after the computer has slept. All that was played is in the save before
// that.
void Game::EndAfterLastSave()
{
    // The account's last save has no callback for this, so the timer asks in each of its updates
    // whether it is still on its way. When it is done the program ends at once, and after 60
    // seconds in any case.
    Application::CancelQuit();
    quitTimer.Start(
        longestClosing, Bind(this, [] { QuitSaveComplete(); }), engine::Repeat::Loop, engine::FrameTime::Real);
    quitTimer.OnUpdate = Bind(this, [] {
        if (!UserData::Instance().SaveHandler().SendsLast())
            QuitSaveComplete();
    });
}

// Static, so the callbacks that end the program need nothing from the Game object.
void Game::QuitSaveComplete()
{
    Application::Quit();
}

}
