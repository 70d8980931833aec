/*
 * Shows a button for each hero in the formation who has an ultimate, in order of seat, with a
 * familiar slot on every button and an optional damage readout at the left. Init rebuilds the
 * whole bar and runs again when heroes or their ultimates come and go; smaller events only refresh
 * the button concerned. Buttons are pooled, while slots are kept by seat, so the familiar of a
 * seat can outlast its button. The order in Init matters: slots are assigned as buttons are added,
 * unused ones are retired, and only then does Layout run.
 */
#include "game/hud/bottombar/ultimates_bar.h"

#include "base/random.h"
#include "engine/display/drawable_event_dispatcher.h"
#include "engine/ui/kit.h"
#include "game/app/game_settings.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/battle/formation_save_v2_def.h"
#include "game/defs/heroes/attack_def.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/items/familiar_def.h"
#include "game/hud/bottombar/bottom_bar_top_piece.h"
#include "game/hud/bottombar/ultimates_bar_item.h"
#include "game/hud/notices/cinematic_popup.h"
#include "game/hud/ui_controller.h"
#include "game/rules/game_rules.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_instance_formation_save_handler.h"
#include "game/user/features/tikkor_core_data.h"
#include "game/user/features/user_tikkor_handler.h"
#include "game/user/party/user_instance_hero_handler.h"
#include "game/visuals/familiars/familiar.h"
#include "game/visuals/familiars/familiar_display.h"
#include "game/visuals/familiars/familiar_slot.h"
#include "game/visuals/familiars/ultimate_bar_familiar_slots.h"

namespace game
{

namespace
{

constexpr std::int32_t endPadding = 9, innerPadding = 4, readoutWidth = 110, lastSeat = 12;
constexpr std::int32_t slotSize = 32;

}

UltimatesBar::UltimatesBar(UIController& owner)
    : controller(owner.GameController()),
      owner(owner),
      familiarSlots(New<UltimateBarFamiliarSlots>(controller->GetFamiliarDisplay(), this)),
      background(New<BottomBarTopPiece>()),
      ultDPSHolder(New<engine::Drawable>()),
      tooltip(New<ColoredGameToolTip>()),
      tooltipData(controller)
{
    SetName("ultimates bar");
    addChild(familiarSlots);
    addChild(background);
    ultDPSHolder->SetX(8);
    ultDPSHolder->SetAdditionalMouseRect(Rect{0, 0, readoutWidth, 35});
    ultDPSHolder->Events().MouseEnter.Add(Bind<&UltimatesBar::ShowDamageTooltip>(this));
    ultDPSHolder->Events().MouseExit.Add(Bind<&UltimatesBar::HideDamageTooltip>(this));
    engine::AddGraphic(*ultDPSHolder, "UltBar_RedBanner", {0, 4})->SetMouseEnabled(false);
    ultDPSText = engine::AddLabel(*ultDPSHolder, "", "Zhavarr15", {.at = {40, 5}, .outlined = true});
    // Without the setting the holder still exists, but outside the tree, so other methods can use
    // it unchecked.
    if (GameSettings::Instance().NewDPS)
        addChild(ultDPSHolder);
}

void UltimatesBar::Update(float elapsed)
{
    for (const Ref<UltimatesBarItem>& item : items)
        item->Update(elapsed);
    familiarSlots->Update(elapsed);
}

// --- Heroes

std::vector<Hero*> UltimatesBar::HeroesWithUltimates(const Formation& formation)
{
    std::vector<Hero*> heroes;
    // Empty slots, escorts and heroes without an ultimate get no button.
    for (const FormationSlot* const slot : formation.Slots())
        if (Hero* const hero = slot->GetHero(); hero && !hero->IsEscort() && hero->UltimateAttack())
            heroes.push_back(hero);
    // The order decides both place and hotkey. Heroes with equal seats keep the order of their
    // slots.
    std::ranges::stable_sort(heroes, {}, [](const Hero* hero) { return hero->Def().SeatID; });
    return heroes;
}

void UltimatesBar::Init(Hero* only)
{
    Listen();
    const std::vector<Hero*> heroes = HeroesWithUltimates(controller->GetFormation());

    // Counted before the rebuild, so that LoadFamiliarsOfCore can tell whether buttons were added.
    const std::int32_t countBefore = CountUltimateItems();
    // Old buttons go to the pool, and AddItem takes them from there again. The tooltip is hidden
    // first, as its button may come back for another hero.
    for (const Ref<UltimatesBarItem>& item : std::exchange(items, {})) {
        item->HideToolTip();
        item->RemoveFromParent();
        spareItems.push_back(item);
    }
    // Only out of the tree: the slots stay in the map with their familiars, and AssignSlot adds
    // back those still needed.
    for (const auto& [seat, slot] : specificSlots)
        slot->RemoveFromParent();
    Set<std::int32_t> seats;
    for (std::size_t i = 0; i < heroes.size(); ++i) {
        AddItem(*heroes[i], std::int32_t(i));
        seats.Add(heroes[i]->Def().SeatID);
    }
    RetireSlots(seats);

    UpdateUltDPS();
    // An empty bar stays visible if it has the readout to show.
    const bool shown = GameSettings::Instance().NewDPS || !items.empty();
    ultDPSHolder->SetVisible(shown);
    background->SetVisible(shown);
    Layout();
    LoadFamiliarsOfCore(only, countBefore);
}

void UltimatesBar::AddItem(Hero& hero, std::int32_t index)
{
    if (spareItems.empty())
        spareItems.push_back(New<UltimatesBarItem>(controller));
    const Ref<UltimatesBarItem> item = std::move(spareItems.back());
    spareItems.pop_back();
    // The first nine get 1 to 9, the tenth gets 0 and later ones -1.
    item->Init(hero, index < 9 ? index + 1 : index == 9 ? 0 : -1);
    item->OnUltimateUsed = Bind<&UltimatesBar::UltimateClicked>(this);
    addChild(item);
    items.push_back(item);
    AssignSlot(hero, *item);
}

void UltimatesBar::Layout()
{
    const auto left = float(UltDPSWidth());
    std::int32_t x = endPadding;
    for (const Ref<UltimatesBarItem>& item : items) {
        item->SetPosition({float(x) + left, -8});
        // Each item has a slot here, since AddItem calls AssignSlot.
        FamiliarSlot& slot = *specificSlots[item->GetHero()->Def().SeatID];
        slot.SetPosition(item->Position());
        slot.CutoutBox().SetNineRect(DefaultNineRect);
        slot.CutoutBox().SetWidth(slotSize);
        slot.CutoutBox().SetHeight(slotSize);
        x += item->GetWidth() + innerPadding;
    }
    // Takes off the padding after the last button. Two buttons 40 wide without the readout bring x
    // from 9 to 97, and the bar is 102 wide.
    barWidth = float(x - innerPadding + endPadding) + left;
    background->Layout(std::int32_t(barWidth), 35);
    // Those two buttons give 82. Without any, x is still 9 and the sum would be -6, hence the
    // lower bound.
    familiarSlots->UpdateLayout(std::max(0, x - endPadding - innerPadding - 2));
    familiarSlots->SetPosition({left + endPadding, -52});
    owner.UpdateActionBarPosition();
    controller->GetFamiliarDisplay().DrawUltimateSlots(); // frames of slots don't move along
}

std::int32_t UltimatesBar::UltDPSWidth() const
{
    return GameSettings::Instance().NewDPS ? readoutWidth : 0;
}

float UltimatesBar::GetMaxBackgroundWidth(std::int32_t count) const
{
    // The width Layout would reach with count buttons of ItemWidth each. No buttons means no inner
    // padding, hence the lower bound of 0.
    return float(
        UltDPSWidth() + 2 * endPadding + count * UltimatesBarItem::ItemWidth + innerPadding * std::max(0, count - 1));
}

// --- Changes of heroes and ultimates

void UltimatesBar::Listen()
{
    // Init runs at each rebuild; without the flag every run would add all handlers once more.
    if (std::exchange(listens, true))
        return;
    ActiveCampaignEventDispatcher& events = controller->ActiveCampaign().EventDispatcher();
    events.HeroSlotChanged.Add(Bind<&UltimatesBar::HeroSlotChanged>(this));
    events.HeroAttackStarted.Add(Bind<&UltimatesBar::HeroAttackChanged>(this));
    events.HeroAttackEnded.Add(Bind<&UltimatesBar::HeroAttackChanged>(this));
    events.HeroUltimateAttackChanged.Add(Bind<&UltimatesBar::HeroUltimateAttackChanged>(this));
    events.HeroUltimateAttackTimerChanged.Add(Bind<&UltimatesBar::HeroTimerChanged>(this));
    events.HeroKilled.Add(Bind<&UltimatesBar::HeroStateChanged>(this));
    events.HeroRevived.Add(Bind<&UltimatesBar::HeroStateChanged>(this));
    events.HeroAttacksEnabledChanged.Add(Bind<&UltimatesBar::HeroStateChanged>(this));
    events.UltimateDPSChanged.Add(Bind<&UltimatesBar::UpdateUltDPS>(this));
    events.AreaChanged.Add(Bind<&UltimatesBar::AreaChanged>(this));
}

UltimatesBarItem* UltimatesBar::FindItem(const Hero& hero) const
{
    const auto found = std::ranges::find(items, &hero, &UltimatesBarItem::GetHero);
    return found == items.end() ? nullptr : found->Get();
}

UltimatesBarItem* UltimatesBar::GetHeroUltimate(std::int32_t heroID) const
{
    for (const Ref<UltimatesBarItem>& item : items)
        if (item->GetHero()->Def().ID == heroID)
            return item;
    return nullptr;
}

void UltimatesBar::HeroSlotChanged(ActiveCampaignData&, Hero& hero)
{
    // A hero who came may need a button and one who left must lose his, so the bar is rebuilt.
    // Passing him on limits which seats get familiars from a core's save.
    Init(&hero);
}

void UltimatesBar::HeroUltimateAttackChanged(ActiveCampaignData&, Hero& hero, AttackDef* attack)
{
    UltimatesBarItem* const item = FindItem(hero);
    // Another ultimate for a hero with a button only refreshes it, under the same hotkey. If he
    // gains his first or loses his last, the number of buttons changes and the bar is rebuilt.
    // With neither button nor attack there is nothing to do.
    if (item && attack)
        item->Init(hero, item->Hotkey());
    else if (item || attack)
        Init(&hero);
}

void UltimatesBar::HeroAttackChanged(ActiveCampaignData& campaign, Hero& hero, HeroAttackInstance&)
{
    HeroStateChanged(campaign, hero);
}

void UltimatesBar::HeroStateChanged(ActiveCampaignData&, Hero& hero)
{
    if (UltimatesBarItem* const item = FindItem(hero))
        item->UpdateButtonEnabled();
}

void UltimatesBar::HeroTimerChanged(ActiveCampaignData&, Hero& hero, AttackDef* attack)
{
    UltimatesBarItem* const item = FindItem(hero);
    // Timers of an attack other than the one on the button are ignored.
    if (item && item->UltimateAttack() == attack)
        item->UpdateCooldownText();
}

void UltimatesBar::AreaChanged()
{
    for (const Ref<UltimatesBarItem>& item : items)
        item->UpdateButtonEnabled();
    // An open tooltip would otherwise keep the text from before the change.
    if (tooltipShown)
        FillDamageTooltip();
}

// --- Use

void UltimatesBar::UltimateClicked(Hero& hero, AttackDef& attack)
{
    const GameRules* const rules = controller->CurrentRules();
    // The hero, the rules and the cinematic popup must all permit it; without current rules
    // nothing is queued.
    if (hero.ShouldAllowUlts() && rules && rules->AllowUltimates && !owner.GetCinematicPopup().CinematicShowing())
        attack.Queue();
}

UltimatesBarItem* UltimatesBar::GetRandomAvailableUltimate() const
{
    std::vector<UltimatesBarItem*> ready;
    // Gathers the ready buttons first, so that the draw is among those alone. With none ready the
    // result is null.
    for (const Ref<UltimatesBarItem>& item : items)
        if (item->CanBeTriggered())
            ready.push_back(item);
    return ready.empty() ? nullptr : ready[std::size_t(base::EngineRandom().Next(0, std::int32_t(ready.size())))];
}

// --- Familiars on the buttons

void UltimatesBar::AssignSlot(Hero& hero, UltimatesBarItem& item)
{
    const std::int32_t seat = hero.Def().SeatID;
    FamiliarDisplay& familiars = controller->GetFamiliarDisplay();
    // The lookup makes an empty entry for a new seat; the reference then fills it in place.
    Ref<FamiliarSlot>& slot = specificSlots[seat];
    const bool isNew = !slot;
    if (isNew)
        slot = New<FamiliarSlot>(familiars);
    addChild(slot);
    // Done at each rebuild, because the seat may now have another button from the pool and the
    // callback must point to that one. It returns true even if the ultimate wasn't ready.
    slot->SetAssignment(AssignmentType::UltimateSpecific, seat, Bind(&item, [button = &item] {
        if (button->UltimateAttack() && button->UltimateAttack()->Ready())
            button->UltimateClicked();
        return true;
    }));
    if (isNew)
        familiars.AddSlot(*slot);
    // The familiar that RetireSlots took from this seat comes back, and is forgotten there so that
    // it returns only once.
    if (FamiliarDef* const familiar = removedFamiliars.Get(seat)) {
        removedFamiliars.Remove(seat);
        familiars.AssignDisabledUltFamiliar(*familiar, *slot);
    }
    slot->Dropable = true;
}

// A button that is gone gives its familiar away, and gets it back when it returns.
void UltimatesBar::RetireSlots(const Set<std::int32_t>& usedSeats)
{
    for (const auto& [seat, slot] : specificSlots) {
        if (usedSeats.Contains(seat))
            continue;
        // Read before the slot is assigned anew and the familiar moved. An empty slot leaves an
        // earlier entry alone, so a familiar is still remembered after several rebuilds without
        // its button.
        Familiar* const familiar = slot->GetFamiliar();
        if (familiar)
            removedFamiliars[seat] = &familiar->Def();
        // Without the callback this time, since the button it would use is back in the pool.
        slot->SetAssignment(AssignmentType::UltimateSpecific, seat);
        if (familiar)
            controller->GetFamiliarDisplay().PlaceInEmptySlot(*familiar);
        slot->Dropable = false;
    }
}

void UltimatesBar::AdventureReset()
{
    // Unlike RetireSlots, this remembers no familiar, and clears those remembered before, so none
    // returns to its seat by itself.
    for (const auto& [seat, slot] : specificSlots) {
        if (Familiar* const familiar = slot->GetFamiliar())
            controller->GetFamiliarDisplay().PlaceInEmptySlot(*familiar);
        slot->Dropable = false;
    }
    removedFamiliars.Clear();
}

// The automation core that runs the party brings its familiars along, as soon as there are buttons for them.
void UltimatesBar::LoadFamiliarsOfCore(const Hero* only, std::int32_t countBefore)
{
    // Goes on only if buttons were added: from 2 to 3 it does, from 3 to 3 or to 2 it doesn't.
    if (CountUltimateItems() <= countBefore)
        return;
    QuellaneGameInstance& party = controller->GameInstance();
    UserTikkorHandler& cores = controller->GetUserData().TikkorHandler();
    UserInstanceFormationSaveHandler& saves = party.FormationSaveHandler();
    const FormationSaveV2Def* const save = cores.GetFormationSaveFromCoreSave(saves.FormationCampaignID(), party);
    const TikkorCoreData* const core = cores.GetTikkorCoreDataByInstance(party.GameInstanceId());
    // Needs a save, a core for this party, and that core's leave to load a formation.
    if (!save || !core || !core->CanLoadFormation())
        return;
    const std::vector<FamiliarSet> sets = save->GetFamiliarsInOrder();
    const auto has = [&](AssignmentType type) {
        return std::ranges::any_of(sets, [type](const FamiliarSet& set) {
            return UserInstanceFormationSaveHandler::StringToAssignment(set.FamiliarType.Text()) == type;
        });
    };
    // The shared slots are filled only when the bar had no buttons before; slots of single seats
    // also when it grows later.
    if (countBefore == 0 && has(AssignmentType::Ultimates))
        saves.LoadFamiliars(sets, AssignmentType::Ultimates);
    if (!has(AssignmentType::UltimateSpecific))
        return;
    std::vector<std::int32_t> ignoredSeats;
    for (std::int32_t seat = 1; seat <= lastSeat; ++seat) {
        const Hero* const hero = party.HeroHandler().GetHeroInSeat(seat);
        // An empty seat counts as saved, so it is not ignored on that ground.
        const bool isSaved = !hero || std::ranges::find(save->Formation, hero->Def().ID) != save->Formation.end();
        // If the change came from a hero in seat 4, every other seat is ignored, and seat 4 too if
        // the save's formation lacks him. Without such a hero only seats whose hero isn't in the
        // save are left out.
        if (!isSaved || (only && only->Def().SeatID != seat))
            ignoredSeats.push_back(seat);
    }
    saves.LoadFamiliars(sets, AssignmentType::UltimateSpecific, ignoredSeats);
}

}
