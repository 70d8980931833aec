#pragma once

#include "engine/ui/dialogs/dialog.h"
#include "game/battle/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/defs/forward.h"
#include "game/dialogs/forward.h"
#include "game/names.h"

namespace game
{

class ConsoleModalMenuSelector;
class ConsoleModalPanel;
class IConsoleShopPanel;

// The menu through which players with a gamepad reach most screens: a strip of tabs, which the bumpers switch, and the
// page of the selected one. B and Select close it, unless the page uses them.
class ConsoleModalMenuDialog : public engine::Dialog
{
public:
    explicit ConsoleModalMenuDialog(engine::Drawable* parentClip);
    // On consoles the shop is a page of the menu, and at the world map the menu only has the blessings.
    static bool CanOpenShop();

    // When it is open already, it changes to the mode. A mode that isn't offered now: the first that is. With a hero
    // his page opens.
    void Show(OstvarsGameController& of, ConsoleMenuMode mode, Hero* hero);
    ConsoleMenuMode CurrentMode() const { return currentMode; }
    OstvarsGameController& Controller() const { return *controller; }
    ConsoleModalPanel& GetPanel(ConsoleMenuMode); // made when it is first asked for
    IConsoleShopPanel& ShopPanel();
    void ShowBack(bool to); // the prompt of B that closes the menu
    void LeavePage(); // the page has nothing to show: turns to a neighbour
    void RefreshActiveEvents(); // a special event has begun or ended
    void ForceComplete(); // the adventure, in its page; nothing else is possible
    void ForceConvert(ResetCurrencyDef&); // in its blessings; until that is done nothing else is possible

    void FinishSlide() override;
    void Hide(bool instant = false) override;
    void FinishHide() override;
    void Update(float elapsed) override;
    void ResolutionChanged(std::int32_t width, std::int32_t height) override;
    engine::GamepadElements GetAllGamepadElements() const override;
    engine::IGamepadElement* GetDefaultGamepadElement() const override;
    bool OnGamepadOwnerButton(engine::GamepadButton button, engine::GamepadButtonMode mode) override;
    bool OnGamepadOwnerAxis(engine::GamepadAxis axis, engine::GamepadAxisMode mode, Vector2 stick) override;

private:
    struct Page;
    static std::span<const Page> Pages(); // by mode
    bool IsOffered(ConsoleMenuMode) const;
    void OfferModes();
    void ShowTabs();
    void ShowPanel(ConsoleMenuMode);
    void TabSelected(std::int32_t index);
    void SetLocked(bool to);
    void TellTutorial(std::string_view clip) const;
    void Layout();

    const Ref<engine::Drawable> body; // measured for 1920 x 1080
    const Ref<engine::Drawable> band;
    const Ref<ConsoleModalMenuSelector> selector;
    const Ref<PanelHolder> holder;
    Dictionary<ConsoleMenuMode, Ref<ConsoleModalPanel>> panels;
    std::vector<ConsoleMenuMode> modes; // offered now
    ConsoleMenuMode currentMode{};
    OstvarsGameController* controller = nullptr;
    bool isLocked = false; // only the page gets the gamepad
};

}
