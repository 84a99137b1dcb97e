/*
 * Runs web transfers on one background thread that drives a curl multi handle. WebNetwork::Start
 * puts a transfer on a list under a mutex and wakes the thread, which wraps it in an Exchange,
 * lets curl work and passes the result to WebTransfer::Finish. The curl callbacks write straight
 * into the shared transfer, and its `done` flag tells the requesting side when the plain fields
 * may be read. Cancelling only sets a flag, which the thread notices in a callback or on its next
 * round.
 */
#include "engine/web/WebNetwork.h"

#include <curl/curl.h>

#include <mutex>
#include <thread>

namespace {
constexpr long kConnectSeconds = 15;
constexpr long kSilenceSeconds = 30;
constexpr int kCancelCheckMilliseconds = 100;
// Answers are held in memory, and a server can send without end.
constexpr size_t kLongestAnswer = 512 << 20;

// For curl, a return value other than the count is a failed write that ends the transfer. Both a
// cancelled request and an answer that would outgrow the limit are stopped that way.
size_t TakeBytes(char* bytes, size_t, size_t count, void* into) {
  auto* transfer = static_cast<WebTransfer*>(into);
  if (transfer->cancelled || transfer->answer.size() + count > kLongestAnswer) return 0;
  transfer->answer.append(bytes, count);
  return count;
}

// The status line gives the reason that follows the status in an error text; headers of the
// servers passed on a redirect come here too, so the last line wins.
size_t TakeHeader(char* bytes, size_t, size_t count, void* into) {
  std::string_view line(bytes, count);
  // Other headers are skipped, but their full count must still be returned, or curl would end the
  // transfer.
  if (!line.starts_with("HTTP/")) return count;
  while (!line.empty() && (line.back() == '\r' || line.back() == '\n' || line.back() == ' ')) {
    line.remove_suffix(1);
  }
  // "HTTP/1.1 404 Not Found" leaves "404 Not Found", and "HTTP/2 404" leaves "404". A line without
  // a space leaves an empty text, for which Exchange::Finish puts in the status number.
  size_t space = line.find(' ');
  static_cast<WebTransfer*>(into)->error =
      space == line.npos ? std::string() : std::string(line.substr(space + 1));
  return count;
}

int TakeProgress(void* of, curl_off_t total, curl_off_t now, curl_off_t, curl_off_t) {
  auto* transfer = static_cast<WebTransfer*>(of);
  // The total is 0 while the length is unknown, so the check also keeps the division from a zero.
  if (total > 0) transfer->progress = static_cast<float>(static_cast<double>(now) / total);
  // Anything but 0 makes curl break off the transfer.
  return transfer->cancelled ? 1 : 0;
}

// One transfer under way with all that curl needs for it.
class Exchange {
 public:
  explicit Exchange(std::shared_ptr<WebTransfer> transfer);
  ~Exchange();
  Exchange(const Exchange&) = delete;

  CURL* Handle() const { return handle_; }
  bool IsCancelled() const { return transfer_->cancelled; }
  void Finish(CURLcode result);

 private:
  // Shared, because the request may be destroyed first, while curl still holds plain pointers to
  // the body and to the transfer itself.
  std::shared_ptr<WebTransfer> transfer_;
  CURL* handle_ = curl_easy_init();
  curl_slist* headers_ = nullptr;
  // curl writes here through a pointer, so an Exchange must keep its address. It cannot be copied
  // or moved, and Network holds it by unique_ptr.
  char reason_[CURL_ERROR_SIZE] = "";
};

Exchange::Exchange(std::shared_ptr<WebTransfer> transfer) : transfer_(std::move(transfer)) {
  // curl_easy_setopt is variadic and reads its value as the type the option demands. The value
  // therefore goes through with its own type, and numbers must be given as long, as in 1L.
  auto set = [this](CURLoption option, auto value) { curl_easy_setopt(handle_, option, value); };
  set(CURLOPT_URL, transfer_->address.c_str());
  set(CURLOPT_PROTOCOLS_STR, "http,https");
  set(CURLOPT_REDIR_PROTOCOLS_STR, "https");
  set(CURLOPT_FOLLOWLOCATION, 1L);
  set(CURLOPT_MAXREDIRS, 8L);
  set(CURLOPT_NOPROXY, "localhost,127.0.0.1,::1");
  set(CURLOPT_NOSIGNAL, 1L);
  set(CURLOPT_ACCEPT_ENCODING, "");
  set(CURLOPT_CONNECTTIMEOUT, kConnectSeconds);
  set(CURLOPT_LOW_SPEED_LIMIT, 1L);
  set(CURLOPT_LOW_SPEED_TIME, kSilenceSeconds);
  // A limit of 2.5 seconds becomes 2501 ms. The added 1 matters for tiny limits: 0.0004 seconds
  // would be cut to 0, which curl takes for no limit at all.
  if (transfer_->timeLimit > 0) {
    set(CURLOPT_TIMEOUT_MS, static_cast<long>(transfer_->timeLimit * 1000) + 1);
  }
  set(CURLOPT_ERRORBUFFER, reason_);
  set(CURLOPT_WRITEFUNCTION, TakeBytes);
  set(CURLOPT_WRITEDATA, transfer_.get());
  set(CURLOPT_HEADERFUNCTION, TakeHeader);
  set(CURLOPT_HEADERDATA, transfer_.get());
  set(CURLOPT_NOPROGRESS, 0L);
  set(CURLOPT_XFERINFOFUNCTION, TakeProgress);
  set(CURLOPT_XFERINFODATA, transfer_.get());

  // curl does not copy the body, so it must stay unchanged until the handle is gone. Its size is
  // given because it may hold zero bytes.
  if (transfer_->isPost) {
    set(CURLOPT_POST, 1L);
    set(CURLOPT_POSTFIELDSIZE_LARGE, static_cast<curl_off_t>(transfer_->body.size()));
    set(CURLOPT_POSTFIELDS, transfer_->body.data());
    // Without this, curl waits for a server's leave before it sends a larger body.
    headers_ = curl_slist_append(headers_, "Expect:");
    // A POST without this header would go out from curl as a web form.
    if (!transfer_->hasContentType) {
      headers_ = curl_slist_append(headers_, "Content-Type: application/octet-stream");
    }
  }
  // The list copies the texts, but the handle only points to the list, which is why it is kept
  // until the destructor.
  for (const std::string& header : transfer_->headers) {
    headers_ = curl_slist_append(headers_, header.c_str());
  }
  set(CURLOPT_HTTPHEADER, headers_);
}

Exchange::~Exchange() {
  // The handle goes first because it still refers to the list. It must have left the multi handle
  // by now, which Network::Drop sees to.
  curl_easy_cleanup(handle_);
  curl_slist_free_all(headers_);
}

void Exchange::Finish(CURLcode result) {
  using Outcome = WebRequest::Outcome;
  long status = 0;
  curl_easy_getinfo(handle_, CURLINFO_RESPONSE_CODE, &status);
  // Stored before the transfer's own Finish is called, since after that the other thread may read
  // it.
  transfer_->status = static_cast<int>(status);
  if (result == CURLE_BAD_CONTENT_ENCODING) {
    return transfer_->Finish(Outcome::UnreadableData, curl_easy_strerror(result));
  }
  // A transfer that a callback broke off ends here too. The buffer holds curl's detailed reason;
  // when it is empty, the general text for the code stands in.
  if (result != CURLE_OK) {
    return transfer_->Finish(Outcome::ConnectionError,
                             reason_[0] ? reason_ : curl_easy_strerror(result));
  }
  if (status >= 400) {
    // Until now the error field held the rest of the last status line. It is taken out before
    // Finish puts the final text into the same field.
    std::string reason = std::move(transfer_->error);
    return transfer_->Finish(Outcome::ProtocolError,
                             reason.empty() ? std::to_string(status) : std::move(reason));
  }
  transfer_->Finish(Outcome::Success, "");
}

class Network {
 public:
  Network() {
    curl_global_init(CURL_GLOBAL_DEFAULT);
    multi_ = curl_multi_init();
    curl_multi_setopt(multi_, CURLMOPT_MAX_HOST_CONNECTIONS,
                      static_cast<long>(WebNetwork::kMostAtOnce));
    // Started last, because Run uses the multi handle at once.
    thread_ = std::thread([this] { Run(); });
  }

  ~Network() {
    // The flag is set before the wakeup, so that the thread sees it when it leaves its poll. The
    // multi handle may go only after the join, when Run has removed what was still under way.
    stopping_ = true;
    curl_multi_wakeup(multi_);
    thread_.join();
    curl_multi_cleanup(multi_);
    curl_global_cleanup();
  }

  void Start(std::shared_ptr<WebTransfer> transfer) {
    {
      std::lock_guard lock(mutex_);
      arrived_.push_back(std::move(transfer));
    }
    // curl allows this call from another thread. A wakeup that comes before the poll is kept and
    // ends the next one at once, so no arrival is slept through.
    curl_multi_wakeup(multi_);
  }

 private:
  void Run() {
    while (!stopping_) {
      TakeArrived();
      DropCancelled();
      int running = 0;
      curl_multi_perform(multi_, &running);
      FinishDone();
      // While something is under way the thread looks up at least every 100 ms, so that a
      // cancelled request is dropped even when its connection is silent. With nothing to do it may
      // sleep for a minute, as a wakeup ends that early.
      int patience = exchanges_.empty() ? 60000 : kCancelCheckMilliseconds;
      curl_multi_poll(multi_, nullptr, 0, patience, nullptr);
    }
    while (!exchanges_.empty()) Drop(exchanges_.size() - 1);
  }

  void TakeArrived() {
    std::vector<std::shared_ptr<WebTransfer>> arrived;
    {
      std::lock_guard lock(mutex_);
      // Only the swap happens under the lock, so a caller of Start does not wait while handles are
      // set up.
      arrived.swap(arrived_);
    }
    for (auto& transfer : arrived) {
      exchanges_.push_back(std::make_unique<Exchange>(std::move(transfer)));
      curl_multi_add_handle(multi_, exchanges_.back()->Handle());
    }
  }

  void DropCancelled() {
    // Runs backwards because Drop shifts the later entries down: after dropping 1 of 0 to 2, the
    // old 2 stands at 1 and has been looked at already.
    for (size_t i = exchanges_.size(); i-- > 0;) {
      if (exchanges_[i]->IsCancelled()) Drop(i);
    }
  }

  void FinishDone() {
    int left = 0;
    while (CURLMsg* message = curl_multi_info_read(multi_, &left)) {
      if (message->msg != CURLMSG_DONE) continue;
      // Copied out, because the message is no longer valid once Drop has removed its handle.
      CURLcode result = message->data.result;
      for (size_t i = 0; i < exchanges_.size(); ++i) {
        if (exchanges_[i]->Handle() != message->easy_handle) continue;
        exchanges_[i]->Finish(result);
        Drop(i);
        break;
      }
    }
  }

  void Drop(size_t index) {
    // Must come before the erase, which destroys the Exchange and with it the handle.
    curl_multi_remove_handle(multi_, exchanges_[index]->Handle());
    exchanges_.erase(exchanges_.begin() + static_cast<std::ptrdiff_t>(index));
  }

  // After the constructor, the exchanges belong to the network thread alone. Other threads reach
  // it through the mutex and `arrived_`, the stop flag and curl's wakeup.
  CURLM* multi_ = nullptr;
  std::atomic<bool> stopping_ = false;
  std::mutex mutex_;
  std::vector<std::shared_ptr<WebTransfer>> arrived_;
  std::vector<std::unique_ptr<Exchange>> exchanges_;
  std::thread thread_;
};
}  // namespace

// Called by the network thread at the end of a transfer, or by the request itself when it refuses
// to send. The outcome and text must be written before `done`, whose atomic store makes them
// visible to a reader that sees it set.
void WebTransfer::Finish(WebRequest::Outcome with, std::string text) {
  outcome = with;
  error = std::move(text);
  if (with == WebRequest::Outcome::Success) progress = 1;
  done = true;
  // Last, so that whoever sees nothing running finds every answer there.
  running.reset();
}

void WebNetwork::Start(std::shared_ptr<WebTransfer> transfer) {
  // Made at the first request, so a program that sends none has no thread for it.
  static Network network;
  // Must be set before the handover, because the thread may finish the transfer, and reset this,
  // right after it.
  transfer->running.emplace();
  network.Start(std::move(transfer));
  if (onStart) onStart();
}
