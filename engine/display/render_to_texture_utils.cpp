#include "engine/display/render_to_texture_utils.h"

#include "engine/display/effects/filter_colorize.h"
#include "engine/display/ortho_camera.h"
#include "engine/display/sprite/inherited_property.h"
#include "engine/display/sprite/simple_sprite.h"
#include "engine/foundation/engine_settings.h"
#include "platform/graphics/graphics.h"

namespace engine
{

using base::New;
using base::Rect;
using base::Ref;
using platform::Texture2D;

namespace
{

const Rect wholeTexture{0, 1, 1, 1};

// Restores scale and position at the end of the scope.
class Placed
{
public:
    explicit Placed(Drawable& node)
        : node(node),
          scaleX(node.ScaleX()),
          scaleY(node.ScaleY()),
          position(node.Position())
    {
    }
    Placed(const Placed&) = delete;
    ~Placed()
    {
        node.SetScaleX(scaleX);
        node.SetScaleY(scaleY);
        node.SetXYUnrounded(position.x, position.y);
    }

private:
    Drawable& node;
    float scaleX;
    float scaleY;
    base::Vector2 position;
};

}

Ref<Texture2D> RenderToTextureUtils::RenderToTexture(Drawable& node, std::int32_t width, std::int32_t height)
{
    OrthoCamera* camera = EngineSettings::Instance().Default2DCamera;
    Drawable* root = Drawable::Root();
    if (!camera || !root)
        return New<Texture2D>(std::max(width, 1), std::max(height, 1));
    const Ref<Drawable> held = &node, parent = node.Parent();
    const std::int32_t place = parent ? parent->getChildIndex(&node) : -1;
    auto& layer = node.Inherited().Layer;
    const std::optional<std::int32_t> own = layer.ManuallySet() ? std::optional(layer.Value()) : std::nullopt;

    node.SetLayer(OrthoCamera::RenderToTextureLayer);
    root->addChildAt(&node, 0);
    Drawable::UpdateTransformsForCache();
    auto texture = camera->RenderToTexture(1u << OrthoCamera::RenderToTextureLayer, width, height);

    node.RemoveFromParent();
    if (own)
        node.SetLayer(*own);
    else
        layer.Clear();
    if (place >= 0)
        parent->addChildAt(&node, place);
    else if (parent)
        parent->addChild(&node); // the parent sorts its children itself
    return texture;
}

Ref<Texture2D> RenderToTextureUtils::RenderToTextureScaled(Drawable& node, float scale)
{
    const Placed placed(node);
    node.SetScale(scale);
    const Rect bounds = node.GetScaledBounds();
    node.SetXYUnrounded(-bounds.x, -bounds.y);
    return RenderToTexture(node, std::max(std::int32_t(bounds.width), 1), std::max(std::int32_t(bounds.height), 1));
}

Ref<Texture2D> RenderToTextureUtils::RenderToTextureScaled(Drawable& node, std::int32_t width, std::int32_t height)
{
    const Placed placed(node);
    const Rect bounds = node.GetBounds();
    const float scale
        = std::min(float(width) / std::max(bounds.width, 1.f), float(height) / std::max(bounds.height, 1.f));
    node.SetScale(scale);
    node.SetPosition({(float(width) - scale * bounds.width) / 2 - scale * bounds.x,
        (float(height) - scale * bounds.height) / 2 - scale * bounds.y}); // rounded to whole pixels for sharpness
    return RenderToTexture(node, width, height);
}

Ref<Drawable> RenderToTextureUtils::GetCropGraphic(Drawable& node, const Rect& rectangle)
{
    const Ref<Texture2D> texture = RenderToTexture(node, std::int32_t(rectangle.width), std::int32_t(rectangle.height));
    const base::Vector2 size{float(texture->Width()), float(texture->Height())};
    const Rect bounds = node.GetScaledBounds();
    auto crop = New<Drawable>();
    crop->Sprite().SetSimpleBox({bounds.x / std::max(bounds.width, 1.f) * size.x,
                                    bounds.y / std::max(bounds.height, 1.f) * size.y, size.x, size.y},
        texture, wholeTexture);
    return crop;
}

Ref<Drawable> RenderToTextureUtils::GetBlurredBackground(
    Drawable& node, std::int32_t strength, const Margins& margins, bool zeroCenter)
{
    Ref<Texture2D> texture;
    base::Vector2 corner;
    {
        const Placed placed(node);
        const Rect bounds = node.GetScaledBounds();
        corner = {margins.left - bounds.x, margins.top - bounds.y};
        node.SetXYUnrounded(corner.x, corner.y);
        texture = RenderToTexture(node, std::max(std::int32_t(bounds.width + margins.left + margins.right), 1),
            std::max(std::int32_t(bounds.height + margins.top + margins.bottom), 1));
    }
    platform::Picture picture = texture->GetPicture();
    New<FilterColorize>()->ApplyFilter(picture);
    platform::Graphics::Blur(picture, strength);
    texture->SetPicture(std::move(picture));

    const auto glow = New<Drawable>();
    glow->SetAdditive(true);
    const base::Vector2 place = zeroCenter ? base::Vector2() : base::Vector2{-corner.x, -corner.y};
    glow->Sprite().SetSimpleBox(
        {place.x, place.y, float(texture->Width()), float(texture->Height())}, texture, wholeTexture);
    auto container = New<Drawable>();
    container->addChild(glow);
    return container;
}

Ref<Drawable> RenderToTextureUtils::GetBlurredBackgroundRect(
    Drawable& node, const Rect& screen, std::int32_t strength, bool zeroCenter)
{
    const Rect shown = node.ScreenBounds();
    return GetBlurredBackground(node, strength,
        {std::trunc(shown.x - screen.x), std::trunc(shown.y - screen.y),
            std::trunc(screen.x + screen.width - shown.x - shown.width),
            std::trunc(screen.y + screen.height - shown.y - shown.height)},
        zeroCenter);
}

}
