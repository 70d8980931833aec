#include "game/dialogs/stream/stream_ad_display.h"

#include "engine/core/util/utils_geometry.h"
#include "engine/ui/kit.h"

namespace game
{

namespace
{

constexpr Vector2 border{4, 4}, borders{8, 9}; // of the frame: left and top, both sides
constexpr Vector2 plainSize{800, 480}; // without a picture
constexpr float buttonSize = 36, buttonEdge = 12;

}

StreamAdDisplay::StreamAdDisplay()
    : frame(engine::AddPanel(*this, "ContainerBox1")),
      picture(New<engine::Drawable>()),
      button(engine::AddButton(*this, "Button_SimpleGreen", "", {buttonSize, buttonSize}))
{
    addChildAt(picture, 1);
    picture->SetMouseEnabled(false);
    picture->OnGraphicLoaded.Add(Bind<&StreamAdDisplay::Place>(this));
    button->SetIcon("UI_AdventureItemBox_Arrow", 8);
    button->OnClick = Bind<&StreamAdDisplay::Open>(this);
}

void StreamAdDisplay::Init(std::int32_t graphicID, Callback<void()> to)
{
    open = std::move(to);
    picture->SetVisible(graphicID > 0);
    if (graphicID > 0)
        picture->LoadFromGraphicID(graphicID);
}

void StreamAdDisplay::Layout(std::int32_t width, std::int32_t height)
{
    most = {float(width), float(height)};
    Place();
}

void StreamAdDisplay::Place()
{
    picture->SetScale(1);
    const Vector2 base
        = picture->Visible() && picture->Width() > 0 ? Vector2{picture->Width(), picture->Height()} : plainSize;
    const float scale = engine::Utils::FindScaleToFit(base.x, base.y, most.x - borders.x, most.y - borders.y);
    picture->SetScale(scale);
    const Vector2 size = Vector2{std::floor(base.x * scale), std::floor(base.y * scale)} + borders;
    frame->SetWidth(size.x);
    frame->SetHeight(size.y);
    frame->SetPosition({(most.x - size.x) / 2, (most.y - size.y) / 2});
    picture->SetPosition({});
    picture->SetPosition(
        frame->Position() + border - picture->GetBoundsInParent().Position()); // its pivot may be inside
    button->SetPosition(frame->Position() + size - Vector2{buttonEdge + buttonSize, buttonEdge + buttonSize});
}

}
