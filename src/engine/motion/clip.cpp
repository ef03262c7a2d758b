#include "engine/motion/clip.h"

#include <algorithm>
#include <charconv>
#include <fmt/format.h>

#include "base/error.h"
#include "base/record.h"
#include "engine/drawing/graphic.h"
#include "engine/nodes/canvas.h"
#include "engine/nodes/node.h"

namespace engine {
namespace {

using Property = Clip::Property;
using Value = Clip::Value;

constexpr std::array<std::pair<std::string_view, Property>, 6> Properties{{{"Move", Property::Move},
                                                                           {"Rotation", Property::Rotation},
                                                                           {"Scale", Property::Scale},
                                                                           {"Alpha", Property::Alpha},
                                                                           {"Color", Property::Color},
                                                                           {"Active", Property::Active}}};

std::string_view Trim(std::string_view text) {
  const std::size_t first = text.find_first_not_of(" \n");
  if (first == std::string_view::npos) return {};
  return text.substr(first, text.find_last_not_of(" \n") - first + 1);
}

Value ToValue(Color color) {
  return {static_cast<float>(color.r), static_cast<float>(color.g), static_cast<float>(color.b),
          static_cast<float>(color.a)};
}

Value ToValue(Vec2 vector) {
  return {vector.x, vector.y};
}

// Reads the text as an attribute "keys", so that the error for an unreadable value names that attribute.
Value ReadValue(Property property, const std::string& text) {
  Attributes attributes;
  attributes.Set("keys", text);
  switch (property) {
    case Property::Active:
      return {attributes.Flag("keys") ? 1.0f : 0.0f};
    case Property::Color:
      return ToValue(attributes.GetColor("keys"));
    case Property::Move:
      return ToValue(attributes.GetVec2("keys"));
    case Property::Scale:
      if (text.find(' ') != std::string::npos) return ToValue(attributes.GetVec2("keys"));
      return {attributes.Number("keys"), attributes.Number("keys")};
    default:
      return {attributes.Number("keys")};
  }
}

// "0: 0.86, 0.26: 1"
std::vector<Clip::Key> ReadKeys(Property property, std::string_view text) {
  std::vector<Clip::Key> keys;
  while (!text.empty()) {
    const std::string_view key = text.substr(0, text.find(','));
    text.remove_prefix(std::min(text.size(), key.size() + 1));
    const std::size_t colon = key.find(':');
    if (colon == std::string_view::npos) throw base::Error(fmt::format("the key \"{}\" has no time", key));
    Attributes time;
    time.Set("keys", std::string{Trim(key.substr(0, colon))});
    keys.push_back({time.Number("keys"), ReadValue(property, std::string{Trim(key.substr(colon + 1))})});
  }
  const auto earlier = [](const Clip::Key& a, const Clip::Key& b) { return a.at < b.at; };
  if (keys.empty() || !std::is_sorted(keys.begin(), keys.end(), earlier)) {
    throw base::Error("the keys must stand in the order of their times");
  }
  return keys;
}

}  // namespace

bool Clip::ReadPart(const XmlFile& file, pugi::xml_node element) {
  const std::string_view kind = element.name();
  const auto known =
      std::find_if(Properties.begin(), Properties.end(), [&](const auto& entry) { return entry.first == kind; });
  if (kind != "Event" && known == Properties.end()) return false;
  file.Read(element, [&](Attributes& attributes) {
    if (kind == "Event") {
      Event event{attributes.Number("at"), attributes.Text("call"), attributes.Text("text")};
      length = std::max(length, event.at);
      const auto later =
          std::find_if(events.begin(), events.end(), [&](const Event& other) { return other.at > event.at; });
      events.insert(later, std::move(event));
      return;
    }
    Track track{known->second, attributes.Text("of")};
    const std::string ease = attributes.Text("ease", "OutQuad");
    if (const auto value = base::ValueOf<Ease>(ease)) {
      track.ease = *value;
    } else {
      throw base::Error(fmt::format("there is no ease \"{}\"", ease));
    }
    track.keys = ReadKeys(track.property, attributes.Text("keys"));
    length = std::max(length, track.keys.back().at);
    tracks.push_back(std::move(track));
  });
  return true;
}

ClipPlayback::Bound ClipPlayback::Bind(const Clip& clip, Node& root) {
  Bound bound{&clip, {}};
  for (const Clip::Track& track : clip.tracks) {
    Node* node = &root;
    if (!track.node.empty())
      node = track.node.find('/') == std::string::npos ? root.FindBelow(track.node) : root.Find(track.node);
    if (!node) {
      throw base::Error(
          fmt::format("the clip {} moves \"{}\", which is not below {}", clip.name, track.node, root.GetName()));
    }
    bound.nodes.push_back(node);
  }
  return bound;
}

void ClipPlayback::Play(const Bound& boundClip) {
  bound = &boundClip;
  time = 0;
  nextEvent = 0;
  starts.clear();
  for (std::size_t index = 0; index < bound->nodes.size(); ++index) {
    Node* node = bound->nodes[index].Get();
    starts.push_back(node ? Get(bound->clip->tracks[index].property, *node) : Value{});
  }
  Show();
}

void ClipPlayback::Advance(float seconds, const std::function<void(const Clip::Event&)>& send) {
  if (!bound) return;
  const Bound* const played = bound;
  const Clip& clip = *played->clip;
  const bool wasOver = IsOver() && nextEvent == clip.events.size();
  if (wasOver) return;
  time += seconds;
  const bool wraps = clip.loop && clip.length > 0 && time >= clip.length;
  const float shown = time;
  if (wraps) time = std::fmod(time, clip.length);
  Show();
  // An event's listener may start another clip.
  while (bound == played && nextEvent < clip.events.size() && clip.events[nextEvent].at <= shown) {
    send(clip.events[nextEvent++]);
  }
  if (bound == played && wraps) nextEvent = 0;
}

void ClipPlayback::Show() {
  for (std::size_t index = 0; index < bound->nodes.size(); ++index) {
    if (Node* node = bound->nodes[index].Get()) ShowTrack(bound->clip->tracks[index], *node, starts[index]);
  }
}

void ClipPlayback::ShowTrack(const Clip::Track& track, Node& node, const Value& start) {
  const auto next =
      std::find_if(track.keys.begin(), track.keys.end(), [this](const Clip::Key& key) { return key.at > time; });
  if (next == track.keys.end()) return Set(track.property, node, track.keys.back().value);
  const Clip::Key before = next == track.keys.begin() ? Clip::Key{0, start} : *(next - 1);
  // A node can't be half active.
  if (track.property == Property::Active) return Set(track.property, node, before.value);
  const float share = Eased(track.ease, (time - before.at) / (next->at - before.at));
  Value value{};
  for (std::size_t index = 0; index < value.size(); ++index) {
    value[index] = before.value[index] + (next->value[index] - before.value[index]) * share;
  }
  Set(track.property, node, value);
}

Vec2 ClipPlayback::RestOf(Node& node) {
  return rests.try_emplace(&node, node.GetAnchoredPosition()).first->second;
}

Value ClipPlayback::Get(Property property, Node& node) {
  switch (property) {
    case Property::Move:
      return ToValue(node.GetAnchoredPosition() - RestOf(node));
    case Property::Rotation:
      return {node.GetRotation()};
    case Property::Scale:
      return ToValue(node.GetScale());
    case Property::Alpha: {
      const auto* group = node.Get<CanvasGroup>();
      return {group ? group->Alpha : 1};
    }
    case Property::Color: {
      const auto* graphic = node.Get<Graphic>();
      return ToValue(graphic ? graphic->GetColor() : Color{});
    }
    case Property::Active:
      return {node.IsActive() ? 1.0f : 0.0f};
  }
  return {};
}

void ClipPlayback::Set(Property property, Node& node, const Value& value) {
  switch (property) {
    case Property::Move:
      return node.SetAnchoredPosition(RestOf(node) + Vec2{value[0], value[1]});
    case Property::Rotation:
      return node.SetRotation(value[0]);
    case Property::Scale:
      return node.SetScale(Vec2{value[0], value[1]});
    case Property::Alpha:
      GroupOf(node).Alpha = value[0];
      return;
    case Property::Color: {
      const auto channel = [&](std::size_t index) {
        return static_cast<std::uint8_t>(std::clamp(value[index], 0.0f, 255.0f));
      };
      if (auto* graphic = node.Get<Graphic>()) graphic->SetColor({channel(0), channel(1), channel(2), channel(3)});
      return;
    }
    case Property::Active:
      return node.SetActive(value[0] > 0.5f);
  }
}

}  // namespace engine
