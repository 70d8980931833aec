/*
 * Opens the dialogs about one hero or familiar: the info sheet, feat slots and skins. The info
 * sheet has one class for consoles and another for the rest; both derive from HeroSheetDialog, so
 * the code after the choice is shared. It is set up by hand with Init and Show, while the other
 * methods hand their arguments to OpenDialog.
 */
#include "engine/foundation/engine_settings.h"
#include "game/dialogs/game_dialogs.h"
#include "game/dialogs/hero/console/valdrun_info_dialog.h"
#include "game/dialogs/hero/familiar_skin_selector_dialog.h"
#include "game/dialogs/hero/hero_feat_slot_select_dialog.h"
#include "game/dialogs/hero/hero_info_dialog_panel.h"
#include "game/dialogs/hero/hero_skin_description_dialog.h"
#include "game/dialogs/hero/hero_skin_selector_dialog.h"
#include "game/dialogs/open_dialog.h"

namespace game
{

using engine::DialogManager;
using engine::UseLayer;

engine::Dialog& GameDialogs::ShowHeroInfoPanelDialog(Hero* hero, OstvarsGameController* controller, float x, float y)
{
    DialogManager& dialogs = DialogManager::Instance();
    // The cast gives both branches one type; without it the conditional operator could not join
    // two sibling classes.
    HeroSheetDialog& sheet = engine::IsConsole() ? static_cast<HeroSheetDialog&>(dialogs.GetDialog<ValdrunInfoDialog>())
                                                 : dialogs.GetDialog<HeroInfoDialogPanel>();
    // Init comes first so that the sheet has its hero and controller before it is shown. The
    // controller must not be null, as it is dereferenced here.
    sheet.Init(hero, *controller);
    sheet.Show(x, y);
    return sheet;
}

HeroFeatSlotSelectDialog& GameDialogs::ShowHeroFeatSlotSelect(OstvarsGameController* controller,
    std::vector<HeroFeatDef*> feats, Callback<void(std::int32_t slot)> selected, std::int32_t itemWidth,
    std::int32_t itemHeight, float itemScale)
{
    // feats is passed as it is, not moved, unlike the callback.
    return OpenDialog<HeroFeatSlotSelectDialog>(
        UseLayer::Dialogs, controller, feats, std::move(selected), itemWidth, itemHeight, itemScale);
}

HeroSkinSelectorDialog& GameDialogs::ShowHeroSkinSelectorDialog(Hero& hero)
{
    return OpenDialog<HeroSkinSelectorDialog>(UseLayer::Dialogs, hero);
}

HeroSkinDescriptionDialog& GameDialogs::ShowHeroSkinDescriptionDialog(HeroSkinDef& skin, const Json& adventure,
    std::int32_t gemCost, PatronDef* patron, bool inFlashSales, FlashSale* sale)
{
    // patron and sale are plain pointers, passed on with no null check here.
    return OpenDialog<HeroSkinDescriptionDialog>(
        UseLayer::Dialogs, skin, adventure, gemCost, patron, inFlashSales, sale);
}

FamiliarSkinSelectorDialog& GameDialogs::ShowFamiliarSkinSelectorDialog(
    UserFamiliarHandler& familiars, FamiliarDef& familiar, OstvarsGameController* controller, Callback<void()> changed)
{
    return OpenDialog<FamiliarSkinSelectorDialog>(
        UseLayer::Dialogs, familiars, familiar, controller, std::move(changed));
}

}
