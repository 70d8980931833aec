#pragma once

#include "base/subscriptions.h"
#include "engine/display/node/drawable.h"
#include "engine/ui/gamepad/i_gamepad_element.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace engine
{
class UniformScaledGraphic;
}

namespace game
{

class SimpleSquare;
class StreamNotification;

// A day of a week that can be chosen, or what else the week has.
class StreamSelector : public engine::Drawable, public engine::IGamepadElement
{
public:
    StreamSelector();
    base::Object& AsObject() override { return *this; }
    void Init(StreamDayDef& shown);
    void Init(std::string_view name); // no day
    void Clear();
    void Layout(float width, float height);
    StreamDayDef* Day() const { return day; }
    void SetSelected(bool to);
    Callback<void(StreamSelector&)> OnClick; // not while its day hasn't begun

    bool CanBeSelected() const override;
    bool OnGamepadSelectionChanged(bool) override { return true; } // the usual ring shows it

private:
    void ShowState();
    void Clicked();

    Ref<SimpleSquare> box;
    Ref<engine::Drawable> title;
    Ref<engine::Drawable> ring; // round the mark of a vote, or empty
    Ref<engine::UniformScaledGraphic> mark; // locked, or voted
    Ref<StreamNotification> notification;
    Ref<StreamDayDef> day;
    bool isSelected = false;
    base::Subscriptions programme; // while it shows a day
};

}
