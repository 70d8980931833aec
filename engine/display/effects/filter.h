#pragma once

#include "engine/display/node/drawable.h"
#include "platform/graphics/picture.h"

namespace engine
{

// A change to the pixels of a picture, for small pictures that are made once and then shown like any graphic.
class Filter : public base::Object
{
public:
    virtual std::string GetName() const = 0; // with its settings: equal names give equal pictures
    virtual std::int32_t GetAddedWidth() const { return 0; } // what it needs around the picture, both sides together
    virtual std::int32_t GetAddedHeight() const { return 0; }
    virtual void ApplyFilter(platform::Picture& picture) const = 0;

    // The name of a graphic that shows the node through the filters. It is made when no such graphic exists yet: a node
    // of the same graphic, scale and `baseName` gives the same one, even if it has changed since.
    static std::string ApplyFiltersAndCache(
        Drawable& node, std::span<const base::Ref<Filter>> filters, std::string_view baseName = {});
};

// Turns a part of a node into a graphic.
class CacheHelper
{
public:
    // As above. `rectangle` is in the node's own pixels; (0, 0) of the graphic is its corner, or the node's own with
    // `maintainCenterpoint`.
    static std::string Cache(
        Drawable& node, const base::Rect& rectangle, std::string_view baseName = {}, bool maintainCenterpoint = false);
};

}
