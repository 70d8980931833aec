#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"
#include "game/names.h"

namespace game
{

// Gharvo marks monsters, and whoever strikes one of them is rewarded.
class GharvoLizardfolkTacticsHandler : public BaseActiveEffectKeyHandler
{
public:
    void Init(EffectKey&) override;
    bool IsMarked(const Monster&) const;

protected:
    void AddEffect() override;
    void RemoveEffect() override;
};

}
