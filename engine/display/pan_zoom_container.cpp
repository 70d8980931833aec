#include "engine/display/pan_zoom_container.h"

#include "engine/display/mouse_updater.h"
#include "engine/display/ortho_camera.h"
#include "engine/display/sprite/masked_info.h"
#include "engine/display/sprite/simple_sprite.h"
#include "engine/foundation/engine_settings.h"
#include "platform/graphics/scene_object.h"
#include "platform/input/input.h"

namespace engine
{

using base::Vector2;
using platform::Input;

PanZoomContainer::PanZoomContainer()
    : paralaxLayer(base::New<Drawable>()),
      panLayer(base::New<Drawable>()),
      mask(base::New<Drawable>())
{
    IsGamepadTraversible = panLayer->IsGamepadTraversible = true;
    addChild(mask);
    addChild(paralaxLayer);
    addChild(panLayer);
    SetMaskLayer(6);
    SetEnabled(true);
}

void PanZoomContainer::SetMaskLayer(std::int32_t layer)
{
    mask->SetMask(layer);
    for (Drawable* const part : {paralaxLayer.Get(), panLayer.Get()})
        part->SetMaskedBy(mask, MaskType::Mask); // what lies outside takes no clicks, either
}

void PanZoomContainer::SetEnabled(bool to)
{
    if (std::exchange(enabled, to) == to)
        return;
    MouseUpdater& mouse = MouseUpdater::Instance();
    if (enabled) {
        mouse.MouseDown.Add(base::Bind<&PanZoomContainer::MouseDown>(this));
        return;
    }
    mouse.MouseDown.Remove(base::Bind<&PanZoomContainer::MouseDown>(this));
    if (dragging)
        MouseUp();
}

void PanZoomContainer::SetContents(Drawable* to, Drawable* background, const Fit& how)
{
    contents = to;
    fit = how;
    panLayer->addChild(to);
    if (background)
        paralaxLayer->addChild(background);
    CapZoomLevels();
    ScaleToFit(true);
    OnZoomChanged(zoom);
}

void PanZoomContainer::SetSize(std::int32_t width, std::int32_t height)
{
    const Vector2 middle = WindowCenter();
    const bool showedAll = zoom <= minZoom;
    window = {float(width), float(height)};
    mask->Sprite().SetAsBox(width, height);
    CapZoomLevels();
    if (showedAll)
        zoom = minZoom;
    ScaleToFit();
    CenterCameraOnPosition(middle.x, middle.y);
}

// --- Zoom

void PanZoomContainer::SetZoomLevels(float least, float most)
{
    requestedMinZoom = least;
    requestedMaxZoom = most;
    CapZoomLevels();
}

void PanZoomContainer::ForceZoomLevels(float least, float most)
{
    minZoom = least;
    maxZoom = most;
}

void PanZoomContainer::CapZoomLevels(bool allowFullZoomOut)
{
    if (!contents)
        return;
    const Vector2 size{
        std::max(1.f, contents->Width() - 2 * padding.x), std::max(1.f, contents->Height() - 2 * padding.y)};
    const float across = window.x / size.x, down = window.y / size.y;
    if (allowFullZoomOut) {
        minZoom = std::min(across, down);
    } else {
        minZoom = std::max({across, down, requestedMinZoom});
        if (requestedMaxZoom < minZoom)
            maxZoom = minZoom;
    }
    zoom = std::max(minZoom, std::min(maxZoom, zoom));
}

void PanZoomContainer::SetZoom(float to)
{
    if (std::exchange(zoom, to) != to)
        OnZoomChanged(std::max(minZoom, std::min(maxZoom, to)));
}

Vector2 PanZoomContainer::ContentsSize() const
{
    if (fit.useContentsSize && contents)
        return contents->Size() * panLayer->ScaleX();
    return panLayer->Size();
}

void PanZoomContainer::ScaleToFit(bool center)
{
    SetScale(1);
    panLayer->SetScale(1);
    const Vector2 plain = ContentsSize();
    panLayer->SetAdditionalMouseRect(base::Rect{0, 0, plain.x, plain.y}); // makes the whole window draggable
    panLayer->SetScale(zoom);
    Vector2 size = plain * zoom;
    const Vector2 screen = EngineSettings::Instance().ScreenSize();
    if (!fit.useOriginalScale && size.x > 0 && size.y > 0 && (size.x < screen.x || size.y < screen.y)) {
        const float larger = std::max(screen.x / size.x, screen.y / size.y);
        panLayer->SetScale(zoom * larger);
        size = size * larger;
    }
    paralaxLayer->SetScale(panLayer->ScaleX());
    panBounds = window - size + padding + fit.paddingAdjustment;
    across.springBack.Stop();
    down.springBack.Stop();
    if (center)
        CenterCamera();
}

// --- Position

void PanZoomContainer::Place()
{
    panLayer->SetXYUnrounded(panPosition.x, panPosition.y);
    paralaxLayer->SetXYUnrounded(
        across.centered ? panPosition.x : panPosition.x / 2, down.centered ? panPosition.y : panPosition.y / 2);
}

void PanZoomContainer::CenterCamera()
{
    panPosition = panBounds / 2;
    Place();
}

Vector2 PanZoomContainer::WindowCenter() const
{
    return (window / 2 - panPosition) / panLayer->ScaleX();
}

void PanZoomContainer::CenterCameraOnPosition(float x, float y)
{
    if (contents)
        ShowAt({x, y}, window / 2);
}

void PanZoomContainer::ShowAt(Vector2 point, Vector2 place)
{
    const Vector2 size = ContentsSize();
    for (Axis* axis : {&across, &down}) {
        const auto at = axis->at;
        axis->centered = size.*at < window.*at;
        if (axis->centered)
            panPosition.*at = (window.*at - size.*at) / 2;
        else
            panPosition.*at
                = std::min(std::max(place.*at - panLayer->ScaleX() * point.*at, panBounds.*at), -padding.*at);
    }
    Place();
}

void PanZoomContainer::MoveByDistance(Vector2 by)
{
    const Vector2 to = WindowCenter() + by / panLayer->ScaleX();
    CenterCameraOnPosition(to.x, to.y);
}

void PanZoomContainer::TweenByDistance(Vector2 by)
{
    moveTween.Init(base::Bind(this,
                       [this, by, from = WindowCenter()](float t) {
                           const Vector2 to = from + by * (t / panLayer->ScaleX());
                           CenterCameraOnPosition(to.x, to.y);
                       }),
        SimpleTween::EaseLinear, 0, 1, 0.25f);
}

bool PanZoomContainer::ShowsAll(const base::Rect& onScreen) const
{
    const base::Rect view = mask->ScreenBounds();
    const auto covers = [&](const base::Weak<Drawable>& blocker) {
        return blocker.Get() && blocker->SceneObj().ActiveInTree() && blocker->ScreenBounds().Overlaps(onScreen);
    };
    return view.Around(onScreen) == view && std::ranges::none_of(MouseBlockers, covers);
}

void PanZoomContainer::MoveByGamepad(Vector2 stick)
{
    const Vector2 to = WindowCenter() + Vector2{stick.x * 8, -stick.y * 8};
    CenterCameraOnPosition(to.x, to.y);
}

void PanZoomContainer::ZoomByGamepad(std::int32_t direction)
{
    ZoomAround(zoom + float(direction) * 0.02f, window / 2);
}

// Zooms so that `fixedPoint` of the window keeps showing the same place.
void PanZoomContainer::ZoomAround(float to, Vector2 fixedPoint)
{
    const Vector2 shown = (fixedPoint - panPosition) / panLayer->ScaleX();
    zoom = std::max(minZoom, std::min(maxZoom, to));
    ScaleToFit();
    ShowAt(shown, fixedPoint);
    padding = (fit.paddingAdjustment + Vector2{30, 30}) * zoom;
}

// --- The pointer

bool PanZoomContainer::TakesPointer(Vector2 position) const
{
    for (const auto& blocker : MouseBlockers)
        if (blocker.Get() && blocker->SceneObj().ActiveInTree() && blocker->ScreenBounds().Contains(position))
            return false;
    return mask->ScreenBounds().Contains(position);
}

float PanZoomContainer::RubberBanding(float distance) const
{
    return distance <= 1.5f ? 0 : (std::log10(distance / 15) + 1) * 15 * zoom;
}

void PanZoomContainer::MouseDown(Vector2 position)
{
    if (!contents || !AttachedToRoot() || !TakesPointer(position))
        return;
    MouseUpdater& mouse = MouseUpdater::Instance();
    mouse.MouseMove.Add(base::Bind<&PanZoomContainer::MouseMove>(this));
    mouse.MouseUp.Add(base::Bind<&PanZoomContainer::MouseUp>(this));
    dragging = true;
    mouseDownPos = position;
    panPosOnMouseDown = panPosition;
    across.springBack.Stop();
    down.springBack.Stop();
}

void PanZoomContainer::MouseMove(Vector2 position)
{
    if (!dragging)
        return;
    const Vector2 size = ContentsSize();
    const Vector2 way = GlobalToLocal(position) - GlobalToLocal(mouseDownPos); // the dialog may be scaled
    for (const Axis* axis : {&across, &down}) {
        const auto at = axis->at;
        if (size.*at <= window.*at)
            continue;
        const float to = panPosOnMouseDown.*at + way.*at;
        const float least = panBounds.*at, most = -padding.*at;
        // Contents that were caught while they sprang back follow the pointer inwards.
        panPosition.*at = to < least && way.*at < 0 ? least - RubberBanding(least - to)
            : to > most && way.*at > 0              ? most + RubberBanding(to - most)
                                                    : to;
    }
    Place();
}

void PanZoomContainer::MouseUp()
{
    MouseUpdater& mouse = MouseUpdater::Instance();
    mouse.MouseMove.Remove(base::Bind<&PanZoomContainer::MouseMove>(this));
    mouse.MouseUp.Remove(base::Bind<&PanZoomContainer::MouseUp>(this));
    dragging = false;
    const Vector2 size = ContentsSize();
    for (Axis* axis : {&across, &down}) {
        const auto at = axis->at;
        const float now = panPosition.*at, to = std::min(std::max(now, panBounds.*at), -padding.*at);
        if (size.*at >= window.*at && now != to)
            axis->springBack.Init(base::Bind(this, [this, at](float position) { panPosition.*at = position; }),
                SimpleTween::QuadEaseOut, now, to, 0.5f);
    }
}

void PanZoomContainer::Update()
{
    if (!contents)
        return;
    Place();
    MouseUpdater& mouse = MouseUpdater::Instance();
    if (!TakesPointer(mouse.MousePos))
        return;
    const float before = zoom;
    using namespace base::literals;
    const float turn = ScrollWheelEnabled ? Input::GetAxis("Mouse ScrollWheel"_sym) : 0;
    const auto touches = Input::Touches();
    if (dragging && (turn != 0 || touches.size() == 2))
        MouseUp(); // the place where the drag began is elsewhere after zooming
    if (turn != 0)
        ZoomAround(zoom + turn, GlobalToLocal(mouse.MousePos));
    if (touches.size() == 2) {
        const float scale = EngineSettings::Instance().Default2DCamera->Scale();
        const float now = (touches[0].position - touches[1].position).Length() / scale;
        const float then = (touches[0].previous - touches[1].previous).Length() / scale;
        if (now != then)
            ZoomAround(zoom + (now - then) * 0.005f, window / 2);
    }
    if (zoom != before)
        OnZoomChanged(zoom);
}

}
