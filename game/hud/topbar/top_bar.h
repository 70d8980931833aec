#pragma once

#include "engine/core/simple_timer.h"
#include "engine/core/simple_tween.h"
#include "engine/display/node/drawable.h"
#include "game/battle/forward.h"
#include "game/hud/forward.h"
#include "game/names.h"

namespace game
{

// The strip at the top of the battle screen: gold and damage with the menu at the left, the objective with its areas at
// the right, and below that the active buffs. In between come the words and the arrow of a completed area. UIController
// owns it and tells it what happens.
class TopBar : public engine::Drawable
{
public:
    explicit TopBar(OstvarsGameController&);

    ActiveBuffsBar2& ActiveBuffBar() const { return *activeBuffBar; }
    TopNotificationStackDisplay& NotificationDisplay() const { return *notificationDisplay; }
    DPSMenuBox& DPSMenuDisplay() const { return *dpsMenuBox; }
    ObjectiveProgressBox& GetObjectiveProgressBox() const { return *objectiveProgressBox; }
    ConsoleCampaignProgressBox* GetConsoleCampaignProgressBox() const; // consoles only
    engine::DrawableButton& NextAreaArrow() const { return *nextAreaArrow; }

    void ShowAreaCompleteText();
    void ShowNextAreaArrow();
    void HideNextAreaArrow();

    bool Minimized() const { return minimized; }
    void SetMinimized(bool to, bool fast = false, float hideTime = 0.75f);

    // On the screen, where drops fly
    Vector2 GoldIconPosition() const;
    Vector2 ChestButtonPosition() const;
    Vector2 QuestDisplayPosition() const;

    float BarHeight() const;
    float GetScreenHeightUsed() const;
    // The top of the place, or the end of the bar where something there would cover a box of it.
    float FreeTop(const Rect& place) const;
    // What is there would cover the arrow to the next area, which moves out of its way. Empty: nothing is there.
    void KeepArrowClearOf(const Rect& onScreen);

    // For the owner
    void Init(ActiveCampaignData&); // at the start of each run
    void Layout(std::int32_t width, std::int32_t height, float scale);
    void Update(float elapsed);
    void Clear();
    void GameScreenShown();
    void UpdateDisplay(); // everything
    void UpdateMap(); // the areas
    void UpdateObjective();
    void UpdateNextAreaArrow();

private:
    void LayoutConsoleBoxes();
    void PlaceBoxes();
    void LayoutBuffBar(); // beside the arrow to the next area, while that is shown
    void PlaceBuffBar();

    bool TutorialBlocksNextArea() const;
    void MoveArrow(engine::SimpleTween::TweenFunction, float from, float to, float seconds);
    void BobArrow();
    void SetArrowEnabled(bool);
    void PlaceArrow(); // places the words beside the arrow too
    float UncoveredArrowY(float y, float highest) const;
    void SetArrowX(float);
    void TransitionToNextArea();

    OstvarsGameController& controller;
    Ref<DPSMenuBox> dpsMenuBox;
    Ref<ObjectiveProgressBox> objectiveProgressBox;
    Ref<ConsoleCampaignProgressBox> consoleCampaignProgressBox;
    std::vector<ObjectiveProgressBox*> objectiveBoxes; // both, or only the first
    Ref<TopNotificationStackDisplay> notificationDisplay;
    Ref<ActiveBuffsBar2> activeBuffBar;
    Ref<AreaComplete> areaComplete;

    Ref<engine::DrawableButton> nextAreaArrow;
    Ref<engine::Drawable> nextAreaArrowStick; // the gamepad's hint beside it, on consoles
    engine::SimpleTween arrowTween; // slides it in and out and lets it bob
    engine::SimpleTimer arrowTimer;
    float arrowStart = 400; // where it slides from and to
    float arrowEnd = 700;
    Rect coversArrow; // on the screen; may be empty
    bool arrowShown = false; // or on its way in

    bool minimized = false;
    engine::SimpleTween minimizeTween;
    std::int32_t yOffset = 0; // of the boxes: 0 or −200 at rest
    std::int32_t width = 0;
    std::int32_t height = 0;
    float scale = 1;
};

}
