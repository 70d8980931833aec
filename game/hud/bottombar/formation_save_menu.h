#pragma once

#include "engine/core/simple_timer.h"
#include "engine/display/drawable_button.h"
#include "game/battle/forward.h"
#include "game/hud/bottombar/forward.h"
#include "game/hud/forward.h"
#include "game/names.h"
#include "game/widgets/colored_game_tool_tip.h"
#include "game/widgets/tool_tip_data.h"

namespace game
{

// The left column of the bottom bar: the saved formations, the three favourites among them, and a button that empties
// the party.
class FormationSaveMenu : public engine::Drawable
{
public:
    explicit FormationSaveMenu(OstvarsGameController* controller);
    void Layout(std::int32_t width, std::int32_t height);
    void LoadFormation(std::int32_t favourite); // 1 … 3
    void ClearFormation(); // not while monsters have reached it

private:
    void SaveClicked();
    void LoadClicked();
    void ClearClicked();
    void FavouriteClicked(std::int32_t favourite);
    void FavouriteEntered(engine::Drawable& button);
    void HidePreview();
    void ShowClearTooltip();
    void HideClearTooltip() { hoverToolTip->Hide(); }
    void AllowClicksAWhile();
    void UpdateOccupiedTints();

    OstvarsGameController* controller;
    Ref<engine::DrawableButton> clearButton;
    Ref<engine::DrawableButton> saveButton;
    Ref<engine::DrawableButton> loadButton;
    std::array<Ref<engine::DrawableButton>, 3> favourites;
    Ref<FormationPreview> preview;
    Ref<ColoredGameToolTip> hoverToolTip;
    ToolTipData hoverToolTipData;
    engine::SimpleTimer clickTimer; // a longer press only looks
    bool allowClick = true;
};

}
