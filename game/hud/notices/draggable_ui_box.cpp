/*
 * Puts a frame, a title bar, a close button and an optional link around a content object. The
 * constructor builds the parts and leaves the box fully transparent, so FadeIn has to be called
 * before it can be seen. Layout works from the outer size and hands the content what the frame and
 * title bar leave. A press on the title bar adds handlers to the shared pointer, which move the
 * box through SetBoxPos until the release takes them off again.
 */
#include "game/hud/notices/draggable_ui_box.h"

#include "engine/display/drawable_event_dispatcher.h"
#include "engine/display/mouse_updater.h"
#include "engine/display/sprite/simple_sprite.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/kit.h"
#include "game/hud/notices/draggable_ui_box_content.h"

namespace game
{

using engine::Drawable;

namespace
{

constexpr float titleHeight = 25, border = 4, closeScale = 0.75f, fadeTime = 0.1f;
constexpr float linkHeight = 16, linkGap = 4, linkMargin = 8;
constexpr Color linkColor{0.8f, 0.8f, 0.8f, 1};

}

DraggableUIBox::DraggableUIBox(Ref<DraggableUIBoxContent> shown, std::string_view called, std::string_view topRightText,
    std::string_view topRightIcon, Callback<void()> onTopRightClicked)
    : background(engine::AddPanel(*this, "BGStandard")),
      fill(engine::AddBox(*this, {}, Color::Black)),
      moveIcon(engine::AddGraphic(*this, "Icon_ChatMove")),
      title(engine::AddLabel(*this, called, "Zhavarr14", {.align = "center", .color = Color::White})),
      dragRegion(engine::AddBox(*this, {}, Color::Clear)),
      closeButton(New<engine::DrawableButton>("NotificationCloseBox")),
      content(std::move(shown)),
      onLinkClicked(std::move(onTopRightClicked))
{
    dragRegion->Events().MouseDown.Add(Bind<&DraggableUIBox::BeginDrag>(this));
    closeButton->OnClick = Bind<&DraggableUIBox::CloseUIBox>(this);
    closeButton->SetScale(closeScale);
    // Added after the drag region, so the button lies above it and a press there doesn't start a
    // drag.
    addChild(closeButton);
    // The content gets a plain pointer back while the box holds it by Ref, so the two don't keep
    // each other alive.
    content->SetDraggableUIBox(this);
    addChildAt(content, getChildIndex(fill) + 1); // large graphics in it leave the title bar free
    AddLink(topRightText, topRightIcon);
    SetAlpha(0);
}

void DraggableUIBox::Init()
{
    content->Init();
}

void DraggableUIBox::SetTitle(std::string_view to)
{
    engine::ChangeText(*title, to);
    // The title is centred by its text height, so it is placed again at the last size. That size
    // comes from Layout, which therefore has to be called before this.
    Layout(std::int32_t(size.x), std::int32_t(size.y));
}

void DraggableUIBox::CloseUIBox()
{
    // The content hears of it first, before the owner's callback can take the box away.
    content->Closed();
    OnCloseClicked();
}

void DraggableUIBox::Layout(std::int32_t width, std::int32_t height)
{
    size = {float(width), float(height)};
    background->SetWidth(size.x);
    background->SetHeight(size.y);
    // Leaves the frame uncovered: 4 on either side make 8, and 4 above with 5 below make 9.
    fill->Sprite().SetAsBox(width - 8, height - 9, content->GetBackgroundColor());
    fill->SetPosition({border, border});
    // Inside the border the bar is 25 - 4 = 21 high. An icon 13 high gets a margin of (21 - 13) /
    // 2 + 4 = 8, from the left as well as from the top.
    const float inner = titleHeight - border, iconMargin = (inner - moveIcon->Height()) / 2 + border;
    moveIcon->SetPosition({iconMargin, iconMargin});
    title->SetTextAreaWidth(size.x - 2 * border);
    title->SetPosition({border, (inner - title->TextHeight()) / 2 + border});
    dragRegion->Sprite().SetAsBox(width, std::int32_t(titleHeight), Color::Clear);
    closeButton->SetPosition({size.x - closeButton->Width() - 3, 3});
    // Has to follow the title and the close button, since the link takes its y from the one and
    // its x from the other.
    PlaceLink();
    content->SetPosition({border, titleHeight});
    // The 30 is the title bar's 25 and the 5 below, so the content ends where the fill ends.
    content->Layout(width - 8, height - 30);
}

// --- The link

void DraggableUIBox::AddLink(std::string_view text, std::string_view icon)
{
    if (!icon.empty())
        linkIcon = engine::AddIcon(*this, icon, {linkHeight, linkHeight});
    if (!text.empty())
        linkText = engine::AddLabel(*this, text, "Zhavarr12", {.color = Color::White});
    // No region is made without a callback, so LinkClicked can't be reached with an empty one.
    // Text and icon then keep the colour they were made with.
    if (!onLinkClicked || (!linkIcon && !linkText))
        return;
    linkRegion = engine::AddBox(*this, {}, Color::Clear);
    linkRegion->Events().MouseEnter.Add(Bind<&DraggableUIBox::LinkEntered>(this));
    linkRegion->Events().MouseExit.Add(Bind<&DraggableUIBox::LinkLeft>(this));
    linkRegion->Events().MouseClick.Add(Bind<&DraggableUIBox::LinkClicked>(this));
    // Gives the link its resting colour, as no pointer has left it yet.
    LinkLeft();
}

void DraggableUIBox::PlaceLink()
{
    // With an icon and a text 50 wide the link is 16 + 4 + 50 = 70 wide and starts 78 left of the
    // close button. Without an icon the gap of 4 still counts, but lies to the right of the text.
    const float iconWidth = linkIcon ? linkHeight + linkGap : linkGap,
                width = iconWidth + (linkText ? linkText->TextWidth() : 0);
    const Vector2 corner{closeButton->X() - width - linkMargin, title->Y()};
    if (linkIcon)
        linkIcon->SetPosition(corner);
    if (linkText)
        linkText->SetPosition(corner + Vector2{linkIcon ? iconWidth : 0, 0});
    if (!linkRegion)
        return;
    linkRegion->Sprite().SetAsBox(std::int32_t(width), std::int32_t(linkHeight), Color::Clear);
    linkRegion->SetPosition(corner);
}

void DraggableUIBox::LinkLeft()
{
    TintLink(linkColor);
}

void DraggableUIBox::TintLink(const Color& color)
{
    for (Drawable* const part : {linkIcon.Get(), linkText.Get()})
        if (part)
            part->SetTint(color);
}

// --- Dragging

void DraggableUIBox::BeginDrag()
{
    engine::MouseUpdater& pointer = engine::MouseUpdater::Instance();
    // The distance from the box's corner to the point that was pressed, not to where the pointer
    // is by now; Drag keeps it unchanged.
    grabbedAt = pointer.MouseDownPos() - LocalToGlobal({});
    pointer.MouseMove.Add(Bind<&DraggableUIBox::Drag>(this));
    pointer.MouseUp.Add(Bind<&DraggableUIBox::EndDrag>(this));
}

void DraggableUIBox::Drag(Vector2 pointer)
{
    SetBoxPos(pointer - grabbedAt);
}

void DraggableUIBox::EndDrag(Vector2 pointer)
{
    engine::MouseUpdater::Instance().MouseMove.Remove(Bind<&DraggableUIBox::Drag>(this));
    engine::MouseUpdater::Instance().MouseUp.Remove(Bind<&DraggableUIBox::EndDrag>(this));
    // Takes in the place of the release, which may differ from the last move.
    Drag(pointer);
}

void DraggableUIBox::SetBoxPos(Vector2 to)
{
    const Vector2 room = engine::EngineSettings::Instance().ScreenSize() - size;
    // On a screen 1280 wide, a box 300 wide can go as far as x 980. If the box is larger than the
    // screen, the room is negative; std::clamp needs its bounds in order, so the upper one is
    // raised to 0 and the box stays at 0.
    SetPosition({std::clamp(to.x, 0.f, std::max(0.f, room.x)), std::clamp(to.y, 0.f, std::max(0.f, room.y))});
}

// --- Coming and going

void DraggableUIBox::FadeIn()
{
    FadeTo(1, {});
}

void DraggableUIBox::FadeOut(Callback<void()> done)
{
    FadeTo(0, std::move(done));
}

void DraggableUIBox::FadeTo(float alpha, Callback<void()> done)
{
    // Starts from the present alpha, so a fade that interrupts another goes on without a jump,
    // though it takes the full time again.
    fade.Init(Bind<&Drawable::SetAlpha>(this), engine::SimpleTween::EaseLinear, Alpha(), alpha, fadeTime);
    // Set for each fade, even when empty, so that a FadeIn doesn't run the callback of the FadeOut
    // it interrupts.
    fade.OnFinish = std::move(done);
}

}
