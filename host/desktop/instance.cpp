#include "host/desktop/instance.h"

#include <sys/socket.h>
#include <sys/un.h>
#include <unistd.h>

#include <algorithm>
#include <cerrno>
#include <cstddef>
#include <cstdlib>
#include <cstring>

namespace host {
namespace {

constexpr size_t kLongestCommandLine = 8192;

bool IsOwnUser(int socket) {
  ucred peer{};
  socklen_t size = sizeof peer;
  return getsockopt(socket, SOL_SOCKET, SO_PEERCRED, &peer, &size) == 0 && peer.uid == geteuid();
}

// A name that belongs to no file: it is free again as soon as the program ends, however it ends.
socklen_t MakeAddress(const std::string& name, sockaddr_un* address) {
  const char* display = std::getenv("DISPLAY");
  const std::string full = name + "/" + std::to_string(geteuid()) + "/" + (display ? display : "");
  address->sun_family = AF_UNIX;
  const size_t length = std::min(full.size(), sizeof address->sun_path - 1);
  address->sun_path[0] = 0;
  std::memcpy(address->sun_path + 1, full.data(), length);
  return static_cast<socklen_t>(offsetof(sockaddr_un, sun_path) + 1 + length);
}

}  // namespace

Instance::~Instance() {
  if (caller_ >= 0) close(caller_);
  if (listener_ >= 0) close(listener_);
}

bool Instance::Claim(const std::string& name, const std::string& commandLine) {
  sockaddr_un address{};
  const socklen_t size = MakeAddress(name, &address);
  const int own = socket(AF_UNIX, SOCK_SEQPACKET | SOCK_CLOEXEC | SOCK_NONBLOCK, 0);
  if (own < 0) return true;
  if (bind(own, reinterpret_cast<sockaddr*>(&address), size) == 0 && listen(own, 8) == 0) {
    listener_ = own;
    return true;
  }
  // The name is taken: by another instance, or by a stranger.
  const bool reached =
      connect(own, reinterpret_cast<sockaddr*>(&address), size) == 0 && IsOwnUser(own);
  // Even an empty command line is one message. One that is too long only brings the other forward.
  std::string message = " ";
  if (commandLine.size() <= kLongestCommandLine) message += commandLine;
  const bool told = reached && send(own, message.data(), message.size(), MSG_NOSIGNAL) > 0;
  close(own);
  return !told;
}

std::optional<std::string> Instance::NextCommandLine() {
  if (listener_ < 0) return std::nullopt;
  if (caller_ < 0) caller_ = accept4(listener_, nullptr, nullptr, SOCK_CLOEXEC | SOCK_NONBLOCK);
  if (caller_ < 0) return std::nullopt;

  char message[kLongestCommandLine + 1];
  const ssize_t length = IsOwnUser(caller_) ? recv(caller_, message, sizeof message, 0) : 0;
  if (length < 0 && errno == EAGAIN) return std::nullopt;  // it has still to speak
  close(caller_);
  caller_ = -1;
  if (length < 1) return std::nullopt;
  return std::string(message + 1, static_cast<size_t>(length) - 1);
}

}  // namespace host
