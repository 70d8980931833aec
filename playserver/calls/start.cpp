/*
 * Answers what a game or its launcher asks on the way to playing: the tables, an account, a
 * session key, and the account's and a party's details. Each handler reads the request, works on
 * the account that the visit holds, and returns an accepted answer or throws a Refusal or Denial.
 * ChangeTo puts the visit on another account, so whatever is needed from the old one is read
 * before it. A start goes through GetUserDetailsFromPlatformId, whose hash InitializeMobileSession
 * takes, and the instance key from there opens the session in GetUserDetails. Link codes are kept
 * in world.linkCodes and not in an account.
 */
#include "base/codec.h"
#include "base/number.h"
#include "base/text.h"
#include "platform/files/files.h"
#include "playserver/calls.h"
#include "playserver/challenges.h"
#include "playserver/details.h"
#include "playserver/events.h"
#include "playserver/gates.h"
#include "playserver/season_rewards.h"
#include "playserver/seasons.h"
#include "playserver/trials.h"
#include "playserver/votes.h"

namespace playserver
{

Json GetPlayServerForDefinitions(Visit& visit)
{
    Json answer = Accept();
    answer.Set("play_server"_sym, visit.world.address);
    answer.Set("use_individual_def_checksums"_sym, visit.world.settings.tableChecksums);
    return answer;
}

// No current_time here: the client keeps this answer and would read it later as the present.
Json GetDefinitions(Visit& visit)
{
    const Definitions& definitions = visit.world.definitions;
    Json answer = Accept();
    // Without a list of tables one checksum stands for the whole set: if it matches, no table is
    // sent, otherwise every table is.
    const std::string* known = visit.request.Find("table_checksums");
    if (!known) {
        if (visit.request.Number("checksum") == definitions.Checksum()) {
            answer.Set("passed_checksum"_sym, true);
            return answer;
        }
        answer.Set("checksum"_sym, definitions.Checksum());
        for (const Definitions::Table& table : definitions.Tables())
            answer.Set(std::string_view(table.name), table.records);
        return answer;
    }

    // Each entry is a name and a checksum, as in "a:5". A table passes only if that exact text is
    // in the list, so a new checksum or a table that the client didn't name sends its records.
    const std::vector<std::string_view> pairs = base::Split(*known, ",");
    Json::List passed;
    Json checksums = Json::Dictionary();
    for (const Definitions::Table& table : definitions.Tables()) {
        if (std::find(pairs.begin(), pairs.end(), base::Concat(table.name, ":", table.checksum)) != pairs.end())
            passed.push_back(table.name);
        else
            answer.Set(std::string_view(table.name), table.records);
        // Told for passed tables too, so the client has the complete list to send next time.
        checksums.Set(std::string_view(table.name), table.checksum);
    }
    answer.Set("passed_table_checksums"_sym, std::move(passed));
    answer.Set("table_checksums"_sym, std::move(checksums));
    return answer;
}

// The device's id opens its account, or a new one. A game that the launcher starts names an account and its key
// instead. It keeps that key, since the launcher may remember it.
Json GetUserDetailsFromPlatformId(Visit& visit)
{
    World& world = visit.world;
    // An id above 0 means that the launcher's way was taken, and the device isn't looked at then.
    std::int64_t id = visit.request.Number("user_id");
    std::string key = visit.request.Text("hash");
    bool isNew = false;
    if (id > 0) {
        // An unknown id and a wrong key get the same answer, which therefore doesn't tell whether
        // the account exists.
        const Account* const named = world.accounts.Find(id);
        if (!named || !named->Opens(key))
            throw Refusal("Your login has expired. Please log out in the launcher and log in again.");
        visit.ChangeTo(*named);
        visit.Change().PutFirst(key);
    } else {
        const std::string device = visit.request.Text("platform_user_id");
        if (device.empty())
            throw Refusal("Who is there? The device has no id.");
        const Account* const known = world.accounts.FindByDevice(device);
        isNew = !known;
        visit.ChangeTo(known ? *known : NewAccount(world, device));
        // Read only after ChangeTo, because a new account has its id from NewAccount.
        id = visit.Change().id;
        key = visit.Change().GiveKey();
    }

    Json answer = Accept();
    answer.Set("user_id"_sym, id);
    answer.Set("internal_user_id"_sym, id);
    answer.Set("hash"_sym, key);
    answer.Set("play_server"_sym, world.address);
    answer.Set("asset_server"_sym, world.address);
    answer.Set("is_new_account"_sym, isNew);
    return answer;
}

// A copy of the call that comes late gets the same key, since the game plays with the first. Another game may have
// counted as far, but has a hash of its own.
Json InitializeMobileSession(Visit& visit)
{
    const std::int64_t number = visit.request.Number("request_id", -1);
    // The name of the call keeps equal request numbers of other calls apart, and the digest keeps
    // the hash itself out of the remembered answers.
    const std::string sender
        = base::Concat("initializemobilesession ", base::Sha256(base::AsBytes(visit.request.Text("hash"))));
    // A request without a number counts as -1 and isn't looked up, so it goes on to a new key.
    if (const GivenAnswer* const same = number == -1 ? nullptr : visit.GetAccount().FindGiven(number, sender))
        return Json::Parse(same->text).value_or(Json());
    Json answer = Accept();
    answer.Set("instance_key"_sym, visit.Change().session.Issue());
    answer.Set("instance_key_timestamp"_sym, visit.world.clock.Now());
    answer.Set("play_server"_sym, visit.world.address);
    // Written down last, when all fields are set, so that a late copy gets the same text as the
    // first.
    visit.Change().Remember({number, sender, answer.Write()});
    return answer;
}

// Either looks at an account or begins to play it. Playing takes the session, books what happened
// since the last visit, and only then tells the details, so they already hold the results. Looking
// needs an admin and skips those steps, which leaves the list of actions empty.
Json GetUserDetails(Visit& visit)
{
    World& world = visit.world;
    Json::List actions;
    const std::int64_t key = visit.request.Number("instance_key");
    if (key == Session::look) {
        visit.NeedAdmin();
    } else {
        Account& account = visit.Change();
        // Kept because Take may change it. If it differs afterwards, a new session has begun.
        const std::int64_t before = account.session.current;
        if (!account.session.Take(key, visit.request.Number("instance_id")))
            throw Refusal("Outdated instance id");
        if (account.session.current != before) {
            // The remembered answers and the begunBy marks belong to the session that just ended.
            account.given.clear();
            for (Party& party : account.parties)
                party.begunBy = -1;
        }
        // The old read_at has to be fetched before the next line overwrites it.
        const std::int64_t now = world.clock.Now(), readBefore = NumberOf(account.details, "read_at"_sym);
        account.details.Set("read_at"_sym, now);
        Complete(world, account);
        // Time away counts from the later of the last save and the last reading, so that no
        // stretch is paid twice. Saved at 1000, read at 4000 and now 10000 gives 6000 seconds, not
        // 9000. An account that was never saved gathers nothing.
        if (const std::int64_t away = now - std::max(account.saved, readBefore);
            account.saved > 0 && away >= world.settings.offlineAfter)
            GatherTokensAway(world, account, away);
        ClaimForPastSeasons(world, account);
        ConvertFavorOfPastTurns(world, account);
        JoinSeason(world, account);
        if (IsRunning(CampaignOf(world, account))) // writes down how far it is, in case the clock was wrong
            ChangeCampaign(world, account, [](Json&) { });
        BookVoteRewards(world, account);
        actions = ConsoleForClosedGates(world, account);
    }
    const Account& account = visit.GetAccount();
    Json answer = Accept();
    answer.Set("current_time"_sym, world.clock.Now());
    // Challenges and seasons write into the same "defines" entry. The flag decides whether the
    // client gets points in Unix time or times counted from now.
    TellChallengeDefines(world, visit.request.Flag("challenge_sets_no_deltas") ? Times::Unix : Times::FromNow,
        At(answer, "defines"_sym));
    TellSeasonDefines(world, At(answer, "defines"_sym));
    answer.Set("actions"_sym, std::move(actions));
    answer.Set("details"_sym, UserDetails(world, account, account.session.current));
    return answer;
}

Json GetUserGameInstance(Visit& visit)
{
    const Account& account = visit.GetAccount();
    // A missing number or -1 means the first party, so an account needs at least one.
    const bool any = visit.request.Number("game_instance_id", -1) == -1;
    const Party& party = any ? account.parties.front() : visit.GetParty();
    Json answer = Accept();
    Json details = PartyDetails(visit.world, account, party);
    // Copied out before the details are moved into the answer, since nothing could be read from
    // them afterwards.
    answer.Set("defines"_sym, details["defines"_sym]);
    answer.Set("details"_sym, std::move(details));
    return answer;
}

// --- One account for several installations. Codes live as long as this server runs.

namespace
{

constexpr std::int64_t codeLife = 600; // seconds

// A code of letters that are hard to mix up.
std::string MakeCode()
{
    // There are 32 letters, without I, O, 0 and 1. As 256 is a multiple of 32, every letter is
    // equally likely. A byte of 200 gives 200 % 32 = 8, which is J.
    constexpr std::string_view letters = "ABCDEFGHJKLMNPQRSTUVWXYZ23456789";
    std::string code;
    for (const char byte : base::RandomBytes(12))
        code += letters[static_cast<unsigned char>(byte) % letters.size()];
    return code;
}

// Drops the codes that have run out, then looks for the one that was sent. The result points into
// world.linkCodes and is null without a match, so use it before the list changes again.
LinkCode* FindCode(World& world, const std::string& sent)
{
    std::erase_if(world.linkCodes, [&](const LinkCode& one) { return one.until <= world.clock.Now(); });
    LinkCode* found = nullptr;
    // Goes on after a match, so the time it takes doesn't tell where the code stands.
    for (LinkCode& one : world.linkCodes)
        if (base::SameSecret(one.code, sent))
            found = &one;
    return found;
}

}

Json GetLinkCode(Visit& visit)
{
    World& world = visit.world;
    const std::int64_t account = visit.GetAccount().id;
    FindCode(world, {}); // forgets old ones
    auto code = std::ranges::find(world.linkCodes, account, &LinkCode::account);
    Json answer = Accept();
    // An account has one code at a time. Asking again returns it with the time that is left, for
    // example 400 seconds after 200. If there is none and none may be made, the answer has no
    // "link_code".
    if (code == world.linkCodes.end()) {
        if (!visit.request.Flag("create_if_not_found"))
            return answer;
        // Takes the iterator that insert returns, since the old one may no longer be valid.
        code = world.linkCodes.insert(code, {MakeCode(), account, world.clock.Now() + codeLife});
    }
    Json& told = At(answer, "link_code"_sym);
    told.Set("code"_sym, code->code);
    told.Set("seconds_left"_sym, code->until - world.clock.Now());
    return answer;
}

// Only checks and leaves the code usable, as LinkAccount looks it up again. The account's own code
// doesn't count.
Json ValidateLinkCode(Visit& visit)
{
    const LinkCode* const code = FindCode(visit.world, visit.request.Text("link_code"));
    if (!code || code->account == visit.GetAccount().id)
        throw Denial("This code isn't valid");
    return Accept();
}

// From now on the installation that asks plays the account of the code. Its own stays where it is, and is found again
// once the other is left.
Json LinkAccount(Visit& visit)
{
    LinkCode* const code = FindCode(visit.world, visit.request.Text("link_code"));
    const Account* const other = code ? visit.world.accounts.Find(code->account) : nullptr;
    const Account& own = visit.GetAccount();
    if (!other || other->id == own.id)
        throw Denial("This code isn't valid");
    if (!own.linked.empty()) // which of them is asking nobody knows
        throw Denial("This account is played by several installations already");
    Account joined = *other;
    joined.linked.push_back(own.device);
    // Ends the code after one use: the next FindCode removes it, because 0 is before any present
    // time.
    code->until = 0;
    visit.ChangeTo(std::move(joined));
    return Accept();
}

Json ResetExternalIdLookup(Visit& visit)
{
    visit.Change().Leave();
    return Accept();
}

Json AccountTransferIn(Visit&)
{
    throw Denial("No account waits under this code");
}

// --- The launcher

namespace
{

// Both the password check and the login take the address from here. Otherwise capitals or blanks
// around it could lead them to different accounts.
std::string EmailOf(const Request& request)
{
    return base::ToLower(base::Trim(request.Text("email")));
}

}

// Names the stored password that the sent one must be checked against, or nothing if no check is
// needed. For an address without an account that is an empty text, which still asks for a digest.
// LoginBrwGamesUser reads the finished digest from request.password.
std::optional<std::string> PasswordToCheck(const World& world, const Request& request)
{
    const std::string email = EmailOf(request);
    if (!base::EqualsIgnoringCase(request.Text("call"), "loginbrwgamesuser") || email.find('@') == email.npos
        || request.Text("password").empty() || !world.settings.Admits(request.Text("server_token")))
        return {};
    const Account* const account = world.accounts.FindByEmail(email);
    std::string against = account ? account->password : "";
    // Done already. If the stored password has changed since that check, the texts differ and a
    // new check is asked for.
    if (request.password && request.password->against == against)
        return {};
    return against;
}

// The first login with an address begins an account, as the first start of an installation does. The launcher shows
// only a "login_error", so a wrong token is one, too.
Json LoginBrwGamesUser(Visit& visit)
{
    World& world = visit.world;
    const std::string email = EmailOf(visit.request);
    const std::string digest = visit.request.password ? visit.request.password->digest : "";
    const Account* const known = world.accounts.FindByEmail(email);
    // The first mistake in this order is told, so without the token nothing is learned about an
    // address or its password. A missing digest counts as a wrong password. For an unknown address
    // any digest will do, as it becomes the password of the new account.
    const std::string_view mistake = !world.settings.Admits(visit.request.Text("server_token")) ? needsToken
        : email.find('@') == email.npos                          ? "This is no email address"
        : visit.request.Text("password").empty()                 ? "Please enter a password"
        : digest.empty() || (known && digest != known->password) ? "This is not the password of this account"
                                                                 : "";
    Json answer = Accept();
    answer.Set("okay"_sym, mistake.empty());
    if (!mistake.empty()) {
        answer.Set("login_error"_sym, mistake);
        return answer;
    }
    // There is no device here, so random bytes take its place and no installation finds the
    // account by its own id.
    visit.ChangeTo(known ? *known : NewAccount(world, base::RandomBytes(16)));
    Account& own = visit.Change();
    if (!known) {
        own.email = email;
        own.password = digest;
    }
    // The game sends these two to GetUserDetailsFromPlatformId as "user_id" and "hash".
    answer.Set("user_id"_sym, own.id);
    answer.Set("hash"_sym, own.GiveKey());
    return answer;
}

// Tells the launcher which version tools/release has packed.
Json GetBrwClientDetails(Visit& visit)
{
    const std::string folder = "mobile_assets/Game/";
    const auto version = platform::ReadFile(base::Concat(visit.world.settings.content, "/", folder, "version"));
    Json answer = Accept();
    // A file that is missing or holds no number gives version 0. Only a missing one leaves the
    // address empty.
    answer.Set("version"_sym, version ? base::ParseInteger(base::Trim(*version)).value_or(0) : 0);
    // Nothing is put between the two parts, so world.address has to end with a slash.
    answer.Set("download_url"_sym, version ? base::Concat(visit.world.address, folder, "Quellane.zip") : "");
    return answer;
}

// Sign-in by shops and consoles, which this server doesn't know.
Json OtherSignIn(Visit&)
{
    throw Refusal("This server knows players by their device only");
}

}
