/*
 * Passes links between two runs of the program over a local socket whose name both work out alike.
 * The first run listens; a later one connects, sends a single packet and leaves. Take() first
 * accepts whoever has connected, then reads from those whose packet has come.
 */
#include "engine/device/LinkInbox.h"

#include <sys/socket.h>
#include <sys/un.h>
#include <unistd.h>

#include <cerrno>
#include <functional>

#include "engine/files/Files.h"

namespace {
// Take() reads a packet in one go and would lose what is beyond this, so HandOver refuses longer
// links.
constexpr size_t kLongestLink = 32 * 1024;

// A link is one packet, so it comes whole or not at all.
int OpenSocket() { return socket(AF_UNIX, SOCK_SEQPACKET | SOCK_CLOEXEC | SOCK_NONBLOCK, 0); }

// A name that begins with a zero is no file, and is gone with the program however that ends.
bool AtInbox(int (*bindOrConnect)(int, const sockaddr*, socklen_t), int socket) {
  const std::string name = "links-" + std::to_string(getuid()) + "-" +
                           std::to_string(std::hash<std::string>()(PersistentFolder()));
  sockaddr_un address{.sun_family = AF_UNIX};
  name.copy(address.sun_path + 1, sizeof address.sun_path - 1);
  // The whole address counts, with the zeros after the name, so both sides must pass the same
  // size.
  return bindOrConnect(socket, reinterpret_cast<const sockaddr*>(&address), sizeof address) == 0;
}

bool IsSameUser(int socket) {
  ucred peer{};
  socklen_t size = sizeof peer;
  return getsockopt(socket, SOL_SOCKET, SO_PEERCRED, &peer, &size) == 0 && peer.uid == getuid();
}
}  // namespace

LinkInbox::LinkInbox() : listener_(OpenSocket()) {
  if (listener_ < 0 || (AtInbox(bind, listener_) && listen(listener_, 8) == 0)) return;
  close(listener_);
  listener_ = -1;
}

LinkInbox::~LinkInbox() {
  for (int sender : senders_) close(sender);
  if (listener_ >= 0) close(listener_);
}

std::vector<std::string> LinkInbox::Take() {
  if (listener_ < 0) return {};
  for (int sender; (sender = accept4(listener_, nullptr, nullptr, SOCK_CLOEXEC)) >= 0;) {
    if (IsSameUser(sender)) {
      senders_.push_back(sender);
    } else {
      close(sender);
    }
  }
  std::vector<std::string> links;
  std::erase_if(senders_, [&links](int sender) {
    std::string link(kLongestLink, '\0');
    // An accepted socket does not inherit the listener's non-blocking mode, so each read has to
    // ask for it.
    const ssize_t size = recv(sender, link.data(), link.size(), MSG_DONTWAIT);
    if (size < 0 && errno == EAGAIN) return false;
    // A size of 0 means that the sender left without a link.
    if (size > 0) links.push_back(link.substr(0, size));
    close(sender);
    return true;
  });
  return links;
}

bool LinkInbox::HandOver(const std::string& link) {
  const int socket = OpenSocket();
  if (socket < 0) return false;
  // True means that the packet is queued, not that Take() has read it. An empty link sends 0 bytes
  // and counts as not taken.
  const bool isTaken = link.size() <= kLongestLink && AtInbox(connect, socket) &&
                       IsSameUser(socket) &&
                       send(socket, link.data(), link.size(), MSG_NOSIGNAL) > 0;
  close(socket);
  return isTaken;
}
