#pragma once

#include "base/subscriptions.h"
#include "engine/display/forward.h"
#include "engine/display/node/drawable.h"
#include "engine/ui/gamepad/i_gamepad_element.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

class BorderFlair;

// An answer that can be voted for while its day runs. After that it tells how many others did.
class StreamVoteItem : public engine::Drawable, public engine::IGamepadElement
{
public:
    static constexpr Vector2 size{340, 143}; // with the player's own votes, which hang below it

    StreamVoteItem();
    base::Object& AsObject() override { return *this; }
    void Init(StreamDayDef& asked, std::int32_t answer);
    void Clear();
    float Width() const override { return size.x; }
    float Height() const override { return size.y; }
    bool OnGamepadSelectionChanged(bool selected) override;
    bool OnGamepadButton(engine::GamepadButton button, engine::GamepadButtonMode mode) override;

private:
    void ShowResult();
    void VotesChanged();
    void Vote();

    Ref<engine::Drawable> frame;
    Ref<BorderFlair> stars; // of the answer that has won
    Ref<engine::Drawable> banner;
    Ref<engine::Drawable> ownVotes;
    Ref<engine::Drawable> text;
    Ref<engine::DrawableButton> voteButton;
    Ref<engine::Drawable> percent;
    Ref<StreamDayDef> day;
    std::int32_t answer = 0;
    base::Subscriptions programme; // while a day is shown
};

}
