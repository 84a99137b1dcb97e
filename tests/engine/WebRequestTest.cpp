/*
 * Puts WebRequest through its outcomes against a local httplib server, without touching the
 * network outside. The fixture registers one route per behaviour (echo, damaged gzip, cut body,
 * slow answer, refusal) and then starts the server. A test builds a request on a route's address,
 * sends it, polls with Wait until it is done, and then reads outcome, error or body. The refused
 * requests are the exception: they must have failed by the time Send returns.
 */
#include <gtest/gtest.h>

#include <chrono>
#include <thread>
#include <vector>

#include "engine/WebServerForTests.h"
#include "engine/web/WebRequest.h"

using namespace std::chrono_literals;
using Outcome = WebRequest::Outcome;

namespace {
// Polls once a millisecond for up to 20 s, so a hanging request becomes a failure. The ASSERT
// leaves just this helper; the calling test still goes on to its own checks.
void Wait(const WebRequest& request) {
  auto end = std::chrono::steady_clock::now() + 20s;
  while (!request.IsDone() && std::chrono::steady_clock::now() < end) {
    std::this_thread::sleep_for(1ms);
  }
  ASSERT_TRUE(request.IsDone());
}

class WebRequestTest : public testing::Test {
 protected:
  void SetUp() override {
    web.server.Get("/echo", [](const httplib::Request& request, httplib::Response& response) {
      response.set_content(request.get_header_value("question"), "text/plain");
    });
    web.server.Post("/echo", [](const httplib::Request& request, httplib::Response& response) {
      response.set_content(request.body, "application/octet-stream");
    });
    web.server.Get("/damaged", [](const httplib::Request&, httplib::Response& response) {
      // The header promises gzip over plain text, so the transfer succeeds and the unpacking
      // fails.
      response.set_header("Content-Encoding", "gzip");
      response.set_content("this is no gzip at all", "text/plain");
    });
    web.server.Get("/cut", [](const httplib::Request&, httplib::Response& response) {
      // Announces 1000 bytes, writes 5 and returns false, which makes httplib break off the
      // transfer.
      response.set_content_provider(1000, "text/plain", [](size_t, size_t, httplib::DataSink& to) {
        to.write("short", 5);
        return false;
      });
    });
    web.server.Get("/slow", [](const httplib::Request&, httplib::Response& response) {
      std::this_thread::sleep_for(400ms);
      response.set_content("late", "text/plain");
    });
    web.server.Get("/refuse", [](const httplib::Request&, httplib::Response& response) {
      response.status = 403;
      response.set_content("because", "text/plain");
    });
    web.Start();
  }

  WebRequest Ask(const std::string& path) {
    WebRequest request = WebRequest::Get(web.Address(path));
    request.Send();
    return request;
  }

  WebServerForTests web;
};
}  // namespace

TEST_F(WebRequestTest, CarriesHeadersAndRawBodiesBothWays) {
  WebRequest get = WebRequest::Get(web.Address("/echo"));
  get.SetHeader("question", "who goes there?");
  get.Send();
  std::string bytes(300000, '\0');
  // The factor 7 is odd, so a block of 256 holds all byte values, zero and line breaks included.
  // The second term shifts each block by one: byte 0 is 0, byte 256 is 1793, which wraps to 1. A
  // lost block therefore shows.
  for (size_t i = 0; i < bytes.size(); ++i) bytes[i] = static_cast<char>(i * 7 + i / 256);
  WebRequest post = WebRequest::Post(web.Address("/echo"), bytes);
  post.Send();
  Wait(get);
  Wait(post);
  EXPECT_EQ(get.Body(), "who goes there?");
  EXPECT_TRUE(post.Succeeded()) << post.Error();
  EXPECT_EQ(post.Progress(), 1);
  // Compared inside EXPECT_TRUE, so that a failure does not print 300000 raw bytes.
  EXPECT_TRUE(post.TakeBody() == bytes);
}

TEST_F(WebRequestTest, TellsHowItEnded) {
  struct {
    const char* path;
    Outcome outcome;
    const char* error;
  } cases[] = {
      {"/missing", Outcome::ProtocolError, "404"},
      {"/refuse", Outcome::ProtocolError, "403"},
      {"/damaged", Outcome::UnreadableData, ""},
      {"/cut", Outcome::ConnectionError, ""},
  };
  for (const auto& [path, outcome, error] : cases) {
    WebRequest request = Ask(path);
    Wait(request);
    EXPECT_EQ(request.GetOutcome(), outcome) << path;
    EXPECT_TRUE(request.Error().starts_with(error)) << path << ": " << request.Error();
    EXPECT_FALSE(request.Error().empty()) << path;
  }
}

TEST_F(WebRequestTest, RunsManyAtOnceAndReleasesTheUnfinished) {
  auto start = std::chrono::steady_clock::now();
  {
    std::vector<WebRequest> dropped;
    for (int i = 0; i < 3; ++i) dropped.push_back(Ask("/slow"));
  }
  std::vector<WebRequest> kept;
  for (int i = 0; i < 4; ++i) kept.push_back(Ask("/slow"));
  for (const WebRequest& request : kept) Wait(request);
  for (const WebRequest& request : kept) EXPECT_EQ(request.Body(), "late");
  // Four answers of 400 ms in a row would take 1600 ms, so the limit holds only if the requests
  // overlap and the dropped ones hold nothing up.
  EXPECT_LT(std::chrono::steady_clock::now() - start, 1500ms);
}

TEST_F(WebRequestTest, KeepsItsTimeLimit) {
  WebRequest request = WebRequest::Get(web.Address("/slow"));
  request.SetTimeLimit(0.05);
  request.Send();
  Wait(request);
  EXPECT_EQ(request.GetOutcome(), Outcome::ConnectionError);
}

TEST_F(WebRequestTest, RefusesWhatMustNotBeSent) {
  // The second address begins like a loopback number but is a host name, so comparing the first
  // digits is not enough.
  for (const char* address : {"http://example.org/", "http://127.example.org/",
                              "file:///etc/hostname", "ftp://localhost/", "not an address", ""}) {
    WebRequest request = WebRequest::Get(address);
    request.Send();
    EXPECT_EQ(request.GetOutcome(), Outcome::ConnectionError) << address;
  }
  WebRequest smuggler = WebRequest::Get(web.Address("/echo"));
  // The line break would end this header and begin a second one.
  smuggler.SetHeader("question", "a\r\nadmin: yes");
  smuggler.Send();
  EXPECT_EQ(smuggler.GetOutcome(), Outcome::ConnectionError);
}
