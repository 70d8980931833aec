#pragma once

#include "engine/display/node/drawable.h"
#include "engine/ui/gamepad/i_gamepad_element.h"
#include "game/names.h"
#include "game/user/forward.h"

namespace game
{

class TimeGateScrollPanelItem;

enum class TGFilterMode { None, Owned, Unowned };
enum class TGSortMode { Popular, ItemLevel, UntilEvent, Year, Alphabetical };
enum class TGOrderMode { Ascending, Descending };

struct TimeGateListOrder {
    TGFilterMode Filter = TGFilterMode::None;
    TGSortMode Sort = TGSortMode::Popular;
    TGOrderMode Order = TGOrderMode::Descending;
};

// The heroes whose time gates can be opened. The first three are large; when gates are free, those are the first.
// There may be hundreds, so only those in view have cards.
class TimeGateScrollPanel : public engine::Drawable
{
public:
    TimeGateScrollPanel();
    void Init(const std::vector<Ref<TimeGateData>>& gates, const TimeGateListOrder& by, float width);
    void ShowPart(float top, float bottom); // after Init and whenever it was scrolled
    float Height() const override { return height; }
    engine::IGamepadElement* FirstItem() const;
    Callback<void(TimeGateData&)> OnSelected;

private:
    using Gates = std::vector<Ref<TimeGateData>>;

    struct Place {
        Ref<TimeGateData> gate;
        Rect area;
        Ref<TimeGateScrollPanelItem> item; // from a pool, while it is in view
    };

    static std::string Title(const TimeGateListOrder& by);
    void PlaceItems(std::span<const Ref<TimeGateData>> gates, std::size_t columns, Vector2 size, float width);
    void TakeItem(Place& from);

    Ref<engine::Drawable> title;
    Ref<engine::Drawable> upperLine;
    Ref<engine::Drawable> lowerLine;
    Ref<engine::Drawable> message; // shown if there are no heroes
    std::vector<Place> places;
    float height = 0;
};

}
