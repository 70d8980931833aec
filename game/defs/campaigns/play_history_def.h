/*
 * Models one row of the play journal as a few shared fields plus a separate record for every kind
 * of entry that has its own details. The records are plain values inside the row, so they all
 * exist at all times and their Active flags tell which one holds data. The private readers turn
 * the details of an entry into these records; for example, ReadChests fills ChestInfoInstance and
 * ReadAwardedLoot fills AwardedLootInstance. Code that displays a row should test Active before
 * using a record's other fields.
 */
#pragma once

#include "base/date.h"
#include "engine/data/data_def.h"
#include "engine/display/forward.h"
#include "game/battle/forward.h"
#include "game/defs/forward.h"
#include "game/defs/items/chest_loot_list.h"
#include "game/names.h"
#include "game/widgets/forward.h"

namespace game
{

struct PlayHistoryBossInfo {
    bool Active = false;
    Dictionary<std::int32_t, std::int32_t> ChestIDToChestCount;
    std::int32_t BeforeGems = 0;
    std::int32_t AfterGems = 0;
    std::int32_t AreaNumber = 0;
};

// ReadChests leaves this inactive when the entry lacks its chest type ID or its chest counts.
struct PlayHistoryChestInfo {
    bool Active = false;
    ChestLootList Loot;
    // Found by ID among the definitions; a lookup can find nothing, so check for null even when
    // the record is active.
    ChestTypeDef* ChestType = nullptr;
    std::int32_t ChestsBefore = 0;
    std::int32_t ChestsUsed = 0;
    std::int32_t ChestsAfter = 0;
    // Stays -1, like the two balances below, when the entry has no currency block.
    std::int32_t CurrencyGraphicID = -1;
    double CurrencyBefore = -1;
    double CurrencyAfter = -1;
};

struct PlayHistoryResetInfo {
    bool Active = false;
    std::int32_t ResetCurrencyGraphic = 757;
    double BeforeResetCurrency = 0;
    double AfterResetCurrency = 0;
    double GainedCurrency = 0;
    double BeforeGems = 0;
    double AfterGems = 0;
    std::vector<std::pair<std::int32_t, std::int32_t>> ChestIdAndChangeAmount;
};

// Has no Active flag of its own because it lives in the list of PlayHistoryTrialInfo, whose flag
// covers it.
struct PlayHistoryChangeInfo {
    std::int32_t GraphicID = 0;
    double Before = 0;
    double After = 0;
};

struct PlayHistoryTrialInfo {
    bool Active = false;
    std::vector<PlayHistoryChangeInfo> Items;
};

struct PlayHistoryRedeemInfo {
    bool Active = false;
    std::int32_t TimegateKeyPieces = 0;
    std::vector<std::pair<std::int32_t, std::int32_t>> ChestIdsAndCounts;
    std::vector<std::pair<std::int32_t, std::int32_t>> BuffIdsAndCounts;
};

struct PlayHistoryPremiumInfo {
    bool Active = false;
    Dictionary<std::int32_t, std::int32_t> ChestsBefore;
    Dictionary<std::int32_t, std::int32_t> ChestsAfter;
    ChestLootList Loot;
};

struct PlayHistoryBuffInfo {
    bool Active = false;
    Dictionary<std::int32_t, std::int32_t> BuffsBefore;
    Dictionary<std::int32_t, std::int32_t> BuffsAfter;
};

struct PlayHistoryEventTokenSpentInfo {
    bool Active = false;
    double TokensBefore = 0;
    double TokensAfter = 0;
    std::int32_t EventID = 0;
};

struct PlayHistoryWelcomeBackInfo {
    bool Active = false;
    double GoldBefore = 0;
    double GoldAfter = 0;
    std::int32_t TokensBefore = 0;
    std::int32_t TokensAfter = 0;
    std::int32_t AreaBefore = 0;
    std::int32_t AreaAfter = 0;
    std::int32_t EventID = 0;
};

struct PlayHistoryWelcomeBackV2Info {
    bool Active = false;
    Ref<OfflineResults> Results;
};

// Active is set before the rewards are read, so a title with an empty Loot list is a valid state.
struct PlayHistoryAwardedLootInfo {
    bool Active = false;
    std::string Title;
    ChestLootList Loot;
};

// From a graphic's id or name.
struct PlayHistoryIconInfo {
    engine::GraphicDef* Graphic = nullptr;
    Quad Value1;
    // An empty optional means there is no such value, which differs from a value of zero.
    std::optional<Quad> Value2;
    std::optional<Quad> Diff;
    bool ShouldFormat = true;
    Ref<ToolTipData> Tooltip;
};

struct PlayHistoryIconsInfo {
    bool Active = false;
    std::string Title;
    std::vector<PlayHistoryIconInfo> Icons;
};

struct PlayHistoryFamiliarInfo {
    bool Active = false;
    std::string Title;
    FamiliarDef* Familiar = nullptr;
    std::int32_t CurrencyGraphicId = -1;
    double CurrencyBefore = 0;
    double CurrencyAfter = 0;
};

// The server's numbers for the kinds of entries.
enum class HistoryType {
    // The numbers come from outside, so a new kind must take the server's number and not the next
    // free one. The gaps have to stay.
    Chests = 0,
    Resets = 1,
    PremiumPurchases = 3,
    RedeemedCoupons = 6,
    SpendEventTokens = 11,
    Talent = 15,
    UseBuff = 17,
    BossLoot = 18,
    WelcomeBack = 19,
    PurchaseFamiliar = 20,
    SpendCurrency = 28,
    TikkorAutomation = 32,
    TrialsRewards = 37,
    WelcomeBackV2 = 45,
    LootAwarded = 50
};

// A row of the journal, pooled: Clear(), ReadData(entry); drop it when Skip(). One of its records is active.
class PlayHistoryDef : public engine::DataDef
{
public:
    void ReadData(const Json& entry) override;
    // Needed before a row is reused: ReadChests and ReadAwardedLoot append to their lists, and
    // ReadChests can return without touching Active. Loot from the previous entry would otherwise
    // show up in the new one.
    void Clear();
    bool Skip() const { return skip; }
    std::int32_t PlayHistoryId = 0; // equal ids: the same entry
    std::string DisplayString;
    std::string DisplayDate;
    std::string PartyName;
    base::Date Date; // on the player's clock
    CinematicSequence* Cinematic = nullptr;
    std::string QuestInfo;
    std::int32_t AreaID = 0;
    bool IsAreaDef = false;
    bool NoDataLeft = false;
    // Static, so the offset belongs to all rows together and not to a single entry.
    static void SetServerOffset(std::string_view serverDate); // the server's date now
    PlayHistoryBossInfo BossInfoInstance;
    PlayHistoryChestInfo ChestInfoInstance;
    PlayHistoryResetInfo ResetInfoInstance;
    PlayHistoryTrialInfo TrialInfoInstance;
    PlayHistoryRedeemInfo RedeemInfoInstance;
    PlayHistoryPremiumInfo PremiumInfoInstance;
    PlayHistoryBuffInfo BuffInfoInstance;
    PlayHistoryEventTokenSpentInfo EventTokenSpentInfoInstance;
    PlayHistoryWelcomeBackInfo WelcomeBackInstance;
    PlayHistoryWelcomeBackV2Info WelcomeBackV2Instance;
    PlayHistoryAwardedLootInfo AwardedLootInstance;
    // Talent, Tikkor and spent currency entries share one record type, so only the member tells
    // which kind the icons belong to.
    PlayHistoryIconsInfo TalentInfoInstance;
    PlayHistoryIconsInfo TikkorInfoInstance;
    PlayHistoryIconsInfo SpendCurrencyInstance;
    PlayHistoryFamiliarInfo FamiliarInfoInstance;

private:
    void ReadDate(const std::string& text);
    void ReadInfo(HistoryType, const Json& info);
    void ReadChests(const Json& info);
    void ReadReset(const Json& info);
    void ReadPremium(const Json& info);
    void ReadRedeemed(const Json& info);
    void ReadTalent(const Json& info);
    void ReadBuffs(const Json& info);
    void ReadBossLoot(const Json& info);
    void ReadWelcomeBack(const Json& info);
    void ReadFamiliar(const Json& info);
    void ReadSpentCurrency(const Json& info);
    void ReadTikkor(const Json& info);
    void ReadTrial(const Json& info);
    void ReadAwardedLoot(const Json& info);

    bool skip = false;
};

}
