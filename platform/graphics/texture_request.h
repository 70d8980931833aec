#pragma once

#include "base/callback.h"
#include "platform/graphics/forward.h"

namespace platform
{

// Loads a picture in the background: a worker reads and decodes it, the main thread gets the texture.
class TextureRequest
{
public:
    // Receives null if the file is missing or invalid; the log says why.
    using Done = base::Callback<void(Texture2D*)>;

    // `location` is a path, with or without "file://", or an http(s) address. Hold a Ref to keep the texture.
    static void Start(std::string location, Done done);
};

}
