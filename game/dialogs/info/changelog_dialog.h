#pragma once

#include "game/dialogs/forward.h"
#include "game/dialogs/framed_dialog.h"
#include "game/names.h"
#include "game/user/forward.h"

namespace game
{

class ChangelogList;

// The changes of each version, the newest first. Opening it marks all changes as seen.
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
