#pragma once

#include "engine/display/forward.h"
#include "engine/display/node/display_tree.h"
#include "engine/ui/gamepad/i_gamepad_element.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace engine
{
class UniformScaledGraphic;
}

namespace game
{

// A campaign in the list of those that can be joined.
class TrialsCampaignScrollItem : public engine::Drawable, public engine::IGamepadElement
{
public:
    // Difficulty, leader, open trials, players: where each column begins, as a part of the width, and the end.
    static constexpr float Columns[]{0, 0.1f, 0.5f, 0.85f, 1};

    TrialsCampaignScrollItem();
    base::Object& AsObject() override { return *this; }
    void Init(TrialsCampaignDef& shown);
    void Layout(std::int32_t width, std::int32_t height);
    void SetSelected(bool to);
    TrialsCampaignDef* Campaign() const { return campaign; }
    Callback<void(TrialsCampaignDef&)> OnSelect;

    bool OnGamepadSelectionChanged(bool isSelected) override;

private:
    void Entered();
    void Left();
    void Clicked();

    Ref<engine::Drawable> frame;
    Ref<engine::UniformScaledGraphic> difficulty;
    Ref<engine::Drawable> leader;
    std::vector<Ref<engine::UniformScaledGraphic>> openRoles;
    Ref<engine::Drawable> players;
    TrialsCampaignDef* campaign = nullptr;
    bool selected = false;
};

}
