#pragma once

#include "engine/display/node/drawable.h"
#include "game/names.h"

namespace game
{

// Rows that wrap at a width, or columns that wrap at a height. The owner keeps the nodes that it adds.
template <class T>
class MultiItemDisplay : public engine::Drawable
{
public:
    void Init(std::span<const Ref<T>> all)
    {
        for (const Ref<T>& item : all)
            Add(*item);
    }
    void Add(T& item)
    {
        addChild(&item);
        items.push_back(&item);
    }
    void Clear()
    {
        for (T* const item : std::exchange(items, {}))
            removeChild(item);
        totalSize = {};
    }

    // 0 never wraps. A new line begins beside the last item of the one before.
    void LayoutSize(float padding, float width, std::optional<Vector2> itemSize = {})
    {
        Arrange(padding, width, itemSize, &Vector2::x, &Vector2::y);
    }
    void LayoutSizeVert(float padding, float height, std::optional<Vector2> itemSize = {})
    {
        Arrange(padding, height, itemSize, &Vector2::y, &Vector2::x);
    }
    float Width() const override { return totalSize.x; }
    float Height() const override { return totalSize.y; }

private:
    void Arrange(
        float padding, float room, std::optional<Vector2> itemSize, float Vector2::* along, float Vector2::* across)
    {
        totalSize = {};
        Vector2 at;
        float last = 0, largest = 0;
        for (T* const item : items) {
            const Vector2 size = itemSize.value_or(Vector2{item->Width(), item->Height()});
            if (at.*along > 0)
                at.*along += padding;
            if (room > 0 && at.*along > 0 && std::trunc(at.*along + size.*along) > std::trunc(room)) {
                at.*across += last + padding;
                at.*along = largest = 0;
            }
            item->SetPosition(at);
            at.*along += size.*along;
            totalSize.*along = std::max(totalSize.*along, at.*along);
            last = size.*across;
            largest = std::max(largest, last);
        }
        totalSize.*across = at.*across + largest;
    }

    std::vector<T*> items; // children of this node
    Vector2 totalSize;
};

}
