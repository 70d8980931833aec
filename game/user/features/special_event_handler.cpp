/*
 * Holds the state of an event: reads it from server records, hands out its tokens over time and
 * reports what to save. ReadData has to run first, because it fills Years, whose first and last
 * entries are used without a check. It also starts the token timer, which
 * CheckAndGetSpawnedTokenCount then polls. Changed token and gem counts come back through
 * callbacks and update the notification. Deadlines and the timer use the local clock, while the
 * start, the day and the last token time use the server's.
 */
#include "game/user/features/special_event_handler.h"

#include "base/log.h"
#include "base/text.h"
#include "engine/core/util/utils_random.h"
#include "engine/core/util/utils_time.h"
#include "engine/foundation/safe_read.h"
#include "game/app/game.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/campaigns/adventure_def.h"
#include "game/defs/cost.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/defs/progress/achievement_def.h"
#include "game/defs/progress/challenge_def.h"
#include "game/game_text.h"
#include "game/hud/topbar/buff_box_key.h"
#include "game/server/server_requests.h"
#include "game/user/account/user_achievement_handler.h"
#include "game/user/account/user_challenge_handler.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/user/features/corrupted_gem_info.h"
#include "game/user/features/special_event_token_info.h"
#include "game/user/features/user_hero_handler.h"
#include "game/user/stats/challenge_set.h"

namespace game
{

namespace
{

constexpr std::int64_t secondsInDay = 24 * 60 * 60;
constexpr std::int32_t firstAdventureID = 1; // has no drops of tokens: they count at once
constexpr std::int32_t tokenSeconds = 30;

std::int64_t Now()
{
    return engine::Utils::NowTime();
}

// The field is its own fallback, so a record that lacks the key leaves the present value as it
// was.
void Take(std::int32_t& field, const Json& record, Symbol key)
{
    field = SafeRead::Int(record, key, field);
}

void Take(std::string& field, const Json& record, Symbol key)
{
    field = SafeRead::GetString(record, key, field);
}

}

SpecialEventHandler::SpecialEventHandler()
{
    UserEventDispatcher& events = UserData::Instance().EventDispatcher();
    events.EventDisplayTokensChanged.Add(Bind<&SpecialEventHandler::DisplayTokensChanged>(this));
    events.HeroInstanceChanged.Add(Bind<&SpecialEventHandler::HeroInstanceChanged>(this));
    events.ChallengeCompleted.Add(Bind<&SpecialEventHandler::QuestCompleted>(this));
}

// --- Reading

void SpecialEventHandler::ReadData(const Json& record)
{
    // The order of the steps below matters. UnlockYears needs the years to exist, ReadBuff and
    // ReadEffects need the IsUserOffer flag and the offer that ReadKind stores, and the timer
    // needs the token and its last time from ReadCurrencies.
    const Json& details = record["details"_sym];
    const Json& userRecord = record["user_data"_sym];
    EventID = SafeRead::Int(record, "event_id"_sym);
    EventInstance = SafeRead::Int(record, "event_instance"_sym);
    Name = SafeRead::GetString(record, "name"_sym);
    Take(analyticsName, record, "analytics_name"_sym);
    Description = SafeRead::GetString(record, "description"_sym);
    Active = SafeRead::Int(record, "active"_sym) == 1;
    showsSpotlight = SafeRead::Int(record, "show_shotlight_dialog"_sym) == 1; // the server spells it so
    // A record without the list keeps the adventures already known to be done.
    if (record.Has("completed_adventure_ids"_sym))
        CompletedAdventureIDs = SafeRead::ListInt(record, "completed_adventure_ids"_sym);
    ResetCurrencyAmount = SafeRead::Double(record, "reset_currency"_sym, ResetCurrencyAmount);
    ReadTimes(record);
    ReadYears(details);
    UnlockYears(userRecord);
    ReadNextYearCost(record);
    ReadCurrencies(details, userRecord);
    ReadKind(details, userRecord);
    ReadLooks(details);
    ReadBuff(details);
    ReadEffects(details);
    if (Active)
        ResumeTokenTimer();
}

void SpecialEventHandler::ReadTimes(const Json& record)
{
    TotalDuration = SafeRead::Int(record, "total_duration"_sym);
    // The record gives the seconds left, which become a fixed moment on the local clock, so
    // TimeLeft can count down between reads.
    EndsAt = Now() + SafeRead::Long(record, "ends_in"_sym);
    EventStartTime = SafeRead::Long(record, "started_at"_sym);
}

// An event without a list of years is its own first year.
void SpecialEventHandler::ReadYears(const Json& details)
{
    const std::span<const Json> listed = details["years"_sym].Items();
    const std::span<const Json> records = listed.empty() ? std::span<const Json>(&details, 1) : listed;
    for (std::size_t i = 0; i < records.size(); ++i) {
        // Years that exist are read again in place, and new ones are added at the end: with one
        // year present, i = 1 creates year 2. At least one record is read, so Years is not empty
        // afterwards.
        if (i == Years.size())
            Years.push_back(New<SpecialEventYearData>(std::int32_t(i) + 1));
        Years[i]->ReadData(records[i]);
    }
}

void SpecialEventHandler::UnlockYears(const Json& record)
{
    // The record counts years from 1 and the vector from 0, so year 3 unlocks Years[2]. Numbers
    // outside the list are skipped. Flags are set here, not cleared.
    for (const std::int32_t year : SafeRead::ListInt(record, "unlocked_years"_sym))
        if (year >= 1 && std::size_t(year) <= Years.size())
            Years[std::size_t(year) - 1]->Unlocked = true;
}

void SpecialEventHandler::ReadNextYearCost(const Json& record)
{
    const std::span<const Json> costs = record["next_year_unlock_cost"_sym].Items();
    // Null when the record names no cost, which is why UnlockYear tests it before paying.
    NextYearUnlockCost = costs.empty() ? nullptr : New<Cost>(costs.front());
}

void SpecialEventHandler::ReadCurrencies(const Json& details, const Json& userRecord)
{
    // A record with token details builds a new EventToken; one without them leaves the old token
    // and its time in place.
    if (const Json& token = details["event_token"_sym]; !token.IsNothing()) {
        EventToken = New<SpecialEventTokenInfo>(*this, token, userRecord);
        lastTokenTime = SafeRead::Long(userRecord, "last_token_time"_sym);
    }
    if (const Json& gems = details["event_gems"_sym]; !gems.IsNothing()) {
        EventGem = New<CorruptedGemInfo>(*this, gems, userRecord);
        // Each read with gem details makes a new object, so the callback has to be added again.
        EventGem->OnUpdateInventoryCount.Add(Bind<&SpecialEventHandler::GemsChanged>(this));
        Take(challengeSetID, details, "challenge_set_id"_sym);
        EmergenceShopPromoBannerGraphicID = SafeRead::Int(details, "shop_promo_graphic_id"_sym);
    }
    Take(PremiumChestTokenCost, details, "premium_chest_token_cost"_sym);
}

void SpecialEventHandler::ReadKind(const Json& details, const Json& userRecord)
{
    IsMiniEvent = SafeRead::Bool(details, "is_mini_event"_sym);
    IsUserOffer = SafeRead::Bool(details, "is_user_offer"_sym);
    IsEmergenceEvent = SafeRead::Bool(details, "is_emergence_event"_sym);
    if (IsUserOffer && userRecord.Has("user_offer"_sym))
        ReadOffer(userRecord["user_offer"_sym]);
    if (!IsEmergenceEvent)
        return;
    if (details.Has("game_changes"_sym))
        EmergenceEventGameChanges = SafeRead::ListObject(details, "game_changes"_sym);
    if (details.Has("game_changes_by_day"_sym)) {
        // Days missing from the new record must not stay behind and be found by the lookup.
        gameChangesByDay.Clear();
        // A value that is not a list becomes an empty one. It still counts as an entry, so from
        // that day on the changes of earlier days no longer apply.
        for (const auto& [day, changes] : SafeRead::DictIntObj(details, "game_changes_by_day"_sym))
            gameChangesByDay[day] = changes->AsList() ? *changes->AsList() : Json::List();
    }
    if (userRecord.Has("completed_quest_days"_sym))
        CompletedEmergenceQuestDays = SafeRead::ListInt(userRecord, "completed_quest_days"_sym);
}

void SpecialEventHandler::ReadOffer(const Json& offer)
{
    // Kept whole, because ReadEffects looks in it later for the offer's effects.
    OfferDetails = offer;
    const OstvarsGameDataSet& definitions = OstvarsGameDataSet::Instance();
    if (offer.Has("chests"_sym)) {
        UserOfferChestIDs = SafeRead::ListInt(offer, "chests"_sym);
        offerChests.clear();
        // Unknown ids are left out of offerChests but stay in UserOfferChestIDs, so the two may
        // differ in length and should not be matched by index.
        for (const std::int32_t id : UserOfferChestIDs)
            if (ChestTypeDef* const chest = definitions.GetChestTypeDefByID(id))
                offerChests.push_back(chest);
    }
    if (offer.Has("heroes"_sym)) {
        offerHeroes.clear();
        for (const std::int32_t id : SafeRead::ListInt(offer, "heroes"_sym))
            if (HeroDef* const hero = definitions.GetHeroDefByID(id))
                offerHeroes.push_back(hero);
    }
    // Read before ReadEffects runs, as it picks between the two sets of effects.
    offerPurchased = SafeRead::Bool(offer, "purchased"_sym, offerPurchased);
}

void SpecialEventHandler::ReadLooks(const Json& details)
{
    notificationPriority = SafeRead::Int(details, "notification_priority"_sym, -50);
    notificationBackground = SafeRead::Int(details, "notification_background"_sym);
    blankNotificationBackground = SafeRead::Int(details, "blank_notification_background"_sym);
    notificationType = SafeRead::GetString(details, "notification_type"_sym);
    Take(dynamicDialog, details, "dynamic_dialog"_sym);
    Take(FreeplayCostDescription, details, "freeplay_cost_desc"_sym);
    Take(TabGlowGraphicID, details, "tab_glow_graphic"_sym);
    Take(SummaryTabGraphic, details, "summary_tab_graphic"_sym);
    Take(ConsoleTabGraphic, details, "console_tab_graphic"_sym);
    Take(TitleGraphicID, details, "title_graphic"_sym);
    Take(PromoHeader, details, "promo_header"_sym);
    Take(PromoChestDesc, details, "promo_chest_desc"_sym);
    if (details.Has("campaign_id"_sym))
        Campaign = OstvarsGameDataSet::Instance().GetCampaignDefByID(SafeRead::Int(details, "campaign_id"_sym));
}

void SpecialEventHandler::ReadBuff(const Json& details)
{
    // An offer gets the fixed weekly texts. Other events need both a title and a description in
    // the record, or BuffInfo stays unchanged.
    if (IsUserOffer)
        BuffInfo = {SafeRead::Int(details, "buff_id"_sym), Text("weekly_party_buff_title"_sym, "Weekly Party"),
            Text("weekly_party_buff_desc"_sym,
                "These Valdruns have been chosen for your Weekly Party and are powered up for the week!")};
    else if (details.Has("promo_buff_title"_sym) && details.Has("promo_buff_desc"_sym))
        BuffInfo = {SafeRead::NullableInt(details, "buff_id"_sym), SafeRead::GetString(details, "promo_buff_title"_sym),
            SafeRead::GetString(details, "promo_buff_desc"_sym)};
}

// A weekly party has two sets: the better one when it was bought.
void SpecialEventHandler::ReadEffects(const Json& details)
{
    const Symbol key = "effects_by_ostvar"_sym;
    // True for an offer even when no effects are found, the case that ends in the error below.
    hasEffects = details.Has(key) || IsUserOffer;
    // Emptied first, so that after a purchase nothing of the base set mixes with the premium one.
    effectsByHero.Clear();
    if (details.Has(key))
        effectsByHero = SafeRead::DictIntListStr(details, key);
    else if (OfferDetails.Has(key))
        effectsByHero = SafeRead::DictIntListStr(OfferDetails[key], offerPurchased ? "premium"_sym : "base"_sym);
    else if (IsUserOffer)
        base::Log::Error(base::Concat("Event ", EventID, " has no effects"));
}

// --- Saving

Json SpecialEventHandler::GetSaveData()
{
    Json saved;
    saved.Set("event_id"_sym, EventID);
    saved.Set("event_instance"_sym, EventInstance);
    saved.Set("last_token_time"_sym, lastTokenTime);
    if (EventToken) {
        saved.Set("event_tokens"_sym, EventToken->UserCount);
        saved.Set("event_tokens_found"_sym, EventToken->Found);
    }
    if (EventGem)
        EventGem->AddSaveData(saved);
    // The waiting mark moves to tokensInSave while the save is on its way. Tokens gained in the
    // meantime set TokensWaitingForSave anew and are not mistaken for saved ones.
    tokensInSave = std::exchange(TokensWaitingForSave, false);
    return saved;
}

void SpecialEventHandler::SaveFailed()
{
    // Joined by OR, so the mark returns if the failed save carried tokens, and one set since then
    // is kept.
    TokensWaitingForSave |= tokensInSave;
    if (EventGem)
        EventGem->SaveFailed();
}

// --- Values

std::int64_t SpecialEventHandler::TimeLeft() const
{
    return std::max<std::int64_t>(0, EndsAt - Now());
}

bool SpecialEventHandler::HasBegun() const
{
    return EventStartTime <= std::int64_t(engine::Utils::NowTimeServer());
}

std::int32_t SpecialEventHandler::CurrentDay() const
{
    // Counts whole days from 0: 90000 seconds after the start gives 90000 / 86400 = 1. Before the
    // start it stays 0.
    return std::int32_t(
        std::max<std::int64_t>(0, (std::int64_t(engine::Utils::NowTimeServer()) - EventStartTime) / secondsInDay));
}

const std::vector<HeroDef*>& SpecialEventHandler::Heroes() const
{
    // An offer has its own heroes; other events show those of their first year, whichever years
    // are unlocked.
    return IsUserOffer ? offerHeroes : Years.front()->Heroes;
}

const std::vector<ChestTypeDef*>& SpecialEventHandler::Chests() const
{
    return IsUserOffer ? offerChests : Years.front()->Chests;
}

std::int32_t SpecialEventHandler::PremiumChestTypeID() const
{
    // An offer without chests falls back to the first year's chest.
    return IsUserOffer && !UserOfferChestIDs.empty() ? UserOfferChestIDs.front() : Years.front()->PremiumChestTypeID;
}

float SpecialEventHandler::GetEventProgress(std::int32_t yearIndex) const
{
    // Offers and emergence events have no progress of this kind, and an index outside the list
    // gives 0 as well.
    if (IsUserOffer || IsEmergenceEvent || yearIndex < 0 || std::size_t(yearIndex) >= Years.size())
        return 0;
    const SpecialEventYearData& year = *Years[std::size_t(yearIndex)];
    const UserAchievementHandler& achievements = UserData::Instance().AchievementHandler();
    const auto unlocked
        = [&](const AchievementDef* achievement) { return achievements.IsAchievementUnlocked(achievement->ID); };
    auto points = std::ranges::count_if(year.Objectives, [this](const AdventureDef* adventure) {
        return std::ranges::find(CompletedAdventureIDs, adventure->ID) != CompletedAdventureIDs.end();
    });
    points += std::ranges::count_if(year.Achievements, unlocked);
    points += std::ranges::count_if(year.HeroAchievements, unlocked);
    for (const HeroDef* const def : year.Heroes)
        if (const Hero* const hero = UserData::Instance().HeroHandler().GetHeroByID(def->ID))
            points += hero->Owned + std::int64_t(hero->Loot().size());
    constexpr std::size_t heroPoints = 7; // owned, and six items
    // With one hero, 3 objectives and 2 achievements the total is 3 + 2 + 7 = 12. Two objectives,
    // one achievement and the owned hero with 3 items make 7 points, about 0.58. The 7 also keeps
    // the divisor above zero for an empty year.
    return float(points)
        / float(year.Objectives.size() + year.Achievements.size() + year.HeroAchievements.size() + heroPoints);
}

void SpecialEventHandler::UnlockYear(std::int32_t yearIndex, Callback<void()> done)
{
    // The server counts years from 1, hence the + 1. The callback runs whether or not the unlock
    // succeeded, so the caller has to look at the state itself.
    ServerRequests::Instance().UnlockEventYear(EventID, yearIndex + 1, Bind(this, [this, done](const Json& answer) {
        if (SafeRead::Bool(answer, "okay"_sym)) {
            // Paid before ReadNextYearCost below, which replaces this cost with that of the
            // following year.
            if (NextYearUnlockCost)
                NextYearUnlockCost->Pay();
            UnlockYears(answer);
            ReadNextYearCost(answer);
            UserData::Instance().ReadActions(Game::Instance().ActiveValdrunsInstance(), answer);
        }
        done();
    }));
}

BuffBoxKey SpecialEventHandler::GetBuffBoxKey() const
{
    return {BuffBoxType::Event, Symbol(base::Concat(EventID))};
}

const Json::List& SpecialEventHandler::GetEmergenceEventGameChangesForDay(std::int32_t day) const
{
    // The result refers to this list or to one inside gameChangesByDay, which ReadKind clears, so
    // it should not be held across another ReadData.
    static const Json::List none;
    const Json::List* found = &none;
    // Finds the latest entry that starts on or before the day. With entries for days 1, 4 and 9,
    // day 6 gets the list of day 4, and day 0 gets the empty one. Stopping early relies on the
    // days coming in ascending order.
    for (const auto& [from, changes] : gameChangesByDay) {
        if (from > day)
            break;
        found = &changes;
    }
    return *found;
}

ChallengeSet* SpecialEventHandler::EventChallengeSet() const
{
    return UserData::Instance().ChallengeHandler().GetChallengeSetByID(challengeSetID);
}

// The next day brings only a new quest, not the event's record.
void SpecialEventHandler::QuestCompleted(ChallengeDef& quest)
{
    // Stays null for events without daily quests, and the test below then ends at once.
    const ChallengeSet* const quests = IsEmergenceEvent && HasChallengeData() ? EventChallengeSet() : nullptr;
    // CompletedEmergenceQuestDays counts from 1, while CurrentDay counts from 0.
    const std::int32_t today = CurrentDay() + 1;
    // The quest must be the very object in this event's set, and a day is entered once even if a
    // second quest is completed on it.
    if (quests && quest.IsActiveEmergenceChallenge && quests->GetChallegeDefByID(quest.ID) == &quest
        && std::ranges::count(CompletedEmergenceQuestDays, today) == 0)
        CompletedEmergenceQuestDays.push_back(today);
}

bool SpecialEventHandler::ShouldShowSpotlightDialog() const
{
    // The last year in the list supplies the dialog. It needs a link and a picture, the latter
    // given by address or by id.
    const SpecialEventSpotlightData& spotlight = Years.back()->SpotlightData;
    return showsSpotlight && IsAnnualEvent() && !spotlight.URL.empty()
        && (!spotlight.GraphicURL.empty() || spotlight.GraphicID > 0);
}

// --- Tokens

void SpecialEventHandler::SetTokenTimer(std::int64_t secondsPassed)
{
    // The wait is WinEvery, shifted at random by up to half of WinRange either way, less the time
    // already passed. With WinEvery 600, WinRange 120 and 100 seconds passed, the next token is
    // due in 440 to 560 seconds.
    if (EventToken)
        nextTokenAt = Now() - secondsPassed + EventToken->WinEvery - EventToken->WinRange / 2
            + std::int64_t(engine::Utils::RandomFloat() * float(EventToken->WinRange));
}

// Time since the last token counts towards the next one, so after a long absence a token is due at
// the first check. Without a stored time the timer is left alone.
void SpecialEventHandler::ResumeTokenTimer()
{
    // A time in the future was written while the clock was wrong. Nobody waits for it.
    if (lastTokenTime > 0)
        SetTokenTimer(std::max<std::int64_t>(0, std::int64_t(engine::Utils::NowTimeServer()) - lastTokenTime));
}

std::int32_t SpecialEventHandler::CheckAndGetSpawnedTokenCount(OstvarsGameController& controller)
{
    if (!Active || !EventToken || Now() < nextTokenAt)
        return 0;
    // The delay since the token fell due is credited to the next wait: a check 20 seconds late
    // shortens it by 20. A long gap is thus paid out over several calls, one token each.
    SetTokenTimer(Now() - nextTokenAt);
    const AdventureDef* const adventure = controller.ActiveCampaign().CurrentObjective();
    // Without a current objective the token is handled as in the first adventure.
    if (!adventure || adventure->ID == firstAdventureID)
        EventToken->AddUntold(1);
    else
        EventToken->AddBufferedTokens(1);
    lastTokenTime += tokenSeconds;
    UserData::Instance().EventDispatcher().FireEventTokensChanged(1);
    return 1;
}

std::int32_t SpecialEventHandler::CalculateSecondsWorthOfTokens(std::int32_t seconds)
{
    if (!EventToken)
        return 0;
    // The remainder is dropped: 1000 seconds at one token per 300 give 3. A WinEvery of 0 gives
    // none instead of dividing by zero. The running timer is not moved.
    const std::int32_t count = EventToken->WinEvery != 0 ? seconds / EventToken->WinEvery : 0;
    EventToken->AddBufferedTokens(count);
    UserData::Instance().EventDispatcher().FireEventTokensChanged(count);
    return count;
}

void SpecialEventHandler::DisplayTokensChanged(std::int32_t change)
{
    // A gain marks tokens as waiting for a save; spending them does not.
    if (change > 0)
        TokensWaitingForSave = true;
    if (EventToken)
        notificationDef.SetCount(EventToken->DisplayCount());
}

void SpecialEventHandler::GemsChanged(Quad count)
{
    // Gems write to the same notification count as tokens, so the latest change of either kind is
    // what it shows.
    notificationDef.SetCount(static_cast<std::int32_t>(count));
}

}
