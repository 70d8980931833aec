#pragma once

#include "engine/display/node/display_tree.h"
#include "game/battle/forward.h"
#include "game/names.h"

namespace game
{

class DPSDetailsPanel : public engine::Drawable
{
public:
    explicit DPSDetailsPanel(std::span<engine::Drawable* const> additionalHoverAreas);
    void Init(ActiveCampaignData&);
    void Show();
    void Hide(bool animate);
    void Layout(); // at the frame's end
    bool Showing() const;
};

}
