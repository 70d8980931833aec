#pragma once

#include "engine/display/node/drawable.h"
#include "engine/ui/gamepad/i_gamepad_element_owner.h"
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

class WidgetStates;

// The widgets of all dialogs on one panel, with boxes over it: what one looks at after a change to them. On a console
// one moves between them with a gamepad. Tab shows WidgetStates instead.
class WidgetSheet : public GameManager, public engine::IGamepadElementOwner
{
public:
    explicit WidgetSheet(std::string server, bool onConsole) : server(std::move(server)), onConsole(onConsole) { }

    void GameUpdate() override;
    engine::GamepadElements GetAllGamepadElements() const override;
    engine::IGamepadElement* GetDefaultGamepadElement() const override;

protected:
    void StartGame() override;
    void ResolutionChanged() override;

private:
    void MakeLayers();
    engine::Arrangement Buttons();
    engine::Arrangement Fields();
    engine::Arrangement Bars();
    engine::Arrangement Tabs();
    engine::Arrangement Lists();
    engine::Arrangement Pickers();
    engine::Arrangement Pages();
    Ref<engine::Drawable> MakeLine(const std::string& text);
    void MakeToolTips();
    void AskToLeave();
    void Answered(bool ok);
    void ShowBoxes();
    void ShowShopLists();
    void UseGamepad();
    void ShowStates();

    std::string server;
    bool onConsole;
    Ref<engine::Drawable> sheet;
    Ref<engine::Drawable> answer;
    Ref<WidgetStates> states; // from the first press of Tab on
    std::vector<Ref<engine::ProgressBar>> bars;
    ToolTipData potion;
    ToolTipData conditions;
};

}
