#pragma once

#include "engine/display/node/drawable.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace engine
{
class UniformScaledGraphic;
enum class GamepadButton : std::int32_t;
enum class GamepadButtonMode : std::int32_t;
}

namespace game
{

class StreamClipDisplay;
class StreamGenericContentPanel;

// The result of a day's votes: its clip, or when to look for one. Nothing in the game makes one yet.
class StreamDayClipPanel : public engine::Drawable
{
public:
    StreamDayClipPanel();
    void Init(StreamDayDef& day);
    void Layout(std::int32_t width, std::int32_t height);
    float Height() const override;
    bool OnGamepadButton(engine::GamepadButton, engine::GamepadButtonMode);

private:
    Ref<StreamGenericContentPanel> panel;
    Ref<engine::Drawable> note;
    Ref<engine::UniformScaledGraphic> mystery;
    Ref<StreamClipDisplay> clip;
};

}
