#pragma once

#include "engine/display/node/drawable.h"
#include "game/battle/forward.h"
#include "game/defs/forward.h"
#include "game/hud/forward.h"
#include "game/names.h"

namespace game
{

class DPSBoxSubMenu;

// The upper left corner: gold and damage, and below them the buttons of the game's dialogs.
class DPSMenuBox : public engine::Drawable
{
public:
    explicit DPSMenuBox(OstvarsGameController&);
    void Init(ActiveCampaignData&); // at the start of each run
    virtual void Layout(std::int32_t width, std::int32_t height); // 480 × 168 on a screen 1080 high
    void UpdateDisplay(ActiveCampaignData*); // everything; none: of the last one
    void UpdateObjective(AdventureDef*); // whenever it may have changed
    virtual void AllowBaking(); // once the screen has been shown
    bool SubMenuOpen() const;
    bool HideSubMenu(); // whether it was open

    DPSBoxMenu& GetDPSBoxMenu() const { return *menu; }
    DpsDisplay& DPSDisplay() const { return *display; }

protected:
    DPSMenuBox(OstvarsGameController&, Ref<DpsDisplay>);

    Ref<DpsDisplay> display;
    Ref<DPSBoxMenu> menu;

private:
    void PointerMoved(Vector2);
    void SubMenuClicked();

    Ref<DPSBoxSubMenu> subMenu;
    Ref<engine::Drawable> upperPanel, lowerPanel, leftFlair, rightFlair;
    bool mouseOver = false;
};

}
