/*
 * Reads item definitions, makes the account's copies of them and turns an item's state into
 * bonuses, effects and chest cards. A definition comes from ReadData, Copy makes an item from it,
 * and ReadUserData then lays gild, enchant and pigments over that copy. Effects and cards are made
 * when first asked for and kept. The chest details are built upon the chest card, so both show the
 * same state.
 */
#include "game/defs/items/loot_def.h"

#include "base/text.h"
#include "game/battle/active_campaign_data.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/field_reader.h"
#include "game/defs/heroes/party_of_hero.h"
#include "game/defs/items/kept_cards.h"
#include "game/defs/items/legendary_loot_def.h"
#include "game/defs/items/pigment_effect_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/user/account/user_data.h"
#include "game/user/features/chest_loot_details.h"
#include "game/user/features/user_hero_handler.h"

namespace game
{

namespace
{

constexpr double bonusPerEnchantLevel = 0.004;
constexpr std::int32_t mostPigments = 32;

}

LootEffectInfo::LootEffectInfo(const Json& record)
    : BaseEffectString(SafeRead::GetString(record, "effect_string"_sym)),
      Data(record)
{
}

EffectDef* LootEffectInfo::GetEffectDef() const
{
    // The optional tells "not tried yet" from "tried, and there is none", so a string that yields
    // no effect is parsed only once.
    if (!effect)
        effect = EffectDef::GetEffectDefFromString(BaseEffectString, Data);
    return *effect;
}

void LootDef::ReadData(const Json& record)
{
    const FieldReader read(record);
    read("id"_sym, ID);
    read("name"_sym, Name);
    read("description"_sym, Description);
    read("graphic_id"_sym, Graphic);
    read("hero_id"_sym, HeroID);
    // The old effects go only if the record brings new ones. A partial record without the key
    // keeps them, and the loop below must not add to a list that is already filled.
    if (record.Has("effects"_sym))
        Effects.clear();
    for (const Json& effect : SafeRead::ListObject(record, "effects"_sym))
        Effects.push_back(New<LootEffectInfo>(effect));
    read("odds"_sym, Odds);
    if (record.Has("rarity"_sym)) {
        const std::int32_t number = SafeRead::Int(record, "rarity"_sym);
        // A number outside 0 to 5 becomes Common, so the cast can't make a rarity that doesn't
        // exist.
        rarity = number >= 0 && number <= 5 ? static_cast<Rarity>(number) : Rarity::Common;
    }
    read("slot_id"_sym, SlotID);
    if (record.Has("golden"_sym)) // whatever its value
        Gild = Shininess::Gold;
    read("allow_ge"_sym, AllowGE);
    mostEnchantByGild.Clear();
    if (record.Has("max_level"_sym))
        mostEnchantByGild = SafeRead::DictIntDouble(record, "max_level"_sym);
    RenewCards(*this, chestCard, chestLoot);
}

Ref<LootDef> LootDef::Copy() const
{
    // Gild, enchant and pigments carry over from the source. The effect infos are shared with it,
    // so an effect made through one copy serves the others too.
    const auto copy = New<LootDef>(*this);
    copy->Count = 1;
    copy->IsNewItem = false;
    copy->Legendary = nullptr;
    return copy;
}

// The battle asks its party by itself.
EffectKeyCollection& LootDef::EffectKeys()
{
    return PartyOf(AsHero()).KeysOf(*this);
}

Hero* LootDef::AsHero()
{
    return IsTrinket() ? nullptr : UserData::Instance().HeroHandler().GetHeroByID(HeroID);
}

bool LootDef::IsLegendary() const
{
    return Legendary && Legendary->Level > 0;
}

std::string LootDef::Key() const
{
    return base::Concat("loot_", ID);
}

LootDef* LootDef::GetLootByHSR(std::int32_t hero, std::int32_t slot, Rarity rarity)
{
    LootDef* found = nullptr; // the last one wins
    // Hero 0 stands for trinkets, which this search leaves out: with it the result is always none.
    for (LootDef* const loot : OstvarsGameDataSet::Instance().GetLootDefsByHeroID(hero))
        if (hero != 0 && loot->SlotID == slot && loot->rarity == rarity)
            found = loot;
    return found;
}

double LootDef::GetMultBonus() const
{
    const double gild = Gild == Shininess::Gold ? 2 : Gild == Shininess::Shiny ? 1.5 : 1;
    // A gold item at enchant level 50 gives 2 * (1 + 0.004 * 50) = 2.4. An item without an enchant
    // counts as level 0 and has its gild factor alone.
    return gild * (1 + bonusPerEnchantLevel * Enchant.value_or(0));
}

void LootDef::ReadUserData(const Json& data)
{
    // The present gild is the default, so data without the key leaves it unchanged. The pigments
    // below work the same way.
    Gild = static_cast<Shininess>(SafeRead::Int(data, "gild"_sym, static_cast<std::int32_t>(Gild)));
    const FieldReader read(data);
    read("enchant"_sym, Enchant);
    AppliedPigments = SafeRead::UInt(data, "pigment"_sym, AppliedPigments);
}

Json LootDef::GetSaveData() const
{
    Json data;
    data.Set("loot_id"_sym, ID);
    data.Set("count"_sym, Count);
    return data;
}

std::vector<EffectDef*> LootDef::GetPigmentEffects() const
{
    std::vector<EffectDef*> effects;
    // Id 1 is the lowest bit: id 3 is tested with 1 << 2 = 4. The last id, 32, needs bit 31, which
    // is why the shifted 1 is unsigned.
    for (std::int32_t id = 1; id <= mostPigments; ++id) {
        const PigmentEffectDef* const pigment
            = HasPigmentsApplied(1u << (id - 1)) ? OstvarsGameDataSet::Instance().GetPigmentEffectByID(id) : nullptr;
        if (pigment && pigment->GetEffectDef())
            effects.push_back(pigment->GetEffectDef());
    }
    return effects;
}

ChestCardDef* LootDef::GetChestCardDef() const
{
    // What the definition fixes is filled in once. What can change on a copy is written again
    // below at each call, so a card handed out earlier shows the new state as well.
    if (!chestCard) {
        chestCard = New<ChestCardDef>();
        chestCard->CardName = Name;
        chestCard->CardDescription = Description;
        chestCard->CardGraphic = Graphic;
        chestCard->ChestCardType = IsTrinket() ? CardType::Trinket : CardType::Gear;
        chestCard->CardHeroID = HeroID;
        chestCard->CardSlotID = SlotID;
        chestCard->CardEffectSource = const_cast<LootDef*>(this);
        // Bound as a function rather than stored as a number, so the card follows later changes of
        // gild and enchant.
        chestCard->DisenchantMultBonus = Bind(this, [this] { return GetMultBonus(); });
        for (const Ref<LootEffectInfo>& info : Effects)
            if (info->GetEffectDef() && SafeRead::Bool(info->Data, "show_description"_sym, true))
                chestCard->CardEffectDefs.emplace_back(info->GetEffectDef(), std::nullopt);
    }
    chestCard->CardEnchant = Enchant;
    chestCard->CardRarity = RarityValue();
    chestCard->CardShininess = Gild;
    const double* const most = mostEnchantByGild.Find(static_cast<std::int32_t>(Gild));
    // A gild without an entry in the table leaves the card without a maximum, which differs from a
    // maximum of 0.
    chestCard->MaxCardEnchant = most ? std::optional(*most) : std::nullopt;
    chestCard->CardLegendary = IsLegendary() ? Legendary.Get() : nullptr;
    return chestCard;
}

ChestLootDetails* LootDef::GetChestLootDetails() const
{
    if (!chestLoot) {
        chestLoot = New<ChestLootDetails>(Json(), true);
        chestLoot->Type = LootType::Loot;
        chestLoot->TypeID = chestLoot->AddLootID = ID;
        chestLoot->Amount = chestLoot->AddLootAmount = 1;
    }
    // Done at each call, since GetChestCardDef has just refreshed the card and the details would
    // otherwise keep old values.
    chestLoot->CopyDetails(*GetChestCardDef());
    return chestLoot;
}

}
