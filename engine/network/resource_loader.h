#pragma once

#include "base/callback.h"
#include "base/singleton.h"

#include <deque>

namespace platform
{
class WebRequest;
}

namespace engine
{

// Downloads files of the game's content, one after another, and keeps the last version of each among the local files. A
// copy of the wanted version is as good as a download.
class ResourceLoader : public base::Object, public base::Singleton<ResourceLoader>
{
public:
    using BytesCallback = base::Callback<void(const std::string* bytes, bool fromCache)>; // none when it failed

    static std::string GetRequestID(std::string_view url, std::int32_t version);
    void LoadBytesFromURL(std::string url, std::int32_t version, BytesCallback callback, bool forceDownload = false);

private:
    struct Request {
        std::string url;
        std::int32_t version;
        BytesCallback callback;
        bool force;
    };
    void Next();
    void Returned(platform::WebRequest& answer);
    static void Return(const Request& request, const std::string* bytes, bool fromCache);

    std::deque<Request> queue;
    std::optional<Request> active;
    base::Ref<platform::WebRequest> download;
};

}
