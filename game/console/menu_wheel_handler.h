#pragma once

#include "game/battle/forward.h"
#include "game/console/wheel_handler.h"

namespace game
{

// A wheel of the game's menus. Nothing in the game makes one yet.
class MenuWheelHandler : public WheelHandler
{
public:
    explicit MenuWheelHandler(OstvarsGameController& controller) : controller(controller) { }
    Wedges GetWheelDetails() override;
    Color WedgeTint() const override { return engine::GamepadSelectorWheelColors::WedgeBaseMenu; }

private:
    struct Item;
    static std::span<const Item> Items();
    void Add(Wedges& to, std::string_view name, Ref<engine::Drawable> icon, Callback<void()> open);

    OstvarsGameController& controller;
};

}
