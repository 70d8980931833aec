/*
 * Keeps loaded textures reachable by number and brings them in from packaged PNG files or web
 * addresses. Two dictionaries mirror each other, number to entry and texture to number, so
 * AddTextureToCache and Forget change both together. Pictures decoded ahead on a worker wait as
 * futures until LoadTexture collects them, while callers asking for the same address share one
 * Download until its reply arrives. Unloading a graphic removes and destroys its textures, whereas
 * resting only gives back memory and leaves the entries in place.
 */
#include "engine/display/assets/texture_manager.h"

#include "base/log.h"
#include "base/text.h"
#include "engine/core/enter_frame_manager.h"
#include "engine/display/assets/piece_bitmap_info.h"
#include "engine/display/assets/scene_element_data.h"
#include "engine/display/graphic_def.h"
#include "engine/display/graphic_factory.h"
#include "engine/display/graphic_loader.h"
#include "engine/display/material_cache.h"
#include "engine/foundation/utils_number.h"
#include "platform/app/worker.h"
#include "platform/files/resources.h"
#include "platform/graphics/texture_request.h"

namespace engine
{

using base::Concat;
using platform::Texture;

// A texture that is already known keeps its first entry, so a later name, scale or unload
// permission is ignored. Counting starts from 0 before the increment, so the first id is 1 and
// neither 0 nor the -1 of failed downloads is ever given out.
std::int32_t TextureManager::AddTextureToCache(Texture* texture, std::string_view name, float scale, bool allowUnload)
{
    if (const std::int32_t* known = ids.Find(texture))
        return *known;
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

// A texture outside the cache counts as scale 1. The entry is used without a check because every
// id in one dictionary has its entry in the other.
float TextureManager::GetTextureScale(Texture* texture) const
{
    const std::int32_t* id = ids.Find(texture);
    return id ? textures.Find(*id)->scale : 1;
}

// Only an entry added with allowUnload false forbids unloading; a texture that isn't cached may
// go.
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
    // The entry may hold the last reference, and the pointer is still needed as a key for the
    // second removal.
    const base::Ref<Texture> ending = texture;
    if (const std::int32_t* id = ids.Find(texture)) {
        // The id is read from inside the other dictionary, so that one has to be changed last.
        textures.Remove(*id);
        ids.Remove(texture);
    }
}

void TextureManager::UnloadGraphicTextures(GraphicDef& definition)
{
    // A copy, so unloading the parts below can't change the set that is walked afterwards.
    const base::Set<std::int32_t> used = definition.TextureIDs();
    GraphicFactory& factory = GraphicFactory::Instance();
    for (const auto& element : definition.SceneElements)
        // An invalid scene may contain itself.
        if (GraphicDef* part = factory.GetGraphicDefByName(element.GraphicName);
            part != &definition && part->IsLoaded())
            factory.UnloadGraphicDef(*part);
    for (const std::int32_t id : used) {
        // Forget drops the cache's reference; this one keeps the object valid for Destroy. A
        // texture that a part has already removed isn't found and is skipped.
        const base::Ref<Texture> texture = GetTextureByID(id);
        if (!texture)
            continue;
        if (TextureAllowedToBeUnloaded(texture)) {
            Forget(texture);
            texture->Destroy();
        } else
            base::Log::Error(Concat(
                "Tried to UNLOAD a NO UNLOAD  texture... trace me ID: ", definition.ID, " Name: ", definition.Name()));
    }
}

// Rests at most one texture per call. With two textures of 5 MB, unseen for 10 and 20 seconds, the
// sum of 10 MB exceeds the limit and the one unseen for 20 seconds rests. The other alone is below
// the limit and stays until it has been unseen for more than 60 seconds.
void TextureManager::RestUnseen()
{
    constexpr double shortest = 5, longest = 60; // seconds
    constexpr std::size_t mostUnseen = 8'000'000; // bytes kept beyond the shortest time
    std::size_t unseen = 0;
    Texture* first = nullptr;
    for (const auto& [id, entry] : textures) {
        const std::size_t bytes = entry.texture->RestFrees();
        if (bytes == 0 || entry.texture->SecondsUnseen() < shortest)
            continue;
        unseen += bytes;
        if (!first || entry.texture->SecondsUnseen() > first->SecondsUnseen())
            first = entry.texture;
    }
    if (first && (unseen > mostUnseen || first->SecondsUnseen() > longest))
        first->Rest();
}

namespace
{

// Only the first failed download of a run is reported.
struct DownloadErrors : base::Object, base::Singleton<DownloadErrors> {
    bool sent = false;
};

std::optional<std::string> ReadFile(std::string_view name)
{
    return platform::Resources::Read(Concat("Textures/", name), {".png"});
}

// Also runs on a worker through DecodeAhead, so it must not touch the manager. The result is empty
// if the file is missing or can't be decoded.
std::optional<platform::Picture> ReadPicture(std::string_view name)
{
    const auto file = ReadFile(name);
    std::optional<platform::Picture> picture;
    if (file)
        picture = platform::Picture::FromPng(base::AsBytes(*file));
    if (picture)
        picture->MultiplyByAlpha();
    return picture;
}

}

// The name is copied because the worker may run after the caller's text is gone. A packaged task
// can't be copied, so the lambda carries it by shared pointer. A second call for the same name
// replaces the earlier future.
void TextureManager::DecodeAhead(std::string_view name)
{
    const auto work = std::make_shared<std::packaged_task<std::optional<platform::Picture>()>>(
        [name = std::string(name)] { return ReadPicture(name); });
    decodedAhead[std::string(name)] = work->get_future();
    platform::Worker::Run([work] { (*work)(); });
}

base::Ref<platform::Texture2D> TextureManager::LoadTexture(std::string_view name)
{
    const auto read = [name = std::string(name)] { return ReadPicture(name); };
    if (const auto ahead = decodedAhead.find(name); ahead != decodedAhead.end()) {
        // Taking the entry out means that a decoded picture is used once; later loads of the name
        // go through the file below. The call blocks until the worker has finished.
        std::optional<platform::Picture> picture = decodedAhead.extract(ahead).mapped().get();
        if (!picture)
            return nullptr;
        const auto texture = base::New<platform::Texture2D>(
            std::move(*picture), platform::Texture2D::Copy::Drop, platform::Texture::Filter::Trilinear);
        // Lets the texture read its picture again after giving its memory back.
        texture->SetSource(read);
        return texture;
    }
    const auto file = ReadFile(name);
    // Without a decoded picture only the size is read here; the pixels follow through the read
    // callback. A missing file or unreadable size gives null.
    const auto size = file ? platform::Picture::SizeOfPng(base::AsBytes(*file)) : std::nullopt;
    return size ? base::New<platform::Texture2D>(size->first, size->second, read) : nullptr;
}

// A running download with all its callers. Afterwards it is the timer that removes the address.
struct TextureManager::Download : base::Object {
    base::Weak<TextureManager> manager;
    std::string url;
    std::vector<TextureLoadedReturn> callbacks;
    std::int32_t timeout;
    SimpleTimer timer;

    void Loaded(platform::Texture2D* texture)
    {
        if (!manager)
            return;
        // Removing the address below may drop the last other reference to this object, whose
        // members are still used afterwards.
        const base::Ref<Download> self = this;
        // Done before the callbacks, so a caller that asks for the address again after a failure
        // starts a new download instead of joining the finished one.
        manager->downloads.Remove(url);
        std::int32_t id = -1;
        if (texture) {
            manager->idsByUrl[url] = id = manager->AddTextureToCache(texture, url, 1, true);
            if (timeout > 0)
                timer.Start(float(timeout), base::Bind<&Download::Forget>(this), Repeat::Once, FrameTime::Real);
        } else if (!std::exchange(DownloadErrors::Instance().sent, true))
            // The query part may contain private data.
            GraphicLoader::ErrorCallback(Concat("No picture from ", url.substr(0, url.find('?'))));
        for (const TextureLoadedReturn& callback : callbacks)
            EnterFrameManager::Instance().Guarded([&] { callback(id, texture); });
    }
    // Nodes that show the picture keep their own reference.
    void Forget()
    {
        if (!manager)
            return;
        // Goes from address to id to texture, so if the texture was unloaded in the meantime, only
        // the address is removed.
        if (const std::int32_t* id = manager->idsByUrl.Find(url))
            if (Texture* texture = manager->GetTextureByID(*id))
                manager->Forget(texture);
        manager->idsByUrl.Remove(url);
    }
};

void TextureManager::LoadTextureFromURL(const std::string& url, TextureLoadedReturn callback, std::int32_t timeout)
{
    if (const std::int32_t* id = idsByUrl.Find(url)) {
        callback(*id, GetTextureByID(*id));
        return;
    }
    if (!url.starts_with("http://") && !url.starts_with("https://")) {
        callback(-1, nullptr); // addresses come from servers and must not open local files
        return;
    }
    // Creates an empty reference for a new address, which marks the first caller. Later callers
    // only add their callback: no second request starts, and the first caller's timeout stays in
    // force.
    base::Ref<Download>& download = downloads[url];
    const bool isFirst = !download;
    if (isFirst) {
        download = base::New<Download>();
        download->manager = this;
        download->url = url;
        download->timeout = timeout;
    }
    download->callbacks.push_back(std::move(callback));
    if (isFirst)
        platform::TextureRequest::Start(url, base::Bind<&Download::Loaded>(download));
}

std::string TextureManager::DescribeCache() const
{
    std::vector<const Entry*> entries;
    for (const auto& [id, entry] : textures)
        entries.push_back(&entry);
    // Estimates four bytes per pixel, so 1024x512 counts as 2,097,152 bytes. Starting with 4.0
    // makes the product a double, which large sizes can't overflow.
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

void TextureManager::DebugOutputTextureCache() const
{
    base::Log::Info(DescribeCache());
}

}
