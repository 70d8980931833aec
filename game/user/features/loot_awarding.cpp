/*
 * Turns the server's rewards into cards to show or into direct credit, books them on the account,
 * and opens chests. ProcessChestLoot credits the rewards that get no card at once and returns the
 * others uncredited; AddChestLoots books such a list later. Crediting has two steps: Credit
 * changes what it can straight away and gathers the rest in a Consequences, which Tell then
 * applies and announces. A Credit without a Tell after it would lose gold, corrupted gems and
 * patron currency.
 */
#include "engine/core/sound_player.h"
#include "engine/core/util/utils_random.h"
#include "engine/foundation/safe_read.h"
#include "game/app/game.h"
#include "game/app/game_settings.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/heroes/hero.h"
#include "game/defs/heroes/hero_feat_def.h"
#include "game/defs/items/buff_def.h"
#include "game/defs/items/chest_type_def.h"
#include "game/defs/items/loot_def.h"
#include "game/defs/items/rarity.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/collection/effect_key_query_params.h"
#include "game/server/server_requests.h"
#include "game/user/account/account_reading.h"
#include "game/user/account/user_buff_handler.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/user/account/user_seasons_handler.h"
#include "game/user/features/chest_loot_details.h"
#include "game/user/features/loot_consequences.h"
#include "game/user/features/user_chest_handler.h"
#include "game/user/features/user_familiar_handler.h"
#include "game/user/features/user_feat_handler.h"
#include "game/user/features/user_hero_handler.h"
#include "game/user/features/user_legendary_handler.h"
#include "game/user/features/user_patron_handler.h"
#include "game/user/features/user_tikkor_handler.h"
#include "game/user/features/user_time_gate_handler.h"
#include "game/user/features/user_trials_handler.h"
#include "game/user/party/user_instance_buff_handler.h"
#include "game/user/stats/user_stat_handler.h"

// Crediting rewards to the account, and opening chests.
namespace game
{

namespace
{

constexpr std::int32_t enchantSoundID = 86;

// Whether the reward gets a card where only the best ones are shown.
bool IsVeryInterestingLoot(const ChestLootDetails& loot)
{
    // One chest on its own isn't worth a card here, but two of a kind are, if none of the other
    // conditions rules them out.
    const bool isSingleChest = loot.AddChestID > 0 && loot.AddChestAmount == 1;
    return loot.AddBuffAmount <= 0 && loot.AddTimeGatePieceAmount <= 0 && !isSingleChest
        && loot.LootSource != LootSourceType::Seasons && loot.LootSource != LootSourceType::StreamShop;
}

// New items come first, then those that replace others, then duplicates, which strengthen what is worn by then.
std::int32_t AwardingOrder(const Ref<ChestLootDetails>& loot)
{
    // The tests run from the special case to the general one. A replacing reward can carry
    // AddLootID as well, so RemoveLootID must be tested first, or it would sort as a plain new
    // item. Rewards without an item get 4 and go last.
    return loot->DisenchantLootID > 0 ? 3 : loot->RemoveLootID > 0 ? 2 : loot->AddLootID > 0 ? 1 : 4;
}

}

// --- Reading answers

ChestLootList UserLootHandler::ProcessChestLoot(QuellaneGameInstance* party, const Json& loot, bool isFromRealChest,
    LootSourceType source, bool forceBoringAdd, bool ignoreAddChestLoot)
{
    // A bare list holds rewards and nothing else. An object is a whole answer, whose actions and
    // pack details have to be applied before its rewards are read.
    if (const Json::List* const rewards = loot.AsList())
        return ReadLoot(party, *rewards, isFromRealChest, source, forceBoringAdd, ignoreAddChestLoot);
    if (loot.IsNothing())
        return {};
    ParentUser().ReadActions(party, loot);
    ParentUser().ChestHandler().ReadPackDetails(loot);
    ChestLootList shown = ReadLoot(party, SafeRead::ListObject(loot, "loot_details"_sym), isFromRealChest, source,
        forceBoringAdd, ignoreAddChestLoot);
    // Affects only the order of the cards. AddChestLoots sorts the rewards again before crediting
    // them.
    engine::Utils::Shuffle(shown);
    return shown;
}

ChestLootList UserLootHandler::ReadLoot(QuellaneGameInstance* party, const Json::List& rewards, bool isFromRealChest,
    LootSourceType source, bool forceBoringAdd, bool ignoreAddChestLoot)
{
    // A single reward with this key turns the cards off for the whole list.
    const bool showsCards
        = std::ranges::none_of(rewards, [](const Json& reward) { return reward.Has("show_no_cards"_sym); });
    ChestLootList shown;
    for (const Json& reward : rewards) {
        const auto loot = New<ChestLootDetails>(reward, isFromRealChest, source);
        if (showsCards && SafeRead::Bool(reward, "show_present"_sym, true)
            && (!forceBoringAdd || IsVeryInterestingLoot(*loot)))
            shown.push_back(loot);
        else {
            // No dialog will credit a reward that isn't shown, so it is done here, each with a
            // Consequences of its own. Rewards in the returned list are left to the caller;
            // crediting them here as well would count them twice.
            Consequences consequences;
            Credit(party, *loot, ignoreAddChestLoot, consequences);
            Tell(party, consequences);
        }
    }
    return shown;
}

// --- Crediting

void UserLootHandler::AddChestLoots(QuellaneGameInstance* party, const ChestLootList& loot, bool skipChests)
{
    // An empty list also skips the refresh and the LootAdded event.
    if (loot.empty())
        return;
    // A copy, so the caller's order of cards stays as it is. The stable sort keeps rewards of the
    // same rank in the order they came in.
    ChestLootList sorted = loot;
    std::ranges::stable_sort(sorted, {}, AwardingOrder);
    // Decides whether the consequences are told once for the batch or after each reward. Three
    // rewards of 100 gold make one AddGold of 300 in the first case, and three of 100 in the
    // second.
    const bool atOnce = GameSettings::Instance().UseAggregateChestLootAwarding;
    Consequences all;
    for (const Ref<ChestLootDetails>& one : sorted) {
        // Emptied before each reward, or the next Tell would pay out the earlier ones again.
        if (!atOnce)
            all = {};
        Credit(party, *one, skipChests, all);
        if (!atOnce)
            Tell(party, all);
    }
    if (atOnce)
        Tell(party, all);
    if (party)
        party->GetActiveCampaignData().DisplayValuesUpdated(AnimateDPSMode::Default, false, true);
    ParentUser().EventDispatcher().FireLootAdded(sorted);
}

// The counterpart to skipChests: it credits the chests of a list and nothing else. Using it along
// with an AddChestLoots that doesn't skip them would add the chests twice.
void UserLootHandler::AddChests(const ChestLootList& loot)
{
    for (const Ref<ChestLootDetails>& one : loot)
        if (one->AddChestID > 0)
            ParentUser().ChestHandler().AddChests(one->AddChestID, one->AddChestAmount, true);
}

// Leaves the chests out, so they have to be credited separately.
void UserLootHandler::CreditUnshown(const ChestLootList& loot)
{
    AddChestLoots(Game::Instance().ActiveValdrunsInstance(), loot, true);
}

void UserLootHandler::Credit(
    QuellaneGameInstance* party, const ChestLootDetails& loot, bool skipChests, Consequences& consequences)
{
    UserData& user = ParentUser();
    // A negative amount counts as 0, so a reward can't take gold away. Corrupted gems below are
    // held to the same rule.
    consequences.gold += Quad::Max(loot.AddGoldAmount, 0);
    if (loot.AddChestID > 0 && !skipChests)
        user.ChestHandler().AddChests(loot.AddChestID, loot.AddChestAmount, true);
    if (const std::int32_t gems = loot.AddSoftCurrencyAmount; gems > 0) {
        // Gems are booked at once and not gathered, so a following reward already builds on the
        // new balance. The party's event carries the source as well and is left out when no party
        // is given.
        user.SetRedRubies(user.RedRubies() + gems);
        if (party)
            party->Events().FireGemGooberCollected(gems, loot.LootSource);
        user.EventDispatcher().FireRedRubiesFound(gems);
    }
    consequences.corruptedGems += std::max(loot.AddCorruptedGems, 0);
    if (loot.AddPatronCurrencyAmount > 0)
        consequences.patronCurrency[loot.AddPatronCurrencyID] += loot.AddPatronCurrencyAmount;
    CreditItem(loot, consequences);
    if (loot.AddBuffID > 0) {
        user.BuffHandler().AddBuffInventory(loot.AddBuffID, loot.AddBuffAmount);
        // The buff is in the inventory by now, even if its definition isn't found. Only the event
        // needs the definition.
        if (BuffDef* const buff = OstvarsGameDataSet::Instance().GetBuffDefByID(loot.AddBuffID))
            user.EventDispatcher().FireInventoryBuffGained(*buff);
    }
    // Active buffs belong to a party, so without one this part of the reward has no effect.
    if (party && loot.AddActiveBuffID > 0)
        party->BuffHandler().AddActiveBuff(loot.AddActiveBuffID);
    CreditCollectibles(loot);
    SetItemLevels(loot);
}

void UserLootHandler::CreditItem(const ChestLootDetails& loot, Consequences& consequences)
{
    const OstvarsGameDataSet& defs = OstvarsGameDataSet::Instance();
    UserEventDispatcher& events = ParentUser().EventDispatcher();
    const std::int32_t enchant = loot.CardDisenchantPoints.value_or(0);
    if (const LootDef* const def = defs.GetLootDefByID(loot.AddLootID)) {
        // Works on a copy, because the gild set below belongs to this one item and must not change
        // the shared definition.
        const Ref<LootDef> item = def->Copy();
        if (loot.RemoveLootID > 0) // the item to be replaced hands its levels on
            AddToWorn(*item, enchant, loot.CardShininess, consequences);
        item->Gild = loot.CardShininess;
        AddLoot(*item, consequences);
        events.FireLootGainedForTutorial(*item);
        // Trinkets are added like other items but stay out of the rarity counts and the hero
        // events.
        if (!item->IsTrinket()) {
            ++consequences.itemsByRarity[item->RarityValue()];
            // One new item is enough to set the hero's flag; later items that aren't new don't
            // clear it.
            consequences.anyNewItems[item->HeroID] |= item->IsNewItem;
            if (item->IsNewItem)
                consequences.newItems.push_back(item);
        }
    }
    // Comes after the new item has been handled, since the levels are passed on while the old item
    // is still there. If a replaced item is found, DisenchantLootID isn't looked at.
    if (LootDef* const replaced = defs.GetLootDefByID(loot.RemoveLootID))
        TakeOff(*replaced, consequences);
    else if (LootDef* const duplicate = defs.GetLootDefByID(loot.DisenchantLootID)) {
        AddToWorn(*duplicate, enchant, loot.CardShininess, consequences);
        CountFound(*duplicate, 1);
        ++consequences.itemsByRarity[duplicate->RarityValue()];
        events.FireLootEnchantedForTutorial(*duplicate);
        // Looked up after AddToWorn, so the levels just given are included. Only the greatest
        // value is kept: with 9 noted earlier and 12 found now, Tell announces 12.
        for (const LootDef* const worn : GetLootByHeroID(duplicate->HeroID))
            if (worn->SlotID == duplicate->SlotID && worn->Enchant)
                consequences.greatestEnchant = std::max(consequences.greatestEnchant.value_or(0), *worn->Enchant);
    }
}

// The tests are independent of each other, so a reward that fills several fields is credited for
// each of them.
void UserLootHandler::CreditCollectibles(const ChestLootDetails& loot)
{
    const OstvarsGameDataSet& defs = OstvarsGameDataSet::Instance();
    UserData& user = ParentUser();
    if (loot.AddSeasonBuffID > 0)
        user.SeasonsHandler().UnlockAndApplySeasonBuff(loot.AddSeasonBuffID);
    if (loot.AddHeroID > 0)
        user.HeroHandler().AddHero(loot.AddHeroID);
    if (loot.AddFamiliarID > 0)
        user.FamiliarHandler().AddFamiliar(loot.AddFamiliarID);
    if (loot.AddTimeGatePieceAmount > 0)
        user.TimeGateHandler().GatePieces += loot.AddTimeGatePieceAmount;
    if (loot.AddSkinID > 0)
        user.HeroHandler().AddHeroSkin(loot.AddSkinID);
    if (loot.AddFeatID > 0)
        user.FeatHandler().UnlockFeatFromChest(defs.GetHeroFeatDefByID(loot.AddFeatID), loot.IsFromRealChest);
    if (loot.AddFamiliarSkinID > 0)
        user.FamiliarHandler().AddFamiliarSkin(loot.AddFamiliarSkinID);
    if (loot.UnlockTikkorCoreID > 0)
        user.TikkorHandler().UnlockCore(loot.UnlockTikkorCoreID);
    if (loot.AddTikkorCoreEXP > 0)
        user.TikkorHandler().AddTikkorExpToCore(loot.TypeID, loot.AddTikkorCoreEXP);
    // The lookup itself is the test here: an ID without a definition unlocks nothing.
    if (TikkorPieceDef* const piece = defs.GetTikkorPieceDefByID(loot.AddTileID))
        user.TikkorHandler().UnlockTile(*piece);
    if (loot.AddTikkorCraftPieceAmount > 0)
        user.TikkorHandler().TikkorComponentPieces += loot.AddTikkorCraftPieceAmount;
    if (loot.AddTrialsStartCurrencyAmount > 0)
        user.TrialsHandler().AddDifficultyTokens(loot.AddTrialsStartCurrencyType, loot.AddTrialsStartCurrencyAmount);
    if (loot.AddLegendaryCurrencyAmount > 0)
        user.LegendaryHandler().SetPoints(user.LegendaryHandler().Points() + loot.AddLegendaryCurrencyAmount);
}

void UserLootHandler::SetItemLevels(const ChestLootDetails& loot)
{
    if (loot.SetItemLevelsHeroID <= 0)
        return;
    // Levels are set, not added: an item at 40 whose slot is listed with 25 ends up at 25. Items
    // in slots that aren't listed keep theirs.
    for (LootDef* const item : GetLootByHeroID(loot.SetItemLevelsHeroID))
        if (const double* const level = loot.NewItemLevelsBySlotID.Find(item->SlotID)) {
            item->Enchant = *level;
            RefreshLoot(*item);
        }
}

// Applies the gathered totals first and announces afterwards, so listeners find the amounts and
// item bonuses up to date. It doesn't empty the Consequences, so telling the same one twice would
// pay twice.
void UserLootHandler::Tell(QuellaneGameInstance* party, const Consequences& consequences)
{
    UserData& user = ParentUser();
    UserEventDispatcher& events = user.EventDispatcher();
    // Gold goes to the party's campaign; without a party it isn't credited.
    if (party && consequences.gold > 0)
        party->GetActiveCampaignData().AddGold(consequences.gold, true);
    if (consequences.corruptedGems > 0)
        user.StatHandler().AddToStatValue("corrupted_gems_earned"_sym, consequences.corruptedGems);
    for (const auto& [patron, amount] : consequences.patronCurrency)
        user.PatronHandler().AddPatronCurrency(patron, amount);
    for (const Ref<LootDef>& item : consequences.changedItems)
        UpdateLootBonus(*item);
    for (const Ref<LootDef>& item : consequences.shinyDuplicates)
        events.FireShinyLootDisenchanted(*item);
    if (party)
        for (Hero* const hero : consequences.enchantedHeroes)
            party->Events().FireHeroEnchanted(*hero);
    for (Hero* const hero : consequences.changedHeroes)
        events.FireHeroChanged(*hero);
    if (consequences.enchantSound)
        engine::SoundPlayer::Instance().PlaySound(enchantSoundID);
    for (const auto& [rarity, count] : consequences.itemsByRarity)
        events.FireLootRarityGained(rarity, count);
    // One summary for each hero, with no item named. The loop below then names each new item
    // singly.
    for (const auto& [hero, anyNew] : consequences.anyNewItems)
        events.FireHeroLootGained(hero, nullptr, anyNew);
    for (const Ref<LootDef>& item : consequences.newItems)
        events.FireHeroLootGained(item->HeroID, item, true);
    // The value is unset when no duplicate has reached a worn item with levels, and then nothing
    // is announced.
    if (consequences.greatestEnchant)
        events.FireLootEnchantValueReached(*consequences.greatestEnchant);
    if (party)
        for (const auto& [item, levels] : consequences.levelsGained)
            party->Events().FireItemLevelsGained(*item->AsHero(), *item, levels);
}

// --- Opening chests

void UserLootHandler::OpenGenericChest(
    QuellaneGameInstance& party, ChestTypeDef& chest, std::int32_t count, LootCallback done)
{
    Open(party, chest, {}, count, std::move(done));
}

void UserLootHandler::OpenGenericChestPack(
    QuellaneGameInstance& party, ChestPack& pack, std::int32_t count, LootCallback done)
{
    Open(party, *pack.ChestType, pack.PackID, count, std::move(done));
}

// The server needs to know what the party earns: some chests hold gold for so many hours.
void UserLootHandler::Open(QuellaneGameInstance& party, ChestTypeDef& chest, std::optional<std::int32_t> packID,
    std::int32_t count, LootCallback done)
{
    ActiveCampaignData& campaign = party.GetActiveCampaignData();
    Quad gold = party.ComputeGoldGainedOverTime(1, false, false);
    campaign.SanityCheckGoldRateFromInstrumentedStats(gold, 1, false);
    // For a chest marked gold_is_quantum the amount is sent as computed. For others the party's
    // gold find effect is multiplied in first.
    if (!chest.Details.Has("gold_is_quantum"_sym))
        gold *= campaign.EffectKeys().GetEffectKeyValue("silver_chest_gold_find"_sym, {}, 1,
            EffectKeyCombineMode::Multiplicative, {.Controller = party.Controller()});
    // The party is held weakly, since it may be gone when the answer arrives; the loot is then
    // processed without one. The chest is captured by reference, so its definition must outlive
    // the request.
    ServerRequests::Instance().OpenGenericChest(gold, chest.ID, party.GameInstanceId(), packID,
        Bind(this,
            [this, opener = Weak(&party), &chest, count, done, reading = AccountReading()](const Json& answer) {
                const UserChestHandler& chests = ParentUser().ChestHandler();
                // Taken before ProcessChestLoot, whose actions may already lower the count.
                const std::int32_t before = chests.GetChestCount(chest.ID);
                const ChestLootList loot = ProcessChestLoot(opener, answer, true, LootSourceType::GenericChest);
                done(loot);
                // More are gone if an earlier answer got lost. None is if the account was read meanwhile: that has
                // counted them.
                const std::int32_t gone = before - chests.GetChestCount(chest.ID);
                // With 10 held and 1 ordered, an answer that leaves 7 gives gone = 3, and 3
                // openings are reported. If the count hasn't moved and no newer reading has come
                // in, the ordered count is reported instead.
                if (answer.Has("loot_details"_sym) && (gone > 0 || reading.IsLatest()))
                    ParentUser().EventDispatcher().FireOpenedChests(chest, std::max(count, gone), loot);
            }),
        ParentUser().ChestHandler().GetChestCount(chest.ID), count);
}

}
