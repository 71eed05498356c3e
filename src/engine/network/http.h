// A blocking web client for worker threads.
#pragma once

#include <chrono>
#include <cstdint>
#include <memory>
#include <span>
#include <stdexcept>
#include <stop_token>
#include <string>
#include <utility>
#include <vector>

#include "engine/base/enum_names.h"

namespace engine {

NAMED_ENUM(HttpStatus, OK = 200, Created = 201, Accepted = 202, NoContent = 204, PartialContent = 206,
           MultipleChoices = 300, MovedPermanently = 301, Found = 302, SeeOther = 303, NotModified = 304,
           TemporaryRedirect = 307, PermanentRedirect = 308, BadRequest = 400, Unauthorized = 401, Forbidden = 403,
           NotFound = 404, MethodNotAllowed = 405, RequestTimeout = 408, Gone = 410, RangeNotSatisfiable = 416,
           TooManyRequests = 429, InternalServerError = 500, NotImplemented = 501, BadGateway = 502,
           ServiceUnavailable = 503, GatewayTimeout = 504);

// ErrorStatus is an answer of 400 or above, ConnectionLost an answer that broke off.
NAMED_ENUM(HttpFailure, BadAddress = 1, UnknownHost = 2, ConnectFailure = 3, SecureFailure = 4, Timeout = 5,
           ErrorStatus = 6, ConnectionLost = 7, Aborted = 8, Other = 9);

class HttpError : public std::runtime_error {
 public:
    HttpError(HttpFailure kind, const std::string& text) : std::runtime_error(text), Kind(kind) {}

    HttpFailure Kind;
};

// An answer whose status and headers are there, and whose body is read from the connection block by block. Dropping it
// ends the transfer.
class HttpResponse {
 public:
    HttpResponse(HttpResponse&&) noexcept;
    HttpResponse& operator=(HttpResponse&&) noexcept;
    ~HttpResponse();

    HttpStatus Status() const;
    // The length of the body; -1 when the server does not tell.
    int64_t Length() const;
    // The length of the whole that a range was taken from; -1 when the server does not tell.
    int64_t WholeLength() const;
    // The whole address that the server redirects to, or the empty text.
    std::string Location() const;

    // How many bytes were read: 0 at the end. Waits as long as the request's time-out for each block.
    size_t Read(std::span<uint8_t> block);
    // A body that is longer than anything that belongs into memory is an error.
    std::vector<uint8_t> ReadAll();

 private:
    friend class HttpClient;
    struct Transfer;
    explicit HttpResponse(std::unique_ptr<Transfer> transfer);

    std::unique_ptr<Transfer> m_Transfer;
};

// Every failure is an HttpError. A time-out counts for the headers, and anew for each block; where the whole body is
// asked for, it counts for all of it. Any number of connections may lead to the same host.
class HttpClient {
 public:
    using Milliseconds = std::chrono::milliseconds;
    using Form = std::vector<std::pair<std::string, std::string>>;

    // Does not follow redirects: the response tells where they lead.
    HttpResponse Get(const std::string& address, Milliseconds timeout = Milliseconds(8000));
    // The bytes from first to last, both included. A server without ranges answers OK instead of PartialContent, and
    // gives the whole.
    HttpResponse GetRange(const std::string& address, int64_t first, int64_t last,
                          Milliseconds timeout = Milliseconds(30000));
    // The length of what the address leads to; -1 when the server does not tell.
    int64_t GetLength(const std::string& address, Milliseconds timeout = Milliseconds(8000));

    // The whole body.
    std::vector<uint8_t> Load(const std::string& address, Milliseconds timeout = Milliseconds(8000));
    std::vector<uint8_t> Post(const std::string& address, const Form& form, Milliseconds timeout = Milliseconds(8000));

    // From any thread: ends what this client waits for now, and whatever it is asked later.
    void Abort() { m_Stop.request_stop(); }

 private:
    std::stop_source m_Stop;
};

}  // namespace engine
