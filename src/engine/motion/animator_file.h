#pragma once

#include <filesystem>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "engine/motion/clip.h"

namespace engine {

// What a file in the animator folder describes: clips, and states that play them and follow each other.
//   <Animator>
//     <Bool name="IsFree"/> <Int name="Tier"/> <Trigger name="Start"/>
//     <State name="Idle">
//       <To state="Intro" when="Start, Tier > 2"/>
//     </State>
//     <State name="Intro" length="0.5" enter="IntroStart" exit="IntroEnd">
//       <Alpha of="Panel" keys="0: 0, 0.5: 1"/>
//       <To state="Idle"/>
//     </State>
//   </Animator>
// The first state is the start. A state holds a clip of its own or names one with clip="Open". <To> leads on when all
// its conditions hold (Name, !Name, Name = 2, Name > 2, Name &lt; 2), with atEnd="true" not before the clip's end;
// without conditions it leads on at that end. A <To> beside the states applies to all of them. `enter` and `exit` are
// events, like those of the clip. <Layer> elements hold states that run beside the others. destroy="true" removes the
// node.
struct AnimatorFile {
  enum class ParameterKind { Bool, Int, Trigger };
  struct Parameter {
    std::string name;
    ParameterKind kind;
    int value = 0;
  };
  struct Condition {
    enum class Test { Is, IsNot, Equals, Greater, Less };
    std::size_t parameter;
    Test test;
    int value = 0;
  };
  struct Transition {
    std::size_t state = 0;
    std::vector<Condition> conditions;
    bool atEnd = false;
  };
  struct State {
    std::string name;
    Clip clip;
    std::vector<std::string> enter;
    std::vector<std::string> exit;
    bool destroys = false;
    std::vector<Transition> transitions;
  };
  struct Layer {
    std::string name;
    std::vector<State> states;
    std::vector<Transition> fromAnywhere;
  };

  std::string name;
  std::vector<Parameter> parameters;
  std::vector<Clip> clips;
  std::vector<Layer> layers;

  AnimatorFile(std::string fileName, const std::filesystem::path& path);

  std::optional<std::size_t> FindParameter(std::string_view parameter) const;
  const Clip* FindClip(std::string_view clip) const;
  const State* FindState(std::string_view state) const;
  // Whether any clip or state ever sends it.
  bool Sends(std::string_view event) const;
};

// The files of the animator folder, each read once.
class AnimatorFiles {
 public:
  explicit AnimatorFiles(std::filesystem::path animatorFolder) : folder(std::move(animatorFolder)) {}
  const AnimatorFile& Get(const std::string& name);

 private:
  std::filesystem::path folder;
  std::unordered_map<std::string, std::unique_ptr<const AnimatorFile>> files;
};

}  // namespace engine
