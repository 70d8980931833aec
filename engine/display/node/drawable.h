#pragma once

#include "base/callbacks.h"
#include "base/color.h"
#include "base/dictionary.h"
#include "base/event.h"
#include "base/matrix.h"
#include "base/rect.h"
#include "engine/display/effects/i_animation_actor.h"
#include "engine/display/forward.h"
#include "engine/display/node/child_list.h"

#include <typeinfo>

namespace platform
{
class SceneObject;
class Texture;
}

namespace engine
{

// Fonts to try in order. Accepts a list in the call or a stored one.
struct FontChoices : std::span<const std::string> {
    FontChoices(std::initializer_list<std::string> fonts) : span(fonts) { }
    template <class List>
    requires std::convertible_to<const List&, std::span<const std::string>>
    FontChoices(const List& fonts) : span(fonts)
    {
    }
};

// A node of the display tree. Everything that the game shows is a node; it is drawn while it is below the root.
//
// Parents own their children. To keep a node after removing it, hold a Ref. Positions are whole logical pixels with y
// down; later children are in front. Nodes pass their state to the scene once per drawn frame. Main thread only.
//
// The sources are split by subject: drawable.cpp (tree), _transform, _order, _animation, _text, _pointer, _effects,
// _appearance and _pool.
//
// A frame may have several passes; only the last one draws. Passes visit only animated nodes; the last one visits all
// visible nodes and updates the drawing order if needed.
class Drawable : public base::Object, public IAnimationActor
{
public:
    enum class SortMode : std::uint8_t { Index, Z };
    enum class PlayMode : std::uint8_t { Forwards, Backwards };
    enum class RectCoordsInput : std::uint8_t { Normal, InternalFlipped };
    enum class RectCoordsOutput : std::uint8_t { Normal, MouseCoords };
    enum class SetNamedSequenceResult : std::uint8_t { Success, Loading, Failed, NoSkelAnim };
    using NodeEvent = base::Event<void(Drawable&)>;
    using FrameCallback = base::Callback<void(Drawable&)>;

    Drawable();
    explicit Drawable(GraphicDef* graphic);
    explicit Drawable(std::int32_t graphicID);
    explicit Drawable(std::string_view graphicName);
    ~Drawable() override;
    base::Object& AsObject() override { return *this; }

    // --- Tree (drawable.cpp)

    virtual void addChild(Drawable* child);
    virtual void addChildAt(Drawable* child, std::int32_t index); // 0 is behind all others, -1 in front
    virtual void removeChild(Drawable* child);
    virtual void removeChildAt(std::int32_t index);
    bool RemoveFromParent();
    void RemoveAllChildren();
    Drawable* getChildAt(std::int32_t index) const;
    std::int32_t getChildIndex(const Drawable* child) const; // index in its current parent
    void setChildIndex(Drawable* child, std::int32_t index);
    bool contains(const Drawable* child) const;
    std::int32_t NumChildren() const { return children.Count(); }
    std::vector<Drawable*> GetAllChildren() const; // a copy, for loops that change the tree
    Drawable* Parent() const { return parent; }
    bool HasParent() const { return parent != nullptr; }
    void SetParent(Drawable* parent);

    static Drawable* Root();
    static void SetRoot(Drawable* root);
    bool AttachedToRoot() const { return attachedToRoot; }

    const std::string& Name() const;
    void SetName(std::string name);
    Drawable* childByName(std::string_view name) const;
    std::vector<Drawable*> childrenByName(std::string_view name) const;
    std::vector<Drawable*> childrenByPartialName(std::string_view part) const;

    SimpleSprite& Sprite() const;
    platform::SceneObject& SceneObj() const;
    virtual DrawableEventDispatcher& Events();
    static DrawableSettings& GlobalSettings(); // for all nodes that aren't below a settings root
    DrawableSettings& Settings() const;
    void CreateDrawableSettingsRoot();
    void UseDefaultSettings();

    // For the node's owner; the node itself doesn't use it.
    base::Weak<base::Object> FormationData;
    // Raised by owners that move the node in other ways, such as scroll panes.
    base::Event<void(const base::Rect*)> OnPositionUpdated;

    // --- Transform (drawable_transform.cpp)

    float X() const override { return x; }
    void SetX(float x) override; // truncated to a whole number
    float Y() const override { return y; }
    void SetY(float y) override;
    base::Vector2 Position() const { return {X(), Y()}; }
    void SetPosition(base::Vector2 position);
    void SetXYUnrounded(float x, float y); // for smooth movement
    void SetXYUnrounded(base::Vector2 position) { SetXYUnrounded(position.x, position.y); }
    float ScaleX() const override;
    void SetScaleX(float scale) override;
    float ScaleY() const override;
    void SetScaleY(float scale) override;
    float Scale() const { return scaleX; }
    void SetScale(float scale);
    float Rotation() const override;
    void SetRotation(float degrees) override;
    virtual float Width() const;
    virtual void SetWidth(float width); // scales the sprite
    virtual float Height() const;
    virtual void SetHeight(float height);
    float BaseWidth() const;
    float BaseHeight() const;
    float OriginalWidth() const; // unscaled size of its own graphic; 0 without one
    float OriginalHeight() const;
    base::Vector2 Size() const;
    base::Rect NineRect() const;
    void SetNineRect(const base::Rect& cuts);
    void ResetNineSliceSize(); // to the size of the graphic
    static const base::Rect DefaultNineRect;
    static const base::Rect CenterNineRect;
    static const base::Rect CenterBottomNineRect;

    // Bounds of the node and all visible descendants, in its own or its parent's coordinates.
    base::Rect GetBounds() const;
    base::Rect GetBoundsInParent() const;
    base::Rect GetScaledBounds() const;
    base::Vector2 LocalToGlobal(base::Vector2 point) const;
    base::Vector2 GlobalToLocal(base::Vector2 point) const;
    base::Rect LocalRectToGlobal(const base::Rect& rect, RectCoordsInput input = RectCoordsInput::Normal,
        RectCoordsOutput output = RectCoordsOutput::Normal) const;
    std::int32_t ScreenX() const;
    std::int32_t ScreenY() const;
    base::Rect ScreenBounds() const;

    base::Event<void(float)> OnXChanged;
    base::Event<void(float)> OnYChanged;
    base::Event<void(float)> OnScaleXChanged;
    base::Event<void(float)> OnScaleYChanged;

    // --- Draw order and update (drawable_order.cpp)

    SortMode ContainerSortMode() const;
    void SetContainerSortMode(SortMode mode);
    float Z() const;
    void SetZ(float z);
    float AdditionalSort() const;
    void SetAdditionalSort(float key);
    bool DelayedZUpdateContainer() const;
    void SetDelayedZUpdateContainer(bool delayed);
    void SortChildren(const std::function<int(const Drawable&, const Drawable&)>& compare);
    bool DepthSortChildren = true;
    bool AllowAnimations = true;

    // Runs a pass over the whole tree. DoQueuedFrameEvents delivers the animation events of the pass before.
    static void DoQueuedFrameEvents();
    static void DoDrawableUpdate(float timeElapsed, float realTimeElapsed, bool paused, bool isRenderFrame);
    static std::uint64_t FrameCounter(); // number of passes so far
    static bool InUpdateLoop();
    // Updates all positions in the scene, for pictures taken between frames.
    static void UpdateTransformsForCache();
    // Override this to draw children in another order. Gives all nodes below this one values from `start` downward,
    // smaller is nearer, and returns the next free value.
    virtual std::int32_t AssignChildOrder(std::int32_t start);
    std::int32_t AssignOrder(std::int32_t start);
    static void OrderChanged();
    void MatchToSprite(bool inSkelAnim = false); // applies changes to the sprite
    void ManualAnimationUpdate();

    // --- Graphic (drawable_graphic.cpp)

    void SetGraphicDef(
        GraphicDef* graphic, std::int32_t width = -1, std::int32_t height = -1, bool useLoadQueue = false);
    void LoadFromGraphicName(
        std::string_view name, std::int32_t width = -1, std::int32_t height = -1, bool useLoadQueue = false);
    void LoadFromGraphicID(
        std::int32_t id, std::int32_t width = -1, std::int32_t height = -1, bool useLoadQueue = false);
    void ClearSprite();
    GraphicDef* Graphic() const { return graphic; }
    const std::string& GraphicName() const;
    std::int32_t GraphicID() const;
    bool Loaded() const;
    NodeEvent OnGraphicChanged;
    NodeEvent OnGraphicFailed;
    NodeEvent OnGraphicLoaded;
    NodeEvent OnGraphicReady;

    // --- Sequences and frames (drawable_animation.cpp)

    void SetSequence(std::int32_t sequence, std::int32_t frame = 0, bool force = false);
    SetNamedSequenceResult SetSequence(std::string_view name, std::int32_t frame = 0, bool force = false);
    // Values set while the graphic is loading are applied when it has loaded.
    void SetFrame(std::int32_t frame);
    void gotoAndPlay(std::int32_t frame, PlayMode mode = PlayMode::Forwards);
    void gotoAndStop(std::int32_t frame);
    void play(PlayMode mode = PlayMode::Forwards);
    void stop();
    bool isPlaying() const { return playing; }
    void SetFrameByPercentOfSequence(float percent, std::optional<std::int32_t> length = {});
    void gotoAndPlayByPercentOfSequence(
        float percent, PlayMode mode = PlayMode::Forwards, std::optional<std::int32_t> length = {});
    void gotoAndStopByPercentOfSequence(float percent, std::optional<std::int32_t> length = {});
    std::int32_t CurrentFrame() const { return frame; }
    std::int32_t TotalFrames() const { return sequenceFrames; }
    std::int32_t GetSequence() const { return sequence; }
    const std::string& GetSequenceName() const;
    std::int32_t NumSequences() const;
    std::int32_t GetSequenceLength(std::int32_t sequence) const;
    std::int32_t GetSequenceLength(std::string_view name) const;
    // Whether the graphic has one picture in each of several sequences, rather than all in one.
    bool LooksLikeSequenceFrames() const;
    bool LooksLikeSingleSequence() const;
    float Framerate() const;
    void SetFramerate(float framesPerSecond);
    bool StopAtEnd() const;
    void SetStopAtEnd(bool stop);
    bool UseRealTime = false;
    // The callback runs at the start of the pass after the frame was reached. With `add` it joins existing callbacks. A
    // frame with callbacks interrupts the animation for the rest of the pass, which keeps the remaining time: an
    // animation with k events takes at least k passes. This remains after removing the last callback, until the events
    // are cleared.
    void SetFrameEvent(std::int32_t sequence, std::int32_t frame, FrameCallback callback, bool add = false);
    void RemoveFrameEvent(std::int32_t sequence, std::int32_t frame, const FrameCallback& callback);
    void ClearFrameEvents();
    void ClearFrameEvents(std::int32_t sequence);
    void PauseAnimation();
    void ResumeAnimation();
    bool IsAnimPaused() const;
    base::Event<void(std::int32_t)> OnFrameChanged;
    base::Event<void(std::int32_t)> OnSequenceChanged;
    base::Event<void(const std::string&, bool)> OnNewAnimationLoaded;
    base::Callbacks<void(Drawable&)> AnimationCompleted; // only with SetStopAtEnd

    // --- Characters (drawable_graphic.cpp)

    bool HasSkelAnim() const;
    SkeletalAnimationControllerBase* GetSkelAnim() const;
    bool UseSkeletalScaleXFakeFlip() const;
    void SetUseSkeletalScaleXFakeFlip(bool flip);
    void LoadSkeletalAnimation(SkeletalAnimationClipData& clip, std::int32_t sequence);
    // Replaces pieces of a character by those of another graphic, once they are loaded.
    void ReplaceAvatarPieces(GraphicDef* pieces);
    void ReplaceAvatarPieces(const PieceTable& pieces, bool clearReplacementsFirst = false);
    void ReplaceAvatarPiece(std::string_view piece, PieceBitmapInfo* bitmap);
    void RestoreAvatarPiecesFrom(GraphicDef* pieces);
    void RestoreAvatarPiecesFrom(std::span<const std::string> pieces);
    void RestoreAllAvatarPieces();

    // --- Text (drawable_text.cpp)

    // Returns false if the text is known to be unchanged.
    virtual bool SetText(std::string_view text, std::string_view font, std::string_view align = "left",
        float spacing = 1, bool forceUpdate = false);
    // Uses the first font with which the text fits the box. Smaller line spacings are tried before the next font.
    virtual void SetText(std::string_view text, std::optional<float> width, std::optional<float> height,
        FontChoices fonts, std::string_view align = "left", float spacing = 1, bool allowWordSplits = true);
    virtual const std::string& Text() const;
    virtual const std::string& Font() const;
    virtual const std::string& Alignment() const;
    virtual float LineSpacing() const;
    virtual void RecenterText();
    // Shows "{marked}#hex" in its own colour, and "{marked}" in the given one.
    void SetTextWithHighlightFormating(std::string_view text, const base::Color& highlight, std::string_view font,
        std::string_view align = "left", float spacing = 1);
    void SetTextWithHighlightFormating(std::string_view text, std::span<const base::Color> highlights,
        std::string_view font, std::string_view align = "left", float spacing = 1);
    static std::string WithColor(std::string_view code, std::string_view text);
    static std::string WithColor(const base::Color& color, std::string_view text);
    // Use this for all texts typed by players: braces and tags in them are shown as text. The result may be part of a
    // marked text.
    static std::string WithoutMarkup(std::string_view typed);
    void ScaleTextToFit(
        std::optional<float> width, std::optional<float> height, FontChoices fonts, bool allowWordSplits = true);
    void FitTextOnLines(std::int32_t maxLines, FontChoices fonts);
    void IncreaseTextAreaWidthToFitTextOnLines(std::int32_t maxLines, float widthIncrement);
    virtual float TextAreaWidth() const;
    virtual void SetTextAreaWidth(float width);
    virtual float TextAreaHeight() const;
    virtual void SetTextAreaHeight(float height);
    virtual float TextWidth() const;
    virtual float TextHeight() const;
    virtual float TextLineHeight() const;
    virtual std::int32_t NumTextLines() const;
    bool IsTextOverflowing() const;
    TMPText& tmpText(); // created on first use
    bool HasText() const { return text != nullptr; }
    bool IsCheckedText = false; // replaces characters that the font lacks by "?"
    bool LastSetTextHadToSplitWord = false;

    // --- Pointer (drawable_pointer.cpp)

    bool MouseEnabled() const;
    void SetMouseEnabled(bool enabled);
    bool MouseChildren() const;
    void SetMouseChildren(bool enabled);
    bool MouseWheel() const;
    void SetMouseWheel(bool enabled);
    const std::optional<base::Rect>& AdditionalMouseRect() const;
    void SetAdditionalMouseRect(std::optional<base::Rect> rect);
    std::span<const base::Vector2> AdditionalMousePoly() const;
    void SetAdditionalMousePoly(std::vector<base::Vector2> corners);
    Drawable* GetTopDrawableUnderCoord(std::int32_t x, std::int32_t y, bool inSkelAnim = false);
    Drawable* GetTopScrollWheelDrawableUnderCoord(std::int32_t x, std::int32_t y);
    void SetHasMouseRollListeners(bool has);
    bool AllowRollOverPassthrough = true;
    bool IsGamepadTraversible = false;

    // --- Appearance (drawable_appearance.cpp)

    bool Visible() const;
    void SetVisible(bool visible);
    float Alpha() const;
    void SetAlpha(float alpha);
    float BaseAlpha() const;
    void SetBaseAlpha(float alpha);
    float AlphaMultiplier() const;
    void SetAlphaMultiplier(float factor);
    bool FlattenedAlpha() const; // the node and its children fade as a single picture
    void SetFlattenedAlpha(bool flattened);
    const base::Color& Tint() const;
    virtual void SetTint(const base::Color& tint);
    void SetTint(std::integral auto r, std::integral auto g, std::integral auto b) // 0 … 255
    {
        SetTint(base::Color32{std::uint8_t(r), std::uint8_t(g), std::uint8_t(b)}.ToColor());
    }
    bool Additive() const;
    void SetAdditive(bool additive);
    bool Greyscale() const;
    void SetGreyscale(bool greyscale);
    bool Highlight() const;
    void SetHighlight(bool highlight);
    std::int32_t Layer() const;
    void SetLayer(std::int32_t layer);
    void SetMask(std::int32_t layer);
    void ClearMask();
    void SetMasked(std::int32_t layer, MaskLevel level, MaskType type);
    void SetMaskedBy(Drawable* mask, MaskType type = MaskType::Mask);
    void ClearMasked();
    bool IsMask() const;
    bool IsMasked() const;
    base::Event<void(float)> OnAlphaChanged;
    InheritedProperties& Inherited() { return *inherited; }

    // --- Effects, baking, meshes of one's own (drawable_effects.cpp)

    // Has no effect on nodes with a text of their own; use tmpText() for their look.
    void AddLiveEffect(LiveEffect* effect);
    void AddLiveEffect(LiveEffect* effect, std::int32_t index);
    void RemoveLiveEffect(LiveEffect* effect);
    void RemoveAllLiveEffects();
    template <class Effect>
    void RemoveAllEffectsOfType() // exact type, not derived ones
    {
        RemoveAllEffectsOfType(typeid(Effect));
    }
    void RemoveAllEffectsOfType(const std::type_info& type);
    std::vector<LiveEffect*> AllLiveEffects() const;
    std::int32_t NumLiveEffects() const;
    // Replaces the node and its children by a picture of their current state. With `permanent` the children are
    // removed.
    void BakeLiveEffects(bool permanent = false, std::optional<bool> clipToScreen = {});
    BakeInfo GetBakedTexture(std::optional<bool> clipToScreen = {});
    void RemoveBakedFrame();
    bool HasTempFrame() const;
    void SetTexture(platform::Texture* texture, std::int32_t width, std::int32_t height);
    // For parts of the interface that rarely change: they are baked while nothing in them moves.
    void AddUIBakeHandler();
    void AllowUIBake(bool allow);
    void IncrementUnbakeableComponents() { ChangeUnbakeableComponents(1); }
    void DecrementUnbakeableComponents() { ChangeUnbakeableComponents(-1); }

    void StartCustomMesh(std::int32_t vertices, std::int32_t triangles);
    bool Vertex(base::Vector2 position, base::Vector2 uv = {}, const base::Color& color = base::Color::White); // y up
    bool Triangle(std::int32_t first, std::int32_t second, std::int32_t third);
    bool DoneCustomMesh();

    // --- Pools and the end (drawable_pool.cpp)

    static base::Ref<Drawable> GetPoolDrawable();
    static void ReturnPoolDrawable(Drawable* node);
    static base::Ref<Drawable> GetPoolDrawableByGraphicID(std::int32_t graphicID, bool useLoadQueue = false);
    static void ReturnPoolDrawableByGraphicID(Drawable* node, std::int32_t graphicID = 0); // 0 uses its own graphic
    void Destroy(); // destroys the whole subtree; remove it from its parent first
    void DestroyChildren();
    bool IsDestroyed() const { return destroyed; }

    // New nodes get this generation number, so that listings can show nodes that were never removed.
    static std::int32_t CurrentResetNumber;
    std::int32_t ResetNumber() const { return resetNumber; }
    // Name for debugging: the given one, otherwise its text, graphic or class.
    std::string Label() const;
    // A line for each node of this subtree and generation; -1 lists all.
    std::string ConsoleWriteDrawableTree(std::int32_t generation = -1, std::int32_t recursionLevel = 0) const;
    static base::Dictionary<std::string, std::int32_t> DrawableCountsByName(); // number of living nodes by label

protected:
    // Applies the text that was set last.
    virtual bool ShowText(const HighlightedText& marked, bool forceUpdate);

private:
    friend class ChildList;
    friend class DisplayTree;
    friend class LiveEffectSet;
    friend class SkeletalAnimationController;

    // Rarely used data is stored separately.
    struct TextRequest;
    struct FrameCallbacks;
    struct FrameEvent {
        std::int32_t sequence;
        std::int32_t frame;
        base::Ref<FrameCallbacks> callbacks;
    };
    struct AvatarRequest;
    struct CustomMeshBuild;
    struct Pass {
        float time;
        float realTime;
        bool draws;
        bool animates;
        std::uint64_t number = NextPassNumber();
    };
    static std::uint64_t NextPassNumber();

    void ResetForReuse();

    // Tree
    void Insert(Drawable* child, std::int32_t index);
    std::int32_t PlaceByZ(const Drawable& child) const;
    void UpdateChildRelationship(Drawable& child);
    void ClearChildRelationship(Drawable& child);
    void SetAttachedToRoot(bool attached);
    void UpdateSceneObjectActive(bool force = false);
    void TemporaryFrameChanged(bool hasTempFrame);
    void UpdateTreeSettingsObject(DrawableSettings* to);

    // Transform
    void MatchPosition(bool inSkelAnim = false);
    void MatchPositionWithParent();
    void SetFlipX();
    bool UsingSkeletalXFlip() const;
    base::Rect GetInternalBounds(bool withThisTransform, bool inSkelAnim);
    base::Rect ChildBoundsRect(const base::Matrix& transform, bool inSkelAnim);
    base::Rect LocalRectToGlobalInternal(const base::Rect& rect, RectCoordsInput input, RectCoordsOutput output) const;
    base::Vector2 ToGlobal(base::Vector2 point) const;

    // Order and update
    void ApplyDelayedZ();
    void ChildZChanged(Drawable& child);
    void Update(const Pass& pass); // one that is drawn
    void Animate(const Pass& pass);
    bool BeginUpdate(const Pass& pass);
    void SetLively();
    void CountLively(std::int32_t change);

    // Animation
    void ChangeGraphic(GraphicDef* graphic, std::int32_t width, std::int32_t height);
    void GraphicDefChanged(GraphicDef& changed);
    void ShowGraphic();
    void GraphicHasFailed(GraphicDef& failed);
    bool ShowsInside(const GraphicDef* scene) const;
    void ReleaseGraphic();
    void LeaveLoadQueue();
    void EnsureSkeletalAnimationController(bool simple);
    std::span<const base::Ref<Drawable>> Pieces() const; // pieces of a character; they aren't children
    void UpdateAnimation(const Pass& pass);
    std::int32_t FramesToNextEvent() const;
    void MatchFrame();
    static base::Ref<FrameCallbacks> Without(const FrameCallback& callback, FrameCallbacks* from);
    FrameEvent* FindFrameEvent(std::int32_t inSequence, std::int32_t atFrame);
    void SetPlaying(bool to);
    bool AnimationWaits() const; // whether it waits for its graphic
    void MakeRoomForFrameEvents();
    bool GraphicIsComing() const { return usingLoadQueue || (graphic && !Loaded()); }
    void MoveToFrame(std::int32_t to);
    void StoreFrame(std::int32_t to);
    void StoreSequence(std::int32_t to);
    void StartFrame(std::int32_t frame, std::int32_t length);
    void AvatarAnimationLoaded(SkeletalAnimationSequenceData* sequence, AvatarRequest& request);
    void AvatarReplacementPiecesLoaded(GraphicDef& pieces);

    // Text
    TextRequest& Request();

    // Pointer
    template <class Hits>
    Drawable* FindUnderCoord(base::Vector2 point, bool inSkelAnim, const Hits& hits);
    bool IsHit(base::Vector2 point, bool inSkelAnim);
    void SetAllChildRollListeners(Drawable& node, bool add);
    void RollOver(Drawable& node);
    void RollOut(Drawable& node);

    // Appearance and effects
    void ApplyAlpha();
    void FadeAsOne(float to, std::int32_t effectIndex);
    void FadeAsOneAgain();
    void MatchColor();
    void MatchMask();
    LiveEffectSet* EnsureLiveEffects();
    void ChangeUnbakeableComponents(std::int32_t change);

    // What each pass needs stands together.
    bool lively = false; // needs every pass
    bool playing = false;
    bool animPaused = false;
    bool stopAtEnd = false;
    bool usingLoadQueue = false;
    bool dirtyFrame = true;
    PlayMode playMode = PlayMode::Forwards;
    std::int32_t livelyInTree = 0; // number of lively nodes, including itself
    std::uint64_t lastPass = 0; // last pass that visited it
    ChildList children;
    float framerate = 30;
    float frameTime = 1.f / 30;
    float timeToUse = 0;
    std::int32_t frame = 1;
    std::int32_t sequence = 0;
    std::int32_t sequenceFrames = 1;
    std::vector<FrameEvent> frameEvents;
    base::Ref<GraphicDef> graphic;
    base::Ref<SkeletalAnimationControllerBase> skelAnim; // the active one: skelNormal or skelSimple
    std::optional<std::int32_t> frameToCome; // frame to show once the graphic is loaded

    base::Ref<SimpleSprite> sprite;
    base::Ref<InheritedProperties> inherited;
    Drawable* parent = nullptr;
    std::int32_t placeInParent = 0; // maintained by the parent's ChildList
    std::string name;
    base::Ref<DrawableSettings> settings;
    base::Ref<DrawableEventDispatcher> events;
    std::int32_t resetNumber = CurrentResetNumber;
    bool attachedToRoot = false;
    bool objectActive = true;
    bool destroyed = false;

    float x = 0;
    float y = 0;
    float scaleX = 1;
    float scaleY = 1;
    float rotation = 0; // in degrees
    bool dirtyTransform = true;
    bool useSkeletalScaleXFakeFlip = false;

    SortMode containerSortMode = SortMode::Index;
    bool delayedZUpdateContainer = false;
    float z = 0;
    float additionalSort;
    float pendingZ = 0; // waits to be sorted in a container that sorts once per frame
    float pendingAdditionalSort = 0;

    std::string graphicName;
    std::int32_t graphicID = 0;
    std::int32_t requestedWidth = -1;
    std::int32_t requestedHeight = -1;
    bool graphicWasLoaded = false;
    std::int32_t lastAttemptedSequence = 0;
    std::string sequenceName;
    std::string lastAttemptedSequenceName;
    base::Ref<SkeletalAnimationControllerBase> skelNormal;
    base::Ref<SkeletalAnimationControllerBase> skelSimple;
    base::Ref<AnimationAvatar> animationAvatar;
    base::Ref<AvatarRequest> avatarRequest;
    std::vector<base::Ref<GraphicDef>> loadingPieces;
    std::vector<base::Weak<Drawable>> sceneParts; // children created by its scene

    base::Ref<TextRequest> request;
    base::Ref<TMPText> text;

    bool visible = true;
    bool flattenedAlpha = false;
    float baseAlpha = 1;
    float alphaMultiplier = 1;
    base::Ref<BasicTintEffect> flattenedAlphaEffect;
    base::Ref<LiveEffectSet> liveEffects;
    base::Ref<BakeHandler> bakeHandler;
    base::Ref<CustomMeshBuild> customMesh;

    bool mouseEnabled = true;
    bool mouseChildren = true;
    bool mouseWheel = false;
    bool hasMouseRollListeners = false;
    bool rolledOver = false;
    std::optional<base::Rect> additionalMouseRect;
    std::vector<base::Vector2> additionalMousePoly;
    base::Weak<Drawable> rolledDrawable;
};

}
