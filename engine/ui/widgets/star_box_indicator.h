#pragma once

#include "engine/display/node/drawable.h"
#include "engine/names.h"

namespace engine
{

// A small box with a text and an arrow below it that points at something.
class StarBoxIndicator : public Drawable
{
public:
    StarBoxIndicator();
    void Init(std::string_view words, Callback<void()> onClick, std::optional<std::int32_t> width = {},
        std::optional<std::int32_t> height = {});
    void SetIndicatorText(std::string_view words);
    void Layout(std::int32_t width, std::int32_t height); // larger if the text needs it

private:
    void Clicked() { OnClick(); }

    Callback<void()> OnClick;
    Ref<Drawable> background;
    Ref<Drawable> arrow;
    Ref<Drawable> text;
};

}
