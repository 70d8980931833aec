#pragma once

#include "engine/core/i_gamepad_element.h"
#include "engine/display/node/display_tree.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

class TrialsPreviousCampaignDisplay : public engine::Drawable, public engine::IGamepadElement
{
public:
    void Init(TrialsCampaignDef& campaign);
    void Layout(std::int32_t width);
    Callback<void(TrialsCampaignDef&)> OnClaim;
};

}
