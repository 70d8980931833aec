/*
 * Fills one news entry of a stream from its JSON record, keeping the time as the text that was
 * sent.
 */
#include "game/defs/features/stream_news_def.h"

#include "engine/foundation/safe_read.h"

namespace game
{

void StreamNewsDef::ReadData(const Json& record)
{
    ID = SafeRead::Int(record, "stream_news_id"_sym);
    Title = SafeRead::GetString(record, "title"_sym);
    NewsTime = SafeRead::GetString(record, "news_time"_sym);
    Details = SafeRead::GetString(record, "details"_sym);
    ImageUrl = SafeRead::GetString(record, "image_url"_sym);
    ImageClickUrl = SafeRead::GetString(record, "image_click_url"_sym);
    // Sent as a number, of which anything above 0 means true.
    ClickUrlIsClip = SafeRead::Int(record, "click_url_is_clip"_sym) > 0;
}

}
