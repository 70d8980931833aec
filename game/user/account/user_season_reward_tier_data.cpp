/*
 * Tracks why one reward tier is locked and tells the account's listeners when it opens. The tier
 * is open when no reason is left. SetLockedReasons replaces the reasons as a whole and
 * RemoveLockedReason takes away one at a time; both raise the event only on the change from locked
 * to open. The collapsed state is held in the game settings instead of here.
 */
#include "game/user/account/user_season_reward_tier_data.h"

#include "base/text.h"
#include "engine/core/util/utils_text.h"
#include "game/app/game_settings.h"
#include "game/defs/progress/season_reward_tier_def.h"
#include "game/game_text.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/user/account/user_seasons_handler.h"

namespace game
{

UserSeasonRewardTierData::UserSeasonRewardTierData(UserSeasonsHandler& seasons, SeasonRewardTierDef& def)
    : seasons(seasons),
      def(def)
{
}

Ref<UserSeasonRewardTierData> UserSeasonRewardTierData::CopyFor(SeasonRewardTierDef& other) const
{
    const auto copy = New<UserSeasonRewardTierData>(seasons, other);
    copy->lockedReasons = lockedReasons;
    return copy;
}

bool UserSeasonRewardTierData::IsCollapsed() const
{
    return GameSettings::Instance().CollapsedSeasonRewardTiers.Contains(def.TierID);
}

void UserSeasonRewardTierData::SetIsCollapsed(bool to)
{
    if (to)
        GameSettings::Instance().CollapsedSeasonRewardTiers.Add(def.TierID);
    else
        GameSettings::Instance().CollapsedSeasonRewardTiers.Remove(def.TierID);
}

std::string UserSeasonRewardTierData::GetLockedString() const
{
    if (!IsLocked())
        return {};
    std::vector<std::string> texts;
    for (const Symbol key : lockedReasons)
        texts.push_back(engine::Utils::Replace(
            engine::Utils::Replace(Text(key), "$reqNumRewardsClaimed", def.RequiredNumberOfRewardsClaimed),
            "$reqSeasonLevel", def.RequiredSeasonLevel));
    // Two reasons A and B give "(A / B)".
    return base::Concat("(", base::Join(texts, " / "), ")");
}

void UserSeasonRewardTierData::TellUnlocked() const
{
    seasons.ParentUser().EventDispatcher().FireSeasonRewardTierUnlocked(def.ID);
}

void UserSeasonRewardTierData::SetLockedReasons(std::vector<Symbol> textKeys)
{
    // Taken before the list is overwritten, or the change to open could not be seen.
    const bool wasLocked = IsLocked();
    lockedReasons = std::move(textKeys);
    if (wasLocked && !IsLocked())
        TellUnlocked();
}

void UserSeasonRewardTierData::RemoveLockedReason(Symbol textKey)
{
    const auto found = std::ranges::find(lockedReasons, textKey);
    if (found == lockedReasons.end())
        return;
    // Erases the first match only, and the tier stays locked while another reason remains.
    lockedReasons.erase(found);
    if (IsLocked())
        return;
    // The handler comes before the event, so that listeners find the tier's rewards already
    // updated.
    seasons.TierUnlocked(*this);
    TellUnlocked();
}

}
