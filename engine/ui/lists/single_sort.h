#pragma once

#include "engine/names.h"
#include "engine/ui/forward.h"
#include "engine/ui/gamepad/i_gamepad_element.h"
#include "engine/ui/lists/filter_display_item.h"

namespace engine
{

class SingleSort : public FilterDisplayItem, public IGamepadElement
{
public:
    SingleSort(const SortKeys&, Callback<void(TitledFilterSortItem*)> onSort);
    void Layout(std::int32_t width, std::int32_t height = 0) override;
};

}
