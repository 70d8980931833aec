/*
 * Sends the transfer for each attempt and decides which answers call for a repeat. The base class
 * calls Send from Start and RepeatsIn once a transfer has finished with data.
 */
#include "engine/network/json_request_http_client.h"

#include "base/log.h"
#include "base/text.h"
#include "engine/network/secrets.h"
#include "platform/web/web_request.h"

namespace engine
{

using platform::WebRequest;

Ref<WebRequest> JSONRequestHttpClient::Send()
{
    // Adds only missing defaults, so values set since the last attempt stay; the timestamp is
    // renewed.
    AddDefaults(Defaults::Add);
    const std::string* call = Variables.Find("call");
    // Without a "call" parameter even "POST" is sent as a GET.
    const bool asForm = call && Method != "GET";
    WebRequest::Fields all;
    for (const auto& [name, value] : Variables)
        all.emplace_back(name, value);
    const std::string address
        = base::Concat(BaseURL(), WebRequest::Encode(asForm ? WebRequest::Fields{{"call", *call}} : all), "&");
    base::Log::Info("JSON Request: " + WithoutSecrets(address));
    // The time-outs of a request are its own.
    const platform::WebOptions options{.connectSeconds = 0, .leastBytesPerSecond = 0};
    return asForm ? WebRequest::PostForm(address, all, options) : WebRequest::Get(address, options);
}

// An overloaded server answers "Bad Request". The request is then repeated, each time after a longer wait.
std::optional<float> JSONRequestHttpClient::RepeatsIn(std::string_view answer)
{
    constexpr int mostRepeats = 10;
    // Looks only at the first 100 characters. Waits grow from 0.5 to 5 seconds; after ten repeats
    // the answer is read as it is.
    if (answer.substr(0, 100).find("Bad Request") == answer.npos || badRequests >= mostRepeats)
        return {};
    ++badRequests;
    base::Log::Info(base::Concat("Retrying ", badRequests, " Due to Bad Request Response"));
    return 0.5f * static_cast<float>(badRequests);
}

}
