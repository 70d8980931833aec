/*
 * Counts battle events as stacks on single heroes or monsters and turns the count into an effect.
 * ApplyEffects subscribes to the event that stacks, and to monster deactivation and hero slot
 * changes. The handlers choose who gains stacks and go through AddStacks, which updates either the
 * real effect or a description that stands in for it. Counts and effects live in owners, the
 * graphics shown on slots in overlays. An entry ends by timeout, by its monster's deactivation or
 * by Clear.
 */
#include "game/rules/active/stacking_active_effect.h"

#include "base/log.h"
#include "base/text.h"
#include "engine/core/util/utils_random.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/overlay.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/battle/monster_def.h"
#include "game/defs/effects/effect_def.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key_handler.h"

namespace game
{

StackingActiveEffect::StackingActiveEffect(const Json& details)
    : details(details),
      whenFull(SafeRead::GetSymbol(details, "mode"_sym) == "when_full"_sym),
      multiplicative(SafeRead::GetSymbol(details, "stack_type"_sym) == "multiplicative"_sym),
      name(SafeRead::GetString(details, "name"_sym)),
      maxStacks(SafeRead::Int(details, "max"_sym)),
      stackAmount(SafeRead::IntRangeNoTag(details, "stack_amount"_sym, 1)),
      clearOnAreaChange(SafeRead::Bool(details, "clear_on_area_change"_sym, true)),
      target(SafeRead::GetString(details, "target"_sym, "random")),
      amount(SafeRead::Double(details, "amount"_sym)),
      effectDef(EffectDef::GetEffectDefFromJSONObject(details["effect"_sym]))
{
    if (!effectDef) {
        base::Log::Warning(base::Concat("The stacking effect \"", name, "\" has no effect and is left out"));
        return;
    }
    // Any other event name, or none, leaves the default, MonsterKilled.
    const Symbol event = SafeRead::GetSymbol(details, "event"_sym);
    if (event == "monster_attacked"_sym)
        stackEvent = StackEvent::MonsterAttacked;
    else if (event == "monster_attack_ended"_sym)
        stackEvent = StackEvent::MonsterAttackEnded;
    if (details.Has("timeout"_sym))
        timeout = SafeRead::Float(details, "timeout"_sym);

    // Shown while stacks still gather in the when_full mode. It borrows the graphic of the real
    // effect, which later takes its place.
    descriptionDef
        = EffectDef::GetEffectDefFromString(base::Concat("do_nothing_stacking_description,0,", maxStacks, ",", name));
    descriptionDef->IsFormationAbility = true;
    descriptionDef->Properties.Set("effect_name"_sym, name);
    descriptionDef->Name = name;
    descriptionDef->GraphicId = effectDef->GraphicId;

    if (details.Has("overlay_graphic_id"_sym)) {
        overlayDef.emplace();
        overlayDef->GraphicID = SafeRead::Int(details, "overlay_graphic_id"_sym);
        overlayDef->OffsetX = SafeRead::Double(details, "overlay_x"_sym);
        overlayDef->OffsetY = SafeRead::Double(details, "overlay_y"_sym);
    }
    if (details.Has("overlay_stack_sequences"_sym))
        overlayStackSequences = SafeRead::ListInt(details, "overlay_stack_sequences"_sym);
}

void StackingActiveEffect::ApplyEffects(OstvarsGameController& to)
{
    // Nothing is subscribed without an effect, so the handlers can use effectDef and
    // descriptionDef unchecked.
    if (!effectDef)
        return;
    controller = &to;
    ActiveCampaignEventDispatcher& events = to.ActiveCampaign().EventDispatcher();
    switch (stackEvent) {
    case StackEvent::MonsterKilled:
        listen(events.MonsterKilledPreDeactivate, Bind<&StackingActiveEffect::MonsterKilled>(this));
        break;
    case StackEvent::MonsterAttacked:
        listen(events.MonsterDamaged, Bind<&StackingActiveEffect::MonsterDamaged>(this));
        break;
    case StackEvent::MonsterAttackEnded:
        listen(events.MonsterAttackEnded, Bind<&StackingActiveEffect::MonsterAttackEnded>(this));
        break;
    }
    listen(events.MonsterDeactivated, Bind<&StackingActiveEffect::MonsterDied>(this));
    listen(events.HeroSlotChanged, Bind<&StackingActiveEffect::HeroSlotChanged>(this));
}

void StackingActiveEffect::RemoveEffects()
{
    Clear();
    listen.Clear();
}

void StackingActiveEffect::HandleAreaChanged(std::int32_t)
{
    // With a timeout the stacks outlast the area, and the timer of their effect ends them instead.
    if (clearOnAreaChange && !timeout)
        Clear();
}

// --- What counts

bool StackingActiveEffect::Counts(const Monster& monster) const
{
    // A rule that names no monsters counts all of them; with both keys a match in either is
    // enough.
    const bool one = details.Has("monster_id"_sym), several = details.Has("monster_ids"_sym);
    if (!one && !several)
        return true;
    if (one && SafeRead::Int(details, "monster_id"_sym) == monster.Def().ID)
        return true;
    return several && SafeRead::Lists(details, "monster_ids"_sym, monster.Def().ID);
}

void StackingActiveEffect::MonsterKilled(ActiveCampaignData&, Monster& monster, const LastHitInfo& blow)
{
    if (!Counts(monster))
        return;
    if (target == "random")
        FireRandom();
    else if (target == "killer" && blow.Hero)
        Fire(*blow.Hero);
}

void StackingActiveEffect::MonsterDamaged(ActiveCampaignData&, Monster& monster)
{
    AddStacks(monster, monster);
}

void StackingActiveEffect::MonsterAttackEnded(ActiveCampaignData&, Monster& attacker)
{
    if (!Counts(attacker))
        return;
    // "monster_id,2001" gives the words "monster_id" and "2001". The words are views into target,
    // which lives as long as the rule. If the second one doesn't convert to a number, nothing
    // fires.
    const std::vector<std::string_view> words = base::Split(target, ",");
    if (target == "random")
        FireRandom();
    else if (target == "boss")
        FireActiveMonsters([](const Monster& monster) { return monster.Def().Boss; });
    else if (words.size() >= 2 && words[0] == "monster_id")
        if (const auto id = Json(words[1]).As<std::int32_t>())
            FireActiveMonsters([id](const Monster& monster) { return monster.Def().ID == *id; });
}

void StackingActiveEffect::MonsterDied(ActiveCampaignData&, Monster& monster)
{
    // The reference taken here keeps the stacks alive after Remove, so End can still unapply their
    // effects. The entry is gone by then, and whatever the unapplying sets off no longer finds it.
    const Weak<base::Object> key = &monster;
    const Ref<Stacks> ended = owners.Get(key);
    if (owners.Remove(key))
        End(*ended);
}

// --- Stacks

void StackingActiveEffect::FireRandom()
{
    std::vector<Hero*> heroes;
    for (const FormationSlot* const slot : controller->GetFormation().Slots())
        if (Hero* const hero = slot->GetHero(); hero && hero->Type() == HeroType::Hero) {
            // A hero without an entry has no stacks yet and may be chosen. Full ones are passed
            // over, so the event is lost once every hero is full.
            const Ref<Stacks> stacks = owners.Get(Weak<base::Object>(hero));
            if (!stacks || stacks->Count < maxStacks)
                heroes.push_back(hero);
        }
    // Scales a random number below 1 to an index: with 3 heroes, 0.7 gives 2.1 and so the last
    // one, index 2.
    if (!heroes.empty())
        Fire(*heroes[static_cast<std::size_t>(engine::Utils::RandomDouble() * static_cast<double>(heroes.size()))]);
}

void StackingActiveEffect::FireActiveMonsters(const std::function<bool(const Monster&)>& which)
{
    const ActiveMonstersLoop loop(controller->GetArea());
    for (Monster* const monster : controller->GetArea().ActiveMonsters())
        if (which(*monster))
            AddStacks(*monster, *monster);
}

void StackingActiveEffect::Fire(Hero& hero)
{
    AddStacks(hero, hero);
    // The stacks count for a benched hero too, but it has no place for an overlay; HeroSlotChanged
    // adds one when the hero gets a slot.
    if (!overlayDef || hero.Benched())
        return;
    if (!overlays.Contains(Weak<Hero>(&hero)))
        AddOverlay(hero);
    UpdateOverlay(hero);
}

void StackingActiveEffect::AddStacks(base::Object& object, IEffectOwner& owner)
{
    Ref<Stacks>& kept = owners[Weak<base::Object>(&object)];
    if (!kept)
        kept = New<Stacks>();
    const Ref<Stacks> stacks = kept; // what the effect causes may add more, and so move or end the kept ones
    const auto [least, most] = stackAmount;
    // The + 1 lets the upper bound come up as well: for 2 to 4 stacks, 0.5 * 3 = 1.5 is floored to
    // 1 and adds 3. The count may pass maxStacks; GetAmount caps it.
    stacks->Count += least + static_cast<std::int32_t>(std::floor(engine::Utils::RandomDouble() * (most - least + 1)));
    if (!whenFull || stacks->Count >= maxStacks)
        UpdateStacked(*stacks, owner);
    else
        UpdateDescription(*stacks, owner);
}

void StackingActiveEffect::UpdateStacked(Stacks& stacks, IEffectOwner& owner)
{
    const Quad value = GetAmount(stacks.Count);
    // A running effect just gets the new amount. Its time is set once, on creation, so later
    // stacks don't set it again.
    if (stacks.Stacked) {
        stacks.Stacked->BaseEffectKey().SetEffectAmount(value);
    } else {
        stacks.Stacked = New<Effect>(controller, this, effectDef, &owner);
        stacks.Stacked->OverrideOwnerName(name);
        stacks.Stacked->BaseEffectKey().SetEffectAmount(value);
        // Set up before the effect is applied. EffectTimedOut then drops the entry from owners,
        // and the next event starts again from zero stacks.
        if (timeout) {
            stacks.Stacked->SetEffectTime(*timeout);
            stacks.Stacked->OnUnapplied.Add(Bind<&StackingActiveEffect::EffectTimedOut>(this));
            stacks.Stacked->RemoveOnFinish();
        }
        stacks.Stacked->CheckRequirementsAndApply();
    }
    if (const Ref<Effect> description = std::exchange(stacks.Description, nullptr))
        description->UnApplyDestroy();
}

void StackingActiveEffect::UpdateDescription(Stacks& stacks, IEffectOwner& owner)
{
    if (!stacks.Description) {
        stacks.Description = New<Effect>(controller, this, descriptionDef, &owner);
        stacks.Description->OverrideOwnerName(name);
        // Has to come before the stack count is written into the key below, as all owners share
        // the one descriptionDef.
        stacks.Description->BaseEffectKey().EnsureCopiedEffectData();
        stacks.Description->CheckRequirementsAndApply();
    }
    stacks.Description->BaseEffectKey().SetKeyValue("stacks"_sym, stacks.Count);
    stacks.Description->CustomDescriptionData().Set("stacks"_sym, stacks.Count);
    stacks.Description->FireDescriptionUpdated();
}

// Turns a count into the strength of the effect. With amount 10 and 3 stacks, the additive kind
// gives 30 and the multiplicative one (1.1^3 - 1) * 100 = 33.1. Stacks over the maximum add
// nothing: 7 of at most 5 count as 5. In the when_full mode the result is the whole amount or 0.
double StackingActiveEffect::GetAmount(std::int32_t stacks) const
{
    if (whenFull)
        return stacks >= maxStacks ? amount : 0;
    const std::int32_t counted = std::min(stacks, maxStacks);
    if (!multiplicative)
        return amount * counted;
    return (std::pow(static_cast<float>(1 + amount / 100), static_cast<float>(counted)) - 1) * 100;
}

void StackingActiveEffect::EffectTimedOut(Effect& effect)
{
    effect.OnUnapplied.Remove(Bind<&StackingActiveEffect::EffectTimedOut>(this));
    for (const auto& [object, stacks] : owners)
        if (stacks->Stacked == &effect) {
            // Copied because the loop's key belongs to the entry that Remove deletes. The loop
            // can't go on after that either, hence the return. End isn't needed, as the effect is
            // already finishing by itself.
            const Weak<base::Object> owner = object;
            owners.Remove(owner);
            // Monsters can own stacks too, but overlays are kept for heroes alone.
            if (Hero* const hero = dynamic_cast<Hero*>(owner.Get()))
                RemoveOverlay(*hero);
            return;
        }
}

void StackingActiveEffect::End(Stacks& stacks)
{
    if (stacks.Stacked) {
        // Unsubscribed first, or the unapplying below would be taken for a timeout and search
        // owners again.
        stacks.Stacked->OnUnapplied.Remove(Bind<&StackingActiveEffect::EffectTimedOut>(this));
        stacks.Stacked->UnApplyDestroy();
    }
    if (stacks.Description)
        stacks.Description->UnApplyDestroy();
}

void StackingActiveEffect::Clear()
{
    // Both dictionaries are emptied before their old contents are walked, so handlers that run
    // during the unapplying can't change what the loop is reading.
    for (const auto& [object, stacks] : std::exchange(owners, {}))
        End(*stacks);
    for (const auto& [hero, shown] : std::exchange(overlays, {}))
        shown.Slot->RemoveOverlay(*overlayDef);
}

// --- Overlays of heroes

void StackingActiveEffect::HeroSlotChanged(ActiveCampaignData&, Hero& hero)
{
    const ShownOverlay* const shown = overlays.Find(Weak<Hero>(&hero));
    // A hero that leaves the formation loses its overlay but keeps its stacks, so the overlay can
    // return with it.
    if (!hero.Slot())
        return RemoveOverlay(hero);
    // A shown overlay needs work only if the hero is now on another slot; without one, the hero
    // must own stacks to get it.
    if (!overlayDef || (shown ? shown->Slot == hero.Slot() : !owners.Contains(Weak<base::Object>(&hero))))
        return;
    // Takes the overlay off the slot it was added to, which is the old one. The entry that shown
    // points to is gone afterwards.
    RemoveOverlay(hero);
    AddOverlay(hero);
    UpdateOverlay(hero);
}

void StackingActiveEffect::AddOverlay(Hero& hero)
{
    // The overlay belongs to the slot, not the hero, so the slot is stored with it: the hero may
    // stand elsewhere when it has to be removed.
    overlays[Weak<Hero>(&hero)] = {hero.Slot(), &hero.Slot()->AddOverlay(*overlayDef)};
}

void StackingActiveEffect::RemoveOverlay(Hero& hero)
{
    // Copied before the entry is removed, since the slot is needed after that.
    const ShownOverlay shown = overlays.Get(Weak<Hero>(&hero));
    if (overlays.Remove(Weak<Hero>(&hero)))
        shown.Slot->RemoveOverlay(*overlayDef);
}

void StackingActiveEffect::UpdateOverlay(Hero& hero)
{
    const ShownOverlay* const shown = overlays.Find(Weak<Hero>(&hero));
    const Ref<Stacks> stacks = owners.Get(Weak<base::Object>(&hero));
    if (!shown || !stacks || stacks->Count <= 0)
        return;
    engine::Drawable& graphic = shown->Shown->Graphic();
    const std::int32_t sequence = GetOverlaySequence(stacks->Count);
    // Leaves a running animation alone when new stacks don't reach the next sequence.
    if (sequence == graphic.GetSequence())
        return;
    graphic.SetSequence(sequence);
    graphic.gotoAndPlay(0);
}

std::int32_t StackingActiveEffect::GetOverlaySequence(std::int32_t stacks) const
{
    if (!overlayStackSequences)
        return 0;
    // The index of the first threshold above the count is the sequence. With 3 and 6, 2 stacks
    // give 0, 3 give 1, and 6 or more give 2, the end of the list. The thresholds have to ascend.
    const auto next
        = std::ranges::find_if(*overlayStackSequences, [stacks](std::int32_t from) { return from > stacks; });
    return static_cast<std::int32_t>(next - overlayStackSequences->begin());
}

}
