#pragma once

#include "engine/core/i_gamepad_element.h"
#include "engine/display/text/uniform_scaled_graphic.h"
#include "game/battle/forward.h"
#include "game/defs/forward.h"
#include "game/names.h"
#include "game/user/forward.h"
#include "game/widgets/hover_tip.h"

namespace engine
{
class ConsoleButton;
}

namespace game
{

// One thing of an event's year: its picture in a small frame, a tick when the player has it, and what it is. With a
// gamepad A tells that, too.
class EventContentIconBox : public engine::Drawable, public engine::IGamepadElement
{
public:
    static constexpr Vector2 SmallSize{72, 74}, LargeSize{94, 93};

    explicit EventContentIconBox(Vector2 size = SmallSize);
    base::Object& AsObject() override { return *this; }
    void AddTitle(); // the item's name, below the icon
    void Init(HeroDef& hero, const SpecialEventYearData& year, OstvarsGameController& party);
    void Init(AchievementDef& achievement);
    void Init(AdventureDef& adventure, const SpecialEventHandler& event);
    void Init(LootDef& item, bool isWorn);
    void InitEmptySlot(std::int32_t silhouetteID, std::string_view heroName);
    void Init(std::int32_t graphicID); // without a tooltip
    void Update(); // while it is shown: an achievement's progress
    float Width() const override { return size.x; }
    float Height() const override;

    bool OnGamepadSelectionChanged(bool selected) override;
    bool OnGamepadButton(engine::GamepadButton button, engine::GamepadButtonMode mode) override;
    bool OnGamepadAxis(engine::GamepadAxis axis, engine::GamepadAxisMode mode, Vector2 stick) override;
    const engine::Drawable* RingedPart() const override { return rim; }

private:
    struct Look {
        std::string name;
        float pictureSize = 50;
        Color ground = Color::FromHex(0x4b3a66);
        Color rim = Color::FromHex(0xb9a9d6);
        bool isComplete = false;
    };
    void Show(std::int32_t graphicID, const Look& look);
    void ShowCost(const AdventureDef& adventure, const SpecialEventTokenInfo& token);

    const Vector2 size;
    Ref<engine::Drawable> ground;
    Ref<engine::UniformScaledGraphic> picture;
    Ref<engine::Drawable> rim;
    Ref<engine::Drawable> tick;
    Ref<engine::Drawable> title; // or none
    Ref<engine::ConsoleButton> prompt; // on consoles
    HoverTip tip;
    AchievementDef* achievement = nullptr;
    Quad shownValue; // of the achievement, in its tooltip
};

}
