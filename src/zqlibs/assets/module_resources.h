#pragma once
// Pictures that come with a code module. A module's resources are the files of a folder; those of
// this library are in "zqlibs" of the application's content.
#include <istream>

#include "engine/content/assets.h"

namespace client::zq::zqLoadResourceDll {

// None where the module or the resource is missing. The size is that of the picture; bytes that are
// no picture give a blank texture of the size asked for.
Ref<Texture> LoadTextureFromInternal(const std::string& resourcePath,
                                     const std::string& resourceName, int width, int height);
Ref<Texture> LoadTextureFromExternal(const std::string& dllPath, const std::string& resourcePath,
                                     const std::string& resourceName, int width, int height);
Ref<Texture> LoadTextureFromDll(const std::string& module, const std::string& resourcePath,
                                const std::string& resourceName, int width, int height);

std::string ReadToEnd(std::istream& stream);  // from its beginning; its position is kept

}  // namespace client::zq::zqLoadResourceDll
