#include "engine/motion/animator_file.h"

#include <algorithm>
#include <charconv>
#include <fmt/format.h>
#include <sstream>

#include "base/collections.h"
#include "base/error.h"

namespace engine {
namespace {

using Test = AnimatorFile::Condition::Test;

template <class List>
auto FindNamed(List& list, std::string_view name) {
  return base::TryGetFirst(list, [name](const auto& item) { return item.name == name; });
}

std::vector<std::string> Words(const std::string& text) {
  std::istringstream stream{text};
  return {std::istream_iterator<std::string>{stream}, {}};
}

// Reads one file: first the states, then the transitions between them.
class Reader {
 public:
  Reader(AnimatorFile& target, const std::filesystem::path& path)
      : animator(target), file(fmt::format("Animator {}", target.name), path) {}

  void Read() {
    const pugi::xml_node root = file.GetRoot();
    file.Read(root, [](Attributes&) {});
    for (const pugi::xml_node& element : root.children()) ReadDeclaration(element);
    ReadLayer(root);
    for (const pugi::xml_node& element : root.children("Layer")) ReadLayer(element);
    std::erase_if(animator.layers, [](const auto& layer) { return layer.states.empty(); });
  }

 private:
  void ReadDeclaration(pugi::xml_node element) {
    using Kind = AnimatorFile::ParameterKind;
    const std::string_view kind = element.name();
    if (kind == "Clip") {
      Clip clip;
      file.Read(element, [&](Attributes& attributes) {
        clip.name = attributes.Text("name");
        ReadClip(clip, attributes);
      });
      for (const pugi::xml_node& part : element.children()) {
        if (!clip.ReadPart(file, part)) file.Fail(part, "unknown element");
      }
      animator.clips.push_back(std::move(clip));
    } else if (kind == "Bool" || kind == "Int" || kind == "Trigger") {
      file.Read(element, [&](Attributes& attributes) {
        const std::string name = attributes.Text("name");
        if (animator.FindParameter(name)) throw base::Error(fmt::format("there are two parameters \"{}\"", name));
        const Kind parameterKind = kind == "Bool" ? Kind::Bool : kind == "Int" ? Kind::Int : Kind::Trigger;
        const int value =
            parameterKind == Kind::Bool ? attributes.Flag("value") : static_cast<int>(attributes.Number("value"));
        animator.parameters.push_back({name, parameterKind, value});
      });
    } else if (kind != "State" && kind != "To" && kind != "Layer") {
      file.Fail(element, "unknown element");
    }
  }

  static void ReadClip(Clip& clip, Attributes& attributes) {
    clip.length = attributes.Number("length", clip.length);
    clip.loop = attributes.Flag("loop", clip.loop);
  }

  void ReadLayer(pugi::xml_node element) {
    AnimatorFile::Layer& layer = animator.layers.emplace_back();
    if (element != file.GetRoot()) {
      file.Read(element, [&](Attributes& attributes) { layer.name = attributes.Text("name"); });
    }
    for (const pugi::xml_node& state : element.children("State")) ReadState(state, layer);
    std::size_t index = 0;
    for (const pugi::xml_node& state : element.children("State")) {
      for (const pugi::xml_node& way : state.children("To")) {
        layer.states[index].transitions.push_back(ReadTransition(way, layer));
      }
      ++index;
    }
    for (const pugi::xml_node& way : element.children("To")) layer.fromAnywhere.push_back(ReadTransition(way, layer));
  }

  void ReadState(pugi::xml_node element, AnimatorFile::Layer& layer) {
    AnimatorFile::State state;
    file.Read(element, [&](Attributes& attributes) {
      state.name = attributes.Text("name");
      if (FindNamed(layer.states, state.name))
        throw base::Error(fmt::format("there are two states \"{}\"", state.name));
      if (const std::string clip = attributes.Text("clip"); !clip.empty()) {
        const Clip* found = animator.FindClip(clip);
        if (!found) throw base::Error(fmt::format("there is no clip \"{}\"", clip));
        state.clip = *found;
      } else {
        state.clip.name = state.name;
      }
      ReadClip(state.clip, attributes);
      state.enter = Words(attributes.Text("enter"));
      state.exit = Words(attributes.Text("exit"));
      state.destroys = attributes.Flag("destroy");
    });
    for (const pugi::xml_node& part : element.children()) {
      if (std::string_view{part.name()} != "To" && !state.clip.ReadPart(file, part)) file.Fail(part, "unknown element");
    }
    layer.states.push_back(std::move(state));
  }

  AnimatorFile::Transition ReadTransition(pugi::xml_node element, const AnimatorFile::Layer& layer) {
    AnimatorFile::Transition transition;
    file.Read(element, [&](Attributes& attributes) {
      const std::string name = attributes.Text("state");
      const auto* state = FindNamed(layer.states, name);
      if (!state) throw base::Error(fmt::format("there is no state \"{}\"", name));
      transition.state = static_cast<std::size_t>(state - layer.states.data());
      std::istringstream conditions{attributes.Text("when")};
      for (std::string condition; std::getline(conditions, condition, ',');) {
        transition.conditions.push_back(ReadCondition(condition));
      }
      transition.atEnd = attributes.Flag("atEnd", transition.conditions.empty());
    });
    return transition;
  }

  // "Name", "!Name", "Name = 2", "Name > 2" or "Name < 2"
  AnimatorFile::Condition ReadCondition(std::string text) const {
    std::erase(text, ' ');
    Test test = text.starts_with('!') ? Test::IsNot : Test::Is;
    if (test == Test::IsNot) text.erase(0, 1);
    int value = 0;
    if (const std::size_t sign = text.find_first_of("=<>"); sign != std::string::npos) {
      test = text[sign] == '=' ? Test::Equals : text[sign] == '>' ? Test::Greater : Test::Less;
      const char* const end = text.data() + text.size();
      if (std::from_chars(text.data() + sign + 1, end, value).ptr != end || sign + 1 == text.size()) {
        throw base::Error(fmt::format("the condition \"{}\" has no number", text));
      }
      text.resize(sign);
    }
    const auto parameter = animator.FindParameter(text);
    if (!parameter) throw base::Error(fmt::format("there is no parameter \"{}\"", text));
    return {*parameter, test, value};
  }

  AnimatorFile& animator;
  XmlFile file;
};

}  // namespace

AnimatorFile::AnimatorFile(std::string fileName, const std::filesystem::path& path) : name(std::move(fileName)) {
  Reader{*this, path}.Read();
}

std::optional<std::size_t> AnimatorFile::FindParameter(std::string_view parameter) const {
  const auto* found = FindNamed(parameters, parameter);
  if (!found) return std::nullopt;
  return static_cast<std::size_t>(found - parameters.data());
}

const Clip* AnimatorFile::FindClip(std::string_view clip) const {
  return FindNamed(clips, clip);
}

const AnimatorFile::State* AnimatorFile::FindState(std::string_view state) const {
  for (const Layer& layer : layers) {
    if (const State* found = FindNamed(layer.states, state)) return found;
  }
  return nullptr;
}

bool AnimatorFile::Sends(std::string_view event) const {
  const auto inClip = [event](const Clip& clip) {
    return std::any_of(clip.events.begin(), clip.events.end(),
                       [event](const auto& sent) { return sent.call == event; });
  };
  const auto inState = [&](const State& state) {
    return base::Contains(state.enter, event) || base::Contains(state.exit, event) || inClip(state.clip);
  };
  return std::any_of(clips.begin(), clips.end(), inClip) ||
         std::any_of(layers.begin(), layers.end(), [&](const Layer& layer) {
           return std::any_of(layer.states.begin(), layer.states.end(), inState);
         });
}

const AnimatorFile& AnimatorFiles::Get(const std::string& name) {
  auto& file = files[name];
  if (!file) file = std::make_unique<const AnimatorFile>(name, folder / (name + ".xml"));
  return *file;
}

}  // namespace engine
