#pragma once

#include "base/forward.h"

namespace engine
{

// Splits an expression into operators, numbers, texts in backticks and names. Invalid characters end the text.
class MiniTokenizer
{
public:
    enum class Kind : std::uint8_t { End, Sign, Number, Text, Name };

    explicit MiniTokenizer(std::string_view source) : rest(source) { Next(); }

    Kind GetKind() const { return kind; }
    std::string_view Token() const { return token; } // empty at the end
    void Next();
    void Stop(); // skips the rest

private:
    std::string_view rest;
    std::string_view token;
    Kind kind = Kind::End;
};

}
