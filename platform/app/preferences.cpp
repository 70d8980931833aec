/*
 * Holds the settings in memory as one JSON dictionary. Reads and writes all go through Values,
 * which loads the file when the data folder differs from the one it last loaded. Change then
 * writes the whole dictionary back.
 */
#include "platform/app/preferences.h"

#include "base/json.h"
#include "base/log.h"
#include "base/text.h"
#include "platform/app/application.h"
#include "platform/files/files.h"

namespace platform
{

namespace
{

struct Store {
    std::string folder;
    base::Json values;
};

std::string PathIn(const std::string& folder)
{
    return folder + "/preferences.json";
}

// Contents of the settings file; kept in memory without a data folder.
base::Json& Values()
{
    // Never destroyed, so that it can still be used while the program exits.
    static Store& store = *new Store;
    const std::string& folder = Application::PersistentDataPath();
    // Both are empty before there is a data folder: then no file is read.
    if (store.folder == folder)
        return store.values;
    // The folder is noted before reading, so a missing or damaged file is tried once and not at
    // each call. Values held for the previous folder are dropped.
    store = {folder, {}};
    if (const auto text = ReadFile(PathIn(folder))) {
        std::string error;
        auto read = base::Json::Parse(*text, &error);
        if (read && read->AsDictionary())
            store.values = std::move(*read);
        else
            base::Log::Warning(base::Concat("the preferences can't be read and start afresh: ", error));
    }
    return store.values;
}

void Change(base::Symbol key, base::Json value)
{
    base::Json& values = Values();
    // Setting the same value again costs no write.
    if (values.Has(key) && values[key] == value)
        return;
    values.Set(key, std::move(value));
    const std::string& folder = Application::PersistentDataPath();
    if (Application::KeepsData() && !WriteFile(PathIn(folder), values.Write()))
        base::Log::Error(base::Concat("the preferences couldn't be written to ", folder));
}

}

bool Preferences::Has(base::Symbol key)
{
    return Values().Has(key);
}

std::int64_t Preferences::GetInt(base::Symbol key, std::int64_t fallback)
{
    return Values().Read(key, fallback);
}

std::string Preferences::GetText(base::Symbol key, std::string fallback)
{
    return Values().Read(key, std::move(fallback));
}

void Preferences::SetInt(base::Symbol key, std::int64_t value)
{
    Change(key, value);
}

void Preferences::SetText(base::Symbol key, std::string_view value)
{
    Change(key, value);
}

}
