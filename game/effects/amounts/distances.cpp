/*
 * Derives amounts and counts from the slots of the formation: steps between two slots, columns
 * apart, neighbours, positional abilities and the heroes among an effect's targets. The distance
 * functions share one lookup in the tables of the formation's definition and differ in the table
 * they use and in whether the last step counts. The neighbour functions share one walk over the
 * adjacent slots. A hero without a slot mostly leads to 0, whereas the functions that scale an
 * amount return it unchanged when there is nothing to scale by.
 */
#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/battle/formation_def.h"
#include "game/defs/battle/formation_slot_def.h"
#include "game/effects/amounts/amount_functions.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/core/effect.h"
#include "game/effects/generic/mirror_image_handler.h"
#include "game/effects/keys/effect_key.h"

// Amounts and counts that depend on where heroes stand.
namespace game::Amounts
{

namespace
{

// Selects the distance table: the formation's slot distances, or its direct distances.
enum class Steps { ToNeighbours, Straight };

// Between the effect's owner and the key's target.
Quad DistanceFromSource(const AmountQuestion& asked, std::int32_t offset, Steps steps)
{
    const FormationSlot* const target = asked.TargetSlot();
    const Hero* const owner = asked.EffectOwner();
    // The owner may be off the field, so the slot is checked as well as the hero. Everything after
    // this line relies on both slots.
    if (!asked.CampaignController() || !target || !owner || !owner->Slot())
        return 0;
    FormationDef* const formation = asked.CampaignController()->GetFormation().Def();
    if (!formation)
        return 0;
    FormationSlotDef& from = *owner->Slot()->SlotDef();
    const std::int32_t* const distance
        = (steps == Steps::Straight ? formation->GetSlotDirectDistances(from) : formation->GetSlotDistances(from))
              .Find(target->SlotDef());
    // A target that the table does not list gives 0. The limit keeps an offset of -1 from turning
    // a distance of 0 into a negative count.
    return distance ? std::max(0, *distance + offset) : 0;
}

template <class Visit>
void ForEachNeighbour(const FormationSlot& slot, const Visit& visit)
{
    const std::vector<FormationSlot*>& slots = slot.ParentFormation().Slots();
    // The adjacent indices come from the definition while the slots belong to the formation in
    // play, so an index outside it is passed over. Empty slots are skipped too, and visitors can
    // rely on a hero.
    for (const std::int32_t index : slot.SlotDef()->Adjacent)
        if (index >= 0 && static_cast<std::size_t>(index) < slots.size())
            if (Hero* const hero = slots[index]->GetHero())
                visit(*hero);
}

}

Quad CountDistanceFromSource(const AmountQuestion& asked)
{
    // The step onto the target itself is left out: a distance of 3 counts as 2, and a direct
    // neighbour counts as 0.
    return DistanceFromSource(asked, -1, Steps::ToNeighbours);
}

Quad CountRealDistanceFromSource(const AmountQuestion& asked)
{
    return DistanceFromSource(asked, 0, Steps::ToNeighbours);
}

Quad CountDirectDistanceFromSource(const AmountQuestion& asked)
{
    return DistanceFromSource(asked, -1, Steps::Straight);
}

Quad PerDistanceFromSource(const AmountQuestion& asked)
{
    // Checked separately because the count below is 0 both without a campaign controller and for a
    // neighbour; the first must give nothing, the second the full amount.
    if (!asked.CampaignController())
        return 0;
    const Quad distance = CountDistanceFromSource(asked);
    if (distance < 1 || !asked.Data().Has("increase_by_slot"_sym))
        return asked.Amount;
    // The growth is linear, not compounded: an amount of 100 with 10 per slot becomes 130 at a
    // counted distance of 3.
    return asked.Amount * (1 + SafeRead::Quad(asked.Data(), "increase_by_slot"_sym) * distance / 100);
}

Quad ReducePerDistanceFromSource(const AmountQuestion& asked)
{
    if (!asked.CampaignController())
        return 0;
    const Quad distance = CountDistanceFromSource(asked);
    if (distance < 1 || !asked.Data().Has("reduce_by_slot"_sym))
        return asked.Amount;
    // The loss compounds, so the amount shrinks with distance but is not used up by percentages
    // below 100: 100 with 10 per slot becomes 81 at a counted distance of 2.
    return asked.Amount
        * Quad::Pow(1 - SafeRead::Quad(asked.Data(), "reduce_by_slot"_sym) / 100, static_cast<double>(distance));
}

Quad CountColumnAway(const AmountQuestion& asked)
{
    const Hero* const target = asked.TargetHero();
    const Hero* const source = asked.SourceHero();
    if (!target || !source || !target->Slot() || !source->Slot())
        return 0;
    // Only columns matter here; heroes in the same column give 0 however far apart they stand, and
    // the direction makes no difference.
    return std::abs(source->Slot()->Column() - target->Slot()->Column());
}

Quad CountAdjacentValdruns(const AmountQuestion& asked)
{
    const Hero* const hero = asked.TargetHero();
    std::int32_t count = 0;
    // Escorts fill a slot but are left out of the count.
    if (hero && hero->Slot())
        ForEachNeighbour(*hero->Slot(), [&count](const Hero& other) { count += !other.IsEscort(); });
    return count;
}

Quad CountAdjacentValdrunsWithTag(const AmountQuestion& asked)
{
    const Hero* const hero = asked.TargetHero();
    std::int32_t count = 0;
    // The tag is read once for the whole walk. Escorts are not excluded here; the tag expression
    // alone decides.
    if (hero && hero->Slot())
        ForEachNeighbour(*hero->Slot(),
            [&count, tag = asked.Text("tag"_sym)](const Hero& other) { count += other.ParseTagExpression(tag); });
    return count;
}

// Each neighbour multiplies the bonus, and more so while mirror images act on him.
Quad PerAdjacentWithMirrorImageBonus(const AmountQuestion& asked)
{
    Hero* const source = asked.SourceHero();
    // Without a hero as source or a collection that is asked, the plain amount stands. A source
    // that merely has no slot gives 0 below.
    if (!asked.Owner || !source)
        return asked.Amount;
    if (!source->Slot())
        return 0;
    const Quad bonus = SafeRead::Quad(asked.Data(), "bonus"_sym) / 100;
    Quad product = 1;
    ForEachNeighbour(*source->Slot(), [&](const Hero& hero) {
        if (hero.IsEscort())
            return;
        // Each neighbour starts from the plain amount, and every effect of an image on him adds
        // the bonus before the factors are multiplied. With an amount of 10, a bonus of 5 and two
        // neighbours of whom one has a single image effect, 1.15 * 1.10 = 1.265 gives 26.5.
        Quad factor = 1 + asked.Amount / 100;
        for (const EffectKey* const key : source->EffectKeys().GetEffectsByKey(
                 "mirror_image"_sym, ParentMode::IncludeParents, source->ControllerQueryParams()))
            if (const auto* const images = key->GetActiveEffectKeyHandler<MirrorImageHandler>())
                factor += bonus * images->CountActiveEffectsOn(hero);
        product *= factor;
    });
    return (product - 1) * 100;
}

Quad CountActivePositionalFormationAbilities(const AmountQuestion& asked)
{
    const Hero* const hero = asked.TargetHero();
    if (!hero)
        return 0;
    const Json& data = asked.StackData();
    const bool withoutSelf = SafeRead::Bool(data, "exclude_self"_sym);
    const auto tag = data["tag"_sym].AsText();
    return std::ranges::count_if(hero->ActivePositionalFormationAbilities(), [&](const Effect* ability) {
        const Hero* const source = OstvarsObjects::GetThisAs<Hero>(ability->Source());
        // An ability whose source is not a hero counts regardless of both filters, as neither can
        // be applied to it. Otherwise the source must pass both, and a missing tag lets any hero
        // through.
        return !source || (!(withoutSelf && source == hero) && (!tag || source->ParseTagExpression(*tag)));
    });
}

Quad DistributeAmongstTargets(const AmountQuestion& asked)
{
    // Targets that are not heroes take no share: 100 for four heroes and a monster gives 25 each.
    // With no heroes the whole amount stays, which also avoids a division by zero.
    const auto heroes = asked.Key ? std::ranges::count_if(asked.Key->ParentEffect().GetAllTargets(),
                                        [](IEffectOwner* target) { return OstvarsObjects::IsThis<Hero>(target); })
                                  : 0;
    return heroes > 0 ? asked.Amount / heroes : asked.Amount;
}

// Steps from the hero to his duplicate.
Quad GetVelthornaInvokeDuplicityDist(const AmountQuestion& asked)
{
    constexpr std::int32_t invokeDuplicity = 13278;
    // Requiring a running controller here is what allows Controller() to be used unchecked further
    // down.
    const Hero* const hero = asked.RunningController() && asked.Key
        ? OstvarsObjects::GetThisAs<Hero>(asked.Key->ParentEffect().DefaultTarget())
        : nullptr;
    if (!hero || !hero->Slot())
        return 0;
    const std::vector<Effect*> effects = hero->GetEffectsForUpgradeId(invokeDuplicity);
    // If several effects belong to the upgrade, the slot of the first one is the goal.
    const FormationSlot* const goal = effects.empty() ? nullptr : effects.front()->GetOwnerFormationSlot();
    if (!goal || goal == hero->Slot())
        return 0;
    FormationDef* const formation = asked.Controller()->GetFormation().Def();
    return formation->GetSlotDistances(*hero->Slot()->SlotDef()).Get(goal->SlotDef());
}

}
