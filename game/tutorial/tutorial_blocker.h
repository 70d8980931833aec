#pragma once

#include "engine/display/node/drawable.h"
#include "game/battle/forward.h"
#include "game/hud/forward.h"
#include "game/names.h"
#include "game/tutorial/forward.h"

namespace game
{

// Keeps the pointer from parts of the screen, except for cut-outs over what a step of the tutorial leaves usable. The
// controller owns one for each party. A click on something blocked raises its ContainerMouseClick.
class TutorialBlocker : public engine::Drawable
{
public:
    explicit TutorialBlocker(OstvarsGameController&);
    void Activate(std::span<const BlockerMode> modes);
    void Deactivate(); // closes all cut-outs
    bool Active() const { return active; }
    bool Paused() const { return paused; }
    void SetPaused(bool to); // lets everything through
    // Follows the node; the part is in its own coordinates. Only for the party on the screen.
    void AddCutoutFromClip(std::string_view clip, engine::Drawable& node, const std::optional<Rect>& part);
    bool LetsThrough(const engine::Drawable& node) const; // there is a cut-out for the node

private:
    struct Cutout {
        std::string clip;
        Weak<engine::Drawable> node;
        std::optional<Rect> part;
        Ref<ChatAvoidRegion> region; // where it is on the screen
    };

    UIController* Hud() const; // or none
    Rect RegionOf(BlockerMode mode) const;
    Rect HeroesOnScreen() const;
    void Listen(bool to);
    void LayoutRegions();
    void ClipChanged(std::string_view clip);
    void UpdateCutouts();
    void UpdateCutout(Cutout& cutout);
    void ClearCutouts();
    void PointerMoved(Vector2 to);
    void UpdateMouse();

    OstvarsGameController& controller;
    std::vector<std::pair<BlockerMode, Ref<engine::Drawable>>> regions; // while it is active
    std::vector<Cutout> cutouts;
    bool active = false;
    bool paused = false;
    bool inCutout = false;
};

}
