/*
 * Keeps users, tokens and game accounts as JSON entries in three tables of the Store, and edits
 * them in place through references. A login of either kind yields a user's key, which OpenSession
 * turns into an access and a refresh token; Bearer later turns the access token back into the key.
 * Game accounts hang on that key or on a guest token. Refusals are thrown as PlatformError, mostly
 * before the entries concerned are changed. In a user only "profile", and in a game account only
 * "told", is meant for replies; hashes and salt lie beside them.
 */
#include "localserver/platform/Platform.h"

#include <openssl/evp.h>

#include <algorithm>
#include <cctype>
#include <stdexcept>
#include <utility>

#include "engine/input/TextEdit.h"
#include "engine/packages/BuiltInContent.h"
#include "engine/values/Random.h"
#include "localserver/ServerTime.h"
#include "localserver/Store.h"

namespace {
// In seconds; a month is 30 days, or 2,592,000.
constexpr int kHour = 3600, kMonth = 30 * 24 * kHour, kFiveMinutes = 300;
// The number is not stored with the hashes, so changing it makes the passwords already kept fail.
constexpr int kPasswordRounds = 100'000;

// Gives 64 lowercase hexadecimal digits for the 32 bytes. The result depends on secret, salt and
// rounds alone, which lets callers compare or look up by it.
std::string Hash(const std::string& secret, const std::string& salt, int rounds) {
  unsigned char bytes[32];
  if (!PKCS5_PBKDF2_HMAC(secret.data(), static_cast<int>(secret.size()),
                         reinterpret_cast<const unsigned char*>(salt.data()),
                         static_cast<int>(salt.size()), rounds, EVP_sha256(), sizeof bytes,
                         bytes)) {
    throw std::runtime_error("A hash could not be made");
  }
  std::string text;
  for (unsigned char byte : bytes) {
    // The high half of the byte comes first: 0xAF becomes "af".
    text += {"0123456789abcdef"[byte >> 4], "0123456789abcdef"[byte & 15]};
  }
  return text;
}

// Nobody can guess a token, so one round will do.
std::string TokenHash(const std::string& token) { return Hash(token, "token", 1); }

std::string KeyOf(std::string email) {
  std::ranges::transform(email, email.begin(), [](unsigned char c) { return std::tolower(c); });
  return "email:" + email;
}

bool IsEmail(const std::string& text) {
  const size_t at = text.find('@'), dot = text.rfind('.');
  return at != 0 && at != text.npos && at == text.rfind('@') && dot != text.npos && dot > at + 1 &&
         dot + 1 < text.size() && text.find(' ') == text.npos;
}

// Both are in milliseconds. A token is over at the very moment of its end.
bool IsOver(const Json& token) { return token["ends"].ToInt64() <= ServerTime(); }

void CheckProvider(const std::string& provider) {
  if (provider == "google" || provider == "apple") return;
  throw PlatformError{400, "INVALID_PROVIDER", "Unsupported provider: " + provider};
}

}  // namespace

// ---- Users

Json& Platform::User(const std::string& key) { return store_.Edit("platformUsers", key); }

Json& Platform::NewUser(const std::string& key, const std::string& email, const std::string& name) {
  const Json profile = Json::Object({{"platform_user_id", "u-" + MakeIdentifier().substr(0, 12)},
                                     {"email", email},
                                     {"display_name", name},
                                     {"email_verified", false},
                                     {"status", "active"},
                                     {"linked_providers", Json::Array()},
                                     {"created_at", ServerDate()}});
  // Replaces the whole entry, so callers check first that the key is free and add salt and
  // password hash afterwards.
  return User(key) = Json::Object({{"profile", profile}});
}

Json Platform::Profile(const std::string& user) { return User(user)["profile"]; }

std::string Platform::Register(const std::string& email, const std::string& password,
                               const std::string& name) {
  if (!IsEmail(email)) throw PlatformError{400, "INVALID_EMAIL", "Invalid email format"};
  if (Utf16Length(password) < 8) {
    throw PlatformError{400, "WEAK_PASSWORD", "Password must be at least 8 characters"};
  }
  const std::string key = KeyOf(email), salt = MakeIdentifier();
  // NewUser would overwrite an existing user, password included.
  if (!User(key).IsNull()) {
    throw PlatformError{409, "EMAIL_ALREADY_REGISTERED",
                        "Email " + email + " is already registered"};
  }
  Json& user = NewUser(key, email, name);
  user.Set("salt", salt);
  user.Set("passwordHash", Hash(password, salt, kPasswordRounds));
  return key;
}

std::string Platform::LogIn(const std::string& email, const std::string& password) {
  const Json& user = User(KeyOf(email));
  // For an unknown email the stored hash is empty text, which the 64 digits made here cannot
  // equal, so it gets the same error as a wrong password.
  if (Hash(password, user["salt"].ToText(), kPasswordRounds) != user["passwordHash"].ToText()) {
    throw PlatformError{401, "INVALID_CREDENTIALS", "Invalid email or password"};
  }
  return KeyOf(email);
}

std::string Platform::LogInWith(const std::string& provider, const std::string& idToken) {
  CheckProvider(provider);
  // Takes the token out of its entry before looking at it, so that it serves for one login only.
  const Json token = std::exchange(Token(idToken), Json());
  if (token["kind"].ToText() != provider || IsOver(token)) {
    throw PlatformError{401, "SOCIAL_LOGIN_FAILED", "Social login failed"};
  }
  const std::string name = token["owner"].ToText(), key = provider + ":" + name;
  if (User(key).IsNull()) {
    const std::string email = name + "@" + provider + ".example";
    const Json link = Json::Object(
        {{"provider_type", provider}, {"provider_email", email}, {"linked_at", ServerDate()}});
    // The first login makes the user; later ones find the key and leave the profile's name and
    // email alone.
    NewUser(key, email, name).Member("profile").Member("linked_providers").Add(link);
  }
  return key;
}

std::string Platform::Bearer(std::string_view authorization) {
  constexpr std::string_view kBearer = "Bearer ";
  if (!authorization.starts_with(kBearer)) throw PlatformError{401, "UNAUTHORIZED", "Unauthorized"};
  const Json& token = Token(std::string(authorization.substr(kBearer.size())));
  // Other kinds are stored in the same table, so a refresh token sent as a bearer is found but
  // refused here.
  if (token["kind"].ToText() != "access") {
    throw PlatformError{401, "INVALID_TOKEN", "Invalid or malformed token"};
  }
  if (IsOver(token)) throw PlatformError{401, "TOKEN_EXPIRED", "Token has expired"};
  return token["owner"].ToText();
}

// ---- Tokens

Json& Platform::Token(const std::string& token) {
  return store_.Edit("platformTokens", TokenHash(token));
}

std::string Platform::Issue(std::string_view kind, const std::string& owner, int seconds) {
  const std::string token = MakeIdentifier();
  // Stored under the token's hash; the token itself leaves only through the return value. The
  // 64-bit factor is needed: a month in milliseconds is 2,592,000,000, more than a 32-bit int
  // holds.
  Token(token) = Json::Object(
      {{"kind", kind}, {"owner", owner}, {"ends", ServerTime() + int64_t{seconds} * 1000}});
  return token;
}

Json Platform::OpenSession(const std::string& user) {
  // Set before the reply is put together, so that the user in it shows this login.
  User(user).Member("profile").Set("last_login_at", ServerDate());
  return Json::Object({{"access_token", Issue("access", user, kHour)},
                       {"refresh_token", Issue("refresh", user, kMonth)},
                       {"expires_in", kHour},
                       {"token_type", "Bearer"},
                       {"user", Profile(user)}});
}

Json Platform::Refresh(const std::string& refreshToken) {
  Json& token = Token(refreshToken);
  const std::string kind = token["kind"].ToText();
  // Asked before the expiry, so a used token is reported as revoked even after its month.
  if (kind == "revoked") throw PlatformError{401, "SESSION_REVOKED", "Session has been revoked"};
  if (kind != "refresh" || IsOver(token)) {
    throw PlatformError{401, "INVALID_REFRESH_TOKEN", "Invalid or expired refresh token"};
  }
  token.Set("kind", "revoked");
  return OpenSession(token["owner"].ToText());
}

std::string Platform::IdentityToken(const std::string& provider, const std::string& name) {
  // The provider becomes the token's kind. Without this check, one named "access" would yield a
  // token that Bearer accepts.
  CheckProvider(provider);
  if (name.empty()) throw PlatformError{400, "MISSING_FIELD", "Missing required field: name"};
  return Issue(provider, name, kFiveMinutes);
}

// ---- Game accounts

Json& Platform::GameAccount(const std::string& id) {
  return store_.Edit("platformGameAccounts", id);
}

std::string Platform::NewGameAccount() {
  const std::string id = "g-" + MakeIdentifier().substr(0, 12);
  const Json told = Json::Object({{"game_account_id", id},
                                  {"game_id", BuiltInContent::Setting("platform_game_id")},
                                  {"account_type", "guest"},
                                  {"status", "active"},
                                  {"created_at", ServerDate()}});
  GameAccount(id) = Json::Object({{"told", told}});
  return id;
}

Json& Platform::Guest(const std::string& id, const std::string& guestToken) {
  Json& account = GameAccount(id);
  if (account.IsNull())
    throw PlatformError{404, "GAME_ACCOUNT_NOT_FOUND", "Game account not found"};
  // An account made by Preregister has no guestHash, and its empty text matches no hash, so no
  // guest token opens it.
  if (account["guestHash"].ToText() != TokenHash(guestToken)) {
    throw PlatformError{401, "INVALID_GUEST_TOKEN", "Invalid guest token"};
  }
  return account;
}

// Writes the link on both sides: the user gets the account's id, the account the user's platform
// id. Bind looks at both to refuse a second link.
void Platform::Give(const std::string& user, const std::string& account) {
  User(user).Set("gameAccount", account);
  Json& told = GameAccount(account).Member("told");
  told.Set("account_type", "platform");
  told.Set("platform_user_id", Profile(user)["platform_user_id"]);
}

// Nothing here asks for the game's token again, so it is not kept.
Json Platform::GameSession(const std::string& account) {
  // The date is set before the copy for the reply is made.
  Json& told = GameAccount(account).Member("told");
  told.Set("last_login_at", ServerDate());
  return Json::Object(
      {{"game_access_token", MakeIdentifier()}, {"expires_in", kHour}, {"game_account", told}});
}

Json Platform::CreateGuest() {
  const std::string id = NewGameAccount(), guestToken = MakeIdentifier();
  // Only the hash stays here, so this reply is the one chance to tell the guest token.
  GameAccount(id).Set("guestHash", TokenHash(guestToken));
  Json reply = GameSession(id);
  reply.Remove("game_account");
  reply.Set("game_account_id", id);
  reply.Set("guest_token", guestToken);
  return reply;
}

Json Platform::LogInGuest(const std::string& account, const std::string& guestToken) {
  // Called for its checks alone; it throws if the token does not fit.
  Guest(account, guestToken);
  return GameSession(account);
}

Json Platform::Preregister(const std::string& user) {
  // Has to be read before Give, after which it would be true for everyone.
  const bool hasOne = User(user).Find("gameAccount");
  if (!hasOne) Give(user, NewGameAccount());
  const Json told = GameAccount(User(user)["gameAccount"].ToText())["told"];
  return Json::Object({{"already_registered", hasOne}, {"game_account", told}});
}

Json Platform::Restore(const std::string& user) {
  const std::string account = User(user)["gameAccount"].ToText();
  if (!account.empty()) return GameSession(account);
  throw PlatformError{404, "NO_GAME_ACCOUNT_TO_RESTORE",
                      "No game account found for this platform user in this game"};
}

Json Platform::Bind(const std::string& user, const std::string& account,
                    const std::string& guestToken) {
  // Guest proves the token first, so only its holder learns that the account is bound. Both
  // conflicts are ruled out before Give writes.
  if (Guest(account, guestToken)["told"].Find("platform_user_id")) {
    throw PlatformError{409, "GAME_ACCOUNT_ALREADY_BOUND",
                        "This game account is already bound to a platform account"};
  }
  if (User(user).Find("gameAccount")) {
    throw PlatformError{409, "GAME_ACCOUNT_ALREADY_EXISTS_FOR_PLATFORM_USER",
                        "A game account already exists for this platform user in this game"};
  }
  Give(user, account);
  return Json::Object({{"game_account", GameAccount(account)["told"]}});
}
