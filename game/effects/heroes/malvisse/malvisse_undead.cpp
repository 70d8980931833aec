/*
 * Counts down the time of one risen monster and shows it with up to three drawables. Show creates
 * them at Place, Update shrinks the circle and plays the fall as the time runs out, Scroll shifts
 * them and Hide removes them. If Show was never called, place and time still run, since the
 * drawables are checked before use.
 */
#include "game/effects/heroes/malvisse/malvisse_undead.h"

#include "engine/core/util/looks_random.h"
#include "engine/display/node/drawable.h"
#include "game/defs/battle/monster_def.h"
#include "game/visuals/effects/flash_effect.h"
#include "platform/app/time.h"

#include <numbers>

namespace game
{

void MalvisseUndead::Show(engine::Drawable& layer, const MonsterDef& def, float radius)
{
    // The lower bound prevents a division by zero. A frame of 0.03 seconds gives about 33 and
    // shows everything; 0.06 gives about 17, for body and circle only; below 15 just the circle is
    // left.
    const float framerate = 1 / std::max(platform::Time::SmoothDeltaTime(), 0.001f);
    attack = def.AnimationFrames.Attack();
    fall = def.AnimationFrames.GetHit();
    const auto add = [&](std::int32_t graphic, float depth) {
        const auto node = New<engine::Drawable>(graphic);
        node->SetMouseEnabled(false);
        node->SetXYUnrounded(Place);
        node->SetZ(Place.y + depth);
        layer.addChild(node);
        return node;
    };
    const auto size = static_cast<float>(def.Scale);
    if (framerate >= 15) {
        body = add(def.Graphic, 0);
        body->SetScale(size);
        body->SetSequence(def.AnimationFrames.Idle());
        body->gotoAndPlay(0);
    }
    if (framerate >= 20) {
        ghost = add(def.Graphic, -1);
        ghost->SetScale(size);
        ghost->SetTint({0, 0, 0, 1});
        ghost->SetFramerate(10);
        ghost->SetSequence(attack);
        ghost->gotoAndPlay(0);
    }
    // This limit lies above the two before it, so body and ghost both exist here.
    if (framerate >= 25) {
        const auto pallor = New<FlashEffect>();
        pallor->SetColor(Color::FromHsv({0.2f + 0.5f * engine::LooksPart(), 0.2f, 1}));
        pallor->MaxFadePercent = 0.3f;
        body->SetFlattenedAlpha(true);
        ghost->SetFlattenedAlpha(true);
        body->AddLiveEffect(pallor);
        pallor->FadeIn(0.25f);
    }
    circle = add(12723, -1000);
    circle->gotoAndPlay(0);
    circleRadius = radius;
    // Sets the scale of the circle and the place of the ghost before they are first drawn, without
    // using up time.
    Update(0);
}

void MalvisseUndead::Hide()
{
    // Goes over pointers to the members so that they are emptied themselves; a second call then
    // does nothing.
    for (Ref<engine::Drawable>* const node : {&body, &ghost, &circle})
        if (const Ref<engine::Drawable> gone = std::exchange(*node, nullptr))
            gone->RemoveFromParent();
}

void MalvisseUndead::Scroll(float by)
{
    Place.x -= by;
    // Each node keeps its own y, because the ghost floats above Place.
    for (const Ref<engine::Drawable>& node : {body, ghost, circle})
        if (node)
            node->SetXYUnrounded(Place.x, node->Y());
}

void MalvisseUndead::Update(float elapsed)
{
    secondsLeft -= elapsed;
    // The circle is as wide as twice the radius: a radius of 100 and a base width of 50 give a
    // scale of 4. In the last second it shrinks with the time left, so 0.5 seconds give 2.
    if (circle && circle->BaseWidth() > 0) // its graphic may come later
        circle->SetScale(2 * circleRadius / circle->BaseWidth() * std::clamp(secondsLeft, 0.f, 1.f));
    if (!body)
        return;
    // Counts 30 frames to the second: a fall of 15 frames starts when half a second is left, and
    // ends with the time.
    const float fallTime = static_cast<float>(body->GetSequenceLength(fall)) / 30;
    if (secondsLeft < fallTime) {
        const float part = std::clamp(1 - secondsLeft / fallTime, 0.f, 1.f);
        Collapse(*body, part);
        body->SetAlpha(1 - part);
        if (ghost)
            Collapse(*ghost, part);
    } else if (ghost)
        UpdateGhost();
}

void MalvisseUndead::Collapse(engine::Drawable& node, float part) const
{
    node.SetSequence(fall);
    node.SetFrameByPercentOfSequence(part);
    node.stop();
}

// The ghost rises and fades in with each of its blows.
void MalvisseUndead::UpdateGhost()
{
    const float part
        = static_cast<float>(ghost->CurrentFrame()) / static_cast<float>(std::max(1, ghost->TotalFrames()));
    // A wave over one run of the attack: 0 at its start and end, 1 halfway, where the ghost is
    // half opaque and 25 higher.
    const float high = 0.5f - 0.5f * std::cos(2 * std::numbers::pi_v<float> * part);
    ghost->SetAlpha(high / 2);
    ghost->SetXYUnrounded(Place.x, Place.y - 25 * high);
}

}
