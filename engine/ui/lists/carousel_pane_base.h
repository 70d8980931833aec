#pragma once

#include "engine/core/simple_tween.h"
#include "engine/display/node/drawable.h"
#include "engine/names.h"
#include "engine/ui/scroll/scroll_entry.h"
#include "engine/ui/widgets/hover_keys.h"

namespace engine
{

// The pages of a carousel, without the data of their entries: CarouselPane adds it. Only entries on the shown page have
// nodes; while pages turn, those of both.
class CarouselPaneBase : public Drawable
{
public:
    // After changes of the entries, too. With `fillLastPage`, entries without data complete the last page. With
    // `usePartialScroll` it begins with the end of the page before it, so that all its rows are full.
    void Layout(float width, float height, Vector2 itemPadding, bool fillLastPage = false, float fillItemWidth = 0,
        float fillItemHeight = 0, bool usePartialScroll = false);
    void Clear(); // counts at the next layout, as all changes of the entries
    float Width() const override { return size.x; }
    float Height() const override { return size.y; }

    std::int32_t GetPage() const { return pageIndex; }
    std::int32_t PageCount() const { return std::int32_t(pages.size()); }
    bool FirstPage() const { return pageIndex == 0; }
    bool LastPage() const { return pageIndex + 1 >= PageCount(); }
    // False if that page is shown already, or another one is just coming. On consoles the selection can go along.
    bool SetPage(std::int32_t page, bool instant, bool selectNextGamepadItem);
    void SetToLastPage(bool instant, bool selectNextGamepadItem);
    bool ScrollDirection(bool right, bool selectNextGamepadItem);

    Callbacks<void(std::int32_t page)> OnCurrentPageChangeStart;
    Callbacks<void(std::int32_t page)> OnCurrentPageChangeEnd;
    Callbacks<void(std::int32_t pages)> OnPageCountChanged;
    Callbacks<void(bool scrolls)> OnScrollChanged;
    bool FlickEnabled = true;
    void SetMaskLayer(std::int32_t layer) { maskLayer = layer; }

protected:
    CarouselPaneBase();
    virtual Ref<ScrollEntry> MakeFiller(float fillerWidth, float fillerHeight) = 0;
    void Take(const std::function<bool(const ScrollEntry&)>& unwanted);
    std::int32_t PageOf(const ScrollEntry& entry) const; // -1 if it is on none
    std::span<ScrollEntry* const> ShownEntries() const;

    std::vector<Ref<ScrollEntry>> items;

private:
    using Page = std::vector<ScrollEntry*>;

    void ReturnNodes();
    void Divide();
    void Fill(Page& last, Vector2 filler);
    void FillFromPageBefore(Page& last, Vector2 filler);
    void Show(const Page& page, Drawable& node);

    void Slide(float part);
    void SlideFinished();

    void PointerPressed();
    void PointerReleased();
    void WheelTurned();
    bool KeyPressed(platform::KeyCode key);
    void Activated();
    void Deactivated();

    Ref<Drawable> mask;
    Ref<Drawable> shown; // the page
    Ref<Drawable> coming; // the next one while pages turn, or the last one after that
    std::vector<Page> pages;
    std::vector<Ref<ScrollEntry>> fillers;
    std::int32_t pageIndex = 0;
    std::int32_t leftPage = 0; // while pages turn
    std::int32_t maskLayer = 0;
    Vector2 size;
    Vector2 padding;
    float lastPageStep = 0; // how far the last page is from the one before it, if they share entries
    float way = 0; // of the turn that runs; to the left it is negative
    SimpleTween slideTween;
    bool slides = false;
    std::optional<Vector2> pressedAt;
    HoverKeys keys;
};

}
