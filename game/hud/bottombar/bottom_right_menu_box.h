#pragma once

#include "engine/core/simple_tween.h"
#include "engine/display/drawable_button.h"
#include "game/battle/forward.h"
#include "game/names.h"
#include "game/widgets/colored_game_tool_tip.h"
#include "game/widgets/tool_tip_data.h"

namespace game
{

// The right column of the bottom bar: news, changes, help and a save.
class BottomRightMenuBox : public engine::Drawable
{
public:
    explicit BottomRightMenuBox(OstvarsGameController* controller);
    void Layout(std::int32_t width, std::int32_t height); // the background goes on beyond the screen's edge
    void ShowUnseenChangelogIndicator(); // seen as long as the player wants it
    void ClearChangelogWarning();

private:
    Ref<engine::DrawableButton> AddMenuButton(std::string_view icon, std::string text);
    void ShowName(engine::Drawable& button);
    void HideName();
    void NewsClicked();
    void ChangeLogClicked();
    void ForceSaveClicked();
    void Saved(bool success);
    void Bounce(float angle);

    Ref<engine::Drawable> background;
    std::vector<std::pair<Ref<engine::DrawableButton>, std::string>> buttons; // with what they are called
    Ref<engine::Drawable> unreadMark;
    engine::SimpleTween bounce;
    float markY = 0;
    Ref<ColoredGameToolTip> tooltip;
    ToolTipData tooltipData;
};

}
