#pragma once

#include "game/defs/forward.h"
#include "game/dialogs/forward.h"
#include "game/dialogs/framed_dialog.h"

namespace game
{

class LegendaryEpicCardPanel;
class LegendaryHeroPanel;
class LegendaryLegendaryCardPanel;

// The legendary forge: the player chooses an item, then forges it if it is epic, or improves it if it is legendary.
class LegendaryDialog : public FramedDialog
{
public:
    explicit LegendaryDialog(engine::Drawable* parentClip);
    void Show(LootDef* item); // none: it begins with the choice, and comes back to it
    void Hide(bool instant = false) override; // from an item's page to the choice, if it began there
    void FinishHide() override;
    void ResolutionChanged(std::int32_t width, std::int32_t height) override;

    engine::GamepadElements GetAllGamepadElements() const override;
    engine::IGamepadElement* GetDefaultGamepadElement() const override;
    bool OnGamepadOwnerButton(engine::GamepadButton button, engine::GamepadButtonMode mode) override;
    bool OnGamepadOwnerAxis(engine::GamepadAxis axis, engine::GamepadAxisMode mode, Vector2 stick) override;

private:
    void ShowPage(DialogPanel& page);
    void NameGamepadButtons();
    void ShowItem(LootDef& item);
    void GoBack();
    void CloseFromAnyPage() { FramedDialog::Hide(); }
    void Refresh();
    void ShowFAQ();

    Ref<LegendaryHeroPanel> heroes;
    Ref<LegendaryEpicCardPanel> forge;
    Ref<LegendaryLegendaryCardPanel> upgrade;
    Ref<PanelHolder> panels; // shows heroes, forge or upgrade
    bool isAboutOneItem = false;
};

}
