#include "engine/ui/dialogs/loading_text_box.h"

#include "engine/ui/dialogs/dialog_transitioner.h"
#include "engine/ui/kit.h"

namespace engine
{

namespace
{

constexpr Rect box{0, 0, 270, 90};

}

LoadingTextBox::LoadingTextBox(Drawable* parentClip)
    : Dialog(parentClip),
      background(AddPanel(*this, "GameList_PopUpBg", box)),
      text(AddLabel(*this, "", "Zhavarr14")),
      loadingCircle(AddGraphic(*this, "LoadingCircle"))
{
    DialogWidth = std::int32_t(box.width);
    DialogHeight = std::int32_t(box.height);
    PlayDialogSounds = locksControls = false;
    AllowClose = false; // closing it would allow a second purchase before the first is answered
}

void LoadingTextBox::Show(std::string_view message, float delay, bool, bool alwaysTransparent)
{
    hiding = false;
    active = true;
    transparent = alwaysTransparent;
    const float circle = loadingCircle->Width();
    loadingCircle->SetPosition({circle, box.height / 2});
    loadingCircle->gotoAndPlay(0);
    ChangeText(*text, message);
    Arrangement(text).PlaceInMiddleOf({circle, 0, box.width - circle, box.height});
    delayTimer.Stop();
    if (delay > 0)
        delayTimer.Start(delay, Bind<&LoadingTextBox::Appear>(this), Repeat::Once, FrameTime::Real);
    else
        Appear();
    Transitioner->TransitionIn(nullptr);
}

void LoadingTextBox::Appear()
{
    BlockerInfo = transparent ? DialogBlockerInfo(DialogBlockerInfo::Invisible) : DialogBlockerInfo();
    ParentClip()->addChildAt(this, -1);
}

void LoadingTextBox::Hide(bool)
{
    Dialog::Hide(delayTimer.Active());
    delayTimer.Stop();
}

}
