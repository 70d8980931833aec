/*
 * Keeps a party's slots and the heroes in them: it lays the slots out, decides who may attack,
 * finds the slot that the pointer means and counts what stands there. The slot objects belong to
 * slotCache and are used again for later formations; slots, slotsByColumn and byAttackOrder hold
 * plain pointers to them. Init sets up a definition and Clear takes it down. In a pass, Update
 * recounts the living, sorts the attack order, updates the slots in that order and then looks at
 * the pointer. Counts by affiliation, race and class are made on demand and kept until something
 * invalidates them.
 */
#include "game/battle/formation/formation.h"

#include "base/log.h"
#include "base/text.h"
#include "engine/core/util/utils_random.h"
#include "engine/display/drop_shadow_text.h"
#include "engine/display/mouse_updater.h"
#include "engine/display/node/drawable.h"
#include "engine/foundation/engine_settings.h"
#include "game/app/game_settings.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/formation/arrow_container.h"
#include "game/battle/formation/effect_indicator_arrow_generator.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/formation/formation_slot_arrow_generator.h"
#include "game/battle/formation/formation_target_inversion_handler.h"
#include "game/battle/formation/formation_timed_action_handler.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/overlay.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/defs/battle/formation_def.h"
#include "game/defs/battle/formation_slot_def.h"
#include "game/defs/heroes/animation_sequences_def.h"
#include "game/defs/heroes/attack_def.h"
#include "game/defs/heroes/hero_def.h"
#include "game/effects/generic/formation_stuck_hero_attack_handler.h"
#include "game/hud/ui_controller.h"
#include "game/rules/byarea/hero_changes_by_area.h"
#include "game/rules/byarea/locked_slot_info.h"
#include "game/rules/game_rules.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/user/account/user_options.h"
#include "game/visuals/characters/formation_bubble_in_circle.h"
#include "game/visuals/characters/formation_character.h"

#include <ranges>

namespace game
{

using engine::Drawable;
using engine::EngineSettings;
using engine::MouseUpdater;

Formation::Formation(OstvarsGameController& controller)
    : controller(controller),
      stuckHeroAttackHandler(New<FormationStuckHeroAttackHandler>(controller.ActiveCampaign())),
      inversionHandler(New<FormationTargetInversionHandler>(controller)),
      timedActions(New<FormationTimedActionHandler>(controller)),
      dragArrows(New<FormationSlotArrowGenerator>()),
      overlayTintHolder(New<Drawable>()),
      overlayTint(New<Drawable>()),
      overlayTintMask(New<Drawable>())
{
    controller.OnResize.Add(Bind<&Formation::ResizeFormation>(this));
    MouseUpdater::Instance().MouseDown.Add(Bind<&Formation::MouseDown>(this));
    MouseUpdater::Instance().MouseClick.Add(Bind<&Formation::MouseClick>(this));
    UserOptions::Instance().OnHideFormationCirclesChanged.Add(Bind<&Formation::HideFormationCirclesChanged>(this));
    overlayTintHolder->SetZ(999999);
    // The tint and its children ignore the mouse, so that slots beneath it can still be pointed
    // at.
    overlayTintHolder->SetMouseEnabled(false);
    overlayTintHolder->SetMouseChildren(false);
    overlayTintHolder->addChild(overlayTint);
}

ActiveCampaignData& Formation::ActiveCampaign() const
{
    return controller.ActiveCampaign();
}

// --- Set-up

void Formation::Init(FormationDef* newDefinition)
{
    inversionHandler->Init();
    // Init can run again with another definition while these events live on. Without the flag a
    // second run would bind the handlers twice.
    if (!hasListeners) {
        hasListeners = true;
        ActiveCampaignEventDispatcher& events = ActiveCampaign().EventDispatcher();
        events.DPSChanged.Add(Bind<&Formation::UpdateSlotsDPSDisplay>(this));
        events.DisplayModifiedDPSChanged.Add(Bind<&Formation::UpdateSlotsDPSDisplay>(this));
        events.StaticDPSChanged.Add(Bind<&Formation::UpdateSlotsDPSDisplay>(this)); // heroes show their share of it
        events.ClickDamageChanged.Add(Bind<&Formation::UpdateSlotsDPSDisplay>(this));
        events.BackgroundResumedScrolling.Add(Bind<&Formation::ResumedWalking>(this));
        events.HeroKilled.Add(Bind<&Formation::HeroKilled>(this));
        events.HeroSlotChanged.Add(Bind<&Formation::InvalidateCountCaches>(this));
        events.HeroTagsChanged.Add(Bind<&Formation::InvalidateCountCaches>(this));
        UserData::Instance().EventDispatcher().HeroChanged.Add(Bind<&Formation::HeroChanged>(this));
    }

    definition = newDefinition;
    ClearFormationArrows();
    // Goes through the whole cache, because an earlier formation may have used more slots than the
    // next one. SetupSlots adds the handler again, so it has to come off here or SlotChanged would
    // run twice for one change. It comes off after Clear, and the counts are set to zero after the
    // loop, so a change reported by Clear can't leave an old count behind.
    for (const Ref<FormationSlot>& slot : slotCache) {
        slot->Clear();
        slot->OnSlotHeroChange.Remove(Bind<&Formation::SlotChanged>(this));
    }
    forcedDrag.reset();
    numAliveHeroes = 0;
    numFilledSlots = 0;
    slotsByColumn.clear();
    slots.clear();
    HideSlotNumbers();
    if (definition)
        SetupSlots(*definition);
    // Slots that tie in the attack order keep their places, so at the start this decides that the
    // lower index goes first.
    byAttackOrder = slots;

    // Made once and kept for later formations. It isn't in slots, so the counts, searches and
    // layout below pass it by.
    if (!heroListDragSlot) {
        heroListDragSlot = New<FormationSlot>(*this, false);
        heroListDragSlot->SetBasePosition({0, 1080});
    }
    if (UserOptions::Instance().HideFormationCircles) {
        for (FormationSlot* slot : slots)
            slot->HideUI(false);
        fadeAllSlotsTimer.Stop();
    }
    // Locks are given by index into slots, so this has to follow SetupSlots.
    LockSlots();
}

void Formation::SetupSlots(FormationDef& formation)
{
    // Columns 0, 1 and 3 give a highest of 3 and so four lists, of which the third stays empty.
    // Starting from 0 makes sure of one list even without slots, and a slot with a negative column
    // goes into list 0.
    std::int32_t highest = 0;
    for (const Ref<FormationSlotDef>& slotDef : formation.Slots)
        highest = std::max(highest, slotDef->Column);
    slotsByColumn.resize(static_cast<std::size_t>(highest) + 1);
    for (std::size_t i = 0; i < formation.Slots.size(); ++i) {
        // The cache only grows here, by one slot when the index reaches its end. The handler for
        // attacking monsters is added with the new slot and stays for good, unlike the one for
        // hero changes, which is added at each set-up and removed in Init.
        if (i == slotCache.size()) {
            slotCache.push_back(New<FormationSlot>(*this, true));
            slotCache.back()->OnAttackingMonstersChanged.Add(Bind<&Formation::AttackingMonstersChanged>(this));
        }
        FormationSlot& slot = *slotCache[i];
        slots.push_back(&slot);
        slot.InitFormation(*formation.Slots[i]);
        slotsByColumn[static_cast<std::size_t>(std::max(0, slot.Column()))].push_back(&slot);
        slot.OnDragging = Bind<&Formation::SlotDragging>(this);
        slot.OnDragged = Bind<&Formation::SlotDragged>(this);
        slot.OnSlotHeroChange.Add(Bind<&Formation::SlotChanged>(this));
        slot.UpdateFormationSlotClips();
        slot.ShowHero();
    }
    // The numbers have to exist before UpdateSlotPositions, which puts them above their slots.
    ShowSlotNumbers();
    UpdateSlotPositions();
    InvalidateCountCaches();
}

// Viewers of a stream name the slots by them.
void Formation::ShowSlotNumbers()
{
    if (!GameSettings::Instance().IsTwitchPlays)
        return;
    // Labels are made once and kept. A smaller formation later adds just as many as it has slots
    // to the layer, and the rest stay without a parent. Index 0 is shown as 1.
    for (std::size_t i = slotNumbers.size(); i < slots.size(); ++i) {
        slotNumbers.push_back(New<engine::DropShadowText>());
        slotNumbers.back()->SetText(base::Concat(i + 1), "Verdana12");
        slotNumbers.back()->SetMouseEnabled(false);
    }
    for (std::size_t i = 0; i < slots.size(); ++i)
        controller.GameScreen().UILayer().addChild(slotNumbers[i]);
}

void Formation::HideSlotNumbers()
{
    for (const Ref<Drawable>& number : slotNumbers)
        number->RemoveFromParent();
}

void Formation::LockSlots()
{
    const GameRules* rules = controller.CurrentRules();
    if (!rules)
        return;
    const LockedSlotInfo* locked = rules->LockedSlots->UpdateAndGetCurrentChange(ActiveCampaign().CurrentAreaID());
    if (!locked)
        return;
    // Indices that this formation doesn't have are skipped. One flag holds for the whole list, so
    // the same kind of change can lock or unlock; slots that aren't listed keep their state.
    for (const std::int32_t index : locked->LockedSlots)
        if (index >= 0 && index < static_cast<std::int32_t>(slots.size()))
            slots[static_cast<std::size_t>(index)]->SetLocked(locked->Locked);
}

void Formation::UpdateSlotPositions()
{
    if (!definition || slots.empty())
        return;
    const GameRules* rules = controller.CurrentRules();
    const SlotOffsetData* offsets
        = rules ? rules->SlotOffsets->UpdateAndGetCurrentChange(ActiveCampaign().CurrentAreaID()) : nullptr;
    const Vector2 origin = {FORMATION_SLOT_OFFSET_X, FORMATION_SLOT_OFFSET_Y};
    std::vector<Vector2> places;
    // The first loop finds the top left corner of the places, with the area's offsets already
    // added. The second scales distances from that corner, so the corner itself stays put and
    // offsets shrink or grow with the rest. With a corner x of 100 and a scale of 0.5, a place at
    // 200 would move to 150.
    Vector2 corner = {9999, 9999};
    for (const FormationSlot* slot : slots) {
        Vector2 place = slot->SlotDef()->Location + origin;
        if (const Vector2* offset = offsets ? offsets->Offsets.Find(slot->SlotID()) : nullptr)
            place += *offset;
        places.push_back(place);
        corner = {std::min(corner.x, place.x), std::min(corner.y, place.y)};
    }
    Vector2 least = {9999, 9999}, most = {-9999, -9999};
    for (std::size_t i = 0; i < slots.size(); ++i) {
        slots[i]->SetBasePosition(corner + (places[i] - corner) * FORMATION_SCALE);
        const Vector2 place = slots[i]->SlotPosition();
        least = {std::min(least.x, place.x), std::min(least.y, place.y)};
        most = {std::max(most.x, place.x), std::max(most.y, place.y)};
    }
    // There may be no labels, or more than slots after a larger formation, so the shorter list
    // sets the end.
    for (std::size_t i = 0; i < std::min(slots.size(), slotNumbers.size()); ++i)
        slotNumbers[i]->SetPosition(slots[i]->GetSourceLocationGlobal() - Vector2{0, 30});
    slotBounds = {least.x, least.y, most.x - least.x, most.y - least.y};
    const Rect& bounds = definition->FormationBounds;
    // The margin is 30 at the left and top. As the size grows by 120 and 100, it is 90 at the
    // right and 70 at the bottom. Unlike the slots, these bounds aren't scaled.
    formationBounds = {bounds.x + origin.x - 30, bounds.y + origin.y - 30, bounds.width + 120, bounds.height + 100};
}

// The middle of the box round the slots, not their average: slots at x 100, 120 and 300 give 100 +
// 200 / 2 = 200.
Vector2 Formation::FormationCenter() const
{
    return {slotBounds.x + slotBounds.width / 2, slotBounds.y + slotBounds.height / 2};
}

void Formation::ResizeFormation()
{
    if (controller.GameInstance().State() != InstanceState::Running)
        return;
    UpdateSlotPositions();
    UpdateTintOverlay();
}

void Formation::Clear()
{
    InterruptAreaTransition();
    for (FormationSlot* slot : slots) {
        // The local reference keeps an escort alive until Remove is done, even if the slot lets go
        // of it meanwhile.
        if (const Ref<Hero> hero = slot->GetHero(); hero && hero->IsEscort())
            hero->Remove(true);
        slot->Clear();
    }
    // The list is emptied before the first timer stops, so whatever stopping sets off can change
    // the member without disturbing this loop.
    for (const Ref<engine::SimpleTimer>& timer : std::exchange(transitionTimers, {}))
        timer->Stop();
    definition = nullptr;
    ClearFormationArrows();
    for (const Ref<FormationSlot>& slot : slotCache)
        slot->HideHero();
    slotsByColumn.clear();
    slots.clear();
    timedActions->Clear();
    for (std::vector<TransitionOverride>& overrides : transitionOverrides)
        overrides.clear();
    SkipTransitionHeroes.clear();
    slotsWaiter.Clear();
    HideSlotNumbers();
    numAttackingMonstersReached = 0;
    numRangedAttackingMonsters = 0;
    wipeAllGraphics.Clear();
    InvalidateCountCaches();
}

// --- Each pass

void Formation::Update(float elapsed)
{
    playedSeconds += elapsed;
    stuckHeroAttackHandler->Update(elapsed);
    CountAliveHeroes(); // heroes may have come back to life
    // Sorting has to come before UpdateSlots, where the first hero in the order who can start an
    // attack takes the turn of this pass.
    SortByAttackOrder();
    UpdateSlots(elapsed);
    if (!controller.GameInstance().IsHeadless())
        UpdateHover();
}

// Order: the hero told to attack next, queued ultimates (oldest first), then the hero who attacked longest ago.
// Equal ones keep their order of the last pass.
void Formation::SortByAttackOrder()
{
    // The rank is compared first, and since only within a rank, so queue times and attack times
    // are never weighed against each other. An empty slot gets rank 2.
    struct Entry {
        FormationSlot* slot;
        std::int32_t rank;
        std::uint32_t since;
    };
    const auto entryOf = [](FormationSlot* slot) -> Entry {
        const Hero* hero = slot->GetHero();
        if (hero && hero->ForceAttackNext)
            return {slot, 0, 0};
        const AttackDef* ultimate = hero ? hero->UltimateAttack() : nullptr;
        if (ultimate && ultimate->Queued)
            return {slot, 1, ultimate->LastQueueTime};
        return {slot, 2, slot->LastAttackedTime()};
    };
    const auto isBefore
        = [](const Entry& a, const Entry& b) { return a.rank != b.rank ? a.rank < b.rank : a.since < b.since; };
    base::SmallList<Entry, 16> sorted;
    // Insertion sort: the entry is added at the end to make room, then larger ones move up until
    // its place is found. A with rank 2 and time 50, B with 2 and 30, C with 1 and 90 become A,
    // then B A, then C B A. Equal entries don't pass each other, because isBefore is strict; with
    // a looser comparison ties would swap in every pass.
    for (FormationSlot* slot : byAttackOrder) {
        const Entry entry = entryOf(slot);
        sorted.Add(entry);
        std::size_t place = sorted.Count() - 1;
        for (; place > 0 && isBefore(entry, sorted[place - 1]); --place)
            sorted[place] = sorted[place - 1];
        sorted[place] = entry;
    }
    for (std::size_t i = 0; i < sorted.Count(); ++i)
        byAttackOrder[i] = sorted[i].slot;
}

// At most one hero starts an attack in each pass.
void Formation::UpdateSlots(float elapsed)
{
    bool attackStarted = false;
    // The list is replaced when an attack ends the adventure.
    const std::vector<FormationSlot*>& order = byAttackOrder;
    // Works by index and reads the size again in each round, which still holds after the list was
    // replaced; an iterator would not.
    for (std::size_t i = 0; i < order.size(); ++i) {
        FormationSlot& slot = *order[i];
        bool forced = false;
        // The wish is taken off for the update and put back if no attack began, so it waits for a
        // later pass. The hero is fetched again afterwards, because the earlier pointer may no
        // longer be that of the hero in this slot.
        if (Hero* hero = slot.GetHero())
            forced = std::exchange(hero->ForceAttackNext, false);
        // Once an attack has started, later slots are still updated but may not start one.
        const bool started = slot.Update(elapsed, !attackStarted);
        attackStarted |= started;
        if (Hero* hero = slot.GetHero(); hero && forced && !started)
            hero->ForceAttackNext = true;
    }
}

FormationSlot* Formation::SlotUnderPointer() const
{
    // Climbs from the node under the mouse to its parents until one carries a slot, as figures do
    // since LendCharacter. If none does, the position decides, but only over the world, so a HUD
    // element in front doesn't point at the slot behind it.
    for (const Drawable* node = MouseUpdater::Instance().MouseOverTarget(); node; node = node->Parent())
        if (auto* slot = dynamic_cast<FormationSlot*>(node->FormationData.Get()))
            return slot;
    return controller.GameScreen().MouseOverWorld() ? GetSlotPointedAt(MouseUpdater::Instance().MousePos) : nullptr;
}

void Formation::UpdateHover()
{
    // While a hero is dragged or the area changes, the slot pointed at stays as it was, and the
    // timer is stopped so that the circles don't fade meanwhile.
    if (!draggingSlot && !inAreaTransition)
        PointAt(SlotUnderPointer());
    else if (UserOptions::Instance().HideFormationCircles)
        fadeAllSlotsTimer.Stop();
}

void Formation::PointAt(FormationSlot* under)
{
    Hero* const hero = under ? under->GetHero() : nullptr;
    // The hero is compared too, so that a resting pointer gets a new summary when another hero
    // takes the slot.
    if (under == mouseOverSlot && hero == mouseOverHero)
        return;
    const bool hidesCircles = UserOptions::Instance().HideFormationCircles;
    UIController* hud
        = controller.GameInstance().IsActiveInstance() ? controller.GameScreen().GetUIController() : nullptr;
    if (mouseOverSlot)
        mouseOverSlot->MouseExit();
    if (hud)
        hud->HideHeroSummaryPopUp();
    mouseOverSlot = under;
    mouseOverHero = hero;
    const bool console = engine::IsConsole();
    // With a slot under the pointer the others hide their UI, and it shows its own except on a
    // console. With none, the slots show theirs again, unless this is a console or the circles are
    // to be hidden; in the latter case the timer below fades them.
    for (FormationSlot* slot : slots) {
        if (under && slot != under)
            slot->HideUI(true);
        else if (!console && under)
            slot->ShowUI(false);
        else if (!console && !hidesCircles)
            slot->ShowUI(true);
    }
    if (!under) {
        if (hidesCircles)
            StartFadeSlotsTimer();
        return;
    }
    if (hud && hero)
        hud->ShowHeroSummaryPopUp(*hero);
    if (hidesCircles)
        fadeAllSlotsTimer.Stop();
    under->MouseEnter();
}

// --- Slots and heroes

const std::vector<FormationSlot*>& Formation::GetSlotsForColumn(std::int32_t column) const
{
    // A column outside the formation throws; a negative one turns into a huge index and throws as
    // well.
    return slotsByColumn.at(static_cast<std::size_t>(column));
}

FormationSlot& Formation::GetSlotFromDef(const FormationSlotDef& slotDef) const
{
    // Relies on the slot ID being the index in the definition's list, the order in which
    // SetupSlots fills slots.
    return *slots.at(static_cast<std::size_t>(slotDef.SlotID()));
}

FormationSlot* Formation::GetSlotByHeroID(std::int32_t heroID) const
{
    const auto found = std::ranges::find_if(
        slots, [&](const FormationSlot* slot) { return slot->HasHero() && slot->GetHero()->Def().ID == heroID; });
    return found == slots.end() ? nullptr : *found;
}

FormationSlot* Formation::GetRandomSlotWithHero(bool aliveOnly) const
{
    base::SmallList<FormationSlot*, 16> possible;
    for (FormationSlot* slot : slots)
        if (slot->HasHero() && (!aliveOnly || slot->GetHero()->Alive()))
            possible.Add(slot);
    // No candidate gives null before an index is drawn. Escorts are candidates too.
    return possible.Count() == 0
        ? nullptr
        : possible[static_cast<std::size_t>(engine::Utils::GetRandom(0, static_cast<std::int32_t>(possible.Count())))];
}

Hero* Formation::GetRandomHeroInSlot(bool aliveOnly) const
{
    const FormationSlot* slot = GetRandomSlotWithHero(aliveOnly);
    return slot ? slot->GetHero() : nullptr;
}

// Figures are taller than places are apart, so the place nearest to a head is that of the hero behind. A hero who has
// left his place to attack is still found there, so that a click on his target doesn't drag him.
FormationSlot* Formation::GetSlotPointedAt(Vector2 pointer) const
{
    const Vector2 point = controller.GameScreen().CharacterLayer().GlobalToLocal(pointer);
    FormationSlot* closest = nullptr;
    float least = 0;
    for (FormationSlot* slot : slots) {
        if (slot->Open())
            continue;
        const FormationCharacter& character = slot->HeroGraphic();
        const float scale = character.ScaleX(); // of escorts
        const Rect figure = character.PointerArea();
        // The pointer is brought into the figure's own measure for the test, and the distance is
        // scaled back so that figures of different size compare fairly. At scale 2, a pointer 40
        // from the default position is 20 in the figure; if its centre is 5 from there, the
        // distance counts as 10.
        const Vector2 own = (point - character.DefaultPosition) / scale;
        const float away = (figure.Center() - own).Length() * scale;
        if (figure.Contains(own) && (!closest || away < least)) {
            closest = slot;
            least = away;
        }
    }
    // Outside every figure the nearness of places decides, again without empty slots.
    return closest ? closest : GetClosestSlot(pointer, {}, false);
}

// The slot that the pointer means: one that is very near, or the nearer of two that are near. So a pointer beside the
// party means none.
FormationSlot* Formation::GetClosestSlot(Vector2 pointer, Vector2 centerOffset, bool allowEmpty, float* distance) const
{
    constexpr float nearby = 70, within = 120;
    const Vector2 point = controller.GameScreen().CharacterLayer().GlobalToLocal(pointer);
    FormationSlot* closest = nullptr;
    float least = -1;
    std::int32_t count = 0;
    for (FormationSlot* slot : slots) {
        if (!allowEmpty && slot->Open())
            continue;
        const float away = (slot->SlotBasePosition() + centerOffset - point).Length();
        // A slot closer than 70 adds 3, one closer than 120 adds 1, and a total of 2 is needed.
        // One slot at 60 gives 3 and is taken; one at 100 gives 1 and is not; two at 100 and 110
        // give 2, and the nearer is taken.
        count += (away < within ? 1 : 0) + (away < nearby ? 2 : 0);
        if (!closest || away < least) {
            closest = slot;
            least = away;
        }
    }
    if (count < 2) {
        closest = nullptr;
        least = -1;
    }
    // The distance is -1 when no slot was found.
    if (distance)
        *distance = least;
    return closest;
}

std::vector<Hero*> Formation::GetHeroes() const
{
    std::vector<Hero*> heroes;
    for (const FormationSlot* slot : slots)
        if (slot->HasHero())
            heroes.push_back(slot->GetHero());
    return heroes;
}

std::vector<Hero*> Formation::GetNonEscortHeroes() const
{
    std::vector<Hero*> heroes = GetHeroes();
    std::erase_if(heroes, [](const Hero* hero) { return hero->IsEscort(); });
    return heroes;
}

std::vector<std::int32_t> Formation::GetHeroIDs() const
{
    std::vector<std::int32_t> ids;
    for (const Hero* hero : GetNonEscortHeroes())
        ids.push_back(hero->Def().ID);
    return ids;
}

Hero* Formation::GetHeroBySlotID(std::int32_t slotID) const
{
    for (Hero* hero : GetHeroes())
        if (hero->SlotID() == slotID)
            return hero;
    return nullptr;
}

bool Formation::IsFull() const
{
    // True when there are no slots, as after Clear; the same holds for IsFullHeroesOnly.
    return std::ranges::all_of(slots, &FormationSlot::HasHero);
}

bool Formation::IsFullHeroesOnly() const
{
    return std::ranges::all_of(
        slots, [](const FormationSlot* slot) { return slot->HasHero() && !slot->GetHero()->IsEscort(); });
}

std::vector<std::int32_t> Formation::GetFormationHeroesForDebug() const
{
    std::vector<std::int32_t> ids;
    // One entry for each slot in slot order: -1 for an empty one, -2 for an escort, otherwise the
    // hero's ID.
    for (const FormationSlot* slot : slots)
        ids.push_back(slot->Open() ? -1 : slot->GetHero()->IsEscort() ? -2 : slot->GetHero()->Def().ID);
    return ids;
}

void Formation::SlotChanged()
{
    // Escorts don't fill a slot here, yet CountAliveHeroes leaves out just the invincible ones. A
    // hero beside an ordinary escort gives 1 filled slot and, while both live, 2 alive.
    numFilledSlots = static_cast<std::int32_t>(std::ranges::count_if(
        slots, [](const FormationSlot* slot) { return slot->HasHero() && !slot->GetHero()->IsEscort(); }));
    CountAliveHeroes();
}

void Formation::CountAliveHeroes()
{
    numAliveHeroes = static_cast<std::int32_t>(std::ranges::count_if(slots, [](const FormationSlot* slot) {
        const Hero* hero = slot->GetHero();
        return hero && hero->Type() != HeroType::InvincibleEscort && hero->Alive();
    }));
}

void Formation::HeroKilled()
{
    // Counts at once instead of waiting for the next Update, so the test below sees this death.
    CountAliveHeroes();
    if (numAliveHeroes == 0)
        ActiveCampaign().EventDispatcher().FireAllHeroesKilled();
}

void Formation::HeroChanged()
{
    for (FormationSlot* slot : slots)
        if (slot->HasHero())
            slot->UpdateHeroUpgradeGlow(ActiveCampaign().Gold());
}

void Formation::SetTempBlockFormationEvents(bool to)
{
    if (blocksEvents == to)
        return;
    base::Log::Info(to ? "Setting TempBlockFormationEvents to True" : "Setting TempBlockFormationEvents to False");
    blocksEvents = to;
    if (!to) {
        // The listeners are taken out before the call, so they run once for a block, and one added
        // during the call waits for the next. The flag is already down by then, so they don't find
        // events still blocked.
        const auto held = std::exchange(OnUnblockFormationEvents, {});
        held();
    }
}

// --- Counts of tags and affiliations

Dictionary<Symbol, std::int32_t> Formation::GetTagCounts() const
{
    Dictionary<Symbol, std::int32_t> found;
    for (const Hero* hero : GetNonEscortHeroes())
        for (const Symbol tag : hero->Def().Tags)
            ++found[tag];
    return found;
}

Dictionary<AffiliationDef*, std::int32_t> Formation::GetAffiliationCounts() const
{
    Dictionary<AffiliationDef*, std::int32_t> found;
    for (const Hero* hero : GetNonEscortHeroes())
        for (AffiliationDef* affiliation : hero->Affiliations())
            ++found[affiliation];
    return found;
}

const Formation::Counts& Formation::GetCounts() const
{
    // Counts the heroes at the first question after InvalidateCountCaches and answers later ones
    // from the result. The reference points into that result, so it mustn't be kept past the next
    // invalidation.
    if (!counts) {
        counts.emplace();
        for (const Hero* hero : GetNonEscortHeroes()) {
            counts->affiliations.AddRange(hero->Affiliations());
            counts->races.AddRange(hero->GetAllRaces());
            counts->classes.AddRange(hero->Def().GetQueryHeroDef().ClassTags);
        }
    }
    return *counts;
}

void Formation::InvalidateCountCaches()
{
    // Only drops the counts, so several changes in a row cost one recount.
    counts.reset();
}

const engine::KeyCounter<AffiliationDef*>& Formation::GetAffiliationCountsByDef() const
{
    return GetCounts().affiliations;
}

const engine::KeyCounter<Symbol>& Formation::GetRaceCountsByTag() const
{
    return GetCounts().races;
}

const engine::KeyCounter<Symbol>& Formation::GetClassCountsByTag() const
{
    return GetCounts().classes;
}

namespace
{

template <class T>
bool IsMostCommon(const engine::KeyCounter<T>& counts, T what)
{
    // The most common come as a list, so more than one can pass when they tie.
    const std::vector<T> most = counts.GetMostCommon();
    return std::ranges::find(most, what) != most.end();
}

}

bool Formation::IsMostCommonAffiliation(AffiliationDef& affiliation) const
{
    return IsMostCommon(GetCounts().affiliations, &affiliation);
}

bool Formation::IsMostCommonRace(Symbol race) const
{
    return IsMostCommon(GetCounts().races, race);
}

bool Formation::IsMostCommonClass(Symbol heroClass) const
{
    return IsMostCommon(GetCounts().classes, heroClass);
}

// --- Figures and bubbles that slots borrow

Ref<FormationCharacter> Formation::LendCharacter(FormationSlot& slot)
{
    const Ref<FormationCharacter> figure = characters.GetNextObject(controller);
    figure->SetParentSlot(&slot);
    // SlotUnderPointer looks for this entry to get from the figure to its slot.
    figure->FormationData = &slot;
    figure->SetRotation(0);
    return figure;
}

void Formation::ReturnCharacter(FormationCharacter& figure)
{
    // The next borrower gets the figure from the pool as it is left here, so scale, tint, alpha
    // and animation are put back first, and it is returned last.
    figure.RemoveFromParent();
    figure.SetParentSlot(nullptr);
    figure.StopAnimation();
    figure.ClearGraphic();
    figure.ClearIsAttackingManually();
    figure.SetBaseScale(1, 1);
    figure.SetScaleMod(1, true);
    figure.SetAnimationFrames(*New<AnimationSequencesDef>());
    figure.HeroGraphic().SetTint(Color::White);
    figure.HeroGraphic().SetAlphaMultiplier(1);
    figure.HeroGraphic().SetFlattenedAlpha(false);
    characters.ReturnObject(&figure);
}

Ref<FormationSlotEffectIndicator> Formation::LendBubble()
{
    return bubbles.GetNextObject(controller);
}

void Formation::ReturnBubble(FormationSlotEffectIndicator& bubble)
{
    // Arrows hold a plain pointer to the bubble as their target, so they go before it is emptied
    // and lent out for another effect.
    ClearFormationArrows(bubble.Arrows()); // the pointer may be over it
    bubble.Clear();
    // The cast holds because LendBubble takes its bubbles from this same pool; one made elsewhere
    // mustn't be returned here.
    bubbles.ReturnObject(static_cast<FormationBubbleInCircle*>(&bubble));
}

}
