#pragma once

#include "engine/display/forward.h"
#include "engine/display/node/display_tree.h"
#include "game/names.h"

namespace game
{

class AreaLevelBar : public engine::Drawable
{
public:
    // Set tells nobody.
    bool AutoProgress() const;
    void SetAutoProgress(bool to);
    void ToggleAutoProgress();
    bool FamiliarTurnOnAutoProgress() const;
    void LeftClicked(std::int32_t count = 0);
    void RightClicked();
    engine::DrawableButton& AutoProgressButton();
};

}
