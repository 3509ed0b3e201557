/*
 * Reads a file address whole in the constructor, and gives the others to a curl transfer that
 * moves on only when IsDone is called. Curl hands each piece to Keep, which appends it to the
 * body. Once curl reports the end, IsDone drops the transfer, and a failed one leaves its reason
 * instead of a body.
 */
#include "engine/files/WebRequest.h"

#include "engine/files/ContentError.h"
#include "engine/files/File.h"

#include <curl/curl.h>

namespace
{
constexpr std::size_t mostBytes = 8 << 20; // unpacked; whoever answers can't fill the memory
constexpr long longest = 10;               // seconds
constexpr std::string_view fileScheme = "file://";

std::size_t Keep(const char* bytes, std::size_t size, std::size_t count, std::string* body)
{
    // Any count other than the one offered makes curl give up with an error, which IsDone then
    // passes to Fail.
    if (body->size() + size * count > mostBytes)
        return 0; // ends the transfer
    body->append(bytes, size * count);
    return size * count;
}
} // namespace

struct WebRequest::Transfer
{
    Transfer(const std::string& address, std::string& body)
    {
        curl_easy_setopt(request, CURLOPT_URL, address.c_str());
        curl_easy_setopt(request, CURLOPT_PROTOCOLS_STR, "http,https");
        // The first address may be plain http, but a redirect has to lead to https.
        curl_easy_setopt(request, CURLOPT_REDIR_PROTOCOLS_STR, "https");
        curl_easy_setopt(request, CURLOPT_FOLLOWLOCATION, 1L);
        curl_easy_setopt(request, CURLOPT_MAXREDIRS, 5L);
        // Without this, the page that comes with a 404 would pass for the wanted body.
        curl_easy_setopt(request, CURLOPT_FAILONERROR, 1L);
        curl_easy_setopt(request, CURLOPT_ACCEPT_ENCODING, "");
        curl_easy_setopt(request, CURLOPT_TIMEOUT, longest);
        curl_easy_setopt(request, CURLOPT_NOSIGNAL, 1L);
        curl_easy_setopt(request, CURLOPT_QUICK_EXIT, 1L); // doesn't wait for names that are being looked up
        curl_easy_setopt(request, CURLOPT_WRITEFUNCTION, Keep);
        curl_easy_setopt(request, CURLOPT_WRITEDATA, &body);
        curl_multi_add_handle(queue, request);
    }
    ~Transfer()
    {
        // The request has to leave the queue before either of them is cleaned up.
        curl_multi_remove_handle(queue, request);
        curl_easy_cleanup(request);
        curl_multi_cleanup(queue);
    }

    CURL* const request = curl_easy_init();
    CURLM* const queue = curl_multi_init();
};

WebRequest::WebRequest(const std::string& address)
try
{
    if (address.starts_with(fileScheme))
        body = ReadFile(address.substr(fileScheme.size()));
    else
        transfer = std::make_unique<Transfer>(address, body);
}
catch (const ContentError& failure)
{
    error = failure.what();
}

// Stands here because unique_ptr needs the complete Transfer to delete it, and the header only
// declares that type.
WebRequest::~WebRequest() = default;

bool WebRequest::IsDone()
{
    if (!transfer)
        return true;
    int running = 0, waiting = 0;
    curl_multi_perform(transfer->queue, &running);
    // The message belongs to the queue, so its result has to be read before the transfer is reset.
    const CURLMsg* const end = curl_multi_info_read(transfer->queue, &waiting);
    if (!end)
        return false;
    if (end->data.result != CURLE_OK)
        Fail(curl_easy_strerror(end->data.result));
    transfer.reset();
    return true;
}

void WebRequest::Fail(const std::string& reason)
{
    error = reason;
    body.clear();
}
