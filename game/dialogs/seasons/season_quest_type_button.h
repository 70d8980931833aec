/*
 * Holds the parts and state of a button that stands for one quest kind. Its owner calls Init with
 * a key and a Look, then sets the count of quests to do. Clicks reach the owner through OnClick
 * with the button itself, from which it reads QuestType. The size is fixed, so owners can lay out
 * by the constant.
 */
#pragma once

#include "engine/display/forward.h"
#include "engine/display/node/drawable.h"
#include "engine/ui/gamepad/i_gamepad_element.h"
#include "game/dialogs/seasons/season_quests.h"
#include "game/names.h"
#include "game/widgets/countdown_text.h"

namespace engine
{
class ConsoleButton;
class UniformScaledGraphic;
}

namespace game
{

class SimpleSquare;

// A kind of season quests that can be chosen. Its ribbon counts those to do.
class SeasonQuestTypeButton : public engine::Drawable, public engine::IGamepadElement
{
public:
    struct Look {
        std::int32_t graphicID = 0;
        std::string title;
        Color color;
        // Empty for a kind without an end: the hourglass and the time are then hidden.
        std::optional<engine::SimpleTimeRemaining> timeLeft;
    };
    static constexpr Vector2 size{354, 92};

    SeasonQuestTypeButton();
    base::Object& AsObject() override { return *this; }
    void Init(const SeasonQuestTypeKey& kind, const Look& look);
    const SeasonQuestTypeKey& QuestType() const { return kind; }
    void SetSelected(bool to);
    void SetIncompleteQuests(std::int32_t count); // 0 hides the ribbon
    void SetPrompt(engine::GamepadButton button); // on consoles, in place of the arrow while it is selected
    // Init leaves it as it is, so whoever takes a button from a pool binds it anew.
    Callback<void(SeasonQuestTypeButton&)> OnClick;

    float Width() const override { return size.x; }
    float Height() const override { return size.y; }
    bool OnGamepadSelectionChanged(bool selected) override;

private:
    void Clicked() { OnClick(*this); }
    void Entered();
    void Left();
    void ShowState(bool isPointedAt);

    Ref<SimpleSquare> background;
    Ref<engine::Drawable> tile;
    Ref<engine::UniformScaledGraphic> icon;
    Ref<engine::Drawable> title;
    Ref<engine::UniformScaledGraphic> hourglass;
    Ref<engine::Drawable> timeLeft;
    // Declared after timeLeft, because it is constructed with that label and members are
    // constructed in this order.
    CountdownText countdown;
    Ref<engine::UniformScaledGraphic> arrow;
    Ref<engine::ConsoleButton> prompt; // only on consoles
    Ref<engine::Drawable> ribbon;
    Ref<engine::Drawable> count;
    SeasonQuestTypeKey kind;
    bool isSelected = false;
};

}
