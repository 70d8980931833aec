/*
 * Chooses the badge of a reward from the player's data on it, by tests whose order decides which
 * state wins when several apply.
 */
#include "game/dialogs/seasons/season_reward_state_icon.h"

#include "game/defs/progress/season_reward_def.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_season_reward_data.h"
#include "game/user/account/user_seasons_handler.h"

namespace game
{

SeasonRewardStateIcon::SeasonRewardStateIcon() : Drawable("Seasons_Badge")
{
    SetMouseEnabled(false);
}

std::optional<SeasonRewardStateIcon::State> SeasonRewardStateIcon::StateOf(const SeasonRewardDef& reward)
{
    const UserSeasonsHandler& seasons = UserData::Instance().SeasonsHandler();
    const UserSeasonRewardData* const data = seasons.GetUserSeasonRewardData(reward.ID);
    if (!data)
        return {};
    // A repeatable reward that is owned goes on to the tests below, and shows as Repeatable unless
    // it is locked.
    if (data->IsOwned() && !reward.IsRepeatable)
        return State::Purchased;
    // LockedPass only while the pass is missing; with it, a pass reward shows plain Locked.
    if (data->IsLocked())
        return reward.RequiresPass && !seasons.HasSeasonPass(reward.SeasonID) ? State::LockedPass : State::Locked;
    if (reward.IsRepeatable)
        return State::Repeatable;
    if (!data->Warnings.empty())
        return State::Warning;
    return {};
}

}
