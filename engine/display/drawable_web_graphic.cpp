/*
 * Loads a picture from an address through the texture manager and shows it as a sequence of one
 * frame. Each request clears the old picture and takes a new number, by which late answers to
 * earlier requests are recognised.
 */
#include "engine/display/drawable_web_graphic.h"

#include "engine/display/graphic_factory.h"
#include "engine/display/sprite/simple_sprite.h"

namespace engine
{

DrawableWebGraphic::DrawableWebGraphic(const std::string& url)
{
    LoadFromURL(url);
}

void DrawableWebGraphic::LoadFromURL(const std::string& url, base::Callback<void(bool)> loaded, std::int32_t timeout)
{
    // Counted before the check for an empty address, so that an empty one also cancels a pending
    // load.
    ++requests;
    Sprite().ClearSequences();
    if (url.empty()) {
        loaded(false);
        return;
    }
    GraphicFactory::Instance().GetTextureManager().LoadTextureFromURL(url,
        base::Bind(this,
            [this, loaded = std::move(loaded), request = requests](std::int32_t id, platform::Texture* texture) {
                // If loads 2 and 3 overlap, the answer to 2 fails the comparison: TextureLoaded is
                // skipped and that caller gets false.
                loaded(request == requests && TextureLoaded(id, texture));
            }),
        timeout);
}

bool DrawableWebGraphic::TextureLoaded(std::int32_t textureID, const platform::Texture* texture)
{
    // Servers return an 8 × 8 picture for missing ones.
    if (!texture || (texture->Width() == 8 && texture->Height() == 8))
        return false;
    const auto shown = base::New<SpriteSequenceDef>();
    shown->AddFrame(textureID, {}, {0, 1, 1, 1}, {0, 0, float(texture->Width()), float(texture->Height())}, 1);
    Sprite().AddSequence(shown);
    Sprite().FrameDirty = true;
    Sprite().SetSequence(0, 0);
    return true;
}

}
