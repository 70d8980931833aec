/*
 * Walks a creature from right to left in legs, each a walk followed by a rest, until it is hit or
 * has crossed. The base class calls SetPosition with the part of the crossing done, and StartLeg
 * sets the next goal when a leg is over. Update collects how far the ground has scrolled, which is
 * added to the place shown. After a hit the crossing has stopped, so Update alone keeps the
 * creature on the moving ground while it fades.
 */
#include "game/visuals/background/ground_distraction.h"

#include "engine/core/util/looks_random.h"
#include "engine/display/node/drawable.h"
#include "engine/display/sprite/simple_sprite.h"
#include "game/battle/area.h"
#include "game/battle/game_play_area_rect.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/battle/distraction_def.h"
#include "game/visuals/effects/particle_system.h"

namespace game
{

namespace
{

constexpr float LegLength = 0.2f; // of the crossing
constexpr std::int32_t Walking = 0; // sequences
constexpr std::int32_t Standing = 1;

}

GroundDistraction::GroundDistraction()
{
    graphic->SetName("Moving Ground Distraction");
    particles->InitialVelocity = {1, -125};
    particles->VelocityJitter = {225, 60};
    particles->RotationJitter = 90;
    particles->SetTimeToLive(0.3f);
}

// Around its body, which stands on its feet.
void GroundDistraction::PlaceClickBox()
{
    clickBox->RemoveFromParent(); // else it would count for the body's size
    const std::int32_t width = std::int32_t(std::abs(body->Width()));
    const std::int32_t height = std::int32_t(std::abs(body->Height()));
    clickBox->Sprite().SetAsBox(width, height);
    body->addChild(clickBox);
    // The box reaches from the feet upwards: a body 61 wide and 90 high puts its corner at (-30,
    // -90).
    clickBox->SetPosition({float(-width / 2), float(-height)});
}

// It comes from the right whichever sign its speed has. With an area from 0 to 1000 and a width of
// 60 it starts at 1060 and travels -1120.
Rect GroundDistraction::TravelArea()
{
    const GamePlayAreaRect& area = Controller().PlayAreaRect();
    graphic->SetScaleX(-1);
    const float width = std::abs(graphic->Width());
    const float start = float(area.PlayAreaRight()) + width;
    const float end = float(area.PlayAreaLeft()) - width;
    const float top = area.PlayArea().y;
    graphic->SetPosition({start, top});
    leg.ClearKeyframes();
    // The object is used again, so the last crossing must be forgotten. An end of 0 also makes the
    // first SetPosition start a leg.
    legStart = legEnd = drift = 0;
    hitPlace.reset();
    return {start, top, end - start, 0};
}

void GroundDistraction::StartLeg(float part)
{
    // The leg starts from where the graphic stands, which already includes the old drift; keeping
    // it would count it twice.
    drift = 0;
    legStart = part;
    legEnd = std::min(part + LegLength, 1.0f);
    const Vector2 from = graphic->Position();
    const Vector2 to{
        std::trunc(travel.x + travel.width * legEnd), std::trunc(travel.y) + float(engine::LooksRandom().Next(0, 50))};
    leg.ClearKeyframes();
    leg.Add(from, 0);
    // It reaches the goal at StopTime and stays there to the end of the leg. With 0.6 it walks for
    // 60 percent of the leg and rests for the other 40.
    leg.Add(to, def->AdditionalProperties.StopTime);
    leg.Add(to, 1);
}

void GroundDistraction::Play(std::int32_t sequence)
{
    // SetPosition asks for a sequence at each step; starting the same one again would hold it at
    // its first frame. The body is missing until the graphic has loaded.
    if (!body || body->GetSequence() == sequence)
        return;
    body->SetStopAtEnd(false);
    body->SetSequence(sequence);
    body->gotoAndPlay(0);
}

void GroundDistraction::SetPosition(float part)
{
    // The end belongs to the movement's OnFinish. A leg begun at 1 would also end at 1, and the
    // division below would be by zero.
    if (part >= 1)
        return;
    if (part >= legEnd)
        StartLeg(part);
    // A leg from 0.2 to 0.4 is a quarter done at 0.25.
    const float inLeg = (part - legStart) / (legEnd - legStart);
    Play(inLeg > def->AdditionalProperties.StopTime ? Standing : Walking);
    position = leg.Get(inLeg);
    graphic->SetXYUnrounded(position.x + drift, position.y);
    // Small steps add up, as lastPosition stays put until the turn is made. The drift isn't part
    // of the position, so scrolling doesn't turn the creature.
    if (const Vector2 moved = lastPosition - position; moved.x + moved.y >= 1)
        TurnTowardsMovement();
}

void GroundDistraction::Update(float elapsed)
{
    // At a scroll speed of 60, half a second moves it 30 to the left.
    drift -= parentArea->ScrollSpeed() * elapsed;
    if (hitPlace)
        graphic->SetXYUnrounded(hitPlace->x + drift, hitPlace->y);
}

void GroundDistraction::Clicked()
{
    Burst(7);
    // This place includes the drift so far, which therefore starts again from 0.
    hitPlace = graphic->Position();
    drift = 0;
    body->SetSequence(Standing);
    body->SetStopAtEnd(true);
    body->gotoAndPlay(0);
    fadeTimer.Start(1, Bind<&GroundDistraction::FadeOut>(this));
    // Drops at once, while the graphic is still on its layer; the fade follows a second later.
    Reward();
}

void GroundDistraction::FadeOut()
{
    alphaTween.Init(Bind(graphic.Get(), [node = graphic.Get()](float alpha) { node->SetAlpha(alpha); }),
        engine::SimpleTween::EaseLinear, 1, 0, 0.05f);
    alphaTween.OnFinish = Bind<&GroundDistraction::Complete>(this);
}

void GroundDistraction::Complete()
{
    // If it is taken away before the second is over, the timer must not fade the object in its
    // next appearance.
    fadeTimer.Stop();
    MovingDistraction::Complete();
}

}
