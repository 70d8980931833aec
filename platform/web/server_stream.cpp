/*
 * Lets libcurl do the connecting, with proxy and encryption, and then moves plain bytes through
 * the finished connection. Connect has to succeed before Send and Receive are of use; both pass
 * libcurl's result to Count, which tells "nothing at present" from "ended" and keeps the reason in
 * `failure`. There is no lock, so one thread at a time may use a stream.
 */
#include "platform/web/server_stream.h"

#include "platform/web/own_machine.h"

#include <curl/curl.h>

namespace platform
{

ServerStream::ServerStream(const std::string& url, const std::string& authorities)
{
    curl_global_init(CURL_GLOBAL_DEFAULT); // counted
    curl = curl_easy_init();
    multi = curl_multi_init();
    const auto set = [this](CURLoption option, auto value) { curl_easy_setopt(curl, option, value); };
    set(CURLOPT_URL, url.c_str());
    set(CURLOPT_CONNECT_ONLY, 1L);
    set(CURLOPT_HTTPPROXYTUNNEL, 1L);
    if (IsOwnMachine(url))
        set(CURLOPT_PROXY, "");
    set(CURLOPT_SSL_ENABLE_ALPN, 0L);
    set(CURLOPT_CONNECTTIMEOUT, 15L);
    set(CURLOPT_NOSIGNAL, 1L);
    set(CURLOPT_QUICK_EXIT, 1L); // the game closes without waiting for a name server
    if (!authorities.empty())
        set(CURLOPT_CAINFO, authorities.c_str());
}

ServerStream::~ServerStream()
{
    curl_multi_remove_handle(multi, curl);
    curl_easy_cleanup(curl);
    curl_multi_cleanup(multi);
    curl_global_cleanup();
}

bool ServerStream::Connect(const std::atomic<bool>& closed)
{
    constexpr int longestWait = 20; // milliseconds: whoever closes it waits as long
    char reason[CURL_ERROR_SIZE] = {};
    // The buffer is local, so libcurl has to forget it again before this method returns.
    curl_easy_setopt(curl, CURLOPT_ERRORBUFFER, reason);
    curl_multi_add_handle(multi, curl);
    for (int running = 1; !closed && curl_multi_perform(multi, &running) == CURLM_OK && running > 0;)
        curl_multi_poll(multi, nullptr, 0, longestWait, nullptr);
    int left = 0;
    const CURLMsg* const end = curl_multi_info_read(multi, &left);
    // Without a message the connecting never finished: either `closed` stopped the loop or the
    // multi handle failed.
    const CURLcode result = end ? end->data.result : closed ? CURLE_ABORTED_BY_CALLBACK : CURLE_FAILED_INIT;
    curl_easy_setopt(curl, CURLOPT_ERRORBUFFER, nullptr);
    if (result != CURLE_OK)
        failure = reason[0] ? reason : curl_easy_strerror(result);
    return result == CURLE_OK;
}

std::optional<std::size_t> ServerStream::Send(std::string_view bytes)
{
    std::size_t count = 0;
    const CURLcode result = curl_easy_send(curl, bytes.data(), bytes.size(), &count);
    return Count(result, count);
}

std::optional<std::size_t> ServerStream::Receive(std::span<char> room)
{
    std::size_t count = 0;
    const CURLcode result = curl_easy_recv(curl, room.data(), room.size(), &count);
    // An orderly close arrives as success with no bytes. Passed on as it is, it would look like a
    // quiet server, and the caller would go on asking for ever.
    return Count(result == CURLE_OK && count == 0 ? CURLE_GOT_NOTHING : result, count);
}

std::optional<std::size_t> ServerStream::Count(int result, std::size_t count)
{
    // The normal state of a socket that doesn't block, so `failure` stays as it is.
    if (result == CURLE_AGAIN)
        return 0;
    if (result == CURLE_OK)
        return count;
    failure = result == CURLE_GOT_NOTHING ? "the server has closed it" : curl_easy_strerror(CURLcode(result));
    return {};
}

}
