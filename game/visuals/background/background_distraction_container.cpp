/*
 * Tells listeners when a spot of the scenery scrolls onto or off the screen. Init places it and
 * starts a delay, after which Update compares its position with the last known state and reports
 * only changes. Init clears the callbacks through TearDown, so listeners must be added after it.
 */
#include "game/visuals/background/background_distraction_container.h"

#include "engine/foundation/engine_settings.h"

namespace game
{

namespace
{

constexpr float Delay = 3;
constexpr float BeyondScreen = 100;

float ScreenWidth()
{
    return float(engine::EngineSettings::Instance().ScreenWidth);
}

}

void BackgroundDistractionContainer::Init(const BackgroundDistractionDef& of)
{
    TearDown();
    SetPosition({float(of.X), float(of.Y)});
    entry = of;
    delay.Start(Delay, Bind<&BackgroundDistractionContainer::Activate>(this));
}

void BackgroundDistractionContainer::TearDown()
{
    delay.Stop();
    SetPosition({-1, -1});
    OnScreenEnter = {};
    OnScreenExit = nullptr;
    entry.reset();
    watches = onScreen = false;
    RemoveAllChildren();
}

// Takes the first reading without a callback. On a screen 1920 wide, x up to 2020 counts as on
// screen.
void BackgroundDistractionContainer::Activate()
{
    watches = true;
    const float x = float(ScreenX());
    onScreen = x >= -Width() && x <= ScreenWidth() + BeyondScreen;
}

void BackgroundDistractionContainer::Update()
{
    if (!watches)
        return;
    const float x = float(ScreenX());
    if (onScreen && (x < -Width() || x > ScreenWidth() + BeyondScreen)) {
        onScreen = false;
        OnScreenExit();
    } else if (!onScreen && x > -Width() && x - BeyondScreen < ScreenWidth()) {
        onScreen = true;
        OnScreenEnter(*this);
    }
}

}
