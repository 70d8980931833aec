/*
 * Two projectiles that replace the usual straight flight with a path of their own. VessikUlt lays
 * a loop through its target in GoToTarget; each UpdateMove puts it on that loop, draws a streak
 * behind it and strikes monsters nearby. ZhavarrSpecial uses one UpdateMove for two stages: its
 * beams first grow to the first slot, then MoveComplete sets sweeps and starts a second tween
 * along all slots. SweepComplete deals its damage, kills the attacker and finishes.
 */
#include "game/visuals/projectiles/looping_ultimate_five.h"

#include "engine/core/util/utils_geometry.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/area.h"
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
#include "game/visuals/effects/particle_system.h"
#include "game/visuals/projectiles/lines/beam_spline_lines.h"

#include <numbers>

namespace game
{

// --- Loop

VessikUlt::VessikUlt()
{
    speed = 1000;
    hasTrail = false;
}

void VessikUlt::SetDetails(const Json& data)
{
    Projectile::SetDetails(data);
    SetGraphicID(SafeRead::Int(data, "projectile_graphic_id"_sym, -1));
    speed = static_cast<float>(std::max(1, SafeRead::Int(data, "projectile_speed"_sym, 1000)));
    spin = SafeRead::Float(data, "projectile_spin_speed"_sym);
    radius = SafeRead::Float(data, "projectile_aoe_radius"_sym, 100);
}

void VessikUlt::GoToTarget(engine::SimpleTween::TweenFunction curve)
{
    // What an earlier flight struck must be forgotten, or StrikeAround would pass those monsters
    // over.
    struck.clear();
    struckUntil = 0;
    Projectile::GoToTarget(curve);
    const Vector2 way = targetPos - startPos;
    // This is way turned by a quarter and just as long, so the loop grows with the distance. From
    // (0, 0) to (800, 0) it is (0, −800): at(0.3f, −0.0625f) gives (240, 50) and at(0.6f, −0.125f)
    // gives (480, 100). The way back uses the opposite signs and so runs on the other side.
    const Vector2 aside = {way.y, -way.x};
    const auto at = [&](float part, float side) { return startPos + way * part + aside * side; };
    engine::Utils::GetSmoothPath(loop,
        std::array{startPos, at(0.3f, -0.0625f), at(0.6f, -0.125f), at(0.85f, -0.125f), targetPos, at(0.85f, 0.125f),
            at(0.6f, 0.125f), at(0.3f, 0.0625f), startPos});
}

void VessikUlt::Show()
{
    streak = New<DrawablePath>("ExplosionBitEffect", true, false, false);
    streak->SetZ(Z() - 1);
    parentClip->addChild(streak);
}

void VessikUlt::Hide()
{
    if (streak)
        streak->RemoveFromParent();
    streak = nullptr;
}

Vector2 VessikUlt::PlaceAt(float part) const
{
    return engine::Utils::GetPositionAlongPath(loop, part);
}

void VessikUlt::UpdateMove(float val)
{
    const Vector2 place = PlaceAt(val);
    // Position() is still the place of the last pass, so this must come before SetXYUnrounded. At
    // val 0 there is no last place on the loop, and the direction is taken towards a point a
    // little ahead.
    const Vector2 way = val > 0 ? place - Position() : PlaceAt(0.05f) - place;
    SetXYUnrounded(place);
    // Without spin it turns the way it moves. If it has hardly moved there is no direction, and
    // the old angle stays.
    if (spin != 0)
        Drawable::SetRotation(spin * val);
    else if (way.Length() > 0.00001f)
        Drawable::SetRotation(std::atan2(-way.y, way.x) * 180 / std::numbers::pi_v<float>);
    if (streak)
        DrawStreak(val);
    constexpr float longest = 0.03f; // part of its way between two looks around: passes of a catch-up are long
    // Looks around at places between the last pass and this one, so that monsters there aren't
    // missed. From 0.5 to 0.58 these are 0.53 and 0.56, and 0.58 itself follows below.
    for (struckUntil += longest; struckUntil < val; struckUntil += longest)
        StrikeAround(PlaceAt(struckUntil));
    // The loop has stepped beyond val, to 0.59 in that case; the next pass must count from val.
    struckUntil = val;
    StrikeAround(place);
}

void VessikUlt::DrawStreak(float val)
{
    // Invisible at both ends of the flight and strongest halfway, at 0.25.
    streak->SetAlpha(std::sin(val * std::numbers::pi_v<float>) * 0.25f);
    std::vector<Vector2> points = {Position()};
    // Goes back along the loop in steps of 0.01 for at most 24 points, so the streak covers up to
    // 0.23 of the flight. At val 0 there are only two points, and no path is set.
    for (float part = val; part >= 0 && points.size() < 25; part -= 0.01f)
        points.push_back(PlaceAt(part));
    if (points.size() > 2)
        streak->SetPath(points, 20);
}

void VessikUlt::StrikeAround(Vector2 place)
{
    if (!Shot().DamageCallback)
        return; // it only shows
    for (Monster* const monster : controller->GetArea().GetActiveMonstersInArea(place, radius)) {
        const Ref<MonsterTarget> one = &monster->TargetReference();
        // A monster may be in range for many passes, or both on the way out and on the way back;
        // it is hurt the first time only.
        if (std::ranges::find(struck, one) != struck.end())
            continue;
        struck.push_back(one);
        if (showHitEffect)
            one->AddHitEffect();
        DealDamage(*one);
        // The others that it hits get no impact graphic.
        if (one.Get() == target.Get())
            DoImpactGraphic();
    }
}

void VessikUlt::MoveComplete()
{
    // No damage here: StrikeAround has dealt it during the move.
    HideGraphic();
    Finished();
}

// --- Five beams

ZhavarrSpecial::ZhavarrSpecial()
{
    speed = 3500;
    hasTrail = false;
}

void ZhavarrSpecial::SetDetails(const Json& data)
{
    Projectile::SetDetails(data);
    temporaryHealthShare = SafeRead::Int(data, "percent_of_tmp_hp_damage"_sym, 100) / 100.;
    healthShare = SafeRead::Int(data, "percent_of_max_hp_damage"_sym, 90) / 100.;
}

void ZhavarrSpecial::GoToTarget(engine::SimpleTween::TweenFunction curve)
{
    // If the source isn't a monster, attacker is empty. Then no beams are shown and no monster is
    // killed, but the heroes are still hurt.
    Monster* const monster = OstvarsObjects::GetThisAs<Monster>(Source());
    attacker = monster ? &monster->TargetReference() : nullptr;
    sweeps = false;
    Projectile::GoToTarget(curve);
}

// Begins at the first slot and always goes on to the nearest one left. Slots at x 0, 300 and 100
// are visited as 0, 100, 300. This need not be the shortest way.
void ZhavarrSpecial::FindWay()
{
    way.Clear();
    std::vector<FormationSlot*> left = controller->GetFormation().Slots();
    for (auto next = left.begin(); next != left.end();) {
        const Vector2 place = (*next)->SlotBasePosition();
        way.Add(place);
        // left is a copy, so the formation keeps its slots. Erasing makes next invalid, so it is
        // set again at once; when nothing is left, min_element gives the end and the loop stops.
        left.erase(next);
        next = std::ranges::min_element(
            left, {}, [place](const FormationSlot* slot) { return (slot->SlotBasePosition() - place).Length(); });
    }
}

void ZhavarrSpecial::Show()
{
    const Monster* const monster = attacker ? attacker->GetMonster() : nullptr;
    if (!monster)
        return;
    FindWay();
    constexpr struct {
        std::int32_t graphic;
        float lengthAdjust;
        bool flipped;
        Vector2 offset;
        float depth;
    } looks[] = {
        {14266, -15, true, {-300, -130}, -1}, // fire
        {14268, -10, true, {-210, -420}, 1}, // acid
        {14271, -30, true, {-350, -350}, -2}, // snow
        {14269, -10, true, {-90, -290}, 2}, // lightning
        {10106, -10, false, {-120, -140}, 3}, // darkness
    };
    for (const auto& look : looks) {
        const auto line = New<BeamLine>(look.graphic, look.lengthAdjust, look.flipped);
        line->SetPosition(startPos + look.offset);
        line->SetZ(monster->Z() + look.depth);
        parentClip->addChild(line);
        beams.push_back({line, startPos + look.offset});
    }
    // Only prepared here. MoveComplete adds it to the parent, when the beams have arrived.
    flames = New<engine::Drawable>();
    flames->LoadFromGraphicID(14267);
    flames->SetZ(monster->Z() + 4);
    flames->SetRotation(90);
}

void ZhavarrSpecial::Hide()
{
    for (const ShownBeam& beam : beams) {
        beam.line->Clear();
        beam.line->RemoveFromParent();
    }
    beams.clear();
    if (flames)
        flames->RemoveFromParent();
    flames = nullptr;
}

void ZhavarrSpecial::UpdateMove(float val)
{
    if (beams.empty())
        return;
    // While the beams grow, targetPos rests on the first slot and their ends travel to it with
    // val. In the sweep, val moves targetPos along the way and the ends stay on it.
    targetPos = way.GetPositionAlongPath_Fast(sweeps ? val : 0);
    for (const ShownBeam& beam : beams) {
        const Vector2 end = Lerp(beam.start, targetPos, sweeps ? 1 : val);
        // The line sits at its moving end and points back to its source: start (100, 0) and end
        // (400, 0) give (−300, 0).
        beam.line->SetPosition(end);
        beam.line->SetLine(beam.start - end);
    }
    flames->SetPosition(targetPos);
}

void ZhavarrSpecial::MoveComplete()
{
    constexpr float sweepTime = 1; // seconds
    // Must be set before the tween runs again, as it changes what val means in UpdateMove. The
    // second run ends in SweepComplete, so this stage isn't repeated.
    sweeps = true;
    if (flames) {
        parentClip->addChild(flames);
        flames->gotoAndPlay(0);
    }
    moveTween.Init(Bind<&ZhavarrSpecial::UpdateMove>(this), engine::SimpleTween::EaseLinear, 0, 1, sweepTime);
    moveTween.OnFinish = Bind<&ZhavarrSpecial::SweepComplete>(this);
    ShakeScreen(5, sweepTime);
}

void ZhavarrSpecial::SweepComplete()
{
    for (FormationSlot* const slot : controller->GetFormation().Slots()) {
        const Hero* const hero = slot->GetHero();
        if (!hero || !hero->Alive())
            continue;
        // Temporary health replaces maximum health as the base, it isn't added. With the default
        // shares, a hero with 20 temporary points takes 20, and one with none and a maximum of 100
        // takes 90.
        const double amount
            = hero->TemporaryHP() > 0 ? hero->TemporaryHP() * temporaryHealthShare : hero->MaxHealth() * healthShare;
        slot->DamageHero(amount, Source(), HeroDamageType::Other, {.Shot = this, .HeroPopDamage = true});
    }
    // Looked up again because the monster may have gone during the sweep.
    if (Monster* const monster = attacker ? attacker->GetMonster() : nullptr)
        monster->KillMonster({.ForceKillNow = true});
    Finished();
}

}
