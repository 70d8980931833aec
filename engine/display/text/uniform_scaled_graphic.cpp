/*
 * Scales and centres a child drawable within a box. Show assigns a graphic and waits for it to
 * load; GraphicLoaded then picks the frame, and ContentsUpdated measures the child and fits it.
 * SetSize does the fitting from the stored bounds, so Measure has to run first whenever the
 * contents change. SetWidth and SetHeight need the proportions of the picture, so they store
 * themselves in fitLater until it can be measured.
 */
#include "engine/display/text/uniform_scaled_graphic.h"

#include "engine/display/graphic_factory.h"
#include "engine/display/sprite/simple_sprite.h"

namespace engine
{

UniformScaledGraphic::UniformScaledGraphic(float width, float height, float allowUpScale)
{
    // During construction this runs the SetSize of this class, even if a derived class overrides
    // it.
    SetSize(width, height, allowUpScale);
}

UniformScaledGraphic::UniformScaledGraphic(std::string_view graphic, float width, float height, float allowUpScale)
    : UniformScaledGraphic(width, height, allowUpScale)
{
    SetGraphicByName(graphic);
    SetSize(width, height, allowUpScale); // the box reacts to the pointer while the graphic is loading, too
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
    // Only detaches the child. It is kept, and Show adds it again.
    if (contents)
        contents->RemoveFromParent();
}

void UniformScaledGraphic::SetGraphicByName(std::string_view graphic, std::int32_t wantedFrame)
{
    if (graphic.empty())
        return Clear();
    Show(GraphicFactory::Instance().GetSizedGraphicDefByName(graphic, std::int32_t(maxWidth), std::int32_t(maxHeight)),
        wantedFrame);
}

void UniformScaledGraphic::SetGraphicByID(std::int32_t id, std::int32_t wantedFrame)
{
    // An invalid id leaves the current graphic in place, unlike an empty name, which clears it.
    if (id > 0)
        Show(GraphicFactory::Instance().GetSizedGraphicDefByID(id, std::int32_t(maxWidth), std::int32_t(maxHeight)),
            wantedFrame);
}

void UniformScaledGraphic::Show(GraphicDef* graphic, std::int32_t wantedFrame)
{
    frame = wantedFrame;
    Drawable& shown = Contents();
    addChild(&shown);
    const auto whenLoaded = base::Bind<&UniformScaledGraphic::GraphicLoaded>(this);
    // Removed before it is added, so that showing another graphic during loading doesn't register
    // the listener twice.
    shown.OnGraphicLoaded.Remove(whenLoaded);
    shown.OnGraphicLoaded.Add(whenLoaded);
    shown.SetGraphicDef(graphic, std::int32_t(maxWidth), std::int32_t(maxHeight));
    if (shown.Loaded())
        GraphicLoaded();
}

// Once: later changes of the contents are up to the caller.
void UniformScaledGraphic::GraphicLoaded()
{
    contents->OnGraphicLoaded.Remove(base::Bind<&UniformScaledGraphic::GraphicLoaded>(this));
    contents->gotoAndStop(frame);
    ContentsUpdated();
}

void UniformScaledGraphic::ContentsUpdated()
{
    // Measuring resets scale and position, so a fit must follow: the waiting one, or the current
    // size again.
    Measure();
    if (fitLater)
        fitLater.CallOnce();
    else
        SetSize(maxWidth, maxHeight, allowUpScale);
}

void UniformScaledGraphic::Measure()
{
    Drawable& shown = Contents();
    shown.SetPosition({0, 0});
    shown.SetScale(1);
    bounds = shown.GetBounds();
}

void UniformScaledGraphic::SetSize(float width, float height, float upScale, Placing placing)
{
    maxWidth = width;
    maxHeight = height;
    allowUpScale = upScale;
    // A size set directly replaces a width or height that is still waiting for the graphic.
    fitLater = nullptr;
    if (debug)
        debug->Sprite().SetAsBox(std::int32_t(width), std::int32_t(height));
    if (!contents)
        return;
    // Sides below 1 count as 1, which avoids dividing by zero for empty contents. A 256 x 64
    // picture in a 128 x 128 box gets min(0.5, 2) = 0.5 and is placed at y 48.
    const float fit = std::min(width / std::max(bounds.width, 1.f), height / std::max(bounds.height, 1.f));
    // Limits below 1 count as 1: a 32 x 32 picture in that box stays at scale 1 instead of 4.
    const float scale = std::min(fit, std::max(upScale, 1.f));
    contents->SetScale(scale);
    // Subtracting the scaled origin centres pictures whose bounds don't start at 0.
    const base::Vector2 place{
        (width - scale * bounds.width) / 2 - scale * bounds.x, (height - scale * bounds.height) / 2 - scale * bounds.y};
    if (placing == Placing::Exact)
        contents->SetXYUnrounded(place.x, place.y);
    else
        contents->SetPosition(place);
    SetAdditionalMouseRect(base::Rect{0, 0, width, height});
}

bool UniformScaledGraphic::CanFit()
{
    // Contents without a graphic, filled by the caller, can be measured at once.
    if (!contents || (contents->Graphic() && !contents->Loaded()))
        return false;
    Measure();
    return bounds.width > 0 && bounds.height > 0;
}

void UniformScaledGraphic::SetWidth(float width, float upScale, Placing placing)
{
    if (CanFit())
        SetSize(width, bounds.height / bounds.width * width, upScale, placing);
    else
        fitLater = base::Bind(this, [this, width, upScale, placing] { SetWidth(width, upScale, placing); });
}

void UniformScaledGraphic::SetHeight(float height, float upScale, Placing placing)
{
    if (CanFit())
        SetSize(bounds.width / bounds.height * height, height, upScale, placing);
    else
        fitLater = base::Bind(this, [this, height, upScale, placing] { SetHeight(height, upScale, placing); });
}

void UniformScaledGraphic::AddDebugRegion()
{
    if (debug)
        return;
    debug = base::New<Drawable>();
    debug->SetAlpha(0.3f);
    debug->Sprite().SetAsBox(std::int32_t(maxWidth), std::int32_t(maxHeight));
    // Index 0 puts the region behind the contents; SetSize keeps it as large as the box.
    addChildAt(debug, 0);
}

}
