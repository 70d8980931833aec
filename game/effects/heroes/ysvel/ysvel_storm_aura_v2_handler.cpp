/*
 * Primes one random unprimed monster at a time, in a chain where each run of Prime starts the
 * timer for the next. The tracker supplies the candidates, so this handler keeps no list of its
 * own.
 */
#include "game/effects/heroes/ysvel/ysvel_storm_aura_v2_handler.h"

#include "engine/core/util/utils_random.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/monsters/monster.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/effects/core/effect.h"
#include "game/effects/heroes/ysvel/ysvel_prime_tracker_handler.h"
#include "game/effects/keys/effect_key_handler.h"

namespace game
{

void YsvelStormAuraV2Handler::AddEffect()
{
    listen(parentEffectKeyHandler->OnEffectDataChanged, Bind<&YsvelStormAuraV2Handler::DataChanged>(this));
    Prime();
}

void YsvelStormAuraV2Handler::DataChanged()
{
    const float seconds = SafeRead::Float(Data(), "prime_time"_sym);
    // New data can only shorten the wait. With 8 seconds left and a new time of 5 the timer goes
    // to 5; with 3 left it stays at 3.
    if (timer.Active() && seconds < timer.TimeLeft())
        timer.SetTime(seconds);
}

void YsvelStormAuraV2Handler::Prime()
{
    EffectDef* const def = OstvarsGameDataSet::Instance().GetEffectDefByID(SafeRead::Int(Data(), "prime_id"_sym));
    // Without a definition the timer isn't started either, so the chain ends here.
    if (!def)
        return;
    const auto* const tracker = YsvelPrimeTrackerHandler::Of(hero);
    const std::vector<Monster*> unprimed
        = tracker ? tracker->GetStateMonsters(PrimeState::Unprimed) : std::vector<Monster*>();
    if (!unprimed.empty()) {
        const auto prime = New<Effect>(controller, EffectSource(), def, *engine::Utils::GetRandom(unprimed));
        prime->RemoveOnFinish();
        prime->CheckRequirementsAndApply();
    }
    // The list was fetched before the effect was applied, so it tells whether this run had a
    // candidate and picks the wait accordingly.
    StartTimer(timer, SafeRead::Float(Data(), unprimed.empty() ? "no_prime_time"_sym : "prime_time"_sym),
        Bind<&YsvelStormAuraV2Handler::Prime>(this));
}

}
