/*
 * Chooses whom an attack hits and which share of the damage each target takes. UpdateTargetList()
 * appends to one list in a fixed order: specific targets handed in earlier, base targets picked by
 * the area, then nearby ones around the last entry. Later runs continue from the counters and
 * unused shares of earlier ones. The shape searches leave that list alone: they skip monsters
 * already in it and hand the rest to the caller, but they do add to the total count.
 */
#include "game/battle/heroes/monster_target_source.h"

#include "engine/core/util/utils_geometry.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/area.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/monster_target.h"
#include "game/battle/monsters/monster.h"
#include "game/defs/battle/monster_def.h"
#include "game/defs/heroes/attack_def.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/keys/effect_key.h"
#include "game/visuals/characters/formation_character.h"

namespace game
{

namespace
{

constexpr float nearbyDistance = 400, pointBeforeCharacter = 100;

// The monster's own place, without the TargetOffset that MonsterTarget::UpdatePosition() adds.
Vector2 PlaceOf(const Monster& monster)
{
    return {monster.X(), monster.Y()};
}

// Distance to a convex outline with clockwise corners; negative inside.
float SignedDistance(Vector2 point, std::span<const Vector2> corners)
{
    // Each edge is measured as an endless line, with the sign telling the side. For the edge from
    // (0, 0) to (10, 0), the point (5, 3) gives -3 and (5, -4) gives 4. Only a point that is
    // negative for all edges is inside, and then the nearest edge counts: -3 and -7 give -3.
    std::optional<float> outside;
    float inside = -std::numeric_limits<float>::infinity();
    for (std::size_t i = 0; i < corners.size(); ++i) {
        const Vector2 edge = corners[i] - corners[(i + 1) % corners.size()];
        const Vector2 offset = point - corners[i];
        const float length = std::hypot(edge.x, edge.y);
        const float distance = length > 1e-5f ? (offset.x * -edge.y + offset.y * edge.x) / length : 0;
        if (distance >= 0)
            outside = std::min(outside.value_or(distance), distance);
        else
            inside = std::max(inside, distance);
    }
    return outside.value_or(inside);
}

}

// Builds the list of nearby shares, one entry for each extra target, as fractions: percentages of
// 50 and 25 become 0.5 and 0.25. Effects of the hero can add more, but only for regular hero
// attacks.
MonsterTargetSource::MonsterTargetSource(AttackDef& attack, Area& area, HeroAttackInstance& instance)
    : attackDef(attack),
      area(area),
      character(instance.Character()),
      numTargets(attack.GetNumTargets(instance, true))
{
    for (const double percent : attack.NearbyTargets)
        nearbyShares.push_back(percent / 100);
    if (!instance.IsRegularHeroAttack())
        return;
    const Symbol name = attack.IsUltimate() ? "add_ultimate_nearby_targets"_sym : "add_attack_nearby_targets"_sym;
    for (EffectKey* key : instance.GetHero()->EffectKeys().GetEffectsByKey(name, ParentMode::IncludeParents))
        if (instance.CheckShouldApplyEffect(*key) > 0) {
            const double share = SafeRead::Double(key->Data(), "percent"_sym, 100) / 100;
            const auto count = static_cast<std::int32_t>(key->GetDefaultComputedAmount());
            // An amount of 3 at 50 percent adds three entries of 0.5. The clamp comes before the
            // cast to an unsigned size, where a negative count would become a huge one.
            nearbyShares.insert(nearbyShares.end(), static_cast<std::size_t>(std::clamp(count, 0, 1000)), share);
        }
}

// --- Accessors

MonsterList MonsterTargetSource::GetMonsters() const
{
    // Points and targets whose monster is gone are left out, so this can be shorter than the
    // target list.
    MonsterList monsters;
    for (const Ref<TargetInfo>& info : targets)
        if (Monster* monster = info->Target->GetMonster())
            monsters.push_back(monster);
    return monsters;
}

// Points never count here, as they have no monster to be alive.
std::int32_t MonsterTargetSource::AliveTargetCount() const
{
    return static_cast<std::int32_t>(
        std::ranges::count_if(targets, [](const Ref<TargetInfo>& info) { return info->Target->IsAlive(); }));
}

// Runs on over the whole life of this object: neither Reset() nor ClearTargets() sets it back.
std::int32_t MonsterTargetSource::TotalGenerated() const
{
    return totalGenerated;
}

AttackTarget MonsterTargetSource::GetAttackTarget() const
{
    return OverrideAttackTarget.value_or(attackDef.Target);
}

AttackTarget MonsterTargetSource::DefaultAttackTarget() const
{
    return attackDef.Target;
}

// Compares target objects, not monsters, so a reused monster in its next life is not taken for the
// old target.
bool MonsterTargetSource::IsTarget(const MonsterTarget& target) const
{
    return std::ranges::any_of(targets, [&](const Ref<TargetInfo>& info) { return info->Target == &target; });
}

// Lets base targets be chosen anew up to numTargets. Nearby shares already spent do not come back,
// and specific targets still waiting are kept.
void MonsterTargetSource::Reset()
{
    targets.clear();
    baseTargetsGenerated = 0;
}

// Keeps the count of base targets, unlike Reset(). If all of numTargets was used up, the next
// update adds base targets only in ALL mode.
void MonsterTargetSource::ClearTargets()
{
    targets.clear();
}

// --- Choosing

void MonsterTargetSource::AddTarget(MonsterTarget& target, double share, std::optional<HitStun> stun)
{
    targets.push_back(New<TargetInfo>(&target, share, stun));
    ++totalGenerated;
}

// Counts against numTargets: with 3 allowed, one manual target leaves two for AddBaseTargets().
void MonsterTargetSource::AddManualBaseTarget(Monster& monster, double share)
{
    ++baseTargetsGenerated;
    AddTarget(monster.TargetReference(), share);
}

void MonsterTargetSource::AddManualBasePoint(Vector2 place)
{
    const auto point = New<MonsterTarget>();
    point->SetPosition(place);
    ++baseTargetsGenerated;
    AddTarget(*point, 1);
}

// Only waits here until the next UpdateTargetList(). What is stored is the monster's current life,
// so if that ends first the entry is dropped.
void MonsterTargetSource::AddSpecificTarget(Monster* monster, double share, std::optional<HitStun> stun)
{
    if (monster)
        specificTargets.push_back({&monster->TargetReference(), share, stun});
}

std::vector<Ref<TargetInfo>> MonsterTargetSource::GetNewTargets(Monsters except)
{
    // Works because an update only appends: with 2 targets before and 5 after, the last three are
    // returned.
    const auto known = static_cast<std::ptrdiff_t>(targets.size());
    UpdateTargetList(except);
    return {targets.begin() + known, targets.end()};
}

void MonsterTargetSource::UpdateTargetList(Monsters except, bool includeExceptIfNone)
{
    const AttackTarget mode = GetAttackTarget();
    // A ground attack starts with a bare point before the character and chooses no monsters in
    // this run. Specific targets stay waiting, and the point does not count as a base target.
    if (mode == AttackTarget::GROUND && targets.empty()) {
        const auto ground = New<MonsterTarget>();
        if (character)
            ground->SetPosition({character->X() + pointBeforeCharacter, character->Y()});
        return AddTarget(*ground, 1);
    }
    // The exchange empties the waiting list, so each entry is used once. These targets do not
    // count against numTargets.
    for (const SpecificTarget& specific : std::exchange(specificTargets, {}))
        if (specific.Target->IsAlive())
            AddTarget(*specific.Target, specific.Share, specific.Stun);
    AddBaseTargets(mode, except, includeExceptIfNone);
    AddNearbyTargets();
}

void MonsterTargetSource::AddBaseTargets(AttackTarget mode, Monsters except, bool includeExceptIfNone)
{
    // Effects of the hero name monsters to prefer or to avoid. The lists hold each id once, in the
    // order found, and stay empty without a hero.
    std::vector<std::int32_t> first, last; // ids of monsters
    FormationSlot* const slot = character ? character->ParentSlot() : nullptr;
    if (Hero* const hero = slot ? slot->GetHero() : nullptr) {
        const auto collect = [hero](Symbol name, std::vector<std::int32_t>& ids) {
            for (EffectKey* key : hero->EffectKeys().GetEffectsByKey(name, ParentMode::IncludeParents))
                for (const std::int32_t id : SafeRead::ListInt(key->Data(), "monster_ids"_sym))
                    if (std::ranges::find(ids, id) == ids.end())
                        ids.push_back(id);
        };
        collect("prioritize_monsters"_sym, first);
        collect("deprioritize_monsters"_sym, last);
    }
    const auto find = [&](Monsters without) {
        return area.GetMonstersForTarget(
            mode, MonsterDamageCategory::DPS, LeftEnd(), numTargets, without, &first, &last);
    };
    // If leaving out the excepted monsters leaves nobody, the second search allows them again, so
    // a lone monster can be chosen repeatedly.
    auto found = find(except);
    if (found.empty() && includeExceptIfNone)
        found = find({});
    for (Monster* monster : found) {
        // The count spans several updates: with numTargets 3 and two already chosen, only one more
        // is taken from what the area returns. ALL has no such limit.
        if (baseTargetsGenerated >= numTargets && mode != AttackTarget::ALL)
            break;
        ++baseTargetsGenerated;
        // In ALL mode nothing else would stop a later update from adding the same monsters again.
        // Other modes may list a monster more than once.
        if (mode != AttackTarget::ALL || !IsTarget(monster->TargetReference()))
            AddTarget(monster->TargetReference(), 1);
    }
}

// Nearby targets take a share of the damage.
void MonsterTargetSource::AddNearbyTargets()
{
    if (nearbyShares.empty() || targets.empty())
        return;
    // Fixed before the loop, so the nearby targets added below do not move the centre.
    const Vector2 centre = targets.back()->Target->Position();
    const double scale = area.AreaSizeSpeedScale();
    std::size_t used = 0;
    for (Monster* monster : Candidates()) {
        // Also keeps the index into the shares below in range.
        if (used == nearbyShares.size())
            break;
        const Vector2 way = PlaceOf(*monster) - centre;
        // The scale stretches the distance: at a scale of 2, only monsters within 200 count as
        // nearby. Shares go out in the order of the candidates, not by closeness.
        if (std::hypot(way.x, way.y) * scale < nearbyDistance && !IsTarget(monster->TargetReference()))
            AddTarget(monster->TargetReference(), nearbyShares[used++]);
    }
    // Spent shares are removed and the rest wait for a later update: of 0.5, 0.5 and 0.25, two
    // monsters found leave 0.25.
    nearbyShares.erase(nearbyShares.begin(), nearbyShares.begin() + static_cast<std::ptrdiff_t>(used));
}

// --- Shapes

// Monsters left of this place are no targets.
float MonsterTargetSource::LeftEnd() const
{
    const FormationSlot* slot = character ? character->ParentSlot() : nullptr;
    return slot ? slot->SlotBasePosition().x : 0;
}

MonsterList MonsterTargetSource::Candidates() const
{
    return area.GetAllMonstersAvailableForDamage(MonsterDamageCategory::DPS, LeftEnd());
}

// Offers each monster in the circle to the callback, and counts it only if that returns true.
// Nothing is remembered here, so a second call offers the same monsters again unless they have
// become targets.
void MonsterTargetSource::GetAOETargets(
    Vector2 centre, float radius, const std::function<bool(MonsterTarget&, float distance)>& put)
{
    for (Monster* monster : Candidates()) {
        const Vector2 way = PlaceOf(*monster) - centre;
        const float distance = std::hypot(way.x, way.y);
        MonsterTarget& target = monster->TargetReference();
        if (distance <= radius && !IsTarget(target) && put(target, distance))
            ++totalGenerated;
    }
}

// Shared by the shape searches. Since it also skips what is already in the found list, a caller
// can pass the same list through several shapes and get each monster once.
template <class Inside>
void MonsterTargetSource::Find(std::vector<MonsterTarget*>& found, Monsters candidates, const Inside& inside)
{
    for (Monster* monster : candidates) {
        MonsterTarget& target = monster->TargetReference();
        if (std::ranges::find(found, &target) != found.end() || IsTarget(target) || !inside(PlaceOf(*monster)))
            continue;
        found.push_back(&target);
        ++totalGenerated;
    }
}

void MonsterTargetSource::GetLineTargets(std::vector<MonsterTarget*>& found, Monsters candidates, Vector2 start,
    Vector2 end, float distance, bool stopAtTarget)
{
    Find(found, candidates,
        [&](Vector2 place) { return engine::Utils::DistanceToLine(start, end, place, stopAtTarget) <= distance; });
}

void MonsterTargetSource::GetBeamTargets(std::vector<MonsterTarget*>& found, Monsters candidates,
    Vector2 characterOrigin, Vector2 beamOrigin, Vector2 target, float distance, bool stopAtTarget)
{
    // SignedDistance() needs these three points to run clockwise. The distance widens the triangle
    // on its outside, and without stopAtTarget the line through the beam is tested as well.
    const Vector2 corners[] = {characterOrigin, beamOrigin, target};
    Find(found, candidates, [&](Vector2 place) {
        return SignedDistance(place, corners) <= distance
            || (!stopAtTarget && engine::Utils::DistanceToLine(beamOrigin, target, place) <= distance);
    });
}

void MonsterTargetSource::GetRectTargets(
    std::vector<MonsterTarget*>& found, Monsters candidates, Vector2 start, Rect rect)
{
    // The rectangle is placed relative to the start. Left and top edges belong to it, right and
    // bottom do not: start x 100 with rect x -50 and width 200 covers 50 up to, but not including,
    // 250.
    const float left = start.x + rect.x, top = start.y + rect.y;
    Find(found, candidates, [&](Vector2 place) {
        return place.x >= left && place.x < left + rect.width && place.y >= top && place.y < top + rect.height;
    });
}

void MonsterTargetSource::GetConeTargets(std::vector<MonsterTarget*>& found, Monsters candidates, Vector2 origin,
    Vector2 target, float degrees, float distance, float padding)
{
    const Vector2 way = target - origin;
    const float length = std::hypot(way.x, way.y);
    // Guards the division when origin and target coincide.
    const Vector2 direction = length > 1e-5f ? Vector2{way.x / length, way.y / length} : Vector2();
    const float middle = std::atan2(-direction.y, direction.x);
    // Moving the tip back gives the cone some width at the origin. With distance 300 and padding
    // 20, the reach is 340 from a tip 20 behind, so 320 ahead of the origin.
    const Vector2 apex = {origin.x - direction.x * padding, origin.y - direction.y * padding};
    Find(found, candidates, [&](Vector2 place) {
        const Vector2 to = place - apex;
        // The angle is the full opening: 60 degrees allow 30 to either side. Y is negated here
        // just as for the middle, so the two angles can be compared.
        return std::hypot(to.x, to.y) <= distance + 2 * padding
            && std::abs(std::atan2(-to.y, to.x) - middle) <= degrees / 2 * 0.017453292f;
    });
}

// This and the two below search all current candidates into a fresh list. Use the overloads above
// to combine shapes or reuse one candidate list.
std::vector<MonsterTarget*> MonsterTargetSource::GetLineTargets(
    Vector2 start, Vector2 end, float distance, bool stopAtTarget)
{
    std::vector<MonsterTarget*> found;
    GetLineTargets(found, Candidates(), start, end, distance, stopAtTarget);
    return found;
}

std::vector<MonsterTarget*> MonsterTargetSource::GetRectTargets(Vector2 start, Rect rect)
{
    std::vector<MonsterTarget*> found;
    GetRectTargets(found, Candidates(), start, rect);
    return found;
}

std::vector<MonsterTarget*> MonsterTargetSource::GetConeTargets(
    Vector2 origin, Vector2 target, float degrees, float distance, float padding)
{
    std::vector<MonsterTarget*> found;
    GetConeTargets(found, Candidates(), origin, target, degrees, distance, padding);
    return found;
}

}
