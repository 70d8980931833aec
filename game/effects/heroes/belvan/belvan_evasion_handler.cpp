/*
 * An attack on the hero comes as two events: BeforeAttack pays stacks and begins the evasion
 * effect, AfterAttack ends it and looks whether it held. Around this, the stack limit follows his
 * overwhelm and the monsters' power boost, Restore adds stacks on a looping timer, and a new area
 * sets them afresh. A second timer is started when he becomes overwhelmed and stopped when he no
 * longer is; the time it has run is what goes into his record.
 */
#include "game/effects/heroes/belvan/belvan_evasion_handler.h"

#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/effects/effect_def.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/effect_stacks.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/user/stats/user_stat_handler.h"

namespace game
{

namespace
{

const Symbol& record = "BelvanCantTouchThis"_sym;

}

BelvanEvasionHandler::BelvanEvasionHandler()
{
    // The record is thus also written while the time runs, not only when a hit ends it.
    unhit.OnSecondsChanged = Bind<&BelvanEvasionHandler::UpdateRecord>(this);
}

void BelvanEvasionHandler::Init(EffectKey& key)
{
    BaseActiveEffectKeyHandler::Init(key);
    // AddEffect makes the same test and then adds no listeners, so the methods they call can use
    // both pointers without asking.
    if (!hero || !effectStacks)
        return;
    // The limit must be known first, as he starts with full stacks. If there is no limit, he
    // starts with none.
    UpdateMaxStacks();
    effectStacks->SetStackCount(static_cast<double>(effectStacks->MaxStacks().value_or(0)));
}

void BelvanEvasionHandler::AddEffect()
{
    using H = BelvanEvasionHandler;
    if (!hero || !effectStacks)
        return;
    listen(campaignEvents->AreaChanged, Bind<&H::AreaChanged>(this));
    listen(campaignEvents->HeroAttackedPreDamage, Bind<&H::BeforeAttack>(this));
    listen(campaignEvents->HeroAttacked, Bind<&H::AfterAttack>(this));
    listen(campaignEvents->HeroOverwhelmThresholdChanged, Bind<&H::OverwhelmChanged>(this));
    listen(campaignEvents->PowerBoostHappened, Bind<&H::UpdateMaxStacks>(this));
    listen(campaignEvents->PowerBoostCleared, Bind<&H::UpdateMaxStacks>(this));
    listen(campaignEvents->HeroOverwhelmedChanged, Bind<&H::OverwhelmedChanged>(this));
    StartTimer(restoring, SafeRead::Float(Data(), "restore_time"_sym), Bind<&H::Restore>(this), engine::Repeat::Loop);
}

// --- Stacks

Quad BelvanEvasionHandler::Count(Amounts::AmountRule& what) const
{
    return what({effectKey, controller->ControllerQueryParams(), effectKey->Target(), 0, activeCampaign});
}

void BelvanEvasionHandler::UpdateMaxStacks()
{
    // At least 1, so monsters without a boost don't shrink the divisor.
    const Quad boost = Quad::Max(1, Count(Amounts::MaxMonsterPowerBoost));
    // With a boost of 3, 1 added before, a factor of 2 and 4 added after, the divisor is (3 + 1) *
    // 2 + 4 = 12. An overwhelm of 65 then allows 5 stacks, the fraction being cut off.
    const Quad divisor
        = (boost + SafeRead::Int(Data(), "enrage_pre_add"_sym)) * SafeRead::Float(Data(), "enrage_mult"_sym, 1)
        + SafeRead::Int(Data(), "enrage_post_add"_sym);
    // A divisor of zero leaves the former limit in place.
    if (divisor != Quad::Zero)
        effectStacks->SetMaxStacks(static_cast<std::int32_t>(Quad(hero->Overwhelm()) / divisor));
}

void BelvanEvasionHandler::OverwhelmChanged(ActiveCampaignData&, Hero* changed)
{
    if (changed == hero)
        UpdateMaxStacks();
}

void BelvanEvasionHandler::AreaChanged()
{
    // The fraction is cut before the last addition. An overwhelm of 25, 4 added before, a factor
    // of 0.5 and 2 added after give 14.5, then 14, then 16. The result replaces the old count,
    // whether that was higher or lower.
    const float stacks = SafeRead::Float(Data(), "start_mult"_sym, 1)
        * static_cast<float>(hero->Overwhelm() + SafeRead::Int(Data(), "start_pre_add"_sym));
    effectStacks->SetStackCount(std::trunc(stacks) + SafeRead::Int(Data(), "start_post_add"_sym));
}

void BelvanEvasionHandler::Restore()
{
    // The timer goes on while he is dead, but brings nothing back.
    if (!hero->Alive())
        return;
    // The more heroes the rule counts, the more come back: 6 heroes at 2 stacks each give 12.
    effectStacks->AddStackCount(
        static_cast<std::int32_t>(Count(Amounts::CountHeroes) * SafeRead::Int(Data(), "stacks_to_restore"_sym)));
}

// --- Attacks

void BelvanEvasionHandler::BeforeAttack(ActiveCampaignData&, Hero& attacked)
{
    // The number needed to evade and the number spent are separate values in the data.
    if (&attacked != hero || effectStacks->StackCount() < SafeRead::Int(Data(), "stacks_to_trigger"_sym))
        return;
    effectStacks->AddStackCount(-SafeRead::Int(Data(), "stacks_to_use"_sym));
    // No second effect begins while one is held, so AfterAttack has just one to end.
    if (!evasion)
        evasion = Begin(EffectDef::GetEffectDefFromJSONObject(Data()["evasion_effect"_sym]), *effectKey->Target());
    UserEvents().FireSimpleEvent(*gameInstance, "BelvanEvasionTriggered"_sym);
}

void BelvanEvasionHandler::AfterAttack(ActiveCampaignData&, Hero& attacked)
{
    if (&attacked != hero)
        return;
    // Must be read before the effect is ended, or every attack would look like a hit.
    const bool evaded = evasion && evasion->EffectActive(); // its requirements may not have held
    End(evasion);
    // A hit starts the time anew, but only if it is running, that is, while he is overwhelmed.
    if (!evaded && unhit.Active())
        BeginRecord();
}

// --- His record

void BelvanEvasionHandler::OverwhelmedChanged(ActiveCampaignData&, Hero& changed, bool isOverwhelmed)
{
    if (&changed != hero)
        return;
    if (isOverwhelmed)
        return BeginRecord();
    // The record is worked out from the timer, so it is stored before the timer stops.
    UpdateRecord();
    unhit.Stop();
}

void BelvanEvasionHandler::BeginRecord()
{
    // Stores the run that ends here before the timer is started over and its time is lost.
    UpdateRecord();
    // The timer's length is also the longest time that can be recorded.
    StartTimer(unhit, SafeRead::Float(Data(), "achievement_time"_sym), Bind<&BelvanEvasionHandler::UpdateRecord>(this));
}

void BelvanEvasionHandler::UpdateRecord()
{
    // Time run so far, in full seconds: of 30 seconds with 12.5 left, 17 count.
    const auto seconds = static_cast<std::int32_t>(unhit.Duration() - unhit.TimeLeft());
    if (seconds > StatHandler().GetStatValue(record))
        StatHandler().SetStatValue(record, seconds, gameInstance);
}

}
