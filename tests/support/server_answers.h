#pragma once

#include "base/codec.h"
#include "base/json.h"
#include "base/object.h"
#include "engine/core/enter_frame_manager.h"
#include "engine/network/json_request_base.h"
#include "platform/app/worker.h"
#include "platform/web/web_request.h"

#include <functional>
#include <string>
#include <string_view>
#include <thread>

namespace tests
{

// The data of a save, out of the form that the game sends.
inline base::Json UnpackSave(std::string_view form)
{
    constexpr std::string_view field = "details_compressed=";
    std::string text;
    for (std::size_t i = form.find(field) + field.size(); i < form.size() && form[i] != '&'; ++i)
        if (form[i] == '%') {
            text += base::FromHex(form.substr(i + 1, 2)).value();
            i += 2;
        } else
            text += form[i];
    const std::string packed = base::FromBase64(text).value();
    return base::Json::Parse(base::Inflate(base::AsBytes(packed), 1'000'000).value()).value();
}

// Until no call is under way; `pass` lets the game go on meanwhile.
template <std::invocable Pass>
void AwaitAnswers(Pass pass)
{
    for (int i = 0; i < 5000 && base::Object::Count<engine::JSONRequestBase>() > 0; ++i) {
        platform::Worker::Deliver();
        pass();
        std::this_thread::sleep_for(std::chrono::milliseconds(1)); // another thread reads the answers
    }
}
// The same while only timers and other frame callbacks go on. Long frames end timeouts early, but not for ever: a busy
// machine needs time to answer what is asked for again.
inline void AwaitAnswers(float frame = 0.001f)
{
    constexpr int longFrames = 1000;
    AwaitAnswers([frame, passed = 0]() mutable {
        engine::EnterFrameManager::Instance().EnterFrame(0, ++passed <= longFrames ? frame : 0.001f);
        base::Object::Sweep();
    });
}

// Answers the game's server calls by their names as long as it lives. Declare it below the members that its script
// uses.
class ServerAnswers
{
public:
    using Script = std::function<std::string(std::string_view call)>;
    using ScriptWithParameters = std::function<std::string(std::string_view call, std::string_view url)>;

    explicit ServerAnswers(ScriptWithParameters script)
    {
        platform::WebRequest::SetScript([script = std::move(script)](const std::string& url, const std::string&) {
            const std::size_t from = url.find("call=") + 5;
            return platform::WebRequest::Answer{
                200, script(std::string_view(url).substr(from, url.find('&', from) - from), url)};
        });
    }
    explicit ServerAnswers(Script script)
        : ServerAnswers(ScriptWithParameters(
              [script = std::move(script)](std::string_view call, std::string_view) { return script(call); }))
    {
    }
    ServerAnswers(const ServerAnswers&) = delete;
    ~ServerAnswers()
    {
        platform::WebRequest::SetScript({});
        platform::WebRequest::Stop();
        platform::Worker::Stop();
    }

    template <class Pass>
    void Await(Pass pass) const
    {
        AwaitAnswers(pass);
    }
    void Await() const { AwaitAnswers(); }
};

}
