/*
 * Counts progress for the challenges of one set. Active challenges are registered under their
 * RefStat, and CheckStatTracking notes which events are needed for it. A counted event reaches
 * UpdateStatValue, which finds the challenges under that stat, and Count, which stores the value,
 * announces it and passes surplus on. Values are held by user stat, apart from the challenges, so
 * they outlast Clear and a new reading; they must be merged by Activate before challenges are
 * registered. Changes of parties that aren't active are cached with the party, and
 * UpdateStatValueOnCommit adds such changes later.
 */
#include "game/user/stats/challenge_set_stats.h"

#include "base/log.h"
#include "base/text.h"
#include "engine/foundation/safe_read.h"
#include "game/app/game.h"
#include "game/app/game_settings.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/game_rule_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/defs/progress/challenge_def.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/game_text.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/user/features/user_hero_handler.h"
#include "game/user/party/user_instance_patron_handler.h"
#include "game/user/stats/challenge_events.h"
#include "game/user/stats/challenge_set.h"
#include "game/user/stats/user_stat_handler.h"

namespace game
{

namespace
{

// Counted by ChallengeEvents, with filters.
constexpr std::string_view trackedStatNames[] = {"ValdrunsUnlocked", "ValdrunsLeveled", "ValdrunsLeveledPastSoftcap",
    "ValdrunHeal", "ValdrunsHealed", "ValdrunsAttackedStart", "ValdrunsAttacked", "MonstersSpawned",
    "SimultaneousMonstersSpawned", "MonsterDamage", "MonsterDamageSegmented", "MonstersDamaged", "MonstersHit",
    "MonstersKilled", "PreMonstersKilled", "MonstersStunned", "AreasChanged", "AreasCompleted",
    "AreasCompletedSingleAdventure", "AdventuresReset", "DistractionsClicked", "BuffsUsed", "BlessingsUpgraded",
    "FavorConverted", "ChestsEarned", "ChestsOpened", "LootAdded", "ChallengesCompleted", "LootEquipped",
    "EventCompleted", "ItemLevelsGained", "FamiliarPurchased", "GemsSpent", "EffectTriggered", "EffectStacks",
    "TimeGateOpened", "GemsCollected", "QuestRewardChanged", "BossGemsCollected", "TrialsZhavarrDefeated"};
// Changes of the account's statistics
constexpr std::string_view userStatNames[]
    = {"YsvelElectrifiedEnemies", "ObrixResolutionTriggers", "SylvathPersistentFocusStacks", "MalvisseHordeCreation"};
// Events that the abilities of heroes raise by name
constexpr std::string_view simpleStatNames[] = {"BratheSpecterSpawned", "TumbekKnowYourEnemyStacksGained",
    "OmbriscaEnemyInfestedWithSpore", "PazzuKiBlastGainedKiPoints", "PazzuUltimateAttackUsed",
    "GharvoFightingSpiritShieldGained", "GharvoStrengthBeforeDeathKilledBoss", "MerovinWeatherControlStacksGained",
    "KivessaReflectedAttack", "DulverPotentPoisonApplied", "TovraPaintEnemy", "TovraWayOfTheBrushStacksGained"};

bool Contains(std::span<const std::string_view> names, std::string_view name)
{
    return std::ranges::find(names, name) != names.end();
}

// Each party has its own progress; the challenge shows the best.
bool IsPerInstance(Symbol stat)
{
    return stat == "AreasCompletedSingleAdventure"_sym;
}

bool IsBonusQuest(const ChallengeDef& challenge)
{
    return challenge.GetSeasonChallengeType() == SeasonChallengeType::Bonus;
}

// With a value of 7 and an amount of 3, SET gives 3, INC gives 10 and MAX gives 7.
Quad Combine(UpdateFunction function, Quad value, Quad amount)
{
    switch (function) {
    case UpdateFunction::SET:
        return amount;
    case UpdateFunction::INC:
        return value + amount;
    case UpdateFunction::MAX:
        return Quad::Max(value, amount);
    }
    return value;
}

}

ChallengeSetStats::ChallengeSetStats(ChallengeSet& set) : set(set), events(New<ChallengeEvents>(*this)) { }

// --- What is counted

void ChallengeSetStats::Activate(const Dictionary<Symbol, Quad>& saved)
{
    for (const auto& [stat, value] : saved) {
        Quad& held = valuesByUserStat[stat];
        // Progress counted since the last save must not be lost to an older saved value: 120 held
        // and 100 saved stay 120. Held stats that aren't in the saved ones are kept as they are.
        held = Quad::Max(held, value);
    }
    events->Activate(UserData::Instance());
    active = true;
}

void ChallengeSetStats::Clear()
{
    // ReadData clears before it activates, so the first time there is nothing to undo.
    if (!active)
        return;
    active = false;
    events->Deactivate();
    // The set is the record of what was subscribed, so it has to be walked before it is emptied.
    for (const Symbol stat : simpleTrackedStats)
        UserData::Instance().EventDispatcher().RemoveSimpleEventListener(
            stat, Bind<&ChallengeSetStats::SimpleStatFired>(this));
    // Just the registrations go, for the next reading to make anew. Values and queued surplus
    // stay.
    simpleTrackedStats.Clear();
    userStatTrackedStats.Clear();
    trackedStats.Clear();
    linkedTrackedStats.Clear();
    challengesByRefStat.Clear();
}

void ChallengeSetStats::ForgetProgress()
{
    valuesByUserStat.Clear();
    rolloverChallenges.clear();
    // The listener is attached as long as surplus is queued, so it goes together with the queue.
    // If it stayed, the next surplus would add it a second time.
    set.OnChallengeCompleteSaved.Remove(Bind<&ChallengeSetStats::RolloverChallengeProgress>(this));
}

void ChallengeSetStats::InstanceActivated(QuellaneGameInstance& party)
{
    events->AddParty(party.Events());
}

void ChallengeSetStats::InstanceDeactivated(QuellaneGameInstance& party)
{
    events->RemoveParty(party.Events());
}

void ChallengeSetStats::AddStatInstanceListener(ChallengeDef& challenge)
{
    // Creates the entry if there is none, also for a challenge that isn't active.
    // UpdateStatValueOnCommit ignores stats without an entry.
    const Quad value = valuesByUserStat[challenge.UserStat];
    challenge.SetUserStatValue(value);
    if (IsPerInstance(challenge.RefStatBase)) {
        // Which party has how much isn't saved, only who had the most.
        const std::int32_t contributor
            = UserData::Instance().StatHandler().ContributedInstanceIdForChallengeStatByChallengeStatKey.Get(
                challenge.StatKey(), 1);
        // The saved best goes to the party that had it and the others start from 0: 300 with
        // contributor 2 gives party 2 its 300. If no contributor is recorded, party 1 gets it.
        Dictionary<std::int32_t, Quad>& values = perInstanceValuesByUserStat[challenge.UserStat];
        for (auto& [party, its] : values)
            its = 0;
        values[contributor] = value;
    }
    // A challenge that isn't on offer shows its value, but isn't counted.
    if (!challenge.IsActive())
        return;
    challengesByRefStat[Symbol(challenge.RefStat)].push_back(&challenge);
    // A linked stat is tracked like a RefStat, though the challenge isn't listed under it;
    // UpdateStatValue notes its changes in areaStatChanges.
    if (!challenge.LinkedStat.IsEmpty()) {
        CheckStatTracking(challenge.LinkedStat.Text());
        linkedTrackedStats.Add(challenge.LinkedStat);
    }
    CheckStatTracking(challenge.RefStat);
}

void ChallengeSetStats::RemoveStatInstanceListener(ChallengeDef& challenge)
{
    valuesByUserStat.Remove(challenge.UserStat);
    perInstanceValuesByUserStat.Remove(challenge.UserStat);
    // Only the challenge leaves the list. Its filter stays tracked until Clear, and further counts
    // just find one challenge fewer.
    if (auto* const challenges = challengesByRefStat.Find(Symbol(challenge.RefStat)))
        if (const auto found = std::ranges::find(*challenges, &challenge, &Ref<ChallengeDef>::Get);
            found != challenges->end())
            challenges->erase(found);
}

void ChallengeSetStats::CheckStatTracking(std::string_view refStat)
{
    // "MonstersKilled,x" has its comma at 14, which gives the name "MonstersKilled" and the filter
    // "x". Without a comma the whole text is the name, and the second min keeps the start of the
    // filter within the text, since substr throws beyond the end.
    const std::size_t comma = std::min(refStat.find(','), refStat.size());
    const std::string_view name = refStat.substr(0, comma);
    const Symbol stat(name);
    if (Contains(trackedStatNames, name)) {
        const std::string_view filter = refStat.substr(std::min(comma + 1, refStat.size()));
        std::vector<TrackedFilter>& filters = trackedStats[stat];
        // Each filter is kept once, however many challenges share it. One count already reaches
        // all challenges under the same RefStat, so a second entry would count them twice.
        if (std::ranges::find(filters, filter, &TrackedFilter::Expression) == filters.end())
            filters.push_back({std::string(filter), filter.empty() ? stat : Symbol(base::Concat(name, ",", filter))});
    } else if (Contains(userStatNames, name))
        userStatTrackedStats.Add(stat);
    else if (Contains(simpleStatNames, name) && simpleTrackedStats.Add(stat))
        UserData::Instance().EventDispatcher().AddSimpleEventListener(
            stat, Bind<&ChallengeSetStats::SimpleStatFired>(this));
}

const ChallengeSetStats::TrackedFilter* ChallengeSetStats::FindFilter(Symbol stat, std::size_t index) const
{
    // Null beyond the end lets callers step through 0, 1, 2 and so on, even if filters are added
    // on the way. The pointer itself holds only until the list changes.
    const std::vector<TrackedFilter>* const filters = trackedStats.Find(stat);
    return filters && index < filters->size() ? &(*filters)[index] : nullptr;
}

UpdateFunction ChallengeSetStats::GetUpdateFunction(Symbol stat)
{
    // These two report a state and not a step: 50 after 40 must give 50, not 90.
    return stat == "AreasChanged"_sym || stat == "EventCompleted"_sym ? UpdateFunction::SET : UpdateFunction::INC;
}

// --- Counting

void ChallengeSetStats::SimpleStatFired(Symbol stat, Quad amount, QuellaneGameInstance& party)
{
    if (IsSimpleTracked(stat))
        ChangeStat(&party, stat, amount);
}

void ChallengeSetStats::ChangeStat(QuellaneGameInstance* party, Symbol stat, Quad change)
{
    UpdateStatValue(party, stat, change, GetUpdateFunction(stat));
}

void ChallengeSetStats::UpdateStatValue(
    QuellaneGameInstance* party, Symbol refStat, Quad amount, UpdateFunction function, CountedBy countedBy)
{
    if (!party)
        party = Game::Instance().ActiveValdrunsInstance();
    // Noted even when there is no party to count for.
    if (linkedTrackedStats.Contains(refStat))
        areaStatChanges.Add(refStat);
    if (!party)
        return;
    const std::int32_t patronID = party->PatronHandler().ActivePatronID();
    // Searched anew for each challenge: a completed one may change the list.
    for (std::size_t i = 0;; ++i) {
        const auto* const challenges = challengesByRefStat.Find(refStat);
        if (!challenges || i >= challenges->size())
            return;
        // Held by a Ref, so that the challenge lives on if completing it takes it off the list.
        const Ref<ChallengeDef> registered = (*challenges)[i];
        // A completed quest that is still registered gives its counts to the milestone that
        // follows it. Without a follower they are dropped, so a completed bonus quest never queues
        // surplus again.
        const Ref<ChallengeDef> challenge = registered->Complete ? FindFollower(*registered) : registered;
        if (!challenge || (challenge->PatronID() > 0 && challenge->PatronID() != patronID)
            || (countedBy == CountedBy::BonusQuests && !IsBonusQuest(*challenge)))
            continue;
        // Only steps from play are strengthened. Surplus was buffed when it was first counted: 10
        // buffed by half is 15, and if 5 of that is left over, it is passed on as 5. Cached
        // changes are buffed here as well, since the commit adds its value as it is.
        const bool isBuffed = countedBy == CountedBy::All && function == UpdateFunction::INC;
        const Quad change = isBuffed ? Buffed(*party, *challenge, amount) : amount;
        if (!party->IsActiveInstance()) // its progress may get lost, and is played again
            party->CacheFutureChallengeStatUpdate(challenge->UserStat.Text(), change, function, patronID);
        else
            Count(*party, *challenge, refStat, change, function);
    }
}

// The next lasting quest begins at once, though the server only offers it when the completed one is saved: a catch-up
// is saved at its end.
Ref<ChallengeDef> ChallengeSetStats::FindFollower(const ChallengeDef& completed) const
{
    ChallengeDef* next = set.GetNextMilestoneChallengeInSameTier(&completed);
    while (next && next->Complete)
        next = set.GetNextMilestoneChallengeInSameTier(next);
    // The follower must count the same thing, or the amount would mean something else. One that is
    // registered already gets the count from its own place in the list, and would get it twice.
    const bool counts = next && next->RefStat == completed.RefStat && !FindActive(next->UserStat);
    return counts ? next : nullptr;
}

void ChallengeSetStats::Count(
    QuellaneGameInstance& party, ChallengeDef& challenge, Symbol refStat, Quad change, UpdateFunction function)
{
    Dictionary<std::int32_t, Quad>* const byParty = perInstanceValuesByUserStat.Find(challenge.UserStat);
    // For a stat counted per party, the party's own value is raised, not the best one that the
    // challenge shows.
    const Quad before = byParty ? byParty->Get(party.GameInstanceId()) : valuesByUserStat.Get(challenge.UserStat);
    Quad value = Combine(function, before, change);
    // With a goal of 100, 90 plus 25 gives 115 and a surplus of 15. The stored value isn't cut to
    // the goal. SET and MAX leave no surplus.
    const Quad surplus = function == UpdateFunction::INC ? value - challenge.Goal() : Quad();
    // Surplus of bonus quests waits for the save. The listener is added with the first entry only,
    // so that one save doesn't run the rollover twice.
    if (surplus > 0 && IsBonusQuest(challenge)) {
        if (rolloverChallenges.empty())
            set.OnChallengeCompleteSaved.Add(Bind<&ChallengeSetStats::RolloverChallengeProgress>(this));
        rolloverChallenges.push_back({&party, refStat, surplus});
    }
    if (byParty)
        value = UpdatePerInstanceValue(challenge, *byParty, party.GameInstanceId(), value);
    // Comes before the surplus is passed on, so listeners hear of this completion before the
    // follower's progress.
    UpdateUserStatValue(challenge, value, true);
    // One large count can complete several milestones: 250 for three with goals of 100, all at 0,
    // leaves 150 for the second and 50 for the third. It ends when nothing is left or nothing
    // follows.
    if (surplus > 0)
        if (const Ref<ChallengeDef> next = FindFollower(challenge))
            Count(party, *next, refStat, surplus, function);
}

// The best party's value. Of equal ones the first stays the contributor.
Quad ChallengeSetStats::UpdatePerInstanceValue(
    const ChallengeDef& challenge, Dictionary<std::int32_t, Quad>& values, std::int32_t party, Quad value)
{
    values[party] = value;
    // Worked out from all parties each time, because the best may fall: with 40 and 70, resetting
    // the second party brings it back to 40. If no party is above 0, the result is 0 and the
    // contributor is 1, the same default as at registration.
    Quad best = 0;
    std::int32_t contributor = 1;
    for (const auto& [id, its] : values)
        if (its > best) {
            best = its;
            contributor = id;
        }
    UserData::Instance().StatHandler().ContributedInstanceIdForChallengeStatByChallengeStatKey[challenge.StatKey()]
        = contributor;
    return best;
}

Quad ChallengeSetStats::Buffed(QuellaneGameInstance& party, const ChallengeDef& challenge, Quad amount)
{
    // With this setting, a count is worth at least a fifth of the goal: for a goal of 500, 1
    // becomes 100.
    if (GameSettings::Instance().ChallengeStatAdminMod)
        amount = Quad::Max(amount, challenge.Goal() * 0.2f);
    const auto strengthen = [&](Symbol key) {
        return party.GetActiveCampaignData().EffectKeys().GetEffectKeyValue(
            key, {}, amount, EffectKeyCombineMode::Multiplicative, party.Controller()->ControllerQueryParams());
    };
    // Decided before the season is looked at, so a patron's challenge gets the patron buff alone.
    if (challenge.PatronID() > 0)
        return strengthen("buff_patron_challenge_progress"_sym);
    if (challenge.GetSeasonChallengeType() == SeasonChallengeType::None || !challenge.IsBuffable)
        return amount;
    // The bonus is either the account's multiplier or the effects of the party that counted, never
    // both.
    return UseGlobalSeasonProgressBuff()
        ? amount * UserData::Instance().StatHandler().GetTotalSeasonChallengeBonusMultiplier()
        : strengthen("buff_season_challenge_progress"_sym);
}

bool ChallengeSetStats::UseGlobalSeasonProgressBuff()
{
    // Looked up once and then kept, a missing rule as false, so the rules must be loaded before
    // the first season quest is counted.
    if (!useGlobalSeasonProgressBuff) {
        const GameRuleDef* const rule
            = OstvarsGameDataSet::Instance().GetGameRuleDefByRuleName("buff_season_challenge_progress"_sym);
        useGlobalSeasonProgressBuff = rule && SafeRead::Bool(rule->Rule, "global"_sym);
    }
    return *useGlobalSeasonProgressBuff;
}

void ChallengeSetStats::UpdateUserStatValue(ChallengeDef& challenge, Quad value, bool saveIfCompleted)
{
    // Challenge and held value are both set before the events, so listeners see the new state. A
    // call that leaves the challenge complete announces it again, which is why UpdateStatValue
    // turns to the follower of a completed one.
    challenge.SetUserStatValue(value);
    valuesByUserStat[challenge.UserStat] = value;
    UserEventDispatcher& account = UserData::Instance().EventDispatcher();
    account.FireChallengeChanged(challenge);
    if (!challenge.Complete)
        return;
    account.FireChallengeCompleted(challenge);
    const std::string text = Text("challenge_complete_colon"_sym, "Challenge Complete:");
    set.PopNotification(base::Concat(text, "\n", challenge.GetDisplayDescription(false)));
    set.ChallengeCompleted(challenge, saveIfCompleted);
}

// Gives the surplus of completed bonus quests to the bonus quests that follow them. Their own surplus waits for the
// next save.
void ChallengeSetStats::RolloverChallengeProgress()
{
    for (std::size_t left = rolloverChallenges.size(); left > 0; --left) {
        // Removed only after it was counted: if the queue were empty meanwhile, new surplus would
        // add the listener a second time.
        const Rollover& first = rolloverChallenges.front();
        UpdateStatValue(first.Party, first.RefStat, first.Amount, UpdateFunction::INC, CountedBy::BonusQuests);
        rolloverChallenges.pop_front();
    }
    if (rolloverChallenges.empty())
        set.OnChallengeCompleteSaved.Remove(Bind<&ChallengeSetStats::RolloverChallengeProgress>(this));
}

void ChallengeSetStats::UpdateStatValueOnCommit(Symbol userStat, Quad value, UpdateFunction function)
{
    // Stats without an entry, neither saved nor registered here, are ignored.
    Quad* const held = valuesByUserStat.Find(userStat);
    if (!held)
        return;
    *held = Combine(function, *held, value);
    base::Log::Info(base::Concat("Updating ", userStat, " on commital of background instance data"));
    if (perInstanceValuesByUserStat.Contains(userStat))
        return; // quests show the best party's value, not the sum
    // The next count completes what has reached its goal, and hands on the surplus.
    if (const Ref<ChallengeDef> challenge = FindActive(userStat); challenge && *held < challenge->Goal()) {
        // Reached below the goal only. With a goal of 100, 80 held and 30 committed, 110 is held
        // while the challenge still shows 80; the next count of 5 then makes 115, completes it and
        // leaves a surplus of 15.
        challenge->SetUserStatValue(*held);
        UserData::Instance().EventDispatcher().FireChallengeChanged(*challenge);
    }
}

Ref<ChallengeDef> ChallengeSetStats::FindActive(Symbol userStat) const
{
    // The lists are keyed by RefStat, so a user stat has to be searched for in all of them.
    // "Active" means registered here.
    for (const auto& [refStat, challenges] : challengesByRefStat)
        if (const auto found = std::ranges::find(challenges, userStat, &ChallengeDef::UserStat);
            found != challenges.end())
            return *found;
    return nullptr;
}

void ChallengeSetStats::ResetPerInstanceTrackedStat(QuellaneGameInstance& party, Symbol stat)
{
    // Filters of the same stat have separate values, so each is set to 0 for this party. The
    // challenge then shows the best of the other parties. Quests already completed keep their
    // value, as UpdateStatValue no longer counts for them.
    if (IsPerInstance(stat))
        for (std::size_t i = 0; const TrackedFilter* filter = FindFilter(stat, i); ++i)
            UpdateStatValue(&party, filter->RefStat, 0, UpdateFunction::SET);
}

bool ChallengeSetStats::IsUpgradeActive(
    QuellaneGameInstance& party, std::int32_t heroID, std::int32_t sandboxHeroID, std::int32_t upgradeID)
{
    // Owning the upgrade isn't enough: the hero must also belong to this party and stand in a
    // slot. The sandbox hero is considered in admin mode only.
    const auto has = [&](std::int32_t id) {
        const Hero* const hero = UserData::Instance().HeroHandler().GetHeroByID(id);
        return hero && hero->ActiveGameInstanceId == party.GameInstanceId() && hero->Slot()
            && hero->IsUpgradePurchased(upgradeID);
    };
    return has(heroID) || (GameSettings::Instance().ADMIN() && has(sandboxHeroID));
}

}
