/*
 * Holds how a node looks, from visibility and alpha to colour and masks, mostly as inherited
 * properties that the setters write. MatchColor and MatchMask later pass changed properties on to
 * the sprite and text and reset their change flags. Alpha takes one of two routes: the inherited
 * property, or, when flattened, a tint effect that fades the node as one picture. The second route
 * falls back to the first while the effect can't be attached.
 */
#include "engine/display/drawable_settings.h"
#include "engine/display/effects/live_effect_set.h"
#include "engine/display/effects/stock_effects.h"
#include "engine/display/node/drawable.h"
#include "engine/display/sprite/inherited_property.h"
#include "engine/display/sprite/simple_sprite.h"
#include "engine/display/text/tmp_text.h"
#include "engine/foundation/engine_settings.h"

namespace engine
{

bool Drawable::Visible() const
{
    return visible;
}

void Drawable::SetVisible(bool to)
{
    visible = to;
    UpdateSceneObjectActive();
}

float Drawable::Alpha() const
{
    // Two independent factors, so a temporary fade needn't overwrite the base: 0.5 and 0.5 show as
    // 0.25.
    return baseAlpha * alphaMultiplier;
}

void Drawable::SetAlpha(float to)
{
    SetBaseAlpha(to);
}

float Drawable::BaseAlpha() const
{
    return baseAlpha;
}

void Drawable::SetBaseAlpha(float to)
{
    // Clamped before the comparison, so setting 1.5 on a node already at 1 changes nothing.
    to = std::clamp(to, 0.f, 1.f);
    if (std::exchange(baseAlpha, to) != to)
        ApplyAlpha();
}

float Drawable::AlphaMultiplier() const
{
    return alphaMultiplier;
}

void Drawable::SetAlphaMultiplier(float to)
{
    to = std::clamp(to, 0.f, 1.f);
    if (std::exchange(alphaMultiplier, to) != to)
        ApplyAlpha();
}

void Drawable::ApplyAlpha()
{
    // The product may stay the same although a factor changed, as when the base is 0; then nothing
    // is applied and no callback is raised.
    const float now = Alpha();
    if (flattenedAlpha) {
        if (flattenedAlphaEffect->Tint.a == now)
            return;
        FadeAsOne(now, NumLiveEffects());
    } else {
        if (inherited->Alpha.Value() == now)
            return;
        inherited->Alpha.SetValue(now);
    }
    OnAlphaChanged(now);
}

// Invisible nodes have no effects, so their parts fade separately; FadeAsOneAgain corrects that.
void Drawable::FadeAsOne(float to, std::int32_t effectIndex)
{
    // Stored even if the effect ends up unattached, since ApplyAlpha compares against it.
    flattenedAlphaEffect->Tint.a = to;
    if (to < 1)
        AddLiveEffect(flattenedAlphaEffect, effectIndex);
    else
        RemoveLiveEffect(flattenedAlphaEffect);
    // A different target means that the effect couldn't be attached, so the property carries the
    // fade. Otherwise the property is cleared, or the fade would count twice.
    if (to < 1 && flattenedAlphaEffect->Target() != this)
        inherited->Alpha.SetValue(to);
    else
        inherited->Alpha.Clear();
}

void Drawable::FadeAsOneAgain()
{
    // A property still set by hand is the trace of that fallback. FadeAsOne needs
    // flattenedAlphaEffect, so SetFlattenedAlpha(true) must have come first.
    if (inherited->Alpha.ManuallySet() && !settings->FastRenderMode)
        FadeAsOne(inherited->Alpha.Value(), 0);
}

bool Drawable::FlattenedAlpha() const
{
    return flattenedAlpha;
}

void Drawable::SetFlattenedAlpha(bool flattened)
{
    // Where live effects aren't allowed, the request counts as false and alpha stays with the
    // property.
    flattened = flattened && EngineSettings::Instance().AllowLiveEffects;
    if (std::exchange(flattenedAlpha, flattened) == flattened)
        return;
    if (flattened) {
        // Created once and kept after flattening is turned off, ready for the next time.
        if (!flattenedAlphaEffect)
            flattenedAlphaEffect = base::New<BasicTintEffect>();
        FadeAsOne(inherited->Alpha.Value(), 0);
    } else {
        // The way back: the effect goes and its alpha returns to the property, so the node keeps
        // its current fade.
        RemoveLiveEffect(flattenedAlphaEffect);
        inherited->Alpha.SetValue(flattenedAlphaEffect->Tint.a);
    }
}

const base::Color& Drawable::Tint() const
{
    return inherited->Tint.Value();
}

void Drawable::SetTint(const base::Color& tint)
{
    inherited->Tint.SetValue(tint);
}

bool Drawable::Additive() const
{
    return inherited->Additive.Value();
}

void Drawable::SetAdditive(bool additive)
{
    inherited->Additive.SetValue(additive);
}

bool Drawable::Greyscale() const
{
    return inherited->Greyscale.Value();
}

void Drawable::SetGreyscale(bool greyscale)
{
    inherited->Greyscale.SetValue(greyscale);
}

bool Drawable::Highlight() const
{
    return inherited->Highlight.Value();
}

void Drawable::SetHighlight(bool highlight)
{
    inherited->Highlight.SetValue(highlight);
}

std::int32_t Drawable::Layer() const
{
    return inherited->Layer.Value();
}

void Drawable::SetLayer(std::int32_t layer)
{
    inherited->Layer.SetValue(layer);
}

// --- Masks

void Drawable::SetMask(std::int32_t layer)
{
    inherited->Mask.SetValue({true, layer});
}

void Drawable::ClearMask()
{
    inherited->Mask.Clear();
}

void Drawable::SetMasked(std::int32_t layer, MaskLevel level, MaskType type)
{
    inherited->Masked.SetValue({true, layer, nullptr, level, type});
}

void Drawable::SetMaskedBy(Drawable* mask, MaskType type)
{
    inherited->Masked.SetValue(DrawableProperties::Masked::GetInfoMaskedBy(mask, type));
}

void Drawable::ClearMasked()
{
    inherited->Masked.Clear();
}

bool Drawable::IsMask() const
{
    return inherited->Mask.RealValue().IsMask;
}

bool Drawable::IsMasked() const
{
    return inherited->Masked.RealValue().Masked;
}

// --- Passing changes to sprite and text

void Drawable::MatchColor()
{
    const bool tinted = std::exchange(inherited->Tint.PropertyChanged, false);
    // The exchange stands first so that it runs even if the tint changed; in the other order the
    // alpha flag would stay set and cause another update.
    const bool recolored = std::exchange(inherited->Alpha.PropertyChanged, false) || tinted;
    if (recolored)
        sprite->UpdateTintAndAlpha(inherited->Tint.RealValue(), inherited->Alpha.RealValue());
    if (std::exchange(inherited->Additive.PropertyChanged, false))
        sprite->SetAdditive(inherited->Additive.RealValue());
    const bool greyed = std::exchange(inherited->Greyscale.PropertyChanged, false);
    // Same order as above: the highlight flag is reset whether or not greyscale changed.
    const bool shaded = std::exchange(inherited->Highlight.PropertyChanged, false) || greyed;
    if (shaded) {
        sprite->SetGreyscale(inherited->Greyscale.RealValue());
        sprite->SetHighlight(inherited->Highlight.RealValue());
    }
    // A change of Additive alone doesn't reach the text.
    if (text && (recolored || shaded))
        text->UpdateAppearance();
}

void Drawable::MatchMask()
{
    // Both flags must be reset in the same call, so this one is read before the condition below
    // can return.
    const bool maskChanged = std::exchange(inherited->Mask.PropertyChanged, false);
    if (!std::exchange(inherited->Masked.PropertyChanged, false) && !maskChanged)
        return;
    const DrawableProperties::MaskValue& mask = inherited->Mask.RealValue();
    sprite->UpdateMasking(mask.IsMask, mask.Layer, inherited->Masked.RealValue());
    if (text)
        text->UpdateAppearance();
    // Comes last, so that listeners find the sprite already updated.
    if (mask.IsMask)
        inherited->Mask.CallMaskChanged();
}

}
