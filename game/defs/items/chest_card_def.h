#pragma once

#include "game/battle/forward.h"
#include "game/defs/effects/effect_key_leveling_param.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

// The contents of a loot card; base of ChestLootDetails.
class ChestCardDef : public base::Object
{
public:
    ChestCardDef();
    static Ref<ChestCardDef> Of(CardType, Rarity, std::string name, std::string description, std::int32_t graphicID);

    std::string CardName;
    std::string CardDescription;
    std::string CardTitle;
    std::string CardDurationMessage;
    std::string CardEffectTextOverride;
    std::string FlipMessage;
    Symbol CardLootAction; // "equip", "disenchant", "activate"
    std::int32_t CardGraphic = 0;
    std::int32_t CardHeroID = 0;
    std::int32_t CardSlotID = 0;
    std::int32_t Count = 1;
    Rarity CardRarity;
    Shininess CardShininess{};
    CardType ChestCardType;
    Weak<IEffectSource> CardEffectSource; // a LootDef for gear; it may keep this card
    std::vector<std::pair<Ref<EffectDef>, std::optional<EffectKeyLevelingParam>>> CardEffectDefs;
    TikkorPieceDef* CardTikkor = nullptr;
    LegendaryLootDef* CardLegendary = nullptr;
    std::optional<double> CardEnchant;
    std::optional<double> MaxCardEnchant;
    std::optional<std::int32_t> CardDisenchantPoints = 0;
    Callback<double()> DisenchantMultBonus;
    std::string GetEffectText(OstvarsGameController*, Shininess, std::optional<double> enchant) const;
    void CopyDetails(const ChestCardDef&); // all but loot action and greatest enchant
    Ref<ChestCardDef> Copy() const;
    static ChestCardDef& ShinyDef();
    static ChestCardDef& GoldenDef();

private:
    IEffectSource* SourceWith(Shininess, double enchant) const;

    mutable Dictionary<std::string, Ref<LootDef>> itemVariants; // by gild and enchantment
};

}
