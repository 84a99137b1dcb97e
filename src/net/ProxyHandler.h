// Asks a directory service for the domain where content and configuration lie at present. Editions
// whose domains move start it before they download their configuration; this one does not.
//
// Where the service is and how it speaks are settings supplied to the build: "proxyPath0" to
// "proxyPath2", "proxyCategory", "proxyToken", "proxyHeader", "proxyKey" and "proxyIV".
#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/values/Fields.h"

class ProxyHandler {
 public:
  struct Information {
    bool isInitialized() const { return !fileDomain.empty() && !configPath.empty(); }
    // "cn" or nothing.
    std::string area() const { return area_ == "cn" ? area_ : std::string(); }
    void SetArea(std::string_view area);

    std::string fileDomain;
    std::string configPath;
    // "_1" when the second of the service's addresses gave the answer.
    std::string configSuffix;

   private:
    std::string area_;
  };

  // Calls back once the lookup has ended; without an answer the information is empty.
  static void GetProxyInformation(std::function<void()> callback);
  static const Information& GetInformation();

  struct ProxyResponse {
    struct Result {
      int code = 0;
      std::string msg;
      FIELDS(Result, void, code, msg)
    };
    struct Domain {
      // Enciphered.
      std::string domain_path;
      int is_active = 0;
      FIELDS(Domain, void, domain_path, is_active)
    };
    struct Data {
      int count = 0;
      std::string area;
      std::vector<Domain> domain_proxy;
      FIELDS(Data, void, count, area, domain_proxy)
    };
    std::shared_ptr<Result> result;
    std::shared_ptr<Data> data;
    FIELDS(ProxyResponse, void, result, data)
  };
  // Takes the first domain of the answer. What is wrong with one that has none goes to the log.
  static void ParseResponse(const ProxyResponse* response);
  // Empty when the text was not enciphered with the build's key.
  static std::string Decrypt_AES_GCM(std::string text);
  // Base64 with the "=" at its end that addresses leave out.
  static std::string Pad(std::string text);
};
