#pragma once

#include "engine/core/simple_tween.h"
#include "engine/display/node/drawable.h"
#include "game/battle/forward.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

class CampaignObjectiveDetailsPanel;

// The adventure in full. It slides out from behind its caller, and back when the pointer leaves both.
class ObjectiveToolTip : public engine::Drawable
{
public:
    explicit ObjectiveToolTip(OstvarsGameController&);
    void Show(Vector2 corner, AdventureDef&, engine::Drawable& caller); // the caller's upper left one, on the screen
    void Hide();
    bool Showing() const { return showing; }
    Callback<void()> OnSeeAll;

private:
    void FillPanel();
    void SlideTo(float x);
    void SlidIn();
    void SlidOut();
    void Listen(bool);
    void PointerMoved(Vector2);
    void DistractionClicked();
    void SeeAllClicked();

    OstvarsGameController& controller;
    Ref<engine::Drawable> mask;
    Ref<engine::Drawable> contents;
    Ref<CampaignObjectiveDetailsPanel> details;
    AdventureDef* adventure = nullptr;
    Weak<engine::Drawable> caller;
    engine::SimpleTween slide;
    bool showing = false; // until it has slid back
    bool listens = false;
};

}
