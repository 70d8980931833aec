/*
 * Draws the wedge and icon of one effect and shows its details while the pointer is over it. The
 * stack sets the angles through UpdateGraphic, which derives mesh, icon place and pointer outline
 * from the same four corners. Entering shows arrows and a pop-up; leaving or a change of area
 * takes both back, and removal from the stack hides the pop-up.
 */
#include "game/visuals/characters/formation_bubble_in_circle.h"

#include "engine/display/drawable_event_dispatcher.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/formation/effect_indicator_arrow_generator.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/defs/effects/effect_def.h"
#include "game/effects/core/effect.h"
#include "game/hud/ui_controller.h"

#include <numbers>

namespace game
{

using engine::Drawable;

namespace
{

constexpr float innerRadius = 25, outerRadius = 75, flatness = 0.64f;
constexpr float iconRadius = innerRadius + 20, iconSize = 26;
constexpr std::int32_t maskLayers = 3; // used in turn
constexpr double perDegree = std::numbers::pi / 180;

// With y down.
Vector2 OnCircle(double angle, float radius)
{
    // Angle 0 is at the bottom and 90 at the left: radius 75 gives (0, 48) and (-75, 0). The
    // flattening of y makes the circle an ellipse.
    return {-radius * static_cast<float>(std::sin(angle * perDegree)),
        radius * flatness * static_cast<float>(std::cos(angle * perDegree))};
}

}

FormationBubbleInCircle::FormationBubbleInCircle(OstvarsGameController& controller)
    : controller(controller),
      wedge(New<Drawable>()),
      endEdge(New<Drawable>("HeroCircleDividingLine")),
      icon(New<engine::UniformScaledGraphic>(iconSize, iconSize))
{
    // The parts ignore the pointer; this node takes it, with the outline from UpdateGraphic.
    for (Drawable* const part : {wedge.Get(), static_cast<Drawable*>(icon.Get()), endEdge.Get()}) {
        part->SetMouseEnabled(false);
        part->SetMouseChildren(false);
        addChild(part);
    }
    SetMouseEnabled(true);
    Events().MouseEnter.Add(Bind<&FormationBubbleInCircle::MouseEntered>(this));
    Events().MouseExit.Add(Bind<&FormationBubbleInCircle::MouseLeft>(this));
    controller.ActiveCampaign().EventDispatcher().AreaChanged.Add(Bind<&FormationBubbleInCircle::MouseLeft>(this));
}

void FormationBubbleInCircle::Init(FormationSlot& slot, Effect& effect)
{
    FormationSlotEffectIndicator::Init(slot, effect);
    icon->Clear();
    icon->SetGraphicByID(effect.Def().GraphicId);
}

Vector2 FormationBubbleInCircle::GetTargetLocationGlobal() const
{
    return icon->LocalToGlobal({iconSize / 2, iconSize / 2});
}

void FormationBubbleInCircle::UpdateGraphic(double startAngle, double endAngle, bool hasEndEdge, std::int32_t index)
{
    const std::vector<Vector2> corners{OnCircle(startAngle, innerRadius), OnCircle(startAngle, outerRadius),
        OnCircle(endAngle, outerRadius), OnCircle(endAngle, innerRadius)};
    wedge->StartCustomMesh(4, 2);
    Vector2 middle;
    for (const Vector2 corner : corners) {
        // The mesh has y up, so y is turned over here, while corners keeps y down for the icon and
        // the pointer outline.
        wedge->Vertex({corner.x, -corner.y});
        middle += corner / 4;
    }
    wedge->Triangle(0, 1, 2);
    wedge->Triangle(2, 3, 0);
    wedge->DoneCustomMesh();
    wedge->ClearMask();
    // Layers run 1, 2, 3, 1, so neighbours differ and an icon that reaches past its wedge isn't
    // let through by the next one.
    wedge->SetMask(1 + index % maskLayers);
    icon->SetMaskedBy(wedge);
    // The mean of the corners gives just the direction; the icon's middle is always 45 from the
    // centre. For a wedge pointing straight left that is (-45, 0), and the icon's corner (-58,
    // -13).
    icon->SetPosition(middle.Normalized() * iconRadius - Vector2{iconSize / 2, iconSize / 2});

    endEdge->SetVisible(hasEndEdge);
    const Vector2 edge = OnCircle(endAngle, 1);
    // Taken from the flattened circle so that the line follows the wedge's edge: an end angle of 0
    // gives (0, 0.64) and a rotation of -90.
    endEdge->SetRotation(std::atan2(-edge.y, edge.x) / static_cast<float>(perDegree));
    SetAdditionalMousePoly(corners);
}

// --- The pointer

void FormationBubbleInCircle::MouseEntered()
{
    Formation& formation = controller.GetFormation();
    if (!Owner() || !Slot() || !Slot()->GetHero() || formation.IsDragging() || formation.InAreaTransition())
        return;
    if (Owner()->HasArrows())
        formation.ShowFormationAbilityArrows(Arrows());
    showsPopUp = true;
    if (UIController* const ui = controller.GameScreen().GetUIController())
        ui->ShowHeroFormationAbilityPopUp(*Owner(), *Slot()->GetHero());
}

void FormationBubbleInCircle::MouseLeft()
{
    // The pop-up goes in any case. The arrows are left alone during a drag.
    HideFormationAbilityPopUp();
    if (Owner() && Slot() && !controller.GetFormation().IsDragging() && Owner()->HasArrows())
        controller.GetFormation().ClearFormationArrows(Arrows());
}

void FormationBubbleInCircle::HideFormationAbilityPopUp()
{
    // The pointer, a change of area and removal all lead here, perhaps one after another. A wedge
    // that has no pop-up open must not close one that another wedge shows.
    if (!std::exchange(showsPopUp, false))
        return;
    if (UIController* const ui = controller.GameScreen().GetUIController())
        ui->HideHeroFormationAbilityPopUp();
}

}
