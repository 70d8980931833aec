/*
 * Runs the common course of distractions that cross the play area. Init draws the luck and speed,
 * puts the graphic on its layer and loads the picture; StartMoving then drives SetPosition until
 * the crossing ends in Complete. Subclasses give the route, the position on it, the click box and
 * what follows a hit. A click counts once, stops the crossing and passes control to Clicked.
 */
#include "game/visuals/background/moving_distraction.h"

#include "engine/core/util/looks_random.h"
#include "engine/display/drawable_event_dispatcher.h"
#include "engine/display/node/drawable.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/area.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/defs/battle/area_def.h"
#include "game/defs/battle/distraction_def.h"
#include "game/visuals/effects/particle_system.h"

namespace game
{

namespace
{

constexpr float AgainstWind = 0.9f; // how much nearer its speed is to the slowest, or with the wind to the fastest

}

MovingDistraction::MovingDistraction()
    : particles(New<ParticleSystem>()),
      clickBox(New<engine::Drawable>()),
      source(New<engine::Drawable>())
{
    // The invisible box takes the clicks in place of the graphic.
    graphic->SetMouseEnabled(false);
    clickBox->SetName("Click Area");
    clickBox->SetAlpha(0);
    clickBox->Events().MouseDown.Add(Bind<&MovingDistraction::OnMouseClick>(this));
    graphic->addChild(clickBox);
    particles->RemoveDrawablesWhenDone = false;
    particles->AlphaLerp.Add(1, 0);
    particles->AlphaLerp.Add(0, 1);
    source->OnGraphicReady.Add(Bind<&MovingDistraction::GraphicReady>(this));
}

void MovingDistraction::Init(Area& area, DistractionDef& of, Callback<void(Distraction&)> completed)
{
    Distraction::Init(area, of, std::move(completed));
    clicked = false;
    // One draw for the whole appearance: it goes into the speed here and into the size of the
    // reward later.
    luck = engine::LooksRandom().NextDouble();
    ChooseSpeed();
    graphic->SetAlpha(1);
    graphic->SetRotation(0);
    engine::Drawable& layer = Controller().GameScreen().CharacterLayer();
    layer.addChild(graphic);
    layer.addChild(&particles->ParticleLayer());
    // A pooled object keeps its loaded picture and body, and gives them up only when the
    // definition names another graphic.
    if (source->GraphicID() != of.Graphic_id) {
        if (body)
            body->RemoveFromParent();
        body = nullptr;
        source->LoadFromGraphicID(of.Graphic_id);
    }
    // A picture still loading doesn't hold up the crossing. GraphicReady starts it again from the
    // edge once the picture is there, because the route depends on the graphic's width.
    if (source->Loaded())
        GraphicReady();
    else
        StartMoving();
}

void MovingDistraction::ChooseSpeed()
{
    float direction = engine::LooksRandom().Next(0, 2) == 1 ? 1.0f : -1.0f;
    float slower = 0;
    float faster = 0;
    if (Controller().GetWeatherType() == WeatherType::Wind) {
        (direction > 0 ? slower : faster) = AgainstWind;
        if (def->Name.find("Fast") != std::string::npos)
            direction = -1;
    }
    // At least 1 in either direction, since StartMoving divides by it.
    speed = direction * float(std::max(1, def->GetSpeed(luck, faster, slower)));
}

void MovingDistraction::GraphicReady()
{
    // Loading can finish late, when the reward has already dropped or the object has moved on to
    // another graphic.
    if (!parentArea || !Active() || source->GraphicID() != def->Graphic_id)
        return;
    // The body is built once for each picture; later appearances skip to the reset below.
    if (!body) {
        std::vector<std::string> chunks;
        for (engine::Drawable* child : source->GetAllChildren())
            if (child->Name().find("chunk") != std::string::npos)
                chunks.push_back(child->GraphicName());
        if (!chunks.empty())
            particles->SetParticleGraphics(chunks);
        body = source->childByName("main");
        if (!body) // the graphic has no parts
            body = source;
        body->SetMouseEnabled(false);
        // Put at the bottom, so the click box lies above it.
        graphic->addChildAt(body, 0);
        body->SetPosition({});
        body->addChild(particles);
    }
    // The body may still be turned and show the hit sequence from its last appearance.
    body->SetRotation(0);
    body->SetStopAtEnd(false);
    body->SetSequence(0);
    body->gotoAndPlay(0);
    StartMoving();
    PlaceClickBox();
}

void MovingDistraction::StartMoving()
{
    travel = TravelArea();
    // Both are set, so the first turn doesn't measure a leap from the last crossing.
    lastPosition = position = {travel.x, travel.y};
    // The route's width and the speed each have their own sign, so the time takes the absolute
    // value: -1120 at a speed of 80 lasts 14 seconds.
    movement.Init(Bind<&MovingDistraction::SetPosition>(this), engine::SimpleTween::EaseLinear, 0, 1,
        std::abs(travel.width / speed));
    movement.OnFinish = Bind<&MovingDistraction::Complete>(this);
}

void MovingDistraction::TurnTowardsMovement()
{
    const Vector2 moved = lastPosition - position;
    // The scale evens out mirrored graphics: a step of 3 right and 3 down at scale 1, or 3 left
    // and 3 down at scale -1, both give -45 degrees. Without a step the old angle stays.
    if (body && moved != Vector2{})
        body->SetRotation(std::atan2(moved.y, moved.x * -graphic->ScaleX()) * 57.29578f);
    lastPosition = position;
}

void MovingDistraction::Burst(std::int32_t count)
{
    if (!InOfflineMode())
        particles->BurstEmit(&Controller().GameInstance(), count);
}

void MovingDistraction::Reward()
{
    DropReward(body ? *body : *graphic, luck);
}

void MovingDistraction::OnMouseClick()
{
    // The body is checked first, so a click before the picture has loaded doesn't use up the one
    // that counts.
    if (!body || std::exchange(clicked, true))
        return;
    // Listeners must be told before Clicked, which may complete the distraction and so clear them.
    // The crossing has to stop before it too, or it would go on moving a falling bird.
    TellClicked();
    movement.Stop();
    Clicked();
}

bool MovingDistraction::SimulateClick()
{
    OnMouseClick();
    return true;
}

void MovingDistraction::Complete()
{
    // Everything that moves or fades it must stop before the callback, which may return the object
    // to its pool for another use.
    movement.Stop();
    alphaTween.Stop();
    graphic->RemoveFromParent();
    Distraction::Complete();
}

}
