#pragma once

#include "engine/display/node/display_tree.h"
#include "engine/names.h"

namespace engine
{

template <class TData, class TItem>
class CarouselItem : public base::Object
{
public:
    const TData& Data() const;
    virtual void SetData(TData);
    TItem* Clip() const;
    bool HasClip() const;
    virtual TItem* GetDrawable() const;
    float X() const;
    void SetX(float to);
    float Y() const;
    void SetY(float to);
    float Width() const;
    void SetWidth(float to);
    float Height() const;
    void SetHeight(float to);
};

template <class TData, class TItem>
class CarouselPane : public Drawable
{
public:
    Callback<Ref<TItem>(const TData&, float width, float height)> DisplayItemSource;
    Callback<void(TItem*)> DisplayItemReturn;
    void SetItems(std::span<const TData>, float itemWidth, float itemHeight);
    CarouselItem<TData, TItem>& AddItem(TData, float width, float height);
    void RemoveItem(const TData&);
    void Clear(); // all count at the next Layout
    void Layout(float width, float height, Vector2 itemPadding, bool fillLastPage = false, float fillItemWidth = 0,
        float fillItemHeight = 0, bool usePartialScroll = false);
    std::int32_t GetPage() const;
    bool SetPage(std::int32_t, bool instant, bool selectNextGamepadItem); // false when it is shown already
    void SetToLastPage(bool instant, bool selectNextGamepadItem);
    bool ScrollDirection(bool right, bool selectNextGamepadItem);
    std::int32_t FindPage(const TData&) const;
    TItem* FindItem(const TData&) const; // on the shown page
    std::span<const Ref<CarouselItem<TData, TItem>>> Items() const;
    std::vector<TItem*> CurrentItemClips() const;
    bool FirstPage() const;
    bool LastPage() const;
    Callbacks<void(std::int32_t page)> OnCurrentPageChangeStart;
    Callbacks<void(std::int32_t page)> OnCurrentPageChangeEnd;
    Callbacks<void(std::int32_t)> OnPageCountChanged;
    Callbacks<void(bool)> OnScrollChanged;
    bool FlickEnabled = true;
    void SetMaskLayer(std::int32_t);
};

}
