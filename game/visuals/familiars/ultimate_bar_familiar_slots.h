#pragma once

#include "engine/display/node/display_tree.h"
#include "game/hud/forward.h"
#include "game/names.h"
#include "game/visuals/forward.h"

namespace game
{

class UltimateBarFamiliarSlots : public engine::Drawable
{
public:
    UltimateBarFamiliarSlots(FamiliarDisplay&, UltimatesBar*); // none on consoles
    const std::vector<Ref<FamiliarSlot>>& GetSlots() const;
    bool Enabled = false;
    engine::Drawable& CutoutBox() const;
    void UpdateLayout(std::int32_t width);
    virtual void SetupSlots();
    virtual void Update(float elapsed);
    virtual void MoveToAndActivateRandomSlot(FamiliarSlot&);
};

}
