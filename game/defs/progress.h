#pragma once

#include "game/names.h"

namespace game
{

class Progress : public base::Object
{
public:
    explicit Progress(const Json&);
    std::string ID;
    std::string Label;
    float Percent = 0; // 0 to 1
    std::int32_t Goal = 0;
    std::int32_t Count() const;
    void SetCount(std::int32_t);
};

}
