#pragma once

#include "engine/display/sprite/simple_sprite.h"

namespace engine
{

// State that a sprite restores when its temporary frame ends.
struct SimpleSprite::TemporaryFrame : base::Object {
    base::Ref<platform::Mesh> Mesh;
    base::Ref<platform::Material> Material;
    bool WasVisible = false;
    base::Color Contained;
    base::Ref<platform::Material> ShownWith;
};

}
