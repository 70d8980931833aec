/*
 * Turns the command line into Settings and answers two small questions about them: what time it is
 * and whether a token is admitted. ReadSettings goes through the arguments once, flags first and
 * then names with a value, and stops at the first mistake with a message. The result is complete
 * or empty; a caller doesn't get half-read settings.
 */
#include "playserver/settings.h"

#include "base/codec.h"
#include "base/number.h"
#include "base/text.h"

#include <chrono>

namespace playserver
{

namespace
{

constexpr std::string_view help =
    R"(ostvars-playserver --data FOLDER --content FOLDER

Keeps accounts and serves the game to clients on this machine. Writes its address on the first line it prints.
With OSTVARS_TOKEN in its environment it lets in only games that have the same.

  --data FOLDER          where the accounts are kept; made if missing
  --content FOLDER       what tools/content makes: tables/ and mobile_assets/
  --port N               0 (any free one) unless given
  --tutorial             new accounts begin with the tutorial
  --table-checksums      clients check each table by itself instead of all at once
  --least-client N       refuses clients of a lower version
  --save-phrase LETTERS  ends the text that a save's checksum is made of
  --chest-phrase LETTERS likewise, when chests are opened
  --boss-phrase LETTERS  likewise, when a boss is searched for a chest
  --admin ACCOUNT        lets the account of this number, and no other, make the
                         calls for developers; give it once for each account
  --gems N               gives new accounts so many gems, of both kinds
  --late N               holds each answer back for so many milliseconds
  --parent ID            ends when this process ends, which must have started it
  --clock SECONDS        stands still at this Unix time
  --test-token TOKEN     opens the test controls to whoever sends this token)";

// Writes to `into` only after the range check, so a refused value leaves the setting as it was.
// The bounds must fit the type of `into`, since the cast doesn't check: for the 16-bit port,
// "70000" is over 65535 and returns false instead of being cut to 4464.
bool TakeNumber(std::string_view text, std::int64_t least, std::int64_t most, auto& into)
{
    const auto value = base::ParseInteger(text);
    if (!value || *value < least || *value > most)
        return false;
    into = static_cast<std::remove_reference_t<decltype(into)>>(*value);
    return true;
}

}

std::int64_t Clock::Now() const
{
    using namespace std::chrono;
    // A stopped clock gives the same second until somebody changes `stopped`; otherwise it is the
    // system's Unix time in whole seconds.
    return stopped ? *stopped : duration_cast<seconds>(system_clock::now().time_since_epoch()).count();
}

bool Settings::Admits(std::string_view sentToken) const
{
    return token.empty() || base::SameSecret(sentToken, token);
}

std::optional<Settings> ReadSettings(std::span<const std::string> arguments, std::string& message)
{
    Settings settings;
    for (std::size_t i = 0; i < arguments.size(); ++i) {
        const std::string& name = arguments[i];
        if (name == "--help" || name == "-h") {
            message = help;
            return std::nullopt;
        }
        if (name == "--tutorial") {
            settings.tutorial = true;
            continue;
        }
        if (name == "--table-checksums") {
            settings.tableChecksums = true;
            continue;
        }
        // Comes after the flags, which may stand last because they take no value. An unknown name
        // in the last place ends here too, hence the wording of the message.
        if (i + 1 == arguments.size()) {
            message = base::Concat("unknown, or without its value: ", name, " (--help)");
            return std::nullopt;
        }
        // Steps over the value, so the loop goes on with the next name. Whatever stands here is
        // taken as the value, even if it begins with dashes.
        const std::string& value = arguments[++i];
        // Enough for folders, tokens and phrases, which may be anything but empty. Numbers replace
        // it with the result of their range check.
        bool fine = !value.empty();
        constexpr std::int64_t latest = std::numeric_limits<std::uint32_t>::max(); // clients read 32 bits
        std::int64_t clock = 0, admin = 0;
        if (name == "--data") {
            settings.data = value;
        } else if (name == "--content") {
            settings.content = value;
        } else if (name == "--test-token") {
            settings.testToken = value;
        } else if (name == "--save-phrase") {
            settings.savePhrase = value;
        } else if (name == "--chest-phrase") {
            settings.chestPhrase = value;
        } else if (name == "--boss-phrase") {
            settings.bossChestPhrase = value;
        } else if (name == "--port") {
            fine = TakeNumber(value, 0, 65535, settings.port);
        } else if (name == "--least-client") {
            fine = TakeNumber(value, 0, std::numeric_limits<std::int32_t>::max(), settings.leastClientVersion);
        } else if (name == "--gems") {
            fine = TakeNumber(value, 0, std::numeric_limits<std::int32_t>::max(), settings.gems);
        } else if (name == "--late") {
            fine = TakeNumber(value, 0, 60'000, settings.late);
        } else if (name == "--admin") {
            fine = TakeNumber(value, 1, std::numeric_limits<std::int32_t>::max(), admin);
            // Adds to the list, where the other options overwrite what was given before. A number
            // out of range is added as 0, but then the check below drops the whole settings.
            settings.admins.push_back(admin);
        } else if (name == "--parent") {
            fine = TakeNumber(value, 1, std::numeric_limits<std::int32_t>::max(), settings.parent);
        } else if (name == "--clock") {
            // Read into a local number first, as the setting itself is an optional that stays
            // empty without this option.
            fine = TakeNumber(value, 1, latest, clock);
            settings.clock = clock;
        } else {
            message = base::Concat("unknown: ", name, " (--help)");
            return std::nullopt;
        }
        if (!fine) {
            message = base::Concat(name, " can't be \"", value, "\"");
            return std::nullopt;
        }
    }
    // Checked after the loop, so the options can come in any order. No arguments at all also end
    // here.
    if (settings.data.empty() || settings.content.empty()) {
        message = "--data and --content are needed (--help)";
        return std::nullopt;
    }
    return settings;
}

}
