#pragma once

#include "game/battle/forward.h"
#include "game/defs/forward.h"
#include "game/dialogs/dialog_types.h"
#include "game/dialogs/forward.h"
#include "game/dialogs/framed_dialog.h"
#include "game/names.h"
#include "game/widgets/forward.h"

namespace engine
{
class TabBar;
}

namespace game
{

// Changes the specializations and feats of a saved formation, on a copy: the opener stores them.
class FormationSaveEditDialog : public FramedDialog
{
public:
    explicit FormationSaveEditDialog(engine::Drawable* parentClip);
    void Show(OstvarsGameController* controller, FormationSaveV2Def& save,
        Callback<void(const FormationSaveEditData&, bool changed)> confirmed);
    void Hide(bool instant = false) override; // asks first when something would be lost
    void FinishHide() override;

private:
    void AddTabs();
    bool HasUnsavedChanges() const;
    void ShowCards(bool feats);
    void ShowPrompts(bool feats);
    void SaveClicked();
    void HideForReal() { FramedDialog::Hide(); }

    Ref<engine::Drawable> page;
    Ref<engine::TabBar> tabs; // not on consoles
    Ref<ConsoleTabBar> consoleTabs; // only there
    Ref<engine::DrawableButton> saveButton;
    Ref<engine::DrawableButton> cancelButton;
    OstvarsGameController* controller = nullptr;
    Ref<FormationSaveV2Def> save;
    FormationSaveEditData choices;
    std::vector<Ref<engine::Drawable>> cards;
    Event<void()> clearPressed; // the card with the selected choice drops it
    Callback<void(const FormationSaveEditData&, bool)> onConfirmed;
};

}
