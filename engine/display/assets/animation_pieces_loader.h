#pragma once

#include "engine/display/graphic_loader.h"

namespace engine
{

// What the pieces of avatars look like: for each character a table of pictures by the pieces' names.
class AnimationPiecesLoader : public GraphicLoader
{
public:
    AnimationPiecesLoader();

protected:
    bool Read(ByteReader& file) override;
};

}
