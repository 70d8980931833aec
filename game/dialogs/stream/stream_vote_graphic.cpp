/*
 * Shows a picture loaded from the web, alone or in a frame with a hero beside it. Init sets up the
 * hero and starts the load, and PictureLoaded reveals the picture when it succeeds. Layout sets
 * the area for it. Either of the two may come first, so both end in PlacePicture, which does
 * nothing until the picture is visible.
 */
#include "game/dialogs/stream/stream_vote_graphic.h"

#include "engine/display/drawable_web_graphic.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/ostvars_game_data_set.h"

namespace game
{

namespace
{

constexpr std::int32_t frameGraphic = 10226, secondsKept = 60;
constexpr float top = 11, side = 10, bottom = 5; // of the frame
constexpr float share = 0.8f; // the picture's, beside a hero

}

StreamVoteGraphic::StreamVoteGraphic()
    : frame(New<engine::Drawable>()),
      picture(New<engine::DrawableWebGraphic>()),
      hero(New<engine::Drawable>())
{
    for (engine::Drawable* const part : std::initializer_list<engine::Drawable*>{frame, picture, hero})
        addChild(part);
}

void StreamVoteGraphic::Init(const std::string& url, std::int32_t heroID, std::int32_t number)
{
    answer = number;
    const HeroDef* const shown = heroID > 0 ? OstvarsGameDataSet::Instance().GetHeroDefByID(heroID) : nullptr;
    hero->SetVisible(shown != nullptr);
    if (shown) {
        frame->LoadFromGraphicID(frameGraphic);
        frame->SetNineRect(DefaultNineRect);
        hero->LoadFromGraphicID(shown->GraphicLarge());
        hero->SetSequence(0);
        hero->play();
        // The hero of the second answer is mirrored, as it stands on the other side.
        hero->SetScaleX(answer == 0 ? 1 : -1);
    }
    // Both are hidden before the load starts, since PictureLoaded is what shows them. A failed
    // load leaves them hidden.
    frame->SetVisible(false);
    picture->SetVisible(false);
    picture->LoadFromURL(url, Bind<&StreamVoteGraphic::PictureLoaded>(this), secondsKept);
}

void StreamVoteGraphic::PictureLoaded(bool success)
{
    if (!success)
        return;
    frame->SetVisible(hero->Visible());
    picture->SetVisible(true);
    PlacePicture();
}

void StreamVoteGraphic::Layout(std::int32_t width, std::int32_t height)
{
    const auto wide = float(width), high = float(height);
    area = {0, 0, wide, high};
    if (hero->Visible()) {
        // Beside a hero the picture gets the outer upper part: for the first answer, 300 by 100
        // leaves it 240 by 80 from the left edge.
        area
            = {answer == 0 ? 0 : std::floor((1 - share) * wide), 0, std::floor(share * wide), std::floor(share * high)};
        hero->SetPosition({(answer == 0 ? 0.7f : 0.3f) * wide, 0.95f * high});
    }
    PlacePicture();
}

void StreamVoteGraphic::PlacePicture()
{
    if (!picture->Visible())
        return;
    const bool framed = frame->Visible();
    const Vector2 corner = framed ? Vector2{side, top} : Vector2{};
    // The frame is sized from the loaded picture: 200 by 100 becomes 220 by 116, with the picture
    // 10 in and 11 down.
    const Vector2 size{picture->Width() + 2 * corner.x, picture->Height() + (framed ? top + bottom : 0)};
    // An area without width or height would push the picture to a negative place, so it isn't
    // centred then.
    const Vector2 place{
        area.x + (area.width > 0 ? (area.width - size.x) / 2 : 0), area.height > 0 ? (area.height - size.y) / 2 : 0};
    frame->SetWidth(size.x);
    frame->SetHeight(size.y);
    frame->SetPosition(place);
    picture->SetPosition(place + corner);
}

}
