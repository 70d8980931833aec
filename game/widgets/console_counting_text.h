#pragma once

#include "engine/core/simple_tween.h"
#include "engine/display/node/drawable.h"
#include "game/names.h"

namespace game
{

// Shows a change as a percentage and an amount, "12.5% ( 500 )". It counts up or down to new values, and has one colour
// for a gain and one for a loss. Nothing in the game makes one yet.
class ConsoleCountingText : public engine::Drawable
{
public:
    // An empty font or alignment keeps the last one. Signs only choose the colour.
    void SetValues(Quad value, double percent, bool animate, std::string_view font = {}, std::string_view align = {});
    void SetInitialValue(Quad value, double percent); // shows nothing
    bool SetText(std::string_view text, std::string_view font = {}, std::string_view align = {}, float spacing = 1,
        bool forceUpdate = false) override;
    using Drawable::SetText;

    std::string Prefix;
    std::string Postfix;
    Color BaseColor = Color::White;
    Color ValuePositiveColor{0, 1, 0, 1};
    Color ValueNegativeColor{1, 0, 0, 1};

private:
    struct Values {
        Quad value;
        double percent = 0;
    };
    void Count(float part);
    void CountingEnded();
    void ShowValues(const Values& values);

    Values target;
    Values start;
    Values shown;
    bool isGain = true; // stays as it was at 0
    engine::SimpleTween tween;
    std::string lastFont = "Verdana12";
    std::string lastAlign = "left";
};

}
