#pragma once

#include "game/names.h"

namespace game
{

class AdminCacheShopDisplay : public base::Object
{
public:
    static void Show();
};

}
