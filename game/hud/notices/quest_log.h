#pragma once

#include "engine/display/node/display_tree.h"
#include "game/names.h"

namespace game
{

class QuestLog : public engine::Drawable
{
public:
    QuestLog(bool showTitle, Callback<void()> onClose, std::int32_t scrollMaskLayer, bool allowPopout);
    void Init();
    void Clear();
    void Layout(std::int32_t width, std::int32_t maxHeight, bool addPaddingAboveScrollWindow = false);
    void Refresh(); // soon
    static bool ShouldShowQuestLog();
    bool ScrollByGamepad(float);
    void SetHideBackground(bool);
    void PopOut();
    void PopIn();
    Event<void()> OnPoppedOut;
    Event<void()> OnPoppedIn;
    Event<void()> OnLayedOut;
};

}
