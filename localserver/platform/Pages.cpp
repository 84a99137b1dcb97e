// The account platform's web site: the treaty, and the login that sends the player back into the
// game by a link.
#include "core/texts/ReplaceAll.h"
#include "engine/packages/BuiltInContent.h"
#include "engine/values/TextFormat.h"
#include "engine/web/PercentEncoding.h"
#include "localserver/LocalServer.h"
#include "localserver/WebHandler.h"
#include "localserver/platform/Platform.h"

namespace {

// The ampersand has to go first, or those of the other replacements would be escaped again: "a<b"
// would end as "a&amp;lt;b". Single quotes stay as they are, so attributes filled with this need
// double quotes.
std::string Escaped(std::string text) {
  return ReplaceAll(ReplaceAll(ReplaceAll(std::move(text), "&", "&amp;"), "<", "&lt;"), "\"",
                    "&quot;");
}

// Title and body go into the page as they are; the caller escapes what came from outside.
WebReply Page(std::string_view title, std::string_view body, int status = 200) {
  return WebReply::Page(
      Format("<!doctype html><meta charset=\"utf-8\"><title>{0}</title><h1>{0}</h1>\n{1}\n", title,
             body),
      status);
}

// Tokens go nowhere else, whatever a link to the page asks for.
std::string ReturnAddress() { return BuiltInContent::Setting("platform_link_scheme") + "://auth"; }

// Without a provider the form asks for email and password, with one only for a name. The hidden
// fields carry platform and state on to return.html, which would otherwise not learn them.
WebReply LoginForm(const WebCall& call, const std::string& problem = "", int status = 200) {
  const std::string provider = call.Query("platform");
  const std::string fields = provider.empty() ? R"(<p><label>Account <input name="email"></label>
<p><label>Password <input name="password" type="password"></label>)"
                                              : "<p><label>Your name at " + Escaped(provider) +
                                                    R"( <input name="name"></label>)";
  return Page("Log in",
              Format(R"(<p>{0}<form method="post" action="return.html">{1}
<input type="hidden" name="platform" value="{2}"><input type="hidden" name="state" value="{3}">
<p><button>Log in</button></form>)",
                     Escaped(problem), fields, Escaped(provider), Escaped(call.Query("state"))),
              status);
}

// What the link tells the game: the platform's tokens, or the provider's word for who it is.
std::string Proof(const WebCall& call) {
  Platform platform(call.server.Records());
  const std::string provider = call.Query("platform");
  if (!provider.empty()) {
    // This comes before the link is put together because it throws for an unknown provider. What
    // gets into the link is therefore "google" or "apple" and needs no encoding.
    const std::string token = platform.IdentityToken(provider, call.Query("name"));
    return "provider=" + provider + "&id_token=" + token;
  }
  const Json session =
      platform.OpenSession(platform.LogIn(call.Query("email"), call.Query("password")));
  return "access_token=" + session["access_token"].ToText() +
         "&refresh_token=" + session["refresh_token"].ToText();
}

const WebHandler login("platform/login.html", [](const WebCall& call) {
  // The address has to match exactly. It is only compared, for the link itself is built from
  // ReturnAddress.
  if (call.Query("redirect_uri") == ReturnAddress()) return LoginForm(call);
  return Page("Log in", "<p>This page has to be opened by the game.", 400);
});

const WebHandler back("platform/return.html", [](const WebCall& call) {
  try {
    // The state is text from the request, so it is encoded: a bare "&" in it would begin another
    // parameter. Proof throws before any link exists if the login fails.
    const std::string link =
        ReturnAddress() + "?state=" + PercentEncode(call.Query("state")) + "&" + Proof(call);
    return Page("Welcome", Format(R"(<meta http-equiv="refresh" content="0;url={0}">
<p><a href="{0}">Back to the game</a>)",
                                  Escaped(link)));
  } catch (const PlatformError& error) {
    // The same call fills the form again, so platform and state survive a failed try.
    return LoginForm(call, error.message, error.status);
  }
});

const WebHandler treaty("platform/treaty.html", [](const WebCall&) {
  return Page("User Treaty", R"(<ol>
<li>Your account is yours alone. Keep its password to yourself.
<li>We keep your address, your nickname and your progress, and use them for nothing but our games.
<li>A guest's progress lives on one device until it is bound to an account.
<li>Whoever breaks a game for others is shut out of it.
</ol>)");
});

}  // namespace
