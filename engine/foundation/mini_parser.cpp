/*
 * Translates a text into steps for the stack machine by recursive descent, operands before their
 * operator: 1 + x becomes a value, a field and an addition. ParseOperators handles the levels of
 * precedence and gets its operands from ParseValue, which parses whole expressions again for
 * brackets and arguments. All steps are added by Emit, which tracks the height of the stack, and
 * Fold replaces finished parts that need no context by their result. The first error stops the
 * tokenizer, and Parse then drops the code.
 */
#include "engine/foundation/mini_parser.h"

#include "base/number.h"
#include "base/scoped.h"
#include "base/text.h"

namespace engine
{

namespace
{

// Enough for any formula that a person writes; beyond it a text could exhaust the program's stack.
constexpr std::uint32_t deepest = 200;

// As single precision has it: amounts have always been computed with it.
constexpr double pi = 3.1415927410125732;

constexpr std::size_t levels = 4;

}

std::string MiniParser::Parse()
{
    ParseExpr();
    // Empty code is what marks an expression as invalid.
    if (!error.empty())
        expr.code.clear();
    return std::move(error);
}

void MiniParser::ParseOperators(std::size_t level)
{
    struct Operator {
        std::string_view token;
        std::size_t level;
        Code code;
    };
    static constexpr Operator operators[]
        = {{"&&", 0, Code::And}, {"||", 0, Code::Or}, {">", 1, Code::Greater}, {">=", 1, Code::GreaterOrEqual},
            {"<", 1, Code::Less}, {"<=", 1, Code::LessOrEqual}, {"==", 1, Code::Equal}, {"!=", 1, Code::NotEqual},
            {"+", 2, Code::Add}, {"-", 2, Code::Subtract}, {"*", 3, Code::Multiply}, {"/", 3, Code::Divide}};

    if (level == levels)
        return ParseValue();
    const Mark start = Here();
    // Tighter operators are taken first: in 1 + 2 * 3 the right side of + is all of 2 * 3. The
    // loop groups equal levels from the left, so 8 - 3 - 2 is 3 and a || b && c means (a || b) &&
    // c.
    ParseOperators(level + 1);
    while (true) {
        const auto* found = std::find_if(std::begin(operators), std::end(operators),
            [&](const Operator& each) { return each.level == level && each.token == tokenizer.Token(); });
        if (found == std::end(operators))
            return;
        tokenizer.Next();
        if (found->code == Code::And || found->code == Code::Or) {
            // An index, as further steps may move the vector's content. The number to skip is
            // known only after the right side: a && b gives a, And, b, AsBool, so And gets 2.
            const std::size_t decision = expr.code.size();
            Emit(found->code, 1, 0);
            ParseOperators(level + 1);
            Emit(Code::AsBool, 1);
            expr.code[decision].count = static_cast<std::uint32_t>(expr.code.size() - decision - 1);
        } else {
            ParseOperators(level + 1);
            Emit(found->code, 2);
        }
        // Done after each operator: 2 * 3 * x becomes 6 * x, but x * 2 * 3 keeps both
        // multiplications.
        Fold(start);
    }
}

void MiniParser::ParseValue()
{
    struct Keyword {
        std::string_view name;
        Code code;
        std::uint32_t arguments;
    };
    static constexpr Keyword functions[] = {{"abs", Code::Abs, 1}, {"sign", Code::Sign, 1}, {"round", Code::Round, 1},
        {"ceil", Code::Ceil, 1}, {"floor", Code::Floor, 1}, {"sqrt", Code::Sqrt, 1}, {"sin", Code::Sin, 1},
        {"cos", Code::Cos, 1}, {"tan", Code::Tan, 1}, {"pow", Code::Pow, 2}, {"min", Code::Min, 2},
        {"max", Code::Max, 2}, {"rand", Code::Rand, 2}, {"clamp", Code::Clamp, 3}, {"as_int", Code::AsInt, 1},
        {"as_float", Code::AsFloat, 1}, {"as_bool", Code::AsBool, 1}};

    if (depth == deepest) {
        // Callers count on one value from each operand, even after an error.
        Emit(Code::Value, 0);
        return Fail("Error: The expression is nested too deeply.");
    }
    const base::Scoped inside(depth, depth + 1);
    const std::string_view token = tokenizer.Token();
    const auto constant = [this](MiniValue value) {
        tokenizer.Next();
        Emit(Code::Value, 0).value = value;
    };

    switch (tokenizer.GetKind()) {
    case MiniTokenizer::Kind::Number:
        // Too long to be read, it is beyond all numbers or next to nothing.
        return constant(base::ParseReal(token).value_or(token[0] == '0' ? 0 : HUGE_VAL));
    case MiniTokenizer::Kind::Text:
        // A lone backtick would otherwise pass as its own closing one.
        if (token.size() == 1 || token.back() != '`') {
            Emit(Code::Value, 0);
            return Fail("Error: Expected token [`], found token [].");
        }
        return constant(base::Symbol(token.substr(1, token.size() - 2)));
    case MiniTokenizer::Kind::Name:
        if (token == "true" || token == "false")
            return constant(token == "true");
        if (token == "pi")
            return constant(pi);
        if (token == "Infinity")
            return constant(HUGE_VAL);
        if (token == "NaN")
            return constant(std::numeric_limits<double>::quiet_NaN());
        // Built-in names are found before those of the context, which therefore can't replace
        // them.
        for (const Keyword& keyword : functions)
            if (keyword.name == token)
                return ParseKeyword(keyword.code, keyword.arguments);
        break;
    case MiniTokenizer::Kind::Sign:
        if (token == "(") {
            tokenizer.Next();
            ParseExpr();
            return PopToken(")");
        }
        if (token == "-" || token == "!") {
            const Mark start = Here();
            tokenizer.Next();
            // Takes a single operand, so -x * y negates x before multiplying.
            ParseValue();
            Emit(token == "-" ? Code::Negate : Code::Not, 1);
            return Fold(start);
        }
        break;
    case MiniTokenizer::Kind::End:
        break;
    }
    ParseIdentifier(); // a misplaced sign, too, is read as an unknown name
}

void MiniParser::ParseKeyword(Code function, std::uint32_t wanted)
{
    const Mark start = Here();
    tokenizer.Next();
    // Too few arguments are an error of the evaluation, not of the text: the gaps are filled with
    // steps that fail when run.
    for (std::uint32_t count = ParseParamList(wanted); count < wanted; ++count)
        Emit(Code::MissingArgument, 0);
    Emit(function, wanted);
    Fold(start);
}

void MiniParser::ParseIdentifier()
{
    const base::Symbol name(tokenizer.Token());
    tokenizer.Next();
    expr.ids.Add(name);
    if (tokenizer.Token() != "(") {
        Emit(Code::Field, 0).name = name;
        return;
    }
    std::vector<MiniValue> constants;
    const std::uint32_t count = ParseParamList(~0u, &constants);
    expr.paramListsByFuncIds[name].push_back(std::move(constants));
    MiniExpr::Step& call = Emit(Code::Call, count);
    call.name = name;
    call.count = count;
}

std::uint32_t MiniParser::ParseParamList(std::uint32_t wanted, std::vector<MiniValue>* constants)
{
    PopToken("(");
    std::uint32_t count = 0;
    for (bool more = tokenizer.Token() != ")" && error.empty(); more;) {
        const Mark start = Here();
        ParseExpr();
        if (constants) {
            // An argument is constant if folding has left a single value: f(2 * 3, x) records 6
            // and a value without type.
            const bool known = expr.code.size() == start.size + 1 && expr.code.back().code == Code::Value;
            constants->push_back(known ? expr.code.back().value : MiniValue());
        }
        if (count < wanted)
            ++count;
        else
            Return(start);
        more = tokenizer.Token() == ",";
        if (more)
            tokenizer.Next();
    }
    PopToken(")");
    return count;
}

void MiniParser::PopToken(std::string_view expected)
{
    if (tokenizer.Token() == expected)
        tokenizer.Next();
    else
        Fail(base::Concat("Error: Expected token [", expected, "], found token [", tokenizer.Token(), "]."));
}

void MiniParser::Fail(std::string message)
{
    // Later errors may just follow from the first one, so its message is kept.
    if (error.empty())
        error = std::move(message);
    tokenizer.Stop();
}

void MiniParser::Return(Mark mark)
{
    // stackSize isn't lowered, so it may be more than the remaining steps need.
    expr.code.resize(mark.size);
    height = mark.height;
}

MiniExpr::Step& MiniParser::Emit(Code code, std::uint32_t taken, std::uint32_t given)
{
    // A step removes its operands before it adds its result, so the height after each step is
    // enough to find the maximum. The returned reference holds until the next Emit.
    height = height - taken + given;
    expr.stackSize = std::max(expr.stackSize, height);
    return expr.code.emplace_back(MiniExpr::Step{code});
}

// Runs what has been made since the mark. If that needs no context, its result takes its place.
void MiniParser::Fold(Mark start)
{
    if (stack.size() < expr.stackSize)
        stack.resize(expr.stackSize * 2);
    MiniExpr::Failure failure;
    // Names, rand and failing conversions leave the steps as they are, and errors show up on
    // evaluation. Skipped steps don't matter: false && f(x) becomes false, though f and x stay in
    // ids.
    if (!MiniExpr::Run(std::span(expr.code).subspan(start.size), nullptr, stack.data(), failure))
        return;
    Return(start);
    Emit(Code::Value, 0).value = stack[0];
}

}
