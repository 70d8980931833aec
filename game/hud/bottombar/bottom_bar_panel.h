#pragma once

#include "engine/display/node/drawable.h"
#include "game/battle/forward.h"
#include "game/names.h"

namespace game
{

// Base of the panels in the middle of the bottom bar.
class BottomBarPanel : public engine::Drawable
{
public:
    explicit BottomBarPanel(OstvarsGameController* controller);
    bool IsShown() const { return shown; }
    OstvarsGameController* GameController() const { return gameController; }
    virtual void Init(ActiveCampaignData&);
    virtual void Layout(std::int32_t, std::int32_t) { }
    virtual void Show(engine::Drawable& parent); // in front of its other children
    virtual void Hide();
    virtual void Clear() { }
    virtual void Update(float) { }

protected:
    ActiveCampaignData* activeCampaignData = nullptr; // none until Init

private:
    OstvarsGameController* gameController;
    bool shown = false;
};

}
