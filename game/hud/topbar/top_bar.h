#pragma once

#include "engine/display/forward.h"
#include "engine/display/node/display_tree.h"
#include "game/hud/forward.h"
#include "game/names.h"

namespace game
{

class TopBar : public engine::Drawable
{
public:
    ActiveBuffsBar2& ActiveBuffBar();
    TopNotificationStackDisplay& NotificationDisplay();
    DPSMenuBox& DPSMenuDisplay();
    ObjectiveProgressBox& GetObjectiveProgressBox();
    ConsoleCampaignProgressBox* GetConsoleCampaignProgressBox() const;
    engine::DrawableButton& NextAreaArrow();
    engine::Drawable* MinimizeButton() const;
    void ShowAreaCompleteText();
    void ShowNextAreaArrow();
    void HideNextAreaArrow();
    bool Minimized() const;
    void SetMinimized(bool, bool fast = false, float hideTime = 0.75f);
    Vector2 GoldIconPosition() const;
    Vector2 ChestButtonPosition() const;
    Vector2 QuestDisplayPosition() const; // on the screen, where drops fly
    float BarHeight() const;
    float GetScreenHeightUsed() const;
};

}
