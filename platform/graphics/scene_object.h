#pragma once

#include "base/matrix.h"
#include "base/object.h"
#include "platform/graphics/forward.h"

namespace platform
{

// An object that cameras draw: a mesh with a material, a text, both or neither.
//
// There is one scene. Objects are in it from construction to destruction; parents and children don't own each other. y
// points up. Objects with a greater sort key are drawn first, equal ones in tree order; an object's text is drawn after
// its mesh.
class SceneObject : public base::Object
{
public:
    explicit SceneObject(std::string name = {});
    SceneObject(const SceneObject&) = delete;
    ~SceneObject() override;

    // Removes it from the scene for good. Its children become roots, and all Weak pointers to it null.
    void Destroy();
    bool IsDestroyed() const { return destroyed; }

    const std::string& Name() const { return name; }
    void SetName(std::string to) { name = std::move(to); }
    static SceneObject* FindRoot(std::string_view name);

    // --- Tree

    // Adds it as the last child; null makes it a root. Its local position stays. Ignored if `to` is below it.
    void SetParent(SceneObject* to);
    SceneObject* Parent() const { return parent; }
    SceneObject* FirstChild() const { return firstChild; }
    SceneObject* NextSibling() const { return next; }
    int ChildCount() const;
    void DetachChildren();
    bool IsBelow(const SceneObject& other) const; // false for itself

    // Drawn only if it and all its parents are active.
    bool ActiveSelf() const { return active; }
    bool ActiveInTree() const;
    void SetActive(bool to);

    // Once captured, it and its children are only seen by a camera with it as subject. Its owner shows the resulting
    // picture.
    void SetCaptured(bool to);

    // Masks in it and masks elsewhere may share a layer: neither reaches what the others mask.
    void SetKeepsMasks(bool to);
    std::uint32_t MaskScope() const { return maskScope; }

    // 0 … 31; cameras select layers.
    int Layer() const { return layer; }
    void SetLayer(int to);
    void SetLayerRecursively(int to);

    // --- Place

    const base::Vector3& LocalPosition() const { return position; }
    void SetLocalPosition(const base::Vector3& to) { SetLocal(to, rotation, scale); }
    void SetLocalScale(const base::Vector3& to) { SetLocal(position, rotation, to); }
    void SetLocal(const base::Vector3& position, float radians, const base::Vector3& scale);

    base::Matrix Local() const;
    const base::Matrix& World() const; // local to scene coordinates
    base::Vector3 WorldPosition() const;
    void SetWorldPosition(const base::Vector3& to);

    // --- What it shows

    std::int32_t SortKey() const { return sortKey; }
    void SetSortKey(std::int32_t to); // 0 … 262143; smaller is nearer

    Mesh* GetMesh() const { return mesh; }
    // The mesh may be shared. Use OwnMesh to change it.
    void SetMesh(Mesh* shared);
    // Returns a mesh that belongs to this object alone; creates or copies it if needed.
    Mesh& OwnMesh();
    Material* GetMaterial() const { return material; }
    void SetMaterial(Material* to); // null: draws nothing
    bool MeshVisible() const { return meshVisible; }
    void SetMeshVisible(bool to) { meshVisible = to; }

    GlyphMesh* Text() const { return text; }
    void SetText(GlyphMesh* to);

private:
    friend class Renderer;
    friend class Scene;

    void Link(SceneObject* to);
    void Unlink();
    void MarkMoved();

    // The fields read most often come first, to save cache misses with many thousand objects.
    bool active = true;
    bool meshVisible = true;
    bool ownsMesh = false;
    bool captured = false;
    bool keepsMasks = false;
    bool destroyed = false;
    std::uint8_t layer = 0;
    mutable bool moved = false; // also applies to its children
    std::int32_t sortKey = 0;
    std::uint32_t drawList = 0; // same for all objects drawn together, see Scene
    std::uint32_t maskScope = 0; // same for all objects whose masks reach each other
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
