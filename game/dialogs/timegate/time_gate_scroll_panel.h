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
class TimeGateScrollPanel : public engine::Drawable
{
public:
    TimeGateScrollPanel();
    void Init(const std::vector<Ref<TimeGateData>>& gates, const TimeGateListOrder& by, float width);
    float Height() const override { return height; }
    engine::IGamepadElement* FirstItem() const;
    Callback<void(TimeGateData&)> OnSelected;

private:
    using Gates = std::vector<Ref<TimeGateData>>;

    static std::string Title(const TimeGateListOrder& by);
    void ShowItems(std::span<const Ref<TimeGateData>> gates, std::size_t columns, Vector2 size, float width);

    Ref<engine::Drawable> title;
    Ref<engine::Drawable> upperLine;
    Ref<engine::Drawable> lowerLine;
    Ref<engine::Drawable> message; // shown if there are no heroes
    std::vector<Ref<TimeGateScrollPanelItem>> items; // made when they are needed; the first `shown` are children
    std::size_t shown = 0;
    float height = 0;
};

}
