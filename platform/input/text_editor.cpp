/*
 * Edits a line of text held as one State of text, caret and anchor. Move and Erase ask PlaceAfter
 * where a step leads, and MoveTo clamps a place and sets the caret. Erase and Insert call Remember
 * before they change the text, so that Undo and Redo can exchange whole states. Correct replaces
 * the text without recording a state.
 */
#include "platform/input/text_editor.h"

namespace platform
{

namespace
{

enum class Kind : std::uint8_t { Space, Letter, Other };

Kind KindOf(char32_t c)
{
    // Has to come before the test for letters, where everything above 0xBF counts as one, 0x3000
    // included.
    if (c == ' ' || c == 0xA0 || c == 0x3000)
        return Kind::Space;
    // Setting bit 32 turns 'A' (65) into 'a' (97), so one range covers both cases.
    const bool letter = (c >= '0' && c <= '9') || ((c | 32) >= 'a' && (c | 32) <= 'z') || c == '_' || c == '\'';
    return letter || c > 0xBF ? Kind::Letter : Kind::Other;
}

// Combining marks, which belong to the character before them.
bool IsJoined(char32_t c)
{
    return (c >= 0x300 && c < 0x370) || c == 0x200D || (c >= 0xFE00 && c < 0xFE10) || (c >= 0x1F3FB && c < 0x1F400);
}

// UTF-16 needs a surrogate pair for characters above 0xFFFF.
int UnitsOf(char32_t c)
{
    return c > 0xFFFF ? 2 : 1;
}

}

std::u32string_view TextEditor::Selected() const
{
    return std::u32string_view(now.text).substr(
        std::size_t(SelectionBegin()), std::size_t(SelectionEnd() - SelectionBegin()));
}

void TextEditor::Correct(std::u32string to)
{
    if (to == now.text)
        return;
    // If the text after the caret is unchanged, keep the caret before it.
    const int length = int(to.size()), rest = int(now.text.size()) - now.caret;
    // With the caret after "ab" in "abcd", a correction to "xabcd" keeps the rest "cd" and puts
    // the caret at 5 - 2 = 3. A correction to "abc" ends in "bc" instead, so the caret stays at 2.
    // The first test keeps the start of substr from being negative.
    const bool restStays = rest <= length
        && std::u32string_view(to).substr(std::size_t(length - rest))
            == std::u32string_view(now.text).substr(std::size_t(now.caret));
    now.caret = now.anchor = restStays ? length - rest : std::min(now.caret, length);
    now.text = std::move(to);
}

int TextEditor::PlaceAfter(int place, int direction, Step step) const
{
    const int length = int(now.text.size());
    const auto at = [&](int i) { return now.text[std::size_t(i)]; };
    if (step == Step::All)
        return direction < 0 ? 0 : length;
    const auto inside = [&] { return direction < 0 ? place > 0 : place < length; };
    const auto next = [&] { return at(direction < 0 ? place - 1 : place); };
    if (step == Step::Character) {
        if (inside())
            place += direction;
        // Never stops between a character and its marks: rightwards it passes the marks that
        // follow, leftwards it goes on to the character that carries them.
        while (place > 0 && place < length && IsJoined(at(place)))
            place += direction;
        return place;
    }
    // Moves to the beginning of a word.
    const auto skip = [&](Kind kind) {
        while (inside() && KindOf(next()) == kind)
            place += direction;
    };
    // Spaces are skipped first leftwards and last rightwards, so both ways end where a word
    // begins. In "ab cd", going left from 5 leads to 3 and then to 0; going right from 0 leads to
    // 3.
    if (direction < 0)
        skip(Kind::Space);
    if (inside() && KindOf(next()) != Kind::Space)
        skip(KindOf(next()));
    if (direction > 0)
        skip(Kind::Space);
    return place;
}

void TextEditor::Move(int direction, Step step, Selection selection)
{
    // A plain step with a selection goes to its edge on that side, not one character on from the
    // caret.
    const bool collapses = HasSelection() && selection == Selection::Drop && step == Step::Character;
    MoveTo(collapses ? (direction < 0 ? SelectionBegin() : SelectionEnd()) : PlaceAfter(now.caret, direction, step),
        selection);
}

void TextEditor::MoveTo(int place, Selection selection)
{
    // Ends the run of typing, so that letters typed at the new place get an undo step of their
    // own.
    wasTyping = false;
    now.caret = std::clamp(place, 0, int(now.text.size()));
    if (selection == Selection::Drop)
        now.anchor = now.caret;
}

void TextEditor::SelectWord(int place)
{
    const int length = int(now.text.size());
    const auto kind = [&](int i) { return KindOf(now.text[std::size_t(i)]); };
    // A place past the end selects the last word. In empty text all places become 0 and neither
    // loop reads a character.
    place = std::clamp(place, 0, std::max(length - 1, 0));
    int begin = place, end = place;
    while (begin > 0 && kind(begin - 1) == kind(place))
        --begin;
    while (end < length && kind(end) == kind(place))
        ++end;
    MoveTo(begin, Selection::Drop);
    MoveTo(end, Selection::Extend);
}

void TextEditor::SelectAll()
{
    MoveTo(0, Selection::Drop);
    MoveTo(int(now.text.size()), Selection::Extend);
}

void TextEditor::Remember(bool typing)
{
    constexpr std::size_t most = 200;
    // A new edit makes the undone states unreachable, also in the middle of typing.
    undone.clear();
    // The state before the first letter of the run is already kept, so one Undo removes the whole
    // run.
    if (typing && wasTyping)
        return;
    wasTyping = typing;
    if (past.size() == most)
        past.erase(past.begin());
    past.push_back(now);
}

void TextEditor::Erase(int direction, Step step)
{
    const int begin = HasSelection() ? SelectionBegin() : std::min(now.caret, PlaceAfter(now.caret, direction, step));
    const int end = HasSelection() ? SelectionEnd() : std::max(now.caret, PlaceAfter(now.caret, direction, step));
    // Nothing to delete, as at either end of the text: no undo step is recorded.
    if (begin == end)
        return;
    Remember(false);
    now.text.erase(std::size_t(begin), std::size_t(end - begin));
    now.caret = now.anchor = begin;
}

void TextEditor::Insert(std::u32string_view what, int mostUnits)
{
    if (what.empty())
        return;
    if (mostUnits > 0) {
        // What the selection occupies is free again, as it gets replaced. With a limit of 5 and
        // "bc" selected in "abcd", the room is 5 - 4 + 2 = 3. Cutting by whole characters never
        // splits a surrogate pair, and if nothing fits the selection stays.
        int room = mostUnits;
        for (const char32_t c : now.text)
            room -= UnitsOf(c);
        for (const char32_t c : Selected())
            room += UnitsOf(c);
        std::size_t fits = 0;
        while (fits < what.size() && room >= UnitsOf(what[fits]))
            room -= UnitsOf(what[fits++]);
        what = what.substr(0, fits);
        if (what.empty())
            return;
    }
    Remember(what.size() == 1 && !HasSelection());
    const int begin = SelectionBegin();
    now.text.replace(std::size_t(begin), std::size_t(SelectionEnd() - begin), what);
    now.caret = now.anchor = begin + int(what.size());
}

void TextEditor::Undo()
{
    if (past.empty())
        return;
    // Otherwise a letter typed next would count as part of the old run and not be recorded.
    wasTyping = false;
    undone.push_back(std::exchange(now, std::move(past.back())));
    past.pop_back();
}

void TextEditor::Redo()
{
    if (undone.empty())
        return;
    wasTyping = false;
    past.push_back(std::exchange(now, std::move(undone.back())));
    undone.pop_back();
}

}
