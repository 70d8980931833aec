#pragma once

#include "game/app/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/names.h"
#include "game/rules/forward.h"

namespace game
{

class KeyValdrunInfo : public base::Object
{
public:
    std::string GetRestrictionText(GameRules&, QuellaneGameInstance&) const;
    Hero* GetKeyValdrun(GameRules&) const;
};

class SkipAreaChangeHealInfo : public base::Object
{
public:
    bool OnAreaChangeForward = false;
    bool OnAreaChangeBackward = false;
};

}
