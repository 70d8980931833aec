/*
 * Pairs each arrow with its two ends and each ring with its place, so that a shape can be found
 * again when its place moves. There is one pool for each kind of shape. A caller gives SetArrows
 * the ends together with one colour for the whole set.
 */
#pragma once

#include "engine/display/outlined_shaped_container_drawable.h"
#include "engine/foundation/object_pool.h"
#include "game/battle/formation/arrow_drawable.h"
#include "game/battle/formation/circle_drawable.h"
#include "game/battle/formation/forward.h"
#include "game/names.h"

namespace game
{

// Plain pointers keep nothing alive, so the arrows have to be cleared before one of their ends
// goes away.
struct ArrowData {
    IArrowEndpoint* Source = nullptr;
    IArrowEndpoint* Target = nullptr;
};

// All arrows that a formation shows, with a ring around each place that they come from. They follow both ends.
class ArrowContainer : public engine::OutlinedShapedContainerDrawable
{
public:
    void SetArrows(std::vector<ArrowData>, const Color&, const std::vector<IArrowEndpoint*>& additionalSources);
    void Clear();
    void Update();
    std::vector<IArrowEndpoint*> AllSources() const;
    std::vector<IArrowEndpoint*> AllTargets() const;
    Event<void()> OnArrowsChanged;

    // Parts run from 0 to 1: 0.298 * 255 is about 76, so in bytes this is 76, 221, 27.
    static constexpr Color BuffColor = {0.298f, 0.867f, 0.106f, 1};
    static constexpr Color RequirementColor = {0.992f, 0.553f, 0, 1};
    static constexpr Color DebuffColor = {1, 0, 0, 1};

private:
    struct Arrow {
        ArrowData ends;
        Ref<ArrowDrawable> shape;
    };
    struct Ring {
        IArrowEndpoint* place;
        Ref<CircleDrawable> shape;
    };

    void AddShape(engine::OutlinedShapeDrawable&, const Color&);

    std::vector<Arrow> arrows;
    std::vector<Ring> rings;
    engine::ObjectPool<ArrowDrawable> arrowPool;
    engine::ObjectPool<CircleDrawable> ringPool;
};

}
