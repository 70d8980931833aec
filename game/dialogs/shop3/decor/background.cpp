/*
 * Paints a dark box and, within a mask of the same size, two groups of lamps and a few glints.
 * Init picks the tints and starts an endless breath that changes the size of the right lamps;
 * SetColor fades those to another colour. Layout supplies the scale that lamps and glints depend
 * on, and sets the glints going. Clear stops it all, and the next Init and Layout start it again.
 */
#include "game/dialogs/shop3/decor/background.h"

#include "engine/core/util/utils_random.h"
#include "engine/display/sprite/simple_sprite.h"
#include "engine/ui/kit.h"
#include "game/dialogs/shop/shop_colors.h"
#include "game/user/account/user_options.h"
#include "game/visuals/effects/particle_system.h"

namespace game
{

namespace
{

// The breath multiplies the lamp's scale, so the right lamps go between 16 * 0.6 = 9.6 and 16 *
// 2.4 = 38.4 times the layout's scale.
constexpr float lampScale = 16, leastBreath = 0.6f, mostBreath = 2.4f;
const Color nightColor = Color::FromHex(0x332647);

std::vector<Ref<engine::Drawable>> AddLamps(engine::Drawable& to)
{
    std::vector<Ref<engine::Drawable>> lamps;
    for (std::int32_t i = 0; i < 3; ++i) {
        lamps.push_back(engine::AddGraphic(to, "Shop2BubbleBack"));
        lamps.back()->SetAlpha(0.35f);
    }
    return lamps;
}

}

ShopBackground::ShopBackground(std::int32_t maskLayer)
    : night(engine::AddBox(*this, {}, nightColor)),
      lights(New<engine::Drawable>()),
      left(AddLamps(*lights)),
      right(AddLamps(*lights)),
      glints(New<ParticleSystem>())
{
    SetMouseChildren(false);
    mask = engine::AddBox(*this, {}, Color::White);
    addChild(lights);
    mask->SetMask(maskLayer);
    lights->SetMaskedBy(mask);
    lights->addChild(&glints->ParticleLayer());
    lights->addChild(glints);
    glints->ParticleLayer().SetAdditive(true);
    glints->SetParticleGraphic("CardShine_Line");
    glints->SpawnShape = Bind<&ShopBackground::GlintStart>(this);
    glints->UseRealTime = true;
    glints->OverrideParticleChanceOfSpawning = 1; // there are few enough
    glints->RemoveDrawablesWhenDone = false;
    glints->InitialRotation = 45;
    glints->InitialVelocity = {20, -20};
    // Pairs of an alpha and a part of the glint's life: it fades in during the first fifth and out
    // during the last.
    for (const auto& [alpha, at] : {std::pair(0.f, 0.f), {0.2f, 0.2f}, {0.2f, 0.8f}, {0.f, 1.f}})
        glints->AlphaLerp.Add(alpha, at);
}

void ShopBackground::Init()
{
    const bool dark = UserOptions::Instance().Shop3DarkMode;
    for (const Ref<engine::Drawable>& lamp : left)
        lamp->SetTint(dark ? Color::Black : ShopColors::Blue);
    // In light mode these take the last colour that SetColor kept, which is clear before its first
    // call.
    for (const Ref<engine::Drawable>& lamp : right)
        lamp->SetTint(dark ? ShopColors::DarkRed : color);
    Breathe(leastBreath, mostBreath);
}

void ShopBackground::SetColor(const Color& category)
{
    if (UserOptions::Instance().Shop3DarkMode)
        return;
    // Starts from the tint on show and not from the last target, so a change in the middle of a
    // fade doesn't jump.
    const Color from = right.front()->Tint();
    color = category;
    colorTween.UseRealTime = true;
    colorTween.Init(Bind(this,
                        [this, from](float part) {
                            for (const Ref<engine::Drawable>& lamp : right)
                                lamp->SetTint(Lerp(from, color, part));
                        }),
        engine::SimpleTween::EaseLinear, 0, 1, 0.2f);
}

// Each breath starts the next one with its ends swapped, 0.6 to 2.4 and back, and a new random
// length. The chain goes on until Clear stops the tween.
void ShopBackground::Breathe(float from, float to)
{
    breathTween.UseRealTime = true;
    breathTween.Init(Bind<&ShopBackground::ScaleLamps>(this), engine::SimpleTween::QuadEaseInOut, from, to,
        float(engine::Utils::GetRandom(6, 13)));
    breathTween.OnFinish = Bind(this, [this, from, to] { Breathe(to, from); });
}

// The left lamps don't breathe, but are set here too so that they get a new scale.
void ShopBackground::ScaleLamps(float breath)
{
    for (const Ref<engine::Drawable>& lamp : left)
        lamp->SetScale(scale * lampScale);
    for (const Ref<engine::Drawable>& lamp : right)
        lamp->SetScale(scale * lampScale * breath);
}

void ShopBackground::Layout(float width, float height, float toScale)
{
    scale = toScale;
    size = {width, height};
    mask->Sprite().SetAsBox(std::int32_t(width), std::int32_t(height));
    night->Sprite().SetAsBox(std::int32_t(width), std::int32_t(height), nightColor);
    const Vector2 places[]{{0, 0}, {0.3f * width, 0}, {0, 0.3f * height}};
    for (std::size_t i = 0; i < left.size(); ++i) {
        left[i]->SetPosition(places[i]);
        // The right lamps mirror the left ones from the opposite corner, spread by 5/3. At a width
        // of 1200 the second left lamp is at 360 and its counterpart at 1200 - 600 = 600.
        right[i]->SetPosition({width - places[i].x * 5 / 3, height - places[i].y * 5 / 3});
    }
    // Keeps the size of a running breath, so that a layout doesn't make the lamps jump.
    ScaleLamps(breathTween.Active() ? breathTween.TweenValue() : 1);
    LetGlint();
}

void ShopBackground::LetGlint()
{
    // The rate falls with the scale as the lifetime grows with it, so their product stays 0.2 * 40
    // = 8 at any scale.
    glints->SpawnRate = 0.2f / scale;
    glints->SetBaseScale(2 * scale);
    glints->ScaleJitter = 2 * scale;
    glints->SetTimeToLive(40 * scale);
    // A further layout only adjusts the settings and doesn't repeat the run below.
    if (glints->Active())
        return;
    glints->Activate(nullptr);
    // At scale 1 a glint lives for 40, so these 60 cover more than a whole life.
    for (int i = 0; i < 600; ++i) // as if it had been open for a minute
        glints->Update(0.1f);
}

// As many at the left edge as at the lower one: they rise to the right.
Vector2 ShopBackground::GlintStart() const
{
    // Glints start 20 outside the edge and so drift into view.
    const float along = engine::Utils::RandomFloat();
    return engine::Utils::RandomFloat() < 0.5f ? Vector2{-20, along * size.y} : Vector2{along * size.x, size.y + 20};
}

void ShopBackground::Clear()
{
    breathTween.Stop();
    colorTween.Stop();
    glints->RemoveAllParticles();
    // Lets the next Layout activate the glints and run them ahead again.
    glints->Deactivate();
}

}
