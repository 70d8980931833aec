#pragma once

#include "game/battle/monsters/monster_damage.h"
#include "game/battle/offline/i_offline_catch_up.h"
#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// Tumbek has sworn enemies, named by tags. The account counts those that he kills; the more, the greater is his damage
// against such monsters. A catch-up estimates the kills from the monsters that it really fights.
class TumbekLifelongEnemiesHandler : public BaseActiveEffectKeyHandler, public IOfflineCatchUp
{
public:
    std::string GetDescription(bool shortForm) const;
    Quad GetTotalBonusPercentOverAllBuffs() const;
    void CatchUp(const OfflineSpan&) override;

protected:
    void AddEffect() override;
    void RemoveEffect() override;

private:
    struct Enemy {
        std::string Tag; // an expression
        Symbol Statistic; // under which the account counts the kills
        Weak<Effect> Bonus;
        std::uint32_t killsHere = 0; // on this area, while the party was away
    };

    Symbol StatisticOf(std::string_view tag) const;
    std::uint32_t Kills(const Enemy&) const;
    void AddKills(Enemy&, std::uint32_t);
    void Gained(std::uint32_t kills);
    void SetBonuses();
    void UpdateBonuses();
    void Tell();
    std::uint32_t CountOfKill() const;
    void MonsterKilled(ActiveCampaignData&, Monster&, const LastHitInfo&);
    void AreaChanged();
    void OfflineAreasCompleted(ActiveCampaignData&, std::int32_t start, std::int32_t end, std::int32_t total);
    void EstimateKills(std::int32_t start, std::int32_t end, std::int32_t total);

    std::vector<Enemy> enemies;
    std::int32_t ownKillsAway = 0;
    std::int32_t allKillsAway = 0;
};

}
