#pragma once

#include "game/app/forward.h"
#include "game/battle/forward.h"
#include "game/defs/effects/i_effect_source.h"
#include "game/defs/forward.h"
#include "game/hud/forward.h"
#include "game/names.h"
#include "game/user/features/special_event_year_data.h"
#include "game/user/forward.h"

namespace game
{

// One event of the account. Kinds: mini event, user offer (weekly party), emergence event, else an annual one.
class SpecialEventHandler : public base::Object, public IEffectSource
{
public:
    std::int32_t EventID = 0;
    std::int32_t EventInstance = 0;
    std::string Name;
    std::string Description;
    std::string AnalyticsName() const;
    bool Active = false;
    bool IsMiniEvent = false;
    bool IsUserOffer = false;
    bool IsEmergenceEvent = false;
    bool IsAnnualEvent() const;
    bool IsEmergenceActive() const;
    std::int64_t TimeLeft() const; // seconds, 0 when over
    std::int32_t TotalDuration = 0;
    std::int64_t EndsAt = 0; // (as Utils::NowTime())
    std::int64_t EventStartTime = 0; // server's clock
    std::int32_t CurrentDay() const; // from 0
    Ref<SpecialEventTokenInfo> EventToken;
    Ref<CorruptedGemInfo> EventGem; // or none
    CampaignDef* Campaign = nullptr;
    double ResetCurrencyAmount = 0;
    const std::vector<HeroDef*>& Heroes() const;
    const std::vector<ChestTypeDef*>& Chests() const;
    std::int32_t PremiumChestTypeID() const;
    const std::vector<std::int32_t>& TabGraphics() const;
    std::vector<Ref<SpecialEventYearData>> Years; // index 0: year 1
    float GetEventProgress(std::int32_t yearIndex) const; // 0 to 1
    std::vector<std::int32_t> CompletedAdventureIDs;
    Ref<Cost> NextYearUnlockCost;
    // Index from 0; comes after a failure too, so look at Unlocked.
    void UnlockYear(std::int32_t yearIndex, Callback<void()> done);
    const Dictionary<std::int32_t, std::vector<std::string>>& EffectsByOstvar() const; // effect texts by hero id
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
    std::int32_t EmergenceShopPromoBannerGraphicID = 0;
    Json::List EmergenceEventGameChanges;
    const Json::List& GetEmergenceEventGameChangesForDay(std::int32_t day) const;
    bool HasChallengeData() const;
    ChallengeSet* EventChallengeSet() const;
    std::vector<std::int32_t> CompletedEmergenceQuestDays; // from 1, writable
    void OpenDialog(); // whichever dialog it has
    bool ShouldShowSpotlightDialog() const;
    void ActivateEventEffects(QuellaneGameInstance&);
    void DeactivateEventEffects(QuellaneGameInstance&);
    void RefreshOfferBuff(QuellaneGameInstance&, std::optional<bool> setPremium);
    void StopActiveEvent();
    std::int32_t CheckAndGetSpawnedTokenCount(OstvarsGameController&); // for each kill, drop that many
    std::int32_t CalculateSecondsWorthOfTokens(std::int32_t seconds); // grants them, buffered
    bool TokensWaitingForSave = false;

    base::Object& AsObject() override { return *this; }
};

}
