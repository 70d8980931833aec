/*
 * Keeps the items that heroes wear and the count of those found, and runs the effects of worn
 * items while their hero is in play. ReadData fills both lists and the index by hero, whose plain
 * pointers rely on currentLoot to keep the items alive. SetHeroLootState decides where a hero's
 * effects act and remembers it in activeIn; parties starting or stopping and heroes changing party
 * all lead there. It works only between InitActive and ResetActive. AddLoot, TakeOff and AddToWorn
 * change what is worn and collect in Consequences what has to be told afterwards.
 */
#include "game/user/features/user_loot_handler.h"

#include "base/log.h"
#include "engine/core/util/utils_comparison.h"
#include "engine/foundation/safe_read.h"
#include "game/app/game.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/items/legendary_effect_def.h"
#include "game/defs/items/legendary_loot_def.h"
#include "game/defs/items/loot_def.h"
#include "game/defs/items/rarity.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/effects/core/effect.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/user/features/loot_consequences.h"
#include "game/user/features/user_hero_handler.h"
#include "game/user/party/user_instance_hero_handler.h"

namespace game
{

// --- What is worn and what was found

const std::vector<LootDef*>& UserLootHandler::GetLootByHeroID(std::int32_t heroID) const
{
    // The result is a reference into the index or to this shared empty list, so copy it before
    // doing what may change the hero's items.
    static const std::vector<LootDef*> none;
    const std::vector<LootDef*>* const items = lootByHeroID.Find(heroID);
    return items ? *items : none;
}

LootDef* UserLootHandler::GetLootByID(std::int32_t id) const
{
    const auto found = std::ranges::find(currentLoot, id, [](const Ref<LootDef>& item) { return item->ID; });
    return found == currentLoot.end() ? nullptr : found->Get();
}

std::int32_t UserLootHandler::GetEquipmentCount(const LootDef& def) const
{
    const auto found = std::ranges::find(inventoryLoot, def.ID, [](const Ref<LootDef>& item) { return item->ID; });
    return found == inventoryLoot.end() ? 0 : (*found)->Count;
}

std::int32_t UserLootHandler::GetLootCountComparison(std::string_view comparison, std::int32_t rarity) const
{
    const auto op = engine::Utils::GetComparisonOp(comparison);
    return static_cast<std::int32_t>(std::ranges::count_if(currentLoot, [=](const Ref<LootDef>& item) {
        return engine::Utils::MakeComparison(static_cast<std::int32_t>(item->RarityValue()), op, rarity);
    }));
}

void UserLootHandler::CountFound(const LootDef& def, std::int32_t count)
{
    // One entry for each item id: found twice, it has a Count of 2. The entry is a copy, so the
    // definition's own Count isn't touched.
    const auto found = std::ranges::find(inventoryLoot, def.ID, [](const Ref<LootDef>& item) { return item->ID; });
    if (found != inventoryLoot.end()) {
        (*found)->Count += count;
        return;
    }
    inventoryLoot.push_back(def.Copy());
    inventoryLoot.back()->Count = count;
}

// --- Reading

void UserLootHandler::ReadData(const Json& details)
{
    // Data without loot leaves the items as they are; an empty list removes them all.
    if (!details.Has("loot"_sym))
        return;
    currentLoot.clear();
    inventoryLoot.clear();
    for (const Json& record : details["loot"_sym].Items())
        ReadItem(record);
    // Has to follow at once, since the index still points to items of the cleared list.
    IndexLoot();
}

void UserLootHandler::ReadItem(const Json& record)
{
    const std::int32_t hero = SafeRead::Int(record, "hero_id"_sym, -1);
    if (hero == -1)
        return;
    const std::int32_t slot = SafeRead::Int(record, "slot_id"_sym, -1);
    const LootDef* const def
        = LootDef::GetLootByHSR(hero, slot, GetRarity(SafeRead::Int(record, "rarity"_sym, -1), Rarity::Trash));
    // Without a definition the record's "found" counts are skipped as well.
    if (!def) {
        base::Log::Warning("Loading loot def returned null!");
        return;
    }
    currentLoot.push_back(def->Copy());
    currentLoot.back()->ReadUserData(record);
    // Keys are rarities, values are counts: 4 under "1" and 1 under "3" mean four finds of rarity
    // 1 and one of rarity 3, for this hero and slot. Numbers outside 0 to 5 are dropped before the
    // cast.
    if (const Json::Dictionary* const found = record["found"_sym].AsDictionary())
        for (const auto& [rarity, count] : *found)
            if (const auto number = Json(rarity.Text()).As<std::int32_t>(); number && *number >= 0 && *number <= 5)
                if (const LootDef* const item = LootDef::GetLootByHSR(hero, slot, static_cast<Rarity>(*number)))
                    CountFound(*item, count.To(0));
}

void UserLootHandler::IndexLoot()
{
    lootByHeroID.Clear();
    for (const Ref<LootDef>& item : currentLoot)
        lootByHeroID[item->HeroID].push_back(item);
}

// --- In play

void UserLootHandler::InitActive()
{
    // Set before the loop, because SetHeroLootState does nothing without it.
    inited = true;
    for (Hero* const hero : ParentUser().HeroHandler().Heroes())
        SetHeroLootState(*hero, true);
    ParentUser().EventDispatcher().HeroInstanceChanged.Add(Bind<&UserLootHandler::HeroChangedInstance>(this));
}

void UserLootHandler::ResetActive()
{
    // The reverse of InitActive: first no more news of moving heroes, which could switch effects
    // on again, then the effects off, and only then the flag, as SetHeroLootState still needs it.
    ParentUser().EventDispatcher().HeroInstanceChanged.Remove(Bind<&UserLootHandler::HeroChangedInstance>(this));
    for (Hero* const hero : ParentUser().HeroHandler().Heroes())
        SetHeroLootState(*hero, false);
    inited = false;
}

void UserLootHandler::ResetData(bool)
{
    // The next SetHeroLootState then starts from "acts nowhere" instead of comparing with a
    // controller from before the reset.
    activeIn.Clear();
}

void UserLootHandler::InstanceActivated(QuellaneGameInstance& party)
{
    SetLootStates(party, true);
}

void UserLootHandler::InstanceDeactivated(QuellaneGameInstance& party)
{
    SetLootStates(party, false);
}

void UserLootHandler::SetLootStates(QuellaneGameInstance& party, bool lootActive)
{
    for (Hero* const hero : party.HeroHandler().HeroesAvailableOrInInstance())
        SetHeroLootState(*hero, lootActive);
}

void UserLootHandler::HeroChangedInstance(Hero& hero)
{
    // True only permits the effects: if the hero now has no controller that is ready, they are
    // switched off all the same.
    SetHeroLootState(hero, true);
}

void UserLootHandler::SetHeroLootState(Hero& hero, bool lootActive)
{
    if (!inited)
        return;
    OstvarsGameController* const controller = hero.Controller();
    // Null means that the effects act nowhere. They need the caller's wish, an initialised
    // controller and a hero who may use equipment.
    OstvarsGameController* const acts
        = lootActive && controller && controller->Inited() && hero.ShouldApplyEquipment() ? controller : nullptr;
    OstvarsGameController*& actsNow = activeIn[hero.Def().ID];
    // Repeated calls end here, so effects aren't restarted. A hero who moves from one controller
    // to another passes, loses the effects of the old one and gets them anew in the other.
    if (actsNow == acts)
        return;
    // A copy, so that the loops don't depend on the index staying unchanged while effects come and
    // go.
    const std::vector<LootDef*> items = GetLootByHeroID(hero.Def().ID);
    if (actsNow)
        for (const LootDef* const item : items)
            RemoveLootEffects(*item);
    actsNow = acts;
    if (acts)
        for (LootDef* const item : items)
            AddLootEffects(*item);
}

// --- Effects of the items

bool UserLootHandler::HasActiveEffects(const LootDef& item) const
{
    // Asked by hero, not by item: true also for an item that has just been put on and has no
    // effects running yet.
    return activeIn.Get(item.HeroID) != nullptr;
}

void UserLootHandler::AddLootEffects(LootDef& item)
{
    Hero* const owner = ParentUser().HeroHandler().GetHeroByID(item.HeroID);
    if (!owner)
        return;
    // Makes a second call replace the effects rather than double them, which RefreshLoot relies
    // on.
    RemoveLootEffects(item);
    QuellaneGameInstance* const active = Game::Instance().ActiveValdrunsInstance();
    // An owner without a controller borrows that of the active party, if there is one.
    OstvarsGameController* const controller
        = owner->Controller() || !active ? owner->Controller() : active->Controller();
    const auto apply = [&](std::vector<Ref<Effect>>& applied, IEffectSource* source, EffectDef* def) {
        if (!def)
            return;
        const auto effect = New<Effect>(controller, source, def, owner, true);
        effect->SetName(item.Name);
        effect->SetOwner(owner);
        effect->BlockedFromDuplication = true;
        effect->CheckRequirementsAndApply();
        applied.push_back(effect);
    };
    ItemEffects& running = effects[item.ID];
    for (const Ref<LootEffectInfo>& info : item.Effects)
        apply(running.own, &item, info->GetEffectDef());
    if (item.IsLegendary())
        if (const LegendaryEffectDef* const legendary = item.Legendary->GetEffectDef())
            for (const Ref<EffectDef>& def : legendary->EffectDefs)
                apply(running.legendary, item.Legendary, def);
    for (EffectDef* const def : item.GetPigmentEffects())
        apply(running.pigments, &item, def);
    // Comes last, as it reaches only effects that are already in the groups.
    UpdateLootBonus(item);
}

void UserLootHandler::RemoveLootEffects(const LootDef& item)
{
    ItemEffects* const running = effects.Find(item.ID);
    if (!running)
        return;
    // Each group is emptied before its effects are destroyed, so a call that comes back here
    // meanwhile finds none to destroy twice.
    for (std::vector<Ref<Effect>>* const group : {&running->own, &running->legendary, &running->pigments})
        for (const Ref<Effect>& effect : std::exchange(*group, {}))
            effect->UnApplyDestroy();
}

void UserLootHandler::RefreshLoot(LootDef& item)
{
    if (HasActiveEffects(item))
        AddLootEffects(item);
}

// Pigments give the same to every item.
void UserLootHandler::UpdateLootBonus(LootDef& item)
{
    const ItemEffects* const running = effects.Find(item.ID);
    if (!running)
        return;
    // The item's own effects scale with its bonus, the legendary ones with that of the legendary
    // state.
    for (const Ref<Effect>& effect : running->own)
        effect->SetStaticBonusMult(item.GetMultBonus());
    if (item.IsLegendary())
        for (const Ref<Effect>& effect : running->legendary)
            effect->SetStaticBonusMult(item.Legendary->GetMultBonus());
}

void UserLootHandler::ApplyPigments(std::int32_t lootID, std::uint32_t pigments)
{
    LootDef* const item = GetLootByID(lootID);
    if (!item)
        return;
    // Changes the item only; running effects keep the old pigments until RefreshLoot.
    item->ApplyPigments(pigments);
    ParentUser().EventDispatcher().FireLootChanged(*item);
}

// --- New items, and those that they replace

// Better than what the hero wears there: he puts it on, and it takes over gild and enchantment of the others. These are
// taken off by TakeOff.
void UserLootHandler::AddLoot(LootDef& item, Consequences& consequences)
{
    // Counted even if the hero already wears something better and the item isn't put on.
    CountFound(item, 1);
    const auto isOfSlot
        = [&item](const Ref<LootDef>& other) { return other->HeroID == item.HeroID && other->SlotID == item.SlotID; };
    // Looked at before anything is changed, so an item that isn't good enough leaves the worn ones
    // untouched.
    for (const Ref<LootDef>& worn : currentLoot)
        if (isOfSlot(worn) && worn->RarityValue() > item.RarityValue())
            return;
    double enchant = 0;
    // Gild is the highest of all, enchant the sum: if the worn item has 12 levels, the new one
    // starts with 12 and the old one drops to 0.
    for (const Ref<LootDef>& worn : currentLoot)
        if (isOfSlot(worn) && worn->RarityValue() < item.RarityValue()) {
            item.Gild = std::max(item.Gild, worn->Gild);
            enchant += worn->Enchant.value_or(0);
            worn->Enchant = 0;
            consequences.changedItems.Add(worn);
        }
    item.Enchant = enchant;
    item.IsNewItem = true;
    // Only after the loops, since growing the list would invalidate their iterators. The item
    // itself is stored, not a copy.
    currentLoot.push_back(&item);
    lootByHeroID[item.HeroID].push_back(&item);
    if (Hero* const hero = item.AsHero())
        consequences.changedHeroes.Add(hero);
    if (HasActiveEffects(item))
        AddLootEffects(item);
}

void UserLootHandler::TakeOff(LootDef& item, Consequences& consequences)
{
    // This reference keeps the worn item alive after it leaves currentLoot, as the lines below
    // still use it. It may be another object than the one passed in, with the same id.
    const Ref<LootDef> worn = GetLootByID(item.ID);
    RemoveLootEffects(item);
    if (!worn)
        return;
    std::erase(currentLoot, worn);
    std::erase(lootByHeroID[worn->HeroID], worn.Get());
    if (Hero* const hero = worn->AsHero())
        consequences.changedHeroes.Add(hero);
}

void UserLootHandler::RemoveLoot(LootDef& item, UpdateMode mode)
{
    Consequences consequences;
    // The count of found items stays as it is.
    TakeOff(item, consequences);
    if (mode == UpdateMode::FullUpdateWithEvents)
        Tell(nullptr, consequences);
}

// The item worn in the duplicate's slot becomes shinier and gains levels.
void UserLootHandler::AddToWorn(
    const LootDef& duplicate, std::int32_t enchant, Shininess gild, Consequences& consequences)
{
    consequences.enchantSound = true;
    // The same item comes first; otherwise the first one in that slot, so a duplicate of another
    // rarity still helps what is worn. With nothing worn there, only the sound remains.
    Ref<LootDef> worn = GetLootByID(duplicate.ID);
    for (LootDef* const item : GetLootByHeroID(duplicate.HeroID))
        if (!worn && item->SlotID == duplicate.SlotID)
            worn = item;
    if (!worn)
        return;
    worn->Gild = std::max(worn->Gild, gild);
    // An item without an enchant value gains no levels, only gild.
    if (worn->Enchant)
        *worn->Enchant += enchant;
    consequences.changedItems.Add(worn);
    // Goes by the duplicate's gild, even if the worn item was shinier already.
    if (gild > Shininess::Bronze)
        consequences.shinyDuplicates.Add(worn);
    if (Hero* const hero = worn->AsHero()) {
        consequences.enchantedHeroes.Add(hero);
        // Adds up over several duplicates: 3 and then 5 levels are told as 8.
        if (worn->Enchant && enchant > 0)
            consequences.levelsGained[worn] += enchant;
    }
}

}
