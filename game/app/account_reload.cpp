/*
 * Reads the account anew while the game runs, at a moment that disturbs the player little. Plan
 * sets the time; once it has come, Update waits for a change of area or until its patience ends.
 * Then Begin saves, Saved picks up what lies around, and Reload saves once more and lets the game
 * reload. The flag saves is set from Begin until Reload, a failure or a new Plan, and keeps Update
 * from beginning twice.
 */
#include "game/app/account_reload.h"

#include "engine/app/screen_controller.h"
#include "engine/core/util/utils_random.h"
#include "engine/core/util/utils_time.h"
#include "engine/network/request_records.h"
#include "engine/ui/dialogs/dialog_manager.h"
#include "game/app/game.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/formation/formation.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/dialogs/chests/open_chest_dialog.h"
#include "game/hud/notification_manager.h"
#include "game/hud/ui_controller.h"
#include "game/server/server_call.h"
#include "game/tutorial/tutorial_controller.h"
#include "game/user/account/account_reading.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_save_handler.h"
#include "game/user/account/user_season_data.h"
#include "game/user/account/user_seasons_handler.h"
#include "game/user/features/special_event_handler.h"
#include "game/user/features/user_special_events.h"
#include "game/user/party/user_instance_reset_handler.h"
#include "game/visuals/drops/goober_manager.h"
#include "platform/input/input.h"

namespace game
{

namespace
{

// Seconds
constexpr std::int64_t leastBetween = 300; // whatever the server says
constexpr float spread = 120; // so that not all players ask the server at once
constexpr std::int64_t patience = 1200, patienceAfterPurchase = 60; // for the next area
constexpr std::int64_t afterPress = 5, afterPressInWindow = 60; // he may be reading
constexpr std::int64_t afterFailure = 60;

std::int64_t Now()
{
    return engine::Utils::NowTime();
}

}

void AccountReload::Plan()
{
    // If the next change is 100 seconds away, 300 count; a random number of 0.5 adds 60, so it is
    // due in 360 seconds.
    dueAt = Now() + std::max(SecondsToNextChange(), leastBetween) + std::int64_t(engine::Utils::RandomFloat() * spread);
    waitsForAreaUntil = dueAt + patience;
    lastArea.reset();
    // A save still under way is dropped by this: Saved and Reload do nothing once the flag is
    // cleared.
    saves = false;
}

void AccountReload::ReloadSoon()
{
    // The minimum can only bring the times forward, so a reload that is already due isn't put off.
    dueAt = std::min(dueAt, Now());
    waitsForAreaUntil = std::min(waitsForAreaUntil, Now() + patienceAfterPurchase);
}

// The server tells when the next change comes. One that doesn't at least tells how long the present ones last.
std::int64_t AccountReload::SecondsToNextChange() const
{
    const UserData& user = UserData::Instance();
    // The longest wait, used if nothing below ends sooner.
    std::int64_t next = engine::Utils::OneDayInSeconds;
    const auto add = [&next](std::int64_t seconds) {
        // What has run out is left out, or a single past event would make the reload due at once.
        if (seconds > 0)
            next = std::min(next, seconds);
    };
    const UserSpecialEvents& events = user.SpecialEvents();
    add(events.TimeToNextChange.TimeRemaining());
    add(events.TimeToNextEmergenceEvent.TimeRemaining());
    for (const Ref<SpecialEventHandler>& event : events.Events())
        add(event->TimeLeft());
    const UserSeasonsHandler& seasons = user.SeasonsHandler();
    if (const UserSeasonData* const season = seasons.GetUserSeasonData(seasons.GetCurrentSeasonID())) {
        add(season->TimeToStart.TimeRemaining());
        add(season->TimeToEnd.TimeRemaining());
    }
    return next;
}

void AccountReload::Update()
{
    const std::int64_t now = Now();
    // Noted before the early return, so that the last press is known when the reload becomes due.
    if (platform::Input::AnyKeyDown() || platform::Input::GamepadUsed())
        lastPress = now;
    if (now < dueAt || saves)
        return;
    const std::int32_t area = Game::Instance().ActiveValdrunsInstance()->GetActiveCampaignData().CurrentAreaID();
    // The first pass after the due time has no last area and takes the present one, which counts
    // as no change: in area 7 nothing begins, and the step to 8 does it. If that moment is
    // disturbing, the chance is gone and the next area or the end of the patience decides.
    const bool entersArea = std::exchange(lastArea, area).value_or(area) != area;
    if ((entersArea || now >= waitsForAreaUntil) && !IsDisturbing())
        Begin();
}

// Asked before the first save, after it and again before the reload, since the player goes on
// playing in between.
bool AccountReload::IsDisturbing() const
{
    const Game& game = Game::Instance();
    const QuellaneGameInstance& party = *game.ActiveValdrunsInstance();
    const engine::DialogManager& dialogs = engine::DialogManager::Instance();
    const TutorialController* const lessons = party.Controller()->GetTutorialController();
    const UIController* const ui = party.Screen()->GetUIController();
    // With a window open, 60 seconds have to pass since the last press instead of 5.
    const std::int64_t quiet = ui && ui->HasWindow() ? afterPressInWindow : afterPress;
    return Now() < lastPress + quiet || !party.FullUI() || party.State() != InstanceState::Running
        || party.Controller()->Paused() || party.ResetHandler().Resetting()
        || game.GetScreenController().ActiveScreen() != party.Screen() || dialogs.ActiveDialogCount() > 0
        || ServerCall::IsPaymentUnderWay() || (lessons && lessons->InActiveState())
        || party.Controller()->GetFormation().IsDragging()
        || (ui && ui->GetNotificationManager().GetWelcomeBackNotification());
}

void AccountReload::Begin()
{
    // Set before the call, as Saved does nothing without it.
    saves = true;
    UserData::Instance().SaveAccountAndParties({.Done = Bind<&AccountReload::Saved>(this), .Source = "account_reload"});
}

void AccountReload::Saved(bool success)
{
    if (!saves) // the account was read anew meanwhile
        return;
    if (!success) {
        // Tries again after 60 seconds at the earliest. The area is forgotten, but the end of the
        // patience stays, so if that has passed no new area is needed.
        dueAt = Now() + afterFailure;
        lastArea.reset();
    }
    // After a save that went well the due time stays in the past, so Update begins again at the
    // next chance.
    if (!success || IsDisturbing()) {
        saves = false;
        return;
    }
    constexpr float flight = 1;
    Game::Instance().ActiveValdrunsInstance()->Controller()->GetGooberManager().PickupAllActiveGoobers();
    // What was just picked up gets a second to arrive before the last save.
    untilCollected.Start(flight, Bind<&AccountReload::Reload>(this));
}

void AccountReload::Reload()
{
    // The flag is cleared even if the moment is bad, so that Update can start over.
    if (std::exchange(saves, false) && !IsDisturbing())
        SaveAndReload(Now()); // with what was played since the first save
}

void AccountReload::SaveAndReload(std::int64_t playedUntil)
{
    Game& game = Game::Instance();
    // Has to come before the last save, or that loot would be missing from it.
    OpenChestDialog::CreditUnseenLoot();
    engine::RequestRecords::Instance().SessionEnds = true;
    // The reading is made now and asked when the save is over: if it is no longer the latest by
    // then, no reload is ordered.
    const auto reload = [&game, reading = AccountReading()] {
        if (reading.IsLatest())
            game.ClearAndReloadOnNextUpdate = true;
    };
    UserData::Instance().SaveHandler().SaveLast(playedUntil, Bind(&game, reload));
    // Play stops here, because what happened after the last save would be lost by the reload.
    game.StandStillUntilReloaded();
}

}
