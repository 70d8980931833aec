#pragma once

#include "engine/display/node/display_tree.h"
#include "engine/names.h"

namespace engine
{

// ButtonScrollable<T>.
template <class T>
class ButtonScrollable : public Drawable
{
public:
    void Init(std::vector<T>, std::int32_t firstIndex, bool loop, std::string_view font, Callback<void()> onChange,
        Callback<std::string(const T&)> toText);
    void Layout(std::int32_t width, std::int32_t height);
    T CurrentlySelectedValue;
};

}
