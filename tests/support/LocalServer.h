// A small web server on this machine for one test. Each connection gets the next response. After the last
// response, the server stops.
#pragma once

#include <arpa/inet.h>
#include <poll.h>
#include <sys/socket.h>
#include <unistd.h>

#include <chrono>
#include <mutex>
#include <string>
#include <thread>
#include <vector>

#include "platform/Frame.h"

class LocalServer {
public:
    // `responses` are complete HTTP responses with status line and headers. An empty one stands for a server
    // that never responds.
    explicit LocalServer(std::vector<std::string> responses) : responses_(std::move(responses)) {
        sockaddr_in address{.sin_family = AF_INET, .sin_port = 0, .sin_addr = {htonl(INADDR_LOOPBACK)}};
        socklen_t length = sizeof address;
        ::bind(serverSocket_, reinterpret_cast<sockaddr*>(&address), length);
        ::listen(serverSocket_, 4);
        ::getsockname(serverSocket_, reinterpret_cast<sockaddr*>(&address), &length);
        url_ = "http://127.0.0.1:" + std::to_string(ntohs(address.sin_port)) + "/";
        thread_ = std::jthread([this](const std::stop_token& stop) { serve(stop); });
    }
    LocalServer(const LocalServer&) = delete;
    LocalServer& operator=(const LocalServer&) = delete;

    static std::string okResponse(const std::string& body) {
        return "HTTP/1.1 200 OK\r\nConnection: close\r\nContent-Length: " + std::to_string(body.size()) +
               "\r\n\r\n" + body;
    }

    const std::string& url() const { return url_; }

    // Returns the requests received so far, each with its request line, headers and body.
    std::vector<std::string> requests() const {
        const std::lock_guard lock(mutex_);
        return requests_;
    }

    // Advances frames until the condition is true. Returns false after a minute.
    template <class Condition>
    static bool waitUntil(Condition&& condition) {
        const auto end = std::chrono::steady_clock::now() + std::chrono::minutes(1);
        while (!condition()) {
            if (std::chrono::steady_clock::now() > end) return false;
            Frame::advance();
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        return true;
    }

private:
    static bool waitForData(int socket, const std::stop_token& stop) {
        pollfd pollRequest{.fd = socket, .events = POLLIN, .revents = 0};
        while (!stop.stop_requested())
            if (::poll(&pollRequest, 1, 10) > 0) return true;
        return false;
    }

    // Reads a complete request: the headers, and as much of a body as they announce.
    bool readRequest(int client, const std::stop_token& stop) {
        std::string request;
        const auto isComplete = [&] {
            const size_t end = request.find("\r\n\r\n");
            if (end == std::string::npos) return false;
            const size_t length = request.find("Content-Length: ");
            return length > end || request.size() >= end + 4 + std::stoul(request.substr(length + 16));
        };
        while (!isComplete()) {
            char buffer[4096];
            const ssize_t count = waitForData(client, stop) ? ::read(client, buffer, sizeof buffer) : 0;
            if (count <= 0) return false;
            request.append(buffer, static_cast<size_t>(count));
        }
        const std::lock_guard lock(mutex_);
        requests_.push_back(std::move(request));
        return true;
    }

    void serve(const std::stop_token& stop) {
        for (const std::string& response : responses_) {
            if (!waitForData(serverSocket_, stop)) break;
            const int client = ::accept(serverSocket_, nullptr, nullptr);
            if (readRequest(client, stop) && !response.empty())
                (void)!::write(client, response.data(), response.size());
            else
                waitForData(client, stop);  // until the client disconnects
            ::close(client);
        }
        ::close(serverSocket_);
    }

    std::vector<std::string> responses_;
    mutable std::mutex mutex_;
    std::vector<std::string> requests_;
    int serverSocket_ = ::socket(AF_INET, SOCK_STREAM, 0);
    std::string url_;
    std::jthread thread_;
};
