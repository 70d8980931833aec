/*
 * Keeps accounts as JSON files and holds the same accounts in memory, so that lookups never touch
 * the disk. Open takes the folder, finds the numbers in use and has Load read each account, from
 * its copy if need be. A caller changes an Account of its own and hands it to Keep, which tests
 * that the text can be read again, writes it and then replaces the one in memory. Write and Read
 * are two halves of one format and have to change together. Device ids and keys pass through
 * Digest before they are stored or compared, so clear text is compared with nothing here.
 */
#include "playserver/accounts.h"

#include "base/codec.h"
#include "base/log.h"
#include "base/number.h"
#include "base/text.h"
#include "platform/files/files.h"

#include <ctime>
#include <filesystem>

namespace playserver
{

namespace
{

constexpr std::size_t keysKept = 8; // as many devices may stay logged in
// The bytes come to 262144. Remember applies both limits to the answers of one call name, not to
// all answers together.
constexpr std::size_t mostGiven = 100, mostGivenBytes = 256 << 10; // of each call

std::string Digest(std::string_view secret)
{
    return base::Sha256(base::AsBytes(secret));
}

// What is left out here is lost at the next start, since Read fills an absent key with a default
// instead of failing. A new field therefore needs a line here and one in Read.
Json Write(const Account& account)
{
    Json file;
    file.Set("id"_sym, account.id);
    file.Set("device"_sym, account.device);
    file.Set("linked"_sym, Json::List(account.linked.begin(), account.linked.end()));
    file.Set("email"_sym, account.email);
    file.Set("password"_sym, account.password);
    file.Set("keys"_sym, Json::List(account.keys.begin(), account.keys.end()));
    file.Set("issued_instance"_sym, account.session.issued);
    file.Set("current_instance"_sym, account.session.current);
    file.Set("saved"_sym, account.saved);
    file.Set("completed_adventures"_sym, Json::List(account.completed.begin(), account.completed.end()));
    file.Set("completed_early"_sym, Json::List(account.completedEarly.begin(), account.completedEarly.end()));
    file.Set("reset_details"_sym, account.resetDetails);
    // Each answer is a list of three, like [12, "name", "text"]. Read skips entries of another
    // length.
    Json::List& given = ListAt(file, "given_answers"_sym);
    for (const GivenAnswer& one : account.given)
        given.push_back(Json::List{one.request, one.call, one.text});
    file.Set("formations"_sym, account.formations);
    file.Set("last_formation"_sym, account.lastFormation);
    file.Set("history"_sym, account.history);
    file.Set("details"_sym, account.details);
    Json::List& parties = ListAt(file, "parties"_sym);
    for (const Party& party : account.parties) {
        Json entry;
        entry.Set("id"_sym, party.id);
        entry.Set("saved"_sym, party.saved);
        entry.Set("details"_sym, party.details);
        entry.Set("unseen"_sym, party.unseen);
        entry.Set("last_report"_sym, party.lastReport);
        entry.Set("begun_by"_sym, party.begunBy);
        parties.push_back(std::move(entry));
    }
    return file;
}

// Earlier versions had one number for the account, and chests only in the first adventure.
void ReadOldBossChests(Json& details)
{
    // The higher of the two numbers wins: an old 50 beside a 20 under "9001" gives 50. The old key
    // goes at the end, since its presence is what makes Read call this.
    const std::int64_t last = details.Read("bosses_searched"_sym, std::int64_t(0));
    Json& now = At(At(details, "bosses_with_chest"_sym), "9001");
    now = std::max(last, now.To<std::int64_t>(0));
    details.AsDictionary()->Remove("bosses_searched"_sym);
}

// Absent keys get defaults, so files from before a key existed still load. Just the parts checked
// at the end are indispensable.
std::optional<Account> Read(const Json& file)
{
    Account account;
    account.id = file.Read("id"_sym, account.id);
    account.device = file.Read("device"_sym, account.device);
    for (const Json& linked : Items(file["linked"_sym]))
        account.linked.push_back(linked.To<std::string>({}));
    account.email = file.Read("email"_sym, account.email);
    account.password = file.Read("password"_sym, account.password);
    for (const Json& key : Items(file["keys"_sym]))
        account.keys.push_back(key.To<std::string>({}));
    account.session.issued = file.Read("issued_instance"_sym, std::int64_t(0));
    account.session.current = file.Read("current_instance"_sym, std::int64_t(0));
    account.saved = file.Read("saved"_sym, account.saved);
    for (const Json& id : Items(file["completed_adventures"_sym]))
        account.completed.push_back(id.To<std::int64_t>(0));
    // A file without the newer key dates from before the distinction, so everything it lists as
    // completed also counts as completed early, and what that opened stays open.
    const base::Symbol early = file.Has("completed_early"_sym) ? "completed_early"_sym : "completed_adventures"_sym;
    for (const Json& id : Items(file[early]))
        account.completedEarly.push_back(id.To<std::int64_t>(0));
    account.resetDetails = file["reset_details"_sym];
    for (const Json& one : Items(file["given_answers"_sym]))
        if (const Json::List& parts = Items(one); parts.size() == 3)
            account.given.push_back(
                {parts[0].To<std::int64_t>(0), parts[1].To<std::string>({}), parts[2].To<std::string>({})});
    account.formations = file["formations"_sym];
    account.lastFormation = file.Read("last_formation"_sym, std::int64_t(0));
    // Line-ups numbered 3 and 12 with no number written give 12, so the next one can't take a
    // number that is in use. A written number above them stands, as it also covers deleted
    // line-ups.
    for (const Json& one : Items(account.formations)) // earlier versions didn't write the last number
        account.lastFormation = std::max(account.lastFormation, one.Read("formation_save_id"_sym, std::int64_t(0)));
    account.history = file["history"_sym];
    account.details = file["details"_sym];
    if (account.details.Has("bosses_searched"_sym))
        ReadOldBossChests(account.details);
    // A party without "begun_by" gets -1, with which IsOfEarlierAdventure is false for calls
    // numbered from 0 up.
    for (const Json& entry : Items(file["parties"_sym]))
        account.parties.push_back(
            {entry.Read("id"_sym, std::int64_t(0)), entry.Read("saved"_sym, std::int64_t(0)), entry["details"_sym],
                entry["unseen"_sym], entry["last_report"_sym], entry.Read("begun_by"_sym, std::int64_t(-1))});
    // Numbers begin at 1. An account fresh from Make has neither details nor a party and would be
    // refused here, so Keep refuses it too until both are filled in.
    if (account.id < 1 || account.device.empty() || !account.details.AsDictionary() || account.parties.empty())
        return std::nullopt;
    return account;
}

// Load and Keep both judge a text by this, so what Keep accepts is also accepted at the next
// start. The number has to match as well: a copy of 7.json renamed to 8.json is not taken for
// account 8.
std::optional<Account> ReadText(std::string_view text, std::int64_t id, std::string& damage)
{
    const std::optional<Json> file = Json::Parse(text, &damage);
    std::optional<Account> account = file ? Read(*file) : std::nullopt;
    if (account && account->id == id)
        return account;
    // Without a parsed file the reason that Parse gave is left standing.
    if (file)
        damage = account ? "it holds another account" : "a part is missing";
    return std::nullopt;
}

std::optional<Account> ReadAccount(const std::string& path, std::int64_t id, std::string& damage)
{
    const std::optional<std::string> text = platform::ReadFile(path);
    damage = "it can't be read";
    return text ? ReadText(*text, id, damage) : std::nullopt;
}

// The ending starts right after the number, so ReadName splits "7-before.json" into 7 and this
// text.
constexpr std::string_view before = "-before.json";

// "7.json" is 7 and ".json".
struct AccountFile {
    std::int64_t id;
    std::string ending;
};

// Refuses names without a number in front, with nothing behind it, or with a leading zero.
// "07.json" would otherwise count as 7, while PathOf leads to "7.json". At most 15 digits fit
// easily into 64 bits, so the parsed number can be taken without a check.
std::optional<AccountFile> ReadName(const std::string& name)
{
    const std::size_t digits = name.find_first_not_of("0123456789");
    constexpr std::size_t mostDigits = 15; // more could run over, and clients couldn't count them
    if (digits == std::string::npos || digits == 0 || digits > mostDigits || name[0] == '0')
        return std::nullopt;
    return AccountFile{*base::ParseInteger(name.substr(0, digits)), name.substr(digits)};
}

}

Party* Account::FindParty(std::int64_t wanted)
{
    const auto found = std::find_if(parties.begin(), parties.end(), [=](const Party& p) { return p.id == wanted; });
    return found == parties.end() ? nullptr : &*found;
}

// Goes on after a match, so the number of comparisons doesn't tell which key fitted. An account
// without keys opens for nobody.
bool Account::Opens(std::string_view key) const
{
    const std::string digest = Digest(key);
    bool opens = false;
    for (const std::string& known : keys)
        opens |= base::SameSecret(known, digest);
    return opens;
}

// The caller gets the 32 hex digits in clear this once; the account keeps their digest, from which
// they can't be had again.
std::string Account::GiveKey()
{
    std::string key = base::ToHex(base::AsBytes(base::RandomBytes(16)));
    keys.insert(keys.begin(), Digest(key));
    // The minimum matters: with three keys, a plain resize to eight would add five empty strings
    // as digests. With nine, the last one falls off.
    keys.resize(std::min(keys.size(), keysKept));
    return key;
}

void Account::PutFirst(std::string_view key)
{
    const std::string digest = Digest(key);
    // The others keep their order, so the key that GiveKey drops is the one unused for longest. An
    // unknown key changes nothing.
    std::ranges::stable_partition(keys, [&](const std::string& known) { return known == digest; });
}

// Number and name must both fit. The pointer goes into `given` and doesn't outlast the next
// Remember, which erases and appends.
const GivenAnswer* Account::FindGiven(std::int64_t request, std::string_view call) const
{
    const auto found = std::ranges::find_if(
        given, [=](const GivenAnswer& one) { return one.request == request && one.call == call; });
    return found == given.end() ? nullptr : &*found;
}

bool Account::HasLater(std::int64_t request, std::string_view call) const
{
    // For request 50, calls numbered 51 to 1049 are later ones; 1050 no longer counts.
    constexpr std::int64_t farthest = 1000; // those far above were counted before the numbers began anew
    return std::ranges::any_of(given, [=](const GivenAnswer& one) {
        return one.call == call && one.request > request && one.request < request + farthest;
    });
}

void Account::Remember(GivenAnswer answer)
{
    std::size_t bytes = answer.text.size(), kept = 1;
    // Goes from the newest to the oldest, so erasing shifts just entries that were already looked
    // at. The new answer is counted beforehand: the 99 newest of its call may stay beside it.
    // Bytes of erased answers stay in the sum, so once a limit is passed all older answers to that
    // call go too. The new answer itself is stored however long it is.
    for (std::size_t i = given.size(); i-- > 0;) {
        if (given[i].call != answer.call)
            continue;
        bytes += given[i].text.size();
        if (++kept > mostGiven || bytes > mostGivenBytes)
            given.erase(given.begin() + static_cast<std::ptrdiff_t>(i));
    }
    given.push_back(std::move(answer));
}

void Account::Leave()
{
    // A random digest instead of an empty string, because Read refuses an account without a
    // device.
    device = Digest(base::RandomBytes(16));
    linked.clear();
}

bool Accounts::Open(const std::string& where, std::string& error)
{
    folder = where;
    std::error_code failed;
    std::filesystem::create_directories(folder, failed);
    if (!std::filesystem::is_directory(folder, failed)) {
        error = base::Concat(folder, ": no folder that accounts could be kept in");
        return false;
    }
    // Comes before the listing, since the loop below removes unfinished files and Load may rename
    // damaged ones. Neither may happen in a folder that another server is using.
    if (!lock.Take(folder, error))
        return false;
    std::vector<std::int64_t> ids;
    for (const std::string& path : platform::ListFiles(folder, "")) {
        const std::string name = std::filesystem::path(path).filename();
        const std::optional<AccountFile> file = ReadName(name);
        if (!file)
            continue;
        if (file->ending.starts_with(".json.")) // never became an account: the server ended while it wrote
            std::filesystem::remove(path, failed);
        else if ((file->ending == ".json" || file->ending == before)
            && std::find(ids.begin(), ids.end(), file->id) == ids.end())
            ids.push_back(file->id);
        // Counts every numbered file, also one set aside as damaged or just removed, so that Make
        // doesn't give its number to somebody else. The highest number 7 makes the next account 8.
        last = std::max(last, file->id);
    }
    // Stops at the first account that can't be loaded, and `error` speaks of that one. "7.json"
    // and "7-before.json" put 7 into the list once.
    return std::all_of(ids.begin(), ids.end(), [&](std::int64_t id) { return Load(id, error); });
}

// Falls back on the copy if the file is missing or unreadable. With neither, it fails and so makes
// Open fail.
bool Accounts::Load(std::int64_t id, std::string& error)
{
    const std::string path = PathOf(id, ".json");
    std::string damage, copyDamage;
    std::optional<Account> account = ReadAccount(path, id, damage);
    if (!account) {
        account = ReadAccount(PathOf(id, before), id, copyDamage);
        if (!account) {
            error = base::Concat(path, " is damaged (", damage, ") and there is no good copy of it (", copyDamage,
                "). Move it away to begin a new game.");
            return false;
        }
        std::error_code failed;
        // If the file is merely absent, the server ended between the two steps of Keep, and the
        // copy is taken without a warning. A damaged file has to leave its name, or the next Keep
        // would rename it over the one good copy.
        if (std::filesystem::exists(path, failed)) {
            const std::string aside = PathOf(id, base::Concat("-damaged-", std::time(nullptr), ".json"));
            std::filesystem::rename(path, aside, failed);
            base::Log::Warning(base::Concat(path, " was damaged (", damage,
                "). The game goes on as it was before its last change. The damaged file is now ", aside));
        }
    }
    accounts.push_back(std::move(*account));
    return true;
}

std::string Accounts::PathOf(std::int64_t id, std::string_view ending) const
{
    return base::Concat(folder, "/", id, ending);
}

// The pointer is good until the next Keep, which may move the whole vector or overwrite this
// entry.
const Account* Accounts::Find(std::int64_t id) const
{
    const auto found = std::find_if(accounts.begin(), accounts.end(), [=](const Account& a) { return a.id == id; });
    return found == accounts.end() ? nullptr : &*found;
}

const Account* Accounts::FindByDevice(std::string_view deviceId) const
{
    // An installation that is linked to another account no longer plays its own.
    const std::string digest = Digest(deviceId);
    // All links are searched before any account's own device. An installation that began account 3
    // and was then linked to 5 gets 5, though 3 comes first in the list.
    auto found = std::ranges::find_if(
        accounts, [&](const Account& a) { return std::ranges::find(a.linked, digest) != a.linked.end(); });
    if (found == accounts.end())
        found = std::ranges::find(accounts, digest, &Account::device);
    return found == accounts.end() ? nullptr : &*found;
}

const Account* Accounts::FindByEmail(std::string_view email) const
{
    // Accounts without an address hold an empty one, so an empty search would find the first of
    // them. The comparison is exact: callers pass small letters, as they are stored.
    const auto found = email.empty() ? accounts.end() : std::ranges::find(accounts, email, &Account::email);
    return found == accounts.end() ? nullptr : &*found;
}

Account Accounts::Make(std::string_view deviceId)
{
    Account account;
    // The number is used up even if the account is never kept, so two accounts being made at once
    // can't share one.
    account.id = ++last;
    account.device = Digest(deviceId);
    return account;
}

// Tests, then writes, then changes memory. Players see a change once it is on the disk, and a
// failure leaves the accounts in memory as they were.
bool Accounts::Keep(Account account)
{
    const std::string text = Write(account).Write();
    std::string damage;
    // Has to happen before the renaming, as a text that can't be read would otherwise push the
    // good file out of its place.
    if (!ReadText(text, account.id, damage)) {
        base::Log::Error(base::Concat("account ", account.id, " couldn't be read again, so it isn't kept: ", damage));
        return false;
    }
    const std::string path = PathOf(account.id, ".json"), copy = PathOf(account.id, before);
    // If the server ends between renaming and writing, the renamed copy is the account.
    const bool copied = std::rename(path.c_str(), copy.c_str()) == 0;
    if (!platform::WriteFile(path, text)) {
        if (copied)
            std::rename(copy.c_str(), path.c_str());
        base::Log::Error(base::Concat("account ", account.id, " couldn't be written"));
        return false;
    }
    // Find gives a const pointer, so its distance from the start serves as the index of the entry
    // to replace. Pointers to accounts that were handed out earlier now show the new state or,
    // after an append, may be void.
    if (const Account* old = Find(account.id))
        accounts[static_cast<std::size_t>(old - accounts.data())] = std::move(account);
    else
        accounts.push_back(std::move(account));
    return true;
}

}
