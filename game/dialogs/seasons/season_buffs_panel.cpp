/*
 * Lists a season's buffs in a grid, each with the level it requires, and greys those the player
 * hasn't reached. Show subscribes to level changes and builds the rows, Layout gives them their
 * places, and Hide drops both rows and subscription. The buff items come from SeasonBuffItem::Take
 * and go back through GiveBack, so rows must be dropped by ClearRows and not just erased.
 */
#include "game/dialogs/seasons/season_buffs_panel.h"

#include "base/text.h"
#include "engine/ui/kit.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/defs/progress/season_buff_def.h"
#include "game/dialogs/seasons/season_colors.h"
#include "game/dialogs/seasons/seasons_dialog.h"
#include "game/game_text.h"
#include "game/hud/topbar/season_buff_item.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/user/account/user_seasons_handler.h"

namespace game
{

namespace
{

constexpr float margin = 12, gap = 8, levelWidth = 60;
// Three columns of ten make 30 places. The title takes one, which leaves 29 for buffs.
constexpr std::int32_t columns = 3, rowsInColumn = 10;

}

SeasonBuffsPanel::SeasonBuffsPanel(SeasonsDialog& dialog)
    : SeasonsDialogPanel(dialog),
      title(engine::AddLabel(*this, "", "Zhavarr22", {.align = "center", .outlined = true}))
{
}

void SeasonBuffsPanel::Show()
{
    account(UserData::Instance().EventDispatcher().SeasonLevelChanged, Bind<&SeasonBuffsPanel::Refresh>(this));
    ShowBuffs();
}

void SeasonBuffsPanel::Hide()
{
    account.Clear();
    ClearRows();
}

void SeasonBuffsPanel::Refresh()
{
    // Goes through the dialog, because ShowBuffs alone would leave the new rows unplaced; only
    // Layout positions them.
    dialog.RefreshPage();
}

void SeasonBuffsPanel::ShowBuffs()
{
    // Gives back the items of an earlier call, so that showing twice doesn't double the rows.
    ClearRows();
    engine::ChangeText(
        *title, game::Text("season_num_buffs"_sym, "Season $seasonNum Buffs", {{"$seasonNum", seasonID}}));
    const std::int32_t reached = UserData::Instance().SeasonsHandler().GetSeasonLevel(seasonID);
    for (SeasonBuffDef* const buff : OstvarsGameDataSet::Instance().GetSeasonBuffs(seasonID)) {
        // Buffs without a level of at least 1 get no row and take up no place.
        if (buff->RequiredSeasonLevel < 1)
            continue;
        // The required level itself counts as reached: at level 12 a buff of level 12 is in color
        // and one of 13 is grey.
        const bool isReached = reached >= buff->RequiredSeasonLevel;
        const engine::LabelLook look{.width = levelWidth,
            .align = "center",
            .color = isReached ? engine::LabelLook().color : SeasonColors::Grey};
        const Ref<SeasonBuffItem> item = SeasonBuffItem::Take();
        item->Init(*buff, "Verdana12", SeasonColors::Night);
        // Called in both cases, so that the look doesn't depend on an earlier use of the item.
        item->SetGreyscale(!isReached);
        addChild(item);
        rows.push_back(
            {engine::AddLabel(*this, game::Text("TIKKORGRIDSQUARE_LEVEL_TEXT"_sym, "Level"), "Zhavarr13", look),
                engine::AddLabel(*this, base::Concat(buff->RequiredSeasonLevel), "Zhavarr20", look), item});
    }
}

void SeasonBuffsPanel::ClearRows()
{
    for (const Row& row : std::exchange(rows, {})) {
        row.word->RemoveFromParent();
        row.level->RemoveFromParent();
        SeasonBuffItem::GiveBack(row.buff);
    }
}

// The title takes the first place.
void SeasonBuffsPanel::Layout(std::int32_t width, std::int32_t height)
{
    // Two margins and the gaps between columns come off first: a width of 900 gives (900 - 24 -
    // 16) / 3, rounded down to 286.
    const float columnWidth = std::floor((float(width) - 2 * margin - (columns - 1) * gap) / columns);
    const float rowHeight = std::floor((float(height) - 2 * margin - (rowsInColumn - 1) * gap) / rowsInColumn);
    title->SetTextAreaWidth(columnWidth);
    title->SetPosition({margin, margin + std::floor((rowHeight - title->TextHeight()) / 2)});
    std::int32_t place = 1;
    for (const Row& row : rows) {
        // The integer division comes before the cast and fills the columns from top to bottom.
        // Place 13 is column 1, row 3; with columns 286 wide, x is 12 + 294 = 306.
        const float x = margin + float(place / rowsInColumn) * (columnWidth + gap);
        const float y = margin + float(place % rowsInColumn) * (rowHeight + gap);
        engine::Column(0, {row.word, row.level}).PlaceInMiddleOf({x, y, levelWidth, rowHeight});
        // Both labels are levelWidth wide and center their own text, so they start at the cell's
        // left edge.
        row.word->SetX(x);
        row.level->SetX(x);
        row.buff->Layout(std::int32_t(columnWidth - levelWidth), std::int32_t(rowHeight));
        row.buff->SetPosition({x + levelWidth, y});
        ++place;
    }
}

}
