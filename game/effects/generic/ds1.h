#pragma once

#include "game/app/forward.h"
#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

class DS1 : public BaseActiveEffectKeyHandler
{
protected:
    void AddEffect() override;

public:
    static Hero* GetSpecialGuestHeroByGameInstance(QuellaneGameInstance&); // or none
    static void InitSpecialGuestValdrunsForGameInstance(QuellaneGameInstance&); // when the party begins to play
};

}
