#pragma once

#include "engine/ui/dialogs/dialog.h"
#include "game/dialogs/forward.h"
#include "game/names.h"
#include "game/user/forward.h"

namespace game
{

class ChangelogList;

// What has changed in each version, the newest first. Who opens it has seen it.
class ChangelogDialog : public engine::Dialog
{
public:
    explicit ChangelogDialog(engine::Drawable* parentClip);
    void Show(UserData&);

private:
    void Close() { Hide(); }

    const Ref<ChangelogList> entries;
};

}
