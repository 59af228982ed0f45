// Reading and writing of pictures.
#include <png.h>
// After stdio
#include <jpeglib.h>
#include <setjmp.h>

#include "engine/content/picture.h"
#include "engine/core/screen.h"

namespace engine {

namespace {

// 16 MB of pixels: far above any picture of ours, far below what a forged header can ask for.
constexpr uint64_t kMaxPixels = 2048 * 2048;

// Far above any picture of ours. Each pass over a picture costs time by its size, however few bytes
// it takes, so that a small forged file could hold the game up for a minute.
constexpr int kMaxPasses = 100;

bool FitsLimit(uint64_t width, uint64_t height) {
  return width > 0 && height > 0 && width <= kMaxPixels && width * height <= kMaxPixels;
}

bool ReadPng(std::string_view bytes, Texture& to) {
  png_image image{};
  image.version = PNG_IMAGE_VERSION;
  if (!png_image_begin_read_from_memory(&image, bytes.data(), bytes.size())) return false;
  bool fits = FitsLimit(image.width, image.height);
  if (fits) {
    image.format = PNG_FORMAT_RGBA;
    to.width = static_cast<int>(image.width);
    to.height = static_cast<int>(image.height);
    to.pixels.resize(PNG_IMAGE_SIZE(image));
    fits = png_image_finish_read(&image, nullptr, to.pixels.data(), 0, nullptr);
  }
  png_image_free(&image);
  return fits;
}

struct JpegErrors : jpeg_error_mgr {
  jmp_buf escape;
};

// Nothing with a destructor may live in here: errors leave by longjmp.
bool ReadJpeg(std::string_view bytes, Texture& to) {
  jpeg_decompress_struct jpeg;
  JpegErrors errors;
  jpeg.err = jpeg_std_error(&errors);
  errors.error_exit = [](j_common_ptr j) { longjmp(static_cast<JpegErrors*>(j->err)->escape, 1); };
  errors.output_message = [](j_common_ptr) {};
  if (setjmp(errors.escape)) {
    jpeg_destroy_decompress(&jpeg);
    return false;
  }
  jpeg_create_decompress(&jpeg);
  jpeg_progress_mgr progress{};
  progress.progress_monitor = [](j_common_ptr j) {
    if (reinterpret_cast<j_decompress_ptr>(j)->input_scan_number > kMaxPasses)
      j->err->error_exit(j);
  };
  jpeg.progress = &progress;
  jpeg_mem_src(&jpeg, reinterpret_cast<const unsigned char*>(bytes.data()), bytes.size());
  jpeg_read_header(&jpeg, TRUE);
  bool fits = FitsLimit(jpeg.image_width, jpeg.image_height);
  if (fits) {
    jpeg.out_color_space = JCS_EXT_RGBA;
    jpeg_start_decompress(&jpeg);
    to.width = static_cast<int>(jpeg.output_width);
    to.height = static_cast<int>(jpeg.output_height);
    size_t row = size_t{jpeg.output_width} * 4;
    to.pixels.resize(row * jpeg.output_height);
    while (jpeg.output_scanline < jpeg.output_height) {
      JSAMPROW line = to.pixels.data() + row * jpeg.output_scanline;
      jpeg_read_scanlines(&jpeg, &line, 1);
    }
    jpeg_finish_decompress(&jpeg);
  }
  jpeg_destroy_decompress(&jpeg);
  return fits && errors.num_warnings == 0;  // a file that breaks off only warns
}

}  // namespace

Ref<Texture> Texture::Decode(std::string_view bytes) {
  auto made = std::make_unique<Texture>();
  bool read = bytes.starts_with("\x89PNG")        ? ReadPng(bytes, *made)
              : bytes.starts_with("\xFF\xD8\xFF") ? ReadJpeg(bytes, *made)
                                                  : false;
  if (!read) return {};
  return static_cast<Texture*>(detail::Adopt(std::move(made)).Get());
}

Ref<Texture> CaptureScreen() {
  Ref<Texture> made = MakeAsset<Texture>("Screen");
  made->width = Screen::Current().width;
  made->height = Screen::Current().height;
  return made;
}

std::string EncodePng(const Texture& picture) {
  png_image image{};
  image.version = PNG_IMAGE_VERSION;
  image.width = static_cast<png_uint_32>(picture.width);
  image.height = static_cast<png_uint_32>(picture.height);
  image.format = picture.pixels.empty() ? PNG_FORMAT_GRAY : PNG_FORMAT_RGBA;
  std::vector<uint8_t> black(picture.pixels.empty() ? PNG_IMAGE_SIZE(image) : 0);
  const uint8_t* pixels = picture.pixels.empty() ? black.data() : picture.pixels.data();

  std::string bytes(PNG_IMAGE_PNG_SIZE_MAX(image), '\0');
  png_alloc_size_t size = bytes.size();
  if (!png_image_write_to_memory(&image, bytes.data(), &size, 0, pixels, 0, nullptr))
    throw std::invalid_argument(std::string("no picture: ") + image.message);
  bytes.resize(size);
  return bytes;
}

}  // namespace engine
