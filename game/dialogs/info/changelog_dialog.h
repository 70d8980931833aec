#pragma once

#include "game/dialogs/forward.h"
#include "game/dialogs/framed_dialog.h"
#include "game/names.h"
#include "game/user/forward.h"

namespace game
{

class ChangelogList;

// What has changed in each version, the newest first. Who opens it has seen it.
class ChangelogDialog : public FramedDialog
{
public:
    explicit ChangelogDialog(engine::Drawable* parentClip);
    void Show(UserData&);
    bool OnGamepadOwnerAxis(engine::GamepadAxis axis, engine::GamepadAxisMode mode, Vector2 stick) override;

private:
    const Ref<ChangelogList> entries;
};

}
