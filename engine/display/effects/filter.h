#pragma once

#include "engine/display/node/drawable.h"
#include "platform/graphics/picture.h"

namespace engine
{

// Processes the pixels of small pictures that are made once and shown as graphics.
class Filter : public base::Object
{
public:
    virtual std::string GetName() const = 0; // includes its settings, since equal names share a picture
    virtual std::int32_t GetAddedWidth() const { return 0; } // extra width needed, both sides together
    virtual std::int32_t GetAddedHeight() const { return 0; }
    virtual void ApplyFilter(platform::Picture& picture) const = 0;

    // Returns the name of a graphic that shows the node through the filters. The graphic is created once per graphic,
    // scale and `baseName`: later changes of the node have no effect.
    static std::string ApplyFiltersAndCache(
        Drawable& node, std::span<const base::Ref<Filter>> filters, std::string_view baseName = {});
};

// Turns a part of a node into a graphic.
class CacheHelper
{
public:
    // `rectangle` is in the node's pixels. The graphic's origin is its corner, or the node's with
    // `maintainCenterpoint`.
    static std::string Cache(
        Drawable& node, const base::Rect& rectangle, std::string_view baseName = {}, bool maintainCenterpoint = false);
};

}
