/*
 * Keeps children in their drawing order, numbers the tree for drawing and runs the update passes.
 * A changed sort key moves a child within its container at once, or at the end of the container's
 * update if that is delayed. Changes of order only mark the tree as stale; the next drawn pass
 * then renumbers it in one walk. DoDrawableUpdate serves the load queue, updates or merely
 * animates the tree, renumbers it and finally updates the effects collected on the way. Counts of
 * playing nodes, kept up through all parents, let a pass skip branches where nothing plays.
 */
#include "base/scoped.h"
#include "engine/core/enter_frame_manager.h"
#include "engine/display/assets/skeletal_animation_controller_base.h"
#include "engine/display/effects/live_effect_handler.h"
#include "engine/display/effects/live_effect_set.h"
#include "engine/display/node/display_tree.h"
#include "engine/display/sprite/simple_sprite.h"
#include "engine/foundation/instrumentation_handler.h"

namespace engine
{

namespace
{

// Whether a is behind b.
bool IsBehind(float zA, float sortA, float zB, float sortB)
{
    // A larger z is nearer, and the second key decides only if z is equal: (1, 5) is behind (2,
    // 0), and (1, 0) is behind (1, 5). Of two equal nodes neither is behind the other.
    return zA != zB ? zA < zB : sortA < sortB;
}

}

Drawable::SortMode Drawable::ContainerSortMode() const
{
    return containerSortMode;
}

void Drawable::SetContainerSortMode(SortMode mode)
{
    if (std::exchange(containerSortMode, mode) == mode)
        return;
    delayedZUpdateContainer = false;
    // Equal children keep their present order. Changing to another mode leaves all where they are.
    if (mode == SortMode::Z)
        std::stable_sort(children.begin(), children.end(),
            [](const auto& a, const auto& b) { return IsBehind(a->z, a->additionalSort, b->z, b->additionalSort); });
    children.Renumber();
    OrderChanged();
}

float Drawable::Z() const
{
    return z;
}

void Drawable::SetZ(float to)
{
    // In a delayed container the value is only noted, and Z() returns the old one until
    // ApplyDelayedZ.
    if (parent && parent->delayedZUpdateContainer) {
        pendingZ = to;
    } else if (std::exchange(z, to) != to && parent) {
        parent->ChildZChanged(*this);
    }
}

float Drawable::AdditionalSort() const
{
    return additionalSort;
}

void Drawable::SetAdditionalSort(float key)
{
    if (parent && parent->delayedZUpdateContainer) {
        pendingAdditionalSort = key;
    } else if (std::exchange(additionalSort, key) != key && parent) {
        parent->ChildZChanged(*this);
    }
}

// The index behind all nearer children, in front of equal ones.
std::int32_t Drawable::PlaceByZ(const Drawable& child) const
{
    // The children must be sorted for this search, so ChildZChanged takes the child out first.
    // With z values 1, 2, 2, 5, a child with z 2 gets index 3.
    const auto place = std::upper_bound(children.begin(), children.end(), &child,
        [](const Drawable* a, const auto& b) { return IsBehind(a->z, a->additionalSort, b->z, b->additionalSort); });
    return std::int32_t(place - children.begin());
}

void Drawable::ChildZChanged(Drawable& child)
{
    if (containerSortMode != SortMode::Z)
        return;
    const auto isBehind
        = [](const Drawable& a, const Drawable& b) { return IsBehind(a.z, a.additionalSort, b.z, b.additionalSort); };
    const std::int32_t place = children.IndexOf(child);
    // The child stays if it isn't behind its predecessor and is truly behind its successor. An
    // equal successor makes it move, as PlaceByZ puts it in front of equals: in 1, 2, 3 the first
    // child, set to 2, goes to index 1.
    if ((place == 0 || !isBehind(child, *children[place - 1]))
        && (place + 1 == NumChildren() || isBehind(child, *children[place + 1])))
        return; // nearly always: what walks passes few others
    // The list may hold the last reference to the child, which has to outlive the moment between
    // Erase and Insert.
    const base::Ref<Drawable> moving = &child;
    children.Erase(place);
    children.Insert(PlaceByZ(child), &child);
    OrderChanged();
}

bool Drawable::DelayedZUpdateContainer() const
{
    return delayedZUpdateContainer;
}

void Drawable::SetDelayedZUpdateContainer(bool delayed)
{
    if (containerSortMode != SortMode::Z || delayed == delayedZUpdateContainer)
        return;
    // Values noted so far would be lost if the mode ended without applying them.
    if (!delayed)
        ApplyDelayedZ();
    delayedZUpdateContainer = delayed;
    // The noted values start out as the current ones, so ApplyDelayedZ leaves the keys of a child
    // that nobody sets as they are.
    for (const auto& child : children) {
        child->pendingZ = child->z;
        child->pendingAdditionalSort = child->additionalSort;
    }
}

// Sorts once per frame if many children move in every pass. They are nearly sorted, so each moves only a few places.
void Drawable::ApplyDelayedZ()
{
    bool moved = false;
    // An insertion sort: everything in front of i has its new values and is in order already. If
    // the new z values are 1, 4, 2, the last child passes only the 4, `to` becomes 1, and the
    // rotation yields 1, 2, 4.
    for (std::int32_t i = 0; i < NumChildren(); ++i) {
        Drawable& child = *children[i];
        child.z = child.pendingZ;
        child.additionalSort = child.pendingAdditionalSort;
        std::int32_t to = i;
        while (to > 0 && IsBehind(child.z, child.additionalSort, children[to - 1]->z, children[to - 1]->additionalSort))
            --to;
        if (to == i)
            continue;
        std::rotate(children.begin() + to, children.begin() + i, children.begin() + i + 1);
        moved = true;
    }
    if (!moved)
        return;
    children.Renumber();
    OrderChanged();
}

void Drawable::SortChildren(const std::function<int(const Drawable&, const Drawable&)>& compare)
{
    // An order chosen by the caller would break the sorting on which PlaceByZ relies in a Z
    // container.
    if (containerSortMode != SortMode::Index)
        return;
    std::stable_sort(
        children.begin(), children.end(), [&](const auto& a, const auto& b) { return compare(*a, *b) < 0; });
    children.Renumber();
    OrderChanged();
}

void Drawable::OrderChanged()
{
    if (DisplayTree* tree = DisplayTree::Existing())
        tree->orderStale = true;
}

std::int32_t Drawable::AssignOrder(std::int32_t start)
{
    // Values fall along the walk, and the first free one is returned. With start 100 and a figure
    // that takes 3 values, the node gets 100 and its children begin at 96. Keys below 0 are set as
    // 0.
    SceneObj().SetSortKey(std::max(start, 0));
    std::int32_t next = start - 1;
    if (HasSkelAnim())
        next -= skelAnim->AssignGlobalOrderValues(next);
    return AssignChildOrder(next);
}

// Children that don't need an order may share a value, so that they can be drawn together.
std::int32_t Drawable::AssignChildOrder(std::int32_t start)
{
    std::int32_t next = start;
    for (const auto& child : children) {
        if (!child->objectActive)
            continue; // a hidden child gets its order when it is shown again
        const std::int32_t end = child->AssignOrder(next);
        // Without depth sorting, `next` falls only to start minus the largest number of values
        // that one child has used. From 100, a child that uses 3 leaves 97; the next uses 1 and
        // leaves it at 97, so a third child begins at 97 too. One that uses 5 lowers it to 95.
        next = DepthSortChildren ? end : std::min(next, start - (next - end));
    }
    return next;
}

// --- Passes

void DisplayTree::UpdateDrawnEffects(float timeElapsed)
{
    // Taken out of the tree first, so that sets added during the updates wait for the next call.
    // The references keep each set alive even if its node drops it meanwhile.
    const std::vector<base::Ref<LiveEffectSet>> drawn = std::exchange(drawnEffects, {});
    for (const base::Ref<LiveEffectSet>& effects : drawn)
        effects->Place();
    for (const base::Ref<LiveEffectSet>& effects : drawn)
        effects->Update(timeElapsed);
}

std::uint64_t Drawable::FrameCounter()
{
    return DisplayTree::Instance().frameCounter;
}

bool Drawable::InUpdateLoop()
{
    return DisplayTree::Instance().updating;
}

void Drawable::SetLively()
{
    const bool now = playing || (skelAnim && skelAnim->UsingAnimation());
    // Only a change is counted, or the totals of the parents would drift.
    if (std::exchange(lively, now) != now)
        CountLively(now ? 1 : -1);
}

void Drawable::CountLively(std::int32_t change)
{
    // livelyInTree includes the node itself, so the change goes to this node and to all its
    // ancestors.
    if (change != 0)
        for (Drawable* node = this; node; node = node->parent)
            node->livelyInTree += change;
}

void Drawable::DoQueuedFrameEvents()
{
    // Removes delivered events from the queue, also after an exception.
    struct Told {
        std::vector<DisplayTree::FrameEvent>& queue;
        std::size_t count = 0;
        ~Told() { queue.erase(queue.begin(), queue.begin() + std::ptrdiff_t(count)); }
    } told{DisplayTree::Instance().queuedFrameEvents};
    // The size is read again each time, so events queued by a callback are delivered in this same
    // call. That may also move the queue's storage, which is why the event is taken out before it
    // is used.
    while (told.count < told.queue.size()) {
        const DisplayTree::FrameEvent event = std::move(told.queue[told.count++]);
        Drawable& node = *event.node;
        EnterFrameManager::Instance().Guarded([&] {
            if (event.callbacks)
                event.callbacks->Tell(node);
            else if (node.GetIdentity() == event.life || node.IsDestroyed()) // not if the node was reused from the pool
                node.AnimationCompleted(node);
        });
    }
}

void Drawable::DoDrawableUpdate(float timeElapsed, float realTimeElapsed, bool paused, bool isRenderFrame)
{
    DisplayTree& tree = DisplayTree::Instance();
    const base::Scoped updating(tree.updating, true);
    tree.drawn = isRenderFrame;
    // At most one waiting graphic is started per call, also while paused. Entries whose node is
    // gone are dropped without using up the turn.
    for (bool served = false; !served && !tree.loadQueue.empty();) {
        const DisplayTree::LoadData load = std::move(tree.loadQueue.front());
        tree.loadQueue.pop_front();
        if (Drawable* node = load.node) {
            node->usingLoadQueue = false;
            node->ChangeGraphic(load.graphic, load.width, load.height);
            served = true;
        }
    }
    if (tree.root && !paused) {
        const Pass pass{timeElapsed, realTimeElapsed, isRenderFrame, true};
        isRenderFrame ? tree.root->Update(pass) : tree.root->Animate(pass);
        // Comes after the update, which may itself change the order. A pass that isn't drawn
        // leaves the mark for the next one that is.
        if (isRenderFrame && std::exchange(tree.orderStale, false))
            tree.root->AssignOrder(DisplayTree::MaxOrderRange);
        tree.UpdateDrawnEffects(timeElapsed);
    }
    if (isRenderFrame)
        LiveEffectHandler::Instance().PostUpdate();
    if (tree.root && !paused)
        ++tree.frameCounter;
}

std::uint64_t Drawable::NextPassNumber()
{
    static std::uint64_t last = 0;
    return ++last;
}

// Children may be added, removed or reordered during the loops. Each is updated exactly once, because its frame events
// depend on time.
void Drawable::Update(const Pass& pass)
{
    if (!BeginUpdate(pass))
        return;
    const bool animates = pass.animates && AllowAnimations;
    if (animates && lively)
        UpdateAnimation(pass);
    if (flattenedAlpha)
        FadeAsOneAgain();
    MatchToSprite();

    const bool drawsChildren = !HasTempFrame();
    Pass below = pass;
    below.animates = animates;
    Pass hidden = below;
    // Children that aren't drawn still have to keep time, so they are animated if something plays
    // in their branch.
    hidden.draws = false;
    for (std::int32_t i = 0; i < children.Count();) {
        Drawable* const child = children[i];
        if (drawsChildren && child->visible)
            child->Update(below);
        else if (animates && child->livelyInTree > 0)
            child->Animate(hidden);
        // If the child is no longer at i, the list has changed and the loop starts over; children
        // already visited return at once from BeginUpdate. If B in A, B, C removes A, index 1
        // holds C, so the loop goes back to 0, passes B quickly and reaches C.
        i = i < children.Count() && children[i] == child ? i + 1 : 0;
    }

    // Only after the loop, because the children's own updates may have set new sort keys.
    if (delayedZUpdateContainer)
        ApplyDelayedZ();
    if (liveEffects && liveEffects->Count() > 0 && !HasTempFrame())
        DisplayTree::Instance().drawnEffects.push_back(liveEffects);
}

// What isn't drawn needs only this. It visits no branches in which nothing plays.
void Drawable::Animate(const Pass& pass)
{
    if (!BeginUpdate(pass) || !AllowAnimations)
        return;
    if (lively)
        UpdateAnimation(pass);
    std::int32_t livelyBefore = 0; // below the children in front of i
    // Stops once all playing nodes below this one are accounted for: if 3 play below and the first
    // child's branch has all 3, the other children aren't looked at. After a change in the list
    // the count starts again together with i.
    for (std::int32_t i = 0; i < children.Count() && livelyBefore != livelyInTree - lively;) {
        Drawable* const child = children[i];
        if (child->livelyInTree > 0)
            child->Animate(pass);
        if (i < children.Count() && children[i] == child) {
            livelyBefore += child->livelyInTree;
            ++i;
        } else
            i = livelyBefore = 0;
    }
}

// False if this pass has visited the node already.
bool Drawable::BeginUpdate(const Pass& pass)
{
    if (InstrumentationHandler::IsInstrumented && lastPass != pass.number) [[unlikely]]
        InstrumentationHandler::Instance().FunctionCalled("DrawableUpdateInternal"_sym);
    return std::exchange(lastPass, pass.number) != pass.number;
}

void Drawable::UpdateTransformsForCache()
{
    DisplayTree& tree = DisplayTree::Instance();
    if (!tree.root)
        return;
    // No time passes and nothing is animated; the pass only brings position, frame, color and mask
    // up to date. The frame counter stays as it is.
    tree.root->Update({0, 0, true, false});
    if (std::exchange(tree.orderStale, false))
        tree.root->AssignOrder(DisplayTree::MaxOrderRange);
    tree.UpdateDrawnEffects(0);
}

void Drawable::MatchToSprite(bool inSkelAnim)
{
    MatchPosition(inSkelAnim);
    MatchFrame();
    MatchColor();
    MatchMask();
}

void Drawable::ManualAnimationUpdate()
{
    dirtyTransform = true;
    MatchToSprite();
}

}
