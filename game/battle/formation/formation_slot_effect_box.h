#pragma once

#include "engine/core/simple_tween.h"
#include "engine/display/forward.h"
#include "game/battle/formation/formation_slot_effect_indicator.h"

namespace engine
{
class UniformScaledGraphic;
}

namespace game
{

// A bubble as a round button with the effect's icon. It grows under the pointer and bounces into its place. On mobile
// layouts it is a green or a red arrow. Nothing in the game makes one yet.
class FormationSlotEffectBox : public FormationSlotEffectIndicator
{
public:
    FormationSlotEffectBox();
    void Init(FormationSlot&, Effect&) override;
    void Clear() override;
    void MoveTo(Vector2) override;

private:
    void PointerEntered();
    void PointerLeft();
    void GrowTo(float scale);
    void Bounce();

    Ref<engine::Drawable> button; // this and the icon: none on mobile layouts
    Ref<engine::UniformScaledGraphic> icon;
    Ref<engine::Drawable> arrow; // only there
    engine::SimpleTween growTween;
    engine::SimpleTween tweenX;
    engine::SimpleTween tweenY;
    Vector2 target;
    std::int32_t bouncesLeft = 0;
};

}
