/*
 * Lays out one post from top to bottom and grows when its picture arrives. Init fills the texts
 * and asks for a clip or a plain image, and Layout stacks what is visible at that moment. A
 * picture that loads later runs Layout again with the last width before the owner is told. One
 * item can serve several posts in turn, so Init puts back what the previous post left.
 */
#include "game/dialogs/stream/stream_news_display_item.h"

#include "engine/display/drawable_web_graphic.h"
#include "engine/display/sprite/simple_sprite.h"
#include "engine/ui/kit.h"
#include "game/app/ostvars_utils.h"
#include "game/defs/features/stream_news_def.h"
#include "game/dialogs/stream/stream_clip_display.h"
#include "game/widgets/ui_constants.h"

namespace game
{

namespace
{

constexpr float edge = 4;
constexpr std::int32_t secondsKept = 60;

}

StreamNewsDisplayItem::StreamNewsDisplayItem()
    : background(engine::AddPanel(*this, "circle_16")),
      dateStrip(engine::AddBox(*this, {0, 0, 1, 1}, Color::Black)),
      highlight(engine::AddPanel(*this, "circle_16")),
      title(engine::AddLabel(*this, "", "Zhavarr14")),
      date(engine::AddLabel(*this, "", "Verdana12", {.color = UIConstants::LightYellow})),
      image(New<engine::DrawableWebGraphic>()),
      clip(New<StreamClipDisplay>()),
      content(engine::AddLabel(*this, "", "Verdana14"))
{
    background->SetTint(UIConstants::DarkGrey);
    highlight->SetAlpha(0.2f);
    highlight->SetVisible(false);
    addChild(image);
    addChild(clip);
    clip->OnThumbnailLoaded = Bind<&StreamNewsDisplayItem::GraphicLoaded>(this);
}

void StreamNewsDisplayItem::Init(StreamNewsDef& post)
{
    engine::ChangeText(*title, post.Title);
    engine::ChangeText(*date, post.NewsTime);
    engine::ChangeText(*content, OstvarsUtils::SwitchSanitizeLinks(post.Details));
    image->SetVisible(false);
    // A reused item may still be highlighted from the post it showed before.
    OnGamepadSelectionChanged(false);
    // A picture that was asked for before is forgotten by the next request, also by an empty one.
    const bool isClip = post.ClickUrlIsClip && !post.ImageUrl.empty();
    // At most one of the two gets an address. A clip post without a picture address is treated
    // like a plain post.
    clip->Init(isClip ? post.ImageClickUrl : "", isClip ? post.ImageUrl : "");
    image->LoadFromURL(isClip ? "" : post.ImageUrl, Bind<&StreamNewsDisplayItem::ImageLoaded>(this), secondsKept);
}

void StreamNewsDisplayItem::ImageLoaded(bool success)
{
    // The image stays hidden after a failure, so Layout leaves no space for it.
    if (!success)
        return;
    image->SetVisible(true);
    GraphicLoaded();
}

void StreamNewsDisplayItem::GraphicLoaded()
{
    // The height must be right before the owner hears of it, as the panel reads Height() to size
    // its entry.
    Layout(std::int32_t(size.x));
    OnNewsGraphicLoaded(*this);
}

void StreamNewsDisplayItem::Layout(std::int32_t width)
{
    const float room = float(width) - 2 * edge;
    float y = 0;
    const auto place = [&](engine::Drawable& text) {
        text.SetTextAreaWidth(room);
        text.SetPosition({edge, y});
        y += std::floor(text.TextHeight());
    };
    place(*title);
    const float dateY = y;
    place(*date);
    dateStrip->Sprite().SetAsBox(width, std::int32_t(y - dateY), Color::Black);
    dateStrip->SetPosition({0, dateY});
    if (clip->Visible()) {
        clip->Layout(std::int32_t(room), 0);
        clip->SetPosition({edge, y + edge});
        y += edge + std::floor(clip->Height());
    }
    if (image->Visible()) {
        // The scale is put back first so that Width() is measured at full size. An item 208 wide
        // has a room of 200: a picture 400 wide is halved, one 100 wide keeps its size and moves
        // in by 50.
        image->SetScale(1);
        if (image->Width() > room)
            image->SetScale(room / image->Width());
        image->SetPosition({edge + (room - image->Width()) / 2, y + edge});
        y += std::floor(image->Height()) + 2 * edge;
    }
    place(*content);
    size = {float(width), y};
    // The boxes come last because the height is known only once the other parts are placed.
    for (engine::Drawable* const box : {background.Get(), highlight.Get()}) {
        box->SetWidth(size.x);
        box->SetHeight(size.y);
    }
}

bool StreamNewsDisplayItem::OnGamepadSelectionChanged(bool selected)
{
    highlight->SetVisible(selected);
    return clip->OnGamepadSelectionChanged(selected);
}

bool StreamNewsDisplayItem::OnGamepadButton(engine::GamepadButton button, engine::GamepadButtonMode mode)
{
    return clip->Visible() && clip->OnGamepadButton(button, mode);
}

}
