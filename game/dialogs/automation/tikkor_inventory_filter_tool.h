#pragma once

#include "engine/display/forward.h"
#include "engine/display/node/drawable.h"
#include "engine/ui/gamepad/i_gamepad_element_owner.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

class TikkorPieceBuilder;
class TitledCheckbox;

// Which pieces the inventory lists: by what they join, by rarity, and by their ends. All that is chosen must hold.
class TikkorInventoryFilterTool : public engine::Drawable, public engine::IGamepadElementOwner
{
public:
    TikkorInventoryFilterTool();
    base::Object& AsObject() override { return *this; }
    void Init(); // nothing is chosen; OnChange isn't called
    void Layout();
    void Close(); // also gives the gamepad back
    bool Accepts(const TikkorPieceDef& piece) const;
    Callback<void()> OnChange;

    engine::GamepadElements GetAllGamepadElements() const override;
    engine::IGamepadElement* GetDefaultGamepadElement() const override;
    bool OnGamepadOwnerButton(engine::GamepadButton button, engine::GamepadButtonMode mode) override;
    bool OnGamepadOwnerAxis(engine::GamepadAxis axis, engine::GamepadAxisMode mode, Vector2 stick) override;

private:
    using Boxes = std::array<Ref<TitledCheckbox>, 4>;
    void Choose(Boxes& group, std::size_t chosen);
    void PortsChanged();

    Ref<engine::Drawable> background;
    Ref<engine::Drawable> title;
    std::array<Ref<engine::Drawable>, 3> lines;
    Boxes connections; // one is chosen at most
    Boxes rarities; // from Common on; one is chosen at most
    Ref<TikkorPieceBuilder> builder;
    Ref<engine::Drawable> builderHint; // on consoles
    Ref<TitledCheckbox> byLayout;
    Weak<engine::IGamepadElement> lastSelected; // by the stick; kept while it is closed
};

}
