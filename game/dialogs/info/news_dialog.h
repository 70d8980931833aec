/*
 * A dialog around the news panel that follows its height and leads on to the change log.
 */
#pragma once

#include "game/dialogs/forward.h"
#include "game/dialogs/framed_dialog.h"
#include "game/names.h"
#include "game/user/forward.h"

namespace game
{

class NewsPanel;

class NewsDialog : public FramedDialog
{
public:
    explicit NewsDialog(engine::Drawable* parentClip);
    void Show(UserData&);
    bool OnGamepadOwnerAxis(engine::GamepadAxis axis, engine::GamepadAxisMode mode, Vector2 stick) override;

private:
    void Layout();
    void ShowChangeLog();

    const Ref<NewsPanel> panel;
    /* Not owned. ShowChangeLog dereferences it, so Show has to come first. */
    UserData* user = nullptr;
};

}
