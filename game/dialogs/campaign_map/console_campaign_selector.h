#pragma once

#include "engine/ui/forward.h"
#include "game/dialogs/campaign_map/campaign_selector.h"
#include "game/names.h"

namespace engine
{
enum class GamepadButton : std::int32_t;
enum class GamepadButtonMode : std::int32_t;
}

namespace game
{

class ConsoleCampaignSelectorItem;

// The campaigns as a strip along the upper edge. The bumpers step through them; one that is locked tells what it waits
// for, and the map stays.
class ConsoleCampaignSelector : public CampaignSelector
{
public:
    static constexpr float BaseWidth = 1728;
    static constexpr float BaseHeight = 90;

    ConsoleCampaignSelector();
    void Init(const Campaigns& all) override;
    void SetSelectedItem(CampaignDef&) override;
    void SetEnabled(bool to) override;
    void Layout(float maxHeight) override; // as wide as it was last
    void Layout(std::int32_t width, std::int32_t height);
    engine::Drawable* EnsureCampaignVisible(const CampaignDef&) override;
    bool OnGamepadOwnerButton(engine::GamepadButton, engine::GamepadButtonMode);
    void HideToolTip();
    void Update(float elapsed) override;

private:
    void ShiftSelected(std::int32_t shift);
    void ShowToolTip();

    Ref<engine::Drawable> mask;
    Ref<engine::ConsoleButton> leftBump;
    Ref<engine::ConsoleButton> rightBump;
    std::vector<Ref<ConsoleCampaignSelectorItem>> items; // as showCampaigns
    std::size_t selected = 0;
    Ref<ToolTipData> conditions;
    std::int32_t width = 0;
    std::int32_t height = 0;
};

}
