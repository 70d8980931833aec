#pragma once

#include "game/names.h"
#include "game/user/forward.h"

namespace game
{

// The currency of a special event. Tokens on the ground count already, but aren't shown yet.
class SpecialEventTokenInfo : public base::Object
{
public:
    SpecialEventTokenInfo(SpecialEventHandler&, const Json& record, const Json& userRecord);

    SpecialEventHandler* FromEvent;
    std::string Name;
    std::string NamePlural;
    std::int32_t GraphicID = 0;
    std::int32_t MiniGraphicID = 0;
    std::int32_t WinEvery = 0; // seconds of play for one
    std::int32_t WinRange = 0; // more or less, in all
    std::int32_t UserCount = 0; // what can be spent
    std::int32_t Found = 0; // in play, during the whole event; the server subtracts what was spent
    std::int32_t DisplayCount() const { return UserCount - buffered; }
    const std::string& NameOfCount() const { return DisplayCount() == 1 ? Name : NamePlural; } // after DisplayCount
    void AddTokens(std::int32_t);
    void AddUntold(std::int32_t); // shown at once, but tells nobody
    void RemoveTokens(std::int32_t);
    void UnBufferTokens(std::int32_t); // picked up: tells
    void AddBufferedTokens(std::int32_t); // silent
    void UnBufferAllTokens(); // the tokens' drops are gone

private:
    std::int32_t buffered = 0;
};

}
