// The service on this machine that the app signs in to, downloads from and sends its rides to.
#pragma once
#include <filesystem>
#include <memory>
#include <string>

namespace vorlix {

class Service {
 public:
  struct Settings {
    int port = 4520;  // 0: any free one
    std::filesystem::path data;
    std::filesystem::path files;  // what the packer made
    bool isTest = false;          // obeys "/test/…", see Faults
  };

  /// Answers from now on, on the loopback address only. Raises std::runtime_error when the port or the store is taken.
  explicit Service(const Settings& settings);
  /// Lets running requests end.
  ~Service();
  Service(const Service&) = delete;
  Service& operator=(const Service&) = delete;

  /// "http://127.0.0.1:4520"
  const std::string& Address() const;

 private:
  struct Inner;
  std::unique_ptr<Inner> m_inner;
};

}  // namespace vorlix
