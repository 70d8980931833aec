#pragma once

#include "engine/display/node/display_tree.h"
#include "game/names.h"

namespace game
{

class HotKeyInfoDisplay : public engine::Drawable
{
public:
    static const std::string& Column1Keys();
    static const std::string& Column1Commands();
    static const std::string& Column2Keys();
    static const std::string& Column2Commands();
};

}
