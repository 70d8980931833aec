/*
 * Reads and writes the player's choices as one JSON file, driven by a table: each Choice pairs a
 * key with a function that writes a setting and, unless it is null, one that reads it back.
 * Loading handles language, resolution and a default for textures first, runs the table's readers,
 * then corrects ranges, fetches the login's hash and sets up platform and engine. Saving builds
 * the whole file anew from the table, so loading must not save before it has read everything.
 */
#include "base/text.h"
#include "engine/core/util/local_files.h"
#include "engine/foundation/engine_settings.h"
#include "engine/foundation/safe_read.h"
#include "game/app/game_settings.h"
#include "game/defs/progress/tracked_goal.h"
#include "platform/app/application.h"
#include "platform/app/credentials.h"
#include "platform/app/system.h"

// The file with the player's choices for this device.
namespace game
{

namespace
{

constexpr std::string_view fileName = "localSettings.json";
constexpr std::int32_t leastWindowSide = 500;
constexpr int littleMemoryMB = 1535;

struct Choice {
    Symbol key;
    Json (*write)(const GameSettings&);
    void (*read)(GameSettings&, const Json& file, Symbol key); // null: isn't taken over by the next start
};

// The member is a template argument, so each one yields a plain function that fits the pointer in
// Choice.
template <auto Field>
Json Write(const GameSettings& settings)
{
    return settings.*Field;
}

// Picks the reader by the member's type at compile time; all but bool, std::int32_t and double is
// read as a string, so a member of another type needs a branch of its own. The lambda captures
// nothing, as it must to become a function pointer.
template <auto Field>
Choice Keep(Symbol key)
{
    return {key, Write<Field>, [](GameSettings& settings, const Json& file, Symbol key) {
                auto& field = settings.*Field;
                using Value = std::remove_reference_t<decltype(field)>;
                if constexpr (std::is_same_v<Value, bool>)
                    field = SafeRead::Bool(file, key);
                else if constexpr (std::is_same_v<Value, std::int32_t>)
                    field = SafeRead::Int(file, key);
                else if constexpr (std::is_same_v<Value, double>)
                    field = SafeRead::Double(file, key);
                else
                    field = SafeRead::GetString(file, key);
            }};
}

// For flags behind a getter and a setter: loading goes through Set, so whatever the setter does
// happens then too.
template <auto Get, auto Set>
Choice KeepFlag(Symbol key)
{
    return {key, [](const GameSettings& settings) { return Json((settings.*Get)()); },
        [](GameSettings& settings, const Json& file, Symbol key) { (settings.*Set)(SafeRead::Bool(file, key)); }};
}

Json WriteTiers(const GameSettings& settings)
{
    Json tiers = Json::List();
    for (const std::int32_t id : settings.CollapsedSeasonRewardTiers)
        tiers.Append(id);
    return tiers;
}

// One entry here is enough to have a choice saved and loaded. The keys are the file's, and some
// differ from their members, such as LockTikkorLayout for DragLocked: with a changed key, choices
// stored under the old one are no longer found. Language and resolution have no reader since
// LoadLocalSettings reads them itself.
const std::vector<Choice>& Choices()
{
    using S = GameSettings;
    static const std::vector<Choice> choices{
        {"language_id"_sym, [](const S& settings) { return Json(settings.LanguageID()); }, nullptr},
        {"resolution_x"_sym, Write<&S::ResolutionWidth>, nullptr},
        {"resolution_y"_sym, Write<&S::ResolutionHeight>, nullptr},
        {"resolution_fullscreen"_sym, Write<&S::IsFullscreen>, nullptr},
        Keep<&S::UIScale>("UIScale"_sym),
        {"ChatOpen"_sym, Write<&S::ChatOpen>, nullptr},
        {"ChatPoppedOut"_sym, Write<&S::ChatPoppedOut>, nullptr},
        Keep<&S::ChatWidth>("ChatWidth"_sym),
        Keep<&S::ChatHeight>("ChatHeight"_sym),
        Keep<&S::ChatServerID>("ChatServerID"_sym),
        Keep<&S::ChatInstanceID>("LastChatInstanceID"_sym),
        Keep<&S::ChatX>("ChatX"_sym),
        Keep<&S::ChatY>("ChatY"_sym),
        Keep<&S::ChatUserListHeight>("ChatUserListHeight"_sym),
        {"PercentOfParticlesSpawned"_sym, Write<&S::PercentOfParticlesSpawned>, nullptr},
        Keep<&S::ReduceFramerateWhenNotInFocus>("ReduceFramerateWhenNotInFocus"_sym),
        {"TargetFramerate"_sym, Write<&S::TargetFramerate>, nullptr},
        Keep<&S::SoundVolume>("SoundVolume"_sym),
        Keep<&S::SoundMuted>("SoundMuted"_sym),
        Keep<&S::DontShowSoftCurrencyWarning>("DontShowSoftCurrencyWarning"_sym),
        Keep<&S::DontShowTimeGatePatronWarning>("DontShowTimeGatePatronWarning"_sym),
        Keep<&S::DontShowEventPatronWarning>("DontShowEventPatronWarning"_sym),
        Keep<&S::DontShowUpgradeWarning>("DontShowUpgradeWarning"_sym),
        KeepFlag<&S::RazerSupport, &S::SetRazerSupport>("RazerSupport"_sym),
        KeepFlag<&S::RandomFamiliars, &S::SetRandomFamiliars>("RandomFamiliars"_sym),
        KeepFlag<&S::UICaching, &S::SetUICaching>("UICaching"_sym),
        Keep<&S::HidePhoneLoadPopup>("HidePhoneLoadPopup"_sym),
        KeepFlag<&S::PreventScreenDimming, &S::SetPreventScreenDimming>("PreventScreenDimming"_sym),
        Keep<&S::UseConsolePortraits>("UseConsolePortraits"_sym),
        Keep<&S::NarrowHeroBoxes>("NarrowHeroBoxes"_sym),
        Keep<&S::RememberMe>("RememberMe"_sym),
        Keep<&S::LastBrwEmail>("LastBrwEmail"_sym),
        Keep<&S::LoggedInBrwID>("LoggedInBrwID"_sym),
        Keep<&S::ShowOnlyOwnedFamiliars>("ShowOnlyOwnedFamiliars"_sym),
        Keep<&S::ShowOnlyUnassignedFamiliars>("ShowOnlyUnassignedFamiliars"_sym),
        Keep<&S::DragLocked>("LockTikkorLayout"_sym),
        {"InstantRedraw"_sym, Write<&S::ShowFlowSimulation>,
            [](S& settings, const Json& file, Symbol key) {
                settings.ShowFlowSimulation = SafeRead::Bool(file, key, true);
            }},
        {"TrackedChallengeSortType"_sym,
            [](const S& settings) { return Json(std::int32_t(settings.TrackedChallengeSortType)); },
            [](S& settings, const Json& file, Symbol key) {
                // Any number but that of RecentlyChanged becomes PercentComplete, so the enum gets
                // no value that it doesn't know.
                const bool recent = SafeRead::Int(file, key, 1) == std::int32_t(ChallengeSortType::RecentlyChanged);
                settings.TrackedChallengeSortType
                    = recent ? ChallengeSortType::RecentlyChanged : ChallengeSortType::PercentComplete;
            }},
        {"CollapsedSeasonRewardTiers"_sym, WriteTiers,
            [](S& settings, const Json& file, Symbol key) {
                settings.CollapsedSeasonRewardTiers = SafeRead::IntSet(file, key);
            }},
        Keep<&S::HadStartedOfflineProgress>("HadStartedOfflineProgress"_sym),
        Keep<&S::DontShowOfflineSkip>("DontShowOfflineSkip"_sym),
        Keep<&S::ShowMoreChestOpening>("ShowMoreChestOpening"_sym),
        Keep<&S::ShowMoreChestPurchasing>("ShowMoreChestPurchasing"_sym),
        Keep<&S::ShowMoreBlacksmithContracts>("ShowMoreBlacksmithContracts"_sym),
        Keep<&S::LevelupAmountIndex>("LevelupAmountIndex"_sym),
        {"IsGamepadDesktop"_sym, Write<&S::IsGamepadDesktop>, nullptr},
        KeepFlag<&S::LowMemoryTextureResolution, &S::SetLowMemoryTextureResolution>("LowMemoryTextureResolution"_sym),
    };
    return choices;
}

// Earlier versions put a backslash before the name.
Json ReadFile()
{
    const engine::LocalFiles& files = engine::LocalFiles::Instance();
    const std::string& folder = platform::Application::PersistentDataPath();
    // Without a folder the file counts as empty, and loading falls back to defaults.
    if (folder.empty())
        return Json::Dictionary();
    // The old place counts only while the new one has no file. Saving writes to the new one, so
    // after that the old file is ignored.
    if (!files.FileExists(fileName, folder + "/") && files.FileExists(fileName, folder + "\\"))
        return files.ReadJSONFile(fileName, folder + "\\");
    return files.ReadJSONFile(fileName, folder + "/");
}

}

void GameSettings::LoadLocalSettings()
{
    const Json file = ReadFile();

    LanguageDefaultedToSystemLanguageOnLoad = !file.Has("language_id"_sym);
    SetLanguageID(LanguageDefaultedToSystemLanguageOnLoad ? platform::System::LanguageId()
                                                          : SafeRead::Int(file, "language_id"_sym));
    if (file.Has("resolution_x"_sym) && file.Has("resolution_y"_sym) && file.Has("resolution_fullscreen"_sym)) {
        const std::int32_t width = SafeRead::Int(file, "resolution_x"_sym);
        const std::int32_t height = SafeRead::Int(file, "resolution_y"_sym);
        // Each side is corrected alone: 400 x 900 becomes 1280 x 900, while a side of 500 stays.
        ResolutionWidth = width < leastWindowSide ? 1280 : width;
        ResolutionHeight = height < leastWindowSide ? 720 : height;
        IsFullscreen = SafeRead::Bool(file, "resolution_fullscreen"_sym);
    } else
        SetToDefaultResolution();

    // Set before the table is read, so that a stored choice wins over this guess: 1535 MB or less
    // turns it on.
    SetLowMemoryTextureResolution(platform::System::MemoryMB() <= littleMemoryMB);
    // Missing keys are skipped so that members keep their present values instead of the readers'
    // fallbacks.
    for (const Choice& choice : Choices())
        if (choice.read && file.Has(choice.key))
            choice.read(*this, file, choice.key);
    // The negated form also catches NaN, which fails each comparison; 0.5 and 2 themselves are
    // allowed.
    if (!(UIScale >= 0.5 && UIScale <= 2))
        UIScale = 1;
    LevelupAmountIndex = std::max(0, LevelupAmountIndex);

    LoggedInBrwHash = platform::Credentials::Get();
    // The hash in the file wins over the credentials. Saving moves it there and writes a file
    // without this key, as the table has none for it. This must follow the loop above: earlier, it
    // would store members that aren't read yet over the player's choices.
    if (file.Has("LoggedInBrwHash"_sym)) { // of an earlier version, which kept it readable
        LoggedInBrwHash = SafeRead::GetString(file, "LoggedInBrwHash"_sym);
        SaveLocalSettings();
    }

    platform::Application::SetVSync(false);
    platform::Application::SetTargetFrameRate(TargetFramerate);

    engine::EngineSettings& engine = engine::EngineSettings::Instance();
    engine.JSONDefaults["network_id"] = base::Concat(Platform);
    engine.JSONDefaults["mobile_client_version"] = base::Concat(MobileClientVersion);
    engine.JSONDefaults["offline_v2_build"] = "1";
    engine.IsConsole = IsXBox || IsPlayStation || IsSwitch || StartedForGamepad;
}

void GameSettings::SaveLocalSettings()
{
    const std::string& folder = platform::Application::PersistentDataPath();
    // The counterpart of ReadFile's empty folder: nothing is saved, the credentials neither.
    if (folder.empty())
        return;
    Json file = Json::Dictionary();
    // Writes each entry, also those without a reader; keys that aren't in the table vanish from
    // the file.
    for (const Choice& choice : Choices())
        file.Set(choice.key, choice.write(*this));
    // Written only if it differs, so an unchanged hash isn't stored again.
    if (LoggedInBrwHash != platform::Credentials::Get())
        platform::Credentials::Set(LoggedInBrwHash);
    engine::LocalFiles::Instance().SaveJSON(fileName, file, folder + "/");
}

}
