#pragma once

#include "engine/foundation/object_pool.h"
#include "engine/ui/scroll/scroll_pane_vh_recycling.h"
#include "engine/ui/scroll/scroll_window_base.h"

namespace engine
{

// The list of dialogs:
//
//     heroes = New<ScrollWindow<Hero*, HeroRow>>();
//     heroes->LendFromPool(Bind<&HeroDialog::FillRow>(this));
//     heroes->Layout(300, 400);
//     heroes->SetItems(hired, 280, 40);
//
// Data is compared with ==.
template <class TData, class TClip = Drawable>
class ScrollWindow : public ScrollWindowBase
{
public:
    using Item = RecycledScrollItem<TData, TClip>;

    explicit ScrollWindow(std::int32_t maskLayer = 2) : ScrollWindow(ScrollWindowLook{.maskLayer = maskLayer}) { }
    explicit ScrollWindow(const ScrollWindowLook& look)
        : ScrollWindow(*New<ScrollPaneVHRecycling<TData, TClip>>(), look)
    {
    }

    // Rows come from a pool that all lists of this class share, so set everything in them: void FillRow(HeroRow& row,
    // Hero* const& hero). `clear` ends what a row began, when it goes back.
    void LendFromPool(Callback<void(TClip&, const TData&)> fill, Callback<void(TClip&)> clear = {})
    {
        DisplayItemSource = Bind(this, [fill](const TData& data) {
            const Ref<TClip> row = RowPool::Lend();
            fill(*row, data);
            return row;
        });
        DisplayItemReturn = Bind(this, [clear](TClip* row) {
            clear(*row);
            RowPool::TakeBack(row);
        });
    }
    // For other lists than of one class from a pool.
    Callback<Ref<TClip>(const TData&)> DisplayItemSource; // the node of an entry that comes into view
    Callback<void(TClip*)> DisplayItemReturn; // takes it back

    // Sizes of -1 are set later, before the next layout or Refresh.
    Item& AddItem(TData data, std::int32_t itemWidth = -1, std::int32_t itemHeight = -1)
    {
        const auto item = New<Item>(std::move(data), itemWidth, itemHeight,
            typename Item::Source(Bind<&ScrollWindow::GetItem>(this)),
            typename Item::Return(Bind<&ScrollWindow::ReturnItem>(this)));
        pane.AddItem(item);
        ShowBarIfNeeded();
        return *item;
    }
    Item& AddHeader(TData data, std::int32_t itemWidth = -1, std::int32_t itemHeight = -1) // has a row of its own
    {
        headerIndices.Add(ItemCount());
        return AddItem(std::move(data), itemWidth, itemHeight);
    }
    // Replaces all.
    void SetItems(std::span<const TData> data, std::int32_t itemWidth, std::int32_t itemHeight)
    {
        const SelectedPart selected = FindSelectedPart(ShownNodes());
        Clear();
        for (const TData& each : data)
            AddItem(each, itemWidth, itemHeight);
        KeepPlace();
        Select(selected, ShownNodes());
    }
    void RemoveItem(Item& item)
    {
        const auto items = pane.Items();
        if (const auto found = std::ranges::find(items, &item); found != items.end())
            HeaderRemoved(std::int32_t(found - items.begin()));
        pane.RemoveItem(item);
        ShowBarIfNeeded();
        KeepPlace();
    }
    void RemoveItemByValue(const TData& data) // the first of equal ones
    {
        if (Item* item = pane.FindItem(data))
            RemoveItem(*item);
    }
    void CenterItem(const TData& data, bool instant) // to an index: ScrollPane()
    {
        if (const Item* item = pane.FindItem(data))
            Center(*item, instant);
    }

    // The rows in view, from top to bottom.
    std::vector<TClip*> ShownRows() const
    {
        std::vector<TClip*> rows;
        for (const Item* const item : pane.Items())
            if (item->Clip())
                rows.push_back(item->Clip());
        return rows;
    }

    ScrollPaneVHRecycling<TData, TClip>& ScrollPane() const { return pane; }

protected:
    virtual Ref<TClip> GetItem(const TData& data) { return DisplayItemSource(data); }
    virtual void ReturnItem(TClip* lent)
    {
        lent->SetHighlight(false); // the gamepad may have selected it; its next entry isn't
        DisplayItemReturn(lent);
    }

private:
    std::vector<Drawable*> ShownNodes() const
    {
        const std::vector<TClip*> rows = ShownRows();
        return {rows.begin(), rows.end()};
    }

    // Plain nodes come back reset.
    struct RowPool {
        static Ref<TClip> Lend()
        {
            if constexpr (std::is_same_v<TClip, Drawable>)
                return Drawable::GetPoolDrawable();
            else
                return SharedPool<TClip>::Instance().GetNextObject();
        }
        static void TakeBack(TClip* row)
        {
            if constexpr (std::is_same_v<TClip, Drawable>)
                Drawable::ReturnPoolDrawable(row);
            else
                SharedPool<TClip>::Instance().ReturnObject(row);
        }
    };

    ScrollWindow(ScrollPaneVHRecycling<TData, TClip>& pane, const ScrollWindowLook& look)
        : ScrollWindowBase(pane, look),
          pane(pane)
    {
    }

    ScrollPaneVHRecycling<TData, TClip>& pane; // the base owns it
};

}
