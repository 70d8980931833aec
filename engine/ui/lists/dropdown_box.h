#pragma once

#include "engine/names.h"
#include "engine/ui/widgets/base_ui_control.h"

namespace engine
{

template <class T>
struct DropdownDataSource {
    std::vector<T> Data;
    Callback<std::string(const T&)> Transformer;
};

template <class T>
class DropdownBox;

template <class T>
class DropdownBox : public BaseUIControl<DropdownBox<T>>
{
public:
    // Shows the first item, selects none.
    void Init(DropdownDataSource<T>, std::int32_t width, std::int32_t height);
    const T& SelectedItem() const; // outlives Clear and Init
    void SetSelectedItem(const T&); // always tells
    Event<void(const T&)> OnItemSelected;
};

}
