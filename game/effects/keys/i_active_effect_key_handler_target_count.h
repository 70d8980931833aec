#pragma once

#include "game/names.h"

namespace game
{

// Optional second base of a handler, for specialisation cards; found by asking the first of ActiveEffectHandlers().
class IActiveEffectKeyHandlerTargetCount : public base::Interface
{
public:
    virtual std::int32_t GetTargetCount(bool excludeOwner) const = 0;
};

}
