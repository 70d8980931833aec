/*
 * Flies projectiles whose look, speed, curve, trail and way of hitting come from JSON details.
 * SetDetails parses the details, or finds them already parsed under their hash, and must come
 * before Go, since the whole flight reads the result. Go lets the base class aim and start the
 * tween; the tween then calls UpdateMove, which bends the path, turns the graphic and may strike
 * monsters on the way, and at last MoveComplete. The two subclasses at the end hook into a strike
 * and into the end of the flight.
 */
#include "game/visuals/projectiles/pd_generic_projectile.h"

#include "base/singleton.h"
#include "engine/core/util/utils_geometry.h"
#include "engine/display/graphic_def.h"
#include "engine/display/graphic_factory.h"
#include "engine/display/play_with_callback.h"
#include "engine/foundation/object_pool.h"
#include "engine/foundation/safe_read.h"
#include "game/app/game_settings.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area.h"
#include "game/battle/area_level.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/game_play_area_rect.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/heroes/monster_target.h"
#include "game/battle/heroes/queued_damage_helper.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/monsters/monster_damage.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/rules/byarea/monster_changes_by_area.h"
#include "game/rules/game_rules.h"
#include "game/visuals/characters/blur_line.h"
#include "game/visuals/characters/formation_character.h"
#include "game/visuals/drops/goober_manager.h"
#include "game/visuals/effects/particle_system.h"

#include <numbers>

namespace game
{

using engine::Drawable;

namespace
{

// Parsed details are shared by reference between projectiles, so nothing that belongs to a single
// flight may be kept in them. The usual ones are parsed from empty JSON and serve all details
// without a hash.
struct DetailsCache : base::Object, base::Singleton<DetailsCache> {
    const Ref<PD_ParsedDetails> usual = New<PD_ParsedDetails>();
    Dictionary<std::string, Ref<PD_ParsedDetails>> byHash;
};

using HitGraphics = engine::SharedPool<Drawable, SolvessaLightningBolt>;

}

// A missing key falls back to a default, so empty JSON gives a complete description too. Two
// values are converted here: a percent_height_offset of 25 becomes an ArcAmount of 0.25, and a
// line_thickness of 60 becomes 30 to either side of the path.
PD_ParsedDetails::PD_ParsedDetails(const Json& data)
    : Name(SafeRead::GetSymbol(data, "name"_sym)),
      TweenFunc(engine::SimpleTween::GetTweenFunctionByName(SafeRead::GetString(data, "tween_func"_sym))),
      MovementSpeed(SafeRead::Float(data, "projectile_speed"_sym, 1000)),
      MoveAcrossEntireScreen(SafeRead::Bool(data, "move_across_entire_screen"_sym)),
      RotationSpeed(SafeRead::Float(data, "rotation_speed"_sym)),
      RotationAuto(SafeRead::Bool(data, "use_auto_rotation"_sym)),
      ArcAmount(SafeRead::Float(data, "percent_height_offset"_sym) / 100),
      HitMonstersMovedThrough(SafeRead::Bool(data, "hit_monsters_moved_through"_sym)),
      HalfLineThickness(SafeRead::Float(data, "line_thickness"_sym, 60) * 0.5f),
      ProjectileGraphicId(SafeRead::Int(data, "projectile_graphic_id"_sym, -1)),
      ProjectileAnimSeq(SafeRead::Int(data, "projectile_anim_seq"_sym)),
      ProjectileFreezeFrame(SafeRead::Int(data, "projectile_freeze_frame"_sym, -1)),
      ProjectileTint(SafeRead::Color(data, "projectile_tint"_sym, Color::White)),
      ProjectileAdditive(SafeRead::Bool(data, "projectile_additive"_sym)),
      HitGraphicId(SafeRead::Int(data, "projectile_hit_graphic_id"_sym, -1)),
      HitAnimSeq(SafeRead::Int(data, "projectile_hit_anim_seq"_sym)),
      HitTint(SafeRead::Color(data, "projectile_hit_tint"_sym, Color::White)),
      HitAdditive(SafeRead::Bool(data, "projectile_hit_additive"_sym)),
      HasTrail(data.Has("trail"_sym)),
      Trail(data["trail"_sym])
{
}

void PD_GenericProjectile::ClearDetailsCache()
{
    // A projectile holds its own Ref to what it parsed, so one in flight goes on with the old
    // description. The usual one stays.
    DetailsCache::Instance().byHash.Clear();
}

// Only the hash is compared, not the contents: details that differ need different hashes, or the
// second gets the description of the first until the cache is cleared.
PD_ParsedDetails& PD_GenericProjectile::GetParsedDetails(const Json& data)
{
    DetailsCache& cache = DetailsCache::Instance();
    const std::string hash = SafeRead::GetString(data, "hash"_sym);
    if (hash.empty())
        return *cache.usual;
    // A new hash gets an empty entry here, and the reference lets the next lines fill it in place.
    Ref<PD_ParsedDetails>& known = cache.byHash[hash];
    if (!known)
        known = New<PD_ParsedDetails>(data);
    return *known;
}

// --- The flight

void PD_GenericProjectile::SetDetails(const Json& data)
{
    // Must be set before the base call, which then starts from a plain impact look instead of the
    // one remembered from before the first details.
    keepsNoLook = true;
    Projectile::SetDetails(data);
    parsed = &GetParsedDetails(data);
    // Comes after the base call and so replaces a graphic that the hero's skin has chosen there.
    // With −1 nothing is drawn.
    SetGraphicID(parsed->ProjectileGraphicId);
    speed = parsed->MovementSpeed;
    hasTrail = parsed->HasTrail;
    // FollowTarget would otherwise pull the end of the flight from beyond the screen edge back to
    // the monster.
    staticTargetPosition = parsed->MoveAcrossEntireScreen;
}

void PD_GenericProjectile::Go(OstvarsGameController& party, Target& aim, Drawable& parent, Callback<void()> done)
{
    // The same object can fly again, and a monster hit in the last flight may be hit in this one.
    monstersHit.Clear();
    const Hero* hero = OstvarsObjects::GetThisAs<Hero>(Source());
    const FormationSlot* slot = hero ? hero->Slot() : nullptr;
    // Empty if the source is no hero or stands in no slot; UpdateMove then uses the projectile's
    // own Y as its depth.
    sourceDepth = slot ? std::optional(slot->HeroGraphic().Z()) : std::nullopt;
    Projectile::Go(party, aim, parent, std::move(done));
    // The base Go has just restarted the graphic from frame 0, so the sequence, frame and tint are
    // chosen after it.
    if (projectileGraphic && GraphicID() != -1) {
        projectileGraphic->SetSequence(parsed->ProjectileAnimSeq);
        if (parsed->ProjectileFreezeFrame < 0)
            projectileGraphic->gotoAndPlay(0);
        else
            projectileGraphic->gotoAndStop(parsed->ProjectileFreezeFrame);
        projectileGraphic->SetTint(parsed->ProjectileTint);
        projectileGraphic->SetAdditive(parsed->ProjectileAdditive);
    }
    // Clears the angle of an earlier flight, because Turn changes nothing when the details ask for
    // no rotation and the target is not faced.
    Drawable::SetRotation(0);
    Turn(0, Heading(startPos - previous)); // it is drawn before the first move
    // A trail from the last flight may still be attached, and ShowTrail skips one that has a
    // parent.
    HideTrail();
}

void PD_GenericProjectile::GoToTarget(engine::SimpleTween::TweenFunction)
{
    // The curve handed in is ignored in favour of the one from the details.
    Projectile::GoToTarget(parsed->TweenFunc);
    // Moves the end on along the same line until it is 60 past the first edge it meets. With a
    // right edge at 1280 and a height of 720, a target at (900, 300) and direction (0.6, 0.8), the
    // sides are 733 and 600 away; the smaller counts, and the end becomes (1260, 780).
    if (parsed->MoveAcrossEntireScreen) {
        constexpr float beyond = 60;
        const Vector2 way = targetPos - startPos;
        const auto travel = [&](float at, float direction, float size) {
            const float edge = direction > 0 ? size + beyond : -beyond;
            // A direction of 0 never reaches that edge, so the maximum leaves the choice to the
            // other axis and avoids a division by zero.
            return direction == 0 ? std::numeric_limits<float>::max() : (edge - at) / direction;
        };
        // Start and target in one place give no direction, and the end stays where it is.
        if (way.Length() > 0.00001f) {
            const Vector2 direction = way * (1 / way.Length());
            targetPos += direction
                * std::min(travel(targetPos.x, direction.x, controller->PlayAreaRect().PlayArea().Right()),
                    travel(targetPos.y, direction.y, GameSettings::DefaultScreenHeight));
        }
        // The base class timed its tween for the shorter way; the speed stays the same only if the
        // time is computed again.
        timeToTarget = ComputeTimeToTarget(startPos, targetPos);
        moveTween.Init(Bind(this, [this](float part) { UpdateMove(part); }), parsed->TweenFunc, 0, 1, timeToTarget);
        moveTween.OnFinish = Bind(this, [this] { MoveComplete(); });
    }
    // Needs the final targetPos. From (0, 0) to (100, 0) without an arc this is (−1, 0), so the
    // first heading already points along the path.
    previous = PlaceAt(-0.01f); // gives the first step a direction
}

Vector2 PD_GenericProjectile::PlaceAt(float val) const
{
    Vector2 place = startPos + (targetPos - startPos) * val;
    // The sine is 0 at both ends, so the arc changes neither start nor end. With an ArcAmount of
    // 0.25 and a distance of 400 the middle lies 100 higher; y grows downwards.
    place.y -= std::sin(val * std::numbers::pi_v<float>) * parsed->ArcAmount * (targetPos - startPos).Length();
    return place;
}

// In degrees, counted upwards. A mirrored projectile has both parts negated, so that flying
// straight left is 0 for it and not half a turn. No movement also gives 0.
float PD_GenericProjectile::Heading(Vector2 direction) const
{
    const float side = ScaleX() >= 0 ? 1.f : -1.f;
    return direction.SquareLength() == 0 ? 0 : std::atan2(side * -direction.y, side * direction.x) * 57.29578f;
}

void PD_GenericProjectile::Turn(float val, float heading)
{
    // The first that applies wins: along the path, a steady spin, facing the target. The spin
    // follows the eased progress, not the time: a RotationSpeed of 360 stands at −180 when val is
    // 0.5.
    if (parsed->RotationAuto)
        Drawable::SetRotation(heading);
    else if (parsed->RotationSpeed != 0)
        Drawable::SetRotation(-parsed->RotationSpeed * val);
    else if (faceTarget)
        SetRotation();
}

void PD_GenericProjectile::UpdateMove(float val)
{
    FollowTarget();
    const Vector2 place = PlaceAt(val);
    const float heading = Heading(place - previous);
    SetXYUnrounded(place);
    // Slides from 25 in front of the hero to the projectile's own Y. With a hero at 300 and Y at
    // 500 it is 325 at the start, 412.5 halfway and 500 at the end. The clamp keeps a curve that
    // overshoots from carrying the depth beyond these.
    SetZ(sourceDepth ? *sourceDepth + 25 + std::clamp(val, 0.f, 1.f) * (Y() - *sourceDepth - 25) : Y());
    UpdateBlurLine();
    Turn(val, heading);
    if (trail) {
        trail->SetZ(Z() - 1);
        trail->ParticleLayer().SetZ(Z() - 1);
        trail->InitialRotation = heading;
        if (val >= 0.1f)
            ShowTrail();
    }
    // The whole stretch since the last step is tested, so a fast projectile doesn't jump over a
    // monster between two steps.
    if (parsed->HitMonstersMovedThrough)
        HitMonsters(previous, place);
    previous = place;
}

void PD_GenericProjectile::HitMonsters(Vector2 from, Vector2 to)
{
    for (Monster* monster :
        controller->GetArea().GetAllMonstersAvailableForDamage(MonsterDamageCategory::DPS, std::nullopt, {}, true)) {
        // One that was hit before may have taken others along.
        if (monstersHit.Contains(monster) || !monster->IsAlive()
            || engine::Utils::DistanceToLine(from, to, monster->Position(), true) > parsed->HalfLineThickness)
            continue;
        // Noted before the damage, so each monster is struck at most once in a flight.
        monstersHit.Add(monster);
        const Ref<MonsterTarget> struck = &monster->TargetReference();
        // Leaves the queued damage alone, as it belongs to the one target that was aimed at;
        // MoveComplete takes it back.
        DealDamage(*struck, 1, false);
        OnTargetDamaged(*struck);
    }
}

void PD_GenericProjectile::MoveComplete()
{
    // Taken now, because Finished calls the done callback, which may send this projectile off
    // again before the event below is fired.
    OstvarsGameController& party = *controller;
    const Vector2 place = Position();
    const Symbol name = parsed->Name;
    // The damage was dealt on the way, so there is no impact at the end. The token must be used
    // before Finished clears it.
    if (parsed->HitMonstersMovedThrough) {
        HideGraphic();
        StopTrail();
        if (Shot().DamageToken)
            target->UnqueueDamage(Shot().DamageToken);
        Finished();
    } else {
        const Ref<Target> struck = target;
        Projectile::MoveComplete();
        OnTargetDamaged(*struck);
    }
    party.ActiveCampaign().EventDispatcher().FirePDGenericProjectileMoveComplete(name, place);
}

// --- Its trail, which begins a little behind the start

void PD_GenericProjectile::AddTrail()
{
    // Only prepares the trail; UpdateMove attaches it after a tenth of the way. SetUp runs for
    // each flight, since the details may have changed.
    if (!trail)
        trail = New<ParticleSystem>();
    parsed->Trail.SetUp(*trail);
}

void PD_GenericProjectile::ShowTrail()
{
    // The trail object outlives its flight, so hasTrail decides whether the present details want
    // one.
    if (!hasTrail || trail->HasParent() || !parentClip)
        return;
    addChild(trail);
    parentClip->addChild(&trail->ParticleLayer());
    trail->Activate(&controller->GameInstance());
}

void PD_GenericProjectile::HideTrail()
{
    if (!trail || !trail->HasParent())
        return;
    trail->RemoveFromParent();
    trail->ParticleLayer().RemoveFromParent();
    trail->Deactivate();
}

// --- Two that add something

void SolvessaLightningBolt::OnTargetDamaged(Target& struck)
{
    if (!IsDrawn() || parsed->HitGraphicId == -1 || !parentClip)
        return;
    // A pooled graphic still has the look of its last use, so everything is set anew before it is
    // played. It goes back to the pool when its sequence ends.
    const Ref<Drawable> graphic = HitGraphics::Instance().GetNextObject();
    graphic->LoadFromGraphicID(parsed->HitGraphicId);
    graphic->SetTint(parsed->HitTint);
    graphic->SetAdditive(parsed->HitAdditive);
    graphic->SetPosition(struck.Position() + impactOffset);
    graphic->SetZ(struck.Y() + 5);
    graphic->SetScaleX(impactScale.x);
    graphic->SetScaleY(impactScale.y);
    parentClip->addChild(graphic);
    engine::PlayWithCallback::Play(*graphic, parsed->HitAnimSeq, Bind(graphic, [played = graphic.Get()] {
        played->RemoveFromParent();
        HitGraphics::Instance().ReturnObject(played);
    }));
}

void WandOfWonderCoins::Finished()
{
    // Fetched before the base call, which ends the flight and runs the done callback.
    OstvarsGameController& party = *controller;
    PD_GenericProjectile::Finished();
    const AreaLevel* level = party.GetArea().GetAreaLevel();
    if (!level)
        return;
    // The factors multiply: 10 for a monster, a campaign multiplier of 3 and an area change of 2
    // give 60.
    Quad gold = level->MonsterGold() * party.ActiveCampaign().GoldMultiplier();
    if (const GameRules* rules = party.CurrentRules())
        if (const GoldMultiplierByAreaInfo* change = rules->GoldMultiplierByArea->CurrentChange())
            gold = gold * change->Multiplier;
    const Rect& area = party.PlayAreaRect().PlayArea();
    // The gold appears at a fixed spot of the play area, wherever the projectile ended, cut to
    // whole numbers: a width of 1280 from 0 gives x = 857.
    party.GetGooberManager().AddGoldGoobers(
        gold, {std::trunc(area.x + 0.67f * area.width), std::trunc(area.y + 0.5f * area.height)});
}

}
