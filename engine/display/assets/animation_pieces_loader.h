#pragma once

#include "engine/display/graphic_loader.h"

namespace engine
{

// Loads the images of avatars' pieces: for each character a table by piece name.
class AnimationPiecesLoader : public GraphicLoader
{
public:
    AnimationPiecesLoader();

protected:
    bool Read(ByteReader& file) override;
};

}
