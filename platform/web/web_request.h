#pragma once

#include "base/callback.h"

namespace platform
{

struct WebOptions {
    std::vector<std::pair<std::string, std::string>> headers;
    float connectSeconds = 15;
    float silentSeconds = 15; // seconds below the least speed before it fails
    std::size_t leastBytesPerSecond = 1;
    std::size_t mostBytes = 256 << 20;
    bool onlyHeaders = false; // of the answer
};

// A request to a web server that runs in the background. Poll Done each frame or set OnDone. Only http and https;
// certificates are verified. A running request keeps itself alive. Requests with a body or own headers never follow
// redirects, since they may contain the player's key; others follow them, but never from https to http.
class WebRequest : public base::Object
{
public:
    using Fields = std::vector<std::pair<std::string, std::string>>;

    static base::Ref<WebRequest> Get(std::string url, WebOptions options = {});
    // Sends the fields as a form.
    static base::Ref<WebRequest> PostForm(std::string url, const Fields& fields, WebOptions options = {});

    // "a=1&b=2", URL-encoded.
    static std::string Encode(const Fields& fields);

    bool IsDone() const { return done; }
    bool Succeeded() const { return done && error.empty() && code >= 200 && code < 300; }
    int Code() const { return code; } // 0 without an answer
    const std::string& Error() const
    {
        return error;
    } // reason for a missing answer; never contains the query part of the address
    bool MayWorkLater() const { return mayWorkLater; } // the server is unreachable or temporarily unavailable
    bool IsDistrusted() const { return distrusted; } // the server's certificate isn't valid, as Error tells
    const std::string& Data() const { return data; }
    std::string TakeData() { return std::exchange(data, {}); }
    std::string Header(std::string_view name) const; // of the answer
    float Progress() const; // 0 … 1
    std::int64_t Received() const; // bytes so far
    std::int64_t Expected() const; // 0 when the server doesn't tell
    void Abort(); // ends it with an error; OnDone isn't called

    base::Callback<void(WebRequest&)> OnDone;

    // For tests: requests get these answers one frame later, without a network.
    struct Answer {
        int code = 200;
        std::string data;
        std::string error;
        std::string headers;
        bool distrusted = false;
    };
    static void SetScript(std::function<Answer(const std::string& url, const std::string& body)> script);

    // For Application: ends all running requests.
    static void Stop();

    struct Transfer; // used by the network thread

private:
    friend base::Ref<WebRequest> base::New<WebRequest>();
    WebRequest() = default;

    static base::Ref<WebRequest> Start(std::string url, std::optional<std::string> body, WebOptions options);
    static void Finished(std::uint64_t number);

    std::shared_ptr<Transfer> transfer;
    bool done = false;
    bool mayWorkLater = false;
    bool distrusted = false;
    int code = 0;
    std::string error;
    std::string data;
    std::string headers;
};

}
