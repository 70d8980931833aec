#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// Abilities of others that reach the hero spread to her friends. This strengthens them on those who had them already.
class RosmerinaSocialiteHandler : public BaseActiveEffectKeyHandler
{
protected:
    void AddEffect() override;
    void RemoveEffect() override { Retarget(); }

private:
    struct Strengthened {
        Ref<EffectDef> Def; // with the amount that the key had at first
        std::vector<Ref<Effect>> Buffs; // one for each slot
    };

    void Retarget();
    void AbilitiesChanged(ActiveCampaignData&, Hero&);
    void AbilitySpread(ActiveCampaignData&, EffectKeyHandler&, const std::vector<FormationSlot*>&);
    void Strengthen(Symbol how, std::int32_t ability, const std::vector<FormationSlot*>&);

    Dictionary<std::pair<Symbol, std::int32_t>, Strengthened> abilities;
};

}
