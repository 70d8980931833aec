#pragma once

#include "engine/core/simple_timer.h"
#include "engine/core/simple_tween.h"
#include "engine/display/node/drawable.h"
#include "game/names.h"

namespace game
{

// The game's makers: first the game's name, then a text that rises past it, again and again.
class CreditsPanel : public engine::Drawable
{
public:
    CreditsPanel();
    void Layout(std::int32_t width, std::int32_t height);
    void Start();
    void Stop();

private:
    void AddText(std::string_view text, bool isHeading);
    void Rise();
    void FadeIn();

    const Ref<engine::Drawable> window; // what lies outside of it isn't shown
    const Ref<engine::Drawable> contents;
    const Ref<engine::Drawable> title;
    const Ref<engine::Drawable> texts;
    engine::SimpleTimer delay;
    engine::SimpleTween animation;
    float width = 0;
    float end = 0; // of the texts
};

}
