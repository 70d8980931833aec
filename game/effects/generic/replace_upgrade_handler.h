#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// One key of an upgrade makes room for one of this effect, until this one ends. An upgrade that becomes active later
// stays as it is.
class ReplaceUpgradeHandler : public BaseActiveEffectKeyHandler
{
public:
    void Init(EffectKey&) override;

protected:
    void AddEffect() override { Exchange(replaced, replacement); }
    void RemoveEffect() override { Exchange(replacement, replaced); }

private:
    void Exchange(EffectKeyHandler* out, EffectKeyHandler* in);

    Ref<EffectKeyHandler> replaced; // meanwhile in no effect's list
    Ref<EffectKeyHandler> replacement;
    Weak<Effect> upgradeEffect;
};

}
