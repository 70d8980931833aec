#pragma once

#include "game/names.h"

namespace game
{

class Stat : public base::Object
{
public:
    explicit Stat(const Json&);
    std::string Label;
    double Value = 0;
    std::string String() const;
};

}
