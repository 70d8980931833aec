/*
 * Turns an amount and its number of stacks into a result: by adding, compounding, comparing with a
 * threshold, looking up a table, or taking a share of a hero's health or of another upgrade's key.
 * Amounts are percentages in whole points, so they are divided by 100 before powers are taken and
 * multiplied again afterwards. The functions that need health open a HealthQuestion first, which
 * records the keys at work in the controller's simulation context and so ends the circle when
 * health depends on the same key.
 */
#include "game/effects/amounts/arithmetic.h"

#include "engine/foundation/safe_read.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/sim_context.h"
#include "game/defs/heroes/upgrade_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/effects/amounts/amount_functions.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/user/features/user_hero_handler.h"

namespace game::Amounts
{

Quad Compound(Quad percent, double count)
{
    // The 1 stands for the untouched whole and is taken off again at the end: 20 twice is 1.2
    // squared, 1.44, and gives 44.
    return (Quad::Pow(1 + percent / 100, count) - 1) * 100;
}

Quad CompoundReduction(Quad percent, double count)
{
    // What remains is multiplied, so 20 twice leaves 0.64 and gives 36. With percentages from 0 to
    // 100 the result cannot pass 100.
    return (1 - Quad::Pow(1 - percent / 100, count)) * 100;
}

Quad CompoundFor(const AmountQuestion& asked, Quad percent, double count)
{
    return asked.IsNegative() ? CompoundReduction(percent, count) : Compound(percent, count);
}

// Kept in the simulation context and so shared by all questions under one controller, however
// deeply they are nested.
struct HealthQuestion::Running : base::Object {
    bool any = false;
    std::vector<const EffectKey*> keys; // of all questions since the outermost began
};

HealthQuestion::HealthQuestion(const AmountQuestion& asked)
{
    OstvarsGameController* const controller = asked.Key ? asked.Key->Controller() : nullptr;
    running = controller ? &controller->GetSimContext().Get<Running>() : nullptr;
    // This must be looked up before the key is added below, or every question would find itself
    // and count as repeated.
    repeated = running && std::ranges::find(running->keys, asked.Key) != running->keys.end();
    // A repeated question leaves the flag alone. Of the others, the first finds it unset, sets it
    // and becomes the one that cleans up.
    outermost = running && !repeated && !std::exchange(running->any, true);
    if (running && !repeated)
        running->keys.push_back(asked.Key);
}

HealthQuestion::~HealthQuestion()
{
    // Inner questions leave their keys in the list. A key asked for again before the outermost
    // question ends therefore counts as repeated, even if its own first question is already over.
    if (!outermost)
        return;
    running->any = false;
    running->keys.clear();
}

bool HealthQuestion::IsAskedFor(const EffectKey& key)
{
    // The key must have a controller here, unlike in the constructor, which does without one.
    const std::vector<const EffectKey*>& keys = key.Controller()->GetSimContext().Get<Running>().keys;
    return std::ranges::find(keys, &key) != keys.end();
}

Quad AddAmount(const AmountQuestion& asked)
{
    return asked.Amount * asked.Stacks();
}

Quad MultAmount(const AmountQuestion& asked)
{
    return CompoundFor(asked, asked.Amount, static_cast<double>(asked.Stacks()));
}

// The sum p + p² + … with one term for each stack; for a reduction only the last term.
Quad MultWithSelfAmount(const AmountQuestion& asked)
{
    // A started stack counts as a whole one: 2.1 stacks give three terms.
    const auto stacks = static_cast<double>(Quad::Ceiling(asked.Stacks()));
    if (stacks <= 0)
        return 0;
    const Quad part = asked.Amount / 100;
    const Quad last = Quad::Pow(part, stacks);
    if (asked.IsNegative())
        return last * 100;
    // The closed form of the geometric sum divides by part - 1, so 100 % needs its own case, where
    // each term is 1. For 50 and three stacks it is 0.5 * (0.125 - 1) / (0.5 - 1) = 0.875, which
    // gives 87.5; a reduction gives 12.5.
    return (part == 1 ? Quad(stacks) : part * (last - 1) / (part - 1)) * 100;
}

Quad IfAmount(const AmountQuestion& asked)
{
    // All or nothing: further stacks beyond the threshold do not raise the amount.
    return asked.Stacks() >= SafeRead::Int(asked.Data(), "if_amount"_sym, 1) ? asked.Amount : 0;
}

Quad IfNotAmount(const AmountQuestion& asked)
{
    return asked.Stacks() < SafeRead::Quad(asked.Data(), "if_amount"_sym, 1) ? asked.Amount : 0;
}

Quad SetAmount(const AmountQuestion& asked)
{
    const Json& table = asked.Data()["amount_func_set_table"_sym];
    if (table.IsNothing())
        return asked.Stacks();
    if (table.Items().empty()) {
        asked.ReportData("probably an error here if the table is empty.");
        return 0;
    }
    // Fractions are cut and negative stacks use the first entry; the next line holds large ones to
    // the last. With the table 5, 10, 20, 1.7 stacks give 10 and 7 stacks give 20.
    const std::int32_t place = std::max(0, static_cast<std::int32_t>(Quad::Floor(asked.Stacks())));
    return table.Items()[std::min<std::size_t>(place, table.Items().size() - 1)].To<std::int32_t>(0);
}

Quad SourcePercentHealth(const AmountQuestion& asked)
{
    const Hero* const owner = asked.EffectOwner();
    if (!owner)
        return 0;
    // This has to exist before the health is asked for and live until it is known, as that
    // calculation may come back here for the same key.
    const HealthQuestion question(asked);
    return question.IsRepeated() ? asked.Amount
                                 : owner->HPAtCurrentLevel({.RecursiveBonuses = false}) * asked.Amount / 100;
}

Quad SourcePercentHealthAdd(const AmountQuestion& asked)
{
    return SourcePercentHealth(asked) * asked.Stacks();
}

// The value that an upgrade has for its hero, as far as he plays in this party.
Quad GetAmountFromUpgrade(const AmountQuestion& asked)
{
    const UpgradeDef* const upgrade
        = OstvarsGameDataSet::Instance().GetUpgradeDefByID(SafeRead::Int(asked.Data(), "upgrade_id"_sym));
    Hero* const hero = upgrade && asked.Campaign ? asked.Campaign->HeroHandler().GetHeroByID(upgrade->HeroID) : nullptr;
    // A hero on the bench or active in another game instance adds nothing, though the account
    // knows him.
    if (!hero || hero->Benched() || hero->ActiveGameInstanceId != asked.Campaign->GameInstance().GameInstanceId())
        return 0;
    EffectKey* const key = hero->EffectKeys().FindEffectKeyOfUpgrade(upgrade->ID);
    // The asked amount is a percentage of the other key's amount: 50 of a key worth 200 gives 100.
    return key ? key->GetDefaultComputedAmount() * asked.Amount * 0.01 : Quad::Zero;
}

}
