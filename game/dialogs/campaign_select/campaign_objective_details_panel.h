#pragma once

#include "engine/display/node/drawable.h"
#include "game/app/forward.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

// One adventure in full, with a button below it: in the dialogs of the campaign map, and beside the top bar.
class CampaignObjectiveDetailsPanel : public engine::Drawable
{
public:
    CampaignObjectiveDetailsPanel();
    void Init(QuellaneGameInstance&, AdventureDef&, bool fromTopBar, std::int32_t width, std::int32_t height);
    void SetupButton(std::string_view text, std::string_view font, Callback<void()> clicked);
    Callback<void()> OnStart; // by its button, which is there when the party may begin the adventure now
};

}
