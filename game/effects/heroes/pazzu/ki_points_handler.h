#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// Points that Pazzu gets for his attacks. Each makes him faster and stronger, until another ability spends it.
class KiPointsHandler : public BaseActiveEffectKeyHandler
{
public:
    std::string GetDescription() const;
    bool ConsumeKiPoints(std::int32_t); // false, and nothing spent, when there are fewer

protected:
    void AddEffect() override;

private:
    void AttackEnded(HeroAttackInstance&);
    std::int32_t Granted(HeroAttackInstance&) const;
    std::int32_t Earned(const HeroAttackInstance&) const;
    void SetPoints(std::int32_t);

    std::int32_t points = 0;
    Ref<Effect> faster;
    Ref<Effect> stronger;
    Weak<OverlayGraphic> overlay; // shows the points
};

}
