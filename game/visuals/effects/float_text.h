#pragma once

#include "engine/core/simple_tween.h"
#include "engine/display/forward.h"
#include "game/names.h"

namespace game
{

// A text that rises and fades once. Its owner uses it again; one without an owner lives until it has faded. News,
// in the colours for good and bad, fades in and rises less.
class FloatText : public base::Object
{
public:
    FloatText();
    void Play(std::string_view, Color, Vector2, Callback<void()> done, engine::Drawable& parent);
    // With the amount in place of "%AMOUNT%".
    void Play(
        Quad amount, std::string_view withAmountMark, Color, Vector2, Callback<void()> done, engine::Drawable& parent);
    void AddAmount(Quad);
    bool Active() const { return active; }
    float TextAlpha() const;
    float DistanceTo(Vector2) const;
    void Finish();

private:
    std::string WithAmount() const;
    void Rise(float y);
    void Fade(float alpha);
    void FadeAway();

    const Ref<engine::Drawable> node;
    engine::SimpleTween floatTween;
    engine::SimpleTween fadeTween;
    Callback<void()> onDone;
    Quad amount;
    std::string pattern;
    bool active = false;
};

}
