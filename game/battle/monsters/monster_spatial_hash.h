#pragma once

#include "engine/foundation/simple_spatial_hash.h"
#include "game/battle/area_types.h"
#include "game/battle/forward.h"
#include "game/names.h"
#include "game/visuals/effects/pop_text.h"

namespace game
{

// Finds monsters by their place: those that can be attacked, and have walked in. The area owns it.
//
// It also puts cells side by side into groups, so that the damage numbers of a crowd can pop up at one point.
class MonsterSpatialHash : public engine::SimpleSpatialHash<Monster*>
{
public:
    explicit MonsterSpatialHash(OstvarsGameController&);

    void AddOrUpdateMonster(Vector2 position, Monster&);
    MonsterList GetMonstersInArea(Vector2 center, float radius, Vector2 scale) const;
    MonsterList GetMonstersInArea(const Rect&) const; // whole cells
    // The middle of each cluster.
    std::vector<Vector2> GetGroupedMonsterPositionByMonsterSubset(std::span<Monster* const>) const;
    float MonsterActiveXPosition() const; // how far right a monster could be attacked, else the right edge
    PopTextSourceGroup* GetGroupedPopTextSource(Monster&) const; // or none
    void UpdateTextPopGroupings(); // after each pass
    void Clear() override;

protected:
    Cell TransformPositionToIndex(Vector2 position) const override;

private:
    friend class PopTextSourceGroup;
    Vector2 CellCorner(Vector2 index) const;
    void MeasureArea();
    void PlayAreaResized();
    void MonsterMoved(ActiveCampaignData&, Monster&, float x, float y);
    void MonsterPlaced(ActiveCampaignData&, Monster&);
    void MonsterDeactivated(ActiveCampaignData&, Monster&);
    void AreaChanged();

    bool TryVisitAndGroupBucket(Cell origin, Cell, PopTextSourceGroup&);
    void Regroup(PopTextSourceGroup&);
    void MergeGroups();
    void TryMerge(Bucket&, PopTextSourceGroup& from);
    void MakeNewGroups();

    OstvarsGameController& controller;
    Vector2 bucketScale;
    Rect covered;
    float monsterActiveXPosition = 0; // 0: none seen
    std::vector<Ref<PopTextSourceGroup>> groups;
    Dictionary<const Bucket*, PopTextSourceGroup*> groupIdByBucket;
};

class PopTextSourceGroup : public base::Object, public IPopTextSource
{
public:
    std::int32_t GetNumMonstersInGroup() const;
    Vector2 GetPopTextSourcePosition() const override;
    float GetPopTextSourceZDepth() const override { return 0; }
    engine::Drawable* GetPopTextParentClip() const override { return parentClip; }

private:
    friend class MonsterSpatialHash;
    using Bucket = MonsterSpatialHash::Bucket;
    void Init(const MonsterSpatialHash&, engine::Drawable* parent);
    Vector2 AverageIndex() const;
    Vector2 AverageMonsterPosition() const;
    Bucket* GetBucketNearestAverage(bool withMonstersOnly) const; // or none

    const MonsterSpatialHash* hash = nullptr;
    std::vector<Bucket*> buckets;
    Weak<engine::Drawable> parentClip;
    Vector2 lastAveragePosition; // from the last time that there were cells
};

}
