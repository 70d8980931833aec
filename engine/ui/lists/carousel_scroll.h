#pragma once

#include "engine/ui/lists/carousel_scroll_base.h"

#include <ranges>

namespace engine
{

template <class TData, class TItem>
class CarouselScroll;

template <class TData, class TItem>
struct CarouselScrollItem final : CarouselScrollCell {
    CarouselScrollItem(CarouselScroll<TData, TItem>& scroll, TData data, Vector2 size, bool newPage)
        : CarouselScrollCell(size, newPage),
          Data(std::move(data)),
          scroll(scroll)
    {
    }
    const TData Data;
    TItem* Display = nullptr; // while its page is shown

private:
    Ref<Drawable> AskForClip() override
    {
        const Ref<TItem> made = scroll.GetItem(Data);
        Display = made;
        return made;
    }
    void GiveBack(Drawable&) override { scroll.ReturnItem(std::exchange(Display, nullptr)); }
    void TellIndexPosition() override { scroll.SetItemIndexPosition(*Display, IndexPosition); }
    void Pause() override { scroll.PauseItem(*Display); }
    bool HasData() const override
    {
        if constexpr (std::is_constructible_v<bool, const TData&>)
            return bool(Data);
        else
            return true;
    }

    CarouselScroll<TData, TItem>& scroll; // owns it
};

// Entries of any size, packed into pages above each other. The first four callbacks must be set. TItem is an
// IGamepadElement.
template <class TData, class TItem>
class CarouselScroll : public CarouselScrollBase
{
public:
    using Item = CarouselScrollItem<TData, TItem>;

    explicit CarouselScroll(std::int32_t maskLayer = 2) : CarouselScrollBase(maskLayer) { }

    Callback<Ref<TItem>(const TData&)> GetItem;
    Callback<void(TItem&, Vector2)> SetItemIndexPosition;
    Callback<void(TItem&)> PauseItem; // the item's page begins to slide away
    Callback<void(TItem*)> ReturnItem;

    // Sizes are unscaled. Fillers lie behind the others, from the first place on. All count at the next layout.
    void AddItem(TData data, Vector2 size, bool newPage, bool filler)
    {
        (filler ? fillers : items).push_back(New<Item>(*this, std::move(data), size, newPage));
    }
    auto Items() const { return items | std::views::transform(AsItem); }
    auto FillerItems() const { return fillers | std::views::transform(AsItem); }

private:
    static const Item& AsItem(const Ref<CarouselScrollCell>& cell) { return static_cast<const Item&>(*cell); }
};

}
