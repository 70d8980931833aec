#pragma once

#include "engine/display/node/drawable.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

class StreamAdDisplay;
class StreamGenericContentPanel;

// An offer beside what a day asks.
class StreamDayPremiumPanel : public engine::Drawable
{
public:
    StreamDayPremiumPanel();
    bool Init(StreamDef& shown); // whether there is one
    void Clear();
    void Layout(std::int32_t width, std::int32_t height);
    float Height() const override;

private:
    void Purchased();

    Ref<StreamGenericContentPanel> panel;
    Ref<StreamAdDisplay> offer;
    Ref<StreamDef> stream;
};

}
