/*
 * Runs blocking HTTP requests on libcurl's multi interface, driven by the thread that waits. The
 * request methods of HttpClient set up a Transfer and hand it to an HttpResponse, whose
 * constructor sends the request and waits for the headers, so options must be set before that.
 * Advance keeps the connection moving until its condition holds, while curl's callbacks note the
 * end of the headers and append the body to m_Received, from which Read copies. The client's stop
 * token wakes and ends a waiting transfer.
 */
#include "engine/network/http.h"

#include <curl/curl.h>

#include "engine/base/text.h"
#include "engine/network/address.h"

namespace engine {

namespace {

HttpFailure KindOf(CURLcode code) {
    switch (code) {
        case CURLE_URL_MALFORMAT:
        case CURLE_UNSUPPORTED_PROTOCOL:
            return HttpFailure::BadAddress;
        case CURLE_COULDNT_RESOLVE_HOST:
            return HttpFailure::UnknownHost;
        case CURLE_COULDNT_CONNECT:
            return HttpFailure::ConnectFailure;
        case CURLE_OPERATION_TIMEDOUT:
            return HttpFailure::Timeout;
        case CURLE_SSL_CONNECT_ERROR:
        case CURLE_SSL_CACERT_BADFILE:
        case CURLE_PEER_FAILED_VERIFICATION:
            return HttpFailure::SecureFailure;
        case CURLE_GOT_NOTHING:
        case CURLE_PARTIAL_FILE:
        case CURLE_SEND_ERROR:
        case CURLE_RECV_ERROR:
            return HttpFailure::ConnectionLost;
        default:
            return HttpFailure::Other;
    }
}

std::string Encode(const HttpClient::Form& form) {
    std::string body;
    for (const auto& [name, value] : form) {
        for (const std::string* text : {&name, &value}) {
            char* escaped = curl_easy_escape(nullptr, text->data(), int(text->size()));
            body += escaped;
            // The name ends with "=", the value with "&", and the last "&" is dropped below: {"a",
            // "1"}, {"b", "x y"} gives "a=1&b=x%20y".
            body += text == &name ? '=' : '&';
            curl_free(escaped);
        }
    }
    if (!body.empty()) body.pop_back();
    return body;
}

}  // namespace

// One request on a connection of its own. The connection only moves while somebody waits for it, so little is read
// ahead.
struct HttpResponse::Transfer {
    Transfer(const std::string& address, HttpClient::Milliseconds timeout, std::stop_token stop)
        : Address(EscapeAddress(address)), m_Timeout(timeout), m_Stop(std::move(stop)) {
        // A static is set once even when several threads make their first transfer together; a
        // failed start is remembered and fails every later transfer.
        static const CURLcode ready = curl_global_init(CURL_GLOBAL_DEFAULT);
        if (ready != CURLE_OK) throw HttpError(HttpFailure::Other, curl_easy_strerror(ready));
        m_Multi.reset(curl_multi_init());
        m_Easy.reset(curl_easy_init());
        Set(CURLOPT_URL, Address.c_str());
        Set(CURLOPT_PROTOCOLS_STR, "http,https");
        Set(CURLOPT_REDIR_PROTOCOLS_STR, "http,https");
        Set(CURLOPT_HTTP_VERSION, long(CURL_HTTP_VERSION_1_1));
        Set(CURLOPT_PROXY, "");       // the game's other connections take no proxy either
        Set(CURLOPT_NOSIGNAL, 1L);    // signals are no way to time out with several threads
        Set(CURLOPT_QUICK_EXIT, 1L);  // an abort does not wait for the name resolution
        Set(CURLOPT_ERRORBUFFER, m_Error);
        // curl keeps this raw pointer, so a Transfer must not move; HttpResponse moves only the
        // unique_ptr to it.
        Set(CURLOPT_HEADERDATA, this);
        // The plus sign turns the lambda into the plain function pointer that a variadic call
        // needs. curl hands over one header line per call, and an empty one ends the headers.
        // Returning less than was given would end the transfer with an error.
        Set(
            CURLOPT_HEADERFUNCTION, +[](char* line, size_t size, size_t count, void* self) {
                if (std::string_view(line, size * count) == "\r\n") static_cast<Transfer*>(self)->OnHeadersEnd();
                return size * count;
            });
        Set(CURLOPT_WRITEDATA, this);
        Set(
            CURLOPT_WRITEFUNCTION, +[](char* data, size_t size, size_t count, void* self) {
                auto& received = static_cast<Transfer*>(self)->m_Received;
                received.insert(received.end(), data, data + size * count);
                return size * count;
            });
    }

    // libcurl wants the easy handle out of the multi handle before either is cleaned up. This runs
    // after a failed Start as well.
    ~Transfer() { curl_multi_remove_handle(m_Multi.get(), m_Easy.get()); }

    template <typename Value>
    void Set(CURLoption option, Value value) {
        if (CURLcode code = curl_easy_setopt(m_Easy.get(), option, value)) Fail(code);
    }

    void FollowRedirects() {
        m_Follows = true;
        Set(CURLOPT_FOLLOWLOCATION, 1L);
        Set(CURLOPT_MAXREDIRS, 20L);
    }

    // The time-out holds for the whole answer, not for each wait.
    void EndAfterTimeout() { Set(CURLOPT_TIMEOUT_MS, long(m_Timeout.count())); }

    // Waits for the status and the headers.
    void Start() {
        curl_multi_add_handle(m_Multi.get(), m_Easy.get());
        Advance([this] { return m_HasHeaders; });
        if (!m_HasHeaders) Fail(m_Result);
        if (int(Status()) >= 400) {
            throw HttpError(HttpFailure::ErrorStatus,
                            fmt::format("{}: the server answers {} {}", Address, int(Status()), EnumName(Status())));
        }
    }

    size_t Read(std::span<uint8_t> block) {
        // Everything received so far has been handed out. With 250 bytes received and a block of
        // 100, three calls give 100, 100 and 50, and only the fourth waits for the connection.
        if (m_Taken == m_Received.size()) {
            m_Received.clear();
            m_Taken = 0;
            Advance([this] { return !m_Received.empty(); });
            // Bytes that came before a failure are given out first; the failure is thrown by the
            // call that finds none left.
            if (m_Received.empty() && m_Result != CURLE_OK) Fail(m_Result);
        }
        size_t count = std::min(block.size(), m_Received.size() - m_Taken);
        std::copy_n(m_Received.begin() + m_Taken, count, block.begin());
        m_Taken += count;
        return count;
    }

    HttpStatus Status() const { return HttpStatus(Info<long>(CURLINFO_RESPONSE_CODE)); }

    template <typename Value>
    Value Info(CURLINFO info) const {
        Value value{};
        curl_easy_getinfo(m_Easy.get(), info, &value);
        return value;
    }

    std::string Header(const char* name) const {
        curl_header* header = nullptr;
        constexpr int LastRequest = -1;
        bool found = curl_easy_header(m_Easy.get(), name, 0, CURLH_HEADER, LastRequest, &header) == CURLHE_OK;
        return found ? header->value : "";
    }

    const std::string Address;

 private:
    // After an interim answer, and after a redirect that is followed, the answer is still to come.
    void OnHeadersEnd() {
        int status = int(Status());
        // A 302 with a Location is passed over when redirects are followed; a 3xx without one, or
        // any 3xx when they are not followed, is the answer.
        bool followed = m_Follows && status >= 300 && status < 400 && !Header("Location").empty();
        m_HasHeaders = status >= 200 && !followed;
    }

    // Lets curl work until the condition holds or the transfer has ended, so the caller must check
    // which of the two it was. The time-out starts anew with each call.
    template <typename Condition>
    void Advance(Condition reached) {
        using Clock = std::chrono::steady_clock;
        const auto deadline = Clock::now() + m_Timeout;
        // curl_multi_wakeup may be called from another thread. A wake-up that comes before the
        // poll is not lost: the next poll returns at once.
        std::stop_callback wakeUp(m_Stop, [this] { curl_multi_wakeup(m_Multi.get()); });
        while (!m_Ended && !reached()) {
            if (m_Stop.stop_requested()) throw HttpError(HttpFailure::Aborted, Address + ": aborted");
            if (Clock::now() >= deadline) Fail(CURLE_OPERATION_TIMEDOUT);
            int running = 0;
            curl_multi_perform(m_Multi.get(), &running);
            if (running == 0) {
                int left = 0;
                m_Ended = true;
                // The multi handle has a single transfer, so its closing message is here exactly
                // once; m_Ended keeps the loop from asking again.
                m_Result = curl_multi_info_read(m_Multi.get(), &left)->data.result;
            } else if (!reached()) {
                auto wait = std::min<Clock::duration>(deadline - Clock::now(), std::chrono::seconds(10));
                // Rounded up, or the last 0.4 ms would become a wait of 0 and the loop would spin.
                // Once the deadline has passed the value may be negative, which curl refuses,
                // hence the lower bound of 0 in the call.
                auto milliseconds = std::chrono::ceil<std::chrono::milliseconds>(wait).count();
                curl_multi_poll(m_Multi.get(), nullptr, 0, int(std::max<int64_t>(milliseconds, 0)), nullptr);
            }
        }
    }

    [[noreturn]] void Fail(CURLcode code) const {
        throw HttpError(KindOf(code), Address + ": " + (*m_Error ? m_Error : curl_easy_strerror(code)));
    }

    struct Cleanup {
        void operator()(CURLM* multi) const { curl_multi_cleanup(multi); }
    };
    struct EasyCleanup {
        void operator()(CURL* easy) const { curl_easy_cleanup(easy); }
    };

    HttpClient::Milliseconds m_Timeout;
    std::stop_token m_Stop;
    char m_Error[CURL_ERROR_SIZE] = "";
    // Members are destroyed from the last to the first: the easy handle goes before the multi
    // handle and before the error text that it writes to.
    std::unique_ptr<CURLM, Cleanup> m_Multi;
    std::unique_ptr<CURL, EasyCleanup> m_Easy;
    std::vector<uint8_t> m_Received;
    size_t m_Taken = 0;
    bool m_Follows = false;
    bool m_HasHeaders = false;
    bool m_Ended = false;
    CURLcode m_Result = CURLE_OK;
};

HttpResponse::HttpResponse(std::unique_ptr<Transfer> transfer) : m_Transfer(std::move(transfer)) {
    m_Transfer->Start();
}
// Defined here because destroying the unique_ptr needs the whole Transfer, which the header only
// declares.
HttpResponse::HttpResponse(HttpResponse&&) noexcept = default;
HttpResponse& HttpResponse::operator=(HttpResponse&&) noexcept = default;
HttpResponse::~HttpResponse() = default;

HttpStatus HttpResponse::Status() const {
    return m_Transfer->Status();
}

int64_t HttpResponse::Length() const {
    return m_Transfer->Info<curl_off_t>(CURLINFO_CONTENT_LENGTH_DOWNLOAD_T);
}

int64_t HttpResponse::WholeLength() const {
    std::string range = m_Transfer->Header("Content-Range");  // "bytes 0-99/1000"
    // In the example the "/" is at index 10, so "1000" is parsed. Without a "/", npos + 1 wraps to
    // 0 and the whole text goes to TryParse; no value becomes -1.
    return TryParse<int64_t>(range.substr(range.find('/') + 1)).value_or(-1);
}

std::string HttpResponse::Location() const {
    std::string target = m_Transfer->Header("Location");
    try {
        return target.empty() ? "" : FollowAddress(m_Transfer->Address, target);
    } catch (const AddressError& error) {
        throw HttpError(HttpFailure::BadAddress, error.what());
    }
}

size_t HttpResponse::Read(std::span<uint8_t> block) {
    return m_Transfer->Read(block);
}

std::vector<uint8_t> HttpResponse::ReadAll() {
    constexpr size_t Most = 64 << 20;
    std::vector<uint8_t> bytes;
    uint8_t block[16384];
    while (size_t count = Read(block)) {
        bytes.insert(bytes.end(), block, block + count);
        // Checked after each block, so the bytes kept exceed the 64 MiB by one block of 16384 at
        // most.
        if (bytes.size() > Most) {
            throw HttpError(HttpFailure::Other,
                            fmt::format("{}: expected at most {} bytes, found more", m_Transfer->Address, Most));
        }
    }
    return bytes;
}

HttpResponse HttpClient::Get(const std::string& address, Milliseconds timeout) {
    return HttpResponse(std::make_unique<HttpResponse::Transfer>(address, timeout, m_Stop.get_token()));
}

HttpResponse HttpClient::GetRange(const std::string& address, int64_t first, int64_t last, Milliseconds timeout) {
    auto transfer = std::make_unique<HttpResponse::Transfer>(address, timeout, m_Stop.get_token());
    transfer->FollowRedirects();
    transfer->Set(CURLOPT_RANGE, fmt::format("{}-{}", first, last).c_str());
    return HttpResponse(std::move(transfer));
}

int64_t HttpClient::GetLength(const std::string& address, Milliseconds timeout) {
    auto transfer = std::make_unique<HttpResponse::Transfer>(address, timeout, m_Stop.get_token());
    transfer->FollowRedirects();
    transfer->Set(CURLOPT_NOBODY, 1L);
    return HttpResponse(std::move(transfer)).Length();
}

std::vector<uint8_t> HttpClient::Load(const std::string& address, Milliseconds timeout) {
    auto transfer = std::make_unique<HttpResponse::Transfer>(address, timeout, m_Stop.get_token());
    transfer->FollowRedirects();
    // Without this, a server that sends a little at a time could hold the caller far longer than
    // the time-out.
    transfer->EndAfterTimeout();
    return HttpResponse(std::move(transfer)).ReadAll();
}

std::vector<uint8_t> HttpClient::Post(const std::string& address, const Form& form, Milliseconds timeout) {
    auto transfer = std::make_unique<HttpResponse::Transfer>(address, timeout, m_Stop.get_token());
    transfer->FollowRedirects();
    transfer->EndAfterTimeout();
    // This option copies the body, which is gone after this line; CURLOPT_POSTFIELDS would keep a
    // dangling pointer. It also makes the request a POST.
    transfer->Set(CURLOPT_COPYPOSTFIELDS, Encode(form).c_str());
    return HttpResponse(std::move(transfer)).ReadAll();
}

}  // namespace engine
