#pragma once

#include "base/dictionary.h"
#include "engine/data/data_def.h"
#include "engine/display/assets/piece_bitmap_info.h"
#include "engine/display/assets/scene_element_data.h"
#include "engine/display/assets/skeletal_animation_clip_data.h"
#include "engine/display/sprite_sequence_def.h"
#include "engine/foundation/action_list.h"

namespace engine
{

// The display size for which a variant of a graphic was made.
struct SizingInfo {
    bool PriorityOverride = false; // always preferred
    bool Default = true;
    std::int32_t Width = -1;
    std::int32_t Height = -1;

    bool SizeEquals(const SizingInfo& other) const
    {
        return Default ? other.Default : !other.Default && Width == other.Width && Height == other.Height;
    }
    std::string ToString() const; // "128x64:no", "-1x-1:Default"
};

// A graphic: where its file is and, once loaded, its contents. Owned by the graphic factory. Display nodes register
// their use; unused graphics are unloaded after a while.
class GraphicDef : public DataDef
{
public:
    enum class ExportType : std::uint8_t {
        None,
        SpriteSheet,
        CachedClip,
        SkelAnim,
        AnimationSet,
        AnimationPieces,
        Scene
    };
    enum class LoadState : std::uint8_t { None, Loaded, Failed, DataError };

    void ReadData(const base::Json& record) override;
    void TakeRecord(const GraphicDef& other); // copies everything except name and id

    // OnChange is raised for every change, after the more specific events.
    ActionList<GraphicDef&> OnChange;
    base::Event<void(GraphicDef&)> OnLoaded;
    base::Event<void(GraphicDef&)> OnUnloaded;

    const std::string& Name() const { return name; }
    void SetName(std::string to) { name = std::move(to); }
    std::string Folder; // ends with a slash
    ExportType Type = ExportType::None;
    std::int32_t Version = 1;
    std::int32_t AssetID = 0; // id of the definition whose file contains this one
    bool LoadFromLocalResource = false;
    bool Compress = true;
    bool AllowUnload = true;
    std::string AvatarName;
    base::Json AvatarAnimationInfo; // the record's "avatars"
    std::vector<std::string> Uses;
    SizingInfo Size;
    LoadState LoadStatus = LoadState::None;

    std::vector<base::Ref<SpriteSequenceDef>> Sequences;
    base::Dictionary<std::string, base::Ref<SpriteSequenceDef>> KeySequences;
    base::Ref<SkeletalAnimationClipData> SkelAnim;
    PieceTable AnimationSetPieces;
    std::vector<SceneElementData> SceneElements;
    base::Json AdditionalData;

    bool IsLoaded() const { return LoadStatus == LoadState::Loaded; }
    void SetLoaded();
    void Unloaded();
    void LoadFailed(bool dataError);
    void Changed() { OnChange(*this); }
    void ReplacedBy(GraphicDef& definition); // for placeholders: informs users of this one
    // Loaded events between Block and Unblock are delayed until Unblock.
    static void BlockLoadedCallbacks();
    static void UnblockLoadedCallbacks();

    std::int32_t DrawableRefCount() const { return drawableRefCount; }
    void SetDrawableRefCount(std::int32_t count);

    GraphicDef& RootGraphicDef();
    bool IsLocalAsset() { return RootGraphicDef().LoadFromLocalResource; }
    std::int32_t AssetVersion() { return RootGraphicDef().Version; }
    ExportType AssetType() { return RootGraphicDef().Type; }
    std::string AssetURL();
    std::int32_t NumSequences() const;
    base::Set<std::int32_t> TextureIDs() const; // of all its frames
    bool IsFont() const;
    PieceBitmapInfo* GetAsAvatarPiece();

private:
    std::string name;
    std::int32_t drawableRefCount = 0;
    base::Ref<PieceBitmapInfo> asAvatarPiece;
};

}
