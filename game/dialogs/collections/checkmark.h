#pragma once

#include "engine/display/node/display_tree.h"
#include "game/names.h"

namespace game
{

class Checkmark : public engine::Drawable
{
public:
    explicit Checkmark(std::int32_t size);
    virtual void SetSize(std::int32_t size);
};

}
