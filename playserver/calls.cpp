/*
 * Joins the calls of all subjects into one table and finds a call in it by the name that a client
 * sends. Each subject has an array of rows with a name, a handler and the caller it needs; a row
 * without a third entry gets Needs::Player. Table() strings the arrays together on first use,
 * FindCall searches the result and AllCalls shows it whole. An array has no effect until it stands
 * in the list inside Table().
 */
#include "playserver/calls.h"

#include "base/text.h"

namespace playserver
{

// Handler is a function type, so this declares the function Json Noted(Visit&), not a variable;
// the other Handler lines do the same for several at once. It stands ahead of the groups because
// both saves and rest have rows for it.
Handler Noted; // rest.cpp

// calls/start.cpp: from the first question to the running game, and other ways to sign in
Handler GetPlayServerForDefinitions, GetDefinitions, GetUserDetailsFromPlatformId, InitializeMobileSession,
    GetUserDetails, GetUserGameInstance, GetLinkCode, ValidateLinkCode, LinkAccount, ResetExternalIdLookup,
    AccountTransferIn, LoginBrwGamesUser, GetBrwClientDetails, OtherSignIn;
// The needs follow how far a client has come. Somebody who asks for the server or the definitions
// has no account yet, the search by platform id takes the server's token, and the next two take
// the account's key. From getusergameinstance on, a row without a need asks for the game that
// plays the account now. The sign-in names that share OtherSignIn are open to anybody, because
// their callers have no key to show either.
constexpr Call start[] = {
    {"getPlayServerForDefinitions", GetPlayServerForDefinitions, Needs::Nobody},
    {"getDefinitions", GetDefinitions, Needs::Nobody},
    {"getuserdetailsfromplatformid", GetUserDetailsFromPlatformId, Needs::Token},
    {"initializemobilesession", InitializeMobileSession, Needs::Account},
    {"getuserdetails", GetUserDetails, Needs::Account},
    {"getusergameinstance", GetUserGameInstance},
    {"authenticatesteamuser", OtherSignIn, Needs::Nobody},
    {"authenticatesonyuser", OtherSignIn, Needs::Nobody},
    {"authenticateswitchuser", OtherSignIn, Needs::Nobody},
    {"getkartridgeuserdetails", OtherSignIn, Needs::Nobody},
    {"unlinkps4user", OtherSignIn, Needs::Nobody},
    {"loginbrwgamesuser", LoginBrwGamesUser, Needs::Nobody}, // checks the token itself
    {"getbrwclientdetails", GetBrwClientDetails, Needs::Nobody},
    {"getbrwuserdetails", OtherSignIn, Needs::Nobody},
    {"getkongdetails", OtherSignIn, Needs::Nobody},
    {"getkongaccountformobile", OtherSignIn, Needs::Nobody},
    {"linkkongaccountformobile", OtherSignIn, Needs::Nobody},
    {"getlinkcode", GetLinkCode},
    {"validatelinkcode", ValidateLinkCode},
    {"linkaccount", LinkAccount},
    {"resetexternalidlookup", ResetExternalIdLookup},
    {"accounttransferin", AccountTransferIn},
};

// calls/saves.cpp: what the game has done by itself
Handler SaveUserDetails, GetUnseenOfflineProgress, SetSeenOfflineProgress;
// These rows leave the need at Needs::Player, so progress is taken from the game that plays the
// account now, not from just any caller who knows the account's key.
constexpr Call saves[] = {
    {"saveuserdetails", SaveUserDetails},
    {"getunseenofflineprogress", GetUnseenOfflineProgress},
    {"setseenofflineprogress", SetSeenOfflineProgress},
    {"reportofflineskipafterclose", Noted},
};

// calls/parties.cpp: their adventures, their names, and the line-ups they can be given
Handler SoftReset, SeenResetDetails, GetCampaignDetails, SetCurrentObjective, SaveInstanceName, SaveFormation,
    DeleteFormationSave, GetAllFormationSaves, GetAdditionalCinematicDef;
// Names are written here in mixed case, but the search ignores case: "saveformation" finds
// SaveFormation. Two rows that differ only in case would therefore be the same call, and the later
// one would never be reached.
constexpr Call parties[] = {
    {"softreset", SoftReset},
    {"seenresetdetails", SeenResetDetails},
    {"getcampaigndetails", GetCampaignDetails},
    {"setcurrentobjective", SetCurrentObjective},
    {"saveinstancename", SaveInstanceName},
    {"SaveFormation", SaveFormation},
    {"DeleteFormationSave", DeleteFormationSave},
    {"getallformationsaves", GetAllFormationSaves},
    {"getadditionalcinematicdef", GetAdditionalCinematicDef},
};

// calls/heroes.cpp: feats, talents, legendary items, and where heroes serve
Handler PurchaseFeat, GetLegendaryDetails, CraftLegendaryItem, UpgradeLegendaryItem, ChangeLegendaryItem,
    MoveValdrunInstance, GetRedistributeHero, RedistributeHero, NoTalents, QaUpdateHeroPortraitInfo;
// Both talent calls lead to one handler. Several names may share a function, as the table asks for
// unique names, not for unique handlers.
constexpr Call heroes[] = {
    {"purchasefeat", PurchaseFeat},
    {"buyTalentLevel", NoTalents},
    {"respectalents", NoTalents},
    {"getlegendarydetails", GetLegendaryDetails},
    {"craftlegendaryitem", CraftLegendaryItem},
    {"upgradelegendaryitem", UpgradeLegendaryItem},
    {"changelegendaryitem", ChangeLegendaryItem},
    {"movevaldruninstance", MoveValdrunInstance},
    {"getredistributehero", GetRedistributeHero},
    {"redistributehero", RedistributeHero},
    {"qa_updateheroportraitinfo", QaUpdateHeroPortraitInfo},
};

// calls/chests.cpp: chests, potions, and the list of what came out
Handler AddNormalChest, OpenGenericChest, BuySoftCurrencyChest, ClaimCompensationChests, UseServerBuff,
    UseAllInstanceBuff, GetPlayHistory;
// The two potion calls are not interchangeable: useServerBuff takes potions that work on items,
// useallinstancebuff those that count for all parties, and each refuses a potion that isn't of its
// kind.
constexpr Call chests[] = {
    {"addnormalchest", AddNormalChest},
    {"openGenericChest", OpenGenericChest},
    {"buysoftcurrencychest", BuySoftCurrencyChest},
    {"claimcompensationchests", ClaimCompensationChests},
    {"useServerBuff", UseServerBuff},
    {"useallinstancebuff", UseAllInstanceBuff},
    {"getPlayHistory", GetPlayHistory},
};

// calls/shop.cpp
Handler GetShop, SaveShop3Cache, BuyFamiliar, BuyHeroSkin, BuyGemItem, PurchaseCorruptedGemItem,
    PurchaseFreePremiumItem, ReportAction, ClaimFreeItem, ClaimSaleBonus, SetCreditedDlcSeen, RedeemCoupon,
    ClaimAutoCreditCoupons;
// ReportAction is declared with the shop's handlers, but its row stands in rest. Buying chests
// isn't here either: that is buysoftcurrencychest, among the chests.
constexpr Call shop[] = {
    {"getshop", GetShop},
    {"saveshop3cache", SaveShop3Cache},
    {"buyfamiliar", BuyFamiliar},
    {"buyheroskin", BuyHeroSkin},
    {"buygemitem", BuyGemItem},
    {"purchasecorruptedgemitem", PurchaseCorruptedGemItem},
    {"purchasefreepremiumitem", PurchaseFreePremiumItem},
    {"claimfreeitem", ClaimFreeItem},
    {"claimsalebonus", ClaimSaleBonus},
    {"setcrediteddlcseen", SetCreditedDlcSeen},
    {"redeemcoupon", RedeemCoupon},
    {"claimAutoCreditCoupons", ClaimAutoCreditCoupons},
};

// calls/blessings.cpp: what reset currency buys
Handler PurchaseResetUpgrade, ResetResetUpgrades, ConvertResetCurrency;
// A purchase finds its currency through the definition of each blessing, while the other two calls
// are told by the request which currency is meant.
constexpr Call blessings[] = {
    {"purchaseresetupgrade", PurchaseResetUpgrade},
    {"resetresetupgrades", ResetResetUpgrades},
    {"convertresetcurrency", ConvertResetCurrency},
};

// calls/patrons.cpp
Handler GetPatronDetails, UnlockPatron, PurchasePatronPerk, ResetPatronPerks, PurchasePatronShopItem;
constexpr Call patrons[] = {
    {"getpatrondetails", GetPatronDetails},
    {"unlockpatron", UnlockPatron},
    {"purchasepatronperk", PurchasePatronPerk},
    {"resetpatronperks", ResetPatronPerks},
    {"purchasepatronshopitem", PurchasePatronShopItem},
};

// calls/trials.cpp
Handler TrialsRefreshData, TrialsSetName, TrialsRefreshName, TrialsOpenCampaign, TrialsJoinCampaign, TrialsPickRoleHero,
    TrialsKickPlayer, TrialsActivateBuff, TrialsStartCampaign, TrialsSetLastSendingStoneSeen, TrialsClaimRewards;
// What counts is the string, not the name of the function. The row that begins with "trails" is
// found only under that spelling, so bringing it in line with its handler would change what a
// client has to send.
constexpr Call trials[] = {
    {"trialsrefreshdata", TrialsRefreshData},
    {"trialssetname", TrialsSetName},
    {"trialsrefreshname", TrialsRefreshName},
    {"trialsopencampaign", TrialsOpenCampaign},
    {"trialsjoincampaign", TrialsJoinCampaign},
    {"trialspickrolehero", TrialsPickRoleHero},
    {"trialskickplayer", TrialsKickPlayer},
    {"trialsactivatebuff", TrialsActivateBuff},
    {"trialsstartcampaign", TrialsStartCampaign},
    {"trailssetlastsendingstoneseen", TrialsSetLastSendingStoneSeen},
    {"trialsclaimrewards", TrialsClaimRewards},
};

// calls/time_gates.cpp
Handler GetTimeGateDetails, OpenTimeGate, CloseTimeGate, CreateManualTimeGate;
// The order of rows means nothing as long as no name occurs twice, since the search stops at the
// first match.
constexpr Call timeGates[] = {
    {"opentimegate", OpenTimeGate},
    {"closetimegate", CloseTimeGate},
    {"createmanualtimegate", CreateManualTimeGate},
    {"gettimegatedetails", GetTimeGateDetails},
};

// calls/events.cpp: special events, and challenges of all kinds
Handler UnlockEventYear, GetChallengeSetDetails;
// Chests that are sold for the tokens of an event don't have a row here. They go through
// buysoftcurrencychest, which looks at the kind of cost.
constexpr Call events[] = {
    {"unlockeventyear", UnlockEventYear},
    {"getchallengesetdetails", GetChallengeSetDetails},
};

// calls/collections.cpp: collections, and quests of which there are none
Handler GetCompletionData, ClaimCollectionQuestRewards, ClaimAllCollectionQuestRewards, NoDailyQuests, NoMissions;
// Quests and missions have rows although there are none, so that a client that asks gets an answer
// from a handler. Without the rows FindCall would return null, as for a name that nobody knows.
constexpr Call collections[] = {
    {"getcompletiondata", GetCompletionData},
    {"claimcollectionquestrewards", ClaimCollectionQuestRewards},
    {"claimallcollectionquestrewards", ClaimAllCollectionQuestRewards},
    {"getnewdailyquests", NoDailyQuests},
    {"completedailyquest", NoDailyQuests},
    {"startmission", NoMissions},
    {"completemission", NoMissions},
    {"getmissionsupdate", NoMissions},
};

// calls/seasons.cpp
Handler GetSeasonDetails, PurchaseSeasonReward, RedeemBonusSeasonTokens, ReplaceSeasonDaily;
constexpr Call seasons[] = {
    {"getseasondetails", GetSeasonDetails},
    {"purchaseseasonreward", PurchaseSeasonReward},
    {"redeembonusseasontokens", RedeemBonusSeasonTokens},
    {"replaceseasondaily", ReplaceSeasonDaily},
};

// calls/cores.cpp: the cores that play by themselves
Handler PurchaseTikkorCore, SaveTikkor, SaveTikkorLayout, GetTikkorLayoutSaves, AssignTikkor, ConsumeTikkorPiece,
    UpgradeTikkorPiece;
constexpr Call cores[] = {
    {"purchasetikkorcore", PurchaseTikkorCore},
    {"savetikkor", SaveTikkor},
    {"savetikkorlayout", SaveTikkorLayout},
    {"gettikkorlayoutsaves", GetTikkorLayoutSaves},
    {"assigntikkor", AssignTikkor},
    {"consumetikkorpiece", ConsumeTikkorPiece},
    {"upgradetikkorpiece", UpgradeTikkorPiece},
};

// calls/votes.cpp
Handler CastStreamVote, GetStreamWeekVoteDetails, ClaimStreamVoteReward, BuyStreamVoteReward;
constexpr Call votes[] = {
    {"caststreamvote", CastStreamVote},
    {"getstreamweekvotedetails", GetStreamWeekVoteDetails},
    {"claimstreamvotereward", ClaimStreamVoteReward},
    {"buystreamvotereward", BuyStreamVoteReward},
};

// calls/rest.cpp: streams, friends, newsletter; what the server only takes note of; developers' calls
Handler NoStreams, GetVideoUrl, NoChat, AllServerStatus, GetReferralStatus, SendReferralEmails, ClaimReferralRewards,
    SubmitNewsletterEmail, UnsubscribeNewsletterEmail, NewsletterDialogShown, GetDynamicDialog, AlphaChests,
    AdminCheats;
// Many reports share Noted. Two of them, reportException and reportinstanceexpired, need nobody: a
// game may have to send them before it has signed in, or after another game has taken over the
// account, when a row with the default need would shut it out.
constexpr Call rest[] = {
    {"claimtwitchbenefits", NoStreams},
    {"gettwitchdetails", NoStreams},
    {"unlinktwitch", NoStreams},
    {"toggledropsstream", NoStreams},
    {"getvideourl", GetVideoUrl},
    {"getreferralstatus", GetReferralStatus},
    {"sendreferralemails", SendReferralEmails},
    {"claimreferralrewards", ClaimReferralRewards},
    {"submitnewsletteremail", SubmitNewsletterEmail},
    {"unsubscribenewsletteremail", UnsubscribeNewsletterEmail},
    {"newsletterdialogshown", NewsletterDialogShown},
    {"seenratingsdialog", Noted},
    {"termsofserviceaccept", Noted},
    {"setlastchangelogseen", Noted},
    {"setlastnewsseen", Noted},
    {"triggerchatannouncement", NoChat},
    {"getdynamicdialog", GetDynamicDialog},
    {"reportaction", ReportAction},
    {"reportanalytics", Noted},
    {"reportanalyticsshop", Noted},
    {"reportfamiliardebug", Noted},
    {"sendinstrumentationdata", Noted},
    {"reportException", Noted, Needs::Nobody},
    {"reportinstanceexpired", Noted, Needs::Nobody},
    {"allserverstatus", AllServerStatus, Needs::Nobody},
    {"alphachests", AlphaChests},
    {"admincheats", AdminCheats},
};

namespace
{

// The table is built by the first caller, which the language makes safe between threads, and isn't
// changed afterwards. The pointers and spans that the functions below hand out point into it and
// therefore stay valid until the program ends.
const std::vector<Call>& Table()
{
    static const std::vector<Call> table = [] {
        std::vector<Call> all;
        // Spans bring arrays of different lengths under one type. Call holds a reference and so
        // can be copied but not assigned: the back_inserter builds new elements, whereas copying
        // into a vector that already has its size wouldn't compile.
        for (const std::span<const Call> subject :
            std::initializer_list<std::span<const Call>>{start, saves, parties, heroes, chests, shop, blessings,
                patrons, trials, timeGates, events, collections, seasons, cores, votes, rest})
            std::ranges::copy(subject, std::back_inserter(all));
        return all;
    }();
    return table;
}

}

// Goes through the table from the front, comparing each name without regard to case. An unknown
// name gives null, which the caller has to test before it uses the handler. The result belongs to
// the table and must not be deleted.
const Call* FindCall(std::string_view name)
{
    const auto found = std::find_if(
        Table().begin(), Table().end(), [=](const Call& call) { return base::EqualsIgnoringCase(call.name, name); });
    // Iterators from separate calls of Table() may be compared because each call returns the same
    // vector.
    return found == Table().end() ? nullptr : &*found;
}

// The same vector that FindCall searches, in the order of the groups, not sorted by name.
std::span<const Call> AllCalls()
{
    return Table();
}

}
