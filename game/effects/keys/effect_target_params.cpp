/*
 * Finds the slots, heroes, monsters or other owners that an effect applies to, from a target given
 * as text or as a dictionary. ReadData splits that into a name and its parameters, and GetTargets
 * bundles the surroundings into a Question and takes one of two ways. Formation targets are
 * resolved by the formation relative to a base slot, or spread from slot to slot for "cascade";
 * other names are looked up in a table of finder functions. Whatever can't be resolved yields an
 * empty list, so callers needn't tell a missing target from an unmatched one.
 */
#include "game/effects/keys/effect_target_params.h"

#include "base/text.h"
#include "engine/core/util/utils_collections.h"
#include "engine/core/util/utils_comparison.h"
#include "engine/core/util/utils_random.h"
#include "engine/foundation/safe_read.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/area.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/battle/formation_def.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/heroes/upgrade_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/effects/collection/effect_filter_params.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/core/effect.h"
#include "game/effects/heroes/drusemara/drusemara_inner_circle_handler.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/effects/keys/effect_key_params.h"
#include "game/user/features/user_hero_handler.h"
#include "game/user/party/user_instance_hero_handler.h"

namespace game
{

namespace
{

using Owners = std::vector<IEffectOwner*>;

// What a finder may look at, made for a single GetTargets call and holding references into its
// arguments. The effect and the handler may be null, so finders check them before use.
struct Question {
    OstvarsGameController& controller;
    Formation& formation;
    const Json& data;
    Effect* effect;
    EffectKeyHandler* handler;

    std::int32_t PartyId() const { return controller.GameInstance().GameInstanceId(); }
    // A hero who is active in another party counts as not found, since the campaign's hero handler
    // is asked by id and not by party.
    Hero* HeroOfParty(std::int32_t id) const
    {
        Hero* const hero = controller.ActiveCampaign().HeroHandler().GetHeroByID(id);
        return hero && hero->ActiveGameInstanceId == PartyId() ? hero : nullptr;
    }
    // Keeps the order of the formation's slots, empty ones included if the predicate accepts them.
    template <class F>
    Owners SlotsWhere(const F& isMeant) const
    {
        Owners found;
        for (FormationSlot* const slot : formation.Slots())
            if (isMeant(*slot))
                found.push_back(slot);
        return found;
    }
    // Empty slots are dropped before the predicate runs, which is why it can take a hero by
    // reference.
    template <class F>
    Owners SlotsWithHero(const F& isMeant) const
    {
        return SlotsWhere([&](const FormationSlot& slot) { return slot.GetHero() && isMeant(*slot.GetHero()); });
    }
    // Yields the heroes themselves, where the two functions above yield their slots.
    template <class F>
    Owners HeroesWhere(const F& isMeant) const
    {
        Owners found;
        for (Hero* const hero : controller.GameInstance().HeroHandler().HeroesInInstance())
            if (isMeant(*hero))
                found.push_back(hero);
        return found;
    }
};

// Turns a null pointer into an empty list, so that no null owner gets into the results.
template <class T>
Owners OneOrNone(T* owner)
{
    return owner ? Owners{owner} : Owners();
}

template <class Owner>
Owners ToOwners(const std::vector<Owner*>& owners)
{
    return {owners.begin(), owners.end()};
}

Owners Self(const Question& ask)
{
    return OneOrNone(ask.effect ? ask.effect->Owner() : nullptr);
}

// The slot of one hero, whose id comes from param1. A hero who is benched, belongs to another
// party or has no slot gives an empty list.
Owners Ostvar(const Question& ask)
{
    const Json& param = ask.data["param1"_sym];
    std::optional<std::int32_t> id = ask.data.Has("param1"_sym) ? param.As<std::int32_t>() : std::nullopt;
    // This text stands for an id that is known only at run time, so it replaces whatever was read
    // from param1. Without the hero asked for it, the id becomes 0.
    if (param.AsText() == "inner_circle_hero_id") {
        constexpr std::int32_t drusemaraID = 104;
        const Hero* const drusemara = ask.controller.ActiveCampaign().HeroHandler().GetHeroByID(drusemaraID);
        id = drusemara ? DrusemaraInnerCircleHandler::GetInnerCircleHeroId(*drusemara) : 0;
    }
    const Hero* const hero = id ? ask.HeroOfParty(*id) : nullptr;
    return OneOrNone(hero && !hero->Benched() ? hero->Slot() : nullptr);
}

// Uses the single slot found by Ostvar as the base of a "col" query. The data passed on is empty,
// so this target's param1, a hero id, doesn't reach that query.
Owners OstvarsColumn(const Question& ask)
{
    const Owners slot = Ostvar(ask);
    return slot.empty() ? slot
                        : ToOwners(ask.formation.ProcessTargetsFromKey(
                              ask.effect, "col"_sym, slot.front()->AsFormationSlot(), {}, true, true));
}

// Follows the order of the ids in the data; ids of heroes outside this party are skipped.
Owners Heroes(const Question& ask)
{
    Owners found;
    for (const std::int32_t id : SafeRead::ListInt(ask.data, "hero_ids"_sym))
        if (Hero* const hero = ask.HeroOfParty(id))
            found.push_back(hero);
    return found;
}

Owners ExceptHeroes(const Question& ask)
{
    // A missing field selects nobody. A list that is present but empty excludes nobody and so
    // selects all heroes of the instance.
    if (!ask.data.Has("hero_ids"_sym))
        return {};
    const std::vector<std::int32_t> ids = SafeRead::ListInt(ask.data, "hero_ids"_sym);
    return ask.HeroesWhere([&](const Hero& hero) { return !engine::Utils::Contains(ids, hero.Def().ID); });
}

Owners Evergreen(const Question& ask)
{
    // The bound is exclusive: id 12 is left out, id 13 qualifies if it lacks the "event" tag.
    return ask.HeroesWhere([](const Hero& hero) { return !hero.Def().HasTag("event"_sym) && hero.Def().ID > 12; });
}

// The smaller of two groups, and the heroes that belong to neither.
Owners NonDominantGender(const Question& ask)
{
    Owners female, male, others;
    // The female tag is tested first, so a hero with both tags counts once, as female.
    for (Hero* const hero : ask.formation.GetNonEscortHeroes())
        (hero->Def().HasTag("female"_sym) ? female : hero->Def().HasTag("male"_sym) ? male : others).push_back(hero);
    // With 2 female and 3 male heroes the 2 female ones are taken; with 2 and 2 neither group is.
    // A group of 0 is also the smaller one, and then only the heroes in `others` remain.
    Owners found = female.size() < male.size() ? female : male.size() < female.size() ? male : Owners();
    found.insert(found.end(), others.begin(), others.end());
    return found;
}

// The hero with the greatest value above `least`; the first of equal ones.
template <class F>
Hero* Greatest(const Question& ask, std::optional<Quad> least, const F& valueOf)
{
    Hero* found = nullptr;
    // Heroes without a value are skipped. The comparison is strict, so an equal later value
    // doesn't replace the first, and a value equal to the initial `least` isn't enough.
    for (Hero* const hero : ask.formation.GetNonEscortHeroes())
        if (const std::optional<Quad> value = valueOf(*hero); value && (!least || *value > *least)) {
            found = hero;
            least = value;
        }
    return found;
}

// Ranks the heroes by AttackDamage of their base attack; those without a base attack can't be
// chosen. The result is the hero's slot.
Owners HighestDps(const Question& ask)
{
    const Hero* const hero = Greatest(ask, {}, [](const Hero& one) {
        return one.BaseAttack() ? std::optional(one.AttackDamage(*one.BaseAttack())) : std::nullopt;
    });
    return OneOrNone(hero ? hero->Slot() : nullptr);
}

// Starts from 0 and needs more than that, so heroes at full health are never chosen. A hero with
// 300 of 400 health has lost 0.25 and comes before one with 90 of 100, who has lost 0.1. The check
// of MaxHealth keeps the division from a zero divisor. Unlike HighestDps, this yields the hero,
// not the slot.
Owners MostPercentHealthLost(const Question& ask)
{
    return OneOrNone(Greatest(ask, 0, [](const Hero& one) {
        return one.Alive() && one.MaxHealth() > 0
            ? std::optional<Quad>((one.MaxHealth() - one.Health()) / one.MaxHealth())
            : std::nullopt;
    }));
}

Owners BudSetter(const Question& ask)
{
    const Hero* const hero = ask.controller.ActiveCampaign().HighestHitHero();
    return OneOrNone(hero ? hero->Slot() : nullptr);
}

// Draws again on each call, so repeated calls may give different slots. Until the controller is
// initialised there is no target, and without occupied slots nothing is drawn.
Owners Random(const Question& ask)
{
    if (!ask.controller.Inited())
        return {};
    const Owners taken = ask.SlotsWithHero([](const Hero&) { return true; });
    return taken.empty() ? taken : Owners{taken[engine::Utils::GetRandom(0, static_cast<std::int32_t>(taken.size()))]};
}

Owners All(const Question& ask)
{
    const EffectKeyParams* const params = ask.handler ? &ask.handler->GetEffectKeyParams() : nullptr;
    // Unless the handler's parameters ask for affected slots only, each slot of the formation is a
    // target, whether empty or taken.
    if (!params || !params->FormationArrowsForEffectedOnly)
        return ToOwners(ask.formation.Slots());
    // A slot must pass all target filters; having no filters lets it through. Then its occupant
    // decides: a dead hero needs TargetDeadHeroes, an escort TargetEscorts, a dead escort both,
    // and an empty slot TargetEmptySlots.
    return ask.SlotsWhere([&](FormationSlot& slot) {
        const Hero* const hero = slot.GetHero();
        return std::ranges::all_of(params->TargetFilters,
                   [&](const Ref<EffectFilterParams>& filter) { return ask.handler->TargetAllowed(*filter, slot); })
            && (hero ? (hero->Alive() || params->TargetDeadHeroes) && (!hero->IsEscort() || params->TargetEscorts)
                     : params->TargetEmptySlots);
    });
}

Owners SlotsById(const Question& ask)
{
    Owners found;
    // The ids serve as indexes into the formation's slots, so those out of range are dropped
    // before the access.
    for (const std::int32_t id : SafeRead::ListInt(ask.data, "slot_ids"_sym))
        if (id >= 0 && id < std::ssize(ask.formation.Slots()))
            found.push_back(ask.formation.Slots()[id]);
    return found;
}

Owners BySeat(const Question& ask)
{
    const std::vector<std::int32_t> seats = SafeRead::ListInt(ask.data, "seats"_sym);
    return ask.SlotsWithHero([&](const Hero& hero) { return engine::Utils::Contains(seats, hero.Def().SeatID); });
}

Owners ByStat(const Question& ask)
{
    const Symbol stat = SafeRead::GetSymbol(ask.data, "stat"_sym);
    const std::string comparison = SafeRead::GetString(ask.data, "comparison"_sym);
    const std::int32_t value = SafeRead::Int(ask.data, "value"_sym);
    return ask.SlotsWithHero(
        [&](const Hero& hero) { return engine::Utils::MakeComparison(hero.StatFromString(stat), comparison, value); });
}

// Without "tags" nobody is found, even if "add_self" is set. With both, the effect's owner counts
// without matching the tags, but only while occupying a slot of the formation.
Owners ByTags(const Question& ask)
{
    if (!ask.data.Has("tags"_sym))
        return {};
    const std::string tags = EffectTargetParams::TagExpression(ask.data["tags"_sym]);
    const Hero* const self = SafeRead::Bool(ask.data, "add_self"_sym) && ask.effect ? ask.effect->Owner() : nullptr;
    return ask.SlotsWithHero([&](const Hero& hero) { return &hero == self || hero.ParseTagExpression(tags); });
}

Owners NeighboursOfTagged(const Question& ask)
{
    const std::string tags = SafeRead::GetString(ask.data, "tags"_sym);
    Owners found;
    // Collects the slots next to matching heroes, not the matching heroes' own. Such a hero is
    // found only if its slot is adjacent to a match. A slot between two matches would turn up
    // twice, hence the check of `found`.
    for (const Hero* const hero : ask.formation.GetNonEscortHeroes())
        if (hero->ParseTagExpression(tags))
            for (FormationSlot* const slot : hero->AdjSlots())
                if (slot->GetHero() && !slot->GetHero()->IsEscort() && !engine::Utils::Contains(found, slot))
                    found.push_back(slot);
    return found;
}

Owners ByAttackType(const Question& ask)
{
    // The list "attacks" and the single "attack" add up, and one common damage type is enough.
    // With neither given, no hero matches.
    std::vector<Symbol> types = SafeRead::ListSymbol(ask.data, "attacks"_sym);
    if (const Symbol type = SafeRead::GetSymbol(ask.data, "attack"_sym); !type.IsEmpty())
        types.push_back(type);
    return ask.SlotsWithHero([&](const Hero& hero) {
        return std::ranges::any_of(types, [&](Symbol type) { return hero.BaseAttackDamageTypes().Contains(type); });
    });
}

// Both heroes must be in the formation, because their slots are the ends of the path. The default
// -1 stands for a hero that isn't given.
Owners ByPathsBetween(const Question& ask)
{
    const FormationSlot* const first = ask.formation.GetSlotByHeroID(SafeRead::Int(ask.data, "first_hero"_sym, -1));
    const FormationSlot* const second = ask.formation.GetSlotByHeroID(SafeRead::Int(ask.data, "second_hero"_sym, -1));
    if (!first || !second)
        return {};
    const bool inclusive = SafeRead::Bool(ask.data, "inclusive"_sym);
    return ask.SlotsWhere([&](const FormationSlot& slot) {
        // "inclusive" only lifts the exclusion of the two ends; they still have to pass
        // IsSlotOnPath like the slots between them.
        return (inclusive || (&slot != first && &slot != second))
            && ask.formation.Def()->IsSlotOnPath(first->SlotID(), second->SlotID(), slot.SlotID());
    });
}

// Works in two steps: it gathers the ids of all effects of the given upgrades, then tests each
// hero in the formation against them. If no effect is gathered, nobody is affected, so the negated
// question returns all heroes who aren't excepted.
Owners AffectedByUpgrade(const Question& ask, bool affected)
{
    std::vector<std::int32_t> upgrades;
    if (ask.data.Has("upgrade_id"_sym))
        upgrades.push_back(SafeRead::Int(ask.data, "upgrade_id"_sym));
    std::ranges::copy(SafeRead::ListInt(ask.data, "upgrade_ids"_sym), std::back_inserter(upgrades));
    const std::vector<std::int32_t> except = SafeRead::ListInt(ask.data, "except_heroes"_sym);
    const Symbol onlyKey = SafeRead::GetSymbol(ask.data, "only_effect_key"_sym);
    const bool outgoingToo = !SafeRead::Bool(ask.data, "skip_outgoing"_sym);

    Set<std::int32_t> effects;
    for (const std::int32_t id : upgrades)
        if (const UpgradeDef* const upgrade = OstvarsGameDataSet::Instance().GetUpgradeDefByID(id))
            for (const Ref<EffectDef>& def : upgrade->EffectDefs)
                if (def)
                    effects.Add(def->ID);
    Owners found;
    for (const FormationSlot* const slot : ask.formation.Slots()) {
        Hero* const hero = slot->GetHero();
        // Excepted heroes are skipped before the test, so they appear neither among the affected
        // nor among the unaffected.
        if (!hero || engine::Utils::Contains(except, hero->Def().ID))
            continue;
        const auto gives = [&](const Effect* given) { return effects.Contains(given->Def().ID); };
        const auto receives = [&](const EffectKey* key) {
            return effects.Contains(key->ParentEffect().Def().ID) && (onlyKey.IsEmpty() || key->Key() == onlyKey);
        };
        // A hero is affected by giving one of the effects or by receiving a key of one.
        // "only_effect_key" narrows the receiving side alone: a hero who gives the effect still
        // counts, unless "skip_outgoing" is set.
        const bool is = (outgoingToo && std::ranges::any_of(hero->ActiveFormationAbilities(), gives))
            || std::ranges::any_of(hero->EffectKeys().GetAllEffectKeys(ParentMode::IncludeParents), receives);
        if (is == affected)
            found.push_back(hero);
    }
    return found;
}

Owners Monsters(const Question& ask)
{
    Owners found;
    for (const Ref<Monster>& monster : ask.controller.GetArea().ActiveMonsters())
        if (monster->AvailableForHeroEffect())
            found.push_back(monster);
    return found;
}

using Finder = Owners (*)(const Question&);

Finder FinderOf(Symbol name)
{
    // Built on the first call and shared from then on. Several names are aliases of one finder,
    // such as "tags" and "by_tags". The values are plain function pointers, so a lambda entered
    // here can't capture anything. GetTargets asks this table only for names that its caller
    // hasn't marked as formation targets.
    static const Dictionary<Symbol, Finder> finders{
        {"self"_sym, Self},
        {"ostvar"_sym, Ostvar},
        {"ostvars_col"_sym, OstvarsColumn},
        {"heroes"_sym, Heroes},
        {"except_heroes"_sym, ExceptHeroes},
        {"evergreen"_sym, Evergreen},
        {"non_dominant_gender"_sym, NonDominantGender},
        {"highest_dps"_sym, HighestDps},
        {"most_percent_health_lost"_sym, MostPercentHealthLost},
        {"bud_setter"_sym, BudSetter},
        {"random"_sym, Random},
        {"all"_sym, All},
        {"all_slots"_sym, All},
        {"slots"_sym, SlotsById},
        {"seat"_sym, BySeat},
        {"by_seat"_sym, BySeat},
        {"stat"_sym, ByStat},
        {"by_stat"_sym, ByStat},
        {"tags"_sym, ByTags},
        {"by_tags"_sym, ByTags},
        {"has_neighbour_with_tag"_sym, NeighboursOfTagged},
        {"attack_type"_sym, ByAttackType},
        {"by_paths_between"_sym, ByPathsBetween},
        {"affected_by_upgrade"_sym, [](const Question& ask) { return AffectedByUpgrade(ask, true); }},
        {"not_affected_by_upgrade"_sym, [](const Question& ask) { return AffectedByUpgrade(ask, false); }},
        {"monsters"_sym, Monsters},
        {"area"_sym, [](const Question& ask) { return Owners{&ask.controller.GetArea()}; }},
        {"active_campaign"_sym, [](const Question& ask) { return Owners{&ask.controller.ActiveCampaign()}; }},
    };
    return finders.Get(name);
}

// Goes on from each slot that passes the filter.
void Cascade(const Question& ask, const EffectFilterParams& filter, Symbol relation, FormationSlot& from, Owners& found)
{
    // A slot is recorded before the filter is asked, so one that fails is still a target but ends
    // its branch. If A leads to B and C and only B passes, both are found and only B is followed.
    std::vector<FormationSlot*> next;
    // Skipping slots already found is what ends the recursion when two slots lead to each other.
    for (FormationSlot* const slot : ask.formation.ProcessTargetsFromKey(ask.effect, relation, &from, {}, true, true))
        if (!engine::Utils::Contains(found, slot)) {
            found.push_back(slot);
            if (ask.handler->TargetAllowed(filter, *slot))
                next.push_back(slot);
        }
    // Recursion waits until all direct targets of this slot are recorded, so deeper calls don't
    // visit them again.
    for (FormationSlot* const slot : next)
        Cascade(ask, filter, relation, *slot, found);
}

Owners FormationTargets(const Question& ask, Symbol name, FormationSlot* base)
{
    // A base slot from the caller has priority; otherwise the slot of the effect's owner is used.
    // Names that need a base get no targets when both are missing.
    if (!base && ask.effect)
        base = ask.effect->GetOwnerFormationSlot();
    if (!base && FormationDef::NeedsBaseSlot(name))
        return {};
    if (name != "cascade"_sym)
        return ToOwners(ask.formation.ProcessTargetsFromKey(ask.effect, name, base, ask.data, true, true));
    Owners found;
    const Json& filter = ask.data["cascade_target_filter"_sym];
    const Symbol relation = SafeRead::GetSymbol(ask.data, "cascade_type"_sym);
    // Cascade uses the handler without a check, so it is made sure of here. The base slot itself
    // isn't recorded at the start; it becomes a target only if the relation leads back to it.
    if (ask.handler && !relation.IsEmpty() && filter.AsDictionary())
        Cascade(ask, *New<EffectFilterParams>(filter), relation, *base, found);
    return found;
}

}

EffectTargetParams::EffectTargetParams(const Json& nameOrDictionary)
{
    ReadData(nameOrDictionary);
}

// Accepts plain text such as "ostvar,5", which gives the name "ostvar" and param1 "5", or a
// dictionary whose "type" holds such a text. Earlier data is discarded, but the earlier name is
// the starting value, so a dictionary without "type" keeps it.
void EffectTargetParams::ReadData(const Json& value)
{
    data = Json(Json::Dictionary());
    std::string text(name.Text());
    if (const auto given = value.AsText())
        text = *given;
    else if (value.AsDictionary()) {
        data = value;
        if (data.Has("type"_sym))
            text = SafeRead::GetString(data, "type"_sym);
    }
    const std::vector<std::string_view> parts = base::Split(text, ",");
    // Starts at 1 because part 0 is the name; thus the numbers of the parameters begin with
    // param1.
    for (std::size_t i = 1; i < parts.size(); ++i)
        data.Set(Symbol(base::Concat("param", i)), parts[i]);
    name = Symbol(parts.front());
}

bool EffectTargetParams::IsSelf() const
{
    return name == "self"_sym || name == "self_slot"_sym;
}

bool EffectTargetParams::IsFormationTarget() const
{
    return FormationDef::IsFormationTarget(name);
}

bool EffectTargetParams::NeedsFormationBaseSlot() const
{
    return IsFormationTarget() && FormationDef::NeedsBaseSlot(name);
}

// True for all names outside the formation's own and for three formation names that are listed
// here as exceptions.
bool EffectTargetParams::IsNonPositional() const
{
    return !IsFormationTarget() || name == "self_slot"_sym || name == "all_slots"_sym || name == "other"_sym;
}

std::vector<IEffectOwner*> EffectTargetParams::GetTargets(
    Effect* effect, OstvarsGameController* controller, FormationSlot* baseSlot, EffectKeyHandler* handler) const
{
    return GetTargets(name, IsFormationTarget(), data, effect, controller, baseSlot, handler);
}

// The caller's flag, not the name, chooses the way, so a name known to both the formation and the
// finder table, if marked as a formation target, goes to the formation. The base slot matters only
// on that way.
std::vector<IEffectOwner*> EffectTargetParams::GetTargets(Symbol name, bool isFormationTarget, const Json& data,
    Effect* effect, OstvarsGameController* controller, FormationSlot* baseSlot, EffectKeyHandler* handler)
{
    if (!controller)
        return {};
    const Question ask{*controller, controller->GetFormation(), data, effect, handler};
    if (isFormationTarget)
        return FormationTargets(ask, name, baseSlot);
    const Finder find = FinderOf(name);
    return find ? find(ask) : Owners();
}

// Makes one expression that matches when any entry does. The list ["a", "b|c"] becomes
// "(a)|(b|c)", where the brackets keep each entry together as a unit. A plain text is returned
// unchanged, and a value that is neither gives an empty string.
std::string EffectTargetParams::TagExpression(const Json& tags)
{
    if (!tags.AsList())
        return std::string(tags.AsText().value_or(""));
    std::vector<std::string> parts;
    for (const Json& tag : tags.Items())
        parts.push_back(base::Concat("(", tag.To<std::string>({}), ")"));
    return base::Join(parts, "|");
}

}
