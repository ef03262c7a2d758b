#pragma once

#include <array>
#include <functional>
#include <string>
#include <unordered_map>
#include <vector>

#include "engine/motion/ease.h"
#include "engine/nodes/geometry.h"
#include "engine/nodes/handle.h"
#include "engine/views/xml_file.h"

namespace engine {

class Node;

// A prepared movement of a node and those below it, as written in the animator files:
//   <Clip name="Open" length="0.26">
//     <Scale of="Panel" keys="0: 0.86, 0.26: 1" ease="OutBack"/>
//     <Event at="0.2" call="PlaySfx" text="PopupOpens"/>
//   </Clip>
// Tracks are Move (x y, from where the node rests), Rotation, Scale (one number or x y), Alpha, Color and Active.
// A track without a key at 0 begins with what the node shows at that moment. Without `of` it moves the clip's own node.
struct Clip {
  enum class Property { Move, Rotation, Scale, Alpha, Color, Active };
  using Value = std::array<float, 4>;
  struct Key {
    float at = 0;
    Value value{};
  };
  struct Track {
    Property property = Property::Move;
    std::string node;
    Ease ease = Ease::OutQuad;
    std::vector<Key> keys;
  };
  struct Event {
    float at = 0;
    std::string call;
    std::string text;
  };

  std::string name;
  // Up to the last key or event, or longer if the file says so.
  float length = 0;
  bool loop = false;
  std::vector<Track> tracks;
  // Sorted by time.
  std::vector<Event> events;

  // Reads a track or an event; false when the element is neither.
  bool ReadPart(const XmlFile& file, pugi::xml_node element);
};

// Plays one clip at a time on a node and what is below it.
class ClipPlayback {
 public:
  // The nodes a clip moves. A node that is missing is an error.
  struct Bound {
    const Clip* clip = nullptr;
    std::vector<Handle<Node>> nodes;
  };
  static Bound Bind(const Clip& clip, Node& root);

  // From the start. Keeps a pointer to `boundClip`.
  void Play(const Bound& boundClip);
  void Advance(float seconds, const std::function<void(const Clip::Event&)>& send);
  void Stop() { bound = nullptr; }
  // Never for a clip that loops.
  bool IsOver() const { return !bound || (!bound->clip->loop && time >= bound->clip->length); }

 private:
  void Show();
  void ShowTrack(const Clip::Track& track, Node& node, const Clip::Value& start);
  Clip::Value Get(Clip::Property property, Node& node);
  void Set(Clip::Property property, Node& node, const Clip::Value& value);
  Vec2 RestOf(Node& node);

  const Bound* bound = nullptr;
  float time = 0;
  std::size_t nextEvent = 0;
  std::vector<Clip::Value> starts;
  std::unordered_map<Node*, Vec2> rests;
};

}  // namespace engine
