/*
 * Answers counting questions about heroes and formation slots with plain numbers. Most counts let
 * GetCountSlots turn the key's target data into slots, then test those slots or the heroes in
 * them. CountHeroes can also look at the account's heroes or at the effect's owner, and puts its
 * candidates through one HeroTest. That test reads the key's data once and, for unique alignments,
 * remembers whom it has let through, so one object must serve one count.
 */
#include "base/small_list.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/effects/amounts/amount_functions.h"
#include "game/effects/amounts/hero_filter.h"
#include "game/effects/collection/effect_filter_params.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/user/account/user_data.h"
#include "game/user/features/user_hero_handler.h"

// Counts of heroes and slots.
namespace game::Amounts
{

namespace
{

// An empty list passes, so a key without such names sets no condition here.
bool HasAll(const AmountQuestion& asked, const EffectKeyCollection& keys, std::span<const Json> names)
{
    return std::ranges::all_of(
        names, [&](const Json& name) { return keys.HasEffect(asked.NameOf(name), ParentMode::IncludeParents); });
}

// The value of the singular key if it is a text, else the list.
std::span<const Json> ListOrOne(const Json& one, const Json& several)
{
    // A single text becomes a span over that one value without a copy, so the Json must outlive
    // the span.
    return one.AsText() ? std::span<const Json>(&one, 1) : several.Items();
}

// Which heroes CountHeroes counts.
class HeroTest
{
public:
    // The question and its data are kept by reference and must outlive the test. Heroes who are
    // not owned are left out unless the data sets is_owned to false.
    explicit HeroTest(const AmountQuestion& asked)
        : asked(asked),
          data(asked.StackData()),
          tag(data["tag"_sym].AsText()),
          keys(ListOrOne(data["has_effect_key"_sym], data["has_effect_keys"_sym])),
          uniqueAlignment(SafeRead::Bool(data, "unique_alignment"_sym)),
          owned(SafeRead::Bool(data, "is_owned"_sym, true)),
          deadOrEscort(SafeRead::Bool(data, "dead_or_escort"_sym)),
          escorts(SafeRead::Bool(data, "include_escorts"_sym))
    {
        // Passes needs the key's handler to apply this filter, so without a key it stays unset and
        // CheckFilters is used instead.
        if (const Json& filter = data["ekh_filter"_sym]; filter.AsDictionary() && asked.Key)
            slotFilter.emplace(filter);
    }

    bool Passes(Hero& hero)
    {
        // With dead_or_escort, a living hero who is no escort is refused. Without it, escorts are
        // refused unless include_escorts is set, while dead heroes may still pass.
        if (deadOrEscort ? hero.Alive() && !hero.ShouldAppearDead() && !hero.IsEscort() : hero.IsEscort() && !escorts)
            return false;
        if (tag && !hero.ParseTagExpression(*tag, false, false))
            return false;
        if (!HasAll(asked, hero.EffectKeys(), keys))
            return false;
        if (uniqueAlignment && alignments.Contains(hero.AlignmentTag()))
            return false;
        // With include_escorts, an escort need not be owned.
        if (owned && !hero.Owned && !(escorts && hero.IsEscort()))
            return false;
        // The slot filter takes the place of the target filters. A hero without a slot fails it.
        if (slotFilter) {
            if (!hero.Slot() || !asked.Key->ParentEffectKeyHandler().TargetAllowed(*slotFilter, *hero.Slot()))
                return false;
        } else if (!CheckFilters(asked, data, hero, true))
            return false;
        // Noted last, so that a hero refused by a test above does not use up his alignment for a
        // later one.
        if (uniqueAlignment)
            alignments.Add(hero.AlignmentTag());
        return true;
    }

private:
    const AmountQuestion& asked;
    const Json& data;
    std::optional<std::string_view> tag;
    std::span<const Json> keys;
    bool uniqueAlignment;
    bool owned;
    bool deadOrEscort;
    bool escorts;
    std::optional<EffectFilterParams> slotFilter;
    base::SmallList<Symbol, 12> alignments;
};

}

Quad CountHeroes(const AmountQuestion& asked)
{
    const Json& data = asked.StackData();
    HeroTest test(asked);
    std::int32_t count = 0;
    if (SafeRead::Bool(data, "all_heroes"_sym)) {
        for (Hero* const hero : UserData::Instance().HeroHandler().Heroes())
            count += test.Passes(*hero);
    } else if (SafeRead::Bool(data, "collection_hero"_sym)) {
        Hero* const hero = OstvarsObjects::GetThisAs<Hero>(asked.Owner);
        count = hero && test.Passes(*hero);
    } else {
        for (const FormationSlot* const slot : GetCountSlots(asked))
            count += slot->GetHero() && test.Passes(*slot->GetHero());
    }
    // A negative limit, the default, means no limit: 7 heroes give 7 with -1, 5 with 5 and 0 with
    // 0.
    const std::int32_t limit = SafeRead::Int(data, "limit"_sym, -1);
    return limit >= 0 ? std::min(count, limit) : count;
}

Quad CountFormationSlots(const AmountQuestion& asked)
{
    const Json& data = asked.StackData();
    const auto tag = data["tag"_sym].AsText();
    const Json& several = data["has_effect_keys"_sym]; // wins here
    const std::span<const Json> keys = several.AsList() ? several.Items() : ListOrOne(data["has_effect_key"_sym], {});
    const bool hasHero = SafeRead::Bool(data, "has_hero"_sym);
    return std::ranges::count_if(GetCountSlots(asked), [&](FormationSlot* slot) {
        const Hero* const hero = slot->GetHero();
        // An empty slot counts only if neither has_hero nor a tag is asked for. The effect keys
        // are those of the slot, not of its hero.
        return (hero || !hasHero) && (!tag || (hero && hero->ParseTagExpression(*tag)))
            && HasAll(asked, slot->EffectKeys(), keys);
    });
}

Quad CountRaces(const AmountQuestion& asked)
{
    // A race counts once however many heroes have it: one hero with races A and B and another with
    // B and C give 3.
    base::SmallList<Symbol, 24> races;
    for (const FormationSlot* const slot : GetCountSlots(asked))
        if (const Hero* const hero = slot->GetHero())
            for (const Symbol race : hero->GetAllRaces())
                if (!races.Contains(race))
                    races.Add(race);
    return races.Count();
}

Quad CountSkins(const AmountQuestion& asked)
{
    return std::ranges::count_if(
        GetCountSlots(asked), [](const FormationSlot* slot) { return slot->GetHero() && slot->GetHero()->SkinDef(); });
}

Quad CountHeroesWithSharedAlignment(const AmountQuestion& asked)
{
    // Looks at the whole formation, whatever target the data names.
    if (!asked.Controller())
        return 0;
    base::SmallList<std::pair<Symbol, std::int32_t>, 12> counts;
    for (const FormationSlot* const slot : asked.Controller()->GetFormation().Slots()) {
        const Hero* const hero = slot->GetHero();
        if (!hero || hero->IsEscort())
            continue;
        const Symbol alignment = hero->GetAlignmentString();
        const auto found = std::ranges::find(counts, alignment, [](const auto& count) { return count.first; });
        if (found != counts.end())
            ++found->second;
        else
            counts.Add({alignment, 1});
    }
    // Adds up the groups of two or more: alignments A, A, B, C, C, C give 2 + 3 = 5.
    std::int32_t shared = 0;
    for (const auto& [alignment, count] : counts)
        shared += count >= 2 ? count : 0;
    return shared;
}

}
