/*
 * Judges filter expressions against chests, loot, buffs, familiars, favor conversions, special
 * events, challenges and distractions. Each kind has a table of words, and the PassesFilter
 * functions at the end hand the object, the text and the table to PassesWords. A word either
 * answers from the object's own data or passes its text on to a narrower table or filter: for an
 * opened chest, "loot,hero,id,12" goes from openedChestWords to rewardWords and then, with
 * "id,12", to the hero filter. Some words look up definitions in OstvarsGameDataSet or heroes in
 * UserData, so both must be ready by then.
 */
#include "engine/foundation/utils_number.h"
#include "game/defs/battle/distraction_def.h"
#include "game/defs/items/buff_def.h"
#include "game/defs/items/chest_type_def.h"
#include "game/defs/items/familiar_def.h"
#include "game/defs/items/loot_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/defs/progress/challenge_def.h"
#include "game/defs/progress/patron_def.h"
#include "game/defs/progress/reset_currency_def.h"
#include "game/user/account/user_data.h"
#include "game/user/features/chest_loot_details.h"
#include "game/user/features/special_event_handler.h"
#include "game/user/features/special_event_year_data.h"
#include "game/user/features/user_hero_handler.h"
#include "game/user/stats/challenge_stat_params.h"
#include "game/user/stats/filters/challenge_filters.h"
#include "game/user/stats/filters/filter_words.h"

namespace game
{

namespace
{

using Text = std::string_view;

// Looks among the heroes of the account. Callers here need not check for none, since the hero
// filter refuses it.
Hero* FindHero(std::int32_t id)
{
    return UserData::Instance().HeroHandler().GetHeroByID(id);
}

// --- Chests and loot

constexpr FilterWord<ChestTypeDef> chestWords[] = {
    {"hero", [](ChestTypeDef& chest, Text) { return chest.IsHeroChest(); }},
};

using OpenedChests = const ChestsOpenedParm;

// The empty name hands its text to the chest filter, just as chest does. An event without a chest
// fails both, but can still pass by loot.
constexpr FilterWord<OpenedChests> openedChestWords[] = {
    {"", [](OpenedChests& event, Text term) { return PassesFilter(event.Chest, term); }},
    {"chest", [](OpenedChests& event, Text text) { return PassesFilter(event.Chest, text); }},
    {"loot", [](OpenedChests& event, Text text) { return PassesFilter(event.Loots, text); }},
};

bool IsForHero(const ChestLootDetails& reward, Text hero)
{
    // The disenchant id wins if it is set: 31 and 57 give 31, while 0 and 57 give 57.
    const std::int32_t id = reward.DisenchantLootID >= 1 ? reward.DisenchantLootID : reward.AddLootID;
    const LootDef* const loot = OstvarsGameDataSet::Instance().GetLootDefByID(id);
    return loot && PassesFilter(FindHero(loot->HeroID), hero);
}

bool HasItem(const ChestLootList& rewards, const auto& passes)
{
    // Both conditions must hold for the same reward. One match is enough, and an empty list has
    // none.
    return std::ranges::any_of(rewards,
        [&](const Ref<ChestLootDetails>& reward) { return reward->Type == LootType::Loot && passes(*reward); });
}

using Rewards = const ChestLootList;

constexpr FilterWord<Rewards> rewardWords[] = {
    {"hero",
        [](Rewards& rewards, Text text) {
            // Rewards of every type are tried, unlike in HasItem; IsForHero turns down those
            // without a loot definition.
            return std::ranges::any_of(
                rewards, [text](const Ref<ChestLootDetails>& reward) { return IsForHero(*reward, text); });
        }},
    {"gild",
        [](Rewards& rewards, Text text) {
            // The parameters are counted once, before the list is walked, so a text that is too
            // short fails whatever the chest held. Each item is compared alone; gilds are not
            // added up.
            return FilterParameters(text).HasAtLeast(2, "ChestLootParseFunctions->gild")
                && HasItem(rewards,
                    [text](const ChestLootDetails& item) { return Compares(std::int32_t(item.CardShininess), text); });
        }},
    {"rarity",
        [](Rewards& rewards, Text text) {
            // Goes by the rarity of the card in the reward, not by that of a loot definition,
            // which lootWords reads.
            return FilterParameters(text).HasAtLeast(2, "ChestLootParseFunctions->rarity")
                && HasItem(rewards,
                    [text](const ChestLootDetails& item) { return Compares(std::int32_t(item.CardRarity), text); });
        }},
};

constexpr FilterWord<LootDef> lootWords[] = {
    {"", [](LootDef&, Text) { return true; }},
    {"hero", [](LootDef& loot, Text text) { return PassesFilter(FindHero(loot.HeroID), text); }},
    {"rarity",
        [](LootDef& loot, Text text) {
            return Compares(std::int32_t(loot.RarityValue()), text, "LootParseFunctions->rarity");
        }},
};

// --- Buffs and familiars

constexpr FilterWord<BuffDef> buffWords[] = {
    {"id", [](BuffDef& buff, Text text) { return IsID(buff.ID, text); }},
    {"potion", [](BuffDef& buff, Text) { return buff.IsBuffPotion; }},
    {"rarity",
        [](BuffDef& buff, Text text) {
            return Compares(std::int32_t(buff.RarityValue), text, "BuffParseFunctions->rarity");
        }},
};

using BuffUse = const BuffUsedParm;

// With "buff,potion", the word buff leaves "potion" to buffWords.
constexpr FilterWord<BuffUse> buffUsedWords[] = {
    {"", [](BuffUse&, Text) { return true; }},
    {"buff", [](BuffUse& event, Text text) { return PassesWords(event.Buff, text, buffWords); }},
};

constexpr FilterWord<FamiliarDef> familiarWords[] = {
    {"", [](FamiliarDef&, Text) { return true; }},
    {"costs_gems", [](FamiliarDef& familiar, Text) { return familiar.IsGemPurchase(); }},
};

// --- Events, favor, challenges, distractions

using EventProgress = const EventCompletedParams;

// The id comes from the event's handler and the year from its year data, but both go through the
// same test.
constexpr FilterWord<EventProgress> eventCompletedWords[] = {
    {"", [](EventProgress&, Text) { return true; }},
    {"id", [](EventProgress& event, Text text) { return IsID(event.SpecialEvent.EventID, text); }},
    {"year", [](EventProgress& event, Text text) { return IsID(event.YearData.Year, text); }},
};

using Conversion = const FavorConvertedParams;

bool IsToPermanentFavor(Conversion& event)
{
    // Only the currency received counts. An id without a definition is not permanent.
    const ResetCurrencyDef* const to = OstvarsGameDataSet::Instance().GetResetCurrencyDefByID(event.ConvertedToID);
    return to && to->IsPermanent;
}

constexpr FilterWord<Conversion> favorConvertedWords[] = {
    {"", [](Conversion&, Text) { return true; }},
    {"from_id", [](Conversion& event, Text text) { return IsID(event.ConvertedFromID, text); }},
    {"to_id", [](Conversion& event, Text text) { return IsID(event.ConvertedToID, text); }},
    {"to_permanent_favor", [](Conversion& event, Text) { return IsToPermanentFavor(event); }},
    {"from_amount_orders_of_mag",
        [](Conversion& event, Text text) {
            // The text is compared with the order of magnitude of the amount given up, not with
            // the amount itself.
            return Compares(engine::Utils::OrdersOfMagnitude(event.ConvertedFromAmount), text,
                "FavorConvertedParseFunctions->from_amount_orders_of_mag");
        }},
};

// Serves the patron word of challengeWords; no PassesFilter here takes a patron directly.
constexpr FilterWord<PatronDef> patronWords[] = {
    {"id", [](PatronDef& patron, Text text) { return IsID(patron.ID, text); }},
};

constexpr FilterWord<ChallengeDef> challengeWords[] = {
    {"daily",
        [](ChallengeDef& challenge, Text) { return challenge.GetSeasonChallengeType() == SeasonChallengeType::Daily; }},
    {"patron",
        [](ChallengeDef& challenge, Text text) {
            // The challenge gives just the id of its patron. If the data set has no patron for it,
            // the word fails, whatever its text.
            PatronDef* const patron = OstvarsGameDataSet::Instance().GetPatronDefByID(challenge.PatronID());
            return patron && PassesWords(*patron, text, patronWords);
        }},
};

constexpr FilterWord<DistractionDef> distractionWords[] = {
    {"moving", [](DistractionDef& distraction, Text) { return distraction.IsMoving(); }},
};

}

bool PassesFilter(ChestTypeDef* chest, std::string_view filter)
{
    // PassesWords needs an object, so none is refused first. The other overloads here that take a
    // pointer do the same.
    return chest && PassesWords(*chest, filter, chestWords);
}

bool PassesFilter(const ChestsOpenedParm& event, std::string_view filter)
{
    return PassesWords(event, filter, openedChestWords);
}

bool PassesFilter(const ChestLootList& rewards, std::string_view filter)
{
    // For an empty list hero, gild and rarity all fail, since there is no reward to match.
    return PassesWords(rewards, filter, rewardWords);
}

bool PassesFilter(LootDef* loot, std::string_view filter)
{
    return loot && PassesWords(*loot, filter, lootWords);
}

bool PassesFilter(const BuffUsedParm& event, std::string_view filter)
{
    return PassesWords(event, filter, buffUsedWords);
}

bool PassesFilter(FamiliarDef* familiar, std::string_view filter)
{
    return familiar && PassesWords(*familiar, filter, familiarWords);
}

bool PassesFilter(const EventCompletedParams& event, std::string_view filter)
{
    return PassesWords(event, filter, eventCompletedWords);
}

bool PassesFilter(const FavorConvertedParams& event, std::string_view filter)
{
    return PassesWords(event, filter, favorConvertedWords);
}

bool PassesFilter(ChallengeDef* challenge, std::string_view filter)
{
    return challenge && PassesWords(*challenge, filter, challengeWords);
}

bool PassesFilter(DistractionDef* distraction, std::string_view filter)
{
    return distraction && PassesWords(*distraction, filter, distractionWords);
}

}
