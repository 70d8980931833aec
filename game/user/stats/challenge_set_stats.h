#pragma once

#include "game/app/forward.h"
#include "game/battle/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/defs/forward.h"
#include "game/effects/forward.h"
#include "game/names.h"
#include "game/user/forward.h"
#include "game/user/stats/offline_kills.h"
#include "game/user/stats/update_function.h"

#include <deque>

namespace game
{

enum class BossFights;

// Turns what happens in the game into progress of one set's challenges. Its set owns it.
//
// A challenge counts a ref stat: the name of a statistic, maybe a comma and a filter expression that says which
// occurrences count ("MonstersKilled,hero,id,12"). Its value is kept under its user stat.
//
// Sources: challenge_set_stats.cpp, _counts (events that a catch-up estimates too) and _offline (the estimates).
class ChallengeSetStats : public base::Object
{
public:
    explicit ChallengeSetStats(ChallengeSet& set);

    // --- For the set. Whenever it is read: Clear, Activate, then AddStatInstanceListener for each challenge.

    void Activate(const Dictionary<Symbol, Quad>& saved); // no value gets lower by it
    void Clear(); // values stay
    void ForgetProgress(); // also what completed challenges had too much
    void AddStatInstanceListener(ChallengeDef&); // an inactive one gets its value, but makes no progress
    void RemoveStatInstanceListener(ChallengeDef&);
    Dictionary<Symbol, Quad>& GetInstanceStatValues() { return valuesByUserStat; }
    void InstanceActivated(QuellaneGameInstance&);
    void InstanceDeactivated(QuellaneGameInstance&);
    void UpdateUserStatValue(ChallengeDef&, Quad value, bool saveIfCompleted);
    // Counts from a background party
    void UpdateStatValueOnCommit(Symbol userStat, Quad value, UpdateFunction);
    void DoOfflineStatCatchup(QuellaneGameInstance&, std::int32_t firstArea, std::int32_t lastArea); // completed
    void DoOfflineStatCatchupBySeconds(
        QuellaneGameInstance&, std::int32_t area, std::int32_t seconds, BossFights); // stayed there

    // --- Counting. Without a party the foreground party.

    enum class CountedBy { All, BonusQuests }; // the latter for the surplus of a bonus quest, which is buffed already
    void ChangeStat(QuellaneGameInstance* party, Symbol stat, Quad change);
    void UpdateStatValue(
        QuellaneGameInstance* party, Symbol refStat, Quad amount, UpdateFunction, CountedBy countedBy = CountedBy::All);
    void ResetPerInstanceTrackedStat(QuellaneGameInstance&, Symbol stat);

    bool IsTracked(Symbol stat) const { return trackedStats.Contains(stat); }
    bool IsUserStatTracked(Symbol stat) const { return userStatTrackedStats.Contains(stat); }
    bool IsSimpleTracked(Symbol stat) const { return simpleTrackedStats.Contains(stat); }

    // Counts for each filter expression that challenges use with the statistic and that passes.
    template <std::predicate<std::string_view> Test>
    void UpdateTrackedStat(QuellaneGameInstance* party, Symbol stat, Quad amount, const Test& passes)
    {
        for (std::size_t i = 0; const TrackedFilter* filter = FindFilter(stat, i); ++i)
            if (passes(std::string_view(filter->Expression)))
                UpdateStatValue(party, filter->RefStat, amount, GetUpdateFunction(stat));
    }
    // As above, for filters that PassesFilter(happened, filter) tests.
    template <class T>
    void UpdateTrackedStat(QuellaneGameInstance* party, Symbol stat, Quad amount, const T& happened)
    {
        UpdateTrackedStat(party, stat, amount, [&](std::string_view filter) { return PassesFilter(happened, filter); });
    }

    // --- Events that a catch-up estimates too

    void MonsterDefKilled(ActiveCampaignData&, MonsterDef&, std::int32_t count, IEffectSource*);
    void DistractionClicked(ActiveCampaignData&, DistractionDef*);
    void HeroAttackStarted(ActiveCampaignData&, Hero&, HeroAttackInstance*, AttackDef&, Quad amount);
    void HeroAttackEnded(ActiveCampaignData&, Hero&, HeroAttackInstance*, AttackDef&, Quad amount);
    void AreasCompleted(ActiveCampaignData&, std::int32_t count);
    void QuestRewardsChanged(QuellaneGameInstance&, IEffectSource*, Quad amount);
    void EffectStacksChanged(QuellaneGameInstance&, IEffectSource*, Quad change);
    void SimpleStatFired(Symbol stat, Quad amount, QuellaneGameInstance&); // listens to the account's simple events

    // Whether the account's hero stands in the party's formation and has the upgrade. Administrators may use the hero's
    // twin of the sandbox.
    static bool IsUpgradeActive(
        QuellaneGameInstance&, std::int32_t heroID, std::int32_t sandboxHeroID, std::int32_t upgradeID);

private:
    struct TrackedFilter {
        std::string Expression;
        Symbol RefStat; // statistic and expression
    };
    struct Rollover {
        Weak<QuellaneGameInstance> Party; // a restart replaces them
        Symbol RefStat;
        Quad Amount;
    };

    static UpdateFunction GetUpdateFunction(Symbol stat);
    const TrackedFilter* FindFilter(Symbol stat, std::size_t index) const;
    Ref<ChallengeDef> FindActive(Symbol userStat) const; // null if none counts it
    Ref<ChallengeDef> FindFollower(const ChallengeDef& completed) const; // null if there is none, or it counts itself
    void CheckStatTracking(std::string_view refStat);
    void RolloverChallengeProgress();
    void Count(QuellaneGameInstance&, ChallengeDef&, Symbol refStat, Quad change, UpdateFunction);
    Quad Buffed(QuellaneGameInstance&, const ChallengeDef&, Quad amount);
    Quad UpdatePerInstanceValue(const ChallengeDef&, Dictionary<std::int32_t, Quad>& values, std::int32_t party, Quad);
    bool UseGlobalSeasonProgressBuff();

    // Estimates of a catch-up
    std::int32_t CountKills(QuellaneGameInstance&, AreaLevel&, const OfflineKills&);
    void CountDistractions(QuellaneGameInstance&, const AreaDef&, std::int32_t clicks);
    void CountUnbrokenArmor(QuellaneGameInstance&, std::int32_t count);
    void CountStuns(QuellaneGameInstance&, IEffectSource*, Quad count);
    void CountCrits(QuellaneGameInstance&, std::int32_t seconds, std::int32_t areas);
    void CountUltimates(QuellaneGameInstance&, std::int32_t seconds);
    void CountAbilities(QuellaneGameInstance&, AreaLevel&, const OfflineKills&, float seconds);
    void CountSpecterSeason(QuellaneGameInstance&, const OfflineKills&, float seconds);
    void CountQuestSeason(QuellaneGameInstance&, AreaLevel&, const OfflineKills&, float seconds);

    ChallengeSet& set;
    const Ref<ChallengeEvents> events;
    bool active = false;
    Dictionary<Symbol, Quad> valuesByUserStat; // saved
    Dictionary<Symbol, Dictionary<std::int32_t, Quad>> perInstanceValuesByUserStat; // by party
    Dictionary<Symbol, std::vector<Ref<ChallengeDef>>> challengesByRefStat;
    Dictionary<Symbol, std::vector<TrackedFilter>> trackedStats;
    Set<Symbol> userStatTrackedStats;
    Set<Symbol> simpleTrackedStats;
    Set<Symbol> linkedTrackedStats;
    Set<Symbol> areaStatChanges; // linked statistics that changed since an area was completed
    std::deque<Rollover> rolloverChallenges; // surplus of completed bonus quests, until they are saved
    std::optional<bool> useGlobalSeasonProgressBuff;
};

}
