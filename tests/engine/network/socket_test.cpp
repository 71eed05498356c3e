/*
 * Runs sockets against a plain listener on the same machine and checks what they send, receive and
 * report as failures. Received data reaches a callback on another thread, which writes it into a
 * locked text; the tests wait for that text to end in a certain way before they compare it.
 * Failures of a connection being opened or written to come as exceptions, while those of receiving
 * come through the callback.
 */
#include "engine/network/socket.h"

#include <gtest/gtest.h>

#include <condition_variable>
#include <semaphore>
#include <thread>

#include "tests/support/listener.h"

namespace engine {

using namespace std::chrono_literals;

namespace {

// What a receiver was told, in order: the bytes, "-" for an empty receive, or a failure's name.
class Inbox {
 public:
    // Appends without separators, so the text is the same however the system splits the bytes into
    // receives.
    void Add(std::span<const uint8_t> bytes, SocketFailure failure) {
        std::lock_guard lock(m_Mutex);
        if (failure != SocketFailure::None) {
            m_Text += EnumName(failure);
        } else {
            m_Text += bytes.empty() ? "-" : std::string(bytes.begin(), bytes.end());
        }
        m_Changed.notify_all();
    }
    std::string WaitFor(std::string_view end) {
        std::unique_lock lock(m_Mutex);
        // After 10 s the text is returned as it stands, and the caller's comparison then shows
        // what was missing.
        m_Changed.wait_for(lock, 10s, [&] { return m_Text.ends_with(end); });
        return m_Text;
    }

 private:
    std::mutex m_Mutex;
    std::condition_variable m_Changed;
    std::string m_Text;
};

// Both ends of a connection, with a record of what the socket receives.
struct Pair {
    // The members are initialised in the order of their declaration: the listener has its port
    // before Near connects to it, and Accept finds a connection waiting. The callback holds its
    // own share of the Inbox, so a late receive still has somewhere to write after the Pair is
    // gone.
    explicit Pair(AddressFamily family = AddressFamily::IPv4, size_t size = 100)
        : Listening(64, family == AddressFamily::IPv6 ? AF_INET6 : AF_INET),
          Near(family == AddressFamily::IPv6 ? "::1" : "127.0.0.1", Listening.Port, family, 5s),
          Far(Listening.Accept()) {
        Near.StartReceiving(size, [received = Received](auto bytes, auto failure) { received->Add(bytes, failure); });
    }
    ~Pair() { close(Far); }

    std::shared_ptr<Inbox> Received = std::make_shared<Inbox>();
    Listener Listening;
    Socket Near;
    int Far;
};

bool HasIPv6() {
    try {
        Listener(1, AF_INET6);
        return true;
    } catch (const std::runtime_error&) {
        return false;
    }
}

// Gives None when the call throws nothing; exceptions other than SocketError pass through to the
// test.
SocketFailure SocketFailureOf(const std::function<void()>& call) {
    try {
        call();
    } catch (const SocketError& error) {
        return error.Kind;
    }
    return SocketFailure::None;
}

}  // namespace

TEST(Socket, ExchangesBytesOverBothFamilies) {
    for (auto family : {AddressFamily::IPv4, AddressFamily::IPv6}) {
        // IPv4 comes first in the list, so it has been checked by the time a machine without IPv6
        // leaves the test here.
        if (family == AddressFamily::IPv6 && !HasIPv6()) GTEST_SKIP() << "this machine has no IPv6";
        Pair pair(family, 4);
        pair.Near.SetNoDelay(true);
        send(pair.Far, "0123456789", 10, 0);
        EXPECT_EQ(pair.Received->WaitFor("9"), "0123456789");

        // More parts, and more bytes, than the system takes at once.
        std::vector<std::vector<uint8_t>> parts(3000, std::vector<uint8_t>(1000, 'x'));
        // An empty part in the middle must add nothing and stop nothing: 2999 parts of 1000 bytes
        // and the 3 of "end" make 2,999,003 bytes.
        parts[7].clear();
        parts.push_back({'e', 'n', 'd'});
        // Send needs a thread of its own, since it can only finish once the far end reads. The
        // jthread is declared after the pair and the parts, so it is joined before they go.
        std::jthread sender([&] { pair.Near.Send(parts); });
        std::string text(2999 * 1000 + 3, 0);
        recv(pair.Far, text.data(), text.size(), MSG_WAITALL);
        // The first byte that is not an x stands at 2,999,000, so nothing was lost or put out of
        // order before the end.
        EXPECT_EQ(text.find_first_not_of('x'), 2999u * 1000);
        EXPECT_TRUE(text.ends_with("end"));
    }
}

TEST(Socket, TellsEmptyReceivesUntilItIsClosed) {
    Pair pair;
    send(pair.Far, "bye", 3, 0);
    // Closes only the far end's sending side. The socket then hears empty receives again and again
    // but counts as connected until it is closed itself.
    shutdown(pair.Far, SHUT_WR);
    EXPECT_TRUE(pair.Received->WaitFor("---").starts_with("bye---"));
    EXPECT_TRUE(pair.Near.IsConnected());
    pair.Near.Close();
    EXPECT_FALSE(pair.Near.IsConnected());
    char byte;
    // Zero bytes from recv mean that the far end saw an orderly close.
    EXPECT_EQ(recv(pair.Far, &byte, 1, 0), 0);
    EXPECT_EQ(SocketFailureOf([&] { pair.Near.Send(std::vector<std::vector<uint8_t>>{{1}}); }),
              SocketFailure::ConnectionClosed);
}

TEST(Socket, EndsReceivingWithAFailure) {
    Pair pair;
    // Lingering for zero seconds makes close reset the connection instead of ending it in the
    // orderly way.
    linger reset{1, 0};
    setsockopt(pair.Far, SOL_SOCKET, SO_LINGER, &reset, sizeof reset);
    // Leaves -1 behind, so that the Pair's destructor doesn't close a descriptor number that may
    // by then belong to something else.
    close(std::exchange(pair.Far, -1));
    EXPECT_EQ(pair.Received->WaitFor("Reset"), "ConnectionReset");
}

TEST(Socket, ClosesWithoutWaitingForTheReceiver) {
    Listener listener;
    auto socket = std::make_shared<Socket>("127.0.0.1", listener.Port, AddressFamily::IPv4, 5s);
    auto record = std::make_shared<Inbox>();
    auto mainThread = std::make_shared<std::binary_semaphore>(0);
    // The callback blocks until the main thread releases it, which happens only after the socket
    // is destroyed. A destructor that waited for the callback would therefore never return. The
    // record and the semaphore are captured as shared pointers because the callback goes on after
    // the socket's end.
    socket->StartReceiving(100, [=](auto bytes, auto failure) {
        record->Add(bytes, failure);
        mainThread->acquire();
        // Used as a marker here: it shows that the callback ran on to its end after the socket was
        // gone.
        record->Add({}, SocketFailure::TimedOut);
    });
    int far = listener.Accept();
    send(far, "a", 1, 0);
    record->WaitFor("a");
    send(far, "b", 1, 0);
    socket.reset();
    mainThread->release();
    EXPECT_EQ(record->WaitFor("TimedOut"), "aTimedOut");
    close(far);
}

TEST(Socket, TellsWhyItCannotConnect) {
    Listener refusing(Listener::Refuses), full(0);
    EXPECT_EQ(SocketFailureOf([&] { Socket("127.0.0.1", refusing.Port, AddressFamily::IPv4, 5s); }),
              SocketFailure::ConnectionRefused);
    // Holds the sockets that did connect, so that they keep their places in the listener's queue.
    // Nobody accepts them, and the first attempt that finds no place runs into its 200 ms limit
    // and ends the loop.
    std::vector<std::unique_ptr<Socket>> waiting;
    EXPECT_EQ(SocketFailureOf([&] {
                  for (int i = 0; i < 10; ++i) {
                      waiting.push_back(std::make_unique<Socket>("127.0.0.1", full.Port, AddressFamily::IPv4, 200ms));
                  }
              }),
              SocketFailure::TimedOut);
}

TEST(Socket, GivesUpSendingWhenTheOtherSideReadsNothing) {
    Listener listener;
    Socket socket("127.0.0.1", listener.Port, AddressFamily::IPv4, 100ms);
    // 100 parts of 1 MiB are 104,857,600 bytes, far more than the buffers between the two ends
    // take in while nobody reads.
    std::vector<std::vector<uint8_t>> parts(100, std::vector<uint8_t>(1 << 20));
    EXPECT_EQ(SocketFailureOf([&] { socket.Send(parts); }), SocketFailure::TimedOut);
}

TEST(ResolveHost, GivesAddressesInTheirUsualForm) {
    // The IPv6 text must come back in hexadecimal groups to the end, although its prefix is one
    // under which some systems write the last four bytes in dotted form.
    for (auto [text, family] :
         {std::pair("64:ff9b::c0a8:201", AddressFamily::IPv6), {"192.0.2.1", AddressFamily::IPv4}}) {
        auto addresses = ResolveHost(text);
        ASSERT_EQ(addresses.size(), 1u);
        EXPECT_EQ(addresses[0].Text, text);
        EXPECT_EQ(addresses[0].Family, family);
    }
    // A label in a host name may have at most 63 characters, so 64 can't be resolved.
    EXPECT_THROW(ResolveHost(std::string(64, 'a')), SocketError);
}

}  // namespace engine
