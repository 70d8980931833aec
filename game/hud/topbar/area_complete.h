#pragma once

#include "engine/core/simple_timer.h"
#include "engine/core/simple_tween.h"
#include "engine/display/node/drawable.h"
#include "game/names.h"

namespace game
{

// The banner that sweeps over the top bar when an area is completed. It removes itself at the end.
class AreaComplete : public engine::Drawable
{
public:
    AreaComplete();
    void Layout(std::int32_t width, std::int32_t height);
    void Show(engine::Drawable& parent);
    float WordsWidth() const;

private:
    void PlaceWords();
    void SweepIn(float part);
    void ShowWords();
    void ScaleWords(std::size_t step);
    void SweepOut(float part);

    const bool forConsole;
    bool isText; // the English words are a picture
    Ref<engine::Drawable> band;
    Ref<engine::Drawable> words;
    Ref<engine::Drawable> wordsHolder; // turned and scaled
    Ref<engine::Drawable> icon, iconBackground; // consoles only
    engine::SimpleTween bandTween, scaleTween, rotationTween, iconTween;
    engine::SimpleTimer wordsTimer, hideTimer;
    std::int32_t width = 1000;
    std::int32_t height = 1000;
};

}
