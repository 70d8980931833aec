/*
 * Stacks a ground, the reward's picture, a veil, a state badge and a frame into one tile of fixed
 * size. Init fills these for a reward and Clear lets go of it. The ground receives the mouse and
 * passes clicks and hovering to the tile, which reports the reward it holds and decides whether
 * the frame shows.
 */
#include "game/dialogs/seasons/season_reward_item.h"

#include "engine/ui/kit.h"
#include "game/defs/progress/season_reward_def.h"
#include "game/dialogs/seasons/season_reward_graphic.h"
#include "game/dialogs/seasons/season_reward_ground.h"
#include "game/dialogs/seasons/season_reward_state_icon.h"
#include "game/user/account/user_seasons_handler.h"

namespace game
{

namespace
{

constexpr float padding = 10, outside = 3;
const Color lime = Color::FromHex(0xCDF56A), cream = Color::FromHex(0xFFF6DC);

}

SeasonRewardItem::SeasonRewardItem()
    : ground(New<SeasonRewardGround>()),
      graphic(New<SeasonRewardGraphic>(SeasonRewardGraphic::Style::Tile)),
      badge(New<SeasonRewardStateIcon>())
{
    ground->SetSize(std::int32_t(size.x), std::int32_t(size.y));
    ground->OnClick = Bind<&SeasonRewardItem::Clicked>(this);
    ground->OnMouseIn = Bind<&SeasonRewardItem::Entered>(this);
    ground->OnMouseOut = Bind<&SeasonRewardItem::Left>(this);
    addChild(ground);
    graphic->SetPosition({padding, padding});
    addChild(graphic);
    constexpr float rim = 2;
    veil = engine::AddPanel(*this, "circle_16", {rim, rim, size.x - 2 * rim, size.y - 2 * rim});
    veil->SetNineRect(CenterNineRect);
    veil->SetTint(Color::FromHex(0x150D24));
    veil->SetAlpha(0.45f);
    badge->SetPosition({size.x - SeasonRewardStateIcon::size.x - 5, 5});
    addChild(badge);
    // The frame reaches 3 beyond each side, so it is 146 by 104 around a tile of 140 by 98.
    frame = engine::AddPanel(
        *this, "RoundedContainerBoxThick", {-outside, -outside, size.x + 2 * outside, size.y + 2 * outside});
    // Both lie over the ground and would otherwise keep clicks and hovering from it.
    for (engine::Drawable* const part : {veil.Get(), frame.Get()})
        part->SetMouseEnabled(false);
}

void SeasonRewardItem::Init(const SeasonRewardDef& shown)
{
    reward = &shown;
    SetName(shown.Name);
    ground->SetRarity(shown.GetRarity());
    graphic->Init(shown);
    graphic->Layout(size.x - 2 * padding, size.y - 2 * padding);
    const std::optional<SeasonRewardStateIcon::State> state = SeasonRewardStateIcon::StateOf(shown);
    badge->SetVisible(state.has_value());
    if (state)
        badge->Init(*state);
    // Without a state the optional equals neither value, so the veil is hidden as well.
    veil->SetVisible(
        state == SeasonRewardStateIcon::State::Locked || state == SeasonRewardStateIcon::State::LockedPass);
    // Filling the tile drops its selection, so a caller must select it after Init, not before.
    SetSelected(false);
}

void SeasonRewardItem::Clear()
{
    reward = nullptr;
    graphic->Clear();
}

// --- Selection

void SeasonRewardItem::SetSelected(bool to)
{
    isSelected = to;
    // An unselected tile hides its rim while pressed, a selected one keeps it.
    ground->HidesRimWhenPressed = !to;
    ShowFrame(false);
}

void SeasonRewardItem::ShowFrame(bool isPointedAt)
{
    frame->SetVisible(isSelected || isPointedAt);
    frame->SetTint(isSelected ? cream : lime);
}

void SeasonRewardItem::Clicked()
{
    if (reward)
        OnClick(*reward);
}

bool SeasonRewardItem::OnGamepadSelectionChanged(bool selected)
{
    // Moving onto the tile with the gamepad chooses it just as a click does.
    if (selected)
        Clicked();
    return true; // the usual ring shows it
}

}
