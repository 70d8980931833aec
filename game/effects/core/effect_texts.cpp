/*
 * Builds the texts that tell what an effect does, either in general or as one hero receives it. An
 * outgoing description fills the definition's or the effect's own text with numbers, while an
 * active one makes a line from the keys found on the hero and falls back on the outgoing text when
 * there are no incoming keys to show. Both then append additive bonuses and, after an empty line,
 * bonus texts and remaining time. KeysToDescribe picks and orders the keys for the lines as well
 * as for the bonus texts, so the two stay in step. The end of the file derives the displayed name
 * for a hero and whether the effect counts as buff or debuff.
 */
#include "base/text.h"
#include "engine/core/util/utils_text.h"
#include "engine/core/util/utils_time.h"
#include "engine/foundation/safe_read.h"
#include "engine/foundation/utils_number.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/formation/formation_target_inversion_handler.h"
#include "game/battle/heroes/hero.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/effects/effect_key_def.h"
#include "game/defs/effects/effect_key_leveling_param.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/heroes/upgrade_def.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/core/effect.h"
#include "game/effects/descriptions/effect_description.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/effects/keys/effect_key_params.h"
#include "game/game_text.h"

namespace game
{

namespace
{

// The data entry override_key_desc rescues a key from the list of names, but not from
// StaticDPSOnly, which is tested first and suppresses the key whatever its data says.
bool IsNeverDescribed(const EffectKey& key)
{
    static const Set<Symbol> unless{"do_nothing"_sym, "dasku_ultimate"_sym, "no_effect_strings_present"_sym,
        "static_global_dps_mult"_sym, "static_hero_dps_mult"_sym};
    return key.ParentEffectKeyHandler().Def().StaticDPSOnly
        || (unless.Contains(key.Key()) && !key.Data().Has("override_key_desc"_sym));
}

const EffectKeyParams& ParamsOf(const EffectKey& key)
{
    return key.ParentEffectKeyHandler().GetEffectKeyParams();
}

// How a hero on a slot comes to receive the ability; none when nobody shares it with him.
const ReceiveEffect* GiftTo(const Hero& hero, const EffectKeyHandler& handler)
{
    // A hero without a slot gives null as well, so callers need one check for both cases.
    return hero.Slot() ? handler.ReceiveEffects().Find(hero.Slot()) : nullptr;
}

// A null key gives an empty text, which lets callers pass the optional keys of a gift without
// testing them first.
std::string ScaleText(const EffectKey* key, Symbol name)
{
    return key ? SafeRead::GetString(key->Data(), name) : std::string();
}

}

// --- The whole description

void Effect::SetCustomDescriptionString(std::string_view text)
{
    customDescription = text;
}

void Effect::AddLevelsTo(EffectDescription& text) const
{
    // The struct is a local, so the address handed over is good for the duration of this call and
    // no longer.
    const EffectKeyLevelingParam levels{.LevelSource = LevelSource, .Growth = EffectLevelGrowth};
    def->AddEffectLevelParamsTo(text, &levels);
}

Quad Effect::OutgoingMultipliers() const
{
    return EffectKey::GetOutgoingMultipliers(controller, *def, Source(), owner);
}

// Describes the effect with its owner standing in for a target: his name fills the text, and the
// bonuses and time that follow are looked up for him.
std::string Effect::GetDescription() const
{
    EffectDescription text(controller, Source());
    text.TargetName = OwnerName();
    AddLevelsTo(text);

    // Works on a copy, because the outgoing multipliers belong to this text alone. Multiplying the
    // effect's own bonuses here would raise them again with each description.
    const Ref<EffectBonusHandler> bonus = EnsureBonusMult().Clone();
    if (const Quad outgoing = OutgoingMultipliers(); outgoing != 1) {
        if (bonus->HasNone()) // perhaps empty, and MultBonus changes only what is there
            for (std::int32_t i = 0; i < std::ssize(handlers); ++i)
                bonus->SetBonus(i, bonus->Base());
        // With bonuses per index, just the handlers marked OutgoingBuffs take the multiplier, so
        // the others keep their plain numbers. Otherwise one call without an index does.
        if (!def->PerEffectIndexBonuses)
            bonus->MultBonus(outgoing);
        else
            for (std::int32_t i = 0; i < std::ssize(handlers); ++i)
                if (handlers[static_cast<std::size_t>(i)]->GetEffectKeyParams().OutgoingBuffs)
                    bonus->MultBonus(outgoing, i);
    }
    const auto rate = static_cast<double>(BaseAmountForTargets);
    const std::string described = HasOwnDescription()
        ? def->GetCustomEffectDescription(DescriptionInUse(), DescriptionDataInUse(), text, *bonus, rate)
        : def->GetEffectDescription(text, *bonus, rate);
    // An amount for targets other than 1 forces the bonus text to be shown. The cast is needed
    // because the targeting helper takes a non-const effect while this method is const.
    return described + DescribeAdditiveBonuses(owner)
        + DescribeBonusesAndTime(owner, BaseAmountForTargets != 1, false, false)
        + FormationTargetInversionHandler::GetInvertedTargetingDescriptionPostfix(const_cast<Effect*>(this));
}

// Either half is enough. The two methods below then take the half that is not set from the
// definition, so custom data can be used with the definition's text and the other way round.
bool Effect::HasOwnDescription() const
{
    return !customDescription.IsNothing() || customDescriptionData;
}

const Json& Effect::DescriptionInUse() const
{
    return customDescription.IsNothing() ? def->Description : customDescription;
}

const Json& Effect::DescriptionDataInUse() const
{
    return customDescriptionData ? *customDescriptionData : def->DescriptionData;
}

std::string Effect::GetOutgoingEffectDescription(Hero* target, bool shortForm) const
{
    DescriptionOptions options{.targetHero = target, .extraDescFlags = {"incoming_desc"}};
    if (shortForm)
        options.extraDescFlags.emplace_back("short_form");
    // The first handler whose amount on the target's slot differs from 1 supplies the rate:
    // amounts of 1, 0.5 and 2 give 0.5. For a benched hero the search is skipped and appliedRate
    // keeps its default.
    if (target && !target->Benched())
        for (const Ref<EffectKeyHandler>& handler : handlers)
            if (const Quad rate = handler->GetEffectAmountOnTarget(target->Slot()); rate != 1) {
                options.appliedRate = static_cast<double>(rate);
                break;
            }
    const std::string described = HasOwnDescription()
        ? def->GetCustomEffectDescription(controller, DescriptionInUse(), DescriptionDataInUse(), Source(), options)
        : def->GetEffectDescription(controller, Source(), options);
    return described + DescribeAdditiveBonuses(target) + DescribeBonusesAndTime(target, false, shortForm, false);
}

// --- What one hero receives

std::vector<EffectKey*> Effect::KeysToDescribe(Hero& target, bool incoming) const
{
    std::vector<EffectKey*> keys;
    // Incoming and outgoing views filter by different flags of the handler, so a key may show in
    // one and not in the other. The search in keys prevents a second entry should the collection
    // return a key twice.
    for (EffectKey* const key : target.EffectKeys().GetEffectKeysFromEffect(*this, ParentMode::IncludeParents)) {
        const EffectKeyParams& params = ParamsOf(*key);
        if (!IsNeverDescribed(*key) && params.ShowDescription && (incoming ? params.ShowIncoming : params.ShowOutgoing)
            && std::ranges::find(keys, key) == keys.end())
            keys.push_back(key);
    }
    // In the outgoing view a handler marked ShowOnOwner is represented even if the hero holds none
    // of its keys: its first own key stands in. This happens after the loop above, since it
    // depends on which handlers already have a key in the list.
    if (!incoming)
        for (const Ref<EffectKeyHandler>& handler : handlers) {
            const std::vector<Ref<EffectKey>> own = handler->AllEffectKeys();
            const bool isThere = std::ranges::any_of(
                keys, [&](const EffectKey* key) { return &key->ParentEffectKeyHandler() == handler; });
            if (handler->GetEffectKeyParams().ShowOnOwner && !isThere && !own.empty())
                keys.push_back(own.front());
        }
    // The sort is stable, so keys with the same forced order stay as they were found: orders 0, 2,
    // 0 end as first, third, second.
    std::ranges::stable_sort(
        keys, {}, [](const EffectKey* key) { return SafeRead::Int(key->Data(), "desc_forced_order"_sym); });
    return keys;
}

bool Effect::ShouldActiveDescriptionUseOutgoingDescription(Hero& target) const
{
    // The last test is the costly one and comes last. It keeps GetActiveDescriptionForHero from
    // starting on a hero with no incoming keys at all.
    return def->UseOutgoingDescriptionAlways || (def->UseOutgoingDescriptionForOwner && &target == owner)
        || KeysToDescribe(target, true).empty();
}

std::string Effect::GetActiveDescriptionForHero(Hero& target, bool shortForm) const
{
    if (ShouldActiveDescriptionUseOutgoingDescription(target))
        return GetOutgoingEffectDescription(&target, shortForm);
    const std::string prefix = SafeRead::GetString(def->DescriptionData, "active_effect_key_description_prepender"_sym);
    std::vector<std::string> lines;
    // skip_effect_key_desc drops the line and nothing else. DescribeBonuses does not look at that
    // flag, so the key's bonus can still appear further down.
    for (EffectKey* const key : KeysToDescribe(target, true))
        if (!SafeRead::Bool(key->Data(), "skip_effect_key_desc"_sym))
            lines.push_back(prefix + DescribeKeyOn(target, *key, shortForm));
    // A definition writes ^ where its joiner should break the line. Without a joiner of its own,
    // lines are linked by the word for "and" with a space on either side.
    const std::string joiner = SafeRead::GetString(def->DescriptionData, "active_effect_key_description_joiner"_sym,
        base::Concat(" ", game::Text("list_and"_sym, "and"), " "));
    return base::Join(lines, base::Replace(joiner, "^", "\n")) + DescribeAdditiveBonuses(&target)
        + DescribeBonusesAndTime(&target, false, shortForm, true);
}

std::string Effect::DescribeKeyOn(Hero& target, EffectKey& key, bool shortForm) const
{
    EffectKeyHandler& handler = key.ParentEffectKeyHandler();
    const EffectKeyParams& params = handler.GetEffectKeyParams();
    Set<Symbol> flags{"incoming_desc"_sym};
    if (shortForm)
        flags.Add("short_form"_sym);
    EffectDescription text(controller, Source(), EffectDescriptionType::Normal, std::move(flags));
    AddLevelsTo(text);
    text.InitFromEffectString(handler.Key().Text(), key.Data(), true, params.OverrideKeyDescription);
    text.SetTargetHero(&target);

    const Quad outgoing = OutgoingMultipliers();
    // A key that shows its stats on the receiver is described with its own bonus alone. Otherwise
    // a bonus of 2 with outgoing 1.5 and an additional bonus of 1 is written as 3.
    text.SetBonus(params.ShowStatsOnReceiver ? key.BonusMult()
                                             : key.BonusMult() * outgoing * key.GetAdditionalCalculationsBonus());
    if (key.LocalAmount)
        text.AddData("amount"_sym, key.LocalAmount->ToString());
    // The share that arrives at this hero, as a product of slot amount, hero-specific and outgoing
    // multipliers: 0.5, 1 and 1.5 give 0.75, which the note below turns into 75%.
    const Quad rate = handler.GetEffectAmountOnTarget(target.Slot())
        * EffectKey::GetHeroSpecificMultipliers(controller, *def, &target, owner, Source(), &handler) * outgoing;
    // Putting the bonus back to 1 keeps the multipliers set above from being applied on top of the
    // computed amount. At a rate of exactly 1 the amount is asked for without hero multipliers.
    if (params.UseComputedAmountForDescription) {
        text.SetBonus(1);
        text.AddData("amount"_sym,
            key.GetDefaultComputedAmount({}, rate == 1 ? HeroMultipliers::LeftOut : HeroMultipliers::Included)
                .ToString());
    }
    std::string line = text.GetDescription();
    // Either flag ends the line here, so neither the givers nor the note about the rate follows.
    if (SafeRead::Bool(key.Data(), "hide_observed_description"_sym)
        || SafeRead::Bool(key.Data(), "hide_amount_rate"_sym))
        return line;

    // Lists who shares the ability, leaving out the hero himself. The label comes from the gift's
    // own key and, if that has none, from the key it stems from.
    if (const ReceiveEffect* const gift = GiftTo(target, handler)) {
        std::vector<std::string> givers;
        for (const Hero* const giver : gift->GetFromSlotsAs<Hero>())
            if (giver != &target)
                givers.push_back(giver->Def().Name());
        std::string label = ScaleText(gift->Key, "effect_scale_description"_sym);
        if (label.empty())
            label = ScaleText(gift->SourceEffectKey, "effect_scale_description"_sym);
        line += base::Concat("\n", label, ": ", base::Join(givers, ", "));
    }
    if (rate != 1) {
        const std::string applied = engine::Utils::Replace(
            game::Text("applied_at_rate_of_original"_sym, "Applied at $amount% rate of original"), "$amount",
            engine::Utils::FormatBigNumber(rate * 100));
        line += base::Concat(
            " (", applied, ")\n", key.GetBonusString(controller, true, HeroMultipliers::Included, true, true));
    }
    return line;
}

// --- What follows a description

// Effects that others add to this one: " + " and a text for each
std::string Effect::DescribeAdditiveBonuses(Hero* target) const
{
    std::string result;
    if (!effectBonuses)
        return result;
    // The texts use the source of the added key but the level parameters of this effect.
    for (const EffectKey* const key :
        effectBonuses->GetEffectsForOutput("additive_formation_ability_bonus"_sym, ParentMode::IncludeParents)) {
        const EffectKeyHandler& handler = key->ParentEffectKeyHandler();
        EffectDescription text(controller, key->Source(), EffectDescriptionType::Bonus, {"incoming_desc"_sym});
        AddLevelsTo(text);
        text.SetBonus(GetBonusMult(handler.EffectHandlerIndex()));
        text.InitFromEffectString(
            handler.Key().Text(), key->Data(), true, handler.GetEffectKeyParams().OverrideKeyDescription);
        if (target)
            text.SetTargetHero(target);
        result += " + " + text.GetDescription();
    }
    return result;
}

// Begins with an empty line unless there is nothing to tell.
std::string Effect::DescribeBonusesAndTime(Hero* target, bool forceShowBonus, bool shortForm, bool incoming) const
{
    // With bonuses B and time T the result is two line breaks, B, one line break, T. With just one
    // of them it is two line breaks and that one.
    std::string result;
    if (const std::string bonuses = DescribeBonuses(target, forceShowBonus, shortForm, incoming); !bonuses.empty())
        result = "\n" + bonuses;
    if (const std::string time = DescribeTimeRemaining(target); !time.empty())
        result += "\n" + time;
    return result.empty() ? result : "\n" + result;
}

std::string Effect::DescribeBonuses(Hero* target, bool forceShowBonus, bool shortForm, bool incoming) const
{
    std::string result;
    // Keys are looked up on the target, so without one there is nothing to list.
    if (!target)
        return result;
    for (const EffectKey* const key : KeysToDescribe(*target, incoming)) {
        const EffectKeyParams& params = ParamsOf(*key);
        if (!(incoming ? params.ShowStatsOnReceiver : params.ShowStatsOnOwner))
            continue;
        // Stacks are written before the bonus is examined, so a key without a bonus text still
        // shows them.
        if (params.ShowStacks)
            result += key->GetStacksString();
        const std::string bonus
            = key->GetBonusString(controller, forceShowBonus, HeroMultipliers::Included, shortForm, incoming);
        if (bonus.empty())
            continue;
        // By default an empty line separates a bonus from what precedes it, including the key's
        // own stacks. Without prepend_line_break it is a single break, without prepend_newline
        // nothing.
        if (!result.empty() && SafeRead::Bool(key->Data(), "prepend_newline"_sym, true))
            result += SafeRead::Bool(key->Data(), "prepend_line_break"_sym, true) ? "\n\n" : "\n";
        result += bonus;
        // When additional descriptions are off, the loop stops after the first key that produced a
        // bonus text. Keys passed over before it do not use up that one place.
        if (!SafeRead::Bool(def->DescriptionData, "show_additional_description"_sym, true))
            break;
    }
    return result;
}

std::string Effect::DescribeTimeRemaining(Hero* target) const
{
    std::string title = game::Text("time_remaining"_sym, "Time Remaining");
    const auto takeTitle = [&](const EffectKey& key) {
        if (key.Data().Has("timer_title"_sym))
            title = SafeRead::GetString(key.Data(), "timer_title"_sym);
    };
    std::int32_t seconds = 0;
    // The effect's own timer goes before timers of single targets. Where several owned keys carry
    // a timer_title, the last one gives the title.
    if (HasTimer()) {
        for (const EffectKey* const key : ownedKeys)
            takeTitle(*key);
        seconds = TimeRemaining();
    } else if (const EffectKey* const key
        = target && def->IndividualTargetTimersDesc ? FindTimedKey(*target) : nullptr) {
        takeTitle(*key);
        seconds = key->TimeRemaining();
    }
    // Zero covers both the absence of a timer and one that has run out, and either gives an empty
    // text that DescribeBonusesAndTime leaves out.
    return seconds < 1 ? ""
                       : base::Concat(title, ": ",
                             engine::Utils::FormatTime2(seconds, engine::Utils::TimeResolution::Seconds, false, 2));
}

// Finds a key with a timer on the hero, else one on something that is no hero.
const EffectKey* Effect::FindTimedKey(Hero& target) const
{
    for (const EffectKey* const key : target.EffectKeys().GetEffectKeysFromEffect(*this, ParentMode::IncludeParents))
        if (key->HasTimer())
            return key;
    // A key aimed at another hero is passed over, so his timer does not show up on this one.
    for (const EffectKey* const key : ownedKeys) {
        const Hero* const hero = OstvarsObjects::GetThisAs<Hero>(key->Target());
        if (key->HasTimer() && (!hero || hero == &target))
            return key;
    }
    return nullptr;
}

// --- Name and kind

std::string Effect::GetNameForTargetHero(Hero& target) const
{
    std::vector<std::string> modifiers;
    // Empty and repeated modifiers are dropped, so two handlers shared through the same upgrade
    // add its name once. The order is that of adding, with the inversion in front.
    const auto add = [&](std::string modifier) {
        if (!modifier.empty() && std::ranges::find(modifiers, modifier) == modifiers.end())
            modifiers.push_back(std::move(modifier));
    };
    if (IsTargetingInverted())
        add(game::Text("inverted"_sym, "Inverted"));
    for (const Ref<EffectKeyHandler>& handler : handlers)
        if (const ReceiveEffect* const gift = GiftTo(target, *handler)) {
            // A gift that comes from an upgrade is named after it. Other gifts use the scale title
            // of their key, which may be empty and is then dropped by add.
            const UpgradeDef* const upgrade = gift->GetSourceAs<UpgradeDef>();
            add(upgrade ? upgrade->Name() : ScaleText(gift->Key, "effect_scale_title"_sym));
        }
    return modifiers.empty() ? name : base::Concat(name, " (", base::Join(modifiers, ", "), ")");
}

EffectBuffType Effect::GetBuffOrDebuffOn(IEffectOwner& target) const
{
    // A fixed kind in the definition settles the matter. For Dynamic the first key on the target
    // decides, and a target without such a key gets Buff.
    if (def->BuffType != EffectBuffType::Dynamic)
        return def->BuffType;
    const EffectKey* const key
        = target.EffectKeys().GetEffectKeysFromEffect(*this, ParentMode::IncludeParents).FirstOrDefault();
    return key && key->ParentEffectKeyHandler().Def().Negative ? EffectBuffType::Debuff : EffectBuffType::Buff;
}

}
