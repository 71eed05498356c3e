// What the main thread fetches in the background.
#pragma once

#include <atomic>
#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <thread>
#include <vector>

#include "engine/base/callback.h"
#include "engine/network/http.h"
#include "engine/objects/app.h"
#include "engine/routines/routine.h"

namespace engine {

// Fetches a whole address: of the web, of a file, or of a file in the package. Awaited by a routine, asked whether it
// is done, or started with a callback. Dropping the last reference ends it.
class Request final : public Operation {
 public:
    using Form = HttpClient::Form;
    using Answer = Callback<Request&>;

    // Posts the form if there is one. The callback comes in phase 4, after a failure too.
    static std::shared_ptr<Request> Start(const std::string& address, Answer answer = nullptr,
                                          std::optional<Form> form = std::nullopt);
    explicit Request(const std::string& address, std::optional<Form> form = std::nullopt);
    ~Request() override;

    const std::string Address;
    bool Done() const override { return m_Done; }

    // What came, once the request is done. The error is empty on success.
    const std::vector<uint8_t>& Bytes() const { return m_Bytes; }
    std::string Text() const;
    const std::string& Error() const { return m_Error; }

 private:
    void Load(const std::optional<Form>& form);

    HttpClient m_Client;
    std::vector<uint8_t> m_Bytes;
    std::string m_Error;
    std::atomic<bool> m_Done = false;
    std::jthread m_Worker;
};

// Calls back for the requests that have finished.
class Requests final : public FrameService {
 public:
    void OnCalls() override;

 private:
    friend class Request;
    struct Waiting {
        std::shared_ptr<engine::Request> Request;
        Request::Answer Answer;
    };
    std::vector<Waiting> m_Waiting;
};

}  // namespace engine
