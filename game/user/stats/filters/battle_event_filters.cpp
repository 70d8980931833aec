/*
 * Judges filter expressions against what happens in battle, from attacks, kills and heals to
 * changes of area or adventure. Each event struct has a table of words, which the PassesFilter
 * functions at the end hand to PassesWords; a word picks a part of the event and mostly leaves its
 * text to the filter of that part. Helpers such as InArea and ByHero serve several tables, because
 * the structs share the field names ActiveCampaign and Source. Events of a catch-up carry less
 * than live ones, and a word about a part that is none fails. Nothing is kept between calls, but
 * offline_chance draws a random number.
 */
#include "base/number.h"
#include "engine/core/util/utils_random.h"
#include "engine/foundation/mini_eval.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/area.h"
#include "game/battle/formation/formation.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/heroes/monster_target.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/heroes/attack_def.h"
#include "game/defs/heroes/hero_def.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/user/stats/challenge_stat_params.h"
#include "game/user/stats/filters/challenge_filters.h"
#include "game/user/stats/filters/filter_words.h"

namespace game
{

namespace
{

using Text = std::string_view;

// --- Parts of an event

Area* AreaOf(const ActiveCampaignData& campaign)
{
    // The area belongs to the controller, so a campaign without one has no area, and the area
    // filter then fails. FormationOf follows the same rule.
    return campaign.GameController() ? &campaign.GameController()->GetArea() : nullptr;
}

Formation* FormationOf(const ActiveCampaignData& campaign)
{
    return campaign.GameController() ? &campaign.GameController()->GetFormation() : nullptr;
}

bool InArea(const auto& event, Text text)
{
    return PassesFilter(AreaOf(event.ActiveCampaign), text);
}

bool InFormation(const auto& event, Text text)
{
    return PassesFilter(FormationOf(event.ActiveCampaign), text);
}

bool InAdventure(const auto& event, Text text)
{
    // The campaign is wrapped without asking for its controller, unlike in InArea and InFormation.
    return PassesFilter(AdventureParm{event.ActiveCampaign}, text);
}

bool BySource(const auto& event, Text text)
{
    // The source may be none and is passed on unchecked, because the filter for sources refuses
    // none itself.
    return PassesFilter(event.Source, text);
}

bool ByHero(const auto& event, Text text)
{
    // The hero is sought through the source of the event. If GetThisAs finds none, the filter
    // fails, even an empty one; ByAttack works the same way.
    return PassesFilter(OstvarsObjects::GetThisAs<Hero>(event.Source), text);
}

bool ByAttack(const auto& event, Text text)
{
    return PassesFilter(OstvarsObjects::GetThisAs<AttackDef>(event.Source), text);
}

// --- Attacks

using AttackEvent = const HeroAttackParm;

// A text such as "hero_id == 23 && is_ultimate", also with "is_hero_in_formation_23".
bool Evaluates(AttackEvent& event, Text expression)
{
    // Supplies the value of one name to the context. A name it does not know is left unwritten.
    const auto write = [&event](engine::MiniContext& context, Symbol name) {
        constexpr Text formation = "is_hero_in_formation_";
        if (name == "hero_id"_sym)
            context.Write(name, double(event.Attacker.Def().ID));
        else if (name == "attack_id"_sym)
            context.Write(name, double(event.Attack.ID));
        else if (name == "is_ultimate"_sym)
            context.Write(name, event.Attack.IsUltimate());
        else if (name.Text().starts_with(formation)) {
            // The name "is_hero_in_formation_23" leaves "23" here. If the rest is no whole number,
            // nothing is written; without a controller the name counts as false.
            const std::optional<std::int64_t> id = base::ParseInteger(name.Text().substr(formation.size()));
            const OstvarsGameController* const controller = event.Attacker.Controller();
            if (id)
                context.Write(
                    name, controller && controller->GetFormation().GetSlotByHeroID(static_cast<std::int32_t>(*id)));
        }
    };
    // An expression whose result does not convert to a bool fails the filter.
    return engine::MiniEval::Eval(expression, write).ConvertToBool().value_or(false);
}

bool WasCrit(AttackEvent& event)
{
    // Asks about the one monster of this event: if an attack hits three monsters and only the
    // second hit is critical, only the event for the second passes.
    return event.AttackInstance && event.Hit && event.AttackInstance->CritMonsters().Contains(event.Hit);
}

bool HasHit(AttackEvent& event, Text text)
{
    // An attack that hit nothing passes no monster filter, not even an empty one.
    if (!event.Hit)
        return false;
    if (Monster* const monster = event.Hit->GetMonster())
        return PassesFilter(monster, text);
    // The hit may have killed its monster, which is then gone. Its definition is judged instead,
    // with the current area and DiedInPlay set; without a controller there is no area to give, so
    // the word fails.
    MonsterDef* const killed = event.Hit->GetMonsterDef();
    OstvarsGameController* const controller = event.Attacker.Controller();
    return killed && controller && PassesFilter(MonsterDefParseParm{*killed, &controller->GetArea(), true}, text);
}

bool HasArmorStatus(AttackEvent& event, Text status)
{
    const HeroAttackInstance* const attack = event.AttackInstance;
    // The status texts must match exactly, and any other text fails. The two questions are asked
    // separately, so neither rules out the other.
    return attack
        && ((status == "failed_to_break" && attack->FailedToBreakAtLeastOneArmor())
            || (status == "broke_armor" && attack->BrokeAtLeastOneArmor()));
}

// All four words need the attack instance. A catch-up has none, so they fail there whatever their
// text.
constexpr FilterWord<AttackEvent> attackInstanceWords[] = {
    {"crit", [](AttackEvent& event, Text) { return WasCrit(event); }},
    {"armor_status", [](AttackEvent& event, Text text) { return HasArmorStatus(event, text); }},
    {"num_monsters_hit",
        [](AttackEvent& event, Text text) {
            // The count comes from the whole attack, not from the one hit of this event.
            return event.AttackInstance
                && Compares(
                    event.AttackInstance->HitMonsterCount(), text, "AttackInstanceParseFunctions->num_monsters_hit");
        }},
    {"num_monsters_killed",
        [](AttackEvent& event, Text text) {
            return event.AttackInstance
                && Compares(event.AttackInstance->KilledMonsterCount(), text,
                    "AttackInstanceParseFunctions->num_monsters_killed");
        }},
};

// The empty name and attack both lead to the attack definition. The word attack_instance keeps the
// whole event and only changes the table, because crit needs the hit as well as the instance.
constexpr FilterWord<AttackEvent> attackWords[] = {
    {"", [](AttackEvent& event, Text term) { return PassesFilter(&event.Attack, term); }},
    {"attack", [](AttackEvent& event, Text text) { return PassesFilter(&event.Attack, text); }},
    {"attack_instance", [](AttackEvent& event, Text text) { return PassesWords(event, text, attackInstanceWords); }},
    {"hero", [](AttackEvent& event, Text text) { return PassesFilter(&event.Attacker, text); }},
    {"monster", [](AttackEvent& event, Text text) { return HasHit(event, text); }},
    {"area",
        [](AttackEvent& event, Text text) {
            // The area comes from the attack instance, not from the attacker's controller, so this
            // word fails in a catch-up, while expr can still pass there.
            return event.AttackInstance && PassesFilter(&event.AttackInstance->Controller().GetArea(), text);
        }},
    {"expr", [](AttackEvent& event, Text text) { return Evaluates(event, text); }},
};

// --- Attacks of a catch-up: either all are critical, or none has broken an armor

using CritEstimate = const OfflineCritParm;

// An estimate has no instance to ask, so its kind fixes the answers: each hit counts as critical,
// and none has an armor status.
constexpr FilterWord<CritEstimate> critInstanceWords[] = {
    {"crit", [](CritEstimate&, Text) { return true; }},
    {"armor_status", [](CritEstimate&, Text) { return false; }},
};

// The event knows the attack and the attacker but no monster, so the table has no word for a
// monster.
constexpr FilterWord<CritEstimate> critWords[] = {
    {"", [](CritEstimate& event, Text term) { return PassesFilter(&event.Attack, term); }},
    {"attack", [](CritEstimate& event, Text text) { return PassesFilter(&event.Attack, text); }},
    {"attack_instance", [](CritEstimate& event, Text text) { return PassesWords(event, text, critInstanceWords); }},
    {"hero", [](CritEstimate& event, Text text) { return PassesFilter(&event.Attacker, text); }},
};

using ArmorEstimate = const OfflineFailedToBreakArmorParm;

// The reverse of critInstanceWords: the armor answer is fixed as true and the critical one as
// false, so neither word passes for both kinds of estimate.
constexpr FilterWord<ArmorEstimate> armorInstanceWords[] = {
    {"armor_status", [](ArmorEstimate&, Text) { return true; }},
    {"crit", [](ArmorEstimate&, Text) { return false; }},
};

// This event carries no attack definition, so the empty name fails here, where critWords tries the
// attack.
constexpr FilterWord<ArmorEstimate> armorWords[] = {
    {"", [](ArmorEstimate&, Text) { return false; }},
    {"attack_instance", [](ArmorEstimate& event, Text text) { return PassesWords(event, text, armorInstanceWords); }},
    {"hero", [](ArmorEstimate& event, Text text) { return PassesFilter(&event.Attacker, text); }},
};

// --- Areas and adventures

using AdventureReset = const AdventureResetParm;

// Here the empty name stands for the adventure, while in the area events below it stands for the
// area. The same bare term is thus judged against different things, depending on the event.
constexpr FilterWord<AdventureReset> adventureResetWords[] = {
    {"", InAdventure<AdventureReset>},
    {"adventure", InAdventure<AdventureReset>},
    {"formation", InFormation<AdventureReset>},
    {"area", InArea<AdventureReset>},
    {"game_instance",
        [](AdventureReset& event, Text text) { return PassesFilter(&event.ActiveCampaign.GameInstance(), text); }},
};

using AreaChange = const AreaChangedParm;

constexpr FilterWord<AreaChange> areaChangedWords[] = {
    {"", InArea<AreaChange>},
    {"area", InArea<AreaChange>},
    {"adventure", InAdventure<AreaChange>},
    {"formation", InFormation<AreaChange>},
};

using AreaCompletion = const AreaCompletedParm;

bool HasGharmundelStacks(AreaCompletion& event, Text text)
{
    // The text must start with a whole number, the least value that passes: with "5", a chain
    // value of 5 passes and one of 4 fails.
    const std::optional<std::int32_t> least = FilterParameters(text).Int(0);
    const OstvarsGameController* const controller = event.ActiveCampaign.GameController();
    // The chain value is worked out with the query parameters of the controller, so without a
    // controller the word fails before the effect keys are asked.
    return least && controller
        && event.ActiveCampaign.EffectKeys().GetEffectChainValue(
               "gharmundel_stacks"_sym, 0, controller->ControllerQueryParams())
        >= *least;
}

// The word controller is a second name for adventure here. In linked_stat_changed the whole text
// is the name of one statistic, not a nested filter.
constexpr FilterWord<AreaCompletion> areaCompletedWords[] = {
    {"", InArea<AreaCompletion>},
    {"area", InArea<AreaCompletion>},
    {"adventure", InAdventure<AreaCompletion>},
    {"controller", InAdventure<AreaCompletion>},
    {"formation", InFormation<AreaCompletion>},
    {"linked_stat_changed",
        [](AreaCompletion& event, Text text) { return event.AreaStatChanges.Contains(Symbol(text)); }},
    {"gharmundel_stacks", [](AreaCompletion& event, Text text) { return HasGharmundelStacks(event, text); }},
};

// --- Monsters

using MonsterSpawn = const SimulMonsterSpawnedParm;

// The event tells nothing of the monster itself, so a filter can ask about the formation alone.
constexpr FilterWord<MonsterSpawn> spawnWords[] = {
    {"formation", InFormation<MonsterSpawn>},
};

using Kill = const MonsterKilledParm;

// A kill in play fails offline_chance, which HasLuck answers for the kills of a catch-up. Both
// tables have the same words, so one filter can serve both events; a word added here needs its
// match there.
constexpr FilterWord<Kill> killWords[] = {
    {"", [](Kill& event, Text term) { return PassesFilter(&event.Killed, term); }},
    {"monster", [](Kill& event, Text text) { return PassesFilter(&event.Killed, text); }},
    {"source", BySource<Kill>},
    {"hero", ByHero<Kill>},
    {"attack", ByAttack<Kill>},
    {"formation", InFormation<Kill>},
    {"area", InArea<Kill>},
    {"offline_chance", [](Kill&, Text) { return false; }},
};

using EstimatedKill = const MonsterDefKilledParm;

bool IsEstimatedMonster(EstimatedKill& event, Text text)
{
    // DiedInPlay keeps its default of false, as this monster was never in play. The area may be
    // none and is passed on as such.
    return PassesFilter(MonsterDefParseParm{event.Killed, AreaOf(event.ActiveCampaign)}, text);
}

// A percentage. The lot decides for all kills of the estimate at once.
bool HasLuck(EstimatedKill& event, Text text)
{
    // With "25" the draw must fall below 0.25. A text that is no number fails.
    const std::optional<double> percent = base::ParseReal(text);
    // Source and number are checked before the draw, so an event refused for either uses up no
    // random number. Asking twice about the same event can give two answers; a caller that needs
    // one must keep the first.
    return event.Source && percent && engine::Utils::RandomFloat() < *percent / 100;
}

constexpr FilterWord<EstimatedKill> estimatedKillWords[] = {
    {"", IsEstimatedMonster},
    {"monster", IsEstimatedMonster},
    {"source", BySource<EstimatedKill>},
    {"hero", ByHero<EstimatedKill>},
    {"attack", ByAttack<EstimatedKill>},
    {"formation", InFormation<EstimatedKill>},
    {"area", InArea<EstimatedKill>},
    {"offline_chance", HasLuck},
};

using Damage = const MonsterDamagedParm;

// The event holds the controller itself and no campaign, so formation goes straight to the
// controller instead of through InFormation.
constexpr FilterWord<Damage> damageWords[] = {
    {"", [](Damage& event, Text term) { return PassesFilter(&event.Damaged, term); }},
    {"monster", [](Damage& event, Text text) { return PassesFilter(&event.Damaged, text); }},
    {"source", BySource<Damage>},
    {"hero", ByHero<Damage>},
    {"attack", ByAttack<Damage>},
    {"formation", [](Damage& event, Text text) { return PassesFilter(&event.Controller.GetFormation(), text); }},
};

using StunEvent = const MonsterStunnedParm;

// In a catch-up the monster is none, so the empty name and monster fail there, while source, hero
// and attack can still pass.
constexpr FilterWord<StunEvent> stunWords[] = {
    {"", [](StunEvent& event, Text term) { return PassesFilter(event.Stunned, term); }},
    {"monster", [](StunEvent& event, Text text) { return PassesFilter(event.Stunned, text); }},
    {"source", BySource<StunEvent>},
    {"formation",
        [](StunEvent& event, Text text) {
            // The controller is a pointer here, unlike in MonsterDamagedParm, and must be checked
            // before its formation is taken.
            return event.Controller && PassesFilter(&event.Controller->GetFormation(), text);
        }},
    {"hero", ByHero<StunEvent>},
    {"attack", ByAttack<StunEvent>},
};

// --- Heals

using Heal = const HealAppliedParm;

// At most this part of its health was left to the hero before.
bool WasHealthAt(Heal& event, Text text)
{
    const std::optional<double> most = base::ParseReal(text);
    // Health must already include the heal, since the amount is taken off again. The text is a
    // part of 1: with health 600, amount 200 and a maximum of 1000 the part is 0.4, so "0.5"
    // passes and "0.3" fails.
    return most && (event.ToHero.Health() - event.Amount) / event.ToHero.MaxHealth() <= *most;
}

// The healer and the healed hero have a word each, so a filter has to say which one it means;
// there is no plain hero word.
constexpr FilterWord<Heal> healWords[] = {
    {"by_hero", [](Heal& event, Text text) { return PassesFilter(&event.FromHero, text); }},
    {"to_hero", [](Heal& event, Text text) { return PassesFilter(&event.ToHero, text); }},
    {"health_at_percent", WasHealthAt},
};

}

bool PassesFilter(const HeroAttackParm& event, std::string_view filter)
{
    // The event is a reference and needs no check, here or in the overloads below. Parts that may
    // be none are checked by their words or by the filters that receive them.
    return PassesWords(event, filter, attackWords);
}

bool PassesFilter(const OfflineCritParm& event, std::string_view filter)
{
    return PassesWords(event, filter, critWords);
}

bool PassesFilter(const OfflineFailedToBreakArmorParm& event, std::string_view filter)
{
    return PassesWords(event, filter, armorWords);
}

bool PassesFilter(const AdventureResetParm& event, std::string_view filter)
{
    return PassesWords(event, filter, adventureResetWords);
}

bool PassesFilter(const AreaChangedParm& event, std::string_view filter)
{
    return PassesWords(event, filter, areaChangedWords);
}

bool PassesFilter(const AreaCompletedParm& event, std::string_view filter)
{
    return PassesWords(event, filter, areaCompletedWords);
}

bool PassesFilter(const SimulMonsterSpawnedParm& event, std::string_view filter)
{
    return PassesWords(event, filter, spawnWords);
}

bool PassesFilter(const MonsterKilledParm& event, std::string_view filter)
{
    return PassesWords(event, filter, killWords);
}

bool PassesFilter(const MonsterDefKilledParm& event, std::string_view filter)
{
    // The type of the event picks the table, so offline_chance can pass only for a kill reported
    // as MonsterDefKilledParm.
    return PassesWords(event, filter, estimatedKillWords);
}

bool PassesFilter(const MonsterDamagedParm& event, std::string_view filter)
{
    return PassesWords(event, filter, damageWords);
}

bool PassesFilter(const MonsterStunnedParm& event, std::string_view filter)
{
    return PassesWords(event, filter, stunWords);
}

bool PassesFilter(const HealAppliedParm& event, std::string_view filter)
{
    return PassesWords(event, filter, healWords);
}

}
