#include "engine/display/graphic_loader.h"

#include "base/log.h"
#include "base/text.h"
#include "engine/core/enter_frame_manager.h"
#include "engine/display/graphic_factory.h"
#include "engine/foundation/engine_settings.h"
#include "engine/network/resource_loader.h"
#include "platform/app/worker.h"
#include "platform/files/resources.h"

#include <deque>

namespace engine
{

using base::Concat;

bool GraphicLoader::ScaleSpriteTextures = false;

namespace
{

// Running loaders by file, so that no file is loaded twice at a time.
struct ActiveRequests : base::Object, base::Singleton<ActiveRequests> {
    base::Dictionary<std::string, base::Ref<GraphicLoader>> loaders;
    bool errorSent = false;
};

constexpr std::size_t largestFile = 128 << 20; // unpacked
constexpr std::int64_t mostPixels = 32 << 20; // sum for all images of a file: 128 MB
constexpr std::int64_t pixelsPerFrame = 4 << 20; // takes about five milliseconds

}

// Files read by workers. Uploading their images takes time on the main thread, so each frame handles only some files,
// at least one.
class GraphicLoader::Arrivals : public base::Object, public base::Singleton<Arrivals>
{
public:
    void Add(GraphicLoader& loader)
    {
        if (waiting.empty())
            EnterFrameManager::Instance().Add(this, base::Bind<&Arrivals::Update>(this), FrameTime::Real);
        waiting.emplace_back(&loader);
    }

private:
    void Update(float)
    {
        for (std::int64_t pixels = 0; !waiting.empty() && pixels < pixelsPerFrame;) {
            const base::Ref<GraphicLoader> loader = waiting.front();
            waiting.pop_front();
            for (const platform::Picture& page : loader->arrived.pages)
                pixels += std::int64_t(page.width) * page.height;
            loader->Opened(std::exchange(loader->arrived, {}));
        }
        if (waiting.empty())
            EnterFrameManager::Instance().Remove(this);
    }

    std::deque<base::Ref<GraphicLoader>> waiting;
};

void GraphicLoader::Arrived(File file)
{
    arrived = std::move(file);
    Arrivals::Instance().Add(*this);
}

bool GraphicLoader::Begin(std::string request)
{
    requestID = std::move(request);
    auto& loaders = ActiveRequests::Instance().loaders;
    if (auto* first = loaders.Find(requestID)) {
        (*first)->followers.emplace_back(this);
        return false;
    }
    loaders.Add(requestID, this);
    return true;
}

void GraphicLoader::Finish(GraphicLoadResult result)
{
    const base::Ref<GraphicLoader> self = this;
    ActiveRequests::Instance().loaders.Remove(requestID);
    if (result == GraphicLoadResult::DataError) {
        const std::string message = Concat("Loading Failed: ", name);
        base::Log::Error(message);
        if (!std::exchange(ActiveRequests::Instance().errorSent, true))
            ErrorCallback(message);
    }
    if (result != GraphicLoadResult::Success)
        graphicDefs.clear(); // discard what was read before the error
    const auto others = std::exchange(followers, {});
    for (const auto& other : others)
        other->graphicDefs = graphicDefs;
    OnComplete(*this, result);
    for (const auto& other : others)
        other->OnComplete(*other, result);
}

void GraphicLoader::LoadFromURL(std::string url, std::int32_t wantedVersion, bool forceDownload)
{
    name = std::move(url);
    version = wantedVersion;
    if (!Begin(ResourceLoader::GetRequestID(name, version)))
        return;
    ResourceLoader::Instance().LoadBytesFromURL(name, version,
        base::Bind(this,
            [this](std::string* bytes, bool fromCache) {
                if (!bytes)
                    return Finish(GraphicLoadResult::NotFound);
                isDownload = !fromCache;
                const bool small = ScaleSpriteTextures && AllowScale;
                if (EngineSettings::Instance().DisableAsyncGraphicLoading)
                    return Opened(Open(std::move(*bytes), format, small));
                platform::Worker::Run<File>([data = std::move(*bytes), format = format,
                                                small]() mutable { return Open(std::move(data), format, small); },
                    base::Bind<&GraphicLoader::Arrived>(this));
            }),
        forceDownload);
}

void GraphicLoader::RetryLoadFromURL()
{
    ++retryCount;
    graphicDefs.clear();
    textures.clear();
    LoadFromURL(name, version, true);
}

std::optional<std::string> GraphicLoader::ReadResource(std::string_view resource)
{
    return platform::Resources::Read(resource, {".bytes", ""});
}

void GraphicLoader::LoadFromResource(std::string_view resource, bool mayUnload)
{
    name = resource;
    isPackaged = true;
    if (auto bytes = ReadResource(resource))
        LoadFromBytes(std::string(resource), std::move(*bytes), mayUnload);
    else
        Finish(GraphicLoadResult::NotFound);
}

void GraphicLoader::LoadFromBytes(std::string fileName, std::string bytes, bool mayUnload)
{
    name = std::move(fileName);
    allowUnload = mayUnload;
    if (Begin(name))
        Opened(Open(std::move(bytes), format, ScaleSpriteTextures && AllowScale));
}

GraphicLoader::File GraphicLoader::Open(std::string bytes, Format format, bool small)
try {
    File file;
    file.small = small;
    if (format.compressed) {
        auto unpacked = base::Inflate(base::AsBytes(bytes), largestFile);
        if (!unpacked)
            return file;
        file.data = std::move(*unpacked);
        file.packed = std::move(bytes);
    } else {
        file.data = std::move(bytes);
    }
    ByteReader reader(file.data);
    const std::vector<base::Bytes> pages = format.findPages(reader);
    // Small files may declare huge images.
    std::int64_t pixels = 0;
    for (const base::Bytes page : pages)
        if (const auto size = platform::Picture::SizeOfPng(page);
            !size || (pixels += std::int64_t(size->first) * size->second) > mostPixels)
            return file;
    for (const base::Bytes page : pages) {
        auto picture = platform::Picture::FromPng(page);
        if (!picture)
            return file;
        file.sizes.emplace_back(picture->width, picture->height);
        if (small && picture->width > format.keptWidth && format.smallScale < 1)
            *picture = picture->Scaled(format.smallScale);
        picture->MultiplyByAlpha(); // here, to save time on the main thread
        file.pages.push_back(std::move(*picture));
    }
    file.sound = !reader.Failed();
    return file;
} catch (const std::bad_alloc&) {
    return {}; // the file is larger than allowed
}

void GraphicLoader::Opened(File file)
{
    pageSizes = std::move(file.sizes);
    // Pictures can be read again: from the package, or from the bytes, which take a fortieth of their memory.
    const auto kept
        = isPackaged ? nullptr : std::make_shared<const std::string>(format.compressed ? file.packed : file.data);
    const auto read = [name = name, kept] { return kept ? std::optional(*kept) : ReadResource(name); };
    for (platform::Picture& page : file.pages) {
        textures.push_back(base::New<platform::Texture2D>(
            std::move(page), platform::Texture2D::Copy::Drop, platform::Texture::Filter::Trilinear));
        textures.back()->SetSource([read, format = format, small = file.small,
                                       page = textures.size() - 1]() -> std::optional<platform::Picture> {
            auto bytes = read();
            File again = bytes ? Open(std::move(*bytes), format, small) : File();
            return page < again.pages.size() ? std::optional(std::move(again.pages[page])) : std::nullopt;
        });
    }
    ByteReader reader(file.data);
    if (!file.sound || !Read(reader) || reader.Failed() || !HasAllPages()) {
        Finish(GraphicLoadResult::DataError);
        return;
    }
    AddToGraphicFactory();
    KeepDownload(file);
    Finish(GraphicLoadResult::Success);
}

void GraphicLoader::KeepDownload(File& file)
{
    if (std::exchange(isDownload, false))
        ResourceLoader::Instance().KeepCopy(name, version, std::move(format.compressed ? file.packed : file.data));
}

// An invalid index could refer to an image of another file.
bool GraphicLoader::HasAllPages() const
{
    for (const auto& definition : graphicDefs)
        for (const std::int32_t page : definition->TextureIDs())
            if (std::size_t(page) >= textures.size())
                return false;
    return true;
}

GraphicDef& GraphicLoader::AddGraphic(std::string_view graphicName)
{
    const auto& made = graphicDefs.emplace_back(base::New<GraphicDef>());
    made->SetName(GraphicNamePrefix + std::string(graphicName));
    made->AllowUnload = allowUnload;
    return *made;
}

base::Vector2 GraphicLoader::PageSize(std::int32_t page) const
{
    return std::size_t(page) < pageSizes.size()
        ? base::Vector2{float(pageSizes[page].first), float(pageSizes[page].second)}
        : base::Vector2{};
}

namespace
{

// A file is loaded again when only some of its graphics were unloaded. The others keep the pages that they have.
void UnloadDoubles(std::span<const base::Ref<GraphicDef>> loaded)
{
    GraphicFactory& factory = GraphicFactory::Instance();
    base::Set<std::int32_t> doubles;
    for (const auto& definition : loaded)
        for (const std::int32_t id : definition->TextureIDs())
            doubles.Add(id);
    for (const auto& definition : loaded)
        for (const auto& known : factory.GetAllGraphicsByName(definition->Name()))
            for (const std::int32_t id : known->TextureIDs())
                doubles.Remove(id);
    if (doubles.IsEmpty())
        return;
    const auto pages = base::New<GraphicDef>();
    pages->Sequences.push_back(base::New<SpriteSequenceDef>());
    for (const std::int32_t id : doubles)
        pages->Sequences[0]->AddFrame(id, {}, {}, {}, 1);
    factory.GetTextureManager().UnloadGraphicTextures(*pages);
}

}

void GraphicLoader::AddToGraphicFactory()
{
    GraphicFactory& factory = GraphicFactory::Instance();
    std::int32_t firstID = 0;
    for (std::size_t i = 0; i < textures.size(); ++i) {
        const float shrunk = float(textures[i]->Width()) / std::max(1.f, PageSize(std::int32_t(i)).x);
        const std::int32_t id = factory.GetTextureManager().AddTextureToCache(
            textures[i], Concat(name, "_", i), textureScale * shrunk, allowUnload);
        if (i == 0)
            firstID = id;
    }
    GraphicDef::BlockLoadedCallbacks();
    // Converts the file's own texture numbers to ids.
    for (const auto& definition : graphicDefs) {
        for (const auto& sequence : definition->Sequences)
            for (std::int32_t& id : sequence->TextureIDs)
                id = std::int32_t(std::uint32_t(id) + std::uint32_t(firstID));
        if (definition->SkelAnim)
            definition->SkelAnim->AddTextureIDOffset(firstID);
        for (const auto& [key, piece] : definition->AnimationSetPieces)
            piece->AddTextureIDOffset(firstID);
        definition->SetLoaded();
        EnterFrameManager::Instance().Guarded([&] { factory.AddGraphicDef(definition); });
    }
    if (allowUnload)
        UnloadDoubles(graphicDefs);
    GraphicDef::UnblockLoadedCallbacks();
}

bool GraphicLoader::HasAnyDefThatMatches(const GraphicDef& definition) const
{
    return std::ranges::any_of(graphicDefs, [&](const auto& loaded) {
        return loaded->Name() == definition.Name() && loaded->Size.SizeEquals(definition.Size);
    });
}

}
