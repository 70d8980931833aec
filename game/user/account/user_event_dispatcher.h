/*
 * Announces changes in the account to whoever has subscribed, so that the code making a change
 * need not know who reacts to it. A subscriber adds itself to a public event, and the code that
 * made the change calls the Fire method with the same parameters. Besides these fixed events, a
 * dictionary holds events by name, each made when its first listener arrives and dropped with its
 * last. One flag, GameActive, holds back part of the traffic while the account is being read. All
 * parties of the account share the one dispatcher, so a listener often has to check which party it
 * is told about.
 */
#pragma once

#include "game/app/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/defs/forward.h"
#include "game/defs/items/chest_loot_list.h"
#include "game/names.h"
#include "game/user/forward.h"

namespace game
{

// The account's events. Owned by UserData. Each is raised by the method below it; those that check GameActive say
// nothing while it is false.
class UserEventDispatcher : public base::Object
{
public:
    // Starts false, so what is set while the account is first read is not announced by the methods
    // that check this flag. A listener that shows such state has to read it once by itself and can
    // rely on the events only for what changes afterwards.
    bool GameActive = false; // from the end of reading the account until it is read again
    Event<void()> UserDataInitActiveComplete;
    void FireUserDataInitActiveComplete();
    Event<void()> SaveStarted;
    void FireSaveStarted();
    // Carries no result, so a listener cannot tell from it whether the save succeeded.
    Event<void()> SaveFinished;
    void FireSaveFinished();
    Event<void()> NewsletterSignup;
    void FireNewsletterSignup();
    Event<void()> OpenedChangeLog;
    void FireOpenedChangeLog();
    Event<void()> WelcomeDialogClosed;
    void FireWelcomeDialogClosed();
    Event<void()> CreditsSeen;
    void FireCreditsSeen();
    // Like the two display style events that follow, this does not pass the new setting. A
    // listener has to read it from where it is kept.
    Event<void()> PauseSettingsChanged;
    void FirePauseSettingsChanged();
    Event<void()> DPSDisplayStyleChanged;
    void FireDPSDisplayStyleChanged();
    Event<void()> EffectDescriptionStyleChanged;
    void FireEffectDescriptionStyleChanged();
    // Hands over the data by non-const reference: what one listener alters in it is seen by the
    // listeners after it and by the caller.
    Event<void(UserInstanceData&)> SwitchingToParty;
    void FireSwitchingToParty(UserInstanceData&);
    Event<void()> InstanceReadyForBGProgress;
    void FireInstanceReadyForBGProgress();
    // From here on the instance events name the party by id. A listener that belongs to one party
    // has to compare partyID with its own before it reacts, since the other parties are reported
    // through the same event.
    Event<void(std::int32_t partyID)> InstanceFinishedBGProgress;
    void FireInstanceFinishedBGProgress(std::int32_t partyID);
    Event<void(std::int32_t partyID)> InstanceSavingBGProgress;
    void FireInstanceSavingBGProgress(std::int32_t partyID);
    Event<void(std::int32_t partyID)> InstanceResetting;
    void FireInstanceResetting(std::int32_t partyID);
    Event<void(std::int32_t partyID)> InstanceDataLoaded;
    void FireInstanceDataLoaded(std::int32_t partyID);
    Event<void(std::int32_t partyID)> InstanceStarted;
    void FireInstanceStarted(std::int32_t partyID);
    // The hero events with a reference need no null check, but the reference promises nothing
    // beyond the call. A listener that needs the hero later has to keep its id or hold the hero in
    // some other way.
    Event<void(Hero&)> HeroChanged;
    void FireHeroChanged(Hero&);
    // One call can stand for several levels: ten levels bought at once fit in a single call with
    // levels = 10. A listener that counts level-ups therefore adds `levels`, not 1.
    Event<void(Hero&, std::int32_t levels)> HeroLeveled;
    void FireHeroLeveled(Hero&, std::int32_t levels);
    Event<void(Hero&)> HeroPurchased;
    void FireHeroPurchased(Hero&);
    Event<void(Hero&)> HeroClaimed;
    void FireHeroClaimed(Hero&);
    Event<void(Hero&)> HeroBenched;
    void FireHeroBenched(Hero&);
    Event<void(Hero&)> HeroUnbenched;
    void FireHeroUnbenched(Hero&);
    // Says which score changed for which hero but not its new value, so a listener has to look
    // that up.
    Event<void(std::int32_t heroID, Symbol score)> HeroAbilityScoreChanged;
    void FireHeroAbilityScoreChanged(std::int32_t heroID, Symbol score);
    // The hero is a reference but the party a pointer, so the signature allows a hero without a
    // party. Test `party` for null before using it.
    Event<void(Hero&, QuellaneGameInstance* party, bool isInitTime)> HeroInstanceChanged;
    void FireHeroInstanceChanged(Hero&, QuellaneGameInstance* party, bool isInitTime);
    Event<void(std::int32_t skinID)> HeroSkinUnlocked;
    void FireHeroSkinUnlocked(std::int32_t skinID);
    Event<void(std::int32_t seatID)> SeatChanged;
    void FireSeatChanged(std::int32_t seatID);
    // Raised by FireHeroSpecChanged.
    Event<void(UpgradeDef&, HeroDef&)> HeroSpecApplied;
    void FireHeroSpecChanged(UpgradeDef&, HeroDef&);
    // A pointer, unlike most definitions passed here, so a listener has to be ready for null.
    Event<void(FormationSaveV2Def*)> FormationSaveChanged;
    void FireFormationSaveChanged(FormationSaveV2Def*);
    // Three ids of one type stand side by side, so the compiler cannot notice a wrong order: feat
    // 12 in slot 1 of hero 5 is (5, 1, 12). HeroFeatUnassigned keeps the same order.
    Event<void(std::int32_t heroID, std::int32_t slotID, std::int32_t featID)> HeroFeatAssigned;
    void FireHeroFeatAssigned(std::int32_t heroID, std::int32_t slotID, std::int32_t featID);
    Event<void(std::int32_t heroID, std::int32_t slotID, std::int32_t featID)> HeroFeatUnassigned;
    void FireHeroFeatUnassigned(std::int32_t heroID, std::int32_t slotID, std::int32_t featID);
    // The second number is a slot here and a feat in the three events that follow. The signatures
    // are identical, so a listener added to the wrong event compiles and takes a slot id for a
    // feat id.
    Event<void(std::int32_t heroID, std::int32_t slotID)> HeroFeatSlotUnlocked;
    void FireHeroFeatSlotUnlocked(std::int32_t heroID, std::int32_t slotID);
    Event<void(std::int32_t heroID, std::int32_t featID)> HeroFeatUnlocked;
    void FireHeroFeatUnlocked(std::int32_t heroID, std::int32_t featID);
    Event<void(std::int32_t heroID, std::int32_t featID)> HeroFeatPurchasedWithGems;
    void FireHeroFeatPurchasedWithGems(std::int32_t heroID, std::int32_t featID);
    Event<void(std::int32_t heroID, std::int32_t featID)> HeroFeatFoundInChest;
    void FireHeroFeatFoundInChest(std::int32_t heroID, std::int32_t featID);
    Event<void()> RareChestsUpdated;
    void FireRareChestsUpdated();
    Event<void()> BoughtNewChest;
    void FireBoughtNewChest();
    // Passes a difference, not the new count: after a change of 3 a listener that shows the total
    // has to look it up or add 3 to what it had. ChestsUpdated passes no number at all, so there
    // the lookup is the only way.
    Event<void(std::int32_t typeID, std::int32_t change)> ChestsChanged;
    void FireChestsChanged(std::int32_t typeID, std::int32_t change);
    Event<void(std::int32_t typeID)> ChestsUpdated;
    void FireChestsUpdated(std::int32_t typeID);
    Event<void(std::int32_t packID)> ChestPackUpdated;
    void FireChestPackUpdated(std::int32_t packID);
    Event<void(std::int32_t typeID)> GenericChestUpdated;
    void FireGenericChestUpdated(std::int32_t typeID);
    Event<void(std::int32_t typeID, std::int32_t amount)> GenericChestOpened;
    void FireGenericChestOpened(std::int32_t typeID, std::int32_t amount);
    // All listeners get the same list by const reference. They cannot alter it and must copy
    // whatever they want to keep after the call.
    Event<void(ChestTypeDef&, std::int32_t count, const ChestLootList&)> OpenedChests;
    void FireOpenedChests(ChestTypeDef&, std::int32_t count, const ChestLootList&);
    Event<void(ChestTypeDef&, std::int32_t count)> ChestsPurchased;
    void FireChestsPurchased(ChestTypeDef&, std::int32_t count);
    Event<void(std::int32_t)> SilverChestsFound;
    void FireSilverChestsFound(std::int32_t);
    Event<void(std::int32_t)> GoldChestsFound;
    void FireGoldChestsFound(std::int32_t);
    Event<void(LootDef&)> LootEnchantedForTutorial;
    void FireLootEnchantedForTutorial(LootDef&);
    Event<void(LootDef&)> ShinyLootShown;
    void FireShinyLootShown(LootDef&);
    Event<void(LootDef&)> LootGainedForTutorial;
    void FireLootGainedForTutorial(LootDef&);
    Event<void(LootDef&)> LootBlacksmithLeveled;
    void FireLootBlacksmithLeveled(LootDef&);
    Event<void(LootDef&)> LootGildChanged;
    void FireLootGildChanged(LootDef&);
    Event<void(LootDef&)> ShinyLootDisenchanted;
    void FireShinyLootDisenchanted(LootDef&);
    Event<void(LootDef&)> LootEquipped;
    void FireLootEquipped(LootDef&);
    Event<void(LootDef&)> LootChanged;
    void FireLootChanged(LootDef&);
    // Brings a whole list in one call, where the events just above bring a single LootDef. A
    // listener that deals with single items has to go through the list itself.
    Event<void(const ChestLootList&)> LootAdded;
    void FireLootAdded(const ChestLootList&);
    Event<void(double enchant)> LootEnchantValueReached;
    void FireLootEnchantValueReached(double enchant);
    Event<void(Rarity, std::int32_t count)> LootRarityGained;
    void FireLootRarityGained(Rarity, std::int32_t count);
    // The loot is a pointer and may be null by its type, so test it before reading. Whether
    // something new was gained is told by anyNewItems and should not be inferred from the pointer.
    Event<void(std::int32_t heroID, LootDef*, bool anyNewItems)> HeroLootGained;
    void FireHeroLootGained(std::int32_t heroID, LootDef*, bool anyNewItems);
    Event<void()> LegendaryCurrencyChanged;
    void FireLegendaryCurrencyChanged();
    Event<void()> BuffInventoryUpdated;
    void FireBuffInventoryUpdated();
    // Names the buff and the difference, so a listener can refresh one entry. BuffInventoryUpdated
    // names neither and leaves only a refresh of everything shown.
    Event<void(BuffDef&, std::int32_t change)> BuffInventoryChanged;
    void FireBuffInventoryChanged(BuffDef&, std::int32_t change);
    Event<void(BuffDef&)> InventoryBuffGained;
    void FireInventoryBuffGained(BuffDef&);
    Event<void()> BuffInventoryShown;
    void FireBuffInventoryShown();
    // Each second while buffs run.
    Event<void()> BuffCooldown;
    void FireBuffCooldown();
    // This event and the next two pass the party first and the buff second. A listener that shows
    // the buffs of one party has to compare the party, or it will react to those of the others.
    Event<void(QuellaneGameInstance&, BuffDef&)> BuffActivated;
    void FireBuffActivated(QuellaneGameInstance&, BuffDef&);
    Event<void(QuellaneGameInstance&, BuffDef&)> BuffDeactivated;
    void FireBuffDeactivated(QuellaneGameInstance&, BuffDef&);
    Event<void(QuellaneGameInstance&, BuffDef&)> BuffCooldownIncreased;
    void FireBuffCooldownIncreased(QuellaneGameInstance&, BuffDef&);
    Event<void()> RedRubiesChanged;
    void FireRedRubiesChanged();
    Event<void(std::int32_t)> RedRubiesFound;
    void FireRedRubiesFound(std::int32_t);
    Event<void(std::int32_t)> GemsSpent;
    void FireGemsSpent(std::int32_t);
    Event<void()> CorruptedGemsChanged;
    void FireCorruptedGemsChanged();
    // EventDisplayTokensChanged has the same signature, so adding a listener to the wrong one of
    // the two is not caught by the compiler.
    Event<void(std::int32_t change)> EventTokensChanged;
    void FireEventTokensChanged(std::int32_t change);
    Event<void(std::int32_t change)> EventDisplayTokensChanged;
    void FireEventDisplayTokensChanged(std::int32_t change);
    Event<void()> EventEnded;
    void FireEventEnded();
    Event<void(SpecialEventTokenInfo&, std::int32_t count)> SpendEventTokens;
    void FireSpendEventTokens(SpecialEventTokenInfo&, std::int32_t count);
    Event<void(PremiumItemDef&)> PremiumItemPurchased;
    void FirePremiumItemPurchased(PremiumItemDef&);
    Event<void(std::int32_t patronID)> PatronChanged;
    void FirePatronChanged(std::int32_t patronID);
    Event<void(std::int32_t perkID)> PatronPerkChanged;
    void FirePatronPerkChanged(std::int32_t perkID);
    // The second number has no name. Look at what the callers pass before adding it to anything,
    // as the similar number of PatronCurrencyChanged changes its meaning.
    Event<void(std::int32_t patronID, double)> PatronInfluenceChanged;
    void FirePatronInfluenceChanged(std::int32_t patronID, double);
    // The number is the change when currency was granted, and the total when it was spent: read the PatronDef instead.
    Event<void(std::int32_t patronID, double)> PatronCurrencyChanged;
    void FirePatronCurrencyChanged(std::int32_t patronID, double);
    Event<void(std::int32_t patronID, std::int32_t itemID)> PatronShopItemPurchased;
    void FirePatronShopItemPurchased(std::int32_t patronID, std::int32_t itemID);
    // One event serves every stat, so a listener should test `stat` first and leave at once when
    // it is not concerned.
    Event<void(Symbol stat, Quad change)> StatChanged;
    void FireStatChanged(Symbol stat, Quad change);
    Event<void(AchievementDef&)> AchievementUnlocked;
    void FireAchievementUnlocked(AchievementDef&);
    // Passes a value where StatChanged passes a change: a listener sets what it shows instead of
    // adding to it.
    Event<void(AchievementDef&, Quad value)> AchievementUpdated;
    void FireAchievementUpdated(AchievementDef&, Quad value);
    Event<void(ChallengeDef&)> ChallengeChanged;
    void FireChallengeChanged(ChallengeDef&);
    Event<void(ChallengeDef&)> ChallengeCompleted;
    void FireChallengeCompleted(ChallengeDef&);
    // All challenges were made anew: listeners must look them up again.
    Event<void()> ChallengeSetsReloaded;
    void FireChallengeSetsReloaded();
    Event<void(TrackedGoal&)> TrackedGoalAdded;
    void FireTrackedGoalAdded(TrackedGoal&);
    Event<void(TrackedGoal&)> TrackedGoalRemoved;
    void FireTrackedGoalRemoved(TrackedGoal&);
    // Tells only the kind. A listener has to collect the goals of that kind itself, whereas
    // TrackedGoalAdded hands over the goal.
    Event<void(TrackedGoalKind)> TrackedGoalsBatchAdded;
    void FireTrackedGoalsBatchAdded(TrackedGoalKind);
    Event<void(TrackedGoalKind)> TrackedGoalsBatchRemoved;
    void FireTrackedGoalsBatchRemoved(TrackedGoalKind);
    Event<void(FamiliarDef&)> FamiliarAssignmentChanged;
    void FireFamiliarAssignmentChanged(FamiliarDef&);
    Event<void(FamiliarDef&)> FamiliarPurchased;
    void FireFamiliarPurchased(FamiliarDef&);
    Event<void(FamiliarDef&)> FamiliarUnlocked;
    void FireFamiliarUnlocked(FamiliarDef&);
    Event<void(FamiliarDef&)> FamiliarSkinChanged;
    void FireFamiliarSkinChanged(FamiliarDef&);
    // Passes the skin's definition, while FamiliarSkinChanged passes the familiar's, so the two
    // cannot share a listener.
    Event<void(FamiliarSkinDef&)> FamiliarSkinUnlocked;
    void FireFamiliarSkinUnlocked(FamiliarSkinDef&);
    Event<void(ClickSkinDef&)> ClickSkinUnlocked;
    void FireClickSkinUnlocked(ClickSkinDef&);
    Event<void(ClickSkinDef&)> ClickSkinAssigned;
    void FireClickSkinAssigned(ClickSkinDef&);
    Event<void()> ResetUpgradePurchased;
    void FireResetUpgradePurchased();
    Event<void(std::int32_t resetCurrencyID)> ResetUpgradesReset;
    void FireResetUpgradesReset(std::int32_t resetCurrencyID);
    // The ids form one pair and the amounts another, each with the side given up first: 100 of
    // currency 1 turned into 10 of currency 2 is (1, 2, 100, 10). A swap within a pair compiles
    // without complaint.
    Event<void(std::int32_t fromID, std::int32_t toID, Quad paid, Quad received)> ResetCurrencyConverted;
    void FireResetCurrencyConverted(std::int32_t fromID, std::int32_t toID, Quad paid, Quad received);
    Event<void()> TimeGateOpened;
    void FireTimeGateOpened();
    Event<void(std::int32_t coreID)> TikkorCoreSwapped;
    void FireTikkorCoreSwapped(std::int32_t coreID);
    Event<void(std::int32_t coreID)> TikkorCorePurchased;
    void FireTikkorCorePurchased(std::int32_t coreID);
    Event<void(std::int32_t coreID)> TikkorCoreCheckedOn;
    void FireTikkorCoreCheckedOn(std::int32_t coreID);
    Event<void(std::int32_t coreID)> TikkorCoreRecalculated;
    void FireTikkorCoreRecalculated(std::int32_t coreID);
    Event<void(std::int32_t coreID, float)> TikkorCoreExpGained;
    void FireTikkorCoreExpGained(std::int32_t coreID, float);
    Event<void()> TikkorChestOpened;
    void FireTikkorChestOpened();
    Event<void(std::int32_t area)> TikkorTargetAreaChanged;
    void FireTikkorTargetAreaChanged(std::int32_t area);
    // Covers both switching on and switching off, for every task, so a listener has to test the
    // task as well as `on`.
    Event<void(TikkorAutoTask, bool on)> TikkorTaskEnabledChanged;
    void FireTikkorTaskEnabledChanged(TikkorAutoTask, bool on);
    // Raised by FireTikkorTargetAreaInputChanged.
    Event<void(std::int32_t partyID, std::int32_t from, std::int32_t to)> TikkorTargetAreaLimitChanged;
    // The method speaks of the input and the event of the limit, so search for both names when
    // following a change. The old value comes first: a move from 50 to 75 in party 2 is (2, 50,
    // 75).
    void FireTikkorTargetAreaInputChanged(std::int32_t partyID, std::int32_t from, std::int32_t to);
    // Raised by FireBazzoonComponentsChanged.
    Event<void(std::int32_t gained, std::int32_t total, std::int32_t thisAdventure)> BazzoonComponentsGained;
    // Three counts of one type, told apart only by their order: 5 gained, 120 in all and 30 in
    // this adventure is (5, 120, 30). The totals come along, so listeners need not add up the
    // gains.
    void FireBazzoonComponentsChanged(std::int32_t gained, std::int32_t total, std::int32_t thisAdventure);
    // The season's id comes first in this group so that a listener can pass over other seasons.
    // The number after it is unnamed, and its type varies between int32, double and float. Check
    // what the caller passes before treating it as a total or as a difference.
    Event<void(std::int32_t seasonID, std::int32_t)> SeasonCurrencyChanged;
    void FireSeasonCurrencyChanged(std::int32_t seasonID, std::int32_t);
    Event<void(std::int32_t seasonID, std::int32_t)> SeasonBonusTokensChanged;
    void FireSeasonBonusTokensChanged(std::int32_t seasonID, std::int32_t);
    Event<void(std::int32_t seasonID, double)> SeasonFavorChanged;
    void FireSeasonFavorChanged(std::int32_t seasonID, double);
    Event<void(std::int32_t seasonID, std::int32_t)> SeasonLevelChanged;
    void FireSeasonLevelChanged(std::int32_t seasonID, std::int32_t);
    Event<void(std::int32_t seasonID, std::int32_t)> SeasonLevelXPChanged;
    void FireSeasonLevelXPChanged(std::int32_t seasonID, std::int32_t);
    Event<void(std::int32_t seasonID, float)> SeasonLevelProgressChanged;
    void FireSeasonLevelProgressChanged(std::int32_t seasonID, float);
    Event<void(std::int32_t seasonID)> SeasonPassEnabled;
    void FireSeasonPassEnabled(std::int32_t seasonID);
    Event<void(std::int32_t seasonID, std::int32_t tier)> SeasonHighestRewardTierSeenChanged;
    void FireSeasonHighestRewardTierSeenChanged(std::int32_t seasonID, std::int32_t tier);
    Event<void()> AvailableSeasonChallengesUpdated;
    void FireAvailableSeasonChallengesUpdated();
    // Carries only the reward's id, and the next event only the tier's. Neither names the season,
    // so a listener that needs it has to find it from the id.
    Event<void(std::int32_t rewardID)> SeasonRewardPurchased;
    void FireSeasonRewardPurchased(std::int32_t rewardID);
    Event<void(std::int32_t tierID)> SeasonRewardTierUnlocked;
    void FireSeasonRewardTierUnlocked(std::int32_t tierID);
    // Raised by FireSeasonUnlockTierPremiumItemPurchased.
    Event<void()> SeasonBoostPremiumItemPurchased;
    void FireSeasonUnlockTierPremiumItemPurchased();
    Event<void(TrialsCampaignDef&)> TrialsRewardClaimed;
    void FireTrialsRewardClaimed(TrialsCampaignDef&);
    Event<void()> StreamDataRefreshed;
    void FireStreamDataRefreshed();
    Event<void(StreamShopItemDef&)> StreamShopItemPurchased;
    void FireStreamShopItemPurchased(StreamShopItemDef&);
    // Counts towards challenges that track the name.
    void FireSimpleEvent(QuellaneGameInstance& party, Symbol name, Quad amount = 1);

    // `listener` is a method with the parameters (Symbol name, Quad amount, QuellaneGameInstance&).
    template <auto Method>
    void AddSimpleEventListener(Symbol name, base::BoundMethod<Method> listener)
    {
        // The first listener for a name creates the entry here, so names need no registration. The
        // listener gets the party last, although FireSimpleEvent takes it first.
        simpleEvents[name].Add(listener);
    }
    template <auto Method>
    void RemoveSimpleEventListener(Symbol name, base::BoundMethod<Method> listener)
    {
        // Find gives null for an unknown name instead of creating an entry, so removing a listener
        // that was never added changes nothing.
        auto* const event = simpleEvents.Find(name);
        // The listener has to be taken out before IsEmpty is asked. With two listeners on a name,
        // the first removal leaves the entry and the second drops it. `event` points into the
        // dictionary and must not be used once the entry is gone.
        if (event && event->Remove(listener) && event->IsEmpty())
            simpleEvents.Remove(name);
    }

private:
    // The keys are whatever names listeners ask for, with no list to check them against. A
    // misspelt name compiles and simply never meets its counterpart.
    Dictionary<Symbol, Event<void(Symbol name, Quad amount, QuellaneGameInstance&)>> simpleEvents;
};

}
