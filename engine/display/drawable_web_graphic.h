#pragma once

#include "engine/display/node/drawable.h"

namespace engine
{

// Shows a picture from any web address. While it loads, what was there stays; when it can't be had, nothing is shown.
class DrawableWebGraphic : public Drawable
{
public:
    explicit DrawableWebGraphic(const std::string& url = {});

    // `loaded` is told whether the picture is shown now: false too when another one was asked for meanwhile. The
    // picture is kept under its address for `timeout` seconds, or for ever with 0.
    void LoadFromURL(const std::string& url, base::Callback<void(bool)> loaded = {}, std::int32_t timeout = 0);

private:
    bool TextureLoaded(std::int32_t textureID, const platform::Texture* texture);

    std::int32_t requests = 0;
};

}
