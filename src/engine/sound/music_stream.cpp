#include "engine/sound/music_stream.h"

#include <SDL_mixer.h>
#include <algorithm>
#include <array>
#include <cstdio>

namespace engine {

std::unique_ptr<MusicStream> MusicStream::Open(const std::string& recording, bool loops) {
  std::FILE* source = fmemopen(const_cast<char*>(recording.data()), recording.size(), "rb");
  if (!source) return nullptr;
  std::unique_ptr<MusicStream> stream{new MusicStream(loops)};
  if (ov_open(source, &stream->file, nullptr, 0) != 0) {
    std::fclose(source);
    return nullptr;
  }
  const vorbis_info& format = *ov_info(&stream->file, -1);
  int rate = 0;
  int channels = 0;
  Uint16 samples = 0;
  // An app that closes may close the device while its recordings still load.
  if (Mix_QuerySpec(&rate, &samples, &channels) == 0) return nullptr;
  stream->converter = SDL_NewAudioStream(AUDIO_S16LSB, static_cast<Uint8>(format.channels),
                                         static_cast<int>(format.rate), samples, static_cast<Uint8>(channels), rate);
  return stream->converter && ov_pcm_total(&stream->file, -1) > 0 ? std::move(stream) : nullptr;
}

MusicStream::~MusicStream() {
  SDL_FreeAudioStream(converter);
  ov_clear(&file);
}

void MusicStream::Read(Uint8* samples, int size) {
  while (SDL_AudioStreamAvailable(converter) < size && Decode()) {
  }
  const int read = std::max(SDL_AudioStreamGet(converter, samples, size), 0);
  std::fill(samples + read, samples + size, Uint8{0});
}

// False at the end.
bool MusicStream::Decode() {
  std::array<char, 4096> samples;
  int part = 0;
  const long size = ov_read(&file, samples.data(), samples.size(), 0, 2, 1, &part);
  if (size > 0) return SDL_AudioStreamPut(converter, samples.data(), static_cast<int>(size)) == 0;
  return size == 0 && loops && ov_pcm_seek(&file, 0) == 0;
}

}  // namespace engine
