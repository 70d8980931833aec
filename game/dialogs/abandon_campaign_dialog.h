#pragma once

#include "engine/display/forward.h"
#include "game/dialogs/message_dialog.h"

namespace game
{

// Warns before a campaign is left without its rewards. Nothing in the game makes one yet.
class AbandonCampaignDialog : public MessageDialog
{
public:
    explicit AbandonCampaignDialog(engine::Drawable* parentClip);
    void Show(Callback<void(bool abandon)> answered);
    void Leave() override { Answer(false); }

private:
    void Answer(bool abandon);

    Ref<engine::Drawable> yieldSign;
    Ref<engine::Drawable> noRewardsSign;
    Ref<ResponseButtonsHolder> buttons;
    Callback<void(bool)> answered;
};

}
