#pragma once

#include "game/names.h"

namespace game
{

class IConsoleShopPanel : public base::Interface
{
public:
    virtual void SetShopCategory(Symbol category) = 0;
    virtual void ShowItem(std::string_view itemKey, Callback<void()> purchased) = 0;
    virtual void SelectItem(std::string_view itemKey) = 0; // in its category, as soon as the shop has loaded
};

}
