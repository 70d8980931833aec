#pragma once

#include "engine/foundation/simple_spatial_hash.h"
#include "game/battle/area_types.h"
#include "game/battle/forward.h"
#include "game/names.h"
#include "game/visuals/effects/pop_text.h"

namespace game
{

class MonsterSpatialHash : public engine::SimpleSpatialHash<Monster*>
{
public:
    explicit MonsterSpatialHash(OstvarsGameController&);

    Cell TransformPositionToIndex(Vector2 position) const override;
    MonsterList GetMonstersInArea(Vector2 center, float radius, Vector2 scale) const;
    MonsterList GetMonstersInArea(const Rect&) const; // whole cells
    // The middle of each cluster.
    std::vector<Vector2> GetGroupedMonsterPositionByMonsterSubset(std::span<Monster* const>) const;
    float MonsterActiveXPosition() const;
    PopTextSourceGroup* GetGroupedPopTextSource(Monster&) const;
};

class PopTextSourceGroup : public base::Object, public IPopTextSource
{
public:
    Vector2 GetPopTextSourcePosition() const override;
    float GetPopTextSourceZDepth() const override;
    engine::Drawable* GetPopTextParentClip() const override;
    std::int32_t GetNumMonstersInGroup() const;
};

}
