#pragma once

#include "engine/display/node/drawable.h"
#include "game/hud/forward.h"
#include "game/names.h"

namespace game
{

// A small keyboard. While the pointer is over it, it lists the keys of the battle screen.
// Nothing in the game makes one yet.
class HotKeyInfoDisplay : public engine::Drawable
{
public:
    HotKeyInfoDisplay();

    // The list in two halves, a line for each key. Read once, in the language of the first use.
    static const std::string& Column1Keys();
    static const std::string& Column1Commands();
    static const std::string& Column2Keys();
    static const std::string& Column2Commands();

private:
    void MouseEntered();
    void MouseLeft();

    Ref<engine::Drawable> icon;
    Ref<KeyboardShortcutTooltip> tooltip;
};

}
