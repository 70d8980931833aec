/*
 * Turns a path or web address into a texture without blocking the caller. Start creates a Loading
 * and puts it into the set of running ones. Web data arrives in Received, while local files go
 * straight to Decode, whose worker reads, decodes and multiplies the pixels. Decoded then makes
 * the texture, and Finish ends every request, with null after a failure.
 */
#include "platform/graphics/texture_request.h"

#include "base/dictionary.h"
#include "base/log.h"
#include "base/singleton.h"
#include "base/text.h"
#include "platform/app/worker.h"
#include "platform/files/files.h"
#include "platform/graphics/texture_2d.h"
#include "platform/web/web_request.h"

namespace platform
{

namespace
{

// A running request.
class Loading : public base::Object
{
public:
    Loading(std::string location, TextureRequest::Done done) : location(std::move(location)), done(std::move(done)) { }

    void Start();

private:
    using Result = std::optional<Picture>;

    void Received(WebRequest& answer);
    void Decode(std::function<std::optional<std::string>()> read);
    void Decoded(Result picture);
    void Finish(Texture2D* texture);

    std::string location;
    TextureRequest::Done done;
    base::Ref<WebRequest> request;
};

// Keeps running requests alive.
class Loadings : public base::Object, public base::Singleton<Loadings>
{
public:
    base::Set<base::Ref<Loading>> running;
};

void Loading::Start()
{
    if (location.starts_with("http://") || location.starts_with("https://")) {
        // The limit is 64 × 2^20 = 67108864 bytes.
        request = WebRequest::Get(location, {.mostBytes = 64 << 20});
        request->OnDone = base::Bind<&Loading::Received>(this);
        return;
    }
    const std::string path = location.starts_with("file://") ? location.substr(7) : location;
    // The path is copied into the function, because it runs on a worker.
    Decode([path] { return ReadFile(path); });
}

void Loading::Received(WebRequest& answer)
{
    // The function holds its own copy of the data, so the worker doesn't touch the request.
    if (answer.Succeeded())
        return Decode([data = answer.Data()] { return std::optional(data); });
    // The query part may contain private data.
    base::Log::Warning(base::Concat("no picture from ", location.substr(0, location.find('?')), ": ",
        answer.Error().empty() ? base::Concat("code ", answer.Code()) : answer.Error()));
    Finish(nullptr);
}

void Loading::Decode(std::function<std::optional<std::string>()> read)
{
    const std::function<Result()> work = [read = std::move(read)]() -> Result {
        const std::optional<std::string> data = read();
        Result picture = data ? Picture::FromPngOrJpeg(base::AsBytes(*data)) : std::nullopt;
        if (picture)
            picture->MultiplyByAlpha(); // here, to save time on the main thread
        return picture;
    };
    Worker::Run<Result>(work, base::Bind<&Loading::Decoded>(this));
}

void Loading::Decoded(Result picture)
{
    // The temporary Ref lasts only for this call, so the receiver has to take its own during the
    // callback. The constructor uploads the pixels and then drops them from memory.
    if (picture)
        return Finish(base::New<Texture2D>(std::move(*picture)));
    // Reached both when the file couldn't be read and when its data is no picture.
    base::Log::Warning(base::Concat("no picture in ", location.substr(0, location.find('?'))));
    Finish(nullptr);
}

void Loading::Finish(Texture2D* texture)
{
    Loadings::Instance().running.Remove(this);
    done.CallOnce(texture);
}

}

void TextureRequest::Start(std::string location, Done done)
{
    const auto loading = base::New<Loading>(std::move(location), std::move(done));
    // The local Ref ends with this function, long before the worker or the web answers; the set
    // holds the request from here on.
    Loadings::Instance().running.Add(loading);
    loading->Start();
}

}
