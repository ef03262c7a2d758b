#pragma once

#include <fcntl.h>
#include <set>
#include <sstream>
#include <string>
#include <unistd.h>
#include <vector>

#include "base/error.h"
#include "base/file.h"

// What has happened, line by line, in all runs of the app.
class Diary {
 public:
  explicit Diary(std::string path) : file(std::move(path)) {}
  void Write(const std::string& line) const {
    const int stream = open(file.c_str(), O_WRONLY | O_APPEND | O_CREAT, 0600);
    const std::string text = line + '\n';
    const ssize_t written = write(stream, text.data(), text.size());
    close(stream);
    if (written != static_cast<ssize_t>(text.size())) throw base::Error("Can't write " + file);
  }
  std::vector<std::string> Read() const {
    std::istringstream text{base::ReadFile(file).value_or("")};
    std::vector<std::string> lines;
    for (std::string line; std::getline(text, line);) lines.push_back(line);
    return lines;
  }
  // The distinct lines that begin with `start`.
  std::set<std::string> Find(const std::string& start) const {
    std::set<std::string> found;
    for (const std::string& line : Read())
      if (line.starts_with(start)) found.insert(line);
    return found;
  }

 private:
  std::string file;
};
