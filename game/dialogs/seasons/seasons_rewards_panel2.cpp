/*
 * Shows a season's rewards on a track at the bottom, a preview of the chosen one above it and a
 * box for claiming all beside that. A selection in the track reaches the preview through
 * RewardSelected. Claims and account events lead to Refresh, which updates the parts, lays them
 * out again and puts the cursor back on the selection. The flag bonusTracks is fixed at
 * construction and decides which track is shown. Show subscribes and fills the parts; Hide drops
 * the subscriptions and clears preview and track.
 */
#include "game/dialogs/seasons/seasons_rewards_panel2.h"

#include "engine/ui/gamepad/gamepad_button.h"
#include "engine/ui/gamepad/gamepad_manager.h"
#include "engine/ui/kit.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/defs/progress/season_def.h"
#include "game/defs/progress/season_reward_def.h"
#include "game/dialogs/seasons/claim_all_unclaimed_rewards_box.h"
#include "game/dialogs/seasons/season_reward_preview_display2.h"
#include "game/dialogs/seasons/season_reward_track_display.h"
#include "game/dialogs/seasons/seasons_dialog.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_event_dispatcher.h"

namespace game
{

namespace
{

constexpr float previewWidth = 700, previewTop = 12, gap = 16, pictureInset = 5;
constexpr float trackWidth = 1020, trackHeight = 252, belowPreview = 283; // the shelf

}

SeasonsRewardsPanel2::SeasonsRewardsPanel2(SeasonsDialog& dialog, bool bonusTracks)
    : SeasonsDialogPanel(dialog),
      bonusTracks(bonusTracks),
      picture(engine::AddGraphic(*this, "", {pictureInset, pictureInset})),
      shelf(engine::AddPanel(*this, "Seasons_Shelf")),
      preview(New<SeasonRewardPreviewDisplay2>()),
      claimAll(New<ClaimAllUnclaimedRewardsBox>()),
      track(New<SeasonRewardTrackDisplay>())
{
    for (engine::Drawable* const part : std::initializer_list<engine::Drawable*>{preview, claimAll, track})
        addChild(part);
    track->OnSelected = Bind<&SeasonsRewardsPanel2::RewardSelected>(this);
    preview->OnClaimed = Bind<&SeasonsRewardsPanel2::Refresh>(this);
    claimAll->OnClaimed = Bind<&SeasonsRewardsPanel2::Refresh>(this);
}

void SeasonsRewardsPanel2::Show()
{
    UserEventDispatcher& events = UserData::Instance().EventDispatcher();
    account(events.SeasonBoostPremiumItemPurchased, Bind<&SeasonsRewardsPanel2::Refresh>(this));
    account(events.SeasonPassEnabled, Bind<&SeasonsRewardsPanel2::SeasonChanged>(this));
    account(events.SeasonLevelChanged, Bind<&SeasonsRewardsPanel2::SeasonChanged>(this));
    account(events.SeasonHighestRewardTierSeenChanged, Bind<&SeasonsRewardsPanel2::SeasonChanged>(this));
    // For an unknown season the picture stays as it was, while the other parts are still set up by
    // ID.
    if (const SeasonDef* const season = OstvarsGameDataSet::Instance().GetSeasonDefByID(seasonID))
        picture->LoadFromGraphicID(season->RewardsGraphicID);
    // Comes before track->Init: if the track selects a reward while it is being filled, the
    // introduction must not replace that reward's preview.
    preview->ShowIntroduction(seasonID, bonusTracks);
    claimAll->Init(seasonID);
    track->Init(
        seasonID, bonusTracks ? SeasonRewardTrackDisplay::Track::Bonus : SeasonRewardTrackDisplay::Track::Normal);
}

void SeasonsRewardsPanel2::Hide()
{
    account.Clear();
    preview->Clear();
    track->Clear();
}

void SeasonsRewardsPanel2::Layout(std::int32_t width, std::int32_t height)
{
    const auto wide = float(width), high = float(height);
    // Kept for Refresh, which has to lay the page out again without being given a size.
    size = {wide, high};
    shelf->SetPosition({pictureInset, high - belowPreview});
    shelf->SetWidth(wide - 2 * pictureInset);
    shelf->SetHeight(belowPreview - pictureInset);
    preview->SetPosition({std::floor((wide - previewWidth) / 2), previewTop});
    // For a height of 700 the preview gets 700 - 283 - 12 - 8 = 397 and ends at 409, which is 8
    // above the shelf's top at 417.
    preview->Layout(previewWidth, high - belowPreview - previewTop - gap / 2);
    const float right = preview->X() + previewWidth + gap;
    // Laid out before it is placed, since centring it needs its height. For a width of 1200 the
    // preview starts at 250, right is 250 + 700 + 16 = 966, and the box gets 1200 - 966 - 16 =
    // 218.
    claimAll->Layout(wide - right - gap);
    claimAll->SetPosition(
        {right, previewTop + std::floor((high - belowPreview - previewTop - claimAll->Height()) / 2)});
    track->SetPosition({std::floor((wide - trackWidth) / 2), high - trackHeight - gap / 2});
    track->Layout(trackWidth, trackHeight);
}

// --- Selection

void SeasonsRewardsPanel2::RewardSelected(const SeasonRewardDef& reward)
{
    preview->Init(reward, isOpenOnCampaignMap);
}

void SeasonsRewardsPanel2::SelectReward(std::int32_t rewardID)
{
    // The track has to select first, because the cursor is then sent to the track's default
    // element.
    track->Select(rewardID);
    MoveCursorToSelection();
}

// The tiles come from a pool: the one under the cursor may show another reward now.
void SeasonsRewardsPanel2::MoveCursorToSelection()
{
    engine::GamepadManager& gamepads = engine::GamepadManager::Instance();
    gamepads.SetOwnerSelectedElement(dialog, track->GetDefaultGamepadElement());
    gamepads.RefreshOwner();
}

void SeasonsRewardsPanel2::Refresh()
{
    // The claim callbacks aren't among the subscriptions that Hide clears, so they can still
    // arrive then.
    if (!AttachedToRoot()) // claimed after it was left
        return;
    // Refreshed before its selected reward is read below. If that lookup finds no definition, the
    // introduction is shown instead.
    track->Refresh();
    claimAll->Init(seasonID);
    if (const SeasonRewardDef* const reward
        = OstvarsGameDataSet::Instance().GetSeasonRewardDefByID(track->SelectedReward()))
        RewardSelected(*reward);
    else
        preview->ShowIntroduction(seasonID, bonusTracks);
    // The claim box may have another height after Init and has to be centred anew. The size came
    // from integers, so casting it back loses nothing.
    Layout(std::int32_t(size.x), std::int32_t(size.y));
    MoveCursorToSelection();
}

void SeasonsRewardsPanel2::SeasonChanged(std::int32_t season)
{
    if (season == seasonID)
        Refresh();
}

// --- Gamepad

engine::GamepadElements SeasonsRewardsPanel2::GetAllGamepadElements() const
{
    return track->GetAllGamepadElements();
}

engine::IGamepadElement* SeasonsRewardsPanel2::GetDefaultGamepadElement() const
{
    return track->GetDefaultGamepadElement();
}

bool SeasonsRewardsPanel2::OnGamepadOwnerButton(engine::GamepadButton button, engine::GamepadButtonMode mode)
{
    using enum engine::GamepadButton;
    // The preview is asked first and the claim box only if the preview didn't take the button, so
    // one press isn't handled by both.
    if (preview->OnGamepadOwnerButton(button, mode) || claimAll->OnGamepadOwnerButton(button, mode))
        return true;
    if (mode != engine::GamepadButtonMode::Down || (button != LeftTrigger && button != RightTrigger))
        return false;
    // The right trigger goes forward and the left one back. The press counts as handled whether or
    // not there was a page to turn to.
    track->TurnPage(button == RightTrigger);
    return true;
}

bool SeasonsRewardsPanel2::OnGamepadOwnerAxis(engine::GamepadAxis axis, engine::GamepadAxisMode mode, Vector2 stick)
{
    return track->OnGamepadOwnerAxis(axis, mode, stick);
}

}
