#pragma once

#include "game/battle/forward.h"
#include "game/names.h"

namespace game
{

class LootDebug : public base::Object
{
public:
    static void Show(OstvarsGameController& controller, std::int32_t heroID);
};

}
