#pragma once

#include <SDL_audio.h>
#include <memory>
#include <string>
// Otherwise each file that includes this one gets a table of functions that it never uses.
#define OV_EXCLUDE_STATIC_CALLBACKS
#include <vorbis/vorbisfile.h>

namespace engine {

// Decodes music while it plays: decoding minutes of it at the start would take much time and memory.
class MusicStream {
 public:
  // Null when the recording is not music. The recording must outlive the stream.
  static std::unique_ptr<MusicStream> Open(const std::string& recording, bool loops);
  ~MusicStream();
  MusicStream(const MusicStream&) = delete;
  MusicStream& operator=(const MusicStream&) = delete;

  int CountMilliseconds() { return static_cast<int>(ov_time_total(&file, -1) * 1000); }
  // The next samples, in the format of the open device. A loop begins anew without a gap; other music is followed by
  // silence.
  void Read(Uint8* samples, int size);

 private:
  explicit MusicStream(bool repeats) : loops(repeats) {}
  bool Decode();

  const bool loops;
  OggVorbis_File file{};
  // From the format of the recording to that of the device.
  SDL_AudioStream* converter = nullptr;
};

}  // namespace engine
