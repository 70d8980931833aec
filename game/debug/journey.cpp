/*
 * Reads steps from a text file and plays them on the running game, through injected input or
 * xdotool, until the last one is done or one fails. Update carries out steps in each frame until
 * one isn't done yet, and that one is tried again in the next frame until the patience ends. A
 * picture is only asked for in Update; EndFrame takes it, so it has to come after Update in the
 * same frame. Each failure goes through Fail, which puts next behind the last step, sets the exit
 * code and quits.
 */
#include "game/debug/journey.h"

#include "base/log.h"
#include "base/number.h"
#include "base/text.h"
#include "engine/display/effects/live_effect_handler.h"
#include "engine/display/text/highlighted_text.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/dialogs/dialog.h"
#include "engine/ui/dialogs/dialog_manager.h"
#include "engine/ui/dialogs/loading_text_box.h"
#include "game/app/game_manager.h"
#include "game/user/account/user_data.h"
#include "game/user/features/user_chest_handler.h"
#include "platform/app/screen.h"
#include "platform/app/system.h"
#include "platform/app/time.h"
#include "platform/files/files.h"
#include "platform/graphics/graphics.h"
#include "platform/input/gui.h"
#include "platform/input/injected_input.h"
#include "platform/input/input.h"

#include <fstream>
#include <ranges>

namespace game
{

using base::Concat;
using engine::Drawable;
using platform::InjectedInput;

namespace
{

constexpr double patience = 40; // seconds by the machine's clock: downloads don't care for the game's
constexpr double longestFrame = 1.0 / 60; // a frame counts no more, so that steps have as many frames on a busy machine
constexpr double shortestFrame = 0.005; // the play server needs time to answer before requests are given up
constexpr std::int32_t mostRounds = 200; // of a "repeat"

// "click \"Level up\"" is two words.
std::vector<std::string> SplitWords(std::string_view line)
{
    std::vector<std::string> words;
    std::size_t at = 0;
    // The carriage return counts as a blank, so files with Windows line ends give the same words.
    // A quote that isn't closed reaches to the end of the line.
    while ((at = line.find_first_not_of(" \t\r", at)) != line.npos) {
        const bool quoted = line[at] == '"';
        const std::size_t first = at + (quoted ? 1 : 0);
        const std::size_t end = std::min(line.find_first_of(quoted ? "\"" : " \t\r", first), line.size());
        words.emplace_back(line.substr(first, end - first));
        at = end + (quoted ? 1 : 0);
    }
    return words;
}

std::string ShownText(const Drawable& node)
{
    return engine::HighlightedText(node.Text()).plain;
}

// In the order of the key codes from JoystickButton0 on; the triggers are axes.
constexpr std::array padButtons{
    "A", "B", "X", "Y", "LeftBump", "RightBump", "Select", "Start", "L3", "R3", "LeftTrigger", "RightTrigger"};

void HoldOnPad(std::string_view button, bool held)
{
    if (button == "LeftTrigger" || button == "RightTrigger")
        InjectedInput::Axis(
            button == "LeftTrigger" ? platform::PadAxis::LeftTrigger : platform::PadAxis::RightTrigger, held ? 1 : 0);
    else {
        // The index is the distance from JoystickButton0: "X" is 2. An unknown name would give the
        // length of the array, so PressOnPad checks the names before it calls this.
        const auto place = std::ranges::find(padButtons, button) - padButtons.begin();
        const auto key = KeyAt(platform::KeyCode::JoystickButton0, int(place));
        held ? InjectedInput::Press(key) : InjectedInput::Release(key);
    }
}

int FramesOf(double seconds)
{
    // Goes by the length of the current frame and rounds down: 1 second at 0.03 a frame makes 33
    // frames.
    return int(seconds / platform::Time::DeltaTime());
}

void PushStick(platform::PadAxis sideways, std::string_view direction, double seconds)
{
    const bool isSideways = direction == "left" || direction == "right";
    // Relies on the enum having the upright axis of a stick right after its sideways one.
    const auto axis = platform::PadAxis(int(sideways) + (isSideways ? 0 : 1));
    InjectedInput::Axis(axis, direction == "right" || direction == "up" ? 1 : -1);
    // Without a number of seconds the stick is still held for two frames, else it would be back at
    // 0 before the game reads it.
    InjectedInput::Wait(std::max(2, FramesOf(seconds)));
    InjectedInput::Axis(axis, 0);
}

// While the game waits for the server, a box keeps the player from everything else.
bool MustWaitFor(std::string_view what)
{
    // "maybe" and "both" are here because they can carry one of the others. Steps such as "wait"
    // and "expect" go on behind the box.
    constexpr std::array<std::string_view, 13> touches{"click", "doubleclick", "rightclick", "hold", "drag", "wheel",
        "press", "pad", "stick", "rightstick", "type", "maybe", "both"};
    return std::ranges::count(touches, what) > 0
        && engine::DialogManager::Instance().GetActiveDialog<engine::LoadingTextBox>(engine::UseLayer::DialogsOver);
}

// In front of the others first, as one would see it.
template <class Test>
const Drawable* Find(const Drawable& node, const Test& isWanted)
{
    // A hidden or fully transparent node hides its children too, so the whole branch is left out.
    if (!node.Visible() || node.Alpha() == 0)
        return nullptr;
    // The last child lies on top, so the search goes backwards. Children come before their parent,
    // so the innermost match wins.
    for (std::int32_t i = node.NumChildren() - 1; i >= 0; --i)
        if (const Drawable* found = Find(*node.getChildAt(i), isWanted))
            return found;
    return isWanted(node) ? &node : nullptr;
}

}

Journey::Journey(GameManager& game, const std::string& file, std::string pictures)
    : game(game),
      file(file),
      pictures(std::move(pictures)),
      lastFrame(platform::Time::Now())
{
    const auto text = platform::ReadFile(file);
    if (!text) {
        Fail("can't be read");
        return;
    }
    std::int32_t number = 0;
    for (const std::string_view line : base::Split(*text, "\n")) {
        // Empty lines and remarks count as well, so that an error names the line as an editor
        // shows it.
        ++number;
        if (std::vector<std::string> words = SplitWords(line); !words.empty() && !words[0].starts_with('#'))
            steps.push_back({number, std::move(words)});
    }
}

void Journey::Fail(const std::string& why)
{
    // Has to be put together before next moves behind the last step, after which no line is known.
    const std::string where = next < steps.size() ? Concat(":", steps[next].line) : "";
    base::Log::Error(Concat(file, where, ": ", why));
    // Ends the loop in Update. A step that fails but returns true still moves next one further, so
    // it can be steps.size() + 1: compare it with <, not with !=.
    next = steps.size();
    game.ExitCode = 1;
    if (shot.empty())
        shot = "failed"; // what it looked like
    platform::Application::Quit();
}

void Journey::Update()
{
    // After "speed 10" a "wait 2" is over in 0.2 seconds, if the game's own scale is 1.
    waited += platform::Time::DeltaTime() * game.TimeScale * GameManager::AdminTimeScale;
    const double now = platform::Time::Now();
    // With at most 1/60 a frame, 40 seconds of patience are at least 2400 frames; at 0.1 seconds a
    // frame they last 240 seconds. The exchange also sets the start of the frame that EndFrame
    // counts from.
    tried += std::min(now - std::exchange(lastFrame, now), longestFrame);
    // Several steps can be done in one frame. The loop stops for a wanted picture, so that no
    // later step changes what it shows, and while injected input is still being played.
    while (next < steps.size() && shot.empty() && platform::Input::IsIdle() && !MustWaitFor(steps[next].words[0])
        && Do(steps[next])) {
        ++next;
        waited = 0;
        tried = 0;
        if (next == steps.size())
            platform::Application::Quit();
    }
    // Time behind the server's box counts too, so a box that stays makes the step fail. "wait" may
    // take longer than the patience, and "random" sets tried back itself after each step it makes
    // up.
    if (next < steps.size() && steps[next].words[0] != "wait" && steps[next].words[0] != "random" && tried > patience)
        Fail(Concat("nothing came of: ", base::Join(steps[next].words, " ")));
    // Comes after the loop, since a step in it may just have asked for the picture.
    engine::LiveEffectHandler::Instance().FrameIsSeen = !shot.empty();
}

void Journey::GameEnds()
{
    // After the last step or a failure next is behind the end, so the journey's own Quit isn't
    // taken for a failure.
    if (next < steps.size() && steps[next].words[0] != "end" && steps[next].words[0] != "random")
        Fail("the game has closed");
}

bool Journey::Do(const Step& step)
{
    const std::vector<std::string>& words = step.words;
    const std::string& what = words[0];
    const std::span arguments = std::span(words).subspan(1);
    // A missing word or one that isn't a number counts as 0, so a bare "wait" is over at once.
    const auto number = [&](std::size_t i) { return i < words.size() ? base::ParseReal(words[i]).value_or(0) : 0; };

    if (what == "maybe" && !arguments.empty()) {
        // The answer is dropped: the inner step gets one try, in this frame, and counts as done
        // either way.
        Do({step.line, {words.begin() + 1, words.end()}});
        return true;
    }
    if (what == "both") {
        // Splits at the word "and" itself. One inside quotes is part of a longer word and stays:
        // both click "Save and quit" and press Escape has two parts.
        for (const auto part : std::views::split(arguments, "and"))
            if (!part.empty())
                Do({step.line, {part.begin(), part.end()}});
        return true;
    }
    if (what == "wait")
        return waited >= number(1);
    if (what == "random")
        return PlayAtRandom(std::int32_t(number(1)), std::int32_t(number(2)));
    if (what == "expect") {
        // A lone "expect no" looks for a target called "no". Otherwise the step is done when found
        // and absent differ.
        const bool absent = words.size() > 2 && words[1] == "no";
        return PlaceOf(arguments.subspan(absent ? 1 : 0)).has_value() != absent;
    }
    if (what == "repeat")
        return true;
    // Never done by itself: either the game closes and GameEnds accepts it, or the patience runs
    // out and the step fails.
    if (what == "end")
        return false;
    if (what == "until") {
        // Looks once and doesn't wait. If the target isn't there, next goes back to the "repeat"
        // and Update adds one: with "repeat" as step 1 and "until" as step 3, step 2 comes next.
        // If nothing in between takes time, all the rounds pass within one frame. The counter is
        // shared, so a "repeat" inside another one would count into the same rounds.
        if (PlaceOf(arguments))
            rounds = 0;
        else if (++rounds == mostRounds)
            Fail(Concat("nothing came of: ", base::Join(words, " ")));
        else
            while (next > 0 && steps[next].words[0] != "repeat")
                --next;
        return true;
    }
    if (what == "click" || what == "doubleclick" || what == "rightclick" || what == "hold" || what == "wheel")
        return DoAtPlace(what, arguments);
    if (what == "drag") {
        // The first "to" parts the two targets, so a text that contains this word needs quotes. If
        // either end isn't there, nothing is dragged and the step is tried again.
        const auto to = std::find(arguments.begin(), arguments.end(), "to");
        const auto from = PlaceOf(std::span(arguments.begin(), to));
        const auto end = to == arguments.end() ? std::nullopt : PlaceOf(std::span(to + 1, arguments.end()));
        if (from && end)
            InjectedInput::Drag(*from, *end, 20);
        return from && end;
    }
    if (what == "type") {
        const std::string text = base::Join(arguments, " ");
        if (platform::System::HasDesktop())
            Xdotool(Concat("type '", text, "'"));
        else
            InjectedInput::Type(text);
        return true;
    }
    if (what == "press" && !arguments.empty()) {
        PressKeys(arguments);
        return true;
    }
    if (what == "pad") {
        PressOnPad(arguments);
        return true;
    }
    if ((what == "stick" || what == "rightstick") && !arguments.empty()) {
        PushStick(
            what == "stick" ? platform::PadAxis::LeftStickX : platform::PadAxis::RightStickX, words[1], number(2));
        return true;
    }
    if (what == "speed") {
        GameManager::AdminTimeScale = float(number(1));
        return true;
    }
    if ((what == "server" || what == "screen") && words.size() == 2) {
        // The stream is a temporary, so the file is written and closed before the step counts as
        // done. Each order replaces the one before.
        std::ofstream(pictures + "/server") << (what == "screen" ? what : words[1]) << std::endl;
        return true;
    }
    if (what == "size" && words.size() == 3) {
        platform::Screen::SetResolution(int(number(1)), int(number(2)), false);
        return true;
    }
    if (what == "shot" && words.size() == 2) {
        // Only notes the name. Update stops here for this frame, and EndFrame writes the file.
        shot = words[1];
        return true;
    }
    if (what == "tree" && words.size() == 2) {
        if (!platform::WriteFile(Concat(pictures, "/", words[1], ".txt"), DescribeTree(*Drawable::Root())))
            Fail("the tree can't be written");
        return true;
    }
    // Known words with too few or too many arguments end up here as well, such as "shot" without a
    // name.
    Fail(Concat("nobody knows how to: ", base::Join(words, " ")));
    return false;
}

bool Journey::DoAtPlace(std::string_view what, std::span<const std::string> target)
{
    double amount = 0;
    if (what == "hold" || what == "wheel") {
        if (target.empty())
            return false;
        // The number is the last word and the rest is the target: "hold 640 360 1.5" holds the
        // place 640 360 for 1.5 seconds.
        amount = base::ParseReal(target.back()).value_or(0);
        target = target.first(target.size() - 1);
    }
    const auto place = PlaceOf(target);
    if (!place)
        return false;
    if (what.ends_with("click")) {
        const bool isLeft = what != "rightclick";
        const int times = what == "doubleclick" ? 2 : 1;
        // PlaceOf counts y from the bottom and xdotool from the top: in a window 720 high, y 200
        // becomes 520. Its button 1 is the left one and 3 the right one.
        if (platform::System::HasDesktop())
            Xdotool(Concat("mousemove ", int(place->x), " ", platform::Screen::Height() - int(place->y),
                " click --repeat ", times, " ", isLeft ? 1 : 3));
        else
            for (int i = 0; i < times; ++i)
                InjectedInput::Click(*place, isLeft ? 0 : 1);
        return true;
    }
    InjectedInput::MoveTo(*place);
    if (what == "wheel")
        InjectedInput::Wheel(float(amount));
    else {
        InjectedInput::Press();
        InjectedInput::Wait(FramesOf(amount));
        InjectedInput::Release();
    }
    return true;
}

void Journey::PressKeys(std::span<const std::string> names)
{
    if (platform::System::HasDesktop())
        return Xdotool(Concat("key ", base::Join(names, "+")));
    std::vector<platform::KeyCode> keys;
    // All names are looked up before the first key goes down, so an unknown one leaves no key
    // held.
    for (const std::string& name : names) {
        keys.push_back(platform::KeyFromName(name.c_str()));
        if (keys.back() == platform::KeyCode::None)
            return Fail(Concat("there is no key ", name));
    }
    for (const platform::KeyCode key : keys)
        InjectedInput::Press(key);
    for (const platform::KeyCode key : keys)
        InjectedInput::Release(key);
}

void Journey::Xdotool(const std::string& arguments)
{
    const std::string command = Concat("xdotool ", arguments);
    // The game stands still until the command has ended. A machine without xdotool fails here too,
    // since the shell then returns an error.
    if (std::system(command.c_str()) != 0)
        Fail(Concat("this failed: ", command));
}

void Journey::PressOnPad(std::span<const std::string> arguments)
{
    const double seconds = arguments.empty() ? 0 : base::ParseReal(arguments.back()).value_or(0);
    const bool down = !arguments.empty() && arguments.back() == "down",
               up = !arguments.empty() && arguments.back() == "up";
    // The last word is cut off only if it is a time, "down" or "up". "A 1.5" leaves A;
    // "RightTrigger A" keeps both and lets go after the short waits below.
    const std::span buttons = arguments.first(arguments.size() - (seconds > 0 || down || up ? 1 : 0));
    const auto isButton = [](const std::string& name) { return std::ranges::count(padButtons, name) > 0; };
    if (buttons.empty() || !std::ranges::all_of(buttons, isButton))
        return Fail("there is no such button");
    // "up" presses nothing and "down" releases nothing, so a button can stay held over the steps
    // between them.
    for (const std::string& button : up ? buttons.first(0) : buttons) {
        HoldOnPad(button, true);
        InjectedInput::Wait(2); // the triggers are read as sticks are
    }
    InjectedInput::Wait(FramesOf(seconds));
    // Backwards, so that the button pressed first, such as a trigger that changes what the others
    // do, is let go last.
    for (const std::string& button : (down ? buttons.first(0) : buttons) | std::views::reverse)
        HoldOnPad(button, false);
}

bool Journey::PlayAtRandom(std::int32_t count, std::int32_t seed)
{
    const std::string diary = pictures + "/played.txt";
    if (!player) {
        // Gets what the diary already holds, so a play can take account of what was played before
        // the game was started again.
        player.emplace(count, seed, platform::ReadFile(diary).value_or(""));
        std::ignore = base::Log::TakeWarnings(); // the steps before may have wanted them
    }
    if (madeUp.words.empty()) {
        const std::string lines = player->NextStep();
        // Written before the step is done, so that the diary has it even if the game goes down
        // with it.
        std::ofstream(diary, std::ios::app) << lines << std::endl;
        // NextStep may give several lines; only the last one is the step. With a single line rfind
        // finds nothing, and npos + 1 is 0, the start.
        madeUp.words = SplitWords(std::string_view(lines).substr(lines.rfind('\n') + 1));
        if (!player->Trouble().empty()) {
            Fail(player->Trouble());
            return false;
        }
    }
    // The words stay in madeUp, so the next frame tries the same step again instead of asking for
    // a new one.
    if (!Do(madeUp))
        return false;
    madeUp.words.clear();
    waited = 0;
    tried = 0;
    // The warnings are taken out first in any case, so those from a time without the server's
    // answers are dropped and don't count against a later step. A warning spoils the exit code,
    // but the play goes on.
    if (!base::Log::TakeWarnings().empty() && player->ServerAnswers())
        game.ExitCode = 1;
    // Even a finished step returns false here, so Update plays at most one made-up step a frame.
    if (!player->IsOver())
        return false;
    player.reset();
    if (next + 1 < steps.size())
        return true; // the steps that follow may bring gems or spend them
    const UserData& user = UserData::Instance(); // losses.py compares it with the server's account
    if (user.Loaded()) // the server may have been away since the start
        std::ofstream(pictures + "/shown.txt")
            << user.UserID << " " << user.RedRubies() << " " << user.ChestHandler().GetChestCount(2) << std::endl;
    return true;
}

void Journey::EndFrame()
{
    // Counts from the start of the frame that Update noted, so a frame that took longer than 5
    // milliseconds isn't held up.
    platform::Time::SleepUntil(lastFrame + shortestFrame);
    if (shot.empty())
        return;
    // The name is cleared before the picture is taken. So Update can go on in the next frame, and
    // if writing fails, Fail finds shot empty and asks for "failed".
    if (!TakePicture(Concat(pictures, "/", std::exchange(shot, {}), ".png")))
        Fail("the picture can't be written");
}

bool TakePicture(const std::string& path)
{
    // The interface is drawn first and the Gui over it; only then are the pixels read.
    engine::EngineSettings::Instance().Default2DCamera->Render();
    platform::Gui::Draw();
    platform::Graphics::SetActive(nullptr);
    platform::Picture picture = platform::Graphics::ReadPicture();
    // Makes the picture opaque, whatever alpha the drawing has left in the pixels.
    for (base::Color32& pixel : picture.pixels)
        pixel.a = 255;
    return platform::WriteFile(path, picture.ToPng());
}

std::optional<base::Vector2> Journey::PlaceOf(std::span<const std::string> target) const
{
    // Two numbers are a place, counted from the top as in the file. At a resolution 720 high and a
    // scale of 2, "640 100" becomes 1280 and (720 - 100) * 2 = 1240 from the bottom. Two other
    // words are joined to one name or text.
    if (target.size() == 2)
        if (const auto x = base::ParseReal(target[0]), y = base::ParseReal(target[1]); x && y) {
            const engine::OrthoCamera& camera = *engine::EngineSettings::Instance().Default2DCamera;
            const base::Vector2 place{float(*x), camera.Resolution().y - float(*y)};
            return place * camera.Scale();
        }
    return PlaceOf(base::Join(target, " "));
}

std::optional<base::Vector2> Journey::PlaceOf(const std::string& target) const
{
    // A name has to match as a whole and wins over a text anywhere in the tree. For a text a part
    // is enough: "Level" finds "Level up".
    const Drawable* node = Find(*Drawable::Root(), [&](const Drawable& one) { return one.Name() == target; });
    if (!node)
        node = Find(*Drawable::Root(), [&](const Drawable& one) { return ShownText(one).find(target) != target.npos; });
    if (!node)
        return std::nullopt;
    const base::Rect screen = engine::EngineSettings::Instance().ScreenRect();
    const base::Rect bounds = node->ScreenBounds();
    const base::Vector2 middle = bounds.Center();
    // Only the first match is looked at. If its middle is outside the screen, it counts as not
    // there, so a click waits for it and "expect no" is content.
    if (bounds.width <= 0 || bounds.height <= 0 || !screen.Contains(middle))
        return std::nullopt; // not on the screen yet
    const engine::OrthoCamera& camera = *engine::EngineSettings::Instance().Default2DCamera;
    return base::Vector2{middle.x, screen.height - middle.y} * camera.Scale();
}

std::string DescribeTree(const Drawable& node, std::int32_t depth)
{
    const base::Rect bounds = node.GetBounds();
    std::string line(std::size_t(depth) * 2, ' ');
    line += node.Name().empty() ? "-" : node.Name();
    line += Concat(" at ", node.X(), ",", node.Y(), " ", bounds.width, "x", bounds.height);
    if (!node.GraphicName().empty())
        line += Concat(" shows ", node.GraphicName(), node.Loaded() ? "" : " (not loaded)");
    if (!node.Text().empty())
        line += Concat(" says \"", ShownText(node), "\"");
    if (node.Alpha() != 1)
        line += Concat(" alpha ", node.Alpha());
    // A hidden node gets its line, but what is below it is left out.
    if (!node.Visible())
        return line + " hidden\n";
    line += '\n';
    for (const Drawable* child : node.GetAllChildren())
        line += DescribeTree(*child, depth + 1);
    return line;
}

}
