/*
 * Fits the collections into the console's menu by placing a header bar over a stat panel. Show
 * hands the user's completion handler to the panel, and Layout gives the header a banner at the
 * top and the panel the height that remains. Hosted names the panel as the owner of the gamepad
 * elements.
 */
#include "game/dialogs/collections/console_modal_collection_panel.h"

#include "game/console/menu/console_look.h"
#include "game/dialogs/collections/data_summary_utils.h"
#include "game/dialogs/collections/header_bar.h"
#include "game/dialogs/collections/stat_panel.h"
#include "game/user/account/user_data.h"

namespace game
{

ConsoleModalCollectionPanel::ConsoleModalCollectionPanel(ConsoleModalMenuDialog& menu)
    : ConsoleHostPanel(menu),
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

// The collections are measured in the screen's pixels.
void ConsoleModalCollectionPanel::Layout(std::int32_t menuWidth, std::int32_t menuHeight)
{
    // The inverse scale cancels the menu's own: at 0.5 a menu 1920 wide gives a width of 960,
    // drawn at scale 2.
    const float menuScale = ConsoleLook::Scale();
    SetScale(1 / menuScale);
    const auto width = std::int32_t(float(menuWidth) * menuScale), height = std::int32_t(float(menuHeight) * menuScale);
    const float scale = DataSummaryUtils::ElementScale(1);
    const auto padding = std::int32_t(16 * scale), banner = std::int32_t(96 * scale);
    const std::int32_t top = banner + 2 * padding;
    header->SetPosition({0, float(padding)});
    header->Layout(float(width), float(banner));
    panel->SetPosition({0, float(top)});
    panel->Layout(width, height - top);
}

engine::IGamepadElementOwner& ConsoleModalCollectionPanel::Hosted() const
{
    return *panel;
}

}
