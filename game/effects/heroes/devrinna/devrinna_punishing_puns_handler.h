#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// Puns need her own shape: only then the effect's "buff_upgrade" works.
class DevrinnaPunishingPunsHandler : public BaseActiveEffectKeyHandler
{
protected:
    void AddEffect() override;
    void RemoveEffect() override;

private:
    void Update();
    void NumMonstersChanged(); // for an achievement
};

}
