#pragma once

#include "engine/display/forward.h"
#include "game/battle/forward.h"
#include "game/hud/forward.h"
#include "game/tutorial/name_and_params.h"

namespace game
{

// A part of the interface that the tutorial can point at.
struct TutorialClip {
    engine::Drawable* Node = nullptr; // none: it isn't there now
    std::optional<Rect> Part; // in the node's own coordinates; nothing: all of it
};

// By the name in the tutorial's table: "level_up_button,1001". Shown or not, its place changes: ask again in each pass.
TutorialClip FindTutorialClip(UIController& hud, const NameAndParams& clip);

// Whether the node is the parent or below it, also while a picture is shown instead of the parent.
bool IsIn(const engine::Drawable* node, const engine::Drawable& parent);

}
