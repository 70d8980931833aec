/*
 * Places a Shop3Panel in the console's menu as the hosted gamepad owner, and offers the shop
 * interface through which other code picks a category or an item.
 */
#pragma once

#include "game/console/menu/console_host_panel.h"
#include "game/console/menu/i_console_shop_panel.h"

namespace game
{

class Shop3Panel;

// The shop in the console's menu. The battle pauses meanwhile.
class ConsoleModalShop3Panel : public ConsoleHostPanel, public IConsoleShopPanel
{
public:
    explicit ConsoleModalShop3Panel(ConsoleModalMenuDialog& menu);
    base::Object& AsObject() override { return *this; }
    void SetShopCategory(Symbol category) override;
    void ShowItem(std::string_view itemKey, Callback<void()> purchased) override;
    void SelectItem(std::string_view itemKey) override;

    void Show() override;
    void Hide() override;
    void Layout(std::int32_t width, std::int32_t height) override;
    bool OnGamepadOwnerButton(engine::GamepadButton button, engine::GamepadButtonMode mode) override;

private:
    engine::IGamepadElementOwner& Hosted() const override;

    const Ref<Shop3Panel> shop;
    // Set by the first handled button and cleared by Hide, which keeps the reports of opening and
    // closing in pairs.
    bool isVisit = false; // the player has done something
};

}
