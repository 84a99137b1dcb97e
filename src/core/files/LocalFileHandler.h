// The small files that the client keeps on the device: settings, the cached account, lists. Plain
// or enciphered, as the caller chooses.
#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>

class Texture;

class LocalFileHandler {
 public:
  static LocalFileHandler& instance();

  // Where all of them lie.
  const std::string& dir() const;
  bool FileExsist(std::string_view fileName) const;

  // Empty when there is no such file, or when it is damaged. A plain file where an enciphered one
  // is expected is enciphered on the spot.
  std::string Load(std::string_view fileName, bool needDecrypt);
  // Throws when the file cannot be written or the text not be enciphered; the old file then stays.
  void Save(std::string_view data, std::string_view fileName, bool needEncrypt);
  void Save(std::string_view data, std::string_view fileName);
  // For what can be done without: a failure is logged, and the caller goes on from memory.
  bool TrySave(std::string_view data, std::string_view fileName, bool needEncrypt);
  void SaveByDirectPath(std::string_view data, const std::string& filePath,
                        std::string_view fileName);

  // Gives the picture in that file to the callback, or none, and then answers false.
  bool LoadLocalCachedImage(std::string_view fileName,
                            const std::function<void(std::shared_ptr<Texture>)>& callback) const;
};
