/*
 * Works out what one key adds to a value, and whether it counts for a query at all.
 * GetEffectKeyValue folds the result of GetComputedAmount into a running value. GetComputedAmount
 * carries a single amount through fixed steps: starting amount, functions, bonuses, multipliers,
 * caps. AllowForQuery is a separate filter that the amount methods don't call. Since amounts can
 * depend on further keys, Calculate and WithBonuses each keep a list in the controller's sim
 * context of what is in work, and use it to break circles.
 */
#include "base/log.h"
#include "base/text.h"
#include "engine/core/util/utils_collections.h"
#include "engine/foundation/safe_read.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/sim_context.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/effects/effect_key_def.h"
#include "game/defs/heroes/upgrade_def.h"
#include "game/effects/amounts/arithmetic.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/collection/effect_key_query_params.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/effect_key_data.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/effects/keys/effect_key_params.h"
#include "game/rules/byarea/hero_changes_by_area.h"
#include "game/rules/game_rules.h"
#include "game/server/server_requests.h"

namespace game
{

namespace
{

// Depth at which WithBonuses gives up: it reports the handlers in work and returns the amount
// without static bonuses.
constexpr std::size_t mostNested = 100;

// The owners whose bonuses are being computed. They may depend on other keys, whose bonuses depend on further ones.
struct BonusesInWork : base::Object {
    // Used as a stack by WithBonuses, which pushes before it asks for bonuses and pops on leaving.
    std::vector<const EffectKeyHandler*> handlers;
};

// The keys whose amounts are being calculated by functions
struct AmountsInWork : base::Object {
    // A key may be in here twice, because Calculate lets it in once more for a health question.
    std::vector<const EffectKey*> keys;
};

// Describes a handler for the report. `place` counts from the newest one.
std::string Describe(const EffectKeyHandler& handler, std::size_t place)
{
    const Effect& effect = handler.Parent();
    Json about;
    about.Set("stack_index"_sym, base::Concat(place));
    about.Set("key"_sym, handler.Key());
    about.Set("effect_name"_sym, effect.Name());
    about.Set("effect_id"_sym, base::Concat(effect.Def().ID));
    about.Set("owner_name"_sym, effect.OwnerName());
    if (const OstvarsGameController* const controller = effect.Controller())
        about.Set("game_instance_id"_sym, base::Concat(controller->GameInstance().GameInstanceId()));
    return about.Write();
}

// Reports once per run of the program, since the static flag turns later calls away. Handlers are
// listed oldest first: with 100 in work their indices run from 100 down to 1, and `last`, which
// was refused entry, gets 0.
void ReportTooDeep(const std::vector<const EffectKeyHandler*>& handlers, const EffectKeyHandler& last)
{
    static bool reported = false;
    if (std::exchange(reported, true))
        return;
    std::vector<std::string> lines;
    for (std::size_t i = 0; i < handlers.size(); ++i)
        lines.push_back(Describe(*handlers[i], handlers.size() - i));
    lines.push_back(Describe(last, 0));
    const std::string report = base::Concat("Effect Stack Overflow! Stack Info:\n", base::Join(lines, ",\n"));
    ServerRequests::Instance().ReportException("exception", report, {});
    base::Log::Error(report);
}

}

// An amount set on this key alone goes before the handler's. Only its presence is tested, so a
// local 0 counts too.
Quad EffectKey::GetBaseAmount() const
{
    return LocalAmount ? *LocalAmount : handler->Amount();
}

Quad EffectKey::GetDefaultComputedAmount(Symbol amountKey, HeroMultipliers multipliers) const
{
    return GetComputedAmount(amountKey, nullptr, nullptr, multipliers);
}

// The order of the steps decides the result. An amount of 100 with bonusMult 2, bonusAdditive 10
// and a cap of 150 becomes 210 and is then cut to 150; capping first would let the bonuses exceed
// the cap. A null `asked` stands for the controller's own query, a null `owner` for the key's
// first collection.
Quad EffectKey::GetComputedAmount(
    Symbol amountKey, const EffectKeyQueryParams* asked, IEffectOwner* owner, HeroMultipliers multipliers) const
{
    if (!controller)
        throw base::MissingObject("GetComputedAmount(): EffectKey.controller == null!");
    // Leaves before lastComputedAmount is touched, so a blocked key doesn't raise the change flag
    // here.
    if (blockedByCondition)
        return 0;
    const EffectKeyQueryParams& query = asked ? *asked : controller->ControllerQueryParams();
    if (!owner)
        owner = FirstCollection();
    const EffectKeyParams& params = handler->GetEffectKeyParams();
    const EffectKeyDef& def = handler->Def();

    // A user-action-only query reads the shared "amount" unless UseComputedAmountForStaticDPS is
    // set, which passes over both LocalAmount and the handler's current amount. Otherwise a given
    // amountKey names the entry to read, and an empty one means the base amount.
    Quad amount = query.UserActionDependentOnly && !params.UseComputedAmountForStaticDPS
        ? params.SharedData().GetQuad("amount"_sym)
        : !amountKey.IsEmpty() ? params.SharedData().GetQuad(amountKey)
                               : GetBaseAmount();
    // Stays empty when the static value replaces the amount, so that the key's own function is
    // then skipped in both places below.
    AmountFunction calculation;
    if (query.UserActionDependentOnly && !handler->IsUserDependentEffectValue())
        amount = params.StaticBaseDPSValue;
    else
        calculation = handler->AmountCalculator();
    // The exchange empties `calculation`, so a function that runs before the bonuses can't run a
    // second time after the multipliers.
    if (calculation && def.AmountCalcLocation == AmountCalculationLocation::BeforeBonus)
        amount = Calculate(std::exchange(calculation, {}), query, owner, amount);
    for (const AmountFunction& additional : additionalCalculations)
        amount = Calculate(additional, query, owner, amount);
    // A key without BonusKeys takes bonuses for whatever amount is asked; with them, only for the
    // amount names in the list.
    if (!def.ManualBonusCalc && (!def.BonusKeys || def.BonusKeys->Contains(amountKey)))
        amount = WithBonuses(amount, query);
    if (multipliers == HeroMultipliers::Included)
        amount = WithMultipliers(amount, query, owner);
    if (calculation)
        amount = Calculate(calculation, query, owner, amount);
    // Both caps bound the amount from above only. A negative cap of the effect means that there is
    // none, while 0 is a real cap.
    if (params.EffectCap)
        amount = Quad::Min(*params.EffectCap, amount);
    if (const Quad cap = effect->EffectCap(); cap >= 0)
        amount = Quad::Min(cap, amount);

    // The flag is raised only if the result differs from the last one, so asking again for an
    // unchanged amount signals nothing.
    if (amount != lastComputedAmount) {
        lastComputedAmount = amount;
        handler->SetComputedAmountChangedFlag();
    }
    return amount;
}

// Enters the key in the list while its function runs. If the function asks for this key's amount
// again, directly or through other keys, the nested call returns 0 instead of recursing without
// end.
Quad EffectKey::Calculate(
    const AmountFunction& calculation, const EffectKeyQueryParams& query, IEffectOwner* owner, Quad amount) const
{
    std::vector<const EffectKey*>& inWork = controller->GetSimContext().Get<AmountsInWork>().keys;
    // A key doesn't count in what its own amount depends on. In the health of heroes it counts with its plain amount.
    if (const auto times = std::ranges::count(inWork, this);
        times > 1 || (times == 1 && !Amounts::HealthQuestion::IsAskedFor(*this)))
        return 0;
    inWork.push_back(this);
    // Pops on every way out, exceptions included. A key left behind would yield 0 in later
    // calculations.
    struct End {
        std::vector<const EffectKey*>& inWork;
        ~End() { inWork.pop_back(); }
    } const end{inWork};
    return calculation(const_cast<EffectKey*>(this), query, owner, amount, &controller->ActiveCampaign());
}

// Starting from 1 gives the joint factor of functions that multiply: two that multiply by 0.5 and
// by 3 yield 1.5. The key must have a controller.
Quad EffectKey::GetAdditionalCalculationsBonus() const
{
    Quad bonus = 1;
    for (const AmountFunction& additional : additionalCalculations)
        bonus = Calculate(additional, controller->ControllerQueryParams(), FirstCollection(), bonus);
    return bonus;
}

// An ordinary query uses the bonuses already stored on the key. A user-action-only query can't,
// since those may include other effects, so it gathers the bonuses anew with a static query.
Quad EffectKey::WithBonuses(Quad amount, const EffectKeyQueryParams& query) const
{
    if (!query.UserActionDependentOnly)
        return amount * bonusMult + bonusAdditive;
    EffectKeyCollection* const bonuses = effect->EffectBonuses();
    if (!bonuses)
        return amount;
    std::vector<const EffectKeyHandler*>& inWork = controller->GetSimContext().Get<BonusesInWork>().handlers;
    if (inWork.size() >= mostNested) {
        ReportTooDeep(inWork, *handler);
        return amount;
    }
    if (engine::Utils::Contains(inWork, handler))
        return amount; // a bonus never feeds on itself
    inWork.push_back(handler);
    struct End {
        std::vector<const EffectKeyHandler*>& inWork;
        ~End() { inWork.pop_back(); }
    } const end{inWork};

    // The two sets are made at the first static query and then reused, which is why valueOf clears
    // them each time.
    if (!staticBonusMult) {
        staticBonusMult = EffectBonusHandler::GetMultiplicativeBonusSet(false, "effect_bonuses_mult_static_dps"_sym);
        staticBonusAdditive = EffectBonusHandler::GetAdditiveBonusSet(false, "effect_bonuses_add_static_dps"_sym);
    }
    IEffectOwner* const bonusOwner = bonuses->Owner();
    // AlwaysAllowFrom lets keys of the bonus owner pass IsOwnerFit even while that hero is dead or
    // benched. It is null if the owner is no hero.
    const EffectKeyQueryParams staticQuery{.Controller = controller,
        .AlwaysAllowFrom = OstvarsObjects::GetThisAs<Hero>(bonusOwner),
        .UserActionDependentOnly = true};
    const auto valueOf = [&](EffectBonusHandler& set, Quad fixed) {
        set.Clear();
        set.SetStaticBonus(fixed);
        Effect::CheckBonusUpdate(controller, bonusOwner, 0, set, {}, &staticQuery);
        return set.GetBonus();
    };
    // The additive part isn't multiplied: 10 with a factor of 1.5 and an addition of 4 gives 19.
    const Quad mult = valueOf(*staticBonusMult, effect->GetStaticBonusMult());
    return amount * mult + valueOf(*staticBonusAdditive, effect->GetStaticBonusAdditive());
}

Quad EffectKey::WithMultipliers(Quad amount, const EffectKeyQueryParams& query, IEffectOwner* owner) const
{
    IEffectOwner* const on = target;
    Hero* const source = effect->Owner();
    // The hero on the key's target goes first; the `owner` passed in stands in only if the target
    // is no hero.
    if (Key() != "increase_buff_effects_from_ostvar"_sym) {
        Hero* const hero = OstvarsObjects::GetThisAs<Hero>(on);
        amount *= GetHeroSpecificMultipliers(controller, effect->Def(),
            hero ? hero : OstvarsObjects::GetThisAs<Hero>(owner), source, Source(), handler,
            query.UserActionDependentOnly);
    }
    // Needs a source hero, a formation ability and OutgoingBuffs. Keys that belong to either of
    // the two chains are left out.
    if (source && isFromFormationAbility && handler->GetEffectKeyParams().OutgoingBuffs
        && !EffectKeyCollection::EffectInChain(Key(), "outgoing_effect_bonuses_mod"_sym)
        && !EffectKeyCollection::EffectInChain(Key(), "positional_effect_bonuses_mod"_sym))
        amount *= OutgoingMultipliers(controller, effect->Def(), isPositionalAbility, *source, false);
    if (on)
        amount *= handler->GetEffectAmountOnTarget(on->AsFormationSlot());
    return amount;
}

namespace
{

// Nearly every effect counts once.
Quad Power(Quad factor, std::int32_t count)
{
    return count == 1 ? factor : Quad::Pow(factor, count);
}

}

// With input 200, a percent key of 50 and a count of 2, Additive gives 300, Multiplicative 200 *
// 1.5 * 1.5 = 450, and MultiplicativeAddPools 200 * (1 + 1) = 400.
Quad EffectKey::GetEffectKeyValue(Quad input, const EffectKeyQueryParams* query, EffectKeyCombineMode mode,
    IEffectOwner* owner, Symbol amountKey, HeroMultipliers multipliers) const
{
    const Quad amount = GetComputedAmount(amountKey, query, owner, multipliers);
    const std::int32_t count = effect->Count();
    const EffectKeyDef& def = handler->Def();
    switch (mode) {
    case EffectKeyCombineMode::Additive:
        return def.Negative ? input - amount * count : input + amount * count;
    case EffectKeyCombineMode::Multiplicative:
        // Without IsPercentBonus the amount is the factor itself, so a negative key divides by it.
        if (!def.IsPercentBonus)
            return def.Negative ? input / Power(amount, count) : input * Power(amount, count);
        // Repeated reductions compound: 25 percent twice takes 200 to 112.5, where the pooled mode
        // would give 100.
        if (def.Negative)
            return input * Power(1 - amount / 100, count);
        return input * Power(1 + amount / 100, count);
    case EffectKeyCombineMode::MultiplicativeAddPools:
        if (!def.IsPercentBonus)
            return def.Negative ? input / (amount * count) : input * (amount * count);
        return def.Negative ? input * (1 - amount / 100 * count) : input * (1 + amount / 100 * count);
    case EffectKeyCombineMode::NotUsed:
        // The running value is dropped here, not passed on: the result is 0 whatever the input
        // was.
        base::Log::Error("WARNING! Shouldn't query the effect value of a chain that uses EffectKeyCombineMode.NotUsed. "
                         "This is only for grouping related effects!");
        return 0;
    }
    return input;
}

// Functions or target scaling make a key unsteady at once. After that, an effect without an owner
// is steady whatever mayBeMultiplied says; one with an owner also needs that neither the hero nor
// the upgrade it comes from sees multipliers.
bool EffectKey::IsSteady(bool mayBeMultiplied) const
{
    if (!additionalCalculations.empty() || !handler->AmountFuncName().IsEmpty() || handler->ScalesTargets())
        return false;
    Hero* const source = effect->Owner();
    if (!source)
        return true;
    UpgradeDef* const upgrade = OstvarsObjects::GetThisAs<UpgradeDef>(Source());
    return !mayBeMultiplied && !source->EffectKeys().SeesMultipliers()
        && !(upgrade && upgrade->EffectKeys().SeesMultipliers());
}

// --- Whether it counts

bool EffectKey::AllowForQuery(const EffectKeyQueryParams& query) const
{
    if (query.Controller && !query.Controller->Inited())
        return false;
    // A user-action-only query takes nothing but user action effects; any other query refuses keys
    // that are StaticDPSOnly.
    if (query.UserActionDependentOnly ? !handler->IsUserActionEffect : handler->Def().StaticDPSOnly)
        return false;
    if (blockedByGameChange || blockedByCondition)
        return false;
    // A key on an empty slot doesn't count, and one on an escort's slot counts only if that escort
    // owns the effect.
    if (const FormationSlot* const slot = OstvarsObjects::GetThisAs<FormationSlot>(Target())) {
        const Hero* const hero = slot->GetHero();
        if (!hero || (hero->IsEscort() && effect->Owner() != hero))
            return false;
    }
    // Only owned keys depend on the state of their hero. PrepareKey disowns those whose effect
    // needs no active owner, and AlwaysOn in either place waives the test.
    if (owned && !handler->GetEffectKeyParams().AlwaysOn && !handler->Def().AlwaysOn && !IsOwnerFit(query))
        return false;
    if (!query.IncludeBuffs && OstvarsObjects::IsThis<BuffDef>(Source()))
        return false;
    // The query's own filter comes last, so it sees only keys that have passed every other test.
    return !query.FilterFunc || query.FilterFunc(const_cast<EffectKey&>(*this));
}

Hero* EffectKey::CountsWith() const
{
    Hero* const owner = effect->Owner();
    return owner ? owner : OstvarsObjects::GetThisAs<Hero>(Target());
}

// Without a hero there is nothing to test, and the hero in AlwaysAllowFrom passes before death,
// bench or blocking are looked at.
bool EffectKey::IsOwnerFit(const EffectKeyQueryParams& query) const
{
    const Hero* const hero = CountsWith();
    if (!hero || query.AlwaysAllowFrom == hero)
        return true;
    if (!query.IncludeFromDeadHeroes && !hero->Alive())
        return false;
    if (!query.IncludeBenchedHeroes && hero->Benched() && !hero->InitTimeWillBeInFormation())
        return false;
    // Beyond this line the hero is blocked. Its effect then counts only if the current rules list
    // the effect's ID; without such rules it doesn't.
    if (!query.WithStatus || !hero->IsBlocked(controller ? &controller->GameInstance() : nullptr))
        return true;
    const GameRules* const rules = controller ? controller->CurrentRules() : nullptr;
    return rules && rules->HeroesBlockedByArea
        && engine::Utils::Contains(rules->HeroesBlockedByArea->BlockedHeroEffects, effect->Def().ID);
}

const EffectKeyQueryParams& EffectKey::GetQueryParams(OstvarsGameController* controller, bool usurpOrObserve)
{
    // Static, so that the returned reference stays valid after the call.
    static const EffectKeyQueryParams withoutController{};
    if (!controller)
        return withoutController;
    return usurpOrObserve ? controller->ControllerQueryParamsUseUsurpObserveEffectBonusShim()
                          : controller->ControllerQueryParams();
}

}
