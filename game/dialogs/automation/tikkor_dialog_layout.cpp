/*
 * Places all parts of the dialog anew from the screen size. Layout derives the window of the
 * works, three quarters of the space, and the width of the column beside it, and hands these to
 * the methods for works, party bar, column and footer. The works are fitted by zoom, whereas the
 * other parts are placed by adding up sizes and gaps. DialogWidth and DialogHeight are set first
 * because column and footer read them. Texts are measured where they are used, so a changed text
 * may need a new layout.
 */
#include "engine/core/util/utils_font.h"
#include "engine/display/pan_zoom_container.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/gamepad/console_button.h"
#include "engine/ui/kit.h"
#include "engine/ui/widgets/progress_bar.h"
#include "game/dialogs/automation/console_overview_box.h"
#include "game/dialogs/automation/level_progress_label.h"
#include "game/dialogs/automation/side_bar_item.h"
#include "game/dialogs/automation/tikkor_automation_display_box.h"
#include "game/dialogs/automation/tikkor_core_select_strip.h"
#include "game/dialogs/automation/tikkor_dialog.h"
#include "game/dialogs/automation/tikkor_dialog_chest_item.h"
#include "game/dialogs/automation/tikkor_grid.h"
#include "game/dialogs/automation/tikkor_inventory.h"

namespace game
{

namespace
{

// The screen is laid out for this size and larger; the column of pieces grows with it, buttons keep their size.
constexpr float designWidth = 1280, designHeight = 720;
constexpr float columnWidth = 260, worksShare = 0.75f, top = 8, edge = 4;
constexpr float partyBarHeight = 40, aboveWorks = 60, gap = 8;
constexpr std::int32_t rowHeight = 48, rowButton = 112, shopHeight = 76;
constexpr Vector2 automationSize{130, 60}, autoButtonSize{230, 56};

// Position and size are set separately, with width and height given in the panel's own terms.
void Fit(engine::Drawable& panel, const Rect& area)
{
    panel.SetPosition({area.x, area.y});
    panel.SetWidth(area.width);
    panel.SetHeight(area.height);
}

// Its top, so that it stands in the middle of a line.
float InLine(const engine::Drawable& node, float lineTop, float lineHeight)
{
    return std::floor(lineTop + (lineHeight - node.Height()) / 2);
}

// Centres by the height of the text, which can differ from that of the label as a node.
float InLineText(const engine::Drawable& label, float lineTop, float lineHeight)
{
    return std::floor(lineTop + (lineHeight - label.TextHeight()) / 2);
}

}

void TikkorDialog::ResolutionChanged(std::int32_t width, std::int32_t height)
{
    // Runs before the base class so that it finds DialogWidth and DialogHeight up to date.
    Layout();
    Dialog::ResolutionChanged(width, height);
}

void TikkorDialog::Layout()
{
    const Vector2 size = engine::EngineSettings::Instance().ScreenSize();
    DialogWidth = std::int32_t(size.x);
    DialogHeight = std::int32_t(size.y);
    Fit(*background, {0, 0, size.x, size.y});
    closeButton->SetPosition({size.x - closeButton->Width(), 0});

    const float titleBottom = top + title->TextHeight();
    // Grows in step with the screen: 260 at a width of 1280, 390 at 1920.
    const float column = std::floor(size.x / designWidth * columnWidth);
    const Vector2 window{std::trunc(worksShare * size.x), std::trunc(worksShare * (size.y - titleBottom))};
    // What the window and column leave free is split into three equal margins. At 1280 that is
    // (1280 - 960 - 260) / 3 = 20, so the column spans 20 to 280 and the works 300 to 1260.
    const float between = std::max(0.f, std::floor((size.x - window.x - column) / 3));
    const Rect area{size.x - window.x - between, titleBottom + aboveWorks, window.x, window.y};

    title->SetPosition({std::floor(area.x + (area.width - title->TextWidth()) / 2), top});
    LayoutWorks(area);
    LayoutPartyBar(area, std::floor(titleBottom + (aboveWorks - partyBarHeight) / 2));
    LayoutColumn(between, column, titleBottom);
    LayoutFooter(area);
    gridBox->Layout(area);
    // Comes after the footer, when the level bar has its new size.
    UpdateProgress();
}

// The board is as large as it can be seen whole, and may be looked at from nearer.
void TikkorDialog::LayoutWorks(const Rect& area)
{
    constexpr float margin = 24, most = 2;
    Fit(*worksFrame, {area.x - edge, area.y - edge, area.width + 2 * edge, area.height + 2 * edge});
    works->SetPosition({area.x, area.y});
    works->SetSize(std::int32_t(area.width), std::int32_t(area.height));
    // The grid has to place its squares before its size is used for the zoom.
    grid->Layout();
    const Vector2 board{std::max(1.f, grid->Width()), std::max(1.f, grid->Height())};
    // The tighter direction decides. In a window of 960 x 504 a board of 800 x 500 gives 912 / 824
    // = 1.11 and 456 / 524 = 0.87, so it is shown at 0.87. Small boards stop at 2.
    const float whole = std::min(
        {most, (area.width - 2 * margin) / (board.x + margin), (area.height - 2 * margin) / (board.y + margin)});
    // One can zoom out to three quarters of the fitted size, here to 0.65, and in to 2.
    const float nearest = std::max(most, whole), farthest = whole * 0.75f;
    works->SetContents(
        grid, worksBackground, {.useOriginalScale = true, .useContentsSize = true, .paddingAdjustment = {}});
    // The limits are set before the zoom, so that it isn't measured against those of an earlier
    // layout.
    works->ForceZoomLevels(farthest, nearest);
    works->SetZoom(whole);
    works->ScaleToFit();
    works->CenterCameraOnPosition(board.x / 2, board.y / 2);
    // The wheels move at half the speed, so this size covers the window wherever the board is.
    const Vector2 wheels{std::max(area.width / farthest, 2 * board.x), std::max(area.height / farthest, 2 * board.y)};
    // The larger ratio is taken so that both directions are covered and the picture keeps its
    // proportions. For the board above, the target is 1600 x 1000, twice its size, as the window
    // at 0.65 shows only about 1471 x 772.
    const float scale
        = std::max(wheels.x / worksBackground->OriginalWidth(), wheels.y / worksBackground->OriginalHeight());
    // A picture without width or height would give an infinite scale; the old one is kept then.
    if (std::isfinite(scale))
        worksBackground->SetScale(scale);
    // Shares the overhang equally between both sides, so picture and board have the same centre.
    worksBackground->SetPosition({(board.x - worksBackground->OriginalWidth() * worksBackground->Scale()) / 2,
        (board.y - worksBackground->OriginalHeight() * worksBackground->Scale()) / 2});

    const auto centre = [&](Drawable& label, float y) {
        label.SetPosition({std::floor(area.x + (area.width - label.TextWidth()) / 2), y});
    };
    centre(*upgradeTitle, area.y + gap);
    // Needs the title's position from the line above, as the button stands right behind its text.
    upgradeClose->SetPosition({upgradeTitle->X() + upgradeTitle->TextWidth() + gap,
        std::floor(area.y + gap + (upgradeTitle->TextHeight() - upgradeClose->Height()) / 2)});
    centre(*overheatTitle, area.y + gap);
    centre(*overheatText, area.y + 2 * gap + overheatTitle->TextHeight());
    Fit(*overheatGlow, area);
}

// The visible part of the works in screen coordinates. The grid uses it to leave out squares that
// are scrolled away, and the gamepad to find the middle one.
Rect TikkorDialog::WorksOnScreen() const
{
    return works->Mask().ScreenBounds();
}

// The party and its core above the works, with the switches on their right.
void TikkorDialog::LayoutPartyBar(const Rect& area, float y)
{
    constexpr float arrow = 32, fromMiddle = 30;
    constexpr std::int32_t stripHeight = 30, nameRoom = 250;
    // The bar takes three quarters of the window's width, and its parts are placed from its own
    // left edge. For a window of 960 it is 720 wide: the name has 80 to 330, the line stands at
    // 359 and the cores begin at 390.
    const float width = std::floor(area.width * worksShare), middle = std::floor(width / 2);
    partyBar->SetPosition({area.x, y});
    Fit(*partyBackground, {0, 0, width, partyBarHeight});
    previousParty->SetPosition({edge, InLine(*previousParty, 0, partyBarHeight)});
    nextParty->SetPosition({width - edge - arrow, InLine(*nextParty, 0, partyBarHeight)});
    // The width comes first, then the font that fits it, and only then can the text's height be
    // used for centring.
    partyName->SetTextAreaWidth(nameRoom);
    partyName->FitTextOnLines(1, engine::Utils::GetFontList("Zhavarr18"));
    partyName->SetPosition({middle - fromMiddle - nameRoom, InLineText(*partyName, 0, partyBarHeight)});
    partyLine->SetPosition({middle - 1, InLine(*partyLine, 0, partyBarHeight)});
    coreStrip->Layout(stripHeight, stripHeight);
    coreStrip->SetPosition({middle + fromMiddle, std::floor((partyBarHeight - stripHeight) / 2)});

    float right = area.x + area.width;
    // Placed from the right edge inwards. Hidden buttons take no room, so the others close up.
    for (const Ref<engine::DrawableButton>& button : {faqButton, tipToggle, lockToggle, flowToggle}) {
        if (!button->Visible())
            continue;
        right -= button->Width();
        button->SetPosition({right, InLine(*button, y, partyBarHeight)});
        right -= gap;
    }
}

void TikkorDialog::LayoutColumn(float x, float width, float titleBottom)
{
    const float height = float(DialogHeight), scale = height / designHeight, space = std::trunc(scale * 10);
    // Three buttons and two gaps fill the column: at 260 each is 81 wide, 259 in all.
    const float managerButton = std::floor((width - 2 * gap) / 3);
    managerTitle->SetPosition({std::floor(x + (width - managerTitle->TextWidth()) / 2), top});
    managerLine->SetPosition({std::floor(x + (width - managerLine->Width()) / 2), top + managerTitle->TextHeight()});
    const float buttonTop = top + managerTitle->TextHeight() + gap;
    float left = x;
    for (const Ref<engine::DrawableButton>& button : {saveButton, loadButton, clearButton}) {
        button->SetDimensions(std::int32_t(managerButton), 32);
        button->SetPosition({left, buttonTop});
        left += managerButton + gap;
    }

    // From below: what is bought and opened, then the pieces, which take what is left.
    const float rows = 2 * (rowHeight + gap) + shopHeight + 2 * gap;
    // At a height of 720 the rows take 204 and begin at 506. The list ends one space above them,
    // at 496.
    const float rowsTop = height - space - rows, listTop = titleBottom + 38;
    Fit(*sideBarFrame, {x, rowsTop, width, rows});
    const auto inner = std::int32_t(width - 2 * gap);
    // Grows half as fast as the column: at a width of 390, half as much again, the button is 140
    // instead of 112.
    const auto button = std::int32_t(std::floor(rowButton * (1 + (width / columnWidth - 1) / 2)));
    float y = rowsTop + gap;
    for (SideBarItem* const row : {componentPieces.Get(), componentChests.Get()}) {
        row->Layout(inner, rowHeight, button);
        row->SetPosition({x + gap, y});
        y += rowHeight + gap;
    }
    chestShop->Layout(inner, shopHeight);
    chestShop->SetPosition({x + gap, y});
    inventory->SetPosition({x, listTop});
    inventory->Layout(width, rowsTop - space - listTop);
    // Reads the background's place and height, so the inventory must be laid out before it.
    inventoryBox->Layout({x, listTop + inventory->Background().Y(), width, inventory->Background().Height()});
}

// Experience, what the core does by itself, and the way to its settings.
void TikkorDialog::LayoutFooter(const Rect& area)
{
    // The smaller ratio counts, so a very wide or very high screen doesn't enlarge the bar beyond
    // its room.
    const float height = float(DialogHeight), scale = std::min(height / designHeight, DialogWidth / designWidth);
    const float space = std::trunc(scale * 10), frameTop = area.y + area.height + edge + space;
    const Rect frame{area.x - edge, frameTop, area.width + 2 * edge, height - space - frameTop};
    Fit(*footerFrame, frame);
    // The hints get a strip at the bottom of the frame, and the line above it is centred in what
    // remains.
    const float hintRoom = hints ? 32 : 0, lineHeight = frame.height - hintRoom;
    constexpr std::int32_t labelWidth = 125;
    constexpr float point = 12; // of a label, towards the bar
    const auto barHeight = std::int32_t(scale * 28);
    const auto place = [&](Drawable& part, float x, float itsHeight) {
        part.SetPosition({std::floor(x), std::floor(frame.y + (lineHeight - itsHeight) / 2)});
    };
    autoButton->SetDimensions(std::int32_t(autoButtonSize.x), std::int32_t(autoButtonSize.y));
    // Positions are worked out from the right for the button and the box, and from the left for
    // the label and the bar.
    const float autoLeft = frame.Right() - 2 * gap - autoButtonSize.x, boxLeft = autoLeft - 3 * gap - automationSize.x;
    place(*autoButton, autoLeft, autoButtonSize.y);
    const float boxHeight = automationSize.y - (hints ? 12 : 0); // the ring round it stays clear of them
    automationBox->Layout(std::int32_t(automationSize.x), std::int32_t(boxHeight));
    place(*automationBox, boxLeft, boxHeight);

    const float labelLeft = frame.x + 2 * gap, barLeft = labelLeft + labelWidth + point + gap;
    // What is left between the first label and the box, less the second label with its point and
    // gaps. In a frame from 296 to 1264 the box begins at 864 and the bar at 457, which leaves
    // 238.
    const float barRoom = boxLeft - 4 * gap - labelWidth - point - barLeft;
    const auto barWidth = std::int32_t(std::min(area.width * 0.35f, barRoom));
    levelLabel->Layout(labelWidth, barHeight, false);
    place(*levelLabel, labelLeft, float(barHeight));
    levelBar->Layout(barWidth, barHeight);
    // The filling stays 3 inside the bar at the left, right and top, and 4 at the bottom.
    levelBar->SetProgressBarMaxSize({3, 3, float(barWidth - 6), float(barHeight - 7)});
    place(*levelBar, barLeft, float(barHeight));
    rewardLabel->Layout(labelWidth, barHeight, true);
    place(*rewardLabel, barLeft + float(barWidth) + gap + point, float(barHeight));
    if (hints)
        hints->SetPosition({frame.x + gap, frame.Bottom() - hintRoom});
}

}
