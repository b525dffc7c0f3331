#include <gtest/gtest.h>

#include "platform/Errors.h"
#include "platform/Web.h"
#include "support/LocalServer.h"
#include "support/TemporaryFolder.h"

namespace {

struct Response {
    std::optional<std::string> body;
    std::string whyNot;
};

std::optional<Response> send(WebRequest::Params params) {
    std::optional<Response> response;
    params.onResponse = [&](auto& body, auto& whyNot) { response = Response{body, whyNot}; };
    const WebRequest request(std::move(params));
    EXPECT_FALSE(response) << "called before the next frame";
    LocalServer::waitUntil([&] { return response.has_value(); });
    return response;
}

}  // namespace

TEST(Web, ReturnsTheDocumentOrTheReasonOfTheError) {
    const LocalServer server(
        {LocalServer::okResponse("{\"a\": 1}"),
         "HTTP/1.1 302 Found\r\nLocation: /there\r\nContent-Length: 0\r\n\r\n",
         LocalServer::okResponse("there"), "HTTP/1.1 404 Not Found\r\nContent-Length: 4\r\n\r\noops",
         "HTTP/1.1 302 Found\r\nLocation: file:///etc/hostname\r\nContent-Length: 0\r\n\r\n",
         LocalServer::okResponse("much too long"),
         "HTTP/1.1 200 OK\r\nContent-Length: 99999999\r\n\r\nand so on", ""});
    struct Case {
        const char* what;
        WebRequest::Params params;
        std::optional<std::string> body;
    };
    const Case cases[] = {
        {"a document", {.url = server.url()}, "{\"a\": 1}"},
        {"a redirect", {.url = server.url()}, "there"},
        {"a missing document", {.url = server.url()}, {}},
        {"a redirect to a local file", {.url = server.url()}, {}},
        {"a document that is too long", {.url = server.url(), .maxResponseSize = 5}, {}},
        {"an endless response", {.url = server.url(), .probeOnly = true}, ""},
        {"a server that doesn't respond", {.url = server.url(), .timeout = 50}, {}},
        {"a local file", {.url = "file:///etc/hostname"}, {}},
        {"a closed port", {.url = "http://127.0.0.1:1/"}, {}},
    };
    for (const Case& each : cases) {
        const auto response = send(each.params);
        ASSERT_TRUE(response) << each.what;
        EXPECT_EQ(response->body, each.body) << each.what;
        EXPECT_EQ(response->whyNot.empty(), response->body.has_value()) << each.what;
    }
}

TEST(Web, RequestsMayBeDestroyedBeforeAndDuringTheResponse) {
    const LocalServer server({LocalServer::okResponse("x"), LocalServer::okResponse("x")});
    int responses = 0;
    WebRequest request({.url = server.url(), .onResponse = [&](auto&, auto&) { ++responses; }});
    Frame::advance();
    request = WebRequest({.url = server.url(), .onResponse = [&](auto&, auto&) {
                              ++responses;
                              request = {};
                          }});
    EXPECT_TRUE(LocalServer::waitUntil([&] { return responses > 0; }));
    Frame::advance();
    EXPECT_EQ(responses, 1);
}

TEST(Web, WorksWithoutAResponseListener) {
    const LocalServer server({LocalServer::okResponse("x"), LocalServer::okResponse("x")});
    std::string reported;
    const auto listening = Errors::onUnhandled([&](const std::string& text) { reported = text; });
    const WebRequest request({.url = server.url()});
    send({.url = server.url()});  // when this returns, the first request has ended, too
    EXPECT_EQ(reported, "");
}

TEST(Web, EncodesDataAndSavesResponsesInFiles) {
    const TemporaryFolder temporary(Files::Folder::kTemporary);
    const LocalServer server({LocalServer::okResponse("thanks"), LocalServer::okResponse("a picture")});
    const std::string value = "Diru & Deze\n100%";
    EXPECT_EQ(urlEncode(value), "Diru%20%26%20Deze%0A100%25");
    for (const std::string& each : {value, std::string("~-._"), std::string("\0\xff", 2), std::string()})
        EXPECT_EQ(urlDecode(urlEncode(each)), each);
    send({.url = server.url() + "post",
          .method = "POST",
          .headers = {"X-Key: 1", "X-Bad: 1\r\nX-Forged: 2"},
          .body = value});
    ASSERT_EQ(server.requests().size(), 1U);
    const std::string sent = server.requests()[0];
    EXPECT_TRUE(sent.starts_with("POST /post HTTP/1.1\r\n")) << sent;
    EXPECT_TRUE(sent.ends_with("\r\n\r\n" + value)) << sent;
    EXPECT_NE(sent.find("X-Key: 1\r\n"), std::string::npos);
    EXPECT_EQ(sent.find("X-Forged"), std::string::npos);

    const auto response = send({.url = server.url(), .file = "face.png"});
    ASSERT_TRUE(response && response->body);
    EXPECT_EQ(Files::read("face.png", Files::Folder::kTemporary), "a picture");
}
