#pragma once

#include "base/color.h"
#include "game/names.h"

namespace game
{

using base::Color32;

// The colours of a keyboard's keys: 22 in each of 6 rows, from the top left.
struct KeyboardFrame {
    static constexpr std::int32_t Rows = 6, Columns = 22;
    static constexpr Color32 IgnoreColor{255, 255, 255}; // not lit
    std::array<Color32, Rows * Columns> Keys;

    explicit KeyboardFrame(Color32 all = IgnoreColor) { Keys.fill(all); }
};

// Coloured lights of devices around the player's computer.
class LightingDevice : public base::Object
{
public:
    enum class State { Missing, NotYet, Ready }; // Missing is for good
    enum class Part { Mouse, Mousepad, Headset };
    static constexpr std::int32_t Lamps = 5; // beside all others

    virtual State Start() = 0;
    virtual void ShowKeyboard(const KeyboardFrame&) = 0;
    virtual void Show(Part, Color32) = 0;
    virtual void ShowLamp(std::int32_t index, Color32) = 0;

    void ShowEverywhere(Color32);
};

// Writes into the log what would be lit, at most once a second for each device.
class LoggedLighting : public LightingDevice
{
public:
    State Start() override { return State::Ready; }
    void ShowKeyboard(const KeyboardFrame&) override;
    void Show(Part, Color32) override;
    void ShowLamp(std::int32_t index, Color32) override;

private:
    void Log(std::string_view device, std::span<const Color32> colors);

    struct Shown {
        std::int64_t At = 0; // milliseconds
        std::vector<Color32> Colors;
    };
    Dictionary<std::string, Shown> shown;
};

}
