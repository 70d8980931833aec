/*
 * Keeps the scene's objects in a tree of sibling links plus one list of roots, and turns that tree
 * into sorted lists for drawing. Changes to the tree, to activity, capturing, mask scopes or sort
 * keys, or to whether a mesh or text is present, set one shared stale flag; the next InDrawOrder
 * that needs a list walks the tree once and later calls reuse the result. World matrices are lazy
 * too: a move marks an object and those below it, and World recomputes a marked one from its
 * parent's matrix when asked.
 */
#include "platform/graphics/scene_object.h"

#include "platform/graphics/draw_cache.h"
#include "platform/graphics/glyph_mesh.h"
#include "platform/graphics/material.h"
#include "platform/graphics/mesh.h"
#include "platform/graphics/scene.h"

namespace platform
{

bool Scene::stale = true;

std::vector<SceneObject*>& Scene::Roots()
{
    static std::vector<SceneObject*>& roots
        = *new std::vector<SceneObject*>; // never destroyed, since objects may outlive static variables
    return roots;
}

const std::vector<SceneObject*>& Scene::InDrawOrder(const SceneObject* subject)
{
    // One list for each captured object; the first is for all others.
    static std::vector<std::vector<SceneObject*>> lists(1);
    static const std::vector<SceneObject*> nothing;
    // An uncaptured or inactive subject may still hold a drawList from an earlier walk, which can
    // now belong to others. It gets the empty list before the stale flag is touched, so the next
    // call still rebuilds.
    if (subject && !(subject->captured && subject->ActiveInTree()))
        return nothing;
    if (!std::exchange(stale, false))
        return lists[subject ? subject->drawList : 0];

    for (std::vector<SceneObject*>& list : lists)
        list.clear();
    // List 0 and scope 0 belong to everything outside captured objects and outside objects that
    // keep their masks.
    std::uint32_t used = 1, scopes = 0;
    const auto walk = [&](const auto& self, SceneObject* object, std::uint32_t list, std::uint32_t scope) -> void {
        if (!object->active)
            return;
        // The new scope passes down to the children. If A keeps its masks it gets scope 1 and so
        // do its children, except a child that keeps its own, which gets scope 2.
        if (object->keepsMasks)
            scope = ++scopes;
        object->maskScope = scope;
        // The captured object goes into its own new list together with what is below it. A
        // captured object further down starts another list, so the outer one leaves it out.
        if (object->captured) {
            list = used++;
            // Lists are passed by index, not by reference, because growing the outer vector may
            // move them.
            if (lists.size() < used)
                lists.emplace_back();
        }
        object->drawList = list;
        if (object->mesh || object->text)
            lists[list].push_back(object);
        for (SceneObject* child = object->firstChild; child; child = child->next)
            self(self, child, list, scope);
    };
    for (SceneObject* root : Roots())
        walk(walk, root, 0, 0);
    // Usually sorted already.
    const auto behind = [](const SceneObject* a, const SceneObject* b) { return a->sortKey > b->sortKey; };
    // Sorting must be stable: keys 5, 9, 5 in tree order become 9, 5, 5 with the two fives still
    // in tree order.
    for (std::vector<SceneObject*>& list : lists)
        if (!std::is_sorted(list.begin(), list.end(), behind))
            std::stable_sort(list.begin(), list.end(), behind);
    return lists[subject ? subject->drawList : 0];
}

SceneObject::SceneObject(std::string name) : name(std::move(name))
{
    Link(nullptr);
}

SceneObject::~SceneObject()
{
    // Unlink first, so that links never point to destroyed objects.
    DetachChildren();
    // After Destroy it is no longer linked. A second Unlink would use the old rootIndex and remove
    // some other root.
    if (!destroyed)
        Unlink();
}

void SceneObject::Destroy()
{
    // Set first, so that a second call does nothing and SetParent can no longer put the object
    // back into the tree.
    if (std::exchange(destroyed, true))
        return;
    DetachChildren();
    Unlink();
    // References may keep the object alive after this, so it lets go of what it shows now instead
    // of in the destructor.
    mesh = nullptr;
    material = nullptr;
    text = nullptr;
    cache = nullptr;
    BeginNextLife();
}

SceneObject* SceneObject::FindRoot(std::string_view name)
{
    for (SceneObject* root : Scene::Roots())
        if (root->name == name)
            return root;
    return nullptr;
}

// Expects an object that is in no list, either new or just unlinked. The conditional picks
// whichever pointer must lead to it: the previous sibling's next, or the parent's firstChild when
// there are no children yet.
void SceneObject::Link(SceneObject* to)
{
    parent = to;
    next = nullptr;
    if (to) {
        previous = to->lastChild;
        (previous ? previous->next : to->firstChild) = this;
        to->lastChild = this;
    } else {
        previous = nullptr;
        rootIndex = std::uint32_t(Scene::Roots().size());
        Scene::Roots().push_back(this);
    }
    Scene::OrderChanged();
}

void SceneObject::Unlink()
{
    if (parent) {
        (previous ? previous->next : parent->firstChild) = next;
        (next ? next->previous : parent->lastChild) = previous;
    } else {
        std::vector<SceneObject*>& roots = Scene::Roots();
        // The last root fills the gap, so removal takes the same time for any number of roots.
        // Removing B from A, B, C, D gives A, D, C, and D's rootIndex becomes 1. If this is the
        // last root, it is copied onto itself and then popped.
        roots[rootIndex] = roots.back();
        roots[rootIndex]->rootIndex = rootIndex;
        roots.pop_back();
    }
    parent = previous = next = nullptr;
    Scene::OrderChanged();
}

void SceneObject::SetParent(SceneObject* to)
{
    if (to == parent || destroyed)
        return;
    // Linking an object to itself or below itself would make a loop, and walks over the tree would
    // not end.
    if (to && (to == this || to->destroyed || to->IsBelow(*this)))
        return;
    Unlink();
    Link(to);
    // The local position stays but the parent's matrix is another one, so the world matrices from
    // here down are outdated.
    MarkMoved();
}

void SceneObject::DetachChildren()
{
    // SetParent takes the first child out of the list, so the loop ends. It can't refuse, since
    // destroyed objects have already left their parent's list.
    while (firstChild)
        firstChild->SetParent(nullptr);
}

int SceneObject::ChildCount() const
{
    int count = 0;
    for (const SceneObject* child = firstChild; child; child = child->next)
        ++count;
    return count;
}

bool SceneObject::IsBelow(const SceneObject& other) const
{
    for (const SceneObject* above = parent; above; above = above->parent)
        if (above == &other)
            return true;
    return false;
}

bool SceneObject::ActiveInTree() const
{
    for (const SceneObject* object = this; object; object = object->parent)
        if (!object->active || object->destroyed)
            return false;
    return true;
}

void SceneObject::SetActive(bool to)
{
    if (to == active)
        return;
    active = to;
    Scene::OrderChanged();
}

void SceneObject::SetCaptured(bool to)
{
    if (std::exchange(captured, to) != to)
        Scene::OrderChanged();
}

void SceneObject::SetKeepsMasks(bool to)
{
    if (std::exchange(keepsMasks, to) != to)
        Scene::OrderChanged();
}

void SceneObject::SetLayer(int to)
{
    assert(to >= 0 && to < 32);
    // Where assert is compiled out, the mask still keeps the layer in range: 33 becomes 1.
    layer = std::uint8_t(to & 31);
}

void SceneObject::SetLayerRecursively(int to)
{
    SetLayer(to);
    for (SceneObject* child = firstChild; child; child = child->next)
        child->SetLayerRecursively(to);
}

void SceneObject::SetLocal(const base::Vector3& newPosition, float radians, const base::Vector3& newScale)
{
    const auto same = [](const base::Vector3& a, const base::Vector3& b) {
        return a.x == b.x && a.y == b.y && a.z == b.z; // exact, since == of vectors ignores small differences
    };
    if (same(position, newPosition) && rotation == radians && same(scale, newScale))
        return;
    position = newPosition;
    rotation = radians;
    scale = newScale;
    MarkMoved();
}

void SceneObject::MarkMoved()
{
    // Below a marked object all others are marked as well, so the walk can stop here. World keeps
    // this rule by updating the parent before it clears its own mark.
    if (moved)
        return;
    moved = true;
    for (SceneObject* child = firstChild; child; child = child->next)
        child->MarkMoved();
}

base::Matrix SceneObject::Local() const
{
    return base::Matrix::FromTransform(position, rotation, scale);
}

const base::Matrix& SceneObject::World() const
{
    if (!moved)
        return world;
    // Rotation is around z only, so most of the matrix stays 0.
    const float c = rotation == 0 ? 1 : std::cos(rotation), s = rotation == 0 ? 0 : std::sin(rotation);
    // The upper left part of rotation times scale. A quarter turn with scale (2, 3) gives a = 0, b
    // = -3, d = 2, e = 0, so the point (1, 0) lands on (0, 2).
    const float a = c * scale.x, b = -s * scale.y, d = s * scale.x, e = c * scale.y;
    // Only the entries that rotation around z, scale and position can change are computed; the
    // others keep the values world was constructed with. A child at x = 3 under an unrotated
    // parent at x = 10 with scale 2 lands on 16.
    if (parent) {
        const auto& p = parent->World().m;
        world.m[0][0] = p[0][0] * a + p[0][1] * d;
        world.m[0][1] = p[0][0] * b + p[0][1] * e;
        world.m[0][3] = p[0][0] * position.x + p[0][1] * position.y + p[0][3];
        world.m[1][0] = p[1][0] * a + p[1][1] * d;
        world.m[1][1] = p[1][0] * b + p[1][1] * e;
        world.m[1][3] = p[1][0] * position.x + p[1][1] * position.y + p[1][3];
        world.m[2][2] = p[2][2] * scale.z;
        world.m[2][3] = p[2][2] * position.z + p[2][3];
    } else {
        world.m[0][0] = a;
        world.m[0][1] = b;
        world.m[0][3] = position.x;
        world.m[1][0] = d;
        world.m[1][1] = e;
        world.m[1][3] = position.y;
        world.m[2][2] = scale.z;
        world.m[2][3] = position.z;
    }
    moved = false;
    return world;
}

base::Vector3 SceneObject::WorldPosition() const
{
    const auto& w = World().m;
    return {w[0][3], w[1][3], w[2][3]};
}

void SceneObject::SetWorldPosition(const base::Vector3& to)
{
    if (!parent)
        return SetLocalPosition(to);
    // Transform only the difference, so that moving along z and back doesn't change x and y.
    const auto& p = parent->World().m;
    const base::Vector3 by = to - WorldPosition();
    // The determinant of the parent's x and y axes, used to invert them. With a parent scaled by 2
    // the area is 4, and a difference of 6 in x becomes 2 * 6 / 4 = 3. If the parent is flattened
    // to no area, x and y can't be solved and stay as they are; z is handled likewise.
    const float area = p[0][0] * p[1][1] - p[0][1] * p[1][0];
    base::Vector3 result = position;
    if (area != 0) {
        result.x += (p[1][1] * by.x - p[0][1] * by.y) / area;
        result.y += (p[0][0] * by.y - p[1][0] * by.x) / area;
    }
    if (p[2][2] != 0)
        result.z += by.z / p[2][2];
    SetLocalPosition(result);
}

void SceneObject::SetSortKey(std::int32_t to)
{
    if (to == sortKey)
        return;
    sortKey = to;
    Scene::OrderChanged();
}

void SceneObject::SetMesh(Mesh* shared)
{
    if (shared == mesh)
        return;
    // The draw lists depend only on whether there is a mesh, so replacing one mesh by another
    // needs no new walk.
    if (!shared != !mesh)
        Scene::OrderChanged();
    mesh = shared;
    ownsMesh = false;
    if (cache)
        cache->mesh.Forget();
}

Mesh& SceneObject::OwnMesh()
{
    if (!ownsMesh) {
        const base::Ref<Mesh> copy = base::New<Mesh>();
        if (mesh)
            copy->CopyFrom(*mesh);
        SetMesh(copy);
        // Must come after SetMesh, which clears the flag. Later calls then return the same mesh
        // without copying, until SetMesh brings in another.
        ownsMesh = true;
    }
    return *mesh;
}

void SceneObject::SetMaterial(Material* to)
{
    material = to;
}

void SceneObject::SetText(GlyphMesh* to)
{
    if (to == text)
        return;
    if (!to != !text)
        Scene::OrderChanged();
    text = to;
    if (cache)
        cache->text.Forget();
}

}
