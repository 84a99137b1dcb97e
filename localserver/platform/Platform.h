// The account platform's books: its users, their tokens, and the game accounts of users and guests.
// Of passwords and tokens it keeps only hashes. Api.cpp answers the client from them, Pages.cpp the
// browser.
#pragma once

#include <string>
#include <string_view>

#include "engine/values/Json.h"

class Store;

// Thrown, and answered as the platform's error reply.
struct PlatformError {
  int status;
  std::string code, message;
};

class Platform {
 public:
  // Inside a transaction.
  explicit Platform(Store& store) : store_(store) {}

  // ---- Users, each known by a key.
  std::string Register(const std::string& email, const std::string& password,
                       const std::string& name);
  std::string LogIn(const std::string& email, const std::string& password);
  // Makes the user at the first time.
  std::string LogInWith(const std::string& provider, const std::string& idToken);
  // Of the header "Authorization".
  std::string Bearer(std::string_view authorization);
  Json Profile(const std::string& user);

  // ---- Tokens.
  // The reply to a login.
  Json OpenSession(const std::string& user);
  // Each refresh token is good once.
  Json Refresh(const std::string& refreshToken);
  // The server stands in for the providers too, which believe whoever gives a name.
  std::string IdentityToken(const std::string& provider, const std::string& name);

  // ---- Game accounts. These answer the replies of their requests.
  Json CreateGuest();
  Json LogInGuest(const std::string& account, const std::string& guestToken);
  Json Preregister(const std::string& user);
  Json Restore(const std::string& user);
  Json Bind(const std::string& user, const std::string& account, const std::string& guestToken);

 private:
  Json& User(const std::string& key);
  Json& NewUser(const std::string& key, const std::string& email, const std::string& name);
  Json& Token(const std::string& token);
  std::string Issue(std::string_view kind, const std::string& owner, int seconds);
  Json& GameAccount(const std::string& id);
  std::string NewGameAccount();
  // Throws unless the token is that account's.
  Json& Guest(const std::string& id, const std::string& guestToken);
  void Give(const std::string& user, const std::string& account);
  Json GameSession(const std::string& account);

  Store& store_;
};
