#pragma once

#include "base/event.h"
#include "base/singleton.h"
#include "engine/core/simple_timer.h"

#include <deque>

namespace platform
{
class WebRequest;
}

namespace engine
{

// Downloads content files, several at once, and keeps the latest version of each in the local cache. Workers read and
// write the cached files.
//
// While the server is unreachable one address is retried regularly. When it answers again, OnServerBack is raised, and
// failed downloads can be requested again.
class ResourceLoader : public base::Object, public base::Singleton<ResourceLoader>
{
public:
    // Null if the download failed. The receiver may move the bytes.
    using BytesCallback = base::Callback<void(std::string* bytes, bool fromCache)>;

    static std::string GetRequestID(std::string_view url, std::int32_t version);
    void LoadBytesFromURL(std::string url, std::int32_t version, BytesCallback callback, bool forceDownload = false);

    // Call it after a download was loaded successfully, so that damaged files are never cached.
    void KeepCopy(std::string_view url, std::int32_t version, std::string bytes);

    bool ServerIsAway() const { return !missing.empty(); }
    base::Event<void()> OnServerBack;

private:
    struct Request {
        std::string url;
        std::int32_t version;
        BytesCallback callback;
        base::Ref<platform::WebRequest> download;
    };
    static void Return(const BytesCallback& callback, std::string* bytes, bool fromCache);
    void Download(Request request);
    void Next();
    void Returned(platform::WebRequest& answer);
    void ServerFailed(std::string address, std::string_view reason);
    void AskAgain();
    void Answered(platform::WebRequest& answer);

    std::deque<Request> queue;
    std::vector<Request> running;
    base::Weak<platform::WebRequest> inBox; // the download that the player sees
    std::string missing; // the address being retried; empty while the server is reachable
    float pause = 0; // seconds between retries
    SimpleTimer timer;
    base::Ref<platform::WebRequest> probe;
};

}
