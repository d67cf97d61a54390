/*
 * Sends https requests through one curl multi handle without holding up the frame. Send sets up a
 * transfer and returns a shared answer at once; Poll, run once a frame, moves all transfers on and
 * fills in status or error when one is done. Callers watch isDone. Take gathers the body as it
 * arrives, and End releases what belongs to a transfer, whether it has finished or is cut off by
 * shutdown.
 */
#include "Engine/Platform/Http.h"
#include "Engine/Core/Frame.h"
#include <curl/curl.h>
#include <map>

namespace Engine {

struct Transfer {
    // Kept until the end, because curl doesn't copy the body it is given and reads it from here
    // while sending.
    Http::Request request;
    std::shared_ptr<Http::Answer> answer;
    curl_mime* form = nullptr;
};
// Curl holds a pointer to the Transfer for Take. Entries of a map stay where they are when others
// come and go; those of a vector would not.
static std::map<CURL*, Transfer> transfers;

static CURLM* Multi() {
    static CURLM* multi = (curl_global_init(CURL_GLOBAL_DEFAULT), curl_multi_init());
    return multi;
}

// Curl takes any count other than the one it offered as a failure. So a body that would grow
// beyond the request's limit ends with an error in its answer, and keeps what came before.
static size_t Take(char* data, size_t size, size_t count, void* target) {
    auto& transfer = *static_cast<Transfer*>(target);
    if (transfer.answer->body.size() + size * count > transfer.request.most) return 0; // ends the transfer
    transfer.answer->body.append(data, size * count);
    return size * count;
}

static void End(CURL* handle) {
    curl_multi_remove_handle(Multi(), handle);
    curl_mime_free(transfers[handle].form);
    curl_easy_cleanup(handle);
    transfers.erase(handle);
}

// Never waits: it does what can be done now and leaves the rest to the next frame.
static void Poll() {
    if (transfers.empty()) return;
    int running = 0, left = 0;
    curl_multi_perform(Multi(), &running);
    while (CURLMsg* message = curl_multi_info_read(Multi(), &left)) {
        if (message->msg != CURLMSG_DONE) continue;
        CURL* handle = message->easy_handle;
        Http::Answer& answer = *transfers[handle].answer;
        long status = 0;
        // Without a response the status stays 0 and the error tells why; a 404 is a response and
        // sets no error.
        if (message->data.result == CURLE_OK)
            curl_easy_getinfo(handle, CURLINFO_RESPONSE_CODE, &status);
        else
            answer.error = curl_easy_strerror(message->data.result);
        answer.status = int(status);
        answer.isDone = true;
        // Comes last, since it erases the transfer and makes the message invalid. The caller's
        // share keeps the answer alive.
        End(handle);
    }
}

std::shared_ptr<const Http::Answer> Http::Send(Request request) {
    if (StandIn) {
        auto answer = std::make_shared<Answer>(StandIn(request));
        answer->isDone = true;
        return answer;
    }
    [[maybe_unused]] static const bool isPolled = [] {
        Steps().touches.Add(&Poll);
        AtShutdown([] {
            while (!transfers.empty()) End(transfers.begin()->first);
        });
        return true;
    }();
    CURL* handle = curl_easy_init();
    Transfer& transfer = transfers[handle] = {std::move(request), std::make_shared<Answer>()};
    const Request& asked = transfer.request;
    curl_easy_setopt(handle, CURLOPT_URL, asked.address.c_str());
    curl_easy_setopt(handle, CURLOPT_PROTOCOLS_STR, "https");
    curl_easy_setopt(handle, CURLOPT_REDIR_PROTOCOLS_STR, "https");
    curl_easy_setopt(handle, CURLOPT_TIMEOUT_MS, long(asked.seconds * 1000));
    curl_easy_setopt(handle, CURLOPT_NOSIGNAL, 1L);
    curl_easy_setopt(handle, CURLOPT_WRITEFUNCTION, &Take);
    curl_easy_setopt(handle, CURLOPT_WRITEDATA, &transfer);
    // Names the method outright, as a body or a form would otherwise make it POST.
    curl_easy_setopt(handle, CURLOPT_CUSTOMREQUEST, asked.method.c_str());
    if (!asked.body.empty()) {
        // With its size given, the body may contain zero bytes.
        curl_easy_setopt(handle, CURLOPT_POSTFIELDSIZE, long(asked.body.size()));
        curl_easy_setopt(handle, CURLOPT_POSTFIELDS, asked.body.c_str());
    }
    if (!asked.form.empty() || !asked.filePath.empty()) {
        transfer.form = curl_mime_init(handle);
        for (auto& [name, value] : asked.form) {
            curl_mimepart* part = curl_mime_addpart(transfer.form);
            curl_mime_name(part, name.c_str());
            curl_mime_data(part, value.data(), value.size());
        }
        if (!asked.filePath.empty()) {
            curl_mimepart* part = curl_mime_addpart(transfer.form);
            curl_mime_name(part, asked.fileField.c_str());
            curl_mime_filedata(part, asked.filePath.c_str());
            curl_mime_filename(part, asked.fileName.c_str());
            curl_mime_type(part, asked.fileType.c_str());
        }
        curl_easy_setopt(handle, CURLOPT_MIMEPOST, transfer.form);
    }
    curl_multi_add_handle(Multi(), handle);
    return transfer.answer;
}

std::string Http::Encode(const std::string& piece) {
    // Turns "a b" into "a%20b". The result belongs to curl and is freed by it after copying; a
    // failure gives an empty string.
    char* encoded = curl_easy_escape(nullptr, piece.data(), int(piece.size()));
    std::string result = encoded ? encoded : "";
    curl_free(encoded);
    return result;
}

} // namespace Engine
