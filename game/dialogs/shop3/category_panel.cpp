/*
 * Shows a list of shop items as cards in a paged carousel, or a line of text if the list is empty.
 * Init fills the carousel, which asks for cards from a shared pool and gives them back; Layout
 * makes new cards too, so the selection is carried across it by item key. Two memories outlast a
 * list: its last page, in a table shared by all panels, and the item selected at Clear, whose
 * place is used if a rebuilt list no longer has it. Whether the carousel has a parent tells if it
 * is in use.
 */
#include "game/dialogs/shop3/category_panel.h"

#include "engine/display/scaling_text.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/gamepad/gamepad_manager.h"
#include "game/dialogs/shop3/item_display.h"
#include "game/game_text.h"
#include "game/user/account/shop_display_item_def.h"
#include "game/user/account/shop_item_def.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_shop_handler.h"

namespace game
{

namespace
{

constexpr std::int32_t mostMovedByClick = 15; // a longer way turns the pages

// One table for the whole program, so a page is remembered even after its panel is gone, until
// ForgetPages.
Dictionary<std::string, std::int32_t>& LastPages()
{
    static Dictionary<std::string, std::int32_t> pages;
    return pages;
}

}

CategoryPanel::CategoryPanel(std::int32_t maskLayer)
    : noItems(New<engine::ScalingText>()),
      scroll(New<Carousel>(maskLayer))
{
    noItems->SetText(game::Text("shop_no_items"_sym, "The shelf is empty"), "Zhavarr36");
    scroll->GetItem = Bind<&CategoryPanel::MakeCard>(this);
    scroll->SetItemIndexPosition = [](ItemDisplay& card, Vector2) { card.SeparateMask(); };
    scroll->PauseItem = [](ItemDisplay&) { };
    scroll->ReturnItem = Bind<&CategoryPanel::ReturnCard>(this);
    scroll->OnPageChanged = Bind<&CategoryPanel::PageChanged>(this);
}

// The category and the keys of its items together name the list for LastPages, so a list with
// other items or another order has its own entry. The key has to be complete before GoTo looks it
// up.
void CategoryPanel::Init(std::string_view category, std::span<ShopItemDef* const> items)
{
    if (items.empty()) {
        addChild(noItems);
        return;
    }
    addChild(scroll);
    scroll->Init();
    pageKey = category;
    const UserShopHandler& shop = UserData::Instance().ShopHandler();
    const bool isCategory = !category.empty(); // other lists aren't arranged in pages
    std::int32_t index = -1;
    for (ShopItemDef* const item : items) {
        // Counted before the null check, so empty places keep their numbers: {A, null, B} gives
        // the display items 0 and 2.
        ++index;
        if (!item)
            continue;
        ShopDisplayItemDef& shown = shop.GetItemDisplay(*item, category, "preview", index);
        scroll->AddItem(&shown, shown.GetSize(), isCategory && item->NewPage, isCategory && item->Filler);
        pageKey += ", ";
        pageKey += item->Key();
    }
    scroll->GoTo(LastPages().Get(pageKey));
}

// A pooled card is set up anew here, with the scale of the last Layout. The click action keeps
// shown as a pointer, so it must live as long as the card is in use.
Ref<ItemDisplay> CategoryPanel::MakeCard(ShopDisplayItemDef* shown)
{
    const Ref<ItemDisplay> card = engine::SharedPool<ItemDisplay>::Instance().GetNextObject();
    card->OnClaimed = OnClaimed;
    card->Init(*shown);
    card->MinDistanceForDrag = mostMovedByClick;
    card->OnClick = Bind(this, [this, shown] { OnItemClick(*shown->Item); });
    card->Layout(0, 0, scale);
    return card;
}

void CategoryPanel::ReturnCard(ItemDisplay* card)
{
    card->Clear();
    engine::SharedPool<ItemDisplay>::Instance().ReturnObject(card);
}

void CategoryPanel::PageChanged(std::int32_t page)
{
    LastPages()[pageKey] = page;
}

void CategoryPanel::ForgetPages()
{
    LastPages().Clear();
}

void CategoryPanel::ClickFirstItem()
{
    const auto items = scroll->Items();
    if (items.empty() || !items.front().Display)
        return;
    OnItemClick(*items.front().Data->Item);
}

std::size_t CategoryPanel::PlaceOf(std::string_view key) const
{
    const auto items = scroll->Items();
    const auto found
        = std::ranges::find_if(items, [key](const Carousel::Item& item) { return item.Data->Item->Key() == key; });
    return std::size_t(found - items.begin());
}

// If key was selected at the last Clear and is gone, its old place is used: place 4 in a list that
// now has four items becomes 3. startKey is set before the page turns, because the default gamepad
// element is found by it.
void CategoryPanel::SelectItem(std::string_view key)
{
    if (!engine::IsConsole() || key.empty())
        return;
    const auto items = scroll->Items();
    std::size_t place = PlaceOf(key);
    if (place == items.size() && key == leftKey && !items.empty())
        place = std::min(leftPlace, items.size() - 1);
    if (place == items.size() || scroll->PageOf(items[place]) < 0)
        return;
    const Carousel::Item& item = items[place];
    startKey = item.Data->Item->Key();
    engine::GamepadManager& gamepads = engine::GamepadManager::Instance();
    if (!item.Display) {
        scroll->GoTo(scroll->PageOf(item));
        gamepads.RefreshOwner(); // a dialog above the shop would keep the new cards among its own elements
    }
    gamepads.SelectElement(item.Display);
}

std::string CategoryPanel::SelectedKey() const
{
    for (const Carousel::Item& item : scroll->Items())
        if (item.Display && engine::GamepadManager::Instance().OwnerThatSelects(*item.Display))
            return item.Data->Item->Key();
    return startKey;
}

void CategoryPanel::Layout(float width, float height, float toScale)
{
    scale = toScale;
    noItems->LayoutLine(0, scale, 1);
    noItems->SetPosition({(width - noItems->TextWidth()) / 2, (height - noItems->TextHeight()) / 2});
    const float gap = Carousel::BasePadding * scale;
    if (!scroll->HasParent())
        return;
    // Read before the carousel's Layout makes new cards, as the gamepad's selection belongs to a
    // card.
    const std::string selected = SelectedKey();
    scroll->Layout(width, height, {gap, gap}, scale); // makes new cards
    SelectItem(selected);
}

void CategoryPanel::Clear()
{
    noItems->RemoveFromParent();
    if (!scroll->HasParent())
        return;
    // Both are read while the carousel is still filled and startKey is still set; afterwards
    // neither could be found.
    leftKey = SelectedKey();
    leftPlace = PlaceOf(leftKey);
    startKey.clear();
    scroll->Clear();
    scroll->RemoveFromParent();
}

// --- Gamepad

engine::GamepadElements CategoryPanel::GetAllGamepadElements() const
{
    return scroll->GetAllGamepadElements();
}

engine::IGamepadElement* CategoryPanel::GetDefaultGamepadElement() const
{
    for (const Carousel::Item& item : scroll->Items())
        if (item.Display && item.Data->Item->Key() == startKey)
            return item.Display;
    return scroll->GetDefaultGamepadElement();
}

bool CategoryPanel::OnGamepadOwnerButton(engine::GamepadButton button, engine::GamepadButtonMode mode)
{
    return scroll->OnGamepadOwnerButton(button, mode);
}

bool CategoryPanel::OnGamepadOwnerAxis(engine::GamepadAxis axis, engine::GamepadAxisMode mode, Vector2 stick)
{
    return scroll->OnGamepadOwnerAxis(axis, mode, stick);
}

}
