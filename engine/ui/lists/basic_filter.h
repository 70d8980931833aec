#pragma once

#include "engine/display/effects/filter.h"
#include "engine/names.h"
#include "engine/ui/lists/dropdown_box.h"

namespace engine
{

template <class T>
class BasicFilter : public Filter
{
public:
    void Init(std::string_view title, DropdownDataSource<T>, std::int32_t width, std::int32_t height,
        Callback<void(const T&)> onSelection);
};

}
