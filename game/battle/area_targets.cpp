// Which monsters an attack, a click or an effect may mean.
#include "base/number.h"
#include "base/small_list.h"
#include "engine/core/util/utils_random.h"
#include "game/battle/area.h"
#include "game/battle/formation/formation.h"
#include "game/battle/game_play_area_rect.h"
#include "game/battle/heroes/favored_foes_handler.h"
#include "game/battle/heroes/monster_target.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/monsters/monster_spatial_hash.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/battle/monster_def.h"
#include "game/defs/heroes/attack_def.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/heroes/trabaskin/trabaskin_bounty_hunter_handler.h"

namespace game
{

namespace
{

constexpr std::int32_t beyondAll = 9999;

// The party stands on the left.
std::int32_t FrontFirst(const Monster* monster)
{
    return base::ToInt32(monster->X() + monster->Def().FrontmostOffset);
}
std::int32_t BackFirst(const Monster* monster)
{
    return -base::ToInt32(monster->X() + monster->Def().BackmostOffset);
}

bool IsTargetable(const Monster* monster)
{
    return monster->IsAlive() && !monster->Transitioning();
}
bool IsDoomed(const Monster& monster)
{
    return monster.TargetReference().QueuedDamage() >= monster.Health();
}
bool Carries(Monster* monster, Symbol key)
{
    return monster->EffectKeys().HasEffect(key, ParentMode::DontIncludeParents);
}

// Equal ones keep their order. Unlike std::stable_sort it asks for no memory.
template <class Before>
void Sort(std::span<Monster*> monsters, Before before)
{
    for (auto at = monsters.begin(); at != monsters.end(); ++at)
        std::rotate(std::upper_bound(monsters.begin(), at, *at, before), at, at + 1);
}

// First those that break armor, then those that count hits, then by health.
void SortByHealth(MonsterList& monsters)
{
    const auto group = [](const Monster* monster) {
        switch (monster->CurrentHealthRange().HealthType) {
        case MonsterHealthType::Favor:
        case MonsterHealthType::ArmorBased:
            return 0;
        case MonsterHealthType::HitsBased:
            return 1;
        case MonsterHealthType::Normal:
            break;
        }
        return 2;
    };
    Sort(monsters, [&](const Monster* a, const Monster* b) {
        const int groupOfA = group(a), groupOfB = group(b);
        if (groupOfA != groupOfB)
            return groupOfA < groupOfB;
        return groupOfA == 0 ? a->ArmorLeft() > b->ArmorLeft() : a->Health() > b->Health();
    });
}

bool IsBlocker(const Monster* monster)
{
    const MonsterDef& def = monster->Def();
    return def.HasTag("static"_sym) && def.HasTag("hits_based"_sym) && def.AvailableAttacks().empty();
}

bool IsOrdinary(const Monster* monster)
{
    const MonsterDef& def = monster->Def();
    return !def.Boss && !def.StaticMonster && std::ranges::all_of(def.HealthRanges, [](const HealthRange& range) {
        return range.HealthType == MonsterHealthType::Normal;
    });
}

// Equal ones keep their order. Asks each for its place once, since most attacks sort all monsters.
void SortBy(std::int32_t (*placeOf)(const Monster*), std::span<Monster*> monsters)
{
    base::SmallList<std::int32_t, 64> places;
    for (std::size_t i = 0; i < monsters.size(); ++i) {
        Monster* const monster = monsters[i];
        const std::int32_t place = places.Add(placeOf(monster));
        std::size_t at = i;
        for (; at > 0 && places[at - 1] > place; --at) {
            places[at] = places[at - 1];
            monsters[at] = monsters[at - 1];
        }
        places[at] = place;
        monsters[at] = monster;
    }
}

// Suitable monsters first, then the others, each in the order that they had.
template <class Test>
void Prefer(MonsterList& monsters, Test suits)
{
    auto others = monsters.begin();
    for (auto at = others; at != monsters.end(); ++at)
        if (std::invoke(suits, *at)) {
            std::rotate(others, at, at + 1);
            ++others;
        }
}

}

// --- Attacks

MonsterList Area::GetMonstersForTarget(AttackTarget target, MonsterDamageCategory category, float xLimit,
    std::int32_t count, std::span<Monster* const> except, const std::vector<std::int32_t>* highPriority,
    const std::vector<std::int32_t>* lowPriority) const
{
    MonsterList available = GetAllMonstersAvailableForDamage(category, xLimit, except);
    const auto thoseIn = [&](const std::vector<std::int32_t>* ids, bool in) {
        MonsterList found;
        if (ids && !ids->empty())
            std::ranges::copy_if(available, std::back_inserter(found), [&](const Monster* monster) {
                return (std::ranges::find(*ids, monster->Def().ID) != ids->end()) == in;
            });
        return found;
    };
    MonsterList found = thoseIn(highPriority, true);
    if (found.empty())
        found = thoseIn(lowPriority, false);
    if (found.empty())
        found = std::move(available);

    using engine::Utils::Shuffle;
    switch (target) {
    case AttackTarget::FRONT:
        SortBy(FrontFirst, found);
        break;
    case AttackTarget::BACK:
        SortBy(BackFirst, found);
        break;
    case AttackTarget::RANDOM:
        Shuffle(found);
        break;
    case AttackTarget::ALL:
        return found;
    case AttackTarget::HIGHEST_HEALTH:
        SortByHealth(found);
        break;
    case AttackTarget::LEAST_HEALTH:
        SortByHealth(found);
        std::ranges::reverse(found);
        break;
    case AttackTarget::HIGHEST_HEALTH_EXCLUDE_BLOCKERS:
        SortByHealth(found);
        std::erase_if(found, IsBlocker);
        break;
    case AttackTarget::RANDOM_PAINTED_OR_FRONT: {
        MonsterList painted, others;
        for (Monster* monster : found)
            (Carries(monster, "tovra_paint"_sym) ? painted : others).push_back(monster);
        Shuffle(painted);
        SortBy(FrontFirst, others);
        found = std::move(painted);
        found.insert(found.end(), others.begin(), others.end());
        break;
    }
    case AttackTarget::RANDOM_NO_ACID:
        Shuffle(found);
        Prefer(found, [](Monster* monster) { return !Carries(monster, "teodrin_acid"_sym); });
        break;
    case AttackTarget::UNTAUNTED_FRONT_OR_RANDOM: {
        Prefer(found, [](const Monster* monster) { return !monster->IsTaunted(); });
        const auto taunted = std::ranges::find_if(found, &Monster::IsTaunted);
        SortBy(FrontFirst, {found.begin(), taunted});
        break;
    }
    case AttackTarget::FAVORED_OR_RANDOM:
        Shuffle(found);
        Prefer(found, &Monster::IsFavoredFoe);
        break;
    case AttackTarget::DAMAGED_RANDOM:
        Shuffle(found);
        Prefer(found, [](const Monster* monster) { return monster->Health() < monster->MaxHealth(); });
        break;
    case AttackTarget::RANDOM_NONBOSS_NONSTATIC_NORMAL_HP:
        Shuffle(found);
        std::erase_if(found, [](const Monster* monster) { return !IsOrdinary(monster); });
        break;
    case AttackTarget::TRABASKIN_RANDOM_PREF_NON_FAVORED: {
        Shuffle(found);
        const std::uint64_t favored
            = TrabaskinBountyHunterHandler::GetCurrentFavoredFoes(gameController.GameInstance());
        Prefer(found, [&](const Monster* monster) {
            const std::uint64_t tags = FavoredFoesHandler::TagBitPacker().PackFlags(monster->Def().Tags());
            return tags != 0 && (tags & favored) == 0;
        });
        break;
    }
    case AttackTarget::OLVARD_RANDOM_PREFER_NON_DEBUFFED:
        Shuffle(found);
        Prefer(found, [](Monster* monster) { return !Carries(monster, "olvard_olvantine_orb_debuff"_sym); });
        break;
    case AttackTarget::GHARVO_FRONT_PREF_NON_MARKED:
        Shuffle(found);
        SortBy(FrontFirst, found);
        Prefer(found, [](const Monster* monster) { return !monster->Def().HasTag("gharvo_marked"_sym); });
        break;
    default: // not for monsters
        return {};
    }
    if (found.size() > std::size_t(std::max(count, 0)))
        found.resize(std::size_t(std::max(count, 0)));
    return found;
}

MonsterList Area::GetAllMonstersAvailableForDamage(MonsterDamageCategory category, std::optional<float> xLimit,
    std::span<Monster* const> except, bool ignoreQueuedDamage) const
{
    MonsterList found;
    for (Monster* monster : activeMonsters)
        if (monster->AvailableForDamage(category, xLimit, except, ignoreQueuedDamage)) {
            if (found.empty())
                found.reserve(activeMonsters.size());
            found.push_back(monster);
        }
    return found;
}

Monster* Area::GetBestMonster(
    FindMonsterSearch search, MonsterDamageCategory category, float xLimit, bool includeStatic, bool forDamage) const
{
    const float right = float(gameController.PlayAreaRect().PlayAreaRight());
    const bool byClick = category == MonsterDamageCategory::Click;
    Monster* best = nullptr;
    float bestPlace = 0;
    bool onlyStatic = true;
    for (Monster* monster : activeMonsters) {
        onlyStatic = onlyStatic && monster->IsStaticMonster();
        if (monster->Transitioning() || !monster->IsAlive() || monster->InPushBack() || monster->Indestructable()
            || (forDamage && !monster->Attackable()) || (byClick ? monster->ClickImmune() : monster->ClickDamageOnly())
            || (!includeStatic && monster->IsStaticMonster()) || monster->X() < xLimit || monster->X() >= right
            || IsDoomed(*monster) || monster->GetTakeDamageMod() <= 0)
            continue;
        const MonsterDef& def = monster->Def();
        const bool front = search == FindMonsterSearch::Frontmost;
        const float place = monster->X() + (front ? def.FrontmostOffset : def.BackmostOffset);
        if (!best || (front ? place < bestPlace : place > bestPlace)) {
            best = monster;
            bestPlace = std::trunc(place);
        }
    }
    if (!best && !includeStatic && onlyStatic && !activeMonsters.empty())
        return GetBestMonster(search, category, xLimit, true, forDamage);
    return best;
}

Monster* Area::GetFrontMonster(const MonsterSearch& search) const
{
    const float right = float(gameController.PlayAreaRect().PlayAreaRight());
    Monster* front = nullptr;
    float bound = beyondAll;
    for (Monster* monster : activeMonsters) {
        if (monster->X() > right || monster->X() >= bound || monster->Transitioning() || !monster->IsAlive()
            || (search.ForDamage && !monster->Attackable())
            || (!search.IncludePushBackMonsters && monster->InPushBack())
            || (search.DestructibleOnly && monster->Indestructable())
            || (!search.IncludeAttacklessMonsters && !monster->CurrentAttack())
            || (!search.IncludeStaticMonsters && monster->IsStaticMonster())
            || (search.ClickableOnly && !monster->CanBeClicked())
            || (search.IgnoreClickImmune && monster->ClickImmune()) || (search.CheckQueuedDamage && IsDoomed(*monster))
            || (search.ExcludeZeroDamageMod && monster->GetTakeDamageMod() <= 0))
            continue;
        front = monster;
        // The offset of a monster counts only when later ones are compared with it.
        bound = std::trunc(monster->X() + monster->Def().FrontmostOffset);
    }
    return front;
}

namespace
{

bool Suits(const Monster& monster, const MonsterSearch& search)
{
    return IsTargetable(&monster) && (!search.ForDamage || monster.Attackable())
        && (search.IncludePushBackMonsters || !monster.InPushBack())
        && (!search.DestructibleOnly || !monster.Indestructable()) && (!search.CheckQueuedDamage || !IsDoomed(monster));
}

template <class Distance>
Monster* FindNearest(const std::vector<Ref<Monster>>& monsters, const MonsterSearch& search, Distance distanceOf)
{
    Monster* nearest = nullptr;
    float least = beyondAll;
    for (Monster* monster : monsters)
        if (const float distance = distanceOf(*monster); distance < least && Suits(*monster, search)) {
            nearest = monster;
            least = distance;
        }
    return nearest;
}

}

Monster* Area::GetNearestMonster(const MonsterSearch& search) const
{
    return FindNearest(activeMonsters, search, [](const Monster& monster) { return monster.X(); });
}

Monster* Area::GetNearestMonster(Vector2 point, const MonsterSearch& search) const
{
    return FindNearest(
        activeMonsters, search, [&](const Monster& monster) { return (monster.Position() - point).Length(); });
}

// --- Monsters by place or condition

MonsterList Area::GetActiveMonstersWhere(Callback<bool(Monster&)> wanted) const
{
    MonsterList found;
    for (const Ref<Monster>& monster : std::vector(activeMonsters))
        if (!monster->NoMonsterActiveEffects() && wanted(*monster))
            found.push_back(monster);
    return found;
}

MonsterList Area::GetTargetableMonsters() const
{
    MonsterList found;
    std::ranges::copy_if(activeMonsters, std::back_inserter(found), IsTargetable);
    return found;
}

MonsterList Area::GetActiveMonstersInArea(Vector2 center, float radius) const
{
    MonsterList found = GetTargetableMonsters();
    std::erase_if(found, [&](const Monster* monster) {
        return monster->NoMonsterActiveEffects() || (monster->TargetReference().Position() - center).Length() > radius;
    });
    return found;
}

MonsterList Area::GetActiveMonstersInArea(const Rect& rect) const
{
    MonsterList found = GetTargetableMonsters();
    std::erase_if(found, [&](const Monster* monster) {
        return monster->NoMonsterActiveEffects() || !rect.Contains(monster->TargetReference().Position());
    });
    return found;
}

MonsterList Area::GetActiveMonstersInArea(Vector2 center, float radius, Vector2 scale) const
{
    return spatialHash->GetMonstersInArea(center, radius, scale);
}

MonsterList Area::GetMonstersInRange(Vector2 center, float radius) const
{
    MonsterList found;
    for (Monster* monster : activeMonsters)
        if (monster->Active() && monster->IsAlive() && (monster->Position() - center).Length() <= radius)
            found.push_back(monster);
    return found;
}

bool Area::IsMonsterWithIDActive(std::int32_t monsterID) const
{
    return std::ranges::any_of(activeMonsters, [&](const Monster* monster) {
        return monster->Active() && monster->IsAlive() && monster->Def().ID == monsterID;
    });
}

std::int32_t Area::NumMonstersOnScreen() const
{
    return std::int32_t(
        std::ranges::count_if(activeMonsters, [](const Monster* monster) { return monster->IsOnScreen(); }));
}

Monster* Area::GetRandomActiveMonster(Callback<bool(Monster&)> filter) const
{
    MonsterList found;
    for (Monster* monster : activeMonsters)
        if (filter ? filter(*monster) : IsTargetable(monster))
            found.push_back(monster);
    return engine::Utils::GetRandomElement(found);
}

MonsterList Area::GetRandomActiveMonsters(std::int32_t count) const
{
    const MonsterList all = GetTargetableMonsters();
    MonsterList found, left;
    while (!all.empty() && std::int32_t(found.size()) < count) {
        if (left.empty())
            left = all;
        const auto picked = left.begin() + std::ptrdiff_t(engine::Utils::RandomDouble() * double(left.size()));
        found.push_back(*picked);
        left.erase(picked);
    }
    return found;
}

Vector2 Area::GetAreaTargetPosition(OstvarsGameController& controller, std::span<const Symbol> words)
{
    const GamePlayAreaRect& playArea = controller.PlayAreaRect();
    const Formation& formation = controller.GetFormation();
    const Rect area = playArea.PlayArea(), party = formation.FormationBounds();
    Vector2 place;
    for (const Symbol word : words) {
        if (word == "area_top"_sym)
            place.y = area.y;
        else if (word == "area_bottom"_sym)
            place.y = area.Bottom();
        else if (word == "area_left"_sym)
            place.x = area.x;
        else if (word == "area_right"_sym)
            place.x = area.Right();
        else if (word == "area_center"_sym)
            place = area.Center();
        else if (word == "formation_back"_sym)
            place.x = party.x;
        else if (word == "formation_front"_sym)
            place.x = party.Right();
        else if (word == "formation_top"_sym)
            place.y = party.y;
        else if (word == "formation_bottom"_sym)
            place.y = party.Bottom();
        else if (word == "formation_center"_sym)
            place = formation.FormationCenter();
        else if (word == "monster_spawn"_sym)
            place.x = float(playArea.PlayAreaRight() - 100);
    }
    return place;
}

}
