#include "engine/display/assets/texture_manager.h"

#include "base/log.h"
#include "base/text.h"
#include "engine/core/util/utils_number.h"
#include "engine/display/assets/piece_bitmap_info.h"
#include "engine/display/assets/scene_element_data.h"
#include "engine/display/assets/skeletal_animation_clip_data.h"
#include "engine/display/graphic_def.h"
#include "engine/display/graphic_factory.h"
#include "engine/display/material_cache.h"
#include "platform/files/resources.h"
#include "platform/graphics/texture_request.h"

namespace engine
{

using base::Concat;
using platform::Texture;

std::int32_t TextureManager::AddTextureToCache(Texture* texture, std::string_view name, float scale, bool allowUnload)
{
    const std::int32_t id = ++lastID;
    textures.Add(id, {texture, std::string(name), scale, allowUnload});
    ids.Add(texture, id);
    return id;
}

Texture* TextureManager::GetTextureByID(std::int32_t id) const
{
    const Entry* entry = textures.Find(id);
    return entry ? entry->texture.Get() : nullptr;
}

float TextureManager::GetTextureScale(Texture* texture) const
{
    const std::int32_t* id = ids.Find(texture);
    return id ? textures.Find(*id)->scale : 1;
}

bool TextureManager::TextureAllowedToBeUnloaded(Texture* texture) const
{
    if (!texture) {
        base::Log::Warning("Trying to unload a NULL texture.");
        return false;
    }
    const std::int32_t* id = ids.Find(texture);
    return !id || textures.Find(*id)->allowUnload;
}

void TextureManager::Forget(Texture* texture)
{
    MaterialCache::Instance().TextureUnloaded(texture);
    GraphicFactory::Instance().RemoveTextureGraphicDefCheck(texture);
    const base::Ref<Texture> ending = texture;
    if (const std::int32_t* id = ids.Find(texture)) {
        textures.Remove(*id);
        ids.Remove(texture);
    }
    texture->Destroy();
}

void TextureManager::UnloadGraphicTextures(GraphicDef& definition)
{
    base::Set<std::int32_t> used;
    for (const auto& sequence : definition.Sequences)
        for (const std::int32_t id : sequence->TextureIDs)
            used.Add(id);
    if (definition.SkelAnim)
        for (const std::int32_t id : definition.SkelAnim->GetAllTextureIDs())
            used.Add(id);
    for (const auto& [key, piece] : definition.AnimationSetPieces)
        used.Add(piece->TextureID);
    for (const auto& element : definition.SceneElements)
        if (GraphicDef* part = GraphicFactory::Instance().GetGraphicDefByName(element.GraphicName); part->IsLoaded())
            GraphicFactory::Instance().UnloadGraphicDef(*part);
    for (const std::int32_t id : used) {
        const base::Ref<Texture> texture = GetTextureByID(id);
        if (!texture)
            continue;
        if (TextureAllowedToBeUnloaded(texture))
            Forget(texture);
        else
            base::Log::Error(Concat(
                "Tried to UNLOAD a NO UNLOAD  texture... trace me ID: ", definition.ID, " Name: ", definition.Name()));
    }
}

base::Ref<platform::Texture2D> TextureManager::LoadTexture(std::string_view name) const
{
    const auto file = platform::Resources::Read(Concat("Textures/", name), {".png"});
    return file ? platform::Texture2D::FromPng(base::AsBytes(*file)) : nullptr;
}

// Somebody who asked for an address; it is its own timer for forgetting the address.
struct TextureManager::Waiting : base::Object {
    TextureManager* manager;
    std::string url;
    TextureLoadedReturn callback;
    std::int32_t timeout;
    SimpleTimer timer;

    void Loaded(platform::Texture2D* texture)
    {
        const base::Ref<Waiting> self = this;
        std::erase(manager->waiting, this);
        if (!texture) {
            callback(-1, nullptr);
            return;
        }
        const std::int32_t id = manager->AddTextureToCache(texture, url, 1, true);
        manager->idsByUrl[url] = id;
        if (timeout > 0)
            timer.Start(static_cast<float>(timeout), base::Bind<&Waiting::Forget>(this), Repeat::Once, FrameTime::Real);
        callback(id, texture);
    }
    void Forget() { manager->idsByUrl.Remove(url); }
};

void TextureManager::LoadTextureFromURL(const std::string& url, TextureLoadedReturn callback, std::int32_t timeout)
{
    if (const std::int32_t* id = idsByUrl.Find(url)) {
        callback(*id, GetTextureByID(*id));
        return;
    }
    const base::Ref<Waiting> request = base::New<Waiting>();
    request->manager = this;
    request->url = url;
    request->callback = std::move(callback);
    request->timeout = timeout;
    waiting.push_back(request);
    platform::TextureRequest::Start(url, base::Bind<&Waiting::Loaded>(request));
}

std::string TextureManager::DescribeCache() const
{
    std::vector<const Entry*> entries;
    for (const auto& [id, entry] : textures)
        entries.push_back(&entry);
    const auto bytes = [](const Entry* entry) { return 4.0 * entry->texture->Width() * entry->texture->Height(); };
    std::stable_sort(
        entries.begin(), entries.end(), [&](const Entry* a, const Entry* b) { return bytes(a) > bytes(b); });
    std::string text;
    double total = 0;
    for (const Entry* entry : entries) {
        total += bytes(entry);
        text += Concat(entry->name, " ", entry->texture->Width(), "x", entry->texture->Height(), " 32bit ",
            Utils::FormatBigNumber(bytes(entry)), " \n");
    }
    return Concat(text, "Total Texture Count:", entries.size(), "\nAprox Memory:", Utils::FormatBigNumber(total), "\n");
}

}
