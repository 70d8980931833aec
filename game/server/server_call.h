#pragma once

#include "base/text.h"
#include "engine/network/json_request_base.h"
#include "engine/network/server_requests_base.h"
#include "game/names.h"

namespace game
{

// One call to the game's server on its way out, for the sources of ServerRequests:
//     ServerCall("buyfamiliar").With("familiar_id", id).Waits("buying"_sym, "Buying...").EndsInBox().Send(done);
class ServerCall
{
public:
    // Parameters that every call of a known user has; Anonymous calls have none.
    enum class From : std::uint8_t { User, Anonymous };
    explicit ServerCall(std::string_view name, From from = From::User);

    // Texts, numbers and JSON; a bool becomes "true" or "false".
    template <class T>
    ServerCall& With(const char* parameter, const T& value)
    {
        request->Variables[parameter] = base::Concat(value);
        return *this;
    }
    ServerCall& With(const char* parameter, const Json& value) { return With(parameter, value.Write()); }
    ServerCall& WithBit(const char* parameter, bool value) { return With(parameter, value ? "1" : "0"); }
    ServerCall& WithName(const char* parameter, bool value) { return With(parameter, value ? "True" : "False"); }

    // A value that changes by itself: the call is still the same one when it is made again with another value.
    template <class T>
    ServerCall& WithPassing(const char* parameter, const T& value)
    {
        passing.emplace_back(parameter);
        return With(parameter, value);
    }

    // The price that the player was shown, for the whole purchase; 0 if it isn't known. The server denies the call if
    // the price has risen since.
    ServerCall& ForPrice(double shown) { return shown > 0 ? WithPassing("price", shown) : *this; }

    ServerCall& AsForm(); // for much data

    // The text that the player sees when the answer takes longer than this.
    ServerCall& Waits(Symbol key, std::string_view english, float seconds = 2);
    ServerCall& WaitsWith(std::string_view text, float seconds = 2);

    // When the last attempt has timed out, or the player has given it up, a box says so. What only opens a dialog calls
    // nobody back then.
    enum class AfterBox : std::uint8_t { CallsBack, Nothing };
    ServerCall& EndsInBox(AfterBox then = AfterBox::CallsBack);
    // For what nobody can play on without: a box without a button stays until the server has answered. Only then is
    // anybody called back, so that game and server never disagree on what was done.
    ServerCall& UntilAnswered();
    ServerCall& AlwaysCallsBack(); // whatever happens
    // For what a second click must not repeat: an equal call is dropped, with its callback, while the first is
    // unanswered.
    ServerCall& NotTwice();
    // What the server has denied ("okay" is false) reaches the caller like a call without an answer. For callers that
    // have nothing else to read in a denial.
    ServerCall& FailsWhenDenied();
    // No box says that the server refused or denied it: the player didn't ask for it, or gets something else instead.
    ServerCall& RefusedQuietly();
    ServerCall& Unasked(); // the same, and no box says that the server can't be reached
    // For what sometimes the player asks for, sometimes the game: then it is Unasked, and no box keeps him waiting.
    ServerCall& UnaskedUnless(bool byPlayer);
    ServerCall& Pays(); // changes what the account has: the player can have a lost answer asked for

    static bool IsPaymentUnderWay(); // also while the player is asked about one
    // Then the player sees what he has paid for, and means another payment when he makes one again.
    static void AccountIsRead();

    engine::JSONRequestBase& Request() { return *request; }
    void Send(engine::RequestResponse done);

private:
    Ref<engine::JSONRequestBase> request;
    std::vector<std::string_view> passing; // parameters
    std::string waitingText;
    float delay = 0;
    bool endsInBox = false;
    AfterBox afterBox = AfterBox::CallsBack;
    bool notTwice = false;
    bool failsWhenDenied = false;
    bool refusedQuietly = false;
};

// Compresses a long text for a parameter.
std::string Packed(std::string_view text);

// The JSON that the server expects for lists and dictionaries.
template <class Values>
Json ListOf(const Values& values)
{
    return Json::List(values.begin(), values.end());
}
template <class K, class V>
Json DictionaryOf(const Dictionary<K, V>& values)
{
    Json all = Json::Dictionary();
    for (const auto& [key, value] : values)
        if constexpr (std::is_integral_v<V>)
            all.Set(std::string_view(base::Concat(key)), value);
        else
            all.Set(std::string_view(base::Concat(key)), ListOf(value));
    return all;
}

}
