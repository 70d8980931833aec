/*
 * Keeps the amount of a buff_upgrade effect on the hero in step with the ages in the formation:
 * UpdateBuff asks AreYoung and sets either this key's computed amount or 0. That happens once at
 * the start, then whenever a hero changes slots or the key's own amount changes. A completed area
 * goes through the same age test before it counts for the achievement. Apart from this, a looping
 * timer decides whether the ultimate is enabled.
 */
#include "game/effects/generic/dfa1.h"

#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/formation/formation.h"
#include "game/battle/heroes/hero.h"
#include "game/defs/effects/effect_def.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/user/party/user_instance_stat_handler.h"
#include "game/visuals/characters/heroes/quarrom_ultimate.h"

#include <numeric>

namespace game
{

void DFA1::AddEffect()
{
    if (!hero)
        return;
    buff = Begin(EffectDef::GetEffectDefFromString("buff_upgrade,0,7844,0"), *hero, {.Source = hero});
    listen(hero->EffectKeys().EffectKeyAmountChanged, Bind<&DFA1::AmountChanged>(this));
    listen(campaignEvents->HeroSlotChanged, Bind<&DFA1::UpdateBuff>(this));
    listen(campaignEvents->AreaCompleted, Bind<&DFA1::AreaCompleted>(this));
    StartTimer(timer, 0.1f, Bind<&DFA1::LookForUltimates>(this), engine::Repeat::Loop);
    UpdateBuff();
}

bool DFA1::AreYoung() const
{
    // A negative setting becomes 0 here, because the cast to an unsigned type would turn it into a
    // huge count.
    const auto count = static_cast<std::size_t>(std::max(0, SafeRead::Int(Data(), "num_of_youngest"_sym, 1)));
    std::vector<std::int32_t> ages;
    for (const Hero* const one : formation->GetNonEscortHeroes())
        if (const std::int32_t age = one->StatFromString("age"_sym); age >= 0)
            ages.push_back(age);
    if (ages.size() < count)
        return false;
    // Once sorted, the youngest come first. With a count of 2, the ages 30, 8 and 12 give 8 + 12 =
    // 20, which passes if max_age_sum is at least 20.
    std::ranges::sort(ages);
    return std::accumulate(ages.begin(), ages.begin() + std::ptrdiff_t(count), std::int64_t())
        <= SafeRead::Int(Data(), "max_age_sum"_sym, 1);
}

void DFA1::UpdateBuff()
{
    if (EffectKeyHandler* const key = buff ? buff->GetEffectKeyByKey("buff_upgrade"_sym) : nullptr)
        key->SetEffectAmount(AreYoung() ? effectKey->GetDefaultComputedAmount() : 0);
}

void DFA1::AmountChanged(EffectKeyCollection&, EffectKey& changed)
{
    // The buff's key is a different one, so setting its amount can't lead back into UpdateBuff
    // from here.
    if (&changed == effectKey)
        UpdateBuff();
}

void DFA1::AreaCompleted()
{
    if (!AreYoung())
        return;
    StatHandlerInstanced().CountForAccount("DAchievement"_sym);
}

void DFA1::LookForUltimates()
{
    if (hero->UltimateAttack())
        SetUltimateEnabled(std::ranges::any_of(formation->GetNonEscortHeroes(), [this](Hero* other) {
            return FormationCharacterAnimationQuarromUltimate::HeroHasValidUlt(*hero, *other);
        }));
}

}
