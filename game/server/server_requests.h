/*
 * Declares the shared object through which the game calls its server. Callers pass plain values
 * and usually a callback, which is given the answer as JSON. The calls are put together with
 * ServerCall, whose Send lets ParseAndCallBack of this object handle a finished request before the
 * answer goes on to the callback. A callback can be given nothing when no answer came, so it has
 * to test for that before it relies on fields. The private members serve the reports: they
 * remember what was told, so that a repeated fault doesn't flood the server.
 */
#pragma once

#include "base/singleton.h"
#include "engine/network/server_requests_base.h"
#include "game/app/forward.h"
#include "game/defs/forward.h"
#include "game/names.h"
#include "game/user/forward.h"

namespace game
{

// Every call to the server. `done` may be {}; waiting texts, retries and error boxes are the call's own business. What
// isn't asked for `byPlayer` doesn't keep him from playing on, and no box tells that it has failed.
//
// Its sources are split by subject: server_requests.cpp (what all calls share), _account, _heroes (with blessings and
// patrons), _parties (with their adventures), _items (chests, shop), _events (with time gates, trials and seasons),
// _news (with journal, streams and friends), _automation, _developers and _others (calls that nothing in the game makes
// at present).
class ServerRequests : public engine::ServerRequestsBase, public base::Singleton<ServerRequests>
{
public:
    // False and unsent if told within 120 s.
    bool ReportException(std::string_view type, std::string_view message, engine::RequestResponse done);
    // Each different combination of the three values is passed on once, up to 10 combinations, and
    // reaches ReportException with the type "attack_bug". The expected ID comes before the used
    // one.
    void SendBrokenAttackInstanceInfo(std::string_view hero, std::int32_t expectedAttackID, std::int32_t usedAttackID);
    // Takes no callback, so the caller isn't told whether the event has arrived.
    void RecordEvent(const Json& event);
    // Many neighbouring parameters are plain numbers of one type. Swapped arguments compile and
    // would only show in the reported figures.
    void ReportShopAnalytics(std::int32_t gameVersion, std::int32_t console, std::int32_t shopVersion,
        std::string_view source, std::int32_t visit, std::int32_t secondsOpen, std::int32_t categoriesViewed,
        std::int32_t itemsViewed, std::string_view itemType, std::int32_t itemID, engine::RequestResponse done);

    // --- Log-in, account

    void GetUserDetailsFromPlatformIDCall(engine::RequestResponse done);
    void InitializeMobileSessionCall(engine::RequestResponse done);
    // The key has 64 bits, unlike the party IDs around it. Keeping it in a std::int32_t on the way
    // here would cut off its upper half.
    void GetUserDetailsCall(engine::RequestResponse done, std::int64_t instanceKey);
    // The callback comes before the party here, as in some other calls, while the larger part of a
    // purchase's arguments comes before its callback.
    void GetUserGameInstanceDetailsCall(engine::RequestResponse done, std::int32_t partyID);
    // Always calls back, also after maintenance. Returns the call, which can show its box later.
    engine::JSONRequestBase& SaveUserDetailsCall(
        std::string_view json, std::string_view checksum, engine::RequestResponse done, bool showBlocker);
    // Three views of one type in a row: ID, name, ticket. The compiler can't notice a wrong order.
    void AuthenticateSteamUser(
        std::string_view steamID, std::string_view name, std::string_view ticket, engine::RequestResponse done);
    // The flag stands after the callback, so it is easily overlooked at the call. It has no
    // default, and the caller has to decide.
    void AuthenticateSwitchUser(std::string_view token, engine::RequestResponse done, bool createNew);
    void LoginBrwGames(std::string_view email, std::string_view password, engine::RequestResponse done);
    void GetBrwClientDetails(engine::RequestResponse done);
    void GetBrwUserDetails(engine::RequestResponse done);
    void GetLinkCode(bool createIfNotFound, engine::RequestResponse done);
    void ValidateLinkCode(std::string_view code, engine::RequestResponse done);
    void LinkAccount(std::string_view code, engine::RequestResponse done);
    void ResetExternalIDLookup(engine::RequestResponse done);
    void AccountTransferIn(std::string_view code, engine::RequestResponse done); // "okay", "fail_message"
    void SubmitTermsOfServiceAccept(bool accepted, engine::RequestResponse done);

    // --- Parties, adventures

    // 0 or less for all.
    void GetCampaignDetails(
        std::int32_t partyID, engine::RequestResponse done, std::int32_t campaignID, bool byPlayer = true);
    // The overloads differ in how many numbers stand before the callback: four choose this one,
    // with patron and tier, three choose the one for a time gate's objective.
    void SetCurrentObjective(std::int32_t partyID, std::int32_t adventureID, std::int32_t patronID,
        std::int32_t patronTier, engine::RequestResponse done);
    // Left out, `patronAfterwards` is empty, which the call can tell apart from an explicit 0.
    void SetCurrentObjective(std::int32_t partyID, std::int32_t adventureID, std::int32_t timeGateObjective,
        engine::RequestResponse done, std::optional<std::int32_t> patronAfterwards = {});
    // Asked for until it is answered; always calls back.
    void SoftReset(std::int32_t partyID, std::int32_t resetNumber, engine::RequestResponse done, bool abandon,
        bool bonusAdWatched, bool manualReset, bool bgReset);
    void SetResetDetailsSeen(engine::RequestResponse done);
    void SaveInstanceName(std::int32_t partyID, std::string_view name, engine::RequestResponse done);
    void AdminCreateUserGameInstance(engine::RequestResponse done, std::int32_t partyID);
    void GetUnseenOfflineProgress(std::int32_t partyID, engine::RequestResponse done);
    // The order is party, progress, event tokens. All three are IDs of the same type.
    void SetSeenOfflineProgress(
        std::int32_t partyID, std::int32_t progressID, std::int32_t eventTokensID, engine::RequestResponse done);
    void ReportOfflineSkipAfterClose(engine::RequestResponse done);
    // Without a default for `byPlayer`, the caller has to say whether the player is waiting.
    // GetCampaignDetails and TrialsRefreshData assume that he is.
    void GetAllSaveFormations(engine::RequestResponse done, bool byPlayer);
    void SaveFormation(engine::RequestResponse done, const FormationSaveV2Def&, bool overwrite);
    void DeleteFormation(engine::RequestResponse done, std::int32_t saveID);

    // --- Chests, shop, items

    void OpenGenericChest(Quad goldPerSecond, std::int32_t typeID, std::int32_t partyID,
        std::optional<std::int32_t> packID, engine::RequestResponse done, std::int32_t currentChestCount,
        std::int32_t count);
    // The chest's type comes before the number of chests. Swapped, 3 chests of type 40 would
    // become 40 chests of type 3.
    void BuySoftCurrencyChest(std::int32_t typeID, std::int32_t count, engine::RequestResponse done);
    // Use UserShopHandler.
    void GetShop(engine::RequestResponse done, std::string_view category, std::string_view itemKey,
        std::optional<float> messageDelay);
    void CacheShop3(engine::RequestResponse done, const Json& entries);
    void BuyFamiliar(std::int32_t id, engine::RequestResponse done);
    void BuyHeroSkin(std::int32_t id, engine::RequestResponse done);
    // "click_skin", "familiar_skin", "hero".
    void BuyGemItem(std::string_view itemType, std::int32_t id, engine::RequestResponse done);
    void PurchaseFreePremiumItem(std::int32_t id, engine::RequestResponse done);
    void ClaimFreeItem(std::int32_t id, engine::RequestResponse done);
    void ClaimPremiumBonus(std::int32_t premiumItemID, engine::RequestResponse done);
    // ServerCall::ForPrice takes the price of the whole purchase, not of one piece: 5 pieces shown
    // at 20 each make 100. With 0 or less it sends no price.
    void PurchaseCorruptedGemItem(std::int32_t id, std::int32_t count, double price, engine::RequestResponse done);
    void SetCreditedDLCSeen(std::int32_t premiumItemID, engine::RequestResponse done);
    // In a paying call, SentCall::Answered looks for a parameter named "code". With it, a denial
    // isn't taken as a sign that the account differs from what the game knows.
    void RedeemCode(std::string_view code, engine::RequestResponse done);
    void ClaimAutoCreditCoupons(engine::RequestResponse done);
    // "buffs_remaining", "actions".
    void UseServerBuff(std::int32_t buffID, std::int32_t heroID, std::int32_t slotID, std::int32_t numUses,
        engine::RequestResponse done);
    // A count without a hero or slot, unlike UseServerBuff. `byPlayer` comes last, after the
    // callback.
    void UseAllInstanceBuff(std::int32_t buffID, std::int32_t count, engine::RequestResponse done, bool byPlayer);
    void GetLegendaryDetails(engine::RequestResponse done);
    // This and the two calls below have the same parameters, hero first and then slot, so a wrong
    // choice among the three compiles just as well.
    void CraftLegendaryItem(std::int32_t heroID, std::int32_t slotID, engine::RequestResponse done);
    void UpgradeLegendaryItem(std::int32_t heroID, std::int32_t slotID, engine::RequestResponse done);
    void ChangeLegendaryItem(std::int32_t heroID, std::int32_t slotID, engine::RequestResponse done);

    // --- Heroes, blessings, patrons

    void MoveValdrunInstance(
        std::span<const std::int32_t> heroIDs, std::int32_t newPartyID, engine::RequestResponse done);
    void RefreshRedistribute(engine::RequestResponse done);
    // The hero comes first and `redistributeID` second. Both are plain numbers.
    void RedistributeHero(std::int32_t heroID, std::int32_t redistributeID, engine::RequestResponse done);
    void PurchaseFeat(std::int32_t id, double price, engine::RequestResponse done);
    // The spans only view the caller's arrays, which have to live at least until the call returns.
    // IDs have 32 bits and numbers 64, so the compiler rejects swapped spans.
    void PurchaseResetUpgrades(std::span<const std::int32_t> ids, std::span<const std::int64_t> numbers, double price,
        engine::RequestResponse done); // the server books no number twice
    // Takes the bare ID. An overload among the other calls takes the currency's definition
    // instead.
    void ResetResetUpgrade(std::int32_t resetCurrencyID, engine::RequestResponse done);
    // The direction lies in the order alone: first the currency that is given up, then the one
    // that is gained.
    void ConvertResetCurrency(std::int32_t fromID, std::int32_t toID, engine::RequestResponse done);
    void GetPatronDetails(engine::RequestResponse done);
    // The cost in gems is a double, as prices are in the other purchases of this group.
    void UnlockPatron(std::int32_t id, double gems, engine::RequestResponse done);
    // Has the same shape as PurchaseResetUpgrades. A purchase made again after a lost answer has
    // to carry the same numbers, or the server can't recognise it.
    void PurchasePatronPerks(std::span<const std::int32_t> ids, std::span<const std::int64_t> numbers, double price,
        engine::RequestResponse done); // the server books no number twice
    void ResetPatronPerks(std::int32_t patronID, engine::RequestResponse done);
    // Count and price follow the callback here, while PurchaseCorruptedGemItem has them before it.
    void PurchasePatronShopItem(
        std::int32_t patronID, std::int32_t itemID, engine::RequestResponse done, std::int32_t count, double price);

    // --- Automation

    void SaveTikkor(std::int32_t coreID, const std::vector<std::vector<std::int32_t>>& grid, std::int32_t partyID,
        const Dictionary<std::int32_t, std::int32_t>& formationSaves, std::int32_t targetArea,
        const Dictionary<std::int32_t, std::int32_t>& buffs, std::int64_t checkinTime, const Json& properties,
        engine::RequestResponse done);
    void CreateTikkorLayoutSave(const TikkorLayoutSaveDef& layout, engine::RequestResponse done);
    // Both arguments have the same type, so a swap compiles: the layout comes first, the target
    // second.
    void UpdateTikkorLayoutSave(
        const TikkorLayoutSaveDef& layout, const TikkorLayoutSaveDef& target, engine::RequestResponse done);
    void DeleteTikkorLayoutSave(const TikkorLayoutSaveDef& target, engine::RequestResponse done);
    void GetTikkorLayoutSaves(std::int32_t coreID, engine::RequestResponse done);
    // The arguments aren't in pairs: both cores come first, then both parties. For core 1 with
    // party 5 and core 2 with party 6, pass 1, 2, 5, 6.
    void AssignTikkorCores(
        std::int32_t core1, std::int32_t core2, std::int32_t party1, std::int32_t party2, engine::RequestResponse done);
    // The price is a whole number of 32 bits here, where other purchases take a double. A fraction
    // would be cut off.
    void PurchaseTikkorCore(std::int32_t coreID, std::int32_t price, engine::RequestResponse done);
    // The expected yield stands before the amount. Both are counts, so a swap isn't noticed by the
    // compiler.
    void ConsumeTikkorPiece(
        std::int32_t pieceID, std::int32_t expectedYield, std::int32_t amount, engine::RequestResponse done);
    // "okay" (components left), "upgrade_id".
    void UpgradeTikkorPiece(std::int32_t pieceID, std::int32_t takeComponents, engine::RequestResponse done);

    // --- Time gates, trials, seasons, events

    void GetTimeGateDetails(engine::RequestResponse done);
    void CloseTimeGate(engine::RequestResponse done);
    void ActivateTimeGatesEarly(engine::RequestResponse done);
    void OpenTimeGate(std::int32_t heroID, engine::RequestResponse done);
    // By default the call counts as the player's own. What refreshes in the background has to pass
    // false, or the player may be kept waiting for it.
    void TrialsRefreshData(engine::RequestResponse done, bool byPlayer = true);
    void TrialsSetUsername(engine::RequestResponse done);
    void TrialsRefreshUsername(engine::RequestResponse done);
    // Numbers and flags convert into each other silently, so the order needs care: difficulty,
    // privacy, choice of cost, price, automatic start.
    void TrialsOpenCampaign(std::int32_t difficultyID, bool isPrivate, std::int32_t costChoice, double price,
        bool autoStart, engine::RequestResponse done);
    // The key is text and the index a number. TrialsKickPlayer takes such an index alone.
    void TrialsJoinCampaign(std::string_view joinKey, std::int32_t playerIndex, engine::RequestResponse done);
    // The role stands before the hero. The choice of cost and the price follow in the same order
    // as in TrialsOpenCampaign.
    void TrialsPickRoleHero(
        std::int32_t roleID, std::int32_t heroID, std::int32_t costChoice, double price, engine::RequestResponse done);
    void TrialsKickPlayer(std::int32_t playerIndex, engine::RequestResponse done);
    void TrialsActivateBuff(std::int32_t buffID, std::int32_t count, engine::RequestResponse done);
    void TrialsStartCampaign(std::int32_t campaignID, engine::RequestResponse done);
    void TrialsClaimRewards(std::int32_t campaignID, engine::RequestResponse done);
    void TrialsSetLastSendingStoneSeen(std::int32_t id, engine::RequestResponse done);
    void GetSeasonDetails(engine::RequestResponse done, bool byPlayer);
    void PurchaseSeasonReward(std::int32_t id, engine::RequestResponse done);
    // Takes several IDs as a view, where the call above takes one. The array belongs to the
    // caller.
    void PurchaseSeasonRewards(std::span<const std::int32_t> ids, engine::RequestResponse done);
    // The season comes first, then the number of tokens.
    void RedeemBonusSeasonTokens(std::int32_t seasonID, std::int32_t count, engine::RequestResponse done);
    void ReplaceSeasonDaily(std::int32_t slotID, engine::RequestResponse done);
    void GetChallengeSetDetails(engine::RequestResponse done);
    void UnlockEventYear(std::int32_t eventID, std::int32_t year, engine::RequestResponse done); // years from 1

    // --- News, journal, streams, friends

    void GetPlayHistory(
        std::int32_t page, engine::RequestResponse done, std::span<const std::int32_t> types, bool blocking);
    void GetUserCompletionData(std::int32_t detailLevel, engine::RequestResponse done);
    void ClaimGuideQuest(std::int32_t id, engine::RequestResponse done); // -1 for all
    void ClaimAllCollectionQuestRewards(engine::RequestResponse done);
    void GetAdditionalCinematics(const AdventureDef&, engine::RequestResponse done);
    void GetDynamicDialog(std::string_view name, engine::RequestResponse done);
    void SetLastChangelogSeen(std::int32_t id, engine::RequestResponse done);
    void SubmitNewsletterEmail(std::string_view email, engine::RequestResponse done);
    void UnsubscribeNewsletterEmail(engine::RequestResponse done); // use UserData
    void NewsletterDialogShown(engine::RequestResponse done);
    void RateUsDialogShown(engine::RequestResponse done);
    void GetReferralStatus(engine::RequestResponse done);
    // The address comes before the name, and both are views of text, so a swap compiles.
    void SendReferral(
        std::int32_t rewardID, std::string_view email, std::string_view name, engine::RequestResponse done);
    // Two numbers choose the reward: the referral, and an index within it.
    void ClaimReferralRewards(std::int32_t referralID, std::int32_t rewardIndex, engine::RequestResponse done);
    void ClaimTwitchBenefits(engine::RequestResponse done); // "loot_details"
    void GetTwitchDetails(engine::RequestResponse done);
    void UnlinkTwitchAccount(engine::RequestResponse done);
    void ToggleDropsStream(bool on, engine::RequestResponse done);
    void RefreshStreamData(engine::RequestResponse done);
    // Week, day and vote are separate numbers in this order. StreamClaimReward uses the same first
    // two.
    void CastStreamVote(std::int32_t week, std::int32_t day, std::int32_t voteIndex, engine::RequestResponse done);
    void StreamClaimReward(std::int32_t week, std::int32_t day, engine::RequestResponse done);
    void StreamBuyVoteRewardReward(
        std::int32_t shopItemID, double price, engine::RequestResponse done); // "fail_message"
    void GetVideo(std::string_view pageURL, engine::RequestResponse done); // "okay", "video_url"

    // --- Developers

    void AlphaChests(engine::RequestResponse done);
    // Takes finished JSON by reference to const, so the caller's data stays as it is.
    void SendInstrumentationData(const Json& data, engine::RequestResponse done);
    void ReportFamiliarDebug(std::string_view log, engine::RequestResponse done);
    void QA_UpdateHeroPortraitInfo(const HeroDef&, engine::RequestResponse done);
    void ChatServerStatus(std::string_view address, engine::RequestResponse done);

    // --- Others that the server knows

    void GetKartridgeUserDetailsCall(
        std::string_view platformUserID, std::string_view name, engine::RequestResponse done);
    void UnlinkPS4User(engine::RequestResponse done);
    // These user IDs have 64 bits, while the game's own have 32. They aren't interchangeable.
    void GetKongDetails(std::int64_t kongUserID, std::string_view kongAuthToken, engine::RequestResponse done);
    void GetKongAccountForMobile(std::int64_t kongUserID, std::string_view gameAuthToken, engine::RequestResponse done);
    // Two identities in one call: the 32-bit `userID` with its hash, then the 64-bit `kongUserID`
    // with the token. The flag gives the direction of the link.
    void LinkKongAccountForMobile(std::int32_t userID, std::string_view hash, std::int64_t kongUserID,
        std::string_view gameAuthToken, bool linkingMobileToKong, engine::RequestResponse done);
    void CheckBossCompleteChest(std::int32_t level, engine::RequestResponse done);
    void ClaimCompensationChests(engine::RequestResponse done);
    // One ID without number or price. PurchaseResetUpgrades takes lists of IDs and numbers, and
    // the price.
    void PurchaseResetUpgrade(std::int32_t id, engine::RequestResponse done);
    // Overloads the call that takes a currency's ID. The type of the first argument decides
    // between them.
    void ResetResetUpgrade(const ResetCurrencyDef& currency, engine::RequestResponse done);
    void PurchasePatronPerk(std::int32_t id, engine::RequestResponse done);
    void SetLastNewsSeen(std::int32_t id, engine::RequestResponse done);
    void TriggerChatAnnouncement(std::int32_t id, engine::RequestResponse done);
    void GetNewDailyQuests(engine::RequestResponse done);
    void CompleteDailyQuests(std::int32_t id, std::string_view checksum, engine::RequestResponse done);
    void StartMission(std::int32_t id, std::span<const std::int32_t> heroIDs, engine::RequestResponse done);
    void CompleteMission(std::int32_t id, engine::RequestResponse done);
    void GetMissionsUpdate(engine::RequestResponse done);
    void BuyTalentLevel(std::int32_t id, std::int32_t level, engine::RequestResponse done);
    void RespecTalents(engine::RequestResponse done);
    void AdminAddChests(engine::RequestResponse done);
    void AdminAddIdols(engine::RequestResponse done);
    void AuthenticateSonyUser(
        std::string_view code, std::string_view issuerID, engine::RequestResponse done, bool createNew);
    // The party isn't const, so the call is free to change it. There is no callback, and the
    // caller isn't told how it ended.
    void ReportAnalytics(QuellaneGameInstance& party, std::string_view type, std::string_view data);

    // --- For the calls

    void TimeoutErrorCallback(); // a box, unless one about the connection is open

private:
    // What is remembered of one exception's text. `sent` is empty until a report goes out, and
    // empty again when a report with a callback got no answer.
    struct Reported {
        // Unsigned, and so is the difference to the present second. If the clock is set back from
        // 110 to 100, the difference wraps to 4294967286, and the report is sent rather than held
        // back.
        std::optional<std::uint32_t> sent; // second of the last report
        // Raised before the time is checked, so the first report has 1 and goes out without a
        // "Repeated" line.
        std::int32_t count = 0; // also those that weren't sent
    };
    // Private here, yet it overrides a function of the base, whose code can still call it.
    void SendInstanceExpiredMessage() override;

    // An entry outlives its 120 seconds, because the count goes on when the same text is reported
    // later.
    Dictionary<std::string, Reported> exceptions; // by digest
    // Holds at most 10 texts. It is asked before ReportException, so a repeat doesn't even raise
    // the count there.
    Set<std::string> brokenAttackInfo;
};

}
