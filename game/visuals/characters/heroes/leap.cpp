/*
 * Moves a figure along a sine arc with a tween over the share of the way covered, and uses that to
 * bring companions in and send them off. Start stores the request and, at once or after a delay,
 * calls Leap, which fixes the starting point, begins animation and streak, and lets the tween call
 * Move until Complete. Deactivate stops timer and tween and puts the old sequence back. The
 * companion functions add visibility and resting place around such a leap, so their order of
 * stopping, placing and showing matters.
 */
#include "game/visuals/characters/heroes/leap.h"

#include "engine/foundation/safe_read.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/heroes/animation_sequences_def.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/heroes/hero_skin_def.h"
#include "game/visuals/characters/blur_line.h"
#include "game/visuals/characters/formation_character.h"

#include <numbers>

namespace game
{

using engine::Drawable;
using engine::SimpleTween;

namespace
{

constexpr Vector2 aboveGround = {0, 100}; // the streak

}

FormationCharacterAnimationLeap::FormationCharacterAnimationLeap(FormationCharacter& character)
    : FormationCharacterAnimation(character)
{
    delayTimer.PlayCondition = Bind<&OstvarsGameController::GameInstanceRunning>(&character.GameController());
    jumpTween.PlayCondition = delayTimer.PlayCondition;
}

float FormationCharacterAnimationLeap::Start(
    Vector2 end, float speed, float arc, Callback<void(bool finished)> done, const LeapOptions& with)
{
    // Has to precede the new callback, or the end of the old leap would be reported to the new
    // starter.
    if (Active())
        Stop(); // tells the starter
    Begin();
    doneCallback = std::move(done);
    delayTimer.Stop();
    jumpTween.Stop();
    options = with;
    to = end;
    height = arc;
    // Kept for Deactivate, which puts it back if the leap plays a sequence of its own.
    originalSequence = Graphic().GetSequence();
    // Only the horizontal distance counts: from x 100 to 1600 at speed 3000 takes 0.5 s. A purely
    // vertical leap, or a speed of 0 or less, takes no time.
    const auto secondsFromHere = [this, speed] { return speed > 0 ? std::abs(character->X() - to.x) / speed : 0; };
    const float expected = secondsFromHere();
    // After a delay the time is worked out again, since the figure may have moved meanwhile; the
    // returned value is the one from before the delay.
    if (options.Delay > 0)
        delayTimer.Start(options.Delay, Bind(this, [this, secondsFromHere] { Leap(secondsFromHere()); }));
    else
        Leap(expected);
    return expected;
}

void FormationCharacterAnimationLeap::Leap(float seconds)
{
    from = character->Position();
    if (options.FlipWithDirection)
        character->SetBaseScale(to.x < from.x ? -1.f : 1.f, {});
    if (options.JumpSequence && options.RepeatAnimation) {
        Graphic().SetStopAtEnd(false);
        Graphic().SetSequence(*options.JumpSequence);
        Graphic().gotoAndPlay(0);
    } else if (options.JumpSequence) {
        // The follow-up starts when the jump sequence ends, even if the figure is still on its
        // way.
        PlayWithManagedCallback(Graphic(), *options.JumpSequence, Bind(this, [this](bool) {
            if (options.FollowAnimation)
                PlayWithManagedCallback(Graphic(), *options.FollowAnimation);
        }));
    }
    if (Drawable* const layer = character->CharacterLayer();
        layer && options.ShowBlur && !character->GameController().GameInstance().IsHeadless()) {
        // One streak is kept and set up afresh for each leap.
        if (!blur)
            blur = New<BlurLine>();
        blur->UseCenterPivot = true;
        blur->Init(35, 0.45f, -1, true);
        blur->SetPosition(from - aboveGround);
        layer->addChild(blur);
        blur->Fade();
    }
    // The percents are shares of the way: with 0 and 0.5 the leap ends halfway, at the top of its
    // arc.
    jumpTween.Init(Bind<&FormationCharacterAnimationLeap::Move>(this),
        options.Ease ? options.Ease : SimpleTween::EaseLinear, options.StartPercent, options.EndPercent, seconds);
    jumpTween.OnFinish = Bind(this, [this] { Complete(); });
    if (options.ShowDust)
        AddDustPuff(options.FlipDust);
}

// From (0, 0) to (200, 0) with height 100, part 0.5 gives (100, -100), which is up. A curve that
// overshoots to 1.1 gives x 220 and dips about 31 below the line.
void FormationCharacterAnimationLeap::Move(float part)
{
    // Lerp would clamp `part`, but some curves go beyond 0 and 1.
    character->SetHeroPos(
        from * (1 - part) + to * part + Vector2{0, std::sin(-std::numbers::pi_v<float> * part) * height}, true);
    // The streak may have left its layer while the figure is still moving.
    if (!blur || !blur->HasParent())
        return;
    blur->SetLine(character->Position(), from, true); // ends at the figure, also to the left
    blur->SetZ(character->Z() - 1);
}

void FormationCharacterAnimationLeap::Pause()
{
    FormationCharacterAnimation::Pause();
    Graphic().stop();
    delayTimer.Pause();
    jumpTween.Pause();
}

void FormationCharacterAnimationLeap::Resume()
{
    FormationCharacterAnimation::Resume();
    Graphic().play();
    delayTimer.Resume();
    jumpTween.Resume();
}

void FormationCharacterAnimationLeap::Deactivate(bool finished)
{
    // A leap without its own sequence leaves the graphic as it is.
    if (options.JumpSequence) {
        Graphic().SetSequence(originalSequence);
        Graphic().gotoAndStop(0);
    }
    delayTimer.Stop();
    jumpTween.Stop();
    FormationCharacterAnimation::Deactivate(finished);
}

// --- Companions

namespace
{

constexpr float beyondEdge = -100, companionSpeed = 3000;
// The delay holds an arriving companion beyond the edge for half a second. A place at x 200 is
// then 300 away and reached in 0.1 s.
const LeapOptions companionLeap{.FollowAnimation = 2, .ShowDust = true, .Delay = 0.5f};

FormationCharacterAnimationLeap& TakeLeap(FormationCharacter& companion)
{
    auto* const leap = companion.GetAnimation<FormationCharacterAnimationLeap>();
    // Made the current animation before the callers run Start, which relies on that.
    companion.SetAnimation(leap);
    return *leap;
}

}

void ShowCompanion(FormationCharacter& companion, CompanionWay way)
{
    // Ends any leap still under way, such as one leaving the field, before the companion is placed
    // and shown.
    companion.StopAnimation();
    companion.RestoreDefaultPosition();
    companion.DefaultVisible = true;
    companion.SetShouldBeVisible(true);
    // The companion already stands visible in its place, so nothing more is needed.
    if (way == CompanionWay::AtOnce || companion.GameController().Transitioning())
        return;
    const Vector2 place = companion.DefaultPosition;
    companion.SetHeroPos({beyondEdge, place.y}, true);
    TakeLeap(companion).Start(place, companionSpeed, 0,
        Bind(&companion,
            [&companion](bool arrived) {
                // A leap that was broken off leaves the current animation alone, as something else
                // may have taken over.
                if (arrived)
                    companion.SetAnimation(nullptr); // the companion may attack from now on
            }),
        companionLeap);
}

void SendCompanionAway(FormationCharacter& companion, Callback<void(bool arrived)> then)
{
    // Starts from wherever the companion is and keeps its height; it stays visible until the
    // caller hides it.
    TakeLeap(companion).Start({beyondEdge, companion.Y()}, companionSpeed, 0, std::move(then), companionLeap);
}

void HideCompanion(FormationCharacter& companion)
{
    companion.StopAnimation();
    companion.DefaultVisible = false;
    companion.SetShouldBeVisible(false);
    companion.RestoreDefaultPosition();
}

void RestoreCompanion(FormationCharacter& companion)
{
    // Comes first, so a companion without a hero or a definition ends up hidden.
    HideCompanion(companion);
    const FormationSlot* const slot = companion.ParentSlot();
    const Hero* const hero = slot ? slot->GetHero() : nullptr;
    if (!hero)
        return;
    const auto& figures = slot->CompanionGraphics();
    const auto& defined = hero->Def().CompanionGraphics;
    // The place in the slot's list is also the place in the hero's definitions and in the skin's
    // list of graphics.
    const auto index
        = std::size_t(std::ranges::find(figures, &companion, &Ref<FormationCharacter>::Get) - figures.begin());
    if (index >= defined.size())
        return;
    const Ref<AnimationSequencesDef> sequences = defined[index].Sequences;
    // Empty sequences replace those an ability may have set, so none of them linger.
    companion.SetAnimationFrames(sequences ? *sequences : *New<AnimationSequencesDef>());
    std::int32_t graphic = defined[index].GraphicId;
    // A skin may list fewer graphics than there are companions: with one id, the second companion
    // keeps the graphic of the definition.
    if (const HeroSkinDef* const skin = hero->SkinDef())
        if (const auto ofSkin = SafeRead::ListInt(skin->Properties, "companion_graphic_ids"_sym); index < ofSkin.size())
            graphic = ofSkin[index];
    companion.SetHeroGraphicByID(graphic, defined[index].Visible);
}

}
