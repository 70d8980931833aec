/*
 * A drawable for one message that is filled by Init and measured by Layout, so that it can be used
 * again for another message.
 */
#pragma once

#include "engine/display/node/display_tree.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace engine
{
class UniformScaledGraphic;
}

namespace game
{

class TrialsSimpleMessageBackground;

// A message of a player to the others.
class TrialsStatusItem : public engine::Drawable
{
public:
    TrialsStatusItem();
    void Init(const TrialsSendingStoneDef& stone, bool isNew);
    void Layout(std::int32_t width);
    float Height() const override { return height; }

private:
    Ref<engine::Drawable> ground;
    Ref<engine::UniformScaledGraphic> portrait;
    Ref<TrialsSimpleMessageBackground> bubble;
    Ref<engine::Drawable> name;
    Ref<engine::Drawable> age;
    Ref<engine::Drawable> message;
    Ref<engine::Drawable> dot;
    // Stays 0 until the first Layout, so rows can't be stacked by Height() before that.
    float height = 0;
};

}
