#pragma once

#include "engine/display/node/display_tree.h"
#include "game/names.h"

namespace game
{

// A dark box in a light frame. Its size may change in each frame.
class TrialsSimpleBackground : public engine::Drawable
{
public:
    TrialsSimpleBackground();
    void Layout(std::int32_t width, std::int32_t height);

private:
    Ref<engine::Drawable> frame;
    Ref<engine::Drawable> ground;
};

// The outline of a box. White; its tint colours it.
class TrialsSimpleBorder : public engine::Drawable
{
public:
    TrialsSimpleBorder();
    void Layout(std::int32_t width, std::int32_t height, std::int32_t thickness = 2);

private:
    std::array<Ref<engine::Drawable>, 4> sides; // from the top clockwise
};

// A speech bubble for a speaker at its left.
class TrialsSimpleMessageBackground : public engine::Drawable
{
public:
    TrialsSimpleMessageBackground();
    void Layout(std::int32_t width, std::int32_t height = 0); // 0 keeps the height
    std::int32_t BackgroundX() const;
    std::int32_t BackgroundWidth() const;

private:
    Ref<engine::Drawable> arrow;
    Ref<engine::Drawable> bubble;
};

}
