/*
 * Passes what happens to the account and its parties on to listeners, so that the code reporting
 * an event need not know them. Some events are held back while GameActive is false, which UserData
 * sets near the end of a load. Such an event is dropped, not queued, so a listener has to read for
 * itself the state it missed. The others go out at any time, also during loading. Apart from the
 * few methods with a step of their own, arguments are handed on unchanged.
 */
#include "game/user/account/user_event_dispatcher.h"

#include "base/log.h"
#include "game/app/game_settings.h"
#include "game/effects/generic/stacks_data_binder_handler.h"

namespace game
{

void UserEventDispatcher::FireUserDataInitActiveComplete()
{
    UserDataInitActiveComplete();
}

// UserData::Save fires this while its ForceSave does not, and a failed answer on that path brings
// no SaveFinished. Listeners must not count on the two coming in pairs.
void UserEventDispatcher::FireSaveStarted()
{
    if (GameActive)
        SaveStarted();
}

// UserData::SaveAnswered fires this before the handlers and parties are given the answer, so a
// listener may still find them as they were before it.
void UserEventDispatcher::FireSaveFinished()
{
    if (GameActive)
        SaveFinished();
}

void UserEventDispatcher::FireNewsletterSignup()
{
    NewsletterSignup();
}

void UserEventDispatcher::FireOpenedChangeLog()
{
    OpenedChangeLog();
}

void UserEventDispatcher::FireWelcomeDialogClosed()
{
    WelcomeDialogClosed();
}

void UserEventDispatcher::FireCreditsSeen()
{
    CreditsSeen();
}

void UserEventDispatcher::FirePauseSettingsChanged()
{
    PauseSettingsChanged();
}

void UserEventDispatcher::FireDPSDisplayStyleChanged()
{
    if (GameActive)
        DPSDisplayStyleChanged();
}

void UserEventDispatcher::FireEffectDescriptionStyleChanged()
{
    if (GameActive)
        EffectDescriptionStyleChanged();
}

void UserEventDispatcher::FireSwitchingToParty(UserInstanceData& party)
{
    SwitchingToParty(party);
}

// Must not be called while UseMovedBGProgress is on: the call is then logged as an error and the
// event does not go out. ReadFeatures sets that switch anew with each load, and off if its key is
// missing, so it is tested at every call.
void UserEventDispatcher::FireInstanceReadyForBGProgress()
{
    if (GameSettings::Instance().UseMovedBGProgress)
        base::Log::Error("InstanceReadyForBGProgress: parties have no windows while progress is moved");
    else
        InstanceReadyForBGProgress();
}

void UserEventDispatcher::FireInstanceFinishedBGProgress(std::int32_t partyID)
{
    InstanceFinishedBGProgress(partyID);
}

// The stacks are saved before the event goes out, so listeners who work with this party's saved
// progress come after that step. Keep the two lines in this order.
void UserEventDispatcher::FireInstanceSavingBGProgress(std::int32_t partyID)
{
    StacksDataBinderHandler::SaveBGStacksForGameInstance(partyID);
    InstanceSavingBGProgress(partyID);
}

void UserEventDispatcher::FireInstanceResetting(std::int32_t partyID)
{
    InstanceResetting(partyID);
}

// The id is all a listener gets, and nothing here checks that a party with that id exists.
void UserEventDispatcher::FireInstanceDataLoaded(std::int32_t partyID)
{
    InstanceDataLoaded(partyID);
}

void UserEventDispatcher::FireInstanceStarted(std::int32_t partyID)
{
    InstanceStarted(partyID);
}

void UserEventDispatcher::FireHeroChanged(Hero& hero)
{
    if (GameActive)
        HeroChanged(hero);
}

// The number of levels travels with the event, so a jump of 25 levels can be reported by one call
// with 25.
void UserEventDispatcher::FireHeroLeveled(Hero& hero, std::int32_t levels)
{
    if (GameActive)
        HeroLeveled(hero, levels);
}

void UserEventDispatcher::FireHeroPurchased(Hero& hero)
{
    if (GameActive)
        HeroPurchased(hero);
}

// Lacks the GameActive check of FireHeroPurchased: a claim is announced even during the first
// load, when a purchase would be dropped. A listener to both must cope with a claim that comes
// early.
void UserEventDispatcher::FireHeroClaimed(Hero& hero)
{
    HeroClaimed(hero);
}

void UserEventDispatcher::FireHeroBenched(Hero& hero)
{
    if (GameActive)
        HeroBenched(hero);
}

void UserEventDispatcher::FireHeroUnbenched(Hero& hero)
{
    if (GameActive)
        HeroUnbenched(hero);
}

// Names the hero and the score but not its value, so a listener has to fetch the new one.
void UserEventDispatcher::FireHeroAbilityScoreChanged(std::int32_t heroID, Symbol score)
{
    if (GameActive)
        HeroAbilityScoreChanged(heroID, score);
}

// The party is a pointer and goes on untested, so listeners must check it before use. With no
// GameActive check here, isInitTime is the only hint about timing that they are given.
void UserEventDispatcher::FireHeroInstanceChanged(Hero& hero, QuellaneGameInstance* party, bool isInitTime)
{
    HeroInstanceChanged(hero, party, isInitTime);
}

void UserEventDispatcher::FireHeroSkinUnlocked(std::int32_t skinID)
{
    HeroSkinUnlocked(skinID);
}

void UserEventDispatcher::FireSeatChanged(std::int32_t seatID)
{
    if (GameActive)
        SeatChanged(seatID);
}

// The event behind this method is HeroSpecApplied, so look for that name to find its listeners.
void UserEventDispatcher::FireHeroSpecChanged(UpgradeDef& upgrade, HeroDef& hero)
{
    HeroSpecApplied(upgrade, hero);
}

void UserEventDispatcher::FireFormationSaveChanged(FormationSaveV2Def* def)
{
    if (GameActive)
        FormationSaveChanged(def);
}

// Assigning and unassigning wait for an active game, but the feat unlocks, purchases and chest
// finds below do not. A feat assigned during the first load thus reaches no listener, while one
// unlocked then does.
void UserEventDispatcher::FireHeroFeatAssigned(std::int32_t heroID, std::int32_t slotID, std::int32_t featID)
{
    if (GameActive)
        HeroFeatAssigned(heroID, slotID, featID);
}

void UserEventDispatcher::FireHeroFeatUnassigned(std::int32_t heroID, std::int32_t slotID, std::int32_t featID)
{
    if (GameActive)
        HeroFeatUnassigned(heroID, slotID, featID);
}

void UserEventDispatcher::FireHeroFeatSlotUnlocked(std::int32_t heroID, std::int32_t slotID)
{
    HeroFeatSlotUnlocked(heroID, slotID);
}

void UserEventDispatcher::FireHeroFeatUnlocked(std::int32_t heroID, std::int32_t featID)
{
    HeroFeatUnlocked(heroID, featID);
}

void UserEventDispatcher::FireHeroFeatPurchasedWithGems(std::int32_t heroID, std::int32_t featID)
{
    HeroFeatPurchasedWithGems(heroID, featID);
}

void UserEventDispatcher::FireHeroFeatFoundInChest(std::int32_t heroID, std::int32_t featID)
{
    HeroFeatFoundInChest(heroID, featID);
}

void UserEventDispatcher::FireRareChestsUpdated()
{
    RareChestsUpdated();
}

void UserEventDispatcher::FireBoughtNewChest()
{
    BoughtNewChest();
}

// Gives the change along with the type, whereas FireChestsUpdated gives the type alone and leaves
// it to the listener to look up the count.
void UserEventDispatcher::FireChestsChanged(std::int32_t typeID, std::int32_t change)
{
    ChestsChanged(typeID, change);
}

void UserEventDispatcher::FireChestsUpdated(std::int32_t typeID)
{
    ChestsUpdated(typeID);
}

void UserEventDispatcher::FireChestPackUpdated(std::int32_t packID)
{
    ChestPackUpdated(packID);
}

void UserEventDispatcher::FireGenericChestUpdated(std::int32_t typeID)
{
    GenericChestUpdated(typeID);
}

void UserEventDispatcher::FireGenericChestOpened(std::int32_t typeID, std::int32_t amount)
{
    GenericChestOpened(typeID, amount);
}

// The list comes in by const reference and belongs to the caller, so a listener that needs it
// after the event should take a copy.
void UserEventDispatcher::FireOpenedChests(ChestTypeDef& def, std::int32_t count, const ChestLootList& loot)
{
    OpenedChests(def, count, loot);
}

void UserEventDispatcher::FireChestsPurchased(ChestTypeDef& def, std::int32_t count)
{
    ChestsPurchased(def, count);
}

void UserEventDispatcher::FireSilverChestsFound(std::int32_t amount)
{
    SilverChestsFound(amount);
}

void UserEventDispatcher::FireGoldChestsFound(std::int32_t amount)
{
    GoldChestsFound(amount);
}

void UserEventDispatcher::FireLootEnchantedForTutorial(LootDef& loot)
{
    LootEnchantedForTutorial(loot);
}

void UserEventDispatcher::FireShinyLootShown(LootDef& loot)
{
    ShinyLootShown(loot);
}

void UserEventDispatcher::FireLootGainedForTutorial(LootDef& loot)
{
    LootGainedForTutorial(loot);
}

void UserEventDispatcher::FireLootBlacksmithLeveled(LootDef& loot)
{
    LootBlacksmithLeveled(loot);
}

void UserEventDispatcher::FireLootGildChanged(LootDef& loot)
{
    LootGildChanged(loot);
}

void UserEventDispatcher::FireShinyLootDisenchanted(LootDef& loot)
{
    ShinyLootDisenchanted(loot);
}

void UserEventDispatcher::FireLootEquipped(LootDef& loot)
{
    LootEquipped(loot);
}

void UserEventDispatcher::FireLootChanged(LootDef& loot)
{
    LootChanged(loot);
}

void UserEventDispatcher::FireLootAdded(const ChestLootList& loot)
{
    LootAdded(loot);
}

void UserEventDispatcher::FireLootEnchantValueReached(double enchant)
{
    LootEnchantValueReached(enchant);
}

void UserEventDispatcher::FireLootRarityGained(Rarity rarity, std::int32_t count)
{
    LootRarityGained(rarity, count);
}

// Here loot is a pointer, unlike in the events above that take a LootDef by reference. It is not
// tested, so listeners must check it.
void UserEventDispatcher::FireHeroLootGained(std::int32_t heroID, LootDef* loot, bool anyNewItems)
{
    HeroLootGained(heroID, loot, anyNewItems);
}

void UserEventDispatcher::FireLegendaryCurrencyChanged()
{
    LegendaryCurrencyChanged();
}

void UserEventDispatcher::FireBuffInventoryUpdated()
{
    BuffInventoryUpdated();
}

void UserEventDispatcher::FireBuffInventoryChanged(BuffDef& def, std::int32_t change)
{
    BuffInventoryChanged(def, change);
}

void UserEventDispatcher::FireInventoryBuffGained(BuffDef& def)
{
    InventoryBuffGained(def);
}

void UserEventDispatcher::FireBuffInventoryShown()
{
    BuffInventoryShown();
}

void UserEventDispatcher::FireBuffCooldown()
{
    BuffCooldown();
}

// Activation and deactivation wait for an active game, but FireBuffCooldownIncreased does not. A
// listener can therefore hear of a longer cooldown for a buff whose activation was never announced
// to it.
void UserEventDispatcher::FireBuffActivated(QuellaneGameInstance& party, BuffDef& def)
{
    if (GameActive)
        BuffActivated(party, def);
}

void UserEventDispatcher::FireBuffDeactivated(QuellaneGameInstance& party, BuffDef& def)
{
    if (GameActive)
        BuffDeactivated(party, def);
}

void UserEventDispatcher::FireBuffCooldownIncreased(QuellaneGameInstance& party, BuffDef& def)
{
    BuffCooldownIncreased(party, def);
}

void UserEventDispatcher::FireRedRubiesChanged()
{
    RedRubiesChanged();
}

void UserEventDispatcher::FireRedRubiesFound(std::int32_t amount)
{
    RedRubiesFound(amount);
}

void UserEventDispatcher::FireGemsSpent(std::int32_t amount)
{
    GemsSpent(amount);
}

void UserEventDispatcher::FireCorruptedGemsChanged()
{
    CorruptedGemsChanged();
}

// Does not raise EventDisplayTokensChanged as well; a caller that alters both amounts has to fire
// both events.
void UserEventDispatcher::FireEventTokensChanged(std::int32_t change)
{
    EventTokensChanged(change);
}

void UserEventDispatcher::FireEventDisplayTokensChanged(std::int32_t change)
{
    EventDisplayTokensChanged(change);
}

void UserEventDispatcher::FireEventEnded()
{
    EventEnded();
}

void UserEventDispatcher::FireSpendEventTokens(SpecialEventTokenInfo& tokens, std::int32_t count)
{
    SpendEventTokens(tokens, count);
}

void UserEventDispatcher::FirePremiumItemPurchased(PremiumItemDef& item)
{
    PremiumItemPurchased(item);
}

void UserEventDispatcher::FirePatronChanged(std::int32_t patronID)
{
    PatronChanged(patronID);
}

void UserEventDispatcher::FirePatronPerkChanged(std::int32_t perkID)
{
    PatronPerkChanged(perkID);
}

void UserEventDispatcher::FirePatronInfluenceChanged(std::int32_t patronID, double change)
{
    PatronInfluenceChanged(patronID, change);
}

void UserEventDispatcher::FirePatronCurrencyChanged(std::int32_t patronID, double change)
{
    PatronCurrencyChanged(patronID, change);
}

void UserEventDispatcher::FirePatronShopItemPurchased(std::int32_t patronID, std::int32_t itemID)
{
    PatronShopItemPurchased(patronID, itemID);
}

// Changes during the first load are dropped, so a listener that keeps a total must begin with the
// stat's current value. Beginning at 40 and hearing 5 gives 45; beginning at 0 would give 5.
void UserEventDispatcher::FireStatChanged(Symbol stat, Quad change)
{
    if (GameActive)
        StatChanged(stat, change);
}

void UserEventDispatcher::FireAchievementUnlocked(AchievementDef& def)
{
    if (GameActive)
        AchievementUnlocked(def);
}

void UserEventDispatcher::FireAchievementUpdated(AchievementDef& def, Quad value)
{
    if (GameActive)
        AchievementUpdated(def, value);
}

// Unlike the two achievement events above, the challenge events are not held back and also go out
// during loading.
void UserEventDispatcher::FireChallengeChanged(ChallengeDef& challenge)
{
    ChallengeChanged(challenge);
}

void UserEventDispatcher::FireChallengeCompleted(ChallengeDef& challenge)
{
    ChallengeCompleted(challenge);
}

void UserEventDispatcher::FireChallengeSetsReloaded()
{
    ChallengeSetsReloaded();
}

void UserEventDispatcher::FireTrackedGoalAdded(TrackedGoal& goal)
{
    TrackedGoalAdded(goal);
}

void UserEventDispatcher::FireTrackedGoalRemoved(TrackedGoal& goal)
{
    TrackedGoalRemoved(goal);
}

// A batch is announced by its kind, without the goals, and TrackedGoalAdded is not raised for them
// here. A listener that follows single goals has to handle this event too and read the goals anew.
void UserEventDispatcher::FireTrackedGoalsBatchAdded(TrackedGoalKind kind)
{
    TrackedGoalsBatchAdded(kind);
}

void UserEventDispatcher::FireTrackedGoalsBatchRemoved(TrackedGoalKind kind)
{
    TrackedGoalsBatchRemoved(kind);
}

// The one familiar event here that waits for an active game; purchases, unlocks and skins go out
// at any time.
void UserEventDispatcher::FireFamiliarAssignmentChanged(FamiliarDef& def)
{
    if (GameActive)
        FamiliarAssignmentChanged(def);
}

void UserEventDispatcher::FireFamiliarPurchased(FamiliarDef& def)
{
    FamiliarPurchased(def);
}

void UserEventDispatcher::FireFamiliarUnlocked(FamiliarDef& def)
{
    FamiliarUnlocked(def);
}

void UserEventDispatcher::FireFamiliarSkinChanged(FamiliarDef& def)
{
    FamiliarSkinChanged(def);
}

void UserEventDispatcher::FireFamiliarSkinUnlocked(FamiliarSkinDef& def)
{
    FamiliarSkinUnlocked(def);
}

void UserEventDispatcher::FireClickSkinUnlocked(ClickSkinDef& def)
{
    ClickSkinUnlocked(def);
}

void UserEventDispatcher::FireClickSkinAssigned(ClickSkinDef& def)
{
    ClickSkinAssigned(def);
}

// Does not say which upgrade was bought, so a listener has to read the upgrades again. It waits
// for an active game, while FireResetUpgradesReset does not.
void UserEventDispatcher::FireResetUpgradePurchased()
{
    if (GameActive)
        ResetUpgradePurchased();
}

void UserEventDispatcher::FireResetUpgradesReset(std::int32_t resetCurrencyID)
{
    ResetUpgradesReset(resetCurrencyID);
}

// Nothing is converted here. A caller that turns 100 of one currency into 5 of another must work
// out the 5 itself and pass both amounts.
void UserEventDispatcher::FireResetCurrencyConverted(std::int32_t fromID, std::int32_t toID, Quad paid, Quad received)
{
    ResetCurrencyConverted(fromID, toID, paid, received);
}

void UserEventDispatcher::FireTimeGateOpened()
{
    TimeGateOpened();
}

void UserEventDispatcher::FireTikkorCoreSwapped(std::int32_t coreID)
{
    TikkorCoreSwapped(coreID);
}

void UserEventDispatcher::FireTikkorCorePurchased(std::int32_t coreID)
{
    TikkorCorePurchased(coreID);
}

void UserEventDispatcher::FireTikkorCoreCheckedOn(std::int32_t coreID)
{
    TikkorCoreCheckedOn(coreID);
}

void UserEventDispatcher::FireTikkorCoreRecalculated(std::int32_t coreID)
{
    TikkorCoreRecalculated(coreID);
}

void UserEventDispatcher::FireTikkorCoreExpGained(std::int32_t coreID, float amount)
{
    TikkorCoreExpGained(coreID, amount);
}

void UserEventDispatcher::FireTikkorChestOpened()
{
    TikkorChestOpened();
}

void UserEventDispatcher::FireTikkorTargetAreaChanged(std::int32_t area)
{
    TikkorTargetAreaChanged(area);
}

void UserEventDispatcher::FireTikkorTaskEnabledChanged(TikkorAutoTask task, bool on)
{
    TikkorTaskEnabledChanged(task, on);
}

// Raises TikkorTargetAreaLimitChanged, not TikkorTargetAreaChanged. This event names the party and
// both values, the other one just the area.
void UserEventDispatcher::FireTikkorTargetAreaInputChanged(std::int32_t partyID, std::int32_t from, std::int32_t to)
{
    TikkorTargetAreaLimitChanged(partyID, from, to);
}

// Raises BazzoonComponentsGained. The three numbers share one type, so the compiler does not
// notice if two are swapped; callers and listeners must keep to this order.
void UserEventDispatcher::FireBazzoonComponentsChanged(
    std::int32_t gained, std::int32_t total, std::int32_t thisAdventure)
{
    BazzoonComponentsGained(gained, total, thisAdventure);
}

void UserEventDispatcher::FireSeasonCurrencyChanged(std::int32_t seasonID, std::int32_t amount)
{
    SeasonCurrencyChanged(seasonID, amount);
}

void UserEventDispatcher::FireSeasonBonusTokensChanged(std::int32_t seasonID, std::int32_t amount)
{
    SeasonBonusTokensChanged(seasonID, amount);
}

void UserEventDispatcher::FireSeasonFavorChanged(std::int32_t seasonID, double amount)
{
    SeasonFavorChanged(seasonID, amount);
}

// Level, XP and progress are separate events, and none of them fires another here. A caller whose
// XP gain also raises the level has to fire each one that applies.
void UserEventDispatcher::FireSeasonLevelChanged(std::int32_t seasonID, std::int32_t level)
{
    SeasonLevelChanged(seasonID, level);
}

void UserEventDispatcher::FireSeasonLevelXPChanged(std::int32_t seasonID, std::int32_t xp)
{
    SeasonLevelXPChanged(seasonID, xp);
}

void UserEventDispatcher::FireSeasonLevelProgressChanged(std::int32_t seasonID, float progress)
{
    SeasonLevelProgressChanged(seasonID, progress);
}

void UserEventDispatcher::FireSeasonPassEnabled(std::int32_t seasonID)
{
    SeasonPassEnabled(seasonID);
}

void UserEventDispatcher::FireSeasonHighestRewardTierSeenChanged(std::int32_t seasonID, std::int32_t tier)
{
    SeasonHighestRewardTierSeenChanged(seasonID, tier);
}

void UserEventDispatcher::FireAvailableSeasonChallengesUpdated()
{
    AvailableSeasonChallengesUpdated();
}

void UserEventDispatcher::FireSeasonRewardPurchased(std::int32_t rewardID)
{
    SeasonRewardPurchased(rewardID);
}

void UserEventDispatcher::FireSeasonRewardTierUnlocked(std::int32_t tierID)
{
    SeasonRewardTierUnlocked(tierID);
}

// Raises SeasonBoostPremiumItemPurchased, which carries neither season nor item, so listeners must
// find those out themselves.
void UserEventDispatcher::FireSeasonUnlockTierPremiumItemPurchased()
{
    SeasonBoostPremiumItemPurchased();
}

void UserEventDispatcher::FireTrialsRewardClaimed(TrialsCampaignDef& campaign)
{
    TrialsRewardClaimed(campaign);
}

void UserEventDispatcher::FireStreamDataRefreshed()
{
    StreamDataRefreshed();
}

void UserEventDispatcher::FireStreamShopItemPurchased(StreamShopItemDef& item)
{
    StreamShopItemPurchased(item);
}

// Finds the event by name in a table instead of using a member of its own. A name that is not in
// the table is ignored without a message. Mind the order: party comes first here but last in the
// event, so a call with party, gold and 3 arrives as gold, 3, party.
void UserEventDispatcher::FireSimpleEvent(QuellaneGameInstance& party, Symbol name, Quad amount)
{
    if (const auto* const event = simpleEvents.Find(name))
        (*event)(name, amount, party);
}

}
