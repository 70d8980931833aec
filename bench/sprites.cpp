// Drawing many sprites at 1920 x 1080, each frame finished before the next one begins. The baseline fills as many
// pixels with a few large sprites: what the machine needs for that no engine can save.
#include "platform/app/window.h"
#include "platform/graphics/camera_2d.h"
#include "platform/graphics/graphics.h"
#include "platform/graphics/material.h"
#include "platform/graphics/mesh.h"
#include "platform/graphics/renderer.h"
#include "platform/graphics/scene_object.h"
#include "platform/graphics/texture_2d.h"

#include <chrono>
#include <cstdio>
#include <cstdlib>

using namespace platform;
using base::New;
using base::Ref;

namespace
{

// Together the sprites cover 20,000 x 32 x 32 = 20,480,000 pixels, nearly ten screens of
// 2,073,600. Disc and the clamp in Measure have 16 and 15.5 written out as half of size, so they
// must change with it.
constexpr int width = 1920, height = 1080, sprites = 20'000, size = 32;

Ref<Texture2D> Disc()
{
    Picture picture{size, size, std::vector<base::Color32>(size * size)};
    for (int y = 0; y < size; ++y)
        for (int x = 0; x < size; ++x) {
            // 15.5 is the middle between pixels 0 and 31. The result is the distance to the rim,
            // and clamping it gives a soft edge one pixel wide: pixel (0, 15) lies 15.508 from the
            // middle, which leaves 0.492 and an alpha of 125, while the corners go below zero and
            // become transparent.
            const float inside = 16 - std::hypot(float(x) - 15.5f, float(y) - 15.5f);
            picture.At(x, y)
                = {std::uint8_t(x * 8), std::uint8_t(y * 8), 128, std::uint8_t(std::clamp(inside, 0.0f, 1.0f) * 255)};
        }
    return New<Texture2D>(std::move(picture));
}

struct Scene {
    Ref<Texture2D> texture = Disc();
    Ref<Material> material = Material::Load("Materials/SpriteMat");
    Ref<SceneObject> root = New<SceneObject>("root");
    std::vector<Ref<SceneObject>> objects;
    std::uint32_t seed = 1;

    Scene() { material->SetMainTexture(texture); }

    float Random(int below)
    {
        // Unsigned arithmetic wraps at 32 bits by definition, and the seed starts at 1 in every
        // Scene, so each run places its sprites alike.
        seed = seed * 1664525 + 1013904223;
        // Dropping the low 8 bits leaves 24, which a float holds exactly; the quotient therefore
        // stays below 1 and the result below the limit.
        return float(seed >> 8) / float(1 << 24) * float(below);
    }
    // The reference stays good while more sprites are added: the vector may move its Refs, but not
    // the objects they point to.
    SceneObject& Add(float w, float h)
    {
        const Ref<SceneObject> object = objects.emplace_back(New<SceneObject>("sprite"));
        Mesh& mesh = object->OwnMesh();
        mesh.SetVertices(
            std::array<base::Vector3, 4>{{{-w / 2, h / 2}, {-w / 2, -h / 2}, {w / 2, -h / 2}, {w / 2, h / 2}}});
        mesh.SetUVs(std::array<base::Vector2, 4>{{{0, 1}, {0, 0}, {1, 0}, {1, 1}}});
        mesh.SetColors(
            std::array<base::Color, 4>{base::Color::White, base::Color::White, base::Color::White, base::Color::White});
        // Two triangles that share the diagonal from corner 3 to corner 1.
        mesh.SetIndices(std::array<std::int32_t, 6>{0, 3, 1, 3, 2, 1});
        object->SetMaterial(material);
        object->SetParent(root);
        // The new object is already counted, so the keys run from 199,999 down to 180,000 for
        // 20,000 sprites and no two are equal.
        object->SetSortKey(200'000 - int(objects.size()));
        return *object;
    }
};

// The median of 45 frames after 5 to warm up.
template <class Change>
double MillisecondsAFrame(Camera2D& camera, Change change)
{
    std::vector<double> times;
    for (int frame = 0; frame < 50; ++frame) {
        // Work left over from before must be done when the clock starts, or this frame would pay
        // for it. The second Finish makes the time include the drawing itself and not just the
        // handing over of commands.
        Graphics::Finish();
        const auto start = std::chrono::steady_clock::now();
        change(frame);
        Renderer::TakeCounts();
        camera.Render();
        Graphics::Finish();
        const std::chrono::duration<double, std::milli> time = std::chrono::steady_clock::now() - start;
        if (frame >= 5)
            times.push_back(time.count());
        // Swapped after the time is taken, so waiting for the display doesn't count.
        Window::Swap();
    }
    std::sort(times.begin(), times.end());
    return times[times.size() / 2];
}

void Measure(Camera2D& camera, bool withBaseline)
{
    double fill = 0;
    if (withBaseline) {
        Scene large;
        // Whole-number division: 20,480,000 / 2,073,600 gives 9 sprites of the full screen.
        for (int i = 0; i < sprites * size * size / (width * height); ++i)
            large.Add(width, height).SetLocalPosition({width / 2, height / 2});
        fill = MillisecondsAFrame(camera, [](int) { });
        std::printf("baseline: as many pixels in large sprites: %.1f ms\n", fill);
    }
    base::Object::Sweep();

    Scene scene;
    for (int i = 0; i < sprites; ++i)
        scene.Add(size, size)
            .SetLocalPosition({size / 2 + scene.Random(width - size), size / 2 + scene.Random(height - size)});
    const auto move = [&](int frame) {
        for (std::size_t i = 0; i < scene.objects.size(); ++i) {
            SceneObject& object = *scene.objects[i];
            const float way = float(i % 7) - 3;
            base::Vector3 place = object.LocalPosition();
            // The steps run from -3 to 3 pixels a frame, and every seventh sprite only turns. The
            // clamp keeps the middle half a sprite away from the sides.
            place.x = std::clamp(place.x + way, 16.0f, width - 16.0f);
            object.SetLocal(place, float(frame) * 0.05f + float(i), {1, 1, 1});
        }
    };
    // Standing still is measured first because move changes the places for good.
    const double still = MillisecondsAFrame(camera, [](int) { });
    const double moving = MillisecondsAFrame(camera, move);
    // Read before anything else is rendered, so these are the counts of the last moving frame.
    const int calls = Renderer::GetCounts().drawCalls;
    if (withBaseline)
        std::printf("20,000 sprites that stand still: %.1f ms\n"
                    "20,000 moving, turning sprites: %d draw call%s, %.2f x the baseline, %.1f ms a frame\n",
            still, calls, calls == 1 ? "" : "s", moving / fill, moving);
    else
        std::printf("without drawing, that is the engine's own part: still %.2f, moving %.2f ms\n", still, moving);
}

}

int main()
{
    // The final 0 keeps a driver that the caller has already set. It has to come before the window
    // is opened.
    setenv("SDL_VIDEODRIVER", "offscreen", 0);
    const Ref<Camera2D> camera = New<Camera2D>();
    camera->SetView({0, 0, width, height}, 1);
    // The first round runs on the null window and gives the engine's share alone; its figures are
    // printed even if the real window then fails to open.
    Window::OpenNull(width, height);
    Measure(*camera, false);
    base::Object::Sweep();
    if (!Window::Open({"sprites", width, height, false, true}))
        return 1;
    Measure(*camera, true);
    Window::Close();
}
