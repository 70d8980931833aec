#pragma once

#include "game/effects/heroes/tazrani/tazrani_imp_effects.h"

namespace game
{

// Tazrani's imps weaken others, too, and she attacks in another way while a fiend is there.
class TazraniDemonSicknessHandler : public TazraniImpEffects
{
public:
    TazraniDemonSicknessHandler() : TazraniImpEffects(551) { }

protected:
    void AddEffect() override;
    void RemoveEffect() override;
    IEffectOwner& TargetOf(std::int32_t imp) const override;

private:
    void MonstersChanged();
};

}
