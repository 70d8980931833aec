/*
 * Splits a text into lines and gives them to a scroll window that lends nodes to those in view.
 * Lines are measured once with a hidden node when they are added, and Write fills both that node
 * and the lent ones, so the measured heights fit what is shown.
 */
#include "game/dialogs/widgets/scrolling_text_box.h"

#include "base/text.h"
#include "engine/ui/kit.h"
#include "engine/ui/scroll/scroll_bar.h"
#include "engine/ui/scroll/scroll_window.h"

namespace game
{

namespace
{

constexpr std::int32_t maskLayer = 31;

}

ScrollingTextBox::ScrollingTextBox() : lines(New<Lines>(maskLayer)), measure(New<engine::Drawable>())
{
    lines->LendFromPool(Bind<&ScrollingTextBox::Write>(this));
    lines->ScrollPane().OnScroll.Add(Bind<&ScrollingTextBox::Scrolled>(this));
    addChild(lines);
}

void ScrollingTextBox::Init(std::string_view to, std::int32_t newWidth, std::int32_t newHeight,
    std::string_view newFont, std::string_view newAlign)
{
    // Lets OnBottomReached fire once more for the new text.
    bottomReached = false;
    text = to;
    font = newFont;
    align = newAlign;
    Layout(newWidth, newHeight);
    lines->SetScrollPercent(0, true);
}

void ScrollingTextBox::Layout(std::int32_t newWidth, std::int32_t newHeight)
{
    width = newWidth;
    height = newHeight;
    lines->Layout(width, height);
    // SetText overwrites `text`, so it gets a copy and not a view of it.
    SetText(std::string(text));
}

void ScrollingTextBox::SetText(std::string_view to)
{
    text = base::Replace(to, "\r\n", "\n");
    lines->Clear();
    for (const std::string_view line : base::Split(text, "\n"))
        Append(line);
    // Refreshes once after the whole text, not after single lines.
    LinesChanged();
}

void ScrollingTextBox::AddLine(std::string_view line)
{
    Append(line);
    LinesChanged();
    // Comes after the refresh, so that the new line already counts for the end of the text.
    lines->SetScrollPercent(1, false);
}

void ScrollingTextBox::Append(std::string_view line)
{
    // Measured at the width it is shown with, so a wrapped line gets its full height.
    Write(*measure, std::string(line.empty() ? "A" : line)); // an empty line is as high as others
    lines->AddItem(std::string(line), width - lines->ScrollBarWidth(), std::int32_t(std::ceil(measure->TextHeight())));
}

void ScrollingTextBox::LinesChanged()
{
    lines->Refresh();
}

void ScrollingTextBox::Write(engine::Drawable& node, const std::string& line) const
{
    node.SetTextAreaWidth(float(width - lines->ScrollBarWidth()));
    node.SetText(line, font, align);
    node.SetTint(engine::LabelLook().color);
}

void ScrollingTextBox::Scrolled()
{
    // The flag is set when the end is reached and not before, because the exchange runs only if
    // the first condition holds.
    if (ScrollPane().ScrollPercent >= 1 && !std::exchange(bottomReached, true))
        OnBottomReached();
}

void ScrollingTextBox::ScrollByGamepad(Vector2 stick)
{
    lines->ScrollByGamepad(stick);
}

engine::ScrollPaneBase& ScrollingTextBox::ScrollPane() const
{
    return lines->ScrollPane();
}

bool ScrollingTextBox::ShowScrollBar() const
{
    return lines->HasScrollBar();
}

void ScrollingTextBox::SetShowScrollBar(bool to)
{
    if (to)
        lines->AddScrollBar();
    else
        lines->RemoveScrollBar();
}

void ScrollingTextBox::ResetMask()
{
    lines->SetMaskLayer(maskLayer);
}

}
