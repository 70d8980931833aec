/*
 * Hosts the shop in the console's menu and passes categories and items on to it. Show opens a
 * first category and pauses the battle; Hide clears the shop and resumes the battle unless a chest
 * dialog still pauses it. A visit is reported as opened with the first button the host panel
 * handles, not on showing.
 */
#include "game/console/panels/shop/console_modal_shop3_panel.h"

#include "engine/core/util/utils_geometry.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/console/menu/console_modal_menu_dialog.h"
#include "game/dialogs/chests/open_chest_dialog.h"
#include "game/dialogs/shop3/shop3_panel.h"
#include "game/user/account/user_analytics_handler.h"
#include "game/user/account/user_data.h"

namespace game
{

namespace
{

constexpr std::string_view shopType = "console_shop_3";

}

ConsoleModalShop3Panel::ConsoleModalShop3Panel(ConsoleModalMenuDialog& menu)
    : ConsoleHostPanel(menu),
      shop(New<Shop3Panel>())
{
    addChild(shop);
    shop->OnLoadFailed = Bind(this, [this] { Menu().LeavePage(); });
    shop->OnChestsClosed = Bind(this, [this] {
        // If the chests close after the panel has been detached, the battle is left running.
        if (AttachedToRoot())
            Controller().Pause(); // the chests have resumed it
    });
}

engine::IGamepadElementOwner& ConsoleModalShop3Panel::Hosted() const
{
    return *shop;
}

void ConsoleModalShop3Panel::Show()
{
    SetShopCategory("recommend"_sym);
    Controller().Pause();
}

void ConsoleModalShop3Panel::Hide()
{
    // The exchange also resets the flag, so a closing is reported only after an opening, and once
    // per visit.
    if (std::exchange(isVisit, false))
        UserData::Instance().AnalyticsHandler().ShopClosed(shopType);
    shop->Clear();
    if (!OpenChestDialog::Pauses(Controller()))
        Controller().Resume();
}

void ConsoleModalShop3Panel::Layout(std::int32_t width, std::int32_t height)
{
    constexpr float larger = 1.1f;
    const Vector2 size{float(width), float(height)};
    // The shop is drawn a tenth larger than the fitting scale, so a fit of 0.5 becomes 0.55.
    shop->Layout(size.x, size.y, engine::Utils::FindScaleToFit(1920, 1080, size.x, size.y) * larger);
}

void ConsoleModalShop3Panel::SetShopCategory(Symbol category)
{
    shop->Init(nullptr, category, "");
}

void ConsoleModalShop3Panel::ShowItem(std::string_view itemKey, Callback<void()> purchased)
{
    shop->ShowItem(itemKey, std::move(purchased));
}

void ConsoleModalShop3Panel::SelectItem(std::string_view itemKey)
{
    shop->SelectItem(itemKey);
}

bool ConsoleModalShop3Panel::OnGamepadOwnerButton(engine::GamepadButton button, engine::GamepadButtonMode mode)
{
    // A button that the host panel does not handle starts no visit.
    if (!ConsoleHostPanel::OnGamepadOwnerButton(button, mode))
        return false;
    if (!std::exchange(isVisit, true))
        UserData::Instance().AnalyticsHandler().ShopOpened(shopType, "console_modal_menu");
    return true;
}

}
