#include "game/dialogs/hero/familiar_skin_selector_dialog.h"

#include "game/battle/ostvars_game_controller.h"
#include "game/defs/items/familiar_def.h"
#include "game/defs/items/familiar_skin_def.h"
#include "game/dialogs/hero/familiar_skin_selector_item.h"
#include "game/game_text.h"
#include "game/user/features/user_familiar_handler.h"
#include "game/visuals/familiars/familiar_display.h"

namespace game
{

namespace
{

constexpr float height = 200, leastWidth = 500, rowTop = 110;
constexpr std::int32_t margin = 20;

}

FamiliarSkinSelectorDialog::FamiliarSkinSelectorDialog(engine::Drawable* parentClip)
    : FramedDialog(parentClip, game::Text("available_skins"_sym, "Available Skins"), {400, 300}),
      row(New<engine::Drawable>())
{
    addChild(row);
}

void FamiliarSkinSelectorDialog::Show(
    const UserFamiliarHandler& familiars, FamiliarDef& shown, OstvarsGameController* party, Callback<void()> changed)
{
    controller = party;
    familiar = &shown;
    onChanged = std::move(changed);
    const auto noSkin = New<FamiliarSkinDef>();
    noSkin->MakeDefault(*familiar);
    std::vector<FamiliarSkinDef*> skins = familiars.GetAvailableSkins(familiar->ID);
    skins.push_back(noSkin);

    row->RemoveAllChildren();
    while (items.size() < skins.size())
        items.push_back(New<FamiliarSkinSelectorItem>());
    float x = 0;
    for (std::size_t i = 0; i < skins.size(); ++i) {
        items[i]->Init(*skins[i]);
        items[i]->OnSkinSelected = Bind<&FamiliarSkinSelectorDialog::SkinSelected>(this);
        items[i]->SetPosition({x, 12 - FamiliarSkinSelectorItem::ItemHeight});
        row->addChild(items[i]);
        x += FamiliarSkinSelectorItem::ItemWidth;
    }
    Resize({std::max(leastWidth, x + margin), height});
    row->SetPosition({std::floor((float(DialogWidth) - x) / 2), rowTop});
    ShowDialog();
}

void FamiliarSkinSelectorDialog::SkinSelected(FamiliarSkinDef& skin)
{
    controller->GetFamiliarDisplay().SetSkin(*familiar, skin.ID > 0 ? &skin : nullptr);
    onChanged();
    Hide();
}

}
