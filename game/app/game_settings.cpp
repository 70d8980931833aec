/*
 * Gathers the game's settings from several sources in turn and passes on those that the engine
 * keeps itself. Load runs them from weakest to strongest: the local settings, the packaged ones,
 * the overrides, then environment and command line. ReadSettings touches only what a source names,
 * so values from earlier sources survive. Much of the state lives in EngineSettings, such as
 * language, screen size and JSONDefaults, and the getters here read it back from there. The rest
 * derives values from that state: checksums, platform names, a default resolution and screen
 * margins.
 */
#include "game/app/game_settings.h"

#include "base/codec.h"
#include "base/log.h"
#include "base/number.h"
#include "base/text.h"
#include "engine/display/effects/bake_handler.h"
#include "engine/display/graphic_loader.h"
#include "engine/foundation/engine_settings.h"
#include "engine/foundation/instrumentation_handler.h"
#include "engine/foundation/safe_read.h"
#include "engine/foundation/utils_number.h"
#include "game/defs/progress/tracked_goal.h"
#include "platform/app/application.h"
#include "platform/app/system.h"
#include "platform/files/files.h"
#include "platform/files/resources.h"

namespace game
{

using engine::EngineSettings;

namespace
{

// How numbers are written in each language.
const base::Culture& CultureOf(GameLanguage language)
{
    // Decimal sign first, then the sign between groups: 1234.5 becomes 1.234,5 with points. They
    // are static because the function returns references, which must outlive the call.
    static const base::Culture points{",", "."}, blanks{",", "\u00a0"};
    switch (language) {
    case GameLanguage::German:
    case GameLanguage::Portuguese:
    case GameLanguage::Spanish:
        return points;
    case GameLanguage::Russian:
    case GameLanguage::French:
        return blanks;
    default:
        return base::Culture::EnUs();
    }
}

// Lines that begin with # are comments.
std::optional<Json> ParseOverride(std::string_view text)
{
    // The trimmed line only serves the test, so an indented # also starts a comment, while a #
    // after other text stays in the JSON. The result is empty if the text doesn't parse.
    std::string json;
    for (const std::string_view line : base::Split(text, "\n"))
        if (!base::Trim(line).starts_with('#'))
            json.append(line) += '\n';
    return Json::Parse(json);
}

}

GameSettings::GameSettings() : TrackedChallengeSortType(ChallengeSortType::PercentComplete) { }

// --- Sources

void GameSettings::Load()
{
    // The order decides who wins, because each step overwrites what the one before has set.
    LoadLocalSettings();
    LoadFromResource();
    CheckCommandLine(platform::Application::Arguments());
}

void GameSettings::LoadFromResource()
{
    // A missing resource counts as empty settings and gives no warning; one that can't be parsed
    // gives the warning and is then treated as empty too.
    const std::optional<std::string> packaged = platform::Resources::ReadText("settings");
    const std::optional<Json> settings = packaged ? Json::Parse(*packaged) : Json();
    if (!settings)
        base::Log::Warning("error in json! The packaged settings are left out");
    // Called even with nothing to read, since ReadSettings also sets JSONDefaults that don't
    // depend on a key.
    ReadSettings(settings.value_or(Json()));
    if (IsSwitch)
        return;
    // The file beside the resources is read last and so wins over the packaged override. A source
    // that doesn't exist is skipped silently; one that exists but holds no dictionary is reported
    // and changes nothing.
    for (const std::optional<std::string>& text : {platform::Resources::ReadText("settings-override"),
             platform::ReadFile(platform::Resources::Root() + "/settings-override.txt")})
        if (text) {
            const std::optional<Json> override = ParseOverride(*text);
            if (override && override->AsDictionary())
                ReadSettings(*override);
            else
                base::Log::Warning("no override json!");
        }
}

void GameSettings::ReadSettings(const Json& settings)
{
    EngineSettings& engine = EngineSettings::Instance();
    // These three helpers leave the target alone when the key is absent. That is what lets several
    // sources be laid over each other.
    const auto text = [&](Symbol key, std::string& to) {
        if (settings.Has(key))
            to = SafeRead::GetString(settings, key);
    };
    const auto number = [&](Symbol key, std::int32_t& to) {
        if (settings.Has(key))
            to = SafeRead::Int(settings, key);
    };
    const auto flag = [&](Symbol key, bool& to) {
        if (settings.Has(key))
            to = SafeRead::Bool(settings, key);
    };
    text("host"_sym, engine.WebRoot);
    text("host_fallback"_sym, WebRootFallback);
    text("console_login_server"_sym, ConsoleLoginServer);
    // Both keys fill the same field, so asset_root wins where a source has both.
    text("flash_root"_sym, engine.AssetRoot);
    text("asset_root"_sym, engine.AssetRoot);
    number("user_id"_sym, UserID);
    number("unlinked_user_id"_sym, UnlinkedUserID);
    text("hash"_sym, Hash);
    number("platform"_sym, Platform);
    text("platform_user_id"_sym, PlatformID);
    // Goes through the setter, which checks the range and also switches the number format.
    if (settings.Has("language_id"_sym))
        SetLanguageID(SafeRead::Int(settings, "language_id"_sym));
    flag("admin_view"_sym, AdminViewAccountMode);
    if (settings.Has("use_sandbox"_sym))
        engine.JSONDefaults["use_sandbox"] = SafeRead::Bool(settings, "use_sandbox"_sym) ? "true" : "false";
    text("twitch_plays_oauth"_sym, TwitchPlaysOAuth);
    // Can only turn on: a later source without the key doesn't take it back.
    IsTwitchPlays = IsTwitchPlays || settings.Has("twitch_plays_oauth"_sym);
    text("twitch_plays_nickname"_sym, TwitchPlaysNickname);
    if (settings.Has("twitch_plays_listen_channel"_sym))
        TwitchPlaysListenChannels = {SafeRead::GetString(settings, "twitch_plays_listen_channel"_sym)};
    // Read after the single channel, so the list replaces it when both are given.
    if (settings.Has("twitch_plays_listen_channels"_sym))
        TwitchPlaysListenChannels = SafeRead::ListString(settings, "twitch_plays_listen_channels"_sym);
    if (settings.Has("is_qa"_sym))
        IsQA = SafeRead::Int(settings, "is_qa"_sym) == 1;
    if (settings.Has("measure_frames"_sym))
        engine::InstrumentationHandler::SetInstrumented(SafeRead::Bool(settings, "measure_frames"_sym));
    text("save_phrase"_sym, savePhrase);
    text("chest_phrase"_sym, chestPhrase);
    text("boss_chest_phrase"_sym, bossChestPhrase);
    text("event_phrase"_sym, eventPhrase);
    text("chat_status_phrase"_sym, chatStatusPhrase);
    text("forum_url"_sym, ForumURL);
    text("feedback_url"_sym, FeedbackURL);
    text("newsletter_url"_sym, NewsletterURL);
    text("privacy_url"_sym, PrivacyURL);
    text("signup_url"_sym, BrwSignupURL);
    text("forgot_url"_sym, BrwForgotURL);

    // Must follow the reading of the platform above. It runs for each source, so the number always
    // matches the latest one.
    engine.JSONDefaults["network_id"] = base::Concat(Platform);
    engine.JSONDefaults["localization_aware"] = "true";
}

void GameSettings::CheckCommandLine(std::span<const std::string> arguments)
{
    // ./play and the launcher set them. Programs that the game starts don't get them.
    for (const auto& [name, value] : {std::pair("OSTVARS_HASH", &Hash), {"OSTVARS_TOKEN", &ServerToken}})
        if (const char* const given = std::getenv(name)) {
            *value = given;
            // Only after the copy: the pointer from getenv may not be used once the variable is
            // removed.
            unsetenv(name);
        }
    // Starts behind the program's name and stops one short of the end, so a name without a value
    // is ignored: with two arguments, the second being -hash, the loop doesn't run. A -hash given
    // here replaces the one from the environment. A user ID that is no number or doesn't fit 32
    // bits leaves UserID as it was.
    for (std::size_t i = 1; i + 1 < arguments.size(); ++i)
        if (arguments[i] == "-hash")
            Hash = arguments[i + 1];
        else if (arguments[i] == "-user_id")
            if (const auto id = base::ParseInteger(arguments[i + 1]); id && std::in_range<std::int32_t>(*id))
                UserID = std::int32_t(*id);
}

// --- Login and device

void GameSettings::SetAccountIsAdmin(bool to)
{
    // Stored before ADMIN() is asked; the engine gets that answer, not the argument.
    accountIsAdmin = to;
    EngineSettings::Instance().IsAdmin = ADMIN();
}

void GameSettings::SetInstanceID(std::int64_t to)
{
    instanceID = to;
    EngineSettings::Instance().JSONDefaults["instance_id"] = base::Concat(to);
}

std::string GameSettings::SaveChecksum(std::string_view json) const
{
    // The phrase is appended to the exact text, so the sum fits only if the same bytes are sent,
    // with no reformatting in between. The phrases come from ReadSettings, so the settings must be
    // loaded first.
    return base::Md5(base::AsBytes(base::Concat(json, savePhrase)));
}

std::string GameSettings::ChestChecksum(std::string_view goldPerSecond) const
{
    return base::Md5(base::AsBytes(base::Concat(goldPerSecond, chestPhrase)));
}

std::string GameSettings::EventChecksum(std::string_view json) const
{
    return base::Md5(base::AsBytes(base::Concat(json, eventPhrase)));
}

std::string GameSettings::BossChestChecksum(std::int32_t level) const
{
    // The level enters as decimal text, directly followed by the phrase.
    return base::Md5(base::AsBytes(base::Concat(level, bossChestPhrase)));
}

std::string GameSettings::ChatStatusChecksum() const
{
    return base::Md5(base::AsBytes(chatStatusPhrase));
}

bool GameSettings::IsMobileDevice() const
{
    return platform::System::IsMobile(); // others sign in as devices too
}

bool GameSettings::IsPhone() const
{
    // Diagonal in pixels, divided by the density to get inches. A screen of 1080 × 2400 at 400 dpi
    // has about 2632 pixels, or 6.6 inches, and is a phone; 1536 × 2048 at 264 dpi gives 9.7 and
    // is not.
    const float pixels = std::hypot(float(platform::Screen::Width()), float(platform::Screen::Height()));
    return IsMobileDevice() && pixels / platform::Screen::Dpi() < 7;
}

std::string GameSettings::GetPlatformName(std::int32_t platform)
{
    switch (GamePlatform(platform)) {
    case GamePlatform::KONGREGATE:
        return "Kongregate";
    case GamePlatform::ARMORGAMES:
        return "Armor Games";
    case GamePlatform::MOBILE_DEVICE:
    case GamePlatform::ANDROID_DEVICE:
        return "Servers";
    case GamePlatform::PS4:
        return "Sony";
    case GamePlatform::XBOX_ONE:
        return "Xbox";
    case GamePlatform::BRW:
        return "Brw Games";
    case GamePlatform::KARTRIDGE:
        return "Kartridge";
    case GamePlatform::EPIC_GAME_STORE:
        return "Epic Game Store";
    // Numbers without a case of their own, unknown ones included, end here.
    default:
        return "Steam";
    }
}

std::string GameSettings::GetPlatformCodeName(std::int32_t platform)
{
    switch (GamePlatform(platform)) {
    case GamePlatform::MOBILE_DEVICE:
        return "Serval";
    case GamePlatform::ANDROID_DEVICE:
        return "Jaguar";
    case GamePlatform::PS4:
        return "Lion";
    case GamePlatform::XBOX_ONE:
        return "Leopard";
    case GamePlatform::SWITCH:
        return "Bobcat";
    default:
        return "Tiger";
    }
}

// --- Language

GameLanguage GameSettings::Language() const
{
    return GameLanguage(LanguageID());
}

std::int32_t GameSettings::LanguageID() const
{
    return EngineSettings::Instance().LanguageID;
}

void GameSettings::SetLanguageID(std::int32_t to)
{
    // Relies on English being the lowest and Chinese the highest value. A language added beyond
    // Chinese would turn into English until this range is widened.
    if (to < std::int32_t(GameLanguage::English) || to > std::int32_t(GameLanguage::Chinese))
        to = std::int32_t(GameLanguage::English);
    EngineSettings::Instance().LanguageID = to;
    engine::Utils::SetNumberFormattingCulture(CultureOf(GameLanguage(to)));
}

void GameSettings::SaveLocalLanguage(std::int32_t languageID)
{
    // Set first, so that a number out of range has already become English when the settings are
    // saved.
    SetLanguageID(languageID);
    SaveLocalSettings();
}

// --- Choices with an effect

void GameSettings::SetRandomFamiliars(bool to)
{
    // The new value is in place before the event runs, so listeners can read it. Setting the same
    // value again tells nobody.
    if (std::exchange(randomFamiliars, to) != to)
        RandomFamiliarsChanged();
}

void GameSettings::SetRazerSupport(bool to)
{
    if (std::exchange(razerSupport, to) != to)
        RazerSupportChanged();
}

void GameSettings::SetUICaching(bool to)
{
    // Keeps the player's choice as it is, while the engine gets it combined with AllowLiveEffects
    // as of now. If that changes later, this has to be called again.
    uiCaching = to;
    engine::BakeHandler::SetBakingAllowed(to && EngineSettings::Instance().AllowLiveEffects);
}

void GameSettings::SetPreventScreenDimming(bool to)
{
    // No early return for an equal value: GameManager::LoadSettings passes the current one just to
    // have it applied.
    preventScreenDimming = to;
    platform::Screen::AllowSleep(!to || !IsMobileDevice()); // desktops have settings of their own
}

bool GameSettings::LowMemoryTextureResolution() const
{
    return engine::GraphicLoader::ScaleSpriteTextures;
}

void GameSettings::SetLowMemoryTextureResolution(bool to)
{
    engine::GraphicLoader::ScaleSpriteTextures = to;
}

// --- Measures

platform::Resolution GameSettings::GetDefaultResolution(std::vector<platform::Resolution> supported)
{
    if (supported.empty())
        return {};
    // Sorted by height, so the searches below find the lowest size that fits; equal heights keep
    // their order from the list.
    std::ranges::stable_sort(supported, {}, &platform::Resolution::height);
    const auto fits = [](const platform::Resolution& size) { return size.height >= 720 && size.height <= 1080; };
    const auto isWide = [&](const platform::Resolution& size) {
        // The tolerance admits 1366 × 768 (1.779) but not 1280 × 800 (1.6).
        return fits(size) && std::abs(float(size.width) / float(size.height) - 16.f / 9) <= 0.1f;
    };
    if (const auto wide = std::ranges::find_if(supported, isWide); wide != supported.end())
        return *wide;
    // Without a wide one, the lowest of any shape between 720 and 1080 is taken, and failing that
    // the lowest of all, which exists because the list isn't empty.
    const auto first = std::ranges::find_if(supported, fits);
    return first != supported.end() ? *first : supported.front();
}

void GameSettings::SetToDefaultResolution()
{
    const platform::Resolution size = GetDefaultResolution(platform::Screen::Resolutions());
    // Each side is checked on its own, and one below 500 gets the fixed value.
    ResolutionWidth = size.width > 499 ? size.width : 1280;
    ResolutionHeight = size.height > 499 ? size.height : 720;
    IsFullscreen = false;
}

std::int32_t GameSettings::UnsafeSpaceSide() const
{
    // The margin of one side, rounded down: a width of 1366 gives 68.
    return std::int32_t(float(EngineSettings::Instance().ScreenWidth) * 0.05f);
}

std::int32_t GameSettings::UnsafeSpaceEnd() const
{
    return std::int32_t(float(EngineSettings::Instance().ScreenHeight) * 0.05f);
}

std::int32_t GameSettings::SafeScreenWidth() const
{
    // Subtracts the rounded margin twice, so 1366 leaves 1230 and both sides stay equal.
    return EngineSettings::Instance().ScreenWidth - 2 * UnsafeSpaceSide();
}

std::int32_t GameSettings::SafeScreenHeight() const
{
    return EngineSettings::Instance().ScreenHeight - 2 * UnsafeSpaceEnd();
}

float GameSettings::ScreenWidthScale() const
{
    // Converted first, or a division of integers could drop the fraction.
    return float(EngineSettings::Instance().ScreenWidth) / DefaultScreenWidth;
}

float GameSettings::ScreenHeightScale() const
{
    return float(EngineSettings::Instance().ScreenHeight) / DefaultScreenHeight;
}

}
