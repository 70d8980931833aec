/*
 * Keeps the record and the loaded contents of a graphic and tells its users when they change.
 * ReadData fills the record, a loader or a merge fills the contents, and SetLoaded, LoadFailed and
 * Unloaded move the load state and raise the events. Between Block and Unblock, loaded and
 * replaced events wait in one queue shared by all definitions. The count of nodes that show the
 * graphic decides when the factory may start to unload it.
 */
#include "engine/display/graphic_def.h"

#include "base/log.h"
#include "base/number.h"
#include "base/singleton.h"
#include "base/text.h"
#include "engine/core/enter_frame_manager.h"
#include "engine/display/graphic_factory.h"
#include "engine/foundation/engine_settings.h"

namespace engine
{

using namespace base::literals;

namespace
{

// Shared by all definitions. The references keep waiting definitions alive until their events are
// raised, and the set holds a definition once even if it was loaded twice while blocked.
struct DeferredCallbacks : base::Object, base::Singleton<DeferredCallbacks> {
    std::int32_t depth = 0;
    base::Set<base::Ref<GraphicDef>> waiting;
    std::vector<std::pair<base::Ref<GraphicDef>, base::Ref<GraphicDef>>> replaced;
};

}

std::string SizingInfo::ToString() const
{
    return base::Concat(Width, "x", Height, ":", Default ? "Default" : "no");
}

void GraphicDef::ReadData(const base::Json& record)
{
    ID = record.Read("id"_sym, ID);
    if (const auto path = record["graphic"_sym].AsText()) {
        // "ui/icons/star" gives the folder "ui/icons/" and the name "star". Without a slash the
        // position is npos, and npos + 1 wraps to 0, so the whole path becomes the name.
        const std::size_t slash = path->rfind('/');
        Folder = slash == path->npos ? "" : path->substr(0, slash + 1);
        name = path->substr(slash + 1);
    }
    if (record.Has("type"_sym)) {
        const int type = record.Read("type"_sym, 0);
        // A number outside the enum, such as 7, becomes None, which LoadGraphicDef treats as a
        // failed load.
        Type = type >= 0 && type <= 6 ? static_cast<ExportType>(type) : ExportType::None;
    }
    // Read after "id", so that "graphic_id" wins when a record has both; without either the old ID
    // stays.
    ID = record.Read("graphic_id"_sym, ID);
    Version = record.Read("v"_sym, Version);

    const base::Json& parameters = record["export_params"_sym];
    AssetID = parameters.Read("asset_id"_sym, AssetID);
    LoadFromLocalResource = parameters.Read("load_from_local_resource"_sym, LoadFromLocalResource);
    AvatarName = parameters.Read("avatar"_sym, AvatarName);
    Compress = parameters.Read("compress"_sym, Compress);
    if (parameters.Has("avatars"_sym))
        AvatarAnimationInfo = parameters["avatars"_sym];
    if (const auto* uses = parameters["uses"_sym].AsList()) {
        Uses.clear();
        for (const base::Json& use : *uses)
            Uses.push_back(use.To(std::string()));
    }
}

// Contents, size, load state and AllowUnload stay too, so a loaded definition can take a record
// without being loaded again.
void GraphicDef::TakeRecord(const GraphicDef& other)
{
    Folder = other.Folder;
    Type = other.Type;
    Version = other.Version;
    AssetID = other.AssetID;
    LoadFromLocalResource = other.LoadFromLocalResource;
    Compress = other.Compress;
    AvatarName = other.AvatarName;
    AvatarAnimationInfo = other.AvatarAnimationInfo;
    Uses = other.Uses;
}

// The state changes at once even while events are blocked, so IsLoaded is already true before
// anybody has been told.
void GraphicDef::SetLoaded()
{
    LoadStatus = LoadState::Loaded;
    DeferredCallbacks& deferred = DeferredCallbacks::Instance();
    if (deferred.depth > 0) {
        deferred.waiting.Add(this);
        return;
    }
    OnLoaded(*this);
    Changed();
}

void GraphicDef::BlockLoadedCallbacks()
{
    // Blocks are counted and may be nested, but entering the second level is logged as an error.
    if (DeferredCallbacks::Instance().depth++ == 1)
        base::Log::Error("Loaded Callback Blocked reached 2...");
}

void GraphicDef::UnblockLoadedCallbacks()
{
    DeferredCallbacks& deferred = DeferredCallbacks::Instance();
    if (deferred.depth < 1 || --deferred.depth > 0)
        return;
    // Both queues are emptied before any handler runs. The depth is 0 by now, so the calls below
    // raise their events directly, and a handler that blocks again fills new queues.
    const auto replaced = std::exchange(deferred.replaced, {});
    for (const auto& definition : std::exchange(deferred.waiting, {}))
        EnterFrameManager::Instance().Guarded([&] { definition->SetLoaded(); });
    // Called last, so that everyone who switches knows the new definition already.
    for (const auto& [placeholder, definition] : replaced)
        EnterFrameManager::Instance().Guarded([&] { placeholder->ReplacedBy(*definition); });
}

void GraphicDef::ReplacedBy(GraphicDef& definition)
{
    DeferredCallbacks& deferred = DeferredCallbacks::Instance();
    if (deferred.depth > 0) {
        deferred.replaced.emplace_back(this, &definition);
        return;
    }
    // Handlers receive the new definition through the event of the old one. If it is loaded
    // already, they may have missed its own loaded event, so that is raised here as well.
    OnChange(definition);
    if (definition.IsLoaded())
        OnLoaded(definition);
}

void GraphicDef::Unloaded()
{
    Sequences.clear();
    // The clip is emptied before the reference is dropped, because TakeContent may have given the
    // same clip to another definition.
    if (SkelAnim)
        SkelAnim->Clear();
    SkelAnim = nullptr;
    AnimationSetPieces.Clear();
    asAvatarPiece = nullptr;
    // Failed survives unloading, so GetLoadedGraphicDef goes on answering at once; Loaded and
    // DataError return to None.
    if (LoadStatus != LoadState::Failed)
        LoadStatus = LoadState::None;
    OnUnloaded(*this);
    Changed();
}

void GraphicDef::LoadFailed(bool dataError)
{
    LoadStatus = dataError ? LoadState::DataError : LoadState::Failed;
    Changed();
}

void GraphicDef::SetDrawableRefCount(std::int32_t count)
{
    if (count < 0 || count == drawableRefCount)
        return;
    // Only the steps to and from 0 matter to the factory: 1 to 0 starts the waiting time, 0 to 1
    // ends it, and 1 to 2 changes just the number.
    const std::int32_t before = std::exchange(drawableRefCount, count);
    GraphicFactory* factory = GraphicFactory::Existing();
    if (!AllowUnload || !factory)
        return;
    if (count == 0)
        factory->AddUnreferencedGraphicId(*this);
    else if (before == 0)
        factory->RemoveUnreferencedGraphicId(*this);
}

GraphicDef& GraphicDef::RootGraphicDef()
{
    return AssetID == 0 ? *this : *GraphicFactory::Instance().GetGraphicDefByID(AssetID);
}

// RootGraphicDef climbs one level only. This follows AssetID up to a definition that has 0 or its
// own id there, whose file holds the contents.
std::string GraphicDef::AssetURL()
{
    GraphicDef* root = this;
    // Invalid data may contain a cycle.
    for (int steps = 0; root->AssetID != 0 && root->AssetID != root->ID && steps < 20; ++steps)
        root = &root->RootGraphicDef();
    const EngineSettings& settings = EngineSettings::Instance();
    if (root->LoadFromLocalResource)
        return base::Concat(settings.LocalAssetRoot, root->Folder, root->name);
    return base::Concat(settings.AssetRoot, root->Folder, "/", root->name);
}

std::int32_t GraphicDef::NumSequences() const
{
    return SkelAnim ? SkelAnim->SequenceCount() : static_cast<std::int32_t>(Sequences.size());
}

base::Set<std::int32_t> GraphicDef::TextureIDs() const
{
    base::Set<std::int32_t> all;
    for (const auto& sequence : Sequences)
        for (const std::int32_t id : sequence->TextureIDs)
            all.Add(id);
    const auto addClip = [&all](SkeletalAnimationClipData& clip) {
        for (const std::int32_t id : clip.GetAllTextureIDs())
            all.Add(id);
    };
    // Frames may share a texture; the set holds its id once.
    if (SkelAnim)
        addClip(*SkelAnim);
    for (const auto& [key, piece] : AnimationSetPieces)
        if (piece->Type == PieceType::Static)
            all.Add(piece->TextureID);
        else if (piece->AnimatedData)
            addClip(*piece->AnimatedData);
    return all;
}

bool GraphicDef::IsFont() const
{
    return !Sequences.empty() && AdditionalData.Has("line_height"_sym) && AdditionalData.Has("advances"_sym)
        && AdditionalData.Has("codepoints"_sym);
}

PieceBitmapInfo* GraphicDef::GetAsAvatarPiece()
{
    // Made on first use and kept until Unloaded. While the contents are missing the result is null
    // and nothing is kept, so a later call tries again.
    if (asAvatarPiece)
        return asAvatarPiece;
    if (AssetType() == ExportType::SpriteSheet && !Sequences.empty() && Sequences[0]->Length > 0) {
        const SpriteSequenceDef& first = *Sequences[0];
        asAvatarPiece = base::New<PieceBitmapInfo>(first.TextureIDs[0], first.Rects[0],
            base::ToInt32(base::RoundEven(first.PixelRects[0].width)),
            base::ToInt32(base::RoundEven(first.PixelRects[0].height)), first.CenterPoints[0]);
    }
    if (AssetType() == ExportType::SkelAnim && SkelAnim)
        asAvatarPiece = base::New<PieceBitmapInfo>(SkelAnim.Get());
    return asAvatarPiece;
}

}
