#pragma once

#include "engine/ui/dialogs/dialog.h"
#include "game/app/forward.h"
#include "game/battle/forward.h"
#include "game/defs/forward.h"
#include "game/dialogs/forward.h"
#include "game/names.h"

namespace game
{

class BlessingStoreConvertWindow;
class BlessingStoreScrollWindow;
class BlessingsDialogFavorBox;
class DivineFavorScroll;
class FavorDeals;

// Spends favors on blessings, and converts those that don't last into those that do.
//
// Purchases count at once; the server hears of them in one call when the dialog closes.
class BlessingsStoreDialog : public engine::Dialog
{
public:
    explicit BlessingsStoreDialog(engine::Drawable* parentClip);
    // Forced, it stays open until that favor was converted.
    void Show(OstvarsGameController* controller, bool forceConvert, ResetCurrencyDef* toConvert);
    void Hide(bool instant = false) override;
    void FinishHide() override;
    void Update(float elapsed) override;

private:
    void ShowFavor(ResetCurrencyDef& favor);
    void ShowAmounts();
    void SetClosable(bool to);
    void Close() { Hide(); }
    void PurchaseClicked(ResetUpgradeDef& blessing, engine::DrawableButton& clicked);
    void ResetClicked();
    void Converted();

    Ref<GenericDialogBackground> frame;
    Ref<DivineFavorScroll> favors;
    Ref<BlessingsDialogFavorBox> favorBox;
    Ref<BlessingStoreScrollWindow> tierList;
    Ref<BlessingStoreConvertWindow> convertWindow;
    Ref<engine::Drawable> comingSoon;
    const Ref<FavorDeals> deals;
    OstvarsGameController* controller = nullptr;
    ResetCurrencyDef* current = nullptr;
    bool isForced = false;
};

}
