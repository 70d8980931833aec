#include "engine/core/mouse_updater.h"
#include "engine/display/drawable_event_dispatcher.h"
#include "platform/input/injected_input.h"
#include "platform/input/input.h"
#include "tests/engine/display_scene.h"

namespace engine
{

using platform::InjectedInput;

struct Listener : base::Object {
    std::string heard;
    void Down() { heard += 'd'; }
    void Up() { heard += 'u'; }
    void Click() { heard += 'c'; }
    void Container() { heard += 'C'; }
    void Flick() { heard += 'f'; }
    void Enter() { heard += 'e'; }
    void Exit() { heard += 'x'; }

    void ListenTo(Drawable& node)
    {
        DrawableEventDispatcher& events = node.Events();
        events.MouseDown.Add(base::Bind<&Listener::Down>(this));
        events.MouseUp.Add(base::Bind<&Listener::Up>(this));
        events.MouseClick.Add(base::Bind<&Listener::Click>(this));
        events.ContainerMouseClick.Add(base::Bind<&Listener::Container>(this));
        events.MouseFlick.Add(base::Bind<&Listener::Flick>(this));
        events.MouseEnter.Add(base::Bind<&Listener::Enter>(this));
        events.MouseExit.Add(base::Bind<&Listener::Exit>(this));
    }
};

class Mouse : public DisplayScene
{
protected:
    void SetUp() override
    {
        DisplayScene::SetUp();
        platform::Input::Reset();
        MouseUpdater::Instance().SetCamera(EngineSettings::Instance().Default2DCamera);
        left = Box(0, 0, 128, 256, red);
        right = Box(128, 0, 128, 256, green);
        root->SetY(-256);
        root->addChild(left);
        root->addChild(right);
        Pass(0);
        onLeft = base::New<Listener>();
        onRight = base::New<Listener>();
        onLeft->ListenTo(*left);
        onRight->ListenTo(*right);
    }
    // Until all that was posted has happened, in frames of this length.
    void Play(float seconds = 0.05f)
    {
        do {
            platform::Input::BeginFrame();
            MouseUpdater::Instance().Update(seconds);
        } while (!platform::Input::IsIdle());
        MouseUpdater::Instance().Update(0); // another pass of the same frame changes nothing
    }
    void Drag(base::Vector2 from, base::Vector2 to, int frames, float seconds)
    {
        InjectedInput::Drag(from, to, frames);
        Play(seconds);
    }

    base::Ref<Drawable> left, right;
    base::Ref<Listener> onLeft, onRight;
};

TEST_F(Mouse, ClicksStayOnTheirNode)
{
    InjectedInput::Click({20, 100});
    Play();
    EXPECT_EQ(onLeft->heard, "deucC");
    EXPECT_EQ(MouseUpdater::Instance().MousePos, (base::Vector2{20, 156}));

    onLeft->heard.clear();
    Drag({120, 100}, {140, 100}, 30, 0.1f); // released over the other one
    EXPECT_EQ(onLeft->heard, "dx");
    EXPECT_EQ(onRight->heard, "eu");

    onLeft->heard.clear();
    Drag({20, 100}, {60, 100}, 30, 0.1f); // too far for a click, too slow for a flick
    EXPECT_EQ(onLeft->heard, "deu");
}

TEST_F(Mouse, HoversWithoutAPress)
{
    InjectedInput::MoveTo({20, 100});
    Play();
    InjectedInput::MoveTo({200, 100});
    Play();
    EXPECT_EQ(onLeft->heard, "ex");
    EXPECT_EQ(onRight->heard, "e");
}

TEST_F(Mouse, SwipesAreFlicks)
{
    Drag({10, 10}, {110, 10}, 3, 0.02f);
    EXPECT_TRUE(onLeft->heard.ends_with("uf")) << onLeft->heard;
    EXPECT_GT(MouseUpdater::Instance().MouseVelocityVec().x, 0);
}

}
