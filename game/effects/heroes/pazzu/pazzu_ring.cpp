/*
 * Draws the ring of the timing game from stacked pictures, two of which are cut to arcs by masks.
 * The owner sets the parts of both arcs from 0 to 1, and Show reshapes the masks and decides about
 * the glow. In the end either FadeOut or Break plays and takes the ring off its parent.
 */
#include "game/effects/heroes/pazzu/pazzu_ring.h"

#include "base/text.h"
#include "engine/ui/kit.h"

#include <numbers>

namespace game
{

using engine::Drawable;
using engine::SimpleTween;

namespace
{

Ref<Drawable> AddPicture(Drawable& to, std::int32_t graphic)
{
    const auto picture = New<Drawable>(graphic);
    to.addChild(picture);
    return picture;
}

}

// Members are made in the order of their declaration, and each adds its picture as it is made.
// That order therefore sets the stacking, from the glow at the back to the points on top.
PazzuRing::PazzuRing()
    : glow(AddPicture(*this, 21095)),
      backdrop(AddPicture(*this, 21092)),
      target(AddArc(21097, 2, 90)),
      filled(AddArc(21093, 1, -90)),
      outline(AddPicture(*this, 21096)),
      broken(AddPicture(*this, 21094)),
      points(New<Drawable>()),
      pointsText(engine::AddLabel(*points, "", "Zhavarr36", {.outlined = true}))
{
    SetMouseEnabled(false);
    SetMouseChildren(false);
    addChild(points);
    broken->SetVisible(false);
    fade.UseRealTime = true;
    // Both parts are 0 here, so this hides the glow.
    SetFilled(0);
}

PazzuRing::Arc PazzuRing::AddArc(std::int32_t graphic, std::int32_t maskLayer, float middle)
{
    const auto mask = New<Drawable>();
    // Each arc has a mask layer of its own, so that one mask doesn't cut the other's picture.
    mask->SetMask(maskLayer);
    addChild(mask); // before what it masks
    const Arc arc{AddPicture(*this, graphic), mask, middle};
    arc.picture->SetMaskedBy(mask);
    arc.picture->SetVisible(false);
    return arc;
}

// Both arcs grow to both sides, from opposite ends of the ring, and meet at the right moment.
void PazzuRing::Show(Arc& arc, float part)
{
    arc.picture->SetVisible(part > 0);
    // The part is stored even when it is 0, but the mesh is built only for more than 0: without
    // steps the angle would divide 0 by 0.
    if (std::exchange(arc.part, part) != part && part > 0) {
        constexpr float radius = 110; // more than the ring has, as the edges are straight
        // No step spans more than 45 degrees. A part of 0.3 covers 108 degrees in 3 steps of 36,
        // for the filled arc from -144 to -36.
        const auto steps = static_cast<std::int32_t>(std::ceil(part * 8));
        arc.mask->StartCustomMesh(steps + 2, steps);
        arc.mask->Vertex({});
        for (std::int32_t i = 0; i <= steps; ++i) {
            const float angle = (arc.middle + 360 * part * (static_cast<float>(i) / static_cast<float>(steps) - 0.5f))
                * std::numbers::pi_v<float> / 180;
            arc.mask->Vertex(Vector2{std::cos(angle), std::sin(angle)} * radius);
        }
        // A fan around the centre, which is vertex 0; the rim has one vertex more than there are
        // steps.
        for (std::int32_t i = 1; i <= steps; ++i)
            arc.mask->Triangle(0, i, i + 1);
        arc.mask->DoneCustomMesh();
    }
    // The arcs touch when their parts add up to 1: a target of 0.3 glows from 0.7 filled. The
    // ultimate's handler judges an attack by the same rule, so both must change together.
    glow->SetVisible(target.part >= 1 - filled.part);
}

void PazzuRing::SetFilled(float part)
{
    Show(filled, part);
}

void PazzuRing::SetTarget(float part)
{
    Show(target, part);
}

void PazzuRing::SetPoints(std::int32_t gained)
{
    engine::ChangeText(*pointsText, base::Concat("+", gained));
    pointsText->SetPosition({-pointsText->TextWidth() / 2, -pointsText->TextHeight() / 2});
    // Grows from 1 to 1.2 at the middle of the pulse and shrinks back to 1.
    pulse.Init(Bind(this, [this](float part) { points->SetScale(1.2f - 0.2f * std::abs(part)); }),
        SimpleTween::EaseLinear, -1, 1, 0.2f);
}

void PazzuRing::FadeOut()
{
    fade.Init(Bind<&Drawable::SetAlpha>(this), SimpleTween::EaseLinear, 1, 0, 0.5f);
    fade.OnFinish = Bind(this, [this] { RemoveFromParent(); });
}

// No SetFilled or SetTarget may follow, because Show would bring the hidden arcs back.
void PazzuRing::Break()
{
    for (const Ref<Drawable>& whole : {glow, backdrop, target.picture, filled.picture, outline, points})
        whole->SetVisible(false);
    broken->SetVisible(true);
    fade.Init(Bind(this,
                  [this](float part) {
                      // Grows to 1.2 while it fades, slowly at first: halfway the alpha is still
                      // 0.75.
                      SetScale(1 + 0.2f * part);
                      SetAlpha(1 - part * part);
                  }),
        SimpleTween::EaseLinear, 0, 1, 1.3f);
    fade.OnFinish = Bind(this, [this] { RemoveFromParent(); });
}

}
