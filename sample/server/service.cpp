#include "sample/server/service.h"

#include <asio.hpp>

namespace sample {

Service::Service(asio::io_context& run, int port) : m_Run(run), m_Acceptor(run), m_Port(port) {
    Open();
}

void Service::Open() {
    asio::ip::tcp::endpoint place(asio::ip::address_v4::loopback(), asio::ip::port_type(m_Port));
    try {
        m_Acceptor = asio::ip::tcp::acceptor(m_Run, place);
    } catch (const asio::system_error& error) {
        throw std::runtime_error("port " + std::to_string(m_Port) + " can't be used: " + error.code().message());
    }
    m_Port = m_Acceptor.local_endpoint().port();
    asio::co_spawn(m_Run, Accept(), asio::detached);
}

void Service::Misbehave(const Fault& fault) {
    m_Fault = fault;
    if (fault.Refuses) {
        m_Acceptor.close();
    } else if (!m_Acceptor.is_open()) {
        Open();
    }
}

void Service::Disconnect() {
    for (const auto& client : std::exchange(m_Clients, {})) {
        if (auto connection = client.lock()) connection->Close();
    }
}

// Lets clients in until the acceptor is closed.
asio::awaitable<void> Service::Accept() {
    while (true) {
        asio::ip::tcp::socket socket = co_await m_Acceptor.async_accept(asio::use_awaitable);
        Client client = std::make_shared<Connection>(std::move(socket), m_Fault);
        std::erase_if(m_Clients, [](const auto& other) { return other.expired(); });
        m_Clients.push_back(client);
        asio::co_spawn(m_Run, Attend(client), asio::detached);
    }
}

asio::awaitable<void> Service::Attend(Client client) {
    try {
        co_await Serve(client);
    } catch (const std::exception&) {
        // The client has left, or talks nonsense.
        client->Close();
    }
    OnLeft(client);
}

asio::awaitable<Message> Service::Receive(Client client) {
    Message message = co_await client->Receive();
    m_Received.push_back(message);
    co_return message;
}

}  // namespace sample
