/*
 * Puts a title above a dialog page and scales the page to the column's width, while the page
 * itself is laid out at a fixed width. Layout sets the scale; Refresh and Update later lay the
 * page out again and report a changed height through OnResized.
 */
#include "game/console/panels/patrons/console_patron_section.h"

#include "game/console/menu/console_look.h"
#include "game/dialogs/patrons/patron_dialog_panel.h"

namespace game
{

namespace
{

constexpr std::int32_t pageWidth = 904; // as in the dialog
constexpr float titleTop = 8, top = 56; // of the page, below the title

}

ConsolePatronSection::ConsolePatronSection(std::string_view title, PatronDialogPanel& page) : page(&page)
{
    ConsoleLook::AddSectionTitle(*this, title, {10, titleTop});
    page.SetY(top);
    addChild(&page);
}

void ConsolePatronSection::Init(OstvarsGameController& party, PatronDef& patron)
{
    page->Init(&party, patron);
    page->Show();
}

void ConsolePatronSection::Refresh()
{
    page->Show();
    const std::int32_t before = pageHeight;
    LayoutPage();
    if (pageHeight != before)
        OnResized();
}

void ConsolePatronSection::Update()
{
    if (WantedHeight() == pageHeight)
        return;
    LayoutPage();
    OnResized();
}

void ConsolePatronSection::Layout(std::int32_t width)
{
    scale = float(width) / float(pageWidth);
    page->SetScale(scale);
    LayoutPage();
}

std::int32_t ConsolePatronSection::WantedHeight() const
{
    // LeastHeight is unscaled and includes the title, so top comes off before dividing: 956 at
    // scale 1.5 asks for at least 900 / 1.5 = 600. With LeastHeight 0 the term is negative and the
    // page's full height wins.
    return std::max(page->FullHeight(), std::int32_t((LeastHeight - top) / scale));
}

void ConsolePatronSection::LayoutPage()
{
    page->Layout(pageWidth, pageHeight); // only now it has its rows
    const std::int32_t wanted = WantedHeight();
    // The second pass is needed only if the rows made by the first have changed the height.
    if (std::exchange(pageHeight, wanted) != wanted)
        page->Layout(pageWidth, pageHeight);
}

float ConsolePatronSection::Height() const
{
    return top + std::ceil(float(pageHeight) * scale);
}

}
