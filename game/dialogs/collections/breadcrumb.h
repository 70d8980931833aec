#pragma once

#include "engine/display/node/drawable.h"
#include "game/names.h"

namespace game
{

// The path to the open page of the collections. A click on a name leads back there.
class Breadcrumb : public engine::Drawable
{
public:
    void Push(std::string_view name, Callback<void()> open); // one that is there cuts the path, and keeps its action
    void GoBack(); // opens the one before; not from the first one
    void Clear();
    std::int32_t Depth() const { return std::int32_t(crumbs.size()); }
    void Layout(float maxWidth);
    float Width() const override { return size.x; }
    float Height() const override { return size.y; }

private:
    class Crumb;

    void Cut(std::size_t length);

    std::vector<Ref<Crumb>> crumbs;
    Vector2 size;
};

}
