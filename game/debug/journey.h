#pragma once

#include "base/object.h"
#include "engine/display/forward.h"
#include "game/debug/random_play.h"

namespace game
{

class GameManager;

// Plays what a file tells, as somebody at the screen would, and looks whether the game answers as expected. One step a
// line:
//
//     wait 2                    seconds of the game's clock
//     click TARGET              a place "640 360" in the interface's units (a tall or large window has more pixels), or
//                               a node by its name or the text that it shows
//     doubleclick TARGET        the second click before the first one's call can be answered
//     rightclick TARGET
//     hold TARGET 1.5           seconds between press and release
//     drag TARGET to TARGET
//     wheel TARGET -3
//     press Escape              or several at once: press Control A
//     pad A 1.5                 a button of the gamepad, and how long it is held: A, B, X, Y, LeftBump, RightBump,
//                               Select, Start, L3, R3, LeftTrigger, RightTrigger
//     pad RightTrigger A        the second one while the first is held
//     pad LeftTrigger down      until "pad LeftTrigger up"
//     stick right 2             pushes the left stick, and how long: left, right, up, down
//     rightstick up
//     type some words
//     maybe click TARGET        only if it is there now; so with the others
//     both click TARGET and press Escape
//                               the second step in the frame in which the button is let go; nothing if one isn't there
//     expect TARGET             waits until it is there
//     expect no TARGET          waits until it is gone
//     repeat                    the steps from here
//     until TARGET              to here until it is there
//     speed 10                  of the game's clock
//     size 1920 1080            of the window
//     shot NAME                 writes NAME.png
//     tree NAME                 writes the display tree as NAME.txt
//     server away               kills the play server; "server back" starts it again (tools/journey does both)
//     server silent             lets it take calls and answer none; after "server heard" it does what it was asked for
//     screen away               ends the display server, as when the user logs out
//     random 300 7              plays so many steps at random, always the same ones for a seed, and leaves all dialogs;
//                               see played.txt
//     end                       waits until the game closes by itself; earlier it may not
//     again 8                   closes the game and starts it 8 hours later (tools/journey does this)
//
// In a window that can be seen ("# window", see tools/journey) xdotool does what "click", "doubleclick", "rightclick",
// "press" and "type" say, with the machine's mouse and keyboard.
//
// As long as a box without a button says that the server is asked for something, nothing is clicked or pressed. Dialogs
// slide in: wait a second before you click in one, else the click misses. A checkbox is clicked by its place, since its
// title doesn't switch it.
// A text of several words stands in quotes. Empty lines and those that begin with # say nothing.
class Journey : public base::Object
{
public:
    Journey(GameManager& game, const std::string& file, std::string pictures);

    void Update(); // each frame, before the game's
    void EndFrame(); // takes the picture if one is wanted
    void GameEnds();

private:
    struct Step {
        std::int32_t line;
        std::vector<std::string> words;
    };

    bool Do(const Step& step); // whether it is done
    // Clicks, hold or wheel; whether the place was there.
    bool DoAtPlace(std::string_view what, std::span<const std::string> target);
    void PressKeys(std::span<const std::string> names);
    // Uses the machine's keyboard and mouse; the game gets that in its next frame.
    void Xdotool(const std::string& arguments);
    void PressOnPad(std::span<const std::string> arguments);
    bool PlayAtRandom(std::int32_t count, std::int32_t seed); // whether it is done
    void Fail(const std::string& why);
    // The middle of what is meant, in the window's pixels, also for a place that is written in the interface's units.
    std::optional<base::Vector2> PlaceOf(const std::string& target) const;
    std::optional<base::Vector2> PlaceOf(std::span<const std::string> target) const;

    GameManager& game;
    std::string file;
    std::string pictures;
    std::vector<Step> steps;
    std::size_t next = 0;
    std::int32_t rounds = 0; // of what is being repeated
    double waited = 0; // of the game's clock, for this step
    double tried = 0; // by the machine's clock, for this step, without what slow frames take longer than others
    double lastFrame = 0; // start of the frame, by the machine's clock
    std::string shot; // the picture wanted of this frame
    std::optional<RandomPlay> player; // of a "random"
    Step madeUp; // by it; without words it is done
};

// Writes what the window is about to show as a PNG.
bool TakePicture(const std::string& path);

// The tree below a node as text, a line for each: what it is, where it stands, what it shows.
std::string DescribeTree(const engine::Drawable& node, std::int32_t depth = 0);

}
