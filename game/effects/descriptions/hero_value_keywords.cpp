/*
 * Maps description keywords to functions that write the current number of a hero's ability as
 * text. A function receives the Text, which gives access to the source hero, the upgrade, the data
 * and the game controller, along with the Words of the keyword. The number comes from a running
 * handler, from a query over effect keys, or from the effect's definition when nothing is running.
 * Small templates turn a handler function chosen at compile time into a table entry, and lambdas
 * cover the cases that need a fallback, a check or some arithmetic. The table is the state kept
 * here; the functions work out their text anew on a call. When the hero, upgrade or controller is
 * absent, the result is a blank, a zero, the unchanged base value or an UNKNOWN text, depending on
 * the keyword.
 */
#include "base/number.h"
#include "engine/foundation/safe_read.h"
#include "engine/foundation/utils_number.h"
#include "game/battle/area.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/effects/effect_key_def.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/heroes/upgrade_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/effects/collection/effect_key_query_params.h"
#include "game/effects/core/effect.h"
#include "game/effects/descriptions/hero_keywords.h"
#include "game/effects/heroes/basimel/basimel_healing_flame_handler.h"
#include "game/effects/heroes/basimel/basimel_self_sacrifice_handler.h"
#include "game/effects/heroes/bazzoon/bazzoon_component_scavenger_handler.h"
#include "game/effects/heroes/dakkel/dakkel_daggers_handler.h"
#include "game/effects/heroes/davrienne/davrienne_mark_for_death_handler.h"
#include "game/effects/heroes/dorithe/dorithe_channel_divinity_controller_hander.h"
#include "game/effects/heroes/gaskol/gaskol_danger_sense_handler.h"
#include "game/effects/heroes/gorrick/gorrick_bleed_crit_handler.h"
#include "game/effects/heroes/gorrick/gorrick_bleed_crit_spec_handler.h"
#include "game/effects/heroes/kivessa/kivessa_last_resort_handler.h"
#include "game/effects/heroes/kivessa/kivessa_thunderous_smite_handler.h"
#include "game/effects/heroes/mendoral/mendoral_grease_handler.h"
#include "game/effects/heroes/murrabu/murrabu_a_grave_situation_handler.h"
#include "game/effects/heroes/murrabu/murrabu_spirit_carries_on_handler.h"
#include "game/effects/heroes/ombrel/ombrel_death_ward_handler.h"
#include "game/effects/heroes/oshvel/oshvel_fa1_handler.h"
#include "game/effects/heroes/pazzu/pazzu_ki_points.h"
#include "game/effects/heroes/quivan/quivan_in_the_grip_of_morvek_rex_handler.h"
#include "game/effects/heroes/skelv/skelv_one_gold_piece_handler.h"
#include "game/effects/heroes/skovval/skovval_teamwork_handler.h"
#include "game/effects/heroes/sodrek/sodrek_grumpy_handler.h"
#include "game/effects/heroes/tekvar/tekvar_tikkor_core_toolbox_handler.h"
#include "game/effects/heroes/teodrin/teodrin_chromat_handler.h"
#include "game/effects/heroes/teodrin/teodrin_elemental_adept_handler.h"
#include "game/effects/heroes/teshka/teshka_zombie_bodyguards_handler.h"
#include "game/effects/heroes/thosk/thosk_hype_handler.h"
#include "game/effects/heroes/tobrand/tobrand_howl_at_the_moon_handler.h"
#include "game/effects/heroes/tovra/tovra_blotch_of_blue.h"
#include "game/effects/heroes/tovra/tovra_splash_of_yellow.h"
#include "game/effects/heroes/tovra/tovra_stroke_of_green.h"
#include "game/effects/heroes/tovra/tovra_way_of_the_brush_handler.h"
#include "game/effects/heroes/tovra/tovra_way_of_the_brush_handler_v2.h"
#include "game/effects/heroes/tuppard/tuppard_atonement_for_the_past_handler.h"
#include "game/effects/heroes/tuppard/tuppard_lay_on_hands_handler.h"
#include "game/effects/heroes/varrathon/varrathon_perfect_imitation_handler.h"
#include "game/effects/heroes/varrathon/varrathon_perfect_imitation_target_alive_buff_handler.h"
#include "game/effects/heroes/velmira/velmira_portent_handler.h"
#include "game/effects/heroes/velmira/velmira_ye_be_judged_handler.h"
#include "game/effects/heroes/vessik/vessik_weakness_handler.h"
#include "game/effects/heroes/vorrissa/vorrissa_rage_handler.h"
#include "game/effects/heroes/vorzak/vorzak_rise_my_minions_handler.h"
#include "game/effects/heroes/voshkai/voshkai_stellar_nursery_handler.h"
#include "game/effects/heroes/vyndra/vyndra_flaming_wings_handler.h"
#include "game/effects/heroes/wizzik/wizzik_waspiration_handler.h"
#include "game/effects/heroes/zhelvanna/zhelvanna_find_a_feast_handler.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/effects/keys/effect_key_params.h"
#include "game/user/party/user_instance_stat_handler.h"
#include "game/visuals/characters/formation_character_animation_oshvel_card_animator.h"

// Keywords that show a number of one hero's ability.
namespace game::DescriptionKeywords
{

namespace
{

// --- One call of a handler's question about the source hero

template <auto Question>
std::string WholeOf(Text text, Words)
{
    // The hero goes to Question unchecked, and SourceHero can yield null, so a function used as
    // Question has to accept a null hero. The result is joined as it comes, without the formatting
    // that Number applies.
    return base::Concat(Question(SourceHero(text)));
}

// Same call as WholeOf, but the answer passes through Number. Choose this one for amounts and
// percentages, and WholeOf for counts that need no formatting.
template <auto Question>
std::string NumberOf(Text text, Words)
{
    return Number(Question(SourceHero(text)));
}

// For handler functions that answer with a length of time; Seconds supplies the wording around the
// value, so the description must not add its own unit.
template <auto Question>
std::string SecondsOf(Text text, Words)
{
    return Seconds(Question(SourceHero(text)));
}

// Meant for counts that can grow large, such as lifetime totals, which go through the engine's own
// number formatting.
template <auto Question>
std::string GroupedOf(Text text, Words)
{
    // The cast to 64 bits picks the integer form of FormatNumber and leaves room for totals beyond
    // the 32-bit range; a fractional answer would lose its fraction here.
    return engine::Utils::FormatNumber(std::int64_t(Question(SourceHero(text))));
}

// A value of an effect's definition, for heroes without the ability
Quad DefinitionValue(std::int32_t effectId, Symbol key)
{
    // The lookup can come back null for an id that the loaded game data does not hold, so the
    // pointer is tested before the description data is read.
    const EffectDef* const effect = OstvarsGameDataSet::Instance().GetEffectDefByID(effectId);
    // An unknown effect gives a default Quad, which callers then show like an ordinary value, so a
    // wrong id does not announce itself in the text.
    return effect ? SafeRead::Quad(effect->DescriptionData, key) : Quad();
}

// Question must return something that can be tested and dereferenced, so that "no answer" stays
// distinct from an answer of zero. The effect id is fixed per table entry, while the key names the
// field in that effect's description data.
template <auto Question, std::int32_t effectId>
std::string NumberOrDefinition(Text text, Symbol key)
{
    // Asked once and kept, because the same result is both tested and dereferenced below. An
    // answer that holds 0 is still shown as 0; the definition is read when there is no answer at
    // all.
    const auto value = Question(SourceHero(text));
    return Number(value ? Quad(*value) : DefinitionValue(effectId, key));
}

// --- One method of the handler that a key of the source hero has brought up

template <auto Method>
using ClassOf = typename base::detail::MethodOf<decltype(Method)>::Class;

// The handler's class is deduced from the member pointer, so an entry names just the method and
// the key. The key must be one whose handler is of that class. With no handler the fallback is
// returned, and since it defaults to an empty Quad, entries that pass none show that default.
template <auto Method>
Quad ValueOf(Text text, Symbol key, Quad fallback = {})
{
    // Finds the handler through the key on the source hero, so the result depends on that key
    // being present for him at the moment the text is written.
    const auto* const handler = HandlerOfSource<ClassOf<Method>>(text, key);
    return handler ? Quad((handler->*Method)()) : fallback;
}

// Narrows to a 32-bit integer before joining, so stacks and whole percentages appear without
// decimals. Values have to fit that range; use Number for those that may not or that carry a
// fraction.
std::string WholeText(Quad value)
{
    return base::Concat(static_cast<std::int32_t>(value));
}

// The source hero's value, changed by his keys
Quad WithKeys(Text text, Symbol key, Quad input, EffectKeyCombineMode mode, bool whateverState = false)
{
    // Both the hero and the controller are needed for the query. Without either one the input
    // comes back untouched, so the description shows the base value rather than a blank.
    Hero* const hero = SourceHero(text);
    if (!hero || !text.Controller())
        return input;
    // Taken as a local copy, since ControllerQueryParams hands out a shared object and the change
    // to AlwaysAllowFrom must not leak into other queries.
    EffectKeyQueryParams query = text.Controller()->ControllerQueryParams();
    // With whateverState set, the hero himself is named as a source to allow regardless, so his
    // own keys can count in this query where the ordinary parameters might leave them out.
    if (whateverState)
        query.AlwaysAllowFrom = hero;
    // The input is the starting value and mode says how the keys change it: Additive adds their
    // amounts to it, Multiplicative scales it. An entry must pass the mode its key was written
    // for, or the result is off by far.
    return hero->EffectKeys().GetEffectKeyValue(key, {}, input, mode, query);
}

bool Has(Text text, std::string_view key)
{
    // Tests for presence alone, so a field that holds 0 still counts as there. The data has to be
    // a dictionary, as the result of AsDictionary is used directly.
    return text.Data().AsDictionary()->Find(key);
}

// The amount in the party's common pool, to which heroes add
std::string Synergy(Text text, Symbol key)
{
    // The active campaign is read here, so the controller must exist and be initialised; until
    // then the text is blank instead of 0. The sum starts at 0 and adds up the contributions
    // stored under the given key.
    const OstvarsGameController* const controller = text.Controller();
    return controller && controller->Inited()
        ? Number(controller->ActiveCampaign().EffectKeys().GetEffectKeyValue(
              key, "amount"_sym, 0, EffectKeyCombineMode::Additive, controller->ControllerQueryParams()))
        : "";
}

std::string SynergyPool(Text text, Words)
{
    // Reads the whole pool with a chain query, where Synergy reads one hero's contribution. The
    // same condition on an initialised controller applies, with the same blank result.
    const OstvarsGameController* const controller = text.Controller();
    return controller && controller->Inited() ? Number(controller->ActiveCampaign().EffectKeys().GetEffectChainValue(
                                                    "quessan_synergy_pool"_sym, 0, controller->ControllerQueryParams()))
                                              : "";
}

// The factor by which others change an upgrade's effect on its own hero
Quad BonusFromOthers(Text text, UpgradeDef& upgrade)
{
    // Returns the neutral factor 1, so callers can multiply without a special case when there is
    // no game to ask.
    if (!text.Controller())
        return 1;
    // A fresh set for this one calculation. CheckBonusUpdate is handed it together with the filter
    // below, and GetBonus must be read after that call.
    const auto bonuses = EffectBonusHandler::GetMultiplicativeBonusSet(false, "effect_bonuses_mult"_sym);
    const Weak<UpgradeDef> source(&upgrade);
    // The filter lets a key through when its target is the hero who owns this upgrade and its
    // source is not this same upgrade. The second test keeps the upgrade from counting its own
    // effect as a bonus from others. The upgrade is captured through a weak reference, which is
    // also what the source is compared with.
    Effect::CheckBonusUpdate(text.Controller(), &upgrade, 0, *bonuses, Bind(&upgrade, [source](EffectKey& key) {
        const Hero* const target = OstvarsObjects::GetThisAs<Hero>(key.Target());
        return target && target->Def().ID == source->HeroID
            && OstvarsObjects::GetThisAs<UpgradeDef>(key.Source()) != source;
    }));
    // The product of the bonuses that passed the filter. A result of 1.5, for example, turns a
    // base amount of 100 into 150 in the callers.
    return bonuses->GetBonus();
}

// Writes progress as current over maximum. With a stat of 40 and no num_areas in the upgrade's
// effects, the text is 40/250.
std::string QuoranceReboot(Text text, Words)
{
    const UpgradeDef* const upgrade = SourceUpgrade(text);
    if (!upgrade || !text.Controller())
        return "";
    // Used when none of the upgrade's effects carries num_areas in its description data.
    std::int32_t most = 250;
    for (const Ref<EffectDef>& effect : upgrade->EffectDefs)
        if (effect && effect->DescriptionData.Has("num_areas"_sym)) {
            // The first effect with the field decides, and the loop stops there, so the order of
            // EffectDefs matters if more than one has it.
            most = SafeRead::Int(effect->DescriptionData, "num_areas"_sym);
            break;
        }
    // The progress is a stat of the game instance, not of a handler, so it can be read even when
    // the hero's ability is not running.
    const Quad now
        = text.Controller()->GameInstance().StatHandler().GetStatValue("quorance_reboot_expert_cur_num_areas"_sym);
    return base::Concat(static_cast<std::int32_t>(now), "/", most);
}

// Lists one line per slot from the table in the effect definition, scaled by what other upgrades
// add. It needs no running handler, which lets the table be shown before the ability is in use.
std::string FriendshipTable(Text text, Words)
{
    UpgradeDef* const upgrade = SourceUpgrade(text);
    // The amounts come from this fixed effect, while the upgrade serves to work out the bonus.
    // Both must be there, otherwise the text is blank.
    const EffectDef* const effect = OstvarsGameDataSet::Instance().GetEffectDefByID(1095);
    if (!upgrade || !effect)
        return "";
    // Worked out once ahead of the loop, because the factor is the same for all rows and the query
    // behind it is more than a simple read.
    const Quad bonus = BonusFromOthers(text, *upgrade);
    std::string lines;
    std::int32_t slot = 0;
    // The slot number is raised before use, so rows count from 1. With a bonus of 1.5, a second
    // amount of 100 becomes the row for slot 2 with 150%. Each row ends in a line break, the last
    // one included.
    for (const Quad amount : SafeRead::ListQuad(effect->DescriptionData, "amount_func_set_table"_sym)) {
        ++slot;
        lines += base::Concat(slot, engine::Utils::GetNumericSuffix(slot), " ", Define("slot"_sym, "Slot"), ": ",
            Number(amount * bonus), "%\n");
    }
    return lines;
}

std::string AdaptiveSupportBase(Text text, Words)
{
    // The upgrade may be null here. In that case the factor is 1 and the plain amount from the
    // text's data is shown.
    UpgradeDef* const upgrade = SourceUpgrade(text);
    return Number(SafeRead::Quad(text.Data(), "amount"_sym) * (upgrade ? BonusFromOthers(text, *upgrade) : Quad(1)));
}

// Builds up to two lines, one for the time left of the effect and one for its cooldown. Either can
// appear alone, and the result is blank when there is no handler or both values are below 1.
std::string SacrificeTimes(Text text, Words)
{
    const auto* const handler = HandlerOfSource<BasimelSelfSacrificeHandler>(text, "basimel_self_sacrifice"_sym);
    std::string lines;
    // Values below 1 give no line, so a finished timer vanishes instead of standing at 0s. This
    // block assigns and the next one appends, so the duration has to come first; swapped as they
    // are, the assignment would wipe the cooldown line.
    if (handler && handler->DurationRemaining() >= 1)
        lines = base::Concat(
            Define("duration_remaining"_sym, "Duration Remaining"), ": ", handler->DurationRemaining(), "s\n");
    if (handler && handler->CooldownRemaining() >= 1)
        lines += base::Concat(
            Define("cooldown_remaining"_sym, "Cooldown Remaining"), ": ", handler->CooldownRemaining(), "s\n");
    return lines;
}

// Adds the points granted by buff keys to a base read from the data, then words the total in the
// singular or plural. A base of 1 with keys of 1 and 2 gives 4 extra points.
std::string ExtraKiPoints(Text text, Words words)
{
    UpgradeDef* const upgrade = SourceUpgrade(text);
    // The word after the keyword is the name of a data field, not a number. It is checked first so
    // that a misspelt field shows up as UNKNOWN POINTS instead of a base of 0.
    if (!upgrade || !text.Controller() || !Has(text, words[1]))
        return "UNKNOWN POINTS";
    std::int32_t points = base::ToInt32(SafeRead::Double(text.Data(), Symbol(words[1])));
    // Looks through the keys held for this upgrade, with those of its parents included. Each
    // amount is made whole before it is added, so fractions of separate keys do not combine into
    // an extra point.
    for (const EffectKey* const key : text.Controller()->ActiveCampaign().KeysOf(*upgrade).GetEffectsByKey(
             "buff_add_ki_point"_sym, ParentMode::IncludeParents, &text.Controller()->ControllerQueryParams()))
        points += base::ToInt32(SafeRead::Double(key->Data(), "amount"_sym));
    return Count(points,
        {"1_extra_ki_point"_sym, "1 extra Ki Point", "num_extra_ki_points"_sym, "$num extra Ki Points", "$num"});
}

// Prefers the running handler, whose value reflects the game as it stands, and otherwise works the
// chance out from the upgrade's first effect definition.
std::string RicochetChance(Text text, Words)
{
    const UpgradeDef* const upgrade = SourceUpgrade(text);
    if (!upgrade)
        return "UNKNOWN CHANCE";
    // The handler is sought by the id of the upgrade that the text belongs to, so the same keyword
    // can serve different upgrades.
    if (const auto* const handler = HandlerOfUpgrade<DakkelDaggersHandler>(text, upgrade->ID))
        return Number(handler->RicochetChance());
    // The list is tested for being empty before front is called, since front on an empty container
    // is undefined. Just the first effect is consulted, so the ricochet effect must stay in first
    // place.
    const EffectDef* const effect = upgrade->EffectDefs.empty() ? nullptr : upgrade->EffectDefs.front().Get();
    if (!effect)
        return "UNKNOWN CHANCE";
    Json data = effect->BaseEffectKeyParams->Data();
    // The chance may be written in the effect string rather than in the data, so the string is
    // processed into data before the field is read. Reading first could miss it.
    EffectKeyDef::ProcessEffectStringAndData(effect->BaseEffectKeyParams->OriginalEffectString, data);
    return Number(SafeRead::Double(data, "ricochet_chance"_sym));
}

// The index is the position of a key within an effect, counted as GetEffectKeyAtIndex does.
// Reordering the keys in the upgrade's definition therefore changes which amount is shown, and the
// numbers in the table entries must follow.
template <std::int32_t index>
std::string UpgradeEffectAmount(Text text, Words)
{
    const Hero* const hero = SourceHero(text);
    const UpgradeDef* const upgrade = SourceUpgrade(text);
    // The first effect with a handler at that position supplies the amount, and later effects are
    // not looked at. Without a hero, an upgrade or such a handler the text is 0.
    if (hero && upgrade)
        for (const Effect* const effect : hero->GetEffectsForUpgradeId(upgrade->ID))
            if (const EffectKeyHandler* const handler = effect->GetEffectKeyAtIndex(index))
                return Number(handler->GetSampleEffectAmount());
    return "0";
}

std::string SpawnRange(Text text, Words)
{
    // Equal ends collapse to a single number: a range of 3 to 5 reads 3-5, while 4 to 4 reads just
    // 4.
    const auto [least, most] = ZhelvannaFindAFeastHandler::GetSpawnRange(SourceHero(text));
    return least == most ? base::Concat(least) : base::Concat(least, "-", most);
}

std::string TastyFriends(Text text, Words)
{
    OstvarsGameController* const controller = text.Controller();
    if (!controller)
        return Number(0);
    // A copy, because the filter set below belongs to this query alone and must not stay on the
    // controller's shared parameters.
    EffectKeyQueryParams query = controller->ControllerQueryParams();
    const Weak<IEffectSource> source(text.Source());
    // Keeps to keys that come from the text's own source, so spawn speed changes made by other
    // heroes or upgrades in the area are not credited to this ability.
    query.FilterFunc = Bind(controller, [source](EffectKey& key) { return key.Source() == source; });
    // The chain starts at 1, the neutral factor, and the bonus is what lies above it. A result of
    // 1.25 shows 25, and one that stays at 1 shows 0.
    return Number((controller->GetArea().EffectKeys().GetEffectChainValue("spawn_speed_mod"_sym, 1, query) - 1) * 100);
}

// The card is a template argument so that each card gets a function of its own with the plain
// signature the table expects, with no lambda needed to carry it.
template <OshvelCardType card>
std::string CardStacks(Text text, Words)
{
    return base::Concat(OshvelFA1Handler::GetStacksByCardTypeOnHero(SourceHero(text), card));
}

}

// Gives out a reference to one table, built on the first call and kept until the program ends.
// Entries under Alone ignore their Words; those under WithOneWord read words[1], so moving an
// entry between the groups means changing its function as well.
const Table& OfHeroValues()
{
    static const Table table{
        .Alone{
            {"ysvel_synergy"_sym,
                [](Text text, Words) { return Synergy(text, "ysvel_quessan_synergy_contribution"_sym); }},
            {"teodrin_synergy"_sym,
                [](Text text, Words) { return Synergy(text, "teodrin_quessan_synergy_contribution"_sym); }},
            {"zelka_synergy"_sym,
                [](Text text, Words) { return Synergy(text, "zelka_quessan_synergy_contribution"_sym); }},
            {"zwikka_synergy"_sym,
                [](Text text, Words) { return Synergy(text, "zwikka_quessan_synergy_contribution"_sym); }},
            {"obrix_synergy"_sym,
                [](Text text, Words) { return Synergy(text, "obrix_quessan_synergy_contribution"_sym); }},
            {"quessan_synergy"_sym, SynergyPool},
            {"velmira_current_ye_be_judged_buff"_sym,
                [](Text text, Words) -> std::string {
                    // A static description must not depend on the state of a running game, so the
                    // handler is not looked up at all and the text stays blank. The number is the
                    // id of the upgrade whose handler is wanted.
                    const auto* const handler
                        = text.StaticDescription() ? nullptr : HandlerOfUpgrade<VelmiraYeBeJudgedHandler>(text, 5379);
                    return handler ? WholeText(handler->GetCurrentBuff()) : "";
                }},
            {"velmira_portent_time_left"_sym,
                [](Text text, Words) -> std::string {
                    // Follows the same pattern as the buff above: blank for a static description
                    // or when the upgrade has no handler, a whole number otherwise.
                    const auto* const handler
                        = text.StaticDescription() ? nullptr : HandlerOfUpgrade<VelmiraPortentHandler>(text, 5377);
                    return handler ? WholeText(handler->GetPortentTimeLeft()) : "";
                }},
            {"yembra_attacks"_sym,
                [](Text text, Words) -> std::string {
                    if (!Has(text, "attacks") || !text.Controller() || !SourceHero(text))
                        return "UNKNOWN ATTACKS";
                    // The reductions are added to the base count. The last argument lets the
                    // hero's own keys count whatever his state, so the description stays right
                    // while he is not in play.
                    const Quad attacks = WithKeys(text, "reduce_yembra_weretiger_attacks"_sym,
                        SafeRead::Int(text.Data(), "attacks"_sym), EffectKeyCombineMode::Additive, true);
                    // Rounds up, since a part of an attack still takes a full one: 7.5 becomes 8.
                    return base::Concat(base::ToInt32(std::ceil(static_cast<double>(attacks))));
                }},
            {"yembra_time"_sym,
                [](Text text, Words) -> std::string {
                    if (!Has(text, "time") || !text.Controller() || !SourceHero(text))
                        return "UNKNOWN ATTACKS";
                    // Unlike the attack count, the time is scaled rather than added to, and it
                    // keeps its fraction because it is shown through Number.
                    return Number(WithKeys(text, "buff_yembra_weretiger_time_reduce"_sym,
                        SafeRead::Double(text.Data(), "time"_sym), EffectKeyCombineMode::Multiplicative, true));
                }},
            {"vorzak_buffed_minion_spawn_rate"_sym,
                [](Text text, Words) {
                    return engine::Utils::FormatNumber(
                        double(VorzakRiseMyMinionsHandler::GetBuffedSpawnRate(SourceHero(text))), "0.#");
                }},
            {"murrabu_grave_base"_sym,
                [](Text text, Words) {
                    // The base and boss amounts share one effect definition as a fallback and
                    // differ in the field they read, so both stay readable before the hero has the
                    // ability.
                    return NumberOrDefinition<&MurrabuAGraveSituationHandler::GetBaseBonusAmount, 1083>(
                        text, "base"_sym);
                }},
            {"murrabu_grave_boss"_sym,
                [](Text text, Words) {
                    return NumberOrDefinition<&MurrabuAGraveSituationHandler::GetBossBonusAmount, 1083>(
                        text, "boss"_sym);
                }},
            {"murrabu_spirit_carries_on_bonus_health"_sym,
                [](Text text, Words) {
                    return NumberOrDefinition<&MurrabuSpiritCarriesOnHandler::GetBonusSpiritHealth, 1081>(
                        text, "amount___2"_sym);
                }},
            {"thosk_backup_singer_stacks"_sym, WholeOf<&ThoskHypeHandler::GetBackupSingerStacks>},
            {"thosk_cream_of_the_crop_stacks"_sym, WholeOf<&ThoskHypeHandler::GetCreamOfTheCropStacks>},
            {"thosk_critical_moment_num_monsters_on_screen"_sym,
                WholeOf<&ThoskHypeHandler::GetCriticalMomentNumMonstersOnScreen>},
            {"thosk_critical_moment_stacks"_sym, WholeOf<&ThoskHypeHandler::GetCriticalMomentStacks>},
            {"thosk_inspired_bard_stacks"_sym, WholeOf<&ThoskHypeHandler::GetInspiredBardStacks>},
            {"thosk_rally_chord_seconds_since_last_kill"_sym,
                [](Text text, Words) -> std::string {
                    const std::int32_t seconds = ThoskHypeHandler::GetRallyChordSecondsSinceLastKill(SourceHero(text));
                    // The display stops counting at 20: 19 is written as it is, and 20 or more
                    // gives the fixed text.
                    return seconds > 19 ? "> 20" : base::Concat(seconds);
                }},
            {"thosk_rally_chord_stacks"_sym, WholeOf<&ThoskHypeHandler::GetRallyChordStacks>},
            {"davrienne_mark_for_death_debuff_amount"_sym, NumberOf<&DavrienneMarkForDeathHandler::GetDebuffAmount>},
            {"quorance_reboot_desc"_sym, QuoranceReboot},
            {"mendoral_max_grease_puddle_count"_sym, WholeOf<&MendoralGreaseHandler::GetMaxGreasePuddleCount>},
            {"oshvel_areas_till_next_draw"_sym, WholeOf<&OshvelFA1Handler::GetAreasTillNextCardDrawForHero>},
            {"oshvel_drawn_card_session_stacks"_sym, WholeOf<&OshvelFA1Handler::GetSessionStacksOnHero>},
            {"oshvel_flames_stacks"_sym, CardStacks<OshvelCardType::Flames>},
            {"oshvel_gem_stacks"_sym, CardStacks<OshvelCardType::Gem>},
            {"oshvel_knight_stacks"_sym, CardStacks<OshvelCardType::Knight>},
            {"oshvel_moon_stacks"_sym, CardStacks<OshvelCardType::Moon>},
            {"oshvel_objectives_till_next_drawn_card_stack"_sym,
                WholeOf<&OshvelFA1Handler::GetObjectivesTillNextCurrentCardStackOnHero>},
            {"tobrand_time_till_next_moon_phase"_sym,
                [](Text text, Words) {
                    const float seconds = TobrandHowlAtTheMoonHandler::GetTimeTillNextMoonPhase(SourceHero(text));
                    // Exactly 1 takes the ready wording for one second, and other values,
                    // fractions such as 1.5 included, take the plural text with the amount filled
                    // in.
                    return seconds == 1 ? Seconds(1)
                                        : Define("amount_seconds"_sym, "$amount seconds", "$amount", seconds);
                }},
            {"tovra_additional_painted_enemies_bonus"_sym,
                NumberOf<&TovraWayOfTheBrushHandler::GetAdditionalDamageBonus>},
            {"tovra_aoe_damage"_sym, NumberOf<&TovraStrokeOfGreen::GetCurrentAOEDamage>},
            {"tovra_boss_damage_bonus"_sym, NumberOf<&TovraBlotchOfBlue::GetCurrentDamageBuff>},
            {"tovra_current_damage_bonus"_sym, NumberOf<&TovraWayOfTheBrushHandler::GetCurrentDamageBonus>},
            {"tovra_current_damage_bonus_v2"_sym, NumberOf<&TovraWayOfTheBrushHandlerV2::GetCurrentDamageBonus>},
            {"tovra_current_paint_layer"_sym, NumberOf<&TovraWayOfTheBrushHandler::GetCurrentPaintLayer>},
            {"tovra_enemies_for_next_paint_layer"_sym,
                GroupedOf<&TovraWayOfTheBrushHandler::GetEnemiesForNextPaintLayer>},
            {"tovra_gold_bonus"_sym, NumberOf<&TovraSplashOfYellow::GetCurrentGoldBonus>},
            {"tovra_num_lifetime_painted_enemies"_sym,
                GroupedOf<&TovraWayOfTheBrushHandler::GetNumOfLifetimePaintedMonsters>},
            {"tovra_num_lifetime_painted_enemies_v2"_sym,
                GroupedOf<&TovraWayOfTheBrushHandlerV2::GetNumOfLifetimePaintedMonsters>},
            {"tovra_stun_duration"_sym, NumberOf<&TovraBlotchOfBlue::GetStunTime>},
            {"tuppard_atonement_points"_sym, WholeOf<&TuppardAtonementForThePastHandler::GetAtonementPoints>},
            {"tuppard_lay_on_hands_heal_amount"_sym, NumberOf<&TuppardLayOnHandsHandler::GetHealAmount>},
            {"dorithe_channel_divinity_time_remaining"_sym,
                WholeOf<&DoritheChannelDivinityControllerHander::GetBuffTimeRemaining>},
            {"shorvick_forsty_friendship_table"_sym, FriendshipTable},
            {"skovval_num_other_humans"_sym,
                [](Text text, Words) {
                    // Without a handler for the key, ValueOf returns its default and the count is
                    // written from that instead of being left blank.
                    return WholeText(ValueOf<&SkovvalTeamworkHandler::GetValdrunCountForHelloFellowHumans>(
                        text, "skovval_teamwork"_sym));
                }},
            {"dakkel_ricochet_chance"_sym, RicochetChance},
            {"dasku_ult_time"_sym,
                [](Text text, Words) {
                    const EffectDef* const ultimate = OstvarsGameDataSet::Instance().GetEffectDefByID(189);
                    // The 15 stands in twice, for a missing effect and for an effect without
                    // for_time. The keys then scale that time; with no hero or controller it is
                    // shown unscaled.
                    return Number(WithKeys(text, "buff_dasku_ultimate_time"_sym,
                        ultimate ? SafeRead::Double(ultimate->Properties, "for_time"_sym, 15) : 15,
                        EffectKeyCombineMode::Multiplicative));
                }},
            {"voshkai_stellar_nursery_target_count"_sym,
                WholeOf<&VoshkaiStellarNurseryHandler::GetNumberOfHealTargets>},
            {"vorrissa_rage_max_stacks"_sym, WholeOf<&VorrissaRageHandler::MaxRageStacks>},
            {"vorrissa_rage_reduce_percent"_sym, WholeOf<&VorrissaRageHandler::ReducePercent>},
            {"lingering_chill_amount"_sym,
                [](Text text, Words) {
                    // This entry and the explosion damage, stack and maximum stack entries below
                    // read the same handler through the teodrin_chromat key, so a change to that
                    // key affects them all.
                    return WholeText(ValueOf<&TeodrinChromatHandler::LingeringChillStackResetPercentage>(
                        text, "teodrin_chromat"_sym));
                }},
            {"teodrin_elemental_adept_explosion_damage"_sym,
                [](Text text, Words) {
                    return Number(
                        ValueOf<&TeodrinChromatHandler::LastElementalExplosionDamage>(text, "teodrin_chromat"_sym));
                }},
            {"teodrin_elemental_adept_max_stacks"_sym,
                [](Text text, Words) {
                    return WholeText(
                        ValueOf<&TeodrinChromatHandler::MaxElementalAdeptStacks>(text, "teodrin_chromat"_sym));
                }},
            {"teodrin_elemental_adept_stacks"_sym,
                [](Text text, Words) {
                    return WholeText(
                        ValueOf<&TeodrinChromatHandler::ElementalAdeptStacks>(text, "teodrin_chromat"_sym));
                }},
            {"teodrin_elemental_adept_timer"_sym,
                [](Text text, Words) {
                    // This function takes the source of the text itself instead of the hero, which
                    // is why the shared templates do not fit.
                    return base::Concat(TeodrinElementalAdeptHandler::GetElementalAdeptTimer(text.Source()));
                }},
            {"sodrek_grumpy_stacks_per_tick"_sym,
                [](Text text, Words) {
                    return Number(ValueOf<&SodrekGrumpyHandler::GetStacksPerTick>(text, "sodrek_grumpy"_sym));
                }},
            {"adaptive_support_base_value"_sym, AdaptiveSupportBase},
            {"teshka_zombie_bodyguards_remaining_amount"_sym,
                NumberOf<&TeshkaZombieBodyguardsHandler::GetUnsharedDamagePercent>},
            {"tekvar_awarded_exp"_sym,
                [](Text text, Words) {
                    // The answer may be absent, which gives a blank, while an answer of 0 is still
                    // written as a number. The pending amount below works alike.
                    const auto points = TekvarTikkorCoreToolboxHandler::GetAwardedEXP(SourceHero(text));
                    return points ? Number(*points) : "";
                }},
            {"tekvar_pending_exp"_sym,
                [](Text text, Words) {
                    const auto points = TekvarTikkorCoreToolboxHandler::GetPendingEXP(SourceHero(text));
                    return points ? Number(*points) : "";
                }},
            {"pazzu_current_ki_points"_sym,
                [](Text text, Words) {
                    // The points belong to the controller's game and not to a hero, so without a
                    // controller the wording stays and the amount is 0.
                    return Define("pazzu_ki_points"_sym, "Ki Points: $amount", "$amount",
                        text.Controller() ? PazzuKiPoints::Of(*text.Controller()).Count() : 0);
                }},
            {"vyndra_flaming_buff_amount"_sym,
                [](Text text, Words) {
                    return Number(
                        ValueOf<&VyndraFlamingWingsHandler::FlamingWingsBuffAmount>(text, "vyndra_flaming_wings"_sym));
                }},
            {"vyndra_flaming_buff_base_amount"_sym,
                [](Text text, Words) {
                    // The fallback is an argument, so the definition is read on each call even if
                    // a handler then supplies the value. It lets a hero without the ability show
                    // its base amount; the stack amount and the maximum below do the same.
                    return Number(ValueOf<&VyndraFlamingWingsHandler::BuffBaseAmount>(
                        text, "vyndra_flaming_wings"_sym, DefinitionValue(778, "base_amount"_sym)));
                }},
            {"vyndra_flaming_buff_stack_amount"_sym,
                [](Text text, Words) {
                    return Number(ValueOf<&VyndraFlamingWingsHandler::BuffStackAmount>(
                        text, "vyndra_flaming_wings"_sym, DefinitionValue(778, "stack_amount"_sym)));
                }},
            {"vyndra_flaming_stacks"_sym,
                [](Text text, Words) {
                    // No definition is given as a fallback, since current stacks exist only while
                    // the ability runs.
                    return WholeText(
                        ValueOf<&VyndraFlamingWingsHandler::FlamingWingsStacks>(text, "vyndra_flaming_wings"_sym));
                }},
            {"vyndra_max_stacks"_sym,
                [](Text text, Words) {
                    return WholeText(ValueOf<&VyndraFlamingWingsHandler::FlamingWingsMaxStacks>(
                        text, "vyndra_flaming_wings"_sym, DefinitionValue(778, "max_stacks"_sym)));
                }},
            {"basimel_healing_flame_amount_healed"_sym,
                [](Text text, Words) {
                    return Number(
                        ValueOf<&BasimelHealingFlameHandler::AmountHealed>(text, "basimel_healing_flame"_sym));
                }},
            {"basimel_self_sacrifice_cooldown"_sym, SacrificeTimes},
            {"bazzoon_component_scavenger_max"_sym,
                [](Text, Words) { return base::Concat(BazzoonComponentScavengerHandler::MaxTikkorComponents()); }},
            {"gorrick_bleed_crit_amount"_sym,
                [](Text text, Words) {
                    // Two handlers, the basic one and the one of the specialisation, each report
                    // their own part, and the text shows the sum. Looking up the hero once makes
                    // sure both are asked about the same one.
                    Hero* const hero = SourceHero(text);
                    return Number(GorrickBleedCritHandler::GetDebuffAmount(hero)
                        + GorrickBleedCritSpecHandler::GetDebuffAmount(hero));
                }},
            {"skelv_cannonball_loss_chance"_sym,
                [](Text text, Words) {
                    // The handler answers with a fraction and the text wants a percentage, so 0.25
                    // is shown as 25.
                    return Number(SkelvOneGoldPieceHandler::GetUltLossChance(SourceHero(text)) * 100);
                }},
            {"kivessa_last_resort_buff_amount"_sym,
                [](Text text, Words) {
                    // Finds the handler by its type on the hero, with no key or upgrade id
                    // involved. No handler gives a blank.
                    const auto* const handler
                        = ActiveEffectKeyHandler::GetHandler<KivessaLastResortHandler>(SourceHero(text));
                    return handler ? Number(handler->GetCurrentBuffAmount()) : "";
                }},
            {"kivessa_thunderous_smite_cooldown"_sym,
                [](Text text, Words) {
                    return NumberOrDefinition<&KivessaThunderousSmiteHandler::GetTotalCooldownTime, 856>(
                        text, "amount"_sym);
                }},
            {"velthorna_light_in_the_dark_amount"_sym, UpgradeEffectAmount<2>},
            {"velthorna_twilight_trickery_amount"_sym, UpgradeEffectAmount<1>},
            {"wizzik_wasp_kills"_sym,
                [](Text text, Words) {
                    // The handler is looked up once the controller is initialised; before that,
                    // and without the upgrade's handler, the kill count reads 0.
                    const auto* const handler = text.Controller() && text.Controller()->Inited()
                        ? HandlerOfUpgrade<WizzikWaspirationHandler>(text, 2262)
                        : nullptr;
                    return base::Concat(handler ? handler->WaspKillCount() : 0);
                }},
            {"ombrel_death_ward_cooldown"_sym,
                [](Text text, Words) {
                    return NumberOrDefinition<&OmbrelDeathWardHandler::GetTotalCooldownTime, 856>(
                        text, "wait_time"_sym);
                }},
            {"vessik_weakness_current_stacks"_sym,
                [](Text text, Words) {
                    return WholeText(ValueOf<&VessikWeaknessHandler::CurrentStacks>(text, "vessik_weakness"_sym));
                }},
            {"vessik_weakness_max_stacks"_sym,
                [](Text text, Words) {
                    // The maximum is a property of the ability and can be taken from its
                    // definition, unlike the current stacks and the total bonus, which have no
                    // such fallback.
                    return WholeText(ValueOf<&VessikWeaknessHandler::MaxStacks>(
                        text, "vessik_weakness"_sym, DefinitionValue(753, "max_stacks"_sym)));
                }},
            {"vessik_weakness_total_bonus"_sym,
                [](Text text, Words) {
                    return Number(ValueOf<&VessikWeaknessHandler::GetTotalBuffPercent>(text, "vessik_weakness"_sym));
                }},
            {"zhelvanna_find_a_feast_range"_sym, SpawnRange},
            {"zhelvanna_find_a_feast_range_extra_chance"_sym, NumberOf<&ZhelvannaFindAFeastHandler::GetExtraChance>},
            {"zhelvanna_find_a_feast_range_min"_sym,
                [](Text text, Words) {
                    // Takes the lower end of the same pair that SpawnRange writes out, so the two
                    // keywords agree with each other.
                    return base::Concat(ZhelvannaFindAFeastHandler::GetSpawnRange(SourceHero(text)).first);
                }},
            {"quivan_morvek_duration"_sym, NumberOf<&QuivanInTheGripOfMorvekRexHandler::GetMorvekDuration>},
            {"quivan_current_attack_count"_sym, NumberOf<&QuivanInTheGripOfMorvekRexHandler::GetCurrentAttackCount>},
            {"fizzet_tasty_friends_amount"_sym, TastyFriends},
            {"varrathon_perfect_imitation_timer"_sym,
                SecondsOf<&VarrathonPerfectImitationHandler::GetPerfectImitationTimer>},
            {"varrathon_perfect_imitation_target_alive_timer"_sym,
                SecondsOf<&VarrathonPerfectImitationTargetAliveBuffHandler::GetPerfectImitationTargetAliveTimer>},
            {"gaskol_danger_sense_buff_duration"_sym, SecondsOf<&GaskolDangerSenseHandler::GetBuffDurationRemaining>},
        },
        .WithOneWord{
            {"feswick_odds_buff"_sym,
                [](Text text, Words words) -> std::string {
                    // The extra word names a field in the data. A missing field or controller
                    // gives the UNKNOWN text, so WithKeys is reached with a real base chance.
                    if (!Has(text, words[1]) || !text.Controller())
                        return "UNKNOWN ODDS";
                    return Number(WithKeys(text, "buff_feswick_multi_attack_chance"_sym,
                        SafeRead::Double(text.Data(), Symbol(words[1])), EffectKeyCombineMode::Multiplicative));
                }},
            {"pazzu_ult_buffed"_sym,
                [](Text text, Words words) {
                    // Here the extra word is the number itself, parsed by Real, and not the name
                    // of a field as in the entry above. A word of 100 with keys that double it
                    // shows 200.
                    return Number(WithKeys(
                        text, "buff_pazzu_ultimate"_sym, Real(words[1]), EffectKeyCombineMode::Multiplicative));
                }},
            {"buffed_ki_points"_sym, ExtraKiPoints},
        },
    };
    return table;
}

}
