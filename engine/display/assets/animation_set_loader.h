#pragma once

#include "engine/display/graphic_loader.h"

namespace engine
{

// Brings animations to the avatars that the graphic factory knows. There are no pictures in these files.
class AnimationSetLoader : public GraphicLoader
{
public:
    AnimationSetLoader() : GraphicLoader({true, 1, [](ByteReader&) { return std::vector<base::Bytes>(); }}) { }

protected:
    bool Read(ByteReader& file) override;
};

}
