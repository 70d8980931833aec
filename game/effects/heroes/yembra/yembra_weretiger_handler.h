#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"
#include "game/names.h"

namespace game
{

class YembraWeretigerHandler : public BaseActiveEffectKeyHandler
{
public:
    bool InTigerForm() const;
};

}
