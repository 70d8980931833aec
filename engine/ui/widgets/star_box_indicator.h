#pragma once

#include "engine/display/node/display_tree.h"
#include "engine/names.h"

namespace engine
{

class StarBoxIndicator : public Drawable
{
public:
    void Init(std::string_view, Callback<void()> onClick, std::optional<std::int32_t> width = {},
        std::optional<std::int32_t> height = {});
    void SetIndicatorText(std::string_view);
    void Layout(std::int32_t width, std::int32_t height);
};

}
