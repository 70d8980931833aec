#pragma once

#include "engine/core/simple_tween.h"
#include "game/dialogs/campaign_map/location_adventures_dialog.h"
#include "game/names.h"

namespace engine
{
class UniformScaledGraphic;
}

namespace game
{

class ConsoleDetailsPanel;
class ConsoleHoldPrompt;

// The adventures at a place, for a gamepad: the stick selects one, and A, held for a second, begins it. X and Y filter
// the list.
class ConsoleLocationAdventuresDialog : public LocationAdventuresDialog
{
public:
    explicit ConsoleLocationAdventuresDialog(engine::Drawable* parentClip);
    void Hide(bool instant = false) override;
    void ResolutionChanged(std::int32_t width, std::int32_t height) override;
    engine::IGamepadElement* GetDefaultGamepadElement() const override;
    bool OnGamepadOwnerButton(engine::GamepadButton button, engine::GamepadButtonMode mode) override;
    bool OnGamepadOwnerAxis(engine::GamepadAxis axis, engine::GamepadAxisMode mode, Vector2 stick) override;

private:
    void SetDetails(AdventureDef*) override;
    void Layout(std::int32_t width, std::int32_t height) override;
    void ShowPrompts();
    bool HasFilters() const { return scrollPanel->Visible() && !allAdventures.empty(); }
    void ToggleFilter(TitledCheckbox& filter);
    bool IsForced() const; // to start the selected adventure
    void FlashDemand();
    void TintDemand(float part);

    const Ref<engine::Drawable> ground, detailsFrame;
    const Ref<ConsoleDetailsPanel> details;
    const Ref<ConsoleHoldPrompt> start;
    const Ref<engine::UniformScaledGraphic> token; // the token that it costs
    const Ref<engine::Drawable> tokenCost;
    const Ref<engine::Drawable> reason; // in place of the others: why it can't begin
    const Ref<engine::Drawable> demand; // to start it
    engine::SimpleTween flash;
};

}
