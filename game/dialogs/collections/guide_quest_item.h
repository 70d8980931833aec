#pragma once

#include "engine/display/forward.h"
#include "engine/display/node/drawable.h"
#include "engine/ui/forward.h"
#include "engine/ui/gamepad/i_gamepad_element.h"
#include "game/hud/forward.h"
#include "game/names.h"
#include "game/user/forward.h"

namespace game
{

class GuideQuestRewardItem;
class LabelledProgressBar;
class SimpleSquare;
struct UserGuideQuestData;

// A guide quest on paper: how far it has come, then a button for its reward, then when it was claimed.
class GuideQuestItem : public engine::Drawable, public engine::IGamepadElement
{
public:
    GuideQuestItem();
    base::Object& AsObject() override { return *this; }
    void Init(const UserGuideQuestData& quest);
    void Layout(float width, float height); // of its cell, in which it has a margin
    float Width() const override { return size.x; }
    float Height() const override { return size.y; }

    bool OnGamepadSelectionChanged(bool selected) override;
    // A tracks a quest to do, and claims a completed one.
    bool OnGamepadButton(engine::GamepadButton button, engine::GamepadButtonMode mode) override;

private:
    void Claim();

    std::int32_t questID = 0;
    Ref<SimpleSquare> paper;
    Ref<engine::Drawable> innerLine; // of shiny ones
    Ref<engine::Drawable> sprigs; // of golden ones
    Ref<engine::Drawable> title;
    Ref<engine::Drawable> hint;
    Ref<GuideQuestRewardItem> reward;
    Ref<TrackChallengeToggle> trackToggle;
    Ref<LabelledProgressBar> progressBar;
    Ref<engine::DrawableButton> claimButton;
    Ref<engine::Drawable> claimDate;
    Ref<engine::ConsoleButton> prompt; // for A
    Vector2 size;
};

}
