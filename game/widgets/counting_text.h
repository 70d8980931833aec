#pragma once

#include "engine/core/simple_tween.h"
#include "engine/display/node/drawable.h"
#include "game/names.h"

namespace game
{

// A large number that counts to its new value, in another colour while it rises or falls. SetText shows any text in its
// place.
class CountingText : public engine::Drawable
{
public:
    // An empty font or alignment keeps the last one.
    void SetValue(Quad value, bool animate = true, std::string_view font = {}, std::string_view align = {});
    void SetInitialValue(Quad value) { target = value; } // shows nothing
    bool SetText(std::string_view text, std::string_view font = {}, std::string_view align = {}, float spacing = 1,
        bool forceUpdate = false) override;
    using Drawable::SetText;

    Callback<void(bool animating)> OnAnimationChanged;
    std::string Prefix; // of every text
    Color BaseColor = Color::White;
    Color ValueUpColor{0, 1, 0, 1};
    Color ValueDownColor{1, 0, 0, 1};

    // Shows a value for measuring, the last one by default, and stops counting until RestoreOriginalValue.
    void SetTempFinalValueForSizing(std::optional<Quad> value = {});
    void RestoreOriginalValue();
    // Texts that are wider use the smaller font.
    void EnableDynamicResizing(std::int32_t maxWidth, std::string_view smallerFont);

private:
    void MarkAsAnimating(bool to);
    void Count(Quad change);
    void CountingEnded() { SetValue(target, false); }
    void ShowNumber(Quad value);
    void KeepInWidth();

    Quad target;
    Quad start;
    Quad shown;
    engine::SimpleTweenQuad valueTween;
    std::string lastFont = "Verdana12";
    std::string lastAlign = "left";
    std::int32_t maxWidth = 0; // 0: any
    std::string smallerFont;
    bool animating = false;
};

}
