/*
 * Plays a looping hint in which a finger picks up a hero's picture at one slot and puts it down at
 * another. The table of steps drives it: Begin runs a row's begin function and starts the tween,
 * Play passes the progress from 0 to 1 to its move function, and Ended runs its end function and
 * goes on, at once or after a wait. Start does nothing until Init has named the two slots.
 */
#include "game/battle/formation/formation_finger_drag_animation.h"

#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/defs/heroes/hero_def.h"

namespace game
{

namespace
{

constexpr float pictureOffset = 170; // of the finger's tip in its picture
constexpr float tilt = -25, fingerAlpha = 0.8f;

// Without rotation, offset is where the picture's origin lies from the slot, since the 170 added
// here cancels the -170 in the constructor. That shift lets the finger turn about its tip.
Vector2 FingerAt(const FormationSlot& slot, Vector2 offset)
{
    return slot.SlotBasePosition() + Vector2{pictureOffset, pictureOffset} + offset;
}

}

using Animation = FormationFingerDragAnimation;

// One round takes 2.65 seconds, 1.85 of movement and 0.8 of waiting. A row with seconds above 0
// needs a move function, because Play calls it unchecked.
const Animation::Step FormationFingerDragAnimation::steps[8] = {
    {0.25f, 0.2f, &Animation::Appear, &Animation::Come, nullptr},
    {0.15f, 0.1f, nullptr, &Animation::Press, nullptr},
    {0, 0.1f, &Animation::TakeHero, nullptr, nullptr},
    {0.4f, 0, nullptr, &Animation::Lift, nullptr},
    {0.45f, 0, nullptr, &Animation::Carry, nullptr},
    {0.2f, 0.15f, nullptr, &Animation::PutDown, &Animation::LightUp},
    {0.2f, 0, nullptr, &Animation::Release, nullptr},
    {0.2f, 0.25f, &Animation::DropHero, &Animation::Vanish, nullptr},
};

FormationFingerDragAnimation::FormationFingerDragAnimation()
    : finger(New<engine::Drawable>()),
      ghost(New<engine::Drawable>())
{
    const auto picture = New<engine::Drawable>("Finger");
    picture->SetPosition({-pictureOffset, -pictureOffset});
    finger->addChild(picture);
    for (engine::Drawable* const part : {ghost.Get(), finger.Get()}) {
        part->SetAlpha(0);
        addChild(part);
    }
    SetZ(99999);
    SetMouseEnabled(false);
    SetMouseChildren(false);
}

void FormationFingerDragAnimation::Init(FormationSlot& start, FormationSlot& end)
{
    // Has to come before the target changes, because Stop resets the circle of the old one.
    Stop();
    from = &start;
    to = &end;
    if (const Hero* const hero = from->GetHero()) {
        ghost->LoadFromGraphicID(hero->Def().Graphic);
        ghost->SetSequence(0);
        ghost->gotoAndStop(0);
    }
}

void FormationFingerDragAnimation::Start()
{
    if (!Active() && from)
        Begin(0);
}

void FormationFingerDragAnimation::Stop()
{
    if (!Active())
        return;
    step = -1;
    tween.Stop();
    timer.Stop();
    finger->SetAlpha(0);
    ghost->SetAlpha(0);
    to->FormationCircle().SetScale(1);
}

void FormationFingerDragAnimation::Begin(std::int32_t next)
{
    step = next;
    const Step& now = steps[step];
    if (now.begin)
        (this->*now.begin)();
    // Taken after the begin function, which may just have placed the finger, as Appear does for
    // Come.
    fingerStart = finger->Position();
    ghostStart = ghost->Position();
    if (now.seconds == 0)
        return Ended();
    tween.Init(Bind<&FormationFingerDragAnimation::Play>(this), engine::SimpleTween::EaseLinear, 0, 1, now.seconds);
    tween.OnFinish = Bind<&FormationFingerDragAnimation::Ended>(this);
}

void FormationFingerDragAnimation::Play(float part)
{
    (this->*steps[step].move)(part);
}

void FormationFingerDragAnimation::Ended()
{
    const Step& done = steps[step];
    if (done.end)
        (this->*done.end)();
    // Step 7 leads back to 0, so the round repeats until Stop.
    const auto goOn = [this] { Begin((step + 1) % static_cast<std::int32_t>(std::size(steps))); };
    if (done.wait > 0)
        timer.Start(done.wait, Bind(this, goOn));
    else
        goOn();
}

// --- The steps

void FormationFingerDragAnimation::Appear()
{
    ghost->SetAlpha(0);
    finger->SetAlpha(fingerAlpha);
    finger->SetRotation(tilt);
    finger->SetPosition(FingerAt(*from, {135, 120}));
}

void FormationFingerDragAnimation::Come(float part)
{
    finger->SetPosition(fingerStart + Vector2{-110, -80} * part);
}

void FormationFingerDragAnimation::Press(float part)
{
    finger->SetRotation(tilt * (1 - part));
    finger->SetY(fingerStart.y - 30 * part);
}

void FormationFingerDragAnimation::TakeHero()
{
    ghost->SetAlpha(0.6f);
    ghost->SetScale(1.5f);
    ghost->SetPosition(from->SlotBasePosition() + Vector2{0, 30});
}

void FormationFingerDragAnimation::MoveBoth(Vector2 way)
{
    finger->SetPosition(fingerStart + way);
    ghost->SetPosition(ghostStart + way);
}

void FormationFingerDragAnimation::Lift(float part)
{
    MoveBoth(Vector2{-15, -80} * part);
}

void FormationFingerDragAnimation::Carry(float part)
{
    // The picture moves by the finger's way, so it arrives off its place and PutDown makes up the
    // rest. Measured from the end slot it stops at (-40, -50), and PutDown's way of (40, 80)
    // brings it to (0, 30), where TakeHero had it at the start slot.
    MoveBoth((FingerAt(*to, {-15, -70}) - fingerStart) * part);
}

void FormationFingerDragAnimation::PutDown(float part)
{
    MoveBoth((to->SlotBasePosition() + Vector2{0, 30} - ghostStart) * part);
}

void FormationFingerDragAnimation::LightUp()
{
    to->FormationCircle().SetScale(1.4f);
}

void FormationFingerDragAnimation::Release(float part)
{
    // Undoes the turn made by Press, from 0 to -25, while the finger rises another 30.
    finger->SetRotation(tilt * part);
    finger->SetY(fingerStart.y - 30 * part);
}

void FormationFingerDragAnimation::DropHero()
{
    ghost->SetScale(1);
    ghost->SetPosition(to->SlotBasePosition());
    to->FormationCircle().SetScale(1);
}

void FormationFingerDragAnimation::Vanish(float part)
{
    finger->SetAlpha(fingerAlpha * (1 - part));
}

}
