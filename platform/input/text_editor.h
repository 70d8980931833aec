#pragma once

#include "base/forward.h"

namespace platform
{

// A single line of text while it is edited: its caret, selection and history. Places count characters.
class TextEditor
{
public:
    enum class Step : std::uint8_t { Character, Word, All };
    enum class Selection : std::uint8_t { Drop, Extend };

    const std::u32string& Text() const { return now.text; }
    int Caret() const { return now.caret; }
    int SelectionBegin() const { return std::min(now.caret, now.anchor); }
    int SelectionEnd() const { return std::max(now.caret, now.anchor); }
    bool HasSelection() const { return now.caret != now.anchor; }
    std::u32string_view Selected() const;

    // What the owner of the text made of it: the caret stays where it was, or as near as can be.
    void Correct(std::u32string to);

    // Of neighbouring characters or words; negative is to the left.
    void Move(int direction, Step step, Selection selection);
    void MoveTo(int place, Selection selection);
    void SelectWord(int place);
    void SelectAll();

    // The selection, or what Move would step over.
    void Erase(int direction, Step step);
    // In place of the selection, as much of it as lets the text have at most so many 16-bit units; 0 is no limit.
    void Insert(std::u32string_view what, int mostUnits);

    void Undo();
    void Redo();

private:
    struct State {
        std::u32string text;
        int caret = 0;
        int anchor = 0; // the selection's other end
    };
    int PlaceAfter(int place, int direction, Step step) const;
    void Remember(bool typing);

    State now;
    std::vector<State> past;
    std::vector<State> undone;
    bool wasTyping = false; // letters typed in a row are undone together
};

}
