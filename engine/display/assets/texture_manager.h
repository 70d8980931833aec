#pragma once

#include "base/dictionary.h"
#include "engine/core/simple_timer.h"
#include "engine/display/forward.h"
#include "platform/graphics/texture_2d.h"

#include <future>
#include <map>

namespace engine
{

using TextureLoadedReturn = base::Callback<void(std::int32_t, platform::Texture*)>;

// All textures of graphics by id. Ids are never reused. Owned by the graphic factory.
class TextureManager : public base::Object
{
public:
    // `textureScale`: pixels of the texture per logical pixel.
    std::int32_t AddTextureToCache(
        platform::Texture* texture, std::string_view name, float textureScale, bool allowUnload);
    platform::Texture* GetTextureByID(std::int32_t id) const;
    float GetTextureScale(platform::Texture* texture) const;
    bool IsCached(platform::Texture* texture) const { return ids.Contains(texture); }
    bool TextureAllowedToBeUnloaded(platform::Texture* texture) const;
    void UnloadGraphicTextures(GraphicDef& definition);
    // Called every frame. The texture that wasn't drawn for longest gives its memory back until it is drawn, if too
    // much is unseen.
    void RestUnseen();

    // A packaged file from "Textures/". Its picture is read whenever it is drawn without being in memory, but the first
    // time workers may have decoded it.
    base::Ref<platform::Texture2D> LoadTexture(std::string_view name);
    void DecodeAhead(std::string_view name);
    // Calls back with -1 and null on failure. The picture is kept for `timeout` seconds; 0 keeps it for the whole run.
    void LoadTextureFromURL(const std::string& url, TextureLoadedReturn callback, std::int32_t timeout = 0);

    std::string DescribeCache() const; // largest first
    void DebugOutputTextureCache() const; // writes it to the log

private:
    struct Entry {
        base::Ref<platform::Texture> texture;
        std::string name;
        float scale;
        bool allowUnload;
    };
    struct Download;
    using Decoded = std::future<std::optional<platform::Picture>>;

    void Forget(platform::Texture* texture);

    std::int32_t lastID = 0;
    base::Dictionary<std::int32_t, Entry> textures;
    base::Dictionary<platform::Texture*, std::int32_t> ids;
    base::Dictionary<std::string, std::int32_t> idsByUrl;
    base::Dictionary<std::string, base::Ref<Download>> downloads; // by address
    std::map<std::string, Decoded, std::less<>> decodedAhead; // by name
};

}
