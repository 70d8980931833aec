#pragma once

#include "engine/display/node/drawable.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

class SeasonRewardItem;

// The rewards of one level.
struct SeasonRewardTrackItemData {
    const SeasonRewardDef* Free = nullptr; // either may be none
    const SeasonRewardDef* Pass = nullptr;
    bool operator==(const SeasonRewardTrackItemData&) const = default;
};

// A column of the track: the level, above it the reward for everybody, and below it that of the season's pass.
class SeasonRewardTrackItem : public engine::Drawable
{
public:
    static constexpr Vector2 size{140, 226};

    SeasonRewardTrackItem();
    void Init(const SeasonRewardTrackItemData& rewards);
    void Clear();
    void SetSelected(std::int32_t rewardID);
    Callback<void(const SeasonRewardDef&)> OnClick;
    std::vector<SeasonRewardItem*> Tiles() const; // the tiles on the screen, from above

private:
    void Clicked(const SeasonRewardDef& reward) { OnClick(reward); }

    Ref<engine::Drawable> line; // from level to level
    Ref<engine::Drawable> plate;
    Ref<engine::Drawable> level;
    Ref<SeasonRewardItem> free;
    Ref<SeasonRewardItem> pass;
};

}
