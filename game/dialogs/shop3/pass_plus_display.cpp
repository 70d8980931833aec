/*
 * Extends the box of the season pass with a banner above and, below, a text and two rewards from
 * the levels that the purchase brings. The constructor replaces the base's texts and colours, and
 * the base's LayoutWidth calls LayoutAbove and LayoutBelow and adds their heights to the box.
 * ShowRewards works out the levels from the player's season and fills both reward displays; Init
 * doesn't call it.
 */
#include "game/dialogs/shop3/pass_plus_display.h"

#include "engine/display/scaling_text.h"
#include "engine/ui/kit.h"
#include "game/defs/items/rarity.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/defs/progress/season_reward_def.h"
#include "game/dialogs/shop3/decor/item_card_decorations.h"
#include "game/dialogs/shop3/reward_display.h"
#include "game/game_text.h"
#include "game/user/account/shop_display_item_def.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_season_data.h"
#include "game/user/account/user_seasons_handler.h"

namespace game
{

namespace
{

constexpr std::int32_t normalTrack = 1, bonusTrack = 2;
constexpr float rewardHeight = 280, edge = 10; // unscaled
constexpr Color gold{1, 0.843f, 0, 1};

}

PassPlusDisplay::PassPlusDisplay()
    : banner(New<BannerDisplay>()),
      plusGlow(engine::AddGraphic(Picture().Content(), "RadialGlow")),
      plus(engine::AddGraphic(Picture().Content(), "PlusWhite")),
      blurb(New<engine::ScalingText>()),
      rewards{New<RewardDisplay>(), New<RewardDisplay>()}
{
    Content().addChild(banner);
    Content().addChild(blurb);
    for (const Ref<RewardDisplay>& reward : rewards)
        Content().addChild(reward);
    plus->SetTint(gold);
    plusGlow->SetTint(gold);
    SetTexts(game::Text("season_pass_plus"_sym, "Season Pass Plus"),
        game::Text("season_pass_purchase_display_desc_plus"_sym,
            "Collect the Season Pass AND three 6-level boosts at a discount!"),
        ShopDisplayItemDef::RarityColors(Rarity::Legendary));
    blurb->SetText(game::Text("season_pass_purchase_display_blurb"_sym,
                       "Immediately earn the next 18 levels and their rewards! Including:"),
        "Verdana18", "center");
    banner->Init(game::Text("20_off_sticker"_sym, "20% Off"), {}, {}, "Zhavarr18");
}

// The level in after is excluded and upTo is included: 10 and 28 give the rewards of levels 11 to
// 28.
std::vector<SeasonRewardDef*> PassPlusDisplay::RewardsOfLevels(
    std::int32_t seasonID, std::int32_t after, std::int32_t upTo)
{
    const OstvarsGameDataSet& definitions = OstvarsGameDataSet::Instance();
    std::vector<SeasonRewardDef*> found;
    std::int32_t highest = 0;
    for (SeasonRewardDef* const reward : definitions.GetSeasonRewardDefsBySeasonIDAndTierID(seasonID, normalTrack)) {
        // Taken over the whole track and not just the wanted levels, since it marks where the
        // track ends.
        highest = std::max(highest, reward->RequiredLevel);
        if (reward->RequiredLevel > after && reward->RequiredLevel <= upTo)
            found.push_back(reward);
    }
    // Levels beyond the track's end bring bonus rewards, about two each.
    const auto bonus = definitions.GetSeasonRewardDefsBySeasonIDAndTierID(seasonID, bonusTrack);
    // Bonus rewards are added all or not at all. With a track that ends at 50 and 6 bonus rewards,
    // level 53 adds them (3 * 2 >= 6) and level 52 doesn't. The cast keeps the comparison signed,
    // as the left side is negative when upTo lies before the end.
    if (highest > 0 && (upTo - highest) * 2 >= std::int32_t(bonus.size()))
        found.insert(found.end(), bonus.begin(), bonus.end());
    // Rewards of equal rank stay in order, those of the normal track before the bonus ones.
    std::ranges::stable_sort(found, std::greater(), &SeasonRewardDef::CoolRank);
    return found;
}

void PassPlusDisplay::ShowRewards()
{
    const UserSeasonsHandler& seasons = UserData::Instance().SeasonsHandler();
    const UserSeasonData* const season = seasons.GetUserDataForActiveSeason();
    // Without season data the goal is 0, which the next line turns into no gained levels instead
    // of dividing by it.
    const std::int32_t level = seasons.GetActiveSeasonLevel(), goal = season ? season->LevelUpGoal : 0;
    // Whole levels only: an increase of 18500 with a goal of 1000 gives 18.
    const std::int32_t gained = goal > 0 ? seasons.SeasonPassPlusXPIncrease / goal : 0;
    const std::vector<SeasonRewardDef*> found = RewardsOfLevels(seasons.ActiveSeasonID, level, level + gained);
    // Both displays are set each time, so if fewer rewards are found, null replaces an earlier
    // one.
    for (std::size_t i = 0; i < rewards.size(); ++i)
        rewards[i]->Init(i < found.size() ? found[i] : nullptr);
}

float PassPlusDisplay::LayoutAbove(float, float scale)
{
    banner->Layout(scale);
    banner->SetPosition({0, edge * scale});
    // The gap between banner and picture isn't included, because LayoutWidth adds it.
    return edge * scale + banner->Height();
}

float PassPlusDisplay::LayoutBelow(float from, float width, float scale)
{
    // Relies on LayoutWidth having laid out the picture before it calls this.
    const float gap = edge * scale, corner = Picture().ContentWidth - 8 * scale;
    // Scaled first, since the positions below use the size of the plus.
    for (const Ref<engine::Drawable>& sign : {plusGlow, plus})
        sign->SetScale(1.2f * scale);
    plus->SetPosition({corner - plus->Width(), corner - plus->Height()});
    // Puts the origin of the glow at the middle of the plus.
    plusGlow->SetPosition(plus->Position() + plus->Size() / 2);
    blurb->LayoutLine(width - 2 * gap, scale, 2, "center");
    blurb->SetPosition({gap, from + gap});
    // One gap lies above the text and two below it.
    const float y = from + 3 * gap + blurb->TextHeight();
    for (std::size_t i = 0; i < rewards.size(); ++i) {
        rewards[i]->Layout(rewardHeight * scale, scale);
        // The two positions mirror each other: 130 and 370 for a width of 500.
        rewards[i]->SetPosition({(i == 0 ? 0.26f : 0.74f) * width, y});
    }
    // A height counted from the given start, not a position. At scale 1 a text 40 high gives 30 +
    // 40 + 280 = 350.
    return y + rewardHeight * scale - from;
}

}
