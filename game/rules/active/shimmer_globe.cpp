/*
 * Draws two circles on a figure and lets their opacity flicker for as long as they are shown. Add
 * draws and attaches them, then starts a tween for each; every finished tween starts the next
 * through Shimmer, until Remove stops both.
 */
#include "game/rules/active/shimmer_globe.h"

#include "engine/core/util/utils_random.h"
#include "engine/display/shape_drawer.h"
#include "engine/foundation/safe_read.h"

namespace game
{

namespace
{

constexpr std::int32_t sections = 64;

}

ShimmerGlobe::ShimmerGlobe(const Json& details)
    : width(SafeRead::Int(details, "globe_width"_sym)),
      height(SafeRead::Int(details, "globe_height"_sym)),
      offsetY(SafeRead::Int(details, "offset_y"_sym))
{
    for (Shell* const shell : {&globe, &outline}) {
        shell->Node = New<engine::Drawable>();
        addChild(shell->Node);
    }
}

void ShimmerGlobe::Add(engine::Drawable& to)
{
    const auto radius = static_cast<float>(width);
    engine::ShapeDrawer::DrawCircle(*globe.Node, radius, radius, sections);
    engine::ShapeDrawer::DrawCircle(*outline.Node, radius, 2, sections);
    globe.Node->SetAlpha(0.5f);
    to.addChild(this);
    SetY(static_cast<float>(offsetY));
    for (Shell* const shell : {&globe, &outline}) {
        // A width of 0 gives a scale of 0 instead of a division by zero.
        shell->Node->SetScaleY(static_cast<float>(width > 0 ? height / width : 0)); // a whole number
        Shimmer(*shell);
    }
}

void ShimmerGlobe::Remove()
{
    RemoveFromParent();
    globe.Tween.Stop();
    outline.Tween.Stop();
}

void ShimmerGlobe::Shimmer(Shell& shell)
{
    // Starting from the present alpha avoids a jump between one tween and the next. Each shell
    // draws its own random values, so the two flicker independently.
    shell.Tween.Init(Bind<&engine::Drawable::SetAlpha>(shell.Node.Get()), engine::SimpleTween::EaseLinear,
        shell.Node->Alpha(), engine::Utils::RandomFloatInRange(0.05f, 0.5f),
        engine::Utils::RandomFloatInRange(0.05f, 0.5f));
    shell.Tween.OnFinish = Bind(this, [this, &shell] { Shimmer(shell); });
}

}
