#pragma once

#include "engine/display/text/uniform_scaled_graphic.h"
#include "game/battle/formation/formation_slot_effect_indicator.h"
#include "game/battle/forward.h"
#include "game/names.h"

namespace game
{

// A wedge of the ring below a hero, with the icon of an effect that acts on him. Pointing at it tells what it does.
class FormationBubbleInCircle : public FormationSlotEffectIndicator
{
public:
    explicit FormationBubbleInCircle(OstvarsGameController&);
    void Init(FormationSlot&, Effect&) override;
    Vector2 GetTargetLocationGlobal() const override; // the icon's middle
    // Degrees. An index other than its neighbours' keeps their icons apart.
    void UpdateGraphic(double startAngle, double endAngle, bool hasEndEdge, std::int32_t index);
    void HideFormationAbilityPopUp();

private:
    void MouseEntered();
    void MouseLeft();

    OstvarsGameController& controller;
    const Ref<engine::Drawable> wedge, endEdge;
    const Ref<engine::UniformScaledGraphic> icon;
    bool showsPopUp = false;
};

}
