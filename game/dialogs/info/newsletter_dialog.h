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

private:
    void Layout();
    void Close() { Hide(); }

    const Ref<NewsletterPanel> panel;
};

}
