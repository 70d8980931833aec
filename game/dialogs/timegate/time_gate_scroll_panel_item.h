#pragma once

#include "engine/display/node/drawable.h"
#include "engine/ui/gamepad/i_gamepad_element.h"
#include "engine/ui/gamepad/i_gamepad_element_owner.h"
#include "game/battle/heroes/forward.h"
#include "game/names.h"
#include "game/user/forward.h"
#include "game/widgets/hover_tip.h"

namespace engine
{
class ConsoleButton;
}

namespace game
{

class ChestPityTimerDisplay;
class HeroEquipmentCompactDisplay;
class SwapHeroDisplay;

// A hero whose time gate can be opened: what he wears, or whom he swaps with, how far one has to go behind the gate,
// and what it costs if that is less than usual. Grey while it can't be opened.
//
// With a gamepad X leads to the icons inside.
class TimeGateScrollPanelItem : public engine::Drawable,
                                public engine::IGamepadElement,
                                public engine::IGamepadElementOwner
{
public:
    TimeGateScrollPanelItem();
    base::Object& AsObject() override { return *this; }
    void Init(TimeGateData& gate, Vector2 size);
    Callback<void(TimeGateData&)> OnSelected;

    bool OnGamepadSelectionChanged(bool selected) override;
    bool OnGamepadButton(engine::GamepadButton button, engine::GamepadButtonMode mode) override;
    engine::GamepadElements GetAllGamepadElements() const override;
    engine::IGamepadElement* GetDefaultGamepadElement() const override;
    bool OnGamepadOwnerButton(engine::GamepadButton button, engine::GamepadButtonMode mode) override;
    bool OnGamepadOwnerAxis(engine::GamepadAxis axis, engine::GamepadAxisMode mode, Vector2 stick) override;

private:
    void InitHero(const Hero& hero);
    void ShowCost();
    void Layout(Vector2 size);
    void Clicked();
    void AddPrompt(engine::GamepadButton button, float y);
    void Light() { light->SetAlpha(0.1f); }
    void Unlight() { light->SetAlpha(0); }

    Ref<TimeGateData> gate;
    Ref<engine::Drawable> background;
    Ref<engine::Drawable> figure;
    Ref<engine::Drawable> light;
    Ref<engine::Drawable> levelGround;
    Ref<engine::Drawable> levels;
    Ref<engine::Drawable> costGround;
    Ref<engine::Drawable> cost;
    Ref<engine::Drawable> costIcon;
    Ref<engine::Drawable> caption; // of what follows
    Ref<HeroEquipmentCompactDisplay> equipment;
    Ref<ChestPityTimerDisplay> pityTimer;
    Ref<SwapHeroDisplay> swapHeroes;
    Ref<engine::Drawable> name;
    std::vector<Ref<engine::ConsoleButton>> prompts; // on consoles, while it is selected
    HoverTip goalTip; // what the levels bring
};

}
