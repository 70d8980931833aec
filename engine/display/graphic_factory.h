#pragma once

#include "engine/display/assets/animation_avatar.h"
#include "engine/display/assets/texture_manager.h"
#include "engine/display/graphic_def_name_set.h"

namespace engine
{

class BitmapFont;
class GraphicLoader;
enum class GraphicLoadResult : std::uint8_t;

// All graphics by name and id. Unknown graphics return a placeholder, which is replaced when the definition arrives.
// Textures are unloaded when no node has shown them for three minutes.
class GraphicFactory : public base::Object, public base::Singleton<GraphicFactory>
{
public:
    GraphicFactory();

    TextureManager& GetTextureManager() const { return *textureManager; }
    platform::Texture* GetTextureByID(std::int32_t id) const { return textureManager->GetTextureByID(id); }
    float GetTextureScale(platform::Texture* texture) const { return textureManager->GetTextureScale(texture); }

    // --- Definitions

    GraphicDef* GetGraphicDefByName(std::string_view name) { return GetSizedGraphicDefByName(name, -1, -1); }
    GraphicDef* GetGraphicDefByID(std::int32_t id) { return GetSizedGraphicDefByID(id, -1, -1); }
    // The variant that fits the size best.
    GraphicDef* GetSizedGraphicDefByName(std::string_view name, std::int32_t width, std::int32_t height);
    GraphicDef* GetSizedGraphicDefByID(std::int32_t id, std::int32_t width, std::int32_t height);
    bool HasGraphicDefByName(std::string_view name) const { return graphicDefsByName.Contains(name); }
    bool HasGraphicDefByID(std::int32_t id) const { return graphicDefsByID.Contains(id); }
    std::vector<GraphicDef*> AllGraphics() const; // default sizes only
    std::span<const base::Ref<GraphicDef>> GetAllGraphicsByName(std::string_view name) const;
    std::vector<GraphicDefNameSet*> GetFonts() const;
    void PrintFontListDebug() const; // writes to the log
    const BitmapFont& GetFont(std::string_view name); // the nearest available font while its graphic is loading

    void AddGraphicName(const GraphicDefNameSet& set);
    void AddGraphicDef(GraphicDef* definition);
    // Creates a graphic with one frame from a generated picture. It is never unloaded, since there is no file to load
    // it from again.
    GraphicDef* AddPicture(std::string_view name, platform::Texture* texture, base::Vector2 center = {});
    ActionList<GraphicDef&> OnFontGlyphsAdded;
    base::Callback<void(GraphicDef&)> DrawUnknown; // asked for what no table has

    // --- Loading

    void LoadGraphicByID(std::int32_t id); // ahead of its use
    void LoadGraphicDef(GraphicDef& definition);
    // Calls back with null if loading fails or has failed before.
    void GetLoadedGraphicDef(std::int32_t id, base::Callback<void(GraphicDef*)> loaded);

    // --- Unloading

    void AddUnreferencedGraphicId(GraphicDef& definition) { unreferenced.Add(&definition, 0.f); }
    void RemoveUnreferencedGraphicId(GraphicDef& definition) { unreferenced.Remove(&definition); }
    void UpdateUnreferencedGraphics(float seconds); // called every frame
    void UnloadGraphicDef(GraphicDef& definition); // does nothing while its textures are in use

    // Records which definitions use a texture.
    void AddToTextureLookup(platform::Texture* texture, GraphicDef& definition);
    bool CheckTextureIsUsedStill(platform::Texture* texture) const;
    void RemoveTextureGraphicDefCheck(platform::Texture* texture);

    // --- Avatars

    void ProcessGraphicDefAnimationSets(GraphicDef& definition);
    AnimationAvatar* GetAnimationAvatar(std::string_view name, bool createIfNotFound = false);
    AnimationSequence* GetAnimationAvatarSequence(std::string_view avatar, std::string_view animation);

private:
    struct LoadWaiter;

    GraphicDefNameSet& GetGraphicName(std::string_view name);
    void AddGraphicDefTo(GraphicDefNameSet& set, GraphicDef* definition);
    GraphicDef* PickSize(GraphicDefNameSet& set, std::int32_t id, std::int32_t width, std::int32_t height);
    void LoadMissing();
    void LoaderFinishedLoad(GraphicLoader& loader, GraphicDef& definition, GraphicLoadResult result);

    static constexpr float maxTimeUnReferenced = 180;

    base::Ref<TextureManager> textureManager;
    base::Dictionary<std::string, base::Ref<GraphicDefNameSet>> graphicDefsByName;
    base::Dictionary<std::int32_t, base::Ref<GraphicDefNameSet>> graphicDefsByID;
    base::Dictionary<platform::Texture*, std::vector<base::Weak<GraphicDef>>> graphicsOnTextures;
    base::Dictionary<base::Weak<GraphicDef>, float> unreferenced; // with the seconds since their last use
    base::Dictionary<std::string, base::Ref<AnimationAvatar>> avatars;
    base::Dictionary<std::string, base::Ref<BitmapFont>> fonts;
    base::Set<base::Ref<GraphicDef>> loading;
    std::vector<base::Ref<GraphicDef>> missing; // failed while the server was unreachable; retried later
    std::vector<base::Ref<LoadWaiter>> waiters;
};

}
