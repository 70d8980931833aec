#pragma once

#include "game/battle/offline/i_offline_catch_up.h"
#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// Monsters drop hearts for Zelka, and the first boss of each fifth area a brain. The party counts them until the
// adventure begins anew.
class ZelkaCuriosityHandler : public BaseActiveEffectKeyHandler, public IOfflineCatchUp
{
public:
    std::string GetEffectDescription(bool shortForm) const;
    void CatchUp(const OfflineSpan&) override;

protected:
    void AddEffect() override;
    void RemoveEffect() override;

private:
    void MonsterKilled(ActiveCampaignData&, Monster&, const LastHitInfo&);
    void AreasSkipped(ActiveCampaignData&, std::int32_t from, std::int32_t to);
    void AdventureReset();
    double HeartChance() const; // 0 to 1
    // What lies on the battlefield is also counted after the ability has ended.
    void Drop(const Monster&, Symbol graphic, void (*add)(QuellaneGameInstance&, std::int32_t count));
    static void AddHearts(QuellaneGameInstance&, std::int32_t);
    static void AddBrains(QuellaneGameInstance&, std::int32_t); // as many as the highest level allows
    void SetHighestLevel(std::int32_t);
};

}
