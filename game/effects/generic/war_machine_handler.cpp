/*
 * Runs a ride on which monsters chase the party. A monster that spawns at or beyond leapX gets a
 * Pursuer, haste and protection; when it enters leapRegion, Leap carries it through the air, and
 * Landed hands it back to normal walking. The pursuers dictionary holds who is still chasing, and
 * landing, deactivation and the end of the effect all undo a chase through StopPursuit. Beside
 * that, two dust clouds run while the background scrolls.
 */
#include "game/effects/generic/war_machine_handler.h"

#include "engine/display/node/drawable.h"
#include "engine/foundation/safe_read.h"
#include "game/app/game_settings.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area.h"
#include "game/battle/area_level.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/defs/battle/area_def.h"
#include "game/defs/effects/effect_def.h"
#include "game/effects/core/effect.h"
#include "game/visuals/background/background_effect_region.h"
#include "game/visuals/background/paralax_background.h"
#include "game/visuals/drops/goober_manager.h"
#include "game/visuals/effects/particle_system.h"
#include "game/visuals/movement/leap_movement.h"

namespace game
{

namespace
{

constexpr float leapX = 1450, stopPushBackX = 900, scrollSpeed = 120;

// Leap, MonsterSpawned and Stop must use the same key, as Stop takes back what the others set
// under it.
Symbol Reason()
{
    return "warmachine"_sym;
}

Ref<BackgroundEffectRegion> MakeRegion(Symbol effect)
{
    const auto def = New<BackgroundEffectRegionDef>();
    def->Effect = effect;
    def->Region = {0, 0, 100, GameSettings::DefaultScreenHeight};
    const auto region = New<BackgroundEffectRegion>(def);
    region->StaticPosition = true;
    return region;
}

}

// A monster that races after the party or leaps.
class WarMachineHandler::Pursuer : public base::Object
{
public:
    explicit Pursuer(Monster& monster) : monster(&monster) { }

    void Leap(Callback<void()> landed)
    {
        constexpr float height = -200;
        // The leap goes 600 to the left and ends at the height where it began, so a monster at
        // 1450 lands at 850.
        const Vector2 from = monster->Position(), way = {-600, 0};
        const float speed = 2 * monster->GetCurrentSpeed();
        // From here to Stop the position comes from Move, so the monster's own walking is switched
        // off and it is paused.
        monster->SetManuallyMovingMonster(Reason(), true);
        monster->Pause();
        leaps = true;
        leap.Start(from, from + way, height, speed, std::move(landed), Bind<&Pursuer::Move>(this));
    }
    void Stop()
    {
        monster->SetIndestructable(Reason(), false);
        monster->SetManuallyMovingMonster(Reason(), false);
        leap.Stop();
        if (std::exchange(leaps, false))
            monster->Resume(); // comes last: a monster that was killed in the air dies in this call
    }
    Ref<Effect> haste;

private:
    void Move()
    {
        if (monster)
            monster->SetPosition({leap.X(), leap.Y()});
    }

    const Weak<Monster> monster;
    LeapMovement leap;
    // True between Leap and Stop, so Stop resumes only a monster that Leap has paused.
    bool leaps = false;
};

WarMachineHandler::WarMachineHandler()
    : leapRegion(MakeRegion("action"_sym)),
      stopPushBackRegion(MakeRegion("stop_knockback"_sym))
{
    leapRegion->TriggerOnce = true;
}

bool WarMachineHandler::Lets(Symbol what) const
{
    return SafeRead::Bool(Data(), what, true);
}

void WarMachineHandler::AddEffect()
{
    const OstvarsGameScreen& screen = controller->GameScreen();
    // The dust comes in two depths: a smaller cloud on the background layer here, and a larger one
    // low on the full-screen layer after the base class has run.
    if (Lets("show_particles"_sym))
        AddDust(screen.AreaBackgroundLayer(), 400, 2, 3);
    if (!Lets("pause_background_in_combat"_sym))
        controller->GetArea().AllowAreaToPauseBackground = false;
    // Without do_jump the regions are still placed, but leapRegion has no action and no monster is
    // hastened or protected.
    if (Lets("do_jump"_sym)) {
        leapRegion->EnterAction = Bind<&WarMachineHandler::Leap>(this);
        listen(campaignEvents->MonsterSpawned, Bind<&WarMachineHandler::MonsterSpawned>(this));
        listen(campaignEvents->MonsterDeactivated, Bind<&WarMachineHandler::MonsterDeactivated>(this));
    }
    PartyRideHandler::AddEffect();
    if (Lets("show_particles"_sym))
        AddDust(screen.FullScreenEffectLayer(), GameSettings::DefaultScreenHeight - 100, 3, 5);
    listen(campaignEvents->BackgroundResumedScrolling, Bind<&WarMachineHandler::ScrollingChanged>(this));
    listen(campaignEvents->BackgroundPausedScrolling, Bind<&WarMachineHandler::ScrollingChanged>(this));
    controller->GetGooberManager().GooberSpeedOverride = 0;
    // The events only tell of changes, so the dust has to be matched to the present scrolling once
    // by hand.
    ScrollingChanged();
}

void WarMachineHandler::RemoveEffect()
{
    for (const Ref<ParticleSystem>& cloud : std::exchange(dust, {})) {
        cloud->Deactivate();
        cloud->ParticleLayer().RemoveFromParent();
        cloud->RemoveFromParent();
    }
    Area& area = controller->GetArea();
    if (!Lets("pause_background_in_combat"_sym))
        area.AllowAreaToPauseBackground = true;
    area.GetParalaxBackground().RemoveEffectRegion(*leapRegion);
    area.GetParalaxBackground().RemoveEffectRegion(*stopPushBackRegion);
    controller->GetGooberManager().GooberSpeedOverride = -1;
    // Monsters still chasing or in the air are released here; Clear then drops the entries whose
    // monster is gone.
    for (const auto& [monster, pursuer] : pursuers)
        if (monster)
            Landed(*monster);
    pursuers.Clear();
    PartyRideHandler::RemoveEffect();
}

PartyRideHandler::Vehicle WarMachineHandler::GetVehicle() const
{
    const auto number = [this](Symbol name, std::int32_t usual) { return SafeRead::Int(Data(), name, usual); };
    return {number("graphic_id"_sym, 8537),
        {static_cast<float>(number("x_position"_sym, -100)), static_cast<float>(number("y_position"_sym, 150))}};
}

void WarMachineHandler::AreaBegins()
{
    Area& area = controller->GetArea();
    area.GetParalaxBackground().AddEffectRegion({leapX, 0}, leapRegion, true);
    area.GetParalaxBackground().AddEffectRegion({stopPushBackX, 0}, stopPushBackRegion, true);
    if (const AreaLevel* const level = area.GetAreaLevel(); level && !level->GetAreaDef().IsFixed())
        area.GetParalaxBackground().SetSpeed(scrollSpeed);
}

// --- Dust that the machine raises

void WarMachineHandler::AddDust(engine::Drawable& layer, float y, float from, float to)
{
    static const std::string clouds[] = {"Effect_FluffyCloud1", "Effect_FluffyCloud2"};
    const auto made = New<ParticleSystem>();
    made->SetY(y);
    made->SetParticleGraphics(clouds);
    made->RemoveDrawablesWhenDone = false; // the clouds begin anew whenever the land moves
    made->SpawnRate = 10;
    made->SpawnShape = ParticleSystem::GetBoxSpawnShape({0, 0, 1100, 100});
    made->SetTimeToLive(5);
    made->ScaleLerp.Add({from, from}, 0);
    made->ScaleLerp.Add({to, to}, 1);
    // Alpha climbs from 0 to full at 0.2 and is back at 0 at 1, so clouds neither pop up nor
    // vanish abruptly.
    made->AlphaLerp.Add(0, 0);
    made->AlphaLerp.Add(1, 0.2f);
    made->AlphaLerp.Add(0, 1);
    made->InitialVelocity = {-100, -50};
    made->VelocityJitter = {20, 10};
    made->TintLerp.Add(Color::FromHex(0xF4A460), 0);
    layer.addChild(&made->ParticleLayer());
    layer.addChild(made);
    dust.push_back(made);
}

void WarMachineHandler::ScrollingChanged()
{
    const ParalaxBackground& land = controller->GetArea().GetParalaxBackground();
    // Asks for the speed instead of relying on which event came, so one method serves both events
    // and the first call from AddEffect.
    for (const Ref<ParticleSystem>& cloud : dust)
        if (land.Speed() != 0)
            cloud->Activate(gameInstance);
        else
            cloud->Deactivate();
}

// --- Monsters

void WarMachineHandler::MonsterSpawned(ActiveCampaignData&, Monster& monster)
{
    if (monster.X() < leapX)
        return;
    // Ends a chase left from before. Overwriting its entry would put the old haste out of reach of
    // StopPursuit.
    StopPursuit(monster);
    const auto pursuer = New<Pursuer>(monster);
    pursuers[&monster] = pursuer;
    monster.SetIndestructable(Reason(), true);
    pursuer->haste
        = Begin(EffectDef::GetEffectDefFromString("monster_speed_increase,100"), monster, {.Source = activeCampaign});
}

void WarMachineHandler::Leap(Monster& monster)
{
    Ref<Pursuer>& pursuer = pursuers[&monster];
    // A monster that spawned nearer than leapX has no Pursuer yet; it gets one here, without haste
    // or protection.
    if (!pursuer)
        pursuer = New<Pursuer>(monster);
    pursuer->Leap(Bind(this, [this, leaping = Weak<Monster>(&monster)] {
        if (leaping)
            Landed(*leaping);
    }));
}

void WarMachineHandler::Landed(Monster& monster)
{
    StopPursuit(monster);
    // StopPursuit may resume the monster, which can die in that call, so this is checked only
    // afterwards.
    if (!monster.Active())
        return;
    monster.RemoveCurrentAttackTarget();
    monster.SetDefaultWalkTarget();
}

void WarMachineHandler::MonsterDeactivated(ActiveCampaignData&, Monster& monster)
{
    StopPursuit(monster);
}

void WarMachineHandler::StopPursuit(Monster& monster)
{
    // The Ref keeps the Pursuer alive after its entry is removed. The entry goes first because
    // Stop can kill the monster, and if MonsterDeactivated then comes back in here, it finds
    // nothing and returns.
    const Ref<Pursuer> pursuer = pursuers.Get(&monster);
    if (!pursuer)
        return;
    pursuers.Remove(&monster);
    End(pursuer->haste);
    pursuer->Stop();
}

}
