/*
 * Stores the game's texts by key and hands the engine the words it shows by itself. Read only
 * files the records away, and FindTextDefine takes the contents out of a record when its key is
 * first asked for. TranslateEngine looks up its words through the same store, with an English word
 * for each, so it belongs after Read.
 */
#include "game/defs/game_texts.h"

#include "engine/core/util/utils_time.h"
#include "engine/data/def_table.h"
#include "engine/foundation/safe_read.h"
#include "engine/foundation/utils_number.h"
#include "engine/network/server_requests_base.h"
#include "engine/ui/dialogs/downloading_box_subtle.h"

namespace game
{

// May be called for several sets of records: later ones add to the texts and replace those with
// the same key.
void GameTexts::Read(const Json& records)
{
    for (const Json& record : records.Items())
        engine::ForRecord("text_defines"_sym, record.Read("id"_sym, 0), [&] {
            const Symbol key = SafeRead::GetSymbol(record, "key"_sym);
            // A record without contents may add a new key but never replaces a text that is there
            // already. With contents it replaces the whole entry, including a string taken out
            // earlier.
            if (record.Has("contents"_sym) || !texts.Contains(key))
                texts[key] = {.record = record};
        });
}

// Gives null for an unknown key. The pointer leads into the store, so it shouldn't be kept across
// a later Read, which may replace the entry.
const std::string* GameTexts::FindTextDefine(Symbol key) const
{
    // The key "dps" is looked up as "DPS", so a text filed under the lowercase key isn't found.
    Text* text = texts.Find(key == "dps"_sym ? "DPS"_sym : key);
    // A record that is still there means the text hasn't been asked for yet. The new entry holds
    // only the contents, which frees the record and makes later lookups skip this step. This
    // writes to the store although the method is const.
    if (text && !text->record.IsNothing())
        *text = {.contents = SafeRead::GetString(text->record, "contents"_sym)};
    return text ? &text->contents : nullptr;
}

// The words are looked up during this call, so texts read later reach the engine only when it is
// called again.
void GameTexts::TranslateEngine() const
{
    const auto get = [this](Symbol key, std::string_view english) { return GetTextDefineByKey(key, english); };
    engine::Utils::SetTimeStrings({
        .day = get("day_word"_sym, "day"),
        .hour = get("hour_word"_sym, "hour"),
        .minute = get("minute_word"_sym, "minute"),
        .second = get("second_word"_sym, "second"),
        .dayPlur = get("day_word_plural"_sym, "days"),
        .hourPlur = get("hour_word_plural"_sym, "hours"),
        .minutePlur = get("minute_word_plural"_sym, "minutes"),
        .secondPlur = get("second_word_plural"_sym, "seconds"),
        .dayAbr = get("day_word_abbreviated"_sym, "d"),
        .hourAbr = get("hour_word_abbreviated"_sym, "h"),
        .minuteAbr = get("minute_word_abbreviated"_sym, "m"),
        .secondAbr = get("second_word_abbreviated"_sym, "s"),
    });
    // Matched by position, so the order from January to December matters. The fallbacks differ in
    // length: July and Sept have four letters.
    engine::Utils::SetMonthPrefixes({
        get("month_prefix_january"_sym, "Jan"),
        get("month_prefix_february"_sym, "Feb"),
        get("month_prefix_march"_sym, "Mar"),
        get("month_prefix_april"_sym, "Apr"),
        get("month_prefix_may"_sym, "May"),
        get("month_prefix_june"_sym, "Jun"),
        get("month_prefix_july"_sym, "July"),
        get("month_prefix_august"_sym, "Aug"),
        get("month_prefix_september"_sym, "Sept"),
        get("month_prefix_october"_sym, "Oct"),
        get("month_prefix_november"_sym, "Nov"),
        get("month_prefix_december"_sym, "Dec"),
    });
    // The week starts with Sunday here, and the position tells the day.
    engine::Utils::SetWeekdayStrings({
        get("weekday_sunday"_sym, "Sunday"),
        get("weekday_monday"_sym, "Monday"),
        get("weekday_tuesday"_sym, "Tuesday"),
        get("weekday_wednesday"_sym, "Wednesday"),
        get("weekday_thursday"_sym, "Thursday"),
        get("weekday_friday"_sym, "Friday"),
        get("weekday_saturday"_sym, "Saturday"),
    });
    // Each symbol stands for a thousand times the one before, from 10^3 for the first to 10^66 for
    // the last, so an entry left out would shift all that follow. Upper and lower case differ in
    // meaning: q is a quadrillion and Q a quintillion, s a sextillion and S a septillion.
    engine::Utils::SetNumberSymbols({
        get("number_symbol_thousand"_sym, "K"),
        get("number_symbol_million"_sym, "M"),
        get("number_symbol_billion"_sym, "B"),
        get("number_symbol_trillion"_sym, "t"),
        get("number_symbol_quadrillion"_sym, "q"),
        get("number_symbol_quintillion"_sym, "Q"),
        get("number_symbol_sextillion"_sym, "s"),
        get("number_symbol_septillion"_sym, "S"),
        get("number_symbol_octillion"_sym, "o"),
        get("number_symbol_nonillion"_sym, "n"),
        get("number_symbol_decillion"_sym, "d"),
        get("number_symbol_undecillion"_sym, "U"),
        get("number_symbol_duodecillion"_sym, "D"),
        get("number_symbol_tredecillion"_sym, "T"),
        get("number_symbol_quattuordecillion"_sym, "Qt"),
        get("number_symbol_quindecillion"_sym, "Qd"),
        get("number_symbol_sexdecillion"_sym, "Sd"),
        get("number_symbol_septendecillion"_sym, "St"),
        get("number_symbol_octodecillion"_sym, "O"),
        get("number_symbol_novemdecillion"_sym, "N"),
        get("number_symbol_vigintillion"_sym, "v"),
        get("number_symbol_unvigintillion"_sym, "c"),
    });
    using engine::ServerRequestsBase;
    // These are static members, so the messages hold for the whole program and not for one
    // connection.
    ServerRequestsBase::FailedToConnectMessage = get(
        "failed_to_connect_message"_sym, "Unable to contact server. Check your internet connection and try again.");
    ServerRequestsBase::UnansweredPurchaseMessage = get("purchase_not_answered"_sym,
        "The server hasn't answered, and may have booked this already. Shall we ask what became of it?");
    // This and the next are worded as the two answers to the question above.
    ServerRequestsBase::AskString = get("ask_server"_sym, "Ask");
    ServerRequestsBase::CancelString = get("not_now"_sym, "Not now");
    ServerRequestsBase::GameServerUpdatedMessage
        = get("game_server_updated"_sym, "Game server has been updated. Please update your version.");
    ServerRequestsBase::InvalidGameInstanceMessage = get("game_instance_not_valid"_sym,
        "Your game instance is no longer valid. There are several reasons this could have happened. Please completely "
        "close the game and restart it to continue playing.");
    ServerRequestsBase::OKString = get("OK_TEXT"_sym, "Ok");
    engine::DownloadingBoxSubtle::DownloadingText = get("downloading"_sym, "Downloading:");
}

}
