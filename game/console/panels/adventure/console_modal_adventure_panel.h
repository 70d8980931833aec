#pragma once

#include "game/console/menu/console_modal_panel.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

class ConsoleAdventureCompletePanel;
class ConsoleAdventureMapPanel;
class ConsoleDetailsPanel;
class MapTutorial;

// The party's adventure, the map round it, and how to complete it. There is nothing to select.
class ConsoleModalAdventurePanel : public ConsoleModalPanel
{
public:
    explicit ConsoleModalAdventurePanel(ConsoleModalMenuDialog& menu);
    void SetForceComplete(bool forced); // true: the player must complete the adventure
    void Show() override;
    void MenuShown() override;
    void Hide() override;
    void Layout(std::int32_t width, std::int32_t height) override;
    void Update(float elapsed) override;

    engine::GamepadElements GetAllGamepadElements() const override { return {}; }
    bool OnGamepadOwnerButton(engine::GamepadButton button, engine::GamepadButtonMode mode) override;
    bool OnGamepadOwnerAxis(engine::GamepadAxis axis, engine::GamepadAxisMode mode, Vector2 stick) override;

private:
    void CampaignsLoaded(const std::vector<Ref<CampaignDef>>& campaigns);

    const Ref<ConsoleDetailsPanel> details;
    const Ref<ConsoleAdventureMapPanel> map;
    const Ref<ConsoleAdventureCompletePanel> complete;
    AdventureDef* adventure = nullptr; // or none
    bool isWon = false; // as the details tell
    float detailsWidth = 0;
    Ref<MapTutorial> lesson; // what Hedda says about buttons that have to be held; null if she needn't
};

}
