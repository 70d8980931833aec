#pragma once

#include "engine/core/text_defines.h"
#include "game/names.h"

namespace game
{

// A text in the player's language; the English one if the tables lack it.
inline std::string Text(Symbol key, std::string_view english = "Text Not Found")
{
    return engine::TextDefines::Instance().GetTextDefineByKey(key, english);
}
// With its marks filled in: Text("open_chests"_sym, "Open $amount", {{"$amount", count}}).
inline std::string Text(Symbol key, std::string_view english, std::initializer_list<engine::TextMark> marks)
{
    return engine::FillMarks(Text(key, english), marks);
}

}
