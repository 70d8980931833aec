#pragma once

#include "game/dialogs/collections/achievement_row.h"

namespace game
{

class LabelledProgressBar;

// A category of achievements, how much of it is done, and an arrow. A click opens or closes it.
class AchievementHeader : public AchievementRow
{
public:
    AchievementHeader();
    enum class Opened : bool { No, Yes };
    void Init(std::string_view category, float progress, Opened opened); // forgets the callback
    void Layout(float width, float height);
    Callback<void()> OnClick;

    bool OnGamepadButton(engine::GamepadButton button, engine::GamepadButtonMode mode) override;

private:
    void Clicked() { OnClick(); }
    void Entered();
    void Left();

    Ref<engine::Drawable> background;
    Ref<engine::Drawable> arrow;
    Ref<engine::Drawable> title;
    Ref<engine::Drawable> caption;
    Ref<LabelledProgressBar> progressBar;
};

}
