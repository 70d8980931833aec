#pragma once

#include "game/battle/forward.h"
#include "game/defs/forward.h"
#include "game/dialogs/forward.h"
#include "game/dialogs/framed_dialog.h"
#include "game/names.h"

namespace engine
{
class TabBar;
}

namespace game
{

class PatronListPanel;

// The account's patrons: on the left all of them, on the right pages about the selected one.
//
// Levels of perks count as soon as they are bought; the server hears of them in one call when the dialog closes.
class PatronDialog : public FramedDialog
{
public:
    explicit PatronDialog(engine::Drawable* parentClip);
    void Show(OstvarsGameController* controller); // opens at the patron of the party, else at the last one
    void GoToPatronShopItem(PatronShopItemDef& item); // after Show
    void Hide(bool instant = false) override;
    void FinishHide() override;

private:
    void ShowPatron(PatronDef& patron);
    void AddTab(Symbol key, std::string_view english, PatronDialogPanel& panel);
    void ShowFAQ();
    void PatronChanged(std::int32_t id);
    void CurrencyChanged(std::int32_t id);
    void DetailsLoaded();

    Ref<PatronListPanel> patrons;
    Ref<engine::TabBar> tabs;
    Ref<PatronSummaryPanel> summary;
    Ref<PatronDialogPanel> perks;
    Ref<PatronShopPanel> shop;
    Ref<PatronDialogPanel> challenges;
    Ref<PanelHolder> panels; // shows the panel of the chosen tab
    OstvarsGameController* controller = nullptr;
    PatronDef* selected = nullptr;
    bool isLoading = false;
};

}
