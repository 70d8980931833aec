/*
 * A card of fixed size for one year of an event, which passes that year's index to OnChosen when
 * clicked and takes part in gamepad selection through its second base class. The index and the
 * size are const, so another year needs a new option.
 */
#pragma once

#include "engine/core/i_gamepad_element.h"
#include "engine/display/node/drawable.h"
#include "game/names.h"
#include "game/user/forward.h"

namespace game
{

// A year of an event to choose: its hero, and how much of it is completed.
class EventYearChoiceOption : public engine::Drawable, public engine::IGamepadElement
{
public:
    static constexpr Vector2 FeaturedSize{288, 322}, EarlierSize{368, 118};

    enum class Kind : std::uint8_t { Featured, Earlier };
    EventYearChoiceOption(Kind kind, const SpecialEventHandler& event, std::int32_t yearIndex);
    base::Object& AsObject() override { return *this; }
    Callback<void(std::int32_t yearIndex)> OnChosen;
    float Width() const override { return size.x; }
    float Height() const override { return size.y; }

    bool OnGamepadSelectionChanged(bool selected) override;
    bool OnGamepadButton(engine::GamepadButton button, engine::GamepadButtonMode mode) override;

private:
    void AddHero(const SpecialEventYearData& year, Vector2 feet, float scale);
    void AddLock(const Rect& area);
    // Calls OnChosen as it is, so the owner sets it right after construction.
    void Clicked() { OnChosen(yearIndex); }
    void Entered();
    void Left();

    const std::int32_t yearIndex;
    const Vector2 size;
    Ref<engine::Drawable> light; // also takes the clicks
};

}
