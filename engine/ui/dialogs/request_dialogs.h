#pragma once

#include "engine/network/request_boxes.h"

namespace engine
{

// Shows what server calls have to say in the stock dialogs.
class RequestDialogs : public RequestBoxes
{
public:
    Waiting ShowWaiting(std::string_view text, float delay) override;
    Waiting ShowRetry(std::string_view text, Callback<void()> givenUp) override;
    void ShowMessage(const Message& message) override;
    void CloseMessage() override;
    void ShowError(std::string_view text, float seconds) override;
    void ShowDownload(std::string_view url, platform::WebRequest& download) override;
};

}
