#pragma once

#include "engine/display/forward.h"
#include "game/dialogs/message_dialog.h"

namespace game
{

// Idols for who goes on, and more of them for who watches a video first.
// Nothing in the game makes one yet.
class IdlesAdBuffPrompt : public MessageDialog
{
public:
    explicit IdlesAdBuffPrompt(engine::Drawable* parentClip);
    void Show(Quad idols, Quad adIdols, Callback<void(bool watch)> answered);
    void Leave() override { Answer(false); }

private:
    void Answer(bool watch);

    Ref<engine::Drawable> title;
    Ref<engine::Drawable> bonus;
    Ref<engine::DrawableButton> watchButton;
    Ref<engine::DrawableButton> skipButton;
    Ref<engine::Drawable> watchIdols;
    Ref<engine::Drawable> skipIdols;
    Callback<void(bool)> answered;
};

}
