// Scene objects as a tree: places, life and what they share. Needs no graphics.
#include "platform/graphics/material.h"
#include "platform/graphics/mesh.h"
#include "platform/graphics/scene.h"
#include "platform/graphics/scene_object.h"
#include "platform/graphics/shader.h"

#include <gtest/gtest.h>

#include <numbers>

namespace platform
{
namespace
{

using namespace base::literals;

TEST(SceneObjects, KeepTheirLocalPlaceUnderAnyParent)
{
    const auto parent = base::New<SceneObject>("parent"), child = base::New<SceneObject>("child");
    child->SetLocal({10, 0, 1}, 0, {2, 2, 1});
    EXPECT_EQ(child->WorldPosition(), base::Vector3(10, 0, 1));
    // SetParent leaves the local values alone and lets the world place change. Line for line
    // below, (10, 0, 1) stays the local position while the parent moves, turns and mirrors.
    child->SetParent(parent);
    parent->SetLocal({100, 50, 5}, std::numbers::pi_v<float> / 2, {-1, 3, 2});
    // The child's (10, 0, 1) becomes (-10, 0, 2) by the parent's scale, (0, -10, 2) by the quarter
    // turn and (100, 40, 7) by its position. Another order of the three steps would give another
    // place.
    EXPECT_LT((child->WorldPosition() - base::Vector3(100, 40, 7)).Length(), 1e-4f);
    // The child's own scale makes this (10, 2, 1) in the parent, which is then scaled to (-10, 6,
    // 2), turned to (-6, -10, 2) and moved to (94, 40, 7).
    EXPECT_LT((child->World().Apply({0, 1, 0}) - base::Vector3(94, 40, 7)).Length(), 1e-4f);
    EXPECT_EQ(child->LocalPosition(), base::Vector3(10, 0, 1));

    // Back by some thousand units and forth again, as captures do, leaves x and y as they were to the bit.
    const base::Vector3 before = child->LocalPosition();
    // Only z may change here: 7 - 1000 is -993 in the world. x and y are compared exactly, so a
    // plain round trip through the inverse with its rounding errors would not do.
    child->SetWorldPosition(child->WorldPosition() - base::Vector3(0, 0, 1000));
    EXPECT_FLOAT_EQ(child->WorldPosition().z, -993);
    EXPECT_EQ(child->LocalPosition().x, before.x);
    child->SetWorldPosition({0, 0, 0});
    EXPECT_LT(child->WorldPosition().Length(), 1e-3f);

    // With a scale of 0 in x the parent has no inverse, and a division by that scale would put
    // infinity or NaN into the child's local position.
    parent->SetLocalScale({0, 1, 1}); // flat: there is no way back, but nothing breaks either
    child->SetWorldPosition({5, 5, 5});
    EXPECT_TRUE(std::isfinite(child->LocalPosition().x));
}

TEST(SceneObjects, EndWithoutTakingOthersAlong)
{
    const auto root = base::New<SceneObject>("root"), middle = base::New<SceneObject>("middle"),
               leaf = base::New<SceneObject>("leaf");
    middle->SetParent(root);
    leaf->SetParent(middle);
    // Root is already above leaf, so the call must be refused and leave root without a parent. A
    // ring would keep walks up the tree from ending.
    root->SetParent(leaf); // would be a ring
    EXPECT_FALSE(root->Parent());
    EXPECT_TRUE(leaf->IsBelow(*root));
    EXPECT_FALSE(root->IsBelow(*root));
    root->SetActive(false);
    // An object keeps its own switch when an ancestor is turned off; only the answer for the whole
    // tree changes.
    EXPECT_TRUE(leaf->ActiveSelf());
    EXPECT_FALSE(leaf->ActiveInTree());

    // The Ref `middle` still holds the object below, so the weak reference goes empty because of
    // Destroy and not because the last owner let go.
    const base::Weak<SceneObject> seen = middle;
    middle->Destroy();
    EXPECT_FALSE(seen);
    EXPECT_FALSE(leaf->Parent());
    // Leaf has become a root of its own, so the inactive root no longer has a say in whether it is
    // active.
    EXPECT_TRUE(leaf->ActiveInTree());
    EXPECT_EQ(root->ChildCount(), 0);
    EXPECT_EQ(SceneObject::FindRoot("leaf"), leaf.Get());
    EXPECT_FALSE(SceneObject::FindRoot("middle"));
    leaf->SetParent(middle);
    EXPECT_FALSE(leaf->Parent()) << "nothing hangs under what is destroyed";

    // Owners may let go in any order.
    base::Ref<SceneObject> above = base::New<SceneObject>("above"), below = base::New<SceneObject>("below");
    // The link from a child to its parent doesn't keep the parent alive: after the only Ref is
    // dropped and Sweep has run, the child stands without one.
    below->SetParent(above);
    above = nullptr;
    base::Object::Sweep();
    EXPECT_FALSE(below->Parent());
}

TEST(SceneObjects, StandInOrderOfTheirKeysThenOfTheTree)
{
    const auto mesh = base::New<Mesh>();
    std::vector<base::Ref<SceneObject>> objects;
    // `objects` owns what is made here. The returned raw pointers stay valid when the vector
    // grows, since that moves the Refs and not the objects.
    const auto add = [&](const char* name, SceneObject* parent, int key) {
        objects.push_back(base::New<SceneObject>(name));
        objects.back()->SetParent(parent);
        objects.back()->SetSortKey(key);
        objects.back()->SetMesh(mesh);
        return objects.back().Get();
    };
    const auto order = [] {
        std::string names;
        for (const SceneObject* object : Scene::InDrawOrder())
            names += object->Name();
        return names;
    };
    SceneObject* a = add("a", nullptr, 9);
    SceneObject* b = add("b", a, 5);
    add("c", a, 5);
    SceneObject* d = add("d", b, 5);
    add("e", a, 7);
    // Higher keys come first: a has 9, e has 7. The three with 5 follow in tree order, so d stands
    // right after its parent b and before c, though c was added earlier.
    EXPECT_EQ(order(), "aebdc");
    d->SetSortKey(8);
    // With 8, d goes before e and even before its own parent b: the key counts for more than the
    // tree.
    EXPECT_EQ(order(), "adebc");
    b->SetActive(false);
    // Turning b off takes d out as well. Once d hangs under a, it is back at the place its key of
    // 8 gives it.
    EXPECT_EQ(order(), "aec");
    d->SetParent(a);
    EXPECT_EQ(order(), "adec");
}

TEST(SceneObjects, CopyASharedMeshBeforeTheyChangeIt)
{
    const auto shared = base::New<Mesh>();
    shared->SetVertices(std::array<base::Vector3, 2>{{{-1, 2, 0}, {3, 4, 0}}});
    EXPECT_EQ(shared->GetBounds().center, base::Vector3(1, 3, 0));
    // Extents are half the size: x runs from -1 to 3, which makes 2, and y from 2 to 4, which
    // makes 1.
    EXPECT_EQ(shared->GetBounds().extents, base::Vector3(2, 1, 0));
    const auto a = base::New<SceneObject>(), b = base::New<SceneObject>();
    a->SetMesh(shared);
    b->SetMesh(shared);
    // OwnMesh gives the object a mesh of its own before anything is changed, and later calls
    // return that same one, so b still sees the two shared vertices.
    a->OwnMesh().Clear();
    EXPECT_EQ(&a->OwnMesh(), a->GetMesh());
    EXPECT_NE(a->GetMesh(), shared.Get());
    EXPECT_EQ(b->GetMesh()->VertexCount(), 2);
}

TEST(Materials, CopyAndKeepValuesThroughShaders)
{
    // The last name is that of a shader, which Load must take as well as the name of a material.
    for (const char* name : {"Materials/SpriteMat", "Materials/MaskMat", "Materials/DrawInMaskMat",
             "Materials/EffectPassthroughMat", "Shaders/BasicTint"})
        EXPECT_TRUE(Material::Load(name)) << name;
    EXPECT_FALSE(Material::Load("Materials/Missing"));

    const auto base = Material::Load("Materials/EffectPassthroughMat");
    const auto copy = base::New<Material>(*base);
    copy->SetShader(Shader::Find("Shaders/Missing")); // keeps the one it has
    EXPECT_EQ(copy->GetShader(), base->GetShader());
    // The value is kept although the present shader has no such property. Has stays false until a
    // shader that knows it is set, and then 0.5 is there without being set again.
    copy->SetFloat("_Amount"_sym, 0.5f);
    EXPECT_FALSE(copy->Has("_Amount"_sym));
    copy->SetShader(Shader::Find("Shaders/Greyscale"));
    EXPECT_TRUE(copy->Has("_Amount"_sym));
    EXPECT_EQ(copy->GetFloat("_Amount"_sym), 0.5f);
    EXPECT_EQ(copy->GetVector("_Factor"_sym)[1], 0.707f) << "the shader's default";
    EXPECT_FALSE(base->Has("_Amount"_sym));
}

}
}
