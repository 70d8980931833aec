#pragma once

#include "base/forward.h"

namespace platform
{

// Edits a single line of text, with caret, selection and undo. Positions are counted in characters.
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

    // Replaces the text by a corrected one. The caret stays at its position if possible.
    void Correct(std::u32string to);

    // Moves by characters or words; a negative direction is left.
    void Move(int direction, Step step, Selection selection);
    void MoveTo(int place, Selection selection);
    void SelectWord(int place);
    void SelectAll();

    // Deletes the selection, or what Move would skip.
    void Erase(int direction, Step step);
    // Replaces the selection. Text is cut so that the whole has at most `mostUnits` UTF-16 units; 0 is no limit.
    void Insert(std::u32string_view what, int mostUnits);

    void Undo();
    void Redo();

private:
    struct State {
        std::u32string text;
        int caret = 0;
        int anchor = 0; // other end of the selection
    };
    int PlaceAfter(int place, int direction, Step step) const;
    void Remember(bool typing);

    State now;
    std::vector<State> past;
    std::vector<State> undone;
    bool wasTyping = false; // consecutive letters are undone together
};

}
