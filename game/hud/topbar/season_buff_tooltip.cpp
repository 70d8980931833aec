/*
 * Shows the active season's name above a column of pooled rows, one for each group of buffs that
 * has something to say. Init sets the title, rebuilds the rows and then stacks them, so a later
 * change to the buffs needs another Init. The height that the tooltip reports is the one worked
 * out by the last stacking.
 */
#include "game/hud/topbar/season_buff_tooltip.h"

#include "base/text.h"
#include "engine/ui/kit.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/defs/progress/season_buff_def.h"
#include "game/defs/progress/season_def.h"
#include "game/hud/topbar/season_buff_item.h"
#include "game/user/account/season_buff_handler.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_seasons_handler.h"

namespace game
{

namespace
{

constexpr std::int32_t width = 320;
constexpr float gap = 8;
const Color ground = Color::FromHex(0x242424);

}

SeasonBuffTooltip::SeasonBuffTooltip()
    : title(engine::AddLabel(*this, "", "Zhavarr16", {.width = width, .align = "center"}))
{
}

float SeasonBuffTooltip::Width() const
{
    return width;
}

void SeasonBuffTooltip::Init(std::span<std::int32_t const> buffIDs, OstvarsGameController* controller)
{
    const std::int32_t id = UserData::Instance().SeasonsHandler().ActiveSeasonID;
    const SeasonDef* const season = OstvarsGameDataSet::Instance().GetSeasonDefByID(id);
    engine::ChangeText(*title, season ? season->Name : base::Concat("Season ", id));
    MakeItems(buffIDs, controller);
    Layout();
}

void SeasonBuffTooltip::MakeItems(std::span<std::int32_t const> buffIDs, OstvarsGameController* controller)
{
    // Rows return to the pool before the list forgets them; GiveBack also takes them off this
    // tooltip.
    for (SeasonBuffItem* const item : items)
        SeasonBuffItem::GiveBack(item);
    items.clear();
    Dictionary<Symbol, GroupedBuffAmounts> groups;
    SeasonBuffHandler::GetGroupedBuffAmounts(buffIDs, groups);
    for (const auto& [key, group] : groups) {
        const std::string description = group.Describe(controller);
        // A group with an empty description gets no row, so there can be fewer rows than groups.
        if (description.empty())
            continue;
        const Ref<SeasonBuffItem> item = SeasonBuffItem::Take();
        item->Init(group.BaseBuffDef->GraphicID, description, "Verdana10", ground);
        addChild(item);
        items.push_back(item);
    }
}

void SeasonBuffTooltip::Layout()
{
    float y = title->TextHeight() + gap;
    for (SeasonBuffItem* const item : items) {
        item->Layout(width);
        item->SetPosition({0, y});
        y += item->Height() + gap;
    }
    // The last row's trailing gap is taken off. With a title 20 high and two rows of 44, y runs
    // 28, 80, 132 and the height is 124; with no rows it is just the title's.
    height = y - gap;
}

}
