/*
 * Three projectiles that use the flight of Projectile in their own ways. Cloudkill doesn't travel:
 * it is put on its target, makes its impact within Go, and is ended by a timer or a change of
 * area, whichever comes first. ControlWater strikes once when it reaches the target and ends with
 * its way. BlindingGleam turns the progress of a flight into the strength of a flash. For the
 * cloud and the wave ImpactComplete does nothing, so they call Finished themselves.
 */
#include "game/visuals/projectiles/cloud_wave_gleam.h"

#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/heroes/queued_damage_helper.h"
#include "game/battle/heroes/target.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/user/account/user_options.h"
#include "game/visuals/effects/lightning_effect.h"
#include "game/visuals/effects/particle_system.h"

#include <numbers>

namespace game
{

// --- Cloud

void Cloudkill::Go(OstvarsGameController& party, Target& aim, engine::Drawable& parent, Callback<void()> done)
{
    Projectile::Go(party, aim, parent, std::move(done));
    stay.PlayCondition = Bind<&OstvarsGameController::ShouldGameTimersRun>(controller);
    stay.Start(SafeRead::Float(details, "duration"_sym, 5), Bind<&Cloudkill::Finished>(this));
    listen(controller->ActiveCampaign().EventDispatcher().AreaChangedTransitionStart, Bind<&Cloudkill::Finished>(this));
    Impact();
    HideGraphic(); // the one of the hero's skin
}

void Cloudkill::Finished()
{
    // The timer and the change of area both lead here. The first to come drops the other, which
    // would otherwise finish the cloud a second time.
    stay.Stop();
    listen.Clear();
    Projectile::Finished();
}

void Cloudkill::GoToTarget(engine::SimpleTween::TweenFunction)
{
    // The base's GoToTarget isn't called, so no flight starts here. Start and end are one point,
    // and AddTrail takes its depth from it.
    startPos = targetPos = target->Position();
    SetPosition(targetPos);
}

Ref<ParticleSystem> Cloudkill::MakeTrail() const
{
    const auto cloud = New<ParticleSystem>();
    cloud->SpawnRate = 10;
    cloud->SpawnShape = ParticleSystem::GetRadiusSpawnShape(100);
    cloud->InitialVelocity = {};
    cloud->VelocityJitter = {50, 1};
    cloud->ExtraVelocityLerp.Add({});
    cloud->ExtraVelocityLerp.Add({-100, 0});
    for (const float scale : {0.5f, 1.f, 0.5f})
        cloud->ScaleLerp.Add({scale, scale});
    cloud->AlphaLerp.Add(0, 0);
    cloud->AlphaLerp.Add(1, 0.1f);
    cloud->AlphaLerp.Add(0, 1);
    return cloud;
}

void Cloudkill::AddTrail()
{
    Projectile::AddTrail();
    // A puff lives as long as the cloud stays. Go reads the same key with the same default, so
    // change both together.
    trail->SetTimeToLive(SafeRead::Float(details, "duration"_sym, 5));
    trail->SetParticleGraphics(details.Has("cloud_graphics"_sym)
            ? SafeRead::ListString(details, "cloud_graphics"_sym)
            : std::vector<std::string>{"Effect_FluffyCloud1", "Effect_FluffyCloud2"});
    SetTrailDepth(targetPos.y + 5);
}

// --- Wave

ControlWater::ControlWater()
{
    speed = 1000;
    hasTrail = false;
    defaultProjectileID = 15678;
}

void ControlWater::Go(OstvarsGameController& party, Target& aim, engine::Drawable& parent, Callback<void()> done)
{
    hasStruck = false;
    Projectile::Go(party, aim, parent, std::move(done));
    // Without the offset in x this is the time to the target itself, while timeToTarget covers the
    // whole way. It must be known before UpdateMove(0), which sets the first scale from it.
    timeToDamage = ComputeTimeToTarget(startPos, {targetPos.x - targetOffset.x, targetPos.y});
    UpdateMove(0);
}

void ControlWater::UpdateMove(float val)
{
    Projectile::UpdateMove(val);
    const float time = val * timeToTarget;
    // Grows from 0.2 to 1.3 at the target, then loses 0.6 in 1.4 seconds and stays at 0.7. With
    // timeToDamage 0.5 it is 0.75 after 0.25 seconds, and 1 at 0.7 seconds past the target. A
    // timeToDamage of 0 takes the second branch, so nothing is divided by it.
    const float scale = time < timeToDamage ? 0.2f + 1.1f * time / timeToDamage
                                            : std::max(0.7f, 1.3f - 0.6f * (time - timeToDamage) / 1.4f);
    projectileGraphic->SetScaleX(-scale);
    projectileGraphic->SetScaleY(scale);
    SetZ(target->Y() + 100);
    if (time >= timeToDamage)
        Strike();
}

void ControlWater::Strike()
{
    // UpdateMove comes here on each move past the target; only the first call of a flight has an
    // impact.
    if (!std::exchange(hasStruck, true))
        Impact();
}

void ControlWater::MoveComplete()
{
    Strike(); // its way may end before the target
    HideGraphic();
    Finished();
}

// --- Flash

BlindingGleam::BlindingGleam() : flash(New<LightningEffect>()) { }

void BlindingGleam::Show()
{
    HideGraphic(); // the one of the hero's skin
    flash->ApplyPercent = 0;
    controller->GameScreen().GameWorldLayer().AddLiveEffect(flash);
}

void BlindingGleam::Hide()
{
    controller->GameScreen().GameWorldLayer().RemoveLiveEffect(flash);
}

void BlindingGleam::UpdateMove(float val)
{
    // Half a sine wave: 0 at the start, 1 halfway, 0 again at the end. With flashing effects
    // disabled it stays 0.
    flash->ApplyPercent
        = UserOptions::Instance().DisableFlashingEffects ? 0 : std::sin(std::numbers::pi_v<float> * val);
}

}
