/*
 * Draws a node into a texture once and registers it as a graphic under a generated name. That name
 * is the cache key: both public functions build it first and return at once if the graphic exists.
 * Otherwise MakeGraphic moves the node into the picture, draws it, runs the filters over the
 * pixels and adds the result to GraphicFactory.
 */
#include "engine/display/effects/filter.h"

#include "base/log.h"
#include "base/text.h"
#include "engine/display/graphic_factory.h"
#include "engine/display/render_to_texture_utils.h"

namespace engine
{

using base::Concat;
using base::Rect;

namespace
{

std::string GeneratedName(std::string_view prefix, const Drawable& node, std::string_view baseName)
{
    // A node without a graphic adds only its scale here, so `baseName` has to tell such nodes
    // apart.
    const GraphicDef* graphic = node.Graphic();
    return Concat(prefix, graphic ? Concat(graphic->Name(), graphic->ID) : "", baseName, "SX", node.ScaleX(), "SY",
        node.ScaleY());
}

// `corner`: position of the node's origin in the picture.
std::string MakeGraphic(const std::string& name, Drawable& node, base::Vector2 corner, std::int32_t width,
    std::int32_t height, base::Vector2 center, std::span<const base::Ref<Filter>> filters = {})
{
    // The node is moved only for the drawing and must get its exact position back, hence the
    // unrounded setter.
    const base::Vector2 before = node.Position();
    node.SetXYUnrounded(corner.x, corner.y);
    const auto texture = RenderToTextureUtils::RenderToTexture(node, std::max(width, 1), std::max(height, 1));
    node.SetXYUnrounded(before.x, before.y);
    if (!filters.empty()) {
        platform::Picture picture = texture->GetPicture();
        for (const auto& filter : filters)
            filter->ApplyFilter(picture);
        texture->SetPicture(std::move(picture));
    }

    GraphicFactory::Instance().AddPicture(name, texture, center);
    base::Log::Info(Concat("Graphic generated ", name));
    return name;
}

}

std::string Filter::ApplyFiltersAndCache(
    Drawable& node, std::span<const base::Ref<Filter>> filters, std::string_view baseName)
{
    std::string name = GeneratedName("FilterGenerated", node, baseName);
    std::int32_t addedWidth = 0, addedHeight = 0;
    for (const auto& filter : filters) {
        // Filters run in list order, so the same filters in another order make another name and
        // another picture.
        name += "_" + filter->GetName();
        addedWidth += filter->GetAddedWidth();
        addedHeight += filter->GetAddedHeight();
    }
    if (GraphicFactory::Instance().HasGraphicDefByName(name))
        return name;
    const Rect bounds = node.GetScaledBounds();
    // Half of the added size goes to the left and top. With bounds.x -10 and 8 added pixels the
    // origin lies at 14, so the node's left edge is at 4.
    const base::Vector2 corner{float(addedWidth / 2) - bounds.x, float(addedHeight / 2) - bounds.y};
    return MakeGraphic(name, node, corner, std::int32_t(bounds.width) + addedWidth,
        std::int32_t(bounds.height) + addedHeight, corner, filters);
}

std::string CacheHelper::Cache(
    Drawable& node, const Rect& rectangle, std::string_view baseName, bool maintainCenterpoint)
{
    const std::string name = GeneratedName("Cached", node, baseName);
    if (GraphicFactory::Instance().HasGraphicDefByName(name))
        return name;
    const base::Vector2 corner{-rectangle.x, -rectangle.y};
    return MakeGraphic(name, node, corner, std::int32_t(rectangle.width), std::int32_t(rectangle.height),
        maintainCenterpoint ? corner : base::Vector2());
}

}
