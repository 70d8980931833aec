#pragma once

#include "game/battle/heroes/forward.h"
#include "game/names.h"

namespace game
{

// The chance of a hero to resist something, by one of his stats.
class SaveThrowInfo : public base::Object
{
public:
    explicit SaveThrowInfo(const Json& data = {});
    void Init(const Json&);
    bool DoSaveThrow(Hero*); // true: resisted; escorts and none never do

private:
    struct Step {
        std::int32_t upTo; // of the stat
        float chance; // in percent
    };

    Symbol stat;
    std::string saveText;
    std::vector<Step> steps;
};

}
