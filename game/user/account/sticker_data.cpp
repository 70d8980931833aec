/*
 * Reads a sticker's text key, colour and style from Json; Text looks the key up when asked, and an
 * empty key gives an empty text without a lookup.
 */
#include "game/user/account/sticker_data.h"

#include "engine/foundation/safe_read.h"
#include "game/game_text.h"

namespace game
{

StickerData::StickerData(const Json& data)
    : TextKey(SafeRead::GetString(data, "text"_sym)),
      Color(SafeRead::GetString(data, "color"_sym)),
      Style(SafeRead::GetString(data, "style"_sym))
{
}

std::string StickerData::Text() const
{
    return TextKey.empty() ? std::string() : game::Text(Symbol(TextKey), TextKey);
}

}
