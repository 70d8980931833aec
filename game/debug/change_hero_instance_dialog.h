#pragma once

#include "game/app/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/dialogs/framed_dialog.h"

namespace game
{

// Chooses another party for a hero. The opener moves the hero. Nothing in the game makes one yet.
class ChangeHeroInstanceDialog : public FramedDialog
{
public:
    explicit ChangeHeroInstanceDialog(engine::Drawable* parentClip);
    void Show(const Hero&, Callback<void(QuellaneGameInstance* chosen)>);
    void Hide(bool instant = false) override; // without a choice it tells none

private:
    void ClickedInstance(QuellaneGameInstance&);

    std::vector<Ref<engine::DrawableButton>> buttons;
    Callback<void(QuellaneGameInstance*)> tell;
};

}
