#pragma once

#include "engine/names.h"
#include "engine/network/moment.h"
#include "engine/network/request_boxes.h"

namespace platform
{
class WebRequest;
}

namespace engine
{

class JSONRequestBase;
using JSONRequestReturn = Callback<void(JSONRequestBase&)>;

class WebRequestProgressInfo
{
public:
    std::int64_t Downloaded = 0;
    std::int64_t DownloadLength = 0;
    float Percent() const;
};

// One call to a server that answers in JSON. It keeps itself alive from MakeBuiltRequest until it has called back.
//
// A request whose answer doesn't come is sent three times, with 15, 30 and 60 seconds of silence. From the second time
// on a player who waits for it can give it up, which ends it like the last silence. Every failure becomes an answer:
// "failure_reason", with "internet_error" or "timed_out" where the connection is to blame.
class JSONRequestBase : public base::Object
{
public:
    JSONRequestBase();

    bool IncludeDefaults = true; // the parameters that every call has
    bool ShowErrors = true; // false: nobody hears of a failure, and who asked only if it AlwaysCallsBack
    bool AlwaysCallsBack = false; // also after the failures that only a restart ends
    Callback<void()> SpecialTimeoutCallback; // instead of the other callback when the last attempt has timed out
    Dictionary<std::string, std::string> Variables; // the parameters, in the order in which they are sent
    Json JSONResult; // nothing, unless the answer is a dictionary
    bool KeepsText = false;
    std::string Text; // what JSONResult was made of, if it is kept
    std::string Method = "GET"; // or "POST"
    std::int32_t RetryTimes = 2; // MakeBuiltRequest sets it
    bool MayBeSentAgain = true; // by a button of the box that tells of its failure
    // The call changes the account's possessions. Without an answer its effect is unknown: the player can repeat it,
    // and the server answers a call with the same number as it did before.
    bool Pays = false;
    bool WasUnanswered = false; // and given up or asked for again: a refusal doesn't tell what was booked
    bool IsAwaited = false; // nobody can play on without the answer: it is asked for until it comes
    RequestBoxes::Waiting Obstacle; // the box that says so meanwhile
    bool IsLastChance = false; // what it saves is lost if it fails, so there is more time between its attempts
    bool IsUnasked = false; // the player didn't ask for it: no box tells him that the server can't be reached
    bool Refused = false; // and only a small sign, which is soon gone, has told the player
    std::int32_t Switches = 0; // to other play servers

    const std::string& BaseURL() const { return baseURL; }
    void SetBaseURL(std::string url);
    const std::string& GetURL(); // made once
    const std::string& GetRawResult() const { return raw; } // what JSONResult couldn't be made of, without secrets

    // Starts it. The waiting box comes after the delay, and blocks the input from then on; without text there is none.
    void MakeBuiltRequest(JSONRequestReturn returned, std::string_view waitingText, float delay,
        Callback<void(const WebRequestProgressInfo&)> progress = {});
    void ShowWaiting(std::string_view text); // at once, for a call on its way that nobody waited for so far
    void MakeRequestAgain(); // from scratch, with the same callbacks and without a waiting box
    void MakeRequestAgainSoon(); // the same, but once, after a pause
    void SuperRetry(); // sends it once more, also when it has finished

protected:
    enum class Defaults : std::uint8_t { Overwrite, Add };
    void AddDefaults(Defaults how);
    virtual Ref<platform::WebRequest> Send() = 0; // the parameters, to the server
    // Seconds until the request is sent once more instead of reading this answer; nothing: read it.
    virtual std::optional<float> RepeatsIn(std::string_view) { return {}; }

private:
    void Begin();
    void Start();
    void Stop();
    void CheckComplete(float elapsed);
    void Lost(const platform::WebRequest& answer);
    void RetrySoon();
    void ShowRetry();
    void GiveUp() { givenUp = true; }
    void TimeOut();
    void Fail(std::string_view reason, Symbol kind);
    void StartThreadedParse();
    void CompleteRequest();

    std::string url;
    std::string baseURL;
    std::string raw;
    Ref<platform::WebRequest> transfer;
    JSONRequestReturn callback;
    Callback<void(const WebRequestProgressInfo&)> progressCallback;
    RequestBoxes::Waiting waiting;
    Moment sent; // for the first time
    std::int64_t received = 0;
    float timeoutTime = 0;
    float silence = 0; // seconds without progress
    float pause = 0; // seconds until it is sent again, while there is no transfer
    std::uint32_t attempt = 0;
    bool parsing = false;
    bool parsed = false;
    bool givenUp = false; // the player waits no longer: no other attempt
};

}
