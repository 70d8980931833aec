#pragma once

#include "base/singleton.h"
#include "engine/names.h"

namespace platform
{
class WebRequest;
}

namespace engine
{

// Message boxes about server calls. The user interface installs its own; this one shows nothing.
class RequestBoxes : public base::Object, public base::Singleton<RequestBoxes>
{
public:
    struct Message {
        std::string Text;
        std::string OKText; // without text there is no such button
        std::string CloseText;
        Callback<void(bool ok)> Pressed;
        Callback<void()> Closed;
        bool StaysOpen = false; // also when a button is pressed
        std::optional<std::int32_t> Width;
        std::optional<std::int32_t> Height;
    };
    // A box that is shown while a call waits for its answer.
    struct Waiting {
        Callback<void(std::string_view text)> ShowAgain; // at once
        Callback<void()> Hide;
    };

    virtual Waiting ShowWaiting(std::string_view, float) { return {}; } // text, seconds until it can be seen
    virtual void ShowMessage(const Message&) { }
    virtual void CloseMessage() { } // the open one
    virtual void ShowError(std::string_view, float) { } // text, seconds
    virtual void ShowDownload(std::string_view, platform::WebRequest&) { } // address; seen if it takes long
    // While a call is sent again. The box has a button that gives it up.
    virtual Waiting ShowRetry(std::string_view, Callback<void()>) { return {}; }
};

}
