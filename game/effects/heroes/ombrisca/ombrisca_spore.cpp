/*
 * Draws one spore through three stages: circling a figure, flying to a monster and staying with
 * it. Its owner calls Follow each pass; FlyTo sets the target, which switches Follow to the
 * flight's position and, after arrival, to the monster's. Fade and Burst hand the movement to a
 * tween that calls Follow itself and ends in Leave.
 */
#include "game/effects/heroes/ombrisca/ombrisca_spore.h"

#include "game/battle/heroes/monster_target.h"
#include "game/visuals/characters/formation_character.h"

namespace game
{

namespace
{

constexpr Vector2 aboveMonster{0, -40};

}

OmbriscaSpore::OmbriscaSpore(std::int32_t graphic) : Drawable(graphic)
{
    SetMouseEnabled(false);
    orbit.Start({});
}

void OmbriscaSpore::Follow(FormationCharacter* figure)
{
    her = figure;
    SetRotation(Rotation() - orbit.Speed());
    if (!target) {
        SetVisible(her && her->Visible());
        if (!her)
            return;
        SetXYUnrounded(her->Position() + orbit.Place() + AboveHer);
        // Takes the 80 of height out again, so the depth is that of her own position: Y 320 gives
        // 401.
        SetZ(Y() - AboveHer.y + 1);
        return;
    }
    target->UpdatePosition();
    const Vector2 place = hasArrived ? target->Position() : Vector2{flight.X(), flight.Y()};
    SetXYUnrounded(place + orbit.Wavering() + aboveMonster);
    SetZ(target->Y() + 1);
}

void OmbriscaSpore::FlyTo(MonsterTarget& to)
{
    constexpr float height = -80;
    target = &to;
    SetVisible(true);
    // Follow adds both offsets again, so leaving them in would make the spore jump at the start.
    flight.Start(Position() - orbit.Wavering() - aboveMonster, to, height, FlightSpeed,
        Bind(this, [this] { hasArrived = true; }), {});
    orbit.StopCircling();
}

void OmbriscaSpore::Fade()
{
    // Alpha is also the time: a half-faded spore needs half a second.
    Vanish(Alpha(), Bind(this, [this](float alpha) { SetAlpha(alpha); }), Alpha());
}

void OmbriscaSpore::Burst(float seconds)
{
    Vanish(seconds, Bind(this, [this](float scale) { SetScale(scale); }), ScaleX());
}

// Nobody moves it any more, so it does that itself.
void OmbriscaSpore::Vanish(float seconds, Callback<void(float)> step, float from)
{
    const auto moveAnd = [this, step = std::move(step)](float value) {
        Follow(her);
        step(value);
    };
    vanishing.Init(Bind(this, moveAnd), engine::SimpleTween::EaseLinear, from, 0, seconds);
    vanishing.OnFinish = Bind<&OmbriscaSpore::Leave>(this);
}

// A running movement would keep the spore in memory.
void OmbriscaSpore::Leave()
{
    orbit.Stop();
    flight.Stop();
    RemoveFromParent();
}

}
