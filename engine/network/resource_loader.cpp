/*
 * Fetches files by address and version, from the local copy if there is one, else from the
 * network. Requests move from queue to running, and each one that finishes frees its place before
 * its callback runs. When the server itself seems to be missing, a timer and a probe ask for one
 * address until an answer comes. Failed requests aren't kept for that moment: whoever wants them
 * must ask again after OnServerBack.
 */
#include "engine/network/resource_loader.h"

#include "base/codec.h"
#include "base/log.h"
#include "base/text.h"
#include "engine/core/util/local_files.h"
#include "engine/foundation/engine_settings.h"
#include "engine/network/request_boxes.h"
#include "platform/web/web_request.h"

namespace engine
{

using base::Concat;

namespace
{

constexpr std::size_t mostDownloads = 6; // at once
constexpr float firstPause = 2, longestPause = 20;

platform::WebOptions DownloadOptions()
{
    // The shift gives 67108864 bytes, or 64 MiB.
    return {.silentSeconds = 30, .leastBytesPerSecond = 1000, .mostBytes = 64 << 20};
}

// The name that the stored copies of all versions share. Addresses come from the server, so no part of one becomes part
// of a path; where the assets lie may change.
std::string NameOfCopies(std::string_view url)
{
    const std::string& root = EngineSettings::Instance().AssetRoot;
    // An address outside the root is hashed whole. Behind "_v" comes a version for one copy, or
    // "*" for the copies of all versions.
    return Concat(base::Sha256(base::AsBytes(url.substr(url.starts_with(root) ? root.size() : 0))), "_v");
}

// A network that wants a login first answers everything with its own page.
bool IsWebPage(const platform::WebRequest& answer)
{
    return answer.Succeeded() && answer.Header("content-type").starts_with("text/html");
}

// Tells a server that can't be reached from a single file that can't be had. Just the first starts
// the retries, and a login page belongs to it although the request succeeded.
bool ServerMissed(const platform::WebRequest& answer)
{
    return answer.MayWorkLater() || IsWebPage(answer);
}

std::string ReasonOf(const platform::WebRequest& answer)
{
    if (IsWebPage(answer))
        return "a web page came instead";
    return answer.Error().empty() ? Concat("answer ", answer.Code()) : answer.Error();
}

}

std::string ResourceLoader::GetRequestID(std::string_view url, std::int32_t version)
{
    return Concat(url, "_v", version);
}

void ResourceLoader::LoadBytesFromURL(std::string url, std::int32_t version, BytesCallback callback, bool forceDownload)
{
    if (forceDownload)
        return Download({std::move(url), version, std::move(callback), nullptr});
    const std::string copy = Concat(NameOfCopies(url), version);
    LocalFiles::Instance().ReadInBackground(copy,
        base::Bind(this,
            [this, url = std::move(url), version, callback = std::move(callback)](std::optional<std::string> kept) {
                if (kept)
                    Return(callback, &*kept, true);
                else
                    Download({url, version, callback, nullptr});
            }));
}

void ResourceLoader::KeepCopy(std::string_view url, std::int32_t version, std::string bytes)
{
    const std::string name = NameOfCopies(url);
    // For version 7 the name ends in "_v7" and the pattern in "_v*", so the pattern also covers
    // the older copies.
    LocalFiles::Instance().KeepInBackground(Concat(name, version), std::move(bytes), name + "*");
}

void ResourceLoader::Download(Request request)
{
    queue.push_back(std::move(request));
    Next();
}

void ResourceLoader::Next()
{
    while (running.size() < mostDownloads && !queue.empty()) {
        // The reference holds for this pass only: the next emplace_back may move the elements of
        // the vector.
        Request& next = running.emplace_back(std::move(queue.front()));
        queue.pop_front();
        next.download = platform::WebRequest::Get(Concat(next.url, "?v=", next.version), DownloadOptions());
        next.download->OnDone = base::Bind<&ResourceLoader::Returned>(this);
    }
    // The box stays with its download until that is done or gone, and then passes to the one
    // started last.
    if (running.empty() || (inBox && !inBox->IsDone()))
        return; // one box for all that run at a time
    inBox = running.back().download;
    RequestBoxes::Instance().ShowDownload(running.back().url, *inBox);
}

void ResourceLoader::Returned(platform::WebRequest& answer)
{
    const auto at = std::ranges::find(running, &answer, [](const Request& one) { return one.download.Get(); });
    if (at == running.end())
        return;
    // Taken out before erase and Next change the vector. It also holds the reference to the
    // download, so the answer can still be read below.
    const Request served = std::move(*at);
    running.erase(at);
    Next();
    if (answer.Succeeded() && !IsWebPage(answer)) {
        std::string bytes = answer.TakeData();
        return Return(served.callback, &bytes, false);
    }
    // Comes before the callback, which can then already see from ServerIsAway that asking again at
    // once is of no use.
    if (ServerMissed(answer))
        ServerFailed(Concat(served.url, "?v=", served.version), ReasonOf(answer));
    else
        base::Log::Warning(Concat("not downloaded: ", served.url, ": ", ReasonOf(answer)));
    Return(served.callback, nullptr, false);
}

void ResourceLoader::Return(const BytesCallback& callback, std::string* bytes, bool fromCache)
{
    EnterFrameManager::Instance().Guarded([&] { callback(bytes, fromCache); });
}

// --- While the server is away

void ResourceLoader::ServerFailed(std::string address, std::string_view reason)
{
    // Six downloads may fail together. The first starts the retries, and the others must not start
    // the pause anew.
    if (ServerIsAway())
        return;
    base::Log::Warning(Concat("downloads wait until the server answers again: ", reason));
    missing = std::move(address);
    pause = firstPause;
    timer.Start(pause, base::Bind<&ResourceLoader::AskAgain>(this), Repeat::Once, FrameTime::Real);
}

void ResourceLoader::AskAgain()
{
    platform::WebOptions options = DownloadOptions();
    // The headers are enough for ServerMissed, so a large file isn't loaded just to learn whether
    // the server is there.
    options.onlyHeaders = true;
    probe = platform::WebRequest::Get(missing, options);
    probe->OnDone = base::Bind<&ResourceLoader::Answered>(this);
}

void ResourceLoader::Answered(platform::WebRequest& answer)
{
    probe = nullptr;
    // An error that ServerMissed doesn't count, such as one about this file alone, also ends the
    // wait, because the server did answer.
    if (ServerMissed(answer)) {
        // The pauses are 2, 4, 8, 16 and from then on 20 seconds.
        pause = std::min(pause * 2, longestPause);
        timer.Start(pause, base::Bind<&ResourceLoader::AskAgain>(this), Repeat::Once, FrameTime::Real);
        return;
    }
    base::Log::Info("the server of downloads answers again");
    // Cleared before the event: its receivers may request downloads, and a new failure must be
    // able to start the retries again.
    missing.clear();
    OnServerBack();
}

}
