#pragma once

#include "game/app/forward.h"
#include "game/names.h"

namespace game
{

class Requirement : public base::Object
{
public:
    explicit Requirement(const Json&);
    bool Met() const;
    void SetOverrideRequirement(std::optional<bool>); // the server's verdict wins
    std::string TotalString(QuellaneGameInstance*);
    std::string NeedString() const;
    bool IsQA() const; // not shown
};

}
