#pragma once

#include "engine/display/node/drawable.h"
#include "game/battle/forward.h"
#include "game/defs/forward.h"
#include "game/hud/forward.h"
#include "game/names.h"
#include "game/visuals/forward.h"

namespace engine
{
class UniformScaledGraphic;
}

namespace game
{

class ObjectiveToolTip;

// The upper right corner: the adventure with its time limit, the quest of the area, and the areas.
class ObjectiveProgressBox : public engine::Drawable
{
public:
    static constexpr float FixedHeight = 190; // on a screen 1080 high, where it is 520 wide

    explicit ObjectiveProgressBox(OstvarsGameController&);
    virtual void Init(AdventureDef*); // or none
    virtual void Layout(std::int32_t width, std::int32_t height);
    virtual void UpdateObjective(AdventureDef*); // whenever it may have changed
    void Update(float elapsed); // in each pass
    virtual void AllowBaking(); // once the screen has been shown
    bool ToolTipOpen() const;

    AreaLevelBar& GetAreaLevelBar() const { return *areaBar; }
    QuestObjectiveDisplay& QuestDisplay() const { return *questDisplay; }

protected:
    ObjectiveProgressBox(OstvarsGameController&, Ref<QuestObjectiveDisplay>, Ref<AreaLevelBar>);
    void FitTitle();
    void PlaceConditionText();
    void PlaceCondition(float x);

    OstvarsGameController& controller;
    Ref<engine::Drawable> title;
    std::vector<std::string> titleFonts; // the largest that fits
    float titleWidth = 50; // at most
    Ref<QuestObjectiveDisplay> questDisplay;
    Ref<AreaLevelBar> areaBar;
    Ref<engine::Drawable> condition; // the objective's time limit, if there is one
    Ref<engine::UniformScaledGraphic> conditionIcon;
    Ref<engine::UniformScaledGraphic> passedMark; // on the icon
    Ref<engine::UniformScaledGraphic> failedMark; // on the icon
    Ref<engine::Drawable> conditionText;
    Ref<engine::Drawable> conditionDivider;
    Ref<engine::Drawable> titlePanel, questPanel, popOutArrow, leftFlair, rightFlair;

private:
    void PointerMoved(Vector2);
    void PointerEntered();
    void ShowToolTip();
    void Pressed(Vector2);
    void HideToolTip();
    void ShowCampaignMap();
    void AutoProgressChanged(bool on);
    void ShowAutoProgress();
    void AddFamiliarSlot();
    void PlaceFamiliarSlot();

    Ref<engine::Drawable> popOutArea; // takes the pointer over the title
    Ref<ObjectiveToolTip> toolTip;
    Ref<FamiliarSlot> familiarSlot; // or none
    AdventureDef* adventure = nullptr;
    std::int32_t width = 0;
    std::int32_t height = 0;
    bool mouseOver = false;
};

}
