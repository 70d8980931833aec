#include "game/dialogs/collections/console_modal_collection_panel.h"

#include "game/dialogs/collections/data_summary_utils.h"
#include "game/dialogs/collections/header_bar.h"
#include "game/dialogs/collections/stat_panel.h"
#include "game/user/account/user_data.h"

namespace game
{

ConsoleModalCollectionPanel::ConsoleModalCollectionPanel(ConsoleModalMenuDialog& menu)
    : ConsoleModalPanel(menu),
      header(New<HeaderBar>()),
      panel(New<StatPanel>(*header))
{
    addChild(panel);
    addChild(header);
}

void ConsoleModalCollectionPanel::Show()
{
    panel->Open(UserData::Instance().CompletionHandler());
}

void ConsoleModalCollectionPanel::Layout(std::int32_t width, std::int32_t height)
{
    const float scale = DataSummaryUtils::ElementScale(1);
    const auto padding = std::int32_t(16 * scale), banner = std::int32_t(96 * scale);
    const std::int32_t top = banner + 2 * padding;
    header->SetPosition({0, float(padding)});
    header->Layout(float(width), float(banner));
    panel->SetPosition({0, float(top)});
    panel->Layout(width, height - top);
}

// --- Gamepad

engine::GamepadElements ConsoleModalCollectionPanel::GetAllGamepadElements() const
{
    return panel->GetAllGamepadElements();
}

engine::IGamepadElement* ConsoleModalCollectionPanel::GetDefaultGamepadElement() const
{
    return panel->GetDefaultGamepadElement();
}

bool ConsoleModalCollectionPanel::OnGamepadOwnerButton(engine::GamepadButton button, engine::GamepadButtonMode mode)
{
    return panel->OnGamepadOwnerButton(button, mode);
}

bool ConsoleModalCollectionPanel::OnGamepadOwnerAxis(
    engine::GamepadAxis axis, engine::GamepadAxisMode mode, Vector2 stick)
{
    return panel->OnGamepadOwnerAxis(axis, mode, stick);
}

}
