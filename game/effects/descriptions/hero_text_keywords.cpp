/*
 * Supplies the keywords whose text depends on one hero's ability, such as a cooldown, a stack
 * count or the name of a target. OfHeroTexts gives a table from keyword to function; each function
 * gets the description and the words of its token, looks up a live handler, effect or formation
 * and returns text. Small templates cover the usual ways to find a handler, and Ask makes the
 * call; abilities that need more have functions of their own. Whether a text also appears in
 * static descriptions is decided function by function, so look for that check when adding a
 * keyword.
 */
#include "engine/core/util/utils_time.h"
#include "engine/foundation/safe_read.h"
#include "game/app/game.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/heroes/upgrade_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/effects/core/effect.h"
#include "game/effects/descriptions/hero_keywords.h"
#include "game/effects/generic/damage_type_killed_monster_damage_mod_handler.h"
#include "game/effects/generic/jewel_thief_handler.h"
#include "game/effects/generic/long_rest_handler.h"
#include "game/effects/generic/luck_of_hobvessa_handler.h"
#include "game/effects/generic/mirror_image_handler.h"
#include "game/effects/generic/orders_demand_handler.h"
#include "game/effects/generic/paid_up_front_handler.h"
#include "game/effects/generic/revive_with_effect_handler.h"
#include "game/effects/generic/ruby_invigoration_handler.h"
#include "game/effects/generic/torvika_explosive_arrow_handler.h"
#include "game/effects/heroes/bazzoon/bazzoon_component_scavenger_handler.h"
#include "game/effects/heroes/brathe/brathe_cloak_of_flies_handler.h"
#include "game/effects/heroes/bravannick/bravannick_honorary_member_handler.h"
#include "game/effects/heroes/bravannick/bravannick_righteous_might_handler.h"
#include "game/effects/heroes/dakkel/dakkel_daggers_handler.h"
#include "game/effects/heroes/drusemara/drusemara_dispose_of_the_fool_handler.h"
#include "game/effects/heroes/drusemara/drusemara_search_for_the_crown_handler.h"
#include "game/effects/heroes/dulver/dulver_tokens_of_the_departed_handler.h"
#include "game/effects/heroes/feluvin/feluvins_resolve_handler.h"
#include "game/effects/heroes/feswick/feswick_extra_attacks_handler.h"
#include "game/effects/heroes/fezzork/fezzork_power_armor_handler.h"
#include "game/effects/heroes/gelvanna/gelvanna_hammer_time_handler.h"
#include "game/effects/heroes/gharvo/gharvo_resurrection_handler.h"
#include "game/effects/heroes/gharvo/gharvo_strength_before_death_handler.h"
#include "game/effects/heroes/hobbelgrund/hobbelgrunds_spikey_handler.h"
#include "game/effects/heroes/kivessa/kivessa_divine_sense_handler.h"
#include "game/effects/heroes/kivessa/kivessa_mithral_skin_handler.h"
#include "game/effects/heroes/kivessa/kivessa_reflective_shield_handler.h"
#include "game/effects/heroes/kivessa/kivessa_relentless_avenger_handler.h"
#include "game/effects/heroes/kivessa/kivessa_shield_of_psychomancy_handler.h"
#include "game/effects/heroes/kivessa/kivessa_thunderous_smite_handler.h"
#include "game/effects/heroes/kivessa/kivessa_vow_of_vengeance_handler.h"
#include "game/effects/heroes/lioma/lioma_echoes_of_morivex_handler.h"
#include "game/effects/heroes/merovin/merovin_rapid_fire_description_handler.h"
#include "game/effects/heroes/merovin/merovin_surprise_mood_angry_handler.h"
#include "game/effects/heroes/merovin/merovin_weather_stacks_handler.h"
#include "game/effects/heroes/mhurradin/mhurradins_will_handler.h"
#include "game/effects/heroes/obrix/obrix_echo_handler.h"
#include "game/effects/heroes/obuna/obuna_celestial_puzzle_handler.h"
#include "game/effects/heroes/ombrel/ombrel_death_ward_handler.h"
#include "game/effects/heroes/ombrisca/ombrisca_spore_handler.h"
#include "game/effects/heroes/oshvel/oshvel_fa1_handler.h"
#include "game/effects/heroes/ossel/ossel_adaptive_support_handler.h"
#include "game/effects/heroes/ossel/ossel_speedy_suppliment_handler.h"
#include "game/effects/heroes/pazzu/ki_points_handler.h"
#include "game/effects/heroes/quinnavel/quinnavel_plateaus_of_pellowbrim_handler.h"
#include "game/effects/heroes/quisselmar/quisselmar_tarsel_state_handler.h"
#include "game/effects/heroes/ruskel/ruskel_contractual_obligations_handler.h"
#include "game/effects/heroes/ruskel/ruskel_valdrun_of_fessali_handler.h"
#include "game/effects/heroes/sabrael/sabrael_unflinching_hatred_handler.h"
#include "game/effects/heroes/sevrith/sevrith_jeweled_power_handler.h"
#include "game/effects/heroes/skelv/skelv_one_gold_piece_handler.h"
#include "game/effects/heroes/skovval/skovval_teamwork_handler.h"
#include "game/effects/heroes/sodrek/sodrek_grumpy_handler.h"
#include "game/effects/heroes/tamsivale/tamsivale_bimmeli_mask_handler.h"
#include "game/effects/heroes/tarvu/tarvu_healing_nuvv_handler.h"
#include "game/effects/heroes/tarvu/tarvu_unnatural_haste_handler.h"
#include "game/effects/heroes/tazrani/tazrani_demon_sickness_handler.h"
#include "game/effects/heroes/tazrani/tazrani_leadership_summit_handler.h"
#include "game/effects/heroes/tobrand/tobrand_howl_at_the_moon_handler.h"
#include "game/effects/heroes/torvika/torvika_explosive_arrow_handler_v2.h"
#include "game/effects/heroes/tovra/tovra_way_of_the_brush_handler.h"
#include "game/effects/heroes/trabaskin/trabaskin_bounty_hunter_handler.h"
#include "game/effects/heroes/tulvo/tulvo_healing_handler.h"
#include "game/effects/heroes/tumbek/tumbek_lifelong_enemies_handler.h"
#include "game/effects/heroes/varrathon/varrathon_perfect_imitation_handler.h"
#include "game/effects/heroes/vashkul/vashkul_zealot_handler.h"
#include "game/effects/heroes/voddek/voddek_plague_handler.h"
#include "game/effects/heroes/vorzak/vorzak_railroad_handler.h"
#include "game/effects/heroes/vosmari/vosmari_hordes_person_handler.h"
#include "game/effects/heroes/wexo/wexo_starfarers_spyglass_handler.h"
#include "game/effects/heroes/wizzik/wizzik_waspiration_handler_v2.h"
#include "game/effects/heroes/yembra/yembra_weretiger_handler.h"
#include "game/effects/heroes/zelka/zelka_curiosity_handler.h"
#include "game/effects/heroes/zelka/zelka_discovery_handler.h"
#include "game/effects/heroes/zelka/zelka_failsafe_handler.h"
#include "game/effects/keys/effect_key_handler.h"

// Keywords that show a text of one hero's ability.
namespace game::DescriptionKeywords
{

namespace
{

// --- One call of the ability's handler. Most methods are told whether a short text is wanted.

template <auto Method>
using ClassOf = typename base::detail::MethodOf<decltype(Method)>::Class;

// Calls the method on the handler, or returns the fallback when there is none. A method without
// parameters is called as it is; any other gets ShortForm as its one argument, so a method with
// two parameters doesn't compile. ClassOf reads the class from the type of the method pointer. For
// a method inherited from a base class that type names the base, and the templates below would
// then look for a handler of the base class.
template <auto Method>
std::string Ask(const ClassOf<Method>* handler, Text text, std::string_view fallback = {})
{
    if (!handler)
        return std::string(fallback);
    if constexpr (base::detail::MethodOf<decltype(Method)>::parameters == 0)
        return (handler->*Method)();
    else
        return (handler->*Method)(text.ShortForm());
}

// Question is a function that takes the hero itself, such as a static method of a handler class.
// The hero is passed on unchecked, so Question has to cope with there being none. Static
// descriptions aren't held back here.
template <auto Question>
std::string OfSource(Text text, Words)
{
    return Question(SourceHero(text));
}

// For a handler that belongs to an upgrade with a fixed id. The text is empty without a controller
// or handler, and a static description doesn't even look for one.
template <auto Method, std::int32_t upgradeId>
std::string OfUpgrade(Text text, Words) // not in static descriptions
{
    return text.StaticDescription() ? "" : Ask<Method>(HandlerOfUpgrade<ClassOf<Method>>(text, upgradeId), text);
}

// Differs from OfUpgrade in one point: static descriptions show the text as well. Without a
// handler it is empty all the same.
template <auto Method, std::int32_t upgradeId>
std::string AlwaysOfUpgrade(Text text, Words)
{
    return Ask<Method>(HandlerOfUpgrade<ClassOf<Method>>(text, upgradeId), text);
}

// Takes the id from the upgrade that is being described, so one keyword serves different upgrades
// with the same kind of handler. The blank line in front belongs to the result: a template needs
// no line breaks of its own before the keyword, and no gap stays when there is no upgrade or
// handler.
template <auto Method>
std::string OfSourceUpgrade(Text text, Words)
{
    const UpgradeDef* const upgrade = SourceUpgrade(text);
    const auto* const handler = upgrade ? HandlerOfUpgrade<ClassOf<Method>>(text, upgrade->ID) : nullptr;
    return handler ? "\n\n" + Ask<Method>(handler, text) : "";
}

// Finds the handler through a key on one hero of the account instead of through an upgrade. It
// needs the hero's id and the key besides the usual arguments, so the table wraps it in lambdas.
template <auto Method>
std::string OfHero(Text text, std::int32_t heroId, Symbol key) // not in static descriptions
{
    return text.StaticDescription() ? "" : Ask<Method>(HandlerOfHero<ClassOf<Method>>(text, heroId, key), text);
}

// The handler is found by its type on the source hero. Having no handler gives an empty text,
// which is not the same as a handler whose effect isn't applied: that one still gets its text from
// Status.
template <class T>
std::string EffectStatus(Text text, Words)
{
    const T* const handler = ActiveEffectKeyHandler::GetHandler<T>(SourceHero(text));
    return handler ? Status(handler->IsManualEffectApplied()) : "";
}

// --- Skovval

std::string SkovvalNeighbours(Text text, Words)
{
    // The text has two lines, the second with a % behind the amount. It is empty when no
    // skovval_teamwork key on the source hero has brought up a handler, and also without a
    // controller.
    const auto* const handler = HandlerOfSource<SkovvalTeamworkHandler>(text, "skovval_teamwork"_sym);
    return handler ? base::Concat(Define("current_adj_valdruns"_sym, "Current Adjacent Valdruns"), ": ",
                         handler->GetAdjacentValdruns(), "\n", Define("total_buff_amount"_sym, "Total Buff Amount"),
                         ": ", Number(handler->GetCarefullyBalancedBuffAmount()), "%")
                   : "";
}

const Formation* FormationOf(Text text)
{
    return text.Controller() ? &text.Controller()->GetFormation() : nullptr;
}

// CountColumns gets the formation, and the number it returns goes to Count together with the
// texts. The fallback, such as "Back column(s)", stands in when there is no formation to count in.
template <auto CountColumns>
std::string Columns(Text text, const CountTexts& texts, std::string_view fallback)
{
    const Formation* const formation = FormationOf(text);
    return formation ? Count(CountColumns(*formation), texts) : std::string(fallback);
}

// Here the fallback is the wording that goes to Define with the key, not the result for a missing
// formation: in that case the text is empty. With 3 matching heroes "Lawful Valdruns: $count"
// becomes "Lawful Valdruns: 3", so a wording has to keep $count.
template <auto CountHeroes>
std::string SkovvalCount(Text text, Symbol key, std::string_view fallback)
{
    const Formation* const formation = FormationOf(text);
    return formation ? Define(key, fallback, "$count", CountHeroes(*formation)) : "";
}

// The key is built from the tag, so the tag "human" is looked up as "tag_human", with the tag's
// own text as the wording.
std::string NameOfTag(Symbol tag)
{
    return Define(Symbol(base::Concat("tag_", tag)), tag.Text());
}

std::string SkovvalRaceAndCount(Text text, Words)
{
    const Formation* const formation = FormationOf(text);
    // Without a formation the pair of "none" and 0 stands in, so that case and a formation for
    // which the handler names no race end in the same empty text.
    const auto [race, count]
        = formation ? SkovvalTeamworkHandler::GetMostPopulousRace(*formation) : std::pair("none"_sym, 0);
    return race == "none"_sym ? "" : SkovvalTeamworkHandler::DescribeRace(race, count);
}

std::string SkovvalRace(Text text, Words)
{
    // Unlike SkovvalRaceAndCount this gives a race even without a formation, so a sentence built
    // around the name still reads whole.
    const Formation* const formation = FormationOf(text);
    return formation ? NameOfTag(SkovvalTeamworkHandler::GetMostPopulousRace(*formation).first)
                     : Define("human"_sym, "Human");
}

// The kobold is a template argument, so each value makes a function with the signature that the
// table needs. Source and controller are passed on as they are, and either may be none.
template <SkovvalKobold kobold>
std::string KoboldInactive(Text text, Words)
{
    return SkovvalTeamworkHandler::IsInactive(text.Source(), text.Controller(), kobold);
}

// --- Others

// A bond for each of two groups of upgrades; of each group the first that is active counts.
std::string OrzennaBond(Text text, std::int32_t index, std::initializer_list<std::int32_t> upgradeIds)
{
    OstvarsGameController* const controller = text.Controller();
    if (!controller || !controller->Inited())
        return "";
    // An id counts only when its upgrade exists, has active effects and yields a tag filter;
    // otherwise the next one is tried. The first that passes returns from inside the loop, so the
    // order of the ids is their priority.
    for (const std::int32_t id : upgradeIds) {
        UpgradeDef* const upgrade = OstvarsGameDataSet::Instance().GetUpgradeDefByID(id);
        if (!upgrade || controller->GameInstance().HeroHandler().GetActiveUpgradeEffects(id).empty())
            continue;
        const auto tags = upgrade->TryGetAnyTagFilter();
        if (!tags)
            continue;
        // Counts the slots whose hero matches the upgrade's tags. An empty slot has no hero, so
        // that check must come before ParseTagExpression.
        const auto count = std::ranges::count_if(controller->GetFormation().Slots(),
            [&](const FormationSlot* slot) { return slot->GetHero() && slot->GetHero()->ParseTagExpression(*tags); });
        // The first bond reads "amount" from the data, the second "amount___2". The index also
        // picks the wording below, First for 1 and Second for anything else.
        const double percent
            = SafeRead::Double(text.Data(), index < 2 ? "amount"_sym : Symbol(base::Concat("amount___", index)));
        // Each hero after the first multiplies the bonus once more. With 50 in the data and 3
        // heroes this is 1.5 to the power of 2, times 100, so 225% before the description's own
        // bonus; with 1 hero the power is 0 and the result is 100%.
        const Quad amount = Quad::Pow(1 + percent / 100, static_cast<double>(count - 1)) * 100 * text.GetBonus();
        std::string bond;
        if (index == 1)
            bond = count == 1 ? Define("first_upgrade_affects_1_valdrun"_sym,
                                    "First $upgradeName affects 1 valdrun for $amount% total bonus")
                              : Define("first_upgrade_affects_count_valdruns"_sym,
                                    "First $upgradeName affects $count valdruns for $amount% total bonus");
        else
            bond = count == 1 ? Define("second_upgrade_affects_1_valdrun"_sym,
                                    "Second $upgradeName affects 1 valdrun for $amount% total bonus")
                              : Define("second_upgrade_affects_count_valdruns"_sym,
                                    "Second $upgradeName affects $count valdruns for $amount% total bonus");
        // The wordings carry their own $ names, which are filled in after Define has returned. The
        // ones for a single hero have no $count, so that replacement changes nothing in them.
        bond = engine::Utils::Replace(bond, "$upgradeName", upgrade->Name());
        bond = engine::Utils::Replace(bond, "$count", count);
        bond = engine::Utils::Replace(bond, "$amount", Number(amount));
        if (count >= 4)
            bond += " (" + Define("bond_applies_to_orzenna"_sym, "Bond now applies to Orzenna") + ")";
        return bond;
    }
    return "";
}

std::string OrzennaBonds(Text text, Words)
{
    std::string bonds;
    // The indexes 1 and 2 go with the two groups of ids. The first bond that isn't empty gets a
    // blank line before it, a further one only a line break. So the spacing also holds when only
    // the second group has a bond, and without bonds the text stays empty.
    for (const std::string& bond : {OrzennaBond(text, 1, {90, 91, 92}), OrzennaBond(text, 2, {975, 976, 977})})
        if (!bond.empty())
            bonds += (bonds.empty() ? "\n\n" : "\n") + bond;
    return bonds;
}

std::string DakkelReduction(Text text, Words)
{
    // A source that has no upgrade gives the visible text UNKNOWN CHANCE. With an upgrade, a
    // missing handler or less than a second to go leaves the line out.
    const UpgradeDef* const upgrade = SourceUpgrade(text);
    if (!upgrade)
        return "UNKNOWN CHANCE";
    const auto* const handler = HandlerOfUpgrade<DakkelDaggersHandler>(text, upgrade->ID);
    return handler && handler->SecondsUntilReduction() >= 1
        ? base::Concat(Define("next_reduction_in"_sym, "Next Reduction In"), ": ",
              engine::Utils::FormatTime2(handler->SecondsUntilReduction()))
        : "";
}

std::string AdaptiveSupport(Text text, Words)
{
    // A static description skips the search and ends in the empty text below. Ask doesn't fit
    // here, because the method needs the target's slot besides the short form; the slot is null
    // when there is no target hero.
    const auto* const handler
        = text.StaticDescription() ? nullptr : HandlerOfUpgrade<OsselAdaptiveSupportHandler>(text, 3509);
    FormationSlot* const slot = text.TargetHero() ? text.TargetHero()->Slot() : nullptr;
    return handler ? handler->GetEffectDescription(slot, text.ShortForm()) : "";
}

std::string MorivexGaze(Text text, Words)
{
    constexpr std::int32_t lioma = 86;
    const auto* const handler = HandlerOfSource<LiomaEchoesOfMorivexHandler>(text, "lioma_echoes_of_morivex"_sym);
    if (!handler)
        return "";
    std::string result;
    // The line appears only when the new target is a hero. Lioma, known by the id of the hero's
    // definition, gets the wording about the return, any other hero the one about being watched.
    if (const Hero* const hero = OstvarsObjects::GetThisAs<Hero>(handler->NewGazeTarget())) {
        const std::string line = hero->Def().ID == lioma
            ? Define("morivex_gaze_returned_to_valdrun"_sym, "Morivex gaze has returned to $valdrunName!")
            : Define("morivex_is_watching_valdrun"_sym, "Morivex is watching $valdrunName!");
        result = engine::Utils::Replace(line, "$valdrunName", hero->Def().Name()) + "\n";
    }
    // The number shown is one more than the current one: at 3 stacks the text says 4. At 0 the
    // line is left out, and the text may then end with the line break added above.
    if (const std::int32_t stacks = handler->GetCurrentGazeStacks(); stacks > 0)
        result += Define("stacks_applied_when_gaze_returns"_sym,
            "$amount stacks will be applied when Morivex's gaze returns to Lioma.", "$amount", stacks + 1);
    return result;
}

std::string GoldPiece(Text text, Words)
{
    // The braces and the code behind them are markup for coloured text: #0F0 is green and #F00 is
    // red. Only the word inside goes through Define.
    return SkelvOneGoldPieceHandler::GetHasOneGoldPiece(SourceHero(text))
        ? "{" + Define("ACTIVE_TEXT"_sym, "Active") + "}#0F0"
        : "{" + Define("inactive"_sym, "Inactive") + "}#F00";
}

std::string SmiteCooldown(Text text, Words)
{
    const auto* const handler = ActiveEffectKeyHandler::GetHandler<KivessaThunderousSmiteHandler>(SourceHero(text));
    if (!handler)
        return "";
    // Anything below 1 counts as ready, so a cooldown of 0 is not shown as a number. Otherwise the
    // short word for seconds follows the number without a space, as in 5s.
    return handler->CooldownRemaining() < 1
        ? Define("ready_exclamation"_sym, "Ready!")
        : base::Concat(Define("cooldown_remaining"_sym, "Cooldown Remaining"), ": ", handler->CooldownRemaining(),
              Define("second_word_abbreviated"_sym, "s"));
}

std::string IllusoryDuplicate(Text text, Words)
{
    const Hero* const hero = SourceHero(text);
    const UpgradeDef* const upgrade = SourceUpgrade(text);
    // The target is found through the effects that the source hero has for this upgrade: the first
    // whose owner slot holds a hero gives the name. Effects without a slot, or with an empty one,
    // are passed over. When nothing is left, or the hero or the upgrade is missing, the text is
    // "No Target".
    if (hero && upgrade)
        for (const Effect* const effect : hero->GetEffectsForUpgradeId(upgrade->ID))
            if (const FormationSlot* const slot = effect->GetOwnerFormationSlot(); slot && slot->GetHero())
                return slot->GetHero()->Def().Name();
    return Define("no_target"_sym, "No Target");
}

std::string ObunaTag(Text text, Words words)
{
    const auto* const handler = ActiveEffectKeyHandler::GetHandler<ObunaCelestialPuzzleHandler>(SourceHero(text));
    if (!handler)
        return "UNKNOWN";
    // words[0] is the keyword and words[1] the difficulty behind it. It is read without a check of
    // the size, so this function may only be registered under WithOneWord.
    const std::string tags = words[1] == "easy" ? handler->LockedSlotExprEasy()
        : words[1] == "medium"                  ? handler->LockedSlotExprMedium()
        : words[1] == "hard"                    ? handler->LockedSlotExprHard()
                                                : "";
    // The braces are written even without tags, so a word other than the three above gives an
    // empty pair with its colour. The handler is asked for a display text only when the expression
    // isn't empty.
    return base::Concat("{", tags.empty() ? "" : handler->GetTagExpressionDisplayString(tags), "}#58B0FF");
}

std::string InnerCircle(Text text, Words words)
{
    // Without a controller the active instance of the game takes its place, so the text can also
    // be made outside a battle description; without either it is empty. The replacement is asked
    // for by words[0], the keyword itself. That is how the three drusemara_inner_circle entries
    // share this function without passing a number.
    QuellaneGameInstance* const party
        = text.Controller() ? &text.Controller()->GameInstance() : Game::Instance().ActiveValdrunsInstance();
    return party ? UpgradeDef::DoStaticReplacement(*party, words[0]).value_or("") : "";
}

std::string LifelongEnemies(Text text, Words)
{
    // Two upgrades can bring this handler: 12989 is asked first, 857 only when that gives none.
    // With neither, Ask returns an empty text.
    const auto* handler = HandlerOfUpgrade<TumbekLifelongEnemiesHandler>(text, 12989);
    if (!handler)
        handler = HandlerOfUpgrade<TumbekLifelongEnemiesHandler>(text, 857);
    return Ask<&TumbekLifelongEnemiesHandler::GetDescription>(handler, text);
}

// The text for a hero's gain from the upgrade that supports distant heroes and those of the rarer gender
std::string AugmentedSupportOn(Hero& hero, const Effect& support)
{
    const OstvarsGameController& controller = *support.Controller();
    Quad total = 1;
    std::string gender;
    std::string distance;
    // Does two things: it writes the line and multiplies the percentage into total, so it must run
    // exactly once for each bonus that counts. Bonuses of 50% and 100% make 1.5 * 2 = 3, which the
    // last line shows as a total of 200%.
    const auto describe = [&](const std::string& line, Quad percent) {
        total = total * (1 + percent / 100);
        return base::Concat(
            engine::Utils::Replace(line, "$valdrunName", hero.Def().Name()), " (+", Number(percent), "%)");
    };
    for (EffectKey* const key : support.AllOwnedEffectKeys()) {
        if (OstvarsObjects::GetThisAs<Hero>(key->Target()) != &hero)
            continue;
        const Quad percent = key->GetDefaultComputedAmount();
        // This key is read as the bonus for gender, and any other key aimed at the hero as the one
        // for distance. A new kind of key in the effect would therefore end up in the distance
        // line.
        if (key->Key() == "buff_incoming_upgrade"_sym) {
            const bool hasGender = hero.Def().HasGender();
            gender = describe(hasGender
                    ? Define("valdrun_is_non_dominant_gender"_sym, "$valdrunName is the non-dominant gender")
                    : Define("valdrun_is_nonbinary"_sym, "$valdrunName is nonbinary"),
                percent);
            continue;
        }
        // The number of slots comes from the function that the key's handler names for its amount,
        // called here for this hero. When the name leads to no function, the text says 0 slots.
        const StackFunction countSlots
            = EffectKeyCollection::GetStackFunctionByName(key->ParentEffectKeyHandler().AmountFuncName());
        const std::int32_t slots = countSlots
            ? static_cast<std::int32_t>(
                  countSlots(key, controller.ControllerQueryParams(), &hero, 0, &controller.ActiveCampaign()))
            : 0;
        distance = describe(slots == 1
                ? Define("valdrun_is_1_slot_away"_sym, "$valdrunName is 1 slot away")
                : Define("valdrun_is_num_slots_away"_sym, "$valdrunName is $num slots away", "$num", slots),
            percent);
    }
    // Without a matching key gender or distance stays empty, but the line breaks around them are
    // written anyway. With neither, total is still 1 and the bonus reads 0%.
    return base::Concat(gender, "\n", distance, "\n\n", Define("current_bonus"_sym, "Total Bonus"), ": ",
        Number((total - 1) * 100), "%");
}

std::string AugmentedSupport(Text text, Words)
{
    constexpr std::int32_t upgradeId = 3510;
    // Null without a controller as well as without an active effect, so the code after the check
    // below can use the controller without testing it again.
    const Effect* const support = text.Controller()
        ? text.Controller()->GameInstance().HeroHandler().GetFirstActiveUpgradeEffect(upgradeId)
        : nullptr;
    if (!support)
        return "";
    // With this flag the text is about one hero who receives the bonus, so it needs a target hero.
    // Without the flag it tells which gender is non-dominant in the formation as a whole.
    if (text.HasFlag("incoming_desc"_sym))
        return text.TargetHero() ? AugmentedSupportOn(*text.TargetHero(), *support) : "";
    std::int32_t moreFemale = 0;
    // Each tag counts as 1 or 0, so a hero with both or neither changes nothing. With 4 female and
    // 2 male heroes the sum is 2, and the male ones are non-dominant. Escorts are left out.
    for (const Hero* const hero : text.Controller()->GetFormation().GetNonEscortHeroes())
        moreFemale += hero->HasTag("female"_sym) - hero->HasTag("male"_sym);
    if (moreFemale > 0)
        return Define("male_valdruns_non_dominant"_sym, "Male valdruns are currently non-dominant.");
    if (moreFemale < 0)
        return Define("female_valdruns_non_dominant"_sym, "Female valdruns are currently non-dominant.");
    return Define("no_gender_currently_dominant"_sym, "No gender is currently dominant.");
}

std::string QuisselmarAura(Text text, Words)
{
    // Goes to Ask directly because OfUpgrade has no fallback and holds back static descriptions;
    // this keyword gives a text in both cases. The fallback is built on each call, since arguments
    // are evaluated before Ask looks at the handler.
    return Ask<&QuisselmarTarselStateHandler::GetEffectDescription>(
        HandlerOfUpgrade<QuisselmarTarselStateHandler>(text, 3272), text,
        Define("tarsel_state_desc"_sym,
            Define("raro_state_desc"_sym, "Quisselmar increases the damage of nearby Valdruns.")));
}

// Named here because the table lists each of these texts under a raro and a tarsel keyword, and
// both should lead to the same function.
constexpr auto QuisselmarMeatSauce = OfUpgrade<&QuisselmarTarselStateHandler::GetMeatSauceEffectDescription, 3272>;
constexpr auto QuisselmarRoastedVegetables
    = OfUpgrade<&QuisselmarTarselStateHandler::GetRoastedVegetablesEffectDescription, 3272>;

std::string TreasureHunter(Text text, Words)
{
    constexpr std::int32_t upgradeId = 1242;
    constexpr std::int32_t effectId = 585;
    const EffectDef* const bonus = OstvarsGameDataSet::Instance().GetEffectDefByID(effectId);
    const Effect* const effect = text.Controller()
        ? text.Controller()->GameInstance().HeroHandler().GetFirstActiveUpgradeEffect(upgradeId)
        : nullptr;
    // The time is read from the keys that effect 585 has among the bonuses of the upgrade's
    // effect, not from the upgrade itself. The first key with a timer gives the remaining time. A
    // missing definition, effect or list of bonuses ends in "Not Active", and so does a list
    // without a timed key.
    if (bonus && effect && effect->EffectBonuses())
        for (const EffectKey* const key :
            effect->EffectBonuses()->GetEffectKeysFromEffectDef(*bonus, ParentMode::IncludeParents))
            if (key->HasTimer())
                return Define("active_time_remaining"_sym, "Active: $timeRemaining Remaining", "$timeRemaining",
                    engine::Utils::FormatTime(key->TimeRemaining()));
    return Define("not_active"_sym, "Not Active");
}

}

// The table is built on the first call and kept until the program ends, so the reference stays
// valid. Functions with the right signature stand in it directly; lambdas fill in ids, keys, texts
// or fallbacks. Templates name these keywords letter for letter, so odd spellings such as
// bravannick_rightous_might_stack_desc or kivessa_shield_of_phychomancy_active can't be corrected
// here alone.
const Table& OfHeroTexts()
{
    static const Table table{
        .Alone{
            {"orzenna_ravulim_desc"_sym, OrzennaBonds},
            {"sevrith_effect_description"_sym, OfUpgrade<&SevrithJeweledPowerHandler::GetEffectDescription, 3268>},
            {"weretiger_description"_sym, OfSourceUpgrade<&YembraWeretigerHandler::GetDescription>},
            {"gelvanna_hammer_time_desc"_sym, OfSource<&GelvannaHammerTimeHandler::GetDescription>},
            {"vorzak_railroad_seconds_left"_sym, OfSource<&VorzakRailroadHandler::GetFormattedSeconds>},
            {"mirrick_weffel_contest_variant"_sym,
                [](Text text, Words) {
                    // The handler hangs on a key of the whole party, not on a hero or an upgrade.
                    // None of the templates above searches there, so the check for static
                    // descriptions is written out.
                    return text.StaticDescription()
                        ? ""
                        : Ask<&DamageTypeKilledMonsterDamageModHandler::GetEffectDescription>(
                              HandlerOfCampaign<DamageTypeKilledMonsterDamageModHandler>(
                                  text, "damage_type_killed_monster_damage_mod"_sym),
                              text);
                }},
            {"mirrick_weffel_long_rest"_sym, OfUpgrade<&LongRestHandler::GetEffectDescription, 4175>},
            {"feswick_extra_attacks_desc"_sym, AlwaysOfUpgrade<&FeswickExtraAttacksHandler::GetDescription, 1110>},
            {"feswick_extra_damage_desc"_sym,
                AlwaysOfUpgrade<&FeswickExtraAttacksHandler::GetExtraDamageDescription, 1110>},
            {"healing_nuvv_description"_sym, OfUpgrade<&TarvuHealingNuvvHandler::GetEffectDescription, 3453>},
            {"unnatural_haste_description"_sym, OfUpgrade<&TarvuUnnaturalHasteHandler::GetEffectDescription, 3452>},
            {"oshvel_currently_drawn_card"_sym, OfSource<&OshvelFA1Handler::GetActiveCardOnHero>},
            {"oshvel_objective_name"_sym, OfSource<&OshvelFA1Handler::GetObjectiveNameForCurrentCardOnHero>},
            {"tobrand_current_moon_phase"_sym, OfSource<&TobrandHowlAtTheMoonHandler::GetCurrentMoonPhase>},
            {"tovra_paint_layer_table"_sym, OfSource<&TovraWayOfTheBrushHandler::GetPaintLayerTable>},
            {"raro_state_description"_sym, QuisselmarAura}, // the texts have both names
            {"tarsel_state_description"_sym, QuisselmarAura},
            {"raro_state_meat_sauce_description"_sym, QuisselmarMeatSauce},
            {"tarsel_state_meat_sauce_description"_sym, QuisselmarMeatSauce},
            {"raro_state_roasted_vegetables_description"_sym, QuisselmarRoastedVegetables},
            {"tarsel_state_roasted_vegetables_description"_sym, QuisselmarRoastedVegetables},
            {"tuppard_friendly_protection"_sym, [](Text, Words) { return std::string(); }},
            {"lindrow_luck_of_hobvessa_desc"_sym,
                [](Text text, Words) {
                    // 63 is the hero's id, and the symbol is the key that brings up the handler.
                    // The other entries with OfHero follow the same pattern.
                    return OfHero<&LuckOfHobvessaHandler::GetEffectDescription>(text, 63, "luck_of_hobvessa"_sym);
                }},
            {"demon_sickness_description"_sym, OfUpgrade<&TazraniDemonSicknessHandler::GetEffectDescription, 3433>},
            {"leadership_summit_description"_sym,
                OfUpgrade<&TazraniLeadershipSummitHandler::GetEffectDescription, 3432>},
            {"skovval_adjacent_valdruns"_sym, SkovvalNeighbours},
            {"skovval_back_x_columns"_sym,
                [](Text text, Words) {
                    // The first key and text are the wording for a single column, the second pair
                    // is for several, with $amount as the place of the number.
                    return Columns<&SkovvalTeamworkHandler::GetBackColumns>(text,
                        {"back_column"_sym, "Back column", "back_x_columns"_sym, "Back $amount columns"},
                        "Back column(s)");
                }},
            {"skovval_front_x_columns"_sym,
                [](Text text, Words) {
                    return Columns<&SkovvalTeamworkHandler::GetFrontColumns>(text,
                        {"front_column"_sym, "Front column", "front_x_columns"_sym, "Front $amount columns"},
                        "Front column(s)");
                }},
            {"skovval_middle_x_columns"_sym,
                [](Text text, Words) {
                    return Columns<&SkovvalTeamworkHandler::GetMiddleColumns>(text,
                        {"middle_column"_sym, "Middle column", "middle_x_columns"_sym, "Middle $amount columns"},
                        "Middle column(s)");
                }},
            {"skovval_lawful_valdruns_count"_sym,
                [](Text text, Words) {
                    return SkovvalCount<&SkovvalTeamworkHandler::GetLawfulValdrunsCount>(
                        text, "lawful_valdruns_count"_sym, "Lawful Valdruns: $count");
                }},
            {"skovval_unaffiliated_valdruns_count"_sym,
                [](Text text, Words) {
                    return SkovvalCount<&SkovvalTeamworkHandler::GetUnaffiliatedValdrunsCount>(
                        text, "unaffiliated_valdruns_count"_sym, "Unaffiliated Valdruns: $count");
                }},
            {"skovval_most_populous_race_and_count"_sym, SkovvalRaceAndCount},
            {"skovval_race"_sym, SkovvalRace},
            {"skovval_teamwork_top_kobold"_sym,
                [](Text text, Words) {
                    // Without a teamwork handler on the source hero "Benched" takes the place of
                    // the name. Static descriptions aren't held back here.
                    return Ask<&SkovvalTeamworkHandler::GetStyledTopKoboldName>(
                        HandlerOfSource<SkovvalTeamworkHandler>(text, "skovval_teamwork"_sym), text,
                        Define("benched"_sym, "Benched"));
                }},
            {"skovval_vlorp_inactive"_sym, KoboldInactive<SkovvalKobold::Vlorp>},
            {"skovval_tribb_inactive"_sym, KoboldInactive<SkovvalKobold::Tribb>},
            {"skovval_ozzel_inactive"_sym, KoboldInactive<SkovvalKobold::Ozzel>},
            {"skovval_please_stand_by_vlorp_inactive"_sym, KoboldInactive<SkovvalKobold::PleaseStandByVlorp>},
            {"skovval_please_stand_by_tribb_inactive"_sym, KoboldInactive<SkovvalKobold::PleaseStandByTribb>},
            {"skovval_please_stand_by_ozzel_inactive"_sym, KoboldInactive<SkovvalKobold::PleaseStandByOzzel>},
            {"dakkel_ricochet_reduction_time"_sym, DakkelReduction},
            {"dulver_tokens_breakdown_desc"_sym, OfSource<&DulverTokensOfTheDepartedHandler::GetDescription>},
            {"gharvo_resurrection_charges"_sym,
                [](Text text, Words) {
                    // Asked without OfUpgrade, so that a missing handler gives a visible text;
                    // static descriptions show the charges too.
                    return Ask<&GharvoResurrectionHandler::GetChargesDescString>(
                        HandlerOfUpgrade<GharvoResurrectionHandler>(text, 2327), text, "UNKNOWN CHARGES");
                }},
            {"gharvo_sbd_charges"_sym, OfSource<&GharvoStrengthBeforeDeathHandler::GetDescription>},
            {"plague_description"_sym, AlwaysOfUpgrade<&VoddekPlagueHandler::GetPlagueEffectDetailsDesc, 3210>},
            {"wexo_starfarers_spyglass"_sym, OfSource<&WexoStarfarersSpyglassHandler::GetDescription>},
            {"hordesperson_description"_sym, OfSourceUpgrade<&VosmariHordesPersonHandler::GetDescription>},
            {"fezzork_power_armor_desc"_sym,
                [](Text text, Words) {
                    // This keyword and the next three ask the same handler, the one that
                    // fezzork_power_armor on hero 66 has brought up. A change of the id or the key
                    // concerns all four.
                    return OfHero<&FezzorkPowerArmorHandler::GetEffectDescription>(text, 66, "fezzork_power_armor"_sym);
                }},
            {"lighting_launcher_cooldown"_sym,
                [](Text text, Words) {
                    return OfHero<&FezzorkPowerArmorHandler::GetLightningLauncherCooldown>(
                        text, 66, "fezzork_power_armor"_sym);
                }},
            {"tiny_bulwark_cooldown"_sym,
                [](Text text, Words) {
                    return OfHero<&FezzorkPowerArmorHandler::GetTinyBulwarkCooldown>(
                        text, 66, "fezzork_power_armor"_sym);
                }},
            {"power_armor_max_stacks"_sym,
                [](Text text, Words) {
                    // Asked without OfHero, so that static descriptions get the number too.
                    // Without a handler it reads 100.
                    return Ask<&FezzorkPowerArmorHandler::GetPowerArmorMaxStacks>(
                        HandlerOfHero<FezzorkPowerArmorHandler>(text, 66, "fezzork_power_armor"_sym), text, "100");
                }},
            {"sodrek_grumpy_stacks"_sym,
                [](Text text, Words) {
                    return Ask<&SodrekGrumpyHandler::GetStackDisplayString>(
                        HandlerOfSource<SodrekGrumpyHandler>(text, "sodrek_grumpy"_sym), text, "0");
                }},
            {"adaptive_support_description"_sym, AdaptiveSupport},
            {"speedy_suppliment_description"_sym, OfUpgrade<&OsselSpeedySupplimentHandler::GetEffectDescription, 3511>},
            {"zelka_curiosity"_sym, OfUpgrade<&ZelkaCuriosityHandler::GetEffectDescription, 3992>},
            {"zelka_discovery"_sym, OfUpgrade<&ZelkaDiscoveryHandler::EffectDescription, 3993>},
            {"zelka_failsafe"_sym, OfUpgrade<&ZelkaFailsafeHandler::EffectDescription, 3996>},
            {"ruskel_valdrun_of_fessali_desc"_sym,
                [](Text text, Words) {
                    // One handler on hero 65 gives both this text and the Ysmorrand one below. The
                    // contractual obligations belong to the same hero but have a key and a handler
                    // of their own.
                    return OfHero<&RuskelValdrunOfFessaliHandler::GetEffectDescription>(
                        text, 65, "valdrun_of_fessali_owner"_sym);
                }},
            {"ysmorrand_bonus_desc"_sym,
                [](Text text, Words) {
                    return OfHero<&RuskelValdrunOfFessaliHandler::GetYsmorrandBonusDescription>(
                        text, 65, "valdrun_of_fessali_owner"_sym);
                }},
            {"ruskel_contractual_obligation_desc"_sym,
                [](Text text, Words) {
                    return OfHero<&RuskelContractualObligationsHandler::GetEffectDescription>(
                        text, 65, "contractual_obligations"_sym);
                }},
            {"bimmeli_mask_healing_charm_stacks"_sym,
                [](Text text, Words) {
                    return OfHero<&TamsivaleBimmeliMaskHandler::GetHealingCharmDescription>(
                        text, 71, "bimmeli_mask"_sym);
                }},
            {"bimmeli_mask_tools_charm_stacks"_sym,
                [](Text text, Words) {
                    return OfHero<&TamsivaleBimmeliMaskHandler::GetToolsCharmDescirption>(text, 71, "bimmeli_mask"_sym);
                }},
            {"bazzoon_component_scavenger_description"_sym,
                OfSource<&BazzoonComponentScavengerHandler::GetDescription>},
            {"tulvo_healing_desc"_sym, AlwaysOfUpgrade<&TulvoHealingHandler::GetDescription, 718>},
            {"lioma_echoes_of_morivex_description"_sym, MorivexGaze},
            {"skelv_shiny_gold_piece"_sym, GoldPiece},
            {"feluvins_resolve_description"_sym,
                [](Text text, Words) {
                    // This search passes the controller's query parameters, which the other
                    // keyword for the whole party leaves out. The null without a controller does
                    // no harm, because HandlerOfCampaign finds no handler then and doesn't use the
                    // query.
                    const auto* const query = text.Controller() ? &text.Controller()->ControllerQueryParams() : nullptr;
                    return Ask<&FeluvinsResolveHandler::GetEffectDescription>(
                        HandlerOfCampaign<FeluvinsResolveHandler>(text, "feluvins_resolve"_sym, query), text);
                }},
            {"kivessa_mithral_skin_active"_sym, EffectStatus<KivessaMithralSkinHandler>},
            {"kivessa_reflective_shield_active"_sym, EffectStatus<KivessaReflectiveShieldHandler>},
            {"kivessa_relentless_avenger_active"_sym, EffectStatus<KivessaRelentlessAvengerHandler>},
            {"kivessa_shield_of_phychomancy_active"_sym, EffectStatus<KivessaShieldOfPsychomancyHandler>},
            {"kivessa_vow_of_vengeance_active"_sym, EffectStatus<KivessaVowOfVengeanceHandler>},
            {"kivessa_stance"_sym,
                [](Text text, Words) {
                    return Ask<&KivessaDivineSenseHandler::GetCurrentStanceName>(
                        ActiveEffectKeyHandler::GetHandler<KivessaDivineSenseHandler>(SourceHero(text)), text);
                }},
            {"kivessa_thunderous_smite_cooldown_remaining"_sym, SmiteCooldown},
            {"echo_description"_sym,
                [](Text text, Words) {
                    // A static description passes null in place of the hero. The lookup names the
                    // key create_echo besides the type of the handler.
                    Hero* const hero = text.StaticDescription() ? nullptr : SourceHero(text);
                    return Ask<&ObrixEchoHandler::GetEchoEffectDetailsDesc>(
                        ActiveEffectKeyHandler::GetHandler<ObrixEchoHandler>(hero, "create_echo"_sym), text);
                }},
            {"velthorna_illusory_duplicate_target"_sym, IllusoryDuplicate},
            {"explosive_arrow_desc"_sym, AlwaysOfUpgrade<&TorvikaExplosiveArrowHandler::GetCooldownDesc, 2775>},
            {"explosive_arrow_v2_desc"_sym, OfSource<&TorvikaExplosiveArrowHandlerV2::GetDescription>},
            {"halo_of_spores_description"_sym, OfUpgrade<&OmbriscaSporeHandler::GetEffectDescription, 3440>},
            {"halo_of_spores_description2"_sym, OfUpgrade<&OmbriscaSporeHandler::GetEffectDescription, 13250>},
            {"ombrisca_spores_used"_sym, OfUpgrade<&OmbriscaSporeHandler::GetSporesUsedDescription, 13250>},
            {"wizzik_waspiration_v2_desc"_sym, OfSource<&WizzikWaspirationHandlerV2::GetDescription>},
            {"ombrel_death_ward_cooldown_remaining"_sym,
                OfSource<&OmbrelDeathWardHandler::GetCurrentCooldownDescription>},
            {"bravannick_honorary_member_tag_desc"_sym, OfSource<&BravannickHonoraryMemberHandler::GetDescription>},
            {"bravannick_rightous_might_stack_desc"_sym, OfSource<&BravannickRighteousMightHandler::GetDescription>},
            {"quinnavel_plateaus_of_pellowbrim_desc"_sym,
                OfSource<&QuinnavelPlateausOfPellowbrimHandler::GetDescriptionBreakdown>},
            {"countem_time_desc"_sym, AlwaysOfUpgrade<&HobbelgrundsSpikeyHandler::GetCooldownDesc, 3030>},
            {"vashkul_zealot_desc"_sym,
                [](Text text, Words) {
                    // The three vashkul texts come from one handler, found by the key
                    // vashkul_zealot on hero 69, and OfHero keeps them all out of static
                    // descriptions.
                    return OfHero<&VashkulZealotHandler::GetEffectDescription>(text, 69, "vashkul_zealot"_sym);
                }},
            {"vashkul_synergy_desc"_sym,
                [](Text text, Words) {
                    return OfHero<&VashkulZealotHandler::GetSynergyDescription>(text, 69, "vashkul_zealot"_sym);
                }},
            {"vashkul_blood_rage_desc"_sym,
                [](Text text, Words) {
                    return OfHero<&VashkulZealotHandler::GetBloodRageDescription>(text, 69, "vashkul_zealot"_sym);
                }},
            {"unflinching_hatred_v2_desc"_sym, OfSource<&SabraelUnflinchingHatredHandler::GetDescription>},
            {"trabaskin_bounty_hunter_discovered"_sym,
                OfSource<&TrabaskinBountyHunterHandler::GetDiscoveredFavoredFoes>},
            {"trabaskin_bounty_hunter_undiscovered"_sym,
                OfSource<&TrabaskinBountyHunterHandler::GetUndiscoveredFavoredFoes>},
            {"merovin_mood_angry_status"_sym, OfSource<&MerovinSurpriseMoodAngryHandler::GetDescription>},
            {"merovin_rapid_fire_desc"_sym, OfSource<&MerovinRapidFireDescriptionHandler::GetDescription>},
            {"merovin_weather_control_desc"_sym, OfSource<&MerovinWeatherStacksHandler::GetDescription>},
            {"drusemara_dispose_buff_enabled"_sym, OfSource<&DrusemaraDisposeOfTheFoolHandler::GetBuffEnabledState>},
            {"drusemara_dispose_darklord"_sym, OfSource<&DrusemaraDisposeOfTheFoolHandler::GetDarklordFormState>},
            {"drusemara_dispose_in_formation"_sym,
                OfSource<&DrusemaraDisposeOfTheFoolHandler::GetInnerCircleInFormationState>},
            {"drusemara_enemies_prog"_sym, OfSource<&DrusemaraSearchForTheCrownHandler::GetEnemiesProg>},
            {"drusemara_levels_prog"_sym, OfSource<&DrusemaraSearchForTheCrownHandler::GetLevelsProg>},
            {"drusemara_ults_prog"_sym, OfSource<&DrusemaraSearchForTheCrownHandler::GetUltsProg>},
            {"drusemara_inner_circle_0"_sym, InnerCircle},
            {"drusemara_inner_circle_1"_sym, InnerCircle},
            {"drusemara_inner_circle_2"_sym, InnerCircle},
            {"cloak_of_flies_description"_sym, OfSource<&BratheCloakOfFliesHandler::GetDescription>},
            {"varrathon_perfect_imitation_target_name"_sym,
                OfSource<&VarrathonPerfectImitationHandler::GetPerfectImitationTargetName>},
            {"tumbek_lifelong_enemies_desc"_sym, LifelongEnemies},
            {"augmented_support_description"_sym, AugmentedSupport},
            {"ki_points_desc"_sym, AlwaysOfUpgrade<&KiPointsHandler::GetDescription, 902>},
            {"mhurradins_will_desc"_sym, AlwaysOfUpgrade<&MhurradinsWillHandler::GetDescription, 1510>},
            {"generous_djinn_desc"_sym,
                [](Text text, Words) {
                    return OfHero<&ReviveWithEffectHandler::GetDjinnDescription>(
                        text, 73, "revive_with_health_effect"_sym);
                }},
            {"jewel_thief_description"_sym, OfSourceUpgrade<&JewelThiefHandler::GetDescription>},
            {"mirror_image_desc"_sym, AlwaysOfUpgrade<&MirrorImageHandler::GetMirrorEffectDetailsDesc, 3044>},
            {"orders_demand_desc"_sym, AlwaysOfUpgrade<&OrdersDemandHandler::GetCooldownDesc, 2947>},
            {"unflinching_hatred_desc"_sym, AlwaysOfUpgrade<&OrdersDemandHandler::GetUnflinchingHatredDesc, 2947>},
            {"paid_up_front_bonus"_sym, AlwaysOfUpgrade<&PaidUpFrontHandler::GetEffectDescription, 3326>},
            {"ruby_invigoration_desc"_sym, OfSource<&RubyInvigorationHandler::GetDescription>},
            {"treasure_hunter_active"_sym, TreasureHunter},
        },
        .WithOneWord{{"obuna_locked_tag"_sym, ObunaTag}},
    };
    return table;
}

}
