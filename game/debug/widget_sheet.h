#pragma once

#include "engine/display/node/drawable.h"
#include "game/app/game_manager.h"
#include "game/names.h"
#include "game/widgets/tool_tip_data.h"

namespace engine
{
class Arrangement;
class ProgressBar;
}

namespace game
{

// The widgets of all dialogs on one panel, with boxes over it: what one looks at after a change to them.
class WidgetSheet : public GameManager
{
public:
    explicit WidgetSheet(std::string server) : server(std::move(server)) { }

    void GameUpdate() override;

protected:
    void StartGame() override;
    void ResolutionChanged() override;

private:
    void MakeLayers();
    engine::Arrangement Buttons();
    engine::Arrangement Fields();
    engine::Arrangement Bars();
    engine::Arrangement Tabs();
    void MakeToolTips();
    void AskToLeave();
    void Answered(bool ok);
    void ShowBoxes();

    std::string server;
    Ref<engine::Drawable> sheet;
    Ref<engine::Drawable> answer;
    std::vector<Ref<engine::ProgressBar>> bars;
    ToolTipData potion;
    ToolTipData conditions;
};

}
