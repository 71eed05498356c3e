/*
 * Runs each fetch on a worker thread of its own and brings the result back through a list: Load
 * fills m_Bytes or m_Error and then sets m_Done, which OnCalls looks for in m_Waiting.
 */
#include "engine/network/request.h"

#include "engine/files/file.h"
#include "engine/network/address.h"

namespace engine {

std::shared_ptr<Request> Request::Start(const std::string& address, Answer answer, std::optional<Form> form) {
    auto request = std::make_shared<Request>(address, std::move(form));
    if (answer) Single<Requests>().m_Waiting.push_back({request, std::move(answer)});
    return request;
}

// The worker is the last member: it starts after the others are made and is joined before they go.
Request::Request(const std::string& address, std::optional<Form> form)
    : Address(address), m_Worker([this, form = std::move(form)] { Load(form); }) {}

Request::~Request() {
    m_Client.Abort();
}

std::string Request::Text() const {
    return DecodeText(m_Bytes);
}

void Request::Load(const std::optional<Form>& form) {
    try {
        if (auto path = PathOfAddress(Address)) {
            m_Bytes = File::ReadBytes(*path);
        } else {
            m_Bytes = form ? m_Client.Post(Address, *form) : m_Client.Load(Address);
        }
    } catch (const std::exception& error) {
        m_Error = error.what();
    }
    // Set last: whoever sees it may read the bytes and the error.
    m_Done = true;
}

void Requests::OnCalls() {
    // A callback may start the next request.
    auto done = std::stable_partition(m_Waiting.begin(), m_Waiting.end(),
                                      [](const Waiting& waiting) { return !waiting.Request->Done(); });
    // Taken out of the list first, since Start may grow it during a callback.
    std::vector<Waiting> answered(std::make_move_iterator(done), std::make_move_iterator(m_Waiting.end()));
    m_Waiting.erase(done, m_Waiting.end());
    for (const Waiting& waiting : answered) Guarded([&] { waiting.Answer(*waiting.Request); });
}

}  // namespace engine
