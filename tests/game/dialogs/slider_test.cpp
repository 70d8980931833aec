/*
 * Drives a slider through its setters, the pointer, the wheel and the gamepad stick and checks the
 * value that results. The fixture puts a fresh slider on the screen and collects in told what
 * OnChange reports. Pointer tests call Layout first, because click positions are worked out from
 * the bar's bounds on screen.
 */
#include "game/dialogs/widgets/slider.h"

#include "engine/ui/gamepad/gamepad_button.h"
#include "tests/game/dialogs/dialog_screen.h"

namespace game
{

class Sliders : public DialogScreen
{
protected:
    void SetUp() override
    {
        DialogScreen::SetUp();
        MakeGraphics({"SliderTrack", "SliderBarFilled", "SliderButton", "UI_PickerArrow"});
        slider = New<Slider>();
        root->addChild(slider);
        slider->OnChange = Bind(listener.Get(), [this](std::int32_t value) { told.push_back(value); });
    }

    // Injected pointer y runs opposite to ScreenBounds on the 600 high screen, hence the
    // subtraction. Time runs until the input is idle, so the click has been handled on return.
    void Press(float part)
    {
        const Rect bar = slider->getChildAt(0)->ScreenBounds();
        platform::InjectedInput::Click({bar.x + part * bar.width, 600 - bar.y - bar.height / 2});
        do
            Play(0.1f);
        while (!platform::Input::IsIdle());
    }

    Ref<Slider> slider;
    std::vector<std::int32_t> told;
};

TEST_F(Sliders, StayInTheirRange)
{
    // Init itself reports 3. Then 50 is cut to 40, 0 is raised to 1 and reported again when
    // repeated, and StopAtValue holds the last 7 down to 5.
    slider->Init(3, 1, 40);
    for (const std::int32_t value : {50, 0, 0, 7})
        slider->SetValue(value);
    slider->StopAtValue = 5;
    slider->SetValue(7);
    EXPECT_EQ(told, (std::vector<std::int32_t>{3, 40, 1, 1, 7, 5}));
}

TEST_F(Sliders, TakeLargerStepsBeyondTheBaseAmount)
{
    slider->Init(1, 1020, ChunkedSliderConfig());
    EXPECT_EQ(slider->MaxValue(), 69);
    // Past raw 49 each step adds 50, so 68 gives 50 + 19 * 50 = 1000; 69 would give 1050 and is
    // cut to 1020.
    for (const auto& [raw, value] : {std::pair(0, 1), {49, 50}, {50, 100}, {68, 1000}, {69, 1020}}) {
        slider->SetValue(raw);
        EXPECT_EQ(slider->Value(), value);
    }
}

TEST_F(Sliders, AreLetGoWhenAKeyClosesTheirDialog)
{
    slider->Layout(300, 20);
    slider->Init(0, 0, 10);
    const auto dialog = New<engine::Dialog>(root);
    dialog->ShowDialog(true);
    const Rect bar = slider->getChildAt(0)->ScreenBounds();
    platform::InjectedInput::MoveTo({bar.x + bar.width / 2, 600 - bar.y - bar.height / 2});
    platform::InjectedInput::Press();
    Play(0.1f);
    EXPECT_EQ(slider->Value(), 5);
    // The button is still held, so a drag that outlived the dialog would follow the next move to
    // the left end and give 0.
    dialog->Hide(true);
    platform::InjectedInput::MoveTo({bar.x, 600 - bar.y});
    Play(0.1f);
    EXPECT_EQ(slider->Value(), 5);
    platform::InjectedInput::Release();
    Play(0.1f);
}

TEST_F(Sliders, FollowThePointerAndTheStick)
{
    slider->Layout(300, 20);
    slider->Init(0, 0, 10);
    Press(0.5f);
    EXPECT_EQ(slider->Value(), 5);
    Press(0.99f);
    EXPECT_EQ(slider->Value(), 10);
    // Turns of 0.1 must add up: twenty make 2, from 10 to 8.
    for (int i = 0; i < 20; ++i) { // a touchpad
        platform::InjectedInput::Wheel(0.1f);
        Play(0.02f);
    }
    EXPECT_EQ(slider->Value(), 8);
    platform::InjectedInput::Wheel(-2);
    Play(0.02f);
    EXPECT_EQ(slider->Value(), 10);
    const auto push = [this](engine::GamepadAxisMode mode, float x) {
        slider->OnGamepadAxis(engine::GamepadAxis::LeftStick, mode, {x, 0});
        return slider->Value();
    };
    using enum engine::GamepadAxisMode;
    // A second push the same way moves two. Turning round or a release brings the step back to
    // one, so the last push gives 9, not 10.
    EXPECT_EQ(push(Impulse, -1), 9);
    EXPECT_EQ(push(Impulse, -1), 7);
    EXPECT_EQ(push(Impulse, 1), 8);
    push(Release, 0);
    EXPECT_EQ(push(Impulse, 1), 9);
}

}
