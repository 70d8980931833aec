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

struct Wording {
    Symbol Key;
    std::string_view English;
};
// For a sentence that reads otherwise in a special case, mostly when its number is 1. Tables in other languages may
// lack the special one: then the usual one is shown, in the player's language.
inline std::string TextIf(
    bool isSpecial, Wording special, Wording usual, std::initializer_list<engine::TextMark> marks = {})
{
    const auto isKnown = [](Symbol key) { return engine::TextDefines::Instance().FindTextDefine(key); };
    const Wording& chosen = isSpecial && (isKnown(special.Key) || !isKnown(usual.Key)) ? special : usual;
    return Text(chosen.Key, chosen.English, marks);
}

}
