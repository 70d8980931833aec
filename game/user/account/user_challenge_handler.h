/*
 * Declares the list of challenge sets and what keeps it up to date. Data comes in through ReadData
 * and goes out through AddSaveData, while Update decides when to ask the server again. The private
 * flags and times tie requests and saves to the changes made meanwhile.
 */
#pragma once

#include "engine/network/moment.h"
#include "game/app/forward.h"
#include "game/names.h"
#include "game/user/account/user_data_handler.h"
#include "game/user/forward.h"

namespace game
{

enum class BossFights;

// The challenge sets that the account takes part in.
class UserChallengeHandler : public UserDataHandler
{
public:
    explicit UserChallengeHandler(UserData&);

    // The live list: a reading may add or erase sets, so keep no iterator across one.
    const std::vector<Ref<ChallengeSet>>& ActiveChallengeSets() const { return sets; }
    ChallengeSet* GetChallengeSetByID(std::int32_t id) const;
    void DoOfflineStatCatchup(QuellaneGameInstance&, std::int32_t firstArea, std::int32_t lastArea);
    void DoOfflineStatCatchupBySeconds(QuellaneGameInstance&, std::int32_t area, std::int32_t seconds, BossFights);
    void ChangeStat(QuellaneGameInstance* party, Symbol stat, Quad change);
    void UpdateStatValueOnCommit(std::string_view stat, Quad value, UpdateFunction, std::int32_t patronID);
    void RefreshData(); // asks the server for all sets anew
    std::int64_t LastUpdateTime = 0; // server's seconds at the last reading

    void ReadData(const Json& details) override;
    void Update(float elapsed, bool paused) override;
    void AddSaveData(Json& save, bool includeAll) override;
    void SaveFailed() override;
    void InstanceActivated(QuellaneGameInstance&) override;
    void InstanceDeactivated(QuellaneGameInstance&) override;

private:
    using ActiveChallenges = Dictionary<std::int32_t, Set<std::int32_t>>; // ids by set

    void ChallengeChanged() { changed = true; }
    void QuestsChanged() { lastQuestChange = engine::Moment::Now(); }
    void DataRefreshed(const Json& answer);
    ActiveChallenges FindActiveChallenges() const;

    std::vector<Ref<ChallengeSet>> sets;
    bool changed = false; // since the last save
    // What the last save took over from `changed`; SaveFailed gives it back.
    bool changesInSave = false;
    float untilCheck = 2; // seconds
    // From the request until its answer is dealt with; a further RefreshData does nothing
    // meanwhile.
    bool refreshing = false;
    // An answer that isn't newer than this is dropped and asked for again.
    engine::Moment lastQuestChange; // of a season
};

}
