#pragma once

#include "game/app/forward.h"
#include "game/names.h"

namespace game
{

// A condition for a patron or one of his offers. Most conditions are known to the server only.
class Requirement : public base::Object
{
public:
    explicit Requirement(const Json&);

    bool Met() const;
    void SetOverrideRequirement(std::optional<bool> to) { verdict = to; } // the server's
    std::string TotalString(QuellaneGameInstance*) const; // all that is needed
    std::string NeedString() const; // what is still missing; empty for most
    bool IsQA() const { return condition == "is_qa"_sym; } // not shown

private:
    Symbol condition;
    std::int32_t campaignID;
    std::int32_t adventureID;
    std::int32_t patronID;
    double count;
    double levels;
    double influence;
    double amount;
    std::optional<bool> verdict;
};

}
