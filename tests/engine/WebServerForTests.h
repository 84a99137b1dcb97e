// A web server on a free port of this machine, which answers as the test says.
#pragma once

#include <httplib.h>

#include <string>
#include <thread>

class WebServerForTests {
 public:
  httplib::Server server;

  void Start() {
    server.set_keep_alive_max_count(1);  // else stopping waits for idle connections
    port_ = server.bind_to_any_port("127.0.0.1");
    thread_ = std::thread([this] { server.listen_after_bind(); });
    while (!server.is_running()) std::this_thread::yield();
  }
  ~WebServerForTests() {
    server.stop();
    if (thread_.joinable()) thread_.join();
  }
  std::string Address(const std::string& path) const {
    return "http://127.0.0.1:" + std::to_string(port_) + path;
  }

 private:
  int port_ = 0;
  std::thread thread_;
};
