#pragma once

#include "engine/ui/dialogs/dialog.h"
#include "game/dialogs/forward.h"
#include "game/names.h"
#include "game/user/forward.h"

namespace game
{

class NewsPanel;

class NewsDialog : public engine::Dialog
{
public:
    explicit NewsDialog(engine::Drawable* parentClip);
    void Show(UserData&);

private:
    void Layout();
    void ShowChangeLog();
    void Close() { Hide(); }

    const Ref<GenericDialogBackground> background;
    const Ref<NewsPanel> panel;
    UserData* user = nullptr;
};

}
