/*
 * Raises a hero, keeps it bobbing while the effect lasts, then lets it fall and takes a share of
 * its health. One tween serves all the phases: AddEffect starts the rise, Float follows when that
 * ends, and RemoveEffect sends the tween to the ground, where Land does the damage. MoveTo applies
 * each height to the slot where the hero stands at that moment, so the height is kept when the
 * hero changes slots. RemoveEffect needs a preceding AddEffect, since it uses the stun that was
 * made there.
 */
#include "game/effects/generic/monsters/belurzog_drop.h"

#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/heroes/animation_sequences_def.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key.h"
#include "game/visuals/characters/formation_character.h"

namespace game
{

using engine::SimpleTween;

namespace
{

constexpr float liftHeight = 75;
constexpr float riseTime = 0.65f; // seconds
constexpr float floatPeriod = 1.1f; // seconds
constexpr float dropTime = 0.25f; // seconds
constexpr float floatAmplitude = 10;
constexpr float bounceHeight = 0.3f; // part of the way

}

void BelurzogDrop::Init(EffectKey& key)
{
    hero = OstvarsObjects::GetThisAs<Hero>(key.Target());
    source = key.Source();
    damagePercent = SafeRead::Double(key.Data(), "damage_percent"_sym);
    tints = SafeRead::Bool(key.Data(), "tint_alpha"_sym, true);
}

void BelurzogDrop::AddEffect()
{
    tween.Init(Bind<&BelurzogDrop::MoveTo>(this), SimpleTween::QuadEaseOut, 0, -liftHeight, riseTime);
    tween.OnFinish = Bind<&BelurzogDrop::Float>(this);
    // A hero outside the formation is stunned but neither posed nor tinted. lockedSlot then stays
    // null, which tells RemoveEffect that there is nothing to unlock.
    if (hero->Slot()) {
        lockedSlot = hero->Slot();
        lockedSlot->SetLock("belurzog_drop"_sym, true);
        ShowHelpless();
        hero->AnimationsLocked = true;
        if (tints)
            tint->Tint = {0.8f, 0.8f, 1.3f, 1};
        TintFigure(&lockedSlot->HeroGraphic());
        listen(campaignEvents->HeroSlotChanged, Bind<&BelurzogDrop::SlotChanged>(this));
    }
    stun = New<Effect>(
        controller, nullptr, EffectDef::GetEffectDefFromString("disable_hero_properties,1,1,0,1,1"), hero);
    stun->CheckRequirementsAndApply();
}

void BelurzogDrop::RemoveEffect()
{
    std::exchange(stun, nullptr)->UnApplyDestroy();
    // The slot that was locked is the one unlocked, even if the hero stands elsewhere by now or is
    // gone.
    if (FormationSlot* const slot = std::exchange(lockedSlot, nullptr)) {
        if (hero)
            hero->AnimationsLocked = false;
        slot->SetLock("belurzog_drop"_sym, false);
    }
    // Float left the tween looping, but the fall has to run once and end in Land.
    tween.Loop = false;
    tween.Init(Bind<&BelurzogDrop::MoveTo>(this), &BelurzogDrop::Bounce, -liftHeight, 0, dropTime);
    tween.OnFinish = Bind<&BelurzogDrop::Land>(this);
}

void BelurzogDrop::Float()
{
    // Runs from -75 to -65, so Bob gets a change of 10 and swings the hero between -85 and -65.
    tween.Init(
        Bind<&BelurzogDrop::MoveTo>(this), &BelurzogDrop::Bob, -liftHeight, floatAmplitude - liftHeight, floatPeriod);
    tween.Loop = true;
}

void BelurzogDrop::MoveTo(float height)
{
    if (const FormationSlot* const slot = hero ? hero->Slot() : nullptr)
        slot->HeroGraphic().SetHeroPos(slot->SlotBasePosition() + Vector2{0, height}, true);
}

// Shows the hero in the middle of the pose that it takes when it is hit.
void BelurzogDrop::ShowHelpless()
{
    FormationCharacter& figure = hero->Slot()->HeroGraphic();
    figure.Idle();
    engine::Drawable& graphic = figure.HeroGraphic();
    graphic.SetSequence(hero->AnimationFrames().GetHit());
    graphic.gotoAndStop(std::int32_t(std::nearbyint(float(graphic.NumSequences()) / 2)));
}

void BelurzogDrop::SlotChanged(ActiveCampaignData&, Hero& moved)
{
    if (&moved == hero)
        TintFigure(hero->Slot() ? &hero->Slot()->HeroGraphic() : nullptr);
}

void BelurzogDrop::TintFigure(FormationCharacter* figure)
{
    // The old figure loses the tint first, so that one figure at most carries it. Passing null
    // only takes it away.
    if (tintedFigure)
        tintedFigure->HeroGraphic().RemoveLiveEffect(tint);
    tintedFigure = figure;
    if (figure)
        figure->HeroGraphic().AddLiveEffect(tint);
}

void BelurzogDrop::Land()
{
    // Comes before the test for the hero, so that the figure loses its tint even when the hero is
    // gone.
    TintFigure(nullptr);
    if (!hero)
        return;
    // With 20 percent and a maximum health of 500 the change is -100.
    hero->ChangeHealthBy(-damagePercent / 100 * hero->MaxHealth(), true, source, true);
    if (hero->Slot() && !hero->Slot()->HeroGraphic().IsAttacking())
        hero->Slot()->HeroGraphic().SetNormalGraphicState();
}

float BelurzogDrop::Bob(float t, float start, float change, float duration)
{
    // The sine is zero at both ends of the period, so the loop repeats without a jump.
    return start + change * std::sin(2 * std::numbers::pi_v<float> * t / duration);
}

// Falls in half of the time, bounces once and lands again.
float BelurzogDrop::Bounce(float t, float start, float change, float duration)
{
    // With start -75 and change 75 the hero is at 0 after half the time, back up at -22.5 after
    // three quarters, and at 0 again at the end.
    const float part = t / duration;
    const float fallen = part < 0.5f ? part * 2
        : part < 0.75f               ? 1 - bounceHeight * (part - 0.5f) * 4
                                     : 1 - bounceHeight + bounceHeight * (part - 0.75f) * 4;
    return start + change * fallen;
}

}
