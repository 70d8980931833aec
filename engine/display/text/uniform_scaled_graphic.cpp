#include "engine/display/text/uniform_scaled_graphic.h"

namespace engine
{

UniformScaledGraphic::UniformScaledGraphic(float width, float height, float allowUpScale)
{
    SetSize(width, height, allowUpScale);
}

UniformScaledGraphic::UniformScaledGraphic(std::string_view graphic, float width, float height, float allowUpScale)
    : UniformScaledGraphic(width, height, allowUpScale)
{
    SetGraphicByName(graphic);
}

Drawable& UniformScaledGraphic::Contents()
{
    if (!contents) {
        contents = base::New<Drawable>();
        contents->SetMouseEnabled(false);
        contents->SetMouseChildren(false);
        addChild(contents);
    }
    return *contents;
}

void UniformScaledGraphic::Clear()
{
    if (contents)
        contents->RemoveFromParent();
}

void UniformScaledGraphic::SetGraphicByName(std::string_view graphic, std::int32_t wantedFrame)
{
    if (graphic.empty())
        return Clear();
    frame = wantedFrame;
    Drawable& shown = Contents();
    addChild(&shown);
    shown.OnGraphicLoaded.Remove(base::Bind<&UniformScaledGraphic::GraphicLoaded>(this));
    shown.OnGraphicLoaded.Add(base::Bind<&UniformScaledGraphic::GraphicLoaded>(this));
    shown.LoadFromGraphicName(graphic, std::int32_t(maxWidth), std::int32_t(maxHeight));
    if (shown.Loaded())
        GraphicLoaded();
}

void UniformScaledGraphic::SetGraphicByID(std::int32_t id, std::int32_t wantedFrame)
{
    if (id <= 0)
        return;
    frame = wantedFrame;
    Drawable& shown = Contents();
    addChild(&shown);
    shown.OnGraphicLoaded.Remove(base::Bind<&UniformScaledGraphic::GraphicLoaded>(this));
    shown.OnGraphicLoaded.Add(base::Bind<&UniformScaledGraphic::GraphicLoaded>(this));
    shown.LoadFromGraphicID(id, std::int32_t(maxWidth), std::int32_t(maxHeight));
    if (shown.Loaded())
        GraphicLoaded();
}

void UniformScaledGraphic::GraphicLoaded()
{
    contents->gotoAndStop(frame);
    ContentsUpdated();
}

void UniformScaledGraphic::ContentsUpdated()
{
    Drawable& shown = Contents();
    shown.SetPosition({0, 0});
    shown.SetScale(1);
    bounds = shown.GetBounds();
    SetSize(maxWidth, maxHeight, allowUpScale);
}

void UniformScaledGraphic::SetSize(float width, float height, float upScale, Placing placing)
{
    maxWidth = width;
    maxHeight = height;
    allowUpScale = upScale;
    SetAdditionalMouseRect(base::Rect{0, 0, width, height});
    if (!contents)
        return;
    const float fit = std::min(width / std::max(bounds.width, 1.f), height / std::max(bounds.height, 1.f));
    const float scale = std::min(fit, std::max(upScale, 1.f));
    contents->SetScale(scale);
    const base::Vector2 place{
        (width - scale * bounds.width) / 2 - scale * bounds.x, (height - scale * bounds.height) / 2 - scale * bounds.y};
    if (placing == Placing::Exact)
        contents->SetXYUnrounded(place.x, place.y);
    else
        contents->SetPosition(place);
}

void UniformScaledGraphic::FitWidth(float width, float upScale, Placing placing)
{
    if (contents && bounds.width > 0)
        SetSize(width, bounds.height / bounds.width * width, upScale, placing);
}

void UniformScaledGraphic::FitHeight(float height, float upScale, Placing placing)
{
    if (contents && bounds.height > 0)
        SetSize(bounds.width / bounds.height * height, height, upScale, placing);
}

}
