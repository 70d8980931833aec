#include "platform/web/own_machine.h"

#include <curl/curl.h>
#include <memory>
#include <string_view>

namespace platform
{

bool IsOwnMachine(const std::string& url)
{
    const std::unique_ptr<CURLU, decltype(&curl_url_cleanup)> parts(curl_url(), &curl_url_cleanup);
    char* text = nullptr;
    if (curl_url_set(parts.get(), CURLUPART_URL, url.c_str(), 0) != CURLUE_OK
        || curl_url_get(parts.get(), CURLUPART_HOST, &text, 0) != CURLUE_OK)
        return false;
    const std::unique_ptr<char, decltype(&curl_free)> owner(text, &curl_free);
    const std::string_view host = text;
    return host == "127.0.0.1" || host == "localhost" || host == "[::1]";
}

}
