#pragma once

#include "engine/display/node/drawable.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

class StreamClipDisplay;

// The clip of a day, or that it has none. Nothing in the game makes one yet.
class StreamClipsDayDisplay : public engine::Drawable
{
public:
    StreamClipsDayDisplay();
    void Init(StreamDayDef& shown);
    void Layout(std::int32_t width, std::int32_t height); // 0: as high as the picture gets
    float Height() const override; // 0 until the picture has come
    Callback<void(StreamClipsDayDisplay&)> OnClipLoaded;

private:
    void ClipLoaded();

    Ref<engine::Drawable> noClip;
    Ref<StreamClipDisplay> clip;
};

}
