#pragma once

#include "engine/display/node/drawable.h"
#include "engine/names.h"

namespace engine
{

// A line of an open DropdownBox.
class DropdownRow : public Drawable
{
public:
    DropdownRow();
    void Init(std::int32_t index, std::string_view text); // lay it out then
    void Layout(float width, float height);
    void SetLook(bool isChosen, bool isMarked);
    Callback<void(std::int32_t)> OnClick;
    Callback<void(std::int32_t)> OnEnter;

private:
    void Clicked() { OnClick(index); }
    void Entered() { OnEnter(index); }

    Ref<Drawable> background;
    Ref<Drawable> label;
    std::string text; // the label may show less of it
    Ref<Drawable> tick;
    std::int32_t index = -1;
};

}
