#pragma once

#include "base/forward.h"

namespace engine
{

// Cuts the text of an expression into its tokens: signs, numbers, texts between backticks and names. A character that
// begins none of them ends the text.
class MiniTokenizer
{
public:
    enum class Kind : std::uint8_t { End, Sign, Number, Text, Name };

    explicit MiniTokenizer(std::string_view source) : rest(source) { Next(); }

    Kind GetKind() const { return kind; }
    std::string_view Token() const { return token; } // empty at the end
    void Next();
    void Stop(); // at the end from now on

private:
    std::string_view rest;
    std::string_view token;
    Kind kind = Kind::End;
};

}
