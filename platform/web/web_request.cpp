/*
 * Runs web requests with libcurl on one background thread and brings their results back to the
 * main thread. Start puts a Transfer into `arriving` and wakes the thread; Carry begins it, drives
 * it together with the others on one multi handle, and lets End write the result into it. Then
 * just its number is posted back, and Finished moves the result into the WebRequest and calls
 * OnDone. A request that Abort or Stop has taken out of `running` isn't found there any more, so
 * its late end has no effect. The thread starts with the first request and lasts until Stop.
 */
#include "platform/web/web_request.h"

#include "base/dictionary.h"
#include "base/text.h"
#include "platform/app/worker.h"
#include "platform/web/own_machine.h"

#include <atomic>
#include <condition_variable>
#include <curl/curl.h>
#include <mutex>
#include <thread>

namespace platform
{

// What the two threads share of a request. The main thread fills it before it is handed over, and
// reads the results after the end was posted; in between it touches the atomics alone. It is held
// by shared pointers, since libcurl may still write into it when the WebRequest is already gone.
struct WebRequest::Transfer {
    std::uint64_t number = 0;
    std::string url;
    std::optional<std::string> body;
    WebOptions options;
    std::atomic<bool> aborted{false};
    std::atomic<std::int64_t> received{0};
    std::atomic<std::int64_t> expected{0};
    // Used by the network thread until the request is reported as finished.
    int code = 0;
    bool mayWorkLater = false;
    bool distrusted = false;
    std::string error;
    std::string data;
    std::string headers;
    bool hasWholeHead = false; // the blank line after the headers has come
    CURL* curl = nullptr;
    curl_slist* sent = nullptr;
    char reason[CURL_ERROR_SIZE] = {};
};

namespace
{

using Transfer = WebRequest::Transfer;
using Clock = std::chrono::steady_clock;

// The lock guards `arriving` and `ending`. `multi` is made before the thread starts and destroyed
// after it has been joined; meanwhile the main thread does nothing with it but wake it, which
// libcurl allows from any thread.
struct State {
    std::mutex lock;
    std::vector<std::shared_ptr<Transfer>> arriving;
    bool ending = false;
    std::thread thread;
    CURLM* multi = nullptr;
    Clock::time_point lastFailure; // for the network thread

    // Main thread only.
    base::Dictionary<std::uint64_t, base::Ref<WebRequest>> running;
    std::uint64_t numbers = 0;
    std::function<WebRequest::Answer(const std::string&, const std::string&)> script;
};

// Never freed, so it stays valid while static objects are destroyed at exit.
State& All()
{
    static State& state = *new State;
    return state;
}

std::size_t TakeData(char* from, std::size_t size, std::size_t count, void* to)
{
    auto& transfer = *static_cast<Transfer*>(to);
    // libcurl unpacks the answer before it comes here, so the limit holds for the unpacked size.
    // Returning less than was offered makes libcurl end the transfer with an error, and End then
    // keeps the text that was set here.
    if (transfer.data.size() + size * count > transfer.options.mostBytes) {
        transfer.error = "the answer is too large";
        return 0;
    }
    transfer.data.append(from, size * count);
    return size * count;
}

std::size_t TakeHeader(char* from, std::size_t size, std::size_t count, void* to)
{
    const std::string_view line(from, size * count);
    auto& transfer = *static_cast<Transfer*>(to);
    if (line.starts_with("HTTP/")) { // a redirect starts a new answer
        transfer.headers.clear();
        transfer.hasWholeHead = false;
    }
    transfer.headers += line;
    transfer.hasWholeHead |= line == "\r\n" || line == "\n";
    return size * count;
}

int TakeProgress(void* to, curl_off_t expected, curl_off_t have, curl_off_t, curl_off_t)
{
    auto& transfer = *static_cast<Transfer*>(to);
    transfer.received = have;
    transfer.expected = expected;
    return 0;
}

// libcurl gets pointers into the transfer, which therefore must neither move nor die before End.
// As for the ages below: 30 seconds after a failure, connections that have rested for more than 30
// seconds aren't used again, and addresses looked up longer ago are looked up anew. Right after a
// failure the limits are 1 and 0 seconds.
void Begin(CURLM* multi, Transfer& transfer)
{
    CURL* curl = transfer.curl = curl_easy_init();
    const auto set = [curl](CURLoption option, auto value) { curl_easy_setopt(curl, option, value); };
    set(CURLOPT_URL, transfer.url.c_str());
    set(CURLOPT_PROTOCOLS_STR, "http,https");
    set(CURLOPT_REDIR_PROTOCOLS_STR, transfer.url.starts_with("https:") ? "https" : "http,https");
    set(CURLOPT_FOLLOWLOCATION, transfer.body || !transfer.options.headers.empty() ? 0L : 1L);
    set(CURLOPT_MAXREDIRS, 5L);
    set(CURLOPT_ACCEPT_ENCODING, "gzip, deflate");
    // With HTTP/2 all requests share a connection, which can't be given up while one of them still waits for it.
    set(CURLOPT_HTTP_VERSION, static_cast<long>(CURL_HTTP_VERSION_1_1));
    // When the computer changes its network, all connections die silently. So after a failure none is used that has
    // rested since before it, and no address that was looked up before it.
    const long ago = std::chrono::duration_cast<std::chrono::seconds>(Clock::now() - All().lastFailure).count();
    set(CURLOPT_MAXAGE_CONN, std::clamp(ago, 1L, 118L)); // 118 and 60 are libcurl's own
    set(CURLOPT_DNS_CACHE_TIMEOUT, std::min(ago, 60L));
    if (IsOwnMachine(transfer.url))
        set(CURLOPT_PROXY, "");
    set(CURLOPT_NOSIGNAL, 1L);
    set(CURLOPT_QUICK_EXIT, 1L); // the game closes without waiting for a name server
    set(CURLOPT_CONNECTTIMEOUT_MS, static_cast<long>(transfer.options.connectSeconds * 1000));
    set(CURLOPT_LOW_SPEED_LIMIT, static_cast<long>(transfer.options.leastBytesPerSecond));
    set(CURLOPT_LOW_SPEED_TIME, std::max(1L, static_cast<long>(transfer.options.silentSeconds)));
    set(CURLOPT_ERRORBUFFER, transfer.reason);
    set(CURLOPT_WRITEFUNCTION, &TakeData);
    set(CURLOPT_WRITEDATA, &transfer);
    set(CURLOPT_HEADERFUNCTION, &TakeHeader);
    set(CURLOPT_HEADERDATA, &transfer);
    set(CURLOPT_XFERINFOFUNCTION, &TakeProgress);
    set(CURLOPT_XFERINFODATA, &transfer);
    set(CURLOPT_NOPROGRESS, 0L);
    set(CURLOPT_PRIVATE, &transfer);
    if (transfer.options.onlyHeaders)
        set(CURLOPT_NOBODY, 1L);
    // libcurl doesn't copy these fields; it reads them from the transfer while it sends. The size
    // is given because a body may contain zero bytes.
    if (transfer.body) {
        set(CURLOPT_POST, 1L);
        set(CURLOPT_POSTFIELDS, transfer.body->c_str());
        set(CURLOPT_POSTFIELDSIZE_LARGE, static_cast<curl_off_t>(transfer.body->size()));
        // An empty value removes the header that libcurl would add to larger bodies, and with it
        // the wait for the server's consent.
        transfer.sent = curl_slist_append(transfer.sent, "Expect:");
    }
    for (const auto& [name, value] : transfer.options.headers)
        transfer.sent = curl_slist_append(transfer.sent, base::Concat(name, ": ", value).c_str());
    set(CURLOPT_HTTPHEADER, transfer.sent);
    curl_multi_add_handle(multi, curl);
}

// Connection problems, as opposed to a wrong address or answer.
bool IsOutage(CURLcode result)
{
    switch (result) {
    case CURLE_COULDNT_RESOLVE_PROXY:
    case CURLE_COULDNT_RESOLVE_HOST:
    case CURLE_COULDNT_CONNECT:
    case CURLE_OPERATION_TIMEDOUT:
    case CURLE_PARTIAL_FILE:
    case CURLE_GOT_NOTHING:
    case CURLE_SEND_ERROR:
    case CURLE_RECV_ERROR:
    case CURLE_SSL_CONNECT_ERROR:
        return true;
    // Here a second try would most likely end the same way, as with a malformed address or an
    // answer above the limit.
    default:
        return false;
    }
}

bool IsBusy(long code) // the server, or a proxy before it
{
    constexpr long tooManyRequests = 429;
    // So 503 and 429 are worth another try, 404 isn't.
    return code >= 500 || code == tooManyRequests;
}

// Writes the outcome into the transfer and frees what Begin has made. Each transfer that has begun
// must come here once, before its last reference goes.
void End(CURLM* multi, Transfer& transfer, CURLcode result)
{
    long code = 0;
    curl_easy_getinfo(transfer.curl, CURLINFO_RESPONSE_CODE, &code);
    if (result == CURLE_OK && !transfer.hasWholeHead) // which libcurl takes for an empty answer
        result = CURLE_PARTIAL_FILE;
    // Must come before the code is set to 0 below: an answer of 503 that breaks off still counts
    // as busy.
    transfer.mayWorkLater = IsOutage(result) || IsBusy(code);
    transfer.distrusted = result == CURLE_PEER_FAILED_VERIFICATION;
    if (result != CURLE_OK) {
        // An abort passes here too. Who gives up on a silent connection and asks again thus gets a
        // fresh one, not another that has rested as long.
        All().lastFailure = Clock::now();
        // A text from TakeData says more than libcurl's general one for a failed write.
        if (transfer.error.empty())
            transfer.error = transfer.reason[0] ? transfer.reason : curl_easy_strerror(result);
        // Half an answer must not be taken for a whole one.
        transfer.data.clear();
        code = 0;
    }
    transfer.code = static_cast<int>(code);
    // The handle leaves the multi handle before it is destroyed, and the list of headers goes last
    // because the handle refers to it.
    curl_multi_remove_handle(multi, transfer.curl);
    curl_easy_cleanup(transfer.curl);
    curl_slist_free_all(transfer.sent);
    transfer.curl = nullptr;
    transfer.sent = nullptr;
}

// The network thread, which runs all requests.
void Carry(void (*finished)(std::uint64_t))
{
    State& state = All();
    // Keeps the transfers alive while libcurl holds pointers into them.
    std::vector<std::shared_ptr<Transfer>> carried;
    for (;;) {
        {
            const std::lock_guard lock(state.lock);
            if (state.ending)
                break;
            // Before others begin: who gives up waiting asks again at once, and needs another connection.
            std::erase_if(carried, [&state](const auto& transfer) {
                const bool aborted = transfer->aborted;
                // Nothing is posted for it: Abort has already marked the request as done and
                // dropped its callback.
                if (aborted)
                    End(state.multi, *transfer, CURLE_ABORTED_BY_CALLBACK);
                return aborted;
            });
            for (auto& transfer : state.arriving) {
                Begin(state.multi, *transfer);
                carried.push_back(std::move(transfer));
            }
            state.arriving.clear();
        }
        int running = 0;
        // Does what is possible without waiting. The lock is free by now, so Start isn't held up
        // by the network.
        curl_multi_perform(state.multi, &running);
        int left = 0;
        while (const CURLMsg* message = curl_multi_info_read(state.multi, &left)) {
            if (message->msg != CURLMSG_DONE)
                continue;
            Transfer* transfer = nullptr;
            curl_easy_getinfo(message->easy_handle, CURLINFO_PRIVATE, &transfer);
            End(state.multi, *transfer, message->data.result);
            // The main thread may abort the request before this arrives. A number that is no
            // longer found does no harm, where a pointer might.
            Worker::Post([finished, number = transfer->number] { finished(number); });
            // Last, since this may free the transfer that the lines above still use.
            std::erase_if(carried, [transfer](const auto& other) { return other.get() == transfer; });
        }
        // Sleeps until there is traffic, Start or Stop wakes it, or a second has passed.
        curl_multi_poll(state.multi, nullptr, 0, 1000, nullptr);
    }
    // Those still in `arriving` have no handle yet, so Stop can simply drop them.
    for (const auto& transfer : carried)
        End(state.multi, *transfer, CURLE_ABORTED_BY_CALLBACK);
}

}

base::Ref<WebRequest> WebRequest::Get(std::string url, WebOptions options)
{
    return Start(std::move(url), {}, std::move(options));
}

base::Ref<WebRequest> WebRequest::PostForm(std::string url, const Fields& fields, WebOptions options)
{
    return Start(std::move(url), Encode(fields), std::move(options));
}

std::string WebRequest::Encode(const Fields& fields)
{
    static constexpr char digits[] = "0123456789ABCDEF";
    std::string text;
    const auto add = [&](std::string_view part) {
        for (const char c : part) {
            if (std::isalnum(static_cast<unsigned char>(c)) || c == '-' || c == '_' || c == '.' || c == '~') {
                text += c;
                continue;
            }
            text += '%';
            // A space (0x20) becomes "%20" and the two bytes of "é" in UTF-8 become "%C3%A9".
            // Without the cast a negative char would give a negative index.
            text += digits[static_cast<std::uint8_t>(c) >> 4];
            text += digits[c & 15];
        }
    };
    for (const auto& [name, value] : fields) {
        // Works as a test for the first field even if that has neither name nor value, because its
        // "=" is already there.
        if (!text.empty())
            text += '&';
        add(name);
        text += '=';
        add(value);
    }
    return text;
}

base::Ref<WebRequest> WebRequest::Start(std::string url, std::optional<std::string> body, WebOptions options)
{
    State& state = All();
    base::Ref<WebRequest> request = base::New<WebRequest>();
    request->transfer = std::make_shared<Transfer>();
    Transfer& transfer = *request->transfer;
    transfer.number = ++state.numbers;
    transfer.url = std::move(url);
    transfer.body = std::move(body);
    transfer.options = std::move(options);
    // From here on the caller may let go of the request.
    state.running.Add(transfer.number, request);
    // Fills the transfer as End would. The result is posted rather than delivered here, so the
    // caller has time to set OnDone.
    if (state.script) {
        Answer answer = state.script(transfer.url, transfer.body.value_or(""));
        transfer.code = answer.error.empty() ? answer.code : 0;
        transfer.distrusted = answer.distrusted;
        // An error that isn't about the certificate counts as an outage.
        transfer.mayWorkLater = !answer.distrusted && (transfer.code == 0 || IsBusy(transfer.code));
        transfer.data = std::move(answer.data);
        transfer.error = std::move(answer.error);
        transfer.headers = std::move(answer.headers);
        Worker::Post([number = transfer.number] { Finished(number); });
        return request;
    }
    const std::lock_guard lock(state.lock);
    state.arriving.push_back(request->transfer);
    // Also true after Stop, so a later request starts everything again.
    if (!state.thread.joinable()) {
        curl_global_init(CURL_GLOBAL_DEFAULT);
        state.multi = curl_multi_init();
        state.thread = std::thread(&Carry, &WebRequest::Finished);
    }
    // libcurl remembers a wakeup that comes just before the thread goes to sleep, so the request
    // can't be overlooked.
    curl_multi_wakeup(state.multi);
    return request;
}

void WebRequest::Finished(std::uint64_t number)
{
    State& state = All();
    const auto* kept = state.running.Find(number);
    if (!kept)
        return;
    // Its own reference: the one in `running` may be the last, and `kept` points into what Remove
    // changes.
    const base::Ref<WebRequest> request = *kept;
    state.running.Remove(number);
    Transfer& transfer = *request->transfer;
    request->done = true;
    request->code = transfer.code;
    request->mayWorkLater = transfer.mayWorkLater;
    request->distrusted = transfer.distrusted;
    request->error = std::move(transfer.error);
    request->data = std::move(transfer.data);
    request->headers = std::move(transfer.headers);
    // Comes last, so that the callback finds the request complete and may start others.
    request->OnDone.CallOnce(*request);
}

std::string WebRequest::Header(std::string_view name) const
{
    // After redirects these are the headers of the final answer. The first match counts; lines
    // without a colon, such as "HTTP/1.1 200 OK", are passed over.
    for (const std::string_view line : base::Split(headers, "\r\n")) {
        const std::size_t colon = line.find(':');
        if (colon != line.npos && base::EqualsIgnoringCase(line.substr(0, colon), name))
            return std::string(base::Trim(line.substr(colon + 1)));
    }
    return {};
}

float WebRequest::Progress() const
{
    // Also after a failure or an abort.
    if (done)
        return 1;
    const std::int64_t expected = Expected();
    return expected > 0 ? static_cast<float>(Received()) / static_cast<float>(expected) : 0;
}

std::int64_t WebRequest::Received() const
{
    return transfer->received;
}

std::int64_t WebRequest::Expected() const
{
    return transfer->expected;
}

void WebRequest::Abort()
{
    if (done)
        return;
    transfer->aborted = true;
    done = true;
    error = "aborted";
    OnDone = nullptr;
    // Last, as this may release the reference that kept the request alive.
    All().running.Remove(transfer->number);
}

void WebRequest::SetScript(std::function<Answer(const std::string&, const std::string&)> script)
{
    All().script = std::move(script);
}

void WebRequest::Stop()
{
    State& state = All();
    if (state.thread.joinable()) {
        {
            const std::lock_guard lock(state.lock);
            state.ending = true;
        }
        curl_multi_wakeup(state.multi);
        // The thread uses the multi handle up to its end, so it has to be gone before the cleanup.
        state.thread.join();
        curl_multi_cleanup(state.multi);
        state.multi = nullptr;
        state.ending = false;
        state.arriving.clear();
    }
    // Ends that were posted but haven't arrived will find nothing, so their OnDone isn't called.
    state.running.Clear();
}

}
