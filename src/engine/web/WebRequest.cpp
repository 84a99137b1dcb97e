/*
 * Gathers what a request sends, checks it and hands it to WebNetwork, then reads the result back.
 * Each request shares one WebTransfer with the network thread: it fills in the sending side before
 * Send, and its getters give empty values for the results until `done` is set. A bad header or
 * address finishes the transfer on the spot, without the network. Destroying a request only marks
 * the transfer as cancelled, and the thread lets go of it later.
 */
#include "engine/web/WebRequest.h"

#include <arpa/inet.h>
#include <curl/curl.h>
#include <strings.h>

#include <algorithm>
#include <utility>

#include "engine/web/WebNetwork.h"

namespace {
bool plainHttpAllowed = false;

// Error and Body return references, so before the end they need an empty text that outlives the
// call.
const std::string kEmpty;

bool HasControlCharacter(std::string_view text) {
  // Taken as unsigned, since with a signed char the bytes of UTF-8 letters would be negative and
  // count as below 32.
  return std::any_of(text.begin(), text.end(), [](unsigned char c) { return c < 32 || c == 127; });
}

bool IsLoopback(const std::string& host) {
  in_addr address;
  if (inet_pton(AF_INET, host.c_str(), &address) == 1) return ntohl(address.s_addr) >> 24 == 127;
  return host == "localhost" || host == "[::1]";
}

std::string Part(CURLU* url, CURLUPart part) {
  char* text = nullptr;
  if (curl_url_get(url, part, &text, 0) != CURLUE_OK) return {};
  // curl allocates the text, so it is copied and then given back with curl_free.
  std::string copy(text);
  curl_free(text);
  return copy;
}

// Why an address may not be asked; empty when it may.
std::string RefuseAddress(const std::string& address) {
  std::unique_ptr<CURLU, decltype(&curl_url_cleanup)> url(curl_url(), curl_url_cleanup);
  // No flags are given, so an address without a protocol, such as "example.com/a", is refused and
  // not completed by a guess.
  if (curl_url_set(url.get(), CURLUPART_URL, address.c_str(), 0) != CURLUE_OK) {
    return "Not a web address";
  }
  std::string protocol = Part(url.get(), CURLUPART_SCHEME);
  if (protocol == "https") return {};
  if (protocol != "http") return "Only http and https are spoken";
  if (plainHttpAllowed || IsLoopback(Part(url.get(), CURLUPART_HOST))) return {};
  return "Plain http is for this machine only";
}
}  // namespace

WebRequest::WebRequest(std::string address) : transfer_(std::make_shared<WebTransfer>()) {
  transfer_->address = std::move(address);
}

WebRequest WebRequest::Get(std::string address) { return WebRequest(std::move(address)); }

WebRequest WebRequest::Post(std::string address, std::string body) {
  WebRequest request(std::move(address));
  request.transfer_->isPost = true;
  request.transfer_->body = std::move(body);
  return request;
}

WebRequest& WebRequest::operator=(WebRequest&& other) noexcept {
  // The former transfer goes over to the other request and is cancelled when that one is
  // destroyed, not at the assignment.
  std::swap(transfer_, other.transfer_);
  return *this;
}

WebRequest::~WebRequest() {
  // A request that was moved from holds no transfer.
  if (transfer_) transfer_->cancelled = true;
}

void WebRequest::SetHeader(std::string_view name, std::string_view value) {
  // A line break in a name or value would begin a header of its own. A refusal finishes the
  // transfer, so a later Send does nothing and the error stays.
  if (name.empty() || name.find(':') != name.npos || HasControlCharacter(name) ||
      HasControlCharacter(value)) {
    transfer_->Finish(Outcome::ConnectionError, "A header holds a character that cannot be sent");
    return;
  }
  // curl takes a name followed by a semicolon for a header without a value.
  std::string line(name);
  line += value.empty() ? ";" : ": ";
  transfer_->headers.push_back(line.append(value));
  // Header names are compared without regard to case. The mark keeps the default type of a POST
  // from being added as a second one.
  if (strcasecmp(std::string(name).c_str(), "Content-Type") == 0) transfer_->hasContentType = true;
}

void WebRequest::SetTimeLimit(double seconds) { transfer_->timeLimit = seconds; }

void WebRequest::Send() {
  if (IsDone()) return;
  std::string refusal = RefuseAddress(transfer_->address);
  if (!refusal.empty()) return transfer_->Finish(Outcome::ConnectionError, std::move(refusal));
  WebNetwork::Start(transfer_);
}

bool WebRequest::IsDone() const { return transfer_->done; }
WebRequest::Outcome WebRequest::GetOutcome() const {
  return IsDone() ? transfer_->outcome : Outcome::InProgress;
}
float WebRequest::Progress() const { return transfer_->progress; }
const std::string& WebRequest::Address() const { return transfer_->address; }
const std::string& WebRequest::Error() const { return IsDone() ? transfer_->error : kEmpty; }
int WebRequest::Status() const { return IsDone() ? transfer_->status : 0; }
const std::string& WebRequest::Body() const { return IsDone() ? transfer_->answer : kEmpty; }
std::string WebRequest::TakeBody() {
  // Moves the answer out instead of copying it, so a second call, or Body afterwards, gives an
  // empty text.
  return IsDone() ? std::exchange(transfer_->answer, {}) : std::string();
}

void WebRequest::AllowPlainHttp(bool allow) { plainHttpAllowed = allow; }
