#pragma once

#include "engine/display/node/display_tree.h"
#include "game/battle/forward.h"
#include "game/names.h"

namespace game
{

class BottomBarPanel : public engine::Drawable
{
public:
    explicit BottomBarPanel(OstvarsGameController* controller);
    bool IsShown() const;
    OstvarsGameController* GameController() const;
    virtual void Init(ActiveCampaignData&);
    virtual void Layout(std::int32_t width, std::int32_t height);
    virtual void Show(engine::Drawable& parent);
    virtual void Hide();
    virtual void Clear();
    virtual void Update(float elapsed);

protected:
    ActiveCampaignData* activeCampaignData = nullptr;
};

}
