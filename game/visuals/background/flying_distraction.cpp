/*
 * Flies a bird across the play area on a wavy way and lets it fall when hit. The base class drives
 * SetPosition with the part of the crossing done, from 0 to 1, and on a click stops that and calls
 * Clicked. From there the bird either gives its reward at once, or goes through Fall, HitGround
 * and FadeAndDrop, each started by the end of the one before. The fall begins at the position
 * where the crossing left off.
 */
#include "game/visuals/background/flying_distraction.h"

#include "engine/core/sound_player.h"
#include "engine/core/util/looks_random.h"
#include "engine/display/node/drawable.h"
#include "engine/display/sprite/simple_sprite.h"
#include "engine/foundation/engine_settings.h"
#include "game/battle/game_play_area_rect.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/battle/distraction_def.h"
#include "game/visuals/effects/particle_system.h"

#include <deque>

namespace game
{

namespace
{

constexpr std::int32_t GroundSound = 49;
constexpr float SkyAbove = 200; // the play area's top
constexpr float FallHeight = 200;
constexpr float KeptAtWall = 0.5f; // of its speed
constexpr std::int32_t ClickWidth = 100;
constexpr std::int32_t ClickHeight = 70;

// A corner of the way, and the part of the crossing at which the bird reaches it.
struct Key {
    Vector2 place;
    float at;
};

// The height is the mean of the last few points, which makes round turns of sharp ones.
engine::Vector2LerpSet Smooth(std::span<const Key> keys, std::size_t points)
{
    engine::Vector2LerpSet sharp;
    for (const Key& key : keys)
        sharp.Add(key.place, key.at);
    engine::Vector2LerpSet round;
    // Filled with the starting height so that the first means have a full window. Each round adds
    // a point, takes the mean and drops the oldest, so 8 points make a mean of 9.
    std::deque<float> last(points, sharp.Get(0).y);
    for (std::int32_t i = 0; i < 100; ++i) {
        const float part = float(i) / 100;
        const Vector2 point = sharp.Get(part);
        last.push_back(point.y);
        float sum = 0;
        for (const float y : last)
            sum += y;
        // Only the height is smoothed; the way across stays as it was, so the bird doesn't slow
        // down at the turns.
        round.Add({point.x, sum / float(last.size())}, part);
        last.pop_front();
    }
    return round;
}

// In parts of the way and of the height.
const engine::Vector2LerpSet& WayOf(PathType path)
{
    // Heights grow downwards: 1 is the lowest point. The regular way dips three times and rises to
    // 0.6 in between, the fast one dips twice and returns to the top.
    static constexpr Key regular[] = {{{0, 0}, 0}, {{0.2f, 1}, 0.2f}, {{0.35f, 0.6f}, 0.35f}, {{0.5f, 1}, 0.5f},
        {{0.65f, 0.6f}, 0.65f}, {{0.8f, 1}, 0.8f}, {{1, 0}, 1}};
    static constexpr Key fast[]
        = {{{0, 0}, 0}, {{0.25f, 1}, 0.25f}, {{0.5f, 0}, 0.5f}, {{0.75f, 1}, 0.75f}, {{1, 0}, 1}};
    // Both ways are worked out once, at the first call, and shared by all birds.
    static const engine::Vector2LerpSet regularWay = Smooth(regular, 8);
    static const engine::Vector2LerpSet fastWay = Smooth(fast, 20);
    return path == PathType::FastBird ? fastWay : regularWay;
}

}

FlyingDistraction::FlyingDistraction()
{
    graphic->SetName("Flying Bird Distraction");
    particles->VelocityJitter = {200, 200};
    particles->RotationJitter = 360;
    particles->RotationLerp.Add(0, 0);
    particles->RotationLerp.Add(720, 1);
    particles->SetTimeToLive(2);
}

void FlyingDistraction::PlaceClickBox()
{
    clickBox->Sprite().SetAsBox(ClickWidth, ClickHeight);
    const Vector2 offset = def->AdditionalProperties.ClickOffset;
    // Centres the box on the offset: with (10, 0) its corner is at (-40, -35). The box hangs on
    // the graphic, not the body, so it doesn't turn with the bird.
    clickBox->SetPosition({offset.x - ClickWidth / 2, offset.y - ClickHeight / 2});
}

// Starts one bird's width outside the play area and ends as far beyond the other side. The width
// of the result has a sign: for an area from 0 to 1000 and a bird 80 wide it is 1160 from -80, or
// -1160 from 1080. The depth of the dips is drawn anew each time, from 120 to 199.
Rect FlyingDistraction::TravelArea()
{
    const GamePlayAreaRect& area = Controller().PlayAreaRect();
    graphic->SetScaleX(GoingForward() ? 1.0f : -1.0f);
    const float width = std::abs(graphic->Width());
    const float left = float(area.PlayAreaLeft()) - width;
    const float right = float(area.PlayAreaRight()) + width;
    const float start = GoingForward() ? left : right;
    const float top = area.PlayArea().y - SkyAbove;
    graphic->SetPosition({start, top});
    return {start, top, GoingForward() ? right - left : left - right, float(engine::LooksRandom().Next(120, 200))};
}

void FlyingDistraction::SetPosition(float part)
{
    const Vector2 place = WayOf(def->AdditionalProperties.Path).Get(part);
    // Must be set before the turn, which compares it with the last position. With a top of 100 and
    // a depth of 150, a height of 0.6 gives 190.
    position = {travel.x + place.x * travel.width, travel.y + place.y * travel.height};
    graphic->SetXYUnrounded(position);
    TurnTowardsMovement();
}

void FlyingDistraction::Clicked()
{
    body->SetSequence(1);
    body->gotoAndPlay(0);
    particles->InitialVelocity = {GoingForward() ? 100.0f : -100.0f, 100};
    Burst(20);
    if (def->AdditionalProperties.DieInstantly || InOfflineMode()) {
        // The reward has to come before Complete, which takes the graphic off its layer; its place
        // among the drops could not be found after that.
        Reward();
        return Complete();
    }
    fallStart = {std::trunc(position.x), std::trunc(position.y)};
    // The fall lasts one second, so a speed of 150 carries the bird 150 further to the side.
    fallWay = std::trunc(speed);
    hitWall = false;
    fallTween.Init(Bind<&FlyingDistraction::Fall>(this), engine::SimpleTween::EaseLinear, 0, 1, 1);
    fallTween.OnFinish = Bind<&FlyingDistraction::HitGround>(this);
}

void FlyingDistraction::Fall(float part)
{
    const std::int32_t x = graphic->ScreenX();
    // Bounces once; without the flag it would turn again at each step while still outside.
    if (!hitWall && (x < 0 || x > engine::EngineSettings::Instance().ScreenWidth)) {
        hitWall = true; // the fall continues from here in the other direction
        // Moving the start along with the turn avoids a jump. Falling from 1900 with a way of 150,
        // the bird is at 1925 after a sixth of the fall. The new start is 1937 and the new way
        // -75, which at the same part gives 1924.5.
        fallStart.x = std::trunc(position.x + (position.x - fallStart.x) * KeptAtWall);
        fallWay = std::trunc(-KeptAtWall * fallWay);
    }
    // Even to the side, but faster and faster downwards: 25 of the 200 at half time.
    position = {fallWay * part + fallStart.x, FallHeight * part * part * part + fallStart.y};
    graphic->SetXYUnrounded(position);
    TurnTowardsMovement();
}

// Reached only after a fall, which offline mode skips, so the sound needs no check of its own.
void FlyingDistraction::HitGround()
{
    engine::SoundPlayer::Instance().PlaySound(GroundSound, 0.5f);
    Burst(3);
    alphaTween.Init(Bind(graphic.Get(), [node = graphic.Get()](float alpha) { node->SetAlpha(alpha); }),
        engine::SimpleTween::EaseLinear, 1, 0, 0.1f);
    alphaTween.OnFinish = Bind<&FlyingDistraction::FadeAndDrop>(this);
}

void FlyingDistraction::FadeAndDrop()
{
    Reward();
    Complete();
}

void FlyingDistraction::Complete()
{
    // It can be taken away in mid-fall, and the tween must not move an object that is back in its
    // pool.
    fallTween.Stop();
    MovingDistraction::Complete();
}

}
