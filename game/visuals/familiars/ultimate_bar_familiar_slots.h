#pragma once

#include "engine/display/node/drawable.h"
#include "game/hud/forward.h"
#include "game/names.h"
#include "game/visuals/forward.h"

namespace game
{

// Four familiars that wander above the ultimates bar; every 30 seconds each walks to an ultimate that is ready and
// fires it. For the player who moves familiars they are one place. The bar owns it.
class UltimateBarFamiliarSlots : public engine::Drawable
{
public:
    UltimateBarFamiliarSlots(FamiliarDisplay&, UltimatesBar*); // no slots on consoles
    const std::vector<Ref<FamiliarSlot>>& GetSlots() const { return slots; }
    bool Enabled = false; // the bar shows ultimates
    engine::Drawable& CutoutBox() const { return *cutoutBox; }
    engine::Drawable& Border() const { return *border; }
    void UpdateLayout(std::int32_t width);
    void UpdateText();
    bool OverClickRegion(Vector2 onScreen) const;
    void Swap(FamiliarSlot& source); // into the first free slot, else instead of the first one
    virtual void SetupSlots();
    virtual void Update(float elapsed);
    virtual void MoveToAndActivateRandomSlot(FamiliarSlot&);

protected:
    FamiliarDisplay& display;
    UltimatesBar* const bar;
    std::vector<Ref<FamiliarSlot>> slots;

private:
    FamiliarSlot* GetNextSlot() const;
    std::int32_t NumFamiliars() const;
    void MouseDown();
    void MouseOver();
    void MouseOff();
    void Arrived(FamiliarSlot&, UltimatesBarItem*);

    const Ref<engine::Drawable> cutoutBox;
    const Ref<engine::Drawable> border;
};

}
