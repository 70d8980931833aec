#pragma once

#include "engine/names.h"
#include "engine/ui/forward.h"
#include "engine/ui/gamepad/i_gamepad_element.h"
#include "engine/ui/gamepad/i_gamepad_element_owner.h"
#include "engine/ui/lists/filter_display_item.h"

namespace engine
{

class FilterPanel : public FilterDisplayItem, public IGamepadElementOwner, public IGamepadElement
{
public:
    FilterPanel(const FilterGroups&, const SortKeys&, Callback<void(TitledFilterItem*)> onFilter,
        Callback<void(TitledFilterSortItem*)> onSort);
    void Expand();
    void Collapse();
    void Toggle();
    bool Expanded() const;
    bool ConsoleButtonActivated = false;
    void Layout(std::int32_t width, std::int32_t height = 0) override;
};

}
