#pragma once

#include "engine/core/simple_tween.h"
#include "engine/display/node/drawable.h"

namespace engine
{

// Shows a part of something larger, such as a map. It is moved by dragging, and zoomed with the wheel or two fingers.
// The background moves at half the speed. The owner must call Update every frame.
class PanZoomContainer : public Drawable
{
public:
    PanZoomContainer();

    struct Fit {
        bool useOriginalScale = false; // otherwise it is at least as large as the screen
        bool useContentsSize = false; // for contents with parts outside their nominal size
        base::Vector2 paddingAdjustment;
    };
    void SetContents(Drawable* contents, Drawable* background, const Fit& fit);
    void SetSize(std::int32_t width, std::int32_t height);

    void SetZoomLevels(float least, float most);
    void ForceZoomLevels(float least, float most);
    void CapZoomLevels(bool allowFullZoomOut = false);
    float Zoom() const { return zoom; }
    void SetZoom(float to); // takes effect with the next ScaleToFit
    void ScaleToFit(bool center = false);
    void ForceOriginalSize() { panLayer->SetScale(1); }
    base::Callback<void(float)> OnZoomChanged;

    void CenterCamera();
    void CenterCameraOnPosition(float x, float y); // in coordinates of the contents
    void MoveByDistance(base::Vector2 by);
    void TweenByDistance(base::Vector2 by);
    bool GlidesToSelection = false; // of the gamepad, if that lies outside; otherwise it jumps there
    bool ShowsAll(const base::Rect& onScreen) const; // nothing of it is outside the window or below a blocker
    void MoveByGamepad(base::Vector2 stick);
    void ZoomByGamepad(std::int32_t direction);
    void Update();

    void SetEnabled(bool enabled); // whether it can be dragged
    bool ScrollWheelEnabled = true;
    bool IsDragging() const { return dragging; }
    void SetMaskLayer(std::int32_t layer);
    Drawable& Mask() const { return *mask; }
    std::vector<base::Weak<Drawable>> MouseBlockers; // nodes above the window that keep the pointer from moving it

private:
    void MouseDown(base::Vector2 position);
    void MouseMove(base::Vector2 position);
    void MouseUp();
    bool TakesPointer(base::Vector2 position) const;
    float RubberBanding(float distance) const;
    base::Vector2 ContentsSize() const;
    base::Vector2 WindowCenter() const; // in coordinates of the contents
    void ZoomAround(float to, base::Vector2 fixedPoint);
    void ShowAt(base::Vector2 point, base::Vector2 place); // moves a point of the contents to a place in the window
    void Place();

    // State of one axis; both work alike.
    struct Axis {
        float base::Vector2::* at;
        bool centered = false; // the contents are smaller than the window
        SimpleTween springBack;
    };
    Axis across{&base::Vector2::x, false, {}};
    Axis down{&base::Vector2::y, false, {}};

    base::Ref<Drawable> paralaxLayer;
    base::Ref<Drawable> panLayer;
    base::Ref<Drawable> mask;
    base::Ref<Drawable> contents;
    Fit fit;
    base::Vector2 window{500, 500};
    base::Vector2 panPosition;
    base::Vector2 panBounds; // minimum position
    base::Vector2 padding{30, 30}; // margin beyond the contents at both ends
    float requestedMinZoom = 0.25f;
    float requestedMaxZoom = 1.5f;
    float minZoom = 0.25f;
    float maxZoom = 1.5f;
    float zoom = 1;
    bool enabled = false;
    bool dragging = false;
    base::Vector2 mouseDownPos;
    base::Vector2 panPosOnMouseDown;
    SimpleTween moveTween;
};

}
