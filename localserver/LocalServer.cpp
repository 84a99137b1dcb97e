/*
 * Runs an HTTP server on this machine in a thread of its own and answers the client from handlers,
 * from stored files or with failures that were ordered beforehand. A request goes through Answer,
 * which takes the ordered misbehaviour, waits, lets Respond fill in the answer and waits again.
 * The wire deciphers and enciphers for game server functions, and handlers run inside a
 * transaction of the store. Requests come on many threads at once, so the lists of what was asked,
 * told, remembered and planned are shared under one mutex, which is not held while a handler runs.
 */
#include "localserver/LocalServer.h"

#include <httplib.h>
#include <sys/socket.h>

#include <chrono>
#include <exception>
#include <stdexcept>

#include "core/files/DeEncode.h"
#include "core/texts/ReplaceAll.h"
#include "engine/Log.h"
#include "engine/files/Files.h"
#include "engine/files/SafePath.h"
#include "engine/packages/BuiltInContent.h"
#include "localserver/Account.h"
#include "localserver/Captcha.h"
#include "localserver/Collection.h"
#include "localserver/Damage.h"
#include "localserver/Handler.h"
#include "localserver/People.h"
#include "localserver/ServerTime.h"
#include "localserver/WebHandler.h"
#include "localserver/Words.h"

namespace {
// Without the character set the library would pack answers, for seconds where they are large.
constexpr const char* kJson = "application/json; charset=utf-8";
constexpr const char* kBytes = "application/octet-stream";

// The game server's functions stand at the top; everything else has a folder.
bool IsGameServer(const httplib::Request& request, const std::string& path) {
  return request.method == "POST" && path.find('/') == path.npos;
}

// A web page can make its own name lead here. The browser, which still sends that name, would let
// it read the answers.
bool IsMeant(const httplib::Request& request) {
  const std::string host = request.get_header_value("Host");
  // Cuts off the port; without a colon rfind gives npos and the whole name is kept.
  const std::string name = host.substr(0, host.rfind(':'));
  return name == "127.0.0.1" || name == "localhost";
}

// The client only learns that something went wrong.
void TellFailure(const httplib::Request& request, httplib::Response& response,
                 std::exception_ptr failure) {
  response.status = 500;
  try {
    std::rethrow_exception(failure);
  } catch (const std::exception& problem) {
    LogError("The local server's answer to " + request.path + " failed: " + problem.what());
  } catch (...) {
    LogError("The local server's answer to " + request.path + " failed");
  }
}

WebCall WebCallOf(LocalServer& server, const httplib::Request& request) {
  return {server,
          request.get_header_value("Authorization"),
          {request.params.begin(), request.params.end()},
          Json::Parse(request.body)};
}
}  // namespace

LocalServer::LocalServer(Options options)
    : options_(std::move(options)),
      store_(options_.accounts),
      server_(std::make_unique<httplib::Server>()) {
  if (options_.content.empty()) options_.content = BuiltInContent::Folder() + "/..";
  auto answer = [this](const httplib::Request& request, httplib::Response& response) {
    Answer(request, response);
  };
  server_->Get(".*", answer);
  server_->Post(".*", answer);
  server_->set_exception_handler(TellFailure);
  server_->set_keep_alive_max_count(1);  // else stopping waits for idle connections
  // Each connection takes a thread, also one over which nothing comes.
  constexpr size_t kConnections = 100;
  // In seconds. A connection over which nothing comes gives its thread back after that; otherwise
  // a hundred of them would block the server.
  constexpr int kPatience = 2;
  server_->new_task_queue = [] { return new httplib::ThreadPool(kConnections); };
  server_->set_read_timeout(kPatience);
  // The library would share the port with another server, which then gets every other request.
  server_->set_socket_options([](int socket) {
    const int yes = 1;
    setsockopt(socket, SOL_SOCKET, SO_REUSEADDR, &yes, sizeof yes);
  });
  // Binding happens here and not in the thread, so that the constructor can throw and the port is
  // known when it returns. For port 0 the system chooses a free one.
  if (options_.port == 0) {
    port_ = server_->bind_to_any_port("127.0.0.1");
  } else if (server_->bind_to_port("127.0.0.1", options_.port)) {
    port_ = options_.port;
  }
  if (port_ <= 0) {
    throw std::runtime_error("Port " + std::to_string(options_.port) + " is taken");
  }
  // The loop after this waits until the server runs, so that a request right after construction is
  // taken.
  thread_ = std::thread([this] { server_->listen_after_bind(); });
  while (!server_->is_running()) std::this_thread::yield();
}

LocalServer::~LocalServer() {
  {
    std::lock_guard lock(mutex_);
    // Set under the lock that Wait holds while it checks, so no waiting answer misses it. They
    // must all end before the thread can be joined, also the silent ones that would otherwise wait
    // for years.
    isStopping_ = true;
  }
  stopping_.notify_all();
  server_->stop();
  thread_.join();
}

std::string LocalServer::Host() const { return "127.0.0.1:" + std::to_string(port_); }
std::string LocalServer::Address() const { return "http://" + Host() + "/"; }

std::optional<std::string> LocalServer::Served(std::string_view path) const {
  std::optional<std::string> file = SafePath(options_.content + "/served", path);
  return file ? ReadFile(*file) : std::nullopt;
}

std::vector<std::string> LocalServer::Asked() const {
  std::lock_guard lock(mutex_);
  return asked_;
}

Json LocalServer::Told(std::string_view function) const {
  std::lock_guard lock(mutex_);
  auto told = told_.find(function);
  return told == told_.end() ? Json() : told->second;
}

void LocalServer::Answer(const httplib::Request& request, httplib::Response& response) {
  std::string path = request.path.substr(1);
  if (!IsMeant(request)) {
    response.status = 403;
    return;
  }
  if (path == "misbehave") {
    // Any page in a browser of this machine can send requests here; a browser says whose they are.
    if (request.method != "POST" || request.has_header("Origin")) {
      response.status = 403;
      return;
    }
    Misbehaviour how;
    ReadJson(request.body, how);
    return Misbehave(std::move(how));
  }
  // Orders to misbehave have returned above, so they are neither listed in asked_ nor use up a
  // planned failure.
  const Misbehaviour how = TakeMisbehaviour(path).value_or(Misbehaviour());
  Wait(how.delay);
  Respond(request, path, how, response);
  // The response is sent when this method returns, so the lag holds it back although a handler's
  // changes are already made.
  Wait(how.lag);
}

void LocalServer::Respond(const httplib::Request& request, const std::string& path,
                          Misbehaviour how, httplib::Response& response) {
  // A planned status, error, refusal or reply returns before any handler is looked for, so no
  // handler changes an account.
  if (how.status) {
    response.status = how.status;
    if (how.nonsense) LoseAnswer(how, response);
    return;
  }
  if (!how.error.empty()) return response.set_content(GameServerWire::WriteError(how.error), kJson);
  if (how.refusal) {
    // Becomes a planned reply, so that AnswerWith enciphers it like a real one.
    how.reply = Json::Object({{"errorCode", how.refusal}, {"result", "Not today."}}).Write();
  }
  // Does not end the request, which goes on to be answered below.
  if (!how.captcha.empty()) Memory<Captcha>().Demand(how.captcha);

  if (!how.reply.empty()) return response.set_content(AnswerWith(how.reply, request, path), kBytes);

  if (const WebHandler::Answer* answer = WebHandler::Find(path)) {
    WebReply reply{};
    store_.Transact([&] { reply = (*answer)(WebCallOf(*this, request)); });
    // Checked after the handler has run: its work is done and only the answer gets lost, as when a
    // connection breaks.
    if (how.LosesAnswer()) return LoseAnswer(how, response);
    response.status = reply.status;
    return response.set_content(reply.body, reply.type);
  }
  // MakeAnswer sets another type when it serves a file.
  const char* type = kJson;
  std::optional<std::string> answer = MakeAnswer(request, path, how, type);
  if (how.LosesAnswer()) return LoseAnswer(how, response);
  if (answer) return response.set_content(*answer, type);
  response.status = 404;
}

std::optional<std::string> LocalServer::MakeAnswer(const httplib::Request& request,
                                                   const std::string& path, const Misbehaviour& how,
                                                   const char*& type) {
  if (IsGameServer(request, path)) return AnswerGameServer(path, request.body, how);
  // Neither the game server's functions nor the files behind them are to be had in any other way.
  if (path.find('/') != path.npos && Handler::Find(path)) {
    return FindAnswer({*this, path, Json::Parse(request.body), {}}).Write();
  }
  type = kBytes;
  return path.starts_with("config/") ? AnswerConfiguration(path) : Served(path);
}

std::string LocalServer::AnswerWith(const std::string& reply, const httplib::Request& request,
                                    const std::string& path) {
  if (!IsGameServer(request, path)) return reply;
  GameServerWire::Request read;
  // The request is read even though the reply is fixed, since its session is needed to encipher
  // the answer; an error found there goes out instead of the reply.
  const std::string error = wire_.Read(path, request.body, read);
  if (!error.empty()) return GameServerWire::WriteError(error);
  // Made into a text value and not parsed, so Write sends it just as it was given.
  return wire_.Write(path, read.sessionID, Json(reply));
}

std::optional<std::string> LocalServer::AnswerGameServer(const std::string& function,
                                                         const std::string& body,
                                                         const Misbehaviour& how) {
  GameServerWire::Request request;
  const std::string error = wire_.Read(function, body, request);
  if (!error.empty()) return GameServerWire::WriteError(error);
  {
    std::lock_guard lock(mutex_);
    // Keeps the latest parameters of each function, and only from requests that Read has accepted.
    told_[function] = request.parameters;
  }
  Json reply = Carry({*this, function, request.parameters, request.sessionID}, how);
  if (reply.IsNull()) return std::nullopt;
  // Carry has already remembered the whole reply, so the same request sent again can still get it
  // undamaged.
  if (how.damage) reply = Damage(std::move(reply), how.damage);
  return wire_.Write(function, request.sessionID, reply);
}

void LocalServer::Book(const Call& call, const Json& reply, const Misbehaviour& how) {
  const bool onlyTells = call.path == "GetUserData" || call.path.starts_with("Login");
  if (onlyTells || (reply["item"].IsNull() && reply["userdata"].IsNull())) return;
  Json parameters = call.parameters;
  // Without the token, two requests for the same thing give the same hash.
  parameters.Remove("token");
  const auto delay = static_cast<int64_t>(how.delay * 1000);
  const auto lag = static_cast<int64_t>(how.lag * 1000);
  const std::lock_guard lock(mutex_);
  // Covers the request's whole stay, as the delay is over and the lag still to come: with 0.5 and
  // 2 seconds, from 500 ms before now until 2000 ms after.
  bookings_.push_back({call.path, std::hash<std::string>()(parameters.Write()),
                       ServerTime() - delay, ServerTime() + lag});
}

std::vector<LocalServer::Booking> LocalServer::Bookings() const {
  const std::lock_guard lock(mutex_);
  return bookings_;
}

Json LocalServer::Carry(const Call& call, const Misbehaviour& how) {
  // Without a session nothing is remembered, and each request is answered anew.
  if (call.sessionID.empty()) return FindAnswer(call);
  std::string request = call.path + " " + call.parameters["UID"].ToText() + " " +
                        std::to_string(call.parameters["token"].ToInt());
  {
    std::lock_guard lock(mutex_);
    for (const auto& [known, reply] : replies_) {
      // The same function, player and token mean the same request sent again: it gets the first
      // reply, and the handler does not run again.
      if (known == request) return reply;
    }
  }
  // Done without the lock, so that other requests go on meanwhile and Book can lock mutex_ itself.
  Json reply = FindAnswer(call);
  Book(call, reply, how);
  constexpr size_t kRemembered = 50;
  std::lock_guard lock(mutex_);
  replies_.emplace_back(request, reply);
  // With the 51st reply the oldest is forgotten, and its request would be carried out again.
  if (replies_.size() > kRemembered) replies_.pop_front();
  return reply;
}

void LocalServer::ChangeAccount(const std::string& uid,
                                const std::function<void(Account&)>& change) {
  // No request stands behind this, so the call carries only the server.
  const Call call{*this, {}, {}, {}};
  store_.Transact([&] {
    Account account(call, uid);
    change(account);
    // What is derived from the account is worked out again in the same transaction as the change.
    KeepCollection(account);
    KeepTotals(account);
    account.CountBadges();
  });
}

Json LocalServer::FindAnswer(const Call& call) {
  if (const Handler::Answer* answer = Handler::Find(call.path)) {
    Json reply;
    // A Refusal or a failing store becomes an ordinary reply; other exceptions go on to
    // TellFailure, which answers with status 500.
    try {
      store_.Transact([&] { reply = (*answer)(call); });
    } catch (const Refusal& refusal) {
      reply = Account::Refuse(refusal);
    } catch (const Store::Failure& failure) {
      LogError(failure.what());
      reply = Account::Refuse(-1, "The harbour's books cannot be written in just now.");
    }
    return Spoken(call, reply);
  }
  // Without a handler a stored answer is looked for; if there is none either, the null ends in
  // status 404.
  std::optional<std::string> file = SafePath(options_.content + "/answers", call.path + ".json");
  std::optional<std::string> text = file ? ReadFile(*file) : std::nullopt;
  return text ? Json::Parse(ReplaceAll(*text, "[server]", Host())) : Json();
}

// The packed configuration with this server in place of the one that it names.
std::optional<std::string> LocalServer::AnswerConfiguration(const std::string& path) const {
  std::optional<std::string> enciphered = Served(path);
  if (!enciphered) return std::nullopt;
  const std::string& key = BuiltInContent::Setting("dataKey");
  Json configuration = Json::Parse(DeEncode::DecryptFast(*enciphered, key));
  configuration.Set("game_server_protocol", "http");
  configuration.Set("game_server_address", "127.0.0.1");
  configuration.Set("game_server_port", std::to_string(port_));
  // Enciphered with the same key again, so the client reads it like the packed one.
  return DeEncode::EncryptFast(configuration.Write(), key);
}

void LocalServer::Misbehave(Misbehaviour how) {
  std::lock_guard lock(mutex_);
  misbehaviours_.push_back(std::move(how));
}

void LocalServer::Behave() {
  std::lock_guard lock(mutex_);
  misbehaviours_.clear();
  // Otherwise the weather would go on making failures after the planned ones are gone.
  weather_ = {};
}

void LocalServer::Brew(Weather weather) {
  std::lock_guard lock(mutex_);
  weather_ = std::move(weather);
}

std::optional<Misbehaviour> LocalServer::TakeMisbehaviour(const std::string& path) {
  std::lock_guard lock(mutex_);
  asked_.push_back(path);
  for (Misbehaviour& how : misbehaviours_) {
    // 0 is used up and a negative number lasts for ever: an entry with times 2 serves two requests
    // and is then passed over. An entry without a path fits all requests.
    if (how.times == 0 || (!how.path.empty() && how.path != path)) continue;
    if (how.times > 0) --how.times;
    return how;
  }
  // Asked only when no planned entry fits, and under the lock, so it must not call methods that
  // lock mutex_.
  return weather_ ? weather_(path) : std::nullopt;
}

void LocalServer::LoseAnswer(const Misbehaviour& how, httplib::Response& response) {
  // Far longer than anybody waits, so in practice it lasts until the destructor sets isStopping_.
  if (how.silent) Wait(1e9);
  if (how.nonsense) response.set_content("<html><h1>Welcome to our hotel</h1></html>", "text/html");
  if (how.cut) {
    // Promises 1000 bytes, sends 11 and then gives up, so the client sees the answer break off in
    // the middle.
    response.set_content_provider(1000, kJson, [](size_t, size_t, httplib::DataSink& sink) {
      sink.write("{\"result\":\"", 11);
      return false;
    });
  }
}

void LocalServer::Wait(double seconds) {
  if (seconds <= 0) return;
  int64_t end = ServerTime() + static_cast<int64_t>(seconds * 1000);
  // wait_for lets go of the mutex while it sleeps, so other requests are answered meanwhile.
  std::unique_lock lock(mutex_);
  // No two come at the same moment, so their order is certain.
  while (!late_.insert(end).second) ++end;
  // The clock may be a test's, which nobody wakes up for.
  while (!isStopping_ && ServerTime() < end) stopping_.wait_for(lock, std::chrono::milliseconds(1));
  // `end` may have been moved to a free moment above, so this removes the entry of this answer and
  // no other.
  late_.erase(end);
}

std::vector<int64_t> LocalServer::LateAnswers() const {
  const std::lock_guard lock(mutex_);
  // upper_bound leaves out what is due now: with 5000 and 5001 in the set and the clock at 5000,
  // only 5001 is told.
  return {late_.upper_bound(ServerTime()), late_.end()};
}
