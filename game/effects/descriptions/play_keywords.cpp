/*
 * Turns keywords in effect descriptions into text that reflects the current state of play. OfPlay
 * returns a table from keyword to function, grouped by how many words follow the keyword. Each
 * function gets the description and the words, where words[0] is the keyword itself and words[1]
 * its first argument. Base values come from the description's data or from game definitions, and
 * are then adjusted by effect keys on the source, the area or the upgrade. The party is reached
 * through text.Controller(), which may be null and so is tested before it is used.
 */
#include "base/number.h"
#include "engine/core/util/utils_time.h"
#include "engine/foundation/safe_read.h"
#include "game/app/game.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/area.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/affiliation_def.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/effects/effect_key_def.h"
#include "game/defs/game_rule_def.h"
#include "game/defs/heroes/attack_animation_info.h"
#include "game/defs/heroes/attack_def.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/heroes/upgrade_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/collection/effect_key_query_params.h"
#include "game/effects/core/effect.h"
#include "game/effects/descriptions/description_keywords.h"
#include "game/effects/generic/time_scale_when_not_attacked_handler.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/effects/keys/effect_key_params.h"
#include "game/effects/keys/effect_stacks.h"
#include "game/user/account/user_data.h"
#include "game/user/features/user_feat_handler.h"
#include "game/user/party/user_instance_hero_handler.h"
#include "game/user/party/user_instance_objective_handler.h"
#include "game/user/party/user_instance_reset_handler.h"
#include "game/user/stats/user_stat_handler.h"

// Keywords that show values of the running game. Without a party they show their text in capitals.
namespace game::DescriptionKeywords
{

namespace
{

using Text = const EffectDescription&;

// The data must be a dictionary, since the result of AsDictionary is used without a test. Callers
// ask this first so that a missing value gives their own placeholder text and not a number.
bool Has(Text text, std::string_view key)
{
    return text.Data().AsDictionary()->Find(key);
}

double RealValue(Text text, std::string_view key)
{
    return SafeRead::Double(text.Data(), Symbol(key));
}

UpgradeDef* FindUpgrade(std::int32_t id)
{
    return OstvarsGameDataSet::Instance().GetUpgradeDefByID(id);
}

// Null without a controller, so callers test the result before they use it.
UserInstanceHeroHandler* Heroes(Text text)
{
    return text.Controller() ? &text.Controller()->GameInstance().HeroHandler() : nullptr;
}

// Unlike Heroes, this dereferences the controller at once. Callers must have tested
// text.Controller() beforehand.
const Json& AdventureData(Text text)
{
    return text.Controller()->GameInstance().ObjectiveHandler().AdventureSpecificData();
}

// A value after the keys on the source have changed it; the value itself for a source without keys.
Quad WithSourceKeys(Text text, Symbol key, Quad input, EffectKeyCombineMode mode)
{
    IEffectOwner* const owner = OstvarsObjects::GetThisAs<IEffectOwner>(text.Source());
    // Without a controller there are no query parameters to evaluate keys with, so the input comes
    // back unchanged in that case too.
    return owner && text.Controller()
        ? owner->EffectKeys().GetEffectKeyValue(key, {}, input, mode, text.Controller()->ControllerQueryParams())
        : input;
}

// --- Upgrades

// The factor by which other effects change one effect of an upgrade
Quad UpgradeBonus(Text text, UpgradeDef& upgrade, std::optional<std::int32_t> index)
{
    const auto count = std::ssize(upgrade.EffectDefs);
    // 1 is the neutral factor: callers multiply by the result, so an upgrade without effects, an
    // empty first effect or a missing controller leaves their value as it was.
    if (count == 0)
        return 1;
    EffectDef* effect = upgrade.EffectDefs.front();
    // The index has two meanings. If the upgrade has several effects and the index is in range, it
    // picks one of them and perIndex goes back to false. Otherwise the first effect stays and the
    // index is looked up within its bonuses. With three effects, index 1 picks the second effect;
    // with a single effect, index 1 keeps that effect and asks for a bonus per index.
    bool perIndex = index.has_value();
    if (index && count > 1 && *index >= 0 && *index < count) {
        effect = upgrade.EffectDefs[static_cast<std::size_t>(*index)];
        perIndex = false;
    }
    if (!effect || !text.Controller())
        return 1;
    const auto bonuses = EffectBonusHandler::GetMultiplicativeBonusSet(perIndex, "effect_bonuses_mult"_sym);
    // Fills the set created just above through the pointer in the array, so it has to run before
    // GetBonus reads the set.
    Effect::FillBonusDictionaries(text.Controller(), *effect, &upgrade, std::array{bonuses.Get()});
    return bonuses->GetBonus(index.value_or(0));
}

std::string ShowUpgradeBonus(Text text, Words words)
{
    const UpgradeReference reference(words[1]);
    UpgradeDef* const upgrade = FindUpgrade(reference.Id);
    // The factor is shown as a percentage of the base: 1.5 reads 150, and the neutral 1 reads 100.
    return upgrade ? Number(UpgradeBonus(text, *upgrade, reference.Index) * 100) : "UNKNOWN AMOUNT";
}

// words[1] names the upgrade and words[2] the value in the description's data. A value of 20 with
// a factor of 1.5 and an AdditiveCount of 2 gives 20 * 1.5 * 2 = 60.
std::string WithUpgradeBonus(Text text, Words words)
{
    const UpgradeReference reference(words[1]);
    UpgradeDef* const upgrade = FindUpgrade(reference.Id);
    if (!upgrade || !Has(text, words[2]))
        return "UNKNOWN AMOUNT";
    return Number(RealValue(text, words[2]) * UpgradeBonus(text, *upgrade, reference.Index) * text.AdditiveCount);
}

// Null when there is no party or when the hero handler finds no active handler for the upgrade.
// Callers treat both cases alike.
EffectKeyHandler* ActiveHandler(Text text, const UpgradeReference& reference)
{
    return Heroes(text) ? Heroes(text)->GetActiveUpgradeEffectHandler(reference.Id, reference.Index) : nullptr;
}

std::string ActiveUpgradeValue(Text text, Words words)
{
    const EffectKeyHandler* const handler = ActiveHandler(text, UpgradeReference(words[1]));
    return handler ? Number(handler->GetSampleEffectAmount()) : "UNKNOWN VALUE";
}

// The last word lists upgrades, each followed by an index: "12,0,15,1".
std::string ActiveUpgradeValueWithBonuses(Text text, Words words)
{
    const EffectKeyHandler* const handler = ActiveHandler(text, UpgradeReference(words[1]));
    // Without an active handler the calculation goes on from a default Quad, so this keyword shows
    // a number where ActiveUpgradeValue shows its placeholder.
    Quad value = handler ? handler->GetSampleEffectAmount() : Quad();
    const auto others = base::Split(words[2], ",");
    // Takes the list in pairs of id and index: "12,0,15,1" multiplies by the bonus of upgrade 12
    // at index 0, then by that of upgrade 15 at index 1. The test on i + 1 drops an id without an
    // index at the end and also copes with a list too short to hold a pair. An id that matches no
    // upgrade leaves the value alone.
    for (std::size_t i = 0; i + 1 < others.size(); i += 2)
        if (UpgradeDef* const upgrade = FindUpgrade(Whole(others[i])))
            value = value * UpgradeBonus(text, *upgrade, Whole(others[i + 1]));
    return Number(value);
}

// The upgrade's id, the index of an effect and the name of a value: "12", "12,1" or "12,1,chance"
std::string UpgradeValue(Text text, Words words)
{
    // The word is read twice: UpgradeReference takes the id and the optional index from it, while
    // the split is needed only for the name in third place.
    const auto parts = base::Split(words[1], ",");
    const UpgradeReference reference(words[1]);
    const Symbol key = parts.size() > 2 ? Symbol(parts[2]) : "amount"_sym;
    const std::int32_t index = reference.Index.value_or(0);
    // An active upgrade shows its current value, with the bonuses for the index applied. The
    // multiplier comes before the addition: 10 with a multiplier of 2 and an additive bonus of 5
    // gives 25.
    if (const EffectKeyHandler* const handler = ActiveHandler(text, reference)) {
        const Effect& effect = handler->Parent();
        return handler->EffectData().Has(key)
            ? Number(SafeRead::Quad(handler->EffectData(), key) * effect.GetBonusMult(index)
                  + effect.GetBonusAdditive(index))
            : "UNKNOWN VALUE";
    }
    // For an upgrade that is not active, the value comes from the description data of its first
    // effect, without bonuses.
    const UpgradeDef* const upgrade = FindUpgrade(reference.Id);
    if (!upgrade || upgrade->EffectDefs.empty() || !upgrade->EffectDefs.front())
        return "UNKNOWN VALUE";
    // Later amounts are stored under numbered names that count from one, while the index counts
    // from zero: index 0 reads "amount" and index 1 reads "amount___2".
    const Symbol amount = index > 0 ? Symbol(base::Concat("amount___", index + 1)) : "amount"_sym;
    return Number(SafeRead::Quad(upgrade->EffectDefs.front()->DescriptionData, amount));
}

std::string UpgradeBaseStack(Text text, Words)
{
    UpgradeDef* const upgrade = SourceUpgrade(text);
    if (!Has(text, "amount") || !upgrade || !text.Controller())
        return "UNKNOWN AMOUNT";
    // Uses the keys that the campaign holds for this upgrade, not those on the source as
    // WithSourceKeys does. The upgrade must therefore be known before the amount can be changed.
    return Number(text.Controller()->ActiveCampaign().KeysOf(*upgrade).GetEffectKeyValue("buff_upgrade_base_stack"_sym,
        {}, SafeRead::Quad(text.Data(), "amount"_sym), EffectKeyCombineMode::Multiplicative,
        text.Controller()->ControllerQueryParams()));
}

// Shows the name of the first hero among the targets of the source upgrade's keys. Keys whose
// target is not a hero are passed over, and if none is left, or the upgrade has no active handler,
// the generic replacement for "target" is shown.
std::string FirstTarget(Text text, Words)
{
    const UpgradeDef* const upgrade = SourceUpgrade(text);
    if (EffectKeyHandler* const handler
        = upgrade && Heroes(text) ? Heroes(text)->GetActiveUpgradeEffectHandler(upgrade->ID) : nullptr)
        for (const Ref<EffectKey>& key : handler->AllEffectKeys())
            if (const Hero* const hero = OstvarsObjects::GetThisAs<Hero>(key->Target()))
                return hero->Def().Name();
    return text.MakeReplacement("target");
}

// --- Stacks

template <bool asPhrase>
std::string Stacks(std::int64_t count)
{
    // The phrase has separate definitions for one stack and for other amounts, so that both can be
    // worded properly; the plain form is the bare number for use inside a longer sentence.
    return asPhrase ? Count(count, {"one_stack"_sym, "1 Stack", "amount_stacks"_sym, "$amount Stacks"})
                    : base::Concat(count);
}

// Listed in the table both alone and with one word. Alone it counts the stacks of the upgrade
// being described, without an index. With a word, that upgrade is replaced by the named one, and a
// missing index becomes 0.
template <bool asPhrase>
std::string UpgradeStacks(Text text, Words words)
{
    std::optional<std::int32_t> index;
    UpgradeDef* upgrade = SourceUpgrade(text);
    if (words.size() > 1) {
        const UpgradeReference reference(words[1]);
        upgrade = FindUpgrade(reference.Id);
        index = reference.Index.value_or(0);
    }
    if (!upgrade || !text.Controller())
        return "UNKNOWN STACKS";
    // No stack count is shown as 0 stacks. The placeholder is kept for a missing upgrade or
    // controller.
    return Stacks<asPhrase>(EffectStacks::GetStackCount(text.Controller(), *upgrade, index).value_or(0));
}

template <bool asPhrase>
std::string AreaEffectStacks(Text text, Words words)
{
    if (!text.Controller())
        return "UNKNOWN STACKS";
    return Stacks<asPhrase>(EffectStacks::GetGlobalEffectStackCount(text.Controller(), Symbol(words[1])).value_or(0));
}

// --- Values that keys change

std::string Duration(Text text, Words words)
{
    if (!Has(text, words[1]) || !text.Controller())
        return "NO_DURATION";
    double seconds = RealValue(text, words[1]);
    if (IEffectOwner* const owner = OstvarsObjects::GetThisAs<IEffectOwner>(text.Source())) {
        // Starting from 0 with additive keys yields just the sum of the minimums, which is the
        // lower limit for the duration.
        const Quad least = WithSourceKeys(text, "upgrade_min_effect_duration"_sym, 0, EffectKeyCombineMode::Additive);
        const Quad changed = owner->EffectKeys().GetEffectChainValue(
            "effect_duration_mod"_sym, seconds, text.Controller()->ControllerQueryParams());
        // The limit is applied after the chain, so no key can push the duration below it: if the
        // chain turns 10 seconds into 3 and the minimum is 5, the result is 5.
        seconds = static_cast<double>(Quad::Max(least, changed));
    }
    // One function serves two keywords and tells them apart by words[0]. The keys work in seconds,
    // so the conversion comes last: 90 seconds shows as 1.5 minutes.
    return base::Concat(words[0] == "effect_duration_minutes" ? seconds / 60 : seconds);
}

std::string CapBuff(Text text, Words words)
{
    if (!Has(text, words[1]) || !text.Controller())
        return "NO CAP FOUND";
    return base::Concat(static_cast<double>(
        WithSourceKeys(text, "buff_upgrade_cap"_sym, RealValue(text, words[1]), EffectKeyCombineMode::Multiplicative)));
}

std::string CritChance(Text text, Words words)
{
    if (!Has(text, words[1]) || !text.Controller())
        return "UNKNOWN CHANCE";
    return Number(
        WithSourceKeys(text, "buff_crit_chance"_sym, RealValue(text, "chance"), EffectKeyCombineMode::Multiplicative));
}

// Only needs a hero as source. Without a controller the reduction is 0 and the plain cooldown is
// shown, not a placeholder.
std::string TemporaryHealthCooldown(Text text, Words words)
{
    Hero* const hero = SourceHero(text);
    if (!Has(text, words[1]) || !hero)
        return "UNKNOWN COOLDOWN";
    const Quad reduction = text.Controller()
        ? hero->EffectKeys().GetEffectKeyValue("temporary_hp_cooldown_reduce"_sym, {}, 0,
              EffectKeyCombineMode::Additive, text.Controller()->ControllerQueryParams())
        : Quad(0);
    // The reduction is a fixed amount, not a factor, and the result stops at 0: 30 less 5 gives
    // 25, while 30 less 40 gives 0.
    return Number(Quad::Max(0, RealValue(text, words[1]) - reduction));
}

std::string BuffedTime(Text text, Words)
{
    // Stricter than WithSourceKeys, which would pass the value through: a source that cannot own
    // effects gets the placeholder.
    if (!Has(text, "for_time") || !OstvarsObjects::IsThis<IEffectOwner>(text.Source()))
        return "UNKNOWN TIME";
    const Quad seconds = WithSourceKeys(
        text, "buff_upgrade_effect_times"_sym, RealValue(text, "for_time"), EffectKeyCombineMode::Multiplicative);
    // Part seconds are dropped, so 59.9 is formatted as 59. Short descriptions set a flag for the
    // formatter.
    return engine::Utils::FormatTime2(base::ToInt32(std::floor(static_cast<double>(seconds))),
        engine::Utils::TimeResolution::Seconds, text.Type() == EffectDescriptionType::Short, 2);
}

// Shared by the chance and damage keywords, which differ in the value they read, the chain they
// apply and the fallback. The keys are those of the area, so the source of the description plays
// no part.
std::string Explosion(Text text, std::string_view value, Symbol chain, std::string_view fallback)
{
    if (!text.Controller() || !Has(text, value))
        return std::string(fallback);
    return text.Controller()
        ->GetArea()
        .EffectKeys()
        .GetEffectChainValue(chain, RealValue(text, value), text.Controller()->ControllerQueryParams())
        .ToString();
}

// The cap comes from the game's rule definitions, so it can be shown without a party.
std::string TimeScaleCap(Text, Words)
{
    const GameRuleDef* const rule = OstvarsGameDataSet::Instance().GetGameRuleDefByRuleName("time_scale_cap"_sym);
    return rule && rule->Rule.Has("cap"_sym) ? Number(SafeRead::Double(rule->Rule, "cap"_sym)) : "UNKNOWN CAP";
}

// --- The attack that is described

struct SourceAttack {
    // Finds the attack and its hero from the same source. Either can be null, and the object
    // converts to true only if both are present, so test it before using Attack or Owner.
    explicit SourceAttack(Text text)
        : Attack(OstvarsObjects::GetThisAs<AttackDef>(text.Source())),
          Owner(SourceHero(text))
    {
    }
    explicit operator bool() const { return Attack && Owner; }
    AttackDef* Attack;
    Hero* Owner;
};

// Finds the longest stun the attack can cause, then adds the bonuses to stun time. With 1 second
// from the animation, keys of 2 and 3 seconds and an increase of 0.5, the result is 3 + 0.5 = 3.5.
std::string StunTime(Text text, Words)
{
    const SourceAttack source(text);
    if (source && text.Controller()) {
        const EffectKeyQueryParams& query = text.Controller()->ControllerQueryParams();
        const AttackAnimationInfo* const animation = source.Attack->AnimationInfo();
        // Stays empty until a stun is found, which keeps "no stun" apart from a stun of 0 seconds
        // and decides whether the increase applies at all.
        std::optional<double> stun;
        if (animation && animation->StunOnHit > 0)
            stun = animation->StunOnHit;
        for (EffectKey* const key :
            source.Owner->EffectKeys().GetEffectsByKey("add_attack_stun"_sym, ParentMode::IncludeParents, &query)) {
            const double seconds = SafeRead::Double(key->Data(), "duration"_sym);
            // Stuns from several keys do not add up: a key counts only if it applies to this
            // attack, and then only if it is longer than the best so far.
            if (HeroAttackInstance::CheckShouldApplyEffectInDescription(
                    *key, source.Owner, *source.Attack, "amount"_sym)
                && (!stun || seconds > *stun))
                stun = seconds;
        }
        if (stun) {
            // The filter is set on a copy because query refers to the controller's own parameters,
            // which must not end up limited to this attack.
            EffectKeyQueryParams ofAttack = query;
            ofAttack.FilterFunc = AttackDef::GetOptionalAttackIdsFilterFunc(source.Attack);
            return Number(*stun
                + source.Owner->EffectKeys().GetEffectKeyValue(
                    "increase_stun_time"_sym, {}, 0, EffectKeyCombineMode::Additive, ofAttack));
        }
    }
    // Reached without a controller or a complete source, and also when the attack has no stun. The
    // value written in the description then stands in, if there is one.
    return Has(text, "stun_time") ? text.GetValue("stun_time").Text : "UNKNOWN TIME";
}

std::string StunChance(Text text, Words)
{
    const SourceAttack source(text);
    if (!source || !text.Controller())
        return "UNKNOWN CHANCE";
    const AttackAnimationInfo* const animation = source.Attack->AnimationInfo();
    Quad chance = (animation ? animation->StunChance.value_or(100) : 100) / 100;
    // The chance is held as a fraction while the keys hold percentage points, hence the division
    // by 100. A chance of 0.25 and a key of 10 give 0.35, which is shown as 35.
    for (EffectKey* const key : source.Owner->EffectKeys().GetEffectsForOutput(
             "chance_attack_stun_mod"_sym, ParentMode::IncludeParents, &text.Controller()->ControllerQueryParams()))
        if (HeroAttackInstance::CheckShouldApplyEffectInDescription(*key, source.Owner, *source.Attack, "chance"_sym))
            chance = chance + key->GetDefaultComputedAmount() / 100;
    return Number(base::RoundEven(static_cast<double>(chance * 100)));
}

std::string AttackEffectAmount(Text text, Words words)
{
    const std::int32_t index = Whole(words[1]);
    const SourceAttack source(text);
    const AttackAnimationInfo* const animation = source ? source.Attack->AnimationInfo() : nullptr;
    if (!animation || animation->AttackFrameSequences.empty() || !text.Controller())
        return "UNKNOWN AMOUNT";
    // Only the first frame sequence is searched. The same index later selects the bonus, so effect
    // and bonus stay matched.
    const EffectDef* const effect = animation->AttackFrameSequences.front()->GetMonsterEffectByIndex(index);
    if (!effect)
        return "UNKNOWN AMOUNT";
    Json data = effect->BaseEffectKeyParams->Data();
    // The effect string has to be worked into data before "amount" is read from it below.
    EffectKeyDef::ProcessEffectStringAndData(effect->BaseEffectKeyParams->OriginalEffectString, data);
    return Number(source.Attack->GetMonsterEffectWithBonusByIndex(
        SafeRead::Double(data, "amount"_sym), index, *source.Owner, *text.Controller()));
}

std::string AttackTargets(Text text, Words)
{
    const SourceAttack source(text);
    return source && text.Controller()
        ? base::Concat(source.Attack->GetNumTargetsForHeroDesc(*text.Controller(), *source.Owner))
        : "UNKNOWN NUMBER";
}

// Compares the base attack cooldown of the target hero with that of the source hero. With 6
// seconds against 4.5 it shows "+" and 1.5. A target that is as fast or faster gives 0 without the
// plus sign, and a missing hero or attack gives no text.
std::string AttackDifference(Text text, Words)
{
    const Hero* const target = text.TargetHero();
    const Hero* const source = SourceHero(text);
    if (!target || !source || !target->BaseAttack() || !source->BaseAttack())
        return "";
    const float seconds = std::max(0.f, target->BaseAttack()->CooldownTime() - source->BaseAttack()->CooldownTime());
    return (seconds > 0 ? "+" : "")
        + Define("time_second_difference"_sym, "$timeInSeconds Second Difference", "$timeInSeconds", Number(seconds));
}

// Looks for a running timer in two places, first in the upgrade's stacks and then in the keys the
// upgrade has put on the hero. The first one found is shown; with none, the text is empty so that
// the line disappears.
std::string HitEffectCooldown(Text text, Words)
{
    UpgradeDef* const upgrade = SourceUpgrade(text);
    Hero* const hero = SourceHero(text);
    if (!upgrade || !hero || !Heroes(text))
        return "";
    const auto show = [](std::int32_t seconds) {
        return base::Concat(
            Define("current_time_remaining"_sym, "Current Time Remaining"), ": ", engine::Utils::FormatTime2(seconds));
    };
    const EffectStacks* const stacks = Heroes(text)->GetActiveUpgradeEffectStacks(upgrade->ID);
    // Rounded up, so that a timer with 0.2 seconds left shows 1 second and not 0.
    if (stacks && stacks->HasTimer())
        return show(base::ToInt32(std::ceil(stacks->TimeLeft())));
    for (const EffectKey* const key : hero->IncomingUpgrades().GetKeysBySource(upgrade))
        if (key->HasTimer())
            return show(key->TimeRemaining());
    return "";
}

// --- Party and account

std::string AdventureValue(Text text, Words words)
{
    return text.Controller() ? Number(SafeRead::Int(AdventureData(text), Symbol(words[1]))) : "0";
}

std::string AdventureValueTimes(Text text, Words words)
{
    const Symbol key(words[1]);
    if (!text.Controller() || !AdventureData(text).Has(key) || !Has(text, words[2]))
        return "0";
    // The factor is the number behind the named value, or 0 if that value has none. A value of 5
    // with an adventure count of 3 gives 15.
    return Number(text.GetValue(words[2]).Number.value_or(0) * SafeRead::Int(AdventureData(text), key));
}

std::string Deaths(Text text, Words)
{
    const Hero* const hero = text.TargetHero();
    if (!text.Controller() || !hero)
        return "UNKNOWN";
    // Deaths are stored under the hero's id written as text. A hero without an entry shows the
    // placeholder, which differs from a stored count of 0.
    const auto deaths = AdventureData(text)["valdrun_deaths"_sym][base::Concat(hero->Def().ID)].As<std::int32_t>();
    if (!deaths)
        return "UNKNOWN";
    return *deaths == 1
        ? Define("1_death"_sym, "1 Death")
        : Define("amount_deaths"_sym, "$amount Deaths", "$amount", engine::Utils::FormatNumber(std::int64_t(*deaths)));
}

std::string HeroesWithTags(Text text, Words words)
{
    const OstvarsGameController* const controller = text.Controller();
    // A controller that is not yet initialised is treated like a missing one, before its formation
    // is read.
    if (!Has(text, words[1]) || !controller || !controller->Inited())
        return "NUM_TAGS";
    const std::string tags = text.Data()[words[1]].To<std::string>("");
    // Empty slots are skipped by testing the hero before the expression is evaluated on it.
    return base::Concat(std::ranges::count_if(controller->GetFormation().Slots(),
        [&](const FormationSlot* slot) { return slot->GetHero() && slot->GetHero()->ParseTagExpression(tags); }));
}

// The two overloads let MostCommon name whatever type of key its counts use: a tag is looked up as
// a definition, so "fighter" becomes "tag_fighter", while an affiliation carries its own name.
std::string NameOf(Symbol tag)
{
    return Define(Symbol(base::Concat("tag_", tag)));
}

std::string NameOf(const AffiliationDef* affiliation)
{
    return affiliation->Name;
}

template <auto Counts>
std::string MostCommon(Text text, Words)
{
    // Lists the names followed by one count, such as "A, B (3)". The loop keeps the count of the
    // last entry, so it relies on the entries being tied. Without a controller the list is empty
    // and the count is 0.
    std::vector<std::string> names;
    std::int32_t count = 0;
    if (text.Controller())
        for (const auto& [key, itsCount] : (text.Controller()->GetFormation().*Counts)().GetMostCommonWithCount()) {
            names.push_back(NameOf(key));
            count = itsCount;
        }
    return base::Concat(base::Join(names, ", "), " (", count, ")");
}

std::string Attackers(Text text, Words)
{
    const Hero* const hero = SourceHero(text);
    // A benched hero returns here, before the slot is dereferenced below.
    if (!hero || hero->Benched())
        return "0";
    const FormationSlot& slot = *hero->Slot();
    // A flag in the description's data chooses between the two ways of counting attackers.
    return Number(SafeRead::Bool(text.Data(), "count_power_boost_stacks"_sym) ? slot.GetNumAttackingMonstersWithStacks()
                                                                              : slot.NumAttackers());
}

std::string Overwhelm(Text text, Words)
{
    // The target hero takes precedence over the source. With neither, the base value for a slot is
    // shown.
    const Hero* const hero = text.TargetHero() ? text.TargetHero() : SourceHero(text);
    return base::Concat(hero ? hero->Overwhelm() : FormationSlot::BaseOverwhelmCount());
}

std::string SpecialGuest(Text text, Words words)
{
    // Falls back on the game's active instance, so these keywords can work without a controller.
    // The keyword in words[0] is what selects the replacement, which is how one function serves
    // both.
    QuellaneGameInstance* const party
        = text.Controller() ? &text.Controller()->GameInstance() : Game::Instance().ActiveValdrunsInstance();
    return party ? UpgradeDef::DoStaticReplacement(*party, words[0]).value_or("") : "";
}

std::string TimeUntilDash(Text text, Words)
{
    // A static description must not depend on the current state, so the handler is not even looked
    // up and the text stays empty.
    const auto* const handler = text.StaticDescription()
        ? nullptr
        : ActiveEffectKeyHandler::GetHandler<TimeScaleWhenNotAttackedHandler>(
              SourceHero(text), "time_scale_when_not_attacked"_sym);
    return handler ? handler->GetTimeUntilActiveDesc() : "";
}

}

// The functions index words without checking its length, apart from UpgradeStacks, so an entry's
// group must supply the words its function reads. One that reads words[2], such as
// WithUpgradeBonus, belongs in WithTwoWords. A keyword may appear in more than one group, as
// upgrade_stacks does.
const Table& OfPlay()
{
    // Built on the first call and kept for the life of the program, so the returned reference
    // stays valid.
    static const Table table{
        .Alone{
            {"upgrade_base_stack"_sym, UpgradeBaseStack},
            {"first_effect_key_target"_sym, FirstTarget},
            {"upgrade_stacks"_sym, UpgradeStacks<true>},
            {"upgrade_stacks_num"_sym, UpgradeStacks<false>},
            {"buffed_effect_time"_sym, BuffedTime},
            {"buffed_explosion_chance"_sym,
                [](Text text, Words) {
                    return Explosion(text, "chance", "monster_explodes_chance_mod"_sym, "UNKNOWN CHANCE");
                }},
            {"buffed_explosion_damage"_sym,
                [](Text text, Words) {
                    return Explosion(text, "damage", "monster_explodes_damage_mod"_sym, "UNKNOWN DAMAGE");
                }},
            {"time_scale_cap"_sym, TimeScaleCap},
            {"stun_time"_sym, StunTime},
            {"stun_chance"_sym, StunChance},
            {"hit_effect_cooldown"_sym, HitEffectCooldown},
            {"idols"_sym,
                [](Text text, Words) {
                    return text.Controller()
                        ? Number(text.Controller()->GameInstance().ResetHandler().CalculateResetCurrency())
                        : "UNKNOWN IDOLS";
                }},
            {"idols_bonus_text"_sym,
                [](Text text, Words) {
                    return text.Controller() ? text.Controller()->GameInstance().ResetHandler().GetIdolsBonusString()
                                             : "UNKNOWN BONUS IDOLS";
                }},
            {"hero_levels"_sym,
                [](Text text, Words) {
                    return text.Controller() ? engine::Utils::FormatNumber(std::int64_t(
                                                   text.Controller()->GetUserData().StatHandler().CountHeroLevels()))
                                             : "UNKNOWN LEVELS";
                }},
            {"num_feats_owned"_sym,
                [](Text, Words) { return base::Concat(UserData::Instance().FeatHandler().GetUnlockedFeatCount()); }},
            {"apply_feats_positionally"_sym,
                [](Text text, Words) {
                    // Reads the feats from the account itself, so this works without a controller.
                    return UserData::Instance().FeatHandler().GetDescriptionForActiveFeats(
                        text.Source(), text.TargetHero());
                }},
            {"companion_bounty_pool"_sym,
                [](Text text, Words) {
                    return text.Controller() ? Number(text.Controller()->ActiveCampaign().GetCompanionBountyAmount(
                                                   text.Controller()->ControllerQueryParams()))
                                             : "UNKNOWN AMOUNT";
                }},
            {"total_buff_time_scale"_sym,
                [](Text text, Words) {
                    return text.Controller() ? Number(text.Controller()->GameInstance().CurrentTimeScaleMultiplier())
                                             : "UNKNOWN ACCELERATION";
                }},
            {"valdrun_deaths"_sym, Deaths},
            {"most_common_class"_sym, MostCommon<&Formation::GetClassCountsByTag>},
            {"most_common_race"_sym, MostCommon<&Formation::GetRaceCountsByTag>},
            {"most_common_affiliation"_sym, MostCommon<&Formation::GetAffiliationCountsByDef>},
            {"num_attacking_monsters"_sym, Attackers},
            {"hero_overwhelm_value"_sym, Overwhelm},
            {"attack_num_targets"_sym, AttackTargets},
            {"attack_diff_desc"_sym, AttackDifference},
            {"d_s1_seat"_sym, SpecialGuest},
            {"d_s1_guest"_sym, SpecialGuest},
            {"dash_time_until_bonus_desc"_sym, TimeUntilDash},
        },
        .WithOneWord{
            {"upgrade_bonus"_sym, ShowUpgradeBonus},
            {"active_upgrade_value"_sym, ActiveUpgradeValue},
            {"upgrade_value"_sym, UpgradeValue},
            {"buffed_number"_sym, [](Text text, Words words) { return Number(Real(words[1]) * text.GetBonus()); }},
            {"upgrade_stacks"_sym, UpgradeStacks<true>},
            {"upgrade_stacks_num"_sym, UpgradeStacks<false>},
            {"area_effect_stacks"_sym, AreaEffectStacks<true>},
            {"area_effect_stacks_num"_sym, AreaEffectStacks<false>},
            {"effect_duration"_sym, Duration},
            {"effect_duration_minutes"_sym, Duration},
            {"effect_cap_buff"_sym, CapBuff},
            {"buffed_crit_chance"_sym, CritChance},
            {"tmp_hp_cooldown"_sym, TemporaryHealthCooldown},
            {"attack_indexed_effect_amount"_sym, AttackEffectAmount},
            {"adv_spec"_sym, AdventureValue},
            {"time_gold"_sym,
                [](Text text, Words words) {
                    // The word names a whole number in the description's data by which the idle
                    // gold rate is multiplied: a rate of 50 and a value of 60 give 3000.
                    return text.Controller()
                        ? Number(text.Controller()->ActiveCampaign().CalculateIdleGoldRateModified(false)
                              * SafeRead::Int(text.Data(), Symbol(words[1])))
                        : "UNKNOWN GOLD";
                }},
            {"count_tags"_sym, HeroesWithTags},
        },
        .WithTwoWords{
            {"with_upgrade_bonus"_sym, WithUpgradeBonus},
            {"active_upgrade_value_with_bonuses"_sym, ActiveUpgradeValueWithBonuses},
            {"adv_spec_mult"_sym, AdventureValueTimes},
        },
    };
    return table;
}

}
