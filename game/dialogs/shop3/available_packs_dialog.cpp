/*
 * Turns pack IDs into cards on a panel and reports the chosen pack by its ID. Show looks up the
 * shop items, sets the click handler, fills the panel, fits the window to the cards and opens it.
 * A click hides the window first and then calls back. FinishHide empties the panel.
 */
#include "game/dialogs/shop3/available_packs_dialog.h"

#include "engine/core/util/utils_geometry.h"
#include "engine/foundation/engine_settings.h"
#include "game/defs/items/premium_item_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/dialogs/generic_dialog_background.h"
#include "game/dialogs/shop3/category_panel.h"
#include "game/game_text.h"
#include "game/user/account/shop_display_item_def.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_shop_handler.h"

namespace game
{

namespace
{

constexpr std::int32_t cardsMask = 16; // the shop behind it has others
constexpr float margin = 24, arrowsRoom = 40; // arrows of the pages stand beside the cards

}

AvailablePacksDialog::AvailablePacksDialog(engine::Drawable* parentClip)
    : FramedDialog(parentClip, game::Text("available_packs_title"_sym, "Packs with this hero"), {500, 400}),
      cards(New<CategoryPanel>(cardsMask))
{
    addChild(cards);
}

void AvailablePacksDialog::Show(std::span<const std::int32_t> packIDs, Callback<void(std::int32_t)> chosen)
{
    FinishHide();
    std::vector<ShopItemDef*> items;
    Dictionary<ShopItemDef*, std::int32_t> packs;
    // An ID without a pack definition or a shop item is skipped, so there may be fewer cards than
    // IDs, or none.
    for (const std::int32_t id : packIDs)
        if (const PremiumItemDef* const pack = OstvarsGameDataSet::Instance().GetPremiumItemDefByID(id))
            if (ShopItemDef* const item = UserData::Instance().ShopHandler().GetItem(pack->GetShopItemKey())) {
                items.push_back(item);
                packs[item] = id;
            }
    // The handler runs after Show has returned, so it keeps its own copies of the map and the
    // callback.
    cards->OnItemClick = Bind(this, [this, packs, chosen](ShopItemDef& item) {
        Hide();
        chosen(packs.Get(&item));
    });
    cards->Init("", items);
    Layout(items);
    ShowDialog(true);
}

// One row if it fits, else as many as the screen has room for.
void AvailablePacksDialog::Layout(std::span<ShopItemDef* const> items)
{
    const Vector2 screen = engine::EngineSettings::Instance().ScreenSize();
    const float scale = engine::Utils::FindScaleToFit(1920, 1080, screen.x, screen.y);
    const float gap = engine::CarouselScrollBase::BasePadding * scale, top = Frame().BottomOfTitleBar() + margin / 2;
    // Starts with one gap and adds a card and a gap each time: two cards of 300 with a gap of 10
    // give 10 + 310 + 310 = 630. The height is that of the tallest card plus a gap.
    Vector2 row{gap, 0};
    for (ShopItemDef* const item : items) {
        const Vector2 card = UserData::Instance().ShopHandler().GetItemDisplay(*item, "", "preview").GetSize();
        row = {row.x + card.x * scale + gap, std::max(row.y, card.y * scale + gap)};
    }
    const float room = screen.x - 2 * (margin + arrowsRoom);
    const bool fits = row.x <= room;
    // With a screen height of 1080, a top of 60 and rows of 400, (1080 - 60 - 48) / 400 = 2.43
    // gives 2 rows. A screen too low for one row still gets one.
    const float rows = fits ? 1 : std::max(1.f, std::floor((screen.y - top - 2 * margin) / row.y));
    const Vector2 panel{std::min(row.x, room), rows * row.y + gap}; // cards must be smaller than the room for them
    // With pages the panel is screen.x - 128 wide and has 64 on either side, so the window is just
    // as wide as the screen.
    const float left = margin + (fits ? 0 : arrowsRoom);
    cards->Layout(panel.x, panel.y, scale);
    cards->SetPosition({left, top});
    Resize({panel.x + 2 * left, top + panel.y + margin});
}

// Runs at the start of each Show too, so it must also work while nothing is shown.
void AvailablePacksDialog::FinishHide()
{
    cards->Clear();
    FramedDialog::FinishHide();
}

// Also turns the pages.
bool AvailablePacksDialog::OnGamepadOwnerAxis(engine::GamepadAxis axis, engine::GamepadAxisMode mode, Vector2 stick)
{
    return cards->OnGamepadOwnerAxis(axis, mode, stick);
}

}
