#pragma once

#include "engine/display/node/drawable.h"
#include "game/battle/forward.h"
#include "game/names.h"

namespace game
{

// Heroes on the places of the adventure's formation, as they look in battle. Those that may not stand there are grey.
class FormationSaveDialogPreview : public engine::Drawable
{
public:
    FormationSaveDialogPreview();
    // Hero ids by slot; in the middle of a box of this size.
    void Init(OstvarsGameController& controller, std::span<const std::int32_t> heroIDs, Vector2 box);

private:
    void ShowHero(OstvarsGameController& controller, std::int32_t heroID, std::size_t slot, Vector2 place);
};

}
