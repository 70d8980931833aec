#pragma once

#include "game/battle/offline/i_offline_catch_up.h"
#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// Stacks of souls, from each monster that dies. Some of them are lost on the way to the next area. The party's save
// keeps their number.
class MurrabuSoulGathererHandler : public BaseActiveEffectKeyHandler, public IOfflineCatchUp
{
public:
    void CatchUp(const OfflineSpan&) override;
    void AddPercent(Quad); // of what he has, at least one
    void HeroRevives(); // costs souls now, but not at the next area

protected:
    void AddEffect() override;

private:
    void Load();
    void MaximumRaised();
    void MonsterKilled(ActiveCampaignData&, Monster&, const LastHitInfo&);
    std::int32_t Gain(const Monster&, const LastHitInfo&) const;
    void ReleaseSoul(const Monster&) const;
    void AreaChanged();
    void Add(std::int32_t);
    void LosePart();
    void Save();
    void ShowWhenFull();

    bool isAsSaved = false; // no souls have come or gone since they were loaded
    bool losesAtNextArea = true;
    Weak<OverlayGraphic> overlay; // while he has as many as he may
};

}
