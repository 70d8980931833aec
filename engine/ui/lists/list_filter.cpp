/*
 * Draws a titled box and lines up controls along its lower edge. SetBoxSize has to come before
 * PlaceControls, which reads the background's height.
 */
#include "engine/ui/lists/list_filter.h"

#include "engine/ui/kit.h"

namespace engine
{

static constexpr float edge = 5;

ListFilter::ListFilter() : background(AddPanel(*this, "ContainerBox2")), title(AddLabel(*this, "", "Verdana9"))
{
    title->SetPosition({edge, 1});
    IsGamepadTraversible = true;
}

void ListFilter::SetTitle(std::string_view text)
{
    ChangeText(*title, text);
}

void ListFilter::SetBoxSize(std::int32_t width, std::int32_t height)
{
    background->SetWidth(float(width));
    background->SetHeight(float(height));
}

void ListFilter::PlaceControls(std::initializer_list<Drawable*> controls)
{
    float x = edge;
    for (Drawable* control : controls) {
        // Needs the control's final size: widths of 60 and 40 give x 5 and 70.
        control->SetPosition({x, background->Height() - control->Height() - edge});
        x += control->Width() + edge;
    }
}

}
