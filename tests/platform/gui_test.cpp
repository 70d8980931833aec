// Text fields, driven by events as they come from the machine.
#include "platform/input/gui.h"

#include "base/text.h"
#include "platform/app/system.h"
#include "platform/app/time.h"
#include "platform/input/injected_input.h"
#include "platform/input/input.h"
#include "platform/input/text_editor.h"
#include "tests/support/offscreen.h"

#include <SDL.h>

namespace platform
{
namespace
{

// Relies on the letter keys following KeyCode::A without gaps, so 'z' is A plus 25. Only lower
// case a to z may be passed.
constexpr KeyCode letter(char c)
{
    return KeyAt(KeyCode::A, c - 'a');
}

class GuiTest : public testing::Test
{
protected:
    void SetUp() override
    {
        Time::SetFixedStep(0.02f);
        OpenOffscreenWindow(300, 100);
    }
    void TearDown() override
    {
        // Input and Time are static and outlive the fixture, so keys still held or events still
        // waiting would reach the next test.
        Input::Reset();
        Time::Reset();
    }

    // Frames until everything that was posted has been seen.
    void Run()
    {
        // The frame comes before the question whether events wait, so even a Run without news
        // gives one frame. Calling pass through this lets a test replace it between two runs.
        do {
            Time::BeginFrame();
            Input::BeginFrame();
            Gui::Run([this] { pass(); });
        } while (!Input::IsIdle());
    }
    // Only queues events; nothing reaches the field before the next frame. The release comes last,
    // so each key in the list is handled with the modifier down.
    void With(KeyCode modifier, std::initializer_list<KeyCode> keys)
    {
        InjectedInput::Press(modifier);
        for (const KeyCode key : keys)
            InjectedInput::Tap(key);
        InjectedInput::Release(modifier);
    }

    // The field keeps no text for the test: it is handed this string each pass and returns the
    // edited one. Assigning here is therefore how a test sets the field's content.
    std::string text;
    // Zero sets no limit.
    int most = 0;
    GuiStyle style{.fontSize = 16};
    std::function<void()> pass = [this] {
        // The name belongs to the control called next, so it has to be given again before each
        // call for FocusControl to find the field.
        Gui::SetNextControlName("field");
        text = Gui::TextField({10, 10, 200, 24}, text, most, style);
    };
};

TEST_F(GuiTest, TypesOnlyWhereTheFocusIs)
{
    // These letters are used up by frames in which no field has the focus. They are not kept for
    // later, or they would show up in front of the text typed next.
    InjectedInput::Type("lost");
    Run();
    EXPECT_EQ(text, "");
    Gui::FocusControl("field");
    EXPECT_EQ(Gui::FocusedControl(), "field");
    InjectedInput::Type("Ünï 龙");
    Run();
    EXPECT_EQ(text, "Ünï 龙");
    Gui::FocusControl("");
    InjectedInput::Type("x");
    Run();
    EXPECT_EQ(text, "Ünï 龙");
    // Gaining the focus selects the whole text, which is why the typing below replaces it instead
    // of adding to it.
    Gui::FocusControl("field");
    InjectedInput::Type("all was selected");
    Run();
    EXPECT_EQ(text, "all was selected");
    pass = [] { };
    // Each Run gives at least one frame, so the field is missing from two frames or more before
    // the focus is asked for.
    Run();
    Run();
    EXPECT_EQ(Gui::FocusedControl(), "") << "a field that is gone has no focus";
}

TEST_F(GuiTest, ReadsATextAndTheClickAfterItInOneFrame)
{
    Gui::FocusControl("field");
    Run();
    InjectedInput::Type("hello");
    // The pointer's y counts from the bottom and the field ends at x 210, so this click lies
    // outside of it. The text before it must still arrive.
    InjectedInput::Click({250, 50});
    // One frame by hand instead of Run: the release of the click waits for the next frame, so the
    // pointer is still held when it is checked below.
    Input::BeginFrame();
    Gui::Run([this] { pass(); });
    EXPECT_EQ(text, "hello");
    EXPECT_TRUE(Input::PointerHeld());
}

TEST_F(GuiTest, SendsLettersWithoutAFieldToThoseWhoAsk)
{
    pass = [this] { text += Gui::Current().text; };
    InjectedInput::Type("lost");
    Run();
    EXPECT_EQ(text, "");
    EXPECT_FALSE(SDL_IsTextInputActive());
    pass = [this] {
        Gui::AskForLetters();
        text += Gui::Current().text;
    };
    // Runs once with nothing typed, so that the request for letters has been made before the first
    // of them comes.
    Run();
    EXPECT_TRUE(SDL_IsTextInputActive());
    InjectedInput::Type("code");
    Run();
    EXPECT_EQ(text, "code");
}

TEST_F(GuiTest, EditsAsPeopleAreUsedTo)
{
    // The steps build on each other: each starts with the text, caret, selection, clipboard and
    // undo history that the one before left behind. Moving or removing one changes the results
    // after it.
    struct Step {
        const char* what;
        std::function<void()> keys;
        const char* result;
    };
    const Step steps[] = {
        {"word jumps",
            [&] {
                // From the end the first jump lands before "three", the second before "two", where
                // the A goes in.
                With(KeyCode::LeftControl, {KeyCode::Left, KeyCode::Left});
                InjectedInput::Type("A");
            },
            "one Atwo three"},
        {"backspace", [] { InjectedInput::Tap(KeyCode::Backspace); }, "one two three"},
        {"select and replace",
            [&] {
                // The caret stands before "two" once the A is gone, so three steps to the right
                // select exactly that word.
                With(KeyCode::LeftShift, {KeyCode::Right, KeyCode::Right, KeyCode::Right});
                InjectedInput::Type("2");
            },
            "one 2 three"},
        {"undo", [&] { With(KeyCode::LeftControl, {letter('z')}); }, "one two three"},
        {"cut", [&] { With(KeyCode::LeftControl, {letter('x')}); }, "one  three"},
        {"paste twice at the end",
            [&] {
                InjectedInput::Tap(KeyCode::End);
                With(KeyCode::LeftControl, {letter('v'), letter('v')});
            },
            "one  threetwotwo"},
        {"delete a word", [&] { With(KeyCode::LeftControl, {KeyCode::Backspace}); }, "one  "},
        {"redo has nothing", [&] { With(KeyCode::LeftControl, {letter('y')}); }, "one  "},
        {"undo, redo", [&] { With(KeyCode::LeftControl, {letter('z'), letter('z'), letter('y')}); },
            "one  threetwotwo"},
        {"home, delete",
            [] {
                InjectedInput::Tap(KeyCode::Home);
                InjectedInput::Tap(KeyCode::Delete);
            },
            "ne  threetwotwo"},
    };
    text = "one two three";
    Gui::FocusControl("field");
    // Drops the selection that came with the focus and puts the caret behind the text, where the
    // first step starts.
    InjectedInput::Tap(KeyCode::End);
    for (const Step& step : steps) {
        step.keys();
        Run();
        EXPECT_EQ(text, step.result) << step.what;
    }
}

TEST_F(GuiTest, ShowsOwnersEachKeyBeforeTheField)
{
    std::string seen;
    int passes = 0;
    // A copy of the pass as it was. Calling pass itself from the new one would never end.
    const auto draw = pass;
    pass = [&] {
        ++passes;
        // Each event gets a pass of its own, in order: at the Return the text already holds "ab"
        // and not yet the "c", although all were posted together.
        if (Gui::Current().IsKey(KeyCode::Return))
            seen += text + "!";
        draw();
    };
    Gui::FocusControl("field");
    InjectedInput::Type("ab");
    InjectedInput::Tap(KeyCode::Return);
    InjectedInput::Type("c");
    Run();
    EXPECT_EQ(seen, "ab!");
    EXPECT_EQ(text, "abc") << "the return itself leaves no trace";

    passes = 0;
    Run();
    EXPECT_EQ(passes, 1) << "without news there is one pass, which draws";
}

TEST_F(GuiTest, TakesBackWhatItsOwnerMakesOfTheText)
{
    // Digits only, at most four; the field is called a second time with the corrected text.
    pass = [this] {
        Gui::SetNextControlName("field");
        text = Gui::TextField({10, 10, 200, 24}, text);
        std::erase_if(text, [](char c) { return c < '0' || c > '9'; });
        if (text.size() > 4) {
            // The same name makes this the same control, which now has to take over a text other
            // than the one it returned a moment ago.
            Gui::SetNextControlName("field");
            text = Gui::TextField({10, 10, 200, 24}, text.substr(0, 4));
        }
    };
    text = "12";
    Gui::FocusControl("field");
    // Left collapses the selection to its start and Right goes behind the 1. Typing there gives
    // "1a3b42", of which the digits are "1342".
    InjectedInput::Tap(KeyCode::Left);
    InjectedInput::Tap(KeyCode::Right);
    InjectedInput::Type("a3b4");
    Run();
    EXPECT_EQ(text, "1342") << "the caret stays where the next digit belongs";
    // The caret stands before the 2, so the new digits push it out beyond the fourth place:
    // "13452" is cut to "1345".
    InjectedInput::Type("567");
    Run();
    EXPECT_EQ(text, "1345");
    InjectedInput::Tap(KeyCode::Backspace);
    Run();
    EXPECT_EQ(text, "134") << "once, however often the field is called";
}

TEST_F(GuiTest, LimitsAndCleansWhatIsPasted)
{
    most = 5;
    Gui::FocusControl("field");
    // The line break inside becomes a space, which makes "ab cd" the full five, and those at the
    // end are dropped.
    System::SetClipboard("ab\ncd\U0001F409\r\n");
    With(KeyCode::LeftControl, {letter('v')});
    Run();
    EXPECT_EQ(text, "ab cd") << "no half of a character that counts twice";
    InjectedInput::Type("e");
    Run();
    EXPECT_EQ(text, "ab cd");
    // Trimming has to come before the limit: the first five characters as they stand would leave
    // only "WXY".
    System::SetClipboard("  WXYZ \n");
    With(KeyCode::LeftControl, {letter('a'), letter('v')});
    Run();
    EXPECT_EQ(text, "WXYZ") << "spaces around a code take no room";
}

TEST_F(GuiTest, LeavesKeysToAnInputMethodWhileItComposes)
{
    text = "a";
    Gui::FocusControl("field");
    // Without this the text would still be selected from the focus, and the composed sign would
    // replace the "a" instead of following it.
    InjectedInput::Tap(KeyCode::End);
    Input::Post({.kind = InputEvent::Kind::Composition, .number = 2, .text = "ni"});
    InjectedInput::Tap(KeyCode::Backspace);
    Run();
    EXPECT_EQ(text, "a") << "neither is what it composes in the text yet, nor does the key reach it";
    // The finished text ends the composition, so the "!" after it goes into the field as usual.
    Input::Post({.kind = InputEvent::Kind::Text, .text = "你"});
    InjectedInput::Type("!");
    Run();
    EXPECT_EQ(text, "a你!");
}

TEST_F(GuiTest, KeepsPasswordsToItself)
{
    pass = [this] {
        Gui::SetNextControlName("field");
        text = Gui::PasswordField({10, 10, 200, 24}, text);
    };
    System::SetClipboard("before");
    text = "my secret";
    Gui::FocusControl("field");
    // The focus has selected everything, so copy and cut both have something they could take.
    // Neither may touch the clipboard, and the cut may not empty the field.
    With(KeyCode::LeftControl, {letter('c'), letter('x')});
    Run();
    EXPECT_EQ(System::Clipboard(), "before");
    EXPECT_EQ(text, "my secret");
}

TEST_F(GuiTest, IsDrawnOverEverythingAndFollowsThePointer)
{
    // Counts the bright pixels in the columns from `from` up to but without `to`, over the full
    // height. The camera clears to black first, so what is found was drawn by the Gui after it.
    const auto ink = [&](int from, int to) {
        Graphics::SetActive(nullptr);
        const auto camera = base::New<Camera2D>();
        camera->background = base::Color::Black;
        camera->SetView({0, 0, 300, 100}, 1);
        camera->Render();
        Gui::Draw();
        const Picture picture = Graphics::ReadPicture();
        KeepPicture(picture, base::Concat("gui_", from));
        int found = 0;
        for (int y = 0; y < picture.height; ++y)
            for (int x = from; x < to; ++x)
                found += picture.At(x, y).r > 100;
        return found;
    };
    text = "word and a rather long sentence that does not fit";
    Run();
    EXPECT_GT(ink(10, 210), 300);
    // The field covers the columns 10 to 209; two columns on either side are left out of the
    // count.
    EXPECT_EQ(ink(0, 8) + ink(212, 300), 0) << "it ends with its field";

    InjectedInput::Click({20, 100 - 22}); // in the first word
    // The second click on the same place selects the word under it, so "Now" replaces "word".
    InjectedInput::Click({20, 100 - 22});
    InjectedInput::Type("Now");
    Run();
    EXPECT_EQ(text, "Now and a rather long sentence that does not fit");
    // The selection covers the columns counted next. Once End has dropped it and scrolled the
    // text, the same columns must look different.
    InjectedInput::Drag({11, 100 - 22}, {100, 100 - 22}, 3);
    Run();
    const int selected = ink(10, 60);
    InjectedInput::Tap(KeyCode::End);
    InjectedInput::Type("!");
    Run();
    EXPECT_NE(selected, ink(10, 60));
    // At the right end of the scrolled field this puts the caret behind the "!". Unscrolled, it
    // would hit the middle of the sentence and Backspace would take another letter.
    InjectedInput::Click({209, 100 - 22});
    InjectedInput::Tap(KeyCode::Backspace);
    Run();
    EXPECT_EQ(text, "Now and a rather long sentence that does not fit") << "it had scrolled to its end";
}

}
}
