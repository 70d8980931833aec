/*
 * Fixtures that give a test a small offscreen window, a camera and a root node to hang nodes
 * under. Window size and camera live in the EngineSettings singleton, so SetUp writes them anew
 * before a test starts. A test adds its nodes under root and calls Draw, which runs one engine
 * pass and returns the pixels, and At then reads one of them as a colour string.
 */
#pragma once

#include "engine/app/frame.h"
#include "engine/display/graphic_factory.h"
#include "engine/display/node/drawable.h"
#include "engine/display/ortho_camera.h"
#include "engine/display/sprite/simple_sprite.h"
#include "engine/foundation/engine_settings.h"
#include "platform/graphics/render_texture.h"
#include "tests/support/offscreen.h"

// A display tree on a small screen that tests can draw and look at.
class DisplayScene : public testing::Test
{
protected:
    void SetUp() override
    {
        OpenOffscreenWindow();
        engine::EngineSettings& settings = engine::EngineSettings::Instance();
        settings.ScreenWidth = width;
        settings.ScreenHeight = height;
        settings.Default2DCamera = base::New<engine::OrthoCamera>();
        // The matrix is computed once the screen size is in the settings; SetScreen keeps the same
        // order when the size changes.
        settings.Default2DCamera->UpdateCameraMatrix();
        root = base::New<engine::Drawable>();
        root->SetY(-height);
        engine::Drawable::SetRoot(root);
    }

    // Another size, for tests that click.
    void SetScreen(int w, int h)
    {
        // Window, settings, camera and root take the new size, but Draw goes on asking for a
        // picture of width by height.
        OpenOffscreenWindow(w, h);
        engine::EngineSettings& settings = engine::EngineSettings::Instance();
        settings.ScreenWidth = w;
        settings.ScreenHeight = h;
        settings.Default2DCamera->UpdateCameraMatrix();
        root->SetY(float(-h));
    }

    // Graphics of the interface: five white frames each, cut in nine where code asks for it.
    void MakeGraphics(std::initializer_list<const char*> names, std::int32_t w = 40, std::int32_t h = 40)
    {
        engine::GraphicFactory& factory = engine::GraphicFactory::Instance();
        for (const char* name : names) {
            const auto graphic = base::New<engine::GraphicDef>();
            // Counting up first makes 1 the first ID, so 0 is not handed out.
            graphic->ID = ++lastGraphicID;
            graphic->SetName(name);
            graphic->Sequences.push_back(base::New<engine::SpriteSequenceDef>());
            // The vector holds a reference for as long as the fixture lives. The local one is used
            // up before the next emplace_back can move the elements.
            const auto& texture = textures.emplace_back(base::New<platform::Texture2D>(w, h));
            const std::int32_t id = factory.GetTextureManager().AddTextureToCache(texture, name, 1, false);
            // The frames share one texture and its full w by h area, so they look alike.
            for (int frame = 0; frame < 5; ++frame)
                graphic->Sequences[0]->AddFrame(id, {}, {0, 1, 1, 1}, {0, 0, float(w), float(h)}, 1);
            graphic->SetLoaded();
            factory.AddGraphicDef(graphic);
        }
    }

    // A box of one colour.
    base::Ref<engine::Drawable> Box(float x, float y, int w, int h, const base::Color& color)
    {
        auto box = base::New<engine::Drawable>();
        box->Sprite().SetAsBox(w, h, color);
        box->SetXYUnrounded(x, y);
        // The box has no parent yet and must be added to the tree before Draw can show it.
        return box;
    }
    static void Pass(float seconds, bool draws = true) { engine::RunPass({seconds, seconds, draws}); }
    platform::Picture Draw(float seconds = 0)
    {
        // The pass comes first so that the picture shows changes made since the last one.
        Pass(seconds);
        return DrawScene(width, height, 1, base::Color::Black);
    }
    // "RRGGBB", y from the top as nodes have it.
    static std::string At(const platform::Picture& picture, int x, int y)
    {
        // Picture rows count from the bottom: in a picture 80 high, y 0 reads row 79.
        const base::Color32 c = picture.At(x, picture.height - 1 - y);
        return base::Color{float(c.r) / 255, float(c.g) / 255, float(c.b) / 255, 1}.HexDigits();
    }

    static constexpr int width = 100, height = 80;
    const base::Color red{1, 0, 0, 1}, green{0, 1, 0, 1}, blue{0, 0, 1, 1};
    base::Ref<engine::Drawable> root;
    std::vector<base::Ref<platform::Texture2D>> textures;
    std::int32_t lastGraphicID = 0;
};

// The game's own camera sees the same small screen, for pictures that code takes.
class PictureScene : public DisplayScene
{
protected:
    void SetUp() override
    {
        // The base must run first, because it makes the camera used below.
        DisplayScene::SetUp();
        engine::OrthoCamera& camera = *engine::EngineSettings::Instance().Default2DCamera;
        camera.target = base::New<platform::RenderTexture>(width, height);
        // Computed again now that the camera has a target.
        camera.UpdateCameraMatrix();
    }
};
