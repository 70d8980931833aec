/*
 * Gives the newsletter panel a dialog that takes on the size of its current card and puts its text
 * field in focus.
 */
#pragma once

#include "engine/ui/dialogs/dialog.h"
#include "game/dialogs/forward.h"
#include "game/names.h"

namespace game
{

class NewsletterPanel;

class NewsletterDialog : public engine::Dialog
{
public:
    explicit NewsletterDialog(engine::Drawable* parentClip);
    void Show();
    void FinishSlide() override;

private:
    void Layout();
    void EditAddress();
    void Close() { Hide(); }

    const Ref<NewsletterPanel> panel;
};

}
