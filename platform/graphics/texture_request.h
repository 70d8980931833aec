#pragma once

#include "base/callback.h"
#include "platform/graphics/forward.h"

namespace platform
{

// Loads a picture without holding up the game: a worker reads and decodes it, the main thread gets the texture.
class TextureRequest
{
public:
    // None when there is no such file or it is no sound picture; the log says why.
    using Done = base::Callback<void(Texture2D*)>;

    // A file's path, with or without "file://", or an http(s) address. The texture lives on if the callback takes a
    // Ref.
    static void Start(std::string location, Done done);
};

}
