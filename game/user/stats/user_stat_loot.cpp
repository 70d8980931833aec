/*
 * Turns opened chests and gained or equipped loot into statistics, one event at a time or by a
 * full recount. The event handlers add to the counts as things happen, and StepTo brings a count
 * up to a target in single steps so that listeners see each one. RunLootStatVerification instead
 * counts the loot held now, lowers counts that are too high and steps up those that are too low.
 * Loot gained offline goes through the same handlers as loot gained in play.
 */
#include "base/log.h"
#include "base/text.h"
#include "game/battle/heroes/hero.h"
#include "game/defs/items/loot_def.h"
#include "game/defs/items/rarity.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/user/account/user_data.h"
#include "game/user/features/chest_loot_details.h"
#include "game/user/features/user_hero_handler.h"
#include "game/user/features/user_loot_handler.h"
#include "game/user/stats/user_stat_handler.h"

// Statistics of chests and equipment.
namespace game
{

void UserStatHandler::GenericChestOpened(std::int32_t, std::int32_t count)
{
    AddToStatValue("TreasureChestsOpened"_sym, count);
}

void UserStatHandler::LootRarityGained(Rarity rarity, std::int32_t count)
{
    // These fields change before the LootGained event below, so its listeners already find the new
    // values.
    if (rarity == Rarity::Common)
        CommonLootGained += count;
    else if (rarity == Rarity::Uncommon)
        UncommonLootGained += count;
    else if (rarity == Rarity::Rare)
        RareLootGained += count;
    AddToStatValue("LootGained"_sym, count);
    if (rarity == Rarity::Epic)
        AddToStatValue("EpicLootGained"_sym, count);
}

void UserStatHandler::HeroLootGained(std::int32_t heroID)
{
    // An id of 0 names no hero, so there is nothing to tell. The statistic is computed when it is
    // read, so for hero 12 it is enough to raise "CountValdrunEquipSlotsFull(12)".
    if (heroID != 0)
        StatChanged(Symbol(base::Concat("CountValdrunEquipSlotsFull(", heroID, ")")));
}

void UserStatHandler::LootEquipped(LootDef& loot)
{
    SetStatMax("HighestGearLevel"_sym, 1);
    if (!ParentUser().HeroHandler().GetHeroByID(loot.HeroID))
        base::Log::Warning(
            base::Concat("Could not find a hero for the specified loot. Loot def hero ID: ", loot.HeroID));
    else
        StepTo("ValdrunsFullyEquipped"_sym, CountFullyEquippedHeroes());
}

void UserStatHandler::LootEnchantValueReached(double enchant)
{
    SetStatMax("HighestGearLevel"_sym, enchant + 1);
}

void UserStatHandler::LootBlacksmithLeveled(LootDef& loot)
{
    // Looks at what the hero wears in that slot, not at the loot passed in, which may be a mere
    // definition. An unknown hero, an empty slot or an item without an enchant changes nothing.
    const Hero* const hero = ParentUser().HeroHandler().GetHeroByID(loot.HeroID);
    const LootDef* const worn = hero ? hero->GetLootBySlotID(loot.SlotID) : nullptr;
    if (worn && worn->Enchant)
        LootEnchantValueReached(*worn->Enchant);
}

std::int32_t UserStatHandler::CountFullyEquippedHeroes() const
{
    // A set for each hero, so two entries for the same slot count once and can't make up for an
    // empty one.
    Dictionary<std::int32_t, Set<std::int32_t>> slots; // by hero
    for (const Ref<LootDef>& loot : ParentUser().LootHandler().CurrentLoot())
        if (!loot->IsTrinket())
            slots[loot->HeroID].Add(loot->SlotID);
    return static_cast<std::int32_t>(std::ranges::count_if(
        slots, [](const auto& hero) { return hero.value.Count() == UserLootHandler::LootSlots; }));
}

void UserStatHandler::StepTo(Symbol name, Quad target)
{
    constexpr std::int32_t mostSteps = 1000;
    // Limits the events for a large gap: from 0 to 5000, the value jumps to 4000 with one event
    // and takes the last 1000 in steps. A target below the present value does nothing here or in
    // the loop.
    if (target - GetStatValue(name) > mostSteps)
        SetStatValue(name, target - mostSteps);
    while (GetStatValue(name) < target) {
        const Quad before = GetStatValue(name);
        IncrementStatValue(name);
        if (GetStatValue(name) == before) { // too large to notice one more
            SetStatValue(name, target);
            return;
        }
    }
}

void UserStatHandler::RunLootStatVerification()
{
    const UserLootHandler& handler = ParentUser().LootHandler();
    std::int32_t found = 0, epic = 0;
    // Recounted from zero, as no event goes out under these names; the two counts with events are
    // gathered in locals and compared below.
    CommonLootGained = UncommonLootGained = RareLootGained = 0;
    for (const Ref<LootDef>& loot : handler.InventoryLoot()) {
        found += loot->Count;
        switch (loot->RarityValue()) {
        case Rarity::Common:
            CommonLootGained += loot->Count;
            break;
        case Rarity::Uncommon:
            UncommonLootGained += loot->Count;
            break;
        case Rarity::Rare:
            RareLootGained += loot->Count;
            break;
        case Rarity::Epic:
            epic += loot->Count;
            break;
        default:
            break;
        }
    }
    std::int32_t shiny = 0;
    double enchant = 0;
    for (const Ref<LootDef>& loot : handler.CurrentLoot()) {
        shiny += loot->Gild == Shininess::Shiny;
        enchant = std::max(enchant, loot->Enchant.value_or(0));
    }
    const std::int32_t fullyEquipped = CountFullyEquippedHeroes();
    const double gearLevel = enchant > 0 ? enchant + 1 : 0;

    // Counts that are too high are lowered without an event.
    LootGained = std::min(LootGained, found);
    // With 50 counted and 40 found, the line above has already set 40 and no step follows. With 30
    // counted, ten events lead up to 40.
    StepTo("LootGained"_sym, found);
    EpicLootGained = std::min(EpicLootGained, epic);
    StepTo("EpicLootGained"_sym, epic);
    StepTo("NumShinyGearObtained"_sym, shiny);
    ValdrunsFullyEquipped = std::min(ValdrunsFullyEquipped, fullyEquipped);
    StepTo("ValdrunsFullyEquipped"_sym, fullyEquipped);
    HighestGearLevel = std::min(HighestGearLevel, gearLevel);
    StepTo("HighestGearLevel"_sym, gearLevel);
    VerifiedLootStats = true;
}

void UserStatHandler::UpdateLootAcquiredOffline(const ChestLootList& gained)
{
    for (const Ref<ChestLootDetails>& details : gained) {
        LootDef* const loot = OstvarsGameDataSet::Instance().GetLootDefByID(details->AddLootID);
        if (!loot)
            continue;
        LootRarityGained(loot->RarityValue(), 1);
        HeroLootGained(loot->HeroID);
        if (details->CardShininess == Shininess::Shiny)
            ShinyLootShown();
        LootBlacksmithLeveled(*loot);
    }
    // Once after the whole list, since a hero's set may be completed by several of the items
    // together.
    StepTo("ValdrunsFullyEquipped"_sym, CountFullyEquippedHeroes());
}

}
