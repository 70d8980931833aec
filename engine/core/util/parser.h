#pragma once

#include "base/scoped.h"
#include "base/small_list.h"

// Parser for short expressions in data: names, one-letter operators, parentheses, function calls. It knows only the
// grammar; a visitor evaluates the parts while they are read. All binary operators have equal precedence and are
// applied from left to right: 2+3*4 is 20.
namespace engine
{

// The operators of a language. Create it once and keep it.
class ParseParams
{
public:
    // Throws std::invalid_argument if an operator is defined twice.
    ParseParams(std::string_view binaryOps, std::string_view unaryOps, bool allowListTokens = false);

    bool IsBinary(char c) const { return binaryOps.find(c) != binaryOps.npos; }
    bool IsUnary(char c) const { return unaryOps.find(c) != unaryOps.npos; }
    bool EndsName(char c) const { return c == '(' || c == ')' || c == ',' || IsBinary(c) || IsUnary(c); }
    bool AllowListTokens() const { return allowListTokens; } // whether names may consist of several words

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
    std::string_view Unparsed; // without surrounding white space
};

// Defines the meaning of a language. Result is the type of partial values, Final the type of the result. One value of
// Result represents errors; only SubExpression, GetFinalValue and, in its arguments, Call receive it.
template <class Result, class Final>
class TagVisitor
{
public:
    virtual ~TagVisitor() = default;

    virtual Result Evaluate(std::string_view name) = 0;
    // Whether an argument of a call is evaluated; otherwise it is passed as text.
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
    // Called with the value of a parenthesised expression or an argument.
    virtual Result SubExpression(Result value) { return value; }
};

namespace Parser
{

namespace detail
{

// Reads an expression token by token.
struct Reader {
    const ParseParams& params;
    std::string_view rest; // without leading white space

    Reader(const ParseParams& params, std::string_view text);
    std::string_view NextToken(); // an operator, a bracket, a comma, or a name; empty at the end
    // The text before the matching closing bracket, without surrounding white space; nothing if it is missing.
    std::optional<std::string_view> UntilClosed();
    // Reads further words of a name, such as "has tag x".
    std::string NextWords(std::string_view first);
    // Removes and returns the next argument of a call; nothing at the end.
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

// Never throws: syntax errors result in the visitor's error value.
template <class Result, class Final>
Final VisitWith(const ParseParams& params, std::string_view text, TagVisitor<Result, Final>& visitor)
{
    return visitor.GetFinalValue(detail::Visit<Result, Final>{params, visitor}.Expression(text));
}

}

}
