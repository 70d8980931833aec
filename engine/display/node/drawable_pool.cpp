/*
 * Lends out nodes for reuse, takes them back, destroys them and describes them for diagnosis.
 * There are two kinds of pool: one resets a returned node to a plain state, the others, one for
 * each graphic id, take it back with its graphic so that it needn't be loaded again. A node should
 * go back to the kind it came from, because only the first resets it. Destroy instead ends the
 * node together with its children.
 */
#include "base/text.h"
#include "engine/display/node/drawable.h"
#include "engine/display/sprite/inherited_property.h"
#include "engine/display/sprite/simple_sprite.h"
#include "engine/foundation/object_pool.h"

namespace engine
{

namespace
{

// Separate from other pools, whose nodes keep their contents.
using FreshNodes = SharedPool<Drawable, struct Fresh>;

// Pools of nodes that keep their graphic, by its id.
struct GraphicPools : base::Object, base::Singleton<GraphicPools> {
    base::Dictionary<std::int32_t, base::Ref<ObjectPool<Drawable>>> pools;
};

}

std::int32_t Drawable::CurrentResetNumber = 1;

base::Ref<Drawable> Drawable::GetPoolDrawable()
{
    return FreshNodes::Instance().GetNextObject();
}

void Drawable::ReturnPoolDrawable(Drawable* node)
{
    if (!node)
        return;
    // The parent may hold the last reference, which RemoveFromParent gives up.
    const base::Ref<Drawable> returned = node;
    // The whole branch is returned, each child as a node of its own, so callers must not go on
    // using the children either.
    for (Drawable* child : node->GetAllChildren())
        ReturnPoolDrawable(child);
    node->RemoveFromParent();
    node->ResetForReuse();
    FreshNodes::Instance().ReturnObject(node);
}

void Drawable::ResetForReuse()
{
    // Listeners go first, so that the changes below aren't reported to the previous user's code.
    OnPositionUpdated.Clear();
    OnGraphicChanged.Clear();
    OnGraphicFailed.Clear();
    OnGraphicLoaded.Clear();
    OnGraphicReady.Clear();
    OnAlphaChanged.Clear();
    OnXChanged.Clear();
    OnYChanged.Clear();
    OnScaleXChanged.Clear();
    OnScaleYChanged.Clear();
    OnFrameChanged.Clear();
    OnSequenceChanged.Clear();
    OnNewAnimationLoaded.Clear();
    AnimationCompleted = nullptr;

    ClearSprite();
    RestoreAllAvatarPieces();
    if (!Text().empty())
        SetText({}, Font());
    ClearMasked();
    ClearMask();
    RemoveAllLiveEffects();
    SetFramerate(30);
    ClearFrameEvents();
    SetSequence(0, 0, true);
    sequenceFrames = 1; // as in a new node, whose animation also ends without a graphic
    stop();
    timeToUse = 0;
    UseRealTime = false;
    AllowAnimations = true;
    SetVisible(true);
    SetTint(base::Color::White);
    SetFlattenedAlpha(false);
    SetBaseAlpha(1);
    SetAlphaMultiplier(1);
    inherited->Additive.Clear(); // follow the next parent
    inherited->Greyscale.Clear();
    inherited->Highlight.Clear();
    SetX(0);
    SetY(0);
    SetZ(0);
    SetAdditionalSort(0);
    SetScale(1);
    SetRotation(0);
    SetUseSkeletalScaleXFakeFlip(false);
    sprite->ResetNineSlice();
    sprite->ClearOverrideColors();
    SetMouseEnabled(true);
    SetMouseChildren(true);
    SetMouseWheel(false);
    SetAdditionalMouseRect({});
    SetAdditionalMousePoly({});
    AllowRollOverPassthrough = true;
    IsGamepadTraversible = false;
    SetName({});
    SetStopAtEnd(false);
    FormationData = nullptr;
}

base::Ref<Drawable> Drawable::GetPoolDrawableByGraphicID(std::int32_t graphicID, bool useLoadQueue)
{
    auto& pool = GraphicPools::Instance().pools[graphicID];
    // Looking up a new id has just created an empty entry, which is filled here.
    if (!pool)
        pool = base::New<ObjectPool<Drawable>>();
    const base::Ref<Drawable> node = pool->GetNextObject();
    // A node that was returned with its graphic is ready for use. Others load it without asking
    // for a particular size.
    if (!node->Graphic())
        node->LoadFromGraphicID(graphicID, -1, -1, useLoadQueue);
    return node;
}

void Drawable::ReturnPoolDrawableByGraphicID(Drawable* node, std::int32_t graphicID)
{
    if (!node)
        return;
    const base::Ref<Drawable> returned = node;
    node->RemoveFromParent();
    // An id of 0 selects the pool of the graphic that the node has now. Pass the original id if
    // the node may have been given another graphic since.
    auto& pool = GraphicPools::Instance().pools[graphicID == 0 ? node->GraphicID() : graphicID];
    if (!pool)
        pool = base::New<ObjectPool<Drawable>>();
    pool->ReturnObject(node);
}

void Drawable::Destroy()
{
    // The flag is set before anything else, so a second call made during the teardown ends here.
    if (std::exchange(destroyed, true))
        return;
    const base::Ref<Drawable> self = this;
    RemoveFromParent();
    DestroyChildren();
    // ClearSprite would otherwise still report the removal of the graphic to listeners.
    OnGraphicChanged.Clear();
    ClearSprite();
    RemoveAllLiveEffects();
    BeginNextLife(); // makes every Weak to it null
}

void Drawable::DestroyChildren()
{
    for (Drawable* child : GetAllChildren())
        child->Destroy();
}

std::string Drawable::Label() const
{
    if (!name.empty())
        return name;
    // The qualified call uses this class's own text even where a derived class overrides Text().
    if (const std::string& shown = Drawable::Text(); !shown.empty())
        return base::Concat("Text - ", base::FirstUnits(shown, 25));
    if (!graphicName.empty())
        return graphicName;
    const std::string className = ClassName();
    // "engine::Drawable" becomes "Drawable". Without a colon, rfind returns npos, and adding 1
    // wraps to 0, which keeps the whole name.
    return className.substr(className.rfind(':') + 1);
}

base::Dictionary<std::string, std::int32_t> Drawable::DrawableCountsByName()
{
    base::Dictionary<std::string, std::int32_t> counts;
    // CountIf serves only to visit the objects, and its result is ignored. Destroyed nodes that
    // still exist are left out of the table.
    CountIf([&](const Object& object) {
        const auto* node = dynamic_cast<const Drawable*>(&object);
        if (node && !node->IsDestroyed())
            ++counts[node->Label()];
        return node != nullptr;
    });
    return counts;
}

std::string Drawable::ConsoleWriteDrawableTree(std::int32_t generation, std::int32_t recursionLevel) const
{
    std::string lines;
    // A negative generation lists every node. Otherwise nodes with another reset number are left
    // out, but their children are still visited and keep their true depth in tabs.
    if (generation < 0 || generation == resetNumber)
        lines = base::Concat(std::string(std::size_t(recursionLevel), '\t'), Label(), " gen: ", resetNumber, "\n");
    for (const auto& child : children)
        lines += child->ConsoleWriteDrawableTree(generation, recursionLevel + 1);
    return lines;
}

}
