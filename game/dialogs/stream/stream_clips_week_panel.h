#pragma once

#include "engine/display/node/drawable.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

class StreamClipsDayDisplay;
class StreamGenericContentPanel;

// The clips of a week, three in a row. Grows when their pictures come. Nothing in the game makes one yet.
class StreamClipsWeekPanel : public engine::Drawable
{
public:
    StreamClipsWeekPanel();
    void Init(StreamWeekDef& shown);
    void Layout(std::int32_t to);
    float Height() const override;
    Callback<void()> OnHeightChanged;

private:
    static constexpr std::int32_t columns = 3;

    void DayGrew(StreamClipsDayDisplay& day);

    Ref<StreamGenericContentPanel> panel;
    std::vector<Ref<StreamClipsDayDisplay>> days; // reused; those without a clip are hidden
    std::int32_t width = 0;
    std::int32_t rowHeight = 0; // the height of the highest row
};

}
