/*
 * Each constructor adds its shaders in the order in which they run, and Pass counts them from 0 in
 * that order. UpdateEffect copies the effect's fields into the materials, so users just change a
 * field. Effects whose last pass needs the unprocessed picture get it in PassStarting.
 */
#include "engine/foundation/engine_settings.h"
#include "game/visuals/effects/bloom_effect.h"
#include "game/visuals/effects/blur_effect.h"
#include "game/visuals/effects/flash_effect.h"
#include "game/visuals/effects/ground_snow_effect.h"
#include "game/visuals/effects/light_flash_effect.h"
#include "game/visuals/effects/lightning_effect.h"
#include "game/visuals/effects/outline_effect.h"
#include "game/visuals/effects/outline_effect_sdf.h"
#include "platform/graphics/material.h"

// All live effects of the battle that only choose shaders and set their values.
namespace game
{

namespace
{

constexpr float OutlineMargin = 8;

enum class BlurAlong { X, Y };

// Blurs along one axis only; a pass for each axis together spreads the picture in both directions
// at less cost than one pass over an area.
void SetBlur(platform::Material& pass, BlurAlong axis, float radius)
{
    pass.SetVector("_Direction"_sym, axis == BlurAlong::X ? std::array<float, 4>{1, 0} : std::array<float, 4>{0, 1});
    pass.SetFloat("_Radius"_sym, radius);
}

}

FlashEffect::FlashEffect()
{
    AddShader("Shaders/Flash");
}

void FlashEffect::UpdateEffect(float)
{
    Pass(0).SetColor("_TargetColor"_sym, TargetColor);
    Pass(0).SetFloat("_ApplyPercent"_sym, ApplyPercent);
}

void FlashEffect::FadeIn(float seconds, Callback<void()> done)
{
    // Set at once, so that no old value shows before the tween's first step.
    ApplyPercent = 0;
    fade.Init(Bind<&FlashEffect::SetPercent>(this), engine::SimpleTween::EaseLinear, 0, MaxFadePercent, seconds);
    fade.OnFinish = std::move(done);
}

// Starts from MaxFadePercent whatever the present value is, so a fade-in that is cut short jumps
// there first.
void FlashEffect::FadeOut(float seconds, Callback<void()> done)
{
    ApplyPercent = MaxFadePercent;
    fade.Init(Bind<&FlashEffect::SetPercent>(this), engine::SimpleTween::EaseLinear, MaxFadePercent, 0, seconds);
    fade.OnFinish = std::move(done);
}

BlurEffect::BlurEffect(bool fullScreen, float intensity) : Intensity(intensity), isFullScreen(fullScreen)
{
    AddShader("Shaders/Blur");
    AddShader("Shaders/Blur");
    if (fullScreen)
        detail = 0.75f; // looks the same, and without a graphics chip more pixels take long
}

// Both passes use the same radius, so that the blur is even: an intensity of 1.5 gives 3 along
// each axis.
void BlurEffect::UpdateEffect(float)
{
    SetBlur(Pass(0), BlurAlong::Y, 2 * Intensity);
    SetBlur(Pass(1), BlurAlong::X, 2 * Intensity);
}

Rect BlurEffect::CalculateTargetScreenRect(bool clipToScreen)
{
    const Rect shown = LiveEffect::CalculateTargetScreenRect(clipToScreen);
    const bool isEmpty = shown.width <= 0 || shown.height <= 0; // like the layer of dialogs when none is open
    return isFullScreen && !isEmpty ? engine::EngineSettings::Instance().ScreenRect() : shown;
}

// Extracts, blurs along X, blurs along Y, combines. The pass numbers in UpdateEffect and
// PassStarting depend on this order.
BloomEffect::BloomEffect()
{
    AddShader("Shaders/BloomExtract");
    AddShader("Shaders/Blur");
    AddShader("Shaders/Blur");
    AddShader("Shaders/BloomCombine");
}

void BloomEffect::UpdateEffect(float)
{
    SetBlur(Pass(1), BlurAlong::X, Radius);
    SetBlur(Pass(2), BlurAlong::Y, Radius);
    Pass(3).SetFloat("BloomIntensity"_sym, BloomIntensity);
}

// The last pass follows the blurs, so the original picture has to be handed to it separately.
void BloomEffect::PassStarting(std::int32_t pass, platform::Material& material, platform::Texture& original)
{
    if (pass == 3)
        material.SetTexture("_BaseTex"_sym, &original);
}

OutlineEffect::OutlineEffect()
{
    AddShader("Shaders/Outline");
    // Room for the outline, which lies outside the figure and would otherwise be cut off at the
    // edge of the texture.
    texturePadLeft = texturePadRight = texturePadTop = texturePadBottom = OutlineMargin;
}

void OutlineEffect::UpdateEffect(float)
{
    Pass(0).SetColor("_Color"_sym, OutlineColor);
    Pass(0).SetFloat("_Passes"_sym, Passes);
    Pass(0).SetFloat("_AlphaCutoff"_sym, AlphaCutoff);
}

OutlineEffectSDF::OutlineEffectSDF()
{
    AddShader("Shaders/EffectPassThrough");
    AddShader("Shaders/SignedDistanceField");
    AddShader("Shaders/SDFOutline");
    texturePadLeft = texturePadRight = texturePadTop = texturePadBottom = OutlineMargin;
}

// Only the last of the three passes draws the outline and takes values; a shader added before it
// would shift the index here and in PassStarting.
void OutlineEffectSDF::UpdateEffect(float)
{
    Pass(2).SetColor("_Color"_sym, OutlineColor);
    Pass(2).SetFloat("_Passes"_sym, Passes);
}

void OutlineEffectSDF::PassStarting(std::int32_t pass, platform::Material& material, platform::Texture& original)
{
    if (pass == 2)
        material.SetTexture("_BaseTex"_sym, &original);
}

LightFlashEffect::LightFlashEffect()
{
    AddShader("Shaders/Lightning");
}

void LightFlashEffect::UpdateEffect(float)
{
    Pass(0).SetFloat("_ApplyPercent"_sym, ApplyPercent);
}

// Has the same shader as LightFlashEffect and differs in the dark limit, which is set once because
// it never changes.
LightningEffect::LightningEffect()
{
    AddShader("Shaders/Lightning");
    Pass(0).SetFloat("_DarkLimit"_sym, 0.43f);
}

// Passed on without a clamp: RainEffect's flashes go above 1 for a moment.
void LightningEffect::UpdateEffect(float)
{
    Pass(0).SetFloat("_ApplyPercent"_sym, ApplyPercent);
}

GroundSnowEffect::GroundSnowEffect()
{
    AddShader("Shaders/GroundSnow");
}

// SnowPercent also goes to the shader as it is, without a clamp.
void GroundSnowEffect::UpdateEffect(float)
{
    Pass(0).SetFloat("_SnowPercent"_sym, SnowPercent);
}

}
