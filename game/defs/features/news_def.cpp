/*
 * Reads a news item with its buttons and builds the full address of its picture.
 */
#include "game/defs/features/news_def.h"

#include "engine/foundation/engine_settings.h"
#include "game/defs/field_reader.h"

namespace game
{

void NewsDef::ReadData(const Json& record)
{
    const FieldReader read(record);
    read("id"_sym, ID);
    // Reads into the same field as id, and comes second so that news_id wins if a record has both.
    read("news_id"_sym, ID);
    read("version"_sym, Version);
    read("title"_sym, Title);
    read("content"_sym, Content);
    read("date"_sym, StartDate);
    read("timestamp"_sym, Timestamp);
    // Just 1 makes an item sticky; 0 or 2 does not.
    if (record.Has("is_sticky"_sym))
        IsSticky = SafeRead::Int(record, "is_sticky"_sym) == 1;
    if (record.Has("buttons"_sym)) {
        // Emptied first, so that reading again replaces the buttons instead of adding to them.
        Buttons.clear();
        for (const Json* button : SafeRead::ListDictStrObj(record, "buttons"_sym))
            Buttons.push_back({.Text = SafeRead::GetString(button, "text"_sym),
                .Action = SafeRead::GetString(button, "action"_sym),
                .URL = SafeRead::GetString(button, "URL"_sym)});
    }
    // The record has the file name alone; the folder below the web root is put in front.
    if (record.Has("picture"_sym))
        PictureURL = engine::EngineSettings::Instance().WebRoot + "images/news_images/"
            + SafeRead::GetString(record, "picture"_sym);
}

}
