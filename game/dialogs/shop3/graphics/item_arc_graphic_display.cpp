/*
 * Shows the contents of a pack as a fan of places, each with one or more pictures and their
 * counts. ItemArcGraphicDisplay::Init sorts the loot: plain items get a place each, while shiny
 * cards, equipment of one hero and feats are gathered into shared places. A place holds
 * ItemGraphics, and one of these can itself be a small fan of card copies. Layout passes the scale
 * down through these levels before the arc spreads the places, and Clear returns the parts to
 * their pools level by level.
 */
#include "game/dialogs/shop3/graphics/item_arc_graphic_display.h"

#include "base/text.h"
#include "engine/display/scaling_text.h"
#include "engine/foundation/object_pool.h"
#include "game/defs/items/loot_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/dialogs/widgets/arc.h"
#include "game/user/features/chest_loot_details.h"

namespace game
{

namespace
{

constexpr std::int32_t epicCard = 15378, featCard = 15379, goldCard = 15380, rareCard = 15381, shinyCard = 15382;

// Each part is cleared before it goes back, which makes it return the pooled parts it holds
// itself.
template <class T>
void GiveBack(std::vector<Ref<T>>& parts)
{
    for (const Ref<T>& part : std::exchange(parts, {})) {
        part->Clear();
        part->RemoveFromParent();
        engine::SharedPool<T>::Instance().ReturnObject(part);
    }
}

}

// --- A picture

ItemGraphic::ItemGraphic() : countText(New<engine::ScalingText>()) { }

// Three cards in a fan become three copies and "(3)", eleven a single picture and "x11". A count
// of 0 shows no text, and a graphic ID of 0 no picture.
void ItemGraphic::Init(std::int32_t graphicID, std::int32_t count, Look look)
{
    Clear();
    isCard = look != Look::Item;
    constexpr std::int32_t mostCopies = 10;
    const bool fanned = look == Look::CardsInFan && count >= 2 && count <= mostCopies;
    if (fanned) {
        if (!fan)
            fan = New<Arc>();
        for (std::int32_t i = 0; i < count; ++i) {
            copies.push_back(engine::SharedPool<ItemGraphic>::Instance().GetNextObject());
            // Look::Card with a count of 0 keeps a copy from making a fan or text of its own, so
            // the nesting ends here.
            copies.back()->Init(graphicID, 0, Look::Card);
        }
        fan->Init(std::vector<Ref<Drawable>>(copies.begin(), copies.end()));
        addChild(fan);
    } else if (graphicID > 0) {
        graphic = GetPoolDrawableByGraphicID(graphicID);
        // The bounds can change when the graphic arrives, so it is centred again then.
        graphic->OnGraphicLoaded.Add(Bind<&ItemGraphic::CentreGraphic>(this));
        addChild(graphic);
    }
    if (count >= 1) {
        countText->SetOutline();
        countText->SetText(fanned ? base::Concat("(", count, ")") : base::Concat("x", count), "Zhavarr16");
        addChild(countText);
    }
}

// Cards are drawn at 0.4 of the scale, other items at the full one. Copies are laid out before
// their arc. The count ends 24 * scale right of the origin, or 18 for a card beside others, where
// there is less room.
void ItemGraphic::Layout(float scale, bool besideOthers)
{
    if (graphic) {
        graphic->SetScale(scale * (isCard ? 0.4f : 1));
        CentreGraphic();
    }
    if (!copies.empty()) {
        for (const Ref<ItemGraphic>& copy : copies)
            copy->Layout(scale, besideOthers);
        fan->Layout(24 * scale, 8, false, true);
    }
    countText->LayoutLine(0, scale, 1);
    countText->SetPosition({(besideOthers && isCard ? 18 : 24) * scale - countText->TextWidth(), 8 * scale});
}

// Icons begin at their upper left corner.
void ItemGraphic::CentreGraphic()
{
    // Bounds from 0 to 100 by 60 at scale 0.4 give (-20, -12), so the icon's middle lies on the
    // origin.
    graphic->SetPosition(-(graphic->GetBounds().Center() * graphic->Scale()));
}

void ItemGraphic::Clear()
{
    // The arc lets go of the copies before they return to the pool; the arc itself is kept for the
    // next Init.
    if (!copies.empty()) {
        fan->Clear();
        fan->RemoveFromParent();
        GiveBack(copies);
    }
    if (const Ref<Drawable> returned = std::exchange(graphic, nullptr)) {
        // The pooled graphic outlives this use, and a handler left on it would still call this
        // object.
        returned->OnGraphicLoaded.Remove(Bind<&ItemGraphic::CentreGraphic>(this));
        returned->RemoveFromParent();
        ReturnPoolDrawableByGraphicID(returned);
    }
    countText->RemoveFromParent();
    countText->Clear();
}

// --- A place of the fan

std::int32_t ArcItemDisplay::GetLootCardGraphicID(const ChestLootDetails& loot)
{
    // A feat wins over shininess, and shininess over rarity. What matches none gives 0, so no
    // picture.
    if (loot.AddFeatID >= 1)
        return featCard;
    if (loot.CardShininess == Shininess::Shiny)
        return shinyCard;
    if (loot.CardShininess == Shininess::Gold)
        return goldCard;
    return loot.CardRarity == Rarity::Rare ? rareCard : loot.CardRarity == Rarity::Epic ? epicCard : 0;
}

void ArcItemDisplay::Init(std::int32_t graphicID, std::int32_t count, ItemGraphic::Look look)
{
    graphics.push_back(engine::SharedPool<ItemGraphic>::Instance().GetNextObject());
    graphics.back()->Init(graphicID, count, look);
    addChild(graphics.back());
}

// Needs at least one card and an empty place. Mixed cards are split by shininess: three bronze and
// two gold ones become "x3" and "x2". If they are alike, no group is smaller than the whole, and
// five become one fan with "(5)". A group shows the card graphic of its first member.
void ArcItemDisplay::Init(std::span<ChestLootDetails* const> cards)
{
    for (const Shininess shininess : {Shininess::Bronze, Shininess::Shiny, Shininess::Gold}) {
        const auto first = std::ranges::find(cards, shininess, &ChestLootDetails::CardShininess);
        const auto count = std::size_t(std::ranges::count(cards, shininess, &ChestLootDetails::CardShininess));
        if (count > 0 && count < cards.size())
            Init(GetLootCardGraphicID(**first), std::int32_t(count), ItemGraphic::Look::Card);
    }
    if (graphics.empty())
        Init(GetLootCardGraphicID(*cards.front()), std::int32_t(cards.size()), ItemGraphic::Look::CardsInFan);
}

void ArcItemDisplay::Layout(float scale)
{
    const bool several = graphics.size() > 1;
    const float gap = 2 * scale;
    // Starting at minus one gap cancels the gap after the last graphic. At scale 1, widths of 40
    // and 30 total 72, so the row starts at -36 and the graphics are centred at -16 and 21.
    float total = -gap;
    for (const Ref<ItemGraphic>& graphic : graphics) {
        graphic->Layout(several ? scale * 0.8f : scale, several);
        graphic->SetX(0);
        total += graphic->GetBounds().width + gap;
    }
    if (!several)
        return;
    float left = -total / 2;
    for (const Ref<ItemGraphic>& graphic : graphics) {
        const float width = graphic->GetBounds().width;
        graphic->SetX(left + width / 2);
        left += width + gap;
    }
}

void ArcItemDisplay::Clear()
{
    GiveBack(graphics);
}

// --- The fan

ItemArcGraphicDisplay::ItemArcGraphicDisplay() : arc(New<Arc>())
{
    addChild(arc);
}

// The reference is to the pooled object, not to the vector's element, so adding more places does
// not invalidate it.
ArcItemDisplay& ItemArcGraphicDisplay::AddPlace()
{
    places.push_back(engine::SharedPool<ArcItemDisplay>::Instance().GetNextObject());
    return *places.back();
}

void ItemArcGraphicDisplay::Init(std::span<ChestLootDetails* const> items, bool groupEquipmentByHero)
{
    Clear();
    using Loots = std::vector<ChestLootDetails*>;
    // A vector instead of a map, so heroes keep the order in which they first appear.
    std::vector<std::pair<std::int32_t, Loots>> cardsOfHeroes; // in the order of the pack
    Loots feats;
    std::int32_t shinies = 0;
    for (ChestLootDetails* const item : items) {
        if (item->Type == LootType::Loot && groupEquipmentByHero) {
            const LootDef* const loot = OstvarsGameDataSet::Instance().GetLootDefByID(item->AddLootID);
            // Equipment without a definition is gathered under hero 0.
            const std::int32_t hero = loot ? loot->HeroID : 0;
            auto group = std::ranges::find(cardsOfHeroes, hero, &std::pair<std::int32_t, Loots>::first);
            if (group == cardsOfHeroes.end())
                group = cardsOfHeroes.insert(group, {hero, {}});
            group->second.push_back(item);
        } else if (item->Type == LootType::Feat) {
            feats.push_back(item);
        } else {
            // A chest gets no place of its own here, but its shiny cards still count. Equipment
            // that is not grouped gets a place without a number.
            shinies += item->AddChestShinyAmount;
            if (item->Type != LootType::Chest)
                AddPlace().Init(item->CardGraphic,
                    item->Type == LootType::Loot ? 0 : static_cast<std::int32_t>(item->Amount),
                    ItemGraphic::Look::Item);
        }
    }
    // The gathered cards follow the plain items: shiny ones first, then those of the heroes, then
    // the feats.
    if (shinies > 0)
        AddPlace().Init(shinyCard, shinies, ItemGraphic::Look::CardsInFan);
    for (const auto& [hero, cards] : cardsOfHeroes)
        AddPlace().Init(cards);
    if (!feats.empty())
        AddPlace().Init(feats);
    if (places.empty())
        return;
    const std::vector<Ref<Drawable>> nodes(places.begin(), places.end());
    arc->Init(nodes);
}

void ItemArcGraphicDisplay::Layout(float scale, std::int32_t degreesStep, float radius)
{
    const std::int32_t count = Count();
    if (count == 0)
        return;
    // From seven places on they shrink and move closer: seven use 0.9 and 14 degrees, eight or
    // more 0.81 and 12. A radius or step that is not positive selects the usual value.
    for (const Ref<ArcItemDisplay>& place : places)
        place->Layout(scale * (count < 7 ? 1 : count == 7 ? 0.9f : 0.81f));
    const std::int32_t usualStep = count <= 5 ? 18 : count == 6 ? 16 : count == 7 ? 14 : 12;
    arc->Layout((radius > 0 ? radius : 240) * scale, float(degreesStep >= 1 ? degreesStep : usualStep), true, false);
}

void ItemArcGraphicDisplay::Clear()
{
    if (places.empty())
        return;
    // The arc drops its nodes before the places go back to the pool for other fans to use.
    arc->Clear();
    GiveBack(places);
}

}
