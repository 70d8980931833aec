#pragma once

#include "game/names.h"
#include "game/widgets/chest_item.h"

namespace game
{

class ChestChest : public ChestItem
{
public:
    void Init(std::int32_t chestTypeID);
};

}
