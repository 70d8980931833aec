#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// Changes what one key of another upgrade's effect says: amount, targets, stacks and whatever else its data have. That
// upgrade may be bought later.
class ChangeUpgradeDataHandler : public BaseActiveEffectKeyHandler
{
public:
    void KeyRemoved(EffectKey& key) override { RemoveWithLastKey(key); }

protected:
    void AddEffect() override;
    void RemoveEffect() override { Restore(); }

private:
    EffectKeyHandler* FindChanged() const; // none while the upgrade isn't active
    void Change();
    void Restore();
    // Without `targets` the key gets its own ones back.
    void Write(EffectKeyHandler&, const Json& values, const Json& known, Ref<EffectTargetParams> targets);
    void UpgradePurchased(ActiveCampaignData&, UpgradeDef&);

    Json replaced; // what its data had before
};

}
