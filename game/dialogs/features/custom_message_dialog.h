/*
 * Declares a dialog built around a layout panel: Show takes a layout with the controller it works
 * on and a callback, and the private methods take the actions of the layout and the data of one
 * loaded by name.
 */
#pragma once

#include "engine/ui/dialogs/dialog.h"
#include "game/battle/forward.h"
#include "game/defs/forward.h"
#include "game/dialogs/forward.h"
#include "game/names.h"

namespace game
{

class DynamicLayoutPanel;

// A dialog that the server describes, or code with the same means. Its buttons name what they do.
class CustomMessageDialog : public engine::Dialog
{
public:
    explicit CustomMessageDialog(engine::Drawable* parentClip);
    void Show(OstvarsGameController* controller, LayoutDef& layout, Callback<void()> closed);
    void Hide(bool instant = false) override;
    void FinishSlide() override;
    void Update(float elapsed) override;

private:
    void HandleAction(LayoutElementActionData& action);
    void OpenURL(const std::string& address);
    void OpenShop(Symbol category, const std::string& item);
    void ShowHero(std::int32_t id);
    void Load(std::string_view name);
    void DialogDataLoaded(LayoutDef& layout);
    void Layout();
    // Hide is virtual, so an override in a derived class runs here too, with instant false.
    void Close() { Hide(); }

    Ref<GenericDialogBackground> frame;
    Ref<DynamicLayoutPanel> panel;
    // A plain pointer, unlike the Refs above: it doesn't keep the controller alive.
    OstvarsGameController* controller = nullptr;
    Callback<void()> closed;
    bool pausesParty = false;
    bool isPaused = false;
};

}
