#pragma once

#include "game/names.h"

namespace game
{

// The state of something that is counted up to a goal.
class Progress : public base::Object
{
public:
    explicit Progress(const Json&);

    std::string ID;
    std::string Label;
    float Percent; // 1 is all
    std::int32_t Goal;
    std::int32_t Count() const { return count; }
    void SetCount(std::int32_t); // updates the percentage

private:
    std::int32_t count;
};

}
