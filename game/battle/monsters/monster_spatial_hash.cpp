/*
 * Files monsters in a grid over the play area, so that searches look at a few cells and not at
 * every monster. Events from the campaign keep the grid up to date as monsters spawn, move and
 * leave. On top of it, UpdateTextPopGroupings joins neighboring cells into groups, whose average
 * position is the source for damage numbers. groupIdByBucket leads from a cell to its group and
 * must agree with the buckets lists in the groups.
 */
#include "game/battle/monsters/monster_spatial_hash.h"

#include "base/number.h"
#include "engine/foundation/object_pool.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area.h"
#include "game/battle/game_play_area_rect.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/user/account/user_options.h"

namespace game
{

namespace
{

using Cell = MonsterSpatialHash::Cell;
using GroupPool = engine::SharedPool<PopTextSourceGroup>;

// Columns and rows. The number of cells is fixed and their size follows the play area: 1200 wide
// and 600 high gives cells of 40 by 100, padding included.
constexpr Cell gridSize{30, 8};
constexpr Vector2 padding{0, 200}; // above and below the play area together

bool WithinGroupDistance(Cell a, Cell b)
{
    // Up to 2 columns and 1 row away, which limits a group to 5 by 3 cells around its origin.
    return std::abs(a.x - b.x) < 3 && std::abs(a.y - b.y) < 2;
}

std::array<Cell, 4> Neighbors(Cell cell)
{
    // May lie outside the grid, so callers test what BucketAt returns for null.
    return {{{cell.x - 1, cell.y}, {cell.x + 1, cell.y}, {cell.x, cell.y - 1}, {cell.x, cell.y + 1}}};
}

}

MonsterSpatialHash::MonsterSpatialHash(OstvarsGameController& controller)
    : SimpleSpatialHash(gridSize),
      controller(controller)
{
    controller.RegisterClearable(*this);
    // Must come before a monster is filed, because bucketScale is the divisor when a position is
    // turned into a cell.
    MeasureArea();
    controller.PlayAreaRect().OnRectChanged.Add(Bind<&MonsterSpatialHash::PlayAreaResized>(this));
    ActiveCampaignEventDispatcher& events = controller.ActiveCampaign().EventDispatcher();
    events.MonsterMoved.Add(Bind<&MonsterSpatialHash::MonsterMoved>(this));
    events.MonsterPostSpawned.Add(Bind<&MonsterSpatialHash::MonsterPlaced>(this));
    events.MonsterRespawned.Add(Bind<&MonsterSpatialHash::MonsterPlaced>(this));
    events.MonsterDeactivated.Add(Bind<&MonsterSpatialHash::MonsterDeactivated>(this));
    events.AreaChanged.Add(Bind<&MonsterSpatialHash::AreaChanged>(this));
}

void MonsterSpatialHash::MeasureArea()
{
    const Rect& area = controller.PlayAreaRect().PlayArea();
    covered = {area.x - padding.x / 2, area.y - padding.y / 2, area.width + padding.x, area.height + padding.y};
    bucketScale = {covered.width / float(gridSize.x), covered.height / float(gridSize.y)};
}

void MonsterSpatialHash::PlayAreaResized()
{
    // The same position may belong to another cell now, so the active monsters are filed again
    // under the new measures.
    MeasureArea();
    monsterActiveXPosition = 0;
    for (Monster* const monster : controller.GetArea().ActiveMonsters())
        AddOrUpdateMonster(monster->Position(), *monster);
}

Cell MonsterSpatialHash::TransformPositionToIndex(Vector2 position) const
{
    // Floor, not a plain cast: a position just left of the area gives column -1, where a cast
    // would give 0 and put it in the first column.
    return {base::ToInt32(std::floor((position.x - covered.x) / bucketScale.x)),
        base::ToInt32(std::floor((position.y - covered.y) / bucketScale.y))};
}

Vector2 MonsterSpatialHash::CellCorner(Vector2 index) const
{
    // Takes fractions as well, since AverageIndex can lie between cells: index 2.5 at a cell width
    // of 40 is 100 from the left.
    return {covered.x + index.x * bucketScale.x, covered.y + index.y * bucketScale.y};
}

// --- Monsters

void MonsterSpatialHash::AddOrUpdateMonster(Vector2 position, Monster& monster)
{
    // Searches thus don't gain monsters that are dead, still arriving or can't be hit.
    if (!monster.IsAlive() || !monster.Attackable() || monster.Transitioning() || monster.Indestructable())
        return;
    // The farthest right that a monster was filed in this area. It doesn't shrink when that
    // monster walks on or dies; AreaChanged and PlayAreaResized start it anew.
    if (position.x > monsterActiveXPosition && position.x < covered.Right())
        monsterActiveXPosition = position.x;
    AddOrUpdateItem(position, &monster);
}

void MonsterSpatialHash::MonsterMoved(ActiveCampaignData&, Monster& monster, float x, float y)
{
    AddOrUpdateMonster({x, y}, monster);
}

void MonsterSpatialHash::MonsterPlaced(ActiveCampaignData&, Monster& monster)
{
    AddOrUpdateMonster(monster.Position(), monster);
}

void MonsterSpatialHash::MonsterDeactivated(ActiveCampaignData&, Monster& monster)
{
    // Made without the checks used on adding, since a monster that leaves is often no longer alive
    // or attackable.
    RemoveItem(&monster);
}

void MonsterSpatialHash::AreaChanged()
{
    monsterActiveXPosition = 0;
    Clear();
}

float MonsterSpatialHash::MonsterActiveXPosition() const
{
    // 0 stands for no monster yet. The right edge is the answer then, and also when the stored
    // value lies beyond it.
    const bool known = monsterActiveXPosition > 0 && monsterActiveXPosition <= covered.Right();
    return known ? monsterActiveXPosition : covered.Right();
}

MonsterList MonsterSpatialHash::GetMonstersInArea(Vector2 center, float radius, Vector2 scale) const
{
    MonsterList found;
    for (Monster* const monster : GetItemsWithin(center - Vector2{radius, radius}, center + Vector2{radius, radius})) {
        // The scale makes the circle an ellipse: with scale.y 2, a monster 60 below the center
        // counts as 120 away and is outside a radius of 100. The square searched above isn't
        // scaled, so a scale below 1 isn't a way to widen the search.
        const Vector2 distance = {(monster->X() - center.x) * scale.x, (monster->Y() - center.y) * scale.y};
        if (distance.SquareLength() <= radius * radius)
            found.push_back(monster);
    }
    return found;
}

MonsterList MonsterSpatialHash::GetMonstersInArea(const Rect& rect) const
{
    MonsterList found;
    for (Monster* const monster : GetItemsWithin({rect.x, rect.y}, {rect.Right(), rect.Bottom()}))
        found.push_back(monster);
    return found;
}

std::vector<Vector2> MonsterSpatialHash::GetGroupedMonsterPositionByMonsterSubset(
    std::span<Monster* const> monsters) const
{
    std::vector<Vector2> middles;
    // Gives one average position for each cluster of monsters, not one for each monster.
    for (const Set<Monster*>& cluster : GroupItemsByBucket(monsters)) {
        Vector2 sum;
        for (const Monster* const monster : cluster)
            sum = sum + monster->Position();
        middles.push_back(sum / float(cluster.Count()));
    }
    return middles;
}

void MonsterSpatialHash::Clear()
{
    // The list is emptied by the exchange before the groups go back, so it doesn't keep groups
    // that the pool may lend out again.
    for (const Ref<PopTextSourceGroup>& group : std::exchange(groups, {}))
        GroupPool::Instance().ReturnObject(group);
    groupIdByBucket.Clear();
    SimpleSpatialHash::Clear();
}

// --- Groups for damage numbers

PopTextSourceGroup* MonsterSpatialHash::GetGroupedPopTextSource(Monster& monster) const
{
    // Null if the monster's cell has no group, for instance when it moved there after the last
    // UpdateTextPopGroupings.
    return groupIdByBucket.Get(BucketAt(TransformPositionToIndex(monster.Position())));
}

void MonsterSpatialHash::UpdateTextPopGroupings()
{
    const bool enabled = UserOptions::Instance().EnableDamageTextDistanceMerging;
    // With merging switched off, the work goes on until the groups that are left have been given
    // back.
    if ((!enabled && groups.empty()) || controller.GameInstance().IsHeadless())
        return;
    // The order matters: existing groups are formed anew, then merged, then the unused ones are
    // returned, and last the cells still without a group get new ones.
    for (const Ref<PopTextSourceGroup>& group : groups)
        Regroup(*group);
    if (enabled)
        MergeGroups();
    std::erase_if(groups, [](const Ref<PopTextSourceGroup>& group) {
        // A group without cells is kept while a damage number uses it, because the number still
        // asks it for a position.
        if (!group->buckets.empty() || PopText::IsPopTextUsingSource(*group))
            return false;
        GroupPool::Instance().ReturnObject(group);
        return true;
    });
    if (enabled)
        MakeNewGroups();
}

// Joins the cell and those around it that hold monsters and have no group. False if it can't join itself.
bool MonsterSpatialHash::TryVisitAndGroupBucket(Cell origin, Cell cell, PopTextSourceGroup& group)
{
    Bucket* const bucket = WithinGroupDistance(origin, cell) ? BucketAt(cell) : nullptr;
    if (!bucket || bucket->IsEmpty() || groupIdByBucket.Get(bucket))
        return false;
    // Entered before the neighbors are visited. They look back at this cell, and without the entry
    // the recursion wouldn't end.
    groupIdByBucket[bucket] = &group;
    group.buckets.push_back(bucket);
    for (const Cell neighbor : Neighbors(cell))
        TryVisitAndGroupBucket(origin, neighbor, group);
    return true;
}

// Forms the group anew around its middle, without cells that are empty or too far away now.
void MonsterSpatialHash::Regroup(PopTextSourceGroup& group)
{
    if (group.buckets.empty())
        return;
    // Saved while the cells are still known. GetPopTextSourcePosition falls back on it if the
    // group ends up without cells.
    group.lastAveragePosition = group.AverageMonsterPosition();
    const Bucket* const middle = group.GetBucketNearestAverage(true);
    // TryVisitAndGroupBucket refuses cells that have a group, so the old entries must go before
    // the cells can be joined again. If none of them holds a monster now, the group stays empty.
    for (const Bucket* const bucket : group.buckets)
        groupIdByBucket.Remove(bucket);
    group.buckets.clear();
    if (middle)
        TryVisitAndGroupBucket(middle->Index, middle->Index, group);
}

void MonsterSpatialHash::MergeGroups()
{
    for (const Ref<PopTextSourceGroup>& group : groups)
        if (!group->buckets.empty() && !PopText::IsPopTextUsingSource(*group))
            for (Bucket* const bucket : std::vector(group->buckets))
                TryMerge(*bucket, *group);
}

// Gives the cell to a group beside it that isn't smaller.
void MonsterSpatialHash::TryMerge(Bucket& bucket, PopTextSourceGroup& from)
{
    for (const Cell cell : Neighbors(bucket.Index)) {
        const Bucket* const neighbor = BucketAt(cell);
        PopTextSourceGroup* const other = neighbor && !neighbor->IsEmpty() ? groupIdByBucket.Get(neighbor) : nullptr;
        // Sizes are counted in cells, not monsters. Of two groups with 3 cells, the first move
        // makes it 2 and 4, so the next cells go the same way as long as they are near enough.
        if (!other || other == &from || other->buckets.size() < from.buckets.size())
            continue;
        // Measured anew for each cell, as the middle of the other group shifts while it grows.
        const Bucket* const middle = other->GetBucketNearestAverage(false);
        if (!middle || !WithinGroupDistance(bucket.Index, middle->Index))
            continue;
        other->buckets.push_back(&bucket);
        std::erase(from.buckets, &bucket);
        groupIdByBucket[&bucket] = other;
        return;
    }
}

void MonsterSpatialHash::MakeNewGroups()
{
    engine::Drawable& layer = controller.GameScreen().PopTextLayer();
    for (Cell cell; cell.y < gridSize.y; ++cell.y)
        for (cell.x = 0; cell.x < gridSize.x; ++cell.x) {
            const Bucket* const bucket = BucketAt(cell);
            // Cells that an earlier group took in while spreading are skipped here, so the scan
            // starts a new group just for those left over.
            if (bucket->IsEmpty() || groupIdByBucket.Get(bucket))
                continue;
            const Ref<PopTextSourceGroup> group = GroupPool::Instance().GetNextObject();
            // Must come before the cells are joined, since Init empties the list that they are put
            // in.
            group->Init(*this, &layer);
            TryVisitAndGroupBucket(cell, cell, *group);
            groups.push_back(group);
        }
}

// --- PopTextSourceGroup

void PopTextSourceGroup::Init(const MonsterSpatialHash& owner, engine::Drawable* parent)
{
    hash = &owner;
    parentClip = parent;
    // The group comes from a pool and may still hold the cells of its last use.
    buckets.clear();
    lastAveragePosition = {};
}

std::int32_t PopTextSourceGroup::GetNumMonstersInGroup() const
{
    std::size_t count = 0;
    for (const Bucket* const bucket : buckets)
        count += bucket->Count();
    return std::int32_t(count);
}

Vector2 PopTextSourceGroup::GetPopTextSourcePosition() const
{
    return buckets.empty() ? lastAveragePosition : AverageMonsterPosition();
}

Vector2 PopTextSourceGroup::AverageIndex() const
{
    Vector2 sum;
    for (const Bucket* const bucket : buckets)
        sum = sum + Vector2{float(bucket->Index.x), float(bucket->Index.y)};
    // Needs at least one cell, or it divides by zero. The callers here make sure of that first.
    return sum / float(buckets.size());
}

Vector2 PopTextSourceGroup::AverageMonsterPosition() const
{
    const std::int32_t count = GetNumMonstersInGroup();
    // Cells can be empty once their monsters have moved on. The average cell's corner serves as
    // the position then.
    if (count == 0)
        return hash->CellCorner(AverageIndex());
    Vector2 sum;
    for (const Bucket* const bucket : buckets)
        for (const Monster* const monster : *bucket)
            sum = sum + monster->Position();
    // Each monster counts the same, whatever its cell: three at X 100 and one at 300 give 150.
    return sum / float(count);
}

PopTextSourceGroup::Bucket* PopTextSourceGroup::GetBucketNearestAverage(bool withMonstersOnly) const
{
    if (buckets.empty())
        return nullptr;
    const Vector2 average = AverageIndex();
    Bucket* nearest = nullptr;
    float least = std::numeric_limits<float>::max();
    for (Bucket* const bucket : buckets) {
        const Vector2 place = {float(bucket->Index.x), float(bucket->Index.y)};
        const float distance = (place - average).SquareLength();
        // Distance is counted in cells. On a tie the earlier cell stays: of columns 2 and 3 the
        // average is 2.5, and whichever was joined first is chosen. Empty cells affect the average
        // even when they can't be chosen.
        if (distance >= least || (withMonstersOnly && bucket->IsEmpty()))
            continue;
        nearest = bucket;
        least = distance;
    }
    return nearest;
}

}
