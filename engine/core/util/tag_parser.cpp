/*
 * Compiles conditions on tags into steps for a small stack machine, runs them against a set of
 * tags, and turns conditions into words. Both visitors are driven by the same parser and
 * operators, so they accept the same grammar. Neither overrides Call, whose default result is the
 * error value of both, so a function call makes a condition invalid.
 */
#include "engine/core/util/tag_parser.h"

#include "base/text.h"
#include "engine/core/text_defines.h"
#include "engine/core/util/parser.h"
#include "engine/core/util/utils_text.h"

namespace engine
{

namespace
{

const ParseParams& Params()
{
    static const ParseParams params("^|", "!");
    return params;
}

// The stack of results is stored in the bits of a number.
constexpr int mostAnswers = 64;

// Describes an expression in words; nothing on errors.
class DescribeVisitor : public TagVisitor<std::optional<std::string>, std::string>
{
    using Text = std::optional<std::string>;

public:
    Text Evaluate(std::string_view tag) override
    {
        const TextDefines& texts = TextDefines::Instance();
        // A text defined under the tag's own name wins over one with the prefix; without either,
        // the tag itself is reformatted.
        for (const std::string& key : {std::string(tag), base::Concat("tag_", tag)})
            if (const std::string* text = texts.FindTextDefine(base::Symbol(key)))
                return *text;
        return Utils::ToCamelCase(tag);
    }
    Text Error() override { return {}; }
    bool IsError(const Text& value) override { return !value; }
    // Both values are set, because the parser stops at an error before it combines anything.
    Text CombineInternal(char op, Text a, Text b) override { return *a + (op == '|' ? " or " : " and ") + *b; }
    Text UnaryInternal(char, Text value) override { return "non-" + *value; }
    std::string GetFinalValue(Text value) override { return value.value_or("some"); }
    Text SubExpression(Text value) override { return "(" + value.value_or("") + ")"; }
};

}

// Records the steps in evaluation order. The value of a part is the height of the stack after it.
class TagCompiler : public TagVisitor<bool, bool>
{
public:
    explicit TagCompiler(std::vector<TagExpression::Step>& steps) : steps(steps) { }

    bool Evaluate(std::string_view tag) override
    {
        steps.push_back({0, base::Symbol(tag)});
        // More than 64 open answers would push the oldest bit out of the number, so this counts as
        // an error. Brackets on the right side raise the height: a|(b|(c|d)) needs four.
        return ++waiting <= mostAnswers;
    }
    bool Error() override { return false; }
    bool IsError(const bool& fine) override { return !fine; }
    bool CombineInternal(char op, bool, bool) override
    {
        // Both operands have already recorded their steps, so the operator follows them: a|b^c
        // becomes a b | c ^. It replaces two answers with one.
        steps.push_back({op, {}});
        --waiting;
        return true;
    }
    bool UnaryInternal(char op, bool) override
    {
        steps.push_back({op, {}});
        return true;
    }
    bool GetFinalValue(bool fine) override { return fine; }

private:
    std::vector<TagExpression::Step>& steps;
    int waiting = 0;
};

TagExpression::TagExpression(std::string_view text)
{
    TagCompiler compiler(steps);
    // An error can occur after some steps were recorded. They are dropped, since an empty list is
    // what marks an invalid condition.
    if (!Parser::VisitWith(Params(), text, compiler))
        steps.clear();
}

bool TagExpression::Parse(const base::Set<base::Symbol>& trueTags, bool fallback) const
{
    if (steps.empty())
        return fallback;
    // Each tag shifts its answer in, and a binary operator shifts one out while merging the lowest
    // two bits. With a true and b false the bits are 10: | gives 1 and ^ gives 0. Setting all bits
    // but the lowest in the mask for ^ keeps the answers further up unchanged.
    std::uint64_t answers = 0; // the top of the stack is the lowest bit
    for (const Step& step : steps) {
        if (step.op == 0)
            answers = answers << 1 | trueTags.Contains(step.tag);
        else if (step.op == '!')
            answers ^= 1;
        else if (step.op == '|')
            answers = answers >> 1 | (answers & 1);
        else
            answers = answers >> 1 & (answers | ~std::uint64_t(1));
    }
    return answers & 1;
}

bool TagParser::Parse(std::string_view tagExpression, const base::Set<base::Symbol>& trueTags, bool fallback)
{
    return TagExpression(tagExpression).Parse(trueTags, fallback);
}

std::string TagParser::Describe(std::string_view tagExpression)
{
    DescribeVisitor visitor;
    return Parser::VisitWith(Params(), tagExpression, visitor);
}

}
