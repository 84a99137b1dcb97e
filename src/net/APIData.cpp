#include "net/APIData.h"

#include "core/settings/ProjectConfig.h"
#include "core/texts/ReplaceAll.h"
#include "net/ProxyHandler.h"

std::string APIData::ClientInfo::fileurl() const {
  return ReplaceAll(fileurl_, ProjectConfig::KeyWord::CDN, GetCDNDomain());
}

std::string APIData::ClientInfo::cdnurl() const {
  return ReplaceAll(cdnurl_, ProjectConfig::KeyWord::CDN, GetCDNDomain());
}

std::string APIData::ClientInfo::GetCDNDomain() const {
  const std::string& looked = ProxyHandler::GetInformation().fileDomain;
  return looked.empty() ? CDNDomain : looked;
}
