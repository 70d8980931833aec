#include "game/dialogs/shop3/available_packs_dialog.h"

#include "engine/core/util/utils_geometry.h"
#include "engine/foundation/engine_settings.h"
#include "game/defs/items/premium_item_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/dialogs/generic_dialog_background.h"
#include "game/dialogs/shop3/item_display.h"
#include "game/game_text.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_shop_handler.h"

namespace game
{

AvailablePacksDialog::AvailablePacksDialog(engine::Drawable* parentClip)
    : FramedDialog(parentClip, game::Text("available_packs_title"_sym, "Packs with this hero"), {500, 400}),
      row(New<MultiItemDisplay<ItemDisplay>>())
{
    addChild(row);
}

void AvailablePacksDialog::Show(std::span<const std::int32_t> packIDs, Callback<void(std::int32_t)> chosen)
{
    FinishHide();
    const UserShopHandler& shop = UserData::Instance().ShopHandler();
    for (const std::int32_t id : packIDs) {
        const PremiumItemDef* const pack = OstvarsGameDataSet::Instance().GetPremiumItemDefByID(id);
        ShopItemDef* const item = pack ? shop.GetItem(pack->GetShopItemKey()) : nullptr;
        if (!item)
            continue;
        ItemDisplay& card = cards.Add();
        card.Init(shop.GetItemDisplay(*item, "", "preview"));
        card.OnClick = Bind(this, [this, id, chosen] {
            Hide(true);
            chosen(id);
        });
    }
    row->Init(cards.All());
    Layout();
    ShowDialog();
}

void AvailablePacksDialog::Layout()
{
    const engine::EngineSettings& screen = engine::EngineSettings::Instance();
    const float scale
        = engine::Utils::FindScaleToFit(1920, 1080, float(screen.ScreenWidth), float(screen.ScreenHeight));
    constexpr float gap = 10, margin = 24;
    for (const Ref<ItemDisplay>& card : cards.All())
        card->Layout(0, 0, scale);
    row->LayoutSize(gap, 0);
    for (const Ref<ItemDisplay>& card : cards.All())
        card->SeparateMask();
    const float top = Frame().BottomOfTitleBar() + gap;
    row->SetPosition({margin, top});
    Resize({row->Width() + 2 * margin, top + row->Height() + margin});
}

void AvailablePacksDialog::FinishHide()
{
    row->Clear();
    cards.Return();
    FramedDialog::FinishHide();
}

}
