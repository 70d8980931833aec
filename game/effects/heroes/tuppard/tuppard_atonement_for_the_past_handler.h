#pragma once

#include "engine/core/simple_timer.h"
#include "game/battle/heroes/forward.h"
#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// Lawful heroes beside him give points of atonement, chaotic ones take them. Devrinna's meat grinder strengthens him
// for a while.
class TuppardAtonementForThePastHandler : public BaseActiveEffectKeyHandler
{
public:
    static std::int32_t GetAtonementPoints(Hero*); // may be negative; 0 without the ability
    // Raised for all parties.
    static Event<void(ActiveCampaignData&, std::int32_t points)>& AtonementPointsChanged()
    {
        static Event<void(ActiveCampaignData&, std::int32_t)> event;
        return event;
    }

protected:
    void AddEffect() override;
    void RemoveEffect() override;

private:
    std::int32_t Count() const;
    void Recount();
    void AttackStarted(ActiveCampaignData&, Hero&, HeroAttackInstance&);
    void TakeBuffOff();
    void AdventureReset();

    std::int32_t points = 0;
    engine::SimpleTimer buffTimer;
};

}
