#pragma once

#include "engine/display/node/drawable.h"
#include "game/names.h"

namespace game
{

// A test on the test screen. Lives until Close.
class ScreenTest : public engine::Drawable
{
public:
    virtual void Update(float) { } // seconds
    virtual void Close() { }
};

struct ScreenTestInfo {
    std::string_view Label;
    Ref<ScreenTest> (*Make)();
};
std::span<const ScreenTestInfo> ScreenTests(); // the first one is shown at first

Ref<ScreenTest> MakeStageTest(); // game_stage.cpp
Ref<ScreenTest> MakeGamepadTest(); // game_pad_test.cpp

}
