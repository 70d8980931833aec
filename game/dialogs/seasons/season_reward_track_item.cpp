/*
 * Builds one column of the track from a level's data: a plate with the level's number in the
 * middle, the free reward above and the pass reward below. Columns are reused, so Init sets again
 * everything that depends on the level, and clicks on either tile go out through the one OnClick.
 */
#include "game/dialogs/seasons/season_reward_track_item.h"

#include "base/text.h"
#include "engine/ui/kit.h"
#include "game/defs/progress/season_reward_def.h"
#include "game/dialogs/seasons/season_colors.h"
#include "game/dialogs/seasons/season_reward_item.h"
#include "game/game_text.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_seasons_handler.h"

namespace game
{

namespace
{

constexpr float middle = SeasonRewardTrackItem::size.y / 2;
constexpr float lineHeight = 6, lineOverlap = 6; // half the gap between two columns
constexpr Vector2 plateSize{104, 24};
const Color golden = Color::FromHex(0xEB9A34), dark = Color::FromHex(0x43365F);

}

// The line runs from -6 to 146 in a column 140 wide. With a gap of 12 the next column starts at
// 152 and its line at 146, so the lines join into one.
SeasonRewardTrackItem::SeasonRewardTrackItem()
    : line(engine::AddBox(
          *this, {-lineOverlap, middle - lineHeight / 2, size.x + 2 * lineOverlap, lineHeight}, Color::White)),
      plate(engine::AddGraphic(*this, "Seasons_Level", {(size.x - plateSize.x) / 2, middle - plateSize.y / 2})),
      level(engine::AddLabel(*this, "", "Zhavarr13", {.align = "center"})),
      free(New<SeasonRewardItem>()),
      pass(New<SeasonRewardItem>())
{
    level->SetTextAreaWidth(size.x);
    pass->SetPosition({0, size.y - SeasonRewardItem::size.y});
    for (SeasonRewardItem* const tile : {free.Get(), pass.Get()}) {
        tile->OnClick = Bind<&SeasonRewardTrackItem::Clicked>(this);
        addChild(tile);
    }
}

void SeasonRewardTrackItem::Init(const SeasonRewardTrackItemData& rewards)
{
    for (const auto& [tile, reward] : {std::pair(free.Get(), rewards.Free), std::pair(pass.Get(), rewards.Pass)}) {
        // A tile without a reward is hidden rather than removed, and Tiles leaves it out.
        tile->SetVisible(reward != nullptr);
        if (reward)
            tile->Init(*reward);
    }
    // At least one of the two rewards has to be there, as the pass reward is read unchecked when
    // there is no free one. Either will do, since both belong to the same season and level.
    const SeasonRewardDef& any = rewards.Free ? *rewards.Free : *rewards.Pass;
    // The level itself counts as reached: at season level 7 the column for 7 is golden and that
    // for 8 dark.
    const bool isReached = UserData::Instance().SeasonsHandler().GetSeasonLevel(any.SeasonID) >= any.RequiredLevel;
    line->SetTint(isReached ? golden : dark);
    plate->gotoAndStop(isReached ? 1 : 0);
    engine::ChangeText(*level, base::Concat(game::Text("level_text"_sym, "LEVEL"), " ", any.RequiredLevel));
    level->SetTint(isReached ? engine::LabelLook().color : SeasonColors::Grey);
    // Placed after the text is set, because its height is needed to centre it.
    level->SetPosition({0, std::floor(middle - level->TextHeight() / 2)});
}

void SeasonRewardTrackItem::Clear()
{
    free->Clear();
    pass->Clear();
}

void SeasonRewardTrackItem::SetSelected(std::int32_t rewardID)
{
    for (SeasonRewardItem* const tile : {free.Get(), pass.Get()})
        tile->SetSelected(tile->Reward() && tile->Reward()->ID == rewardID);
}

std::vector<SeasonRewardItem*> SeasonRewardTrackItem::Tiles() const
{
    std::vector<SeasonRewardItem*> tiles;
    for (SeasonRewardItem* const tile : {free.Get(), pass.Get()})
        if (tile->Visible())
            tiles.push_back(tile);
    return tiles;
}

}
