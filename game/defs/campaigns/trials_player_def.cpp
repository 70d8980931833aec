/*
 * Works out what one seat contributes to a campaign. ReadData stores the server's figures and
 * brings its damage totals up to the present. For the user's own seat, UpdateActiveAdventureDamage
 * records the damage of the current run, and UpdateActivePlayer turns it into a live DPS; the
 * first only stores, so the second must follow before the change shows.
 */
#include "game/defs/campaigns/trials_player_def.h"

#include "base/number.h"
#include "engine/core/util/utils_text.h"
#include "engine/foundation/safe_read.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/defs/campaigns/trials_campaign_def.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/user/features/user_trials_handler.h"
#include "game/user/party/user_instance_stat_handler.h"

namespace game
{

void TrialsPlayerDef::ReadData(const Json& record)
{
    name = SafeRead::FindString(record, "name"_sym);
    RoleDef = Campaign->Handler->GetRoleDefByID(SafeRead::Int(record, "role_id"_sym));
    hero = OstvarsGameDataSet::Instance().GetHeroDefByID(SafeRead::Int(record, "hero_id"_sym));
    Ilvls = SafeRead::Int(record, "ilvls"_sym);
    CheckedIn = SafeRead::Bool(record, "checked_in"_sym);
    ServerDPS = SafeRead::Int(record, "dps"_sym);
    serverAdventureDamage = SafeRead::Quad(record, "trials_adventure_damage_done"_sym);
    activeAdventureDamage = 0; // damage of a finished run is in the server's figure, or was dealt yesterday
    ServerBonusDPS = SafeRead::Int(record, "bonus_dps"_sym);
    // The server's totals are as old as the last update.
    const Quad since = Quad(ServerDPS) * SafeRead::Int(record, "last_update"_sym);
    // A record 30 seconds old with a DPS of 20 adds 600 to both totals.
    TodayTotalZhavarrDamage = SafeRead::Quad(record, "dmg_today"_sym) + since;
    AllDaysTotalZhavarrDamage = SafeRead::Quad(record, "total_damage"_sym) + since;
}

std::string TrialsPlayerDef::Name() const
{
    constexpr std::int32_t longest = 12;
    return engine::Utils::TuncateString(name.value_or(""), longest);
}

EffectDef* TrialsPlayerDef::GetEffectDef() const
{
    // An empty seat or one without a hero gives null, which the campaign's multiplier takes as no
    // bonus.
    return hero ? hero->TrialsEffectDef() : nullptr;
}

bool TrialsPlayerDef::IsHostPlayer() const
{
    return Campaign->HostPlayer == this;
}

bool TrialsPlayerDef::IsActivePlayer() const
{
    return Campaign->ActivePlayer == this;
}

std::int32_t TrialsPlayerDef::PlayerIndex() const
{
    const auto& seats = Campaign->Players;
    const auto found = std::ranges::find(seats, this, &Ref<TrialsPlayerDef>::Get);
    return found == seats.end() ? -1 : static_cast<std::int32_t>(found - seats.begin());
}

void TrialsPlayerDef::UpdateActiveAdventureDamage(QuellaneGameInstance* party)
{
    // Keeps the highest damage since the last record, so a lower reading can't pull the figure
    // down.
    if (party)
        activeAdventureDamage = std::max(activeAdventureDamage, party->StatHandler().ThisResetDamageDealt);
}

void TrialsPlayerDef::UpdateActivePlayer()
{
    if (!IsActivePlayer())
        return;
    ActiveTotalAdventureDamage = serverAdventureDamage + activeAdventureDamage;
    // Damage counts by its power of ten: 1,000,000 gives 6. The check keeps zero away from the
    // logarithm.
    ActiveAdventureDamageDPS
        = ActiveTotalAdventureDamage > 0 ? base::ToInt32(Quad::Log10(ActiveTotalAdventureDamage)) : 0;
    const double multiplier = Campaign->GetAssaultPartyDPSMult();
    ActiveAssaultEffectBonus = (multiplier - 1) * 100;
    // With a multiplier of 1.5, 6 from damage and a ServerBonusDPS of 4, the result is 1.5 * 10 =
    // 15, and the effect bonus above reads 50 percent.
    ActiveDPS = base::ToInt32(multiplier * (double(ActiveAdventureDamageDPS) + ServerBonusDPS));
    OnDPSUpdated();
}

Quad TrialsPlayerDef::GetTodayBonusZhavarrDamage(float secondsLeftToday) const
{
    const Quad wholeDay = Quad(ServerDPS) * Campaign->DaySeconds;
    // Compares a full day at the present rate with where today is heading. At 10 DPS and 86400
    // seconds, a day is worth 864000; with 50000 done and 80000 seconds left, today ends at
    // 850000, so the result is 14000.
    return wholeDay - Quad::Truncate(TodayTotalZhavarrDamage + double(ServerDPS) * secondsLeftToday);
}

}
