// Plays the recipes of assets/audio/sounds.json on a few instruments and writes one recording for each:
//   make_sounds RECIPES FOLDER
#include <algorithm>
#include <boost/describe.hpp>
#include <cmath>
#include <cstdint>
#include <filesystem>
#include <fmt/format.h>
#include <fstream>
#include <functional>
#include <iostream>
#include <map>
#include <numbers>
#include <numeric>
#include <random>
#include <sstream>
#include <string>
#include <vector>
#include <vorbis/vorbisenc.h>

#include "base/json_file.h"

namespace {

constexpr int Rate = 44100;
constexpr float Pi = std::numbers::pi_v<float>;
// Between the strings of a chord, in seconds.
constexpr float StrokePause = 0.014f;
// In samples; longer sounds are compressed.
constexpr std::size_t LongestPlain = 20 * Rate;

// Notes played one after another by one instrument. Times count in beats of the sound.
struct Line {
  std::string Instrument;
  // "C4 E4+G4 - |": notes, chords, rests; bars are for the eye. Noises take the note as their colour.
  std::string Notes;
  float At = 0;
  float Step = 1;
  // How long a note rings.
  float Length = 1;
  float Level = 1;
  // From -1, left, to 1, right.
  float Pan = 0;
};
BOOST_DESCRIBE_STRUCT(Line, (), (Instrument, Notes, At, Step, Length, Level, Pan))

struct Sound {
  std::string Name;
  // More than one: recordings that differ a little, with a number after the name.
  int Variants = 1;
  // Seconds.
  float Beat = 1;
  // The beats after which the sound repeats; 0 if it is played once.
  float Loop = 0;
  float Level = 1;
  // How loud the room's echo is.
  float Room = 0.15f;
  std::vector<Line> Lines;
};
BOOST_DESCRIBE_STRUCT(Sound, (), (Name, Variants, Beat, Loop, Level, Room, Lines))

using Samples = std::vector<float>;
struct Stereo {
  Samples left, right;
};

class Noise {
 public:
  explicit Noise(std::uint32_t seed) : engine(seed) {}
  float operator()() { return Between(-1, 1); }
  float Between(float low, float high) {
    return low + (high - low) * static_cast<float>(engine() >> 8) / static_cast<float>(1 << 24);
  }

 private:
  std::minstd_rand engine;
};

// Lets through what is near a frequency.
class BandPass {
 public:
  float operator()(float input, float frequency, float width) {
    const float tuning = 2 * std::sin(Pi * std::min(frequency, Rate / 6.5f) / Rate);
    low += tuning * band;
    band += tuning * (input - low - width * band);
    return band;
  }

 private:
  float low = 0;
  float band = 0;
};

struct Note {
  float frequency;
  float seconds;
  Noise& noise;
  std::size_t Count() const { return static_cast<std::size_t>(seconds * Rate); }
};

// Takes the click off the start and the end.
void Soften(Samples& samples) {
  const auto fade = [&samples](std::size_t count, auto at) {
    count = std::min(count, samples.size());
    for (std::size_t index = 0; index < count; ++index) {
      samples[at(index)] *= static_cast<float>(index) / static_cast<float>(count);
    }
  };
  fade(Rate / 700, [](std::size_t index) { return index; });
  fade(Rate / 50, [&samples](std::size_t index) { return samples.size() - 1 - index; });
}

struct Partial {
  float ratio;
  float level;
  // As a share of the note's length.
  float ring;
};

// A struck body: each partial fades at its own pace.
Samples Strike(const Note& note, const std::vector<Partial>& partials) {
  Samples samples(note.Count());
  for (const Partial& partial : partials) {
    const float frequency = note.frequency * partial.ratio;
    if (frequency > Rate / 2.5f) continue;
    // Rotating a point gives the sine without calling std::sin for each sample.
    const float turn = 2 * Pi * frequency / Rate;
    const float cosine = std::cos(turn);
    const float sine = std::sin(turn);
    const float fade = std::exp(-5 / (partial.ring * note.seconds * Rate));
    float x = 0;
    float y = partial.level;
    for (float& sample : samples) {
      sample += x;
      const float next = (x * cosine + y * sine) * fade;
      y = (y * cosine - x * sine) * fade;
      x = next;
    }
  }
  Soften(samples);
  return samples;
}

Samples Add(Samples samples, const Samples& more, float level) {
  samples.resize(std::max(samples.size(), more.size()));
  for (std::size_t index = 0; index < more.size(); ++index) samples[index] += more[index] * level;
  return samples;
}

// Noise around the note's frequency. `swell` is the share of its length in which it grows; `sweep` how far it moves up
// and back.
Samples Breath(const Note& note, float swell, float width, float sweep) {
  Samples samples(note.Count());
  // One filter alone leaves a hiss over the whole range; behind a second one noise sounds like paper.
  BandPass first, second;
  for (std::size_t index = 0; index < samples.size(); ++index) {
    const float time = static_cast<float>(index) / static_cast<float>(samples.size());
    const float loud = time < swell ? time / swell : std::pow(1 - (time - swell) / (1 - swell), 3.0f);
    const float frequency = note.frequency * (1 + sweep * std::sin(Pi * time));
    samples[index] = 1.4f * second(first(note.noise(), frequency, width), frequency, width) * loud;
  }
  return samples;
}

// A bent string, as the finger leaves it: pulled aside over its first part.
Samples Bend(std::size_t length, Noise& noise) {
  Samples string(length);
  const auto pulled = static_cast<std::size_t>(noise.Between(0.2f, 0.3f) * static_cast<float>(length));
  for (std::size_t place = 0; place < length; ++place) string[place] = (place < pulled ? 1.0f : 0.0f) + 0.06f * noise();
  // Smooths it twice, so that its start is as soft as the rest.
  float soft = 0;
  for (int round = 0; round < 2; ++round) {
    for (float& point : string) {
      soft += (point - soft) * 0.45f;
      point = soft;
    }
  }
  // A constant offset would never fade.
  const float middle = std::accumulate(string.begin(), string.end(), 0.0f) / static_cast<float>(length);
  for (float& point : string) point -= middle;
  return string;
}

// A string: its bend runs round a loop and loses its edge on the way.
Samples Pluck(const Note& note) {
  // The loss below delays the string a little as well.
  const float period = Rate / note.frequency - 0.4f;
  const auto length = static_cast<std::size_t>(period);
  const float rest = period - static_cast<float>(length);
  Samples string = Bend(length + 1, note.noise);
  Samples samples(note.Count());
  const float loss = std::exp(-4.5f * period / (note.seconds * Rate));
  std::size_t place = 0;
  float before = 0;
  for (std::size_t index = 0; index < samples.size(); ++index) {
    const std::size_t next = (place + 1) % string.size();
    // Between two points, so that the string is in tune.
    const float heard = string[next] * (1 - rest) + string[place] * rest;
    samples[index] = heard;
    string[place] = (heard * 0.6f + before * 0.4f) * loss;
    before = heard;
    place = next;
  }
  Soften(samples);
  return samples;
}

// A chord held by soft voices that beat slowly against each other.
Samples Hold(const Note& note) {
  Samples samples(note.Count());
  for (const float detune : {0.997f, 1.0f, 1.004f}) {
    for (std::size_t index = 0; index < samples.size(); ++index) {
      const float time = static_cast<float>(index) / static_cast<float>(samples.size());
      const float angle = 2 * Pi * std::fmod(static_cast<float>(index) * note.frequency * detune / Rate, 1.0f);
      samples[index] += (std::sin(angle) + 0.2f * std::sin(2 * angle)) * std::pow(std::sin(Pi * time), 1.5f) / 3;
    }
  }
  return samples;
}

Samples Knock(const Note& note) {
  const Note click{note.frequency * 5, std::min(note.seconds, 0.012f), note.noise};
  return Add(Strike(note, {{1, 1, 0.5f}, {1.83f, 0.45f, 0.3f}, {2.91f, 0.25f, 0.18f}}), Breath(click, 0.1f, 1, 0),
             0.5f);
}

// Clay has no tone of its own: no two strokes sound alike.
Samples Clay(const Note& note) {
  std::vector<Partial> partials;
  for (const float ratio : {1.0f, 1.19f, 1.47f, 1.71f, 2.09f, 2.38f, 2.77f, 3.2f}) {
    const float detune = note.noise.Between(0.96f, 1.04f);
    const float level = note.noise.Between(0.2f, 0.6f);
    partials.push_back({ratio * detune, level, note.noise.Between(0.2f, 0.5f)});
  }
  const Note click{note.frequency * 1.5f, std::min(note.seconds, 0.02f), note.noise};
  Samples samples = Add(Strike(note, partials), Breath(click, 0.1f, 0.9f, 0), 1.2f);
  // Two discs never meet just once.
  Samples again(static_cast<std::size_t>(note.noise.Between(0.011f, 0.019f) * Rate));
  again.insert(again.end(), samples.begin(), samples.end());
  return Add(std::move(samples), again, 0.45f);
}

Samples Paper(const Note& note) {
  const Note table{150, 0.06f, note.noise};
  return Add(Breath(note, 0.04f, 0.9f, 0.2f), Strike(table, {{1, 1, 0.5f}, {1.6f, 0.4f, 0.4f}}), 0.5f);
}

using Instrument = std::function<Samples(const Note&)>;

const std::map<std::string, Instrument>& Instruments() {
  static const std::map<std::string, Instrument> instruments{
      {"Wood", Knock},
      {"Chip", Clay},
      // A card that lands on the table, and one that slides over it.
      {"Card", Paper},
      {"Slide", [](const Note& note) { return Breath(note, 0.35f, 0.8f, 0.4f); }},
      {"Whoosh", [](const Note& note) { return Breath(note, 0.5f, 0.6f, 2.5f); }},
      {"Shaker", [](const Note& note) { return Breath(note, 0.2f, 0.9f, 0); }},
      {"Marimba",
       [](const Note& note) { return Strike(note, {{1, 1, 1}, {3.98f, 0.22f, 0.35f}, {9.7f, 0.06f, 0.12f}}); }},
      {"Bell",
       [](const Note& note) {
         return Strike(note, {{1, 1, 1}, {2.01f, 0.3f, 0.6f}, {2.76f, 0.28f, 0.5f}, {5.4f, 0.12f, 0.25f}});
       }},
      {"Guitar", Pluck},
      {"Bass", [](const Note& note) { return Strike(note, {{1, 1, 1}, {2, 0.35f, 0.6f}, {3, 0.12f, 0.3f}}); }},
      {"Pad", Hold}};
  return instruments;
}

// "C4" is the middle C; "F#5", "Bb3".
float FrequencyOf(const std::string& name) {
  static const std::map<char, int> steps{{'C', 0}, {'D', 2}, {'E', 4}, {'F', 5}, {'G', 7}, {'A', 9}, {'B', 11}};
  const auto step = steps.find(name.empty() ? ' ' : name.front());
  const char octave = name.empty() ? ' ' : name.back();
  if (step == steps.end() || name.size() > 3 || octave < '0' || octave > '9') {
    throw base::Error(fmt::format("\"{}\" is no note", name));
  }
  const int shift = name.size() < 3 ? 0 : name[1] == '#' ? 1 : -1;
  const int key = (octave - '0') * 12 + step->second + shift;
  return 440 * std::exp2(static_cast<float>(key - 57) / 12);
}

// Spreads a click over time without changing how it sounds.
void Blur(Samples& samples, std::size_t length) {
  constexpr float Factor = 0.6f;
  Samples kept(length);
  std::size_t place = 0;
  for (float& sample : samples) {
    const float old = kept[place];
    kept[place] = sample + Factor * old;
    sample = old - Factor * kept[place];
    place = (place + 1) % length;
  }
}

// A small warm room: echoes that run in loops of unequal lengths, so that they seldom coincide.
Samples Reverberate(const Samples& dry, std::size_t shift) {
  Samples wet(dry.size());
  for (const std::size_t length : {1423u, 1677u, 1811u, 2039u}) {
    Samples echo(length + shift);
    float soft = 0;
    std::size_t place = 0;
    for (std::size_t index = 0; index < dry.size(); ++index) {
      const float heard = echo[place];
      wet[index] += heard / 4;
      soft += (heard - soft) * 0.45f;
      echo[place] = dry[index] + soft * 0.72f;
      place = (place + 1) % echo.size();
    }
  }
  for (const std::size_t length : {556u, 225u, 97u}) Blur(wet, length + shift);
  return wet;
}

class Player {
 public:
  Player(const Sound& recipe, int variant)
      : sound(recipe),
        noise(static_cast<std::uint32_t>(std::hash<std::string>{}(recipe.Name) % 1'000'003 +
                                         7919u * static_cast<unsigned>(variant))),
        pitch(variant == 0 ? 1 : noise.Between(0.94f, 1.06f)) {}

  Stereo Play() {
    for (const Line& line : sound.Lines) PlayLine(line);
    const float tail = sound.Loop > 0 ? 0 : 0.5f * Rate;
    Resize(stereo.left.size() + static_cast<std::size_t>(tail));
    AddRoom();
    Finish();
    return std::move(stereo);
  }

 private:
  void PlayLine(const Line& line) {
    const auto instrument = Instruments().find(line.Instrument);
    if (instrument == Instruments().end())
      throw base::Error(fmt::format("there is no instrument \"{}\"", line.Instrument));
    std::istringstream notes{line.Notes};
    float beat = line.At;
    for (std::string chord; notes >> chord;) {
      if (chord == "|") continue;
      std::istringstream names{chord == "-" ? "" : chord};
      float seconds = beat * sound.Beat;
      for (std::string name; std::getline(names, name, '+');) {
        const Note note{FrequencyOf(name) * pitch, line.Length * sound.Beat, noise};
        // Nobody plays every note alike.
        Mix(instrument->second(note), seconds, line.Level * noise.Between(0.88f, 1), line.Pan);
        // One finger after the other.
        if (line.Instrument == "Guitar") seconds += StrokePause;
      }
      beat += line.Step;
    }
  }

  void Resize(std::size_t size) {
    stereo.left.resize(size);
    stereo.right.resize(size);
  }

  // What rings beyond the end of a loop is heard at its start.
  void Mix(const Samples& samples, float seconds, float level, float pan) {
    const auto start = static_cast<std::size_t>(seconds * Rate);
    const auto loop = static_cast<std::size_t>(sound.Loop * sound.Beat * Rate);
    Resize(loop > 0 ? loop : std::max(stereo.left.size(), start + samples.size()));
    for (std::size_t index = 0; index < samples.size(); ++index) {
      const std::size_t place = loop > 0 ? (start + index) % loop : start + index;
      stereo.left[place] += samples[index] * level * std::min(1.0f, 1 - pan);
      stereo.right[place] += samples[index] * level * std::min(1.0f, 1 + pan);
    }
  }

  void AddRoom() {
    for (Samples* side : {&stereo.left, &stereo.right}) {
      Samples dry = *side;
      // When a loop repeats, its end still echoes.
      const std::size_t before = sound.Loop > 0 ? dry.size() : 0;
      if (before > 0) dry.insert(dry.end(), side->begin(), side->end());
      const Samples wet = Reverberate(dry, side == &stereo.left ? 0 : 23);
      for (std::size_t index = 0; index < side->size(); ++index) (*side)[index] += wet[before + index] * sound.Room;
    }
  }

  void Finish() {
    float peak = 0;
    for (const Samples* side : {&stereo.left, &stereo.right}) {
      for (const float sample : *side) peak = std::max(peak, std::abs(sample));
    }
    if (peak == 0) throw base::Error("nothing is heard");
    for (Samples* side : {&stereo.left, &stereo.right}) {
      for (float& sample : *side) sample *= 0.8f * sound.Level / peak;
    }
    if (sound.Loop > 0) return;
    std::size_t end = stereo.left.size();
    while (std::abs(stereo.left[end - 1]) < 0.001f && std::abs(stereo.right[end - 1]) < 0.001f) --end;
    Resize(end);
  }

  const Sound& sound;
  Noise noise;
  float pitch;
  Stereo stereo;
};

void WritePlain(const std::filesystem::path& file, const Stereo& stereo) {
  std::ofstream stream{file, std::ios::binary};
  const auto write = [&stream](auto... values) {
    (stream.write(reinterpret_cast<const char*>(&values), sizeof values), ...);
  };
  const auto size = static_cast<std::uint32_t>(stereo.left.size() * 4);
  stream << "RIFF";
  write(std::uint32_t{36 + size});
  stream << "WAVEfmt ";
  write(std::uint32_t{16}, std::uint16_t{1}, std::uint16_t{2}, std::uint32_t{Rate}, std::uint32_t{Rate * 4},
        std::uint16_t{4}, std::uint16_t{16});
  stream << "data";
  write(size);
  const auto number = [](float sample) {
    return static_cast<std::int16_t>(std::lround(std::clamp(sample, -1.0f, 1.0f) * 32767));
  };
  for (std::size_t index = 0; index < stereo.left.size(); ++index) {
    write(number(stereo.left[index]), number(stereo.right[index]));
  }
  if (!stream) throw base::Error(fmt::format("{} can't be written", file.string()));
}

// As Ogg Vorbis.
void WriteCompressed(const std::filesystem::path& file, const Stereo& stereo) {
  std::ofstream stream{file, std::ios::binary};
  const auto write = [&stream](const ogg_page& page) {
    stream.write(reinterpret_cast<const char*>(page.header), page.header_len);
    stream.write(reinterpret_cast<const char*>(page.body), page.body_len);
  };
  vorbis_info info;
  vorbis_info_init(&info);
  if (vorbis_encode_init_vbr(&info, 2, Rate, 0.4f) != 0) throw base::Error("there is no such quality");
  vorbis_comment comment;
  vorbis_comment_init(&comment);
  vorbis_dsp_state encoder;
  vorbis_analysis_init(&encoder, &info);
  vorbis_block block;
  vorbis_block_init(&encoder, &block);
  ogg_stream_state pages;
  ogg_stream_init(&pages, 1);
  ogg_packet packet;
  ogg_page page;

  ogg_packet names, codebooks;
  vorbis_analysis_headerout(&encoder, &comment, &packet, &names, &codebooks);
  for (ogg_packet* header : {&packet, &names, &codebooks}) ogg_stream_packetin(&pages, header);
  while (ogg_stream_flush(&pages, &page) != 0) write(page);

  constexpr std::size_t Piece = 4096;
  for (std::size_t start = 0;; start += Piece) {
    // The last piece is empty, which tells the encoder that the sound is over.
    const std::size_t count = std::min(Piece, stereo.left.size() - std::min(start, stereo.left.size()));
    float** input = vorbis_analysis_buffer(&encoder, Piece);
    for (std::size_t index = 0; index < count; ++index) {
      input[0][index] = std::clamp(stereo.left[start + index], -1.0f, 1.0f);
      input[1][index] = std::clamp(stereo.right[start + index], -1.0f, 1.0f);
    }
    vorbis_analysis_wrote(&encoder, static_cast<int>(count));
    while (vorbis_analysis_blockout(&encoder, &block) == 1) {
      vorbis_analysis(&block, nullptr);
      vorbis_bitrate_addblock(&block);
      while (vorbis_bitrate_flushpacket(&encoder, &packet) != 0) {
        ogg_stream_packetin(&pages, &packet);
        while (ogg_stream_pageout(&pages, &page) != 0) write(page);
      }
    }
    if (count == 0) break;
  }
  ogg_stream_clear(&pages);
  vorbis_block_clear(&block);
  vorbis_dsp_clear(&encoder);
  vorbis_comment_clear(&comment);
  vorbis_info_clear(&info);
  if (!stream) throw base::Error(fmt::format("{} can't be written", file.string()));
}

void Write(const std::filesystem::path& folder, const std::string& name, const Stereo& stereo) {
  if (stereo.left.size() > LongestPlain) return WriteCompressed(folder / (name + ".ogg"), stereo);
  WritePlain(folder / (name + ".wav"), stereo);
}

void MakeSounds(const std::filesystem::path& recipes, const std::filesystem::path& folder) {
  std::filesystem::create_directories(folder);
  for (const Sound& sound : base::ReadJsonFile<std::vector<Sound>>(recipes)) {
    try {
      for (int variant = 0; variant < sound.Variants; ++variant) {
        const std::string number = sound.Variants > 1 ? std::to_string(variant + 1) : "";
        Write(folder, sound.Name + number, Player{sound, variant}.Play());
      }
    } catch (const base::Error& error) {
      throw base::Error(fmt::format("{}: {}", sound.Name, error.what()));
    }
  }
}

}  // namespace

int main(int count, char** arguments) {
  if (count != 3) {
    std::cerr << "make_sounds RECIPES FOLDER\n";
    return 2;
  }
  try {
    MakeSounds(arguments[1], arguments[2]);
  } catch (const std::exception& error) {
    std::cerr << "make_sounds: " << error.what() << '\n';
    return 1;
  }
  return 0;
}
