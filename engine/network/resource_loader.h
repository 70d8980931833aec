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

// Downloads files of the game's content, one after another, and keeps a copy of each with its version. A copy of the
// wanted version is as good as a download.
class ResourceLoader : public base::Object, public base::Singleton<ResourceLoader>
{
public:
    using BytesCallback = base::Callback<void(const std::string* bytes, bool fromCache)>; // none when it failed

    static std::string GetRequestID(std::string_view url, std::int32_t version);
    void LoadBytesFromURL(std::string url, std::int32_t version, BytesCallback callback, bool forceDownload = false);

    static void SetCacheFolder(std::string folder); // nothing is kept without one

private:
    struct Request {
        std::string url;
        std::int32_t version;
        BytesCallback callback;
        bool force;
    };
    void Next();
    void Returned(platform::WebRequest& answer);
    static std::string FileFor(const Request& request);

    static std::string cacheFolder;
    std::deque<Request> queue;
    std::optional<Request> active;
    base::Ref<platform::WebRequest> download;
};

}
