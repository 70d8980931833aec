/*
 * Flashes a node with two additive copies of its graphic, blurred and colorized, one of which is
 * also tinted. A FlashCurve sets the alpha of both through ShowAlpha and reports its end through
 * OnFinish. Init must come before Go, because it loads the graphics and sets the duration.
 */
#include "engine/display/effect_generic_flash.h"

#include "engine/display/effects/filter_blur.h"
#include "engine/display/effects/filter_colorize.h"

namespace engine
{

EffectGenericFlash::EffectGenericFlash()
{
    for (Drawable* glow : {flashGraphic.Get(), flashColorGraphic.Get()}) {
        glow->SetAdditive(true);
        addChild(glow);
    }
    curve.SetTime(0);
    curve.OnAlpha = base::Bind<&EffectGenericFlash::ShowAlpha>(this);
    curve.OnFinish = base::Bind<&EffectGenericFlash::Finished>(this);
}

void EffectGenericFlash::Init(Drawable& drawable, float flashTime, const base::Color& color)
{
    curve.SetTime(flashTime);
    const auto blur = base::New<FilterBlur>();
    blur->Init(15, 1);
    const base::Ref<Filter> filters[] = {blur, base::New<FilterColorize>()};
    // Filtered once for both copies, which differ just in their tint.
    const std::string glow = Filter::ApplyFiltersAndCache(drawable, filters);
    flashGraphic->LoadFromGraphicName(glow);
    flashColorGraphic->LoadFromGraphicName(glow);
    flashColorGraphic->SetTint(color);
    ShowAlpha(0);
}

void EffectGenericFlash::ShowAlpha(float alpha)
{
    flashGraphic->SetAlpha(alpha);
    flashColorGraphic->SetAlpha(alpha);
}

}
