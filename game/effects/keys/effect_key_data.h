#pragma once

#include "game/names.h"

namespace game
{

// The named values of a key while it is in play. A party's effects of one definition share them until a handler takes a
// copy of its own (EffectKeyHandler::EnsureCopiedEffectData).
class EffectKeyData : public base::Object
{
public:
    const Json& Values() const;
    Quad GetQuad(Symbol) const; // 0 if it is missing
    void Set(Symbol, Json);
    void Set(Symbol, Quad);
    void Remove(Symbol);
};

}
