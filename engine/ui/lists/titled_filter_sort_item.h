#pragma once

#include "engine/names.h"
#include "engine/ui/lists/titled_filter_item.h"

namespace engine
{

class TitledFilterSortItem : public TitledFilterItem
{
public:
    // The direction.
    bool Selected() const;
    void SetSelected(bool to);
    bool ConsoleButtonActivated = false;
    void SortClicked();
};

}
