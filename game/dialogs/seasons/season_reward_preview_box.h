#pragma once

#include "engine/core/i_gamepad_element.h"
#include "engine/display/node/display_tree.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

struct SeasonRewardPreviewLook;

class SeasonRewardPreviewBox : public engine::Drawable, public engine::IGamepadElement
{
public:
    void Init(SeasonRewardDef* reward, const SeasonRewardPreviewLook& look); // none: the empty card
    void Layout(std::int32_t width, std::int32_t height);
    void Clear();
    SeasonRewardDef* GetReward() const;
    Callback<void()> OnConsoleSelect; // A was pressed
};

struct SeasonRewardPreviewLook {
    bool ShowRequirements = false;
    bool ShowName = false;
    bool ShowPreviewCoreButton = false;
    bool IsOpenOnCampaignMap = false;
    bool Compact = false;
    std::string AdditionalText;
    std::string RequirementsFont;
};

}
