#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

class QuivanInTheGripOfMorvekRexHandler : public BaseActiveEffectKeyHandler
{
public:
    static bool IsActive(Hero*);
    static Quad GetMorvekDuration(Hero*);
    static Quad GetCurrentAttackCount(Hero*);

protected:
    void AddEffect() override;
    void RemoveEffect() override;
};

}
