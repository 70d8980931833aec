#pragma once

#include "game/battle/heroes/forward.h"
#include "game/names.h"

namespace game
{

class SaveThrowInfo : public base::Object
{
public:
    explicit SaveThrowInfo(const Json& data = {});
    void Init(const Json&);
    bool DoSaveThrow(Hero*); // true: resisted; escorts and none never do
};

}
