/*
 * Builds a tile from layers and turns mouse and gamepad input into hover, press and click events.
 * The mouse comes in through the hit area and the gamepad through the OnGamepad methods; both lead
 * to Entered, Exited, Pressed, Released and Clicked, which keep the flags entered and down. All
 * boxes share one record of the last clicked box, and while a box is that one it ignores further
 * hovers, presses and clicks. The setters store what to show and Layout places it, so new content
 * needs a Layout. Clear ends any interaction and empties the box for its next user.
 */
#include "game/dialogs/shop3/box.h"

#include "engine/core/sound_player.h"
#include "engine/display/drawable_event_dispatcher.h"
#include "engine/display/mouse_updater.h"
#include "engine/display/ortho_camera.h"
#include "engine/display/scaling_text.h"
#include "engine/display/sprite/simple_sprite.h"
#include "engine/display/text/uniform_scaled_graphic.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/gamepad/console_button.h"
#include "engine/ui/kit.h"
#include "game/dialogs/game_dialogs.h"
#include "game/widgets/ui_constants.h"

namespace game
{

namespace
{

constexpr std::string_view outlineGraphic = "ShopBorder2px";
constexpr Color hovered{0, 1, 0, 1};
const Color inside = Color::FromHex(0x241a38);

// Fills the box if only a narrow strip would stay dark, as beside the heroes' portraits.
class Picture : public engine::UniformScaledGraphic
{
public:
    // Stretches the picture on both axes if neither needs more than 7 percent over the uniform
    // scale. A 100 by 100 picture that the base class left at scale 1 fills a box of 100 by 106,
    // since 1.06 is below 1.07; in a box of 100 by 110 it keeps its proportions and the strip
    // stays.
    void SetSize(float width, float height, float upScale, Placing placing) override
    {
        UniformScaledGraphic::SetSize(width, height, upScale, placing);
        constexpr float most = 1.07f;
        engine::Drawable& shown = Contents();
        const Rect bounds = shown.GetBounds();
        const Vector2 filling{width / bounds.width, height / bounds.height};
        // A picture without a size makes the divisions above infinite or undefined, so this must
        // return before they are used as scales.
        if (bounds.width <= 0 || bounds.height <= 0
            || std::max(filling.x, filling.y) > most * std::min(shown.ScaleX(), shown.ScaleY()))
            return;
        shown.SetScaleX(filling.x);
        shown.SetScaleY(filling.y);
        // The bounds needn't begin at the origin; this moves their scaled corner to 0, 0.
        shown.SetPosition({-bounds.x * filling.x, -bounds.y * filling.y});
    }
};

// Shared by all boxes. The reference is weak, so being the chosen box doesn't keep a box alive.
Weak<Box>& LastClicked()
{
    static Weak<Box> box;
    return box;
}

Ref<engine::Drawable> AddLayer(engine::Drawable& to)
{
    const auto layer = New<engine::Drawable>();
    to.addChild(layer);
    return layer;
}

}

// The order of the layers is their drawing order: the fill lies lowest, and the mouse content lies
// above the hit area, so its parts can get the pointer first. Members are initialized in the order
// of their declaration, so the header must keep this order.
Box::Box()
    : fill(AddLayer(*this)),
      border(engine::AddPanel(*this, outlineGraphic)),
      content(AddLayer(*this)),
      hitArea(AddLayer(*this)),
      mouseContent(AddLayer(*this))
{
    fill->SetAlpha(0.85f);
    for (engine::Drawable* const shown : {fill.Get(), border.Get(), content.Get()}) {
        shown->SetMouseEnabled(false);
        shown->SetMouseChildren(false);
    }
    hitArea->SetVisible(false);
}

// --- Looks

void Box::SetBackgroundGraphicByName(std::string_view name)
{
    border->LoadFromGraphicName(name);
}

void Box::SetBackgroundTint(const Color& to)
{
    tint = to;
    border->SetTint(to);
}

void Box::SetUniformGraphicByID(std::int32_t id)
{
    if (!uniformGraphic)
        uniformGraphic = New<Picture>();
    content->addChildAt(uniformGraphic, 0); // signs may lie on it
    uniformGraphic->SetGraphicByID(id);
}

void Box::SetText(
    std::string_view to, std::string_view font, std::string_view horizontalAlign, std::string_view verticalAlign)
{
    if (!text)
        text = New<engine::ScalingText>();
    content->addChild(text);
    text->SetOutline(); // readable over any picture
    text->SetText(to, font);
    horizontal = horizontalAlign;
    vertical = verticalAlign;
}

// The button is stored even when the size is 0, so the box answers to it without showing a prompt.
// A shown prompt starts hidden, and Entered reveals it.
void Box::SetConsoleButton(engine::GamepadButton button, float iconSize)
{
    gamepadButton = button;
    promptSize = iconSize;
    if (iconSize <= 0) {
        if (prompt)
            prompt->RemoveFromParent();
        return;
    }
    if (!prompt)
        prompt = New<engine::ConsoleButton>();
    prompt->SetVisible(false);
    content->addChild(prompt);
}

// --- Layout

float Box::BorderThickness(std::string_view graphic, float atScale) const
{
    const engine::OrthoCamera* const camera = engine::EngineSettings::Instance().Default2DCamera;
    const float thinnest
        = camera ? std::ceil(1 / camera->Scale()) : 1; // thinner lines fall between the screen's pixels
    // A border of 2 at scale 0.5 would be 1 thick; with a camera scale of 0.5 the thinnest line is
    // 2, so it becomes 2.
    return std::max(thinnest, std::nearbyint(float(UIConstants::GetBackgroundBorderSize(graphic)) * atScale));
}

void Box::Layout(float width, float height, float toScale)
{
    width = std::floor(width); // or a gap would show between what fills it and its border
    height = std::floor(height);
    size = {width, height};
    scale = toScale;
    const float thickness = BorderThickness(border->GraphicName(), scale);
    // At least 1, because the thickness is divided by it below.
    const auto borderSize = float(std::max(1, UIConstants::GetBackgroundBorderSize(border->GraphicName())));
    ContentX = ContentY = thickness;
    ContentWidth = width - 2 * thickness;
    ContentHeight = height - 2 * thickness;
    // Scales the graphic until its border has the wanted thickness, and divides the size by the
    // same factor to keep the outer size. A border of 2 that should be 3 thick gives 1.5; a width
    // of 150 is then set as 100.
    const float borderScale = thickness / borderSize;
    border->SetScale(borderScale);
    border->SetWidth(width / borderScale);
    border->SetHeight(height / borderScale);
    fill->Sprite().SetAsBox(std::int32_t(ContentWidth), std::int32_t(ContentHeight), inside);
    for (engine::Drawable* const layer : {fill.Get(), content.Get(), mouseContent.Get()})
        layer->SetPosition({ContentX, ContentY});
    hitArea->Sprite().SetAsBox(std::int32_t(width), std::int32_t(height), Color::Clear);
    // Clear keeps the picture object and takes it off its parent, so having a parent is what marks
    // it as in use. The text and the prompt work the same way.
    if (uniformGraphic && uniformGraphic->HasParent())
        uniformGraphic->SetSize(ContentWidth, ContentHeight, 4);
    LayoutText(scale);
    LayoutOutline();
    if (prompt && prompt->HasParent() && gamepadButton) {
        const float icon = promptSize * scale;
        prompt->Init(engine::ConsoleButtonData(*gamepadButton, "$", "Zhavarr20", std::int32_t(icon)));
        prompt->Layout();
        prompt->SetPosition({ContentWidth - icon - 4 * scale, ContentHeight - icon - 4 * scale});
    }
}

void Box::LayoutText(float atScale)
{
    if (!text || !text->HasParent())
        return;
    const float margin = 4 * atScale;
    text->LayoutLine(0, atScale, 1);
    // Any other value, an empty one too, means left or top. With a room of 100, a text of 40 and a
    // margin of 4, center gives 30, right gives 56 and left gives 4.
    const auto place = [margin](std::string_view align, float room, float taken) {
        return align == "center"                    ? (room - taken) / 2
            : align == "right" || align == "bottom" ? room - taken - margin
                                                    : margin;
    };
    text->SetPosition(
        {place(horizontal, ContentWidth, text->TextWidth()), place(vertical, ContentHeight, text->TextHeight())});
}

// Leaves a gap of 1 between the box and its outline. For a width of 100 and a thickness of 2 the
// outline starts at -3 and is 106 wide, so its inner edges lie at -1 and 101. SetHoverable calls
// this too, since it may create the outline after the box was laid out.
void Box::LayoutOutline()
{
    if (!outline)
        return;
    const float thickness = BorderThickness(outlineGraphic, scale);
    const float outlineScale = thickness / float(UIConstants::GetBackgroundBorderSize(outlineGraphic));
    outline->SetPosition({-(thickness + 1), -(thickness + 1)});
    outline->SetScale(outlineScale);
    outline->SetWidth((size.x + 2 + 2 * thickness) / outlineScale);
    outline->SetHeight((size.y + 2 + 2 * thickness) / outlineScale);
}

void Box::Clear()
{
    if (Selected())
        LastClicked() = nullptr; // else it would stay pointed at, and its next user get no hover
    // Must come before the resets below: a hovered or pressed box still sends OnUp and OnExit here
    // and hides its tooltip, for which it needs its handlers and flags.
    SetClickable(false);
    OnEnter = {};
    OnExit = {};
    OnDown = {};
    OnUp = {};
    OnClick = nullptr;
    ClickOnHover = false;
    DefaultHoverActions = false;
    DefaultClickActions = true;
    TooltipData.Clear();
    MinDistanceForDrag = 0;
    SetBackgroundTint(Color::White);
    if (outline)
        outline->SetVisible(false);
    if (uniformGraphic) {
        uniformGraphic->Clear();
        uniformGraphic->RemoveFromParent();
    }
    if (text) {
        text->Clear();
        text->RemoveFromParent();
    }
    if (prompt)
        prompt->RemoveFromParent();
    horizontal.clear();
    vertical.clear();
    ContentX = ContentY = ContentWidth = ContentHeight = 0;
}

// --- Pointer

void Box::SetHoverable(bool to)
{
    // Returns if nothing changes, so the listeners aren't added twice.
    if (std::exchange(hoverable, to) == to)
        return;
    hitArea->SetVisible(to);
    if (to) {
        hitArea->Events().MouseEnter.Add(Bind<&Box::Entered>(this));
        hitArea->Events().MouseExit.Add(Bind<&Box::Exited>(this));
        if (!outline) {
            outline = engine::AddPanel(*this, outlineGraphic);
            setChildIndex(outline, 0);
            outline->SetMouseEnabled(false);
            outline->SetVisible(false);
            LayoutOutline();
        }
    } else {
        // Ends a hover in progress, because the exit listener is removed next.
        Exited();
        hitArea->Events().MouseEnter.Remove(Bind<&Box::Entered>(this));
        hitArea->Events().MouseExit.Remove(Bind<&Box::Exited>(this));
    }
}

void Box::SetClickable(bool to)
{
    if (!to)
        Released(); // a pressed box doesn't end its hover, and would stay lit
    // Turning clicks off turns the hover off as well, so a box that just shows a tooltip calls
    // SetHoverable itself.
    SetHoverable(to);
    if (std::exchange(clickable, to) == to)
        return;
    if (to) {
        hitArea->Events().MouseDown.Add(Bind<&Box::PointerDown>(this));
    } else {
        hitArea->Events().MouseDown.Remove(Bind<&Box::PointerDown>(this));
        // This listener sits on the shared mouse updater, not on the box, so a press still waiting
        // for its release has to be taken off there.
        if (std::exchange(listensToRelease, false))
            engine::MouseUpdater::Instance().MouseUp.Remove(Bind<&Box::PointerUp>(this));
    }
}

bool Box::Selected() const
{
    return LastClicked().Get() == this;
}

void Box::ShowOutline(const Color& color)
{
    if (!outline)
        return;
    outline->SetTint(color);
    outline->SetVisible(true);
}

void Box::Entered()
{
    // The click makes this the chosen box, so unless its callback changes that, the check below
    // returns and there is no tooltip and no OnEnter.
    if (ClickOnHover)
        Clicked();
    // With the mouse button held, as in a drag, boxes passed on the way don't light up.
    if (entered || Selected() || engine::MouseUpdater::Instance().IsMouseDown())
        return;
    entered = true;
    if (DefaultHoverActions)
        GameDialogs::Instance().InitShowColoredToolTip(TooltipData, ScreenBounds(), TooltipPosition);
    if (clickable && DefaultClickActions) {
        ShowOutline(hovered);
        if (prompt)
            prompt->SetVisible(true);
    }
    OnEnter(*this);
}

void Box::Exited()
{
    // A chosen or pressed box keeps its hover look when the pointer leaves. Released calls this
    // again once the press is over.
    if (!entered || Selected() || down)
        return;
    entered = false;
    if (DefaultHoverActions)
        GameDialogs::Instance().HideColoredToolTip(TooltipData);
    if (DefaultClickActions) {
        if (outline)
            outline->SetVisible(false);
        if (prompt)
            prompt->SetVisible(false);
    }
    OnExit(*this);
}

void Box::PointerDown()
{
    Pressed();
    // The release may happen outside the box, so it is awaited on the mouse updater. The flag
    // keeps a second press from adding the listener again.
    if (!std::exchange(listensToRelease, true))
        engine::MouseUpdater::Instance().MouseUp.Add(Bind<&Box::PointerUp>(this));
}

void Box::PointerUp(Vector2 at)
{
    engine::MouseUpdater::Instance().MouseUp.Remove(Bind<&Box::PointerUp>(this));
    listensToRelease = false;
    // Comes before the tests for a click, so a drag or a release elsewhere also sends OnUp and
    // ends the hover.
    Released();
    const Vector2 moved = at - pressedAt;
    // With a minimum of 10, a move of 6 across and 8 down is exactly 10 long and already counts as
    // a drag.
    if (MinDistanceForDrag > 0 && std::hypot(moved.x, moved.y) >= float(MinDistanceForDrag))
        return;
    const Rect area = hitArea->ScreenBounds();
    if (at.x >= area.x && at.x < area.x + area.width && at.y >= area.y && at.y < area.y + area.height)
        Clicked();
}

void Box::Pressed()
{
    if (down || Selected())
        return;
    pressedAt = engine::MouseUpdater::Instance().MousePos;
    down = true;
    if (DefaultClickActions)
        border->SetTint(UIConstants::DarkGrey);
    OnDown(*this);
}

void Box::Released()
{
    if (!down)
        return;
    // Must be reset before Exited below, which does nothing while the box is down.
    down = false;
    if (DefaultClickActions)
        border->SetTint(tint);
    OnUp(*this);
    Exited();
}

void Box::Clicked()
{
    if (Selected())
        return;
    // The previous box ignored its exits while it was chosen, so its outline and flag are reset
    // here by hand. It gets no OnExit.
    if (const Ref<Box> last = LastClicked().Get(); last && last->outline) {
        last->outline->SetVisible(false);
        last->entered = false;
    }
    LastClicked() = this;
    if (DefaultClickActions)
        ShowOutline(Color::White);
    const Callback<void()> clicked = OnClick; // a copy: the callback may clear this box
    if (!clicked)
        return;
    clicked();
    engine::SoundPlayer::Instance().PlaySound(engine::DrawableButton::Style().ClickSound);
}

// --- Gamepad

bool Box::OnGamepadSelectionChanged(bool selected)
{
    selected ? Entered() : Exited();
    return true;
}

bool Box::OnGamepadButton(engine::GamepadButton button, engine::GamepadButtonMode mode)
{
    if (gamepadButton != button)
        return false;
    // The release counts if the press began on this box. Released must run before Clicked, because
    // a chosen box ignores the Exited in it. The box's own button is reported as handled in any
    // mode, other buttons are passed on.
    if (mode == engine::GamepadButtonMode::Down) {
        Pressed();
    } else if (mode == engine::GamepadButtonMode::Up && down) {
        Released();
        Clicked();
    }
    return true;
}

}
