#include "net/APIData.h"

#include "core/settings/ProjectConfig.h"
#include "core/texts/ReplaceAll.h"
#include "net/ProxyHandler.h"

std::string APIData::ClientInfo::fileurl() const {
  return ReplaceAll(fileurl_, ProjectConfig::KeyWord::CDN, GetCDNDomain());
}

std::string APIData::ClientInfo::cdnurl() const {
  const std::string address = ReplaceAll(cdnurl_, ProjectConfig::KeyWord::CDN, GetCDNDomain());
  // Without a protocol it would name a file of this device, which no server has a say in.
  return address.find("://") == address.npos ? "https://" + address : address;
}

std::string APIData::ClientInfo::GetCDNDomain() const {
  const std::string& looked = ProxyHandler::GetInformation().fileDomain;
  return looked.empty() ? CDNDomain : looked;
}
