/*
 * Declares the popup that explains a formation ability's effect on a hero. It is set up with Init,
 * shown with FadeIn and sent off with FadeOut, whose callback tells the owner when it can be
 * removed. It refers to the effect and the hero without keeping them alive.
 */
#pragma once

#include "engine/core/simple_tween.h"
#include "engine/display/node/drawable.h"
#include "game/battle/heroes/forward.h"
#include "game/effects/forward.h"
#include "game/names.h"

namespace engine
{
class UniformScaledGraphic;
}

namespace game
{

// The effect of a formation ability on one hero. The owner adds and removes it.
class HeroFormationAbilityPopup : public engine::Drawable
{
public:
    static constexpr std::int32_t FixedWidth = 380;
    static constexpr std::int32_t FixedHeight = 110;

    HeroFormationAbilityPopup();
    void Init(Effect&, Hero& target);
    void Layout(std::int32_t width = FixedWidth, std::int32_t height = FixedHeight);
    void FadeIn();
    void FadeOut(Callback<void()> done);
    // The size given to Layout, not the extent of the children: the garnishes reach a little
    // beyond both sides.
    float Width() const override { return size.x; }
    float Height() const override { return size.y; }

private:
    void ShowDescription();
    void FadeTo(float alpha, Callback<void()> done);

    Ref<engine::Drawable> ownerBackground;
    Ref<engine::Drawable> targetBackground;
    Ref<engine::Drawable> textBackground;
    Ref<engine::UniformScaledGraphic> ownerIcon;
    Ref<engine::UniformScaledGraphic> targetIcon;
    Ref<engine::Drawable> name;
    Ref<engine::Drawable> from;
    Ref<engine::Drawable> description;
    Ref<engine::Drawable> leftGarnish;
    Ref<engine::Drawable> rightGarnish;
    // Set by Init, and tested before each use outside it, as the effect may end while the popup is
    // up.
    Weak<Effect> effect;
    Weak<Hero> target;
    Vector2 size;
    engine::SimpleTween fade;
};

}
