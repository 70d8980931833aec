/*
 * Draws a breath of fire that stays where it was fired: Show builds a particle cone and a glow,
 * and Hide ends the particles and gives up the glow. Look supplies graphics and shape, and Show
 * then fills in strength, direction, time and depth, so an override of Look can't decide those.
 * HideGlow stands apart from Hide so that a variant can remove the glow at once instead of fading
 * it.
 */
#include "game/visuals/projectiles/fire_breath_fire.h"

#include "engine/foundation/safe_read.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/heroes/target.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/visuals/characters/blur_line.h"
#include "game/visuals/effects/particle_system.h"

namespace game
{

FireBreath::FireBreath()
{
    travels = false;
    hasTrail = false;
    beamTime = 0.7f;
}

BreathLook FireBreath::Look(float) const
{
    return {.Graphics = {{"Effect_FlameBreath_Particle1"}, {"Effect_FlameBreath_Particle2copy"},
                {"Effect_FlameBreath_Particle3"}, {"Effect_FlameBreath_Particle4"}, {"Effect_FlameBreath_Particle5"}}};
}

void FireBreath::Show()
{
    SetFlip(targetPos.x < startPos.x); // whatever face_target says: fire is blown at the target
    const float strength = SafeRead::Float(details, "projectile_strength"_sym, 2000);
    BreathLook look = Look(strength);
    look.Strength = strength;
    look.Direction = Ahead(SafeRead::Float(details, "projectile_angle"_sym));
    look.Time = beamTime;
    look.Depth = std::max(target->Y(), startPos.y) + 200;
    look.SmokeInFront = true;
    fire = New<BreathParticles>(look, *this, *parentClip, controller->GameInstance());
    glow = New<engine::Drawable>();
    glow->LoadFromGraphicName("Thulmor_UltimateCone");
    // Follows the size from Look: for fire fingers of strength 3000, Size is 1.5 and the glow's
    // scale 15.
    glow->SetScale(10 * look.Size);
    glow->SetAlpha(0.5f);
    glow->SetPosition(startPos);
    parentClip->addChild(glow);
}

void FireBreath::Hide()
{
    // Without a Show before it, or on a second call, there is nothing to end.
    if (!fire)
        return;
    fire->End();
    fire = nullptr;
    HideGlow();
    glow = nullptr;
}

void FireBreath::HideGlow()
{
    const auto fade = New<engine::SimpleTween>(
        Bind<&engine::Drawable::SetAlpha>(glow), engine::SimpleTween::QuadEaseOut, 1, 0, 0.5f);
    // Hide clears the member right after this call, so the callback captures the drawable itself.
    fade->OnFinish = Bind(glow, [faded = glow.Get()] { faded->RemoveFromParent(); });
}

BreathLook BasimelFireFingers::Look(float strength) const
{
    return {.Graphics = {{"Effect_Basimel_FlameBreath_Particle1_NoGlow"},
                {"Effect_Basimel_FlameBreath_Particle2_NoGlow"}, {"Effect_Basimel_FlameBreath_Particle3_NoGlow"},
                {"Effect_Basimel_FlameBreath_Particle4_NoGlow"}, {"Effect_Basimel_FlameBreath_Particle5_NoBlur"}},
        .Size = strength / 2000,
        .Rises = true};
}

void BasimelFireFingers::HideGlow()
{
    glow->RemoveFromParent();
}

}
