#include <gtest/gtest.h>

#include "platform/Errors.h"
#include "platform/Web.h"
#include "support/LocalServer.h"
#include "support/TemporaryFolder.h"

namespace {

struct Answer {
    std::optional<std::string> body;
    std::string whyNot;
};

std::optional<Answer> ask(WebRequest::Params params) {
    std::optional<Answer> answer;
    params.onResponse = [&](auto& body, auto& whyNot) { answer = Answer{body, whyNot}; };
    const WebRequest request(std::move(params));
    EXPECT_FALSE(answer) << "inside the call";
    LocalServer::waitUntil([&] { return answer.has_value(); });
    return answer;
}

}  // namespace

TEST(Web, AnswersWithTheDocumentOrWithWhatWentWrong) {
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
        {"one that has moved", {.url = server.url()}, "there"},
        {"one that is missing", {.url = server.url()}, {}},
        {"one that has moved to a file of ours", {.url = server.url()}, {}},
        {"one that is too long", {.url = server.url(), .maxResponseSize = 5}, {}},
        {"somebody who talks without end", {.url = server.url(), .probeOnly = true}, ""},
        {"a server that says nothing", {.url = server.url(), .timeout = 50}, {}},
        {"a file of ours", {.url = "file:///etc/hostname"}, {}},
        {"a port where nobody listens", {.url = "http://127.0.0.1:1/"}, {}},
    };
    for (const Case& each : cases) {
        const auto answer = ask(each.params);
        ASSERT_TRUE(answer) << each.what;
        EXPECT_EQ(answer->body, each.body) << each.what;
        EXPECT_EQ(answer->whyNot.empty(), answer->body.has_value()) << each.what;
    }
}

TEST(Web, ARequestMayEndBeforeAndInsideItsAnswer) {
    const LocalServer server({LocalServer::okResponse("x"), LocalServer::okResponse("x")});
    int answers = 0;
    WebRequest request({.url = server.url(), .onResponse = [&](auto&, auto&) { ++answers; }});
    Frame::advance();
    request = WebRequest({.url = server.url(), .onResponse = [&](auto&, auto&) {
                              ++answers;
                              request = {};
                          }});
    EXPECT_TRUE(LocalServer::waitUntil([&] { return answers > 0; }));
    Frame::advance();
    EXPECT_EQ(answers, 1);
}

TEST(Web, NobodyHasToHearTheAnswer) {
    const LocalServer server({LocalServer::okResponse("x"), LocalServer::okResponse("x")});
    std::string reported;
    const auto listening = Errors::onUnhandled([&](const std::string& text) { reported = text; });
    const WebRequest request({.url = server.url()});
    ask({.url = server.url()});  // by which time the first is over, too
    EXPECT_EQ(reported, "");
}

TEST(Web, SendsWhatItIsGivenAndKeepsAnAnswerInAFile) {
    const TemporaryFolder temporary(Files::Folder::kTemporary);
    const LocalServer server({LocalServer::okResponse("thanks"), LocalServer::okResponse("a picture")});
    const std::string value = "Diru & Deze\n100%";
    EXPECT_EQ(urlEncode(value), "Diru%20%26%20Deze%0A100%25");
    for (const std::string& each : {value, std::string("~-._"), std::string("\0\xff", 2), std::string()})
        EXPECT_EQ(urlDecode(urlEncode(each)), each);
    ask({.url = server.url() + "post",
         .method = "POST",
         .headers = {"X-Key: 1", "X-Bad: 1\r\nX-Forged: 2"},
         .body = value});
    ASSERT_EQ(server.requests().size(), 1U);
    const std::string question = server.requests()[0];
    EXPECT_TRUE(question.starts_with("POST /post HTTP/1.1\r\n")) << question;
    EXPECT_TRUE(question.ends_with("\r\n\r\n" + value)) << question;
    EXPECT_NE(question.find("X-Key: 1\r\n"), std::string::npos);
    EXPECT_EQ(question.find("X-Forged"), std::string::npos);

    const auto answer = ask({.url = server.url(), .file = "face.png"});
    ASSERT_TRUE(answer && answer->body);
    EXPECT_EQ(Files::read("face.png", Files::Folder::kTemporary), "a picture");
}
