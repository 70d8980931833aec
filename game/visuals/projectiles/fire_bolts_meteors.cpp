/*
 * Fire bolts, falling meteors and a lightning bolt, most of them a SimpleProjectile with a fixed
 * look. SwellingBolt adds graphics of the skin and a flame that appears halfway. KruvMeteorSwarm
 * doesn't fly itself: its timers fire single meteors through the ProjectileManager, the first hit
 * deals the damage of the whole swarm, and the last landing finishes it.
 */
#include "game/visuals/projectiles/fire_bolts_meteors.h"

#include "engine/core/util/utils_random.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/game_play_area_rect.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/heroes/monster_target.h"
#include "game/battle/heroes/queued_damage_helper.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/battle/monster_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/core/effect.h"
#include "game/visuals/characters/blur_line.h"
#include "game/visuals/effects/particle_system.h"
#include "game/visuals/projectiles/projectile_manager.h"

namespace game
{

namespace
{

// Null for a target that isn't a monster's, so callers must check.
Monster* MonsterOf(Target& target)
{
    const auto* const aim = dynamic_cast<MonsterTarget*>(&target);
    return aim ? aim->GetMonster() : nullptr;
}

}

// --- Fire

SwellingBolt::SwellingBolt(const SwellingBoltLook& look)
    : SimpleProjectile({.Speed = look.Speed,
          .GraphicName = look.Graphic,
          .Trail = false,
          .ImpactGraphicName = look.Impact,
          .ScaleTo = {2, 2}}),
      look(look)
{
}

void SwellingBolt::SetDetails(const Json& data)
{
    SimpleProjectile::SetDetails(data);
    SetImpactGraphicName(look.Impact);
    if (look.SkinGraphic.IsEmpty())
        return;
    const Json& skin = GetSkinProperties();
    // The skin must have all the keys this look names. With only one of two, the usual pair is
    // used, so a projectile and an impact of different sets are never mixed.
    const bool hasOwn = skin.Has(look.SkinGraphic) && (look.SkinImpact.IsEmpty() || skin.Has(look.SkinImpact));
    SetGraphicID(hasOwn ? SafeRead::Int(skin, look.SkinGraphic) : defaultProjectileID);
    if (hasOwn && !look.SkinImpact.IsEmpty())
        SetImpactGraphicID(SafeRead::Int(skin, look.SkinImpact));
}

void SwellingBolt::Show()
{
    // A look with Flame 0 has none, and UpdateMove then only does the base's move.
    if (look.Flame == 0)
        return;
    flame = New<engine::Drawable>();
    flame->LoadFromGraphicID(look.Flame);
}

void SwellingBolt::Hide()
{
    if (flame)
        flame->RemoveFromParent();
    flame = nullptr;
}

void SwellingBolt::UpdateMove(float val)
{
    SimpleProjectile::UpdateMove(val);
    if (!flame)
        return;
    // Swells with the bolt. At a FlameScale of 0.3 it shows from about 0.45, just past the middle,
    // to 0.6 at the end.
    flame->SetScale(look.FlameScale * (1 + val));
    // Having a parent means that the flame is already burning. Without this check its animation
    // would start again on each move.
    if (val <= 0.5f || flame->HasParent())
        return;
    addChild(flame);
    flame->gotoAndPlay(0);
}

Fireball::Fireball()
    : SwellingBolt({.Graphic = "Effect_Fireball_Projectile", .Impact = "Effect_FireballHit", .Flame = 866})
{
}

void Fireball::MoveComplete()
{
    if (SafeRead::Bool(details, "screen_shake"_sym, true))
        ShakeScreen(10, 0.2f);
    SwellingBolt::MoveComplete();
}

Firebolt::Firebolt()
    : SwellingBolt({.Graphic = "Effect_FireBolt_Projectile",
          .Impact = "Effect_FireBolt_HitParticle",
          .Flame = 866,
          .FlameScale = 0.3f,
          .SkinGraphic = "firebolt_projectile_id"_sym})
{
}

void Firebolt::SetDetails(const Json& data)
{
    SwellingBolt::SetDetails(data);
    // Keeps zero and negative speeds in the data from reaching the flight, whose duration depends
    // on the speed.
    speed = std::max(1.f, SafeRead::Float(data, "speed"_sym, 1200));
}

SacredFlame::SacredFlame()
    : SimpleProjectile(
          {.Speed = 2000, .Graphic = 6230, .ImpactGraphic = 6231, .ScaleFrom = {1.5f, 1.5f}, .ScaleTo = {1.5f, 1.5f}})
{
    faceTarget = false; // its picture looks down
}

void SacredFlame::GoToTarget(engine::SimpleTween::TweenFunction curve)
{
    // Starts one height of the play area above the target, and has to be put there before the
    // flight begins.
    SetPosition(target->Position() - Vector2{0, controller->PlayAreaRect().PlayArea().height});
    SimpleProjectile::GoToTarget(curve);
    if (const Monster* const monster = MonsterOf(*target)) {
        // Aims at the middle of the monster: one 120 high gives -60. The impact gets the same
        // offset, so it shows where the flame ends. Other targets keep their offsets.
        targetOffset.y = -monster->Height() / 2;
        impactOffset = {0, targetOffset.y};
    }
}

// --- Lightning

TekvarLightningBolt::TekvarLightningBolt() : SimpleProjectile({.Graphic = 7764, .BlurLine = true}) { }

void TekvarLightningBolt::ImpactComplete()
{
    constexpr std::int32_t markOfConstructs = 608;
    Monster* const monster = MonsterOf(*target);
    EffectDef* const mark = OstvarsGameDataSet::Instance().GetEffectDefByID(markOfConstructs);
    // Marks only living constructs, and passes over those that already have this key themselves,
    // so that further bolts don't add another mark.
    if (mark && monster && monster->IsAlive() && monster->Def().ParseTagExpression("construct", false)
        && !monster->EffectKeys().HasEffect("increase_monster_damage_tekvar"_sym, ParentMode::DontIncludeParents)) {
        const Ref<Effect> effect = New<Effect>(controller, &controller->ActiveCampaign(), mark, monster);
        effect->RemoveOnFinish();
        effect->CheckRequirementsAndApply();
    }
    // Called whether or not a mark was given, as the usual end of the impact must follow in both
    // cases.
    SimpleProjectile::ImpactComplete();
}

// --- Meteors

MinuteMeteor::MinuteMeteor() : SimpleProjectile({.Speed = 1200, .Graphic = 7605, .ImpactGraphic = 7606}) { }

void MinuteMeteor::SetDetails(const Json& data)
{
    SimpleProjectile::SetDetails(data);
    const Json& skin = GetSkinProperties();
    const bool hasOwn = skin.Has("meteor_hit"_sym); // the other graphic alone doesn't count
    SetImpactGraphicID(SafeRead::Int(skin, "meteor_hit"_sym, 7606));
    // Without meteor_hit the skin's meteor is ignored as well. With it, a missing
    // meteor_graphic_id keeps the graphic set so far.
    SetGraphicID(hasOwn ? SafeRead::Int(skin, "meteor_graphic_id"_sym, GraphicID()) : 7605);
}

KruvMeteor::KruvMeteor() : SimpleProjectile({.Speed = 1200, .Graphic = 10126, .ImpactGraphic = 10125})
{
    staticTargetPosition = true;
}

void KruvMeteor::GoToTarget(engine::SimpleTween::TweenFunction curve)
{
    targetOffset.x = engine::Utils::RandomFloatInRange(-200, 200);
    targetOffset.y = engine::Utils::RandomFloatInRange(-200, 200);
    // The meteor lands up to 200 units off in x and y, and the impact has to appear at that same
    // spot.
    impactOffset = targetOffset;
    SetPosition(Position() - Vector2{0, 1000});
    SimpleProjectile::GoToTarget(curve);
}

KruvMeteorSwarm::KruvMeteorSwarm()
{
    hasTrail = false;
}

void KruvMeteorSwarm::GoToTarget(engine::SimpleTween::TweenFunction)
{
    // Aim is called here because the base's GoToTarget, and with it a flight of the swarm's own,
    // is left out. FireMeteor needs the start.
    Aim();
    HideGraphic(); // the one of the hero's skin
    // Both are reset before any timer starts, or the counts of an earlier flight would spoil this
    // one.
    landed = 0;
    hasStruck = false;
    float delay = 0;
    for (engine::SimpleTimer& start : starts) {
        // The first starts without delay, each other 0.1 to 0.2 seconds after the one before, so
        // the third comes after 0.2 to 0.4.
        start.Start(delay, Bind<&KruvMeteorSwarm::FireMeteor>(this));
        delay += engine::Utils::RandomFloatInRange(0.1f, 0.2f);
    }
}

void KruvMeteorSwarm::FireMeteor()
{
    if (!parentClip)
        return; // the party has ended
    ProjectileShot meteor = Shot();
    // A meteor takes over the swarm's shot, but not its damage: token and area callback are
    // cleared, and hits are sent to the callback below.
    meteor.DamageToken = nullptr;
    meteor.AOETargetCallback = {};
    meteor.DamageCallback
        = Bind(this, [this](Target& struck, float, Projectile&, bool, ProjectileDamageType, const CritInstance* crit) {
              // Whichever meteor hits first deals the damage, with its own target and crit. The
              // others are only seen.
              if (!std::exchange(hasStruck, true))
                  DealDamage(struck, 1, true, ProjectileDamageType::Real, crit);
          });
    meteor.OnComplete = Bind<&KruvMeteorSwarm::MeteorLanded>(this);
    ProjectileManager::Instance().FireProjectile(
        *controller, "kruv_meteor"_sym, startPos, *parentClip, *target, meteor);
}

void KruvMeteorSwarm::MeteorLanded()
{
    // Counts landings, not hits, so the swarm lasts until its last meteor is down, even though the
    // damage was dealt earlier.
    if (++landed == starts.size())
        Finished();
}

}
