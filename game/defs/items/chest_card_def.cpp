/*
 * Builds loot cards, copies them and puts together the text about their effects. A card doesn't
 * own the source of its effects. For gear it asks a private copy of the item with the wanted gild
 * and enchantment, so the item itself is never changed just to describe it.
 */
#include "game/defs/items/chest_card_def.h"

#include "base/singleton.h"
#include "base/text.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/items/loot_def.h"
#include "game/defs/items/rarity.h"
#include "game/user/account/user_data.h"
#include "game/user/features/user_hero_handler.h"

namespace game
{

namespace
{

// Blank cards that only have a gild.
struct BlankCards : base::Object, base::Singleton<BlankCards> {
    // Runs after the two members below have been created, so both cards exist here.
    BlankCards()
    {
        shiny->CardShininess = Shininess::Shiny;
        golden->CardShininess = Shininess::Gold;
    }
    const Ref<ChestCardDef> shiny = New<ChestCardDef>();
    const Ref<ChestCardDef> golden = New<ChestCardDef>();
};

}

// The card is shared by all callers, so a change to it would show up everywhere.
ChestCardDef& ChestCardDef::ShinyDef()
{
    return *BlankCards::Instance().shiny;
}

ChestCardDef& ChestCardDef::GoldenDef()
{
    return *BlankCards::Instance().golden;
}

ChestCardDef::ChestCardDef() : CardRarity(Rarity::Common), ChestCardType(CardType::Buff) { }

Ref<ChestCardDef> ChestCardDef::Of(
    CardType type, Rarity rarity, std::string name, std::string description, std::int32_t graphicID)
{
    const auto card = New<ChestCardDef>();
    card->ChestCardType = type;
    card->CardRarity = rarity;
    card->CardName = std::move(name);
    card->CardDescription = std::move(description);
    card->CardGraphic = graphicID;
    return card;
}

// A new field of the card must be added here too, or Copy and the renewing of kept cards will lose
// it.
void ChestCardDef::CopyDetails(const ChestCardDef& other)
{
    CardName = other.CardName;
    CardDescription = other.CardDescription;
    CardTitle = other.CardTitle;
    CardDurationMessage = other.CardDurationMessage;
    CardEffectTextOverride = other.CardEffectTextOverride;
    FlipMessage = other.FlipMessage;
    CardGraphic = other.CardGraphic;
    CardHeroID = other.CardHeroID;
    CardSlotID = other.CardSlotID;
    Count = other.Count;
    CardRarity = other.CardRarity;
    CardShininess = other.CardShininess;
    ChestCardType = other.ChestCardType;
    CardEffectSource = other.CardEffectSource;
    CardEffectDefs = other.CardEffectDefs;
    CardTikkor = other.CardTikkor;
    CardLegendary = other.CardLegendary;
    CardEnchant = other.CardEnchant;
    CardDisenchantPoints = other.CardDisenchantPoints;
    DisenchantMultBonus = other.DisenchantMultBonus;
}

Ref<ChestCardDef> ChestCardDef::Copy() const
{
    // Starts with no item variants and makes its own when asked for a text.
    const auto copy = New<ChestCardDef>();
    copy->CopyDetails(*this);
    return copy;
}

// An item's effects grow with its gild and enchantment, so the card asks a copy that has them.
IEffectSource* ChestCardDef::SourceWith(Shininess gild, double enchant) const
{
    IEffectSource* const source = CardEffectSource;
    const LootDef* const item = source ? source->AsLootDef() : nullptr;
    // Buffs and other sources have no gild or enchantment, so they are asked directly. A card
    // without a source passes null on.
    if (!item)
        return source;
    // One variant for each pair of gild and enchantment, made at the first request and reused
    // afterwards. The card owns it, so the returned pointer is good only as long as the card keeps
    // it.
    Ref<LootDef>& variant = itemVariants[base::Concat(static_cast<std::int32_t>(gild), "_", enchant)];
    if (!variant) {
        variant = item->Copy();
        variant->Gild = gild;
        variant->Enchant = enchant;
    }
    return variant;
}

std::string ChestCardDef::GetEffectText(
    OstvarsGameController* controller, Shininess gild, std::optional<double> enchant) const
{
    // A fixed text wins over all effects, whatever the gild and enchantment.
    if (!CardEffectTextOverride.empty())
        return CardEffectTextOverride;
    std::vector<std::string> texts;
    // Effects that hide their description are left out, and the rest are separated by a blank
    // line. No enchantment counts as 0, and a card without visible effects gives an empty text.
    for (const auto& [effect, level] : CardEffectDefs)
        if (effect->ShowDescription)
            texts.push_back(effect->GetEffectDescription(controller, SourceWith(gild, enchant.value_or(0)),
                {.targetHero = UserData::Instance().HeroHandler().GetHeroByID(CardHeroID)}));
    return base::Join(texts, "\n\n");
}

}
