/*
 * Builds the picture boxes that lead from the console map to other places, each with a border, a
 * title and a button prompt. A box starts hidden; the time gate box becomes visible in Init if the
 * feature is on and the list holds a time gate campaign.
 */
#include "game/dialogs/campaign_map/console_time_gate_indicator.h"

#include "engine/core/gamepad_button.h"
#include "engine/ui/gamepad/console_button.h"
#include "engine/ui/gamepad/gamepad_button.h"
#include "engine/ui/kit.h"
#include "game/defs/campaigns/campaign_def.h"
#include "game/game_text.h"
#include "game/user/account/user_data.h"
#include "game/user/features/user_time_gate_handler.h"

namespace game
{

namespace
{

constexpr float padding = 10;

}

ConsoleMapEntrance::ConsoleMapEntrance(std::string_view picture, std::string_view title, engine::GamepadButton button)
    : prompt(New<engine::ConsoleButton>())
{
    engine::AddIcon(*this, picture, {FixedWidth, FixedHeight});
    engine::AddPanel(*this, "ConsoleBorderThin", {0, 0, FixedWidth, FixedHeight});
    engine::AddLabel(
        *this, title, "Zhavarr26", {.at = {0, padding}, .width = FixedWidth, .align = "center", .outlined = true});
    const std::int32_t height = button == engine::GamepadButton::Select ? 36 : -1; // four letters stand on that key
    prompt->Init(engine::ConsoleButtonData(button, "$", "Zhavarr20", height));
    addChild(prompt);
    FitScreen(1);
    SetVisible(false); // until the campaigns are known
}

// The prompt is scaled inversely to the box: at 0.5 it gets 2, so the two cancel out. Its size is
// read after that, to keep it 10 from the lower right edges. The scale must not be zero, as it is
// a divisor.
void ConsoleMapEntrance::FitScreen(float scale)
{
    SetScale(scale);
    prompt->SetScale(1 / scale);
    prompt->SetPosition({FixedWidth - prompt->Width() - padding, FixedHeight - prompt->Height() - padding});
}

ConsoleTimeGateIndicator::ConsoleTimeGateIndicator()
    : ConsoleMapEntrance("TimegateMapBox", game::Text("TIMEGATE_TEXT"_sym, "Timegate"), engine::GamepadButton::X)
{
}

void ConsoleTimeGateIndicator::Init(const std::vector<Ref<CampaignDef>>& campaigns)
{
    SetVisible(UserData::Instance().TimeGateHandler().TimeGatesEnabled()
        && std::ranges::any_of(campaigns, [](const Ref<CampaignDef>& campaign) { return campaign->IsTimeGate(); }));
}

}
