/*
 * Finds graphics by name or id, loads them on demand and unloads them when no node has used them
 * for a while. A lookup for something unknown gives a placeholder, which is replaced when the real
 * definition is added. LoadGraphicDef chooses a loader, and LoaderFinishedLoad settles the state,
 * tries damaged files again and remembers those missed while the server was away. Unloading looks
 * at textures rather than at single graphics, because several graphics may lie on one texture.
 */
#include "engine/display/graphic_factory.h"

#include "base/log.h"
#include "base/text.h"
#include "engine/core/simple_timer.h"
#include "engine/core/util/utils_font.h"
#include "engine/display/assets/animation_pieces_loader.h"
#include "engine/display/assets/animation_set_loader.h"
#include "engine/display/assets/cached_clip_loader.h"
#include "engine/display/assets/scene_loader.h"
#include "engine/display/assets/skeletal_animation_loader.h"
#include "engine/display/assets/sprite_sheet_loader.h"
#include "engine/display/text/bitmap_font.h"
#include "engine/network/resource_loader.h"

namespace engine
{

using namespace base::literals;
using base::Concat;

namespace
{

// Graphics whose files were damaged, with the seconds before the next attempt.
struct Damaged : base::Object, base::Singleton<Damaged> {
    base::Dictionary<base::Weak<GraphicDef>, float> pauses;
};

// Images are loaded when a node needs them; animations at once, since somebody waits for them.
void LoadAgain(GraphicDef& definition)
{
    // LoaderFinishedLoad marks the root as failed together with the definition, so both are reset.
    // Otherwise GetLoadedGraphicDef would keep answering null for a Failed one.
    for (GraphicDef* one : {&definition, &definition.RootGraphicDef()})
        if (one->LoadStatus == GraphicDef::LoadState::Failed || one->LoadStatus == GraphicDef::LoadState::DataError)
            one->LoadStatus = GraphicDef::LoadState::None;
    if (definition.DrawableRefCount() > 0 || definition.Type == GraphicDef::ExportType::AnimationSet)
        GraphicFactory::Instance().LoadGraphicDef(definition);
}

// The file may be whole again by then. Less and less often, since it may as well stay as it is.
void LoadDamagedLater(GraphicDef& definition)
{
    constexpr float firstPause = 60, longestPause = 3600;
    float& pause = Damaged::Instance().pauses[&definition];
    // Starting from 0, the pauses are 60, 120, 240, 480, 960 and 1920 seconds, and then 3600,
    // since 3840 is over the limit.
    pause = std::clamp(pause * 2, firstPause, longestPause);
    // The callback holds a reference, so the definition lives at least until the timer has run.
    base::New<SimpleTimer>(pause,
        base::Bind(&GraphicFactory::Instance(), [failed = base::Ref<GraphicDef>(&definition)] { LoadAgain(*failed); }),
        Repeat::Once, FrameTime::Real);
}

}

GraphicFactory::GraphicFactory() : textureManager(base::New<TextureManager>())
{
    ResourceLoader::Instance().OnServerBack.Add(base::Bind<&GraphicFactory::LoadMissing>(this));
}

GraphicDefNameSet& GraphicFactory::GetGraphicName(std::string_view name)
{
    if (auto* known = graphicDefsByName.Find(name))
        return **known;
    const auto made = base::New<GraphicDefNameSet>(std::string(name));
    if (!name.empty())
        graphicDefsByName.Add(std::string(name), made);
    return *made;
}

GraphicDef* GraphicFactory::GetSizedGraphicDefByName(std::string_view name, std::int32_t width, std::int32_t height)
{
    // GetGraphicName keeps no set for an empty name, so such requests share the one for id 0.
    // Lookups by name pass -1 as the id, which keeps their placeholder out of the table of ids.
    return name.empty() ? GetSizedGraphicDefByID(0, width, height) : PickSize(GetGraphicName(name), -1, width, height);
}

GraphicDef* GraphicFactory::GetSizedGraphicDefByID(std::int32_t id, std::int32_t width, std::int32_t height)
{
    base::Ref<GraphicDefNameSet> set = graphicDefsByID.Get(id);
    if (!set) // kept even for 0, "no graphic", because callers may hold a plain pointer to it
        graphicDefsByID[id] = set = base::New<GraphicDefNameSet>(std::string());
    return PickSize(*set, id, width, height);
}

// The result is never null: the best fitting size, else the first of the set, else a new
// placeholder. The placeholder joins the set, so the next lookup finds the same object and Merge
// can replace it later.
GraphicDef* GraphicFactory::PickSize(GraphicDefNameSet& set, std::int32_t id, std::int32_t width, std::int32_t height)
{
    if (GraphicDef* best = set.GetBestSize(width, height))
        return best;
    if (GraphicDef* normal = set.GetDefaultSize())
        return normal;
    const auto placeholder = base::New<GraphicDef>();
    placeholder->SetName(set.Name);
    placeholder->ID = id;
    if (set.Name.empty() && id <= 0)
        placeholder->LoadStatus = GraphicDef::LoadState::Failed; // an empty name or id
    AddGraphicDefTo(set, placeholder);
    if (placeholder->LoadStatus == GraphicDef::LoadState::None)
        DrawUnknown(*placeholder);
    return placeholder;
}

// Gives one definition for a name, the first of its set. Graphics known by id alone are not
// included.
std::vector<GraphicDef*> GraphicFactory::AllGraphics() const
{
    std::vector<GraphicDef*> all;
    for (const auto& [name, set] : graphicDefsByName)
        if (GraphicDef* definition = set->GetDefaultSize())
            all.push_back(definition);
    return all;
}

std::span<const base::Ref<GraphicDef>> GraphicFactory::GetAllGraphicsByName(std::string_view name) const
{
    // Unlike GetGraphicName, this creates no set for an unknown name.
    const auto* set = graphicDefsByName.Find(name);
    return set ? std::span<const base::Ref<GraphicDef>>((*set)->Defs) : std::span<const base::Ref<GraphicDef>>();
}

std::vector<GraphicDefNameSet*> GraphicFactory::GetFonts() const
{
    std::vector<GraphicDefNameSet*> fonts;
    for (const auto& [name, set] : graphicDefsByName)
        if (set->IsFont())
            fonts.push_back(set);
    return fonts;
}

void GraphicFactory::PrintFontListDebug() const
{
    std::string names = "Fonts:";
    for (const GraphicDefNameSet* font : GetFonts())
        names += font->Name + ", ";
    base::Log::Info(names);
}

const BitmapFont& GraphicFactory::GetFont(std::string_view name)
{
    if (const auto* known = fonts.Find(name))
        return **known;
    GraphicDef& graphic = *GetGraphicDefByName(name);
    // While the font is not loaded, a loaded similar one stands in. It is not stored under the
    // requested name, so a later call can still find the right font. The inner call gets a loaded
    // graphic and therefore doesn't come here again.
    if (!graphic.IsLoaded())
        if (const std::string nearest = Utils::GetClosestDefinedFont(name); GetGraphicDefByName(nearest)->IsLoaded())
            return GetFont(nearest);
    const auto font = base::New<BitmapFont>(graphic);
    // AppendGlyphs raises this when another file adds characters to a loaded font, so a font made
    // earlier learns of them.
    OnFontGlyphsAdded.Add(base::Bind<&BitmapFont::AddGlyphs>(font));
    return *(fonts[std::string(name)] = font);
}

void GraphicFactory::AddGraphicDefTo(GraphicDefNameSet& set, GraphicDef* definition)
{
    set.MergeDef(definition);
    if (definition->ID > 0)
        graphicDefsByID[definition->ID] = &set;
    // Merging may have kept an existing definition instead of the given one, or copied the record
    // to other sizes, so the whole set is looked at.
    for (const auto& member : set.Defs)
        ProcessGraphicDefAnimationSets(*member);
}

void GraphicFactory::AddGraphicDef(GraphicDef* definition)
{
    AddGraphicDefTo(GetGraphicName(definition->Name()), definition);
}

GraphicDef* GraphicFactory::AddPicture(std::string_view name, platform::Texture* texture, base::Vector2 center)
{
    const auto sequence = base::New<SpriteSequenceDef>();
    sequence->AddFrame(textureManager->AddTextureToCache(texture, name, 1, false), center, {0, 1, 1, 1},
        {0, 0, float(texture->Width()), float(texture->Height())}, 1);
    const auto graphic = base::New<GraphicDef>();
    graphic->SetName(std::string(name));
    graphic->Sequences.push_back(sequence);
    // There is no file to load the picture from again: its Type stays None, for which
    // LoadGraphicDef only reports a failure.
    graphic->AllowUnload = false;
    // Comes before adding, so that Merge finds loaded contents and users of a placeholder with
    // this name get the loaded event.
    graphic->SetLoaded();
    AddGraphicDef(graphic);
    return graphic;
}

void GraphicFactory::AddGraphicName(const GraphicDefNameSet& set)
{
    GraphicDefNameSet& known = GetGraphicName(set.Name);
    known.MergeDefs(set.Defs);
    for (const auto& member : known.Defs)
        ProcessGraphicDefAnimationSets(*member);
    for (const auto& definition : set.Defs) {
        ProcessGraphicDefAnimationSets(*definition); // a later version may have new animations
        if (definition->ID <= 0)
            continue;
        // Nodes may already show the placeholder for this id.
        const base::Ref<GraphicDefNameSet> before = graphicDefsByID[definition->ID];
        graphicDefsByID[definition->ID] = &known;
        // A set without a name was made by a lookup by id, so it can hold placeholders. The
        // reference taken above keeps it alive now that its table entry is overwritten.
        if (before && before != &known && before->Name.empty())
            for (const auto& placeholder : before->Defs)
                placeholder->ReplacedBy(*known.GetDefaultSize());
    }
}

void GraphicFactory::LoadGraphicByID(std::int32_t id)
{
    GraphicDef& definition = *GetGraphicDefByID(id);
    // The waiting time starts anew with each request. If no node takes the graphic before it is
    // over, it is unloaded again.
    if (definition.AllowUnload && definition.DrawableRefCount() == 0)
        unreferenced[&definition] = 0; // unused until a node shows it
    if (!definition.IsLoaded())
        LoadGraphicDef(definition);
}

void GraphicFactory::LoadGraphicDef(GraphicDef& definition)
{
    if (definition.IsLoaded() || (definition.Name().empty() && definition.ID == 0 && definition.AssetID == 0))
        return; // the latter are generated graphics, which are in no table
    base::Ref<GraphicLoader> loader;
    // The root's type decides, because the file to be read is the root's.
    switch (definition.AssetType()) {
    case GraphicDef::ExportType::SpriteSheet:
        loader = base::New<SpriteSheetLoader>();
        break;
    case GraphicDef::ExportType::CachedClip:
        loader = base::New<CachedClipLoader>();
        break;
    case GraphicDef::ExportType::SkelAnim:
        loader = base::New<SkeletalAnimationLoader>();
        break;
    case GraphicDef::ExportType::AnimationSet:
        loader = base::New<AnimationSetLoader>();
        break;
    case GraphicDef::ExportType::AnimationPieces:
        loader = base::New<AnimationPiecesLoader>();
        break;
    case GraphicDef::ExportType::Scene:
        loader = base::New<SceneLoader>();
        break;
    case GraphicDef::ExportType::None:
        definition.LoadFailed(false);
        return;
    }
    // A definition that is being loaded already is not requested twice; its users hear of the
    // result through the definition's events.
    if (!loading.Add(&definition))
        return;
    // Set before loading starts, so that a result can't arrive without a handler. The captured
    // reference keeps the definition alive until then.
    loader->OnComplete = base::Bind(
        this, [this, wanted = base::Ref<GraphicDef>(&definition)](GraphicLoader& finished, GraphicLoadResult result) {
            LoaderFinishedLoad(finished, *wanted, result);
        });
    if (definition.IsLocalAsset())
        loader->LoadFromResource(definition.AssetURL());
    else
        loader->LoadFromURL(definition.AssetURL(), definition.AssetVersion());
}

void GraphicFactory::LoaderFinishedLoad(GraphicLoader& loader, GraphicDef& definition, GraphicLoadResult result)
{
    // A damaged download is fetched once more. The definition stays in the loading set meanwhile,
    // so no second loader is started for it.
    if (result == GraphicLoadResult::DataError && !definition.IsLocalAsset() && loader.RetryCount() == 0) {
        loader.RetryLoadFromURL();
        return;
    }
    loading.Remove(&definition);
    // The file belongs to the root, so its state follows the result. The root is marked Failed
    // even when the data was damaged; only the requested definition gets DataError.
    if (GraphicDef& root = definition.RootGraphicDef(); &root != &definition && root.ID != definition.ID) {
        if (result == GraphicLoadResult::Success) {
            if (!root.IsLoaded())
                root.SetLoaded();
        } else if (root.LoadStatus != GraphicDef::LoadState::Failed) {
            root.LoadFailed(false);
        }
    }
    // From here on the load counts as failed, even after a Success whose file doesn't contain this
    // definition.
    if (loader.HasAnyDefThatMatches(definition))
        return;
    // With the server away, a missing file says nothing about whether it exists, so it is tried
    // again when the server is back. If the server does answer, no such attempt is planned.
    if (result == GraphicLoadResult::NotFound && !definition.IsLocalAsset()
        && ResourceLoader::Instance().ServerIsAway())
        missing.emplace_back(&definition);
    if (result == GraphicLoadResult::DataError && !definition.IsLocalAsset())
        LoadDamagedLater(definition);
    definition.LoadFailed(result == GraphicLoadResult::DataError);
}

// Called when the server answers again.
void GraphicFactory::LoadMissing()
{
    // The list is emptied first, because a new attempt may fail and add its definition again.
    for (const auto& definition : std::exchange(missing, {}))
        LoadAgain(*definition);
}

// Waits until a definition has loaded or failed.
struct GraphicFactory::LoadWaiter : base::Object {
    base::Ref<GraphicDef> definition;
    base::Callback<void(GraphicDef*)> loaded;

    void Changed(GraphicDef& now)
    {
        const bool failed
            = now.LoadStatus == GraphicDef::LoadState::Failed || now.LoadStatus == GraphicDef::LoadState::DataError;
        // OnChange is raised for other changes too; the waiter stays until there is a result.
        if (!now.IsLoaded() && !failed)
            return;
        // The handler was added to the definition first asked for, while the argument may be the
        // one that replaced it.
        definition->OnChange.Remove(base::Bind<&LoadWaiter::Changed>(this));
        // The list of waiters owns this object, so erasing it there could destroy it before the
        // callback has run.
        const base::Ref<LoadWaiter> self = this;
        std::erase(Instance().waiters, this);
        loaded(failed ? nullptr : &now);
    }
};

void GraphicFactory::GetLoadedGraphicDef(std::int32_t id, base::Callback<void(GraphicDef*)> loaded)
{
    GraphicDef* definition = GetGraphicDefByID(id);
    // DataError is not answered here, so that a damaged graphic is loaded again on request.
    if (definition->IsLoaded() || definition->LoadStatus == GraphicDef::LoadState::Failed) {
        loaded(definition->IsLoaded() ? definition : nullptr);
        return;
    }
    // The waiter has to listen before loading starts: a graphic without a type fails inside
    // LoadGraphicDef and would be missed. If a load is already under way, the waiter gets that
    // result.
    if (loaded) {
        const auto waiter = base::New<LoadWaiter>();
        waiter->definition = definition;
        waiter->loaded = std::move(loaded);
        waiters.push_back(waiter);
        definition->OnChange.Add(base::Bind<&LoadWaiter::Changed>(waiter));
    }
    LoadGraphicDef(*definition);
}

void GraphicFactory::UpdateUnreferencedGraphics(float seconds)
{
    textureManager->RestUnseen();
    // Collected first, because unloading removes entries from the table that is being walked.
    std::vector<base::Weak<GraphicDef>> old;
    for (auto& [definition, time] : unreferenced) {
        time += seconds;
        if (time >= maxTimeUnReferenced)
            old.push_back(definition);
    }
    for (const base::Weak<GraphicDef>& definition : old) {
        // The entry goes even if the unloading is then refused. Such a graphic is timed again once
        // its count returns to 0 or it is requested by id.
        unreferenced.Remove(definition);
        if (definition)
            UnloadGraphicDef(*definition);
    }
}

void GraphicFactory::UnloadGraphicDef(GraphicDef& definition)
{
    unreferenced.Remove(&definition);
    // A texture may go if the manager permits it and no graphic on it is shown by a node. One that
    // is not there doesn't stand in the way.
    const auto mayGo = [this](std::int32_t id) {
        platform::Texture* texture = GetTextureByID(id);
        return !texture || (textureManager->TextureAllowedToBeUnloaded(texture) && !CheckTextureIsUsedStill(texture));
    };
    bool free = true;
    // All or nothing: if one of three textures is still in use, the graphic keeps all three.
    for (const std::int32_t id : definition.TextureIDs())
        free = free && mayGo(id);
    if (!free) {
        base::Log::Detail("graphics"_sym, Concat("Attempted Unload of ", definition.Name(), " textures were in use!"));
        return;
    }
    // Done while the definition still has its contents, because Unloaded clears what TextureIDs
    // reads. A definition already at None raises no further event.
    textureManager->UnloadGraphicTextures(definition);
    if (definition.LoadStatus != GraphicDef::LoadState::None)
        definition.Unloaded();
}

void GraphicFactory::AddToTextureLookup(platform::Texture* texture, GraphicDef& definition)
{
    // Weak, so that the table doesn't keep definitions alive. The same one may be entered
    // repeatedly, which the readers of the list tolerate.
    graphicsOnTextures[texture].emplace_back(&definition);
}

bool GraphicFactory::CheckTextureIsUsedStill(platform::Texture* texture) const
{
    const auto* on = graphicsOnTextures.Find(texture);
    return on && std::ranges::any_of(*on, [](const base::Weak<GraphicDef>& definition) {
        return definition.Get() && definition->DrawableRefCount() > 0;
    });
}

void GraphicFactory::RemoveTextureGraphicDefCheck(platform::Texture* texture)
{
    auto* on = graphicsOnTextures.Find(texture);
    if (!on)
        return;
    // Taken out of the table before any event is raised, since handlers may change the table. A
    // loaded definition listed twice is unloaded once, because its state is None the second time.
    const auto gone = std::move(*on);
    graphicsOnTextures.Remove(texture);
    for (const base::Weak<GraphicDef>& definition : gone)
        if (definition.Get() && definition->LoadStatus != GraphicDef::LoadState::None)
            definition->Unloaded();
}

void GraphicFactory::ProcessGraphicDefAnimationSets(GraphicDef& definition)
{
    // Works on the record alone, so the animations of an avatar are known before their file is
    // loaded.
    const auto* entries = definition.AvatarAnimationInfo.AsList();
    if (definition.Type != GraphicDef::ExportType::AnimationSet || !entries)
        return;
    for (const base::Json& entry : *entries) {
        const auto* animations = entry["animations"_sym].AsList();
        const auto name = entry["avatar"_sym].AsText();
        if (!animations || !name)
            continue;
        // Created if needed, since several graphics may add animations to one avatar, in any
        // order.
        AnimationAvatar& avatar = *GetAnimationAvatar(*name, true);
        for (const base::Json& animation : *animations)
            avatar.AddSequence(animation.To(std::string()), definition);
        avatar.AddProperties(entry["properties"_sym]);
    }
}

AnimationAvatar* GraphicFactory::GetAnimationAvatar(std::string_view name, bool createIfNotFound)
{
    // Null is returned only for an unknown name without createIfNotFound; otherwise the new avatar
    // is kept for later calls.
    if (auto* known = avatars.Find(name))
        return *known;
    if (!createIfNotFound)
        return nullptr;
    const auto made = base::New<AnimationAvatar>(std::string(name));
    avatars.Add(std::string(name), made);
    return made;
}

AnimationSequence* GraphicFactory::GetAnimationAvatarSequence(std::string_view avatar, std::string_view animation)
{
    AnimationAvatar* known = GetAnimationAvatar(avatar);
    return known ? known->GetSequence(animation) : nullptr;
}

}
