#pragma once

#include "engine/display/forward.h"
#include "game/effects/heroes/zelka/zelka_monster_parts.h"

namespace game
{

// When Zelka is overwhelmed a barrier protects her, once in each area. Brains make it stronger.
class ZelkaFailsafeHandler : public ZelkaMonsterParts
{
public:
    std::string EffectDescription(bool shortForm) const;

protected:
    void AddEffect() override;
    void RemoveEffect() override;

private:
    void OverwhelmedChanged(ActiveCampaignData&, Hero&, bool overwhelmed);
    void TempHPChanged(Hero&, double now);
    void AreaChanged();
    double BarrierHealth() const;
    void RaiseBarrier();
    void LowerBarrier();

    bool isUp = false;
    double given = 0; // by the barrier
    bool wasUsed = false; // in this area
    Ref<engine::Drawable> picture;
    Ref<Effect> stun;
};

}
