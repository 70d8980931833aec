#pragma once

#include "engine/ui/dialogs/dialog.h"
#include "game/battle/forward.h"
#include "game/names.h"

namespace game
{

class CampaignObjectiveDetailsPanel;

// The adventure that a party plays, and a way to the campaign map.
class AdventureDetailsDialog : public engine::Dialog
{
public:
    explicit AdventureDetailsDialog(engine::Drawable* parentClip);
    void Show(OstvarsGameController* controller); // does nothing without an adventure

private:
    void SeeAllClicked();

    Ref<CampaignObjectiveDetailsPanel> details;
    OstvarsGameController* controller = nullptr;
};

}
