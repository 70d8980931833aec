#include "game/debug/screen_test.h"

#include "base/log.h"
#include "base/number.h"
#include "base/scoped.h"
#include "base/text.h"
#include "engine/core/simple_timer.h"
#include "engine/core/util/utils_random.h"
#include "engine/display/mouse_updater.h"
#include "engine/foundation/engine_settings.h"
#include "engine/foundation/utils_number.h"
#include "engine/ui/kit.h"
#include "game/app/game_settings.h"
#include "game/debug/test_graphic_box_contents.h"
#include "game/defs/items/familiar_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/resetscreen/reset_background.h"
#include "game/visuals/effects/particle_system.h"
#include "game/visuals/familiars/familiar.h"

namespace game
{

using engine::Drawable;
using engine::MouseUpdater;
using engine::Utils::GetRandom;
using engine::Utils::RandomFloat;
using engine::Utils::RandomFloatInRange;

namespace
{

Vector2 Screen()
{
    return engine::EngineSettings::Instance().ScreenSize();
}

Vector2 AnyPlace()
{
    return Screen() * Vector2{RandomFloat(), RandomFloat()};
}

// --- A viewer for any graphic

class ViewerTest : public ScreenTest
{
public:
    ViewerTest()
    {
        addChild(viewer);
        viewer->Init();
        viewer->Layout(980, 670); // what is found stands at its right, also on the smallest screen
    }
    void Close() override { viewer->Closed(); }

private:
    Ref<TestGraphicBoxContents> viewer = New<TestGraphicBoxContents>();
};

// --- All familiars. Their hats can be dragged, and the log tells where they are, as definitions have it.

class FamiliarsTest : public ScreenTest
{
public:
    FamiliarsTest()
    {
        constexpr std::size_t inRow = 12;
        const base::Scoped withHats(GameSettings::Instance().FamiliarHatsEnabled, true);
        for (const Ref<FamiliarDef>& def : OstvarsGameDataSet::Instance().FamiliarDefines()) {
            const std::size_t place = familiars.size();
            familiars.push_back(New<Familiar>());
            familiars.back()->Init(nullptr, *def);
            familiars.back()->SetPosition({100.f * float(place % inRow + 1), 100.f * float(place / inRow + 1)});
            addChild(familiars.back());
        }
        engine::AddButton(*this, "Button_SimpleBlue", "Export!", {}, {666, 600})->OnClick
            = Bind<&FamiliarsTest::WriteHats>(this);
        MouseUpdater::Instance().MouseDown.Add(Bind<&FamiliarsTest::Grab>(this));
        MouseUpdater::Instance().MouseMove.Add(Bind<&FamiliarsTest::Drag>(this));
        MouseUpdater::Instance().MouseUp.Add(Bind<&FamiliarsTest::Drop>(this));
    }
    void Update(float elapsed) override
    {
        for (const Ref<Familiar>& familiar : familiars)
            familiar->Update(elapsed);
    }
    void Close() override
    {
        MouseUpdater::Instance().MouseDown.Remove(Bind<&FamiliarsTest::Grab>(this));
        MouseUpdater::Instance().MouseMove.Remove(Bind<&FamiliarsTest::Drag>(this));
        MouseUpdater::Instance().MouseUp.Remove(Bind<&FamiliarsTest::Drop>(this));
        for (const Ref<Familiar>& familiar : familiars)
            familiar->Clear();
    }

private:
    void Grab(Vector2 pointer)
    {
        for (const Ref<Familiar>& familiar : familiars)
            if (familiar->Hat()->ScreenBounds().Contains(pointer)) {
                grabbed = familiar;
                grabbedAt = pointer - familiar->Def().HatPosition;
            }
    }
    void Drag(Vector2 pointer)
    {
        if (!grabbed)
            return;
        grabbed->Def().HatPosition = pointer - grabbedAt;
        grabbed->Hat()->SetPosition(grabbed->Def().HatPosition); // unless it follows a head, from the next update on
    }
    void Drop() { grabbed = nullptr; }

    void WriteHats() const
    {
        for (const Ref<Familiar>& familiar : familiars) {
            const FamiliarDef& def = familiar->Def();
            Json hat;
            hat.Set("x"_sym, std::int32_t(std::round(def.HatPosition.x)));
            hat.Set("y"_sym, std::int32_t(std::round(def.HatPosition.y)));
            hat.Set("scale"_sym, base::RoundEven(def.HatScale * 100) / 100);
            hat.Set("r"_sym, def.HatRotation);
            hat.Set("graphic_id"_sym, def.HatGraphicID);
            base::Log::Info(base::Concat(def.ID, " ", def.Name, ": \"hat\": ", hat.Write()));
        }
    }

    std::vector<Ref<Familiar>> familiars;
    Ref<Familiar> grabbed; // by its hat
    Vector2 grabbedAt;
};

// --- Many graphics and texts

class GraphicsTest : public ScreenTest
{
public:
    GraphicsTest()
    {
        for (std::int32_t i = 0; i < 1000; ++i)
            engine::AddGraphic(*this, "Icon_GoldFind", AnyPlace());
    }
};

class TextsTest : public ScreenTest
{
public:
    TextsTest()
    {
        for (std::int32_t i = 0; i < 3000; ++i)
            texts.push_back(engine::AddLabel(*this, "", fonts[std::size_t(i) % std::size(fonts)], {.outlined = true}));
        Change();
    }
    void Update(float elapsed) override
    {
        sinceChange += elapsed;
        if (sinceChange <= 1)
            return;
        sinceChange -= 1;
        Change();
    }

private:
    static constexpr std::string_view fonts[]{"Verdana12", "Verdana16", "Verdana14"};

    void Change()
    {
        for (const Ref<Drawable>& text : texts) {
            engine::ChangeText(*text, engine::Utils::FormatBigNumber(GetRandom(1000, 10000)));
            text->SetPosition(AnyPlace());
        }
    }

    std::vector<Ref<Drawable>> texts;
    float sinceChange = 0; // seconds
};

// --- Nodes that walk about, sorted by their distance

class Walker : public Drawable
{
public:
    Walker()
    {
        static constexpr Color colors[]{{0, 1, 0, 1}, {1, 0, 0, 1}, {1, 0.92f, 0.02f, 1}, {1, 0, 1, 1}, {0, 0, 0, 1},
            {0, 0, 1, 1}, {0, 1, 1, 1}, {0.5f, 0.5f, 0.5f, 1}};
        const Color tint = colors[GetRandom(0, std::int32_t(std::size(colors)))];
        const auto vary = [](float channel) { return channel + RandomFloatInRange(-0.2f, 0.2f); };
        engine::AddGraphic(*this, "Icon_Settings", {0, -40})->SetTint({vary(tint.r), vary(tint.g), vary(tint.b), 1});
        const Ref<Drawable> shadow = engine::AddPanel(*this, "circle_16", {0, -4, 40, 10});
        shadow->SetTint(Color::Black);
        shadow->SetAlpha(0.26f);
        Walk(0);
    }

    void Walk(float elapsed)
    {
        const Vector2 way = target - place;
        const float step = speed * elapsed;
        if (way.Length() < 0.001f)
            target = AnyTarget();
        else
            place = way.Length() > step ? place + way.Normalized() * step : target;
        const float scale = 1 - (place.y + half) / (4 * half); // further back they are smaller
        SetXYUnrounded({scale * place.x + Screen().x / 2, half * scale});
        SetScale(scale);
        SetZ(-place.y);
    }

private:
    static constexpr float half = 500; // the ground's half length and width

    static Vector2 AnyTarget() { return {RandomFloatInRange(-half, half), RandomFloatInRange(-half, half)}; }

    Vector2 place = AnyTarget(); // across, and to the back
    Vector2 target = AnyTarget();
    float speed = RandomFloatInRange(40, 90); // a second
};

class WalkersTest : public ScreenTest
{
public:
    WalkersTest()
    {
        SetContainerSortMode(SortMode::Z);
        ground->SetZ(-999999);
    }
    void Update(float elapsed) override
    {
        ground->SetWidth(Screen().x); // the window may have changed
        ground->SetHeight(Screen().y);
        for (const Ref<Walker>& walker : walkers)
            walker->Walk(elapsed);
        for (std::size_t i = 0; i < most - walkers.size(); ++i) { // half of those missing come in each frame
            walkers.push_back(New<Walker>());
            addChild(walkers.back());
        }
    }

private:
    static constexpr std::size_t most = 200;

    Ref<Drawable> ground = engine::AddBox(*this, {0, 0, Screen().x, Screen().y}, Color::White);
    std::vector<Ref<Walker>> walkers;
};

// --- A flame of five kinds of particles

class FireTest : public ScreenTest
{
public:
    FireTest()
    {
        struct Layer {
            std::string_view Graphic;
            float Seconds;
            Vector2 Jitter;
            std::array<float, 3> Scales; // at the beginning, in the middle, at the end
            std::vector<std::pair<float, float>> Alphas; // and when
        };
        const Layer layers[]{
            {"Effect_FlameBreath_Particle4", 0.54f, {600, 900}, {0.2f, 3, 1}, {{1, 0}, {0, 1}}},
            {"Effect_FlameBreath_Particle3", 0.42f, {600, 600}, {0.2f, 3, 1}, {}},
            {"Effect_FlameBreath_Particle2copy", 0.3f, {600, 450}, {0.2f, 3, 1}, {{1, 0}, {1, 0.7f}, {0, 1}}},
            {"Effect_FlameBreath_Particle1", 0.3f, {600, 360}, {0.2f, 1.5f, 0.5f}, {{1, 0}, {1, 0.7f}, {0, 1}}},
            {"Effect_FlameBreath_Particle5", 0.6f, {600, 720}, {0.2f, 3, 1}, {{0, 0}, {1, 1}}}, // smoke
        };
        for (const Layer& layer : layers) {
            const auto fire = New<ParticleSystem>();
            fire->SetParticleGraphic(layer.Graphic);
            fire->SetTimeToLive(layer.Seconds);
            fire->SpawnRate = 100;
            fire->SpawnShape = ParticleSystem::GetRadiusSpawnShape(4);
            fire->InitialVelocity = {1800, 0};
            fire->VelocityJitter = layer.Jitter;
            for (const float scale : layer.Scales)
                fire->ScaleLerp.Add({scale, scale});
            for (const auto& [alpha, when] : layer.Alphas)
                fire->AlphaLerp.Add(alpha, when);
            fire->SetPosition({0, Screen().y / 2});
            addChild(&fire->ParticleLayer());
            addChild(fire);
            fire->Activate(nullptr);
            fires.push_back(fire);
        }
    }
    void Close() override
    {
        for (const Ref<ParticleSystem>& fire : fires) {
            fire->Deactivate();
            fire->RemoveAllParticles();
        }
    }

private:
    std::vector<Ref<ParticleSystem>> fires;
};

// --- What lies behind the results of an adventure

class ResetBackgroundTest : public ScreenTest
{
public:
    ResetBackgroundTest()
    {
        background->Cover(std::int32_t(Screen().x), std::int32_t(Screen().y));
        addChild(background);
        loading.Start(10, Bind(this, [this] { background->PanUp(30); }));
    }
    void Close() override
    {
        loading.Stop();
        background->FinishPan();
    }

private:
    Ref<ResetBackground> background = New<ResetBackground>();
    engine::SimpleTimer loading;
};

template <class T>
Ref<ScreenTest> Make()
{
    return New<T>();
}

}

std::span<const ScreenTestInfo> ScreenTests()
{
    static constexpr ScreenTestInfo tests[]{{"Viewer", Make<ViewerTest>}, {"Familiars", Make<FamiliarsTest>},
        {"Graphics", Make<GraphicsTest>}, {"Texts", Make<TextsTest>}, {"Walkers", Make<WalkersTest>},
        {"Fire", Make<FireTest>}, {"Reset Screen", Make<ResetBackgroundTest>}, {"3D", MakeStageTest},
        {"Gamepad", MakeGamepadTest}};
    return tests;
}

}
