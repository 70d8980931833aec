#pragma once

#include "base/scoped.h"
#include "base/small_list.h"

// Short expressions in data: names, operators of one letter, parentheses, calls with arguments. The parser knows only
// the grammar; a visitor says what things mean, and is handed the values while they are read. All operators of two
// sides have the same rank and are applied from left to right: 2+3*4 is 20.
namespace engine
{

// The letters of one language. Make one and keep it.
class ParseParams
{
public:
    // Throws std::invalid_argument when a letter has two meanings.
    ParseParams(std::string_view binaryOps, std::string_view unaryOps, bool allowListTokens = false);

    bool IsBinary(char c) const { return binaryOps.find(c) != binaryOps.npos; }
    bool IsUnary(char c) const { return unaryOps.find(c) != unaryOps.npos; }
    bool EndsName(char c) const { return c == '(' || c == ')' || c == ',' || IsBinary(c) || IsUnary(c); }
    bool AllowListTokens() const { return allowListTokens; } // names may have several words

private:
    std::string binaryOps;
    std::string unaryOps;
    bool allowListTokens;
};

enum class CallArgumentType : std::uint8_t { Parsed, Unparsed };

template <class Result>
struct CallArgument {
    CallArgumentType Type;
    Result Parsed;
    std::string_view Unparsed; // without the white space around it
};

// What a language means. Result is the value of every part, Final what the caller gets. One value of Result stands for
// an error; only SubExpression, GetFinalValue and, among its arguments, Call ever see it.
template <class Result, class Final>
class TagVisitor
{
public:
    virtual ~TagVisitor() = default;

    virtual Result Evaluate(std::string_view name) = 0;
    // Whether an argument of a call is an expression itself; else it comes as text.
    virtual bool ShouldEvaluateArgument(std::string_view /*function*/, std::int32_t /*index*/) { return false; }
    virtual Result Call(std::string_view /*function*/, std::span<const CallArgument<Result>> /*arguments*/)
    {
        return Result();
    }
    virtual Result Error() = 0;
    virtual bool IsError(const Result& value) = 0;
    virtual Result CombineInternal(char op, Result a, Result b) = 0;
    virtual Result UnaryInternal(char op, Result value) = 0;
    virtual Final GetFinalValue(Result value) = 0;
    // The value of what stands in parentheses, or of an argument.
    virtual Result SubExpression(Result value) { return value; }
};

namespace Parser
{

namespace detail
{

// Walks along an expression, token by token.
struct Reader {
    const ParseParams& params;
    std::string_view rest; // never begins with white space

    Reader(const ParseParams& params, std::string_view text);
    std::string_view NextToken(); // an operator, a bracket, a comma, or a name; empty at the end
    // What stands before the bracket that closes the one just read, without white space around it; none when nothing
    // closes it.
    std::optional<std::string_view> UntilClosed();
    // The name goes on: has tag x.
    std::string NextWords(std::string_view first);
    // Cuts the next argument off a call's inside; none at its end.
    static std::optional<std::string_view> NextArgument(std::optional<std::string_view>& inside);
};

constexpr int mostNested = 100;

template <class Result, class Final>
struct Visit {
    const ParseParams& params;
    TagVisitor<Result, Final>& visitor;
    int depth = 0;

    Result Expression(std::string_view text)
    {
        Reader reader(params, text);
        Result value = Operand(reader);
        while (!visitor.IsError(value) && !reader.rest.empty()) {
            const std::string_view op = reader.NextToken();
            if (op.size() != 1 || !params.IsBinary(op[0]))
                return visitor.Error();
            Result next = Operand(reader);
            if (visitor.IsError(next))
                return visitor.Error();
            value = visitor.CombineInternal(op[0], std::move(value), std::move(next));
        }
        return value;
    }

    Result Operand(Reader& reader)
    {
        const std::string_view token = reader.NextToken();
        if (token.empty() || depth == mostNested)
            return visitor.Error();
        const base::Scoped deeper(depth, depth + 1);
        if (token == "(") {
            const auto inside = reader.UntilClosed();
            return inside ? visitor.SubExpression(Expression(*inside)) : visitor.Error();
        }
        if (params.IsUnary(token[0])) {
            Result value = Operand(reader);
            return visitor.IsError(value) ? value : visitor.UnaryInternal(token[0], std::move(value));
        }
        if (params.EndsName(token[0]))
            return visitor.Error();
        if (reader.rest.starts_with('('))
            return Call(reader, token);
        if (params.AllowListTokens())
            return visitor.Evaluate(reader.NextWords(token));
        return visitor.Evaluate(token);
    }

    Result Call(Reader& reader, std::string_view function)
    {
        reader.NextToken();
        auto inside = reader.UntilClosed();
        if (!inside)
            return visitor.Error();
        base::SmallList<CallArgument<Result>, 4> arguments;
        if (inside->empty())
            inside.reset();
        for (std::int32_t index = 0; const auto text = Reader::NextArgument(inside); ++index) {
            if (visitor.ShouldEvaluateArgument(function, index))
                arguments.Add({CallArgumentType::Parsed, visitor.SubExpression(Expression(*text)), {}});
            else
                arguments.Add({CallArgumentType::Unparsed, Result(), *text});
        }
        return visitor.Call(function, arguments);
    }
};

}

// Whatever the text, nothing is thrown: a fault in it is the visitor's error.
template <class Result, class Final>
Final VisitWith(const ParseParams& params, std::string_view text, TagVisitor<Result, Final>& visitor)
{
    return visitor.GetFinalValue(detail::Visit<Result, Final>{params, visitor}.Expression(text));
}

}

}
