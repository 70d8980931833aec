#pragma once

#include "engine/display/node/display_tree.h"
#include "game/names.h"

namespace game
{

class TrialsSimpleBackground : public engine::Drawable
{
public:
    void Layout(std::int32_t width, std::int32_t height);
};

class TrialsSimpleBorder : public engine::Drawable
{
public:
    void Layout(std::int32_t width, std::int32_t height, std::int32_t thickness = 2);
};

class TrialsSimpleMessageBackground : public engine::Drawable
{
public:
    void Layout(std::int32_t width, std::int32_t height = 0); // 0 keeps the height
    std::int32_t BackgroundX() const;
    std::int32_t BackgroundWidth() const;
};

}
