/*
 * Runs the ultimate as one animation sequence whose frame events call the steps: up at frame 3,
 * down in the middle at 5, commune from 6, strike at 59, up again at 78. Wait pauses the figure
 * during flight and landing, so the tween and the sequence can't drift apart. Between frames 40
 * and 45 she sways until the commune timer runs out. Yubbi flies on its own clock from Start on
 * and restarts that timer through a callback when it touches a new monster. Deactivate undoes what
 * the steps have changed, at whatever step the attack ends.
 */
#include "game/visuals/characters/heroes/lioma_ultimate.h"

#include "engine/core/enter_frame_manager.h"
#include "engine/core/spline_path.h"
#include "engine/core/util/utils_random.h"
#include "engine/display/play_with_callback.h"
#include "engine/foundation/safe_read.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area.h"
#include "game/battle/game_play_area_rect.h"
#include "game/battle/heroes/attack_source.h"
#include "game/battle/heroes/damage_result.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/heroes/animation_sequences_def.h"
#include "game/defs/heroes/attack_animation_info.h"
#include "game/defs/heroes/attack_def.h"
#include "game/effects/core/effect.h"
#include "game/visuals/background/paralax_background.h"
#include "game/visuals/characters/aftermath.h"
#include "game/visuals/characters/attack_run.h"
#include "game/visuals/characters/blur_line.h"
#include "game/visuals/characters/formation_character.h"
#include "game/visuals/effects/particle_system.h"

#include <numbers>

namespace game
{

using engine::Drawable;
using engine::SimpleTween;

namespace
{

constexpr float pi = std::numbers::pi_v<float>;
constexpr float flightTime = 0.1f; // up, and down again
constexpr float communeTime = 10; // after the last new monster
constexpr float swayRate = 10; // frames a second
const Symbol& pauseKey = "FormationCharacterAnimationLiomaUltimate"_sym;

}

// Fades in beside her, pulses, and fades out.
class FormationCharacterAnimationLiomaUltimate::Morivex : public Drawable
{
public:
    explicit Morivex(Vector2 place) : Drawable(10083)
    {
        SetMouseEnabled(false);
        SetScaleX(-1);
        SetPosition(place);
        SetFlattenedAlpha(true);
        SetAlpha(0);
        // Leave may come before the coming sequence is through. The flag then keeps this callback
        // from putting idle over the leaving sequence.
        engine::PlayWithCallback::Play(*this, coming, Bind(this, [this] {
            if (!leaves) {
                SetStopAtEnd(false);
                SetSequence(idle);
                gotoAndPlay(0);
            }
        }));
        listen(engine::EnterFrameManager::Instance(), Bind<&Morivex::Update>(this));
    }
    void Leave()
    {
        leaves = true;
        engine::PlayWithCallback::Play(*this, leaving, Bind(this, [this] {
            listen.Clear();
            RemoveFromParent();
        }));
    }

private:
    // The fade follows the frames and the pulse follows the age. At frame 5 of a coming sequence
    // of 20 shown is 0.25, and the pulse swings between 1 and 0.5 in about 3.3 seconds, so alpha
    // lies between 0.125 and 0.25 there.
    void Update(float elapsed)
    {
        constexpr float pulseTime = 1 / 0.3f;
        age += elapsed;
        const std::int32_t sequence = GetSequence();
        const float played
            = static_cast<float>(CurrentFrame()) / static_cast<float>(std::max(1, GetSequenceLength(sequence)));
        const float shown = sequence == coming ? played : sequence == leaving ? 1 - played : 1;
        SetAlpha(shown * (0.75f + 0.25f * std::cos(2 * pi * age / pulseTime)));
    }

    static constexpr std::int32_t idle = 0, coming = 1, leaving = 2; // sequences
    base::Subscriptions listen;
    float age = 0;
    bool leaves = false;
};

// Flies once round the field, and puts effects on the monsters near her way. They last until she ends.
class FormationCharacterAnimationLiomaUltimate::Yubbi : public Aftermath
{
public:
    Yubbi(HeroAttackInstance&, Callback<void()> foundOne);
    void Leave();

protected:
    void Update(float elapsed) override;
    void Ended() override { Leave(); }

private:
    void ChooseWay();
    void Fly(Vector2 to);
    void MakeTrail();
    void Touch(Monster&);

    const Callback<void()> foundOne;
    const float reach;
    const std::vector<Ref<EffectDef>> gifts;
    // A monster that stays in reach over many updates gets the gifts once.
    Set<Weak<Monster>> touched;
    engine::SplinePath way;
    float passed = 0; // seconds
    bool left = false;
    Ref<Drawable> figure; // none in headless parties
    Ref<ParticleSystem> trail; // none in headless parties
};

void FormationCharacterAnimationLiomaUltimate::Start(const AttackRun& run)
{
    using A = FormationCharacterAnimationLiomaUltimate;
    FormationCharacterAnimationAttack::Start(run);
    const std::int32_t sequence = sequencesDef->Ultimate();
    Drawable& figure = Graphic();
    // Taken before the sway slows the figure, so that it can be put back later.
    framerate = figure.Framerate();
    figure.ClearFrameEvents();
    const auto at = [&](std::int32_t frame, void (A::*step)()) {
        figure.SetFrameEvent(sequence, frame, WhileRunning([this, step] { (this->*step)(); }));
    };
    at(3, &A::FlyUp);
    at(5, &A::LandInTheMiddle);
    at(6, &A::BeginToCommune);
    // Frame 40 plays forwards at 10 frames a second and TurnBack sends her back from 45, so one
    // way takes 5 frames or half a second. Played backwards she meets this event again and turns.
    figure.SetFrameEvent(sequence, 40, WhileRunning([this] {
        Graphic().SetFramerate(swayRate);
        Graphic().play();
    }));
    at(45, &A::TurnBack);
    at(59, &A::Strike);
    at(78, &A::FlyUp);
    figure.SetStopAtEnd(true);
    figure.AnimationCompleted = WhileRunning([this] { Complete(); });
    figure.SetSequence(sequence);
    figure.gotoAndPlay(0);
    // Yubbi sets out before she has flown up, so a find may start the commune timer early.
    // BeginToCommune then starts it anew.
    yubbi = New<Yubbi>(*attackInstance, WhileRunning([this] { WaitForYubbi(); }));
    yubbi->Begin(0);
}

// part runs from 0 to 1. While the figure is paused the sequence can't reach the next step, so one
// tween is enough for them.
void FormationCharacterAnimationLiomaUltimate::Wait(float seconds, Callback<void(float)> update)
{
    Graphic().PauseAnimation();
    move.Init(std::move(update), SimpleTween::EaseLinear, 0, 1, seconds);
    move.OnFinish = WhileRunning([this] { Graphic().ResumeAnimation(); });
}

// Scales the height she started from, kept by value; scaling the current one would shrink it anew
// with each tick. From y 300 she is at 150 after half the time and at 0 at the end.
void FormationCharacterAnimationLiomaUltimate::FlyUp()
{
    const Vector2 from = character->Position();
    Wait(
        flightTime, Bind(this, [this, from](float part) { character->SetXYUnrounded({from.x, from.y * (1 - part)}); }));
}

// She stands in the middle at once; what comes down is the line. With the middle at y 400 it is
// 250 long at half time and 500 at the end. Headless parties wait just as long, so the frames keep
// their timing.
void FormationCharacterAnimationLiomaUltimate::LandInTheMiddle()
{
    OstvarsGameController& party = character->GameController();
    // Needs the Resume with the same key in Deactivate, or the background would stand still after
    // the attack.
    party.GetArea().GetParalaxBackground().Pause(pauseKey);
    const Vector2 place = party.PlayAreaRect().PlayArea().Center(), sky{place.x, -100};
    character->SetHeroPos(place, true);
    if (!party.GameInstance().IsHeadless()) {
        trail = New<BlurLine>();
        trail->UseCenterPivot = true;
        trail->Init(35, 0.85f, 125, true);
        trail->SetTint({0, 1, 1, 1});
        trail->SetPosition(sky);
        party.GameScreen().CharacterLayer().addChild(trail);
    }
    Wait(flightTime, Bind(this, [this, way = place - sky](float part) {
        if (trail)
            trail->SetLine(way * part);
    }));
}

void FormationCharacterAnimationLiomaUltimate::BeginToCommune()
{
    const OstvarsGameController& party = character->GameController();
    // Emptying trail hands the line to the fade, so a Deactivate during that half second doesn't
    // cut it off.
    if (const Ref<BlurLine> fading = std::exchange(trail, nullptr)) {
        const auto fade
            = New<SimpleTween>(Bind<&Drawable::SetAlpha>(fading.Get()), SimpleTween::EaseLinear, 1.f, 0.f, 0.5f);
        fade->OnFinish = Bind<&Drawable::RemoveFromParent>(fading.Get());
    }
    ShakeScreen(
        SafeRead::Int(attackDef->AnimationInfo()->AllData, "lioma_superhero_landing_shake_amount"_sym, 10), 0.1f);
    if (!party.GameInstance().IsHeadless()) {
        const Vector2 middle = party.PlayAreaRect().PlayArea().Center();
        morivex = New<Morivex>(middle + Vector2{2 * character->Width(), -character->Height() / 2});
        morivex->SetZ(middle.y);
        party.GameScreen().CharacterLayer().addChild(morivex);
    }
    WaitForYubbi();
}

// --- The commune

void FormationCharacterAnimationLiomaUltimate::WaitForYubbi()
{
    // A new find starts the 10 seconds over. Yubbi's flight takes 5, so a find at its very end
    // keeps her here until second 15 of the flight. The end plays forwards, as she may just be
    // swaying backwards.
    StartTimer(commune, communeTime, Bind(this, [this] {
        Graphic().SetFramerate(framerate);
        Graphic().play();
    }));
    commune.PlayCondition = nullptr; // it also ends while the party's battle stands still
}

// While the timer runs, frame 45 is where the sway turns. Once it has run out the sequence goes on
// past here towards Strike.
void FormationCharacterAnimationLiomaUltimate::TurnBack()
{
    if (commune.Active())
        return Graphic().play(Drawable::PlayMode::Backwards);
    Graphic().SetFramerate(framerate);
    if (const Ref<Morivex> leaving = std::exchange(morivex, nullptr))
        leaving->Leave();
    // Leave and not End: Yubbi goes out of sight, but the effects stay until Deactivate.
    yubbi->Leave();
}

void FormationCharacterAnimationLiomaUltimate::Strike()
{
    // Strikes by place and not by the attack's targets: whoever is within the radius when frame 59
    // comes.
    const auto radius
        = static_cast<float>(SafeRead::Int(attackDef->AnimationInfo()->AllData, "lioma_damage_radius"_sym, 100));
    for (Monster* const monster : character->GetArea()->GetMonstersInRange(character->Position(), radius))
        if (attackInstance) // a death may end the area, and the attack
            monster->DamageMonster(
                dmg, MonsterDamageCategory::Other, attackInstance->Source(), {.NumUniqueHits = 1, .PopDamage = true});
}

// Serves a finished attack and one broken off alike, so it has to cope with a paused figure, a
// slowed framerate or a line half drawn.
void FormationCharacterAnimationLiomaUltimate::Deactivate(bool finished)
{
    character->GameController().GetArea().GetParalaxBackground().Resume(pauseKey);
    move.Stop();
    commune.Stop();
    Drawable& figure = Graphic();
    figure.ClearFrameEvents();
    figure.AnimationCompleted = nullptr;
    figure.ResumeAnimation();
    figure.SetFramerate(framerate);
    ReturnToNormalGraphicState();
    if (const Ref<BlurLine> gone = std::exchange(trail, nullptr))
        gone->RemoveFromParent();
    if (const Ref<Morivex> leaving = std::exchange(morivex, nullptr))
        leaving->Leave();
    if (const Ref<Yubbi> ended = std::exchange(yubbi, nullptr))
        ended->End();
    FormationCharacterAnimationAttack::Deactivate(finished);
}

// --- Yubbi

FormationCharacterAnimationLiomaUltimate::Yubbi::Yubbi(HeroAttackInstance& attack, Callback<void()> foundOne)
    : Aftermath(attack),
      foundOne(std::move(foundOne)),
      reach(static_cast<float>(
          SafeRead::Int(attack.GetAttackDef()->AnimationInfo()->AllData, "yubbi_effect_radius"_sym, 100))),
      gifts(EffectDef::GetEffectDefsFromJSONObjectList(
          attack.GetAttackDef()->AnimationInfo()->AllData["yubbi_effects"_sym].Items()))
{
    // Comes before the check, as Update needs the way in headless parties too: Yubbi gives its
    // effects there unseen.
    ChooseWay();
    if (!IsDrawn())
        return;
    Drawable& layer = Party().GameScreen().CharacterLayer();
    figure = New<Drawable>(10082);
    figure->SetMouseEnabled(false);
    figure->SetPosition(way[0]);
    figure->gotoAndPlay(0);
    Show(*figure, layer);
    MakeTrail();
    Show(trail->ParticleLayer(), layer);
    Show(*trail, layer);
    trail->Activate(&Party().GameInstance());
}

// Once round the middle, one way or the other.
void FormationCharacterAnimationLiomaUltimate::Yubbi::ChooseWay()
{
    using engine::Utils::RandomFloat;
    // In a field of 800 by 600 at the origin, aside is 100. With downFirst the way runs from
    // (-100, in) over (500, 0), (800, 300), (500, 600), (300, 300) and (500, 0) again to (900,
    // out); otherwise the 0 and the 600 change places.
    const Rect field = Party().PlayAreaRect().PlayArea();
    const Vector2 middle = field.Center();
    const float aside = field.width / 8, bottom = field.y + field.height, in = field.y + field.height * RandomFloat(),
                out = field.y + field.height * RandomFloat();
    const bool downFirst = RandomFloat() > 0.5f;
    const float first = downFirst ? field.y : bottom, second = downFirst ? bottom : field.y;
    for (const Vector2 point : {Vector2{field.x - 100, in}, {middle.x + aside, first},
             {field.x + field.width, middle.y}, {middle.x + aside, second}, {middle.x - aside, middle.y},
             {middle.x + aside, first}, {field.x + field.width + 100, out}})
        way.Add(point);
}

void FormationCharacterAnimationLiomaUltimate::Yubbi::MakeTrail()
{
    constexpr std::int32_t steps = 9;
    trail = New<ParticleSystem>();
    trail->SpawnShape = ParticleSystem::GetRadiusSpawnShape(30);
    trail->VelocityJitter = {25, 25};
    trail->SpawnRate = 100;
    // Ten keys from part 0 to 1, along a quarter of a cosine. At i = 6 size is 0.5, so alpha is
    // 0.3 and scale 0.25; at 9 both reach about 0, while the hue has gone once round.
    for (std::int32_t i = 0; i <= steps; ++i) {
        const float part = static_cast<float>(i) / steps, size = std::cos(part * pi / 2);
        trail->AlphaLerp.Add(0.6f * size, part);
        trail->ScaleLerp.Add(Vector2{0.5f, 0.5f} * size, part);
        trail->TintLerp.Add(Color::FromHsv({part, 0.25f, 1}), part);
    }
}

void FormationCharacterAnimationLiomaUltimate::Yubbi::Update(float elapsed)
{
    constexpr float seconds = 5;
    if (left || passed >= seconds)
        return;
    // Capped, so the last step lands on the end of the way, and the check above then stops the
    // flight.
    passed = std::min(seconds, passed + elapsed);
    const Vector2 place = way.GetPositionAlongPath_Fast(passed / seconds); // each bend takes equally long
    if (figure)
        Fly(place);
    // Running is asked again for each monster, as a touch may end the attack. A transitioning
    // monster is passed over before Add, so it isn't marked and can still be touched later.
    for (Monster* const monster : Party().GetArea().GetMonstersInRange(place, reach))
        if (Running() && !monster->Transitioning() && touched.Add(monster))
            Touch(*monster);
}

void FormationCharacterAnimationLiomaUltimate::Yubbi::Fly(Vector2 to)
{
    // Has to be read before the figure moves. A step of (3, 4) gives the direction (0.6, 0.8) and
    // the particle velocity (6, 33); a step of almost no length gives no direction, so nothing is
    // divided by zero.
    const Vector2 step = to - figure->Position();
    const Vector2 direction = step.Length() > 1e-5f ? step * (1 / step.Length()) : Vector2();
    trail->SetPosition(to - Vector2{0, 50});
    trail->InitialVelocity = direction * 10 + Vector2{0, 25};
    trail->SetZ(to.y - 1);
    trail->ParticleLayer().SetZ(to.y - 1);
    figure->SetScaleX(step.x >= 0 ? 1 : -1);
    figure->SetXYUnrounded(to);
    figure->SetZ(to.y);
}

// An effect that Apply doesn't give is not announced, but the find still counts: foundOne is
// called once per touched monster if there are gifts at all.
void FormationCharacterAnimationLiomaUltimate::Yubbi::Touch(Monster& monster)
{
    for (const Ref<EffectDef>& gift : gifts)
        if (const Ref<Effect> given = Apply(gift, monster))
            Party().ActiveCampaign().EventDispatcher().FireGroundAreaEffectAddedToMonster(
                Attack().Source(), monster, given);
    if (!gifts.empty())
        foundOne();
}

// The trail is made along with the figure, so testing the figure covers both.
void FormationCharacterAnimationLiomaUltimate::Yubbi::Leave()
{
    left = true;
    if (!figure)
        return;
    trail->Deactivate();
    trail->RemoveFromParent();
    trail->ParticleLayer().RemoveFromParent();
    figure->RemoveFromParent();
}

}
