#pragma once

#include "engine/display/sprite/simple_sprite.h"

namespace engine
{

// What a sprite showed before its temporary frame, and what it needs to end that.
struct SimpleSprite::TemporaryFrame : base::Object {
    base::Ref<platform::Mesh> Mesh;
    base::Ref<platform::Material> Material;
    bool WasVisible = false;
    base::Color Contained;
    base::Ref<platform::Material> ShownWith;
};

}
