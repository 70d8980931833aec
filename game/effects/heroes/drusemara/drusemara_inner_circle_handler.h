#pragma once

#include "game/app/forward.h"
#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

class DrusemaraInnerCircleHandler : public BaseActiveEffectKeyHandler
{
public:
    static std::int32_t GetInnerCircleHeroId(const Hero&); // her partner; below 1 for none
    static Hero* GetInnerCircleHeroByGameInstanceAndKey(QuellaneGameInstance&, Symbol key); // or none
    static void InitInnerCircleValdrunsForGameInstance(QuellaneGameInstance&); // when the party begins to play

protected:
    void AddEffect() override;
    void RemoveEffect() override;
};

}
