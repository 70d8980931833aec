/*
 * Breaths of particles that take effect as soon as they are fired and then stay for a while. Go
 * starts the projectile, hides its own graphic, starts the hold timer and calls Impact without
 * waiting for a move. Show sets up the particles, whose emission ends by a timer of its own, and
 * Finished closes the flight. SkrevormPoisonBreath poisons heroes by chance before the usual
 * impact, and ColdBreathSimple changes graphics, depth and hold time.
 */
#include "game/visuals/projectiles/particle_breaths.h"

#include "base/random.h"
#include "engine/foundation/safe_read.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/heroes/queued_damage_helper.h"
#include "game/battle/heroes/target.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/effects/effect_def.h"
#include "game/effects/core/begun_effects.h"
#include "game/effects/core/effect.h"
#include "game/visuals/effects/particle_system.h"

namespace game
{

namespace
{

constexpr float emitTime = 0.7f;

}

FireBreathSimple::FireBreathSimple()
{
    hasTrail = false;
}

void FireBreathSimple::SetDetails(const Json& data)
{
    Projectile::SetDetails(data);
    // Replaces the whole look, so no tint or graphics of earlier details remain. The lines that
    // fill in single fields must therefore come after it.
    look = {.Strength = SafeRead::Float(data, "projectile_strength"_sym, 2000), .Time = emitTime};
    angle = SafeRead::Float(data, "projectile_angle"_sym);
    aimsAtTarget = SafeRead::Bool(data, "auto_projectile_angle"_sym);
    holdTime = SafeRead::Float(data, "hold_time"_sym, 2);
    if (data.Has("tint"_sym))
        look.Tint = SafeRead::Color(data, "tint"_sym);
    for (const Symbol key : {"particle_graphic_names"_sym, "alternative_particles"_sym})
        for (std::string& name : SafeRead::ListString(data, key))
            look.Graphics.push_back({std::move(name)});
    // The flames are used only if both lists gave no names.
    if (look.Graphics.empty())
        look.Graphics = {{"Effect_FlameBreath_Particle1"}, {"Effect_FlameBreath_Particle2copy"},
            {"Effect_FlameBreath_Particle3"}, {"Effect_FlameBreath_Particle4"}, {"Effect_FlameBreath_Particle5"}};
}

void FireBreathSimple::Go(OstvarsGameController& party, Target& aim, engine::Drawable& parent, Callback<void()> done)
{
    Projectile::Go(party, aim, parent, std::move(done));
    HideGraphic(); // the one of the hero's skin
    holdTimer.PlayCondition = Bind<&OstvarsGameController::ShouldGameTimersRun>(&party);
    // Runs before Impact, so a Finished that comes during the impact can still stop it.
    holdTimer.Start(holdTime, Bind(this, [this] { Finished(); }));
    Impact();
}

void FireBreathSimple::Show()
{
    // Must come before Flip() is read for Mirrored below.
    SetFlip(targetPos.x < startPos.x); // whatever face_target says: it is blown at the target
    look.Direction = aimsAtTarget ? (targetPos - startPos).Normalized() : Ahead(angle);
    look.Depth = std::max(target->Y(), startPos.y) + inFront;
    look.Mirrored = mirrors && Flip();
    breath = New<BreathParticles>(look, *this, *parentClip, controller->GameInstance());
    // Ends the emission after 0.7 seconds, while the projectile stays for holdTime, 2 by default.
    emitTimer.Start(emitTime, Bind<&BreathParticles::End>(breath));
}

void FireBreathSimple::Hide()
{
    if (breath)
        breath->End();
    breath = nullptr;
}

void FireBreathSimple::Finished()
{
    // Finished can also come before the hold is over; the timer must not call it a second time.
    holdTimer.Stop();
    Projectile::Finished();
}

// --- Poison

void SkrevormPoisonBreath::SetDetails(const Json& data)
{
    FireBreathSimple::SetDetails(data);
    dexterities = SafeRead::ListInt(data, "dexterities"_sym);
    chances = SafeRead::ListInt(data, "chances"_sym);
    poison = EffectDef::GetEffectDefFromJSONObject(data["apply_effect"_sym]);
}

// Each entry of dexterities is the lowest value of a step, so they must ascend, and chances holds
// the percentage at the same index. With 0, 10, 15 and 80, 50, 20, a dexterity of 12 stops at 15,
// so count is 2 and the result 0.5. Below the first step, or where chances is too short, it is 0.
double SkrevormPoisonBreath::ChanceFor(std::int32_t dexterity) const
{
    const auto above = std::ranges::find_if(dexterities, [&](std::int32_t from) { return from > dexterity; });
    const auto count = static_cast<std::size_t>(above - dexterities.begin());
    return count > 0 && count <= chances.size() ? chances[count - 1] / 100.0 : 0;
}

void SkrevormPoisonBreath::Impact()
{
    if (poison)
        for (FormationSlot* slot : controller->GetFormation().Slots()) {
            Hero* const hero = slot->GetHero();
            // Empty slots and escorts are passed over without a roll. Each other hero gets a roll
            // of their own, which must lie below the chance.
            if (!hero || hero->IsEscort()
                || base::SharedRandom().NextDouble() >= ChanceFor(hero->StatFromString("dex"_sym)))
                continue;
            BegunEffects().Begin(*controller, poison, Source(), *hero)->RemoveOnFinish();
        }
    // Runs with or without poison, and after the effects have begun.
    FireBreathSimple::Impact();
}

// --- Frost

ColdBreathSimple::ColdBreathSimple()
{
    inFront = 201;
    mirrors = false;
}

void ColdBreathSimple::SetDetails(const Json& data)
{
    FireBreathSimple::SetDetails(data);
    // Overwrites the names from the data as well as the flames that the base call puts in, so it
    // has to follow that call. The last entry holds two names.
    look.Graphics = {{"Effect_ColdBreath_Particle1"}, {"Effect_ColdBreath_Particle2"}, {"Effect_ColdBreath_Particle3"},
        {"Effect_ColdBreath_Particle4"}, {"Effect_ColdBreath_Particle5", "Effect_ColdBreath_Particle6"}};
    look.SmokeInFront = true;
    // A hold_time in the data has no effect here: the hold is as long as the emission.
    holdTime = emitTime;
}

}
