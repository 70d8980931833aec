#pragma once

#include "engine/core/simple_timer.h"
#include "engine/ui/scroll/scroll_window.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

class StreamClipsWeekPanel;

// All clips of a programme, week by week. Nothing in the game makes one yet.
class StreamClipsTab : public engine::Drawable
{
public:
    StreamClipsTab();
    void Init(StreamDef& shown);
    void Layout(std::int32_t width, std::int32_t height);
    void Clear();

private:
    void FillWeek(StreamClipsWeekPanel& panel, const std::int32_t& week);
    static void ClearWeek(StreamClipsWeekPanel& panel);
    void WeekGrew();
    void PlaceWeeks();

    using Weeks = engine::ScrollWindow<std::int32_t, StreamClipsWeekPanel>;

    Ref<engine::Drawable> background;
    Ref<engine::Drawable> noClips;
    Ref<Weeks> weeks;
    Ref<StreamDef> stream;
    std::int32_t itemWidth = 0;
    engine::SimpleTimer placing; // in the next pass
};

}
