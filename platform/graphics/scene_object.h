#pragma once

#include "base/matrix.h"
#include "base/object.h"
#include "platform/graphics/forward.h"

namespace platform
{

// Something at a place in the scene that cameras draw: a mesh with a material, a text, both or neither.
//
// There is one scene. An object belongs to whoever made it and is in the scene while it lives; parents and children
// don't own each other. y points up; objects with a greater sort key are drawn first, equal ones in the order of the
// tree, the text of an object after its mesh.
class SceneObject : public base::Object
{
public:
    explicit SceneObject(std::string name = {});
    SceneObject(const SceneObject&) = delete;
    ~SceneObject() override;

    // Takes it out of the scene for good: its children become roots, every Weak to it reads null.
    void Destroy();
    bool IsDestroyed() const { return destroyed; }

    const std::string& Name() const { return name; }
    void SetName(std::string to) { name = std::move(to); }
    static SceneObject* FindRoot(std::string_view name);

    // --- Tree

    // Becomes the last child; none makes it a root. Its local place stays. Refuses what is below it.
    void SetParent(SceneObject* to);
    SceneObject* Parent() const { return parent; }
    SceneObject* FirstChild() const { return firstChild; }
    SceneObject* NextSibling() const { return next; }
    int ChildCount() const;
    void DetachChildren();
    bool IsBelow(const SceneObject& other) const; // strictly

    // Only what is active, and all above it, is drawn.
    bool ActiveSelf() const { return active; }
    bool ActiveInTree() const;
    void SetActive(bool to);

    // From now on only a camera whose subject it is sees it and what is below. Its owner shows that picture instead.
    void SetCaptured(bool to);
    bool IsCaptured() const { return captured; }

    // 0 … 31: cameras choose by it.
    int Layer() const { return layer; }
    void SetLayer(int to);
    void SetLayerRecursively(int to);

    // --- Place

    const base::Vector3& LocalPosition() const { return position; }
    float LocalRotation() const { return rotation; } // about z, in radians
    const base::Vector3& LocalScale() const { return scale; }
    void SetLocalPosition(const base::Vector3& to) { SetLocal(to, rotation, scale); }
    void SetLocalRotation(float radians) { SetLocal(position, radians, scale); }
    void SetLocalScale(const base::Vector3& to) { SetLocal(position, rotation, to); }
    void SetLocal(const base::Vector3& position, float radians, const base::Vector3& scale);

    base::Matrix Local() const;
    const base::Matrix& World() const; // from its own to the scene's coordinates
    base::Vector3 WorldPosition() const;
    void SetWorldPosition(const base::Vector3& to);

    // --- What it shows

    std::int32_t SortKey() const { return sortKey; }
    void SetSortKey(std::int32_t to); // 0 … 262143; smaller is nearer

    Mesh* GetMesh() const { return mesh; }
    // Shows it together with whoever else does. To change it ask for OwnMesh.
    void SetMesh(Mesh* shared);
    // Makes one if there is none, and a copy if the mesh was set from outside.
    Mesh& OwnMesh();
    Material* GetMaterial() const { return material; }
    void SetMaterial(Material* to); // without one nothing is drawn
    bool MeshVisible() const { return meshVisible; }
    void SetMeshVisible(bool to) { meshVisible = to; }

    GlyphMesh* Text() const { return text; }
    void SetText(GlyphMesh* to);
    bool TextVisible() const { return textVisible; }
    void SetTextVisible(bool to) { textVisible = to; }

private:
    friend class Renderer;
    friend class Scene;

    void Link(SceneObject* to);
    void Unlink();
    void MarkMoved();

    // First what every picture reads of every object: many thousand of them don't fit into the processor's cache.
    bool active = true;
    bool meshVisible = true;
    bool textVisible = true;
    bool ownsMesh = false;
    bool captured = false;
    bool destroyed = false;
    std::uint8_t layer = 0;
    mutable bool moved = false; // then everything below has moved too
    std::int32_t sortKey = 0;
    std::uint32_t drawList = 0; // shared by all that are drawn together, see Scene
    base::Ref<Mesh> mesh;
    base::Ref<Material> material;
    base::Ref<GlyphMesh> text;
    std::unique_ptr<DrawCache> cache;
    mutable base::Matrix world;

    base::Vector3 position;
    float rotation = 0;
    base::Vector3 scale{1, 1, 1};

    SceneObject* parent = nullptr;
    SceneObject* firstChild = nullptr;
    SceneObject* lastChild = nullptr;
    SceneObject* previous = nullptr;
    SceneObject* next = nullptr;
    std::uint32_t rootIndex = 0;
    std::string name;
};

}
