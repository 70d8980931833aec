/*
 * Builds the text that tells a player what an effect key is worth now and how its stacks count.
 * GetBonusString first decides whether to show anything, then either fills in a ready sentence or
 * computes the value and puts title, number and unit together. DescribeStacks supplies the
 * detailed lines that go before the total, while GetStacksString makes the stack line on its own.
 * Titles and switches come from the key's data, and an empty string means that there is nothing to
 * show.
 */
#include "base/text.h"
#include "engine/foundation/safe_read.h"
#include "engine/foundation/utils_number.h"
#include "game/app/game_settings.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/effects/effect_key_def.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/core/amount_expression_handler.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/effects/keys/effect_key_params.h"
#include "game/effects/keys/effect_stacks.h"
#include "game/game_text.h"
#include "game/user/account/user_options.h"

namespace game
{

namespace
{

using base::Concat;
using engine::Utils::FormatBigNumber;

// The data's own text wins over the translated one even when it is empty, because only the
// presence of the entry is tested.
std::string TextOr(const Json& data, Symbol entry, Symbol key, std::string_view english)
{
    return data.Has(entry) ? SafeRead::GetString(data, entry) : Text(key, english);
}

// With a count of 5 and a maximum of 10 the English line reads "Current Stacks: 5 (max 10)".
// Without a maximum the bracket is left out.
std::string StackLine(const Json& data, Quad count, std::optional<Quad> most, bool round, std::int32_t digits)
{
    std::string line = Concat(TextOr(data, "stack_title"_sym, "current_stacks"_sym, "Current Stacks"), ": ",
        FormatBigNumber(count, round, digits, 4, 3));
    if (most)
        line += Concat(
            " ", Text("max_stacks"_sym, "(max $amount)", {{"$amount", FormatBigNumber(*most, round, digits, 4, 3)}}));
    return line;
}

// None covers both a key without stacks and stacks without a limit, so callers can pass the
// handler's pointer unchecked.
std::optional<Quad> MostStacks(const EffectStacks* stacks)
{
    const auto most = stacks ? stacks->MaxStacks() : std::nullopt;
    return most ? std::optional<Quad>(*most) : std::nullopt;
}

}

std::string EffectKey::GetBonusString(OstvarsGameController* asking, bool forceShowBonus, HeroMultipliers multipliers,
    bool shortForm, bool incoming) const
{
    const Json& data = Data();
    const EffectKeyDef& def = handler->Def();
    const AmountExpressionHandler* const bonusFormula = handler->AmountExpressionBonus();
    if (!incoming && SafeRead::Bool(data, "show_bonus_on_receiver_only"_sym))
        return {};
    const bool shown
        = forceShowBonus || def.BonusDisplay != BonusDisplayType::None || bonusAdditive != 0 || bonusFormula;
    // The parameters' own setting, when there is one, decides alone and overrides even a caller's
    // forceShowBonus. Only when it is none do the reasons above count.
    if (!handler->GetEffectKeyParams().ForceShowBonus.value_or(shown))
        return {};
    const bool round = SafeRead::Bool(data, "round_bonus_value"_sym);
    // A ready sentence replaces everything below, the stack lines included. The definition's
    // sentence is the fallback for the data's, and the switch turns both off so that the usual
    // text is built instead.
    if (const std::string sentence
        = SafeRead::GetString(data, "current_value_bonus_desc"_sym, def.CurrentValueBonusDesc);
        !sentence.empty() && SafeRead::Bool(data, "show_current_value_bonus_desc"_sym, true)) {
        const bool rounds
            = round || Key() == "increase_health_by_source_percent"_sym || Key() == "murrabu_dont_croak"_sym;
        const std::string amount = FormatBigNumber(GetDefaultComputedAmount({}, multipliers), rounds, 4, 4, 3);
        return base::Replace(base::Replace(sentence, "$bonus", amount), "$(bonus)", amount);
    }

    const EffectKeyCombineMode mode = EffectKeyCollection::GetCombineMode(Key(), "effect_bonuses_add"_sym,
        EffectKeyCollection::GetCombineMode(Key(), "effect_bonuses_mult"_sym, EffectKeyCombineMode::Multiplicative));
    const bool adds = mode == EffectKeyCombineMode::Additive;
    // The value that means no bonus: 0 when bonuses add, 1 when they multiply. The query starts
    // from it, and isGain compares with it.
    const Quad without = adds ? 0 : 1;
    const EffectKeyQueryParams* const query = asking ? &asking->ControllerQueryParams() : nullptr;
    // A formula gives the number to show, so it is first brought into the form of a combined
    // value. When bonuses multiply, 50 becomes 1 + 50 / 100 = 1.5, and the next step turns that
    // back into (1.5 - 1) * 100 = 50. When they add, it passes unchanged.
    const Quad value = bonusFormula ? without + bonusFormula->GetValue() / (adds ? 1 : 100)
                                    : GetEffectKeyValue(without, query, mode, FirstCollection(), {}, multipliers);
    Quad number = adds ? value : (value - 1) * 100;
    // Only the shown number loses its sign. A multiplying value of 0.8 shows as 20 instead of -20,
    // while isGain still sees 0.8 and picks the debuff title.
    if (def.BonusDisplayAbs)
        number = Quad::Abs(number);
    const bool seconds = def.BonusIsSeconds || SafeRead::Bool(data, "bonus_is_seconds"_sym);
    const std::string_view percent = !seconds && SafeRead::Bool(data, "percent_values"_sym, true) ? "%" : "";

    std::string text;
    if (!shortForm && UserOptions::Instance().EffectDescription == 1)
        text += DescribeStacks(number, percent);
    const Quad bonus = effect->GetBonusMult(handler->EffectHandlerIndex());
    if (SafeRead::Bool(data, "show_bonus_multiplier"_sym) && bonus != 1 && bonus != 0)
        text += Concat(Text("bonus_multiplier"_sym, "Bonus Multiplier"), ": ",
            FormatBigNumber(bonus * 100, false, 4, 4, 3), "%\n");
    const bool isGain = value >= without && !def.Negative && effect->Def().BuffType != EffectBuffType::Debuff;
    text += Concat(
        TextOr(data, "total_title"_sym, isGain ? "current_bonus"_sym : "current_debuff"_sym, "Text Not Found"), ": ");
    const std::string total = FormatBigNumber(number, round, 4, 4, SafeRead::Int(data, "total_max_decimals"_sym, 3));
    // The sentence has to bring its own unit, since the prefix, percent sign and seconds are added
    // only further down. The title and the lines before it are kept.
    if (data.Has("override_total_bonus_sentence"_sym))
        return text + base::Replace(SafeRead::GetString(data, "override_total_bonus_sentence"_sym), "$bonus", total);
    text += Concat(SafeRead::GetString(data, "total_bonus_amount_prefix"_sym), total, percent);
    return seconds ? text + Text("second_word_abbreviated"_sym, "s") : text;
}

// How the stacks count, and what the bonus is worth after them: for players who want to know it exactly.
std::string EffectKey::DescribeStacks(Quad shownBonus, std::string_view percent) const
{
    const Json& data = Data();
    const EffectStacks* const stacks = handler->Stacks();
    const AmountExpressionHandler* const formula = handler->AmountExpressionStacks();
    const bool hasFunction = static_cast<bool>(handler->StackCalculator());
    // The last choice for count below relies on this check: with neither stacks nor a function,
    // there must be a formula to ask.
    if ((!stacks && !formula && !hasFunction) || !SafeRead::Bool(data, "show_advanced_info"_sym, true))
        return {};
    std::string text;
    if (SafeRead::Bool(data, "show_stack_type"_sym, true))
        text += Concat(handler->StacksMultiply() ? Text("stacks_multiplicatively"_sym, "Stacks Multiplicatively")
                                                 : Text("stacks_additively"_sym, "Stacks Additively"),
            "\n");
    const EffectKeyQueryParams& query = controller->ControllerQueryParams();
    ActiveCampaignData& campaign = controller->ActiveCampaign();
    const Quad count = stacks ? Quad(stacks->StackCount())
        : hasFunction
        ? EffectKeyCollection::GetStackAmount(const_cast<EffectKey&>(*this), query, Target(), 0, &campaign)
        : formula->GetValue();
    text += Concat(StackLine(data, count, MostStacks(stacks), true, 6), "\n");

    const Quad bonus = effect->GetBonusMult(handler->EffectHandlerIndex());
    // Multipliers of 0 and 1 are kept out, so the division below never has a zero divisor. With
    // 150 shown and a multiplier of 1.5, a key that has stacks but no amount function gets 150 /
    // 1.5 = 100.
    if (count > 0 && bonus != 1 && bonus != 0 && SafeRead::Bool(data, "show_stack_post_amounts"_sym, true)) {
        const AmountFunction function = handler->AmountCalculator();
        const Quad after = function ? Calculate(function, query, FirstCollection(), GetBaseAmount())
            : stacks                ? shownBonus / bonus
                                    : Quad(0);
        text += Concat(Text("post_stack_bonus"_sym, "Post Stack Bonus"), ": ", FormatBigNumber(after, false, 4, 4, 3),
            percent, "\n");
        text += Concat(Text("post_stack_multiplier"_sym, "Post Stack Multiplier"), ": ",
            FormatBigNumber(bonus * 100, false, 4, 4, 3), "%\n");
    }
    if (handler->Def().AmountCalcLocation == AmountCalculationLocation::AfterBonus
        && GameSettings::Instance().Y1RebalancePart2)
        text += Concat("(",
            Text("upgrades_equipment_pre_stack_value"_sym, "Upgrades+Equipment apply to the pre-stack value"), ")\n");
    return text;
}

std::string EffectKey::GetStacksString() const
{
    const EffectStacks* const stacks = handler->Stacks();
    const StackFunction function = handler->StackCalculator();
    // A stack formula isn't considered here, unlike in DescribeStacks: a key that has nothing else
    // gives an empty string, as does an inactive effect.
    if (!effect->EffectActive() || (!stacks && !function))
        return {};
    const Quad count = stacks ? Quad(stacks->StackCount())
                              : Calculate(function, controller->ControllerQueryParams(), effect->Owner(), 0);
    // When the function supplies the count, stacks is null and the line names no maximum.
    const std::string line = StackLine(Data(), count, MostStacks(stacks), false, 4);
    return SafeRead::Bool(Data(), "stack_string_newline"_sym) ? line + "\n" : line;
}

}
