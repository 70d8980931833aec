/*
 * Maintains the tree: who owns whom, which nodes are attached to the root, and which settings a
 * subtree shares. Adding ends in Insert, which puts the child in the list and then links it in
 * UpdateChildRelationship; removal takes it out of the list first and then undoes the link in
 * ClearChildRelationship. Attachment spreads downward from the root and stops at nodes that show a
 * temporary frame. Listeners may change the tree during these steps, so a child being moved is
 * held by a Ref and parents are checked again.
 */
#include "engine/display/node/drawable.h"

#include "base/log.h"
#include "base/small_list.h"
#include "engine/display/assets/skeletal_animation_controller_base.h"
#include "engine/display/drawable_event_dispatcher.h"
#include "engine/display/effects/bake_handler.h"
#include "engine/display/effects/live_effect_set.h"
#include "engine/display/graphic_factory.h"
#include "engine/display/node/display_tree.h"
#include "engine/display/sprite/inherited_property.h"
#include "engine/display/sprite/simple_sprite.h"
#include "engine/foundation/instrumentation_handler.h"

namespace engine
{

Drawable::Drawable()
    : sprite(base::New<SimpleSprite>(*this)),
      inherited(base::New<InheritedProperties>(*this)),
      settings(DisplayTree::Instance().globalSettings),
      additionalSort(0) // equal nodes stay in the order in which they came: it decides who strikes first
{
    sprite->OnTemporaryFrameChanged.Add(base::Bind<&Drawable::TemporaryFrameChanged>(this));
    // The node isn't attached yet but objectActive starts as true, so this call switches the scene
    // object off.
    UpdateSceneObjectActive();
    if (InstrumentationHandler::IsInstrumented)
        InstrumentationHandler::Instance().ObjectCreated("Drawable"_sym);
}

Drawable::Drawable(GraphicDef* graphic) : Drawable()
{
    SetGraphicDef(graphic);
}

Drawable::Drawable(std::int32_t graphicID) : Drawable(GraphicFactory::Instance().GetGraphicDefByID(graphicID)) { }

Drawable::Drawable(std::string_view graphicName) : Drawable(GraphicFactory::Instance().GetGraphicDefByName(graphicName))
{
}

// Children that somebody else holds lose their parent.
Drawable::~Drawable()
{
    for (const auto& child : children)
        child->parent = nullptr;
    if (bakeHandler)
        bakeHandler->NodeEnds();
    if (liveEffects)
        liveEffects->NodeEnds();
    if (graphic)
        graphic->SetDrawableRefCount(graphic->DrawableRefCount() - 1);
    if (InstrumentationHandler* const handler
        = InstrumentationHandler::IsInstrumented ? InstrumentationHandler::Existing() : nullptr)
        handler->ObjectDestroyed("Drawable"_sym);
}

// --- Children

void Drawable::addChild(Drawable* child)
{
    if (child && child->parent != this)
        Insert(child, -1);
}

void Drawable::addChildAt(Drawable* child, std::int32_t index)
{
    // In Z mode the place comes from PlaceByZ, so a request for a certain index is ignored.
    if (!child || containerSortMode == SortMode::Z)
        return;
    const base::Ref<Drawable> moving = child;
    if (child->parent == this)
        removeChild(child);
    // The range is taken after the removal above. With children A, B and C, moving A to 3 leaves
    // two, so 3 becomes 2 and A ends in front. An index below -1 becomes 0, the back.
    Insert(child, index == -1 ? index : std::clamp(index, 0, NumChildren()));
}

void Drawable::Insert(Drawable* child, std::int32_t index)
{
    // The walk starts at this node itself, so a node can't become its own child either. Insert has
    // changed nothing yet when it refuses.
    for (const Drawable* above = this; above; above = above->parent)
        if (above == child) {
            base::Log::Error("a display node can't be put under itself");
            return;
        }
    sprite->RemoveTemporaryFrame();
    const base::Ref<Drawable> added = child;
    if (child->parent)
        child->parent->removeChild(child);
    if (containerSortMode == SortMode::Z) {
        // A Z value still waiting from an earlier container is dropped: the child is placed by its
        // current one.
        child->pendingZ = child->z;
        child->pendingAdditionalSort = child->additionalSort;
        index = PlaceByZ(*child);
    } else if (index < 0) {
        index = NumChildren();
    }
    children.Insert(index, child);
    if (hasMouseRollListeners)
        SetAllChildRollListeners(*child, true);
    UpdateChildRelationship(*child);
}

void Drawable::removeChild(Drawable* child)
{
    // The parent pointer alone isn't enough: this method and RemoveAllChildren take a child out of
    // the list before they clear its parent, and a listener may ask for its removal in between.
    // The lookup by its stored place then finds another child or null.
    if (!child || child->parent != this || getChildAt(children.IndexOf(*child)) != child)
        return;
    const base::Ref<Drawable> removed = child;
    sprite->RemoveTemporaryFrame();
    children.Erase(children.IndexOf(*child));
    if (hasMouseRollListeners)
        SetAllChildRollListeners(*child, false);
    ClearChildRelationship(*child);
}

void Drawable::removeChildAt(std::int32_t index)
{
    removeChild(getChildAt(index));
}

bool Drawable::RemoveFromParent()
{
    if (!parent)
        return false;
    // The node may be destroyed when this returns, if the parent was its only owner, so no member
    // is used afterwards.
    parent->removeChild(this);
    return true;
}

void Drawable::RemoveAllChildren()
{
    sprite->RemoveTemporaryFrame();
    // The list is emptied before the first child is unlinked, so listeners already see a node
    // without children, while the temporary list keeps the old ones alive until the loop ends.
    for (const base::Ref<Drawable>& child : std::exchange(children, {})) {
        if (hasMouseRollListeners)
            SetAllChildRollListeners(*child, false);
        ClearChildRelationship(*child);
    }
}

Drawable* Drawable::getChildAt(std::int32_t index) const
{
    return index >= 0 && index < NumChildren() ? children[index].Get() : nullptr;
}

std::int32_t Drawable::getChildIndex(const Drawable* child) const
{
    return child && child->parent && containerSortMode == SortMode::Index ? child->parent->children.IndexOf(*child)
                                                                          : -1;
}

void Drawable::setChildIndex(Drawable* child, std::int32_t index)
{
    addChildAt(child, index);
}

bool Drawable::contains(const Drawable* child) const
{
    return child && child->parent == this;
}

std::vector<Drawable*> Drawable::GetAllChildren() const
{
    return {children.begin(), children.end()};
}

void Drawable::SetParent(Drawable* to)
{
    if (to == parent)
        return;
    // Between the two parents nobody else may own the node, so this reference keeps it alive for
    // addChild. If `to` is null, the node may end with this method.
    const base::Ref<Drawable> moving = base::Ref<Drawable>(this);
    RemoveFromParent();
    if (to)
        to->addChild(this);
}

// --- The root, and inherited properties

Drawable* Drawable::Root()
{
    return DisplayTree::Instance().root;
}

void Drawable::SetRoot(Drawable* root)
{
    DisplayTree& tree = DisplayTree::Instance();
    if (tree.root) {
        base::Log::Error("Attempting to set Drawable.Root twice!");
        return;
    }
    tree.root = root;
    root->SetAttachedToRoot(true);
}

void Drawable::UpdateChildRelationship(Drawable& child)
{
    // This also replaces settings that the child got from CreateDrawableSettingsRoot before it was
    // added.
    if (child.settings != settings)
        child.UpdateTreeSettingsObject(settings);
    child.parent = this;
    CountLively(child.livelyInTree); // first, since listeners may start or stop it
    child.SceneObj().SetParent(&SceneObj());
    child.SetAttachedToRoot(attachedToRoot && !HasTempFrame());
    child.inherited->RedoSubtree(this);
    // The child's coordinates now count from another parent, so its place in the scene must be
    // worked out again even if x and y are unchanged.
    child.dirtyTransform = true;
    if (animPaused)
        child.PauseAnimation();
    OrderChanged();
}

// The scene object keeps its place, so that the node's screen position stays known.
void Drawable::ClearChildRelationship(Drawable& child)
{
    // A child that became a settings root while it was here has other settings and keeps them.
    if (child.settings == settings)
        child.UpdateTreeSettingsObject(DisplayTree::Instance().globalSettings);
    // Listeners called here still see the old parent. The lively count is read after them, so that
    // it includes what they start or stop.
    child.SetAttachedToRoot(false);
    child.ResumeAnimation();
    CountLively(-child.livelyInTree);
    child.parent = nullptr;
}

void Drawable::SetAttachedToRoot(bool attached)
{
    if (attached == attachedToRoot)
        return;
    attachedToRoot = attached;
    UpdateSceneObjectActive();
    const bool below = attached && !HasTempFrame();
    base::SmallList<Drawable*, 16> all; // a copy: the tree may change meanwhile
    for (Drawable* child : children)
        all.Add(child);
    for (Drawable* child : all)
        if (child->parent == this)
            child->SetAttachedToRoot(below);
    for (const auto& piece : Pieces())
        piece->SetAttachedToRoot(below);
}

void Drawable::UpdateSceneObjectActive(bool force)
{
    const bool active = attachedToRoot && visible;
    if (active == objectActive && !force)
        return;
    objectActive = active;
    SceneObj().SetActive(active);
    OrderChanged();
    // Events() makes the dispatcher on first use, so without one there are no listeners to tell.
    if (!events)
        return;
    if (active)
        events->FireActivated();
    else
        events->FireDeactivated();
}

// Hides all children and pieces while a single picture is shown instead.
void Drawable::TemporaryFrameChanged(bool hasTempFrame)
{
    // The node itself stays attached, since it has to show the picture; only what is below it is
    // switched off.
    const bool below = attachedToRoot && !hasTempFrame;
    for (Drawable* child : GetAllChildren())
        if (child->parent == this)
            child->SetAttachedToRoot(below);
    for (const auto& piece : Pieces())
        piece->SetAttachedToRoot(below);
    if (liveEffects && liveEffects->Count() > 0) {
        if (hasTempFrame)
            liveEffects->TempDisable();
        else
            liveEffects->TempEnable();
    }
}

DrawableSettings& Drawable::GlobalSettings()
{
    return *DisplayTree::Instance().globalSettings;
}

DrawableSettings& Drawable::Settings() const
{
    return *settings;
}

void Drawable::CreateDrawableSettingsRoot()
{
    // A node that is already below a settings root goes on sharing those settings; no nested root
    // is made.
    if (settings == DisplayTree::Instance().globalSettings)
        UpdateTreeSettingsObject(base::New<DrawableSettings>());
}

void Drawable::UseDefaultSettings()
{
    if (settings != DisplayTree::Instance().globalSettings)
        UpdateTreeSettingsObject(DisplayTree::Instance().globalSettings);
}

void Drawable::UpdateTreeSettingsObject(DrawableSettings* to)
{
    const base::Ref<DrawableSettings> kept = to;
    settings = kept;
    for (const auto& child : children)
        child->UpdateTreeSettingsObject(to);
    for (const auto& piece : Pieces())
        piece->UpdateTreeSettingsObject(to);
}

// --- Names and parts

const std::string& Drawable::Name() const
{
    return name;
}

void Drawable::SetName(std::string to)
{
    name = std::move(to);
}

Drawable* Drawable::childByName(std::string_view wanted) const
{
    // Only direct children are searched, from back to front, so of several with the same name the
    // backmost is returned.
    for (const auto& child : children)
        if (child->name == wanted)
            return child;
    return nullptr;
}

std::vector<Drawable*> Drawable::childrenByName(std::string_view wanted) const
{
    std::vector<Drawable*> found;
    for (const auto& child : children)
        if (child->name == wanted)
            found.push_back(child);
    return found;
}

std::vector<Drawable*> Drawable::childrenByPartialName(std::string_view part) const
{
    std::vector<Drawable*> found;
    for (const auto& child : children)
        if (child->name.find(part) != child->name.npos)
            found.push_back(child);
    return found;
}

SimpleSprite& Drawable::Sprite() const
{
    return *sprite;
}

platform::SceneObject& Drawable::SceneObj() const
{
    return sprite->SceneObj();
}

DrawableEventDispatcher& Drawable::Events()
{
    if (!events)
        events = base::New<DrawableEventDispatcher>(*this);
    return *events;
}

}
