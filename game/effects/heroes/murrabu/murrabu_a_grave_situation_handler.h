#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

class MurrabuAGraveSituationHandler : public BaseActiveEffectKeyHandler
{
public:
    static std::optional<Quad> GetBaseBonusAmount(Hero*); // none without the ability
    static std::optional<Quad> GetBossBonusAmount(Hero*);

protected:
    void AddEffect() override;
    void RemoveEffect() override;
};

}
