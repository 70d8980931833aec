/*
 * Keeps what the requests of a run have in common. The id counter and the offset to the server's
 * clock stay unset until first needed, addresses lose their secrets on the way in, and answers
 * gather in one growing log that is handed over for writing after each addition.
 */
#include "engine/network/request_records.h"

#include "base/codec.h"
#include "base/text.h"
#include "engine/core/util/local_files.h"
#include "engine/network/secrets.h"
#include "platform/app/time.h"

namespace engine
{

std::int32_t RequestRecords::GetIncrementingID()
{
    if (!nextID)
        ResetIncrementingID();
    return static_cast<std::int32_t>((*nextID)++);
}

// The remainder leaves a start from 0 to 2147483646, so the first id isn't negative after the
// cast.
void RequestRecords::ResetIncrementingID()
{
    // Never repeated like the random numbers of a recorded run: the server answers a known id as it did before.
    std::memcpy(&nextID.emplace(), base::RandomBytes(sizeof(std::uint32_t)).data(), sizeof(std::uint32_t));
    *nextID %= std::numeric_limits<std::int32_t>::max();
}

std::int64_t RequestRecords::CalculateTimeStamp() const
{
    return static_cast<std::int64_t>(platform::Time::RealtimeSinceStartup()) + serverAhead.value_or(0);
}

void RequestRecords::SetTimeStamp(std::int64_t serverSeconds)
{
    // The offset still counts as 0 here. If the server says 1000 after 40 seconds, 960 is kept,
    // and ten seconds later the stamp is 1010.
    if (!serverAhead)
        serverAhead = serverSeconds - CalculateTimeStamp();
}

void RequestRecords::RecordAjaxCall(std::string_view url)
{
    calls.push_back(WithoutSecrets(url));
    if (calls.size() > 10)
        calls.pop_front();
}

void RequestRecords::RecordAnswer(std::string_view url, std::string_view text)
{
    ++answers;
    log += base::Concat("\n\n", std::string(50, '*'), "\n\n", url, "\n\n", text);
    LocalFiles::Instance().KeepInBackground("webRequestLog.txt", log, {});
}

}
