#pragma once

#include "base/singleton.h"
#include "engine/names.h"

#include <deque>

namespace engine
{

// State that all requests of one run share.
class RequestRecords : public base::Object, public base::Singleton<RequestRecords>
{
public:
    // Ids of requests count up from a random start, and start anew with each play server.
    std::int32_t GetIncrementingID();
    void ResetIncrementingID();

    // The seconds for "timestamp": since the program started, or on from the server's time.
    std::int64_t CalculateTimeStamp() const;
    void SetTimeStamp(std::int64_t serverSeconds); // only the first one counts

    // The addresses of the last ten requests, without secrets, oldest first.
    void RecordAjaxCall(std::string_view url);
    const std::deque<std::string>& Last10Calls() const { return calls; }

    // For developers: the first answers of a run lie in the file webRequestLog.txt.
    bool WantsAnswer() const { return answers < 5; }
    void RecordAnswer(std::string_view url, std::string_view text); // both without secrets

    // The account is read anew after the calls that run now, or the game closes, so no box tells that the server has
    // ended their session.
    bool SessionEnds = false;

    Callback<void()> AccountMayDiffer; // from what the game shows: a payment was denied, or may have been booked

private:
    std::optional<std::uint32_t> nextID;
    std::optional<std::int64_t> serverAhead;
    std::deque<std::string> calls;
    std::string log;
    int answers = 0;
};

}
