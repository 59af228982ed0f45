/*
 * Reads pictures from the resource folder of a code module and decodes them into textures. The
 * internal and external variants only settle which folder is the module, and LoadTextureFromDll
 * does the rest.
 */
#include "zqlibs/assets/module_resources.h"

#include "engine/io/files.h"
#include "zqlibs/debug.h"

namespace client::zq::zqLoadResourceDll {

Ref<Texture> LoadTextureFromInternal(const std::string& resourcePath,
                                     const std::string& resourceName, int width, int height) {
  return LoadTextureFromDll(App::Current().options.contentFolder + "/zqlibs", resourcePath,
                            resourceName, width, height);
}

Ref<Texture> LoadTextureFromExternal(const std::string& dllPath, const std::string& resourcePath,
                                     const std::string& resourceName, int width, int height) {
  if (std::filesystem::is_directory(dllPath))
    return LoadTextureFromDll(dllPath, resourcePath, resourceName, width, height);
  zqDebug::LogError(dllPath + "is not exist.");
  return {};
}

Ref<Texture> LoadTextureFromDll(const std::string& module, const std::string& resourcePath,
                                const std::string& resourceName, int width, int height) {
  // The two names are joined without a separator, so resourcePath brings its own: "icons/" and
  // "a.png" give "icons/a.png". A path that can't be joined ends like a missing file.
  std::optional<std::string> path = files::Join(module, resourcePath + resourceName);
  if (!path || !files::Exists(*path)) return {};
  std::ifstream resource(*path, std::ios::binary);
  if (Ref<Texture> picture = Texture::Decode(ReadToEnd(resource))) return picture;
  Ref<Texture> blank = MakeAsset<Texture>(resourceName);
  blank->width = width;
  blank->height = height;
  return blank;
}

std::string ReadToEnd(std::istream& stream) {
  const std::streampos position = stream.tellg();
  stream.seekg(0);
  // Reading through the buffer iterator leaves the stream's end-of-file state unset, so the seek
  // back still works.
  std::string bytes(std::istreambuf_iterator<char>(stream), {});
  stream.seekg(position);
  return bytes;
}

}  // namespace client::zq::zqLoadResourceDll
