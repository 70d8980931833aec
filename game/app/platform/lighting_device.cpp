/*
 * Sends one colour to all lights, and offers a device that only logs. The logging calls all end in
 * Log, which remembers per device name what it wrote last.
 */
#include "game/app/platform/lighting_device.h"

#include "base/clock.h"
#include "base/codec.h"
#include "base/log.h"
#include "base/text.h"

namespace game
{

void LightingDevice::ShowEverywhere(Color32 color)
{
    ShowKeyboard(KeyboardFrame(color));
    for (const Part part : {Part::Mouse, Part::Mousepad, Part::Headset})
        Show(part, color);
    for (std::int32_t i = 0; i < Lamps; ++i)
        ShowLamp(i, color);
}

void LoggedLighting::ShowKeyboard(const KeyboardFrame& frame)
{
    Log("keyboard", frame.Keys);
}

void LoggedLighting::Show(Part part, Color32 color)
{
    constexpr std::array<std::string_view, 3> names{"mouse", "mousepad", "headset"};
    Log(names[std::size_t(part)], {&color, 1});
}

void LoggedLighting::ShowLamp(std::int32_t index, Color32 color)
{
    Log(base::Concat("lamp ", index), {&color, 1});
}

void LoggedLighting::Log(std::string_view device, std::span<const Color32> colors)
{
    Shown& last = shown[std::string(device)];
    const std::int64_t now = base::Clock::Now();
    // A change within 1000 ms of the last entry is dropped, not queued. It is logged only if a
    // later call still brings it.
    if (now < last.At + 1000 || std::ranges::equal(last.Colors, colors))
        return;
    last = {now, {colors.begin(), colors.end()}};
    std::string text = base::Concat("lighting: ", device);
    // Equal neighbours are joined into one entry with a count: a keyboard in a single colour gives
    // one value and "*132".
    for (std::size_t i = 0, next; i < colors.size(); i = next) {
        for (next = i + 1; next < colors.size() && colors[next] == colors[i];)
            ++next;
        const std::array<std::uint8_t, 3> channels{colors[i].r, colors[i].g, colors[i].b};
        text += base::Concat(" ", base::ToHex(channels), next - i > 1 ? base::Concat("*", next - i) : "");
    }
    base::Log::Info(text);
}

}
