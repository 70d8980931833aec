#include "game/user/account/sticker_data.h"

#include "engine/core/text_defines.h"
#include "engine/foundation/safe_read.h"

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
    return TextKey.empty() ? std::string()
                           : engine::TextDefines::Instance().GetTextDefineByKey(Symbol(TextKey), TextKey);
}

}
