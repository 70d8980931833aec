#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"
#include "game/names.h"

namespace game
{

// Complete; subclasses are empty. BaseThulvaranceStackActiveEffectKeyHandler ("add_thulvarance_stacks") and
// BaseGharmundelStackActiveEffectKeyHandler ("add_gharmundel_stacks") share the header.
class BaseAffiliationStackActiveEffectKeyHandler : public BaseActiveEffectKeyHandler
{
public:
protected:
    virtual Symbol AdditionalStacksKey() = 0;
};

class BaseThulvaranceStackActiveEffectKeyHandler : public BaseActiveEffectKeyHandler
{
public:
};

class BaseGharmundelStackActiveEffectKeyHandler : public BaseActiveEffectKeyHandler
{
public:
};

}
