// Everything that the client talks to, for this machine: game server, content server, remote
// configuration and portals. The program `localserver` runs one; tests make their own.
//
//   LocalServer server;
//   server.Misbehave({.path = "GetUserData", .status = 502});
//
// A request is answered by the code registered for its address (Handler.h), else, for the game
// server, by the file answers/FUNCTION.json, in which "[server]" stands for the server's own host
// and port, and for all others from the packed content. Requests may come at the same time.
#pragma once

#include <condition_variable>
#include <deque>
#include <functional>
#include <map>
#include <memory>
#include <mutex>
#include <optional>
#include <set>
#include <string>
#include <string_view>
#include <thread>
#include <typeindex>
#include <vector>

#include "localserver/GameServerWire.h"
#include "localserver/Misbehaviour.h"
#include "localserver/Store.h"

namespace httplib {
class Server;
struct Request;
struct Response;
}  // namespace httplib

class Account;
struct Call;

class LocalServer {
 public:
  struct Options {
    int port = 0;  // 0 takes a free one
    // Where the packer put "served" and "answers"; "content" beside the program unless set.
    std::string content;
    // The database that keeps its records from one run to the next; in memory unless set.
    std::string accounts;
  };
  // Listens when this returns; throws std::runtime_error when the port or the database is taken, or
  // the database is damaged.
  explicit LocalServer(Options options);
  LocalServer() : LocalServer(Options()) {}
  ~LocalServer();
  LocalServer(const LocalServer&) = delete;

  int Port() const { return port_; }
  // "127.0.0.1:8040", and "http://127.0.0.1:8040/"
  std::string Host() const;
  std::string Address() const;
  const Options& GetOptions() const { return options_; }
  GameServerWire& Wire() { return wire_; }
  // A file that the content server hands out; none when there is no such file.
  std::optional<std::string> Served(std::string_view path) const;

  // For handlers, which run inside a transaction.
  Store& Records() { return store_; }
  // For everybody else: reads or changes a player's account in a transaction of its own.
  void ChangeAccount(const std::string& uid, const std::function<void(Account&)>& change);

  void Misbehave(Misbehaviour how);
  void Behave();
  // What else each request meets, by its address. Until the next Behave.
  using Weather = std::function<std::optional<Misbehaviour>(const std::string& path)>;
  void Brew(Weather weather);
  // The addresses that were asked for, in order.
  std::vector<std::string> Asked() const;
  // What came along with the latest call of a function of the game server.
  Json Told(std::string_view function) const;
  // When the answers come that are held back now, the next one first, in milliseconds of
  // ServerTime.
  std::vector<int64_t> LateAnswers() const;

  // A request by which something of a player's has changed hands, in milliseconds of ServerTime.
  struct Booking {
    std::string function;
    size_t parameters;  // a digest
    int64_t asked, answered;
  };
  std::vector<Booking> Bookings() const;

  // What handlers remember only while the server runs: one object of each type, made when first
  // needed and gone with the server.
  template <typename T>
  T& Memory() {
    std::lock_guard lock(memoryMutex_);
    std::shared_ptr<void>& memory = memories_[typeid(T)];
    if (!memory) memory = std::make_shared<T>();
    return *static_cast<T*>(memory.get());
  }

 private:
  void Answer(const httplib::Request& request, httplib::Response& response);
  void Respond(const httplib::Request& request, const std::string& path, Misbehaviour how,
               httplib::Response& response);
  std::optional<std::string> MakeAnswer(const httplib::Request& request, const std::string& path,
                                        const Misbehaviour& how, const char*& type);
  std::string AnswerWith(const std::string& reply, const httplib::Request& request,
                         const std::string& path);
  std::optional<std::string> AnswerGameServer(const std::string& function, const std::string& body,
                                              const Misbehaviour& how);
  // What the game server does for a request. One that is sent again is not carried out again.
  Json Carry(const Call& call, const Misbehaviour& how);
  void Book(const Call& call, const Json& reply, const Misbehaviour& how);
  std::optional<std::string> AnswerConfiguration(const std::string& path) const;
  // Null where neither code nor a file answers.
  Json FindAnswer(const Call& call);

  std::optional<Misbehaviour> TakeMisbehaviour(const std::string& path);
  void LoseAnswer(const Misbehaviour& how, httplib::Response& response);
  void Wait(double seconds);

  Options options_;
  Store store_;
  int port_ = 0;
  std::unique_ptr<httplib::Server> server_;
  std::thread thread_;
  GameServerWire wire_;

  mutable std::mutex mutex_;
  std::condition_variable stopping_;
  bool isStopping_ = false;
  std::vector<Misbehaviour> misbehaviours_;
  Weather weather_;
  std::vector<std::string> asked_;
  std::map<std::string, Json, std::less<>> told_;
  std::vector<Booking> bookings_;
  std::set<int64_t> late_;

  // The latest replies, by who asked and by the token of the request.
  std::deque<std::pair<std::string, Json>> replies_;

  std::mutex memoryMutex_;
  std::map<std::type_index, std::shared_ptr<void>> memories_;
};
