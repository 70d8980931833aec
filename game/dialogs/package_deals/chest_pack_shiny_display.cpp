/*
 * Turns the shiny entries of a pack's loot data into a row of cards and scales the row to the room
 * that its host gives. The host gets entries from EntriesOf, passes them to Init and calls Layout
 * when the width or the height limit changes. Entry, holder and card share one index, which is how
 * a pointer event on a holder leads back to its loot. Holders and cards are kept when the entries
 * change, so those vectors can be longer than the entries.
 */
#include "game/dialogs/package_deals/chest_pack_shiny_display.h"

#include "base/text.h"
#include "engine/display/drawable_event_dispatcher.h"
#include "engine/display/sprite/simple_sprite.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/kit.h"
#include "game/defs/items/loot_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/game_text.h"
#include "game/user/features/user_chest_handler.h"
#include "game/widgets/chest_card.h"

namespace game
{

namespace
{

constexpr std::int32_t padding = 8, gap = 40;
constexpr float cardWidth = 200, cardHeight = 280;
constexpr std::int32_t someShinyItem = 3; // stands for a card that has been found, but isn't named

}

// The list mixes two forms: a Bool tells only whether a card was found, while a number is the ID
// of the found card. So [false, true, 12] gives null, item 3 and item 12. An ID without a
// definition gives a blank LootDef rather than null, so that entry still counts as found.
ChestPackShinyDisplay::Entries ChestPackShinyDisplay::EntriesOf(const ChestPack& pack)
{
    Entries entries;
    const Json& list = pack.GuaranteedLoot["shiny"_sym];
    for (const Json& each : list.Items()) {
        const bool isBool = each.GetType() == Json::Type::Bool;
        if (isBool && !each.To<bool>(false)) {
            entries.push_back(nullptr);
            continue;
        }
        const std::int32_t id = isBool ? someShinyItem : each.To<std::int32_t>(0);
        const LootDef* const item = OstvarsGameDataSet::Instance().GetLootDefByID(id);
        // The gild is set on a copy, because the definition itself is shared through the data set.
        const Ref<LootDef> copy = item ? item->Copy() : New<LootDef>();
        copy->Gild = Shininess::Shiny;
        entries.push_back(copy);
    }
    return entries;
}

ChestPackShinyDisplay::ChestPackShinyDisplay()
    : background(engine::AddPanel(*this, "circle_16")),
      openedText(engine::AddLabel(*this, game::Text("CHESTPACKSHINYDISPLAY_SHINY_CARDS_TEXT"_sym, "Shiny Cards Found:"),
          "Zhavarr16", {.width = 1000, .align = "center"})),
      unopened(New<LootDef>()),
      bigDisplayCard(New<ChestCard>())
{
    background->SetNineRect(CenterBottomNineRect);
    background->SetTint(Color::Black);
    background->SetAlpha(0.7f);
    unopened->SetRarity(Rarity::Common);
    unopened->Gild = Shininess::Shiny;
    // The large card can lie over the holders. If it took the pointer, the holder below would lose
    // it and the card would close again.
    bigDisplayCard->SetMouseEnabled(false);
    bigDisplayCard->SetMouseChildren(false);
}

void ChestPackShinyDisplay::Init(OstvarsGameController* of, Entries entries)
{
    // The large card shows one of the old entries, so it has to go before they are replaced.
    RemoveMouseoverCard();
    controller = of;
    loots = std::move(entries);
    // All holders are detached, also those beyond the new number of entries. Only the ones in use
    // are added again below.
    for (const Ref<Drawable>& holder : holders)
        holder->RemoveFromParent();
    while (holders.size() < loots.size()) {
        const auto holder = New<Drawable>();
        holder->Events().MouseEnter.Add(Bind<&ChestPackShinyDisplay::MouseOverCard>(this));
        holder->Events().MouseExit.Add(Bind<&ChestPackShinyDisplay::MouseOutCard>(this));
        holder->SetMouseChildren(false);
        cards.push_back(New<ChestCard>());
        holder->addChild(cards.back());
        holders.push_back(holder);
    }
    for (std::size_t i = 0; i < loots.size(); ++i) {
        LootDef* const found = loots[i];
        // A null entry borrows the look of the one shared "unopened" item, but still passes null
        // as its loot.
        cards[i]->Init(controller, *(found ? found : unopened.Get())->GetChestCardDef(), found,
            found ? found->Enchant : std::nullopt);
        // Entries not found yet ignore the pointer, so they never open the large card.
        holders[i]->SetMouseEnabled(found);
        addChild(holders[i]);
    }
    Layout(DisplayWidth, loots.empty() ? 0 : displayHeight);
}

void ChestPackShinyDisplay::Layout(std::int32_t width, std::int32_t heightLimit)
{
    DisplayWidth = width;
    const engine::EngineSettings& screen = engine::EngineSettings::Instance();
    const std::string_view font = !screen.IsConsole ? "Zhavarr16"
        : screen.ScreenHeight < 1080                ? "Zhavarr14"
                                                    : "Zhavarr20";
    // Null entries are the unopened ones. With five entries and two nulls the text ends in "3 /
    // 5".
    const std::size_t opened = loots.size() - std::size_t(std::ranges::count(loots, Ref<LootDef>()));
    openedText->SetTextAreaWidth(float(width));
    openedText->SetText(base::Concat(game::Text("CHESTPACKSHINYDISPLAY_OPENED_SHINY_TEXT"_sym, "Opened Shiny Cards:"),
                            " ", opened, " / ", loots.size()),
        font, "center");
    openedText->SetPosition({0, float(padding / 2)});

    const std::int32_t count = NumShiny(), gaps = gap * std::max(0, count - 1);
    const std::int32_t textHeight = std::int32_t(openedText->TextHeight());
    // The narrower of two widths wins. For width 800, limit 300, three cards and a text height of
    // 20, across gives (800 - 80 - 20) / 3 = 233 and down gives 264 * 200 / 280 = 188.6. The cards
    // become 188 by 263, and displayHeight 263 + 16 + 20 = 299.
    const float fitsAcross = float((width - gaps - 20) / std::max(1, count));
    const float fitsDown = float(heightLimit - 2 * padding - textHeight) * cardWidth / cardHeight;
    // A limit smaller than the text and padding makes fitsDown negative; the cards then get width
    // 0.
    const std::int32_t cardW = std::max(std::int32_t(std::min(fitsAcross, fitsDown)), 0);
    const std::int32_t cardH = std::int32_t(float(cardW) * cardHeight / cardWidth);
    displayHeight = cardH + 2 * padding + textHeight;
    background->SetWidth(float(width));
    // DisplayHeight() is 0 without entries, whereas the field still holds the text and padding.
    background->SetHeight(float(DisplayHeight()));
    background->SetVisible(count > 0);
    openedText->SetVisible(count > 0);
    const std::int32_t start = (width - cardW * count - gaps) / 2;
    for (std::int32_t i = 0; i < count; ++i) {
        Drawable& holder = *holders[std::size_t(i)];
        ChestCard& card = *cards[std::size_t(i)];
        holder.SetPosition({float(start + i * (cardW + gap)), float(textHeight + padding)});
        // The clear box gives the holder the full area of the card, as the card itself is closed
        // to the pointer.
        holder.Sprite().SetAsBox(cardW, cardH, Color::Clear);
        card.SetPosition({float(cardW) / 2, float(cardH) / 2});
        card.SetScale(float(cardW) / cardWidth);
    }
    constexpr float enlarged = 1.3f;
    bigDisplayCard->SetScale(enlarged);
    bigDisplayCard->SetPosition({float(width) / 2, -cardWidth * 0.5f * enlarged - 30});
}

// --- The large card

LootDef* ChestPackShinyDisplay::LootIn(const Drawable& holder) const
{
    // An unknown holder yields the end position, and a spare holder one past the entries. The
    // bounds check turns both into null.
    const auto found = std::ranges::find(holders, &holder, &Ref<Drawable>::Get);
    const std::size_t place = std::size_t(found - holders.begin());
    return place < loots.size() ? loots[place].Get() : nullptr;
}

void ChestPackShinyDisplay::MouseOverCard(Drawable& holder)
{
    LootDef* const loot = LootIn(holder);
    if (!loot)
        return;
    mousedOver = &holder;
    bigDisplayCard->Init(controller, *loot->GetChestCardDef(), true, loot->Enchant);
    addChild(bigDisplayCard);
    setChildIndex(bigDisplayCard, -1);
}

void ChestPackShinyDisplay::MouseOutCard(Drawable& holder)
{
    // When the pointer moves to a neighbour, its enter event may come before this exit. The
    // comparison then keeps the new card open.
    if (mousedOver == &holder)
        RemoveMouseoverCard();
}

void ChestPackShinyDisplay::RemoveMouseoverCard()
{
    bigDisplayCard->RemoveFromParent();
    mousedOver = nullptr;
}

}
