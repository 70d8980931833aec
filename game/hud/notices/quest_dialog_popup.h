#pragma once

#include "engine/display/node/drawable.h"
#include "game/defs/forward.h"
#include "game/hud/forward.h"
#include "game/names.h"

namespace game
{

// What somebody says about an area's quest, above the bottom bar. A click asks UIController to hide it, which adds and
// removes it.
class QuestDialogPopup : public engine::Drawable
{
public:
    explicit QuestDialogPopup(UIController&);
    void Init(QuestDef&);
    void Layout(std::int32_t width, std::int32_t height);
    void FadeIn();
    void FadeOut(Callback<void()> done);
};

}
