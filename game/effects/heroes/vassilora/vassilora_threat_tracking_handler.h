#pragma once

#include "game/battle/forward.h"
#include "game/effects/keys/base_active_effect_key_handler.h"
#include "game/names.h"

namespace game
{

// Each killed monster of the tracked kind is a stack of the effect's second key. The account keeps their number until
// the adventure begins anew.
class VassiloraThreatTrackingHandler : public BaseActiveEffectKeyHandler
{
protected:
    void AddEffect() override;

private:
    EffectStacks* Threats() const; // or none
    void MonsterKilled(ActiveCampaignData&, Monster&);
    void Remember();
    void Forget();
};

}
