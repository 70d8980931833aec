#pragma once

#include "engine/ui/dialogs/dialog.h"
#include "game/battle/forward.h"
#include "game/dialogs/forward.h"
#include "game/names.h"
#include "game/user/forward.h"

namespace game
{

class HeaderBar;

// The completion of the account's collections. It fills the screen.
class UserCollectionDialog : public engine::Dialog
{
public:
    explicit UserCollectionDialog(engine::Drawable* parentClip);
    void Show(OstvarsGameController* controller, DataSummaryHandler* openTo = nullptr);

    void Hide(bool instant = false) override;
    void Leave() override; // an open filter first
    void ResolutionChanged(std::int32_t width, std::int32_t height) override;
    engine::GamepadElements GetAllGamepadElements() const override; // B and Y stand for the header
    engine::IGamepadElement* GetDefaultGamepadElement() const override;
    bool OnGamepadOwnerButton(engine::GamepadButton button, engine::GamepadButtonMode mode) override;
    bool OnGamepadOwnerAxis(engine::GamepadAxis axis, engine::GamepadAxisMode mode, Vector2 stick) override;

private:
    void Layout();
    void Close() { Hide(); }
    void Gained(); // something that a page sells

    Ref<engine::Drawable> background;
    Ref<HeaderBar> header;
    Ref<StatPanel> panel;
};

}
