/*
 * Holds the familiars of one party and the slots they sit in, and keeps the two in step.
 * LoadFamiliarData fetches familiar objects from a pool, then Init adds the slots that are lacking
 * and seats everyone by the assignment in their FamiliarDef. Clear returns the objects and takes
 * the spare slots off the list, so Init has to follow before the display reacts to unlocks again.
 * A def says where a familiar belongs, a slot who really sits there, and moves between slots
 * mostly go through MoveTo. Everything about dragging and placing is handed on to the placement
 * object.
 */
#include "game/visuals/familiars/familiar_display.h"

#include "engine/core/util/looks_random.h"
#include "engine/foundation/engine_settings.h"
#include "engine/foundation/object_pool.h"
#include "engine/foundation/safe_read.h"
#include "game/app/game_settings.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/defs/game_rule_def.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/items/familiar_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/dialogs/features/potion_manager_dialog.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/user/features/user_familiar_handler.h"
#include "game/user/features/user_hero_handler.h"
#include "game/user/party/user_instance_hero_handler.h"
#include "game/visuals/familiars/familiar.h"
#include "game/visuals/familiars/familiar_placement_mode.h"
#include "game/visuals/familiars/familiar_slot.h"
#include "game/visuals/familiars/ultimate_bar_familiar_slots.h"

namespace game
{

namespace
{

using Familiars = engine::SharedPool<Familiar>;

// familiar_actions.cpp has the same constant and reads the click level by it, so both must change
// together.
constexpr std::int32_t ClickDamageSeat = 99;
// Ultimates slots of a background party, numbered 0 to 3; these familiars belong to no seat.
constexpr std::int32_t RoamingUltimates = 4;
constexpr float FadeTime = 0.5f;
constexpr Vector2 ClickerFrame{72, 60}; // as large as a familiar
// From the right edge of the screen, in units of the play area: a hexagon.
constexpr std::array<Vector2, 6> ClickerPlaces{
    {{550, 350}, {650, 450}, {650, 550}, {550, 650}, {450, 450}, {450, 550}}};

}

FamiliarDisplay::FamiliarDisplay(OstvarsGameController& controller)
    : controller(controller),
      slotLayer(New<engine::Drawable>()),
      placement(New<FamiliarPlacementMode>(*this))
{
    slotLayer->SetName("Familiar Display Slot Layer");
    addChild(slotLayer);
    // The collection has room for every defined familiar even if none has work: 12 definitions
    // leave it at 20 slots, 25 raise it to 25.
    collectionSize = std::max(collectionSize, std::int32_t(OstvarsGameDataSet::Instance().FamiliarDefines().size()));
    for (std::int32_t i = 0; i < collectionSize; ++i) {
        ownSlots.push_back(New<FamiliarSlot>(*this));
        AddSlot(*ownSlots.back());
        ownSlots.back()->SetPosition({float(70 + 70 * i), 200});
        ownSlots.back()->SetAssignment(AssignmentType::None, i);
    }
    // ownSlots keeps these slots alive, while clickerSlots only points at them in the order of
    // ClickerPlaces. They get their positions later, from PositionClickerSlots, since those depend
    // on the screen.
    for (std::int32_t i = 0; i < std::int32_t(ClickerPlaces.size()); ++i) {
        ownSlots.push_back(New<FamiliarSlot>(*this));
        FamiliarSlot& slot = *ownSlots.back();
        AddSlot(slot);
        clickerSlots.push_back(&slot);
        slot.CutoutBox().SetNineRect(engine::Drawable::DefaultNineRect);
        slot.CutoutBox().SetWidth(ClickerFrame.x);
        slot.CutoutBox().SetHeight(ClickerFrame.y);
        slot.SetAssignment(AssignmentType::Clicks, i);
        slotLayer->addChild(&slot);
    }
    ReadRateMultipliers();
}

// {"clicks": 2, "seat": 0}: in the background they click twice as fast and buy no levels.
void FamiliarDisplay::ReadRateMultipliers()
{
    const GameRuleDef* const rule
        = OstvarsGameDataSet::Instance().GetGameRuleDefByRuleName("bg_familiar_rate_multipliers"_sym);
    const Json::Dictionary* const entries = rule ? rule->Rule.AsDictionary() : nullptr;
    // Without the rule, or when it is not a dictionary, the table stays empty and every type works
    // at the normal rate.
    if (!entries)
        return;
    constexpr std::pair<std::string_view, AssignmentType> names[]
        = {{"ultimates", AssignmentType::Ultimates}, {"clicks", AssignmentType::Clicks}, {"seat", AssignmentType::Seat},
            {"ultimate_specific", AssignmentType::UltimateSpecific}, {"buff_type", AssignmentType::BuffType},
            {"buff_specific", AssignmentType::BuffSpecific}, {"auto_progress", AssignmentType::AutoProgress}};
    // −1 marks an entry that is not there. 0 is a valid rate and must be stored, or the type would
    // fall back to 1.
    for (const auto& [name, type] : names)
        if (const float rate = SafeRead::Float(rule->Rule, Symbol(name), -1); rate >= 0)
            rateMultipliers[type] = rate;
}

QuellaneGameInstance& FamiliarDisplay::Party() const
{
    return controller.GameInstance();
}

UserData& FamiliarDisplay::GetUserData() const
{
    return controller.GetUserData();
}

float FamiliarDisplay::GetBGFamiliarRateMultiplier(AssignmentType type) const
{
    // A type without an entry gets 1, its normal pace.
    return rateMultipliers.Get(type, 1);
}

// --- Slots

void FamiliarDisplay::AddSlot(FamiliarSlot& slot)
{
    slots.push_back(&slot);
}

// If several slots have the same assignment, the one added first wins.
FamiliarSlot* FamiliarDisplay::GetFamiliarSlotByAssignment(AssignmentType type, std::int32_t number) const
{
    for (FamiliarSlot* slot : slots)
        if (slot->GetAssignmentType() == type && slot->AssignmentSlot() == number)
            return slot;
    return nullptr;
}

std::vector<FamiliarSlot*> FamiliarDisplay::GetAllFamiliarSlotsByType(AssignmentType type) const
{
    std::vector<FamiliarSlot*> found;
    for (FamiliarSlot* slot : slots)
        if (slot->GetAssignmentType() == type)
            found.push_back(slot);
    // The stable sort leaves slots with equal numbers in the order in which they were added.
    std::ranges::stable_sort(found, {}, &FamiliarSlot::AssignmentSlot);
    return found;
}

// Goes by who sits in the slot, not by the def. Null means that the familiar sits nowhere yet,
// which MoveTo uses to choose between a swap and a first seat.
FamiliarSlot* FamiliarDisplay::GetSlot(const Familiar& familiar) const
{
    const auto found = std::ranges::find(slots, &familiar, &FamiliarSlot::GetFamiliar);
    return found != slots.end() ? *found : nullptr;
}

std::int32_t FamiliarDisplay::NumClickers() const
{
    return std::int32_t(std::ranges::count_if(clickerSlots, [](const FamiliarSlot* slot) { return !slot->IsEmpty(); }));
}

void FamiliarDisplay::PositionClickerSlots()
{
    const float scale = controller.GameScreen().PlayAreaScale();
    const float right = float(engine::EngineSettings::Instance().ScreenWidth);
    // The x values count leftwards from the right edge. On a screen 1920 wide with a scale of 0.5,
    // the place 550, 350 comes to x = 1920 − 275 = 1645 and y = 175.
    for (std::size_t i = 0; i < clickerSlots.size(); ++i)
        clickerSlots[i]->SetPosition({right - ClickerPlaces[i].x * scale, ClickerPlaces[i].y * scale});
}

void FamiliarDisplay::ResolutionChanged(std::int32_t, std::int32_t)
{
    PositionClickerSlots();
    placement->ResolutionChanged();
}

void FamiliarDisplay::EnsureSlot(AssignmentType type, std::int32_t number, ClickFunction function)
{
    // A slot that the interface or an earlier call has brought is kept, so this can be called on
    // every Init.
    if (GetFamiliarSlotByAssignment(type, number))
        return;
    // Clear takes spare slots off the list but does not destroy them. Here the old one is found by
    // type and number and used again, so repeated loads do not pile up slots.
    const auto known = std::ranges::find_if(spareSlots, [&](const Ref<FamiliarSlot>& slot) {
        return slot->GetAssignmentType() == type && slot->AssignmentSlot() == number;
    });
    const Ref<FamiliarSlot> slot
        = known != spareSlots.end() ? *known : spareSlots.emplace_back(New<FamiliarSlot>(*this));
    AddSlot(*slot);
    // The familiar is looked up at each click, because the one assigned here can change after the
    // slot is made. With none assigned the action is skipped and the click returns true.
    slot->SetAssignment(type, number, Bind(this, [this, type, number, function] {
        Familiar* const familiar = GetAssignedFamiliar(type, number);
        return !familiar || (this->*function)(number, *familiar);
    }));
}

void FamiliarDisplay::EnsurePotionSlots()
{
    if (!GameSettings::Instance().NewBuffFamiliars)
        return;
    for (const BuffGroupDef& group : PotionManagerDialog::AllBuffGroups()) {
        // A group with a single potion needs no slot for any of its kind, as the slot of that
        // potion covers it.
        if (group.BuffIDs.size() > 1)
            EnsureSlot(AssignmentType::BuffType, group.FamiliarAssignment, &FamiliarDisplay::ClickAnyBuffType);
        for (const std::int32_t id : group.BuffIDs)
            EnsureSlot(AssignmentType::BuffSpecific, id, &FamiliarDisplay::ClickBuffDef);
    }
    // Covers all slots of the two types, also those that were not made here. RemoveAllFamiliars
    // compares this target with the one on show.
    for (FamiliarSlot* slot : slots)
        if (slot->GetAssignmentType() == AssignmentType::BuffType
            || slot->GetAssignmentType() == AssignmentType::BuffSpecific)
            slot->DropTarget = FamiliarPlacementTarget::PotionDialog;
}

void FamiliarDisplay::EnsureBackgroundSlots(bool atStartTime)
{
    // Seats start at 1, and each gets one slot for levels and one for its ultimate.
    const std::int32_t seats = GetUserData().HeroHandler().MaxSeat();
    for (std::int32_t seat = 1; seat <= seats; ++seat) {
        EnsureSlot(AssignmentType::Seat, seat, &FamiliarDisplay::LevelUpHero);
        EnsureSlot(AssignmentType::UltimateSpecific, seat, &FamiliarDisplay::FireUltimate);
    }
    EnsureSlot(AssignmentType::Seat, ClickDamageSeat, &FamiliarDisplay::LevelUpClick);
    for (std::int32_t i = 0; i < RoamingUltimates; ++i)
        EnsureSlot(AssignmentType::Ultimates, i, &FamiliarDisplay::GoToRandomUltimate);
    // Has to happen before PlaceFamiliarsInSlots, which can wipe the assignment of a familiar that
    // loses its place. RecreateOfflineUltSpecificFamiliars falls back on these ids when a hero
    // returns to the formation. A negative seat means no place in this party.
    if (atStartTime)
        for (const Ref<Familiar>& familiar : familiars) {
            const std::int32_t seat = familiar->Def().GetInstanceAssignmentSlot(Party().GameInstanceId());
            if (familiar->Def().Assignment == AssignmentType::UltimateSpecific && seat >= 0)
                ultimatesAtStart[seat] = familiar->Def().ID;
        }
    UpdateFamiliarUltsDroppableOffline();
}

// --- Familiars

void FamiliarDisplay::LoadFamiliarData()
{
    // The old familiars go back to the pool first, or a second load would list each one twice.
    // This also resets inited, so Init has to be called afterwards.
    Clear(false);
    for (FamiliarDef* def : GetUserData().FamiliarHandler().FamiliarsAvailable(Party()))
        AddFamiliar(*def);
}

Familiar& FamiliarDisplay::AddFamiliar(FamiliarDef& def)
{
    // The object comes from the pool and may have served before, so Init must set it up for this
    // party. Clear gives it back, and references to it should not be kept beyond that.
    familiars.push_back(Familiars::Instance().GetNextObject());
    familiars.back()->Init(&Party(), def);
    return *familiars.back();
}

void FamiliarDisplay::Init(bool atStartTime)
{
    // Only a real start forgets the remembered ultimates; the Init after an unlock keeps them.
    if (atStartTime)
        ultimatesAtStart.Clear();
    const bool background = !Party().IsActiveInstance();
    if (background)
        EnsureBackgroundSlots(atStartTime);
    else
        EnsurePotionSlots();
    // Init runs again after every Clear, but the handlers may be added only once, or each event
    // would be handled several times.
    if (!std::exchange(listens, true)) {
        ActiveCampaignEventDispatcher& events = Party().Events();
        events.HeroSlotChanged.Add(Bind<&FamiliarDisplay::RecreateOfflineUltSpecificFamiliars>(this));
        events.HeroUltimateAttackChanged.Add(Bind<&FamiliarDisplay::RecreateOfflineUltSpecificFamiliars>(this));
        events.AreaChanged.Add(Bind<&FamiliarDisplay::AreaChanged>(this));
        GetUserData().EventDispatcher().FamiliarUnlocked.Add(Bind<&FamiliarDisplay::FamiliarUnlocked>(this));
    }
    inited = true;
    PositionClickerSlots();
    PlaceFamiliarsInSlots();
}

void FamiliarDisplay::FamiliarUnlocked()
{
    // Before Init nothing needs doing, since the next load asks for the available familiars
    // anyway. Otherwise all are loaded anew and seated again from their defs.
    if (!inited)
        return;
    LoadFamiliarData();
    Init(false);
}

void FamiliarDisplay::AreaChanged()
{
    for (FamiliarSlot* slot : slots)
        slot->AreaChanged();
}

// Seats them where the account says. Those without a place in this party get one in the collection, as do those whose
// place another one has.
void FamiliarDisplay::PlaceFamiliarsInSlots()
{
    const std::int32_t party = Party().GameInstanceId();
    // Numbers of the collection places still open in this party. If familiars without work hold 0
    // and 2, the next ones get 1, then 3.
    std::vector<std::int32_t> free;
    for (std::int32_t i = 0; i < collectionSize; ++i)
        free.push_back(i);
    const auto takeFree = [&](FamiliarDef& def) {
        if (free.empty())
            return false;
        def.AssignmentSlots[party] = free.front();
        free.erase(free.begin());
        return true;
    };
    // All places in use are struck off before any is given out. In a single pass, a familiar early
    // in the list could be given the place of a later one.
    for (const Ref<Familiar>& familiar : familiars)
        if (!familiar->Def().IsAssigned())
            std::erase(free, familiar->Def().GetInstanceAssignmentSlot(party));
    for (const Ref<Familiar>& familiar : familiars)
        if (!familiar->Def().IsAssigned() && familiar->Def().GetInstanceAssignmentSlot(party) < 0)
            takeFree(familiar->Def());

    // Goes over a copy, so the loop holds even if seating a familiar changes the list of slots.
    for (FamiliarSlot* slot : std::vector(slots)) {
        Familiar* const assigned = GetAssignedFamiliar(slot->GetAssignmentType(), slot->AssignmentSlot());
        // Init can put this familiar out of the slot, so it is held here for the steps below. A
        // slot to which nobody is assigned keeps whoever sits in it.
        const Ref<Familiar> before = slot->GetFamiliar();
        if (assigned)
            slot->Init(assigned, true);
        // Only a familiar whose def still names this very slot has lost its place to another one.
        // If the def names a different slot, that slot seats it in its own turn.
        if (!before || before == assigned || before->Def().Assignment != slot->GetAssignmentType()
            || before->Def().GetInstanceAssignmentSlot(party) != slot->AssignmentSlot())
            continue;
        // The assignment is one value for all parties while the numbers are kept per party, so the
        // numbers of the other parties would no longer fit the type None.
        before->Def().AssignmentSlots.Clear();
        before->Def().Assignment = AssignmentType::None;
        if (!takeFree(before->Def()))
            break;
        if (FamiliarSlot* place
            = GetFamiliarSlotByAssignment(AssignmentType::None, before->Def().GetInstanceAssignmentSlot(party)))
            place->Init(before, true);
    }
}

void FamiliarDisplay::Clear(bool clearSlots)
{
    ShouldBeRemovingReason = "Clear";
    // Slots are emptied before the familiars go back to the pool, so that no slot still points at
    // an object that is handed out again.
    for (FamiliarSlot* slot : slots)
        if (slot->GetFamiliar())
            slot->Init(nullptr, clearSlots);
    ShouldBeRemovingReason.clear();
    // The member is emptied before the loop, so code called from within it finds no familiars that
    // are half cleared.
    for (const Ref<Familiar>& familiar : std::exchange(familiars, {})) {
        familiar->Clear();
        familiar->RemoveFromParent();
        Familiars::Instance().ReturnObject(familiar);
    }
    // When the party comes to the front, the interface has its own.
    for (const Ref<FamiliarSlot>& spare : spareSlots)
        std::erase(slots, spare.Get());
    // Until the next Init, unlocks and changes of heroes are ignored.
    inited = false;
}

void FamiliarDisplay::Update(float elapsed)
{
    // Goes by index and reads the size anew each time, because an update can lead to slots being
    // added or removed, which would break iterators.
    if (!familiars.empty())
        for (std::size_t i = 0; i < slots.size(); ++i)
            if (!slots[i]->IsEmpty()) // most are
                slots[i]->Update(elapsed);
    placement->Update();
}

Familiar* FamiliarDisplay::GetFamiliarByID(std::int32_t id) const
{
    for (const Ref<Familiar>& familiar : familiars)
        if (familiar->Def().ID == id)
            return familiar;
    return nullptr;
}

// Tells who belongs there by the defs, even if the familiar does not sit there yet;
// PlaceFamiliarsInSlots and MatchFamiliarToSlot turn this into a real seat.
Familiar* FamiliarDisplay::GetAssignedFamiliar(AssignmentType type, std::int32_t number) const
{
    const std::int32_t party = Party().GameInstanceId();
    for (const Ref<Familiar>& familiar : familiars)
        if (familiar->Def().Assignment == type && familiar->Def().GetInstanceAssignmentSlot(party) == number)
            return familiar;
    return nullptr;
}

Familiar* FamiliarDisplay::GetNextFamiliar() const
{
    std::vector<Familiar*> free;
    for (const Ref<Familiar>& familiar : familiars)
        if (!familiar->Def().IsAssigned())
            free.push_back(familiar);
    // Null means that all familiars are at work. Otherwise it is the first free one in loading
    // order, unless the settings ask for a random pick.
    if (free.empty())
        return nullptr;
    if (!GameSettings::Instance().RandomFamiliars())
        return free.front();
    return free[std::size_t(engine::LooksRandom().Next(0, std::int32_t(free.size())))];
}

// --- Moves

bool FamiliarDisplay::MoveTo(FamiliarSlot* slot, Familiar* familiar)
{
    // Callers pass the results of lookups without testing them, so a missing slot or familiar ends
    // here as not moved.
    if (!slot || !familiar)
        return false;
    // A familiar that already has a slot changes places with the target, so whoever sat there gets
    // the old slot and is not lost.
    if (FamiliarSlot* from = GetSlot(*familiar))
        slot->Swap(*from);
    else
        slot->Init(familiar, true);
    return true;
}

void FamiliarDisplay::AssignFamiliarToSlot(FamiliarSlot* slot, Familiar* familiar)
{
    MoveTo(slot, familiar);
}

bool FamiliarDisplay::PlaceInEmptySlot(Familiar& familiar)
{
    // Takes the first empty slot of the collection, and returns false when it is full.
    const auto free = std::ranges::find_if(slots,
        [](const FamiliarSlot* slot) { return slot->GetAssignmentType() == AssignmentType::None && slot->IsEmpty(); });
    return free != slots.end() && MoveTo(*free, &familiar);
}

bool FamiliarDisplay::PlaceInEmptySlot(FamiliarDef& def, bool addToInstanceIfNecessary)
{
    Familiar* familiar = GetFamiliarByID(def.ID);
    // A familiar that this party does not have yet is added only on request, and only if its def
    // has no work assigned.
    if (!familiar && addToInstanceIfNecessary && !def.IsAssigned())
        familiar = &AddFamiliar(def);
    return familiar && PlaceInEmptySlot(*familiar);
}

bool FamiliarDisplay::SetAssignment(FamiliarDef& def, AssignmentType type, std::int32_t number)
{
    return MoveTo(GetFamiliarSlotByAssignment(type, number), GetFamiliarByID(def.ID));
}

bool FamiliarDisplay::SetAssignmentFromLoad(FamiliarDef& def, AssignmentType type, std::int32_t number)
{
    FamiliarSlot* const slot = GetFamiliarSlotByAssignment(type, number);
    // Roaming ultimates are accepted only while the ultimate bar has been set and its slots are
    // enabled.
    if (!slot || (type == AssignmentType::Ultimates && (!ultimateSlots || !ultimateSlots->Enabled)))
        return false;
    // Click damage is numbered far beyond the seats and would fail the test for heroes, so it is
    // let through.
    if (number != ClickDamageSeat) {
        // It is enough that the shown heroes reach this far. With heroes at seats 1, 2 and 5,
        // number 4 is accepted and 6 is refused.
        const auto isSeated = [number](const Hero* hero) { return hero->Def().SeatID >= number; };
        if (type == AssignmentType::Seat && !std::ranges::any_of(Party().HeroHandler().ShowHeroes(), isSeated))
            return false;
        if (type == AssignmentType::UltimateSpecific && !slot->Dropable)
            return false;
    }
    return MoveTo(slot, GetFamiliarByID(def.ID));
}

void FamiliarDisplay::AssignDisabledUltFamiliar(FamiliarDef& def, FamiliarSlot& ultSlot)
{
    // Finds the familiar in the collection by its id and swaps directly, so the conditions of
    // SetAssignmentFromLoad are not asked for. The copy keeps the loop valid during the swap.
    for (FamiliarSlot* slot : std::vector(slots))
        if (slot->GetAssignmentType() == AssignmentType::None && slot->GetFamiliar()
            && slot->GetFamiliar()->Def().ID == def.ID)
            ultSlot.Swap(*slot);
}

void FamiliarDisplay::SetSkin(FamiliarDef& def, FamiliarSkinDef* skin)
{
    // The def is changed before the event fires, so listeners already read the new skin. The event
    // also fires when the familiar is not in this party.
    def.SkinDef = skin;
    if (Familiar* const familiar = GetFamiliarByID(def.ID))
        familiar->SetSkinDef(skin);
    GetUserData().EventDispatcher().FireFamiliarSkinChanged(def);
}

void FamiliarDisplay::MatchFamiliarToSlot(FamiliarSlot& slot)
{
    // With nobody assigned, Init gets null and the slot is emptied.
    slot.Init(GetAssignedFamiliar(slot.GetAssignmentType(), slot.AssignmentSlot()), true);
}

void FamiliarDisplay::RemoveAllFamiliars(bool fromDisplay)
{
    ShouldBeRemovingReason = "RemoveAllFamiliars";
    for (const Ref<Familiar>& familiar : std::vector(familiars)) {
        if (!familiar->Def().IsAssigned())
            continue;
        const FamiliarSlot* const slot = familiar->CurrentSlot();
        // While placement shows, familiars in slots of the other target stay at work: with the
        // main interface on show, those in the potion dialog are kept. If nothing shows, all are
        // taken off.
        if (fromDisplay && placement->Showing() && slot && slot->DropTarget != PlacementTarget())
            continue;
        // Familiars that find the collection full stay where they are.
        PlaceInEmptySlot(*familiar);
    }
    ShouldBeRemovingReason.clear();
}

// --- Looks

void FamiliarDisplay::FadeIn()
{
    // Starts from the present alpha, so turning round in the middle of a fade makes no jump.
    fadeTween.Init(Bind<&FamiliarDisplay::Fade>(this), engine::SimpleTween::EaseLinear, Alpha(), 1, FadeTime);
}

void FamiliarDisplay::FadeOut(Callback<void()> done)
{
    fadeTween.Init(Bind<&FamiliarDisplay::Fade>(this), engine::SimpleTween::EaseLinear, Alpha(), 0, FadeTime);
    fadeTween.OnFinish = std::move(done);
}

// From here on the calls only pass through to placement, which holds the state of showing and
// dragging; slots and dialogs need to know just the display.
void FamiliarDisplay::ShowDragLocations(FamiliarPlacementType type, bool keep)
{
    placement->Show(type, keep);
}
void FamiliarDisplay::HideDragLocations(FamiliarPlacementType type)
{
    placement->Hide(type);
}
void FamiliarDisplay::Close()
{
    placement->Close();
}
void FamiliarDisplay::BeginDrag(FamiliarDef& def)
{
    placement->BeginDrag(def);
}
bool FamiliarDisplay::Drop(FamiliarSlot& slot, Vector2 place)
{
    return placement->Drop(slot, place);
}
void FamiliarDisplay::DrawUltimateSlots()
{
    placement->DrawUltimateSlots();
}
void FamiliarDisplay::LiftFamiliar(FamiliarSlot& slot)
{
    placement->LiftFamiliar(slot);
}
void FamiliarDisplay::SetDragSlot(FamiliarSlot* to)
{
    placement->SetDragSlot(to);
}
bool FamiliarDisplay::KeepShowing() const
{
    return placement->KeepShowing();
}
bool FamiliarDisplay::HotKeyShowing() const
{
    return placement->HotKeyShowing();
}
FamiliarPlacementTarget FamiliarDisplay::PlacementTarget() const
{
    return placement->Target();
}
// The target set here decides which slots RemoveAllFamiliars clears while placement shows, by
// comparison with their DropTarget.
void FamiliarDisplay::SetPlacementTarget(FamiliarPlacementTarget to)
{
    placement->SetTarget(to);
}
engine::Drawable& FamiliarDisplay::DragLayer() const
{
    return placement->DragLayer();
}
void FamiliarDisplay::ShowFamiliarTip(FamiliarSlot& slot, std::int32_t count)
{
    placement->ShowTip(slot, count);
}
void FamiliarDisplay::HideFamiliarTip()
{
    placement->HideTip();
}
void FamiliarDisplay::UpdateFamiliarTip(FamiliarSlot& slot, std::int32_t count)
{
    placement->UpdateTip(slot, count);
}

}
