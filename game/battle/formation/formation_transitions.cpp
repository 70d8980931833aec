/*
 * Takes the party from one area to the next: prepares the slots for the new area and runs the
 * heroes off and on the screen. SetNewArea() applies the rules in a fixed order, forced heroes
 * before escorts. Transition() runs either the overrides of its direction or the heroes' own
 * staggered run, and both paths end in TransitionDone(). The flag inAreaTransition is set when the
 * party runs off and stays set until it has run on again or the change is interrupted.
 */
#include "base/log.h"
#include "base/text.h"
#include "engine/core/util/utils_random.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area_level.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/heroes/animation_sequences_def.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/hud/ui_controller.h"
#include "game/rules/byarea/escort_info.h"
#include "game/rules/byarea/forced_slots.h"
#include "game/rules/game_rules.h"
#include "game/user/features/user_hero_handler.h"
#include "game/user/party/user_instance_hero_handler.h"
#include "game/user/party/user_instance_objective_handler.h"
#include "game/user/party/user_instance_stat_handler.h"
#include "game/visuals/characters/formation_character.h"

namespace game
{

namespace
{

constexpr float staggerVariance = 0.4f; // seconds

}

// --- The slots of a new area

void Formation::SetNewArea(AreaLevel& area)
{
    allWiped = false;
    wipeAllGraphics.Clear(); // the party may leave before their end
    const GameRules* rules = controller.CurrentRules();
    if (!rules)
        return;
    // ForceUseHeroesInfo may be null, whereas Escorts and SlotOffsets must exist. Forced heroes go
    // first, so that an escort on the same slot displaces the hero instead of being overwritten.
    if (rules->ForceUseHeroesInfo && rules->ForceUseHeroesInfo->SetNewAreaAndCheckForChange(area.Level()))
        ForceHeroes();
    if (rules->Escorts->SetNewAreaAndCheckForChange(area.Level()))
        PlaceEscorts(area.Level());
    if (rules->SlotOffsets->SetNewAreaAndCheckForChange(ActiveCampaign().CurrentAreaID()))
        UpdateSlotPositions();
    for (FormationSlot* slot : slots)
        slot->UpdateOverwhelmedDebuff();
}

// Heroes that the rules want on certain slots.
void Formation::ForceHeroes()
{
    const ForcedSlots* forced = controller.CurrentRules()->ForceUseHeroesInfo->CurrentChange();
    if (!forced)
        return;
    QuellaneGameInstance& party = controller.GameInstance();
    for (const auto& [heroID, slotID] : forced->Forced) {
        Hero* hero = ActiveCampaign().HeroHandler().GetHeroByID(heroID);
        if (!hero || slotID < 0 || slotID >= static_cast<std::int32_t>(slots.size())) {
            base::Log::Warning(base::Concat("Hero ", heroID, " can't be forced on slot ", slotID));
            continue;
        }
        FormationSlot& target = *slots[static_cast<std::size_t>(slotID)];
        // The slot counts only if the hero is in this party; a slot of another party's formation
        // must not be swapped with one of this formation.
        FormationSlot* current = hero->ActiveGameInstanceId == party.GameInstanceId() ? hero->Slot() : nullptr;
        if (hero->ActiveGameInstanceId > 0 && hero->ActiveGameInstanceId != party.GameInstanceId()) {
            if (hero->Controller())
                hero->Remove(false);
            hero->SetGameInstance(party, false);
            hero->InitActive(false, false);
        }
        if (&target == current)
            continue;
        if (current)
            target.SwapIn(*current);
        else
            target.Init(hero);
    }
}

// Escorts of the last area leave, those of the new one take their slots. Whoever stood there may take a freed one.
void Formation::PlaceEscorts(std::int32_t level)
{
    // Slots that lose their escort and don't get a new one; at the end they are offered to
    // displaced heroes.
    Set<FormationSlot*> freed;
    for (FormationSlot* slot : slots) {
        // The Ref keeps the escort alive after Init(nullptr) empties the slot, as Remove() is
        // still to be called.
        const Ref<Hero> escort = slot->GetHero();
        if (!escort || !escort->IsEscort())
            continue;
        freed.Add(slot);
        slot->SetLocked(false);
        slot->Targetable = true;
        slot->Init(nullptr);
        escort->Remove(true);
    }

    std::vector<Hero*> displaced;
    EscortInfo* info = controller.CurrentRules()->Escorts->CurrentChange();
    if (info) {
        info->UpdateEscortSlots(ActiveCampaign());
        std::vector<std::int32_t> seeded;
        for (SlotEscort& escort : info->Escorts) {
            // The result is stored in SlotID at once, because TargetSlot() reads the SlotID of the
            // escorts to see which slots are taken. A place out of range leaves the escort out.
            const std::int32_t place = escort.SlotID = PlaceOf(escort, level, seeded);
            if (place < 0 || place >= static_cast<std::int32_t>(slots.size()))
                continue;
            const Ref<Hero> hero = MakeEscort(escort);
            FormationSlot& slot = *slots[static_cast<std::size_t>(place)];
            // Notes the hero before Init() replaces them. An escort standing here was placed
            // earlier in this loop, as two may share a slot, and isn't given a new place.
            if (Hero* standing = slot.GetHero();
                standing && !standing->IsEscort() && std::ranges::find(displaced, standing) == displaced.end())
                displaced.push_back(standing);
            freed.Remove(&slot);
            slot.Init(hero);
            slot.SetLocked(true);
            slot.Sort = escort.Sort;
            slot.HeroGraphic().RandomFrameOnIdle = escort.RandomFrameOnIdle;
            slot.HeroGraphic().SetScale(escort.Scale);
            slot.SetHeroGraphicOffset({static_cast<float>(escort.OffsetX), static_cast<float>(escort.OffsetY)});
        }
        // Saved after the loop, because EscortMoves() compares the level with the old value;
        // saving earlier would keep the escorts from moving. The value doesn't fall: with 12
        // saved, a return to level 7 keeps 12.
        if (std::ranges::any_of(info->Escorts, [](const SlotEscort& escort) {
                return escort.ChangeAt.value_or(0) > 0 && !escort.Seed && !escort.Target.IsEmpty();
            }))
            SaveEscortValue(
                "highest_area_reached", std::max(level, GetEscortValue("highest_area_reached").value_or(level)));
    }

    auto next = displaced.begin();
    // Pairs one freed slot with one displaced hero. A hero who can't stand on the slot offered
    // isn't offered another, and heroes beyond the number of freed slots get none.
    for (FormationSlot* slot : freed) {
        if (next == displaced.end())
            break;
        if (controller.GameInstance().HeroHandler().SlotCanPutHero(*slot, *next))
            slot->Init(*next);
        ++next;
    }
}

// Builds a definition just for this escort, so the shared definitions of heroes stay as they are.
// The look comes from Graphic if set, else from the hero with HeroID, else the graphic stays -1.
Ref<Hero> Formation::MakeEscort(const SlotEscort& escort) const
{
    const auto heroDef = New<HeroDef>();
    heroDef->Graphic = -1;
    if (escort.Graphic) {
        heroDef->Graphic = *escort.Graphic;
        heroDef->Tags.Add("animal"_sym);
    } else if (const HeroDef* look
        = escort.HeroID ? OstvarsGameDataSet::Instance().GetHeroDefByID(*escort.HeroID) : nullptr) {
        heroDef->Graphic = look->Graphic;
        AnimationSequencesDef::CopyFromTo(look->AnimationFrames, heroDef->AnimationFrames);
        if (escort.InheritHeroTags)
            heroDef->Tags = look->Tags;
    }
    // Added after the look was taken over, since copying the hero's tags replaces the whole set.
    if (!escort.Tag.IsEmpty())
        heroDef->Tags.Add(escort.Tag);
    heroDef->SetNameOverride(escort.Name);
    // Read after the copied frames, so that the escort's own sequences come on top of them.
    heroDef->AnimationFrames.ReadData(escort.Sequences);
    heroDef->Tags.Add("escort"_sym);

    std::vector<EffectDef*> effects;
    for (const Ref<EffectDef>& effect : escort.EscortEffects)
        effects.push_back(effect);
    const auto hero = New<Hero>(*heroDef);
    hero->InitEscort(escort.HP, std::move(effects), escort.AttackID.value_or(0));
    hero->SetGameInstance(controller.GameInstance(), true);
    hero->InitActive(true, true);
    return hero;
}

// Knows three cases: a fixed SlotID, a seeded place that can be worked out again at will, and a
// target that is looked up when the party enters a new block of levels. The last case fires an
// event and saves the place, so call this once per escort and area.
std::int32_t Formation::PlaceOf(const SlotEscort& escort, std::int32_t level, std::vector<std::int32_t>& seeded) const
{
    if (!escort.ChangeAt)
        return escort.SlotID;
    if (escort.Seed) {
        std::int32_t offset = 1;
        std::int32_t place = SeededSlot(escort, level, offset);
        // With more escorts than slots some must share.
        while (std::ranges::find(seeded, place) != seeded.end() && seeded.size() < slots.size() && offset < 1000)
            place = SeededSlot(escort, level, ++offset);
        seeded.push_back(place);
        return place;
    }
    if (escort.Target.IsEmpty() || slots.empty() || !EscortMoves(*escort.ChangeAt, level))
        return escort.SlotID;
    std::int32_t place = TargetSlot(escort.Target, escort.SlotID, escort.IgnoreSeat);
    // TargetSlot() gives -1 if it finds nothing; the first slot is used then.
    if (place < 0 || place >= static_cast<std::int32_t>(slots.size()))
        place = 0;
    if (Hero* replaced = slots[static_cast<std::size_t>(place)]->GetHero())
        ActiveCampaign().EventDispatcher().FireHeroReplacedByEscort(*replaced);
    SaveEscortValue(escort.Name, place);
    return place;
}

// The slot is the same for all levels of a block of ChangeAt, and another one for each party.
std::int32_t Formation::SeededSlot(const SlotEscort& escort, std::int32_t level, std::int32_t offset) const
{
    // A ChangeAt of 5 puts levels 5 to 9 in block 1 and level 10 in block 2. A ChangeAt of 0 would
    // divide by zero, so it stands for a single block.
    const std::int32_t block = *escort.ChangeAt == 0 ? 0 : level / *escort.ChangeAt;
    const std::int32_t partySeed = controller.GameInstance().StatHandler().StaticRandomSeed;
    // Mixes in two steps: block, offset and party seed give one number, and that one with the
    // escort's Seed gives the place. The same input yields the same slot, so nothing needs saving.
    const std::int32_t ofBlock = engine::Utils::GetSeededNthRandom(block, offset + partySeed);
    const std::int32_t place = engine::Utils::GetSeededNthRandom(ofBlock, *escort.Seed);
    return slots.empty() ? place : place % static_cast<std::int32_t>(slots.size());
}

// Needs a current escort change, as it reads the list without a check; PlaceEscorts() has made
// sure of that before. Returns -1 if no slot is possible.
std::int32_t Formation::TargetSlot(Symbol target, std::int32_t current, std::int32_t ignoreSeat) const
{
    const std::vector<SlotEscort>& escorts = controller.CurrentRules()->Escorts->CurrentChange()->Escorts;
    std::vector<std::int32_t> possible; // no escort takes the place of another
    for (std::int32_t slot = 0; slot + 1 < static_cast<std::int32_t>(slots.size()); ++slot)
        if (slot != current && std::ranges::find(escorts, slot, &SlotEscort::SlotID) == escorts.end())
            possible.push_back(slot);
    if (target == "most_crowded_bench"_sym) {
        std::int32_t best = -1, most = 0;
        for (const FormationSlot* slot : slots) {
            const Hero* hero = slot->GetHero();
            if (!hero)
                continue;
            const std::int32_t seat = hero->Def().SeatID;
            if (seat == ignoreSeat) {
                std::erase(possible, slot->SlotID());
                continue;
            }
            UserInstanceHeroHandler& handler = controller.GameInstance().HeroHandler();
            // Counts the owned heroes of the same seat who could join the formation, not just
            // those standing in it.
            const auto crowd = static_cast<std::int32_t>(
                std::ranges::count_if(ActiveCampaign().HeroHandler().Heroes(), [&](Hero* other) {
                    return other->Owned && other->Def().SeatID == seat && handler.HeroCanPutInFormation(other, false);
                }));
            // A tie keeps the earlier slot: counts of 3, 5 and 5 choose the second slot.
            if (crowd > most) {
                best = slot->SlotID();
                most = crowd;
            }
        }
        if (best >= 0)
            return best;
    }
    return possible.empty() ? -1 : engine::Utils::GetRandomElement(possible);
}

// Whether the party enters a new block of `changeAt` levels for the first time.
bool Formation::EscortMoves(std::int32_t changeAt, std::int32_t level) const
{
    if (changeAt < 1)
        return false;
    // With nothing saved, before equals level and the escort stays. With changeAt 5 and 5 saved,
    // level 6 gives 5 / 5 = 1 against 4 / 5 = 0 and it moves; with 6 saved, level 7 gives 1
    // against 1 and it stays.
    const std::int32_t before = GetEscortValue("highest_area_reached").value_or(level);
    return (level - 1) / changeAt > (before - 1) / changeAt;
}

std::optional<std::int32_t> Formation::GetEscortValue(std::string_view name) const
{
    const Json& saved = controller.GameInstance().ObjectiveHandler().AdventureSpecificData();
    return saved["dict_str_int"_sym][name].As<std::int32_t>();
}

void Formation::SaveEscortValue(std::string_view name, std::int32_t value) const
{
    Json& data = controller.GameInstance().ObjectiveHandler().AdventureSpecificData();
    Json saved = data["dict_str_int"_sym];
    // Starts afresh if the entry isn't a dictionary. A missing entry is normal, so the error is
    // logged only for one that exists.
    if (!saved.AsDictionary()) {
        if (data.Has("dict_str_int"_sym))
            base::Log::Error("The saved places of escorts can't be read");
        saved = Json();
    }
    saved.Set(name, value);
    data.Set("dict_str_int"_sym, std::move(saved));
    controller.GameInstance().IsDirty = true;
}

// Takes the first slot that is open and passes the check for dropping a dragged hero. If there is
// none, the hero isn't placed, and nothing reports it.
void Formation::PlaceInAvailableSlot(Hero& hero)
{
    for (FormationSlot* const slot : GameController().GameInstance().HeroHandler().SlotsForNewHeroes())
        if (slot->Open() && IsEndDragAllowed(*slot, hero)) {
            slot->Init(&hero);
            return;
        }
}

// An index out of range does nothing, while a slot that isn't open or allowed falls back to the
// first suitable one.
void Formation::PlaceInSlotByIndex(Hero& hero, std::int32_t index)
{
    if (index < 0 || index >= static_cast<std::int32_t>(slots.size()))
        return;
    FormationSlot& slot = *slots[static_cast<std::size_t>(index)];
    if (slot.Open() && IsEndDragAllowed(slot, hero))
        slot.Init(&hero);
    else
        PlaceInAvailableSlot(hero);
}

void Formation::RestoreHeroHealth(bool areaTransitionHeal)
{
    for (FormationSlot* slot : slots)
        if (slot->HasHero())
            slot->RestoreHeroHealth(areaTransitionHeal);
}

// --- What plays instead of the heroes' run

void Formation::AddTransitionOverride(TransitionDirection direction, TransitionOverride instead)
{
    transitionOverrides[static_cast<std::size_t>(direction)].push_back(std::move(instead));
}

void Formation::RemoveTransitionOverride(TransitionDirection direction, const TransitionOverride& instead)
{
    RemoveFirst(transitionOverrides[static_cast<std::size_t>(direction)], instead);
}

void Formation::ClearTransitionOverrides(TransitionDirection direction)
{
    transitionOverrides[static_cast<std::size_t>(direction)].clear();
}

void Formation::AddStaticTransitionOverride(StaticTransitionType type, TransitionOverride instead)
{
    staticTransitionOverrides[static_cast<std::size_t>(type)].push_back(std::move(instead));
}

void Formation::RemoveStaticTransitionOverride(StaticTransitionType type, const TransitionOverride& instead)
{
    RemoveFirst(staticTransitionOverrides[static_cast<std::size_t>(type)], instead);
}

void Formation::ClearStaticTransitionOverride(StaticTransitionType type)
{
    staticTransitionOverrides[static_cast<std::size_t>(type)].clear();
}

void Formation::RemoveFirst(std::vector<TransitionOverride>& from, const TransitionOverride& instead)
{
    const auto found = std::ranges::find(from, instead);
    if (found != from.end())
        from.erase(found);
}

// Skips overrides whose owner is gone: they would never finish.
void Formation::RunOverrides(const std::vector<TransitionOverride>& overrides, Callback<void()> done)
{
    // Works on a copy, as an override may remove itself from the list while it runs.
    std::vector<TransitionOverride> running = overrides;
    std::erase_if(running, &TransitionOverride::IsReceiverGone);
    overridesWaiter.Init(std::move(done));
    // All are counted before the first one starts, so one that finishes at once can't end the wait
    // early.
    overridesWaiter.WaitMany(static_cast<std::int32_t>(running.size()));
    for (const TransitionOverride& one : running)
        one(Bind<&engine::CountWaiter::WaitDone>(&overridesWaiter));
    if (running.empty())
        overridesWaiter.Go();
}

// Uses the same overridesWaiter as Transition(), so the two must not wait at the same time.
void Formation::DoStaticTransitionOverrides(StaticTransitionType type, Callback<void()> done)
{
    RunOverrides(staticTransitionOverrides[static_cast<std::size_t>(type)], std::move(done));
}

// --- The run

void Formation::Transition(TransitionDirection direction, Callback<void()> done)
{
    // Stored for later: the delayed runs of the slots and TransitionDone() read the direction.
    transitionDirection = direction;
    transitionComplete = std::move(done);
    if (direction == TransitionDirection::OffToLeft || direction == TransitionDirection::OffToRight) {
        inAreaTransition = true;
        AreaTransitionStart();
    }
    const std::vector<TransitionOverride>& overrides = transitionOverrides[static_cast<std::size_t>(direction)];
    if (overrides.empty())
        TransitionSlots(Bind<&Formation::TransitionDone>(this));
    else
        RunOverrides(overrides, Bind<&Formation::TransitionDone>(this));
}

void Formation::TransitionSlots(Callback<void()> done)
{
    slotsWaiter.Init(std::move(done));
    for (FormationSlot* slot : slots) {
        if (slot->HasHero() && std::ranges::find(SkipTransitionHeroes, slot->GetHero()) != SkipTransitionHeroes.end())
            continue;
        if (slot->Open())
            slot->HideHero();
        slotsWaiter.Wait();
        StaggerHero(*slot);
    }
    slotsWaiter.Go();
}

// Starts the run after a random part of staggerVariance, so that the heroes don't move in step: a
// RandomFloat() of 0.5 waits 0.2 seconds. The timer is kept in transitionTimers so that
// InterruptAreaTransition() can stop it.
void Formation::StaggerHero(FormationSlot& slot)
{
    transitionTimers.push_back(
        New<engine::SimpleTimer>(staggerVariance * engine::Utils::RandomFloat(), Bind(this, [this, &slot] {
            slot.ShowHero();
            slot.RunHero(transitionDirection, Bind(this, [this, &slot] {
                slot.ShowHero();
                slotsWaiter.WaitDone();
            }));
        })));
}

void Formation::TransitionDone()
{
    transitionTimers.clear();
    // Running off leaves the flag set; the area change is over once the party has run on.
    if (transitionDirection == TransitionDirection::OnFromLeft
        || transitionDirection == TransitionDirection::OnFromRight) {
        inAreaTransition = false;
        AreaTransitionDone();
    }
    // A copy, because the callback may start the next Transition(), which replaces the member.
    const Callback<void()> done = transitionComplete;
    done();
}

void Formation::AreaTransitionStart()
{
    PointAt(nullptr);
    if (UIController* hud
        = controller.GameInstance().IsActiveInstance() ? controller.GameScreen().GetUIController() : nullptr)
        hud->HidePopUpsOfFormation();
    for (FormationSlot* slot : slots)
        slot->StartingAreaTransition();
}

void Formation::AreaTransitionDone()
{
    for (FormationSlot* slot : slots)
        slot->AreaTransitionDone();
}

// Ends a change half way: the heroes are shown again, since they may be hidden, and pending timers
// and waiters are dropped. It doesn't call transitionComplete itself, so the caller has to carry
// on from here.
void Formation::InterruptAreaTransition()
{
    if (!inAreaTransition)
        return;
    for (FormationSlot* slot : slots)
        slot->ShowHero();
    inAreaTransition = false;
    AreaTransitionDone();
    for (const Ref<engine::SimpleTimer>& timer : std::exchange(transitionTimers, {}))
        timer->Stop();
    slotsWaiter.Clear();
    overridesWaiter.Clear();
}

// Between running off and running on, the heroes are hidden unless MidTransitionOverride takes
// over. Outside an area change nothing happens.
void Formation::MidTransition()
{
    if (!inAreaTransition)
        return;
    if (MidTransitionOverride) {
        MidTransitionOverride();
        return;
    }
    for (FormationSlot* slot : slots)
        slot->HideHero();
}

void Formation::AreaActivated()
{
    for (FormationSlot* slot : slots)
        slot->AreaActivated();
}

void Formation::ResumedWalking()
{
    for (FormationSlot* slot : slots)
        slot->SetNormalGraphicState(true);
}

}
