#pragma once

#include "engine/display/node/display_tree.h"
#include "engine/names.h"
#include "engine/ui/gamepad/i_gamepad_element_owner.h"

namespace engine
{

template <class TData, class TItem>
struct CarouselScrollItem {
    TData Data;
    Vector2 BaseSize;
    bool NewPage = false;
    Vector2 Position;
    Vector2 IndexPosition;
    TItem* Display = nullptr;
};

// CarouselScroll<TData, TItem>: pages above each other. The first four callbacks must be set.
template <class TData, class TItem>
class CarouselScroll : public Drawable, public IGamepadElementOwner
{
public:
    Callback<Ref<TItem>(const TData&)> GetItem;
    Callback<void(TItem&, Vector2)> SetItemIndexPosition;
    Callback<void(TItem&)> PauseItem;
    Callback<void(TItem*)> ReturnItem;
    Callback<void(std::int32_t)> OnPageChanged;
    void Init(); // follows the pointer until Clear()
    void AddItem(TData, Vector2 size, bool newPage, bool filler);
    void Layout(float width, float height, Vector2 padding, float scale);
    void GoTo(std::int32_t page); // at once
    void ScrollTo(std::int32_t page);
    void Scroll(std::int32_t change);
    std::span<const CarouselScrollItem<TData, TItem>> Items() const;
    std::span<const CarouselScrollItem<TData, TItem>> FillerItems() const;
    bool FlickEnabled = true;
    static constexpr std::int32_t BasePadding = 8;
};

}
