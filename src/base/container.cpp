#include "base/container.h"

#include <cstdlib>
#include <cxxabi.h>

#include "base/log.h"

namespace base {
namespace {

thread_local std::vector<InjectedMember*>* underConstruction = nullptr;

}  // namespace

std::string ReadableName(std::type_index type) {
  int status = 0;
  char* name = abi::__cxa_demangle(type.name(), nullptr, nullptr, &status);
  std::string readable = name ? name : type.name();
  std::free(name);
  if (readable.ends_with('*')) readable.pop_back();
  return readable;
}

InjectedMember::InjectedMember(std::type_index wantedType, bool isOptional)
    : type(wantedType), optional(isOptional), list(underConstruction) {
  if (list) list->push_back(this);
}

InjectedMember::~InjectedMember() {
  if (list) std::erase(*list, this);
}

Container::Construction::Construction() : outer(underConstruction) {
  underConstruction = &members;
}

Container::Construction::~Construction() {
  for (InjectedMember* member : members) member->list = nullptr;
  underConstruction = outer;
}

void Container::Construction::SetWantedBy(std::size_t first, std::type_index who) {
  for (std::size_t index = first; index < members.size(); ++index) members[index]->wantedBy = who;
}

void Container::Add(std::type_index type, void* object) {
  if (!objects.emplace(type, object).second) throw Error(fmt::format("{} is bound twice", ReadableName(type)));
}

void* Container::Find(std::type_index type) const {
  if (type == typeid(Container*)) return const_cast<Container*>(this);
  const auto found = objects.find(type);
  if (found != objects.end()) return found->second;
  return parent ? parent->Find(type) : nullptr;
}

void Container::Fill(const Construction& construction) const {
  for (InjectedMember* member : construction.members) {
    member->target = Find(member->type);
    if (!member->target && !member->optional) {
      throw Error(
          fmt::format("{} wants {}, which nobody binds", ReadableName(member->wantedBy), ReadableName(member->type)));
    }
  }
}

void Container::Start() {
  const std::size_t first = started;
  {
    Construction construction;
    for (std::size_t index = first; index < bindings.size(); ++index) {
      const std::size_t known = construction.members.size();
      bindings[index]->make();
      construction.SetWantedBy(known, bindings[index]->type);
    }
    Fill(construction);
  }
  for (; started < bindings.size(); ++started) {
    if (bindings[started]->initialize) bindings[started]->initialize();
  }
}

void Container::Tick() {
  for (const auto& binding : bindings) {
    if (!binding->tick) continue;
    try {
      binding->tick();
    } catch (...) {
      LogException(std::current_exception(), ReadableName(binding->type));
    }
  }
}

void Container::Stop() {
  for (; started > 0; --started) {
    const Binding& binding = *bindings[started - 1];
    try {
      if (binding.endWork) binding.endWork();
      if (binding.dispose) binding.dispose();
    } catch (...) {
      LogException(std::current_exception(), "Dispose");
    }
  }
  objects.clear();
  while (!bindings.empty()) bindings.pop_back();
}

}  // namespace base
