#pragma once

#include "engine/core/simple_timer.h"
#include "engine/display/forward.h"
#include "engine/display/node/drawable.h"
#include "game/battle/forward.h"
#include "game/hud/topbar/area_level_bar_marker.h"
#include "game/names.h"
#include "game/widgets/forward.h"
#include "game/widgets/tool_tip_data.h"

namespace game
{

// Five areas of the adventure, to go there with a click, and the switch of auto-progress. The party's own page shows
// after each Init.
class AreaLevelBar : public engine::Drawable
{
public:
    static constexpr std::int32_t PageSize = 5;

    explicit AreaLevelBar(OstvarsGameController&);
    // Without an area: level 1.
    virtual void Init(
        AreaLevel* current, std::int32_t highestAvailableLevel, std::optional<std::int32_t> firstLevel = {});
    virtual void Layout(std::int32_t width, std::int32_t height);
    virtual void Update(float) { } // in each pass

    bool AutoProgress() const;
    void SetAutoProgress(bool to); // tells nobody
    void ToggleAutoProgress(); // acts like a click
    bool FamiliarTurnOnAutoProgress(); // false: it was on
    Callback<void(bool on)> AutoProgressChanged; // by the player or at the adventure's last area

    // The number of clicks that came before while the button is held. The second one goes back to the first area.
    void LeftClicked(std::int32_t count = 0);
    void RightClicked();
    engine::DrawableButton& LeftButton() const { return *leftButton; }
    engine::DrawableButton& RightButton() const { return *rightButton; }
    engine::DrawableButton& AutoProgressButton() const { return *autoProgressButton; }
    const std::vector<Ref<AreaLevelBarMarker>>& AreaLevelIcons() const { return markers; }

protected:
    AreaLevelBarMarker::Look LookOf(std::int32_t place) const;
    static std::int32_t PageOf(std::int32_t level); // first level of the page

    std::int32_t firstLevelShown = 1;
    std::int32_t currentLevel = 1;
    std::int32_t highestLevel = 1;

private:
    void ShowPageOf(std::int32_t level);
    void GoToFirstArea();
    void AreaClicked(AreaLevelBarMarker&);
    void SwitchOffAutoProgress() const;
    void AutoProgressClicked();
    void ShowToolTip();
    void HideToolTip();

    OstvarsGameController& controller;
    Ref<engine::Drawable> background;
    Ref<engine::DrawableButton> leftButton;
    Ref<engine::DrawableButton> rightButton;
    Ref<engine::Drawable> autoProgressHolder;
    Ref<engine::DrawableButton> autoProgressButton;
    Ref<engine::Drawable> autoProgressIcon;
    Ref<engine::Drawable> leftArrow;
    Ref<engine::Drawable> rightArrow;
    Ref<engine::Drawable> fill; // up to the last open area
    std::vector<Ref<AreaLevelBarMarker>> markers;
    Ref<AreaLevel> currentArea;
    float fullWidth = 0; // of the fill
    Ref<ColoredGameToolTip> toolTip;
    ToolTipData toolTipData;
    engine::SimpleTimer toolTipTimer;
};

}
