/*
 * Decides what the account can do with one season reward and explains why it is locked. Ownership,
 * currency and level are looked up through the seasons handler at each call, so they follow its
 * changes. The locked reasons are stored here as text keys, and an empty list means unlocked. They
 * become texts only when LockedReasons is called, while warnings are turned into texts as they are
 * set.
 */
#include "game/user/account/user_season_reward_data.h"

#include "engine/core/util/utils_text.h"
#include "game/defs/features/tikkor_core_def.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/defs/progress/season_reward_def.h"
#include "game/game_text.h"
#include "game/user/account/user_season_data.h"
#include "game/user/account/user_seasons_handler.h"

namespace game
{

namespace
{

// The place of a reason in the list of reasons. Unknown ones come first.
std::size_t PlaceOf(Symbol reason)
{
    static const Symbol order[] = {"season_item_locked_pass"_sym, "season_reward_locked_not_req_lvl"_sym,
        "season_reward_locked_tier_locked"_sym, "season_reward_locked_bought_all_items"_sym,
        "season_reward_locked_trials_available"_sym, "season_reward_locked_has_tikkor_core"_sym,
        "season_reward_locked_has_specific_tikkor_core"_sym, "season_reward_locked_have_valdrun"_sym,
        "season_reward_locked_have_all_equipment"_sym};
    const auto found = std::ranges::find(order, reason);
    // One is added because 0 is for unknown keys: the missing pass gives 1, the missing level 2
    // and the last in the list 9.
    return found == std::end(order) ? 0 : static_cast<std::size_t>(found - order) + 1;
}

}

UserSeasonRewardData::UserSeasonRewardData(UserSeasonsHandler& seasons, SeasonRewardDef& def)
    : seasons(seasons),
      def(def)
{
}

Ref<UserSeasonRewardData> UserSeasonRewardData::CopyFor(SeasonRewardDef& other) const
{
    // The copy takes level, cost and season from the other definition, so a copied level reason
    // may no longer fit. AddBonusTier corrects that.
    const auto copy = New<UserSeasonRewardData>(seasons, other);
    copy->lockedReasons = lockedReasons;
    copy->Warnings = Warnings;
    return copy;
}

// --- Whether it can be had

bool UserSeasonRewardData::IsOwned() const
{
    const UserSeasonData* const season = seasons.GetUserSeasonData(def.SeasonID);
    return season && season->RewardIDsPurchased.Contains(def.ID);
}

bool UserSeasonRewardData::CanAfford() const
{
    // An unknown season has a currency of -1, so even a reward that costs 0 can't be afforded
    // there.
    return seasons.GetSeasonCurrency(def.SeasonID) >= def.Cost;
}

bool UserSeasonRewardData::IsRequiredLevel() const
{
    return seasons.GetSeasonLevel(def.SeasonID) >= def.RequiredLevel;
}

bool UserSeasonRewardData::IsAvailableForPurchase() const
{
    // The price is left out: a reward can be available while CanAfford is false. Repeatable
    // rewards stay available after they are bought.
    return !IsLocked() && IsRequiredLevel() && (def.IsRepeatable || !IsOwned());
}

bool UserSeasonRewardData::PassesQuery(RewardQueryFlags query) const
{
    // A flag that isn't in the query asks for nothing, and each one that is must hold. Owned with
    // Repeatable finds owned repeatable rewards, while Owned with Unowned finds none.
    const auto suits = [query](RewardQueryFlags flag, bool holds) {
        return (static_cast<int>(query) & static_cast<int>(flag)) == 0 || holds;
    };
    using enum RewardQueryFlags;
    return suits(Owned, IsOwned()) && suits(Unowned, !IsOwned()) && suits(Repeatable, def.IsRepeatable)
        && suits(NonRepeatable, !def.IsRepeatable)
        && suits(NormalTrack, def.TierID == SeasonRewardTierDef::NormalRewardTrackTierID)
        && suits(BonusTrack, def.TierID > SeasonRewardTierDef::NormalRewardTrackTierID)
        && suits(RequiresPass, def.RequiresPass) && suits(PassNotRequired, !def.RequiresPass)
        && suits(AvailableForPurchase, IsAvailableForPurchase())
        && suits(UnavailableForPurchase, !IsAvailableForPurchase());
}

// --- Reasons

void UserSeasonRewardData::SetLockedReasons(std::span<const Symbol> textKeys)
{
    lockedReasons.clear();
    for (const Symbol key : textKeys)
        AddLockedReason(key);
}

void UserSeasonRewardData::AddLockedReason(Symbol textKey)
{
    // upper_bound puts the key behind those of equal or smaller place, so unknown keys stay in the
    // order they came. With places 1 and 3 stored, a key of place 2 goes between them. A key
    // already there is not added again.
    if (std::ranges::find(lockedReasons, textKey) == lockedReasons.end())
        lockedReasons.insert(std::ranges::upper_bound(lockedReasons, PlaceOf(textKey), {}, PlaceOf), textKey);
}

void UserSeasonRewardData::RemoveLockedReason(Symbol textKey)
{
    std::erase(lockedReasons, textKey);
}

std::vector<std::pair<std::string, std::string>> UserSeasonRewardData::LockedReasons() const
{
    std::vector<std::pair<std::string, std::string>> reasons;
    for (const Symbol key : lockedReasons)
        reasons.emplace_back(key.Text(), ReasonText(key));
    return reasons;
}

std::string UserSeasonRewardData::ReasonText(Symbol textKey) const
{
    const OstvarsGameDataSet& definitions = OstvarsGameDataSet::Instance();
    // All replacements run for each key, and those whose placeholder isn't in the text change
    // nothing. An id that finds no hero or core leaves its placeholder standing.
    std::string text = Text(textKey);
    const auto replace
        = [&text](std::string_view what, const auto& value) { text = engine::Utils::Replace(text, what, value); };
    replace("$reqUnlockedTier", def.ReqTierIDUnlocked);
    replace("$reqAllItemsTier", def.ReqTierIDForMustHaveBoughtItems);
    replace("$reqLevel", def.RequiredLevel);
    if (const HeroDef* const hero = definitions.GetHeroDefByID(def.ReqHeroIDUnlocked))
        replace("$reqUnlockedValdrunName", hero->Name());
    if (const HeroDef* const hero = definitions.GetHeroDefByID(def.ReqHeroIDForMustHaveEquipment))
        replace("$reqAllEquipValdrunName", hero->Name());
    if (const TikkorCoreDef* const core = definitions.GetTikkorCoreDefByID(def.ReqCoreIDForHasSpecificTikkorCore))
        replace("$reqCoreName", core->Name);
    return text;
}

void UserSeasonRewardData::SetWarnings(std::span<const Symbol> textKeys)
{
    Warnings.clear();
    for (const Symbol key : textKeys)
        Warnings.push_back(Text(key));
}

}
