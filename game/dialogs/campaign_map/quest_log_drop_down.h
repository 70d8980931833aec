#pragma once

#include "engine/display/forward.h"
#include "engine/display/node/drawable.h"
#include "game/hud/forward.h"
#include "game/names.h"

namespace game
{

class QuestLog;

// The goals that the player follows, below a title that shows and hides them.
class QuestLogDropDown : public engine::Drawable
{
public:
    QuestLogDropDown();
    void Init(); // collapsed
    void Clear();
    void Layout(std::int32_t width, std::int32_t height);
    void ToggleQuestLog() { Show(!QuestLogShowing()); }
    bool QuestLogShowing() const;
    bool ScrollByGamepad(Vector2 stick);
    float TopAreaHeight() const { return titleHeight; }

private:
    void Show(bool expanded);
    void Place();

    Ref<engine::Drawable> background;
    Ref<QuestLog> questLog;
    Ref<engine::Drawable> title;
    Ref<engine::Drawable> titleArea; // opens and closes the log, as the arrow does
    Ref<engine::DrawableButton> arrow;
    std::int32_t width = 0;
    std::int32_t height = 0;
    float titleHeight = 0;
};

}
