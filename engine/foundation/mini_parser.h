#pragma once

#include "engine/foundation/mini_expr.h"
#include "engine/foundation/mini_tokenizer.h"

namespace engine
{

// Compiles an expression to instructions. Constant parts are evaluated at once.
class MiniParser
{
public:
    MiniParser(std::string_view text, MiniExpr& expr) : tokenizer(text), expr(expr) { }

    // Returns an error message; empty on success.
    std::string Parse();

private:
    using Code = MiniExpr::Code;
    struct Mark {
        std::size_t size;
        std::uint32_t height;
    };

    void ParseExpr() { ParseOperators(0); }
    void ParseOperators(std::size_t level); // 0 has the lowest precedence
    void ParseValue();
    void ParseKeyword(Code function, std::uint32_t wanted);
    void ParseIdentifier();
    // Compiles the arguments of a call, keeps as many as wanted, and returns how many there were.
    std::uint32_t ParseParamList(std::uint32_t wanted, std::vector<MiniValue>* constants = nullptr);
    void PopToken(std::string_view expected);
    void Fail(std::string message);

    Mark Here() const { return {expr.code.size(), height}; }
    void Return(Mark mark);
    MiniExpr::Step& Emit(Code code, std::uint32_t taken, std::uint32_t given = 1);
    void Fold(Mark start);

    MiniTokenizer tokenizer;
    MiniExpr& expr;
    std::uint32_t height = 0; // height of the stack after the current instruction
    std::uint32_t depth = 0; // nesting depth
    std::vector<MiniValue> stack;
    std::string error;
};

}
