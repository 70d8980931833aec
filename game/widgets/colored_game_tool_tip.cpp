/*
 * Builds a tooltip from its data and keeps it beside a source rectangle on the screen. Init comes
 * first: it clears the children and fills in either a card or texts on a background, with a frame
 * of their own on consoles. Show then stores the source and side, sets what the mouse can hit and
 * calls Layout, which MoveSource repeats while the tooltip is active. The background's size drives
 * the layout of the text form even where the background itself isn't shown.
 */
#include "game/widgets/colored_game_tool_tip.h"

#include "engine/display/drawable_event_dispatcher.h"
#include "engine/display/sprite/simple_sprite.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/gamepad/console_button.h"
#include "game/widgets/chest_card.h"
#include "game/widgets/colored_tool_tip.h"
#include "game/widgets/tool_tip_data.h"

namespace game
{

namespace
{

constexpr std::string_view usualArrow = "ToolTip_AboveArrow";

// The upper left corner of a box of this size beside the source.
Vector2 PlaceBeside(
    const Rect& source, Vector2 size, ToolTipPosition position, float padding, ToolTipAlignment alignment)
{
    // Both axes start centred on the source; the side then replaces one of them. A box of 80 by 50
    // below a source of 40 by 20 at (100, 100), with padding 5, goes to (80, 125).
    const Vector2 middle{source.x + (source.width - size.x) / 2, source.y + (source.height - size.y) / 2};
    Vector2 place = middle;
    switch (position) {
    case ToolTipPosition::Below:
        place.y = source.Bottom() + padding;
        break;
    case ToolTipPosition::Above:
        place.y = source.y - padding - size.y;
        break;
    case ToolTipPosition::Left:
        place.x = source.x - padding - size.x;
        break;
    case ToolTipPosition::Right:
        place.x = source.Right() + padding;
        break;
    }
    // Alignment comes last and overrides its axis; Left turns the example's 80 into 100. Left and
    // Right therefore belong with Above and Below, and Top and Bottom with the sides. Otherwise
    // the alignment would undo the placement beside the source.
    switch (alignment) {
    case ToolTipAlignment::Left:
        place.x = source.x;
        break;
    case ToolTipAlignment::Right:
        place.x = source.Right() - size.x;
        break;
    case ToolTipAlignment::Top:
        place.y = source.y;
        break;
    case ToolTipAlignment::Bottom:
        place.y = source.Bottom() - size.y;
        break;
    case ToolTipAlignment::Center:
        break;
    }
    return place;
}

// Moves a box onto the screen. One that is too large begins at the upper left corner.
Vector2 KeepOnScreen(Vector2 place, Vector2 size, float margin)
{
    const Vector2 screen = engine::EngineSettings::Instance().ScreenSize();
    // The margin at the left and top is applied last, so it wins. On a screen 1280 wide with
    // margin 10, a box of 300 wanted at 1100 goes to 970; one of 1300 would get -30 and goes to
    // 10.
    return {std::max(margin, std::min(place.x, screen.x - margin - size.x)),
        std::max(margin, std::min(place.y, screen.y - margin - size.y))};
}

}

// The fonts and spacing for one kind of screen. Init, ShowTexts and ShowConsoleFrame each ask for
// them with the same hideBackground, so padding and fonts agree.
struct ColoredGameToolTip::Fonts {
    float linePadding;
    Vector2 textPadding;
    const char *title, *duration, *main, *sub;

    static Fonts Get(bool hasNoBackground)
    {
        if (!engine::IsConsole())
            return {8, {15, 15}, "Zhavarr14", "Verdana11", "Zhavarr12", "Verdana10"};
        const bool isSmall = engine::EngineSettings::Instance().ScreenHeight < 1080;
        if (hasNoBackground)
            return isSmall ? Fonts{0, {12, 12}, "Zhavarr18", "Verdana16", "Verdana16", "Verdana16"}
                           : Fonts{4, {16, 12}, "Zhavarr26", "Verdana20", "Verdana20", "Verdana20"};
        return isSmall ? Fonts{0, {8, 8}, "Zhavarr14", "Verdana12", "Verdana12", "Verdana12"}
                       : Fonts{4, {12, 12}, "Zhavarr20", "Verdana18", "Verdana18", "Verdana18"};
    }
};

ColoredGameToolTip::ColoredGameToolTip()
    : background(New<Drawable>("ContainerBox1")),
      leftGarnish(New<Drawable>("BorderFlair_4")),
      rightGarnish(New<Drawable>("BorderFlair_4")),
      arrow(New<Drawable>(usualArrow))
{
    background->SetNineRect(DefaultNineRect);
    // Added once for the tooltip's whole life; Show decides whether the background gets clicks at
    // all.
    background->Events().MouseClick.Add(Bind<&ColoredGameToolTip::Clicked>(this));
    // Mirrored, so both corners can use the same graphic.
    rightGarnish->SetScaleX(-1);
}

void ColoredGameToolTip::Init(ToolTipData& data, const ToolTipLook& look)
{
    // The tooltip is reused, so arrow, garnishes and console button of the last use go. That is
    // why the setters for arrow and garnishes have to follow Init.
    RemoveAllChildren();
    // Undoes another graphic that SetArrow may have loaded.
    arrow->LoadFromGraphicName(usualArrow);
    const Fonts fonts = Fonts::Get(look.hideBackground);
    textPadding = fonts.textPadding;
    // A width of -1 means none was asked for. Otherwise the caller's data is changed: 400 with a
    // padding of 12 on either side leaves 376 for the texts.
    if (engine::IsConsole() && look.width != -1)
        data.FixedBoxWidth = std::int32_t(look.width - 2 * textPadding.x);
    // Data marked as a card but without a definition is shown as texts.
    isCard = data.IsCard && data.CardDef;
    if (isCard)
        ShowCard(data);
    else
        ShowTexts(data, look);
    if (engine::IsConsole())
        ShowConsoleFrame(look);
    // This replaces what an earlier SetOnClick stored, so that call has to come after Init.
    onClose = engine::IsConsole() ? nullptr : data.OnClose;
    if (look.showArrow)
        addChild(arrow);
}

void ColoredGameToolTip::ShowCard(const ToolTipData& data)
{
    if (!card)
        card = New<ChestCard>();
    addChild(card);
    // Cards are drawn at scale 1 on a screen 720 high, and at 1.5 on one of 1080.
    if (engine::IsConsole())
        card->SetCardScale(float(engine::EngineSettings::Instance().ScreenHeight) / 720);
    card->Init(data.Controller, *data.CardDef, true, data.EnchantLevel);
    if (data.ShowHeroPortraitOnCard)
        card->ShowEquippedHero();
}

void ColoredGameToolTip::ShowTexts(ToolTipData& data, const ToolTipLook& look)
{
    if (!contents)
        contents = New<ColoredToolTip>();
    const Fonts fonts = Fonts::Get(look.hideBackground);
    contents->Init(data,
        {.titleFont = fonts.title,
            .mainFont = fonts.main,
            .subFont = fonts.sub,
            .durationFont = fonts.duration,
            .textAlignment = look.textAlignment,
            .padding = fonts.linePadding,
            .reduceSpacing = look.reduceSpacing,
            .isConsoleInventory = look.hideBackground});
    contents->SetPosition(textPadding);
    // The rarity is the frame number for both, so the arrow matches the background; without a
    // rarity both take frame 0.
    for (const Ref<Drawable>& framed : {background, arrow})
        framed->gotoAndStop(data.ItemRarity ? int(*data.ItemRarity) : 0);
    // -1 fits the background around the texts, so contents must be initialised first. Texts 200
    // wide with a padding of 15 make it 230.
    background->SetWidth(look.width != -1 ? look.width : contents->ToolTipWidth() + 2 * textPadding.x);
    background->SetHeight(look.height != -1 ? look.height : contents->ToolTipHeight() + 2 * textPadding.y);
    addChild(background);
    addChild(contents);
}

// A border over a black box. The usual background isn't shown, but its size still counts.
void ColoredGameToolTip::ShowConsoleFrame(const ToolTipLook& look)
{
    removeChild(background);
    if (!isCard && !look.hideBackground) {
        if (!consoleBorder) {
            consoleBorder = New<Drawable>("ConsoleBorder");
            consoleBorder->SetNineRect(DefaultNineRect);
            consoleBackground = New<Drawable>();
            consoleBackground->SetPosition({4, 4});
        }
        consoleBorder->SetWidth(BackgroundWidth());
        consoleBorder->SetHeight(BackgroundHeight());
        // Inset by 4 on each side to match its position, so the border stays uncovered: a width of
        // 300 gives a box of 292.
        consoleBackground->Sprite().SetAsBox(
            std::int32_t(BackgroundWidth()) - 8, std::int32_t(BackgroundHeight()) - 8, Color::Black);
        // Each goes in at the bottom, so the box added second ends up under the border, and both
        // lie under the texts.
        addChildAt(consoleBorder, 0);
        addChildAt(consoleBackground, 0);
    }
    if (look.consoleButtonText.empty())
        return;
    if (!consoleButton)
        consoleButton = New<engine::ConsoleButton>();
    consoleButton->Init(engine::ConsoleButtonData(look.consoleButtonText, Fonts::Get(look.hideBackground).title));
    addChild(consoleButton);
}

void ColoredGameToolTip::SetBackground(std::string_view graphic)
{
    background->LoadFromGraphicName(graphic);
}

void ColoredGameToolTip::SetOnClick(Callback<void()> clicked)
{
    onClose = std::move(clicked);
}

void ColoredGameToolTip::SetArrow(bool shown, std::string_view graphic)
{
    arrow->LoadFromGraphicName(graphic);
    if (shown)
        addChild(arrow);
    else
        removeChild(arrow);
}

void ColoredGameToolTip::SetGarnishes(bool left, bool right)
{
    const std::pair<Drawable*, bool> garnishes[]{{leftGarnish, left}, {rightGarnish, right}};
    for (const auto& [garnish, shown] : garnishes)
        if (shown)
            addChild(garnish);
        else
            removeChild(garnish);
}

float ColoredGameToolTip::BackgroundWidth() const
{
    return background->Width();
}

float ColoredGameToolTip::BackgroundHeight() const
{
    return background->Height();
}

// --- On the screen

ColoredGameToolTip& ColoredGameToolTip::Show(
    engine::Drawable& layer, const Rect& of, ToolTipPosition side, std::int32_t distance, ToolTipAlignment alignedTo)
{
    // Kept so that MoveSource can lay the tooltip out again without its caller.
    source = of;
    position = side;
    padding = float(distance);
    alignment = alignedTo;
    layer.addChildAt(this, -1);
    SetMouseEnabled(false);
    // The pointer may rest below it, on what it explains.
    for (Drawable* part : GetAllChildren()) {
        part->SetMouseEnabled(false);
        part->SetMouseChildren(false);
    }
    // This has to follow the loop, which has just switched the background off with the other
    // children. Only a tooltip with a click callback takes the mouse.
    background->SetMouseEnabled(bool(onClose));
    Layout();
    active = true;
    return *this;
}

void ColoredGameToolTip::MoveSource(Vector2 by)
{
    source.x += by.x;
    source.y += by.y;
    // An inactive tooltip only remembers the shift, and the next Show replaces the source anyway.
    if (active)
        Layout();
}

void ColoredGameToolTip::Hide()
{
    active = false;
    RemoveFromParent();
}

void ColoredGameToolTip::Clicked()
{
    if (!onClose)
        return;
    // Hidden before the callback runs, so the callback may show this tooltip again without its
    // vanishing afterwards.
    Hide();
    onClose.CallOnce();
}

void ColoredGameToolTip::Layout()
{
    if (isCard) { // its position is its middle
        const Vector2 size{float(card->FullWidth()), float(card->FullHeight())};
        // Placing and clamping work with the upper left corner, so half the size is added at the
        // end: a corner at (10, 10) for a card of 200 by 300 gives (110, 160). Arrow and garnishes
        // aren't placed for cards.
        return SetPosition(KeepOnScreen(PlaceBeside(source, size, position, padding, alignment), size, 10) + size / 2);
    }
    const Vector2 size{BackgroundWidth(), BackgroundHeight()};
    const Vector2 wanted = PlaceBeside(source, size, position, padding, alignment);
    SetPosition(KeepOnScreen(wanted, size, 0));
    // The difference is how far the screen's edge pushed the box. Wanted at 1100 but placed at
    // 980, a box 300 wide has its arrow at 150 + 120 = 270, which is still 1250 on the screen.
    PlaceArrow(wanted - Position());
    // Placed even while not shown, so that SetGarnishes can add them later without a new layout.
    // The right one is mirrored, so it extends to the left from its position.
    leftGarnish->SetPosition({-6, -8});
    rightGarnish->SetPosition({size.x + 6, -8});
    // In the lower right corner, inside the text padding.
    if (consoleButton)
        consoleButton->SetPosition(size - textPadding - Vector2{consoleButton->Width(), consoleButton->Height()});
}

// The arrow points at the middle of the source, also when the tooltip was moved.
void ColoredGameToolTip::PlaceArrow(Vector2 moved)
{
    const Vector2 size{BackgroundWidth(), BackgroundHeight()}, middle = size / 2 + moved;
    arrow->SetScaleY(position == ToolTipPosition::Above ? -1 : 1);
    arrow->SetRotation(position == ToolTipPosition::Right ? 90 : position == ToolTipPosition::Left ? -90 : 0);
    // Each side puts the arrow 5 or 6 inside the edge that faces the source; only the other
    // coordinate follows the shift.
    switch (position) {
    case ToolTipPosition::Below:
        return arrow->SetPosition({middle.x, 5});
    case ToolTipPosition::Above:
        return arrow->SetPosition({middle.x, size.y - 6});
    case ToolTipPosition::Right:
        return arrow->SetPosition({5, middle.y});
    case ToolTipPosition::Left:
        return arrow->SetPosition({size.x - 5, middle.y});
    }
}

}
