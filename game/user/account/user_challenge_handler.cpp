/*
 * Keeps the account's challenge sets in step with the server and passes the parties' events and
 * stat changes on to them. ReadData builds the list, from an account reading or a refresh. Update
 * watches the sets' countdowns and lets RefreshData ask for new challenges; the answer ends in
 * DataRefreshed. Saving runs on two flags: `changed` moves to `changesInSave` when a save is put
 * together and comes back if that save fails.
 */
#include "game/user/account/user_challenge_handler.h"

#include "engine/core/enter_frame_manager.h"
#include "engine/core/util/utils_time.h"
#include "engine/foundation/safe_read.h"
#include "game/app/game.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/defs/progress/challenge_def.h"
#include "game/defs/progress/challenge_set_def.h"
#include "game/game_text.h"
#include "game/server/server_requests.h"
#include "game/user/account/account_reading.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/user/stats/challenge_set.h"

namespace game
{

using engine::Moment;

namespace
{

constexpr float secondsBetweenChecks = 2;
// Goes into untilCheck when a refresh gets no answer. The countdown that asked is still over then,
// so the usual 2 seconds would soon repeat the request.
constexpr float secondsAfterFailure = 60;

}

UserChallengeHandler::UserChallengeHandler(UserData& user) : UserDataHandler(user)
{
    // The user's dispatcher must exist before this handler is made. One event marks the sets for
    // saving, the other notes the time against which a refresh is measured.
    user.EventDispatcher().ChallengeChanged.Add(Bind<&UserChallengeHandler::ChallengeChanged>(this));
    user.EventDispatcher().AvailableSeasonChallengesUpdated.Add(Bind<&UserChallengeHandler::QuestsChanged>(this));
}

ChallengeSet* UserChallengeHandler::GetChallengeSetByID(std::int32_t id) const
{
    const auto found = std::ranges::find_if(sets, [id](const Ref<ChallengeSet>& set) { return set->Def().ID == id; });
    return found != sets.end() ? found->Get() : nullptr;
}

// Sets that the server doesn't name any more are gone, the others keep their places.
void UserChallengeHandler::ReadData(const Json& details)
{
    Set<std::int32_t> named;
    if (details.Has("challenge_sets"_sym))
        for (const Json* section : SafeRead::ListDictStrObj(details, "challenge_sets"_sym)) {
            const std::int32_t id = SafeRead::Int(section, "challenge_set_id"_sym);
            // An id without a definition is skipped before it is named, so a set already held
            // under it goes as well. That is why DataRefreshed reads the definitions first.
            // Without "challenge_sets", nothing is named and all sets go.
            ChallengeSetDef* const definition = OstvarsGameDataSet::Instance().GetChallengeSetDefByID(id);
            if (!definition)
                continue;
            ChallengeSet* set = GetChallengeSetByID(id);
            const bool isNew = !set;
            if (isNew)
                set = sets.emplace_back(New<ChallengeSet>(ParentUser(), *definition));
            set->ReadData(*section);
            // The running parties were activated before this set existed, so it is told of them
            // here.
            if (isNew) // a set may come while parties play
                for (QuellaneGameInstance* party : Game::Instance().GameInstances())
                    if (party->Inited())
                        set->InstanceActivated(*party);
            named.Add(id);
        }
    std::erase_if(sets, [&named](const Ref<ChallengeSet>& set) { return !named.Contains(set->Def().ID); });
    LastUpdateTime = engine::Utils::NowTimeServer();
}

// --- Saving

void UserChallengeHandler::AddSaveData(Json& save, bool)
{
    // Falls while the save is on its way: a change made meanwhile raises `changed` again and goes
    // into the next save. With no change, no sets are sent; with one, the stats of all sets are.
    changesInSave = std::exchange(changed, false);
    if (!changesInSave)
        return;
    Json::List entries;
    for (const Ref<ChallengeSet>& set : sets) {
        Json stats = Json::Dictionary();
        for (const auto& [stat, value] : set->GetStats())
            stats.Set(stat, value.ToString());
        Json state;
        state.Set("stats"_sym, std::move(stats));
        Json& entry = entries.emplace_back();
        entry.Set("challenge_set_id"_sym, set->Def().ID);
        entry.Set("user_data"_sym, std::move(state));
    }
    save.Set("challenge_sets"_sym, std::move(entries));
}

void UserChallengeHandler::SaveFailed()
{
    // Joined, not assigned: `changed` may have been raised since, and a failed save that carried
    // no sets must not wipe that.
    changed |= std::exchange(changesInSave, false);
}

// --- New challenges. Each set tells when its next day begins.

void UserChallengeHandler::Update(float, bool)
{
    untilCheck -= engine::EnterFrameManager::Instance().CurrentFrameRealTimeElapsed;
    if (untilCheck >= 0)
        return;
    untilCheck = secondsBetweenChecks;
    // A set without daily challenges has no countdown, so it never asks.
    const auto isDue = [](const Ref<ChallengeSet>& set) {
        return set->TimeToNextDaily.InitialSecondsRemaining > 0 && !set->TimeToNextDaily.Active();
    };
    if (std::ranges::any_of(sets, isDue))
        RefreshData();
}

void UserChallengeHandler::RefreshData()
{
    if (std::exchange(refreshing, true))
        return;
    const auto answered = [this, reading = AccountReading()](const Json& answer) {
        // A failure goes straight to DataRefreshed, which sets the long wait; asking again here
        // would loop without a pause. Other answers count only if the account hasn't been read
        // anew since the request and their moment lies after the last change of season challenges.
        if (answer.IsNothing() || (reading.IsLatest() && Moment::OfAnswer > lastQuestChange))
            return DataRefreshed(answer);
        refreshing = false;
        RefreshData(); // they are too old: what came since would go again
    };
    ServerRequests::Instance().GetChallengeSetDetails(Bind(this, answered));
}

UserChallengeHandler::ActiveChallenges UserChallengeHandler::FindActiveChallenges() const
{
    ActiveChallenges active;
    for (const Ref<ChallengeSet>& set : sets) {
        // The entry is made even when no challenge is active, so DataRefreshed can tell an idle
        // set from one that is new.
        Set<std::int32_t>& ids = active[set->Def().ID];
        for (const auto& [id, challenge] : set->ChallengesByID)
            if (challenge->IsActive())
                ids.Add(id);
    }
    return active;
}

void UserChallengeHandler::DataRefreshed(const Json& answer)
{
    if (answer.IsNothing()) {
        untilCheck = secondsAfterFailure;
        refreshing = false;
        return;
    }
    // Must be taken before ReadData changes the sets. With {1, 2} active before and {2, 3} after,
    // 3 is unknown and the notice pops up; with only {2} after, it doesn't. A new set pops it up
    // even without active challenges.
    const ActiveChallenges before = FindActiveChallenges();
    ParentUser().ReadDefines(answer);
    ReadData(answer);
    ParentUser().EventDispatcher().FireChallengeSetsReloaded();

    const std::string notice = Text("new_challenges_available"_sym, "New Challenges Available!");
    for (const auto& [setID, ids] : FindActiveChallenges()) {
        const Set<std::int32_t>* const known = before.Find(setID);
        if (!known || std::ranges::any_of(ids, [known](std::int32_t id) { return !known->Contains(id); }))
            GetChallengeSetByID(setID)->PopNotification(notice);
    }
    // Falls last, so a listener of the reload that calls RefreshData starts no second request.
    refreshing = false;
}

// --- Passed on to all sets

void UserChallengeHandler::InstanceActivated(QuellaneGameInstance& party)
{
    for (const Ref<ChallengeSet>& set : sets)
        set->InstanceActivated(party);
}

void UserChallengeHandler::InstanceDeactivated(QuellaneGameInstance& party)
{
    for (const Ref<ChallengeSet>& set : sets)
        set->InstanceDeactivated(party);
}

void UserChallengeHandler::ChangeStat(QuellaneGameInstance* party, Symbol stat, Quad change)
{
    for (const Ref<ChallengeSet>& set : sets)
        set->ChangeStat(party, stat, change);
}

void UserChallengeHandler::UpdateStatValueOnCommit(
    std::string_view stat, Quad value, UpdateFunction function, std::int32_t patronID)
{
    changed = true;
    for (const Ref<ChallengeSet>& set : sets)
        set->UpdateStatValueOnCommit(Symbol(stat), value, function, patronID);
}

void UserChallengeHandler::DoOfflineStatCatchup(
    QuellaneGameInstance& party, std::int32_t firstArea, std::int32_t lastArea)
{
    for (const Ref<ChallengeSet>& set : sets)
        set->DoOfflineStatCatchup(party, firstArea, lastArea);
}

void UserChallengeHandler::DoOfflineStatCatchupBySeconds(
    QuellaneGameInstance& party, std::int32_t area, std::int32_t seconds, BossFights fights)
{
    for (const Ref<ChallengeSet>& set : sets)
        set->DoOfflineStatCatchupBySeconds(party, area, seconds, fights);
}

}
