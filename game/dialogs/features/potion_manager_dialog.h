#pragma once

#include "engine/ui/dialogs/dialog.h"
#include "game/names.h"
#include "game/visuals/forward.h"

namespace game
{

// Potions of one kind, as the dialog shows them together.
struct BuffGroupDef {
    std::string Title;
    std::int32_t GraphicID = 0;
    std::vector<std::int32_t> BuffIDs;
    std::int32_t FamiliarAssignment = 0; // number of the slot whose familiar uses them
};

class PotionManagerDialog : public engine::Dialog
{
public:
    explicit PotionManagerDialog(engine::Drawable* parentClip);
    void Show();

    static const std::vector<BuffGroupDef>& AllBuffGroups(); // in the order shown
    static const BuffGroupDef* GetBuffGroupForFamiliarAssignment(std::int32_t assignment); // or none
    static const BuffGroupDef* GetBuffGroupForBuffId(std::int32_t buffID);

    // While familiars are moved in it
    FamiliarSlot& HideSlot() const; // takes them off
    void ShowFamiliarHideSlot();
    void CancelFamiliarHideSlot();
    static float FixedHeight();
};

}
