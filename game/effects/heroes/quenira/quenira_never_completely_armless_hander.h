#pragma once

#include "engine/core/simple_timer.h"
#include "game/battle/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// A deadly hit only takes her arm, once in each area, and makes her stronger. The seconds with both arms are
// stacks of the effect's second key; the third acts while she has one.
class QueniraNeverCompletelyArmlessHander : public BaseActiveEffectKeyHandler
{
protected:
    void AddEffect() override;
    void RemoveEffect() override;

private:
    void AboutToDie(ActiveCampaignData&, Hero&, IEffectSource*, bool canRevive);
    void AreaChanged();
    void StateUpdated(ActiveCampaignData&, QueniraGraphicState before, QueniraGraphicState now);
    void HasBothArms();
    void HasLostOne();
    void CountSecond();
    void ShowSeconds();

    engine::SimpleTimer timer;
    std::int32_t seconds = 0; // with both arms
    std::int32_t priority = 0; // among those who save her
};

}
