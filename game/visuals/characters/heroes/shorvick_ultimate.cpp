/*
 * Lets sleet fall on the place of the first target, freezes the ground there and strikes the
 * circle at even intervals. A counter joins two things that end at different times, the figure's
 * sequence and the sleet with its strikes, and completes the attack when both are done. The
 * particles are mere show and are left out in headless parties, while ground and strikes come on
 * the same timers. However the attack ends, it leaves snowy weather behind.
 */
#include "game/visuals/characters/heroes/shorvick_ultimate.h"

#include "engine/foundation/safe_read.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/area.h"
#include "game/battle/campaign_event_types.h"
#include "game/battle/heroes/attack_source.h"
#include "game/battle/heroes/damage_result.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/heroes/monster_target.h"
#include "game/battle/heroes/monster_target_source.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/defs/battle/area_def.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/heroes/animation_sequences_def.h"
#include "game/defs/heroes/attack_animation_info.h"
#include "game/defs/heroes/attack_def.h"
#include "game/visuals/background/paralax_background.h"
#include "game/visuals/characters/attack_run.h"
#include "game/visuals/characters/formation_character.h"
#include "game/visuals/effects/particle_system.h"
#include "game/visuals/ground/ground_effect_area.h"

namespace game
{

namespace
{

// The fall time serves both the drops and the wait before the strikes begin, so that picture and
// damage stay together.
constexpr float fallSeconds = 1, splashSeconds = 0.5f;
constexpr Vector2 fallSpeed{800, 1200};

}

FormationCharacterAnimationShorvickUltimate::FormationCharacterAnimationShorvickUltimate(FormationCharacter& character)
    : FormationCharacterAnimationAttack(character),
      running(engine::CountWaiterMode::WaitForGo)
{
}

void FormationCharacterAnimationShorvickUltimate::Start(const AttackRun& run)
{
    FormationCharacterAnimationAttack::Start(run);
    running.Init(WhileRunning([this] { Complete(); }));
    // This wait is for the figure's sequence; BeginSleet adds its own. Go comes last, so the
    // attack can't complete before both have been counted. Without a target only the sequence is
    // waited for.
    running.Wait();
    PlayWithManagedCallback(Graphic(), sequencesDef->Ultimate(), Bind(this, [this](bool) {
        // There are no particles in a headless party or without a target. Otherwise the sleet
        // stops with the figure, and its last drops land one fall time later.
        if (sleet)
            sleet->Deactivate();
        running.WaitDone();
    }));
    if (!targets.empty() && targets.front()->Target)
        BeginSleet(targets.front()->Target->Position());
    running.Go();
}

void FormationCharacterAnimationShorvickUltimate::BeginSleet(Vector2 center)
{
    running.Wait();
    if (!character->GameController().GameInstance().IsHeadless())
        ShowSleet(center);
    // The last strike comes as late after the first drop as the figure's end after its beginning.
    strikesLeft = std::max(1, SafeRead::Count(attackDef->AnimationInfo()->AllData, "num_ticks"_sym, 1));
    // At least one strike keeps this from dividing by zero. Say 60 frames at 30 a second and 4
    // strikes: the interval is 0.5 seconds, the first strike comes at 1 + 0.5 and the last at 3,
    // one second after the figure's end.
    const float interval = float(Graphic().TotalFrames()) / Graphic().Framerate() / float(strikesLeft);
    New<engine::SimpleTimer>(fallSeconds, WhileRunning([this, center, interval] {
        FreezeGround(center);
        // The timer waits one interval before its first strike. The lower bound keeps a very short
        // sequence from giving an interval of 0.
        StartTimer(
            striking, std::max(0.01f, interval), Bind(this, [this, center] { Strike(center); }), engine::Repeat::Loop);
        striking.PlayCondition = nullptr; // the sleet also falls while the party's battle stands still
    }));
}

void FormationCharacterAnimationShorvickUltimate::ShowSleet(Vector2 center)
{
    const OstvarsGameController& party = character->GameController();
    engine::Drawable& layer = party.GameScreen().AreaForegroundLayer();
    const auto begin = [&layer](std::string_view graphic) {
        const auto particles = New<ParticleSystem>();
        particles->SetParticleGraphic(graphic);
        particles->RemoveDrawablesWhenDone = false;
        particles->ScaleJitter = 0.5f;
        // Each system puts two nodes into the layer, itself and its particle layer, so both have
        // to be taken out when it finishes.
        particles->OnFinished = Bind(particles, [](ParticleSystem& ended) {
            ended.ParticleLayer().RemoveFromParent();
            ended.RemoveFromParent();
        });
        layer.addChild(particles);
        layer.addChild(&particles->ParticleLayer());
        return particles;
    };
    const Ref<ParticleSystem> splashes = begin("Effect_ShorvickSleetStormHit");
    splashes->DoneOnFinishAnimation = true;
    splashes->SetTimeToLive(0);
    // The splashes don't run on their own; the sleet is given them as the spawner for where its
    // drops finish.
    splashes->RunAuto = false;
    sleet = begin("Effect_ShorvickSleetStorm");
    sleet->SetTimeToLive(fallSeconds);
    sleet->InitialVelocity = fallSpeed;
    sleet->VelocityJitter = {100, 280};
    sleet->ExtraVelocityLerp.SetOverride({party.GetArea().GetParalaxBackground().Speed(), 0});
    sleet->SpawnShape = ParticleSystem::GetRadiusSpawnShape(float(attackDef->AOERadius));
    sleet->SpawnRate = SafeRead::Float(attackDef->AnimationInfo()->AllData, "sleet_spawn_rate"_sym, 150);
    // The source is set back by one whole fall, so that drops end around the center: for a center
    // of (900, 500) it lies at (100, -700).
    sleet->SetPosition(center - fallSpeed * fallSeconds);
    sleet->AddParticleFinishSpawner(*splashes);
    sleet->Activate(&party.GameInstance());
}

void FormationCharacterAnimationShorvickUltimate::FreezeGround(Vector2 center)
{
    const Json& data = attackDef->AnimationInfo()->AllData;
    std::vector<Ref<EffectDef>> effects;
    // `given` holds bare pointers for Create, so `effects` must keep the definitions alive until
    // that call is over. Entries that yield no definition are skipped.
    std::vector<EffectDef*> given;
    for (const Json& effect : data["area_effects"_sym].Items())
        if (const Ref<EffectDef> def = EffectDef::GetEffectDefFromJSONObject(effect)) {
            effects.push_back(def);
            given.push_back(def);
        }
    GroundEffectArea::Create(character->GameController(), attackInstance->Source(), "shorvick_ult"_sym, center,
        float(attackDef->AOERadius), float(SafeRead::Int(data, "ground_effect_duration"_sym, 1)), given,
        {.Primary = {"Effect_ShorvickIcyGround"}, .Density = 5});
}

void FormationCharacterAnimationShorvickUltimate::Strike(Vector2 center)
{
    const AttackAnimationInfo& info = *attackDef->AnimationInfo();
    if (info.ShakeOnHit > 0)
        ShakeScreen(3, info.ShakeOnHit);
    OnMeleeHit(); // with each strike
    // The circle is searched again for each strike, so monsters that have walked in are hit and
    // those that have left are spared.
    targetSource->ClearTargets();
    targetSource->GetAOETargets(center, float(attackDef->AOERadius), [this](MonsterTarget& found, float) {
        targetSource->AddSpecificTarget(found.GetMonster(), 1);
        return true;
    });
    for (const Ref<TargetInfo>& struck : targetSource->GetNewTargets())
        if (attackInstance)
            attackInstance->DamageMonsterTarget(
                struck, dmg, ShouldDoTargetUniqueHit(*struck->Target) ? info.UniqueHitMultiplier : 0);
    if (--strikesLeft > 0)
        return;
    // The timer repeats, so it must be stopped here; another strike would report the sleet as done
    // a second time.
    striking.Stop();
    New<engine::SimpleTimer>(splashSeconds, WhileRunning([this] { running.WaitDone(); })); // the last drops splash
}

void FormationCharacterAnimationShorvickUltimate::Deactivate(bool finished)
{
    // The counter is cleared first, so that nothing below can complete an attack that is already
    // ending.
    running.Clear();
    // The member is emptied before the call, so the sleet can't be reached through it while it is
    // being shut down.
    if (const Ref<ParticleSystem> ended = std::exchange(sleet, nullptr))
        ended->Deactivate();
    LetItSnow();
    FormationCharacterAnimationAttack::Deactivate(finished);
}

void FormationCharacterAnimationShorvickUltimate::LetItSnow()
{
    OstvarsGameController& party = character->GameController();
    const WeatherType now = party.GetWeatherType();
    // Rime stays as it is, while any other weather gives way to plain snowing; the tint is passed
    // in both cases.
    party.SetWeather(now == WeatherType::Rime ? now : WeatherType::SnowingOnly,
        *Json::Parse(R"({"snow_tint": "#a8dcfc"})"), WeatherChangeSource::HeroUlt);
}

}
