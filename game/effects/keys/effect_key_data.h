#pragma once

#include "game/names.h"

namespace game
{

// A key's named values while it is in play; shared by a party's effects of one definition until one takes a copy.
class EffectKeyData : public base::Object
{
public:
    const Json& Values() const;
    void Set(Symbol, Json);
    void Set(Symbol, Quad);
    void Remove(Symbol);
    Quad GetQuad(Symbol) const; // exact, 0 when missing (replaces GetQuadDataValue, DataQuadChanged)
};

}
