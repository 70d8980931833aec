/*
 * Turns statistics into percentages for external achievements and keeps the list of granted ones
 * saved. ReadData has to run before Setup, which files what isn't granted yet under its statistic;
 * from InitActive until ResetActive each change of a statistic then updates the percentages.
 * Granted takes an achievement off that list and queues its id, which moves from toSave to inSave
 * with a save and back again if the save fails.
 */
#include "game/user/stats/user_external_achievement_handler.h"

#include "engine/foundation/safe_read.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/defs/progress/reset_currency_def.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/user/features/user_reset_currency_handler.h"
#include "game/user/stats/external_achievement_def.h"
#include "game/user/stats/user_stat_handler.h"

namespace game
{

void UserExternalAchievementHandler::ReadData(const Json& details)
{
    for (const std::int32_t id : SafeRead::ListInt(details, "external_achievements"_sym))
        granted.Add(id);
}

void UserExternalAchievementHandler::Setup()
{
    // A statistic without open achievements gets no entry here, so StatChanged leaves at once for
    // it.
    for (const Ref<ExternalAchievementDef>& achievement : OstvarsGameDataSet::Instance().ExternalAchievementDefines())
        if (!granted.Contains(achievement->ID))
            open[achievement->InternalStatName].push_back(achievement);
    for (auto& [stat, achievements] : open)
        std::ranges::stable_sort(achievements, {}, &ExternalAchievementDef::RequiredAmount);
}

void UserExternalAchievementHandler::InitActive()
{
    // Statistics that may have changed without an event
    for (const Symbol stat :
        {"Resets"_sym, "ResetCurrency1Earned"_sym, "EventValdrunsUnlocked"_sym, "NumShinyGearObtained"_sym})
        StatChanged(stat);
    listen(ParentUser().EventDispatcher().StatChanged, Bind<&UserExternalAchievementHandler::StatChanged>(this));
}

void UserExternalAchievementHandler::ResetActive()
{
    listen.Clear();
}

Quad UserExternalAchievementHandler::ValueOf(Symbol stat) const
{
    if (stat != "ResetCurrency1Earned"_sym)
        return ParentUser().StatHandler().GetStatValue(stat);
    // Without this currency the value is 0, which StatChanged ignores.
    const ResetCurrencyDef* const currency = ParentUser().ResetCurrencyHandler().GetResetCurrencyByID(1);
    return currency ? currency->AmountEarned : 0;
}

// Only the easiest one that isn't granted yet gains, and those behind it as long as each gains.
void UserExternalAchievementHandler::StatChanged(Symbol stat)
{
    const auto* const achievements = open.Find(stat);
    if (!achievements)
        return;
    const Quad value = ValueOf(stat);
    if (value <= 0)
        return;
    for (const ExternalAchievementDef* achievement : *achievements) {
        const double required = achievement->RequiredAmount;
        // Rounded down, so 199 of 200 gives 99 and only the full amount gives 100. A required
        // amount of 0 takes the first branch and is never divided by.
        const std::int32_t percent
            = value >= required ? 100 : static_cast<std::int32_t>(Quad(100) * value / Quad(required));
        // An achievement that stands at 100 stops the loop here too, so those behind it wait until
        // Granted has removed it.
        if (percent <= PercentReached(achievement->ID))
            return;
        percentReached[achievement->ID] = percent;
    }
}

void UserExternalAchievementHandler::Granted(std::int32_t id)
{
    // A repeated report of the same id ends here and isn't saved twice.
    if (!granted.Add(id))
        return;
    toSave.push_back(id);
    if (const ExternalAchievementDef* const achievement = OstvarsGameDataSet::Instance().GetExternalAchievementByID(id))
        if (auto* const others = open.Find(achievement->InternalStatName))
            std::erase(*others, achievement);
}

void UserExternalAchievementHandler::AddSaveData(Json& save, bool)
{
    // The exchange also drops the ids of the save before, which didn't fail.
    inSave = std::exchange(toSave, {});
    if (!inSave.empty())
        save.Set("external_achievements"_sym, Json::List(inSave.begin(), inSave.end()));
}

void UserExternalAchievementHandler::SaveFailed()
{
    // The failed ids go in front of those granted since, which keeps the order of granting.
    // Clearing inSave stops a second failure from queuing them again.
    toSave.insert(toSave.begin(), inSave.begin(), inSave.end());
    inSave.clear();
}

}
