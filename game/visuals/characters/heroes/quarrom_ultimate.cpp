/*
 * Moves the wait for another hero's ultimate onto the caster. Start lets either his own figure or
 * a guest at the screen's left edge play the sequence, and both go through Cast, whose frame event
 * calls SendStars. The stars run apart from the animation and make the exchange in Ended, so it
 * also happens where nothing is drawn. If an area change starts first, TransitionStarts makes the
 * exchange at once.
 */
#include "game/visuals/characters/heroes/quarrom_ultimate.h"

#include "engine/core/spline_path.h"
#include "engine/core/util/looks_random.h"
#include "engine/core/util/utils_geometry.h"
#include "engine/foundation/safe_read.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/game_play_area_rect.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/effects/effect_key_def.h"
#include "game/defs/heroes/animation_sequences_def.h"
#include "game/defs/heroes/attack_animation_info.h"
#include "game/defs/heroes/attack_def.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/heroes/upgrade_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/effects/core/effect.h"
#include "game/effects/generic/dfa3.h"
#include "game/hud/ui_controller.h"
#include "game/visuals/characters/aftermath.h"
#include "game/visuals/characters/attack_run.h"
#include "game/visuals/characters/formation_character.h"
#include "game/visuals/effects/particle_system.h"

namespace game
{

using engine::Drawable;

namespace
{

const Json& AnimationData(const AttackDef* attack)
{
    // Static, so that the reference returned for a missing attack or missing info stays valid.
    static const Json none;
    return attack && attack->AnimationInfo() ? attack->AnimationInfo()->AllData : none;
}

// Rounds up, so 0.2 seconds left count as 1 and only a finished wait gives 0. The hero must have
// an ultimate, which callers check first.
float SecondsToWait(const Hero& hero) // whole ones
{
    return std::ceil(hero.UltimateAttack()->CooldownTimer());
}

// With 41.3 seconds left on the other hero, the taker gets a cooldown of 42, the other gets 0, and
// the bonus effect lasts 21.
void TakeWait(Hero& taker, Hero& from, const Json& data)
{
    if (!taker.UltimateAttack() || !from.UltimateAttack())
        return;
    const float seconds = SecondsToWait(from);
    // The wait may have run out while the stars were flying. Then the taker keeps his own cooldown
    // and gets no bonus.
    if (seconds < 1)
        return;
    // Length and timer are set together, so the taker stands at the very start of a cooldown of
    // this length.
    taker.UltimateAttack()->SetCooldownTime(seconds);
    taker.UltimateAttack()->SetCooldownTimer(seconds);
    from.UltimateAttack()->SetCooldownTimer(0);

    const Ref<EffectDef> def = EffectDef::GetEffectDefFromJSONObject(data["bonus_half_time_effect"_sym]);
    // Without an effect in the data the exchange above still stands.
    if (!def)
        return;
    constexpr std::int32_t upgrade = 7851;
    const auto bonus
        = New<Effect>(taker.Controller(), OstvarsGameDataSet::Instance().GetUpgradeDefByID(upgrade), def, &taker);
    bonus->SetOwner(&taker);
    bonus->SetEffectTime(seconds / 2);
    bonus->SetEffectTimeStack(EffectKeyTimeStacking::None);
    bonus->RemoveOnFinish();
    bonus->CheckRequirementsAndApply();
}

// The middle of the hero's ultimate button, turned into the coordinates of the character layer,
// where the stars are drawn. Without a button it is the hero's figure, and without a slot the
// origin.
Vector2 PlaceOfUltimate(const OstvarsGameController& party, const Hero& hero)
{
    const UIController* const hud = party.GameScreen().GetUIController();
    const Drawable* const button = hud ? hud->FindUltimate(hero) : nullptr;
    if (button)
        return party.GameScreen().CharacterLayer().GlobalToLocal(button->ScreenBounds().Center());
    return hero.Slot() ? hero.Slot()->HeroGraphic().Position() : Vector2();
}

}

// The thrown stars. They fly on when the figure has finished.
class FormationCharacterAnimationQuarromUltimate::Stars : public Aftermath
{
public:
    Stars(HeroAttackInstance&, Vector2 from, Hero& to);
    void Fly() { Begin(seconds); }
    void Cancel()
    {
        // Ending leads to Ended, which would make the exchange if a target were still set.
        target = nullptr;
        End();
    }

protected:
    void Update(float elapsed) override;
    void Ended() override;

private:
    void AddParticles();

    static constexpr float seconds = 0.75f;
    // Weak, as the hero may be gone before the stars arrive. Ended then leaves the cooldowns
    // alone.
    Weak<Hero> target;
    // Held by the stars themselves, since they may outlast the animation that sent them.
    const Json data;
    engine::SplinePath way;
    float passed = 0;
    Vector2 last;
    Ref<ParticleSystem> particles; // none in headless parties
};

void FormationCharacterAnimationQuarromUltimate::Start(const AttackRun& run)
{
    FormationCharacterAnimationAttack::Start(run);
    untilEnd(character->GameController().ActiveCampaign().EventDispatcher().AreaChangedTransitionStart,
        Bind<&FormationCharacterAnimationQuarromUltimate::TransitionStarts>(this));
    Hero* const hero = attackInstance->GetHero();
    if (hero && DFA3::IsSwapped(hero))
        PeekIn(hero->GraphicID());
    else
        Cast(Graphic(), *character, Bind(this, [this] { Complete(); }));
}

void FormationCharacterAnimationQuarromUltimate::Cast(Drawable& figure, const Drawable& from, Callback<void()> done)
{
    const std::int32_t sequence = sequencesDef->Ultimate();
    // Keeps the event of an earlier cast from sending stars a second time.
    figure.ClearFrameEvents(sequence);
    // The position is read when the frame comes, not now, so the stars start from where the figure
    // is then. The figure passed as from must therefore last until that frame.
    figure.SetFrameEvent(sequence, SafeRead::Int(AnimationData(attackDef), "shoot_frame"_sym),
        WhileRunning([this, from = &from] { SendStars(from->Position()); }));
    PlayWithManagedCallback(figure, sequence, Bind(this, [done = std::move(done)](bool) { done(); }));
}

// From behind the left edge.
void FormationCharacterAnimationQuarromUltimate::PeekIn(std::int32_t graphic)
{
    guest = New<Drawable>(graphic);
    guest->SetMouseEnabled(false);
    character->CharacterLayer()->addChild(guest);
    // The steps are chained: slide in, cast, slide out, complete. Each is wrapped in WhileRunning,
    // because guest is null once the attack has been deactivated.
    Slide(0, 1, WhileRunning([this] {
        Cast(*guest, *guest, WhileRunning([this] { Slide(1, 0, WhileRunning([this] { Complete(); })); }));
    }));
}

void FormationCharacterAnimationQuarromUltimate::Slide(float from, float to, Callback<void()> done)
{
    const float left = character->GameController().PlayAreaRect().PlayArea().x;
    // With the left edge at 0, part 0 puts the guest upright at -50 and part 1 at -10, leaning by
    // 30 degrees.
    const auto step = [this, left](float part) {
        guest->SetRotation(-30 * part);
        guest->SetXYUnrounded(left - 50 + 40 * part, character->Y() - 15);
    };
    // Puts the guest in its first place at once, rather than leaving it elsewhere until the
    // tween's first step.
    step(from);
    slide.Init(Bind(this, step), engine::SimpleTween::StrongEaseOut, from, to, 0.3f);
    slide.OnFinish = std::move(done);
}

void FormationCharacterAnimationQuarromUltimate::Deactivate(bool finished)
{
    // An area change after the end must not cause another exchange.
    untilEnd.Clear();
    slide.Stop();
    if (const Ref<Drawable> gone = std::exchange(guest, nullptr))
        gone->RemoveFromParent();
    // A finished figure leaves its stars flying and only forgets them. Broken off, it cancels
    // them, and no wait is taken.
    if (Stars* const flying = std::exchange(stars, nullptr); flying && !finished)
        flying->Cancel();
    Graphic().ClearFrameEvents();
    FormationCharacterAnimationAttack::Deactivate(finished);
}

// The order matters: the ultimate is checked before SecondsToWait reads its timer. The blacklist
// belongs to the caster's attack and holds the ids of heroes whose wait he can't take.
bool FormationCharacterAnimationQuarromUltimate::HeroHasValidUlt(Hero& caster, Hero& other)
{
    return &other != &caster && other.UltimateAttackEnabled && other.UltimateAttack() && !other.UltAttacksPaused()
        && SecondsToWait(other) > 0
        && !SafeRead::Lists(AnimationData(caster.UltimateAttack()), "hero_reset_blacklist"_sym, other.Def().ID);
}

Hero* FormationCharacterAnimationQuarromUltimate::FindLongestWaiting() const
{
    Hero* const hero = attackInstance ? attackInstance->GetHero() : nullptr;
    Hero* found = nullptr;
    // Whole seconds are compared, and only a longer wait replaces the one found. With 41.2 and
    // 41.9 left both count as 42, and the hero who comes first in the formation stays.
    if (hero)
        for (Hero* const other : character->GameController().GetFormation().GetHeroes())
            if (HeroHasValidUlt(*hero, *other) && (!found || SecondsToWait(*other) > SecondsToWait(*found)))
                found = other;
    return found;
}

void FormationCharacterAnimationQuarromUltimate::SendStars(Vector2 from)
{
    // Chosen at the shoot frame, not at the start of the attack. If nobody is waiting, the figure
    // plays on without stars.
    Hero* const other = FindLongestWaiting();
    if (!other)
        return;
    const Json& data = AnimationData(attackDef);
    const Vector2 offset{static_cast<float>(SafeRead::Int(data, "shoot_offset_x"_sym)),
        static_cast<float>(SafeRead::Int(data, "shoot_offset_y"_sym))};
    const auto sent = New<Stars>(*attackInstance, from + offset, *other);
    // Kept only so that Deactivate can cancel them. The pointer is weak, as the stars may end
    // before the figure does.
    stars = sent;
    sent->Fly();
}

// The figure won't come to its end.
void FormationCharacterAnimationQuarromUltimate::TransitionStarts()
{
    // A hero is found only if the attack instance and its hero exist, so both can be used here
    // without another check.
    if (Hero* const other = FindLongestWaiting())
        TakeWait(*attackInstance->GetHero(), *other, AnimationData(attackDef));
}

// --- The stars

FormationCharacterAnimationQuarromUltimate::Stars::Stars(HeroAttackInstance& attack, Vector2 from, Hero& to)
    : Aftermath(attack),
      target(&to),
      data(AnimationData(attack.GetAttackDef())),
      last(from)
{
    constexpr float bend = 500;
    // Without drawing, the path stays empty and particles null. The flight still takes its time
    // and ends in the exchange.
    if (!IsDrawn())
        return;
    const Vector2 end = PlaceOfUltimate(Party(), to);
    way.Add(from);
    // Pushes the middle of the path 500 units sideways, so the stars fly in a bow. From (0, 0) to
    // (600, 0) the middle point lies at x 300, 500 units off the straight line.
    way.Add(Lerp(from, end, 0.5f) + engine::Utils::Perpendicular((from - end).Normalized()) * bend);
    way.Add(end);
    AddParticles();
}

void FormationCharacterAnimationQuarromUltimate::Stars::AddParticles()
{
    particles = New<ParticleSystem>();
    particles->SpawnShape = ParticleSystem::GetRadiusSpawnShape(30);
    particles->SetParticleGraphic("Effect_DivinityStar");
    particles->SpawnRate = 50;
    particles->SetTimeToLive(0.5f);
    particles->VelocityDamp = 0.15f;
    particles->ScaleJitter = 1;
    particles->RotationJitter = 360;
    particles->RotationLerp.Add(0, 0);
    particles->RotationLerp.Add(360 + 360 * engine::LooksPart(), 1);
    particles->AlphaLerp.Add(0, 0);
    particles->AlphaLerp.Add(1, 0.1f);
    particles->AlphaLerp.Add(0, 1);
    particles->ScaleLerp.Add({1, 1}, 0);
    particles->ScaleLerp.Add({0, 0}, 1);
    Drawable& layer = Party().GameScreen().CharacterLayer();
    particles->ParticleLayer().SetAdditive(true);
    particles->ParticleLayer().SetZ(9999999);
    // Stars already in the air may outlive the flight by up to half a second, so both nodes leave
    // only when the system has finished. The callback is bound to the particles because this
    // object may be gone by then.
    particles->OnFinished = Bind(particles, [](ParticleSystem& ended) {
        ended.ParticleLayer().RemoveFromParent();
        ended.RemoveFromParent();
    });
    particles->SetPosition(last);
    layer.addChild(&particles->ParticleLayer());
    layer.addChild(particles);
    particles->Activate(&Party().GameInstance());
}

void FormationCharacterAnimationQuarromUltimate::Stars::Update(float elapsed)
{
    passed += elapsed;
    if (!particles)
        return;
    // After 0.3 of the 0.75 seconds this is the point at 0.4 of the path. The limit keeps a long
    // last step from running past the end.
    const Vector2 place = way.GetPositionAlongPath_Accurate(std::min(passed / seconds, 1.f));
    // Distance per whole flight, not per second: 10 units in a step of 0.015 seconds give 10 /
    // 0.02 = 500. The lower limit avoids dividing by zero in a step of no length.
    particles->InitialVelocity = (place - last) / std::max(elapsed / seconds, 0.01f);
    particles->SetPosition(place);
    last = place;
}

void FormationCharacterAnimationQuarromUltimate::Stars::Ended()
{
    // Stops the source of the stars; OnFinished then takes the nodes away.
    if (particles)
        particles->Deactivate();
    Hero* const taker = Attack().GetHero();
    if (taker && target)
        TakeWait(*taker, *target, data);
}

}
