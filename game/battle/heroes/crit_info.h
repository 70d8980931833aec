#pragma once

#include "base/singleton.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

class CritInfo : public base::Object, public base::Singleton<CritInfo>
{
public:
    bool IsCritEnabled() const;
    Quad GetDefaultChainPercent(IEffectOwner&, Symbol chain) const;
};

}
