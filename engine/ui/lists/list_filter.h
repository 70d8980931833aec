#pragma once

#include "engine/display/node/drawable.h"
#include "engine/names.h"

namespace engine
{

// A titled box for the controls that filter a list.
class ListFilter : public Drawable
{
public:
    virtual void Clear() = 0;

protected:
    ListFilter();
    void SetTitle(std::string_view text);
    void SetBoxSize(std::int32_t width, std::int32_t height);
    // Side by side at the lower edge.
    void PlaceControls(std::initializer_list<Drawable*> controls);

private:
    Ref<Drawable> background;
    Ref<Drawable> title;
};

}
