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

// The size that a variant of a graphic is made for.
struct SizingInfo {
    bool PriorityOverride = false; // wins for every wanted size
    bool Default = true;
    std::int32_t Width = -1;
    std::int32_t Height = -1;

    bool SizeEquals(const SizingInfo& other) const
    {
        return Default ? other.Default : !other.Default && Width == other.Width && Height == other.Height;
    }
    std::string ToString() const; // "128x64:no", "-1x-1:Default"
};

// A picture or animation that the client can show: where it comes from and, once loaded, what it holds. The graphic
// factory owns them; display nodes count themselves, and what no node shows is unloaded after a while.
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
    void TakeRecord(const GraphicDef& other); // all that a record says but its name and id

    // OnChange hears of every change of state or content, after the one of the others that fits.
    ActionList<GraphicDef&> OnChange;
    base::Event<void(GraphicDef&)> OnLoaded;
    base::Event<void(GraphicDef&)> OnUnloaded;

    const std::string& Name() const { return name; }
    void SetName(std::string to) { name = std::move(to); }
    std::string Folder; // with its slash
    ExportType Type = ExportType::None;
    std::int32_t Version = 1;
    std::int32_t AssetID = 0; // the definition whose file holds this one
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
    void ReplacedBy(GraphicDef& definition); // this one only stood for it: whoever holds this one is told
    // Between the two, whoever becomes loaded is told at the end.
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
    base::Set<std::int32_t> TextureIDs() const; // of all that it shows
    bool IsFont() const;
    PieceBitmapInfo* GetAsAvatarPiece();

private:
    std::string name;
    std::int32_t drawableRefCount = 0;
    base::Ref<PieceBitmapInfo> asAvatarPiece;
};

}
