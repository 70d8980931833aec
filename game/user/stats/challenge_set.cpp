/*
 * Keeps the account's side of one challenge set: it copies the defined challenges, marks those on
 * offer and leaves the counting to its statistics object. ReadData comes first, since it fills the
 * id lists, the lookup tables and the statistics that the other methods work on. Between readings,
 * new lists of ids switch quests on and off. Completed challenges come back from the statistics
 * through ChallengeCompleted, which asks for a save after the frame; when that succeeds,
 * OnChallengeCompleteSaved lets the statistics hand on surplus progress.
 */
#include "game/user/stats/challenge_set.h"

#include "base/text.h"
#include "engine/core/enter_frame_manager.h"
#include "engine/foundation/safe_read.h"
#include "game/app/game.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/console/menu/console_menu_item.h"
#include "game/defs/campaigns/adventure_def.h"
#include "game/defs/progress/bonus_challenge_group.h"
#include "game/defs/progress/challenge_def.h"
#include "game/defs/progress/challenge_set_def.h"
#include "game/defs/progress/challenge_week.h"
#include "game/game_text.h"
#include "game/hud/menu_notice.h"
#include "game/server/server_requests.h"
#include "game/user/account/user_challenge_handler.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_save_handler.h"
#include "game/user/features/user_patron_handler.h"
#include "game/user/party/user_instance_data.h"
#include "game/user/party/user_instance_patron_handler.h"
#include "game/user/stats/challenge_set_stats.h"
#include "game/user/stats/user_tracked_challenge_handler.h"

namespace game
{

namespace
{

bool Contains(std::span<const std::int32_t> ids, std::int32_t id)
{
    return std::ranges::find(ids, id) != ids.end();
}

// Kept with the statistics: the week or day whose new challenges the player has heard of.
Symbol NotificationStat(std::string_view period, std::int32_t number)
{
    // Period "Week" and number 3 give "ChallengesNotificationWeek3". IsNotified asks whether the
    // key exists, so the value stored under it doesn't matter.
    return Symbol(base::Concat("ChallengesNotification", period, number));
}

}

ChallengeSet::ChallengeSet(UserData& user, ChallengeSetDef& definition)
    : user(user),
      definition(definition),
      stats(New<ChallengeSetStats>(*this))
{
}

bool ChallengeSet::Active() const
{
    return definition.Active();
}

// Const for the set alone: the caller gets a reference it can write through, as
// ShowNewChallengeNotifications does.
Dictionary<Symbol, Quad>& ChallengeSet::GetStats() const
{
    return stats->GetInstanceStatValues();
}

std::span<ChallengeDef* const> ChallengeSet::GetChallengesByWeek(std::int32_t weekID) const
{
    // With four weeks, 1 to 4 map to the indices 0 to 3, while 0 and 5 give an empty span. The
    // test comes before the cast, which would turn a negative number into a huge index.
    if (weekID < 1 || weekID > std::ssize(ChallengesByWeek))
        return {};
    return ChallengesByWeek[static_cast<std::size_t>(weekID) - 1];
}

ChallengeDef* ChallengeSet::GetNextMilestoneChallengeInSameTier(const ChallengeDef* challenge) const
{
    if (!challenge || challenge->GetSeasonChallengeType() != SeasonChallengeType::Milestone)
        return nullptr;
    // The follower has the same GroupID and a GroupIndex one higher, so index 2 leads to 3 and a
    // gap ends the chain. It may be completed or not on offer yet; that is for the caller to
    // check.
    const SeasonChallengeIdData& last = challenge->IdData();
    for (const auto& [id, next] : ChallengesByID)
        if (next->GetSeasonChallengeType() == SeasonChallengeType::Milestone && next->IdData().GroupID == last.GroupID
            && next->IdData().GroupIndex == last.GroupIndex + 1)
            return next;
    return nullptr;
}

// --- Reading

void ChallengeSet::ReadData(const Json& section)
{
    const Json& state = section["user_data"_sym];
    TimeToNextDaily.Init(SafeRead::Int(section, "next_daily_quest_seconds"_sym));
    // The id lists have to be read before the challenges, because ReadChallenge derives the active
    // flags and daily slots from them.
    randomChallenges = SafeRead::ListInt(state, "random_challenges"_sym);
    availableSeasonalChallenges = SafeRead::ListInt(state, "available_seasonal_challenges"_sym);
    availableMilestoneChallenges = SafeRead::ListInt(state, "available_milestone_challenges"_sym);
    availableBonusSeasonChallenges = SafeRead::ListInt(state, "available_bonus_challenges"_sym);
    // Cleared by itself, since the key may be missing and the skips of the last reading would
    // stay.
    BonusChallengeSkips.Clear();
    if (state.Has("bonus_challenge_skips"_sym))
        BonusChallengeSkips = SafeRead::DictIntInt(state, "bonus_challenge_skips"_sym);

    // The weeks hold plain pointers to challenges that ChallengesByID keeps alive, so these tables
    // are rebuilt together. Each week gets a list even if it stays empty, which keeps the index
    // equal to the week's place in the definition.
    BonusChallengeGroupsByName.Clear();
    ChallengesByID.Clear();
    ChallengesByWeek.assign(definition.Weeks.size(), {});
    for (const Ref<ChallengeDef>& challenge : definition.Challenges)
        ReadChallenge(*challenge);

    Dictionary<Symbol, Quad> saved;
    if (state.Has("stats"_sym))
        for (const auto& [stat, value] : SafeRead::DictStrQuad(state, "stats"_sym))
            saved[stat.AsSymbol()] = value;
    // The order matters: Clear drops the registrations of the previous copies, Activate merges the
    // saved values, and AddStatInstanceListener then looks up the value of each new copy.
    // Challenges that aren't active go through it too, to get their value.
    stats->Clear();
    stats->Activate(saved);
    for (const auto& [id, challenge] : ChallengesByID)
        stats->AddStatInstanceListener(*challenge);

    CurrentDay = SafeRead::Int(section, "current_day"_sym);
    CurrentWeek = SafeRead::Int(section, "current_week"_sym);
    // Needs the statistics merged above, where the notification keys are kept. One missing key is
    // enough to set it; ShowNewChallengeNotifications still checks the week for itself.
    tellOfNewChallenges = !IsNotified("Week", CurrentWeek) || !IsNotified("Day", CurrentDay);
}

void ChallengeSet::ReadChallenge(const ChallengeDef& from)
{
    // Flags, slot and progress are written to a copy, so that the set's definition isn't changed
    // by one account's state.
    const Ref<ChallengeDef> challenge = from.Copy();
    const std::int32_t id = challenge->ID;
    ChallengesByID[id] = challenge;
    // Weeks are compared by address, not by content. A challenge whose week isn't in the
    // definition can still be found by id, but appears in no week.
    if (const auto week = std::ranges::find(definition.Weeks, from.Week.Get(), &Ref<ChallengeWeek>::Get);
        week != definition.Weeks.end())
        ChallengesByWeek[static_cast<std::size_t>(week - definition.Weeks.begin())].push_back(challenge);

    const auto slot = std::ranges::find(randomChallenges, id);
    const bool isRandom = slot != randomChallenges.end();
    if (definition.IsSeasonChallengeSet()) {
        // The slot is the place in the list: with 40, 17 and 52 on offer, challenge 17 gets slot
        // 1, and one that isn't listed gets -1.
        challenge->SeasonDailySlotID = isRandom ? static_cast<std::int32_t>(slot - randomChallenges.begin()) : -1;
        challenge->IsActiveSeasonDailyChallenge = isRandom;
        challenge->IsActiveSeasonalChallenge = Contains(availableSeasonalChallenges, id);
        challenge->IsActiveMilestoneChallenge = Contains(availableMilestoneChallenges, id);
        challenge->IsActiveBonusChallenge = Contains(availableBonusSeasonChallenges, id);
        if (challenge->GetSeasonChallengeType() == SeasonChallengeType::Bonus)
            AddToBonusChallengeGroup(*challenge);
    } else if (definition.IsEmergenceChallengeSet) {
        challenge->IsEmergenceChallenge = true;
        challenge->IsActiveEmergenceChallenge = isRandom;
    }
}

// The first challenge of a group decides how it looks.
void ChallengeSet::AddToBonusChallengeGroup(ChallengeDef& challenge)
{
    // Takes quests of type Bonus alone, which ReadChallenge sees to, because the bonus data is
    // dereferenced.
    const BonusSeasonChallengeData& data = *challenge.BonusData();
    // A new name makes an empty entry, and the reference lets the lines below fill it in place.
    Ref<BonusChallengeGroup>& group = BonusChallengeGroupsByName[Symbol(data.GroupName)];
    if (!group) {
        group = New<BonusChallengeGroup>();
        group->Name = data.GroupName;
        group->GraphicID = data.GroupGraphicID;
        group->SetColor(data.Color);
    }
    group->Challenges.push_back(&challenge);
}

// --- Quests of a season that come and go

void ChallengeSet::UpdateAvailable(
    std::vector<std::int32_t>& available, std::span<const std::int32_t> ids, bool ChallengeDef::* isActive)
{
    // Only daily quests have slots, and they are recognised by the address of their list, so the
    // caller must pass randomChallenges itself and not a copy. The rest compares the old list with
    // the new: from 1, 2, 3 to 2, 3, 4, quest 4 is switched on, 1 is switched off, and 2 and 3
    // keep their registration.
    const bool areDaily = &available == &randomChallenges;
    const std::vector<std::int32_t> before = std::exchange(available, {ids.begin(), ids.end()});
    for (std::size_t i = 0; i < ids.size(); ++i) {
        ChallengeDef* const challenge = GetChallegeDefByID(ids[i]);
        // Once only, since a challenge that is registered twice counts twice.
        if (!challenge || Contains(before, ids[i]) || Contains(ids.first(i), ids[i]))
            continue;
        // The flag has to be set before the registration, which ignores a challenge that isn't
        // active.
        challenge->*isActive = true;
        if (areDaily)
            challenge->SeasonDailySlotID = static_cast<std::int32_t>(i);
        stats->AddStatInstanceListener(*challenge);
    }
    for (const std::int32_t id : before) {
        ChallengeDef* const challenge = GetChallegeDefByID(id);
        if (!challenge || Contains(ids, id))
            continue;
        challenge->*isActive = false;
        if (areDaily)
            challenge->SeasonDailySlotID = -1;
        // This also drops the held value, so a quest that is offered again later starts from a
        // fresh entry.
        stats->RemoveStatInstanceListener(*challenge);
        user.TrackedChallengeHandler().UntrackGoal(challenge, true);
    }
    // A tracked quest begins before it is offered, and may be completed by then.
    for (const auto& [id, challenge] : ChallengesByID)
        if (challenge->Complete && !Contains(ids, id))
            challenge->*isActive = false;
}

void ChallengeSet::UpdateAvailableDailySeasonChallenges(std::span<const std::int32_t> ids)
{
    UpdateAvailable(randomChallenges, ids, &ChallengeDef::IsActiveSeasonDailyChallenge);
}

void ChallengeSet::UpdateAvailableSeasonalChallenges(std::span<const std::int32_t> ids)
{
    UpdateAvailable(availableSeasonalChallenges, ids, &ChallengeDef::IsActiveSeasonalChallenge);
}

void ChallengeSet::UpdateAvailableMilestonelChallenges(std::span<const std::int32_t> ids)
{
    UpdateAvailable(availableMilestoneChallenges, ids, &ChallengeDef::IsActiveMilestoneChallenge);
}

// BonusChallengeGroupsByName isn't touched: the groups hold the set's bonus quests whether on
// offer or not, and the flag tells them apart.
void ChallengeSet::UpdateAvailableBonusSeasonChallenges(std::span<const std::int32_t> ids)
{
    UpdateAvailable(availableBonusSeasonChallenges, ids, &ChallengeDef::IsActiveBonusChallenge);
}

// --- Statistics

void ChallengeSet::UpdateUserStatValue(std::int32_t challengeID, Quad value, bool saveIfCompleted)
{
    if (ChallengeDef* const challenge = GetChallegeDefByID(challengeID))
        stats->UpdateUserStatValue(*challenge, value, saveIfCompleted);
}

void ChallengeSet::ForgetProgress()
{
    stats->ForgetProgress();
}

void ChallengeSet::InstanceActivated(QuellaneGameInstance& party)
{
    stats->InstanceActivated(party);
    if (party.FullUI() && tellOfNewChallenges) // after a catch-up the party is activated again
        ShowNewChallengeNotifications();
}

void ChallengeSet::InstanceDeactivated(QuellaneGameInstance& party)
{
    stats->InstanceDeactivated(party);
}

// Not filtered by AppliesTo, since the statistics compare the patron for each challenge. A null
// party stands for the active one.
void ChallengeSet::ChangeStat(QuellaneGameInstance* party, Symbol stat, Quad change)
{
    stats->ChangeStat(party, stat, change);
}

bool ChallengeSet::AppliesTo(std::int32_t patronID) const
{
    // An active set of patron 2 accepts 2 and refuses 3; an active set that isn't a patron's
    // accepts any id.
    return Active() && (!definition.IsPatronChallengeSet() || definition.PatronID == patronID);
}

void ChallengeSet::DoOfflineStatCatchup(QuellaneGameInstance& party, std::int32_t firstArea, std::int32_t lastArea)
{
    if (AppliesTo(party.PatronHandler().ActivePatronID()))
        stats->DoOfflineStatCatchup(party, firstArea, lastArea);
}

void ChallengeSet::DoOfflineStatCatchupBySeconds(
    QuellaneGameInstance& party, std::int32_t area, std::int32_t seconds, BossFights fights)
{
    if (AppliesTo(party.PatronHandler().ActivePatronID()))
        stats->DoOfflineStatCatchupBySeconds(party, area, seconds, fights);
}

// Takes the patron as an argument instead of asking a party, as the statistics hand over the
// patron with each change they cache.
void ChallengeSet::UpdateStatValueOnCommit(Symbol userStat, Quad value, UpdateFunction function, std::int32_t patronID)
{
    if (AppliesTo(patronID))
        stats->UpdateStatValueOnCommit(userStat, value, function);
}

// --- Notices

bool ChallengeSet::IsNotified(std::string_view period, std::int32_t number) const
{
    return GetStats().Contains(NotificationStat(period, number));
}

void ChallengeSet::ShowNewChallengeNotifications()
{
    // Reset before the checks, so a player without a patron isn't asked about again at each
    // activation, but after the next reading.
    tellOfNewChallenges = false;
    if (!definition.IsPatronChallengeSet() || !user.PatronHandler().HasPatron() || IsNotified("Week", CurrentWeek))
        return;
    GetStats()[NotificationStat("Week", CurrentWeek)] = 1;
    PopNotification(Text("new_challenges_available"_sym, "New Challenges Available!"));
}

void ChallengeSet::PopNotification(std::string_view notification)
{
    // A notice that comes without an active party or during its catch-up is dropped, not kept for
    // later.
    const QuellaneGameInstance* const party = Game::Instance().ActiveValdrunsInstance();
    if (definition.IsPatronChallengeSet() && party && !party->InOfflineMode())
        ShowMenuNotice(ConsoleMenuType::Patron, notification);
}

// --- Completed challenges

void ChallengeSet::ChallengeCompleted(ChallengeDef& challenge, bool savePostFrame)
{
    // Waiting for the end of the frame lets challenges completed together share one save.
    if (savePostFrame)
        engine::EnterFrameManager::Instance().AddPostFrame(this, Bind<&ChallengeSet::SaveCompletedChallenges>(this));
    if (challenge.IsEmergenceChallenge)
        ReportEmergenceChallenge(challenge);
}

// Waits for the end of a catch-up and of the save before.
void ChallengeSet::SaveCompletedChallenges()
{
    const QuellaneGameInstance* const party = Game::Instance().ActiveValdrunsInstance();
    // Returning before RemovePostFrame keeps the callback registered, so it tries again after the
    // next frame.
    if (isSaving || (party && party->InOfflineMode()))
        return;
    engine::EnterFrameManager::Instance().RemovePostFrame(this);
    // Set before the request, so that an answer arriving during the call could still reset it.
    isSaving = true;
    user.SaveAccount({.Done = Bind<&ChallengeSet::CompletedChallengesSaved>(this), .Source = "challenge_completed"});
}

void ChallengeSet::CompletedChallengesSaved(bool success)
{
    isSaving = false;
    // After a failed save the event doesn't fire, and surplus of bonus quests stays queued until a
    // later save succeeds.
    if (success)
        OnChallengeCompleteSaved();
}

void ChallengeSet::ReportEmergenceChallenge(const ChallengeDef& challenge) const
{
    Json event;
    event.Set("action"_sym, "emergence_challenge_completed");
    event.Set("id"_sym, challenge.ID);
    event.Set("set_id"_sym, definition.ID);
    event.Set("key"_sym, challenge.UserStat);
    event.Set("stat_val"_sym, challenge.UserStatValue().ToString());
    event.Set("active"_sym, challenge.IsActive());
    // A challenge without a week is reported without the time entry.
    if (const ChallengeWeek* const week = challenge.Week) {
        Json time;
        time.Set("ltts"_sym, week->StartSeconds);
        time.Set("ltte"_sym, week->EndSeconds);
        time.Set("tte"_sym, week->TimeUntilEnds.TimeRemaining());
        time.Set("state"_sym, week->Active() ? "active" : week->Future() ? "future" : "past");
        event.Set("time"_sym, std::move(time));
    }
    Json::List parties;
    for (const auto& [id, record] : user.UserGameInstances()) {
        const QuellaneGameInstance* const party = record->AssignedGameInstance();
        const AdventureDef* const adventure = party ? party->GetActiveCampaignData().CurrentObjective() : nullptr;
        // A party with no game instance or no current objective is still listed, as "2:-1 (N/A)"
        // for party 2.
        parties.push_back(adventure ? base::Concat(id, ":", adventure->ID, " (", adventure->Repeatable, ")")
                                    : base::Concat(id, ":-1 (N/A)"));
    }
    Json game;
    game.Set("instance"_sym, user.ActiveUserGameInstance);
    game.Set("parties"_sym, std::move(parties));
    game.Set("last_userdata_update"_sym, user.LastUserDataReadSeconds);
    game.Set("last_challenge_update"_sym, user.ChallengeHandler().LastUpdateTime);
    event.Set("game_data"_sym, std::move(game));
    ServerRequests::Instance().RecordEvent(event);
}

}
