#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

class TovraBlotchOfBlue : public BaseActiveEffectKeyHandler
{
public:
    static Quad GetCurrentDamageBuff(Hero*);
    static Quad GetStunTime(Hero*);

protected:
    void AddEffect() override;
    void RemoveEffect() override;
};

}
