/*
 * Evaluates formulas found in a key's data and works out averages over the heroes in the
 * formation. The usual path is to collect the heroes, evaluate the formula once for each, add up
 * whole numbers and, where the data ask for it, pass the sum through a second formula. Names in a
 * formula are resolved by callbacks, which offer the computed values first and in several
 * functions fall back to the key's data. Counting another upgrade's stacks also needs a small
 * reader object in the simulation context, through which a formula can call back into the heroes'
 * handlers.
 */
#include "base/small_list.h"
#include "engine/foundation/mini_eval.h"
#include "engine/foundation/safe_read.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/area_level.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/sim_context.h"
#include "game/defs/effects/i_effect_owner.h"
#include "game/defs/heroes/hero_def.h"
#include "game/effects/amounts/amount_functions.h"
#include "game/effects/core/common_expressions.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/effects/keys/effect_stacks.h"
#include "game/effects/keys/effect_target_params.h"
#include "game/user/party/user_instance_hero_handler.h"

// Counts that the data give as formulas, and averages of the party.
namespace game::Amounts
{

namespace
{

template <class Visit>
void ForEachFielded(const AmountQuestion& asked, const Visit& visit)
{
    // Without a running controller nobody is visited, so callers end up with a sum of 0. Empty
    // slots and escorts are skipped.
    if (OstvarsGameController* const controller = asked.RunningController())
        for (const FormationSlot* const slot : controller->GetFormation().Slots())
            if (Hero* const hero = slot->GetHero(); hero && !hero->IsEscort())
                visit(*hero);
}

// Finds the heroes for whom a "per hero" formula is evaluated: the formation, or the first of "per_hero_targets".
using Heroes = base::SmallList<Hero*, 16>;
void FindExpressionHeroes(const AmountQuestion& asked, Heroes& heroes)
{
    const auto add = [&heroes](Hero* hero) {
        // Several targets can lead to the same hero, and without the last check his value would
        // enter the sum more than once.
        if (hero && !hero->IsEscort() && !heroes.Contains(hero))
            heroes.Add(hero);
    };
    const std::span<const Json> targets = asked.Data()["per_hero_targets"_sym].Items();
    if (targets.empty()) {
        ForEachFielded(asked, [&add](Hero& hero) { add(&hero); });
        return;
    }
    // Only the first entry is used; further ones in the list have no effect.
    const EffectTargetParams params(targets.front());
    if (params.TargetName() == "effect_key_slot"_sym) {
        if (const FormationSlot* const slot = asked.TargetSlot()) // a benched hero has none
            add(slot->GetHero());
        return;
    }
    const Hero* const source = asked.SourceHero();
    // These targets are found relative to the slot of the source, so a source off the field leaves
    // the list empty.
    if (source && source->Slot())
        for (IEffectOwner* const target : params.GetTargets(nullptr, asked.Controller(), source->Slot()))
            add(OstvarsObjects::GetThisAs<Hero>(target));
}

std::int32_t ValueFor(const AmountQuestion& asked, engine::MiniExpr& expression, Hero& hero)
{
    // The value becomes a whole number for each hero, before it is added up, so fractions of
    // several heroes do not combine into another point.
    return static_cast<std::int32_t>(
        Quad(CommonExpressions::HeroExpression(asked.Controller(), expression, &hero, asked.Data())));
}

}

Quad GetPerHeroLevelsPastSoftcap(const AmountQuestion& asked)
{
    const std::string_view formula = asked.Text("per_hero_expr"_sym);
    // Compiled once and reused for every hero. A missing formula leaves this empty and selects the
    // built-in count below.
    const Ref<engine::MiniExpr> expression = formula.empty() ? nullptr : engine::MiniEval::Compile(formula);
    std::int64_t sum = 0;
    ForEachFielded(asked, [&](Hero& hero) {
        // Heroes below their cap count as 0 and do not offset the others: with a cap of 100,
        // levels 120 and 90 give 20.
        sum += expression ? ValueFor(asked, *expression, hero)
                          : std::max(0, hero.Level() - CommonExpressions::GetHeroSoftCapLevel(hero.Def().ID));
    });
    return sum;
}

Quad GetPerHeroAttribute(const AmountQuestion& asked)
{
    if (!asked.RunningController())
        return 0;
    // Count and heroes stay at 0 and empty without a "per_hero_expr", but a "post_process_expr" is
    // still evaluated with them.
    std::int64_t count = 0;
    Heroes heroes;
    if (const std::string_view formula = asked.Text("per_hero_expr"_sym); !formula.empty()) {
        const Ref<engine::MiniExpr> expression = engine::MiniEval::Compile(formula);
        FindExpressionHeroes(asked, heroes);
        for (Hero* const hero : heroes)
            count += ValueFor(asked, *expression, *hero);
    }
    const std::string_view after = asked.Text("post_process_expr"_sym);
    if (after.empty())
        return count;
    // The order of the branches sets the precedence: the sum and the number of heroes come first,
    // then the general expressions, and the key's data last. An entry called "input" in the data
    // therefore cannot replace the sum. The result is cut to a whole number.
    return static_cast<std::int64_t>(engine::MiniEval::Eval(after, [&](engine::MiniContext& context, Symbol id) {
        if (id == "input"_sym)
            context.Write(id, count);
        else if (id == "num_targets"_sym)
            context.Write(id, heroes.Count());
        else if (!CommonExpressions::GenericExpressions(asked.Controller(), context, id))
            MiniUtils::TryInitFieldFromDict(context, id, asked.Data());
    }));
}

Quad GetPartyStatAverage(const AmountQuestion& asked)
{
    const Symbol stat = asked.Name("stat"_sym);
    std::int32_t sum = 0;
    std::int32_t count = 0;
    ForEachFielded(asked, [&](const Hero& hero) {
        // A stat can come with several values, of which the largest counts. A hero without any
        // adds 0 but still enlarges the number the sum is divided by.
        const std::vector<std::int32_t> values = hero.StatsFromString(stat, DefQueryType::Current, true);
        sum += values.empty() ? 0 : std::ranges::max(values);
        ++count;
    });
    // Both are integers, so the average is cut: a sum of 50 over three heroes gives 16. The check
    // avoids dividing by zero for an empty formation.
    return count > 0 ? sum / count : 0;
}

Quad GetStatAverageOverValue(const AmountQuestion& asked)
{
    // An average below the value gives 0 instead of a negative count: 16 over a value of 10 gives
    // 6, and 8 gives 0.
    return Quad::Max(0, GetPartyStatAverage(asked) - SafeRead::Int(asked.Data(), "value"_sym));
}

Quad CountPerAreaExpr(const AmountQuestion& asked)
{
    const AreaLevel* const area = asked.Campaign ? asked.Campaign->CurrentArea() : nullptr;
    if (!area)
        return 0;
    // "current_area" is the one name this callback supplies; unlike in the other formulas here,
    // the key's data are not consulted.
    return static_cast<double>(
        engine::MiniEval::Eval(asked.Text("expr"_sym), [area](engine::MiniContext& context, Symbol id) {
            if (id == "current_area"_sym)
                context.Write(id, area->Level());
        }));
}

namespace
{

// The function upgrade_stacks(upgrade, index) of formulas.
class UpgradeStackReader : public base::Object
{
public:
    // The first parameter is the upgrade, 0 if left out; the second picks one of its effect keys
    // and may be missing. Stacks kept for the upgrade take precedence, and the stack count of its
    // handler, cut to a whole number, is used when there are none. An upgrade with neither gives
    // 0, so a formula can name one that is not active.
    engine::MiniValue Read(engine::MiniParamList parameters) const
    {
        const std::int32_t upgrade = parameters.GetIntAtOrDefault(0, 0);
        const std::optional<std::int32_t> index = parameters.GetIntAt(1);
        if (const EffectStacks* const stacks = heroes->GetActiveUpgradeEffectStacks(upgrade, index))
            return stacks->StackCount();
        const EffectKeyHandler* const handler = heroes->GetActiveUpgradeEffectHandler(upgrade, index);
        return handler ? static_cast<std::int64_t>(Quad::Truncate(handler->GetStackCount())) : 0;
    }

    // Must be set before a formula runs, as Read() uses it unchecked. It is not owned.
    UserInstanceHeroHandler* heroes = nullptr;
};

}

Quad CountOtherStackCount(const AmountQuestion& asked)
{
    if (!asked.Campaign)
        return 0;
    const Json& data = asked.Data();
    UserInstanceHeroHandler& heroes = asked.Campaign->GameInstance().HeroHandler();
    std::int64_t count = 0;
    // The effect key index is optional, and it is passed on as none when the data do not give it.
    if (const auto upgrade = SafeRead::NullableInt(data, "per_other_stack_count_upgrade_id"_sym))
        if (const EffectStacks* const stacks = heroes.GetActiveUpgradeEffectStacks(
                *upgrade, SafeRead::NullableInt(data, "per_other_stack_count_effect_key_index"_sym)))
            count = stacks->StackCount();
    const std::string_view formula = asked.Text("other_stack_count_expr"_sym);
    OstvarsGameController* const controller = asked.Campaign->GameController();
    // The plain count is the result when there is no formula, and also when there is no
    // controller, since the reader lives in the controller's simulation context.
    if (formula.empty() || !controller)
        return count;
    // One reader serves all formulas under this controller, and being kept in the context it
    // outlives the function value bound to it. The heroes are set anew for each evaluation, so
    // nothing is carried over from an earlier one.
    auto& reader = controller->GetSimContext().Get<UpgradeStackReader>();
    reader.heroes = &heroes;
    return static_cast<std::int64_t>(engine::MiniEval::Eval(formula, [&](engine::MiniContext& context, Symbol id) {
        if (id == "upgrade_stacks"_sym)
            context.Write(id, engine::MiniFunc(Bind<&UpgradeStackReader::Read>(&reader)));
        else if (id == "stack_count"_sym)
            context.Write(id, count);
        else
            MiniUtils::TryInitFieldFromDict(context, id, data);
    }));
}

}
