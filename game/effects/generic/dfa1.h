#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// Quarrom strengthens an upgrade while the youngest heroes of the formation are young enough. His ultimate is enabled
// only while another hero waits for his.
class DFA1 : public BaseActiveEffectKeyHandler
{
protected:
    void AddEffect() override;

private:
    bool AreYoung() const;
    void UpdateBuff();
    void AreaCompleted();
    void LookForUltimates();
    void AmountChanged(EffectKeyCollection&, EffectKey&);

    Ref<Effect> buff; // of the upgrade
    engine::SimpleTimer timer;
};

}
