/*
 * Stages a concert in which a sound wave does the damage. A tween turns the lights on, its end
 * starts the song, a frame of the song's animation releases the wave, and the end of the animation
 * starts the tween back, after which the run completes. In headless parties the lights, gloom and
 * notes are missing, but the tweens and the animation still run, so the steps keep their order.
 * The wave is an Aftermath of its own and works out from its progress which monsters it has
 * reached.
 */
#include "game/visuals/characters/heroes/thosk_ultimate.h"

#include "engine/display/node/drawable.h"
#include "engine/display/utils_drawable.h"
#include "engine/foundation/safe_read.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/area.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/game_play_area_rect.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/heroes/monster_target.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/defs/heroes/animation_sequences_def.h"
#include "game/defs/heroes/attack_animation_info.h"
#include "game/defs/heroes/attack_def.h"
#include "game/effects/heroes/thosk/thosk_hype_handler.h"
#include "game/visuals/characters/attack_run.h"
#include "game/visuals/characters/formation_character.h"
#include "game/visuals/effects/lightning_effect.h"
#include "game/visuals/effects/particle_system.h"

#include <numbers>

namespace game
{

using engine::Drawable;

namespace
{

constexpr std::int32_t soloFrame = 8, waveGraphic = 11736, shaftGraphic = 11867;
constexpr float lightsTime = 0.6f; // seconds until they are on, or off
constexpr float dimmed = 0.1f, bright = 0.3f; // alpha of the beams
constexpr float degrees = 180 / std::numbers::pi_v<float>;

Ref<ParticleSystem> MakeNotes()
{
    const auto notes = New<ParticleSystem>();
    // The system is made once and used again by later runs, so it keeps its drawables when it
    // stops.
    notes->RemoveDrawablesWhenDone = false;
    notes->EmitterAngleRange = {.MaxAngle = 360, .Velocity = 250, .VelocityJitter = 100};
    notes->SetTimeToLive(1);
    notes->SpawnRate = 25;
    notes->RotationJitter = 360;
    notes->SetParticleGraphic("Effect_ViciousMockery_Particle");
    notes->AlphaLerp.Add(1, 0);
    notes->AlphaLerp.Add(0, 1);
    return notes;
}

}

void FormationCharacterAnimationThoskUltimate::Start(const AttackRun& run)
{
    FormationCharacterAnimationAttack::Start(run);
    OstvarsGameController& party = character->GameController();
    // A null lights is what the other methods take as the sign to skip all that is only for show,
    // so the gloom must be made along with it.
    if (!party.GameInstance().IsHeadless()) {
        lights = New<ThoskLights>(character->Position());
        lights->SetZ(character->Y() - 0.5f);
        party.GameScreen().CharacterLayer().addChild(lights);
        gloom = New<LightningEffect>();
        gloom->ApplyPercent = 0;
        party.GameScreen().GameWorldLayer().AddLiveEffect(gloom);
    }
    using H = FormationCharacterAnimationThoskUltimate;
    // Runs without lights too, since its end is what starts the song.
    lightsTween.Init(Bind<&H::SetLights>(this), engine::SimpleTween::EaseLinear, 0, 1, lightsTime);
    lightsTween.OnFinish = WhileRunning([this] { Play(); });
}

// Turns the offsets from the graphic's own space into that of the character layer, where the notes
// and the wave are placed. The result holds only for the moment of the call.
Vector2 FormationCharacterAnimationThoskUltimate::Instrument() const
{
    const Json& data = attackDef->AnimationInfo()->AllData;
    return engine::Utils::TransformPoint(Graphic(), character->GameController().GameScreen().CharacterLayer(),
        {SafeRead::Float(data, "shoot_offset_x"_sym), SafeRead::Float(data, "shoot_offset_y"_sym)});
}

void FormationCharacterAnimationThoskUltimate::SetLights(float on)
{
    // The gloom follows the lamps in steps and reaches at most 0.15. With three of six lamps on
    // SetOn gives 0.4, so it is 0.06; with only the first it is still 0.
    if (lights)
        gloom->ApplyPercent = 0.15f * lights->SetOn(on);
}

void FormationCharacterAnimationThoskUltimate::Play()
{
    Graphic().ClearFrameEvents();
    // Must come after ClearFrameEvents, which would remove it, and before the animation starts, so
    // that the frame can't be missed.
    Graphic().SetFrameEvent(sequencesDef->Ultimate(), soloFrame, WhileRunning([this] { PlaySolo(); }));
    PlayWithManagedCallback(Graphic(), sequencesDef->Ultimate(), Bind(this, [this](bool) { SongEnds(); }));
    if (!lights)
        return;
    lights->Strobe(true);
    if (!notes)
        notes = MakeNotes();
    notes->SetPosition(Instrument());
    notes->ParticleLayer().SetZ(character->Z() - 0.25f);
    notes->Activate(&character->GameController().GameInstance());
    character->CharacterLayer()->addChild(notes);
    character->CharacterLayer()->addChild(&notes->ParticleLayer());
}

void FormationCharacterAnimationThoskUltimate::PlaySolo()
{
    ThoskHypeHandler::PlaySolo(character->ParentSlot() ? character->ParentSlot()->GetHero() : nullptr);
    const auto wave = New<ThoskSoundWave>(*attackInstance, Instrument(), dmg);
    // Set before Begin because the wave calls OnStep in each update without testing it.
    wave->OnStep = WhileRunning([this] { ShakeOnHit(); });
    wave->Begin(ThoskSoundWave::Seconds);
}

void FormationCharacterAnimationThoskUltimate::SongEnds()
{
    if (notes)
        notes->Deactivate();
    // Has to come before the tween: it sets goingOff, which SetOn reads to choose the order in
    // which the lamps go dark.
    if (lights)
        lights->Strobe(false);
    lightsTween.Init(Bind<&FormationCharacterAnimationThoskUltimate::SetLights>(this), engine::SimpleTween::EaseLinear,
        1, 0, lightsTime);
    lightsTween.OnFinish = WhileRunning([this] { Complete(); });
    // The run isn't complete until the lights are off, so the figure walks or idles meanwhile,
    // depending on whether the area scrolls.
    Graphic().SetStopAtEnd(false);
    Graphic().SetSequence(character->GetArea()->ScrollSpeed() != 0 ? sequencesDef->Walk() : sequencesDef->Idle());
    Graphic().gotoAndPlay(0);
}

void FormationCharacterAnimationThoskUltimate::Deactivate(bool finished)
{
    // Stopped first, so that no further step reaches SetLights during the clean-up.
    lightsTween.Stop();
    // The member is emptied at once, so a second call skips this block. The notes are only
    // detached and stay for the next run.
    if (const Ref<ThoskLights> shown = std::exchange(lights, nullptr)) {
        shown->Strobe(false);
        shown->RemoveFromParent();
        character->GameController().GameScreen().GameWorldLayer().RemoveLiveEffect(gloom);
    }
    if (notes) {
        notes->Deactivate();
        notes->RemoveFromParent();
        notes->ParticleLayer().RemoveFromParent();
    }
    Graphic().ClearFrameEvents();
    FormationCharacterAnimationAttack::Deactivate(finished);
}

// --- Lights

ThoskLights::ThoskLights(Vector2 target) : target(target)
{
    SetMouseEnabled(false);
    for (std::size_t i = 0; i < lights.size(); ++i) {
        Spotlight& light = lights[i];
        light.shaft = New<Drawable>(shaftGraphic);
        light.spot = New<Drawable>("circle_32");
        // The six lamps hang 120 apart, from 300 left of the target to 300 right of it. Their
        // nodes aren't added here; SetOn adds those that are lit.
        light.lamp = {target.x - 300 + 120 * static_cast<float>(i), -50};
        for (const Ref<Drawable>& node : {light.shaft, light.spot}) {
            node->SetNineRect({0, 0, 1, 1});
            node->SetAdditive(true);
        }
    }
}

// The first half of part lights the lamps, the second turns and brightens them. At 0.25 the lamps
// of order 0, 0.2 and 0.4 are on, point straight down with alpha 0.1, and the result is 0.4. At
// 0.75 all are on, aim halfway to the target with alpha 0.2, and the result is 1.
float ThoskLights::SetOn(float part)
{
    const float turned = std::clamp(2 * part - 1, 0.f, 1.f);
    float last = 0;
    for (std::size_t i = 0; i < lights.size(); ++i) {
        // On the way out part falls from 1 to 0, so the order is mirrored: lamp 0 gets order 1 and
        // goes dark first, just below 0.5, and lamp 5 gets 0 and goes last.
        const std::size_t before = goingOff ? lights.size() - 1 - i : i;
        const float order = static_cast<float>(before) / static_cast<float>(lights.size() - 1);
        const Spotlight& light = lights[i];
        // Without the second test the lamp of order 0 would stay on at 0.
        const bool on = 2 * part >= order && part > 0;
        for (const Ref<Drawable>& node : {light.shaft, light.spot})
            if (!on)
                node->RemoveFromParent();
            else if (!node->HasParent())
                addChild(node);
        if (on)
            last = std::max(last, order);
        const float alpha = std::lerp(dimmed, bright, turned);
        light.shaft->SetAlpha(alpha);
        light.spot->SetAlpha(alpha / 3);
        Aim(light, Lerp(Vector2{light.lamp.x, target.y}, target, turned));
    }
    return last;
}

void ThoskLights::Aim(const Spotlight& light, Vector2 at)
{
    // The shaft starts at the lamp and is stretched to the length of the beam. A beam straight
    // down gives atan2 = -90 degrees and so a rotation of 0; one equally far right and down gives
    // 45.
    const Vector2 beam = at - light.lamp;
    light.shaft->SetXYUnrounded(light.lamp);
    light.shaft->SetHeight(beam.Length());
    light.shaft->SetRotation(std::atan2(-beam.y, beam.x) * degrees + 90);
    const float width = light.shaft->Width();
    light.spot->SetWidth(width);
    light.spot->SetHeight(width * 2 / 3);
    // The spot is placed by its corner, so half its size is taken off to centre it on the aimed
    // place.
    light.spot->SetXYUnrounded(at - Vector2{width, width * 2 / 3} * 0.5f);
}

void ThoskLights::Strobe(bool on)
{
    // Stopped in both cases, so a repeated call can't leave the old loop running, and no colour
    // change follows the white set below.
    strobeTimer.Stop();
    goingOff = !on;
    if (on)
        strobeTimer.Start(0.1f, Bind<&ThoskLights::ChangeColors>(this), engine::Repeat::Loop);
    else
        for (std::size_t i = 0; i < lights.size(); ++i)
            Tint(i, Color::White);
}

void ThoskLights::Tint(std::size_t number, Color color) const
{
    lights[number].shaft->SetTint(color);
    lights[number].spot->SetTint(color);
}

void ThoskLights::ChangeColors()
{
    // The step equals the distance between neighbouring lamps, so the colours wander: what lamp 1
    // shows now, lamp 0 shows at the next tick.
    hue += 0.1f;
    for (std::size_t i = 0; i < lights.size(); ++i)
        Tint(i, Color::FromHsv({hue + 0.1f * static_cast<float>(i), 1, 1}));
}

// --- The sound

ThoskSoundWave::ThoskSoundWave(HeroAttackInstance& attack, Vector2 start, Quad damage)
    : Aftermath(attack),
      start(start),
      damage(damage)
{
    if (!IsDrawn())
        return;
    node = New<Drawable>(waveGraphic);
    node->SetMouseEnabled(false);
    node->SetXYUnrounded(start);
    Show(*node, Party().GameScreen().CharacterLayer());
}

void ThoskSoundWave::Update(float elapsed)
{
    passed += elapsed;
    const float part = std::min(passed / Seconds, 1.f);
    // Begins as the whole play area, whose right edge gives the wave's goal, and is narrowed
    // further down to the part already crossed. The goal must be read before that.
    Rect swept = Party().PlayAreaRect().PlayArea();
    const Vector2 at = Lerp(start, {swept.Right(), swept.Center().y}, part);
    if (node) {
        node->gotoAndStopByPercentOfSequence(part);
        node->SetXYUnrounded(at);
        node->SetScale(1 + 2 * part);
    }
    OnStep();
    // Reaches from the left edge of the area to the wave, not from its start, so monsters behind
    // the start are hit in the first update. With an area from 0 to 1000 and a start at 200, half
    // the time puts the wave at 600 and the strip covers 0 to 600.
    swept.width = at.x - swept.x;
    for (Monster* const monster : Party().GetArea().GetActiveMonstersInArea(swept)) {
        // The strip contains earlier monsters again in each update, so the set lets each through
        // once. Running() comes first, since a strike may end the wave within the loop.
        if (!Running() || !reached.Add(monster))
            continue;
        monster->PushBack(100, true);
        hits.Strike(Attack(), monster->TargetReference(), damage);
    }
}

}
