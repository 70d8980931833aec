/*
 * Reads a season: its name, graphics, linked ids, featured heroes and the time left until it
 * starts and ends. Layouts for the heroes are kept by hero id and handed out through
 * GetValdrunLayoutData, which has an answer for heroes without one too.
 */
#include "game/defs/progress/season_def.h"

#include "base/text.h"
#include "engine/foundation/safe_read.h"

namespace game
{

void SeasonDef::ReadData(const Json& record)
{
    ID = SafeRead::Int(record, "id"_sym);
    // ID has to be read first, since a season without a name is named after it: ID 12 gives
    // "Season 12".
    Name = SafeRead::GetString(record, "name"_sym, base::Concat("Season ", ID));
    ChallengeSetID = SafeRead::Int(record, "challenge_set_id"_sym);
    ResetCurrencyID = SafeRead::Int(record, "reset_currency_id"_sym);
    SeasonPassAdGraphicID = SafeRead::Int(record, "season_pass_ad_graphic_id"_sym);
    // The graphics read through this helper fall back to id 1 when their key is missing. The
    // season pass ad above does not use that fallback.
    const auto graphic = [&record](Symbol key) { return SafeRead::Int(record, key, 1); };
    CurrencyGraphicID = graphic("currency_graphic_id"_sym);
    LargeCurrencyGraphicID = graphic("large_currency_graphic_id"_sym);
    BuffBoxGraphicID = graphic("buff_box_graphic_id"_sym);
    IconGraphicID = graphic("season_icon_graphic_id"_sym);
    LargeIconGraphicID = graphic("large_season_icon_graphic_id"_sym);
    ConsoleGraphicID = graphic("console_icon_graphic_id"_sym);
    BannerGraphicID = graphic("banner_graphic_id"_sym);
    BlankBannerGraphicID = graphic("blank_banner_graphic_id"_sym);
    SeasonalQuestsGraphicID = graphic("seasonal_quests_graphic_id"_sym);
    BlogGraphicID = graphic("blog_graphic_id"_sym);
    BlogQRCodeGraphicID = graphic("blog_qr_code_graphic_id"_sym);
    SummaryGraphicID = graphic("summary_graphic_id"_sym);
    RewardsGraphicID = graphic("rewards_graphic_id"_sym);
    BlogLink = SafeRead::GetString(record, "blog_link"_sym);
    KeyValdrunIDs = SafeRead::ListInt(record, "key_valdruns"_sym);
    // Cleared before the key is tested, so a record without layouts does not keep those of an
    // earlier read.
    layouts.Clear();
    if (record.Has("key_valdruns_layout_data"_sym))
        for (const auto& [hero, data] : SafeRead::DictIntObj(record, "key_valdruns_layout_data"_sym))
            layouts[hero] = {.Offset = SafeRead::Vector2(data, "offset"_sym),
                .Scale = SafeRead::Vector2(data, "scale"_sym, {1, 1}),
                .DialogOrder = SafeRead::Int(data, "dialog_order"_sym),
                .ShopDisplayOrder = SafeRead::Int(data, "shop_display_order"_sym)};
    // Despite the keys' names, both values are handed over as time remaining, not as calendar
    // dates.
    TimeUntilStart.SetTimeRemaining(SafeRead::Int(record, "start_date"_sym));
    TimeUntilEnd.SetTimeRemaining(SafeRead::Int(record, "end_date"_sym));
}

SeasonLayoutData SeasonDef::GetValdrunLayoutData(std::int32_t hero) const
{
    // A hero without a layout gets the defaults: no offset, scale 1 by 1 and both orders 0. The
    // result is a copy, so it stays usable after the layouts are read again.
    const SeasonLayoutData* const layout = layouts.Find(hero);
    return layout ? *layout : SeasonLayoutData();
}

}
