/*
 * Offers a button for each entry of the area's weather table and a field for the duration in
 * seconds. A press reads the field, sets the weather on the controller and starts a timer that
 * removes this weather by its key, so choices can overlap and each ends on its own.
 */
#include "game/debug/weather_box_contents.h"

#include "base/number.h"
#include "engine/core/simple_timer.h"
#include "engine/ui/kit.h"
#include "engine/ui/widgets/text_field.h"
#include "game/battle/campaign_event_types.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/battle/weather_key.h"
#include "game/debug/tool_box.h"
#include "game/defs/battle/area_def.h"

namespace game
{

namespace
{

constexpr std::int64_t usualDuration = 30; // seconds
// Indexed by the numeric value of a WeatherType: the order must follow that enum, and a new
// weather needs its name here, since a value of 9 or more would read past the end.
constexpr std::string_view names[]{
    "None", "Rain", "Thunderstorm", "Snow", "SnowingOnly", "Fog", "BrightSun", "Rime", "Wind"};

}

void WeatherBoxContents::Show(OstvarsGameController& controller)
{
    ShowTool<WeatherBoxContents>(controller, controller.GameScreen().UILayer(), "Weather Controller", {200, 410});
}

WeatherBoxContents::WeatherBoxContents(OstvarsGameController& controller)
    : controller(controller),
      effectDurationBox(New<engine::TextField>(0, "Weather Duration", 4))
{
    for (const auto& [key, weather] : AreaDef::WeatherTable()) {
        buttons.push_back(engine::AddButton(*this, "Button_SimpleGreen", names[std::size_t(weather)]));
        buttons.back()->OnClick = Bind(this, [this, weather] { Choose(weather); });
    }
    addChild(effectDurationBox);
}

void WeatherBoxContents::Init()
{
    effectDurationBox->SetText(std::to_string(usualDuration));
    effectDurationBox->Init();
}

void WeatherBoxContents::Layout(std::int32_t width, std::int32_t)
{
    // Rows are 35 apart, so with eight buttons the duration field stands at 8 × 35 + 10 = 290.
    float y = 0;
    for (const Ref<engine::DrawableButton>& button : buttons) {
        button->MatchTextSize = false;
        button->SetWidth(float(width - 20));
        button->SetPosition({10, y});
        y += 35;
    }
    effectDurationBox->SetPosition({10, y + 10});
    effectDurationBox->Layout(float(width - 20), 30);
}

void WeatherBoxContents::Closed()
{
    effectDurationBox->Clear();
}

// Each has its own time. The newest one shows, and those below it when it ends, also while the box is closed.
void WeatherBoxContents::Choose(WeatherType weather)
{
    // Text that does not parse as an integer counts as 30 seconds.
    const std::int64_t seconds = base::ParseInteger(effectDurationBox->Text()).value_or(usualDuration);
    const Ref<WeatherKey> key = controller.SetWeather(weather, Json::Dictionary(), WeatherChangeSource::Admin);
    // Bound to the controller instead of this box. The callback holds the key, so it removes just
    // the weather set by this press.
    New<engine::SimpleTimer>(float(seconds),
        Bind(&controller, [party = &controller, key] { party->RemoveWeatherByKey(*key, WeatherChangeSource::Admin); }));
}

}
