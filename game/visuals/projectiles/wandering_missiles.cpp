/*
 * Flies missiles along a path that swings out, and lets a monster drain a hero with one.
 * DrunkenMagicMissile lays the path at launch; each move then fits it to the present target and
 * walks along its points. MonsterLifeDrain turns the order round: it strikes the hero at launch,
 * flies from there to the monster, and heals it on arrival.
 */
#include "game/visuals/projectiles/wandering_missiles.h"

#include "engine/foundation/safe_read.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/character_target.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/heroes/monster_target.h"
#include "game/battle/heroes/queued_damage_helper.h"
#include "game/battle/monsters/monster.h"
#include "game/effects/generic/save_throw_info.h"
#include "game/visuals/characters/formation_character.h"
#include "game/visuals/effects/particle_system.h"

#include <numbers>

namespace game
{

void DrunkenMagicMissile::SetDetails(const Json& data)
{
    TintedMissile::SetDetails(data);
    // At least 1, because the flight time is divided by it.
    speed = static_cast<float>(std::max(1, SafeRead::Int(data, "speed"_sym, 1200)));
}

void DrunkenMagicMissile::GoToTarget(engine::SimpleTween::TweenFunction curve)
{
    // The order matters: the path needs the target position, and the flight time is taken from the
    // path.
    Aim();
    path.Begin(startPos, targetPos, 300, true);
    TurnAlong(path.Points()[1] - startPos); // it is drawn before the first move
    TintedMissile::GoToTarget(curve);
}

void DrunkenMagicMissile::TurnAlong(Vector2 way)
{
    // A way of no length has no direction, so the last rotation stays. The y is negated: a way of
    // (0, 10) gives -90 degrees.
    if (way.SquareLength() > 0)
        Drawable::SetRotation(std::atan2(-way.y, way.x) * 180 / std::numbers::pi_v<float>);
}

float DrunkenMagicMissile::ComputeTimeToTarget(Vector2, Vector2)
{
    // Uses the length of the swinging path at launch, not the straight distance: 600 at speed 1200
    // takes half a second.
    return path.FirstLength() / speed;
}

void DrunkenMagicMissile::UpdateMove(float val)
{
    FollowTarget();
    path.Move(startPos, targetPos);
    SetTrailDepth(targetPos.y + 5);
    const std::vector<Vector2>& points = path.Points();
    // The way flown so far, spent segment by segment. With length 600 and val 0.5 it is 300; if
    // the segments are 200 long, the first uses up 200, and the missile is halfway along the
    // second.
    float left = val * path.FirstLength();
    for (std::size_t i = 1; i < points.size(); ++i) {
        const float step = (points[i] - points[i - 1]).Length();
        // This also passes over segments of no length, so the division below never has a step of
        // zero.
        if (left >= step) {
            left -= step;
            continue;
        }
        const Vector2 place = Lerp(points[i - 1], points[i], left / step);
        // Turn first: the direction runs from the position before this move.
        TurnAlong(place - Position());
        SetXYUnrounded(place);
        if (trail)
            trail->InitialRotation = Rotation();
        return;
    }
    // The target has come closer: it waits there for its time.
}

Ref<ParticleSystem> DrunkenMagicMissile::MakeTrail() const
{
    const Ref<ParticleSystem> sparks = TintedMissile::MakeTrail();
    sparks->SpawnRate = static_cast<float>(SafeRead::Int(details, "trail_spawnrate"_sym, 250));
    if (const std::vector<std::string> own = SafeRead::ListString(details, "trail_particles"_sym); !own.empty())
        sparks->SetParticleGraphics(own);
    return sparks;
}

// --- Drain

void MonsterLifeDrain::SetDetails(const Json& data)
{
    DrunkenMagicMissile::SetDetails(data);
    healAmount = SafeRead::Quad(data, "heal_amount"_sym);
    // An amount in the details sets the percentage to zero, since Impact looks at the percentage
    // first.
    healPercent = data.Has("heal_amount"_sym) ? 0 : SafeRead::Float(data, "heal_percent"_sym);
    saveThrow = data.Has("save_throw"_sym) ? New<SaveThrowInfo>(data["save_throw"_sym]) : nullptr;
}

void MonsterLifeDrain::Go(OstvarsGameController& party, Target& aim, engine::Drawable& parent, Callback<void()> done)
{
    const auto* const struck = dynamic_cast<CharacterTarget*>(&aim);
    const FormationCharacter* const figure = struck ? struck->GetCharacter() : nullptr;
    // A hero who saves takes no damage and the monster gets no healing. The base Go is not
    // reached, so the callback has to be stored here before finishing.
    if (saveThrow && figure && figure->ParentSlot() && saveThrow->DoSaveThrow(figure->ParentSlot()->GetHero())) {
        OnDone = std::move(done);
        return Finished();
    }
    const Ref<Target> hero = &aim;
    Monster* const monster = OstvarsObjects::GetThisAs<Monster>(Source());
    drainer = monster ? &monster->TargetReference() : nullptr;
    if (drainer)
        SetPosition(aim.Position() + targetOffset);
    // The flight is started towards the monster, but the target is the hero again while the base
    // Impact strikes. That call is qualified because the override here would heal and finish.
    // Afterwards the target goes back to the monster, so that the missile follows it.
    DrunkenMagicMissile::Go(party, drainer ? *drainer : aim, parent, std::move(done));
    target = hero;
    DrunkenMagicMissile::Impact();
    if (drainer)
        target = drainer;
}

void MonsterLifeDrain::Impact()
{
    // If there is no drainer or its monster can't be had any more, nobody is healed and the
    // missile just finishes.
    if (Monster* const monster = drainer ? drainer->GetMonster() : nullptr) {
        if (healPercent > 0)
            monster->HealMonsterPercent(healPercent, true, true);
        else if (healAmount > 0)
            monster->HealMonster(healAmount, true, true);
    }
    Finished();
}

}
