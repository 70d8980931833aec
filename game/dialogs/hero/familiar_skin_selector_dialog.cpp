/*
 * Lets the player pick a skin for a familiar from a grid that is sized to the number of skins and
 * to the screen. Show gathers the skins, adds an entry for the familiar's own look, lays out the
 * list and then fits the dialog round it. A click on an item comes back to SkinSelected, which
 * sets the skin on the familiar display, tells the caller and closes the dialog.
 */
#include "game/dialogs/hero/familiar_skin_selector_dialog.h"

#include "engine/foundation/engine_settings.h"
#include "engine/ui/scroll/scroll_window.h"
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

using Item = FamiliarSkinSelectorItem;

constexpr float height = 200, leastWidth = 500, top = 58; // with one row
// A row is 64 for the picture and 46 for the name and the space below it, 110 in all.
constexpr std::int32_t margin = 20, rowHeight = Item::ItemHeight + 46, mostRows = 4, maskLayer = 40;

}

FamiliarSkinSelectorDialog::FamiliarSkinSelectorDialog(engine::Drawable* parentClip)
    : FramedDialog(parentClip, game::Text("available_skins"_sym, "Available Skins"), {400, 300}),
      list(New<engine::ScrollWindow<Ref<FamiliarSkinDef>, Item>>(maskLayer))
{
    SetClickBackgroundToClose(false);
    list->LendFromPool(Bind<&FamiliarSkinSelectorDialog::FillItem>(this));
    addChild(list);
}

void FamiliarSkinSelectorDialog::Show(
    const UserFamiliarHandler& familiars, FamiliarDef& shown, OstvarsGameController* party, Callback<void()> changed)
{
    controller = party;
    familiar = &shown;
    onChanged = std::move(changed);
    const auto noSkin = New<FamiliarSkinDef>();
    noSkin->MakeDefault(*familiar);
    const std::vector<FamiliarSkinDef*> available = familiars.GetAvailableSkins(familiar->ID);
    std::vector<Ref<FamiliarSkinDef>> skins(available.begin(), available.end());
    // The own look comes last. It also means that there is at least one entry, which the clamp
    // below needs: its upper bound must not be less than 1.
    skins.push_back(noSkin);

    const auto count = std::int32_t(skins.size());
    const std::int32_t fitting = (engine::EngineSettings::Instance().ScreenWidth - 3 * margin) / Item::ItemWidth;
    const std::int32_t columns = std::clamp(fitting, 1, count);
    // Rounds up, then caps. On a screen 1280 wide, 9 items fit side by side, so 11 skins take 2
    // rows. 40 skins would take 5 rows, get 4, and need the scroll bar, as 40 is more than 36.
    const std::int32_t rows = std::min((count + columns - 1) / columns, mostRows);
    if (count > columns * rows)
        list->AddScrollBar();
    else
        list->RemoveScrollBar();
    list->Layout(columns * Item::ItemWidth, rows * rowHeight, columns, {}, false);
    list->SetItems(skins, Item::ItemWidth, rowHeight);
    list->SetScrollPercent(0, true);
    const auto width = float(list->GetScrollWidth());
    // The base height already holds one row, so two rows give 310. The list is placed after this,
    // because its centring reads the new DialogWidth.
    Resize({std::max(leastWidth, width + margin), height + float((rows - 1) * rowHeight)});
    list->SetPosition({std::floor((float(DialogWidth) - width) / 2), top});
    ShowDialog();
}

void FamiliarSkinSelectorDialog::FillItem(Item& item, const Ref<FamiliarSkinDef>& skin)
{
    item.Init(*skin);
    item.OnSkinSelected = Bind<&FamiliarSkinSelectorDialog::SkinSelected>(this);
}

void FamiliarSkinSelectorDialog::SkinSelected(FamiliarSkinDef& skin)
{
    // An ID that is not above zero stands for the own look and is passed on as no skin.
    controller->GetFamiliarDisplay().SetSkin(*familiar, skin.ID > 0 ? &skin : nullptr);
    onChanged();
    Hide();
}

}
