/*
 * Holds the account: its handlers, the records of its parties and the session's key, and passes
 * the game's phases on to the handlers. A start runs from InitializeSession over
 * ReadInitializedData to LoadUser, or to FetchDataAndResume when the session is restarted; the
 * account then goes to ReadUserData or to Game's ClearAndReload. Update does nothing before
 * InitActive, and Reset ends that state. The steps share instanceKey and lastInstanceTimestamp,
 * which a failed reading sets back.
 */
#include "game/user/account/user_data.h"

#include "base/log.h"
#include "base/text.h"
#include "engine/core/simple_timer.h"
#include "engine/core/util/utils_collections.h"
#include "engine/core/util/utils_time.h"
#include "engine/data/game_data.h"
#include "engine/foundation/engine_settings.h"
#include "engine/foundation/safe_read.h"
#include "engine/network/server_address.h"
#include "engine/ui/dialogs/dialog_manager.h"
#include "engine/ui/dialogs/loading_text_box.h"
#include "game/app/game.h"
#include "game/app/game_settings.h"
#include "game/app/hot_key_manager.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/game_text.h"
#include "game/server/server_requests.h"
#include "game/user/account/account_reading.h"
#include "game/user/account/user_ab_test_handler.h"
#include "game/user/account/user_achievement_handler.h"
#include "game/user/account/user_analytics_handler.h"
#include "game/user/account/user_buff_handler.h"
#include "game/user/account/user_challenge_handler.h"
#include "game/user/account/user_dynamic_dialog_handler.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/user/account/user_music_handler.h"
#include "game/user/account/user_save_handler.h"
#include "game/user/account/user_seasons_handler.h"
#include "game/user/account/user_server_data_handler.h"
#include "game/user/account/user_shop_handler.h"
#include "game/user/completion/user_completion_handler.h"
#include "game/user/features/tikkor_core_data.h"
#include "game/user/features/user_chest_handler.h"
#include "game/user/features/user_click_skin_handler.h"
#include "game/user/features/user_familiar_handler.h"
#include "game/user/features/user_feat_handler.h"
#include "game/user/features/user_flash_sale_handler.h"
#include "game/user/features/user_hero_handler.h"
#include "game/user/features/user_legendary_handler.h"
#include "game/user/features/user_loot_handler.h"
#include "game/user/features/user_marketing_promo_handler.h"
#include "game/user/features/user_package_deals_handler.h"
#include "game/user/features/user_patron_handler.h"
#include "game/user/features/user_promotion_handler.h"
#include "game/user/features/user_redistribute_handler.h"
#include "game/user/features/user_referral_handler.h"
#include "game/user/features/user_reset_currency_handler.h"
#include "game/user/features/user_reset_upgrade_handler.h"
#include "game/user/features/user_sale_handler.h"
#include "game/user/features/user_special_events.h"
#include "game/user/features/user_stream_handler.h"
#include "game/user/features/user_tikkor_handler.h"
#include "game/user/features/user_time_gate_handler.h"
#include "game/user/features/user_trials_handler.h"
#include "game/user/party/user_instance_data.h"
#include "game/user/stats/user_external_achievement_handler.h"
#include "game/user/stats/user_stat_handler.h"
#include "game/user/stats/user_tracked_challenge_handler.h"

namespace game
{

using engine::GameData;
using engine::SimpleTimer;
namespace Utils = engine::Utils;

namespace
{

constexpr std::size_t mostResetFailLines = 30;
constexpr std::int32_t mostSavesToSwitch = 5; // a server that refuses them all doesn't hold the player for ever
// Real time. Five attempts have at most four such waits between them: 40 seconds, plus the time
// that the answers take.
constexpr float secondsToNextSave = 10;

// Instead of a session's key: the server gave none that is new, and an administrator only looks at the account.
constexpr std::int64_t noInstanceKey = -2;
constexpr std::int64_t adminViewKey = -999;

// Going to another party and a reset may read the account side by side. An answer that comes after a newer reload has
// begun is ignored: the game would start twice, and the party on the screen would not be running. But the newer reload
// goes on with the session that the server has begun with this answer, unless it has a key of its own.
engine::RequestResponse IfLatest(engine::RequestResponse answered, const std::int64_t& keyNow)
{
    // `keyNow` is held by reference and so must outlive the request; callers pass UserData's
    // instanceKey. The test below therefore sees the key as it is when the answer comes, not the
    // one that the request was sent with.
    const auto ifLatest = [answered = std::move(answered), &keyNow, reading = AccountReading()](const Json& answer) {
        if (reading.IsLatest())
            return answered(answer);
        if (const Json& details = answer["details"_sym]; keyNow == noInstanceKey && details.Has("instance_id"_sym))
            GameSettings::Instance().SetInstanceID(SafeRead::Long(details, "instance_id"_sym));
    };
    return Bind(&UserData::Instance(), ifLatest);
}

// Reading the account anew drops what the server hasn't got, so it waits for a line that is dead now.
void SaveBeforeSwitch(UserData& user, Callback<void()> saved, std::int32_t attempt = 1)
{
    const QuellaneGameInstance* const party = Game::Instance().ActiveValdrunsInstance();
    // Says whether a failure is worth another attempt. Attempts 1 to 4 may be repeated; the fifth
    // goes on to `saved` whatever its result. With saving switched off or the party offline, the
    // first one already does. A party must be active here, as it is used unchecked.
    const bool hopes = attempt < mostSavesToSwitch && GameSettings::Instance().AllowSave && !party->InOfflineMode();
    const auto done = [&user, saved, attempt, hopes, reading = AccountReading()](bool success) {
        if (success || !hopes)
            return saved();
        // If the account is read anew during the wait, the chain ends here and `saved` isn't
        // called: the switch belongs to the newer reading.
        const auto tryAgain = [&user, saved, attempt, reading] {
            if (reading.IsLatest())
                SaveBeforeSwitch(user, saved, attempt + 1);
        };
        New<SimpleTimer>(secondsToNextSave, Bind(&user, tryAgain), engine::Repeat::Once, engine::FrameTime::Real);
    };
    user.SaveAccountAndParties({.Done = Bind(&user, done), .Source = "switch_instances"});
}

}

// Members are initialised in the order of their declaration, not of this list. The dispatcher has
// to come before the handlers, since some, like UserChallengeHandler, subscribe in their
// constructors, and dataHandlers after them, since it copies their references. The phases run in
// the order of dataHandlers. A new handler must be entered there too, or it gets no InitActive,
// Update or Reset; only serverDataHandler is left out.
UserData::UserData()
    : eventDispatcher(New<UserEventDispatcher>()),
      heroHandler(New<UserHeroHandler>(*this)),
      lootHandler(New<UserLootHandler>(*this)),
      chestHandler(New<UserChestHandler>(*this)),
      buffHandler(New<UserBuffHandler>(*this)),
      statHandler(New<UserStatHandler>(*this)),
      saleHandler(New<UserSaleHandler>(*this)),
      specialEvents(New<UserSpecialEvents>(*this)),
      promotionHandler(New<UserPromotionHandler>(*this)),
      achievementHandler(New<UserAchievementHandler>(*this)),
      analyticsHandler(New<UserAnalyticsHandler>(*this)),
      packageDealsHandler(New<UserPackageDealsHandler>(*this)),
      resetUpgradeHandler(New<UserResetUpgradeHandler>(*this)),
      serverDataHandler(New<UserServerDataHandler>()),
      resetCurrencyHandler(New<UserResetCurrencyHandler>(*this)),
      referralHandler(New<UserReferralHandler>(*this)),
      marketingPromoHandler(New<UserMarketingPromoHandler>(*this)),
      familiarHandler(New<UserFamiliarHandler>(*this)),
      timeGateHandler(New<UserTimeGateHandler>(*this)),
      externalAchievementHandler(New<UserExternalAchievementHandler>(*this)),
      dynamicDialogHandler(New<UserDynamicDialogHandler>(*this)),
      challengeHandler(New<UserChallengeHandler>(*this)),
      featHandler(New<UserFeatHandler>(*this)),
      patronHandler(New<UserPatronHandler>(*this)),
      abTestHandler(New<UserABTestHandler>(*this)),
      flashSaleHandler(New<UserFlashSaleHandler>(*this)),
      tikkorHandler(New<UserTikkorHandler>(*this)),
      clickSkinHandler(New<UserClickSkinHandler>(*this)),
      streamHandler(New<UserStreamHandler>(*this)),
      musicHandler(New<UserMusicHandler>(*this)),
      trialsHandler(New<UserTrialsHandler>(*this)),
      legendaryHandler(New<UserLegendaryHandler>(*this)),
      shopHandler(New<UserShopHandler>(*this)),
      redistributeHandler(New<UserRedistributeHandler>(*this)),
      seasonsHandler(New<UserSeasonsHandler>(*this)),
      trackedChallengeHandler(New<UserTrackedChallengeHandler>(*this)),
      saveHandler(New<UserSaveHandler>(*this)),
      completionHandler(New<UserCompletionHandler>(*this)),
      dataHandlers{featHandler, heroHandler, lootHandler, chestHandler, buffHandler, statHandler, saleHandler,
          specialEvents, promotionHandler, achievementHandler, analyticsHandler, packageDealsHandler,
          resetUpgradeHandler, resetCurrencyHandler, referralHandler, marketingPromoHandler, familiarHandler,
          timeGateHandler, dynamicDialogHandler, externalAchievementHandler, patronHandler, challengeHandler,
          abTestHandler, flashSaleHandler, tikkorHandler, clickSkinHandler, streamHandler, musicHandler, trialsHandler,
          legendaryHandler, shopHandler, redistributeHandler, seasonsHandler, trackedChallengeHandler, saveHandler,
          completionHandler},
      saveTimer(New<SimpleTimer>())
{
}

// --- Values

void UserData::SetRedRubies(std::int32_t to)
{
    // No event without a change. The value is set before the event, so listeners read the new one.
    if (redRubies == to)
        return;
    redRubies = to;
    eventDispatcher->FireRedRubiesChanged();
}

bool UserData::FirstDay() const
{
    // A day of playing time, not of the calendar: after a week with two hours a day, 50400 seconds
    // are played and it is still the first day.
    return statHandler->SecondsPlayed < Utils::OneDayInSeconds;
}

void UserData::AdWatched()
{
    statHandler->RecordAdWatched();
}

void UserData::AddResetFailSaveLog(std::string_view line)
{
    if (DebugResetFailLevel < 2)
        return;
    // Kept from level 2 on. The 31st line pushes out the oldest.
    resetFailSaveLog.push_back(base::Concat(Utils::GetTimer(), ": ", line));
    if (resetFailSaveLog.size() > mostResetFailLines)
        resetFailSaveLog.pop_front();
}

std::uint32_t UserData::ServerReferenceTime() const
{
    // The server's time moves on with the local clock. If it was set to 1000 when the clock showed
    // 400, it is 1060 when the clock shows 460.
    return serverReferenceTime + Utils::NowTime() - serverReferenceTimeSet;
}

void UserData::SetServerReferenceTime(std::uint32_t to)
{
    serverReferenceTime = to;
    serverReferenceTimeSet = Utils::NowTime();
}

// --- Parties

UserInstanceData* UserData::GetInstanceData(std::int32_t partyID) const
{
    return userGameInstances.Get(partyID);
}

UserInstanceData* UserData::GetInstanceData(const QuellaneGameInstance& party) const
{
    return GetInstanceData(party.GameInstanceId());
}

UserInstanceData* UserData::SetInstanceData(const Json& details)
{
    if (!details.Has("game_instance_id"_sym))
        return nullptr;
    const std::int32_t id = SafeRead::Int(details, "game_instance_id"_sym);
    // Makes an empty entry for an unknown id, which is filled below. A known party keeps its
    // record, so pointers to it stay valid when its details are read again.
    Ref<UserInstanceData>& record = userGameInstances[id];
    if (!record)
        record = New<UserInstanceData>(id);
    UserInstanceData* const party = record;
    party->SetLastUserData(details);
    party->CustomName = SafeRead::GetString(details, "custom_name"_sym);
    // Comes after the details and the name are stored, so listeners find them in the record.
    eventDispatcher->FireInstanceDataLoaded(id);
    if (!GameSettings::Instance().UseMovedBGProgress)
        party->SetBGWindow();
    return party;
}

void UserData::SwitchActiveGameInstance(UserInstanceData& to)
{
    // The switch takes several steps: the save, repeated if need be, then SwitchSaved, then the
    // reload by Game. SwitchingInstances stays set until StartGame. ActiveUserGameInstance names
    // the new party from here on, while Game's active instance is still the old one during the
    // save.
    eventDispatcher->FireSwitchingToParty(to);
    SwitchingInstances = true;
    Game::Instance().GetHotKeyManager().Enabled = false;
    const std::string text = Text("switching_parties"_sym, "Switching Parties") + "...";
    switchingDialog = &engine::DialogManager::Instance().ShowLoadingTextBox(text, 0, false, false, {0, -100});
    ActiveUserGameInstance = to.InstanceId();
    SaveBeforeSwitch(*this, Bind<&UserData::SwitchSaved>(this));
}

void UserData::SwitchSaved()
{
    // Only sets flags, so the game isn't cleared within the callback of the save but at its next
    // update.
    Game::Instance().ClearAndReloadShouldReinitialize = false;
    Game::Instance().ClearAndReloadOnNextUpdate = true;
}

void UserData::HideSwitchingDialog()
{
    if (switchingDialog)
        switchingDialog->Hide();
    switchingDialog = nullptr;
}

// --- Session

void UserData::InitializeSession(Callback<void()> loaded, Callback<void()> initialized)
{
    // Both callbacks replace those of an earlier call. An empty `initialized` makes
    // ReadInitializedData go on with LoadUser.
    loadCallback = std::move(loaded);
    initializedCallback = std::move(initialized);
    UserID = base::Concat(GameSettings::Instance().UserID);
    ServerRequests::Instance().InitializeMobileSessionCall(Bind<&UserData::ReadInitializedData>(this));
}

void UserData::ReadInitializedData(const Json& answer)
{
    if (answer.IsNothing()) {
        Game::Instance().DisplayCannotLoadDataMessage();
        return;
    }
    // Later requests go to the server that the session names. Without a name, or with one that the
    // check refuses, the address stays as it was and the session goes on.
    if (const std::string server = SafeRead::GetString(answer, "play_server"_sym); !server.empty()) {
        if (engine::IsTrustedServer(server))
            engine::EngineSettings::Instance().WebRoot = server;
        else
            base::Log::Error("The session names a play server that isn't safe");
    }
    // A key counts as new when its timestamp is more than 10 past that of the last accepted one.
    // After 1000, a key of 1010 is replaced by noInstanceKey, while one of 1011 is taken and
    // becomes the new mark. Refused keys don't move the mark. An answer without a key leaves
    // instanceKey alone.
    if (answer.Has("instance_key"_sym)) {
        const std::int64_t timestamp = SafeRead::Long(answer, "instance_key_timestamp"_sym);
        const bool isNew = timestamp - lastInstanceTimestamp > 10;
        instanceKey = isNew ? SafeRead::Long(answer, "instance_key"_sym) : noInstanceKey;
        if (isNew)
            lastInstanceTimestamp = timestamp;
    }
    if (initializedCallback)
        initializedCallback();
    else
        LoadUser();
}

void UserData::LoadUser()
{
    const GameSettings& settings = GameSettings::Instance();
    UserID = base::Concat(settings.UserID);
    // Overrides whatever key the session gave, at each load.
    if (settings.AdminViewAccountMode)
        instanceKey = adminViewKey;
    ServerRequests::Instance().GetUserDetailsCall(
        IfLatest(Bind<&UserData::UserDetailsAnswered>(this), instanceKey), instanceKey);
}

void UserData::UserDetailsAnswered(const Json& answer)
{
    // Details that aren't a dictionary count as a failure, just like a missing answer.
    if (answer["details"_sym].AsDictionary())
        return ReadUserData(answer);
    lastInstanceTimestamp = 0; // the account was never read with this key, so the next one counts however soon it comes
    Game::Instance().DisplayCannotLoadDataMessage();
}

void UserData::ReloadUser(Callback<void()> loaded)
{
    for (QuellaneGameInstance* const party : Game::Instance().GameInstances())
        party->Events().Active = false; // its listeners may be gone before it is set up again
    loadCallback = std::move(loaded);
    LoadUser();
}

void UserData::ReStartMobileSession(bool newInstance)
{
    Dictionary<std::string, std::string> parameters;
    if (GameSettings::Instance().IsGamepadDesktop)
        parameters["tutorial_platform_override_id"] = "17";
    if (GameSettings::Instance().ChallengeSetsNoDeltas)
        parameters["challenge_sets_no_deltas"] = "1";
    // With a new instance, the path leads over ReinitializeSession, which fetches a key before the
    // account is read. Without one, the account is read directly, and the old key must not be sent
    // again. The server's data is loaded first either way.
    if (!newInstance)
        instanceKey = noInstanceKey;
    GameData::Instance().LoadServerData(newInstance ? Callback<void()>(Bind<&UserData::ReinitializeSession>(this))
                                                    : Callback<void()>(Bind<&UserData::FetchDataAndResume>(this)),
        true, std::move(parameters));
}

void UserData::ReinitializeSession()
{
    InitializeSession({}, Bind<&UserData::FetchDataAndResume>(this));
}

void UserData::FetchDataAndResume()
{
    ServerRequests::Instance().GetUserDetailsCall(
        IfLatest(Bind<&UserData::ResumeFromFetchedData>(this), instanceKey), instanceKey);
}

void UserData::ResumeFromFetchedData(const Json& answer)
{
    // An answer that says nothing about "success" counts as successful.
    if (answer["details"_sym].AsDictionary() && SafeRead::Bool(answer, "success"_sym, true)) {
        reloadAttempts = 0;
        loadCallback = nullptr; // of an earlier request, whose answer is ignored from now on
        return Game::Instance().ClearAndReload(false, {}, answer);
    }
    lastInstanceTimestamp = 0; // no account was read with this key, so the next one counts however soon it comes
    // The first failure finds 0 and tries once more with a new session; the next finds 1 and shows
    // the message. Only a success sets the count back here, so later failures show the message at
    // once.
    if (reloadAttempts++ == 0)
        ReinitializeSession();
    else
        Game::Instance().DisplayCannotLoadDataMessage();
}

// --- Phases

void UserData::InitActive()
{
    if (inited)
        return;
    for (UserDataHandler* const handler : dataHandlers)
        handler->InitActive();
    // Set before the kept answers are read and the event fires, so both meet an active user. The
    // exchange empties savedActions first, so an answer added during the loop doesn't disturb it.
    // If a party is gone, its answer is read without one.
    inited = true;
    // A change between mouse and gamepad may have replaced the parties since.
    for (const auto& [party, answer] : std::exchange(savedActions, {}))
        ReadActions(engine::Utils::Contains(Game::Instance().GameInstances(), party) ? party : nullptr, answer);
    eventDispatcher->FireUserDataInitActiveComplete();
}

void UserData::StartGame()
{
    SwitchingInstances = false;
    // With the new save handler, neither PreventSave nor the timer is touched here.
    if (!GameSettings::Instance().UseNewSaveHandler) {
        PreventSave = false;
        saveTimer->Start(5, Bind(this, [this] { Save({}, "StartGame() AutoSave"); }));
    }
    SendLoginNotifications();
}

void UserData::Update(float elapsed, bool paused)
{
    if (!inited)
        return;
    // May end a little below zero, from 0.01 to -0.006 in a frame of 0.016 seconds, and then stays
    // there.
    if (SecondsUntilAlphaChests > 0)
        SecondsUntilAlphaChests -= elapsed;
    for (UserDataHandler* const handler : dataHandlers)
        handler->Update(elapsed, paused);
    for (const auto& [id, party] : userGameInstances)
        party->Update();
}

void UserData::Reset()
{
    // The order matters: first Update is shut off and the timer stopped, so no automatic save
    // meets half-cleared data. Then all handlers end their activity before the first one drops its
    // data, as they may still use each other's until then.
    inited = false;
    saveTimer->Stop();
    for (UserDataHandler* const handler : dataHandlers)
        handler->ResetActive();
    loaded = false;
    for (UserDataHandler* const handler : dataHandlers)
        handler->ResetData(true);
}

void UserData::InstanceActivated(QuellaneGameInstance& party)
{
    // Reaches the handlers that exist now. What a handler adds later, such as a new challenge set,
    // it must tell of running parties itself.
    for (UserDataHandler* const handler : dataHandlers)
        handler->InstanceActivated(party);
}

void UserData::InstanceDeactivated(QuellaneGameInstance& party)
{
    for (UserDataHandler* const handler : dataHandlers)
        handler->InstanceDeactivated(party);
}

}
