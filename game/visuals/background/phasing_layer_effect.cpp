/*
 * Fades a set of drawables in and out together along a curve and brings rain while they are below
 * full alpha. Clear picks the curve by the user's flashing option and has to run before the first
 * Update, hence the call in the constructor. Until AddElement has supplied something, Update does
 * nothing and the cycle stands still.
 */
#include "game/visuals/background/phasing_layer_effect.h"

#include "engine/display/node/drawable.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/user/account/user_options.h"
#include "game/visuals/effects/rain_effect.h"

namespace game
{

namespace
{

constexpr float CycleTime = 30;

struct Key {
    float alpha;
    float at; // part of the cycle
};
// Hidden for the first 3 seconds, flickers up until 4.05, stays full until 21 and is gone again at
// 22.2.
constexpr Key Flickering[] = {{0, 0}, {0, 0.1f}, {0.5f, 0.11f}, {0.3f, 0.12f}, {0, 0.125f}, {0.8f, 0.13f},
    {0.2f, 0.132f}, {1, 0.135f}, {1, 0.7f}, {0.5f, 0.71f}, {0.3f, 0.72f}, {0, 0.725f}, {0.8f, 0.73f}, {0.2f, 0.732f},
    {1, 0.732f}, {0, 0.74f}, {0, 1}};
constexpr Key Calm[] = {{0, 0}, {1, 0.135f}, {1, 0.7f}, {0, 1}};

bool FlashesAllowed()
{
    return !UserOptions::Instance().DisableFlashingEffects;
}

}

PhasingLayerEffect::PhasingLayerEffect(OstvarsGameController* controller) : controller(controller)
{
    Clear();
}

void PhasingLayerEffect::Clear()
{
    elements.clear();
    alpha.ClearKeyframes();
    for (const Key& key : FlashesAllowed() ? std::span<const Key>(Flickering) : std::span<const Key>(Calm))
        alpha.Add(key.alpha, key.at);
    // rains can only be true with a controller, so none is checked for here.
    if (std::exchange(rains, false))
        controller->RemoveFullScreenEffect<RainEffect>();
    lastPercent = 1;
}

void PhasingLayerEffect::AddElement(engine::Drawable& element)
{
    elements.emplace_back(&element);
}

void PhasingLayerEffect::Update(float elapsed)
{
    if (elements.empty())
        return;
    time += elapsed;
    if (time > CycleTime)
        time = 0;
    SetPhasePercent(alpha.Get(time / CycleTime));
}

void PhasingLayerEffect::SetPhasePercent(float percent)
{
    const bool glows = percent != 1 && FlashesAllowed();
    for (const Ref<engine::Drawable>& element : elements) {
        element->SetAlpha(percent);
        element->SetAdditive(glows);
    }
    // The step away from 1 starts the rain, and only rain that was started here is taken away
    // again.
    if (percent < 1 && lastPercent == 1 && controller) {
        bool wasActive = false;
        controller->AddFullScreenEffect<RainEffect>({}, &wasActive);
        rains = !wasActive; // the weather's own rain goes on
    } else if (percent == 1 && lastPercent < 1 && std::exchange(rains, false))
        controller->RemoveFullScreenEffect<RainEffect>();
    lastPercent = percent;
}

}
