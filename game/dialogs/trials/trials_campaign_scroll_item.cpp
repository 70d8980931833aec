/*
 * Shows one campaign as a row of a list: difficulty, host, number of players and the icons of the
 * roles still open. Init stores the campaign and fills the row; Layout has to follow, as it reads
 * that campaign and gives new icons their size and place. The frame alone takes the mouse, and a
 * click or a gamepad selection hands the campaign to OnSelect. Its picture depends on the selected
 * flag and, while that is off, on the pointer.
 */
#include "game/dialogs/trials/trials_campaign_scroll_item.h"

#include "base/text.h"
#include "engine/display/drawable_event_dispatcher.h"
#include "engine/display/text/uniform_scaled_graphic.h"
#include "engine/ui/kit.h"
#include "game/defs/campaigns/trials_campaign_def.h"
#include "game/defs/campaigns/trials_difficulty_def.h"
#include "game/defs/campaigns/trials_player_def.h"
#include "game/defs/campaigns/trials_role_def.h"
#include "game/dialogs/trials/trials_look.h"
#include "game/user/features/user_trials_handler.h"

namespace game
{

namespace
{

constexpr float iconEdge = 6, iconGap = 4;
enum Frame { Resting, UnderPointer, Chosen }; // of the row's picture

}

TrialsCampaignScrollItem::TrialsCampaignScrollItem()
    : frame(engine::AddPanel(*this, "Trials_Row")),
      difficulty(engine::AddIcon(*this, "", {})),
      leader(engine::AddLabel(*this, "", "Verdana12")),
      players(engine::AddLabel(*this, "", "Verdana12", {.color = TrialsLook::Pale}))
{
    frame->Events().MouseEnter.Add(Bind<&TrialsCampaignScrollItem::Entered>(this));
    frame->Events().MouseExit.Add(Bind<&TrialsCampaignScrollItem::Left>(this));
    frame->Events().MouseClick.Add(Bind<&TrialsCampaignScrollItem::Clicked>(this));
}

void TrialsCampaignScrollItem::Init(TrialsCampaignDef& shown)
{
    campaign = &shown;
    const TrialsDifficultyDef* const def = shown.DifficultyDef();
    difficulty->SetVisible(def);
    difficulty->SetGraphicByID(def ? def->GraphicID : 0);
    TrialsLook::ShowPlayerName(*leader, shown.HostPlayer ? shown.HostPlayer->Name() : std::string());
    engine::ChangeText(*players, base::Concat(shown.FilledPlayers().size(), "/", TrialsCampaignDef::MaxPlayers));
    const std::vector<TrialsRoleDef*> open = shown.GetOpenRoles();
    // Icons are only added, and those beyond the open roles are hidden, so a row can be filled
    // again with another campaign.
    while (openRoles.size() < open.size())
        openRoles.push_back(engine::AddIcon(*this, "", {}));
    for (std::size_t i = 0; i < openRoles.size(); ++i) {
        openRoles[i]->SetVisible(i < open.size());
        if (i < open.size())
            openRoles[i]->SetGraphicByID(open[i]->GraphicID);
    }
    // Otherwise an icon or text could take the pointer from the frame under it. Done at the end of
    // each Init, because icons may just have been added.
    for (engine::Drawable* const node : GetAllChildren())
        if (node != frame) {
            node->SetMouseEnabled(false);
            node->SetMouseChildren(false);
        }
}

void TrialsCampaignScrollItem::Layout(std::int32_t width, std::int32_t height)
{
    const float wide = float(width), high = float(height), side = high - 2 * iconEdge;
    frame->SetWidth(wide);
    frame->SetHeight(high);
    // The columns are shares of the width, each ending where the next begins, so column i needs
    // entry i + 1 too.
    const auto column
        = [&](std::size_t i) { return Rect{wide * Columns[i], 0, wide * (Columns[i + 1] - Columns[i]), high}; };
    difficulty->SetSize(side, side);
    engine::Arrangement(difficulty).PlaceInMiddleOf(column(0));
    engine::Arrangement(leader).PlaceInMiddleOf(column(1));
    engine::Arrangement(players).PlaceInMiddleOf(column(3));
    // As if all were open, so that the icons of all rows stand below each other.
    const float all = float(campaign->Handler->Roles().size()) * (side + iconGap) - iconGap;
    // With four roles and icons 28 wide, all is 4 * 32 - 4 = 124; in a column 200 wide the first
    // icon starts 38 from its left edge, even if only one role is open.
    float x = std::floor(column(2).x + (column(2).width - all) / 2);
    for (const Ref<engine::UniformScaledGraphic>& role : openRoles) {
        role->SetSize(side, side);
        role->SetPosition({x, iconEdge});
        x += side + iconGap;
    }
}

void TrialsCampaignScrollItem::SetSelected(bool to)
{
    selected = to;
    // Used here just to pick the picture for the new state; a row deselected under the pointer
    // looks resting until the pointer enters again.
    Left();
}

void TrialsCampaignScrollItem::Entered()
{
    // A chosen row keeps its picture under the pointer.
    if (!selected)
        frame->gotoAndStop(UnderPointer);
}

void TrialsCampaignScrollItem::Left()
{
    frame->gotoAndStop(selected ? Chosen : Resting);
}

void TrialsCampaignScrollItem::Clicked()
{
    OnSelect(*campaign);
}

// With the gamepad, the selected row shows what its campaign is.
bool TrialsCampaignScrollItem::OnGamepadSelectionChanged(bool isSelected)
{
    if (isSelected)
        Clicked();
    return true; // the usual ring shows it
}

}
