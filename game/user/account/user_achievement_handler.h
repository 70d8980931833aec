#pragma once

#include "game/app/forward.h"
#include "game/defs/forward.h"
#include "game/effects/forward.h"
#include "game/names.h"
#include "game/user/account/user_data_handler.h"

namespace game
{

// Unlocks achievements and lets them act in each party. Those that only raise the damage of all act as one effect.
class UserAchievementHandler : public UserDataHandler
{
public:
    using UserDataHandler::UserDataHandler;

    bool IsAchievementUnlocked(std::int32_t id) const { return unlocked.Contains(id); }
    Quad GetUserAchievementValue(std::int32_t id) const { return values.Get(id); } // 0 for none
    const Set<std::int32_t>& UnlockedAchievements() const { return unlocked; }
    std::int32_t NumUnlockedAchievements() const { return std::int32_t(unlocked.Count()); }
    Quad GetCachedGlobalDPSAmountForGameInstance(std::int32_t partyID) const; // percent, 0 for none

    void ReadData(const Json& details) override;
    void InitActive() override;
    void ResetActive() override;
    void AddSaveData(Json& save, bool includeAll) override;
    void InstanceActivated(QuellaneGameInstance&) override;
    void InstanceDeactivated(QuellaneGameInstance&) override;

private:
    enum class Tell { Nobody, Listeners };

    void StatChanged(Symbol stat);
    void CheckAchievementUnlocked(AchievementDef&, Tell);
    void AddAchievementEffect(AchievementDef&, QuellaneGameInstance&);
    void RecalculateGlobalDPSEffect(QuellaneGameInstance&);

    struct PartyEffects {
        Dictionary<std::int32_t, Ref<Effect>> byAchievement;
        Ref<Effect> globalDPS;
    };

    Dictionary<std::int32_t, Quad> values; // progress, by achievement
    Set<std::int32_t> unlocked;
    Set<std::int32_t> completedBefore; // as the account says
    Set<std::int32_t> unknown; // likewise, but without a definition; saved again
    Dictionary<Symbol, std::vector<AchievementDef*>> byStat;
    Dictionary<std::int32_t, Quad> globalDPSAmounts; // percent, by achievement
    Dictionary<std::int32_t, Quad> globalDPSByParty; // all of them together
    Dictionary<QuellaneGameInstance*, PartyEffects> effects;
};

}
