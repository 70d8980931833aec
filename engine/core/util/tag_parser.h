#pragma once

#include "base/dictionary.h"
#include "base/symbol.h"

namespace engine
{

// A compiled condition on tags: "melee^!(undead|boss)". ^ is and, | is or, ! is not. ^ and | have equal precedence:
// a|b^c is (a|b)^c.
class TagExpression
{
public:
    TagExpression() = default;
    explicit TagExpression(std::string_view text);

    // Returns `fallback` if the text is empty or invalid.
    bool Parse(const base::Set<base::Symbol>& trueTags, bool fallback) const;
    bool IsValid() const { return !steps.empty(); }

private:
    friend class TagCompiler;

    // A step of the evaluation, which uses a stack.
    struct Step {
        char op; // 0 for a tag
        base::Symbol tag;
    };
    std::vector<Step> steps;
};

namespace TagParser
{

// For conditions that are evaluated only once.
bool Parse(std::string_view tagExpression, const base::Set<base::Symbol>& trueTags, bool fallback);
// Describes the condition to players: "(melee or ranged) and non-undead".
std::string Describe(std::string_view tagExpression);

}

}
