#pragma once

#include "engine/foundation/mini_expr.h"
#include "engine/foundation/mini_tokenizer.h"

namespace engine
{

// Turns the text of an expression into its steps. What depends on nothing is computed right away.
class MiniParser
{
public:
    MiniParser(std::string_view text, MiniExpr& expr) : tokenizer(text), expr(expr) { }

    // What is wrong with the text; empty when nothing is.
    std::string Parse();

private:
    using Code = MiniExpr::Code;
    struct Mark {
        std::size_t size;
        std::uint32_t height;
    };

    void ParseExpr() { ParseOperators(0); }
    void ParseOperators(std::size_t level); // 0 binds loosest
    void ParseValue();
    void ParseKeyword(Code function, std::uint32_t wanted);
    void ParseIdentifier();
    // Keeps the steps of as many arguments as are wanted and tells how many there were of these.
    std::uint32_t ParseParamList(std::uint32_t wanted, std::vector<MiniValue>* constants = nullptr);
    void PopToken(std::string_view expected);
    void Fail(std::string message);

    Mark Here() const { return {expr.code.size(), height}; }
    void Return(Mark mark);
    MiniExpr::Step& Emit(Code code, std::uint32_t taken, std::uint32_t given = 1);
    void Fold(Mark start);

    MiniTokenizer tokenizer;
    MiniExpr& expr;
    std::uint32_t height = 0; // of the stack, after the steps so far
    std::uint32_t depth = 0; // of values inside values
    std::vector<MiniValue> stack;
    std::string error;
};

}
