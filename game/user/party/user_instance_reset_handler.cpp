/*
 * Ends a party's run: it saves, lets the server reset, applies the answer and leads to the next
 * adventure. A manual reset comes through the warning dialog and StartReset, a forced one through
 * ForceResetOnceSaved or ForceResetCurrent, and both meet in Begin. From there SaveFirst,
 * SendReset and ApplyReset follow one another, and then a manual reset shows its screen and the
 * map while a forced one calls Restart. The flag resetting is set before the save and keeps a
 * second reset out until GiveUp or NewObjectiveSelected clears it. currentReset holds the figures
 * of the run, lastReset the server's answer.
 */
#include "game/user/party/user_instance_reset_handler.h"

#include "base/log.h"
#include "base/text.h"
#include "engine/app/game_user.h"
#include "engine/core/util/utils_time.h"
#include "engine/display/node/drawable.h"
#include "engine/ui/dialogs/dialog_manager.h"
#include "game/app/game.h"
#include "game/app/game_settings.h"
#include "game/app/hot_key_manager.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area.h"
#include "game/battle/area_level.h"
#include "game/battle/area_skip_handler.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/chatplay/twitch_plays_handler.h"
#include "game/defs/campaigns/adventure_def.h"
#include "game/defs/campaigns/adventure_reward_data.h"
#include "game/defs/campaigns/campaign_def.h"
#include "game/defs/items/familiar_def.h"
#include "game/defs/progress/reset_currency_def.h"
#include "game/dialogs/automation/tikkor_reset_warning_dialog.h"
#include "game/dialogs/features/soft_reset_warning_dialog.h"
#include "game/dialogs/flash_screen_to_color.h"
#include "game/dialogs/game_dialogs.h"
#include "game/dialogs/open_dialog.h"
#include "game/game_text.h"
#include "game/server/server_requests.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/user/account/user_options.h"
#include "game/user/account/user_save_handler.h"
#include "game/user/features/time_gate_data.h"
#include "game/user/features/user_familiar_handler.h"
#include "game/user/features/user_hero_handler.h"
#include "game/user/features/user_patron_handler.h"
#include "game/user/features/user_time_gate_handler.h"
#include "game/user/party/reset_info.h"
#include "game/user/party/user_instance_analytics_handler.h"
#include "game/user/party/user_instance_data.h"
#include "game/user/party/user_instance_hero_handler.h"
#include "game/user/party/user_instance_objective_handler.h"
#include "game/user/party/user_instance_patron_handler.h"
#include "game/user/party/user_instance_stat_handler.h"
#include "game/user/stats/user_stat_handler.h"
#include "game/visuals/drops/goober_manager.h"

namespace game
{

namespace
{

constexpr float secondsToNextTry = 30;
constexpr std::int32_t timeGateObjective = 4; // what an automation core plays again

std::string CantSaveText()
{
    return Text("USERINSTANCERESETHANDLER_WE_ARE_CURRENTLY_UNABLE"_sym,
        "We are currently unable to save your progress in order to Complete the Adventure. Check your internet "
        "connection and Try Again.");
}

void OpenSupport()
{
    Game::Instance().OpenSupportURL();
    if (Game::Instance().GetGameUser().SupportLinkURL.empty())
        return; // the player has been told that there is nowhere to enter a ticket
    GameDialogs::Instance().ShowPrettyMessageBox(
        Text("USERINSTANCERESETHANDLER_WE_ARE_UNABLE"_sym,
            "We are unable to save your progres in order to Complete the Adventure.  Please enter a support ticket to "
            "help us resolve your issue."),
        {}, Text("OK_TEXT"_sym, "Ok"));
}

}

// currentReset starts as an empty record and is later replaced but never cleared, since the code
// here uses it without a null check.
UserInstanceResetHandler::UserInstanceResetHandler(UserData& user, QuellaneGameInstance& party)
    : UserInstanceDataHandler(user, party),
      currentReset(New<ResetInfo>())
{
}

void UserInstanceResetHandler::ReadData(const Json&)
{
    // A party that won't be on an adventure has no run to reset, so it starts with the flag set.
    // That turns away the warning dialog and both kinds of reset.
    resetting = !GameInstance().AtReadTimeWillBeOnAdventure;
    saveHasFailed = false;
}

void UserInstanceResetHandler::ResetActive()
{
    // Ends the retries of a forced reset. ForceResetOnceSaved can then be called again with a new
    // condition.
    forcedResetTimer.Stop();
}

// --- What a run has brought

Ref<ResetInfo> UserInstanceResetHandler::GenerateCurrentResetInfo() const
{
    const UserInstanceStatHandler& stats = GameInstance().StatHandler();
    const Ref<ResetInfo> info = New<ResetInfo>();
    info->GameInstance = &GameInstance();
    info->GoldEarned = stats.GoldGained;
    // An estimate for the warning dialog; ApplyReset puts the server's amount in its place.
    info->ResetCurrency = CalculateResetCurrency();
    info->ResetCurrencyPercentBonus = GameInstance().GetActiveCampaignData().CalculateBonusIdolPercent();
    // Kept here because the party's own adventure is ended during the reset, while the reset
    // screen's closing and the campaign map still ask which one it was.
    info->AdventureBeforeReset = GameInstance().ObjectiveHandler().CurrentAdventure();
    info->TimeSinceReset = stats.SecondsSinceReset;
    info->MonstersKilled = stats.ThisResetMonsterKills;
    info->BossesKilled = stats.ThisResetBossKills;
    info->DistractionsClicked = stats.ThisResetDistractionsClicked;
    info->SilverChestsFound = stats.ThisResetSilverChestsFound;
    info->GoldChestsFound = stats.ThisResetGoldChestsFound;
    info->GemsEarned = stats.ThisResetGemsEarned;
    info->DamageDealt = stats.ThisResetDamageDealt;
    // The hero with the highest damage is found first, and the ID then fetches the amount. The
    // base damage below is done the same way, and may belong to another hero.
    info->HighestDamageDealtHeroID = stats.GetHighestTotalDamageValdrunThisReset();
    info->HighestDamageDealt = stats.GetValdrunTotalDamageThisReset(info->HighestDamageDealtHeroID);
    info->HighestBaseDamageDealtHeroID = stats.GetHighestBaseDamageValdrunThisReset();
    info->HighestBaseDamageDealt = stats.GetValdrunBaseDamageThisReset(info->HighestBaseDamageDealtHeroID);
    info->DamageTaken = stats.ThisResetDamageTaken;
    info->DamageHealed = stats.ThisResetDamageHealed;
    return info;
}

Ref<ResetInfo> UserInstanceResetHandler::GenerateInfoOfStartingReset()
{
    const Ref<ResetInfo> info = GenerateCurrentResetInfo();
    // GiveUp puts the party's ID into failedParties. Taking it out here tells whether it was
    // there, so the first reset after a failure is marked as a retry and the next one isn't.
    info->IsRetry = failedParties.Remove(GameInstance().GameInstanceId());
    return info;
}

void UserInstanceResetHandler::GenerateAndAssignCurrentResetInfo()
{
    // For the warning dialog. It leaves failedParties alone, so merely looking at the question
    // doesn't use up the mark of a retry.
    currentReset = GenerateCurrentResetInfo();
}

Quad UserInstanceResetHandler::CalculateResetCurrency() const
{
    // Only whole units count: 12.9 earned gives 12.
    return Quad::Floor(GameInstance().ObjectiveHandler().ResetCurrencyEarnedThisReset());
}

std::string UserInstanceResetHandler::GetIdolsBonusString() const
{
    return GetIdolsBonusString(GameInstance().GetActiveCampaignData().CalculateBonusIdolPercent());
}

std::string UserInstanceResetHandler::GetIdolsBonusString(Quad fraction) const
{
    // The fraction becomes a whole percentage, rounded down: 0.256 gives 25. Zero or less gives no
    // text at all.
    return fraction > 0
        ? Text("idol_bonus_text"_sym, "Text Not Found", {{"$(num)", Quad::Floor(fraction * 100).ToString()}})
        : std::string();
}

const std::vector<Ref<AdventureRewardData>>& UserInstanceResetHandler::GetLastResetObjectiveRewards() const
{
    // The function returns a reference, so the empty list has to outlive the call.
    static const std::vector<Ref<AdventureRewardData>> none;
    return WasLastResetObjectiveComplete() ? lastReset->Rewards : none;
}

// --- Start of the reset

void UserInstanceResetHandler::ShowSoftResetWarningDialog(bool forceReset)
{
    if (resetting || GameInstance().InOfflineMode())
        return;
    auto* const open = engine::DialogManager::Instance().GetActiveDialog<SoftResetWarningDialog>();
    // A dialog that is already closing counts as gone. An open one stays, unless the new question
    // is forced and the open one can still be closed; a forced question is thus never replaced by
    // another.
    if (open && !open->IsHiding()) {
        if (!forceReset || !open->AllowClose)
            return;
        open->Hide(true); // the new question leaves no choice
    }
    // Taken afresh for each question, so the dialog shows the run as it stands now.
    GenerateAndAssignCurrentResetInfo();
    GameDialogs::Instance().ShowSoftResetWarningBox(
        GameInstance().Controller(), *currentReset, Bind<&UserInstanceResetHandler::StartReset>(this), forceReset);
}

void UserInstanceResetHandler::StartReset(bool confirmed)
{
    // Checked again, because a forced reset may have begun while the question was open.
    if (confirmed && !resetting)
        Begin(Kind::Manual);
}

void UserInstanceResetHandler::ForceResetCurrent()
{
    // Done even if a reset is already under way, so no stacked skips remain in either case.
    GameInstance().Controller()->GetAreaSkipHandler().ClearSkipStacks();
    if (resetting)
        return;
    base::Log::Info(base::Concat("the automation core resets party ", GameInstance().GameInstanceId()));
    Begin(Kind::Forced);
}

void UserInstanceResetHandler::ForceResetOnceSaved(Callback<bool()> isWanted)
{
    // While one request is being retried, another is ignored together with its condition. The
    // condition of the first stays in force.
    if (forcedResetTimer.Active())
        return;
    forcedResetIsWanted = std::move(isWanted);
    // The timer must run before the first try, because SavedForForcedReset takes a stopped timer
    // as a sign that the reset has been called off. The try below is made at once, and further
    // ones follow every 30 seconds.
    forcedResetTimer.Start(secondsToNextTry, Bind<&UserInstanceResetHandler::SaveForForcedReset>(this),
        engine::Repeat::Loop, engine::FrameTime::Real);
    SaveForForcedReset();
}

void UserInstanceResetHandler::SaveForForcedReset()
{
    // The timer isn't stopped when the reset begins, so its ticks end here meanwhile. If GiveUp
    // clears the flag, the next tick tries again.
    if (resetting)
        return;
    // The wish may have passed since the last try. GoOnInstead then stops the timer and lets the
    // party play on.
    if (!forcedResetIsWanted())
        return GoOnInstead();
    ParentUser().SaveParty(GameInstance(),
        {.Done = Bind<&UserInstanceResetHandler::SavedForForcedReset>(this), .Source = "before_force_reset"},
        "before_force_reset");
}

void UserInstanceResetHandler::SavedForForcedReset(bool success)
{
    // The save takes time, so everything is asked again once it is done. A failed save needs no
    // handling here, since the next tick repeats it.
    if (!success || resetting || !forcedResetTimer.Active() || !forcedResetIsWanted())
        return;
    GameDialogs::Instance().ShowTikkorResetWarningDialog(GameInstance().GameInstanceId());
    ForceResetCurrent();
}

// The party has stayed in the area that it completed, and nothing else would move it.
void UserInstanceResetHandler::GoOnInstead()
{
    forcedResetTimer.Stop();
    const ActiveCampaignData& campaign = GameInstance().GetActiveCampaignData();
    const AreaLevel* const current = campaign.CurrentArea();
    // Moves on only from the last completed area: with area 51 as the highest available, a party
    // in 50 goes on and one in 40 stays. The player's setting for automatic progress must allow it
    // too.
    if (current && current->Level() + 1 == campaign.HighestAvailableAreaLevel()
        && UserOptions::Instance().ShouldAutoProgress(&GameInstance()))
        GameInstance().Controller()->GetArea().GotoNextArea(false);
}

void UserInstanceResetHandler::Begin(Kind kind)
{
    // Comes before the figures are taken, so that what still lies on the ground is credited to the
    // run that is ending.
    GameInstance().Controller()->GetGooberManager().CreditFinds();
    currentReset = GenerateInfoOfStartingReset();
    // The keys belong to the party on the screen. GiveUp switches them on again if the save fails.
    if (GameInstance().IsActiveInstance())
        Game::Instance().GetHotKeyManager().Enabled = false;
    UserOptions::Instance().SetAutoProgress(GameInstance(), true);
    // Listeners hear of the reset while the run's data is still there: the save hasn't begun, and
    // ClearParty comes only after the server's answer.
    GameInstance().Events().FireAdventureReset(*currentReset);
    ParentUser().EventDispatcher().FireInstanceResetting(GameInstance().GameInstanceId());
    SaveFirst(kind);
}

// The server resets what it has: the run must have arrived there. Nothing else of the party is saved from now on.
void UserInstanceResetHandler::SaveFirst(Kind kind)
{
    // Set before the save starts, which is why the save has to ask for AllowIfResetting below.
    resetting = true;
    if (GameSettings::Instance().UseNewSaveHandler) {
        // The reset is sent from within the save, as its PostProcess, and next releases the save
        // handler afterwards. Done matters only on failure; on success the server's answer carries
        // the reset on.
        ParentUser().SaveHandler().SaveInstance(GameInstance(),
            {.ShowErrorBox = true,
                .PostProcess = Bind(this, [this, kind](bool, Callback<void()> next) { SendReset(kind, next); }),
                .Done = Bind(this,
                    [this](bool success) {
                        if (!success)
                            GiveUp();
                    }),
                .Source = kind == Kind::Manual ? "reset" : "force_reset",
                .AllowIfResetting = true,
                .RetryMsg = CantSaveText(),
                .IncludeAllUserData = true});
        return;
    }
    // Saves this one party, passed as a list of one. No save waits behind this way, so SaveDone
    // sends the reset with an empty next.
    QuellaneGameInstance* const party = &GameInstance();
    ParentUser().ForceSave(Bind(this, [this, kind](bool success) { SaveDone(kind, success); }), true, {&party, 1},
        false, base::Concat("UserInstanceResetHandler on ", party->GameInstanceId()));
}

void UserInstanceResetHandler::SaveDone(Kind kind, bool success)
{
    if (success) {
        // A success wipes out the earlier failure, so a later reset gets its own retry.
        saveHasFailed = false;
        return SendReset(kind, {});
    }
    GameDialogs& dialogs = GameDialogs::Instance();
    // The first failure offers a retry and sets the flag. A second one in the same reset finds it
    // set, offers support and gives up.
    if (!std::exchange(saveHasFailed, true)) {
        // The count of starts is noted when the box opens. If the party is loaded anew before it
        // closes, the retry belongs to a run that is gone and is dropped.
        dialogs.ShowPrettyMessageBox(CantSaveText(), Text("RETRY_TEXT"_sym, "Retry"))
            .OnHideFinish.Add(Bind(this, [this, kind, start = GameInstance().InstanceStartCount] {
                if (start == GameInstance().InstanceStartCount) // also when Escape closes it
                    SaveFirst(kind);
            }));
        return;
    }
    dialogs.ShowPrettyMessageBox(
        Text("USERINSTANCERESETHANDLER_UNABLE_TO_TEXT"_sym,
            "Unable to reach the server to save your progress. Please check your internet, reload the game and try "
            "again. If the problem persists you may open a support ticket."),
        Text("USERINSTANCERESETHANDLER_OPEN_SUPPORT_TEXT"_sym, "Open Support"), {}, [](bool opens) {
            if (opens)
                OpenSupport();
        });
    GiveUp();
}

// The run goes on, and may be reset later.
void UserInstanceResetHandler::GiveUp()
{
    // Both flags go back, so the warning dialog can be opened again and its next failed save is a
    // first one.
    resetting = saveHasFailed = false;
    failedParties.Add(GameInstance().GameInstanceId());
    // The keys and dialogs below belong to the foreground; a party in the background has nothing
    // there to put right.
    if (!GameInstance().IsActiveInstance())
        return;
    Game::Instance().GetHotKeyManager().Enabled = true;
    HideDialog<TikkorResetWarningDialog>(); // it says that the party is reset
    if (auto* const question = engine::DialogManager::Instance().GetActiveDialog<SoftResetWarningDialog>())
        question->ResetFailed();
}

// --- The server resets

// The queue of saves waits for next, whatever comes of the reset.
void UserInstanceResetHandler::SendReset(Kind kind, Callback<void()> next)
{
    // The player's count of resets goes to the server with the request, and ApplyReset takes the
    // new count from the answer.
    const std::int32_t resets = ParentUser().StatHandler().Resets;
    ParentUser().SaveHandler().Log(base::Concat("UserInstanceResetHandler.ResetWorld() StatHandler.Resets=", resets));
    // Noted now, because the adventure will have ended by the time Restart needs it.
    const NextRun again{
        GameInstance().ObjectiveHandler().CurrentAdventure(), GameInstance().PatronHandler().ActivePatronID()};
    const auto answered = [this, kind, next, again, start = GameInstance().InstanceStartCount](const Json& answer) {
        // An answer for a party that has been loaded anew must not clear the new run. The save
        // queue is released all the same.
        if (start != GameInstance().InstanceStartCount)
            return next(); // the party was loaded anew meanwhile
        // The queue is released before the failure is handled, since ResetFailed waits for the
        // player to close a box.
        if (!answer.AsDictionary()) {
            next();
            return ResetFailed();
        }
        // A manual reset hands next on to the reset screen, which releases the queue once the
        // answer is applied.
        if (kind == Kind::Manual)
            return ShowResetScreen(answer, next);
        // A forced reset shows no screen, so its steps run here one after another.
        // ResetScreenClosed is still called, because it credits the currency, and Restart then
        // plays the same adventure again.
        ApplyReset(answer);
        next();
        ResetScreenClosed(kind);
        Restart(again);
    };
    ServerRequests::Instance().SoftReset(GameInstance().GameInstanceId(), resets, Bind(this, answered), false,
        currentReset->BonusAdWatched, kind == Kind::Manual, false);
}

// Only the server knows whether the party was reset, so it is loaded anew.
void UserInstanceResetHandler::ResetFailed()
{
    UserData& user = ParentUser();
    user.SaveHandler().Log("UserInstanceResetHandler.ResetDone() Failed");
    // Closing the box leads to NewObjectiveSelected, which clears resetting and loads the party.
    // Until then the flag stays set and no other reset can begin.
    GameDialogs::Instance()
        .ShowPrettyMessageBox(Text("USERINSTANCERESETHANDLER_ERROR_RESET_TEXT"_sym, "Error: Reset failed!"), {},
            Text("OK_TEXT"_sym, "Ok"))
        .OnHideFinish.Add(Bind<&UserInstanceResetHandler::NewObjectiveSelected>(this));
    // Level 1 sends a short report, and a level above 1 adds the logs of the saves. An adventure
    // ID of -1 stands for none.
    if (user.DebugResetFailLevel > 0) {
        const AdventureDef* const adventure = GameInstance().ObjectiveHandler().CurrentAdventure();
        std::string report = base::Concat(engine::Utils::GetTimer(), " Reset Failed ", GameInstance().GameInstanceId(),
            " ", adventure ? adventure->ID : -1, " reason:", ServerRequests::Instance().SystemFailMessage());
        if (user.DebugResetFailLevel > 1) {
            for (const std::string& line : user.ResetFailSaveLog())
                report += base::Concat("\n", line);
            report += base::Concat("\n", user.SaveHandler().GetJsonLog());
        }
        ServerRequests::Instance().ReportException("reset_failed", report, {});
    }
    UserOptions::Instance().AutoProgressManualToggle(GameInstance(), false);
}

void UserInstanceResetHandler::ApplyReset(const Json& answer)
{
    // Stored first, since the rewards and the currency below are read from it.
    lastReset.emplace(answer);
    ParentUser().StatHandler().UpdateResets(answer);
    // The server's amount replaces the estimate. A completed adventure adds its bonus for the
    // reset screen: 100 and a bonus of 20 show as 120.
    currentReset->ResetCurrency = lastReset->ResetCurrencyAmount;
    if (const AdventureDef* const adventure = GameInstance().ObjectiveHandler().CurrentAdventure();
        adventure && lastReset->ObjectiveCompleted)
        currentReset->ResetCurrency += adventure->GetResetCurrencyBonus();
    // Rewards are worked out with the party as it was during the run, so this has to come before
    // ClearParty.
    GiveRewards();
    GameInstance().AnalyticsHandler().SendResetEvent(answer);
    ClearParty();
    // Follows ClearParty, so that what the actions bring to the party isn't cleared with the old
    // run. EndAdventure comes after, as the steps above still need the current adventure.
    ParentUser().ReadActions(&GameInstance(), answer);
    GameInstance().ObjectiveHandler().EndAdventure();
    // A party may have no record, and then there is no summary to renew.
    if (UserInstanceData* const record = GameInstance().InstanceUserData()) {
        record->ForgetLastSimulationSummary();
        record->SetLastSimulationSummary();
    }
}

// Credits the rewards that the answer's actions don't bring.
void UserInstanceResetHandler::GiveRewards()
{
    UserData& user = ParentUser();
    // The list is empty unless the adventure was completed, so an abandoned run gives nothing
    // here.
    for (const Ref<AdventureRewardData>& reward : GetLastResetObjectiveRewards()) {
        const Quad amount = reward->GetAmount(&GameInstance());
        switch (reward->Type) {
        case RewardType::Ostvar:
            user.HeroHandler().AddHero(reward->OstvarID);
            break;
        case RewardType::RedRubies:
            // The amount is cut to a whole number, as rubies are counted in integers.
            user.SetRedRubies(user.RedRubies() + std::int32_t(amount));
            break;
        case RewardType::PatronInfluence:
            user.PatronHandler().AddPatronInfluence(reward->PatronID, double(amount));
            break;
        case RewardType::PatronCurrency:
            user.PatronHandler().AddPatronCurrency(reward->PatronID, double(amount));
            break;
        // Other types are left to the answer's actions. A new case here is right only for a reward
        // that they don't bring, or it would be given twice.
        default:
            break;
        }
    }
}

void UserInstanceResetHandler::ClearParty()
{
    QuellaneGameInstance& party = GameInstance();
    // Goes over a copy of the list, so that a hero who leaves the party's own list meanwhile can't
    // upset the loop.
    for (Hero* const hero : std::vector(party.HeroHandler().HeroesInInstance()))
        hero->InitInactive(false, true, 0);
    party.GetActiveCampaignData().ResetActive();
    party.Controller()->Clear();
    party.Events().Active = false;
    // The familiars belong to the account and outlast the run, so they are released from the party
    // rather than cleared with it.
    for (FamiliarDef* const familiar : ParentUser().FamiliarHandler().FamiliarsInInstance(party))
        familiar->SetAssignment(AssignmentType::None, 0, party.GameInstanceId(), true);
}

// --- Reset screen and next adventure

// The party disappears once the flash covers it.
void UserInstanceResetHandler::ShowResetScreen(const Json& answer, Callback<void()> next)
{
    GameDialogs::Instance().HideSoftResetWarningBox();
    // The answer and next are held by copy, because the flash covers the screen only after this
    // function has returned. The party may be loaded anew in that time too, so the count of starts
    // is checked once more.
    const auto covered = [this, answer, next = std::move(next), start = GameInstance().InstanceStartCount] {
        if (start != GameInstance().InstanceStartCount)
            return next(); // the party was loaded anew meanwhile
        ApplyReset(answer);
        // The save queue goes on as soon as the party is cleared, and doesn't wait for the player
        // to close the reset screen.
        next();
        Game::Instance().ShowResetScreen(
            GameInstance(), *currentReset, Bind(this, [this] { ResetScreenClosed(Kind::Manual); }));
    };
    FlashScreenToColor::Go(*engine::Drawable::Root(), 0.3f, 0.5f, 1, Color::White, Bind(this, covered));
}

// Closes both kinds of reset; a forced one calls it without ever having shown a screen.
void UserInstanceResetHandler::ResetScreenClosed(Kind kind)
{
    GameInstance().Events().FireResetScreenClosed();
    // The party's current adventure has ended by now, so the one in the record is used.
    const AdventureDef* const adventure = currentReset->AdventureBeforeReset;
    const CampaignDef* const campaign = adventure ? adventure->GetCampaignDef() : nullptr;
    // The amount is added and set to zero in one step, so calling this twice credits it once. An
    // adventure whose campaign has no such currency adds nothing.
    if (ResetCurrencyDef* const currency = campaign ? campaign->GetResetCurrency() : nullptr; currency && lastReset)
        currency->CurrentAmount += std::exchange(lastReset->ResetCurrencyAmount, 0);
    // After a forced reset the caller goes on to Restart, and no map opens.
    if (kind == Kind::Manual)
        ShowCampaignMap();
}

void UserInstanceResetHandler::ShowCampaignMap()
{
    const AdventureDef* const adventure = currentReset->AdventureBeforeReset;
    const TimeGateData* const timeGate = ParentUser().TimeGateHandler().ActiveTimeGate();
    // The last argument tells whether the run that ended was the adventure of the time gate still
    // active.
    GameDialogs::Instance().ShowCampaignMapDialog(GameInstance().Controller(), &GameInstance().ObjectiveHandler(),
        Bind<&UserInstanceResetHandler::NewObjectiveSelected>(this), false,
        adventure && timeGate && timeGate->AdventureID == adventure->ID);
    if (TwitchPlaysHandler* const chat = Game::Instance().GetTwitchPlaysHandler();
        chat && GameSettings::Instance().IsTwitchPlays)
        chat->StartCampaignVote();
}

void UserInstanceResetHandler::Restart(const NextRun& again)
{
    // Without a former adventure there is nothing to repeat, and the choice goes to the player.
    if (!again.Adventure)
        return ShowCampaignMap();
    // A time gate is repeated without its patron. Any other adventure gets the patron noted before
    // the reset, with tier 1, or 0 and 0 if there was none. Both pass an empty done, since nobody
    // waits for the result.
    if (again.Adventure->IsTimeGate)
        GameInstance().ObjectiveHandler().SelectAdventureTimeGate(*again.Adventure, {}, timeGateObjective);
    else
        GameInstance().ObjectiveHandler().SelectAdventure(
            *again.Adventure, {}, again.PatronID, again.PatronID > 0 ? 1 : 0);
}

// In the next pass, since a dialog that is about to close calls it.
void UserInstanceResetHandler::NewObjectiveSelected()
{
    // A delay of 0 puts the work into the next pass. The party may be reloaded then without
    // destroying anything that the closing dialog still uses.
    reloadTimer.Start(0, Bind(this, [this] {
        // Cleared before the reload, because ReadData sets the flag anew from the state of the
        // loaded party.
        resetting = false;
        currentReset = New<ResetInfo>();
        // The foreground party is reloaded through the whole game, one in the background by
        // itself, so that it doesn't disturb the party on the screen.
        if (GameInstance().IsActiveInstance())
            Game::Instance().ClearAndReload();
        else
            GameInstance().ClearAndReload();
    }));
}

}
