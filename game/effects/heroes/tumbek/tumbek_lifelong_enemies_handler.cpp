/*
 * Turns counted kills into damage bonuses: an Enemy record for each tag pairs a counter on the
 * account with an effect whose amount is the data's amount times that count. Kills come singly
 * from MonsterKilled, as an estimate from EstimateKills or as a projection from CatchUp. All three
 * add them through AddKills and then call Gained once, which refreshes the amounts before it
 * notifies others. The tallies of own and of all kills while away feed the estimate, and killsHere
 * feeds the projection.
 */
#include "game/effects/heroes/tumbek/tumbek_lifelong_enemies_handler.h"

#include "base/number.h"
#include "base/text.h"
#include "engine/core/util/tag_parser.h"
#include "engine/foundation/safe_read.h"
#include "engine/foundation/utils_number.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area_level.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/battle/area_def.h"
#include "game/defs/battle/monster_def.h"
#include "game/defs/campaigns/adventure_def.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/heroes/upgrade_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/game_text.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/user/stats/user_stat_handler.h"

namespace game
{

namespace
{

// Counters stop here, below the 4,294,967,295 at which a 32-bit unsigned number would wrap to 0.
constexpr std::uint32_t mostKills = 4'000'000'000;
constexpr float monstersPerArea = 25;

}

void TumbekLifelongEnemiesHandler::AddEffect()
{
    using H = TumbekLifelongEnemiesHandler;
    if (!hero)
        return;
    ownKillsAway = allKillsAway = 0;
    enemies.clear();
    // The effects begin with an amount of 0; UpdateBonuses below gives them their real one from
    // the kills that the account already holds.
    for (const std::string& tag : SafeRead::ListString(Data(), "enemy_tags"_sym)) {
        const Ref<EffectDef> def
            = EffectDef::GetEffectDefFromString(base::Concat("increase_damage_against_monster_tag,0,", tag));
        def->UseOutgoingMultiplierOverride = true;
        enemies.push_back({tag, StatisticOf(tag), Begin(def, *hero, {.Owner = hero})});
    }
    UpdateBonuses();
    listen(effect->OnBonusesChanged, Bind<&H::UpdateBonuses>(this));
    listen(campaignEvents->MonsterKilledPreDeactivate, Bind<&H::MonsterKilled>(this));
    listen(campaignEvents->AreaChanged, Bind<&H::AreaChanged>(this));
    listen(campaignEvents->OfflineAreasCompleted, Bind<&H::OfflineAreasCompleted>(this));
}

void TumbekLifelongEnemiesHandler::RemoveEffect()
{
    // Emptied before the news goes out, so whoever then asks for the total bonus gets 0.
    enemies.clear();
    Tell();
}

// --- The counts

// With the later form of the ability, "aberration" counts as "drow".
Symbol TumbekLifelongEnemiesHandler::StatisticOf(std::string_view tag) const
{
    constexpr std::int32_t laterForm = 12989;
    const UpgradeDef* const upgrade = OstvarsObjects::GetThisAs<UpgradeDef>(EffectSource());
    // Just the counter changes. The enemy keeps its own tag, so the bonus and the check of killed
    // monsters still go by "aberration".
    return tag == "aberration" && upgrade && upgrade->ID == laterForm ? "drow"_sym : Symbol(tag);
}

std::uint32_t TumbekLifelongEnemiesHandler::Kills(const Enemy& enemy) const
{
    return UserData::Instance().StatHandler().TumbekLifelongEnemies.Get(enemy.Statistic);
}

void TumbekLifelongEnemiesHandler::AddKills(Enemy& enemy, std::uint32_t more)
{
    std::uint32_t& kills = StatHandler().TumbekLifelongEnemies[enemy.Statistic];
    // The room is compared before adding, since the sum itself could wrap. With 3,999,999,990
    // kills and 20 more, the limit is 3,999,999,980, so the counter is set to mostKills. The inner
    // min keeps the subtraction from going below 0.
    kills = kills < mostKills - std::min(more, mostKills) ? kills + more : mostKills;
}

void TumbekLifelongEnemiesHandler::Gained(std::uint32_t kills)
{
    if (kills == 0)
        return;
    // The amounts are set first, so that listeners to the two notices below find the new bonus.
    SetBonuses();
    UserEvents().FireSimpleEvent(*gameInstance, "TumbekKnowYourEnemyStacksGained"_sym, kills);
    Tell();
}

void TumbekLifelongEnemiesHandler::SetBonuses()
{
    const double each = SafeRead::Double(Data(), "amount"_sym);
    // The amount is computed anew from the whole count, not increased, so calling this repeatedly
    // does no harm. Bonus is a weak reference and may be empty by now.
    for (const Enemy& enemy : enemies)
        if (enemy.Bonus)
            enemy.Bonus->BaseEffectKey().SetEffectAmount(each * Kills(enemy));
}

void TumbekLifelongEnemiesHandler::UpdateBonuses()
{
    SetBonuses();
    Tell();
}

void TumbekLifelongEnemiesHandler::Tell()
{
    effect->FireDescriptionUpdated();
    campaignEvents->FireTumbekLifelongEnemiesUpdated();
}

// --- Kills

std::uint32_t TumbekLifelongEnemiesHandler::CountOfKill() const
{
    const auto keys = [this](Symbol name) {
        return hero->EffectKeys().GetEffectsByKey(
            name, ParentMode::IncludeParents, &controller->ControllerQueryParams());
    };
    // Keys of the first kind compete and the highest wins, with 1 as the least; those of the
    // second kind add up. Amounts of 2 and 3 with two additions of 1 give 3 + 2 = 5.
    std::int32_t count = 1;
    for (const EffectKey* const key : keys("lifelong_enemies_count_amount"_sym))
        count = std::max(count, static_cast<std::int32_t>(key->GetDefaultComputedAmount()));
    for (const EffectKey* const key : keys("additional_lifelong_enemies_count"_sym))
        count += static_cast<std::int32_t>(key->GetDefaultComputedAmount());
    // Negative additions can push the sum below 0, which would become a huge number as unsigned.
    return static_cast<std::uint32_t>(std::max(0, count));
}

void TumbekLifelongEnemiesHandler::MonsterKilled(ActiveCampaignData&, Monster& monster, const LastHitInfo& blow)
{
    const bool away = gameInstance->InOfflineMode();
    // Counted before the check of the killer, because EstimateKills divides his kills by those of
    // the whole party.
    allKillsAway += away;
    if (blow.Hero != hero)
        return;
    ownKillsAway += away;
    std::uint32_t gained = 0;
    // A monster that matches several enemies counts for each of them.
    for (Enemy& enemy : enemies) {
        if (!monster.Def().ParseTagExpression(enemy.Tag))
            continue;
        const std::uint32_t count = CountOfKill();
        AddKills(enemy, count);
        gained += count;
        if (away)
            enemy.killsHere += count;
    }
    Gained(gained);
}

// --- While the party is away

void TumbekLifelongEnemiesHandler::AreaChanged()
{
    // CatchUp divides by the seconds on the last area, so kills from earlier areas mustn't stay in
    // the tally.
    for (Enemy& enemy : enemies)
        enemy.killsHere = 0;
}

void TumbekLifelongEnemiesHandler::OfflineAreasCompleted(
    ActiveCampaignData&, std::int32_t start, std::int32_t end, std::int32_t total)
{
    if (total > 0 && ownKillsAway > 0)
        EstimateKills(start, end, total);
    // Cleared even without an estimate, so that the next absence starts its share afresh.
    ownKillsAway = allKillsAway = 0;
}

// As if he had killed the same part of the monsters everywhere, and all kinds had come equally often.
void TumbekLifelongEnemiesHandler::EstimateKills(std::int32_t start, std::int32_t end, std::int32_t total)
{
    // A set, so a monster that appears in several areas or waves is one kind. Both ends of the
    // range are included: 5 to 7 looks at three levels.
    Set<std::int32_t> kinds;
    const AdventureDef* const adventure = activeCampaign->CurrentObjective();
    for (std::int32_t level = start; adventure && level <= end; ++level)
        if (const Ref<AreaLevel> area = adventure->GetAreaByLevel(*activeCampaign, level)) {
            for (const std::int32_t id : area->GetAreaDef().Monsters)
                kinds.Add(id);
            for (const std::vector<std::int32_t>& wave : area->GetAreaDef().Bosses)
                for (const std::int32_t id : wave)
                    kinds.Add(id);
        }
    // Also the way out without an adventure, and it keeps the division below from having 0 kinds.
    if (kinds.IsEmpty())
        return;
    // With 30 of 120 kills his, 8 areas and 10 kinds, this is 0.25 * (8 * 25 / 10) = 5 kills of
    // each kind; an enemy tag that fits 3 kinds gains 15. The caller has made sure that he has a
    // kill, and his kills are among all, so the divisor isn't 0.
    const float ofEach = static_cast<float>(ownKillsAway) / static_cast<float>(allKillsAway)
        * (static_cast<float>(total) * monstersPerArea / static_cast<float>(kinds.Count()));
    std::uint32_t gained = 0;
    for (Enemy& enemy : enemies) {
        float kills = 0;
        for (const std::int32_t id : kinds)
            if (const MonsterDef* const monster = OstvarsGameDataSet::Instance().GetMonsterDefByID(id);
                monster && monster->ParseTagExpression(enemy.Tag))
                kills += ofEach;
        // Rounded after the sum over the kinds, so small shares aren't lost one by one: 3 kinds at
        // 0.4 make 1.2 and thus 1 kill.
        const auto more = static_cast<std::uint32_t>(base::ToInt32(base::RoundEven(kills)));
        AddKills(enemy, more);
        gained += more;
    }
    Gained(gained);
}

// The time that is left passes on the last area as the time before.
void TumbekLifelongEnemiesHandler::CatchUp(const OfflineSpan& span)
{
    std::uint32_t gained = 0;
    for (Enemy& enemy : enemies) {
        // 12 kills in 60 seconds on the last area and 300 idle seconds give 300 * 12 / 60 = 60
        // more. Spans under a second count as one, which also avoids a division by 0.
        const float more = static_cast<float>(span.IdleSeconds) * static_cast<float>(enemy.killsHere)
            / std::max(1.f, span.SecondsOnLastArea);
        // Clamped before the cast, as a float beyond the range of the integer has no defined
        // conversion. The fraction is dropped.
        const auto whole = static_cast<std::uint32_t>(std::clamp(more, 0.f, static_cast<float>(mostKills)));
        AddKills(enemy, whole);
        gained += whole;
    }
    Gained(gained);
}

// --- Questions of other classes

Quad TumbekLifelongEnemiesHandler::GetTotalBonusPercentOverAllBuffs() const
{
    // The enemies' bonuses are added together although a single monster may match just some of
    // them.
    Quad total = 0;
    for (const Enemy& enemy : enemies)
        if (enemy.Bonus)
            total += enemy.Bonus->BaseEffectKey().GetSampleEffectAmount();
    return total;
}

std::string TumbekLifelongEnemiesHandler::GetDescription(bool shortForm) const
{
    using engine::Utils::FormatBigNumber;
    std::string text;
    if (!shortForm)
        text = base::Concat(
            Text("base_value"_sym, "Base Value"), ": ", FormatBigNumber(effectKey->GetDefaultComputedAmount()), "%");
    for (const Enemy& enemy : enemies) {
        const std::uint32_t kills = Kills(enemy);
        // Read from the running effect, not computed from the kills; without the effect the line
        // shows +0.
        const std::string amount = base::Concat(
            "+", FormatBigNumber(enemy.Bonus ? enemy.Bonus->BaseEffectKey().GetSampleEffectAmount() : 0));
        text += base::Concat("\n", engine::TagParser::Describe(enemy.Tag), ": ",
            kills == 1 ? Text("1_kill_equals_amount_damage"_sym, "1 Kill = $amount% Damage", {{"$amount", amount}})
                       : Text("count_kills_equals_amount_damage"_sym, "$count Kills = $amount% Damage",
                             {{"$count", FormatBigNumber(kills)}, {"$amount", amount}}));
    }
    return text;
}

}
