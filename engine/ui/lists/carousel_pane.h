#pragma once

#include "engine/ui/lists/carousel_pane_base.h"

#include <ranges>

namespace engine
{

// An entry of a carousel. Its node is borrowed from the carousel's owner while its page is shown. Sizes count at the
// next layout.
template <class TData, class TItem>
class CarouselItem : public ScrollEntry
{
public:
    using Source = Callback<Ref<TItem>(const TData&, float width, float height)>;
    using Return = Callback<void(TItem*)>;

    CarouselItem(TData data, float width, float height, Source source, Return giveBack)
        : ScrollEntry(width, height),
          data(std::move(data)),
          source(std::move(source)),
          giveBack(std::move(giveBack))
    {
    }

    const TData& Data() const { return data; }
    void SetData(TData to) { data = std::move(to); } // the node shown stays as it is
    TItem* Clip() const { return static_cast<TItem*>(clip.Get()); } // null on other pages
    TItem* GetDrawable() { return static_cast<TItem*>(EnsureClip()); } // makes it

private:
    Ref<Drawable> AskForClip() override { return source(data, Width(), Height()); }
    void GiveBack(Drawable& lent) override { giveBack(static_cast<TItem*>(&lent)); }

    TData data;
    Source source;
    Return giveBack;
};

// A list of any length in pages that turn sideways. Set both callbacks, add entries, then lay it out. Data is compared
// with ==.
template <class TData, class TItem>
class CarouselPane : public CarouselPaneBase
{
public:
    using Item = CarouselItem<TData, TItem>;

    // The node of an entry that comes into view. Entries that only fill the last page have no data: TData().
    Callback<Ref<TItem>(const TData&, float width, float height)> DisplayItemSource;
    Callback<void(TItem*)> DisplayItemReturn; // takes it back

    Item& AddItem(TData data, float width, float height)
    {
        const Ref<Item> item = Make(std::move(data), width, height);
        items.push_back(item);
        return *item;
    }
    void SetItems(std::span<const TData> data, float itemWidth, float itemHeight)
    {
        Clear();
        for (const TData& each : data)
            AddItem(each, itemWidth, itemHeight);
    }
    void RemoveItem(const TData& data) // all equal ones
    {
        Take([&](const ScrollEntry& entry) { return static_cast<const Item&>(entry).Data() == data; });
    }
    // In order, as pointers.
    auto Items() const
    {
        return items
            | std::views::transform([](const Ref<ScrollEntry>& entry) { return static_cast<Item*>(entry.Get()); });
    }
    std::int32_t FindPage(const TData& data) const // -1 if it is on none
    {
        for (const Item* item : Items())
            if (item->Data() == data)
                return PageOf(*item);
        return -1;
    }
    TItem* FindItem(const TData& data) const // on the shown page
    {
        for (const Item* item : Items())
            if (item->Data() == data && std::ranges::find(ShownEntries(), item) != ShownEntries().end())
                return item->Clip();
        return nullptr;
    }
    std::vector<TItem*> CurrentItemClips() const // in order
    {
        std::vector<TItem*> clips;
        for (ScrollEntry* entry : ShownEntries())
            if (TItem* clip = static_cast<Item*>(entry)->Clip())
                clips.push_back(clip);
        return clips;
    }

private:
    Ref<Item> Make(TData data, float width, float height)
    {
        return New<Item>(std::move(data), width, height,
            Bind(this, [this](const TData& wanted, float w, float h) { return DisplayItemSource(wanted, w, h); }),
            Bind(this, [this](TItem* lent) { DisplayItemReturn(lent); }));
    }
    Ref<ScrollEntry> MakeFiller(float width, float height) override { return Make(TData(), width, height); }
};

}
