#pragma once

#include "game/battle/offline/i_offline_catch_up.h"
#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// The hero grows stronger with each monster that he has ever painted. The account's statistics count them.
class TovraBrush : public BaseActiveEffectKeyHandler, public IOfflineCatchUp
{
public:
    virtual void AddPaintedMonsters(std::int32_t);
    void CatchUp(const OfflineSpan&) override;

protected:
    explicit TovraBrush(std::int32_t greenUpgrade) : greenUpgrade(greenUpgrade) { }
    void AddEffect() override;
    virtual Quad Bonus() const = 0; // percent
    std::int32_t PaintedMonsters() const;

private:
    void UpdateBuff();
    void MonsterKilled(ActiveCampaignData&, Monster&, const LastHitInfo&);

    const std::int32_t greenUpgrade; // upgrade whose paint spreads
    struct Kills {
        std::int32_t ByHero = 0;
        std::int32_t ByOthers = 0;
    };
    Dictionary<std::int32_t, Kills> kills; // by area, while the party catches up
};

}
