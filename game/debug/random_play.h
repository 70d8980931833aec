#pragma once

#include "base/dictionary.h"
#include "base/random.h"
#include "engine/display/forward.h"
#include "engine/ui/forward.h"

namespace game
{

// Makes up the steps of a journey as somebody would who tries any button at any time, rather those that were seldom
// pressed. The same seed plays the same as long as the game shows the same.
//
// Now and then it wants to go home: out of all dialogs, and into the shop by its button. If it can't,
// that is a fault of the game.
class RandomPlay
{
public:
    // `played` are the steps of earlier evenings.
    RandomPlay(std::int32_t steps, std::int32_t seed, std::string_view played);

    // With a line before it for each dialog that has opened, "# Shop3Dialog", and for what is pressed, "# Shop3Dialog:
    // buy". After the wanted steps it goes home.
    std::string NextStep();
    bool IsOver() const { return isOver; } // after the last step
    bool ServerAnswers() const { return sinceServerCame > 30; } // false: warnings are to be expected
    const std::string& Trouble() const { return trouble; } // what barred the way home

private:
    std::int32_t Below(std::int32_t count) { return random.Next(0, count); }
    std::string_view AnyOf(std::span<const std::string_view> words)
    {
        return words[std::size_t(Below(int(words.size())))];
    }
    std::string AnyPlace(); // mostly a button in front
    std::string Nowhere(); // anywhere on the screen
    std::string PlaceIn(engine::Drawable& where, bool onlyButtons);
    void NoteWhatOpened();
    std::string AnyStep();

    std::string StepHome();
    std::string LastStep();
    std::string LeaveDialog(engine::Dialog&);
    std::string OpenShop();

    base::SeededRandom random;
    base::Dictionary<std::string, std::int32_t> pressed; // how often
    std::string names; // of what has opened and what the step touches, as comments
    std::vector<base::Symbol> open; // dialogs
    bool serverIsAway = false;
    std::int32_t sinceServerCame = 100; // steps

    std::int32_t left; // steps; negative from the last way home on
    bool isLeaving = false, hasRested = false, isOver = false;
    std::int32_t untilHome; // steps
    std::int32_t stepsHome = 0;
    base::Dictionary<std::string, std::int32_t> tried; // how often, on this way
    bool wasHome = false; // the home screen was seen; the shop comes next
    const engine::Dialog* inTheWay = nullptr; // only compared
    std::int32_t stepsInTheWay = 0;
    std::string trouble;
};

}
