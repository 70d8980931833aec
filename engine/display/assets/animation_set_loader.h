#pragma once

#include "engine/display/graphic_loader.h"

namespace engine
{

// Loads animations for existing avatars. These files contain no images.
class AnimationSetLoader : public GraphicLoader
{
public:
    AnimationSetLoader() : GraphicLoader({true, 1, [](ByteReader&) { return std::vector<base::Bytes>(); }}) { }

protected:
    bool Read(ByteReader& file) override;
};

}
