#include "engine/network/resource_loader.h"

#include "base/codec.h"
#include "base/log.h"
#include "base/text.h"
#include "platform/files/files.h"
#include "platform/web/web_request.h"

namespace engine
{

using base::Concat;

std::string ResourceLoader::cacheFolder;

std::string ResourceLoader::GetRequestID(std::string_view url, std::int32_t version)
{
    return Concat(url, "_v", version);
}

void ResourceLoader::SetCacheFolder(std::string folder)
{
    cacheFolder = std::move(folder);
}

// Addresses come from the server, so no part of one becomes part of a path.
std::string ResourceLoader::FileFor(const Request& request)
{
    return Concat(cacheFolder, "/", base::Sha256(base::AsBytes(GetRequestID(request.url, request.version))));
}

void ResourceLoader::LoadBytesFromURL(std::string url, std::int32_t version, BytesCallback callback, bool forceDownload)
{
    queue.push_back({std::move(url), version, std::move(callback), forceDownload});
    Next();
}

void ResourceLoader::Next()
{
    while (!active && !queue.empty()) {
        active = std::move(queue.front());
        queue.pop_front();
        if (!active->force && !cacheFolder.empty())
            if (const auto kept = platform::ReadFile(FileFor(*active))) {
                const Request served = *std::exchange(active, std::nullopt);
                served.callback(&*kept, true);
                continue;
            }
        download = platform::WebRequest::Get(Concat(active->url, "?v=", active->version));
        download->OnDone = base::Bind<&ResourceLoader::Returned>(this);
    }
}

void ResourceLoader::Returned(platform::WebRequest& answer)
{
    const Request served = *std::exchange(active, std::nullopt);
    if (answer.Succeeded()) {
        if (!cacheFolder.empty() && !platform::WriteFile(FileFor(served), answer.Data()))
            base::Log::Warning(Concat("no copy could be kept of ", served.url));
        served.callback(&answer.Data(), false);
    } else {
        base::Log::Warning(Concat("not downloaded: ", served.url, ": ", answer.Error(), " ", answer.Code()));
        served.callback(nullptr, false);
    }
    Next();
}

}
