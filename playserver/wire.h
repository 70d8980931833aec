#pragma once

#include "base/json.h"

// The parameters of a call and the form of its answer.
namespace playserver
{

using base::Json;
using namespace base::literals;

// Replaces "%2F" and the like by their characters. In forms "+" is a space.
enum class Spaces : std::uint8_t { AsWritten, PlusIsSpace };
std::string Unescape(std::string_view text, Spaces spaces);

// A text from outside in a form that is safe for the log: on one line, and not too long.
std::string Shown(std::string_view text);

// The result of checking a password that was sent.
struct CheckedPassword {
    std::string against; // the digest in the account that it should open; empty: there was no account
    std::string digest; // what the account keeps of it; empty: it is wrong
};

// The parameters of one call, from the address or a posted form. Names and values are as the client meant them.
class Request
{
public:
    static constexpr std::size_t mostParameters = 200;

    // Reads "name=value&name=value". Parameters that it has already stay: read the body first, then the address. False
    // when there are too many.
    bool Read(std::string_view form);

    bool Has(std::string_view name) const { return Find(name) != nullptr; }
    const std::string* Find(std::string_view name) const;
    std::string Text(std::string_view name) const; // empty where there is none
    std::int64_t Number(std::string_view name, std::int64_t fallback = 0) const;
    bool Flag(std::string_view name) const; // "true" or "1"
    const std::vector<std::pair<std::string, std::string>>& All() const { return parameters; }

    std::optional<CheckedPassword> password; // for calls that send one

private:
    std::vector<std::pair<std::string, std::string>> parameters;
};

// The client shows a box of its own for each of these.
enum class Fault : std::int32_t { None = 0, Maintenance = 5, ServerUpdated = 6, ClientOutdated = 22 };

// Refusal and Denial are thrown by calls that can't be done. The account stays as it was.
//
// Refusal: the client itself shows the reason, and the code that asked gets no answer. For what a healthy client never
// asks.
struct Refusal {
    explicit Refusal(std::string reason, Fault fault = Fault::None) : reason(std::move(reason)), fault(fault) { }

    std::string reason;
    Fault fault;
};
// Denial: the dialog that asked gets the message. For what a player may well try: there are too few gems. It can bring
// definitions that have changed since the client read them.
struct Denial {
    explicit Denial(std::string message, Json defines = {}) : message(std::move(message)), defines(std::move(defines))
    {
    }

    std::string message;
    Json defines;
};

// Answers. Every one is a dictionary with "success"; a denied call has been understood, but isn't "okay".
Json Accept();
Json Answer(const Refusal& refusal);
Json Answer(const Denial& denial);
bool IsAccepted(const Json& answer);

// Parts of JSON that are changed in place. An absent part is made; one of another kind is replaced.
Json& At(Json& dictionary, base::Symbol key);
Json& At(Json& dictionary, std::string_view key);
Json::List& ListAt(Json& dictionary, base::Symbol key);
Json::List& RecordsAt(Json& dictionary, base::Symbol key); // without what is no dictionary: a file may be damaged

bool Holds(const Json::List& list, const Json& value);

// The record of a list whose `key` is `id`, or nothing.
const Json* FindRecord(const Json& list, base::Symbol key, std::int64_t id);
Json* FindRecord(Json& list, base::Symbol key, std::int64_t id);

// The entries of a list or dictionary; none if the value is something else. A loop over those of a temporary doesn't
// compile: the value would be gone.
const Json::List& Items(const Json& list [[clang::lifetimebound]]);
const Json::Dictionary& Entries(const Json& dictionary [[clang::lifetimebound]]);

}
