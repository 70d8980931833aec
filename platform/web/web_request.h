#pragma once

#include "base/callback.h"

namespace platform
{

struct WebOptions {
    std::vector<std::pair<std::string, std::string>> headers;
    float connectSeconds = 15;
    float silentSeconds = 15; // it fails after so long below the least speed
    std::size_t leastBytesPerSecond = 1;
    std::size_t mostBytes = 256 << 20;
    bool onlyHeaders = false; // of the answer
};

// A request to a web server. It runs beside the game's loop, which asks Done each frame or sets OnDone. Only http and
// https; certificates are verified. While it runs it lives. Redirects are followed only without a body and headers of
// our own, because these may hold the player's key.
class WebRequest : public base::Object
{
public:
    using Fields = std::vector<std::pair<std::string, std::string>>;

    static base::Ref<WebRequest> Get(std::string url, WebOptions options = {});
    // The fields as a form in the body.
    static base::Ref<WebRequest> PostForm(std::string url, const Fields& fields, WebOptions options = {});

    // "a=1&b=2", escaped.
    static std::string Encode(const Fields& fields);

    bool IsDone() const { return done; }
    bool Succeeded() const { return done && error.empty() && code >= 200 && code < 300; }
    int Code() const { return code; } // 0 when no answer came
    const std::string& Error() const { return error; } // why none came; it never holds the address's query
    bool MayWorkLater() const { return mayWorkLater; } // the server is away, or says that it can't answer now
    const std::string& Data() const { return data; }
    std::string TakeData() { return std::exchange(data, {}); }
    std::string Header(std::string_view name) const; // of the answer
    float Progress() const; // 0 … 1
    void Abort(); // it is done with an error, and OnDone isn't called

    base::Callback<void(WebRequest&)> OnDone;

    // For tests: nothing leaves the machine, these answers come instead, one frame later.
    struct Answer {
        int code = 200;
        std::string data;
        std::string error;
        std::string headers;
    };
    static void SetScript(std::function<Answer(const std::string& url, const std::string& body)> script);

    // For Application: ends what runs.
    static void Stop();

    struct Transfer; // what the thread works on

private:
    friend base::Ref<WebRequest> base::New<WebRequest>();
    WebRequest() = default;

    static base::Ref<WebRequest> Start(std::string url, std::optional<std::string> body, WebOptions options);
    static void Finished(std::uint64_t number);

    std::shared_ptr<Transfer> transfer;
    bool done = false;
    bool mayWorkLater = false;
    int code = 0;
    std::string error;
    std::string data;
    std::string headers;
};

}
