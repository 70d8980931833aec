#pragma once

#include "game/names.h"
#include "game/user/forward.h"

namespace game
{

class SpecialEventTokenInfo : public base::Object
{
public:
    SpecialEventHandler* FromEvent = nullptr;
    std::string Name;
    std::string NamePlural;
    std::int32_t GraphicID = 0;
    std::int32_t MiniGraphicID = 0;
    std::int32_t UserCount = 0; // what can be spent
    std::int32_t DisplayCount() const; // less those that still lie on the ground; show this one
    void AddTokens(std::int32_t);
    void RemoveTokens(std::int32_t);
    void UnBufferTokens(std::int32_t); // (picked up): tell
    void AddBufferedTokens(std::int32_t); // silent
};

}
