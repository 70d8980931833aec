#pragma once

#include "engine/core/simple_timer.h"
#include "game/app/forward.h"
#include "game/battle/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/defs/effects/i_effect_source.h"
#include "game/defs/features/stack_display_notification_def.h"
#include "game/defs/forward.h"
#include "game/effects/forward.h"
#include "game/hud/forward.h"
#include "game/names.h"
#include "game/user/features/special_event_year_data.h"
#include "game/user/forward.h"

namespace game
{

template <class T>
class TopNotification;

// One event of the account. Kinds: mini event, user offer (weekly party), emergence event, else an annual one.
//
// Its sources are split: special_event_handler.cpp (record, values, tokens) and special_event_party.cpp (effects in the
// parties, the notice at the top, dialogs, the end). Owned by the UserSpecialEvents.
class SpecialEventHandler : public base::Object, public IEffectSource
{
public:
    SpecialEventHandler();

    std::int32_t EventID = -1;
    std::int32_t EventInstance = 0;
    std::string Name;
    std::string Description;
    std::string AnalyticsName() const { return analyticsName.empty() ? Name : analyticsName; }
    bool Active = false;
    bool IsMiniEvent = false;
    bool IsUserOffer = false;
    bool IsEmergenceEvent = false;
    bool IsAnnualEvent() const { return !IsMiniEvent && !IsUserOffer && !IsEmergenceEvent; }
    bool IsEmergenceActive() const { return IsEmergenceEvent && TimeLeft() > 0; }

    std::int64_t TimeLeft() const; // seconds, 0 when over
    bool HasBegun() const; // not if the server's clock was ahead when it told of the event
    std::int32_t TotalDuration = 0;
    std::int64_t EndsAt = 0; // as Utils::NowTime()
    std::int64_t EventStartTime = 0; // server's clock
    std::int32_t CurrentDay() const; // from 0

    Ref<SpecialEventTokenInfo> EventToken; // or none
    Ref<CorruptedGemInfo> EventGem; // or none
    CampaignDef* Campaign = nullptr; // or none
    double ResetCurrencyAmount = 0;
    const std::vector<HeroDef*>& Heroes() const; // of the first year or the offer
    const std::vector<ChestTypeDef*>& Chests() const;
    std::int32_t PremiumChestTypeID() const;
    const std::vector<std::int32_t>& TabGraphics() const { return Years.front()->TabGraphics; }
    std::vector<Ref<SpecialEventYearData>> Years; // index 0: year 1, which is always there
    float GetEventProgress(std::int32_t yearIndex) const; // 0 to 1
    std::vector<std::int32_t> CompletedAdventureIDs;
    Ref<Cost> NextYearUnlockCost; // or none
    // The index counts from 0. `done` is called after a failure, too: look at Unlocked.
    void UnlockYear(std::int32_t yearIndex, Callback<void()> done);

    const Dictionary<std::int32_t, std::vector<std::string>>& EffectsByOstvar() const { return effectsByHero; }
    std::optional<PromoBuffInfo> BuffInfo;
    BuffBoxKey GetBuffBoxKey() const;
    std::vector<std::int32_t> UserOfferChestIDs;
    Json OfferDetails; // nothing: none
    std::int32_t PremiumChestTokenCost = 0;
    std::string PromoChestDesc;
    std::string FreeplayCostDescription;
    std::int32_t PromoHeader = -1; // −1: none
    std::int32_t TitleGraphicID = 0;
    std::int32_t TabGlowGraphicID = 0;
    std::int32_t SummaryTabGraphic = 0;
    std::int32_t ConsoleTabGraphic = 0;
    std::int32_t EmergenceShopPromoBannerGraphicID = 1;

    Json::List EmergenceEventGameChanges;
    const Json::List& GetEmergenceEventGameChangesForDay(std::int32_t day) const;
    bool HasChallengeData() const { return challengeSetID >= 0; }
    ChallengeSet* EventChallengeSet() const;
    std::vector<std::int32_t> CompletedEmergenceQuestDays; // from 1

    void OpenDialog(); // whichever dialog it has
    bool ShouldShowSpotlightDialog() const;
    void ActivateEventEffects(QuellaneGameInstance&);
    void DeactivateEventEffects(QuellaneGameInstance&);
    void RefreshOfferBuff(QuellaneGameInstance&, std::optional<bool> setPremium);
    void StopActiveEvent();
    std::int32_t CheckAndGetSpawnedTokenCount(OstvarsGameController&); // for each kill, drop that many
    std::int32_t CalculateSecondsWorthOfTokens(std::int32_t seconds); // grants them, buffered
    bool TokensWaitingForSave = false;

    // --- For UserSpecialEvents

    void ReadData(const Json& record); // `record` is the event's entry in the details; makes tokens and gems anew
    void SetTokenTimer(std::int64_t secondsPassed); // starts the wait for the next token
    Json GetSaveData();
    void SaveFailed();
    void InitActive();
    void CheckStopEvent();
    void ResetActiveEvent();
    void InstanceActivated(QuellaneGameInstance&);
    void InstanceDeactivated(QuellaneGameInstance&);

    base::Object& AsObject() override { return *this; }

private:
    using Notification = TopNotification<SpecialEventHandler*>;

    // special_event_handler.cpp
    void ReadYears(const Json& details);
    void UnlockYears(const Json& record);
    void ReadTimes(const Json& record);
    void ReadCurrencies(const Json& details, const Json& userRecord);
    void ReadKind(const Json& details, const Json& userRecord);
    void ReadOffer(const Json& offer);
    void ReadLooks(const Json& details);
    void ReadBuff(const Json& details);
    void ReadEffects(const Json& details);
    void ReadNextYearCost(const Json& record);
    void ResumeTokenTimer();
    void DisplayTokensChanged(std::int32_t change);
    void GemsChanged(Quad count);
    void QuestCompleted(ChallengeDef&);

    // special_event_party.cpp
    bool BelongsTo(const Hero&, const QuellaneGameInstance&) const;
    void HeroInstanceChanged(Hero&, QuellaneGameInstance*, bool isInitTime);
    void ReapplyEffects(QuellaneGameInstance&);
    void ActivateBuff(QuellaneGameInstance&) const;
    void LoadNotification(QuellaneGameInstance&);
    void ClearNotification();
    void DescribeNotification();
    bool HasNotification() const;
    void DynamicDialogArrived(const Json& answer) const;
    void RefreshConsoleMenu() const;
    void ReopenMap();

    std::string analyticsName;
    bool showsSpotlight = false;
    std::int32_t challengeSetID = -1; // −1: none
    Dictionary<std::int32_t, Json::List> gameChangesByDay; // from that day on, in order
    std::vector<HeroDef*> offerHeroes;
    std::vector<ChestTypeDef*> offerChests;
    bool offerPurchased = false;
    Dictionary<std::int32_t, std::vector<std::string>> effectsByHero; // hero id → effect texts
    bool hasEffects = false; // of its heroes, though maybe none

    std::int64_t nextTokenAt = 0; // as Utils::NowTime()
    std::int64_t lastTokenTime = 0; // server's clock
    bool tokensInSave = false;
    std::int64_t lastTimeLeft = 0;
    engine::SimpleTimer reopenTimer;

    std::int32_t notificationPriority = -50;
    std::int32_t notificationBackground = 0; // 0: it has none
    std::int32_t blankNotificationBackground = 0;
    std::string notificationType;
    std::string dynamicDialog; // described by the server
    StackDisplayNotificationDef notificationDef;
    Ref<Notification> notification; // made once
    Dictionary<QuellaneGameInstance*, std::vector<Ref<Effect>>> effects;
};

}
