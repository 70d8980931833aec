/*
 * Fills a card with the loot of a pack as a grid of clickable boxes, followed by a value text, the
 * price and a button for taking the pack. Init clears the previous pack, sorts the loot, adds one
 * box for each entry and may click the first, so the callbacks must be set before it. Layout
 * stacks the visible parts downwards and leaves the total in height. Boxes are borrowed from a
 * list and go back to it in Clear.
 */
#include "game/dialogs/shop3/pack_item_purchase_display.h"

#include "base/text.h"
#include "engine/display/scaling_text.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/kit.h"
#include "engine/ui/scroll/scroll_window.h"
#include "game/defs/items/premium_item_def.h"
#include "game/dialogs/shop3/box.h"
#include "game/dialogs/shop3/decor/price_display.h"
#include "game/dialogs/shop3/free_pack.h"
#include "game/dialogs/shop3/pack_featured_valdrun_display.h"
#include "game/game_text.h"
#include "game/user/account/shop_display_item_def.h"
#include "game/user/account/shop_item_def.h"
#include "game/user/features/chest_loot_details.h"
#include "game/widgets/ui_constants.h"

namespace game
{

namespace
{

constexpr Vector2 buttonSize{160, 52};
constexpr float mostRows = 3.5f; // more are scrolled

}

PackItemPurchaseDisplay::PackItemPurchaseDisplay()
    : title(New<engine::ScalingText>()),
      contentsTitle(New<engine::ScalingText>()),
      grid(New<MultiItemDisplay<Box>>()),
      gridHolder(New<engine::Drawable>()),
      scroll(New<engine::ScrollWindow<std::int32_t, engine::Drawable>>()),
      valueText(New<engine::ScalingText>()),
      price(New<PriceDisplay>()),
      takeButton(engine::AddButton(*this, "Button_Green", "", buttonSize))
{
    for (engine::Drawable* const part :
        std::initializer_list<engine::Drawable*>{title, contentsTitle, grid, valueText, price})
        addChild(part);
    contentsTitle->SetText(game::Text("shop_pack_contents"_sym, "In it") + ":", "Verdana16");
    contentsTitle->SetTint(UIConstants::LighterGrey);
    // The window gets the same drawable whatever the entry, so the grid scrolls as one piece
    // instead of row by row.
    scroll->DisplayItemSource = Bind(this, [this](std::int32_t) { return gridHolder; });
    takeButton->SetName("take");
    takeButton->OnClick = Bind(this, [this] {
        // Clear sets the pack to null, and a click after that does nothing.
        if (pack)
            TakePack(*takeButton, *pack, OnPurchased);
    });
    if (engine::IsConsole())
        takeButton->SetConsoleButton(engine::GamepadButton::A);
}

ChestLootList PackItemPurchaseDisplay::BestFirst(ChestLootList loot)
{
    // Compares the values in this order, greater first: a later one counts only if those before it
    // are equal, so higher rarity wins over any shininess. Entries equal in all of them keep the
    // pack's order. The list is a copy, so that of the pack isn't reordered.
    std::ranges::stable_sort(loot, std::greater(), [](const Ref<ChestLootDetails>& item) {
        return std::tuple(item->CardRarity, item->CardShininess, item->AddSkinAmount, item->AddHeroAmount,
            item->AddFamiliarSkinAmount, item->AddFamiliarAmount, item->AddChestAmount);
    });
    return loot;
}

void PackItemPurchaseDisplay::AddBox(const Ref<ChestLootDetails>& loot)
{
    Box& box = boxes.Add();
    box.SetBackgroundGraphicByName("ShopBorder4px");
    // A shininess other than bronze decides the colour of the border, and only bronze loot shows
    // its rarity.
    box.SetBackgroundTint(loot->CardShininess != Shininess::Bronze
            ? UIConstants::ShininessColors::GetBrightColorFromShininess(std::int32_t(loot->CardShininess))
            : UIConstants::RarityColors::GetRarityColor(std::int32_t(loot->CardRarity)));
    box.SetUniformGraphicByID(loot->CardGraphic);
    // A single item gets no number, three get "x3".
    if (loot->Amount > 1)
        box.SetText(base::Concat("x", loot->Amount), "Zhavarr20", "right", "bottom");
    box.OnClick = Bind(this, [this, loot] { OnItemClicked(*loot); });
    box.SetClickable(true);
    // Reads the pack, so Init must set it before it adds boxes. In a flash sale on console,
    // hovering starts to click only after the first stick movement, see OnGamepadOwnerAxis.
    box.ClickOnHover = engine::IsConsole() && !pack->IsFlashSale();
}

void PackItemPurchaseDisplay::Init(ShopDisplayItemDef& shown)
{
    // Comes before the early return, so that an item without packs leaves an empty card and not
    // the previous pack.
    Clear();
    const ShopItemDef& item = *shown.Item;
    if (item.UserItems.empty())
        return;
    pack = item.UserItems.front();
    title->SetText(pack->Name, "Zhavarr26", "center");
    const ChestLootList sorted = BestFirst(pack->Loot);
    for (const Ref<ChestLootDetails>& loot : sorted)
        AddBox(loot);
    grid->Init(boxes.All());
    // An earlier pack may have left 5 here.
    columns = 4;
    // The panel is made once and then kept. Clear only detaches it, so it has to be added again
    // here.
    if (shown.ShowPackFeaturedValdrun && pack->FeaturedHeroID > 0) {
        if (!featured)
            featured = New<PackFeaturedValdrunDisplay>();
        featured->Init(shown, sorted);
        addChild(featured);
        if (std::ranges::any_of(sorted, [](const auto& loot) { return loot->Type == LootType::Hero; }))
            columns = 5;
    }
    // A key in the shop item's data takes precedence over the pack's own value text.
    valueText->SetText(
        item.PackData.ValueKey.empty() ? pack->Shop3DisplayValueText() : game::Text(Symbol(item.PackData.ValueKey)),
        "Zhavarr26", "center");
    price->SetFont("Zhavarr32");
    price->Init(nullptr, pack, false);
    PrepareTakeButton(*takeButton, *pack);
    // Boxes were added in sorted order, so this reports the best item through OnItemClicked. A
    // flash sale begins with none chosen.
    if (!boxes.All().empty() && !pack->IsFlashSale())
        boxes.All().front()->Clicked();
}

void PackItemPurchaseDisplay::Layout(float width, float scale)
{
    const float gap = 8 * scale;
    title->LayoutLine(width, scale, 1, "center");
    float y = title->TextHeight() + gap;
    // The panel may exist from an earlier pack without belonging to this one, and only its parent
    // tells the difference.
    if (featured && featured->HasParent()) {
        featured->Layout(width, scale);
        featured->SetPosition({0, y});
        y += featured->Height() + gap;
    }
    contentsTitle->LayoutLine(0, scale, 1);
    contentsTitle->SetPosition({0, y});
    y += contentsTitle->TextHeight() + gap;
    y += LayoutGrid(y, width, scale) + 2 * gap;
    if (!valueText->Text().empty()) {
        valueText->LayoutLine(width, scale, 1, "center");
        valueText->SetPosition({0, y});
        y += valueText->TextHeight();
    }
    price->Layout(scale);
    price->SetPosition({(width - price->Width()) / 2, y});
    y += price->Height() + gap;
    if (takeButton->Visible()) {
        const Vector2 size = buttonSize * scale;
        takeButton->SetDimensions(std::int32_t(size.x), std::int32_t(size.y));
        takeButton->SetPosition({(width - size.x) / 2, y});
        y += size.y + gap;
    }
    height = y;
}

float PackItemPurchaseDisplay::LayoutGrid(float y, float width, float scale)
{
    // There is one gap fewer than columns: with a width of 400, scale 1 and 4 columns, the gaps
    // take 24 and each box is (400 - 24) / 4 = 94 wide and high.
    const float gap = 8 * scale, margin = 3, between = gap * float(columns - 1);
    const auto layout = [&](float room) {
        const float size = (room - between) / float(columns);
        for (const Ref<Box>& box : boxes.All())
            box->Layout(size, size, scale);
        grid->LayoutSize(gap, room);
        return size;
    };
    // An earlier layout may have used the scroll window, and this one may do without it.
    scroll->Clear();
    scroll->RemoveFromParent();
    // Tries the full width first, as the grid's height is known only after its boxes are laid out.
    // With boxes of 94 the limit is 16 + 3.5 * 94 = 345.
    const float most = 2 * gap + mostRows * layout(width);
    if (grid->Height() < most) {
        addChild(grid);
        grid->SetPosition({0, y});
        return grid->Height();
    }
    // Lays the boxes out again, smaller, to make room for the scroll bar and a margin on both
    // sides. The limit from the first try stays.
    layout(width - float(scroll->ScrollBarWidth()) - 2 * margin);
    gridHolder->addChild(grid);
    grid->SetPosition({margin, margin}); // for the outline of the chosen one
    addChild(scroll);
    scroll->Layout(std::int32_t(width), std::int32_t(most));
    // The value of this entry doesn't matter, since the display source ignores it. Its height
    // includes the margin above and below the grid.
    constexpr std::int32_t whole[]{0};
    scroll->SetItems(whole, std::int32_t(width), std::int32_t(grid->Height() + 2 * margin));
    scroll->SetPosition({0, y});
    return most;
}

void PackItemPurchaseDisplay::Clear()
{
    pack = nullptr;
    title->Clear();
    valueText->Clear();
    price->Clear();
    takeButton->SetVisible(false);
    grid->Clear();
    scroll->Clear();
    scroll->SetScrollPercent(0, true); // for the next pack
    scroll->RemoveFromParent();
    boxes.Return();
    if (featured)
        featured->RemoveFromParent();
}

// --- Gamepad

engine::GamepadElements PackItemPurchaseDisplay::GetAllGamepadElements() const
{
    // In the order of the grid, so the default element is the best item.
    return {boxes.All().begin(), boxes.All().end()};
}

bool PackItemPurchaseDisplay::OnGamepadOwnerButton(engine::GamepadButton button, engine::GamepadButtonMode mode)
{
    // The button needs no selection of its own here, but a hidden one must not react.
    return takeButton->Visible() && takeButton->OnGamepadButton(button, mode);
}

bool PackItemPurchaseDisplay::OnGamepadOwnerAxis(engine::GamepadAxis, engine::GamepadAxisMode, Vector2)
{
    for (const Ref<Box>& box : boxes.All())
        box->ClickOnHover = true; // boxes of a flash sale begin without it
    return false;
}

}
