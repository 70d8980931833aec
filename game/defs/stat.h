#pragma once

#include "game/names.h"

namespace game
{

// A number with its label.
class Stat : public base::Object
{
public:
    explicit Stat(const Json&);

    std::string Label;
    double Value;
    std::string String() const;
};

}
