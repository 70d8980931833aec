#pragma once

#include "engine/ui/forward.h"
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
    // Without progress it has no bar. Forgets the callback.
    void Init(std::string_view category, std::optional<float> progress, Opened opened);
    void ShowAmounts(std::int32_t completed, std::int32_t total); // also without progress; after Init
    void Layout(float width, float height);
    Callback<void()> OnClick;

    bool OnGamepadSelectionChanged(bool selected) override;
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
    Ref<engine::ConsoleButton> prompt; // for A, while a gamepad selects it
};

}
