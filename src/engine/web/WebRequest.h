// One request to a web server. It runs beside the frame, as many at once as are sent; ask IsDone
// once per frame. Destroying the request releases it, finished or not.
//
// Addresses are https. Plain http is for this machine's own loopback, or where AllowPlainHttp says
// so. What cannot be sent (another protocol, a control character in a header) ends as a connection
// error that names the reason.
#pragma once

#include <memory>
#include <string>
#include <string_view>

class WebRequest {
 public:
  enum class Outcome {
    InProgress,
    Success,
    ConnectionError,  // no answer, or only a part of one
    ProtocolError,    // the server refused; Error begins with the status, as in "404 Not Found"
    UnreadableData,   // an answer came, but its encoding is damaged
  };

  static WebRequest Get(std::string address);
  static WebRequest Post(std::string address, std::string body);

  WebRequest(WebRequest&&) noexcept = default;
  WebRequest& operator=(WebRequest&& other) noexcept;
  ~WebRequest();

  void SetHeader(std::string_view name, std::string_view value);
  // Ends the request after so many seconds, however much has come. Without it, a request ends only
  // when the connection has been silent for half a minute.
  void SetTimeLimit(double seconds);
  void Send();

  bool IsDone() const;
  Outcome GetOutcome() const;
  bool Succeeded() const { return GetOutcome() == Outcome::Success; }
  // The share of the answer that has come, 0 to 1; 0 while its length is unknown.
  float Progress() const;

  const std::string& Address() const;
  // The following read as empty until the request is done.
  const std::string& Error() const;
  int Status() const;
  const std::string& Body() const;
  std::string TakeBody();

  // For test servers of one's own; off at start.
  static void AllowPlainHttp(bool allow);

 private:
  explicit WebRequest(std::string address);

  std::shared_ptr<struct WebTransfer> transfer_;
};
