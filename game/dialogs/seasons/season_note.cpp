/*
 * Small helpers shared by the displays of the season's dialog: two panels added to a parent, and
 * the favour reward written as a number.
 */
#include "game/dialogs/seasons/season_note.h"

#include "engine/foundation/utils_number.h"
#include "engine/ui/kit.h"
#include "game/defs/progress/reset_currency_def.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_seasons_handler.h"

namespace game
{

Ref<engine::Drawable> AddSeasonNote(engine::Drawable& to)
{
    return engine::AddPanel(to, "Seasons_Note");
}

Ref<engine::Drawable> AddSeasonLight(engine::Drawable& to)
{
    const Ref<engine::Drawable> light = engine::AddPanel(to, "circle_16");
    light->SetNineRect(engine::Drawable::CenterNineRect);
    light->SetAdditive(true);
    light->SetAlpha(0.065f);
    // Without this the light could take the pointer from the box it lies on.
    light->SetMouseEnabled(false);
    light->SetVisible(false);
    return light;
}

std::string SeasonFavorReward(std::int32_t seasonID)
{
    const ResetCurrencyDef* const currency = UserData::Instance().SeasonsHandler().GetSeasonResetCurrencyDef(seasonID);
    // A multiplier of 0.125 gives "12.50"; a season without a currency gives "0.00". Callers add
    // the plus and the percent sign.
    return engine::Utils::FormatNumber(currency ? currency->PowerMultiplier * 100 : 0, "0.00");
}

}
