/*
 * Keeps an event's tokens and tells listeners of changes, with separate figures for what is owned
 * and what is shown. Drops enter through AddBufferedTokens, which is silent, and reach the display
 * through UnBufferTokens; AddTokens and RemoveTokens bypass the buffer.
 */
#include "game/user/features/special_event_token_info.h"

#include "engine/foundation/safe_read.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_event_dispatcher.h"

namespace game
{

namespace
{

// Two events, because here the owned and the shown count change together.
void TellChange(std::int32_t change)
{
    UserEventDispatcher& events = UserData::Instance().EventDispatcher();
    events.FireEventTokensChanged(change);
    events.FireEventDisplayTokensChanged(change);
}

}

SpecialEventTokenInfo::SpecialEventTokenInfo(SpecialEventHandler& event, const Json& record, const Json& userRecord)
    : FromEvent(&event),
      Name(SafeRead::GetString(record, "name"_sym)),
      NamePlural(SafeRead::GetString(record, "name_plural"_sym)),
      GraphicID(SafeRead::Int(record, "graphic_id"_sym)),
      MiniGraphicID(SafeRead::Int(record, "mini_graphic_id"_sym)),
      WinEvery(SafeRead::Int(record, "win_every"_sym)),
      WinRange(SafeRead::Int(record, "win_range"_sym)),
      UserCount(SafeRead::Int(userRecord, "event_tokens"_sym)),
      Found(SafeRead::Int(userRecord, "tokens_found"_sym))
{
}

void SpecialEventTokenInfo::AddTokens(std::int32_t count)
{
    AddUntold(count);
    TellChange(count);
}

void SpecialEventTokenInfo::AddUntold(std::int32_t count)
{
    UserCount += count;
    Found += count;
}

// Never goes below 0. Found stays, as spending doesn't undo a find.
void SpecialEventTokenInfo::RemoveTokens(std::int32_t count)
{
    UserCount = std::max(0, UserCount - count);
    TellChange(-count);
}

// With 10 owned, 3 dropped tokens make UserCount 13 while DisplayCount stays 10; picking them up
// makes it 13.
void SpecialEventTokenInfo::AddBufferedTokens(std::int32_t count)
{
    AddUntold(count);
    buffered += count;
}

void SpecialEventTokenInfo::UnBufferTokens(std::int32_t count)
{
    buffered = std::max(0, buffered - count);
    UserData::Instance().EventDispatcher().FireEventDisplayTokensChanged(count);
}

// Without the check, listeners would hear of a change of 0.
void SpecialEventTokenInfo::UnBufferAllTokens()
{
    if (buffered > 0)
        UnBufferTokens(buffered);
}

}
