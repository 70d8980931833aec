#pragma once

#include "engine/display/node/drawable.h"

namespace engine
{

// Shows a picture from a web address, and nothing while it loads or if that fails.
class DrawableWebGraphic : public Drawable
{
public:
    explicit DrawableWebGraphic(const std::string& url = {});

    // `loaded` gets true if the picture is shown, and false if it failed or another one was requested meanwhile. The
    // picture is kept for `timeout` seconds; 0 keeps it for the whole run.
    void LoadFromURL(const std::string& url, base::Callback<void(bool)> loaded = {}, std::int32_t timeout = 0);

private:
    bool TextureLoaded(std::int32_t textureID, const platform::Texture* texture);

    std::int32_t requests = 0;
};

}
