#pragma once

#include "engine/names.h"
#include "engine/ui/forward.h"
#include "engine/ui/gamepad/i_gamepad_element.h"
#include "engine/ui/lists/filter_display_item.h"

namespace engine
{

class SingleFilter : public FilterDisplayItem, public IGamepadElement
{
public:
    SingleFilter(std::vector<Symbol>, Callback<void(TitledFilterItem*)> onFilter);
    void Layout(std::int32_t width, std::int32_t height = 0) override;
};

}
