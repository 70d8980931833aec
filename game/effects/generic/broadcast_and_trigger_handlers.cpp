/*
 * Two handlers that react to events named in their data. ExpressionOnTrigger compiles up to two
 * expressions in Init, starts a trigger in AddEffect, and evaluates them each time it fires: first
 * one for each hero, whose results are summed, then one that can use the sum.
 * UpdateStatFromBroadcastHandler writes a broadcast value into a stat if it compares as wanted
 * with the present one.
 */
#include "game/effects/generic/broadcast_and_trigger_handlers.h"

#include "base/log.h"
#include "engine/core/util/utils_comparison.h"
#include "engine/foundation/mini_eval.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/formation/formation.h"
#include "game/battle/heroes/hero.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/core/common_expressions.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_trigger_handler.h"
#include "game/user/stats/user_stat_handler.h"

namespace game
{

void ExpressionOnTrigger::Init(EffectKey& key)
{
    BaseActiveEffectKeyHandler::Init(key);
    if (SafeRead::GetString(Data(), "trigger_name"_sym).empty())
        base::Log::Error("expression_on_trigger: a trigger name must be provided");
    const auto compiled = [this](Symbol name) {
        const std::string text = SafeRead::GetString(Data(), name);
        // A missing expression becomes null, and Triggered skips it.
        return text.empty() ? nullptr : engine::MiniEval::Compile(text);
    };
    perHero = compiled("per_hero_expr"_sym);
    perTrigger = compiled("per_trigger_expr"_sym);
}

void ExpressionOnTrigger::AddEffect()
{
    EffectKeyCollection* const bonuses = effect->EffectBonuses();
    trigger
        = New<EffectTriggerHandler>(controller, *effect, parentEffectKeyHandler, bonuses ? bonuses->Owner() : nullptr);
    trigger->OnTrigger.Add(Bind<&ExpressionOnTrigger::Triggered>(this));
    const Json& details = Data()["trigger_details"_sym];
    // Without "trigger_details" the trigger gets the whole data of the key as its details.
    trigger->Activate(SafeRead::GetSymbol(Data(), "trigger_name"_sym),
        SafeRead::ListString(Data(), "trigger_params"_sym), details.IsNothing() ? Data() : details);
}

void ExpressionOnTrigger::RemoveEffect()
{
    if (const Ref<EffectTriggerHandler> ended = std::exchange(trigger, nullptr))
        ended->Deactivate();
}

void ExpressionOnTrigger::Triggered(std::int32_t count)
{
    double sum = 0;
    std::int32_t heroes = 0;
    // Heroes are counted in the same loop, so without a "per_hero_expr" both the sum and
    // "num_heroes" are 0.
    if (perHero)
        for (Hero* const one : formation->GetHeroes()) {
            sum += CommonExpressions::HeroExpression(controller, *perHero, one, Data());
            ++heroes;
        }
    if (!perTrigger)
        return;
    // Names are looked up in a fixed order: the three values from here, then the general
    // expressions, then the key's data. A data field called "trigger_count" would therefore not be
    // read. If each of 5 heroes yields 2, "per_hero_count" is 10 and "num_heroes" is 5.
    perTrigger->InvokeWithPooledContext([&](engine::MiniContext& context, Symbol name) {
        if (name == "trigger_count"_sym)
            context.Write(name, count);
        else if (name == "per_hero_count"_sym)
            context.Write(name, sum);
        else if (name == "num_heroes"_sym)
            context.Write(name, heroes);
        else if (!CommonExpressions::GenericExpressions(controller, context, name))
            engine::MiniUtils::TryInitFieldFromDict(context, name, Data());
    });
}

void UpdateStatFromBroadcastHandler::AddEffect()
{
    listen(campaignEvents->BroadcastStacks, Bind<&UpdateStatFromBroadcastHandler::BroadcastStacks>(this));
}

void UpdateStatFromBroadcastHandler::BroadcastStacks(ActiveCampaignData&, Symbol name, std::int32_t value)
{
    const Symbol stat = SafeRead::GetSymbol(Data(), "stat_name"_sym);
    if (name != SafeRead::GetSymbol(Data(), "broadcast_name"_sym) || stat.IsEmpty())
        return;
    const auto comparison = engine::Utils::GetComparisonOp(SafeRead::GetString(Data(), "comparison_op"_sym, "<"));
    // The stat stands on the left of the comparison. With the default "<", a stat of 5 and a
    // broadcast of 8 give 5 < 8, so 8 is stored, while a broadcast of 3 changes nothing; the stat
    // thus keeps the highest value. An operator that yields no comparison leaves the stat as it
    // is.
    if (comparison && engine::Utils::MakeComparison(StatHandler().GetStatValue(stat), comparison, value))
        StatHandler().SetStatValue(stat, value, gameInstance);
}

}
