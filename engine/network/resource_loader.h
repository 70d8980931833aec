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

// Downloads files of the game's content, several at once. The last version of each is kept among the local files, and a
// copy of the wanted version is as good as a download. Workers read and write the copies.
//
// While the server is away one address is asked for again and again. Once it answers, OnServerBack is told: whoever got
// nothing meanwhile may ask anew.
class ResourceLoader : public base::Object, public base::Singleton<ResourceLoader>
{
public:
    // No bytes when it failed. The receiver may take them.
    using BytesCallback = base::Callback<void(std::string* bytes, bool fromCache)>;

    static std::string GetRequestID(std::string_view url, std::int32_t version);
    void LoadBytesFromURL(std::string url, std::int32_t version, BytesCallback callback, bool forceDownload = false);

    // Called by the receiver of a download once it has loaded: a damaged file is never kept.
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
    std::string missing; // the address that is asked for again; none while the server answers
    float pause = 0; // in seconds
    SimpleTimer timer;
    base::Ref<platform::WebRequest> probe;
};

}
