/*
 * Grows a tendril along a curved path from the hero to the target while both may move. GoToTarget
 * begins the path, whose first length sets the duration, and UpdateMove lets the drawn part grow
 * in thirty steps. The projectile's own position isn't changed by its moves.
 */
#include "game/visuals/projectiles/eldritch_tendril.h"

#include "engine/core/util/utils_geometry.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/heroes/queued_damage_helper.h"
#include "game/battle/heroes/target.h"
#include "game/visuals/characters/drawable_path.h"
#include "game/visuals/characters/formation_character.h"
#include "game/visuals/effects/particle_system.h"

namespace game
{

EldritchTendril::EldritchTendril()
{
    speed = 2800;
    hasTrail = false;
}

void EldritchTendril::SetDetails(const Json& data)
{
    Projectile::SetDetails(data);
    shootOffset = {static_cast<float>(SafeRead::Int(data, "shoot_offset_x"_sym)),
        static_cast<float>(SafeRead::Int(data, "shoot_offset_y"_sym))};
    if (data.Has("impact_graphic_id"_sym))
        SetImpactGraphicID(SafeRead::Int(data, "impact_graphic_id"_sym));
}

void EldritchTendril::GoToTarget(engine::SimpleTween::TweenFunction curve)
{
    Aim();
    // Must come before the base's GoToTarget, as ComputeTimeToTarget reads the length of this
    // path. The third value is a third of the distance, but at least 300, so it grows only beyond
    // 900 units.
    path.Begin(startPos, targetPos, std::max(300.f, (targetPos - startPos).Length() / 3), false);
    grown = 0;
    Projectile::GoToTarget(curve);
}

float EldritchTendril::ComputeTimeToTarget(Vector2, Vector2)
{
    return path.FirstLength() / speed;
}

void EldritchTendril::Show()
{
    tendril = New<DrawablePath>("Effect_EldritchBlast", true, false, false);
    tendril->SetZ(Z());
    parentClip->addChild(tendril);
}

void EldritchTendril::Hide()
{
    if (tendril)
        tendril->RemoveFromParent();
    tendril = nullptr;
}

Vector2 EldritchTendril::Root() const
{
    const Hero* const hero = OstvarsObjects::GetThisAs<Hero>(Source());
    // Without a hero as source, or with one who has no slot, the tendril is rooted where it was
    // fired.
    return hero && hero->Slot() ? hero->Slot()->HeroGraphic().Position() + shootOffset : startPos;
}

void EldritchTendril::UpdateMove(float val)
{
    constexpr float steps = 30;
    FollowTarget();
    // Redrawn only when a new step is reached. At val 0.5 that is step 15, with points at 0 to 14
    // thirtieths of the path.
    const auto reached = static_cast<std::int32_t>(steps * val);
    if (!tendril || reached <= grown)
        return;
    grown = reached;
    // Both ends are moved before the points are taken, so the part already grown follows the hero
    // and the target too.
    path.Move(Root(), targetPos);
    std::vector<Vector2> shown;
    for (std::int32_t i = 0; i < grown; ++i)
        shown.push_back(engine::Utils::GetPositionAlongPath(path.Points(), static_cast<float>(i) / steps));
    tendril->SetPath(shown, 20);
}

}
