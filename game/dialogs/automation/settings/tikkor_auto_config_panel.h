#pragma once

#include "engine/display/forward.h"
#include "engine/display/node/drawable.h"
#include "engine/ui/forward.h"
#include "game/battle/forward.h"
#include "game/defs/forward.h"
#include "game/names.h"
#include "game/user/forward.h"

namespace engine
{
class DrawableToggleSwitch;
}

namespace game
{

// A column of a core's settings, for one of its tasks: what it is, whether the player wants it, and whether it works,
// which takes a piece in the grid. It changes the core's record; the dialog saves that.
class TikkorAutoConfigPanel : public engine::Drawable
{
public:
    void Init(TikkorCoreData& core, OstvarsGameController* controller); // lay it out first
    void Layout(float width, float height);
    virtual void Close() { } // the dialog hides
    virtual void RemoveSelected() { } // what the gamepad has selected
    virtual bool CanRemove(const engine::IGamepadElement*) const { return false; }

protected:
    TikkorAutoConfigPanel(TikkorAutoTask task, std::string_view title, std::string_view description);
    virtual void Show() = 0;
    virtual void Place(const Rect& room) = 0; // below the description

    TikkorCoreData* core = nullptr;
    OstvarsGameController* controller = nullptr;

private:
    void Toggled();
    void SetIndicator();

    const TikkorAutoTask task;
    Ref<engine::Drawable> border;
    Ref<engine::Drawable> title;
    Ref<engine::Drawable> line;
    Ref<engine::Drawable> indicator;
    Ref<engine::DrawableToggleSwitch> toggleButton;
    Ref<engine::Drawable> description;
};

}
