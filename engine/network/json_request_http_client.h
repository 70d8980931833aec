#pragma once

#include "engine/network/json_request_base.h"

namespace engine
{

// The HTTP request of a server call. The address is made anew for each attempt. With "POST" only "call" stands in it,
// and a form holds all parameters.
class JSONRequestHttpClient : public JSONRequestBase
{
protected:
    Ref<platform::WebRequest> Send() override;
    std::optional<float> RepeatsIn(std::string_view answer) override;

private:
    int badRequests = 0;
};

}
