#include "game/battle/formation/formation_slot_effect_box.h"

#include "engine/display/drawable_event_dispatcher.h"
#include "engine/display/text/uniform_scaled_graphic.h"
#include "game/battle/formation/effect_indicator_arrow_generator.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/defs/effects/effect_def.h"
#include "game/effects/core/effect.h"
#include "game/hud/ui_settings.h"

namespace game
{

using engine::Drawable;
using engine::SimpleTween;

FormationSlotEffectBox::FormationSlotEffectBox()
{
    SetName("FormationAbilityEffectBubble");
    if (UISettings::MobileFormation) {
        SetMouseEnabled(false);
        SetMouseChildren(false);
        return;
    }
    button = New<Drawable>("TopBar_AreaCircleButton");
    button->SetScale(0.6f);
    button->SetAlpha(0.8f);
    button->SetPosition({-button->Width() / 2, -button->Height() / 2});
    button->Events().MouseEnter.Add(Bind<&FormationSlotEffectBox::PointerEntered>(this));
    button->Events().MouseExit.Add(Bind<&FormationSlotEffectBox::PointerLeft>(this));
    addChild(button);
    const float side = std::ceil(0.75f * button->Width());
    icon = New<engine::UniformScaledGraphic>(side, side);
    icon->SetPosition({-side / 2, -side / 2});
    icon->SetMouseEnabled(false);
    icon->SetMouseChildren(false);
    icon->Contents().SetAlpha(0.9f);
    addChild(icon);
}

void FormationSlotEffectBox::Init(FormationSlot& slot, Effect& effect)
{
    FormationSlotEffectIndicator::Init(slot, effect);
    if (icon)
        return icon->SetGraphicByID(effect.Def().GraphicId);
    if (!arrow) {
        arrow = New<Drawable>();
        arrow->SetScale(0.7f);
        addChild(arrow);
    }
    const bool hurts = GetBuffOrDebuffForTarget() == EffectBuffType::Debuff;
    arrow->LoadFromGraphicName(hurts ? "UIPhone_BuffRedArrow" : "UIPhone_BuffGreenArrow");
    arrow->SetVisible(true);
}

void FormationSlotEffectBox::Clear()
{
    FormationSlotEffectIndicator::Clear();
    for (SimpleTween* const tween : {&growTween, &tweenX, &tweenY})
        tween->Stop();
    SetScale(1);
    if (icon)
        icon->Clear();
    if (arrow)
        arrow->SetVisible(false);
}

// --- The pointer

void FormationSlotEffectBox::PointerEntered()
{
    GrowTo(1.2f);
    if (Owner() && Owner()->HasArrows())
        Slot()->ParentFormation().ShowFormationAbilityArrows(Arrows());
}

void FormationSlotEffectBox::PointerLeft()
{
    GrowTo(1);
    if (Slot())
        Slot()->ParentFormation().ClearFormationArrows(Arrows());
}

void FormationSlotEffectBox::GrowTo(float scale)
{
    growTween.Init(Bind(this, [this](float now) { SetScale(now); }), SimpleTween::EaseLinear, Scale(), scale,
        0.7f * std::abs(scale - Scale()));
}

// --- To its place, beyond it, back …

void FormationSlotEffectBox::MoveTo(Vector2 to)
{
    target = to;
    bouncesLeft = (to - Position()).Length() <= 5 ? 2 : 5;
    Bounce();
}

void FormationSlotEffectBox::Bounce()
{
    const auto left = static_cast<float>(bouncesLeft);
    const float part = bouncesLeft > 1 ? 1.03f + 0.1f * left : 1;
    const float seconds = 0.16f - 0.02f * left;
    const Vector2 from = Position(), to = from + (target - from) * part;
    tweenX.Init(
        Bind(this, [this](float x) { SetXYUnrounded(x, Y()); }), SimpleTween::QuadEaseOut, from.x, to.x, seconds);
    tweenY.Init(
        Bind(this, [this](float y) { SetXYUnrounded(X(), y); }), SimpleTween::QuadEaseOut, from.y, to.y, seconds);
    tweenY.OnFinish = Bind(this, [this] {
        if (--bouncesLeft > 0)
            Bounce();
    });
}

}
