#pragma once

#include "base/dictionary.h"
#include "base/symbol.h"

namespace engine
{

// A condition on tags, ready to be asked often: "melee^!(undead|boss)". ^ is and, | is or, ! is not; ^ and | have the
// same rank, so that a|b^c is (a|b)^c.
class TagExpression
{
public:
    TagExpression() = default;
    explicit TagExpression(std::string_view text);

    // `fallback` when the text is no condition; the empty one is none.
    bool Parse(const base::Set<base::Symbol>& trueTags, bool fallback) const;
    bool IsValid() const { return !steps.empty(); }

private:
    friend class TagCompiler;

    // Each tag puts an answer on a stack, each operator takes its operands from there.
    struct Step {
        char op; // a tag's is 0
        base::Symbol tag;
    };
    std::vector<Step> steps;
};

namespace TagParser
{

// For a condition that is asked once.
bool Parse(std::string_view tagExpression, const base::Set<base::Symbol>& trueTags, bool fallback);
// In the player's words: "(melee or ranged) and non-undead".
std::string Describe(std::string_view tagExpression);

}

}
