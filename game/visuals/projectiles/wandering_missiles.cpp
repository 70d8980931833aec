#include "game/visuals/projectiles/wandering_missiles.h"

#include "base/color.h"
#include "base/random.h"
#include "engine/core/util/utils_geometry.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/character_target.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/heroes/monster_target.h"
#include "game/battle/heroes/queued_damage_helper.h"
#include "game/battle/monsters/monster.h"
#include "game/effects/generic/save_throw_info.h"
#include "game/effects/heroes/oshvel/oshvel_fa1_handler.h"
#include "game/visuals/characters/blur_line.h"
#include "game/visuals/characters/formation_character.h"
#include "game/visuals/effects/particle_system.h"

#include <numbers>

namespace game
{

namespace
{

constexpr Color paleCyan = {172 / 255.f, 243 / 255.f, 250 / 255.f, 1};

}

DrunkenMagicMissile::DrunkenMagicMissile()
{
    faceTarget = false; // it is turned along its path
}

void DrunkenMagicMissile::SetDetails(const Json& data)
{
    Projectile::SetDetails(data);
    speed = static_cast<float>(std::max(1, SafeRead::Int(data, "speed"_sym, 1200)));
    impactOffset.y = -30;
    SetGraphicID(SafeRead::Int(data, "projectile_graphic_id"_sym, 753));
    SetImpactGraphicID(SafeRead::Int(data, "impact_graphic_id"_sym, 754));
    trailTint = Color::Parse(SafeRead::GetString(data, "trail_tint"_sym)).value_or(paleCyan);
    trailParticles = SafeRead::ListString(data, "trail_particles"_sym);
    if (trailParticles.empty())
        trailParticles = {"MagicMissileParticle01", "MagicMissileParticle02", "MagicMissileParticle03"};
    trailSpawnRate = static_cast<float>(SafeRead::Int(data, "trail_spawnrate"_sym, 250));

    if (SafeRead::GetString(data, "graphic_source"_sym) != "oshvel")
        return;
    const auto* const cards
        = ActiveEffectKeyHandler::GetHandler<OshvelFA1Handler>(OstvarsObjects::GetThisAs<Hero>(Source()));
    if (!cards)
        return;
    SetGraphicID(cards->GetProjectileGraphicId());
    SetImpactGraphicID(cards->GetProjectileImpactGraphicId());
    trailTint = cards->GetProjectileTrailTintColor();
}

void DrunkenMagicMissile::GoToTarget(engine::SimpleTween::TweenFunction curve)
{
    Aim();
    const auto random = [] { return static_cast<float>(base::SharedRandom().NextDouble()); };
    constexpr float pi = std::numbers::pi_v<float>;
    const Vector2 back = startPos - targetPos;
    const float aside = pi / 4 * (1 + random());
    const float angle = std::atan2(back.y, back.x) + (random() < 0.5f ? -aside : aside);
    swing = startPos + Vector2{std::cos(angle), std::sin(angle)} * 300;
    Bend();
    length = engine::Utils::GetPathLength(path);
    Projectile::GoToTarget(curve);
}

float DrunkenMagicMissile::ComputeTimeToTarget(Vector2, Vector2)
{
    return length / speed;
}

void DrunkenMagicMissile::Bend()
{
    engine::Utils::GetSmoothPath(path, std::array{startPos, swing, targetPos});
}

void DrunkenMagicMissile::UpdateMove(float val)
{
    FollowTarget();
    Bend();
    SetTrailDepth(targetPos.y + 5);
    float left = val * length;
    for (std::size_t i = 1; i < path.size(); ++i) {
        const float step = (path[i] - path[i - 1]).Length();
        if (left >= step) {
            left -= step;
            continue;
        }
        const Vector2 place = Lerp(path[i - 1], path[i], left / step);
        const Vector2 way = place - Position();
        SetXYUnrounded(place);
        if (way.SquareLength() > 0)
            Drawable::SetRotation(std::atan2(-way.y, way.x) * 180 / std::numbers::pi_v<float>);
        if (trail)
            trail->InitialRotation = Rotation();
        return;
    }
    // The target has come closer: it waits there for its time.
}

void DrunkenMagicMissile::AddTrail()
{
    trail = MakeTrail(); // each flight has its own look
    Projectile::AddTrail();
}

Ref<ParticleSystem> DrunkenMagicMissile::MakeTrail() const
{
    const auto sparks = New<ParticleSystem>();
    sparks->SetParticleGraphics(trailParticles);
    sparks->SpawnRate = trailSpawnRate;
    sparks->SpawnShape = ParticleSystem::GetRadiusSpawnShape(12);
    sparks->InitialVelocity = {-10, 0};
    sparks->VelocityJitter = {10, 0};
    sparks->SetTimeToLive(0.3f);
    sparks->ScaleLerp.Add({0.2f, 0.2f}, 0);
    sparks->ScaleLerp.Add({1, 1}, 0.1f);
    sparks->ScaleLerp.Add({0.5f, 0.5f}, 1);
    sparks->AlphaLerp.Add(0.5f, 0);
    sparks->AlphaLerp.Add(0, 1);
    sparks->TintLerp.Add(trailTint);
    return sparks;
}

// --- Drain

void MonsterLifeDrain::SetDetails(const Json& data)
{
    DrunkenMagicMissile::SetDetails(data);
    healAmount = SafeRead::Quad(data, "heal_amount"_sym);
    healPercent = data.Has("heal_amount"_sym) ? 0 : SafeRead::Float(data, "heal_percent"_sym);
    saveThrow = data.Has("save_throw"_sym) ? New<SaveThrowInfo>(data["save_throw"_sym]) : nullptr;
}

void MonsterLifeDrain::Go(OstvarsGameController& party, Target& aim, engine::Drawable& parent, Callback<void()> done)
{
    const auto* const struck = dynamic_cast<CharacterTarget*>(&aim);
    const FormationCharacter* const figure = struck ? struck->GetCharacter() : nullptr;
    if (saveThrow && figure && figure->ParentSlot() && saveThrow->DoSaveThrow(figure->ParentSlot()->GetHero())) {
        OnDone = std::move(done);
        return Finished();
    }
    const Ref<Target> hero = &aim;
    Monster* const monster = OstvarsObjects::GetThisAs<Monster>(Source());
    drainer = monster ? &monster->TargetReference() : nullptr;
    if (drainer)
        SetPosition(aim.Position() + targetOffset);
    DrunkenMagicMissile::Go(party, drainer ? *drainer : aim, parent, std::move(done));
    target = hero;
    DrunkenMagicMissile::Impact();
    if (drainer)
        target = drainer;
}

void MonsterLifeDrain::Impact()
{
    if (Monster* const monster = drainer ? drainer->GetMonster() : nullptr) {
        if (healPercent > 0)
            monster->HealMonsterPercent(healPercent, true, true);
        else if (healAmount > 0)
            monster->HealMonster(healAmount, true, true);
    }
    Finished();
}

}
