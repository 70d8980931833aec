#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

class TekvarTikkorCoreToolboxHandler : public BaseActiveEffectKeyHandler
{
public:
    static std::optional<std::int32_t> GetAwardedEXP(Hero*);
    static std::optional<float> GetPendingEXP(Hero*);

protected:
    void AddEffect() override;
    void RemoveEffect() override;
};

}
