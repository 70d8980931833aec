#include "engine/network/resource_loader.h"

#include "base/codec.h"
#include "base/log.h"
#include "base/text.h"
#include "engine/core/enter_frame_manager.h"
#include "engine/core/util/local_files.h"
#include "engine/foundation/engine_settings.h"
#include "platform/web/web_request.h"

namespace engine
{

using base::Concat;

namespace
{

// Of the copies of all versions. Addresses come from the server, so no part of one becomes part of a path; where the
// assets lie may change.
std::string NameOfCopies(std::string_view url)
{
    const std::string& root = EngineSettings::Instance().AssetRoot;
    return Concat(base::Sha256(base::AsBytes(url.substr(url.starts_with(root) ? root.size() : 0))), "_v");
}

void Keep(std::string_view url, std::int32_t version, const std::string& bytes)
{
    const LocalFiles& files = LocalFiles::Instance();
    if (files.CacheDir().empty())
        return;
    const std::string name = NameOfCopies(url);
    files.DeleteFilesOfType(name + "*");
    if (!files.SaveFileBytesToCache(Concat(name, version), bytes))
        base::Log::Warning(Concat("no copy could be kept of ", url));
}

}

std::string ResourceLoader::GetRequestID(std::string_view url, std::int32_t version)
{
    return Concat(url, "_v", version);
}

void ResourceLoader::LoadBytesFromURL(std::string url, std::int32_t version, BytesCallback callback, bool forceDownload)
{
    queue.push_back({std::move(url), version, std::move(callback), forceDownload});
    Next();
}

void ResourceLoader::Next()
{
    while (!active && !queue.empty()) {
        const Request next = std::move(queue.front());
        queue.pop_front();
        if (!next.force)
            if (const auto kept
                = LocalFiles::Instance().GetFileBytesFromCache(Concat(NameOfCopies(next.url), next.version))) {
                Return(next, &*kept, true);
                continue;
            }
        download = platform::WebRequest::Get(Concat(next.url, "?v=", next.version));
        download->OnDone = base::Bind<&ResourceLoader::Returned>(this);
        active = next;
    }
}

void ResourceLoader::Returned(platform::WebRequest& answer)
{
    const Request served = *std::exchange(active, std::nullopt);
    if (answer.Succeeded()) {
        Keep(served.url, served.version, answer.Data());
        Return(served, &answer.Data(), false);
    } else {
        const std::string reason = answer.Error().empty() ? Concat("answer ", answer.Code()) : answer.Error();
        base::Log::Warning(Concat("not downloaded: ", served.url, ": ", reason));
        Return(served, nullptr, false);
    }
    Next();
}

// A failing callback doesn't hold up those that wait.
void ResourceLoader::Return(const Request& request, const std::string* bytes, bool fromCache)
{
    EnterFrameManager::Instance().Guarded([&] { request.callback(bytes, fromCache); });
}

}
