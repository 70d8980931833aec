/*
 * Does the work of familiars in the slots made by EnsureSlot, which binds one of these member
 * functions to each slot and calls it with the slot's number and its current familiar. An action
 * looks up party, hero or buff afresh on each call and leaves quietly when something is lacking.
 * Seats buy upgrades and levels, potion slots use buffs from the inventory, and roaming familiars
 * walk between tries at an ultimate. The last part matches the ultimate slots of a background
 * party to its formation, first by the core's formation save, then by what was remembered at the
 * start.
 */
#include "engine/core/util/utils_random.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/battle/familiar_set.h"
#include "game/defs/battle/formation_save_v2_def.h"
#include "game/defs/heroes/attack_def.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/heroes/upgrade_def.h"
#include "game/defs/items/buff_def.h"
#include "game/defs/items/familiar_def.h"
#include "game/dialogs/features/potion_manager_dialog.h"
#include "game/dialogs/features/specialization_dialog.h"
#include "game/dialogs/inventory/inventory_item.h"
#include "game/hud/bottombar/bottom_bar.h"
#include "game/hud/bottombar/hero_box_level_up_button.h"
#include "game/rules/game_rules.h"
#include "game/user/account/user_buff_handler.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_instance_formation_save_handler.h"
#include "game/user/features/tikkor_core_data.h"
#include "game/user/features/user_hero_handler.h"
#include "game/user/features/user_tikkor_handler.h"
#include "game/user/party/user_instance_buff_handler.h"
#include "game/user/party/user_instance_hero_handler.h"
#include "game/visuals/familiars/familiar.h"
#include "game/visuals/familiars/familiar_display.h"
#include "game/visuals/familiars/familiar_slot.h"

// Actions of familiars in the slots that the display makes itself. In background parties these are all slots, in the
// party on the screen only those of the potions.
namespace game
{

namespace
{

// Shares the type Seat with the heroes' seats but has no hero, so code that goes over Seat slots
// must test for this number before it asks for one.
constexpr std::int32_t ClickDamageSeat = 99;
constexpr float WanderWidth = 300;
constexpr float WanderSpeed = 30;

bool IsInUltimate(const Hero& hero)
{
    const HeroAttackInstance* const attack = hero.Attacking() ? hero.CurrentAttack() : nullptr;
    return attack && attack->GetAttackDef() == hero.UltimateAttack();
}

bool IsReady(const Hero& hero)
{
    return hero.Type() == HeroType::Hero && hero.UltimateAttack() && hero.UltimateAttack()->Ready();
}

}

// --- Levels

bool FamiliarDisplay::LevelUpHero(std::int32_t seat, Familiar&)
{
    QuellaneGameInstance& party = Party();
    UserInstanceHeroHandler& heroes = party.HeroHandler();
    Hero* const hero = heroes.GetHeroInSeat(seat);
    GameRules* const rules = controller.CurrentRules();
    // While the specialization dialog is open for this hero, nothing is bought for it.
    if (!hero || !rules || SpecializationDialog::IsOpenFor(hero->Def()))
        return true;
    const std::vector<UpgradeDef*> next = hero->GetNextUpgrades(party);
    // An upgrade whose level is reached goes before further levels, and one call does only one of
    // the two. Past this point a next upgrade, if there is one, lies above the hero's level.
    if (!next.empty() && hero->Level() >= next.front()->RequiredLevel) {
        hero->AddUpgradesInLevelRange(next.front()->RequiredLevel, 1, false);
        return true;
    }
    // A hero at level 0 gets a single level whatever amount is chosen. A negative amount stands
    // for all levels up to the next upgrade: at level 37 with an upgrade at 50, wanted becomes 13.
    const std::int32_t selected = hero->Level() == 0 ? 1 : BottomBar::SavedLevelUpAmount();
    std::int32_t wanted = selected;
    if (wanted < 0) {
        if (next.empty())
            return true;
        wanted = next.front()->RequiredLevel - hero->Level();
    }
    if (wanted < 1 || !heroes.CanPurchaseHero(hero->Def().ID, true) || !heroes.AvailableOrInInstance(*hero))
        return true;
    const Quad gold = controller.ActiveCampaign().Gold();
    // Only a fixed amount waits for its full price. With a negative choice this test is passed
    // over, so part of the way to the upgrade can be bought.
    if (selected > 0 && gold < hero->FutureLevelCost(selected, *rules))
        return true; // the familiar saves until the chosen number of levels can be paid
    const std::int32_t levels = HeroBoxLevelUpButton::GetMaxAmountOfLevels(*rules, wanted, gold,
        Bind(hero, [hero](std::int32_t count, GameRules& of) { return hero->FutureLevelCost(count, of); }));
    if (levels >= 1)
        hero->BulkLevelUp(party, levels, true, true, false);
    return true;
}

bool FamiliarDisplay::LevelUpClick(std::int32_t, Familiar&)
{
    // Click damage has no next upgrade to aim for here, so a negative amount or 0 becomes 1, while
    // 25 stays 25.
    controller.ActiveCampaign().BuyClickLevels(std::max(1, BottomBar::SavedLevelUpAmount()));
    return true;
}

std::int32_t FamiliarDisplay::LevelAt(const FamiliarSlot& slot) const
{
    // Tested first because no hero belongs to this number. A seat without a hero counts as level
    // 0.
    if (slot.AssignmentSlot() == ClickDamageSeat)
        return Party().ClickLevel;
    const Hero* const hero = slot.GetAssignedHero();
    return hero ? hero->Level() : 0;
}

// Goes in rounds, one action per slot, so that all seats draw on the gold in turn instead of the
// first one spending it alone. The gains are added to what slotsLeveled already holds.
void FamiliarDisplay::FireAllSeatFamiliars(std::int32_t count, Dictionary<std::int32_t, std::int32_t>& slotsLeveled)
{
    std::vector<FamiliarSlot*> working;
    for (FamiliarSlot* slot : slots)
        if (slot->GetAssignmentType() == AssignmentType::Seat && !slot->IsEmpty()
            && (slot->AssignmentSlot() == ClickDamageSeat || slot->GetAssignedHero()))
            working.push_back(slot);
    // The predicate acts as well as tests; erase_if applies it exactly once to each slot. A slot
    // that gains no level leaves the list, and the loop ends early when none are left. With a
    // count of 5 and gains of 10, 10 and 0, a slot adds 20 and is not called in rounds four and
    // five.
    for (std::int32_t i = 0; i < count && !working.empty(); ++i)
        std::erase_if(working, [&](FamiliarSlot* slot) {
            const std::int32_t before = LevelAt(*slot);
            slot->CallClickFunction();
            const std::int32_t gained = LevelAt(*slot) - before;
            slotsLeveled[slot->AssignmentSlot()] += gained;
            return gained == 0;
        });
}

// --- Ultimates

bool FamiliarDisplay::FireUltimate(std::int32_t seat, Familiar&)
{
    Hero* const hero = Party().HeroHandler().GetHeroInSeat(seat);
    const GameRules* const rules = controller.CurrentRules();
    // The hero must stand in the formation of this very party, since a hero can be active in
    // another one. IsReady also proves that the ultimate exists, which Queue below relies on.
    // Without current rules no ban applies.
    if (!hero || !hero->Slot() || hero->ActiveGameInstanceId != Party().GameInstanceId() || !hero->Alive()
        || !hero->UltimateAttackEnabled || !hero->ShouldAllowUlts() || !IsReady(*hero) || IsInUltimate(*hero)
        || (rules && !rules->AllowUltimates))
        return true;
    hero->UltimateAttack()->Queue();
    return true;
}

void FamiliarDisplay::Wander(Familiar& familiar, ClickFunction then)
{
    // The slot itself slides, to a random x between 0 and 300 at a y of 0, and the next step runs
    // on arrival. The familiar is held weakly, because it can be gone by then. Without a slot
    // nothing starts.
    if (FamiliarSlot* slot = familiar.CurrentSlot())
        slot->SlideTo({engine::Utils::RandomFloat() * WanderWidth, 0}, WanderSpeed,
            Bind(this, [this, slot, then, familiar = Weak<Familiar>(&familiar)] {
                if (familiar && slot->GetFamiliar() == familiar) // else it was taken off on its way
                    (this->*then)(slot->AssignmentSlot(), *familiar);
            }));
}

bool FamiliarDisplay::GoToRandomUltimate(std::int32_t, Familiar& familiar)
{
    // Walks first and fires on arrival, so a click on the slot never sets off an ultimate at once.
    Wander(familiar, &FamiliarDisplay::FireRandomUltimate);
    return true;
}

bool FamiliarDisplay::FireRandomUltimate(std::int32_t, Familiar& familiar)
{
    std::vector<AttackDef*> ready;
    for (const FormationSlot* slot : controller.GetFormation().Slots())
        if (const Hero* hero = slot->GetHero(); hero && IsReady(*hero))
            ready.push_back(hero->UltimateAttack());
    const GameRules* const rules = controller.CurrentRules();
    // With nothing ready, the familiar walks to GoToRandomUltimate, which sends it on another
    // walk, so two walks lie between two tries. Once something is ready the chain ends here, and
    // the next click starts it anew.
    if (ready.empty())
        Wander(familiar, &FamiliarDisplay::GoToRandomUltimate);
    else if (rules && rules->AllowUltimates)
        ready[std::size_t(engine::Utils::GetRandom(0, std::int32_t(ready.size())))]->Queue();
    return true;
}

// --- Potions

bool FamiliarDisplay::ClickAnyBuffType(std::int32_t number, Familiar& familiar)
{
    const BuffGroupDef* const group = PotionManagerDialog::GetBuffGroupForFamiliarAssignment(number);
    // Goes from the last id to the first and stops at the first buff used, so one call spends at
    // most one. With ids 1, 2, 3, where 3 is already active and 2 is in stock and allowed, 2 is
    // used and 1 is not touched.
    return group && std::any_of(group->BuffIDs.rbegin(), group->BuffIDs.rend(), [&](std::int32_t id) {
        return ClickBuffDef(id, familiar);
    });
}

bool FamiliarDisplay::ClickBuffDef(std::int32_t buffID, Familiar&)
{
    QuellaneGameInstance& party = Party();
    UserBuffHandler& buffs = GetUserData().BuffHandler();
    BuffDef* const held = buffs.GetInventoryBuff(buffID);
    // A running buff is not renewed, and reserved stock is left alone. The null test has to come
    // before held is asked for permission. ClickAnyBuffType goes on to its next id when this
    // returns false.
    if (party.BuffHandler().GetActiveBuff(buffID) || !held || buffs.GetUnreservedAmount(buffID) < 1
        || !held->ConfirmUserUsageAllowed(party))
        return false;
    InventoryItem::UseBuffFromInventory(party, *held, 1, {}, {}, false);
    return true;
}

// --- Ultimates of seats, in the background

void FamiliarDisplay::UpdateFamiliarUltsDroppableOffline()
{
    // SetAssignmentFromLoad and RecreateOfflineUltSpecificFamiliars go by this flag, so it has to
    // be renewed before they use it.
    for (FamiliarSlot* slot : GetAllFamiliarSlotsByType(AssignmentType::UltimateSpecific)) {
        const Hero* const hero = Party().HeroHandler().GetHeroInSeat(slot->AssignmentSlot());
        slot->Dropable = hero && hero->Slot() && hero->ActiveGameInstanceId == Party().GameInstanceId()
            && hero->Type() == HeroType::Hero && hero->UltimateAttack();
    }
}

// Familiars by seat, as the formation save of the party's automation core has them: ids in the order of the seats,
// where −k leaves out k seats.
Dictionary<std::int32_t, std::int32_t> FamiliarDisplay::UltimateFamiliarsOfCore() const
{
    Dictionary<std::int32_t, std::int32_t> found;
    QuellaneGameInstance& party = Party();
    UserTikkorHandler& cores = GetUserData().TikkorHandler();
    const FormationSaveV2Def* const save
        = cores.GetFormationSaveFromCoreSave(party.FormationSaveHandler().FormationCampaignID(), party);
    const TikkorCoreData* const core = cores.GetTikkorCoreDataByInstance(party.GameInstanceId());
    // An empty result makes the caller fall back on ultimatesAtStart for every seat.
    if (!save || !core || !core->CanLoadFormation())
        return found;
    for (const FamiliarSet& set : save->GetFamiliarsInOrder()) {
        if (UserInstanceFormationSaveHandler::StringToAssignment(set.FamiliarType.Text())
            != AssignmentType::UltimateSpecific)
            continue;
        // Seats count from 1. The list 7, −2, 9 puts familiar 7 at seat 1, leaves out seats 2 and
        // 3, and puts 9 at seat 4.
        std::int32_t seat = 1;
        for (const std::int32_t entry : set.FamiliarList) {
            if (entry < 0) {
                seat -= entry;
                continue;
            }
            const Hero* const hero = party.HeroHandler().GetHeroInSeat(seat);
            // A seat whose present hero is not in the saved formation gets no entry but is still
            // counted, or the later ids would slip to wrong seats.
            if (hero && std::ranges::find(save->Formation, hero->Def().ID) != save->Formation.end())
                found[seat] = entry;
            ++seat;
        }
        break;
    }
    return found;
}

void FamiliarDisplay::RecreateOfflineUltSpecificFamiliars()
{
    // Runs on events of the party, which also come before Init, after Clear and while the party is
    // on the screen.
    if (!inited || Party().IsActiveInstance())
        return;
    UpdateFamiliarUltsDroppableOffline();
    const Dictionary<std::int32_t, std::int32_t> remembered = UltimateFamiliarsOfCore();
    for (FamiliarSlot* slot : GetAllFamiliarSlotsByType(AssignmentType::UltimateSpecific)) {
        const std::int32_t seat = slot->AssignmentSlot();
        // The core's save goes before the familiar remembered from the start. −1 means that nobody
        // belongs here, as for a seat whose hero has left the formation; its familiar then goes
        // back to the collection. A slot that should be filled and already is keeps its familiar,
        // even if the id differs.
        const std::int32_t id = slot->Dropable ? remembered.Get(seat, ultimatesAtStart.Get(seat, -1)) : -1;
        if (id != -1 && slot->IsEmpty()) {
            Familiar* familiar = GetFamiliarByID(id);
            // The remembered familiar may be missing from this party or at work elsewhere, so a
            // free one takes over. If there is none, the null goes through to MoveTo, which then
            // does nothing.
            if (!familiar || familiar->Def().IsAssigned())
                familiar = GetNextFamiliar();
            AssignFamiliarToSlot(slot, familiar);
        } else if (id == -1 && !slot->IsEmpty())
            PlaceInEmptySlot(*slot->GetFamiliar());
    }
}

}
