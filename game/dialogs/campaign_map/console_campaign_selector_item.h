#pragma once

#include "engine/ui/gamepad/i_gamepad_element.h"
#include "game/dialogs/campaign_map/campaign_selector_item.h"
#include "game/names.h"

namespace engine
{
class UniformScaledGraphic;
}

namespace game
{

// A campaign in the strip of consoles; two arrows swing beside the selected one.
class ConsoleCampaignSelectorItem : public CampaignSelectorItem, public engine::IGamepadElement
{
public:
    ConsoleCampaignSelectorItem();
    base::Object& AsObject() override { return *this; }
    void Init(CampaignDef&, const std::vector<Ref<CampaignDef>>& all, std::int32_t indent,
        Callback<void(CampaignDef&)> onSelect) override;
    bool OnGamepadSelectionChanged(bool selected) override;
    void Layout();
    void UpdateAnimations(float elapsed);
    float ActualWidth() const;
    float ActualHeight() const;

private:
    Ref<engine::UniformScaledGraphic> nameGraphic;
    Ref<engine::Drawable> eventTitle;
    std::array<Ref<engine::Drawable>, 2> arrows;
    Vector2 middle; // between the arrows
    bool isSelected = false;
    float phase = 0; // of their swing
};

}
