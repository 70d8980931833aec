/*
 * Shows three attacks that reach out from where they start: a whip whose band is laid anew at each
 * move, a vine that plays its animation in one place, and a fist on a chain that drags a monster
 * back. Whip and fist make their extra graphics in Show and drop them in Hide, and their moves
 * also work without them. The fist uses its tween twice, out and then back, and Finished releases
 * whatever it still holds.
 */
#include "game/visuals/projectiles/whips_vine_whip.h"

#include "engine/core/util/looks_random.h"
#include "engine/core/util/utils_geometry.h"
#include "engine/display/graphic_def.h"
#include "engine/display/graphic_factory.h"
#include "engine/display/play_with_callback.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/heroes/monster_target.h"
#include "game/battle/heroes/queued_damage_helper.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/visuals/characters/blur_line.h"
#include "game/visuals/characters/drawable_path.h"
#include "game/visuals/characters/formation_character.h"
#include "game/visuals/effects/particle_system.h"

namespace game
{

// --- Whips

Whip::Whip(const WhipLook& look) : look(look)
{
    hasTrail = false;
}

void Whip::SetDetails(const Json& data)
{
    Projectile::SetDetails(data);
    constexpr float usualWidth = 55;
    // There are two defaults: details without a whip_width give 55, while data that is no
    // dictionary gives the width of the look.
    width = data.AsDictionary() ? SafeRead::Float(data, "whip_width"_sym, usualWidth) : look.Width;
    shootOffset = {static_cast<float>(SafeRead::Int(data, "shoot_offset_x"_sym)),
        static_cast<float>(SafeRead::Int(data, "shoot_offset_y"_sym))};
    if (data.Has("impact_graphic_id"_sym))
        SetImpactGraphicID(SafeRead::Int(data, "impact_graphic_id"_sym));
    const Json& drift = data["whip_drift"_sym];
    driftStart = SafeRead::Float(drift, "start_time"_sym);
    startDrift = {SafeRead::Float(drift, "start_x_offset"_sym), SafeRead::Float(drift, "start_y_offset"_sym)};
    endDrift = {SafeRead::Float(drift, "end_x_offset"_sym), SafeRead::Float(drift, "end_y_offset"_sym)};
}

void Whip::Show()
{
    HideGraphic(); // the one of the hero's skin
    band = New<DrawablePath>(look.Graphic, true, false, false);
    if (look.Inverted)
        band->InvertY();
    band->SetZ(Z());
    // The band hangs on the parent and not on the projectile, since its points are positions in
    // the parent. Hide therefore has to remove it separately.
    parentClip->addChild(band);
}

void Whip::Hide()
{
    if (band)
        band->RemoveFromParent();
    band = nullptr;
}

// Asked again at each move, so the whip stays with a hero or monster that moves. A hero without a
// slot, or any other source, leaves the start position.
Vector2 Whip::SourcePosition() const
{
    const Hero* const hero = OstvarsObjects::GetThisAs<Hero>(Source());
    if (const FormationSlot* const slot = hero ? hero->Slot() : nullptr)
        return slot->HeroGraphic().Position() + shootOffset;
    const Monster* const monster = OstvarsObjects::GetThisAs<Monster>(Source());
    return (monster ? monster->Position() : startPos) + shootOffset;
}

void Whip::UpdateMove(float val)
{
    if (!band)
        return;
    // Counts only the time after driftStart: with a start of 0.5, val 0.7 gives 0.2, and an offset
    // of 100 has then moved an end by 20. At val 1 it has moved by 50, not by the full 100.
    const float drift = std::max(0.f, val - driftStart);
    const Vector2 start = SourcePosition() + startDrift * drift;
    const Vector2 bend = start - Vector2{look.Bend, 0};
    const Vector2 way = targetPos + endDrift * drift - bend;
    // A parabola over the flight: val 0 gives 0, 0.25 gives 0.75, 0.5 gives 1, and 1 gives 0
    // again.
    const float reach = 1 - (1 - 2 * val) * (1 - 2 * val); // rises to 1 and falls again
    std::vector<Vector2> points = {start};
    // Points lie at each tenth of the way. At full reach they run up to 1.1 and the tip goes to
    // 1.3, beyond the target; at reach 0.5 they end at 0.5 with the tip at 0.65. The tip stays
    // ahead of the last point, as 1.3 is more than the 1.2 that bounds the loop. At reach 0 only
    // the start and the bend remain.
    for (float i = 0; i < 12 * reach; ++i)
        points.push_back(bend + way * (0.1f * i));
    points.push_back(bend + way * (1.3f * reach));
    band->SetPath(engine::Utils::GetSmoothPath(points), width);
    // Keeps the band just in front of a monster that moves. For another source it keeps the depth
    // from Show.
    if (const Monster* const monster = OstvarsObjects::GetThisAs<Monster>(Source()))
        band->SetZ(monster->Z() + 1);
}

// --- Vine

VineWhip::VineWhip()
{
    hasTrail = false;
    staticTargetPosition = true;
}

void VineWhip::SetDetails(const Json& data)
{
    Projectile::SetDetails(data);
    SetGraphicID(SafeRead::Int(data, "projectile_graphic_ids"_sym, 18539));
}

void VineWhip::Go(OstvarsGameController& party, Target& aim, engine::Drawable& parent, Callback<void()> done)
{
    Projectile::Go(party, aim, parent, std::move(done));
    // Without a graphic no animation could end the projectile, so it finishes here.
    if (!projectileGraphic) // the details ask for graphic 0
        return Finished();
    // The end of the animation finishes the vine, because GoToTarget starts no tween.
    engine::PlayWithCallback::Play(*projectileGraphic, 0, Bind(this, [this] { Finished(); }));
}

// The vine stays where it grows, and leans to its target.
void VineWhip::GoToTarget(engine::SimpleTween::TweenFunction)
{
    const Vector2 spread = {
        SafeRead::Float(details, "random_offset_range_x"_sym), SafeRead::Float(details, "random_offset_range_y"_sym)};
    SetPosition(target->Position()
        + Vector2{SafeRead::Float(details, "x_offset"_sym, 100) + engine::LooksJitter(2 * spread.x),
            SafeRead::Float(details, "y_offset"_sym) + engine::LooksJitter(2 * spread.y)});
    // Only after the position is set, as the line to the target starts there, and before the
    // rotation, which depends on it.
    Aim();
    if (faceTarget)
        SetRotation();
    SetZ(Y() + 1);
}

// --- Fist

namespace
{

constexpr std::int32_t openFist = 8609;
constexpr std::int32_t closedFist = 8610;
const Symbol& grabKey = "fezzorkfist"_sym;

}

FezzorkGrapplingFist::FezzorkGrapplingFist()
{
    speed = 4400;
    staticTargetPosition = true;
}

void FezzorkGrapplingFist::SetDetails(const Json& data)
{
    Projectile::SetDetails(data);
    const Json& skin = GetSkinProperties();
    // The skin must name both fists, or neither is used, so that an open fist of the skin is never
    // paired with the usual closed one.
    const bool ofSkin = skin.Has("open_fist_graphic_id"_sym) && skin.Has("closed_fist_graphic_id"_sym);
    SetGraphicID(ofSkin ? SafeRead::Int(skin, "open_fist_graphic_id"_sym) : openFist);
    const std::int32_t closed = ofSkin ? SafeRead::Int(skin, "closed_fist_graphic_id"_sym) : closedFist;
    // The ray takes its graphics by name, so the closed fist is looked up by its ID. It is shown
    // by the chain as the hit graphic, in place of the projectile's own.
    chainLook = {.Segments = {"Effect_FezzorkChainLink"},
        .HitGraphic = std::string(engine::GraphicFactory::Instance().GetGraphicDefByID(closed)->Name()),
        .DistanceAdjustment = 0,
        .MinDistanceKludge = 20,
        .SegmentWidth = 20};
}

void FezzorkGrapplingFist::Show()
{
    chain = New<StrikingRay>(chainLook, *parentClip, startPos);
}

void FezzorkGrapplingFist::Hide()
{
    if (chain)
        chain->End();
    chain = nullptr;
}

void FezzorkGrapplingFist::UpdateMove(float val)
{
    Projectile::UpdateMove(val);
    // The chain lies in front of both target and start, and the fist one step before the chain:
    // with the target at 300 and the start at 310 the depths are 330 and 331.
    const float depth = std::max(target->Y() + 5, startPos.y + 20);
    SetZ(depth + 1);
    if (chain)
        chain->Reach(Position(), depth);
}

void FezzorkGrapplingFist::MoveComplete()
{
    DealDamage(*target, 0); // the pull is all
    // Only a living monster that is not static is grabbed. In the other cases the fist comes back
    // empty.
    const auto* const struck = dynamic_cast<MonsterTarget*>(target.Get());
    Monster* const monster = struck && struck->IsAlive() ? struck->GetMonster() : nullptr;
    if (monster && !monster->IsStaticMonster()) {
        grabbed = monster;
        // Has to be undone with the same key, which LetGo does.
        monster->SetManuallyMovingMonster(grabKey, true);
        HideGraphic();
        if (chain)
            chain->Strike(monster->Position() + targetOffset, Z());
    }
    // The same tween now runs from 1 down to 0 in the same time, so the fist goes back the way it
    // came. From here on PullBack gets its values, and its end finishes the projectile.
    moveTween.Init(Bind<&FezzorkGrapplingFist::PullBack>(this), engine::SimpleTween::EaseLinear, 1, 0, timeToTarget);
    moveTween.OnFinish = Bind(this, [this] { Finished(); });
}

void FezzorkGrapplingFist::PullBack(float val)
{
    UpdateMove(val);
    if (!grabbed)
        return;
    const Rect formation = controller->GetFormation().FormationBounds();
    const float edge = formation.Right();
    // Released when it has died or reached the edge of the formation, even if the fist has some
    // way left to go.
    if (!grabbed->IsAlive() || grabbed->X() <= edge)
        return LetGo();
    // The fist aims at the monster's position plus the offset, so the offset is taken off again.
    // With the edge at 200 and the fist's side at 150 the monster stops at 200, and the next step
    // lets it go.
    grabbed->SetPosition(Vector2{std::max(edge, X() - targetOffset.x), Y() - targetOffset.y});
    if (chain)
        chain->Strike(grabbed->Position() + targetOffset, grabbed->Y() + 5);
}

void FezzorkGrapplingFist::LetGo()
{
    // Clears the hold first, so that a second call, as from Finished after PullBack has let go,
    // does nothing.
    Monster* const monster = std::exchange(grabbed, nullptr);
    if (!monster)
        return;
    monster->SetManuallyMovingMonster(grabKey, false);
    monster->PushBack(0, true); // the monster walks on
    if (chain)
        chain->StopStriking();
    // Brings back the open fist, which was hidden when the monster was grabbed.
    addChild(projectileGraphic);
}

void FezzorkGrapplingFist::Finished()
{
    // The way back can end before the monster has reached the edge. Without this it would stay
    // marked as moved by hand.
    LetGo();
    Projectile::Finished();
}

}
