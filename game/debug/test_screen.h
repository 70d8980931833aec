#pragma once

#include "engine/app/game_screen.h"
#include "engine/display/forward.h"
#include "game/battle/forward.h"
#include "game/names.h"

namespace game
{

class ScreenTest;

// Covers the battle, which goes on, with tests that need the whole screen: one at a time.
class TestScreen : public engine::GameScreen
{
public:
    static void Show(OstvarsGameController&);

    explicit TestScreen(OstvarsGameController&);
    void Hide() override;
    void Resize(std::int32_t width, std::int32_t height) override;
    void Update(float elapsed) override;

private:
    void AddButton(std::string_view graphic, std::string_view label, Vector2 size, Callback<void()> chosen);
    void Begin(Ref<ScreenTest>); // none: only ends the one before

    OstvarsGameController& controller;
    Ref<engine::Drawable> background;
    std::vector<Ref<engine::DrawableButton>> buttons;
    Ref<ScreenTest> shown;
};

}
