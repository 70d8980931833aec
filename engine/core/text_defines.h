#pragma once

#include "base/singleton.h"
#include "base/symbol.h"
#include "base/text.h"

namespace engine
{

// The game's texts in the player's language. Until the game installs them, the fallback given in the code is used.
class TextDefines : public base::Object, public base::Singleton<TextDefines>
{
public:
    virtual const std::string* FindTextDefine(base::Symbol) const { return nullptr; }

    std::string GetTextDefineByKey(base::Symbol key, std::string_view fallback = "Text Not Found") const
    {
        const std::string* text = FindTextDefine(key);
        return text ? *text : std::string(fallback);
    }
};

// A placeholder in a text whose value only the game knows.
struct TextMark {
    template <class T>
    TextMark(std::string_view mark, const T& value) : mark(mark),
                                                      value(base::Concat(value))
    {
    }

    std::string_view mark;
    std::string value;
};
// Values aren't searched for marks: players name some of them. Of "$hero" and "$heroName" the longer one counts.
std::string FillMarks(std::string_view text, std::span<const TextMark> marks);

}
