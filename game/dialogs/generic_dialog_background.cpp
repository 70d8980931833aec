/*
 * Builds the frame of a dialog and places its parts. The constructor makes the parts, takes most
 * of them off the display again on consoles, then sets the title and does the first layout. Layout
 * passes the size on: the title plate is placed first, since the chains and the lamp are placed by
 * its edges. The measures at the end read the panel, the title and the close button as they stand,
 * so dialogs should ask for them after a layout.
 */
#include "game/dialogs/generic_dialog_background.h"

#include "engine/display/drawable_button.h"
#include "engine/display/sprite/simple_sprite.h"
#include "engine/display/text/uniform_scaled_graphic.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/kit.h"
#include "game/console/menu/console_look.h"
#include "game/dialogs/flair_container.h"
#include "game/widgets/ui_constants.h"

namespace game
{

namespace
{

constexpr std::string_view titleFont = "Zhavarr26";
// The width is the least one, and long titles widen the plate; the height is fixed.
constexpr Vector2 titleBoxSize{300, 50};
constexpr float besideTitle = 15, titleIconSize = 40;
constexpr Vector2 closeButtonSize{42, 42};

Ref<engine::Drawable> Chain(std::string_view place)
{
    return New<engine::Drawable>("UI_BorderChain_" + std::string(place));
}

}

GenericDialogBackground::GenericDialogBackground(std::string_view title, std::int32_t width, std::int32_t height,
    Callback<void()> onClosed, Lamp lamp, CloseCross cross)
    : OnCloseClicked(std::move(onClosed)),
      chainFlair(New<FlairContainer>()),
      borderFlair(New<FlairContainer>()),
      titleText(New<engine::DropShadowText>())
{
    chainFlair->Init({Chain("TopLeft"), Chain("TopRight"), Chain("BottomLeft"), Chain("BottomRight")});
    borderFlair->Init();
    // The order of adding is the order of drawing: chains behind the panel, contents on it, then
    // the border's flair, the plate and the close button on top.
    addChild(chainFlair);
    panel = engine::AddPanel(*this, "BGThick");
    contentHolder = New<engine::Drawable>();
    addChild(contentHolder);
    addChild(borderFlair);
    titleBox = engine::AddPanel(*this, "UI_TitleBox", {0, 0, titleBoxSize.x, titleBoxSize.y});
    // Both icons start without a graphic and get one through the SetTitlebar setters.
    for (auto* const flair : {&titleLeftFlair, &titleRightFlair}) {
        *flair = engine::AddIcon(*this, "", {titleIconSize, titleIconSize});
        (*flair)->SetMouseEnabled(false);
    }
    addChild(titleText);
    titleText->SetColors(engine::LabelLook().color);
    closeButton = engine::AddButton(*this, "UI_CloseButton", "", closeButtonSize);
    closeButton->OnClick = Bind<&GenericDialogBackground::CloseClicked>(this);
    // Only taken off the display. The member stays, because Layout and the accessors go on using
    // the button.
    if (cross == CloseCross::None)
        closeButton->RemoveFromParent();
    if (lamp == Lamp::OnTitle) {
        lampHead = engine::AddGraphic(*this, "UI_TitleBoxDragon_Head");
        lampTail = engine::AddGraphic(*this, "UI_TitleBoxDragon_Tail");
    }
    // Must come after the parts are made, since it removes them, and before the title and the
    // layout, which also fill consoleTitle once it exists.
    if (engine::IsConsole())
        BecomeConsoleFrame();
    SetTitle(title);
    Layout(width, height);
}

// The removed parts stay alive, so the layout code can place them without asking for the platform.
// The hidden titleText still holds the title, from which PlaceConsoleTitle copies it.
void GenericDialogBackground::BecomeConsoleFrame()
{
    // The two lamp parts are null unless a lamp was asked for.
    for (engine::Drawable* const part : std::initializer_list<engine::Drawable*>{titleBox, titleText, closeButton,
             borderFlair, chainFlair, titleLeftFlair, titleRightFlair, lampHead, lampTail})
        if (part)
            part->RemoveFromParent();
    // The border sizes are looked up by the panel's graphic name, so this also changes the
    // measures that contents are placed by.
    panel->LoadFromGraphicName("ConsoleDialogBorder");
    consoleBackground = New<engine::Drawable>();
    // Index 0 puts it behind the panel.
    addChildAt(consoleBackground, 0);
    consoleTitle = engine::AddLabel(*this, "", titleFont, {.align = "center", .color = UIConstants::LightYellow});
}

// --- Layout

void GenericDialogBackground::Layout(std::int32_t width, std::int32_t height)
{
    panel->SetWidth(float(width));
    panel->SetHeight(float(height));
    contentHolder->SetPosition({BorderSize(), BorderSize()});
    PlaceTitle(float(width));
    constexpr float inset = 4;
    closeButton->SetPosition({float(width) - closeButtonSize.x - inset, inset});
    PlaceOrnaments();
    if (gradient) {
        constexpr std::int32_t edge = 8;
        gradient->SetPosition({edge, edge});
        // A panel 800 wide gets a box of 784, which leaves 8 free on either side.
        gradient->Sprite().SetAsBox(width - 2 * edge, height - 2 * edge, Color{1, 0, 0, 0.1f}, Color{1, 0, 0, 0});
    }
    // The console's title and background are made together, so one check is enough for both.
    if (consoleTitle) {
        ConsoleLook::FillFrame(*consoleBackground, {float(width), float(height)});
        PlaceConsoleTitle(float(width));
    }
}

void GenericDialogBackground::PlaceConsoleTitle(float width)
{
    const bool isLarge = engine::EngineSettings::Instance().ScreenHeight >= 1080;
    consoleTitle->SetTextAreaWidth(width);
    consoleTitle->SetText(std::string(titleText->Text()), isLarge ? "Zhavarr36" : titleFont, "center");
    // The text is centred in an area as wide as the dialog, so moving the area moves the middle.
    // With a width of 800 and a share of 0.25, the area starts at -200 and the title's middle
    // stands at 200.
    consoleTitle->SetPosition({width * (consoleTitleMiddle - 0.5f), 16});
}

// The plate lies half above the panel.
void GenericDialogBackground::PlaceTitle(float width)
{
    const bool isWrapped = titleText->TextHeight() > 40;
    // A title 320 wide gives a plate of 320 + 2 * 15 = 350, and one of 200 gets the least width,
    // 300. A wrapped title in a dialog wider than 600 gets 450. The extra width is added in each
    // case.
    const float plateWidth = float(extraWidth)
        + (isWrapped && width > 600 ? 450 : std::max(titleBoxSize.x, titleText->TextWidth() + 2 * besideTitle));
    titleBox->SetWidth(plateWidth);
    titleBox->SetPosition({(width - plateWidth) / 2, -titleBoxSize.y / 2});
    titleText->SetPosition({titleBox->X() + (plateWidth - titleText->TextWidth()) / 2,
        titleBox->Y() + (titleBoxSize.y - titleText->TextHeight()) / 2});
    // Half of what the icons leave of the plate's height, (50 - 40) / 2 = 5. They stand 5 below
    // its top and 10 in from its ends.
    constexpr float margin = (titleBoxSize.y - titleIconSize) / 2;
    titleLeftFlair->SetPosition(titleBox->Position() + Vector2{2 * margin, margin});
    titleRightFlair->SetPosition(titleBox->Position() + Vector2{plateWidth - 2 * margin - titleIconSize, margin});
}

void GenericDialogBackground::PlaceOrnaments()
{
    borderFlair->SetPositions(*panel);
    const float plateLeft = titleBox->X(), plateTop = titleBox->Y(), plateRight = plateLeft + titleBox->Width();
    constexpr float overlap = 10, fromSide = 30;
    // The upper chains reach 10 behind the plate, which is drawn over their ends.
    chainFlair->TopLeft().SetPosition({plateLeft - chainFlair->TopLeft().Width() + overlap, plateTop + 3});
    chainFlair->TopRight().SetPosition({plateRight - overlap, plateTop + 3});
    chainFlair->BottomLeft().SetPosition({fromSide, panel->Height() - 6});
    chainFlair->BottomRight().SetPosition(
        {panel->Width() - chainFlair->BottomRight().Width() - fromSide, panel->Height() - 16});
    // Head and tail are made together, so the head answers for both.
    if (lampHead) {
        lampHead->SetPosition({plateLeft - 13, plateTop - 35});
        lampTail->SetPosition({plateRight - lampTail->Width() + 8, plateTop + titleBoxSize.y - lampTail->Height() + 9});
    }
}

void GenericDialogBackground::SetTitle(std::string_view to)
{
    titleText->SetText(to, titleFont, "left");
    // Centred in the plate as it is now. PlaceTitle does it again when it fits the plate to the
    // new text.
    titleText->SetX(titleBox->X() + (titleBox->Width() - titleText->TextWidth()) / 2);
    if (consoleTitle)
        PlaceConsoleTitle(panel->Width()); // dialogs place their contents below it
}

void GenericDialogBackground::SetTitlebarLeftFlair(std::string_view graphic)
{
    titleLeftFlair->SetGraphicByName(graphic);
}

void GenericDialogBackground::SetTitlebarRightFlair(std::string_view graphic)
{
    titleRightFlair->SetGraphicByName(graphic);
}

void GenericDialogBackground::EnableGradient()
{
    // Made at the first use and kept by RemoveGradient, so it can be turned on again.
    if (!gradient)
        gradient = New<engine::Drawable>();
    gradient->SetMouseEnabled(false);
    // Directly over the panel, and so beneath the contents.
    addChildAt(gradient, getChildIndex(panel) + 1);
}

void GenericDialogBackground::RemoveGradient()
{
    if (gradient)
        gradient->RemoveFromParent();
}

// --- Measures

float GenericDialogBackground::BorderSize() const
{
    return float(UIConstants::GetBackgroundBorderSize(panel->GraphicName()));
}

float GenericDialogBackground::BorderShadowSize() const
{
    return float(UIConstants::GetBackgroundBorderShadowSize(panel->GraphicName()));
}

float GenericDialogBackground::BackgroundWidth() const
{
    return panel->Width();
}

float GenericDialogBackground::BackgroundHeight() const
{
    return panel->Height();
}

float GenericDialogBackground::ContentWidth() const
{
    return panel->Width() - 2 * BorderSize();
}

float GenericDialogBackground::ContentHeight() const
{
    // The shadow is taken off once, and from the height only. With a border of 20 and a shadow of
    // 5, a panel 500 high leaves 455.
    return panel->Height() - 2 * BorderSize() - BorderShadowSize();
}

float GenericDialogBackground::TitleBoxHeight() const
{
    return titleBoxSize.y;
}

float GenericDialogBackground::BottomOfTitleBar() const
{
    // Without a console title this is -25 + 50 = 25, the part of the plate that covers the panel.
    // On consoles it depends on the title's font and number of lines.
    return consoleTitle ? consoleTitle->Y() + consoleTitle->TextHeight() : titleBox->Y() + titleBoxSize.y;
}

float GenericDialogBackground::CloseButtonLeft() const
{
    // Holds without a cross too, since Layout still places the removed button.
    return closeButton->X();
}

float GenericDialogBackground::CloseButtonBottom() const
{
    return closeButton->Y() + closeButtonSize.y;
}

float GenericDialogBackground::TopOfMainBG() const
{
    return panel->Y();
}

}
