/*
 * Helpers for tests that draw. TestScene builds sprites from plain rectangles and owns them, so
 * they leave the scene together with it; OneColor makes textures to put on them, and Near compares
 * the colours of pixels with some tolerance. Sprites added later are drawn over earlier ones.
 */
#pragma once

#include "platform/graphics/material.h"
#include "platform/graphics/mesh.h"
#include "platform/graphics/renderer.h"
#include "platform/graphics/scene_object.h"
#include "platform/graphics/shader.h"
#include "platform/graphics/texture_2d.h"
#include "tests/support/offscreen.h"

namespace platform
{

using namespace base::literals;

// Sprites of one quad each, for a test's time.
class TestScene
{
public:
    // `box` from its bottom left corner, with the whole texture.
    SceneObject& Add(const base::Rect& box, const base::Color& color, Texture* texture = nullptr,
        std::string_view material = "Materials/SpriteMat")
    {
        const base::Ref<SceneObject> object = objects.emplace_back(base::New<SceneObject>("sprite"));
        const float w = box.width, h = box.height;
        object->SetLocalPosition({box.x, box.y});
        Mesh& mesh = object->OwnMesh();
        // Top left, bottom left, bottom right, top right; the UVs follow the same order, with v =
        // 1 at the top.
        mesh.SetVertices(std::array<base::Vector3, 4>{{{0, h}, {0, 0}, {w, 0}, {w, h}}});
        mesh.SetUVs(std::array<base::Vector2, 4>{{{0, 1}, {0, 0}, {1, 0}, {1, 1}}});
        mesh.SetColors(std::array<base::Color, 4>{color, color, color, color});
        // Both triangles run clockwise with y up: 0, 3, 1 and 3, 2, 1.
        mesh.SetIndices(std::array<std::int32_t, 6>{0, 3, 1, 3, 2, 1});
        object->SetMaterial(Material::Load(material));
        object->GetMaterial()->SetMainTexture(texture);
        // The first sprite gets 999, the second 998. Higher keys are drawn first, so lower ones
        // cover them.
        object->SetSortKey(1000 - int(objects.size())); // later ones in front
        return *object;
    }

    std::vector<base::Ref<SceneObject>> objects;
};

inline base::Ref<Texture2D> OneColor(base::Color32 color, int width = 4, int height = 4)
{
    return base::New<Texture2D>(Picture{width, height, std::vector<base::Color32>(std::size_t(width) * height, color)});
}

inline testing::AssertionResult Near(base::Color32 a, base::Color32 b, int most = 2)
{
    // The worst channel decides and `most` itself is still near: 10 against 12 passes by default,
    // 10 against 13 doesn't.
    const int off = std::max({std::abs(a.r - b.r), std::abs(a.g - b.g), std::abs(a.b - b.b), std::abs(a.a - b.a)});
    if (off <= most)
        return testing::AssertionSuccess();
    // As ints, the channels are printed as numbers and not as characters.
    const auto text = [](base::Color32 c) { return testing::PrintToString(std::array<int, 4>{c.r, c.g, c.b, c.a}); };
    return testing::AssertionFailure() << text(a) << " is not near " << text(b);
}

}
