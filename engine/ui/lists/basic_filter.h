/*
 * Wraps one dropdown in a titled filter: Init fills it and stores a callback, and each selection
 * in the dropdown is passed on to that callback until Clear drops it.
 */
#pragma once

#include "engine/ui/lists/dropdown_box.h"
#include "engine/ui/lists/list_filter.h"

namespace engine
{

// Tells which of several things was chosen.
template <class T>
class BasicFilter : public ListFilter
{
public:
    BasicFilter() : choices(New<DropdownBox<T>>())
    {
        addChild(choices);
        // Bound once here and not in Init, so that filling the filter again doesn't add a second
        // handler.
        choices->OnItemSelected.Add(Bind<&BasicFilter::Chosen>(this));
    }

    void Init(std::string_view title, DropdownDataSource<T> source, std::int32_t width, std::int32_t height,
        Callback<void(const T&)> onSelection)
    {
        SetTitle(title);
        SetBoxSize(width, height);
        choices->Init(std::move(source), width - 10, height - 20);
        PlaceControls({choices});
        tell = std::move(onSelection);
    }
    void Clear() override
    {
        SetTitle("");
        choices->Clear();
        tell = nullptr;
    }

private:
    void Chosen(const T& item) { tell(item); }

    Ref<DropdownBox<T>> choices;
    Callback<void(const T&)> tell;
};

}
