/*
 * Shows what a pack contains, with its best things large. Init sorts the loot: notable entries go
 * through ShowLarge into figures, cards or the familiar, one chest entry may become a stack, and
 * what remains goes into the fan. Layout then reads what Init left behind and gives each large
 * thing a place to the left or right. Figures come from a pool and cards are lent, so Clear has to
 * give them back, which Init does before it fills the display again.
 */
#include "game/dialogs/shop3/wild_offer_display.h"

#include "engine/ui/widgets/graphic_stack_display.h"
#include "game/app/game.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/heroes/hero_skin_def.h"
#include "game/defs/items/chest_type_def.h"
#include "game/defs/items/familiar_def.h"
#include "game/defs/items/premium_item_def.h"
#include "game/defs/items/rarity.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/dialogs/shop3/graphics/item_arc_graphic_display.h"
#include "game/user/features/chest_loot_details.h"
#include "game/widgets/chest_card.h"
#include "game/widgets/ui_constants.h"

namespace game
{

namespace
{

// Applies to figures and to cards separately.
constexpr std::size_t mostOfAKind = 2;

// Decides what is shown large. Plain loot has to be both Gold and at least Epic, a feat only at
// least Epic, so an Epic loot card that isn't Gold ends in the fan. The comparison relies on
// Rarity rising from common to rare.
bool IsNotable(const ChestLootDetails& loot)
{
    switch (loot.Type) {
    case LootType::Hero:
    case LootType::Familiar:
    case LootType::TikkorCore:
    case LootType::Skin:
        return true;
    case LootType::Loot:
        return loot.CardRarity >= Rarity::Epic && loot.CardShininess == Shininess::Gold;
    case LootType::Feat:
        return loot.CardRarity >= Rarity::Epic;
    default:
        return false;
    }
}

template <class T>
Ref<T> AddHidden(engine::Drawable& to)
{
    const auto node = New<T>();
    node->SetVisible(false);
    to.addChild(node);
    return node;
}

}

// Members are built in the order of their declaration, which is also the order they become
// children: pedestal, familiar, chests, fan. The familiar is therefore drawn over its pedestal.
WildOfferDisplay::WildOfferDisplay()
    : pedestal(AddHidden<engine::Drawable>(*this)),
      familiar(AddHidden<engine::Drawable>(*this)),
      chests(AddHidden<engine::GraphicStackDisplay>(*this)),
      fan(AddHidden<ItemArcGraphicDisplay>(*this))
{
}

void WildOfferDisplay::Init(const PremiumItemDef& pack)
{
    // Figures and cards of an earlier pack would otherwise count towards the limits below.
    Clear();
    std::vector<ChestLootDetails*> others;
    std::size_t notable = 0;
    for (const Ref<ChestLootDetails>& loot : pack.Loot) {
        if (!IsNotable(*loot)) {
            others.push_back(loot);
            continue;
        }
        ShowLarge(*loot);
        ++notable;
    }
    // Finds only the first chest entry; further ones stay in the fan. With two notable things the
    // first stays there too.
    const auto chest = std::ranges::find(others, LootType::Chest, &ChestLootDetails::Type);
    if (notable < 2 && chest != others.end()) { // there is room for them
        // The reference is taken before the erase, which makes the iterator invalid. Only the
        // pointer leaves the list; the loot itself still belongs to the pack.
        const ChestLootDetails& loot = **chest;
        others.erase(chest);
        if (const ChestTypeDef* const type = OstvarsGameDataSet::Instance().GetChestTypeDefByID(loot.AddChestID)) {
            chests->Init(type->StoreGraphicID, loot.AddChestAmount);
            chests->SetVisible(true);
        }
    }
    fan->SetVisible(!others.empty());
    if (!others.empty())
        fan->Init(others, true);
}

// Heroes and skins become figures, a familiar stands on the pedestal, and anything else becomes a
// card while there is room for one.
void WildOfferDisplay::ShowLarge(ChestLootDetails& loot)
{
    const OstvarsGameDataSet& definitions = OstvarsGameDataSet::Instance();
    if (loot.Type == LootType::Hero) {
        if (const HeroDef* const hero = definitions.GetHeroDefByID(loot.AddHeroID))
            ShowFigure(hero->GraphicXL(), hero->AnimationFrames.Idle());
    } else if (loot.Type == LootType::Skin) {
        if (const HeroSkinDef* const skin = definitions.GetHeroSkinDefByID(loot.AddSkinID)) {
            const HeroDef* const hero = definitions.GetHeroDefByID(skin->HeroID);
            // A skin has no idle sequence of its own here: it comes from the skin's hero, or is 0
            // if that hero isn't found.
            ShowFigure(skin->XLGraphicID(), hero ? hero->AnimationFrames.Idle() : 0);
        }
    } else if (loot.Type == LootType::Familiar) {
        const FamiliarDef* const def = definitions.GetFamiliarDefByID(loot.AddFamiliarID);
        // There is one familiar, and its visibility doubles as the mark that the place is taken.
        // Clear resets it.
        if (!def || familiar->Visible())
            return;
        pedestal->LoadFromGraphicID(UIConstants::FamiliarPedestalGraphicID);
        familiar->LoadFromGraphicID(def->XLGraphicID());
        familiar->gotoAndPlay(0);
        pedestal->SetVisible(true);
        familiar->SetVisible(true);
    } else if (cards.All().size() < mostOfAKind) {
        ChestCard& card = cards.Add();
        card.Init(Game::Instance().ActiveValdrunsInstance()->Controller(), loot, true);
        card.ShowEquippedHero();
        card.StartFloat(1);
        card.SetVisible(true);
        // Index 0 puts the card behind all that is there already, including cards added before it.
        addChildAt(&card, 0);
    }
}

void WildOfferDisplay::ShowFigure(std::int32_t graphicID, std::int32_t sequence)
{
    // Graphic IDs start at 1, and a third figure is dropped.
    if (graphicID < 1 || figures.size() == mostOfAKind)
        return;
    figures.push_back(GetPoolDrawable());
    engine::Drawable& figure = *figures.back();
    figure.LoadFromGraphicID(graphicID);
    figure.UseRealTime = true;
    figure.SetSequence(sequence);
    figure.gotoAndPlay(0);
    addChildAt(&figure, 0); // behind the chests
}

void WildOfferDisplay::Layout(float width, float scale)
{
    // The first thing stands to the left, all others to the right.
    float next = 0.27f * width;
    // Returns the left place once and the right one from then on: at width 1000 that is 270, then
    // 730. The blocks below therefore rank figures, cards, the familiar and the chests, in that
    // order, for the left side.
    const auto spot = [&] { return std::exchange(next, 0.73f * width); };
    if (fan->Visible()) {
        fan->Layout(1.5f * scale, std::int32_t(20 * scale), 450);
        fan->SetPosition({width / 2, 130 * scale});
    }
    for (const Ref<engine::Drawable>& figure : figures) {
        figure->SetScale(2.5f * scale);
        figure->SetPosition({spot(), 740 * scale});
    }
    for (const Ref<ChestCard>& card : cards.All()) {
        card->SetCardScale(1.3f * scale);
        card->Layout();
        card->SetPosition({spot(), 580 * scale});
    }
    if (familiar->Visible()) {
        pedestal->SetScale(0.7f * scale);
        pedestal->SetPosition({spot(), 700 * scale});
        familiar->SetScale(2.7f * scale);
        // Placed relative to the pedestal instead of by another call of spot, so the two use up a
        // single place.
        familiar->SetPosition({pedestal->X(), pedestal->Y() - 144 * scale});
    }
    if (chests->Visible()) {
        // With nothing large beside them the chests stand in the middle and no place is taken.
        const bool alone = figures.empty() && cards.All().empty() && !familiar->Visible();
        const float x = alone ? width / 2 : spot();
        // LayoutChests needs the width of the stack, so it waits for the graphics. The position
        // and scale are copied into the callback because it may run after this method has
        // returned.
        chests->DoWhenAllGraphicsReady(Bind(this, [this, x, scale] { LayoutChests(x, scale); }));
    }
}

void WildOfferDisplay::LayoutChests(float x, float scale)
{
    chests->Layout(100);
    // Brings the stack to a width of 500 * scale: a TotalWidth of 250 at scale 1 is doubled. The
    // lower bound of 1 prevents a division by zero for an empty stack.
    chests->SetScale(500 * scale / std::max(1.f, chests->TotalWidth));
    chests->SetPosition({x, 630 * scale});
}

void WildOfferDisplay::Clear()
{
    fan->Clear();
    chests->Clear();
    cards.Return();
    // The member is emptied before the loop runs over the old figures. Each is stopped and taken
    // out of this display before it goes back, so that the next user of the pool doesn't get one
    // that is still playing here.
    for (const Ref<engine::Drawable>& figure : std::exchange(figures, {})) {
        figure->stop();
        figure->RemoveFromParent();
        ReturnPoolDrawable(figure);
    }
    familiar->stop();
    for (engine::Drawable* const part : std::initializer_list<engine::Drawable*>{fan, pedestal, familiar, chests})
        part->SetVisible(false);
}

}
